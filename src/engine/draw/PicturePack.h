// Thousands of pictures in one file, already arranged on pages as the graphics memory wants them. The build writes it
// from a folder of PNG files (tools/pack).
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "base/Files.h"
#include "base/Vectors.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Shelves.h"

class PicturePack {
public:
    static constexpr int pageSize = 2048;

    struct Entry {
        std::string name;
        int page = 0, x = 0, y = 0, width = 0, height = 0;
        Vector2 pivot;  // in pixels from the lower left corner
        bool isOpaque = false;
    };
    std::vector<Entry> entries;
    std::vector<Picture> pages;  // only as high as they are filled; colours are multiplied by their alpha

    void Add(std::string name, const Picture& picture, Vector2 pivot);
    bool Save(const std::filesystem::path& path);
    // Hands over the entries, and the pixels of each page in their order: they are the file's own, in memory for as
    // long as it is open. Logs what is wrong, before it hands anything.
    using TakePage = std::function<void(int height, std::uint8_t* pixels)>;
    static bool Load(const MappedFile& file, std::vector<Entry>& entries, const TakePage& takePage);

private:
    Shelves shelves;
};

bool IsOpaque(const Picture& picture);
// With multiplied colours, and a pixel more on each side that repeats the edge, so that nothing shines in from
// neighbours when the picture is stretched.
Picture Prepared(const Picture& picture);
