// The popup behind AskText: one line of text, or a value to confirm.
#pragma once
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"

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
    bool DoesEnterConfirm() const override { return !request->isConfirmation; }

private:
    void ShowCompleted() override;
    Ref<InputField> inputField;
};
