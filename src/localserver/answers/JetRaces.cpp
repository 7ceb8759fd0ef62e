// Jet races: a track between two walls, with a short route past plasma and mines, where the tokens are, and a longer
// safe one. The last third is harder.
#include "base/Random.h"
#include "localserver/Course.h"
#include "localserver/Gains.h"
#include "localserver/Modules.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Wheels.h"
#include "model/config/NpcTypes.h"
#include "model/config/rules/Minigames.h"
#include "model/data/EventDates.h"
#include "model/items/Doors.h"
#include "model/items/NPCs.h"
#include "model/items/Portals.h"
#include "model/player/JetRaceFee.h"
#include "model/world/SpecialWorldData.h"

using enum BlockType;

namespace JetRaces {
// ----------------------------------------------------------------------------------------------------------- the track

using Run = JetRaceClientSpecialData;
constexpr int hallColumns = Run::startX, moduleColumns = 30, moduleCount = 18, hallFloor = 4;
constexpr int finishColumn = hallColumns + (moduleCount - 1) * moduleColumns + 19;

const std::vector<TileLetter> letters{{'#', JetRaceBasicBlock1},   {'p', JetRacePlasmaBlock}, {'m', JetRaceMine},
                                      {'o', JetRacePinballBumper}, {'g', JetRaceAwardGate3},  {'F', JetRaceFinishline}};

const std::vector<Module> easyOnes{{"..............................",  //
                                    "..............................",  //
                                    "..........##########..........",  //
                                    ".........############.........",  //
                                    ".........############.........",  //
                                    "....g....############....g....",  //
                                    ".........############.........",  //
                                    ".........############.........",  //
                                    "..........##########..........",  //
                                    "..............................",  //
                                    "..............................",  //
                                    ".............................."},
                                   {".........##...................",  //
                                    ".........##...................",  //
                                    ".........##...................",  //
                                    ".........##.......##..........",  //
                                    ".........##.......##..........",  //
                                    ".........##.......##..........",  //
                                    ".....g............##..........",  //
                                    "..................##.....g....",  //
                                    ".............p....##..........",  //
                                    ".............p....##..........",  //
                                    ".............p....##..........",  //
                                    "..................##.........."},
                                   {"..............................",  //
                                    "..............................",  //
                                    "..............................",  //
                                    "..............................",  //
                                    "......##################......",  //
                                    "......pppppppppppppppppp......",  //
                                    "..............................",  //
                                    "........g............g........",  //
                                    "..............................",  //
                                    "......pppppppppppppppppp......",  //
                                    "......##################......",  //
                                    "......##################......"},
                                   {"..............................",  //
                                    "....m...............m.........",  //
                                    ".............m................",  //
                                    "..............................",  //
                                    ".......m..........g.......m...",  //
                                    "..............................",  //
                                    "...........g..................",  //
                                    "...m..............m...........",  //
                                    "..............................",  //
                                    "..........m.............m.....",  //
                                    "..............................",  //
                                    ".............................."},
                                   {".....##........##.............",  //
                                    ".....##........##.............",  //
                                    ".....##........##.............",  //
                                    ".....##........##.............",  //
                                    ".....##........##.............",  //
                                    ".....##...g....##....g........",  //
                                    "...............##.............",  //
                                    "..........................##..",  //
                                    "..........##..............##..",  //
                                    "..........##..............##..",  //
                                    "..........##..............##..",  //
                                    "..........##..............##.."},
                                   {"..............................",  //
                                    "......o................o......",  //
                                    "..............................",  //
                                    "...............o..............",  //
                                    ".......g...............g......",  //
                                    "...........########...........",  //
                                    "...........########...........",  //
                                    "..............................",  //
                                    "...............o..............",  //
                                    "..............................",  //
                                    "......o................o......",  //
                                    ".............................."}};

const std::vector<Module> hardOnes{{"..............................",  //
                                    "..............................",  //
                                    "..............................",  //
                                    ".........p##########p.........",  //
                                    ".........############.........",  //
                                    ".........pppppppppppp.........",  //
                                    "..............................",  //
                                    ".......g......m.......g.......",  //
                                    "..............................",  //
                                    ".........pppppppppppp.........",  //
                                    ".........############.........",  //
                                    ".........############........."},
                                   {"..p...........p...............",  //
                                    "..p...........p...............",  //
                                    "..p...........p........p......",  //
                                    "..p...........p........p......",  //
                                    "..p....g...............p......",  //
                                    ".......................p......",  //
                                    "...................g...p......",  //
                                    "..........p...................",  //
                                    "..........p...................",  //
                                    "..........p........p..........",  //
                                    "..........p........p..........",  //
                                    "..........p........p.........."},
                                   {"####......................####",  //
                                    "###........................###",  //
                                    "......m.............m.........",  //
                                    "..............................",  //
                                    ".......g......m......g........",  //
                                    "..............................",  //
                                    "....m.....m.......m.....m.....",  //
                                    "..............................",  //
                                    "..............................",  //
                                    ".......m......m......m........",  //
                                    "###........................###",  //
                                    "####......................####"},
                                   {".......##............##.......",  //
                                    ".......##............##.......",  //
                                    ".......##......g.....##.......",  //
                                    ".......pp............pp.......",  //
                                    "..............................",  //
                                    "..............................",  //
                                    "..............................",  //
                                    "..............................",  //
                                    ".......pp......m.....pp.......",  //
                                    ".......##......g.....##.......",  //
                                    ".......##............##.......",  //
                                    ".......##............##......."},
                                   {"..............................",  //
                                    "..........m..........m........",  //
                                    "..............................",  //
                                    "....########..########........",  //
                                    "....p......p..p......p........",  //
                                    "..............................",  //
                                    ".......g.........g............",  //
                                    "..............................",  //
                                    "....p......p..p......p........",  //
                                    "....########..########........",  //
                                    "....########..########........",  //
                                    "....########..########........"}};

const Module finish{
    ".........##........F..........",  //
    ".........##........F..........",  //
    "...................F..........",  //
    "...................F..........",  //
    "...................F..........",  //
    "....g..........g...F..........",  //
    "...................F..........",  //
    "...................F..........",  //
    "...................F..........",  //
    "...................F..........",  //
    ".........##........F..........",  //
    ".........##........F..........",
};

void SwitchOn(World& world, Vector2i p) {
    if (const WorldItem item = world.GetWorldItemData(p)) item->isAnimationOn = true;
}

// The first rare gate holds a card, one in ten a golden one. The next four are those of the season, if there is one.
BlockType RareGate(int number) {
    constexpr std::pair<WorldRandomEventType, BlockType> seasons[] = {
        {WorldRandomEventType::EasterEggHunt, JetRaceAwardGateEaster},
        {WorldRandomEventType::HalloweenSpirits, JetRaceAwardGateHalloween},
        {WorldRandomEventType::XmasSnowflakes, JetRaceAwardGateXmas}};
    if (number == 0) return Random::Range(0, 10) == 0 ? JetRaceAwardGateCard160Gold : JetRaceAwardGateCard160;
    for (const auto& [event, gate] : seasons)
        if (number <= 4 && EventDates::IsEventActive(event)) return gate;
    return JetRaceAwardGate3;
}

void BuildHall(World& world) {
    for (int x = 0; x < hallColumns; x++)
        for (int y = 1; y <= hallFloor; y++) world.SetBlock(JetRaceBasicBlock2, {x, y});
    for (int y = 1; y < world.worldSizeY - 1; y++) world.SetBlock(JetRaceBasicBlock2, {0, y});
    for (int y = hallFloor + 1; y < world.worldSizeY - 1; y++)
        world.SetBlock(JetRaceForcefieldStart, {hallColumns - 1, y});
    for (int i = 0; i < 9; i++) {
        const Vector2i p{12 + i % 3, hallFloor + 3 - i / 3};
        world.SetBlock(BlockType(int(JetRaceStartBackground1) + i), p, LayerType::Background);
    }
    AllowMounts(world, {2, hallFloor + 1});
}

enum Variant { Race, Practice };  // practice brings no prizes

void Build(World& world, int variant) {
    const bool hasGates = variant == Race;
    FillBackground(world, [&](Vector2i p) {
        constexpr BlockType tiles[] = {JetRaceBackgroundTiles1, JetRaceBackgroundTiles2, JetRaceBackgroundTiles3};
        return p.y % 6 == 3 && p.x % 10 < 3 ? JetRaceBackgroundPlate : tiles[std::size_t(p.x / moduleColumns) % 3];
    });
    for (int x = 0; x < world.worldSizeX; x++)
        for (const int y : {0, world.worldSizeY - 1}) world.SetBlock(JetRaceBasicBlock1, {x, y});
    for (int y = 1; y < world.worldSizeY; y++) world.SetBlock(JetRaceBasicBlock1, {world.worldSizeX - 1, y});
    BuildHall(world);
    std::vector<Vector2i> places;
    for (int i = 0, last = -1; i < moduleCount; i++) {
        const std::vector<Module>& pool = i * 3 >= moduleCount * 2 ? hardOnes : easyOnes;
        int next = Random::Range(0, int(pool.size()));
        if (next == last) next = (next + 1) % int(pool.size());
        last = next;
        const bool isLast = i == moduleCount - 1;
        const ModulePlace place{
            {hallColumns + i * moduleColumns, 1}, !isLast && Random::Range(0, 2) == 0, Random::Range(0, 2) == 0};
        PutModule(world, isLast ? finish : pool[std::size_t(next)], place, letters, [&](Vector2i p, char letter) {
            if (letter == 'g') places.push_back(p);
        });
    }
    for (std::size_t i = 0; i < places.size(); i++) {
        const int rare = i % 7 == 3 ? int(i / 7) : -1;
        if (rare >= 0 || !hasGates) world.SetBlock(None, places[i]);
        if (rare >= 0 && hasGates) world.SetBlock(RareGate(rare), places[i]);
        SwitchOn(world, places[i]);
    }
    LockForAll(world, {0, 0});
}

// ----------------------------------------------------------------------------------------------------- the way into it

bool IsAtCounter(const Session& session) {
    bool found = false;
    if (session.isInside && session.room->world.worldType == WorldType::Hangar)
        session.room->world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            const auto* clerk = As<IInfoNPC>(item);
            found |= clerk && clerk->infoType == int(InfoType::JetRace) && session.Reaches(p, 2);
        });
    return found;
}

