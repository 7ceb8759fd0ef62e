// Prizes. The wheel closes when its box is out of reach, so that it has to stand beside the avatar.
#include "features/rewards/Rewards.h"

#include "app/script/ScreenSample.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"

namespace {
template <bool isForAll>
void StandAtWheel() {
    if (const Player* avatar = LocalAvatar())
        DailyBonusUI::SetDailyBonusUIValues(isForAll, avatar->GetPlayerMapPoint());
}
const ScreenSample ENTRY[] = {{Screen::DailyBonusUI, StandAtWheel<true>},
                              {Screen::DailyBonusUI, StandAtWheel<false>, "vip"}};
}  // namespace
