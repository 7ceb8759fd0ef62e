// Prizes. The wheel closes when its box is out of reach, so it has to be at the avatar's tile.
#include "features/rewards/Rewards.h"

#include "app/script/ScreenSample.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/WorldButtonsUI.h"

namespace {
template <bool isForAll>
void StandAtWheel() {
    DailyBonusUI::SetDailyBonusUIValues(isForAll, AvatarsTile());
    if (WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) bubbles->Visit(Screen::DailyBonusUI, AvatarsTile());
}
const ScreenSample ENTRY[] = {{Screen::DailyBonusUI, StandAtWheel<true>},
                              {Screen::DailyBonusUI, StandAtWheel<false>, "vip"}};
}  // namespace
