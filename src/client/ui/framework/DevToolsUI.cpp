// An empty screen, for whatever a developer needs to press today.
#include "client/ui/framework/BaseMenuUI.h"

namespace {
class DevToolsUI : public BaseMenuUI {};
const ScreenMaker<DevToolsUI> ENTRY{Screen::DevToolsUI};
}  // namespace
