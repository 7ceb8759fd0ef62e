/*
 * Shows a message box from a filled Content and runs the answer that the player picks. Each of the
 * three classes lends the base its own static Content by reference, so a box can be filled before
 * its object exists, and filling one leaves the other two alone. Showing it copies that Content
 * into labels and buttons; a press then takes the stored action out, runs it and closes the box.
 * The filling must come first, since the refresh reads whatever stands there.
 */
#include "ui/popups/BluePopupUI.h"

#include <cmath>

#include "config/text/TextManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "net/client/ControllerHelper.h"
#include "services/analytics/MetriskAnalytics.h"
#include "ui/framework/RootUI.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/sprites/UISpriteStorage.h"

namespace {
constexpr int blueWave = 0, redWave = 4;  // the ribbons are those of the quests

const ScreenMaker<BluePopupUI> maker{Screen::BluePopupUI};
const ScreenMaker<BluePopupWithIconUI> iconMaker{Screen::BluePopupWithIconUI};
const ScreenMaker<BluePopupUIForWarnings> warningsMaker{Screen::BluePopupUIForWarnings};

// Nothing but the coming and going: what it shows stands in its layout.
class BlankPopupUI : public PopupMenuUI {
    bool DoesMenuNeedBlackVeil() const override { return false; }
};
const ScreenMaker<BlankPopupUI> blankMaker{Screen::BlankPopupUI};
}  // namespace

// A running countdown outlives a refill that brings none: with 3 seconds left, a new okTimer of 0
// keeps the 3, while one of 5 starts at 5. JustClose becomes JustAction, so the code below has one
// case less to tell apart.
void BluePopup::Fill(Content& content, Content with) {
    // Read before the move, which overwrites the old countdown.
    const float countdown = with.extras.okTimer > 0 ? with.extras.okTimer : content.extras.okTimer;
    content = std::move(with);
    content.extras.okTimer = countdown;
    if (content.mode == PopupMode::JustClose) content.mode = PopupMode::JustAction;
}

BluePopup::Content BluePopup::WithButtonTexts(Content with) {
    if (with.positive.empty()) with.positive = TextManager::GetLocalizedText("OK");
    if (with.negative.empty()) with.negative = TextManager::GetLocalizedText("CANCEL");
    return with;
}

void BluePopupUI::SetPopupValue(PopupMode mode, const std::string& analyticsKey, const std::string& topic,
                                const std::string& body, const std::string& positive, const std::string& negative,
                                PopupEvent positiveAction, PopupEvent negativeAction, const Extras& extras) {
    // The two empty strings and the null clear the lines above and below the body and the icon.
    Fill(next, WithButtonTexts({mode, analyticsKey, topic, body, positive, negative, std::move(positiveAction),
                                std::move(negativeAction), extras, "", "", nullptr}));
}

void BluePopup::FindOwnComponents() {
    // PositiveButton and ActionButton share one handler, so a box with a single button runs
    // positiveAction too.
    positiveButton = OnClick("PositiveButton", &BluePopup::PositiveButtonClicked);
    positiveText = FindComponent<Label>("PositiveButton/PositiveText");
    positiveGemText = FindComponent<Label>("PositiveButton/PositiveGemText");
    positiveButton->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
    OnClick("ActionButton", &BluePopup::PositiveButtonClicked);
    OnClick("NegativeButton", &BluePopup::NegativeButtonClicked);
}

// Fills the box once and leaves it inactive until the menu shows it.
void BluePopup::SetupForMainMenu() {
    DoVisualRefresh();
    node->SetActive(false);
}

