/*
 * Shows the world's message popup from one request shared by the whole file. SetPopupValue
 * replaces that request, opening the popup copies it into the layout, and a button, Enter or Back
 * runs one of its two actions and then closes. Since the request is read at the refresh, it has to
 * be filled before the popup opens.
 */
#include "ui/popups/PopupUI.h"

#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"

namespace {
const ScreenMaker<PopupUI> maker{Screen::PopupUI};

// One popup exists, so its request may be made before it is.
struct Request {
    PopupMode mode = PopupMode::OkAndCancel;
    std::string topic, body, positive, negative;
    PopupEvent positiveAction, negativeAction;
    int blackVeilLayer = 0;
} request;

std::string Or(const std::string& text, const char* key) {
    return text.empty() ? TextManager::GetLocalizedText(key) : text;
}
}  // namespace

void PopupUI::SetPopupValue(PopupMode mode, const std::string& topic, const std::string& body,
                            const std::string& positive, const std::string& negative, PopupEvent positiveAction,
                            PopupEvent negativeAction, int blackVeilLayer) {
    // The whole request is replaced, so the actions of an earlier question that got no answer are
    // dropped with it.
    request = {mode,
               topic,
               body,
               Or(positive, "OK"),
               Or(negative, "CANCEL"),
               std::move(positiveAction),
               std::move(negativeAction),
               blackVeilLayer};
}

void PopupUI::FindOwnComponents() {
    honoursInstant = true;
    OnClick("PositiveButton", &PopupUI::PositiveButtonClicked);
    OnClick("ActionButton", &PopupUI::PositiveButtonClicked);
    OnClick("NegativeButton", &PopupUI::NegativeButtonClicked);
    // The close button counts as a Cancel and runs the negative action.
    OnClick("CloseButton", &PopupUI::NegativeButtonClicked);
}

void PopupUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    blackVeilLayer = request.blackVeilLayer;
    SetLabel("HeaderText", request.topic);
    ShowIfAny("BodyText", request.body);
    SetLabel("PositiveButton/PositiveText", request.positive);
    SetLabel("ActionButton/ActionText", request.positive);
    SetLabel("NegativeButton/NegativeText", request.negative);
    const PopupMode mode = request.mode;
    // What each mode shows: OkAndCancel the pair, OkAndCancelAndClose the pair and the close
    // button, JustAction the action button, ActionAndClose that and the close button, JustClose
    // the close button alone.
    const bool asks = mode == PopupMode::OkAndCancel || mode == PopupMode::OkAndCancelAndClose;
    const bool closes = mode != PopupMode::JustAction && mode != PopupMode::OkAndCancel;
    FindGameObject("PositiveButton")->SetActive(asks);
    FindGameObject("NegativeButton")->SetActive(asks);
    FindGameObject("ActionButton")->SetActive(mode == PopupMode::JustAction || mode == PopupMode::ActionAndClose);
    FindGameObject("CloseButton")->SetActive(closes);
}

// The answer comes before the popup closes: it may open another screen, or fill this one again.
void PopupUI::Answer(PopupEvent& event) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // Emptying the slot first keeps the action from running twice and leaves a refill made by the
    // answer untouched.
    if (const PopupEvent answer = std::exchange(event, nullptr)) answer();
    ClosePopup();
}
void PopupUI::PositiveButtonClicked() { Answer(request.positiveAction); }
void PopupUI::NegativeButtonClicked() { Answer(request.negativeAction); }

void PopupUI::ClosePopup() {
    RootUI* root = ControllerHelper::rootUI;
    // OnOrOffMenu is a toggle. If the answer has already sent the popup away, a second call could
    // bring it back, hence the check that it is still visible.
    if (root && tweenState == MenuTweenState::Visible) root->OnOrOffMenu(Screen::PopupUI);
}

void PopupUI::HardwareBackButtonPressed() {
    const RootUI* root = ControllerHelper::rootUI;
    // Back belongs to the topmost menu, so a popup that lies under another one ignores it.
    if (!root || root->GetTopMostMenuItem() != Screen::PopupUI) return;
    request.mode == PopupMode::JustAction ? PositiveButtonClicked() : NegativeButtonClicked();
}

void PopupUI::Update() {
    CheckForMisclick();
    // JustClose shows no positive button, so Enter has nothing to press there.
    if (WasEnterPressed() && request.mode != PopupMode::JustClose) PositiveButtonClicked();
}
