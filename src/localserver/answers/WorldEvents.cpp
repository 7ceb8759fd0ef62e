// Events that last a while, one at a time in each world. On some days of the calendar a creature passes by, pots of
// gems lie about or carts roll in; butterflies and rifts appear on any day. Players who enter later find it where the
// others do.
#include "localserver/answers/WorldEvents.h"

#include <cmath>

#include "base/EnumNames.h"
#include "base/Random.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Options.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Trophies.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/Rarity.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/EventDates.h"
#include "model/data/Prizes.h"
#include "model/data/QuestGivers.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "model/world/creatures/EventCreature.h"

using enum BlockType;
using Event = WorldRandomEventType;
using Event::ButterflyEvent, Event::ChineseNewYear, Event::EasterEggHunt, Event::HalloweenSpirits, Event::RiftEvent,
    Event::StPatricks, Event::Summer, Event::SuperHero, Event::ValentinesDay, Event::XmasSnowflakes;

namespace {
Event forced = Event::None;

bool SetEvent(const std::string& name) {
    const auto event = Named<Event>(name);
    forced = event.value_or(Event::None);
    return event.has_value();
}
const ServerOption option{"event NAME", "that event runs, or happens every 10 s, whatever the date, such as SuperHero",
                          SetEvent};

// --- The kinds

struct Prey {
    Event event;
    const char* blow;
    double secondsToFlee;  // then it has got away
    BlockType prize;
    int rarely = 0;  // in percent: one of these instead
    std::array<BlockType, 7> rarePrizes{};
};
constexpr Prey preys[] = {
    {HalloweenSpirits, "HSpi", 120, CollectableLostSoulHalloween, 10, {PotionWerewolf}},
    {XmasSnowflakes, "HitXSf", 120, ConsumableXmasPresent},
    {ValentinesDay, "HitVHrt", 120, ConsumableValentinesDayPresent},
    {ChineseNewYear, "HitCnYL", 120, DecorativeGoldenFan, 20, {CaishenStatue, WeaponSwordDadaoJade}},
    {EasterEggHunt,
     "HitEEgg",
     60,
     ConsumableEasterEggPresent,
     50,
     {EasterEggPrize1, EasterEggPrize2, EasterEggPrize3, EasterEggPrize4, EasterEggPrize5, EasterEggPrize6,
      EasterEggPrize7}},
    {SuperHero, "HitBP", 120, ConsumableBlueParticle}};
struct Hunt {
    Event event;
    WorldType world;
    BlockType target;
    int count;
    double seconds;
    BlockType prize;
    BlockType rest = None;  // lies where the last one was, when all have been found
    BlockType luck = None;  // that one player in ten gets as well
};
constexpr Hunt hunts[] = {
    {StPatricks, WorldType::LeprechaunCave, PotOfGems, EventDates::potsOfGems, 30, CloverLeaf, PotOfGold,
     LuckyCloverLeaf},
    {Summer, WorldType::SummerQuest, BreakableItemQuestSummer, EventDates::cartsOfSummer, 60, CollectableQuestSummer}};

const Source ENTRY{[] {
    Yield caught{.things = {EasterEggTrophy}};
    for (const Prey& prey : preys) {
        caught.things.push_back(prey.prize);
        caught.things.insert(caught.things.end(), prey.rarePrizes.begin(), prey.rarePrizes.end());
    }
    for (const Hunt& hunt : hunts) caught.things.insert(caught.things.end(), {hunt.prize, hunt.rest, hunt.luck});
    for (int i = 0; i < blockTypeCount; i++)
        if (ConfigData::GetButterflyRarity(InventoryKey(BlockType(i))) != ItemRollValuation::None)
            caught.things.push_back(BlockType(i));
    return Yields{caught};
}};

template <class Kind, std::size_t count>
const Kind* Find(const Kind (&kinds)[count], Event event) {
    const auto* found = std::ranges::find(kinds, event, &Kind::event);
    return found == std::end(kinds) ? nullptr : found;
}

struct WorldEvent {
    Event event = Event::None;
    double untilNext = 0;  // seconds, while nothing runs; 0: not drawn yet
    double left = 0;       // of the one that runs
    EventCreature creature;
    Vector2i start;  // of the creature, for those who come later
    DateTime since;
    int direction = 1, blows = 0;
    std::vector<Vector2i> way;     // of a spirit, from where it came
    std::vector<Vector2i> places;  // of blocks that were put up
    BlockType kind = None;         // of those
    int found = 0;
    std::set<std::string> cutOff;  // players whose connections have broken meanwhile
};

Message Tell(Event event) { return Message("WREU").Add(NetStrings::WorldRandomEventType, event); }
Message TellEnd(Event event) { return Tell(event).Add(NetStrings::WorldRandomEventStartStop, false); }

// --- Blocks that come and go

void PutUp(Room& room, WorldEvent& now, BlockType type, Vector2i p) {
    room.world.SetBlock(type, p);
    now.places.push_back(p);
    now.kind = type;
    room.Tell(Message("SB").Add(p).Add("BlockType", type).Add("U", ""));
    if (room.world.GetWorldItemData(p)) room.TellItem(p);
}
// Players who have broken one may have built there since.
void TakeAway(Room& room, WorldEvent& now) {
    for (const Vector2i p : std::exchange(now.places, {})) {
        if (room.world.GetBlockType(p) != now.kind) continue;
        room.world.SetBlock(None, p);
        room.Tell(Message("DB").Add(p).Add("DBBT", now.kind).Add("U", ""));
    }
}

// The tiles to which there is a way through the air: none in closed caves.
std::vector<Vector2i> OpenTilesAround(const World& world, Vector2i around, int distance) {
    std::set<std::pair<int, int>> seen{{around.x, around.y}};
    std::vector<Vector2i> open{around};
    for (std::size_t i = 0; i < open.size(); i++)
        for (const Vector2i step : {Vector2i{1, 0}, Vector2i{-1, 0}, Vector2i{0, 1}, Vector2i{0, -1}}) {
            const Vector2i p = open[i] + step;
            const bool isNear = std::abs(p.x - around.x) <= distance && std::abs(p.y - around.y) <= distance;
            if (isNear && world.IsMapPointInWorld(p) && !ConfigData::DoesBlockHaveCollider(world.GetBlockType(p)) &&
                seen.insert({p.x, p.y}).second)
                open.push_back(p);
        }
    return open;
}

// The position of any player, except those who are still loading the world.
Vector2i PlaceOfSomebody(const Room& room) {
    std::vector<Vector2i> places;
    for (const Session* player : room.players)
        if (player->isReady) places.push_back(player->MapPoint());
    return places.empty() ? room.world.playerStartPosition : places[std::size_t(Random::Range(0, int(places.size())))];
}

// Somewhere to stand, near a player; not on the entrance, where everybody would walk into it.
std::optional<Vector2i> FreePlace(const Room& room, int distance) {
    const World& world = room.world;
    const auto isFree = [&](Vector2i p) {
        return world.IsMapPointInWorld(p) && world.GetBlockType(p) == None && world.GetBlockWaterType(p) == None;
    };
    const Vector2i around = PlaceOfSomebody(room);
    std::vector<Vector2i> places = OpenTilesAround(world, around, distance);
    std::erase_if(places, [&](Vector2i p) {
        return !isFree(p) || !isFree(p + Vector2i{0, 1}) || p.y == 0 || p == world.playerStartPosition || p == around ||
               !ConfigData::CanPlaceSeedTopOf(world.GetBlockType(p - Vector2i{0, 1}));
    });
    if (!places.empty()) return places[std::size_t(Random::Range(0, int(places.size())))];
    return std::nullopt;
}

// --- Beginnings

BSONObject CreatureNews(const WorldEvent& now) {
    if (now.event == HalloweenSpirits)
        return Tell(now.event)
            .Add(NetStrings::WorldRandomEventValueUpdate, now.way)
            .Add(NetStrings::Timestamp, now.since.ticks);
    return Tell(now.event)
        .Add(now.start)
        .Add(NetStrings::Direction, now.direction)
        .Add(NetStrings::WorldRandomEventValueUpdate, now.since.ticks);
}

// The creature comes into view beside, above or below a player.
void BeginCreature(Room& room, WorldEvent& now) {
    const Vector2i size{room.world.worldSizeX, room.world.worldSizeY};
    const Vector2i near = PlaceOfSomebody(room);
    const Vector2i way = EventCreatureKind::Of(now.event)->way;
    constexpr int ahead = 8, above = 5, widest = 4;
    now.direction = Random::Range(0, 2) ? 1 : -1;
    Vector2i p = near + Vector2i{Random::Range(-widest, widest + 1), 0};
    if (!room.world.IsMapPointInWorld(p) || room.world.GetBlockType(p) != None)
        p = near;  // nobody follows it into a wall
    if (way.y != 0) p.y -= way.y * above;
    if (way.x != 0) p = near + Vector2i{-now.direction * ahead, 1};
    if (now.event == EasterEggHunt) p = FreePlace(room, 6).value_or(near);
    now.start = {std::clamp(p.x, 1, size.x - 2), std::clamp(p.y, 1, size.y - 2)};
    now.creature = {now.event, Vector2{float(now.start.x), float(now.start.y)} * tileSize, now.direction};
    if (now.event == HalloweenSpirits) {
        constexpr int points = 10, reach = 6;
        now.way = {now.start};
        for (int i = 0; i < points; i++)
            now.way.push_back({std::clamp(near.x + Random::Range(-reach, reach + 1), 1, size.x - 2),
                               std::clamp(near.y + Random::Range(0, reach), 1, size.y - 2)});
        now.creature.Follow(now.way);
    }
    now.left = Find(preys, now.event)->secondsToFlee;
    room.SendToAll(CreatureNews(now));
}

void PutUpTargets(Room& room, WorldEvent& now, const Hunt& hunt) {
    constexpr int spread = 12;
    for (int i = 0; i < hunt.count; i++)
        if (const auto p = FreePlace(room, spread)) PutUp(room, now, hunt.target, *p);
    now.left = hunt.seconds;
}

void PutUpButterflies(Room& room, WorldEvent& now) {
    const auto p = FreePlace(room, 8);
    if (!p) return;
    const int hour = BrindleTime::Get().Hour();
    const bool isDay = hour >= 6 && hour < 20, isLarge = Random::Range(0, 4) == 0;
    PutUp(room, now,
          isDay ? (isLarge ? ButterflyDayLarge : ButterflyDaySmall)
                : (isLarge ? ButterflyNightLarge : ButterflyNightSmall),
          *p);
    const bool isHunterThere = std::ranges::any_of(room.players, [](const Session* each) {
        return each->account->record.GetIsPerkActive(PerksType::ButterflyHunter);
    });
    now.left = isHunterThere ? 60 * (1 + PerkData::butterflyHunter) : 60;
}
void PutUpRift(Room& room, WorldEvent& now) {
    const auto p = FreePlace(room, 8);
    if (!p) return;
    PutUp(room, now, RiftPortal, *p);
    if (auto* rift = As<IPortal>(room.world.GetWorldItemData(*p)))
        rift->targetWorldID = ConfigData::GetWorldNameFromWorldType(WorldType::LoreWorld);
    room.TellItem(*p);
    now.left = 90;
}

// The blocks are put up before clients hear of the event, as they look for them.
void Begin(Room& room, WorldEvent& now, Event event) {
    now = {.event = event, .since = BrindleTime::Get()};
    const bool isCreature = Find(preys, event);
    if (const Hunt* hunt = Find(hunts, event)) PutUpTargets(room, now, *hunt);
    if (event == ButterflyEvent) PutUpButterflies(room, now);
    if (event == RiftEvent) PutUpRift(room, now);
    if (!isCreature && now.places.empty()) {  // no room; another time
        now = {};
        return;
    }
    room.world.SetWorldRandomEventRunning(event, true);
    room.SendToAll(Tell(event).Add(NetStrings::WorldRandomEventStartStop, true));
    if (isCreature) BeginCreature(room, now);
}

// --- Ends

struct PaidHunts {
    std::set<WorldRandomEventType> events;  // for which a video still brings one more prize
};

struct MissedEnds {  // of hunts, by the players who were disconnected: they get the result when they are back
    std::map<std::string, std::pair<const Hunt*, int>> found;
};

void PayFor(const Hunt& hunt, int found, Session& player) {
    const InventoryKey prize(hunt.prize);
    const int amount = player.account->Take({prize.blockType, std::int16_t(found), prize.itemType});
    if (amount > 0) {
        player.Of<PaidHunts>().events.insert(hunt.event);
        CountDeed(player, {ExtraArgsType::WinSpecialEvent});
    }
    player.Send(TellEnd(hunt.event)
                    .Add(NetStrings::WorldRandomEventEndResult,
                         std::vector<std::int32_t>{InventoryKey::InventoryKeyToInt(prize), amount, found}));
    if (amount > 0 && hunt.luck != None && Random::Range(0, 10) == 0) Award(player, {hunt.luck});
}

void EndHunt(Room& room, WorldEvent& now, const Hunt& hunt) {
    TakeAway(room, now);
    for (const std::string& id : now.cutOff) room.Of<MissedEnds>().found[id] = {&hunt, now.found};
    for (Session* player : room.players)
        if (player->isReady)
            PayFor(hunt, now.found, *player);
        else  // still loading the world, with which it was told of the hunt
            player->SendFromRoom(TellEnd(hunt.event));
}

void End(Room& room, WorldEvent& now) {
    const Event event = now.event;
    room.world.SetWorldRandomEventRunning(event, false);
    if (const Hunt* hunt = Find(hunts, event)) {
        EndHunt(room, now, *hunt);
    } else if (Find(preys, event)) {
        room.SendToAll(TellEnd(event));
    } else {
        const Vector2i p = now.places[0];
        TakeAway(room, now);
        room.SendToAll(TellEnd(event).Add(p));
    }
    now = {};
}

// --- The course of things

bool IsButterflySeason() { return EventDates::IsEventActiveWithRunningEventsCheck(Event::ButterflySeason); }

Event Draw() {
    std::vector<WorldRandomEventType> possible{ButterflyEvent, RiftEvent};
    for (const Prey& prey : preys)
        if (EventDates::IsEventActive(prey.event))
            for (int i = 0; i < 4; i++) possible.push_back(prey.event);
    if (IsButterflySeason())
        for (int i = 0; i < 8; i++) possible.push_back(ButterflyEvent);
    return possible[std::size_t(Random::Range(0, int(possible.size())))];
}
// The event that a special world is there for, while it is on.
Event OwnEventOf(const World& world) {
    const Hunt* hunt = std::ranges::find(hunts, world.worldType, &Hunt::world);
    const Event event = hunt != std::end(hunts)                   ? hunt->event
                        : world.worldType == WorldType::SuperHero ? SuperHero
                                                                  : Event::None;
    const bool isOn = event != Event::None && (event == forced || EventDates::IsEventActive(event));
    return isOn ? event : Event::None;
}
bool CanRun(Event event, const World& world) {
    const Hunt* hunt = Find(hunts, event);
    return hunt ? hunt->world == world.worldType : Find(preys, event) || event == ButterflyEvent || event == RiftEvent;
}

constexpr double afterArrival = 10;  // seconds; in such a world, and when an event is forced
double BreakBefore(Event own, bool isForced) {
    if (isForced) return afterArrival;
    if (own != Event::None) return double(Random::Range(30.0f, 60.0f));
    return double(Random::Range(240.0f, 600.0f)) / (IsButterflySeason() ? 2 : 1);
}

void Step(Room& room, double seconds) {
    if (RunKind::Of(room.world.worldType)) return;
    const bool isAnyoneThere = std::ranges::any_of(room.players, [](const Session* each) { return each->isReady; });
    WorldEvent& now = room.Of<WorldEvent>();
    if (now.event != Event::None) {
        now.creature.Step(float(seconds));
        now.left -= seconds;
        const bool isGone =
            Find(preys, now.event) && (now.creature.HasLeft({room.world.worldSizeX, room.world.worldSizeY}) ||
                                       (now.event == HalloweenSpirits && now.creature.HasArrived()));
        const bool isAllFound = Find(hunts, now.event) && now.found == int(now.places.size());
        if (now.left <= 0 || isGone || isAllFound) End(room, now);
        return;
    }
    if (!isAnyoneThere) return;
    const Event own = OwnEventOf(room.world);
    const bool isForced = own == Event::None && CanRun(forced, room.world);
    if (now.untilNext <= 0) now.untilNext = BreakBefore(own, isForced);
    if ((now.untilNext -= seconds) > 0) return;
    const Event next = own != Event::None ? own : isForced ? forced : Draw();
    if (CanRun(next, room.world)) Begin(room, now, next);
}
const RoomClock clock{Step};

void NoteCut(Session& session) {
    WorldEvent* now = session.room->Find<WorldEvent>();
    if (now && session.isReady && session.IsClosed()) now->cutOff.insert(session.account->id);
}
void Greet(Session& session) {
    if (auto* missed = session.room->Find<MissedEnds>())
        if (const auto own = missed->found.extract(session.account->id)) {
            const auto [hunt, found] = own.mapped();
            PayFor(*hunt, found, session);
        }
    WorldEvent& now = session.room->Of<WorldEvent>();
    now.cutOff.erase(session.account->id);
    if (now.event == Event::None) {
        const bool isDrawn = now.untilNext > 0;
        if (OwnEventOf(session.room->world) != Event::None)
            now.untilNext = isDrawn ? std::min(now.untilNext, afterArrival) : afterArrival;
        return;
    }
    session.Send(Tell(now.event).Add(NetStrings::WorldRandomEventStartStop, true));
    if (Find(preys, now.event)) session.Send(CreatureNews(now));
}

// --- Blows

// Once an Easter: otherwise players could give an egg away, find it again, and complete the set once more.
void AwardForAllEggs(Session& session) {
    KeptDocument& awards = session.server.Document("eggtrophies", session.account->id);
    const std::string year = std::to_string(BrindleTime::Get().Year());
    if (awards.content.ContainsKey(year)) return;
    awards.content.Set(year, true);
    awards.isChanged = true;
    Award(session, {EasterEggTrophy});
}

void Catch(Session& session, WorldEvent& now, const Prey& prey) {
    const auto rarePrizes = int(std::ranges::find(prey.rarePrizes, None) - prey.rarePrizes.begin());
    const bool isRare = Random::Range(0, 100) < prey.rarely;
    const InventoryKey prize(isRare ? prey.rarePrizes[std::size_t(Random::Range(0, rarePrizes))] : prey.prize);
    const bool isNew = session.account->record.GetCount(prize) == 0;
    const int amount = session.account->Take({prize.blockType, 1, prize.itemType});
    session.room->world.SetWorldRandomEventRunning(now.event, false);
    session.room->SendToAll(TellEnd(now.event)
                                .Add("TID", session.account->id)
                                .Add(NetStrings::WorldRandomEventEndResult,
                                     std::vector<std::int32_t>{InventoryKey::InventoryKeyToInt(prize), amount}));
    CountDeed(session, {ExtraArgsType::WinSpecialEvent});
    const auto isHeld = [&](BlockType egg) { return session.account->record.GetCount(InventoryKey(egg)) > 0; };
    if (now.event == EasterEggHunt && isRare && isNew && std::ranges::all_of(prey.rarePrizes, isHeld))
        AwardForAllEggs(session);
    now = {};
}

void AnswerBlow(Session& session, const BSONObject& request) {
    constexpr float farthest = 4.5f * tileSize;
    constexpr int blowsToCatch = 10;
    if (!session.isReady || session.isBeaten) return;
    WorldEvent* now = session.room->Find<WorldEvent>();
    const Prey* prey = now ? Find(preys, now->event) : nullptr;
    if (!prey || prey->blow != request["ID"].stringValue() ||
        Distance(session.position, now->creature.place) > farthest || !session.Of<Arm>().pace.Use())
        return;
    BSONObject news = session.Signed(request);
    news.Set(NetStrings::topArmBlockType, session.account->record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]);
    const bool isCaught = ++now->blows >= blowsToCatch;
    session.room->SendToAll(news, isCaught ? nullptr : &session);
    if (isCaught) Catch(session, *now, *prey);
}

