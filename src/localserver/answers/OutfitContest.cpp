// The contest for the best outfit: two days for entries, then four for votes. The result is worked out once, and saved
// in a document of its own. Twelve dummies take part, so that a single player can vote, and a contest without players
// has a winner, too. Clients update gems and prizes by these answers.
#include "base/Random.h"
#include "localserver/Furniture.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Sources.h"
#include "localserver/answers/ContestOutfits.h"
#include "localserver/answers/Machines.h"
#include "localserver/answers/Trophies.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/data/EventDates.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/ExpressionRights.h"
#include "model/world/CollectableData.h"

namespace OutfitContests {
constexpr int entryPrice = ConfigData::contestEntryPrice, winnersOnPage = ConfigData::contestWinnersPageSize;
constexpr const char* dummies[] = {"Pippa", "Otto",  "Mika", "Lola",  "Bruno", "Wanda",
                                   "Hugo",  "Tilda", "Enzo", "Greta", "Felix", "Nora"};
constexpr int dummyCount = int(std::size(dummies));

using Entry = std::shared_ptr<BestSetEntryData>;

bool IsRunning() { return EventDates::IsEventActive(WorldFakeRandomEventType::TheBestSet); }
std::int64_t StartOfThis() { return EventDates::GetTheBestSetStartTime(false).ticks; }
bool IsOver(std::int64_t start) {
    return std::ranges::count(EventDates::GetEndedTheBestSets(), DateTime::FromTicks(start)) > 0;
}

BSONObject ListOf(const std::vector<Entry>& entries) {
    BSONObject list;
    for (std::size_t i = 0; i < entries.size(); i++) list.Set("D" + std::to_string(i), entries[i]->GetAsBSON());
    return list;
}

Entry Dummy(int number, std::int64_t start) {
    auto entry = std::make_shared<BestSetEntryData>();
    const NewcomerLook look = LookOfNewcomer(number);
    entry->gender = look.gender;
    entry->skinTone = look.skinColorIndex;
    entry->wornItems = look.clothes;
    if (const std::vector<BlockType> outfit = OutfitFor(EventDates::GetTheBestSetThemeFromTicks(start), number);
        !outfit.empty()) {
        entry->wornItems = {look.clothes.front()};  // the hair
        entry->wornItems.insert(entry->wornItems.end(), outfit.begin(), outfit.end());
    }
    entry->bodyExpression = AnimationNames::Idle;
    entry->faceExpression = number % 2 == 0 ? AnimationNames::FaceHappy : AnimationNames::FaceContent;
    entry->name = dummies[number];
    entry->id = "dummy-" + std::to_string(number);
    entry->entryTicks = start;
    entry->entryTheme = EventDates::GetTheBestSetThemeFromTicks(start);
    return entry;
}

// A player's part in one contest. Players who only vote have no entry.
struct Part {
    std::string id;
    Entry entry;
    int votes = 0, shown = 0, cast = 0;

    int Score() const { return votes + cast / ConfigData::contestVotesForOne; }
    int Percentage() const { return shown > 0 ? std::min(100, 100 * votes / shown) : 0; }
};
class Parts {
public:
    Parts(Server& server, std::int64_t start)
        : document(server.Document("contests", std::to_string(start / TimeSpan::ticksPerHour))), start(start) {}

