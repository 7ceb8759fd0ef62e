// Thousands of pictures in one file, already arranged on pages for the graphics memory. The build makes it from folders
// of PNG files (tools/pack). Pages are small and packed separately, so that only those in view are unpacked.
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
        bool isOpaque = false;  // if all its pictures are
        std::span<const std::uint8_t> packed;
    };

    // Pictures that are seen together should be added one after the other, the highest first.
    void Add(std::string name, const Picture& picture, Vector2 pivot);
    bool Save(const std::filesystem::path& path);
    // The packed pages stay in the file, which must remain open. Errors are logged.
    static bool Load(const MappedFile& file, std::vector<Entry>& entries, std::vector<Page>& pages);
    // Writes the page's pixels. If it is damaged they are transparent, and the log says so.
    static void Unpack(const Page& page, std::uint8_t* pixels);

private:
    struct Growing {
        int page = -1;
        Shelves shelves;
    };
    std::vector<Entry> entries;
    std::vector<Picture> pages;  // colours are multiplied by alpha
    std::vector<bool> areOpaque;
    Growing growing[2];  // one with transparent pictures, one with opaque ones
};

bool IsOpaque(const Picture& picture);
// With colours multiplied by alpha, and with its outermost pixels repeated on each side, so that neighbours on the page
// don't bleed into a picture when it is stretched.
Picture Prepared(const Picture& picture);
