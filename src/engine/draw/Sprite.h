// A picture to draw: its place in the atlas, its size, and the point around which it is drawn.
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
    Vector2 size;         // of the picture itself, in pixels
    Vector2 pivot{0, 0};  // in pixels from the lower left corner
    float pixelsPerUnit = 100;
    bool isOpaque = false;  // hides everything behind it

    Vector2 SizeInUnits() const { return size / pixelsPerUnit; }
};

// Pictures are stored on small pages (Pages.h). Pages in view are copied into one texture, so that one call can draw
// everything. Sprites are never freed or moved; a missing one is a null pointer, which draws nothing.
namespace Sprites {
const Sprite* Add(std::string name, const Picture& picture, Vector2 pivot = {}, float pixelsPerUnit = 100);
bool LoadPack(const std::filesystem::path& file);  // made by tools/pack: "folder/name" for every picture
const Sprite* Find(std::string_view name);
void ForEach(std::string_view folder, const std::function<void(const Sprite&)>& visit);  // "blocks/"
// A part of another picture as a sprite of its own; `part` is in pixels from the other's lower left corner.
const Sprite* Cut(const Sprite& from, const Rect& part);
const Sprite* White();                    // opaque white, for plain rectangles
Picture PictureOf(const Sprite& sprite);  // its pixels, to make others from them

// For code that arranges pictures itself, such as Glyphs. Colours must be multiplied by alpha.
void Paint(int page, int x, int y, const Picture& picture);

// For the renderer: a part of a page, in pixels. A width of 0 means that there is none.
struct PagePart {
    int x = 0, y = 0, width = 0, height = 0;
    void Add(const PagePart& other);
};
int PageCount();
const std::uint8_t* Pixels(int page);
PagePart Used(int page);
PagePart TakeChange(int page);  // since the last call
}  // namespace Sprites
