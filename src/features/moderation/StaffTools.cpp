// The staff's menu, and the lists of players for its actions: one class, with a table that says who can be chosen, what
// is asked first, and what is sent.
#include "features/moderation/StaffTools.h"

#include <algorithm>
#include <set>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Form.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/chat/Chat.h"
#include "features/moderation/Moderation.h"
#include "features/people/People.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerHistory.h"
#include "model/data/PlayerReport.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SocialRequests.h"
#include "model/requests/StaffRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
using Players = std::vector<PlayerIdName>;
using Strings = std::vector<std::string>;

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
        CloseStaffTools();
    });
}
void BanFromGame(const Players& players) {
    AskReason(Text("BAN_REASON_TITLE"), [players](const ReportReason& reason) {
        AskBanTime(reason, [players, reason = Text(reason.text)](int seconds) {
            for (const PlayerIdName& each : players) {
                ChatUI::SendLogMessage(Text("BANNED_X_FROM_GAME", {each.playerName}));
                OutgoingMessages::BanAndKickPlayerFromGame(each.playerId, reason, seconds);
            }
            CloseStaffTools();
        });
    });
}

struct Way {
    Screen screen;               // none: no players to choose
    const char *name, *picture;  // a text's key, and an icon
    void (*act)(const Players& players) = nullptr;
    bool alsoModerators = false;
    bool asks = false;  // further questions, on top of the list; cancelling them keeps the selection
};
constexpr Way ways[] = {
    {Screen::AdminToolsReportsDisplaySystemUI, "REPORTS", "Reports"},
    {Screen::AdminToolsTeleportOverlayUI, "LOOK_AROUND", "Look"},
    {Screen::AdminToolsWarnPlayerUI, "GIVE_WARNING", "Warn", WarnAll, false, true},
    {Screen::AdminToolsSummonPlayerUI, "SUMMON_PLAYER", "Summon",
     [](const Players& players) { ForEach(players, OutgoingMessages::SummonPlayerToLocation); }, true},
    {Screen::AdminToolsKillPlayerUI, "KILL_PLAYER", "Kill",
     [](const Players& players) { ForEach(players, OutgoingMessages::KillPlayer); }},
    {Screen::AdminToolsKickPlayerUI, "KICK_FROM_WORLD", "Kick",
     [](const Players& players) { ForEach(players, OutgoingMessages::KickPlayer); }},
    {Screen::AdminToolsBanPlayerFromWorldUI, "BAN_FROM_WORLD", "Ban", BanFromWorld},
    {Screen::AdminToolsBanPlayerFromGameUI, "BAN_FROM_GAME", "Hammer", BanFromGame, false, true},
    {Screen::None, "BAN_OWNERS", "Owners", [](const Players&) { BanOwners(); }},
};

class AdminToolsUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("NegativeButton", &AdminToolsUI::Close);
        RowsOf("Halves/Ways/Row").Show(int(std::size(ways)), [this](Node& row, int i) {
            FindComponent<Label>(&row, "Text")->SetText(Text(ways[i].name));
            FindComponent<Image>(&row, "Icon")->SetSprite(std::string("ui/icons/") + ways[i].picture);
            Rows::OnPress(row, "", [this, i] {
                if (ways[i].screen != Screen::None) return ControllerHelper::rootUI->SwapToMenu(screen, ways[i].screen);
                ways[i].act({});
            });
        });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", Text(Me().IsPlayerCurrentlyMod() ? "MOD_TOOLS" : "ADMIN_TOOLS"));
        SetLabel("Name", StaticPlayer::theRealPlayername);
        ShowStaffModes(*FindComponent<Form>("Halves/Modes"));
    }
};

// The selection is lost when the screen closes.
class StaffChoiceUI : public PopupMenuUI {
    static constexpr Color usualColor = Color::FromBytes(74, 42, 42), adminColor = Color::FromBytes(180, 40, 170),
                           modColor = Color::FromBytes(31, 127, 166);

