// A popup that lists players, of whom one is chosen. Who comes or goes meanwhile joins or leaves the list.
#pragma once
#include <vector>

#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/widgets/PlayerRow.h"

class PlayerPickerUI : public PopupMenuUI {
protected:
    virtual std::string Topic() const = 0;
    virtual std::vector<PlayerRow> Players() = 0;  // each with what its choice does
    virtual float SecondsToRefresh() const { return listUpdateIntervalFast; }

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void SetPlayerMenuStatusIcon(bool) override {}
    void Update() override;

private:
    void ShowPlayers();
    float secondsToRefresh = 0;
};
