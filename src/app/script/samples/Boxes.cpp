// Screens that are opened from a nearby box: the bank.
#include "app/script/ScreenSample.h"
#include "features/containers/Containers.h"

namespace {
const ScreenSample ENTRY{Screen::ItemSafeBoxUI, [] { ItemSafeBoxUI::currentMapPoint = AvatarsTile(); }};
}  // namespace