std::optional<int> Pay(Session& session, const Course& course) {
    if (course.variant == Practice) return 0;
    PlayerData& player = session.account->record;
    if (!CanPayNextJetRace(player)) return std::nullopt;
    const int price = FeeOfNextJetRace(player);
    if (price == 0) return 0;
    player.UseGemsIfPossible(price);
    session.account->isChanged = true;
    session.Send(Message("RG").Add(NetStrings::Amount, price));
    KeepPrice(session, {.gems = price});
    return price;
}

std::vector<std::int32_t> Figures(const Course& course) {
    Run run;
    run.practiceMode = course.variant == Practice;
    run.finishLineX = finishColumn;
    run.coinBlockType = JetRaceCrestSilver;
    run.exitRewardType = JetRaceCrestGold;
    return run.GetEventData();
}

void OpenForcefield(Course& course) {
    for (const Vector2i p : course.room.world.GetMapPointsOfBlockType(JetRaceForcefieldStart)) {
        if (auto* field = As<IDisappearingBlock>(course.room.world.GetWorldItemData(p))) field->isOpen = true;
        course.room.TellItem(p);
    }
}

// A race that the server's end interrupts doesn't count as one of the day's.
void CountStart(Session& player) {
    Deposit price = Deposits::Kept(player.server, player.account->id, Deposits::forRun);
    price.races = 1;
    KeepPrice(player, price);
    player.account->record.StartNewJetRace();
    player.account->isChanged = true;
    CountDeed(player, {ExtraArgsType::JoinJetRace});
}

