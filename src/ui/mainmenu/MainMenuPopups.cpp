// The main menu's popups stand on a layer above its pages, with one veil that moves under the one that needs it.
#include <algorithm>

#include "base/Log.h"
#include "config/text/TextManager.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/popups/BluePopupUI.h"

namespace {
constexpr float blackVeilFadeDuration = 0.3f;

void PutJustBelow(Node* veil, int siblingIndex) {
    const bool leavesPlaceBelow = veil->SiblingIndex() < siblingIndex;
    veil->SetSiblingIndex(std::max(0, siblingIndex - (leavesPlaceBelow ? 1 : 0)));
}
}  // namespace

// --- The veil

void MainMenuLogic::ShowBlackVeil(bool instantShow, int siblingIndex) {
    if (!blackVeilGraphic) return;
    PutJustBelow(blackVeilGraphic->node, siblingIndex);
    FadeBlackVeil(BaseMenuUI::defaultBlackVeilAlpha, instantShow);
}

void MainMenuLogic::HideBlackVeil(bool instantHide) {
    if (!blackVeilGraphic) return;
    popupsBlackVeil->node->SetActive(false);
    for (const auto& child : transformPopups->Children()) {
        const BaseMenuUI* popup = child->IsActive() ? child->GetComponent<BaseMenuUI>() : nullptr;
        if (popup && popup->tweenState == MenuTweenState::Visible && popup->DoesMenuNeedBlackVeil()) return;
    }
    FadeBlackVeil(0, instantHide);
}

void MainMenuLogic::FadeBlackVeil(float alpha, bool instant) {
    blackVeilUITween.FinishNow();
    blackVeilGraphic->node->SetActive(true);
    const auto end = [this, alpha] {
        if (alpha == 0) PutBlackVeilHome();
    };
    if (instant) {
        blackVeilGraphic->SetAlpha(alpha);
        return end();
    }
    blackVeilUITween = Tweens::Alpha(blackVeilGraphic.Get(), alpha, blackVeilFadeDuration).WhenDone(this, end);
}

void MainMenuLogic::PutBlackVeilHome() {
    Node* veil = blackVeilGraphic->node;
    if (veil->Parent() != transformPopups) {
        veil->SetParent(transformPopups, false);
        blackVeilGraphic->GetRectangle()->Fill();
    }
    ReturnElementBehindBlackVeil();
    veil->SetActive(false);
}

void MainMenuLogic::BringElementInFrontOfBlackVeil(Node* targetElement) {
    if (blackVeilFrontElement && blackVeilFrontElement.Get() != targetElement)
        LogError(
            "Attempting to bring another element in front of blackVeil, unexpected UI behavior: "
            "Losing stored data.");
    const int index = targetElement->SiblingIndex();
    BringElementInFrontOfBlackVeilPermanently(targetElement);
    blackVeilFrontElement = targetElement;
    originalBlackVeilFrontElementIndex = index;
}
void MainMenuLogic::BringElementInFrontOfBlackVeilPermanently(Node* targetElement) {
    Node *veil = blackVeilGraphic->node, *parent = targetElement->Parent();
    veil->SetParent(parent);
    veil->SetSiblingIndex(parent->ChildCount() - 1);
    targetElement->SetSiblingIndex(parent->ChildCount() - 1);
}
void MainMenuLogic::ReturnElementBehindBlackVeil() {
    if (blackVeilFrontElement) blackVeilFrontElement->SetSiblingIndex(originalBlackVeilFrontElementIndex);
    blackVeilFrontElement = nullptr;
}

// --- Popups

bool MainMenuLogic::CanShowPopup(Screen popup) const {
    const BaseMenuUI* made = GetMenu(popup);
    return made && made->tweenState == MenuTweenState::Hidden &&
           !(blackVeilGraphic && blackVeilGraphic->IsActiveAndEnabled());
}