void BluePopup::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const Extras& extras = content.extras;
    blackVeilLayer = extras.blackVeilLayer;
    const bool onRibbon = extras.useBlueRibbon || extras.useRedRibbon;
    FindGameObject("HeaderBG")->SetActive(!onRibbon);
    Image* ribbon = FindComponent<Image>("RibbonHeaderBG");
    ribbon->node->SetActive(onRibbon);
    // Blue wins when both flags are set. With neither, the red sprite goes to a node that was just
    // hidden.
    ribbon->sprite = UISpriteStorage::GetMiddleRibbonSprite(extras.useBlueRibbon ? blueWave : redWave);
    SetLabel("HeaderText", content.topic);
    ShowIfAny("BodyTextTop", content.bodyTop);
    ShowIfAny("BodyText", content.body);
    ShowIfAny("BodyTextBot", content.bodyBottom);
    Image* icon = FindComponent<Image>("Icon");
    icon->sprite = content.icon;
    icon->node->SetActive(content.icon != nullptr);
    ShowButtons();
    // Needed without a countdown too: ShowButtons leaves the positive button's text to this call.
    ShowCountdown();
    if (!content.analyticsKey.empty()) MetriskAnalytics::TrackPopupShown(content.analyticsKey);
}

void BluePopup::ShowButtons() {
    // These two modes show the pair of buttons; the others show the single action button in their
    // place.
    const bool asks = content.mode == PopupMode::OkAndCancel || content.mode == PopupMode::OkAndCancelAndClose;
    positiveButton->node->SetActive(asks);
    FindGameObject("NegativeButton")->SetActive(asks);
    FindGameObject("ActionButton")->SetActive(!asks);
    positiveText->node->SetActive(!content.extras.useGems);
    positiveGemText->node->SetActive(content.extras.useGems);
    SetLabel("ActionButton/ActionButtonText", content.positive);
    SetLabel("NegativeButton/NegativeText", content.negative);
}
void BluePopupUIForWarnings::ShowButtons() {
    // In ActionAndClose the buttons stay as they were before this refresh.
    if (content.mode != PopupMode::ActionAndClose) BluePopup::ShowButtons();
}

// Nothing counts or answers while the box is still moving, so the countdown starts once it is
// fully visible. Enter is refused until the countdown has ended.
void BluePopup::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    CheckForMisclick();
    if (WasEnterPressed() && content.extras.okTimer <= 0) PositiveButtonClicked();
    if (content.extras.okTimer <= 0) return;
    // Stops at exactly 0: with 0.01 left and a frame of 0.02 seconds it gives 0, and the call
    // below then frees the button and puts its text back.
    content.extras.okTimer = std::max(0.0f, content.extras.okTimer - Clock::deltaTime);
    ShowCountdown();
}
// Rounds up, so 2.3 seconds read "3" and 0.4 read "1"; a locked button doesn't show 0.
void BluePopup::ShowCountdown() {
    const float left = content.extras.okTimer;
    positiveButton->interactable = left <= 0;
    (content.extras.useGems ? positiveGemText : positiveText)
        ->SetText(left > 0 ? std::to_string(int(std::ceil(left))) : content.positive);
}

// The answer comes before the popup closes: it may fill this one again.
void BluePopup::Answer(PopupEvent& event) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // The action leaves its slot before it runs. It can't run twice, and clearing the slot
    // afterwards would wipe a new action that the answer has put there.
    if (const PopupEvent answer = std::exchange(event, nullptr)) answer();
    ClosePopup();
}

void BluePopup::ClosePopup() {
    // Fill would otherwise hand the rest of this countdown to the next message that brings none.
    content.extras.okTimer = 0;
    content.icon = nullptr;
    Close();
}
// In a world the root UI toggles the popup by its own screen id; without one the main menu hides
// it, and with neither nothing happens.
void BluePopup::Close() {
    if (RootUI* root = ControllerHelper::rootUI) return root->OnOrOffMenu(screen);
    if (MainMenuLogic* mainMenu = MainMenuLogic::GetInstance()) mainMenu->HidePopup(screen);
}

// Goes past Close, so no menu is told, and no answer runs.
void BluePopup::ForceHideMenu() {
    menuTween.FinishNow();
    HideCompleted();
}

void BluePopup::HardwareBackButtonPressed() {
    // Back means Cancel, except where the action button is the sole way out.
    content.mode == PopupMode::JustAction ? PositiveButtonClicked() : NegativeButtonClicked();
}
void BluePopupUIForWarnings::HardwareBackButtonPressed() {
    // Goes by the actions and not by the mode: without a negative action, Back gives the positive
    // answer.
    content.negativeAction ? NegativeButtonClicked() : PositiveButtonClicked();
}
