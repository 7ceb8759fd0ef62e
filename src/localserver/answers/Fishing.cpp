// Fishing: what bites, when, and on which line. The angler's client plays the fight; what it fights for, and what that
// weighs, is decided here. The others in the world hear of each step.
#include "model/config/rules/Fishing.h"

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "base/Time.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Odds.h"
#include "localserver/Options.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Catches.h"
#include "localserver/answers/Deeds.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/EventDates.h"
#include "model/data/Prizes.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/FishingNews.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"

namespace {
using enum BlockType;

// From the cast to the catch, or whatever ends it before.
struct Attempt {
    enum class Stage : std::uint8_t { None, Cast, Waiting, Biting, Hooked };
    Stage stage = Stage::None;
    BlockType lure{}, rod{}, caught{};
    Vector2i stand, water;  // players who leave `stand`, or lose `water`, lose the line
    double since = 0, until = 0;

    void Enter(Stage next, double seconds = 0) {
        stage = next;
        since = MonotonicSeconds();
        until = since + seconds;
    }
};
using Stage = Attempt::Stage;
constexpr double patienceOfFish = 3;  // seconds
double shortestWait = 2, longestWait = 8;
BlockType certainCatch = None;

// For scripts, which can't wait for luck.
bool SetWait(const std::string& value) {
    const auto seconds = ParseDouble(value);
    if (seconds) shortestWait = longestWait = *seconds;
    return seconds && *seconds > 0;
}
bool SetCatch(const std::string& value) {
    const auto type = BlockTypeNamed(value);
    if (type) certainCatch = *type;
    return type && ConfigData::IsFishable(*type);
}
const ServerOption ENTRY{"bite SECONDS", "how long it takes until a fish bites", SetWait};
const ServerOption ENTRY{"catch ITEM", "players always catch that item", SetCatch};
constexpr double quickestFight = 1.5;  // seconds; even the best rod and clothes take longer

Message Game(const char* id) { return Message(id).Add(NetStrings::MiniGameType, MiniGameType::Fishing); }
void TellOthers(Session& session, Message news) {
    if (session.room) session.room->SendToAll(news.Add("U", session.account->id), &session);
}
void Stop(Session& session, const char* news) {
    if (!IsFishing(session)) return;
    session.Of<Attempt>() = {};
    TellOthers(session, Message(news));
}
void SendAway(Session& session, const char* news) {
    session.Send(Game("MGSp"));
    Stop(session, news);
}

// --- Casting

bool IsTaken(const Session& session, Vector2i stand) {
    return std::ranges::any_of(session.room->players, [&](const Session* other) {
        return other != &session && IsFishing(*other) && other->Find<Attempt>()->stand == stand;
    });
}
bool MayCast(const Session& session, BlockType lure, Vector2i water) {
    if (!session.isInside || session.isBeaten) return false;
    const World& world = session.room->world;
    const PlayerData& player = session.account->record;
    const Vector2i here = session.MapPoint();
    return ConfigData::IsFishingLure(lure) && player.DoesPlayerInventoryAllowFishing(InventoryKey(lure)) &&
           ConfigData::IsFishingRod(player.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]) &&
           !player.IsFlyingMountActive() && world.IsMapPointInWorld(water) &&
           world.IsPlayerBelowMapPointValidForFishingStart(here) && world.AreMapPointsValidForFishing(here, water) &&
           !IsTaken(session, here);
}

