// The times of a world's races, in the server's order. Players who aren't listed see their own time below.
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/ui/Image.h"
#include "features/races/Races.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ItemRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr double none = std::numeric_limits<double>::max();
double localBestTime = none;

struct Racer {
    std::string name, clan;
    PlayerFaceData looks;
};
std::map<std::string, Racer> racers;  // by id; kept from earlier answers

class ScoreBoardScreen : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("NegativeButton", &ScoreBoardScreen::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        if (!SessionState::world) return;
        isOwnShown = false;
        ShowScores();
        ScoreBoardResultsUI::UpdateScores();
    }

    // Scrolls to the player's own row once, as soon as the names are known.
    void ShowScores() {
        std::vector<ScorePair> scores;
        for (const ScorePair& score : CurrentWorld().worldRaceScores)
            if (racers.contains(score.userId)) scores.push_back(score);
        const bool mayRemove = CurrentWorld().DoesPlayerHaveRightToModifyItemData(ScoreBoardResultsUI::mapPoint, &Me());
        const bool isAny = !CurrentWorld().worldRaceScores.empty();
        ShowIfAny("Nothing", isAny ? "" : Text("NO_TIMES_YET"));
        FindGameObject("Header")->SetActive(isAny);
        RowsOf("Scores/Row").Show(int(scores.size()), [&](Node& row, int i) {
            const ScorePair& score = scores[std::size_t(i)];
            ShowRow(row, std::to_string(i + 1) + ".", racers.at(score.userId), score, i % 2 == 0);
            FindGameObject(&row, "Remove")->SetActive(mayRemove);
            Rows::OnPress(row, "Remove", [id = score.userId] { AskToRemove(id); });
        });
        const auto listed = std::ranges::find(scores, Me().playerId, &ScorePair::userId);
        const bool hasOwnRow = localBestTime < none && !scores.empty() && listed == scores.end();
        Node& own = *FindGameObject("Own");
        own.SetActive(hasOwnRow);
        if (listed != scores.end() && !std::exchange(isOwnShown, true))
            FindComponent<ScrollView>("Scores")->ScrollTo(
                RowsOf("Scores/Row")[int(listed - scores.begin())]->rectangle);
        if (!hasOwnRow) return;
        ScorePair mine;
        mine.userId = Me().playerId;
        mine.raceTimeInMilliseconds = localBestTime;
        mine.deaths = CurrentWorld().IsDeathCounterActive() ? Me().deathCounter : -1;
        ShowRow(own, "", {StaticPlayer::theRealPlayername, ClanOf(&Me()), LooksOf(Me())}, mine, true);
    }

private:
    static void ShowRow(Node& row, const std::string& place, const Racer& racer, const ScorePair& score, bool isLight) {
        const double longest = std::numeric_limits<std::int32_t>::max();
        const auto milliseconds = std::int32_t(std::clamp(score.raceTimeInMilliseconds, 0.0, longest));
        const std::pair<const char*, std::string> texts[] = {
            {"Place", place},
            {"Name", NameOverClan(racer.name, racer.clan)},
            {"Time", TextManager::GetTimerStringFromMilliseconds(milliseconds)},
            {"Deaths", score.deaths < 0 ? "-" : std::to_string(score.deaths)}};
        for (const auto& [name, text] : texts) FindComponent<Label>(&row, name)->SetText(text);
        FindComponent<Figure>(&row, "Face")->ShowHead(racer.looks);
        auto* back = row.GetComponent<Image>();
        back->sprite = UISpriteStorage::GetScrollElementsBG(isLight);
        back->color = IsLocal(score.userId) ? Color::FromBytes(190, 240, 170) : Color::white;
    }

    static void AskToRemove(const std::string& id) {
        Ask({.topic = Text("REMOVE_SCORE"),
             .body = Text("REMOVE_SCORE_CONFIRMATION"),
             .yes = Text("REMOVE"),
             .destroys = true,
             .onYes = [id] { OutgoingMessages::SendRemoveSingleScoreBoardScore(ScoreBoardResultsUI::mapPoint, id); }});
    }
    bool isOwnShown = false;
};
const ScreenMaker<ScoreBoardScreen> ENTRY{Screen::ScoreBoardResultsUI};

void HandleRacers(const BSONObject& message) {
    const auto ids = message[NetStrings::friendIDs].stringListValue(),
               names = message[NetStrings::FriendRequestNames].stringListValue();
    const auto records = Records(message, ids.size());
    const PlayerData stranger;  // the default looks
    for (std::size_t i = 0; i < std::min(names.size(), records.size()); i++)
        racers[ids[i]] = {names[i], ClanOf(records[i].get()), LooksOf(records[i] ? *records[i] : stranger)};
    auto* board = MadeScreen<ScoreBoardScreen>();
    if (board && board->tweenState != MenuTweenState::Hidden) board->ShowScores();
}
const MessageTable ENTRY{{"GSb", Needs::Nothing, HandleRacers}};

void Remember(Vector2i board) { ScoreBoardResultsUI::mapPoint = board; }
const BlockButton ENTRY{{BlockType::ScoreBoard},
                        {.picture = "Board", .screen = Screen::ScoreBoardResultsUI, .prepare = Remember}};
}  // namespace

void ScoreBoardResultsUI::ResetLocalTime() { localBestTime = none; }
void ScoreBoardResultsUI::UpdateLocalBestTime(double milliseconds) {
    localBestTime = std::min(localBestTime, milliseconds);
}

void ScoreBoardResultsUI::UpdateScores() { OutgoingMessages::GetScoreBoardData(); }
