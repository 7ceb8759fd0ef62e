// Tasks without a fixed duration: keys and fingers stay down until they are done.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "client/avatar/Player.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "model/world/World.h"

namespace {
constexpr double longestErrand = 30;  // seconds

WorldController& ControllerFor(const ScriptStep& step) {
    if (step.Waited() > longestErrand)
        throw ScriptFailure("this took too long; the avatar is at " + ShownAvatar().GetPlayerMapPoint().ToString());
    return ShownWorld();
}

// "walk to 39": until the avatar stands near the middle of that column. The clock is stepped on the way, as the long
// frames of a busy machine would carry the avatar over the next ledge.
bool Walk(ScriptStep& step) {
    constexpr float nearEnough = 0.09f;
    static bool wasStepped;
    if (step.frame == 0) wasStepped = Script::IsClockStepped();
    if (!wasStepped) Script::StepClock(1.f / 60);
    const float goal = WorldController::ConvertMapPointToWorldPoint({int(step.Number(2)), 0}).x;
    const Player& avatar = *ControllerFor(step).player;
    const float way = goal - avatar.node->Position().x;
    Input::PutKey(Key::Left, way < -nearEnough);
    Input::PutKey(Key::Right, way > nearEnough);
    const bool isThere = std::abs(way) <= nearEnough && avatar.velocity.x == 0;
    if (isThere && !wasStepped) Script::StepClock(0);
    return isThere;
}

// "dig tile 41 29": with the fist, until the block is gone.
bool Dig(ScriptStep& step) {
    WorldController& controller = ControllerFor(step);
    std::size_t forTile = 1, forPixel = 1;
    const Vector2i tile = Places::Tile(step, forTile);
    const bool isDone = controller.world->GetBlockType(tile) == BlockType::None;
    if (step.frame == 0 && isDone) return true;
    if (step.frame == 0) ControllerHelper::beltControl->SelectBeltTool(BeltToolSelection::Fist);
    using enum Input::Phase;
    Input::PutTouch(finger, step.frame == 0 ? Began : isDone ? Ended : Moved, Places::Read(step, forPixel));
    return isDone;
}

const ScriptVerb ENTRY[] = {{"walk", "walk to 39 | the avatar walks to that column, by keys", Walk},
                            {"dig", "dig tile 41 29 | a finger stays on the tile until its block is gone", Dig}};
}  // namespace
