// How often players have won in this world: all in one list, or the two factions side by side.
#include "base/Log.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/Reply.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/scene/Clock.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SocialRequests.h"

using namespace MessageReading;

namespace {
Reply scoresTold;
const MessageTable ENTRY{{"GPvPSb", Needs::Nothing, PassOn<scoresTold>},
                         {"GPvPFSb", Needs::Nothing, PassOn<scoresTold>}};

struct Score {
    std::string name, clan;
    PlayerFaceData looks;
    ClanFaction faction{};
    int kills = 0, deaths = 0;
    bool isMine = false;
};
std::string Ratio(int kills, int deaths) { return fmt::format("{:.1f}", deaths < 1 ? kills : double(kills) / deaths); }

// Asks when it opens, and every few seconds while it is on top.
template <void (*ask)(), bool showsClans>
class ScoreBoard : public PopupMenuUI {
protected:
    virtual void ShowScores(const std::vector<Score>& scores) = 0;

    void FindOwnComponents() override { OnPress("NegativeButton", &ScoreBoard::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        ShowScores(scores);
        AskScores();
    }
    void Update() override {
        PopupMenuUI::Update();
        if (untilNext <= 0) return;
        untilNext -= Clock::unscaledDeltaTime;
        if (untilNext <= 0) AskScores();
    }

    static void ShowRow(Node& row, int index, const Score& score) {
        const auto write = [&](const char* path, const std::string& text) {
            Label* label = FindComponent<Label>(&row, path);
            label->SetText(text);
            label->color = score.isMine ? Color::FromBytes(0x2E, 0x7A, 0x2E) : Color::FromBytes(0x4A, 0x2A, 0x2A);
        };
        row.GetComponent<Image>()->sprite = UISpriteStorage::GetScrollElementsBG(index % 2 == 0);
        write("Place", std::to_string(index + 1) + ".");
        write("Name", showsClans ? score.name : NameOverClan(score.name, score.clan));
        write("Kills", TextManager::SeparateThousandsWithSpaces(score.kills));
        write("Deaths", TextManager::SeparateThousandsWithSpaces(score.deaths));
        write("Ratio", Ratio(score.kills, score.deaths));
        if (Node* face = row.Find("Face")) face->GetComponent<Figure>()->ShowHead(score.looks);
    }

private:
    void AskScores() {
        untilNext = 0;
        scoresTold = {this, [this](const BSONObject& reply) { Take(reply); }};
        ask();
    }
    void Take(const BSONObject& reply) {
        constexpr float refreshTime = 5;
        const auto ids = Get(reply, NetStrings::friendIDs, std::vector<std::string>());
        const auto kills = Get(reply, NetStrings::PvpKills, std::vector<std::int32_t>()),
                   deaths = Get(reply, NetStrings::PvpDeaths, std::vector<std::int32_t>());
        if (kills.size() != ids.size() || deaths.size() != ids.size())
            LogError("Faulty {}battle scoreboard data, id, kill and death amounts don't match.",
                     showsClans ? "faction " : "");
        scores.clear();
        for (std::size_t i = 0; i < std::min({ids.size(), kills.size(), deaths.size()}); i++) {
            const bool isMine = IsLocal(ids[i]);
            const PlayerData* record = isMine ? &Me() : NetworkPlayers::GetNetworkPlayerData(ids[i]);
            if (!record) continue;  // has left the world
            std::string name = isMine ? StaticPlayer::theRealPlayername : NetworkPlayers::GetNameWithId(ids[i], false);
            if (showsClans && !record->clanTag.empty()) name += " [" + record->clanTag + "]";
            scores.push_back(
                {name, ClanOf(record), LooksOf(*record), record->clanFaction, kills[i], deaths[i], isMine});
        }
        if (ControllerHelper::rootUI->GetTopMostMenuItem() != screen) return;
        ShowScores(scores);
        untilNext = refreshTime;
    }
    std::vector<Score> scores;  // of this world, as last received
    float untilNext = 0;
};

class BattleScoreBoardResultsUI : public ScoreBoard<OutgoingMessages::GetBattleScoreBoardData, false> {
    void ShowScores(const std::vector<Score>& scores) override {
        ShowIfAny("Nothing", scores.empty() ? Text("NO_SCORES_YET") : "");
        FindGameObject("Header")->SetActive(!scores.empty());
        RowsOf("Scores/Row").Show(int(scores.size()), [&](Node& row, int i) {
            ShowRow(row, i, scores[std::size_t(i)]);
        });
    }
};

class BattleScoreBoardFactionResultsUI : public ScoreBoard<OutgoingMessages::GetFactionBattleScoreBoardData, true> {
    void ShowScores(const std::vector<Score>& scores) override {
        for (const auto& [faction, side] : {std::pair{ClanFaction::Light, "Light"}, {ClanFaction::Dark, "Dark"}}) {
            std::vector<Score> members;
            int kills = 0, deaths = 0;
            for (const Score& each : scores) {
                if (each.faction != faction) continue;
                members.push_back(each);
                kills += each.kills;
                deaths += each.deaths;
            }
            Node* total = FindGameObject(std::string("Sides/") + side + "/Total");
            FindComponent<Label>(total, "Kills")->SetText(TextManager::SeparateThousandsWithSpaces(kills));
            FindComponent<Label>(total, "Deaths")->SetText(TextManager::SeparateThousandsWithSpaces(deaths));
            FindComponent<Label>(total, "Ratio")->SetText(Ratio(kills, deaths));
            FindGameObject(std::string("Sides/") + side + "/Nothing")->SetActive(members.empty());
            RowsOf(std::string("Sides/") + side + "/Scores/Row").Show(int(members.size()), [&](Node& row, int i) {
                ShowRow(row, i, members[std::size_t(i)]);
            });
        }
    }
};

const ScreenMaker<BattleScoreBoardResultsUI> ENTRY{Screen::BattleScoreBoardResultsUI};
const ScreenMaker<BattleScoreBoardFactionResultsUI> factions{Screen::BattleScoreBoardFactionResultsUI};
const BlockButton ENTRY{{BlockType::BattleScoreBoard},
                        {.picture = "Board", .screen = Screen::BattleScoreBoardResultsUI}};
const BlockButton ENTRY{{BlockType::BattleScoreBoardFaction},
                        {.picture = "Board", .screen = Screen::BattleScoreBoardFactionResultsUI}};
}  // namespace
