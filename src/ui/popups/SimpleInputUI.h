// Asks for one line of text, or shows a value to confirm:
//     SimpleInputUI::SetSimpleInputUIValues({.header = topic, .positiveAction = [](const std::string& text) { ... }});
//     rootUI->OnOrOffMenu(Screen::SimpleInputUI);
#pragma once
#include "ui/framework/PopupMenuUI.h"

class InputField;

class SimpleInputUI : public PopupMenuUI {
public:
    struct Request {
        std::string header, bodyTop, bodyBottom;
        std::string initialText;
        bool isConfirmationOnly = false;                     // the initial text cannot be changed
        std::string positiveButtonText, negativeButtonText;  // without one they say "Accept" and "Cancel"
        std::function<void(const std::string& text)> positiveAction;
        int blackVeilLayer = 1;
    };
    static void SetSimpleInputUIValues(Request newRequest);

    void PositiveButtonPressed();
    void NegativeButtonPressed();
    void ClosePopup();

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override { NegativeButtonPressed(); }

private:
    void ShowCompleted() override;
    Ref<InputField> inputField;
};
