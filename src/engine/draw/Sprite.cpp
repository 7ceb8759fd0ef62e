#include "engine/draw/Sprite.h"

#include <deque>
#include <map>

#include "base/Files.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"

namespace {
struct Page {
    Picture picture{Sprites::pageSize, Sprites::pageSize};
    int shelfY = 0, shelfHeight = 0, x = 0;
    Sprites::PagePart change;
};
std::deque<Page> pages;
std::deque<Sprite> sprites;
std::map<std::string, const Sprite*, std::less<>> byName;
int shared = -1;  // the page that Add fills now

// Shelves from the top; a picture keeps a pixel of distance from its neighbours.
bool FindPlace(Page& page, int width, int height, int& x, int& y) {
    if (page.x + width + 1 > Sprites::pageSize) {
        page.shelfY += page.shelfHeight;
        page.x = page.shelfHeight = 0;
    }
    if (page.shelfY + height + 1 > Sprites::pageSize) return false;
    x = page.x;
    y = page.shelfY;
    page.x += width + 1;
    page.shelfHeight = std::max(page.shelfHeight, height + 1);
    return true;
}
}  // namespace

const Sprite* Sprites::Add(std::string name, const Picture& picture, Vector2 pivot, float pixelsPerUnit) {
    if (picture.width <= 0 || picture.height <= 0 || picture.width >= pageSize || picture.height >= pageSize) {
        LogError("picture \"{}\" of {} x {} pixels doesn't fit the atlas", name, picture.width, picture.height);
        return nullptr;
    }
    if (shared < 0) shared = AddPage();
    int x = 0, y = 0;
    if (!FindPlace(pages[std::size_t(shared)], picture.width, picture.height, x, y)) {
        shared = AddPage();
        FindPlace(pages[std::size_t(shared)], picture.width, picture.height, x, y);
    }
    Paint(shared, x, y, picture);
    const Vector2 size{float(picture.width), float(picture.height)};
    sprites.push_back({name, shared, {float(x), float(y), size.x, size.y}, size, pivot, pixelsPerUnit});
    return byName[std::move(name)] = &sprites.back();
}

void Sprites::LoadFolder(const std::filesystem::path& folder) {
    // Lines of "name x y": the pivot in pixels from the lower left corner.
    std::map<std::string, Vector2> pivots;
    for (const std::string& line : Split(ReadTextFile(folder / "pivots.txt").value_or(""), '\n')) {
        const auto cells = Split(Trim(line), ' ');
        if (cells.size() == 3) pivots[cells[0]] = {ParseFloat(cells[1]).value_or(0), ParseFloat(cells[2]).value_or(0)};
    }
    std::error_code error;
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
        if (entry.path().extension() == ".png") files.push_back(entry.path());
    if (error) LogError("{}: {}", folder.string(), error.message());
    std::sort(files.begin(), files.end());
    for (const auto& file : files) {
        std::string name = std::filesystem::relative(file, folder).replace_extension().generic_string();
        const auto picture = LoadPng(file);
        if (picture) Add(name, *picture, pivots.contains(name) ? pivots[name] : Vector2{});
    }
}

const Sprite* Sprites::Find(std::string_view name) {
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

const Sprite* Sprites::White() {
    static const Sprite* white = [] {
        Picture pixels(4, 4);  // its middle is read, so that no neighbour shines in
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), std::uint8_t(255));
        return Add("white", pixels);
    }();
    return white;
}

int Sprites::AddPage() {
    pages.emplace_back();
    return int(pages.size()) - 1;
}

void Sprites::Paint(int number, int x, int y, const Picture& picture) {
    ::Page& page = pages[std::size_t(number)];
    for (int row = 0; row < picture.height; row++)
        std::copy_n(picture.Pixel(0, row), picture.width * 4, page.picture.Pixel(x, y + row));
    PagePart& change = page.change;
    if (change.width == 0) {
        change = {x, y, picture.width, picture.height};
        return;
    }
    const int right = std::max(change.x + change.width, x + picture.width);
    const int bottom = std::max(change.y + change.height, y + picture.height);
    change.x = std::min(change.x, x);
    change.y = std::min(change.y, y);
    change.width = right - change.x;
    change.height = bottom - change.y;
}

int Sprites::PageCount() { return int(pages.size()); }
const Picture& Sprites::Page(int page) { return pages[std::size_t(page)].picture; }
Sprites::PagePart Sprites::TakeChange(int page) { return std::exchange(pages[std::size_t(page)].change, {}); }
