// The final confirmation of a deal that both have locked, with what the player gives and gets. It can be accepted after
// three seconds, and ends with any change.
#pragma once
#include "client/ui/framework/PopupMenuUI.h"
#include "features/trade/TradeOverlayUI.h"

class TradeConfirmationUI : public PopupMenuUI {
public:
    static void TradeItemsWereChanged();  // ends the trade if this screen has been shown
    static void PartnerConfirmedTrade();
    static void CloseIfOpen();

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override { Cancel(); }
    void OnMisclick() override {}
    void Update() override;

private:
    struct Row {
        const char* name;
        TradeOverlayUI::Side side;  // as agreed
        bool isConfirmed = false;
    };
    void Refresh();
    void ShowRow(const Row& row);
    void Accept();
    void Cancel();
    void Confirm(Row& row);
    void PulseAmounts();

    Row gives{"Give", {}}, gets{"Get", {}};
    float acceptTimer = 0;
};
