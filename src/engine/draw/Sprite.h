// A picture to draw: where it stands in the atlas, and how large and around which point it is drawn.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "base/Vectors.h"
#include "engine/draw/Picture.h"

struct Sprite {
    std::string name;
    int page = 0;         // of the atlas
    Rect place;           // in pixels on that page, from its top left corner
    Vector2 size;         // of the picture itself in pixels, wherever it stands in the atlas
    Vector2 pivot{0, 0};  // in pixels from the lower left corner
    float pixelsPerUnit = 100;
    bool isOpaque = false;  // hides all that lies behind it

    Vector2 SizeInUnits() const { return size / pixelsPerUnit; }
};

// Pictures stand on small pages (Pages.h). Those that are seen come into one texture, from which one call draws.
// Sprites stay where they are for the program's life; a missing one is a null pointer, which draws nothing.
namespace Sprites {
const Sprite* Add(std::string name, const Picture& picture, Vector2 pivot = {}, float pixelsPerUnit = 100);
bool LoadPack(const std::filesystem::path& file);  // made by tools/pack: "folder/name" for every picture
const Sprite* Find(std::string_view name);
void ForEach(std::string_view folder, const std::function<void(const Sprite&)>& visit);  // "blocks/"
// A part of another picture as one of its own; in pixels from its lower left corner.
const Sprite* Cut(const Sprite& from, const Rect& part);
const Sprite* White();                    // opaque white, for plain rectangles
Picture PictureOf(const Sprite& sprite);  // its pixels, to make others from

// For callers that arrange pictures themselves, as the letters do. Colours are multiplied by their alpha.
void Paint(int page, int x, int y, const Picture& picture);

// For the renderer: parts of pages in pixels, without a width when there is nothing.
struct PagePart {
    int x = 0, y = 0, width = 0, height = 0;
    void Add(const PagePart& other);
};
int PageCount();
const std::uint8_t* Pixels(int page);
PagePart Used(int page);
PagePart TakeChange(int page);  // since the last call
}  // namespace Sprites