    Part Of(const std::string& id) const {
        Part part{id};
        if (const BSONValue* kept = document.content.Find(id)) {
            const BSONObject fields(*kept);
            BSONFields::Reading(fields)("votes", part.votes)("shown", part.shown)("cast", part.cast);
            if (fields.ContainsKey("entry"))
                part.entry = std::make_shared<BestSetEntryData>(fields["entry"].objectValue());
        }
        for (int i = 0; i < dummyCount && !part.entry; i++)
            if (const Entry dummy = Dummy(i, start); dummy->id == id) part.entry = dummy;
        return part;
    }
    void Set(const Part& part) {
        BSONObject fields;
        fields.Set("votes", part.votes);
        fields.Set("shown", part.shown);
        fields.Set("cast", part.cast);
        if (part.entry) fields.Set("entry", part.entry->GetAsBSON());
        document.content.Set(part.id, fields);
        document.isChanged = true;
    }
    std::vector<Part> Players() const {
        std::vector<Part> players;
        for (const std::string& id : document.content.Keys())
            if (!id.starts_with("dummy-")) players.push_back(Of(id));
        return players;
    }
    std::vector<Part> Entries() const {  // the dummies', too
        std::vector<Part> entries = Players();
        std::erase_if(entries, [](const Part& each) { return !each.entry; });
        for (int i = 0; i < dummyCount; i++) entries.push_back(Of("dummy-" + std::to_string(i)));
        return entries;
    }

private:
    KeptDocument& document;
    const std::int64_t start;
};

struct Result {
    Entry winner;
    std::string luckyVoter;  // only gets gems
    int percentage = 0, gems = ConfigData::contestWinnersGems;
};
Result ResultOf(Server& server, std::int64_t start) {
    KeptDocument& document = server.Document("contestwinners", std::to_string(start / TimeSpan::ticksPerHour));
    Result result;
    if (document.content.ContainsKey("winner")) {
        result.winner = std::make_shared<BestSetEntryData>(document.content["winner"].objectValue());
        BSONFields::Reading(document.content)("lucky", result.luckyVoter)("percentage", result.percentage)("gems",
                                                                                                           result.gems);
        return result;
    }
    const Parts parts(server, start);
    std::vector<Part> players = parts.Players();
    std::vector<std::string> voters;
    for (const Part& each : players)
        if (each.cast > 0) voters.push_back(each.id);
    result.gems += int(voters.size()) / ConfigData::contestVotersForMoreGems * ConfigData::contestVotersGems;
    std::erase_if(players, [](const Part& each) { return !each.entry || each.votes == 0; });
    const auto best = std::ranges::max_element(players, {}, &Part::Score);
    const int week = int(start / TimeSpan::ticksPerDay / 7);
    result.winner = best != players.end() ? best->entry
                                          : Dummy((week + week / dummyCount) % dummyCount, start);  // themes come again
    result.percentage = best != players.end() ? best->Percentage() : 0;
    std::erase(voters, result.winner->id);
    if (!voters.empty()) result.luckyVoter = voters[std::size_t(Random::Range(0, int(voters.size())))];
    document.content.Set("winner", result.winner->GetAsBSON());
    document.content.Set("lucky", result.luckyVoter);
    document.content.Set("percentage", result.percentage);
    document.content.Set("gems", result.gems);
    document.isChanged = true;
    return result;
}

// --- Entries

void AnswerEntry(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const std::vector<std::int32_t> chosen = request[NetStrings::animationNames].int32ListValue();
    const auto mayShow = [&player](std::int32_t expression) {
        return HasExpression(player, AnimationNames(expression));
    };
    const std::int64_t start = StartOfThis();
    const bool isChange = player.myBestSetEntry && player.myBestSetEntry->entryTicks == start;
    if (!IsRunning() || !EventDates::IsTheBestSetEntryPhaseRunning() || chosen.size() != 2 ||
        !std::ranges::all_of(chosen, mayShow) || (!isChange && !Pay(session, entryPrice)))
        return session.Refuse(request);
    auto entry = std::make_shared<BestSetEntryData>();
    entry->gender = player.gender;
    entry->skinTone = player.skinColorIndex;
    entry->bodyExpression = AnimationNames(chosen[0]);
    entry->faceExpression = AnimationNames(chosen[1]);
    entry->wornItems = player.GetPlayerWearWearablesAndWeaponBlockTypes();
    entry->itemData = player.GetPlayerWearWearablesAndWeaponInventoryDatas();
    entry->name = session.account->name;
    entry->id = player.playerId;
    entry->entryTicks = start;
    entry->entryTheme = EventDates::GetCurrentTheBestSetTheme();
    if (!player.clanTag.empty()) {
        entry->faction = player.clanFaction;
        entry->clanTag = player.clanTag;
    }
    Parts parts(session.server, start);
    Part own = parts.Of(player.playerId);
    own.entry = entry;
    parts.Set(own);
    player.UpdateMyBestSetEntry(entry);
    session.account->isChanged = true;
    session.Send(Message("BSuE").Add(NetStrings::Success, true).AddIf(!isChange, NetStrings::GemAmount, entryPrice));
}

// --- Votes

bool MayVote(Session& session) {
    if (!IsRunning() || EventDates::IsTheBestSetEntryPhaseRunning()) return false;
    session.account->LookAtTheDate();
    return session.account->record.HasBestSetVotesLeftToday();
}
// The entries that have been shown least come next.
std::vector<Entry> DrawPair(Server& server, const PlayerData& player) {
    Parts parts(server, StartOfThis());
    std::vector<Part> others = parts.Entries();
    std::erase_if(others, [&](const Part& each) { return each.id == player.playerId; });
    for (int i = int(others.size()) - 1; i > 0; i--)
        std::swap(others[std::size_t(i)], others[std::size_t(Random::Range(0, i + 1))]);
    std::ranges::stable_sort(others, {}, &Part::shown);
    std::vector<Entry> pair;
    for (std::size_t i = 0; i < 2; i++) {
        others[i].shown++;
        parts.Set(others[i]);
        pair.push_back(others[i].entry);
    }
    return pair;
}
// The pair stays the same until the player has voted: otherwise they could ask until a friend's entry comes.
void AnswerPair(Session& session, const BSONObject& request) {
    if (!MayVote(session)) return session.Refuse(request);
    PlayerData& player = session.account->record;
    const auto& last = player.lastRandomizedBestSets;
    const bool isOpen = last[0] && last[1] && last[0]->entryTicks == StartOfThis();
    const std::vector<Entry> pair = isOpen ? std::vector(last.begin(), last.end()) : DrawPair(session.server, player);
    player.SetLastRandomizedBestSets(pair);
    session.Send(Message("BSe").Add(NetStrings::Success, true).Add(NetStrings::bestSetRawDataArray, ListOf(pair)));
}
void AnswerVote(Session& session, const BSONObject& request) {
    const std::string id = request["TuID"].stringValue();
    const auto isThis = [&id](const Entry& entry) { return entry && entry->id == id; };
    if (!MayVote(session) || std::ranges::none_of(session.account->record.lastRandomizedBestSets, isThis))
        return session.Refuse(request);
    PlayerData& player = session.account->record;
    const bool counts = session.account->made.ticks <= StartOfThis();  // or new players could be made just to vote
    if (counts) {
        Parts parts(session.server, StartOfThis());
        Part chosen = parts.Of(id);
        chosen.votes++;
        parts.Set(chosen);
        Part own = parts.Of(player.playerId);
        own.cast++;
        parts.Set(own);
    }
    player.AddBestSetVoteCast();
    player.SetLastRandomizedBestSets({});
    session.account->isChanged = true;
    session.Send(Message("BCV").Add(NetStrings::Success, true));
}

// --- Winners

void SendWinner(Session& session, const BSONObject& request, std::int64_t start) {
    Message answer(request["ID"].stringValue());
    if (IsOver(start)) answer.Add(NetStrings::bestSetRawData, ResultOf(session.server, start).winner->GetAsBSON());
    session.Send(answer);
}
void AnswerLastWinner(Session& session, const BSONObject& request) {
    const auto ended = EventDates::GetEndedTheBestSets();
    SendWinner(session, request, ended.empty() ? 0 : ended.front().ticks);
}
void AnswerWinnerOf(Session& session, const BSONObject& request) {
    SendWinner(session, request, request[NetStrings::Timestamp].int64Value());
}

void AnswerHallOfFame(Session& session, const BSONObject& request) {
    const auto ended = EventDates::GetEndedTheBestSets();
    const int pages = std::max(1, (int(ended.size()) + winnersOnPage - 1) / winnersOnPage);
    const int page = std::clamp(request["PageN"].int32Value(), 1, pages);
    std::vector<Entry> winners;
    for (int i = (page - 1) * winnersOnPage; i < std::min(page * winnersOnPage, int(ended.size())); i++)
        winners.push_back(ResultOf(session.server, ended[std::size_t(i)].ticks).winner);
    session.Send(Message("BSHoFC")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::bestSetRawDataArray, ListOf(winners))
                     .Add("BSNoW", int(ended.size()))
                     .Add("PageN", page));
}

