#include "client/ui/mainmenu/MainMenuTextBubbleScript.h"

#include "engine/ui/LayoutFile.h"
#include "engine/ui/Layouts.h"

namespace {
const LayoutWord ENTRY{"hint", [](Node& piece, const Words&) { piece.AddComponent<MainMenuTextBubbleScript>(); }};
}  // namespace

void MainMenuTextBubbleScript::Awake() {
    const Node* label = node->Find("Label");  // none yet while the layout is being read
    labelText = label ? label->GetComponent<Label>() : nullptr;
}

void MainMenuTextBubbleScript::Setup(const std::string& text, Vector2 position) {
    if (labelText) labelText->SetText(text);
    node->SetPosition({position.x, position.y});
}
