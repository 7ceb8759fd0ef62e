// What is reached from a box nearby: the bank, and the prize wheel.
#include "app/script/ScreenSample.h"
#include "features/containers/Containers.h"
#include "features/rewards/Rewards.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "world/controller/WorldController.h"

namespace {
Vector2i Here() {
    const WorldController* world = ControllerHelper::worldController;
    return world && world->player ? world->player->GetPlayerMapPoint() : Vector2i{};
}
const ScreenSample ENTRY[] = {{Screen::ItemSafeBoxUI, [] { ItemSafeBoxUI::currentMapPoint = Here(); }},
                              {Screen::DailyBonusUI, [] { DailyBonusUI::SetDailyBonusUIValues(true, Here()); }}};
}  // namespace