constexpr BlockType souvenirs[] = {BlockType::InfluencerWickerHat, BlockType::HairInfluencerDovro,
                                   BlockType::BeardInfluencerDovro};
const Source ENTRY{[] {
    Yield way{.things = {BlockType::BestSetTrophy, BlockType::PeoplesChoiceAward}};
    way.things.insert(way.things.end(), std::begin(souvenirs), std::end(souvenirs));
    return Yields{way};
}};

// Each contest has another souvenir for the best ten. The winner also gets the people's award, besides the trophy.
std::vector<BlockType> SouvenirsOf(const Parts& parts, std::int64_t start, const std::string& playerId) {
    constexpr int most = 10;
    const std::vector<Part> players = parts.Players();
    const auto own = std::ranges::find(players, playerId, &Part::id);
    if (own == players.end() || !own->entry) return {};
    const auto better =
        std::ranges::count_if(players, [&](const Part& each) { return each.entry && each.Score() > own->Score(); });
    if (better >= most) return {};
    return {souvenirs[start / TimeSpan::ticksPerDay / 7 % int(std::size(souvenirs))]};
}

// The result of the player's last contest. It is told, and paid, only once.
void AnswerResult(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const std::int64_t entered = player.myBestSetEntry ? player.myBestSetEntry->entryTicks : 0;
    const std::int64_t start = std::max(entered, player.bestSetLastVoteTimeTicks);
    Message answer("BSPe");
    std::vector<BlockType> souvenirs;
    if (IsRunning() && start == StartOfThis()) return session.Refuse(request);
    if (IsOver(start)) {
        const Result result = ResultOf(session.server, start);
        const Parts parts(session.server, start);
        const int own = parts.Of(player.playerId).Percentage();
        souvenirs = SouvenirsOf(parts, start, player.playerId);
        const bool hasWon = result.winner->id == player.playerId && entered == start;
        const InventoryKey trophy(BlockType::BestSetTrophy);
        if (!player.HasFreeSlots(int(souvenirs.size()) + 2 * hasWon) ||
            (hasWon && player.CanPlayerPick(trophy, 1) != PickUpResult::All))
            return session.Send(
                answer.Add(NetStrings::Success, false).Add(NetStrings::InventoryFULL, true));  // all of it waits
        if (hasWon) {
            const InventoryRecord record = Engrave(trophy.blockType, session.account->name, start);
            session.account->Add(trophy, 1, record);
            souvenirs.push_back(BlockType::PeoplesChoiceAward);
            answer.Add(NetStrings::CollectableData,
                       CollectableData(trophy.blockType, 1, trophy.itemType, record).GetAsBSON());
        }
        if (hasWon || result.luckyVoter == player.playerId) {
            const int gems = hasWon ? result.gems : ConfigData::contestVotersGems;
            player.AddGems(gems);
            answer.Add(NetStrings::GemAmount, gems);
        }
        answer.Add(NetStrings::bestSetRawData, result.winner->GetAsBSON())
            .Add(NetStrings::bestSetEntryPercentages, std::vector<std::int32_t>{result.percentage, own});
    }
    player.ClearBestSetData();
    session.account->isChanged = true;
    session.Send(answer.Add(NetStrings::Success, true).Add(NetStrings::ClearPending, true));
    Award(session, souvenirs);
}

void PutUp(World& world, Vector2i left) {
    world.SetBlock(BlockType::BestSetPhotoBooth, left + Vector2i{1, 0});
    world.SetBlock(BlockType::BestSetPlatform, left + Vector2i{4, 0});
    world.SetBlock(BlockType::BestSetHallOfFameProp, left + Vector2i{7, 0});
}
const Furniture furniture{WorldType::VantoraStation, "the outfit contest", 9, PutUp};

const RequestTable ENTRY{{"BSuE", AnswerEntry},     {"BSe", AnswerPair},     {"BCV", AnswerVote},
                         {"BSW", AnswerLastWinner}, {"BSs", AnswerWinnerOf}, {"BSHoFC", AnswerHallOfFame},
                         {"BSPe", AnswerResult}};
}  // namespace OutfitContests
