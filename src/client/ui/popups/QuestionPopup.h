// The popups behind Ask: PopupUI, with a cross in its corner, and the three blue ones.
#pragma once
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"

class QuestionPopup : public QueuedPopupUI<Question> {
public:
    void PositiveButtonClicked() {
        Press([this] { Answer(request->onYes); });
    }
    void NegativeButtonClicked() {
        Press([this] { Answer(request->onNo); });
    }

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;

protected:
    virtual void ShowButtons() = 0;
    bool DoesEnterConfirm() const override;

private:
    bool Hurts() const { return request->destroys || request->look == Question::Look::Grave; }
};
