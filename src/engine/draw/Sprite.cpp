#include "engine/draw/Sprite.h"

#include <atomic>
#include <deque>
#include <map>
#include <set>
#include <thread>

#include "base/Log.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/draw/Pages.h"
#include "engine/draw/PicturePack.h"

namespace {
struct Page {
    int width = 0, height = 0;
    bool isOpaque = false;
    PicturePack::Page packed;  // without bytes unless it comes from a pack
    std::unique_ptr<std::uint8_t[], void (*)(void*)> pixels{nullptr, std::free};
    Sprites::PagePart used, change;

    std::uint8_t* Pixel(int x, int y) {
        if (!pixels) Unpack();
        return pixels.get() + (std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4;
    }
    void Unpack() {
        // Memory that comes untouched from the system: unused parts of a page take up none.
        pixels.reset(static_cast<std::uint8_t*>(std::calloc(std::size_t(width) * std::size_t(height), 4)));
        if (!packed.packed.empty()) PicturePack::Unpack(packed, pixels.get());
    }
};
std::deque<Page> pages;
std::deque<Sprite> sprites;
std::map<std::string_view, const Sprite*> byName;
bool isPackLoaded = false;  // with all pictures of the game: from then on a missing one is an error

// Pages that Add fills: one with transparent pictures, one with opaque ones. A large picture gets a page of its own.
struct Growing {
    int page = -1;
    Shelves shelves;
} growing[2];

void PaintPixels(int number, const Sprites::PagePart& part, const std::uint8_t* pixels) {
    Page& page = pages[std::size_t(number)];
    for (int row = 0; row < part.height; row++, pixels += part.width * 4)
        std::copy_n(pixels, part.width * 4, page.Pixel(part.x, part.y + row));
    page.used.Add(part);
    page.change.Add(part);
}

const Sprite* Enter(Sprite sprite) {
    sprites.push_back(std::move(sprite));
    const Sprite* entered = &sprites.back();
    byName.insert_or_assign(byName.end(), entered->name, entered);  // the hint fits packs, which are sorted by name
    return entered;
}
}  // namespace

const Sprite* Sprites::Add(std::string name, const Picture& picture, Vector2 pivot, float pixelsPerUnit) {
    constexpr int largest = 2048;
    const int width = picture.width + 2, height = picture.height + 2;
    if (picture.width <= 0 || picture.height <= 0 || width > largest || height > largest) {
        LogError("picture \"{}\" of {} x {} pixels doesn't fit the atlas", name, picture.width, picture.height);
        return nullptr;
    }
    constexpr int usualWidth = 512, usualHeight = 136;
    const bool isOpaque = ::IsOpaque(picture), isLarge = width > usualWidth / 2 || height > usualHeight / 2;
    Growing alone, &to = isLarge ? alone : growing[isOpaque];
    int x = 0, y = 0;
    if (!to.shelves.Place(width, height, x, y)) {
        to.shelves = isLarge ? Shelves{width, height} : Shelves{usualWidth, usualHeight};
        to.page = AddPage(to.shelves.pageWidth, to.shelves.pageHeight);
        to.shelves.Place(width, height, x, y);
        pages.back().isOpaque = isOpaque;
    }
    Paint(to.page, x, y, Prepared(picture));
    const Vector2 size{float(picture.width), float(picture.height)};
    return Enter(
        {std::move(name), to.page, {float(x + 1), float(y + 1), size.x, size.y}, size, pivot, pixelsPerUnit, isOpaque});
}

bool Sprites::LoadPack(const std::filesystem::path& file) {
    static std::vector<std::unique_ptr<MappedFile>> packs;  // the packed pages refer to them
    const int first = PageCount();
    std::vector<PicturePack::Entry> entries;
    std::vector<PicturePack::Page> packed;
    packs.push_back(std::make_unique<MappedFile>(file));
    if (!PicturePack::Load(*packs.back(), entries, packed)) return false;
    for (const PicturePack::Page& page : packed) {
        const PagePart all{0, 0, page.width, page.height};
        pages.push_back({.width = page.width,
                         .height = page.height,
                         .isOpaque = page.isOpaque,
                         .packed = page,
                         .used = all,
                         .change = all});
    }
    isPackLoaded = true;
    for (PicturePack::Entry& entry : entries) {
        const Vector2 size{float(entry.width), float(entry.height)};
        Enter({std::move(entry.name),
               first + entry.page,
               {float(entry.x), float(entry.y), size.x, size.y},
               size,
               entry.pivot,
               100,
               entry.isOpaque});
    }
    return true;
}

const Sprite* Sprites::FindOptional(std::string_view name) {
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

const Sprite* Sprites::Find(std::string_view name) {
    const Sprite* found = FindOptional(name);
    static std::set<std::string, std::less<>> missing;
    if (!found && isPackLoaded && !name.empty() && missing.emplace(name).second)
        LogError("there is no picture \"{}\"", name);
    return found;
}

void Sprites::ForEach(std::string_view folder, const std::function<void(const Sprite&)>& visit) {
    for (auto each = byName.lower_bound(folder); each != byName.end() && each->first.starts_with(folder); ++each)
        visit(*each->second);
}

const Sprite* Sprites::Cut(const Sprite& from, const Rect& part) {
    const float left = std::clamp(part.x, 0.0f, from.size.x), right = std::clamp(part.Right(), left, from.size.x);
    const float bottom = std::clamp(part.y, 0.0f, from.size.y), top = std::clamp(part.Top(), bottom, from.size.y);
    if (right == left || top == bottom) return nullptr;
    Sprite cut = from;
    cut.name.clear();
    cut.place = {from.place.x + left, from.place.y + from.size.y - top, right - left, top - bottom};
    cut.size = cut.place.Size();
    cut.pivot = {};
    sprites.push_back(std::move(cut));
    return &sprites.back();
}

const Sprite* Sprites::White() {
    static const Sprite* white = [] {
        Picture pixels(2, 2);
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), std::uint8_t(255));
        return Add("white", pixels);
    }();
    return white;
}