std::optional<Message> Lost(const Course& course, const Loser& loser) {
    return course.News(Run::Lost, loser.account)
        .Add(NetStrings::Timestamp, course.TicksSinceStart())
        .Add("Mp1X", loser.place.x);
}

const CourseKind races{.world = WorldType::JetRace,
                       .number = Run::number,
                       .build = Build,
                       .figures = Figures,
                       .pay = Pay,
                       .begin = OpenForcefield,
                       .started = CountStart,
                       .lost = Lost,
                       .pace = {4000, 200, 450},
                       .way = {0, finishColumn}};

Room* FindRace(Session& session, const WorldItem& portal) {
    session.account->LookAtTheDate();
    const PlayerData& player = session.account->record;
    const auto* group = As<GroupPortalData>(portal);
    if (player.playerCostumeType != PlayerCostumeType::None) return nullptr;
    if (group && group->isActivated) return &Course::Find(session.server, races, Practice);
    const bool mayRace = IsAtCounter(session) && CanPayNextJetRace(player);
    return mayRace ? &Course::Find(session.server, races, Race) : nullptr;
}
const RunKind way{WorldType::JetRace, FindRace};

// -------------------------------------------------------------------------------------------- on the way and behind it

struct GatesTaken {  // by one racer
    std::set<std::pair<int, int>> places;
};

