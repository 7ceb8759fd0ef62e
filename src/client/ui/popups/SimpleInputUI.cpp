#include "client/ui/popups/SimpleInputUI.h"

#include "base/Text.h"
#include "engine/ui/InputField.h"

namespace {
const ScreenMaker<SimpleInputUI> ENTRY{Screen::SimpleInputUI};
}

void SimpleInputUI::FindOwnComponents() {
    inputField = FindComponent<InputField>("InputField");
    inputField->submitted.Add(this, [this](const std::string&) { PositiveButtonPressed(); });
    OnClick("PositiveButton", &SimpleInputUI::PositiveButtonPressed);
    OnClick("NegativeButton", &SimpleInputUI::NegativeButtonPressed);
}

void SimpleInputUI::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    SetLabel("HeaderText", request->topic);
    ShowIfAny("BodyLabelTop", request->bodyTop);
    ShowIfAny("BodyLabelBottom", request->bodyBottom);
    SetLabel("PositiveButton/PositiveText", request->yes);
    SetLabel("NegativeButton/NegativeText", request->no);
    inputField->node->SetActive(!request->isConfirmation);
    FindGameObject("ConfirmationField")->SetActive(request->isConfirmation);
    SetLabel("ConfirmationField/Text", request->initial);
    inputField->SetText(request->initial, false);
}

void SimpleInputUI::ShowCompleted() {
    PopupMenuUI::ShowCompleted();
    if (!request->isConfirmation) inputField->TakeKeyboard();
}

void SimpleInputUI::PositiveButtonPressed() {
    Press([this] {  // phone keyboards add a space after a suggested word; no name or password ends with one
        Answer(request->onYes, std::string(Trim(request->isConfirmation ? request->initial : inputField->Text())));
    });
}