// The client has already taken the lure out of its inventory: a refusal names it, and so gives it back.
void AnswerCast(Session& session, const BSONObject& request) {
    const auto lure = BlockType(request[NetStrings::BlockType].int32Value());
    const Vector2i water{request[NetStrings::PosX].int32Value(), request[NetStrings::PosY].int32Value()};
    Message answer("TrTFFMP");
    answer.Add(NetStrings::BlockType, lure).Add(water);
    const bool isFishing = session.Of<Attempt>().stage != Stage::None,
               isAllowed = !isFishing && MayCast(session, lure, water);
    session.Send(answer.Add(NetStrings::Success, isAllowed));
    if (!isAllowed) return;
    session.account->Remove(InventoryKey(lure));
    auto& attempt = session.Of<Attempt>();
    attempt = {.lure = lure,
               .rod = session.account->record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem],
               .stand = session.MapPoint(),
               .water = water};
    attempt.Enter(Stage::Cast);
    TellOthers(session, Message("FiBmS").Add(water));
}
void AnswerStart(Session& session, const BSONObject&) {
    auto& attempt = session.Of<Attempt>();
    const bool isCast = attempt.stage == Stage::Cast;
    const float hunger = EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::GoneFishing) ? 0.5f : 1;
    if (isCast) attempt.Enter(Stage::Waiting, hunger * Random::Range(float(shortestWait), float(longestWait)));
    session.Send(Game("MGSt").Add(NetStrings::Success, isCast));
}

// --- What bites

BlockType OneOf(bool (*isWanted)(BlockType)) {
    static std::map<bool (*)(BlockType), std::vector<BlockType>> known;
    std::vector<BlockType>& all = known[isWanted];
    if (all.empty())
        for (int type = 0; type < blockTypeCount; type++)
            if (isWanted(BlockType(type))) all.push_back(BlockType(type));
    return all[std::size_t(Random::Range(0, int(all.size())))];
}

const Source ENTRY{[] {
    Yield way{.needs = {FishingRodBambooBasic, LureWorm}};
    for (int type = 0; type < blockTypeCount; type++)
        if (ConfigData::IsFishable(BlockType(type))) way.things.push_back(BlockType(type));
    return Yields{way};
}};

// The largest that a patient player can land with the rod; now and then the next size bites, too.
FishSizes LargestFor(BlockType rod) {
    using enum FishSizes;
    constexpr FishSizes byLevelAndType[4][4] = {{Small, Small, Medium, Medium},
                                                {Medium, Medium, Medium, Large},
                                                {Medium, Large, Large, Large},
                                                {Large, Large, Huge, Huge}};
    const int level = int(FishingData::GetFishingRodLevelByBlockType(rod)),
              type = int(FishingData::GetFishingRodTypeByBlockType(rod));
    return level > 0 && type > 0 ? byLevelAndType[level - 1][type - 1] : Tiny;
}
BlockType DrawFish(BlockType lure, BlockType rod) {
    using enum FishTypes;
    constexpr FishTypes common[] = {Herring, Kingfish, Butterflyfish, Goldfish, DumbFish, Piranha};
    FishTypes species = FishingData::GetSpeciesForLure(lure);
    if (species == FishTypes::None) species = common[Random::Range(0, int(std::size(common)))];
    if (EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::FishingPiranha) &&
        Random::Range(0, 2) == 0)
        species = Piranha;
    const int largest = int(LargestFor(rod));
    const bool isTooLarge = largest < int(FishSizes::Huge) && Random::Range(0, 12) == 0;
    const int size = isTooLarge ? largest + 1 : DrawSize(largest - 1) + 1;
    return FishingData::GetFishBlockTypeBySpeciesAndSize(species, FishSizes(size));
}
// Recipes use fish bones like the other ingredients.
bool IsIngredient(BlockType type) { return ConfigData::IsFishingIngredient(type) || type == FishingIngredientFishBone; }
// Notes that players have thrown into the water drift ashore by themselves.
bool IsOtherFind(BlockType type) {
    return ConfigData::IsFishingMiscItem(type) && !IsIngredient(type) && type != ConsumableMessageBottleNote;
}
}  // namespace

BlockType DrawCatch(BlockType lure, BlockType rod) {
    if (certainCatch != None) return certainCatch;
    if (Random::Range(0, 4) > 0) return DrawFish(lure, rod);
    if (Random::Range(0, 3) > 0) return OneOf(IsIngredient);
    const BlockType find = OneOf(IsOtherFind);
    // The more gems a pouch holds, the less often it bites: a golden one is worth 500 common fish.
    const int gems = ConfigData::GetTreasurePouchRewardAmount(find);
    const int fewest = ConfigData::GetTreasurePouchRewardAmount(ConsumableGemPouchBronze);
    return Random::Range(0, gems) < fewest ? find : ConsumableGemPouchBronze;
}