std::vector<BlockType> ButterfliesOf(BlockType swarm) {
    const bool isNight = swarm == ButterflyNightSmall || swarm == ButterflyNightLarge,
               isLarge = swarm == ButterflyDayLarge || swarm == ButterflyNightLarge;
    std::vector<BlockType> all, drawn;
    for (int i = 0; i < blockTypeCount; i++)
        if (const auto type = BlockType(i);
            ConfigData::GetButterflyRarity(InventoryKey(type)) != ItemRollValuation::None &&
            !ConfigData::IsBlockButterflyEventItem(type) && ConfigData::IsNocturnalButterfly(type) == isNight)
            all.push_back(type);
    for (int i = isLarge ? 2 : 1; i > 0 && !all.empty(); i--)
        drawn.push_back(all[std::size_t(Random::Range(0, int(all.size())))]);
    return drawn;
}

// The one that the collector has asked for and the player lacks.
BlockType WantedButterfly(const PlayerData& player) {
    const QuestGiver* collector = QuestGivers::GetQuestGiver("Butterfly");
    const QuestGiverPhase* task =
        collector ? collector->GetPhaseInfo(player.GetCurrentQuestPhase(collector->ID)) : nullptr;
    const bool isWaiting = task && !task->completeRequirements.empty() && !task->completeRequirements[0].IsMet(player);
    return isWaiting ? task->completeRequirements[0].blockType : None;
}

