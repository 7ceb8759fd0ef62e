/*
 * Holds the maker of the DevToolsUI screen and adds the level editor's button strip, as a plain
 * piece where no layout loads.
 */
#include "ui/framework/EditorPieces.h"

#include "engine/ui/Canvas.h"
#include "ui/framework/RootUI.h"

namespace {
const ScreenMaker<DevToolsUI> ENTRY{Screen::DevToolsUI};
}

void RootUI::SpawnAndAdjustLevelEditorButtons() {
    Node* strip = Layouts::Load("LevelEditorButtons", parentForMenus);
    if (!strip) strip = CreatePiece("LevelEditorButtons", parentForMenus);
    strip->AddComponent<LevelEditorButtonsUI>();
}
