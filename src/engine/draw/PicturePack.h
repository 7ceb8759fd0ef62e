// Thousands of pictures in one file, already arranged on pages as the graphics memory wants them. The build writes it
// from folders of PNG files (tools/pack). Pages are small, and each is packed by itself: only what is seen is unpacked.
#pragma once
#include <filesystem>
#include <span>
#include <string>
#include <vector>

#include "base/Files.h"
#include "base/Vectors.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Shelves.h"

class PicturePack {
public:
    struct Entry {
        std::string name;
        int page = 0, x = 0, y = 0, width = 0, height = 0;
        Vector2 pivot;  // in pixels from the lower left corner
        bool isOpaque = false;
    };
    struct Page {
        int width = 0, height = 0;
        bool isOpaque = false;  // all of its pictures are
        std::span<const std::uint8_t> packed;
    };

    // Those that are seen at the same time should come one after the other, and of these the highest first.
    void Add(std::string name, const Picture& picture, Vector2 pivot);
    bool Save(const std::filesystem::path& path);
    // What is packed stands in the file, which must stay open. Logs what is wrong.
    static bool Load(const MappedFile& file, std::vector<Entry>& entries, std::vector<Page>& pages);
    // Writes the page's rows; black, with a line in the log, when it is damaged.
    static void Unpack(const Page& page, std::uint8_t* pixels);

private:
    struct Growing {
        int page = -1;
        Shelves shelves;
    };
    std::vector<Entry> entries;
    std::vector<Picture> pages;  // colours are multiplied by their alpha
    std::vector<bool> areOpaque;
    Growing growing[2];  // with transparent pictures, and with opaque ones
};

bool IsOpaque(const Picture& picture);
// With multiplied colours, and a pixel more on each side that repeats the edge, so that nothing shines in from
// neighbours when the picture is stretched.
Picture Prepared(const Picture& picture);