BaseMenuUI* MainMenuLogic::ShowPopup(Screen popup) {
    BaseMenuUI* made = GetMenu(popup);
    if (!made) return nullptr;
    made->node->SetLocalPosition({});
    made->node->SetSiblingIndex(transformPopups->ChildCount() - 1);
    ShowBlackVeil(false, made->node->SiblingIndex());
    made->ShowMenu(false);
    return made;
}
void MainMenuLogic::HidePopup(Screen popup) {
    if (BaseMenuUI* made = GetMenu(popup)) made->HideMenu(false);
    HideBlackVeil(false);
}
void MainMenuLogic::HideGeneralPopup() { HidePopup(Screen::BluePopupUI); }

BluePopupUI* MainMenuLogic::ShowGeneralPopup(const std::string& analyticsKey, const std::string& title,
                                             const std::string& message, const std::string& positive,
                                             const std::string& negative, PopupMode mode, PopupEvent positiveEvent,
                                             PopupEvent negativeEvent, float okTimer) {
    if (!CanShowPopup(Screen::BluePopupUI)) return nullptr;
    const auto text = [](const std::string& key) { return key.empty() ? key : TextManager::GetLocalizedText(key); };
    BluePopupUI::SetPopupValue(mode, analyticsKey, text(title), text(message), text(positive), text(negative),
                               std::move(positiveEvent), std::move(negativeEvent), {.okTimer = okTimer});
    return static_cast<BluePopupUI*>(ShowPopup(Screen::BluePopupUI));
}

void MainMenuLogic::ShowGeneralMessage(const std::string& analyticsKey, const std::string& title,
                                       const std::string& message, PopupEvent positiveEvent, bool mainMenuBlackVeil) {
    const BaseMenuUI* popup = GetMenu(Screen::BluePopupUI);
    const bool isFree = popup && popup->tweenState == MenuTweenState::Hidden;
    if (!isFree || (blackVeilGraphic->node->IsActiveSelf() && !mainMenuBlackVeil)) return;
    BluePopupUI::SetPopupValue(PopupMode::JustAction, analyticsKey, title, message, "", "", std::move(positiveEvent));
    Node* shown = ShowPopup(Screen::BluePopupUI)->node;
    popupsBlackVeil->node->SetActive(mainMenuBlackVeil);
    if (mainMenuBlackVeil) PutJustBelow(popupsBlackVeil->node, shown->SiblingIndex());
}

// --- What staff have decided

BluePopupUIForWarnings* MainMenuLogic::ShowWarnings(const std::string& title, const std::string& body,
                                                    const std::string& top, const std::string& bottom,
                                                    const char* button) {
    if (!CanShowPopup(Screen::BluePopupUIForWarnings)) return nullptr;
    BluePopup::Content content;
    content.mode = PopupMode::JustAction;
    content.topic = title, content.body = body, content.bodyTop = top, content.bodyBottom = bottom;
    content.positive = TextManager::GetLocalizedText(button);
    BluePopupUIForWarnings::SetPopupValue(std::move(content));
    return static_cast<BluePopupUIForWarnings*>(ShowPopup(Screen::BluePopupUIForWarnings));
}

BluePopupUIForWarnings* MainMenuLogic::ShowGeneralPopupForBans(const std::string& title, const std::string& reason) {
    // The server puts the kind of the ban before its reason: "Game" and then the text.
    const std::size_t kind = reason.find("Game");
    const std::string shown = kind == std::string::npos ? reason : reason.substr(kind + 4);
    std::string top = TextManager::GetLocalizedText("BANNED_GAME");
    if (!shown.empty()) top += " \n" + TextManager::GetLocalizedText("REASON") + ":";
    return ShowWarnings(TextManager::GetLocalizedText(title), shown, top, "", "OKAY");
}
BluePopupUIForWarnings* MainMenuLogic::ShowGeneralPopupForWarnings(const std::string& reason) {
    return ShowWarnings(TextManager::GetLocalizedText("YOU_RECEIVED_WARNING"), reason,
                        TextManager::GetLocalizedText("REASON") + ":",
                        TextManager::GetLocalizedText("PAY_ATTENTION_WARNING"), "I_WILL_BEHAVE");
}
