#include "client/ui/framework/EditorPieces.h"

#include "client/ui/framework/RootUI.h"
#include "engine/ui/Canvas.h"

namespace {
const ScreenMaker<DevToolsUI> ENTRY{Screen::DevToolsUI};
}
