// What is reached from a box nearby: the bank, and the prize wheel.
#include "app/script/ScreenSample.h"
#include "features/containers/Containers.h"
#include "features/rewards/Rewards.h"

namespace {
const ScreenSample ENTRY[] = {{Screen::ItemSafeBoxUI, [] { ItemSafeBoxUI::currentMapPoint = AvatarsTile(); }},
                              {Screen::DailyBonusUI, [] { DailyBonusUI::SetDailyBonusUIValues(true, AvatarsTile()); }}};
}  // namespace
