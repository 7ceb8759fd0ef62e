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

    Vector2 SizeInUnits() const { return size / pixelsPerUnit; }
};

// Every picture stands on a few pages of 2048 x 2048 pixels, so that one draw call can use them all. Sprites stay
// where they are for the program's life; a missing one is a null pointer, which draws nothing.
namespace Sprites {
inline constexpr int pageSize = 2048;

const Sprite* Add(std::string name, const Picture& picture, Vector2 pivot = {}, float pixelsPerUnit = 100);
// "folder/name" for every PNG below the folder; the file "pivots.txt" in it may set pivots.
void LoadFolder(const std::filesystem::path& folder);
const Sprite* Find(std::string_view name);
const Sprite* White();  // one opaque white pixel, for plain rectangles

// An empty page for a caller that arranges pictures itself, as the letters do.
int AddPage();
void Paint(int page, int x, int y, const Picture& picture);

int PageCount();
const Picture& Page(int page);
// For the renderer: the part of a page that changed since it last asked; no width when none did.
struct PagePart {
    int x = 0, y = 0, width = 0, height = 0;
};
PagePart TakeChange(int page);
}  // namespace Sprites