Picture Sprites::PictureOf(const Sprite& sprite) {
    Picture picture(int(sprite.place.width), int(sprite.place.height));
    for (int y = 0; y < picture.height; y++) {
        std::uint8_t* to = picture.Pixel(0, y);
        std::copy_n(pages[std::size_t(sprite.page)].Pixel(int(sprite.place.x), int(sprite.place.y) + y),
                    picture.width * 4, to);
        for (int x = 0; x < picture.width; x++, to += 4)
            for (int i = 0; i < 3 && to[3] % 255; i++) to[i] = std::uint8_t(std::min(255, to[i] * 255 / to[3]));
    }
    return picture;
}

int Sprites::AddPage(int width, int height) {
    pages.push_back({.width = width, .height = height});
    return int(pages.size()) - 1;
}

void Sprites::Paint(int page, int x, int y, const Picture& picture) {
    PaintPixels(page, {x, y, picture.width, picture.height}, picture.rgba.data());
}

void Sprites::PagePart::Add(const PagePart& other) {
    if (width == 0) {
        *this = other;
        return;
    }
    const int right = std::max(x + width, other.x + other.width), bottom = std::max(y + height, other.y + other.height);
    x = std::min(x, other.x);
    y = std::min(y, other.y);
    width = right - x;
    height = bottom - y;
}

int Sprites::PageCount() { return int(pages.size()); }
int Sprites::Width(int page) { return pages[std::size_t(page)].width; }
int Sprites::Height(int page) { return pages[std::size_t(page)].height; }
bool Sprites::IsOpaque(int page) { return pages[std::size_t(page)].isOpaque; }
const std::uint8_t* Sprites::Pixels(int page) { return pages[std::size_t(page)].Pixel(0, 0); }
Sprites::PagePart Sprites::Used(int page) { return pages[std::size_t(page)].used; }
Sprites::PagePart Sprites::TakeChange(int page) { return std::exchange(pages[std::size_t(page)].change, {}); }

void Sprites::Clear(int number) {
    Page& page = pages[std::size_t(number)];
    page.pixels.reset();
    page.used = page.change = {};
}

std::size_t Sprites::BytesUnpacked() {
    std::size_t bytes = 0;
    for (const Page& page : pages)
        if (page.pixels && !page.packed.packed.empty()) bytes += std::size_t(page.width) * std::size_t(page.height) * 4;
    return bytes;
}

void Sprites::Unpack(const std::vector<int>& wanted) {
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < wanted.size();)
            if (Page& page = pages[std::size_t(wanted[i])]; !page.pixels) page.Unpack();
    };
    std::vector<std::jthread> helpers;
    const std::size_t processors = std::max(1u, std::thread::hardware_concurrency());
    for (std::size_t i = 1; i < std::min(processors, wanted.size() / 2); i++) helpers.emplace_back(work);
    work();
}