void CatchButterflies(Session& session, WorldEvent& now, BlockType swarm) {
    const int experience = Prizes::WithClanBonus(session.account->record, 50);
    std::vector<BlockType> butterflies = ButterfliesOf(swarm);
    // The collector asks for one kind after the other, and 40 of the 64 fly only by day. By chance alone, the first one
    // would take some fifteen hours of play.
    if (const BlockType wanted = WantedButterfly(session.account->record); wanted != None && Random::Range(0, 2) == 0)
        butterflies[0] = wanted;
    std::vector<std::int32_t> prizes;
    for (const BlockType type : butterflies) {
        const InventoryKey butterfly(type);
        prizes.push_back(InventoryKey::InventoryKeyToInt(butterfly));
        prizes.push_back(session.account->Take({type, 1, butterfly.itemType}));
    }
    session.room->world.SetWorldRandomEventRunning(ButterflyEvent, false);
    session.room->SendToAll(TellEnd(ButterflyEvent)
                                .Add("TID", session.account->id)
                                .Add("XP", experience)
                                .Add(NetStrings::WorldRandomEventEndResult, prizes));
    GiveExperience(session, experience, Told::ByAnswer);
    CountAchievement(session, Achievement::Butterflies, int(prizes.size() / 2));
    now = {};
}

