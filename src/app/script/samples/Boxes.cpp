// What is reached from a box nearby: the bank.
#include "app/script/ScreenSample.h"
#include "features/containers/Containers.h"

namespace {
const ScreenSample ENTRY{Screen::ItemSafeBoxUI, [] { ItemSafeBoxUI::currentMapPoint = AvatarsTile(); }};
}  // namespace
