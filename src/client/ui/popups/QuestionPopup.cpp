#include "client/ui/popups/QuestionPopup.h"

#include <cmath>

#include "client/services/analytics/MetriskAnalytics.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "model/config/text/TextManager.h"

namespace {
bool HasTwoAnswers(PopupMode mode) { return mode == PopupMode::OkAndCancel || mode == PopupMode::OkAndCancelAndClose; }

class PopupUI : public QuestionPopup {
public:
    void FindOwnComponents() override {
        QuestionPopup::FindOwnComponents();
        honoursInstant = true;
        OnClick("CloseButton", &PopupUI::NegativeButtonClicked);
    }

private:
    void ShowButtons() override {
        const PopupMode mode = request->mode;
        SetLabel("PositiveButton/PositiveText", request->yes);
        SetLabel("ActionButton/ActionText", request->yes);
        FindGameObject("PositiveButton")->SetActive(HasTwoAnswers(mode));
        FindGameObject("NegativeButton")->SetActive(HasTwoAnswers(mode));
        FindGameObject("ActionButton")->SetActive(mode == PopupMode::JustAction || mode == PopupMode::ActionAndClose);
        FindGameObject("CloseButton")->SetActive(mode != PopupMode::JustAction && mode != PopupMode::OkAndCancel);
    }
};

class BluePopupUI : public QuestionPopup {
public:
    void FindOwnComponents() override {
        QuestionPopup::FindOwnComponents();
        positiveButton = FindComponent<Button>("PositiveButton");
        positiveButton->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
    }
    void DoVisualRefresh() override;
    void Update() override;

private:
    void ShowButtons() override;
    void ShowCountdown();
    Ref<Button> positiveButton;
};

// The picture is as high as its frame, whatever its size.
class ImagePopupUI : public PopupUI {
public:
    void DoVisualRefresh() override {
        PopupUI::DoVisualRefresh();
        FindComponent<Image>("ImageContainer/Image")->sprite = request->icon;
        FindGameObject("ImageContainer")->SetActive(request->icon != nullptr);
    }
};

class WallOfTextPopupUI : public QueuedPopupUI<Question> {
public:
    void FindOwnComponents() override { OnPress("NegativeButton", &WallOfTextPopupUI::Close); }
    void SetLocalizedTexts() override { SetLabel("NegativeButton/NegativeText", Text("CLOSE")); }
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", request->topic);
        SetLabel("Description/Text", request->body);
        FindComponent<ScrollView>("Description")->ShowTop();
    }
    void HardwareBackButtonPressed() override {
        Press([this] { Answer(request->onYes); });
    }
};

const ScreenMaker<PopupUI> ENTRY{Screen::PopupUI};
const ScreenMaker<BluePopupUI> ENTRY{Screen::BluePopupUI};
const ScreenMaker<BluePopupUI> ENTRY{Screen::BluePopupWithIconUI};
const ScreenMaker<BluePopupUI> ENTRY{Screen::BluePopupUIForWarnings};
const ScreenMaker<BluePopupUI> ENTRY{Screen::WarningPopupUI};
const ScreenMaker<ImagePopupUI> ENTRY{Screen::ImagePopupUI};
const ScreenMaker<WallOfTextPopupUI> ENTRY{Screen::WallOfTextPopupUI};
}  // namespace

// --- What they share

void QuestionPopup::FindOwnComponents() {
    OnClick("PositiveButton", &QuestionPopup::PositiveButtonClicked);
    OnClick("ActionButton", &QuestionPopup::PositiveButtonClicked);
    OnClick("NegativeButton", &QuestionPopup::NegativeButtonClicked);
}

void QuestionPopup::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    SetLabel("HeaderText", request->topic);
    ShowIfAny("BodyText", request->body);
    SetLabel("NegativeButton/NegativeText", request->no);
    FindComponent<Image>("PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
        Hurts() ? ButtonSprites::NegativeButtonFloat : ButtonSprites::AcceptButton);
    ShowButtons();
    if (!request->analyticsKey.empty()) MetriskAnalytics::TrackPopupShown(request->analyticsKey);
}

void QuestionPopup::HardwareBackButtonPressed() {
    const bool isNotice = request->mode == PopupMode::JustAction;
    const bool isRefused = request->look == Question::Look::Warning && request->onNo;
    isNotice && !isRefused ? PositiveButtonClicked() : NegativeButtonClicked();
}

bool QuestionPopup::DoesEnterConfirm() const {
    return !HasTwoAnswers(request->mode) || !(Hurts() || request->pays || request->useGems);
}

// --- The blue ones. They have no cross: if they can only be closed, a button does so.

void BluePopupUI::DoVisualRefresh() {
    QuestionPopup::DoVisualRefresh();
    const bool onRibbon = request->useBlueRibbon || request->useRedRibbon;
    FindGameObject("HeaderBG")->SetActive(!onRibbon);
    Image* ribbon = FindComponent<Image>("RibbonHeaderBG");
    ribbon->node->SetActive(onRibbon);
    constexpr int blueWave = 0, redWave = 4;  // the ribbons are those of the quests
    ribbon->sprite = UISpriteStorage::GetMiddleRibbonSprite(request->useBlueRibbon ? blueWave : redWave);
    ShowIfAny("BodyTextTop", request->bodyTop);
    ShowIfAny("BodyTextBot", request->bodyBottom);
    Image* icon = FindComponent<Image>("Icon");
    icon->sprite = request->icon;
    icon->node->SetActive(request->icon != nullptr);
}

void BluePopupUI::ShowButtons() {
    if (request->mode == PopupMode::JustClose) request->mode = PopupMode::JustAction;
    const bool asks = HasTwoAnswers(request->mode);
    positiveButton->node->SetActive(asks);
    FindGameObject("NegativeButton")->SetActive(asks);
    FindGameObject("ActionButton")->SetActive(!asks);
    FindGameObject("PositiveButton/PositiveText")->SetActive(!request->useGems);
    FindGameObject("PositiveButton/PositiveGemText")->SetActive(request->useGems);
    SetLabel("ActionButton/ActionButtonText", request->yes);
    ShowCountdown();
}

void BluePopupUI::Update() {
    QuestionPopup::Update();
    if (tweenState != MenuTweenState::Visible || request->okTimer <= 0) return;
    request->okTimer = std::max(0.0f, request->okTimer - Clock::deltaTime);
    ShowCountdown();
}
void BluePopupUI::ShowCountdown() {
    const float left = request->okTimer;
    positiveButton->interactable = left <= 0;
    SetLabel(request->useGems ? "PositiveButton/PositiveGemText" : "PositiveButton/PositiveText",
             left > 0 ? std::to_string(int(std::ceil(left))) : request->yes);
}