void StruckDown(Session& session, Vector2i p, BlockType type) {
    WorldEvent* now = session.room->Find<WorldEvent>();
    if (!now || now->event == Event::None) return;
    const Hunt* hunt = Find(hunts, now->event);
    if (hunt && hunt->target == type) {
        if (++now->found == int(now->places.size()) && hunt->rest != None)
            session.room->Drop({hunt->rest, 1, InventoryKey(hunt->rest).itemType}, p);
        CountDeed(session, {ExtraArgsType::HitEventItem, 1, InventoryKey(type)});
    }
    if (now->event == ButterflyEvent && ConfigData::IsBlockButterflyEventItem(type))
        CatchButterflies(session, *now, type);
}
const Happenings duringEvents{.arrived = Greet, .left = NoteCut, .broke = StruckDown};

// --- Through the rift

void AnswerRift(Session& session, const BSONObject& request) {
    constexpr double minutesBehind = 5;
    const Vector2i p = session.TileIn(request);
    const bool isOpen = session.room->world.GetBlockType(p) == RiftPortal && session.Reaches(p, 1);
    Message answer = Message("RiftReq").Add(p).Add(NetStrings::Success, isOpen);
    if (isOpen) {
        DateTime& end = session.account->record.worldTimeLimitEndTimestamp;
        end = BrindleTime::Get() + TimeSpan::FromMinutes(minutesBehind);
        session.account->isChanged = true;
        answer.Add(NetStrings::Timestamp, end.ticks);
    }
    session.Send(answer);
}

