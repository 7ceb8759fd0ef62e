#include "engine/draw/PicturePack.h"

#include <lzma.h>

#include "base/Bytes.h"
#include "base/Files.h"
#include "base/Log.h"

// The file format: a mark; the number of pages, and for each its size, whether it is opaque, and its packed size in
// bytes; the number of pictures, and for each the length of its name, the name, page, place, size, pivot and whether it
// is opaque, sorted by name; then the packed pages.
namespace {
constexpr std::uint32_t mark = 0x32505042;          // "BPP2"
constexpr int usualWidth = 256, usualHeight = 136;  // four rows of seven tiles
constexpr int largest = 2048;

ByteArray Packed(std::span<const std::uint8_t> bytes) {
    ByteArray packed(lzma_stream_buffer_bound(bytes.size()));
    std::size_t size = 0;
    if (lzma_easy_buffer_encode(1, LZMA_CHECK_NONE, nullptr, bytes.data(), bytes.size(), packed.data(), &size,
                                packed.size()) != LZMA_OK)
        throw std::runtime_error("a page couldn't be compressed");
    packed.resize(size);
    return packed;
}
}  // namespace

bool IsOpaque(const Picture& picture) {
    for (std::size_t i = 3; i < picture.rgba.size(); i += 4)
        if (picture.rgba[i] != 255) return false;
    return true;
}

Picture Prepared(const Picture& picture) {
    Picture result(picture.width + 2, picture.height + 2);
    for (int y = 0; y < result.height; y++)
        for (int x = 0; x < result.width; x++) {
            const std::uint8_t* from =
                picture.Pixel(std::clamp(x - 1, 0, picture.width - 1), std::clamp(y - 1, 0, picture.height - 1));
            std::uint8_t* to = result.Pixel(x, y);
            for (int i = 0; i < 3; i++) to[i] = std::uint8_t((from[i] * from[3] + 127) / 255);
            to[3] = from[3];
        }
    return result;
}

void PicturePack::Add(std::string name, const Picture& picture, Vector2 pivot) {
    const Picture prepared = Prepared(picture);
    if (prepared.width > largest || prepared.height > largest)
        return LogError("picture \"{}\" of {} x {} pixels is too large", name, picture.width, picture.height);
    const bool isOpaque = IsOpaque(picture);
    Growing& to = growing[isOpaque];
    int x = 0, y = 0;
    if (!to.shelves.Place(prepared.width, prepared.height, x, y)) {
        to = {int(pages.size()), {std::max(usualWidth, prepared.width), std::max(usualHeight, prepared.height)}};
        to.shelves.Place(prepared.width, prepared.height, x, y);
        pages.emplace_back(to.shelves.pageWidth, to.shelves.pageHeight);
        areOpaque.push_back(isOpaque);
    }
    Picture& page = pages[std::size_t(to.page)];
    for (int row = 0; row < prepared.height; row++)
        std::copy_n(prepared.Pixel(0, row), prepared.width * 4, page.Pixel(x, y + row));
    entries.push_back({std::move(name), to.page, x + 1, y + 1, picture.width, picture.height, pivot, isOpaque});
}

bool PicturePack::Save(const std::filesystem::path& path) {
    std::ranges::sort(entries, {}, &Entry::name);
    ByteArray bytes, contents;
    const auto number = [&](auto value) { Append(bytes, std::int32_t(value)); };
    Append(bytes, mark);
    number(pages.size());
    for (std::size_t i = 0; i < pages.size(); i++) {
        const ByteArray packed = Packed(pages[i].rgba);
        Append(contents, std::span(packed));
        number(pages[i].width);
        number(pages[i].height);
        number(areOpaque[i]);
        number(packed.size());
    }
    number(entries.size());
    for (const Entry& entry : entries) {
        number(entry.name.size());
        Append(bytes, std::string_view(entry.name));
        for (const int value : {entry.page, entry.x, entry.y, entry.width, entry.height}) number(value);
        Append(bytes, entry.pivot.x);
        Append(bytes, entry.pivot.y);
        number(entry.isOpaque);
    }
    Append(bytes, std::span(contents));
    return WriteFile(path, bytes);
}

bool PicturePack::Load(const MappedFile& file, std::vector<Entry>& entries, std::vector<Page>& pages) {
    try {
        ByteReader reader(file.bytes);
        const auto number = [&](std::size_t most) {
            const auto value = reader.Read<std::int32_t>();
            if (value < 0 || std::size_t(value) > most) throw std::out_of_range("a number is out of range");
            return int(value);
        };
        if (reader.Read<std::uint32_t>() != mark) throw std::invalid_argument("not a picture pack");
        pages.resize(std::size_t(number(reader.Left())));
        std::vector<std::size_t> sizes;
        for (Page& page : pages) {
            page.width = number(largest);
            page.height = number(largest);
            page.isOpaque = number(1);
            sizes.push_back(std::size_t(number(file.bytes.size())));
        }
        entries.resize(std::size_t(number(reader.Left())));
        for (Entry& entry : entries) {
            const auto name = reader.Take(std::size_t(number(1000)));
            entry.name.assign(name.begin(), name.end());
            entry.page = number(pages.size() - 1);
            for (int* value : {&entry.x, &entry.y, &entry.width, &entry.height}) *value = number(largest);
            const Page& page = pages.at(std::size_t(entry.page));
            if (entry.x + entry.width > page.width || entry.y + entry.height > page.height)
                throw std::out_of_range("a picture lies outside its page");
            entry.pivot.x = reader.Read<float>();
            entry.pivot.y = reader.Read<float>();
            entry.isOpaque = number(1);
        }
        for (std::size_t i = 0; i < pages.size(); i++) pages[i].packed = reader.Take(sizes[i]);
        return true;
    } catch (const std::exception& error) {
        LogError("the picture pack is missing or damaged ({})", error.what());
        return false;
    }
}

void PicturePack::Unpack(const Page& page, std::uint8_t* pixels) {
    const std::size_t size = std::size_t(page.width) * std::size_t(page.height) * 4;
    std::uint64_t mostMemory = 64 << 20;
    std::size_t read = 0, written = 0;
    const lzma_ret result = lzma_stream_buffer_decode(&mostMemory, 0, nullptr, page.packed.data(), &read,
                                                      page.packed.size(), pixels, &written, size);
    if (result == LZMA_OK && written == size) return;
    LogError("a page of the picture pack is damaged ({})", int(result));
    std::fill_n(pixels, size, std::uint8_t(0));
}
