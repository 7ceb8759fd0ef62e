// Film strips of the local avatar, to see how it moves.
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "client/avatar/Player.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "model/world/PositionConversions.h"

namespace {
// "film jump.png 12 0.1 8 5": twelve pictures, a tenth of a second apart, of eight by five tiles around the avatar's
// first place. They are put next to each other, at half their size.
struct Film {
    Picture strip;
    Vector2i corner, size;  // on the screen, from its upper left corner
    int taken = 0;

    void Begin(int pictures, Vector2 tiles) {
        const Camera* camera = Camera::Main();
        if (!camera) throw ScriptFailure("no world is shown");
        const auto onScreen = [&](Vector2 place) {
            const Vector2 pixel = camera->SceneToScreen(place);
            return Vector2i{int(pixel.x), int(pixel.y)};
        };
        const Vector2 middle = ShownAvatar().GetPlayerCenterPoint(), half = tiles * (tileSize / 2);
        const Picture screen = Renderer::ReadScreen();
        const Vector2i low = onScreen(middle - half), high = onScreen(middle + half);
        corner = {std::clamp(low.x, 0, screen.width), std::clamp(screen.height - high.y, 0, screen.height)};
        size = {std::clamp(high.x, 0, screen.width) - corner.x,
                std::clamp(screen.height - low.y, 0, screen.height) - corner.y};
        const int columns = std::min(pictures, 6), rows = (pictures + columns - 1) / columns;
        strip = Picture(columns * (size.x / 2 + 2), rows * (size.y / 2 + 2));  // transparent between them
        taken = 0;
    }

    void Take() {
        const Picture screen = Renderer::ReadScreen();
        const int width = size.x / 2, height = size.y / 2, columns = strip.width / (width + 2);
        const Vector2i at{taken % columns * (width + 2), taken / columns * (height + 2)};
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                std::copy_n(screen.Pixel(corner.x + 2 * x, corner.y + 2 * y), 4, strip.Pixel(at.x + x, at.y + y));
        taken++;
    }
} film;

bool TakeFilm(ScriptStep& step) {
    const auto number = [&](std::size_t word, double otherwise) {
        return step.words.size() > word ? step.Number(word) : otherwise;
    };
    const int pictures = int(step.Number(2));
    static bool wasSeen;
    if (step.frame == 0) {  // first a frame must be drawn
        wasSeen = std::exchange(Renderer::isSeen, true);
        return false;
    }
    if (step.frame == 1) film.Begin(pictures, {float(number(4, 8)), float(number(5, 5))});
    if (step.Elapsed() >= film.taken * number(3, 0.1)) film.Take();
    if (film.taken < pictures) return false;
    Renderer::isSeen = wasSeen;
    if (!SavePng(film.strip, step.Word(1))) throw ScriptFailure("cannot write the film");
    return true;
}

const ScriptVerb ENTRY{"film",
                       "film FILE.png 12 0.1 8 5 | saves twelve pictures, 0.1 s apart, of 8 × 5 tiles around the "
                       "avatar's first place, side by side",
                       TakeFilm};
}  // namespace