const RequestTable ENTRY{{"HSpi", AnswerBlow},    {"HitXSf", AnswerBlow},  {"HitVHrt", AnswerBlow},
                         {"HitCnYL", AnswerBlow}, {"HitEEgg", AnswerBlow}, {"HitBP", AnswerBlow},
                         {"RiftReq", AnswerRift}};
}  // namespace

Event ForcedEvent() { return forced; }

bool IsPutUpByEvent(const Room& room, Vector2i p) {
    const WorldEvent* now = room.Find<WorldEvent>();
    return now && std::ranges::count(now->places, p) > 0;
}

void PayForVideo(Session& session, Event event) {
    const Hunt* hunt = Find(hunts, event);
    if (!hunt || session.Of<PaidHunts>().events.erase(event) == 0) return;
    const InventoryKey prize(hunt->prize);
    if (session.account->Take({prize.blockType, 1, prize.itemType}) < 1) return;
    const Message item = Message("").Add("ik", InventoryKey::InventoryKeyToInt(prize)).Add("amount", 1);
    session.Send(Message("WREU").Add("AdWForEventPrize", SimpleBSON::Dump(item).value()));
}

void PrepareForEvents(World& world) {
    std::set<WorldRandomEventType> known;
    for (WorldRandomEventData& each : world.worldRandomEventData) {
        known.insert(each.eventType);
        each.currentlyRunning = false;
    }
    const auto remember = [&](Event event) {
        if (!known.insert(event).second) return;
        WorldRandomEventData record;
        record.eventType = event;
        world.worldRandomEventData.push_back(record);
    };
    for (const Prey& prey : preys) remember(prey.event);
    for (const Hunt& hunt : hunts) remember(hunt.event);
    remember(ButterflyEvent);
    remember(RiftEvent);
    // Removes what a killed server has left behind.
    for (const BlockType type : {PotOfGems, BreakableItemQuestSummer, RiftPortal, ButterflyDaySmall, ButterflyDayLarge,
                                 ButterflyNightSmall, ButterflyNightLarge})
        for (const Vector2i p : std::vector(world.GetMapPointsOfBlockType(type))) world.SetBlock(None, p);
}
