// Film strips of the local avatar, to see how it moves.
#include "app/script/Script.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "net/client/ControllerHelper.h"
#include "net/transport/SessionState.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "world/controller/WorldController.h"
#include "world/model/PositionConversions.h"

namespace {
const Player* Avatar() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->player.Get() : nullptr;
}

// "film jump.png 12 0.1 8 5": twelve pictures, a tenth of a second apart, of eight by five tiles around the place where
// the avatar is at the beginning. They stand side by side, at half their size.
struct Film {
    Picture strip;
    Vector2i corner, size;  // on the screen, from its upper left corner
    int taken = 0;

    void Begin(int pictures, Vector2 tiles) {
        const Camera* camera = Camera::Main();
        if (!Avatar() || !camera) throw ScriptFailure("no avatar is shown");
        const auto onScreen = [&](Vector2 place) {
            const Vector2 pixel = camera->SceneToScreen(place);
            return Vector2i{int(pixel.x), int(pixel.y)};
        };
        const Vector2 middle = Avatar()->GetPlayerCenterPoint(), half = tiles * (tileSize / 2);
        const Picture screen = Renderer::ReadScreen();
        const Vector2i low = onScreen(middle - half), high = onScreen(middle + half);
        corner = {std::clamp(low.x, 0, screen.width), std::clamp(screen.height - high.y, 0, screen.height)};
        size = {std::clamp(high.x, 0, screen.width) - corner.x,
                std::clamp(screen.height - low.y, 0, screen.height) - corner.y};
        const int columns = std::min(pictures, 6), rows = (pictures + columns - 1) / columns;
        strip = Picture(columns * (size.x / 2 + 2), rows * (size.y / 2 + 2));  // clear between them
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
    if (step.frame == 0) {  // the steps before it show first
        wasSeen = std::exchange(Renderer::isSeen, true);
        return false;
    }
    if (step.frame == 1) film.Begin(pictures, {float(number(4, 8)), float(number(5, 5))});
    if (step.Elapsed() >= film.taken * number(3, 0.1)) film.Take();
    if (film.taken < pictures) return false;
    Renderer::isSeen = wasSeen;
    if (!SavePng(film.strip, step.Word(1))) throw ScriptFailure("the film cannot be written");
    return true;
}

// "avatar ready": it stands in the world and answers the buttons. "avatar at 40 31": on that tile.
ScriptSight SeeAvatar(const ScriptStep&, const std::vector<std::string>& expected) {
    const Player* avatar = Avatar();
    if (!avatar || SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return {false, "no avatar"};
    const Vector2i here = avatar->GetPlayerMapPointForServer();
    const std::string place = fmt::format("{} {}", here.x, here.y);
    if (expected == std::vector<std::string>{"ready"})
        return {avatar->CanUseButtons() && avatar->IsGrounded(), "one that is busy at " + place};
    const int health = avatar->myPlayerData->health;
    const std::map<std::string, bool> states{{"dead", avatar->isDead},
                                             {"hurt", health < avatar->myPlayerData->GetMaxHitPoints()},
                                             {"swimming", avatar->isSwimming}};
    if (expected.size() == 1 && states.contains(expected[0]))
        return {states.at(expected[0]), fmt::format("one at {} with health {}", place, health)};
    if (expected.size() != 3 || expected[0] != "at")
        throw ScriptFailure("it is \"avatar at 40 31\", or ready, dead, hurt or swimming");
    return {expected[1] + " " + expected[2] == place, "the avatar at " + place};
}

const ScriptVerb verb{"film", TakeFilm};
const ScriptCondition condition{"avatar", SeeAvatar};
}  // namespace