namespace {
// In pounds. The rarer the species, the heavier.
double DrawWeight(BlockType fish, const PlayerData& angler) {
    constexpr float bySize[] = {0, 0.3f, 1, 4, 12, 35, 100};
    const int size = int(FishingData::GetFishSizeByBlockType(fish));
    const float worth = float(ConfigData::GetFishRecycleValueForFishRecycler(fish)) /
                        float(ConfigData::GetFishRecycleValueForFishRecycler(
                            FishingData::GetFishBlockTypeBySpeciesAndSize(FishTypes::Herring, FishSizes(size))));
    const float luck = Random::Range(0.0f, 1.0f);
    const float share = angler.GetIsPerkActive(PerksType::NiceCatch) ? 1 + PerkData::niceCatch : 1;
    const float weight = Lerp(bySize[size], bySize[size + 1], luck * luck) * std::sqrt(worth) * share;
    return std::round(double(weight) * 100) / 100;
}

// --- Time passes

void Watch(Session& session, Attempt& attempt) {
    if (session.isBeaten || session.MapPoint() != attempt.stand ||
        !session.room->world.AreMapPointsValidForFishing(attempt.stand, attempt.water))
        return SendAway(session, "FiBmME");
    if (MonotonicSeconds() < attempt.until) return;
    if (attempt.stage == Stage::Waiting) {
        attempt.caught = DrawCatch(attempt.lure, attempt.rod);
        attempt.Enter(Stage::Biting, patienceOfFish);
        session.Send(Message(FishingNews{FishingNews::Bites}));
        TellOthers(session, Message("FiBmSt"));
    } else if (attempt.stage == Stage::Biting) {
        const bool isLost = Random::Range(0, 2) == 0;  // or a fish has stolen the bait
        session.Send(Message(FishingNews{FishingNews::Missed}).Add(NetStrings::Success, isLost));
        TellOthers(session, Message("FiBmM"));
        Stop(session, "FiBmME");
    }
}
// While the angler's client can't hear of it, nothing bites and nothing gets away.
void WatchAnglers(Room& room, double seconds) {
    const std::vector<Session*> players = room.players;
    for (Session* each : players) {
        if (!IsFishing(*each)) continue;
        auto& attempt = each->Of<Attempt>();
        if (!each->IsHeard()) attempt.until += seconds;
        Watch(*each, attempt);
    }
}

// --- Strike, fight and landing

void Hook(Session& session, Attempt& attempt) {
    attempt.Enter(Stage::Hooked, 1e9);
    session.Send(Message(FishingNews{FishingNews::Hooked})
                     .Add(NetStrings::BlockType, attempt.caught)
                     .Add(NetStrings::WeaponBlockType, attempt.rod));
    TellOthers(session, Message("FiBmH").Add(NetStrings::Success, true));
}

int ExperienceFor(BlockType caught) {
    constexpr int bySize[] = {15, 10, 20, 40, 80, 160};
    return bySize[int(FishingData::GetFishSizeByBlockType(caught))];
}

void Land(Session& session, const Attempt& attempt) {
    const BlockType caught = attempt.caught;
    const InventoryKey key(caught);
    Message answer = Game("MGC");
    const double weight = ConfigData::IsFish(caught) ? DrawWeight(caught, session.account->record) : 0;
    bool isForCup = false;
    if (weight > 0) {
        answer.Add(NetStrings::Amount, weight);
        isForCup = RankCatch(session, caught, weight, answer);
        CountDeed(session, {ExtraArgsType::FishCatchSpecies, 1, key,
                            std::string(NameOf(FishingData::GetFishTypeByBlockType(caught)))});
        CountDeed(session, {ExtraArgsType::FishCatchSize, 1, key,
                            std::string(NameOf(FishingData::GetFishSizeByBlockType(caught)))});
        if (weight >= 1) CountAchievement(session, Achievement::CatchAFish);
    }
    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(caught);
    if (isForCup || PutAway(session, {caught, 1, key.itemType, record}) > 0) answer.Add(key).Add(record);
    const int experience = Prizes::WithClanBonus(session.account->record, ExperienceFor(caught));
    session.Send(answer.Add(NetStrings::ExperienceTotal, experience));
    GiveExperience(session, experience, Told::ByAnswer);

    // The others see how it ranks: not at all, as the angler's own record, among the best ten, or as the best.
    const BSONObject& told = answer;
    const int place = weight > 0 ? told[NetStrings::newWorldRecord].int32Value() : -1;
    const bool isOwnRecord = weight > 0 && told[NetStrings::newPersonalRecord].boolValue();
    TellOthers(session, Message("FiBmMW")
                            .Add(NetStrings::BlockType, caught)
                            .Add(NetStrings::Amount, weight)
                            .Add(NetStrings::worldRecord, place == 0    ? CatchRecord::World
                                                          : place > 0   ? CatchRecord::TopTen
                                                          : isOwnRecord ? CatchRecord::Personal
                                                                        : CatchRecord::None));
    session.Of<Attempt>() = {};
}

void AnswerAction(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    auto& attempt = session.Of<Attempt>();
    if (request[NetStrings::MiniGameData].int64Value() == int(MiniGameActionResult::Cancelled))  // or this is the time
        return Stop(session, "FiBmME");
    const auto state = FishingState(request[NetStrings::LocationStatus].int32Value());
    if (attempt.stage == Stage::Biting && state == FishingState::WaitingFish) return Hook(session, attempt);
    const bool isFish = ConfigData::IsFish(attempt.caught);
    const bool isLanded = attempt.stage == Stage::Hooked && state == FishingState::FishingLimbo &&
                          (!isFish || (MonotonicSeconds() - attempt.since >= quickestFight &&
                                       request[NetStrings::Amount].doubleValue() == double(FishingData::dragAmount)));
    isLanded ? Land(session, attempt) : SendAway(session, "FiBmME");
}

void AnswerStop(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    const BSONValue* reason = request.Find(NetStrings::MiniGameData);
    const auto how = reason ? MiniGameActionResult(reason->int32Value()) : MiniGameActionResult::None;
    if (how == MiniGameActionResult::Cancelled) return Stop(session, "FiBmME");
    if (how == MiniGameActionResult::None) return SendAway(session, "FiBmML");
    TellOthers(session, Message("FiBmH").Add(NetStrings::Success, false));  // a strike without a bite
    session.Of<Attempt>() = {};
    session.Send(Game("MGSp"));
}

void RelayFight(Session& session, const BSONObject& request) {
    const auto* attempt = session.Find<Attempt>();
    if (attempt && attempt->stage == Stage::Hooked) session.Relay(request);
}

// --- Who comes in between, and who goes

void AddFishing(const Session& session, Message& portrait) {
    if (!IsFishing(session)) return;
    portrait.Add("pfS", session.Find<Attempt>()->stage == Stage::Hooked ? FishingState::FishMiniGame
                                                                        : FishingState::WaitingFish);
}

const PortraitPart ENTRY{AddFishing};
const Happenings ENTRY{.left = [](Session& session) { Stop(session, "FiBmME"); }};
const RoomClock ENTRY{WatchAnglers};
const RequestTable ENTRY{{"TrTFFMP", AnswerCast},
                         {"MGSt", AnswerStart, {NetStrings::MiniGameType, MiniGameType::Fishing}},
                         {"MGA", AnswerAction, {NetStrings::MiniGameType, MiniGameType::Fishing}},
                         {"MGSp", AnswerStop, {NetStrings::MiniGameType, MiniGameType::Fishing}},
                         {"FiOnAM", RelayFight},
                         {"FiOffAM", RelayFight},
                         {"FiRM", RelayFight}};
}  // namespace

bool IsFishing(const Session& session) {
    const auto* attempt = session.Find<Attempt>();
    return attempt && attempt->stage != Stage::None;
}
