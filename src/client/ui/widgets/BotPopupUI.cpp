#include "client/ui/widgets/BotPopupUI.h"

#include "client/ui/framework/BaseMenuUI.h"

void BotPopupUI::Show(Vector2 localScale, Vector2 localPos, const std::string& textToShow) {
    node->SetLocalScale(localScale);
    node->SetLocalPosition(localPos);
    BaseMenuUI::FindComponent<Label>(node, "MessageBG/InfoMessage")->SetText(textToShow);
    node->SetActive(true);
}
