#include "engine/draw/PicturePack.h"

#include "base/Bytes.h"
#include "base/Files.h"
#include "base/Log.h"

// The file: a mark; the number of pages, and for each its height; the number of pictures, and for each its name's
// length and name, page, place, size, pivot and whether it is opaque, in the order of their names; then the pages'
// pixels.
namespace {
constexpr std::uint32_t mark = 0x31505042;  // "BPP1"
}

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
    int x = 0, y = 0;
    if (pages.empty() || !shelves.Place(prepared.width, prepared.height, pageSize, x, y)) {
        shelves = {};
        if (!shelves.Place(prepared.width, prepared.height, pageSize, x, y))
            return LogError("picture \"{}\" of {} x {} pixels is too large", name, picture.width, picture.height);
        pages.emplace_back(pageSize, 0);
    }
    Picture& page = pages.back();
    page.height = std::max(page.height, y + prepared.height);
    page.rgba.resize(std::size_t(page.width) * std::size_t(page.height) * 4);
    for (int row = 0; row < prepared.height; row++)
        std::copy_n(prepared.Pixel(0, row), prepared.width * 4, page.Pixel(x, y + row));
    entries.push_back({std::move(name), int(pages.size()) - 1, x + 1, y + 1, picture.width, picture.height, pivot,
                       IsOpaque(picture)});
}

bool PicturePack::Save(const std::filesystem::path& path) {
    std::ranges::sort(entries, {}, &Entry::name);
    ByteArray bytes;
    const auto number = [&](auto value) { Append(bytes, std::int32_t(value)); };
    Append(bytes, mark);
    number(pages.size());
    for (const Picture& page : pages) number(page.height);
    number(entries.size());
    for (const Entry& entry : entries) {
        number(entry.name.size());
        Append(bytes, std::string_view(entry.name));
        for (const int value : {entry.page, entry.x, entry.y, entry.width, entry.height}) number(value);
        Append(bytes, entry.pivot.x);
        Append(bytes, entry.pivot.y);
        number(entry.isOpaque);
    }
    for (const Picture& page : pages) Append(bytes, std::span(page.rgba));
    return WriteFile(path, bytes);
}

bool PicturePack::Load(const MappedFile& file, std::vector<Entry>& entries, const TakePage& takePage) {
    try {
        ByteReader reader(file.bytes);
        const auto number = [&](std::size_t most) {
            const auto value = reader.Read<std::int32_t>();
            if (value < 0 || std::size_t(value) > most) throw std::out_of_range("a number is out of range");
            return int(value);
        };
        if (reader.Read<std::uint32_t>() != mark) throw std::invalid_argument("not a pack of pictures");
        std::vector<int> heights(std::size_t(number(250)));
        for (int& height : heights) height = number(pageSize);
        entries.resize(std::size_t(number(reader.Left())));
        for (Entry& entry : entries) {
            const auto name = reader.Take(std::size_t(number(1000)));
            entry.name.assign(name.begin(), name.end());
            entry.page = number(heights.size() - 1);
            for (int* value : {&entry.x, &entry.y, &entry.width, &entry.height}) *value = number(pageSize);
            if (entry.x + entry.width > pageSize || entry.y + entry.height > heights.at(std::size_t(entry.page)))
                throw std::out_of_range("a picture stands outside its page");
            entry.pivot.x = reader.Read<float>();
            entry.pivot.y = reader.Read<float>();
            entry.isOpaque = number(1);
        }
        std::vector<std::uint8_t*> pages;
        for (const int height : heights) {
            pages.push_back(file.bytes.data() + reader.Position());
            reader.Take(std::size_t(height) * std::size_t(pageSize) * 4);
        }
        for (std::size_t i = 0; i < pages.size(); i++) takePage(heights[i], pages[i]);
        return true;
    } catch (const std::exception& error) {
        LogError("the file of pictures is missing or damaged ({})", error.what());
        return false;
    }
}
