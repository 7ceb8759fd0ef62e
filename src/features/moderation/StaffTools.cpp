// The staff's menu, and the lists of players of its ways: one class, for which a table says who may be chosen, what is
// asked first, and what is sent.
#include "features/moderation/StaffTools.h"

#include <algorithm>
#include <set>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/chat/Chat.h"
#include "features/moderation/Moderation.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/requests/StaffRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
using Players = std::vector<PlayerIdName>;

void ForEach(const Players& players, void (*send)(const std::string& id)) {
    for (const PlayerIdName& each : players) send(each.playerId);
}
void BanFromWorld(const Players& players) {
    for (const PlayerIdName& each : players) {
        OutgoingMessages::BanAndKickPlayer(each.playerId);
        if (const World* world = SessionState::world)
            ChatUI::SendLogMessage(Text("BANNED_X_FROM_X", {each.playerName, world->worldName}));
    }
}
void WarnAll(const Players& players) {
    AskReason(Text("WARNING_REASON_TITLE"), [players](const ReportReason& reason) {
        for (const PlayerIdName& each : players) OutgoingMessages::WarnPlayer(each.playerId, Text(reason.text));
    });
}
void BanFromGame(const Players& players) {
    AskReason(Text("BAN_REASON_TITLE"), [players](const ReportReason& reason) {
        AskBanTime(RecommendedBanTime(reason), [players, reason = Text(reason.text)](int seconds) {
            for (const PlayerIdName& each : players) {
                ChatUI::SendLogMessage(Text("BANNED_X_FROM_GAME", {each.playerName}));
                OutgoingMessages::BanAndKickPlayerFromGame(each.playerId, reason, seconds);
            }
        });
    });
}

struct Way {
    Screen screen;
    const char* name;  // a text's key
    void (*act)(const Players& players) = nullptr;
    bool alsoModerators = false;
};
constexpr Way ways[] = {
    {Screen::AdminToolsReportsDisplaySystemUI, "REPORTS"},
    {Screen::AdminToolsWarnPlayerUI, "GIVE_WARNING", WarnAll},
    {Screen::AdminToolsSummonPlayerUI, "SUMMON_PLAYER",
     [](const Players& players) { ForEach(players, OutgoingMessages::SummonPlayerToLocation); }, true},
    {Screen::AdminToolsKillPlayerUI, "KILL_PLAYER",
     [](const Players& players) { ForEach(players, OutgoingMessages::KillPlayer); }},
    {Screen::AdminToolsKickPlayerUI, "KICK_FROM_WORLD",
     [](const Players& players) { ForEach(players, OutgoingMessages::KickPlayer); }},
    {Screen::AdminToolsBanPlayerFromWorldUI, "BAN_FROM_WORLD", BanFromWorld},
    {Screen::AdminToolsBanPlayerFromGameUI, "BAN_FROM_GAME", BanFromGame},
};

class AdminToolsUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("NegativeButton", &AdminToolsUI::Close);
        RowsOf("Ways/Row").Show(int(std::size(ways)), [this](Node& row, int i) {
            FindComponent<Label>(&row, "Text")->SetText(Text(ways[i].name));
            Rows::OnPress(row, "", [this, i] { ControllerHelper::rootUI->SwapToMenu(screen, ways[i].screen); });
        });
    }
};

// The choice ends with the screen.
class StaffChoiceUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("NegativeButton", &StaffChoiceUI::Close);
        confirm = OnPress("PositiveButton", &StaffChoiceUI::Confirm);
        confirm->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        OnPress("All", [this] {
            const bool wereAll = AreAllChosen();
            chosen.clear();
            for (const PlayerIdName& each : players)
                if (!wereAll && MayChoose(each.playerId)) chosen.insert(each.playerId);
            ShowRows();
        });
    }
    void SetPlayerMenuStatusIcon(bool) override {}
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        way = std::ranges::find(ways, screen, &Way::screen);
        SetLabel("HeaderText", Text(way->name));
        chosen.clear();
        LookAround();
    }
    void Update() override {
        PopupMenuUI::Update();
        if (tweenState == MenuTweenState::Visible && Clock::unscaledTime > nextLook) LookAround();
    }

    void LookAround() {
        nextLook = Clock::unscaledTime + listUpdateIntervalFast;
        players = NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers();
        std::ranges::sort(players, PlayerIdNameHelper::ComesBefore, &PlayerIdName::playerName);
        std::erase_if(chosen, [this](const std::string& id) {  // who has left
            return std::ranges::find(players, id, &PlayerIdName::playerId) == players.end();
        });
        ShowRows();
    }
    bool MayChoose(const std::string& id) const {
        const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id);
        return !record || !record->IsStaff() || (way->alsoModerators && record->IsPlayerCurrentlyMod());
    }
    bool AreAllChosen() const {
        return !chosen.empty() && std::ranges::all_of(players, [this](const PlayerIdName& each) {
            return chosen.contains(each.playerId) || !MayChoose(each.playerId);
        });
    }

    void ShowRows() {
        confirm->interactable = !chosen.empty();
        FindComponent<Image>("All/Switch")->sprite = UISpriteStorage::GetToggleIcon(AreAllChosen());
        FindGameObject("Nobody")->SetActive(players.empty());
        RowsOf("People/Row").Show(int(players.size()), [&](Node& row, int i) {
            const auto& [id, name] = players[std::size_t(i)];
            const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id);
            const bool mayChoose = MayChoose(id);
            PlayerRow shown{.name = name, .record = record};
            if (record && record->IsStaff()) shown.status = Text(record->IsPlayerCurrentlyAdmin() ? "ADMIN" : "MOD");
            if (mayChoose)
                shown.tapped = [this, id = id] {
                    if (!chosen.erase(id)) chosen.insert(id);
                    ShowRows();
                };
            ShowPlayer(row, i, shown);
            FindGameObject(&row, "Switch")->SetActive(mayChoose);
            FindComponent<Image>(&row, "Switch")->sprite = UISpriteStorage::GetToggleIcon(chosen.contains(id));
        });
    }

    void Confirm() {
        Players picked;
        for (const PlayerIdName& each : players)
            if (chosen.contains(each.playerId)) picked.push_back(each);
        Close();
        way->act(picked);
    }

    const Way* way = nullptr;
    Players players;
    std::set<std::string> chosen;  // ids
    double nextLook = 0;
    Ref<Button> confirm;
};

const ScreenMaker<AdminToolsUI> ENTRY{Screen::AdminToolsUI};
const ScreenMaker<StaffChoiceUI> ENTRY[] = {
    ScreenMaker<StaffChoiceUI>{Screen::AdminToolsWarnPlayerUI},
    ScreenMaker<StaffChoiceUI>{Screen::AdminToolsSummonPlayerUI},
    ScreenMaker<StaffChoiceUI>{Screen::AdminToolsKillPlayerUI},
    ScreenMaker<StaffChoiceUI>{Screen::AdminToolsKickPlayerUI},
    ScreenMaker<StaffChoiceUI>{Screen::AdminToolsBanPlayerFromWorldUI},
    ScreenMaker<StaffChoiceUI>{Screen::AdminToolsBanPlayerFromGameUI},
};
}  // namespace

void StaffActions::Warn(const std::string& id, const std::string& name) { WarnAll({{id, name}}); }
void StaffActions::BanFromGame(const std::string& id, const std::string& name) { ::BanFromGame({{id, name}}); }
