#include "client/ui/framework/EditorPieces.h"

#include "client/ui/framework/RootUI.h"
#include "engine/ui/Canvas.h"

namespace {
const ScreenMaker<DevToolsUI> ENTRY{Screen::DevToolsUI};
}

void RootUI::SpawnAndAdjustLevelEditorButtons() {
    Node* strip = Layouts::Load("LevelEditorButtons", parentForMenus);
    if (!strip) strip = CreatePiece("LevelEditorButtons", parentForMenus);
    strip->AddComponent<LevelEditorButtonsUI>();
}
