// Chooses another player in this world, to trade a world's key with or to invite to the clan.
#include <algorithm>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/PlayerPickerUI.h"
#include "features/people/People.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/world/WorldTrade.h"

namespace {
struct Choice {
    const char* topic = "INVITE_TO_CLAN";
    std::function<void(const std::string& id)> chosen;
    std::optional<Vector2i> worldLock;  // whose key is traded; it has to be near
} choice;

class SelectPlayerFromWorldUI : public PlayerPickerUI {
    std::string Topic() const override { return Text(choice.topic); }
    std::vector<PlayerRow> Players() override;
    void Update() override;
    void Choose(const std::string& id);
};
const ScreenMaker<SelectPlayerFromWorldUI> ENTRY{Screen::SelectPlayerFromWorldUI};

std::vector<PlayerRow> SelectPlayerFromWorldUI::Players() {
    std::vector<PlayerIdName> players = NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers();
    std::ranges::sort(players, PlayerIdNameHelper::ComesBefore, &PlayerIdName::playerName);
    std::vector<PlayerRow> rows;
    for (const PlayerIdName& player : players) {
        const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(player.playerId);
        if (!choice.worldLock && (!record || record->IsInClan())) continue;
        rows.push_back({.name = player.playerName,
                        .record = record,
                        .status = Text("IN_THIS_WORLD"),
                        .tapped = [this, id = player.playerId] { Choose(id); }});
    }
    FindGameObject("Nobody")->SetActive(rows.empty());
    FindGameObject("List")->SetActive(!rows.empty());
    return rows;
}

void SelectPlayerFromWorldUI::Update() {
    PlayerPickerUI::Update();
    if (choice.worldLock && ShouldCloseMenuByPlayerValues(*choice.worldLock)) Close();
}

void SelectPlayerFromWorldUI::Choose(const std::string& id) {
    const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id);
    if (!record) return;
    if (choice.worldLock && !IsOldEnoughForWorldTrade(*record)) {
        const std::string least = std::to_string(int(ConfigData::worldLockTradeExperienceLevelLimit));
        return Ask({.topic = Text("TRADE_UNAVAILABLE"),
                    .body = Text("CANT_TRADE_WORLD_KEY") + " " + Text("PLAYER_NEEDS_TO_BE_AT_LEVEL", {least}) + ".",
                    .yes = Text("CLOSE"),
                    .mode = PopupMode::JustAction,
                    .givesWay = screen});
    }
    Close();
    if (const auto chosen = std::exchange(choice.chosen, {})) chosen(id);
}

void Open(Choice wanted) {
    choice = std::move(wanted);
    ControllerHelper::rootUI->Open(Screen::SelectPlayerFromWorldUI);
}
}  // namespace

void People::SelectForWorldTrade(Vector2i worldLock, std::function<void(const std::string& id)> chosen) {
    Open({.topic = "SUGGEST_WORLD_TRADE", .chosen = std::move(chosen), .worldLock = worldLock});
}
void People::SelectForClanInvite(std::function<void(const std::string& id)> chosen) {
    Open({.chosen = std::move(chosen)});
}
