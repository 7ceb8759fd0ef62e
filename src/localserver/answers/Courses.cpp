// Races on courses that players build, from a start to a finish line. The server's clock counts; the world keeps each
// player's best time, the fastest first.
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Looks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
struct Race {  // of one visit
    DateTime start = DateTime::MinValue();
    int deathsBefore = 0;
    std::optional<Vector2i> earlier{};  // the checkpoint from before the start, until the racer passes it again
    bool IsOn() const { return start != DateTime::MinValue(); }
};

// How many tiles racers may run on while the news of a line they have crossed waits for the previous packet.
constexpr int runOn = 5;

// The network may delay the news of a start until the racer has finished. Claiming an earlier start gains nothing.
void AnswerStart(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    if (!session.Reaches(p, runOn) || !ConfigData::IsBlockStartPoint(session.room->world.GetBlockType(p)))
        return session.Refuse(request);
    const BSONValue* told = request.Find(NetStrings::Timestamp);
    const DateTime now = BrindleTime::Get(), start = told ? DateTime::FromTicks(told->int64Value()) : now;
    session.Of<Race>() = {std::clamp(start, now.AddSeconds(-30), now), session.account->record.deathCounter,
                          session.checkPoint};
}

void Disqualify(Session& session) {
    Race* race = session.Find<Race>();
    if (!race || !race->IsOn()) return;
    *race = {};
    session.Send(Message("PlayerWasDisqualifiedFromRace"));
}
void DisqualifyBuilder(Session& session, Vector2i, BlockType) { Disqualify(session); }
const Happenings ENTRY{.placed = DisqualifyBuilder, .broke = DisqualifyBuilder};

// A portal disqualifies racers, and so does coming back to life anywhere but at a checkpoint that they have passed in
// this race. Short distances are forgiven.
void NoteLeap(Session& session, Vector2i from, Vector2i target) {
    constexpr int forgiven = 12;  // tiles
    const Race* race = session.Find<Race>();
    const bool isBack = race && target == session.checkPoint && target != race->earlier;
    if (!isBack && !World::IsMapPointNearEnough(target, from, forgiven)) Disqualify(session);
}
const Happenings ENTRY{.leapt = NoteLeap};

// Clients don't report a checkpoint that is already theirs.
void NoteCheckPoints(Room& room, double) {
    for (Session* player : room.players)
        if (Race* race = player->Find<Race>(); race && race->earlier && player->Reaches(*race->earlier, runOn))
            race->earlier.reset();
}
const RoomClock ENTRY{NoteCheckPoints};

// --- The board

void TellScores(Room& room) {
    BSONObject scores;
    scores.Set("Count", std::int32_t(room.world.worldRaceScores.size()));
    for (std::size_t i = 0; i < room.world.worldRaceScores.size(); i++)
        scores.Set("R" + std::to_string(i), room.world.worldRaceScores[i].GetAsBSON());
    room.Tell(Message("SBu").Add("SBd", scores));
}

void AnswerFinish(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Race* race = session.Find<Race>();
    World& world = session.room->world;
    if (!race || !race->IsOn() || !session.Reaches(p, runOn) || !ConfigData::IsBlockFinishLine(world.GetBlockType(p)))
        return;
    const PlayerData& player = session.account->record;
    ScorePair score;
    score.userId = player.playerId;
    score.raceTimeInMilliseconds = (BrindleTime::Get() - race->start).TotalMilliseconds();
    if (world.IsDeathCounterActive()) score.deaths = std::max(0, player.deathCounter - race->deathsBefore);
    *race = {};
    session.Send(Message("PCFL").Add(p).Add(NetStrings::TimeSpan, score.raceTimeInMilliseconds));

    constexpr std::size_t most = 50;
    std::vector<ScorePair>& scores = world.worldRaceScores;
    const auto known = std::ranges::find(scores, score.userId, &ScorePair::userId);
    if (known != scores.end() && known->raceTimeInMilliseconds <= score.raceTimeInMilliseconds) return;
    if (known != scores.end()) scores.erase(known);
    scores.insert(
        std::ranges::upper_bound(scores, score.raceTimeInMilliseconds, {}, &ScorePair::raceTimeInMilliseconds), score);
    if (scores.size() > most) scores.resize(most);
    TellScores(*session.room);
}

void AnswerScores(Session& session, const BSONObject&) {
    if (!session.room) return;
    std::vector<std::string> ids;
    for (const ScorePair& score : session.room->world.worldRaceScores) ids.push_back(score.userId);
    SendLooks(session, "GSb", ids);
}

bool MayEditBoard(Session& session, Vector2i p) {
    return session.room->world.GetBlockType(p) == BlockType::ScoreBoard &&
           session.room->world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record);
}
void AnswerRemoval(Session& session, const BSONObject& request) {
    if (!MayEditBoard(session, session.TileIn(request))) return;
    std::erase_if(session.room->world.worldRaceScores,
                  [id = request["TID"].stringValue()](const ScorePair& score) { return score.userId == id; });
    TellScores(*session.room);
}
void AnswerReset(Session& session, const BSONObject& request) {
    if (!MayEditBoard(session, session.TileIn(request))) return;
    session.room->world.worldRaceScores.clear();
    TellScores(*session.room);
}

const Gifts gifts{
    {BlockType::StartPoint, 1}, {BlockType::FinishLine, 1}, {BlockType::ScoreBoard, 1}, {BlockType::DeathCounter, 1}};
const RequestTable ENTRY{{"PCSP", AnswerStart},
                         {"PCFL", AnswerFinish},
                         {"GSb", AnswerScores},
                         {"RemoveScoreBoardScore", AnswerRemoval},
                         {"ResetScoreBoard", AnswerReset}};
}  // namespace