    void FindOwnComponents() override {
        OnPress("NegativeButton", &StaffChoiceUI::GoBack);
        confirm = OnPress("PositiveButton", &StaffChoiceUI::Confirm);
        confirm->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        OnPress("All", [this] {
            const bool wereAll = AreAllChosen();
            chosen.clear();
            for (const PlayerIdName& each : players)
                if (!wereAll && MayChoose(each.playerId)) chosen.insert(each.playerId);
            ShowRows();
        });
        details = FindComponent<Form>("Halves/Details");
    }
    void SetPlayerMenuStatusIcon(bool) override {}
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void GoBack() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::AdminToolsUI); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        way = std::ranges::find(ways, screen, &Way::screen);
        SetLabel("HeaderText", Text(way->name));
        chosen.clear();
        asked = {};
        details->Clear().Note(Text("CHOOSE_TO_SEE_MORE"));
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
        std::erase_if(chosen, [this](const std::string& id) {  // players who have left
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
        FindGameObject("Halves")->SetActive(!players.empty());
        RowsOf("Halves/People/Row").Show(int(players.size()), [&](Node& row, int i) {
            const auto& [id, name] = players[std::size_t(i)];
            const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id);
            const bool mayChoose = MayChoose(id);
            PlayerRow shown{.name = name, .record = record};
            if (record && record->IsStaff()) shown.status = Text(record->IsPlayerCurrentlyAdmin() ? "ADMIN" : "MOD");
            shown.tapped = [this, each = players[std::size_t(i)], mayChoose] {
                if (mayChoose && !chosen.erase(each.playerId)) chosen.insert(each.playerId);
                ShowRows();
                AskAbout(each);
            };
            ShowPlayer(row, i, shown);
            FindComponent<Label>(&row, "Names/PlayerName")->color = !record || !record->IsStaff()      ? usualColor
                                                                    : record->IsPlayerCurrentlyAdmin() ? adminColor
                                                                                                       : modColor;
            FindGameObject(&row, "Switch")->SetActive(mayChoose);
            FindComponent<Image>(&row, "Switch")->sprite = UISpriteStorage::GetToggleIcon(chosen.contains(id));
        });
    }

    // --- What is known of the player tapped last

    void AskAbout(const PlayerIdName& player) {
        if (asked.playerId == player.playerId) return;
        asked = player;
        details->Clear().Note(player.playerName).Note("...");
        People::AskAbout(player.playerId, {this, [this, id = player.playerId](const People::Facts& lists) {
                                               constexpr std::size_t histories = 4;
                                               if (id == asked.playerId && lists.size() > histories) ShowDetails(lists);
                                           }});
    }
    void ShowDetails(const People::Facts& lists) {
        constexpr std::size_t ageFact = 3, lastFacts = 6, leastFacts = 12;
        const Strings& facts = lists[0];
        if (facts.size() < leastFacts) return;
        const std::string* last = &facts[facts.size() - lastFacts];  // VIP, gems, and four numbers
        const bool isAdmin = Me().IsPlayerCurrentlyAdmin();
        const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(asked.playerId);
        details->Clear().Note(asked.playerName).Note(Text("ACCOUNT_AGE_X", {People::AgeText(facts[ageFact])}));
        if (isAdmin) details->Note(Text("GEMS_X", {last[1]}) + (last[0].empty() ? "" : ", " + last[0]));
        constexpr struct {
            const char* name;
            Penalty::Kind kind;
            bool areReceived;
        } histories[] = {{"BANS_RECEIVED", Penalty::Ban, true},
                         {"WARNINGS_RECEIVED", Penalty::Warning, true},
                         {"BANS_GIVEN", Penalty::Ban, false},
                         {"WARNINGS_GIVEN", Penalty::Warning, false}};
        for (std::size_t i = 0; i < std::size(histories); i++) {
            const auto& each = histories[i];
            if (!each.areReceived && !(isAdmin && record && record->IsStaff())) continue;
            details->Press(each.name, last[2 + i], [each, texts = lists[i + 1], name = asked.playerName] {
                ShowPenalties(Text(each.name) + ": " + name, Penalty::Read(texts, each.kind), each.areReceived);
            });
        }
    }

    void Confirm() {
        Players picked;
        for (const PlayerIdName& each : players)
            if (chosen.contains(each.playerId)) picked.push_back(each);
        if (!way->asks) Close();
        way->act(picked);
    }

    const Way* way = nullptr;
    Players players;
    std::set<std::string> chosen;  // ids
    PlayerIdName asked;            // whose details are shown
    double nextLook = 0;
    Ref<Button> confirm;
    Ref<Form> details;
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

void CloseStaffTools() {
    ControllerHelper::rootUI->Close(Screen::AdminToolsUI);
    for (const Way& each : ways) ControllerHelper::rootUI->Close(each.screen);
}

void StaffActions::Warn(const std::string& id, const std::string& name) { WarnAll({{id, name}}); }
void StaffActions::BanFromGame(const std::string& id, const std::string& name) { ::BanFromGame({{id, name}}); }
