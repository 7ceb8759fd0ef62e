#include "client/ui/widgets/PlayerPickerUI.h"

#include "client/ui/framework/Rows.h"
#include "engine/scene/Clock.h"

void PlayerPickerUI::FindOwnComponents() { OnPress("NegativeButton", &PlayerPickerUI::Close); }

void PlayerPickerUI::DoVisualRefresh() {
    blackVeilLayer = LayerAboveOthers();
    PopupMenuUI::DoVisualRefresh();
    ShowPlayers();
}

void PlayerPickerUI::Update() {
    PopupMenuUI::Update();
    secondsToRefresh -= Clock::unscaledDeltaTime;
    if (secondsToRefresh < 0 && tweenState == MenuTweenState::Visible) ShowPlayers();
}

void PlayerPickerUI::ShowPlayers() {
    secondsToRefresh = SecondsToRefresh();
    const std::vector<PlayerRow> players = Players();
    SetLabel("HeaderText", Topic());
    RowsOf("List/Row").Show(int(players.size()), [&](Node& row, int i) {
        ShowPlayer(row, i, players[std::size_t(i)]);
    });
}
