// Bubbles that explain something in the main menu. They come from the pool, and go back there by themselves.
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "client/ui/mainmenu/MainMenuTextBubbleScript.h"

void MainMenuLogic::ModifyBubble(Node* bubble, Node* newParent, const std::string& text, Vector2 position) {
    const float scale = DisplayMetricsUtil::GetScale(DisplayMetricsUtil::UIElement::HelperBubble);
    bubble->SetParent(newParent, false);
    bubble->SetLocalScale({scale, scale});
    bubble->SetLocalRotation(0);
    if (auto* script = bubble->GetComponent<MainMenuTextBubbleScript>()) script->Setup(text, position);
}
