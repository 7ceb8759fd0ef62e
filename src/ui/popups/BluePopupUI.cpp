#include "ui/popups/BluePopupUI.h"

#include <cmath>

#include "config/text/TextManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"
#include "ui/mainmenu/MainMenuLogic.h"

namespace {
const ScreenMaker<BluePopupUI> maker{Screen::BluePopupUI};
const ScreenMaker<BluePopupWithIconUI> iconMaker{Screen::BluePopupWithIconUI};
const ScreenMaker<BluePopupUIForWarnings> warningsMaker{Screen::BluePopupUIForWarnings};
}  // namespace

void BluePopup::Fill(Content& content, Content with) {
    const float countdown = with.extras.okTimer > 0 ? with.extras.okTimer : content.extras.okTimer;
    content = std::move(with);
    content.extras.okTimer = countdown;
    if (content.mode == PopupMode::JustClose) content.mode = PopupMode::JustAction;
    if (content.positive.empty()) content.positive = TextManager::GetLocalizedText("OK");
    if (content.negative.empty()) content.negative = TextManager::GetLocalizedText("CANCEL");
}

void BluePopupUI::SetPopupValue(PopupMode mode, const std::string& analyticsKey, const std::string& topic,
                                const std::string& body, const std::string& positive, const std::string& negative,
                                PopupEvent positiveAction, PopupEvent negativeAction, const Extras& extras) {
    Fill(next, {mode, analyticsKey, topic, body, positive, negative, std::move(positiveAction),
                std::move(negativeAction), extras, "", "", nullptr});
}

void BluePopup::FindOwnComponents() {
    positiveButton = OnClick("PositiveButton", &BluePopup::PositiveButtonClicked);
    positiveText = FindComponent<Label>("PositiveButton/PositiveText");
    OnClick("ActionButton", &BluePopup::PositiveButtonClicked);
    OnClick("NegativeButton", &BluePopup::NegativeButtonClicked);
}

void BluePopup::SetupForMainMenu() {
    DoVisualRefresh();
    node->SetActive(false);
}

void BluePopup::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const Extras& extras = content.extras;
    const bool onRibbon = extras.useBlueRibbon || extras.useRedRibbon;
    FindGameObject("HeaderBG")->SetActive(!onRibbon);
    Image* ribbon = FindComponent<Image>("RibbonHeaderBG");
    ribbon->node->SetActive(onRibbon);
    if (onRibbon) ribbon->SetSprite(extras.useBlueRibbon ? "ui/ribbon-blue" : "ui/ribbon-red");
    SetLabel("HeaderText", content.topic);
    SetLabel("Texts/BodyText", content.body);
    SetLabel("Texts/BodyTextTop", content.bodyTop);
    SetLabel("Texts/BodyTextBot", content.bodyBottom);
    Image* icon = FindComponent<Image>("Icon");
    icon->sprite = content.icon;
    icon->node->SetActive(content.icon != nullptr);

    const bool asks = content.mode == PopupMode::OkAndCancel || content.mode == PopupMode::OkAndCancelAndClose;
    FindGameObject("PositiveButton")->SetActive(asks);
    FindGameObject("NegativeButton")->SetActive(asks);
    FindGameObject("ActionButton")->SetActive(!asks);
    FindGameObject("PositiveButton/Gem")->SetActive(extras.useGems);
    positiveText->SetText(content.positive);
    SetLabel("ActionButton/ActionButtonText", content.positive);
    SetLabel("NegativeButton/NegativeText", content.negative);
    ShowCountdown();
}

void BluePopup::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    CheckForMisclick();
    if (content.extras.okTimer <= 0) return;
    content.extras.okTimer = std::max(0.0f, content.extras.okTimer - Clock::deltaTime);
    ShowCountdown();
}
void BluePopup::ShowCountdown() {
    const float left = content.extras.okTimer;
    positiveButton->interactable = left <= 0;
    positiveText->SetText(left > 0 ? std::to_string(int(std::ceil(left))) : content.positive);
}

// The answer comes before the popup closes: it may fill this one again.
void BluePopup::Answer(PopupEvent& event) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    if (const PopupEvent answer = std::exchange(event, nullptr)) answer();
    ClosePopup();
}

void BluePopup::ClosePopup() {
    content.extras.okTimer = 0;
    content.icon = nullptr;
    if (RootUI* root = ControllerHelper::rootUI) return root->OnOrOffMenu(screen);
    if (MainMenuLogic* mainMenu = MainMenuLogic::GetInstance()) mainMenu->HidePopup(screen);
}

void BluePopup::ForceHideMenu() {
    menuTween.FinishNow();
    HideCompleted();
}

void BluePopup::HardwareBackButtonPressed() {
    content.mode == PopupMode::JustAction ? PositiveButtonClicked() : NegativeButtonClicked();
}
