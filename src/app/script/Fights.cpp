// The script's player fights a fish as people do: by what the screen shows.
#include "app/script/Shown.h"
#include "client/ui/framework/RootUI.h"
#include "engine/device/Input.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Rectangle.h"
#include "features/fishing/Fishing.h"

namespace {
// The space bar strikes and lands; left and right hold the area over the fish.
bool Fight(ScriptStep& step) {
    const RootUI* screens = ControllerHelper::rootUI;
    const BaseMenuUI* gauge = screens ? screens->GetMenufromCache(Screen::FishingGaugeMinigameUI) : nullptr;
    const bool isOn = gauge && gauge->tweenState == MenuTweenState::Visible &&
                      ShownAvatar().fishingState == FishingState::FishMiniGame;
    const auto steer = [](int way) {
        Input::PutKey(Key::Left, way < 0);
        Input::PutKey(Key::Right, way > 0);
    };
    static bool hasBegun, isPressing;
    static double begun;
    if (step.frame == 0) hasBegun = isPressing = false;
    if (std::exchange(isPressing, false)) Input::PutKey(Key::Space, false);
    const auto press = [&step] {
        isPressing = step.frame % 10 == 0;
        if (isPressing) Input::PutKey(Key::Space, true);
    };
    if (Fishing::IsFishStrikeActive(ShownAvatar())) press();
    if (isOn && !std::exchange(hasBegun, true)) begun = step.Elapsed();
    if (!isOn) {
        steer(0);
        if (step.Waited() > 90) throw ScriptFailure("no fight has ended in time");
        return hasBegun;
    }
    if (step.words.size() > 1 && step.Elapsed() - begun > step.Number(1)) return steer(0), true;
    const auto middleOf = [gauge](const char* piece) {
        return Layouts::Find(gauge->node, std::string("TopItems/") + piece)->rectangle->OnScreen().Center().x;
    };
    const float away = middleOf("Bar/Fish") - middleOf("Bar/Area");
    const float near = Layouts::Find(gauge->node, "TopItems/Bar/Area")->rectangle->OnScreen().width / 10;
    steer(std::abs(away) < near ? 0 : away < 0 ? -1 : 1);
    if (Layouts::Find(gauge->node, "TopItems/Land")->IsActiveSelf()) press();
    return false;
}
const ScriptVerb ENTRY{
    "fight",
    "fight, fight 2 | fights the fish that has bitten, by keys, until it is landed or lost; or only for two seconds",
    Fight};
}  // namespace
