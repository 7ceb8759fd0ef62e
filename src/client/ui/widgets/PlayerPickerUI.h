// A popup for choosing one of several players. The list follows players who come and go.
#pragma once
#include <vector>

#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/widgets/PlayerRow.h"

class PlayerPickerUI : public PopupMenuUI {
protected:
    virtual std::string Topic() const = 0;
    virtual std::vector<PlayerRow> Players() = 0;  // `tapped` says what choosing one does
    virtual float SecondsToRefresh() const { return listUpdateIntervalFast; }

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void SetPlayerMenuStatusIcon(bool) override {}
    void Update() override;

private:
    void ShowPlayers();
    float secondsToRefresh = 0;
};
