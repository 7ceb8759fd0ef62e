/*
 * Asks the player for a line of text, or to confirm a fixed one. The request is kept for the whole
 * file and must be filled before the popup opens; the refresh copies it into the layout, and the
 * positive button hands the text to the request's action before the popup closes.
 */
#include "ui/popups/SimpleInputUI.h"

#include "config/text/TextManager.h"
#include "engine/ui/InputField.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"

namespace {
const ScreenMaker<SimpleInputUI> maker{Screen::SimpleInputUI};
SimpleInputUI::Request request;
}  // namespace

void SimpleInputUI::SetSimpleInputUIValues(Request newRequest) {
    request = std::move(newRequest);
    // An empty text means the default one, so a button can't be left blank on purpose.
    if (request.positiveButtonText.empty()) request.positiveButtonText = TextManager::GetLocalizedText("BUTTON_ACCEPT");
    if (request.negativeButtonText.empty()) request.negativeButtonText = TextManager::GetLocalizedText("BUTTON_CANCEL");
}

void SimpleInputUI::FindOwnComponents() {
    inputField = FindComponent<InputField>("InputField");
    // Submitting the field does the same as pressing the positive button.
    inputField->submitted.Add(this, [this](const std::string&) { PositiveButtonPressed(); });
    OnClick("PositiveButton", &SimpleInputUI::PositiveButtonPressed);
    OnClick("NegativeButton", &SimpleInputUI::NegativeButtonPressed);
}

void SimpleInputUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    blackVeilLayer = request.blackVeilLayer;
    SetLabel("HeaderLabel", request.header);
    ShowIfAny("BodyLabelTop", request.bodyTop);
    ShowIfAny("BodyLabelBottom", request.bodyBottom);
    SetLabel("PositiveButton/PositiveLabel", request.positiveButtonText);
    SetLabel("NegativeButton/NegativeLabel", request.negativeButtonText);
    // The field and the fixed text take turns: initialText is either the start of what the player
    // edits or the value to confirm.
    inputField->node->SetActive(!request.isConfirmationOnly);
    FindGameObject("ConfirmationField")->SetActive(request.isConfirmationOnly);
    SetLabel("ConfirmationField/Text", request.initialText);
    inputField->SetText(request.initialText, false);
}

void SimpleInputUI::ShowCompleted() {
    PopupMenuUI::ShowCompleted();
    // Waits until the popup has fully appeared, and leaves the keyboard alone when the field is
    // hidden.
    if (!request.isConfirmationOnly) inputField->TakeKeyboard();
}

void SimpleInputUI::PositiveButtonPressed() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // The answer comes before the popup closes: it may fill this one again.
    const std::string answer = request.isConfirmationOnly ? request.initialText : inputField->Text();
    // Text and action are both taken out of the request before the call, so the action may fill
    // the request anew without losing either.
    if (const auto action = std::exchange(request.positiveAction, nullptr)) action(answer);
    ClosePopup();
}
void SimpleInputUI::NegativeButtonPressed() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // Cancelling tells nobody; it drops the action, and whatever that holds, without running it.
    request.positiveAction = nullptr;
    ClosePopup();
}
void SimpleInputUI::ClosePopup() {
    if (RootUI* root = ControllerHelper::rootUI) root->OnOrOffMenu(Screen::SimpleInputUI);
}
