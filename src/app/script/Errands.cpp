// What takes a player as long as it takes: keys and fingers stay down until the thing is done.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "engine/device/Input.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
constexpr int finger = 0;
constexpr double longestErrand = 30;  // game seconds

WorldController& ControllerFor(const ScriptStep& step) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player) throw ScriptFailure("no world is shown");
    if (step.Elapsed() > longestErrand)
        throw ScriptFailure("it doesn't get done; the avatar is at " +
                            controller->player->GetPlayerMapPoint().ToString());
    return *controller;
}

// "walk to 39": until the avatar stands near the middle of that column. With long frames it may overshoot and turn.
bool Walk(ScriptStep& step) {
    constexpr float nearEnough = 0.09f;
    const float goal = WorldController::ConvertMapPointToWorldPoint({int(step.Number(2)), 0}).x;
    const Player& avatar = *ControllerFor(step).player;
    const float way = goal - avatar.node->Position().x;
    Input::PutKey(Key::Left, way < -nearEnough);
    Input::PutKey(Key::Right, way > nearEnough);
    return std::abs(way) <= nearEnough && avatar.velocity.x == 0;
}

// "dig tile 41 29": with the fist, until no block stands there.
bool Dig(ScriptStep& step) {
    WorldController& controller = ControllerFor(step);
    std::size_t forTile = 1, forPixel = 1;
    const auto tile = Places::ReadTile(step, forTile);
    if (!tile) throw ScriptFailure("a tile is missing");
    const bool isDone = controller.world->GetBlockType(*tile) == BlockType::None;
    if (step.frame == 0 && isDone) return true;
    if (step.frame == 0) controller.SelectTool(SelectedTool::Fist);
    using enum Input::Phase;
    Input::PutTouch(finger, step.frame == 0 ? Began : isDone ? Ended : Moved, Places::Read(step, forPixel));
    return isDone;
}

const ScriptVerb verbs[] = {{"walk", Walk}, {"dig", Dig}};
}  // namespace
