// A message or a question in the world. The caller fills it, then opens it:
//     PopupUI::SetPopupValue(PopupMode::OkAndCancel, topic, body, "", "", [] { DoIt(); }, {}, 0);
//     rootUI->OnOrOffMenu(Screen::PopupUI);
#pragma once
#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

class PopupUI : public PopupMenuUI {
public:
    // Without a text the buttons say "OK" and "Cancel".
    static void SetPopupValue(PopupMode mode, const std::string& topicText, const std::string& bodyText,
                              const std::string& positiveOrActionButtonText, const std::string& negativeButtonText,
                              PopupEvent positiveAction, PopupEvent negativeAction, int blackVeilLayer);
    void PositiveButtonClicked();
    void NegativeButtonClicked();
    void ClosePopup();  // without an answer

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

private:
    void Answer(PopupEvent& event);
};
