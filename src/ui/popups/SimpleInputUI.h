// The popup behind AskText: one line of text, or a value to confirm.
#pragma once
#include "ui/popups/Ask.h"
#include "ui/popups/QueuedPopupUI.h"

class InputField;

class SimpleInputUI : public QueuedPopupUI<TextQuestion> {
public:
    void PositiveButtonPressed();
    void NegativeButtonPressed() {
        Press([this] { Answer(request->onNo); });
    }

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override { NegativeButtonPressed(); }

private:
    void ShowCompleted() override;
    Ref<InputField> inputField;
};
