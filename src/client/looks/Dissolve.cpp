#include "client/looks/Dissolve.h"

#include "client/view/PixelPerfectCamera.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

namespace {
// In pixels of the avatar: a curtain that is solid below, and thins out towards its upper edge.
constexpr int width = 96, solid = 56, ragged = 20;
constexpr int overHats = 38;
using PixelPerfect::worldPixelSize;

const Sprite& Curtain() {
    static const Sprite* const curtain = [] {
        constexpr int fine = 4;  // masks are sampled smoothly: larger pixels keep their edges
        Picture picture(width * fine, (solid + ragged) * fine);
        for (int y = 0; y < picture.height; y++)
            for (int x = 0; x < picture.width; x++) {
                std::uint32_t chance = std::uint32_t(x / fine + y / fine * width) * 2654435761u;
                chance = (chance ^ chance >> 15) * 2246822519u;
                if (int((chance >> 16) % ragged) < y / fine) std::fill_n(picture.Pixel(x, y), 4, 255);
            }
        return Sprites::Add("avatar/curtain", picture);
    }();
    return *curtain;
}
}  // namespace

int Dissolve(DrawList& list, const Affine& feet, float share, int clip) {
    const float top = std::round(std::lerp(0.0f, float(overHats + ragged), share));
    const Sprite& curtain = Curtain();
    const Quad mask{.corner = feet.Point(Vector2{-width / 2.0f, top - solid - ragged} * worldPixelSize),
                    .right = feet.Direction({width * worldPixelSize, 0}),
                    .up = feet.Direction({0, (solid + ragged) * worldPixelSize}),
                    .part = curtain.place,
                    .page = curtain.page};
    // The parts of an avatar are drawn one after another and share a mask, as each additional one would cost draw
    // calls.
    const DrawList::ClipArea& last = list.Clips().back();
    if (last.hasMask && last.mask.corner == mask.corner && last.mask.right == mask.right)
        return int(list.Clips().size()) - 1;
    return list.AddMask(mask, false, clip);
}
