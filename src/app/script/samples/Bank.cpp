// The bank is reached from a safe nearby.
#include "app/script/ScreenSample.h"
#include "features/containers/Containers.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "world/controller/WorldController.h"

namespace {
const ScreenSample bank{Screen::ItemSafeBoxUI, [] {
                            const WorldController* world = ControllerHelper::worldController;
                            if (world && world->player)
                                ItemSafeBoxUI::currentMapPoint = world->player->GetPlayerMapPoint();
                        }};
}  // namespace