struct Winner {  // of a race
    bool isKnown = false;
};

Course* RaceOf(const Session& session) {
    Course* course = Course::Of(session, races);
    return course && course->phase == Course::Phase::Running && course->IsOnTheWay(session) ? course : nullptr;
}

void AnswerGate(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Course* race = RaceOf(session);
    const BlockType gate = session.room->world.GetBlockType(p);
    if (!race || !ConfigData::IsBlockJetRaceAwardGate(gate) || !session.Reaches(p, 2)) return;
    auto& taken = InRun<GatesTaken>(session).places;
    if (taken.contains({p.x, p.y})) return;
    const InventoryKey token(ConfigData::GetJetRaceRewardBlockTypeByAwardGateBlockType(gate));
    const int amount = session.account->Take(
        {token.blockType, std::int16_t(ConfigData::GetCoinsByAwardGateBlockType(gate)), token.itemType});
    if (amount == 0) return;  // the gate keeps them until there is room
    taken.insert({p.x, p.y});
    race->Tell(*session.account, race->News(Run::TookTokens, session)
                                     .Add(NetStrings::Amount, amount)
                                     .Add(NetStrings::BlockType, token.blockType));
    GiveExperience(session, ConfigData::GetXPByAwardGateBlockType(gate));
}

const Source ENTRY{[] {
    Yield way;
    for (int gate = 0; gate < blockTypeCount; gate++)
        if (ConfigData::IsBlockJetRaceAwardGate(BlockType(gate)))
            way.things.push_back(ConfigData::GetJetRaceRewardBlockTypeByAwardGateBlockType(BlockType(gate)));
    return Yields{way};
}};

void AnswerFinish(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Course* race = RaceOf(session);
    if (!race) return;
    if (p.x <= finishColumn || !session.Reaches(p, 2))
        return session.Send(race->News(Run::Finished, session).Add(NetStrings::Success, false));
    const bool isAlone = session.room->players.size() < 2,
               isFirst = !std::exchange(session.room->Of<Winner>().isKnown, true);
    race->End(session);
    Message news = race->News(Run::Finished, session);
    news.Add(NetStrings::Success, true).Add(NetStrings::Timestamp, race->TicksSinceStart());
    if (race->variant == Race) {
        const CollectableData crest(JetRaceCrestGold, 1, InventoryItemType::Consumable);
        if (session.account->TakeHome(crest) > 0) news.Add(NetStrings::CollectableData, crest.GetAsBSON());
        CountAchievement(session, Achievement::JetRaceFinish);
    }
    race->Tell(*session.account, news);
    CountDeed(session, {ExtraArgsType::FinishJetRace});
    if (isFirst && !isAlone) CountDeed(session, {ExtraArgsType::WinJetRace});
}

void AnswerChest(Session& session, const BSONObject& request) {
    SpinWheel(session, request, RollRoulettePrize::PrizePoolType::JetRace, JetRaceCrestGold);
}

const RequestTable ENTRY{{"JRA", AnswerGate}, {"JRF", AnswerFinish}, {"SJetRaceR", AnswerChest}};
}  // namespace JetRaces
