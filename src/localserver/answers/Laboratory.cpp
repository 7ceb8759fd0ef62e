// The laboratory: each room has another kind of machine, and its portal opens when the last of them is destroyed. A
// boss guards the room with the boxes.
#include "base/Random.h"
#include "localserver/Course.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Modules.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/RunEnemies.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/data/EventDates.h"
#include "model/data/Prizes.h"
#include "model/items/Containers.h"
#include "model/items/Portals.h"
#include "model/world/SpecialWorldData.h"

using enum BlockType;

namespace Laboratories {
using Run = SecretBaseLaboratoryClientSpecialData;
constexpr int exitExperience = 1000;
constexpr Vector2i roomSize{28, 20};

// Thirteen rooms, four in a storey; then the boss's hall, in the middle beneath the roof, and the boxes.
constexpr int bossRoom = 13, lastRoom = 14;
struct Hall {
    Vector2i corner;
    int width = roomSize.x;
};
Hall HallOf(int room) {
    const int top = 3 * roomSize.y;
    if (room == bossRoom) return {{roomSize.x, top}, 2 * roomSize.x};
    if (room == lastRoom) return {{3 * roomSize.x, top}};
    return {{room % 4 * roomSize.x, room / 4 * roomSize.y}};
}
// Two tiles wide and high, like the boss. Returns the lower left one.
Vector2i BossDoors() {
    const Hall hall = HallOf(bossRoom);
    return hall.corner + Vector2i{hall.width / 2 - 1, 1};
}
std::string NameOf(int room) { return "Room" + std::to_string(room + 1); }

// What is between the portals, which stand on the floor. Each platform is two tiles above the one below.
const std::vector<Module> insides{{"....==......==....",  //
                                   "..................",  //
                                   ".......====.......",  //
                                   "..................",  //
                                   "...===......===...",  //
                                   "..................",  //
                                   "......======......",  //
                                   "..................",  //
                                   "..##..........##..",  //
                                   "..##..........##.."},
                                  {".....========.....",  //
                                   "..................",  //
                                   "..===........===..",  //
                                   "..................",  //
                                   "......##==##......",  //
                                   "......##..##......",  //
                                   "..===........===..",  //
                                   "..................",  //
                                   "..===.^^^^^^.===..",  //
                                   "......######......"},
                                  {"........==........",  //
                                   "..................",  //
                                   "...====....====...",  //
                                   "..................",  //
                                   "........==........",  //
                                   "..................",  //
                                   "....==......==....",  //
                                   "..................",  //
                                   ".......====.......",  //
                                   "...^..........^..."}};
const std::vector<TileLetter> letters{{'#', LabBlockBlue1}, {'=', LabPlatform}, {'^', LabPoisonTrap}};

template <class Item>
Item* Put(World& world, BlockType block, Vector2i p) {
    world.SetBlock(block, p);
    return As<Item>(world.GetWorldItemData(p));
}

void BuildRoom(World& world, int room) {
    const Hall hall = HallOf(room);
    for (int x = 0; x < hall.width; x++)
        for (int y = 0; y < roomSize.y; y++) {
            const bool isWall = x == 0 || y == 0 || x == hall.width - 1 || y == roomSize.y - 1;
            if (isWall) world.SetBlock(LabBlockGrey2, hall.corner + Vector2i{x, y});
        }
    if (room < bossRoom)
        PutModule(world, insides[std::size_t(Random::Range(0, int(insides.size())))],
                  {hall.corner + Vector2i{5, 1}, Random::Range(0, 2) == 0}, letters);
    if (auto* way = Put<IPortal>(world, LabEnterPortal, hall.corner + Vector2i{2, 1})) way->entryPointID = NameOf(room);
    if (room == lastRoom) return;
    if (auto* way = Put<IPortal>(world, LabExitPortal, hall.corner + Vector2i{hall.width - 3, 1}))
        way->targetEntryPointID = NameOf(room + 1);
}

void PutBox(World& world, Vector2i p, BlockType gift, int amount) {
    auto* box = Put<IGiftBox>(world, LabGiftBox, p);
    if (!box) return;
    box->AddItemToGiftBox(InventoryKey(gift), std::int16_t(amount * mostRunners), nullptr);
    box->SetTakeAmount(std::int16_t(amount));
}

constexpr BlockType costumes[] = {MaskTopHeadHeroBlack, MaskTopHeadHeroBlue, MaskTopHeadHeroGreen, MaskTopHeadHeroRed,
                                  MaskEyesHeroBlack,    MaskEyesHeroBlue,    MaskEyesHeroGreen,    MaskEyesHeroRed};

void Build(World& world, int) {
    FillBackground(world, [](Vector2i p) {
        constexpr BlockType walls[] = {LabBackground1, LabBackground2, LabBackground3, LabBossBackground1};
        return walls[p.y / roomSize.y];
    });
    for (int room = 0; room <= lastRoom; room++) BuildRoom(world, room);
    const Hall last = HallOf(lastRoom);
    for (int i = 0; i < 4; i++)
        world.SetBlock(BlockType(int(LabHangarDoor1) + i), BossDoors() + Vector2i{i % 2, 1 - i / 2});
    PutBox(world, last.corner + Vector2i{9, 1}, LabComputer1, 2);
    PutBox(world, last.corner + Vector2i{14, 1}, costumes[Random::Range(0, int(std::size(costumes)))], 1);
    PutBox(world, last.corner + Vector2i{19, 1}, ConsumableBlueParticle, 5);
    world.playerStartPosition = world.playerSpawnPoint = Vector2i{2, 1};
    world.SetBlock(DeathCounter, {4, 1});
    LockForAll(world, {0, 0});
}

// --- The machines

void PutEnemies(Course& course) {
    using enum AIEnemyType;
    constexpr AIEnemyType kinds[] = {WheeledBuzzSaw, PropellerBomber, DrillCharger, ShotgunPatrol, SelfDestructCannon};
    auto& enemies = course.room.Of<RunEnemies>();
    const auto isFree = [&](Vector2i p) { return course.room.world.GetBlockType(p) == BlockType::None; };
    for (int room = 0; room < bossRoom; room++)
        for (int i = 0; i <= room / 6; i++) {
            const AIEnemyType kind = kinds[std::size_t(room) % std::size(kinds)];
            const int up = kind == PropellerBomber ? 12 : 1;  // just above the highest platform
            Vector2i p = HallOf(room).corner + Vector2i{13 + 5 * i, up};
            while (!isFree(p)) p.x++;
            enemies.Put(kind, p, room);
        }
    enemies.total++;  // the boss, who comes with the first visitor
}

std::vector<std::int32_t> Figures(const Course& course) {
    const Hall last = HallOf(lastRoom);
    Run run;
    run.totalEnemies = course.room.Of<RunEnemies>().total;
    run.finalModuleData = {last.corner, {last.width, roomSize.y}};
    run.exitXPBonus = exitExperience;
    return run.GetEventData();
}
std::optional<int> Pay(Session& session, const Course&) {
    const bool canPay = PayForRun(session, ConsumableBlueParticle, ConfigData::secretBaseLaboratoryEntryPrice);
    return canPay ? std::optional(0) : std::nullopt;
}
std::optional<Message> Lost(const Course& course, const Loser& loser) {
    return course.News(Run::Lost, loser.account).Add(NetStrings::Timestamp, course.TicksSinceStart());
}

const CourseKind laboratory{.world = WorldType::SecretBaseLaboratory,
                            .number = Run::number,
                            .build = Build,
                            .opened = PutEnemies,
                            .figures = Figures,
                            .pay = Pay,
                            .begin = RunEnemies::WakeIn,
                            .lost = Lost,
                            .livesOnce = false,
                            .hasTreasury = true};

Room* Find(Session& session, const WorldItem& portal) {
    const auto* group = As<GroupPortalData>(portal);
    const bool isOpen = group && group->blockType == BluePortal && group->isActivated;
    const int particles = session.account->record.GetCount(InventoryKey(ConsumableBlueParticle));
    const bool mayEnter = isOpen && EventDates::IsEventActive(WorldRandomEventType::SuperHero) &&
                          particles >= ConfigData::secretBaseLaboratoryEntryPrice;
    return mayEnter ? &Course::Find(session.server, laboratory) : nullptr;
}
const RunKind way{WorldType::SecretBaseLaboratory, Find};

// --- On the way

void OpenWayOut(Course& course, int room) {
    const Hall hall = HallOf(room);
    const Vector2i p = hall.corner + Vector2i{hall.width - 3, 1};
    auto* portal = As<LabExitPortalData>(course.room.world.GetWorldItemData(p));
    if (!portal) return;
    portal->isActivated = true;
    course.room.Tell(Message("ALEP").Add(p));
    if (room != bossRoom) course.room.SendToAll(course.News(Run::RoomOpened));
}

struct Boss {
    bool hasCome = false;
    std::optional<std::int64_t> fellAfter{};  // ticks
};

Message TellVictory(const Course& course) {
    return course.News(Run::Finished).Add(NetStrings::Timestamp, course.room.Of<Boss>().fellAfter.value());
}
void Reward(Course& course, Session& player) {
    constexpr std::int64_t fast = 6 * 60 * TimeSpan::ticksPerSecond;
    course.Reward(player, exitExperience);
    if (course.room.Of<Boss>().fellAfter <= fast) CountAchievement(player, Achievement::LabSpeedRun);
    if (course.HadPlayers() == 1) CountAchievement(player, Achievement::LabSoloRun);
}
// Beaten players have lost. Players whose connection was broken when the boss fell win once they are back.
void LookForWinners(Room& room, double) {
    Course* course = room.Find<Course>();
    if (!course || course->kind != &laboratory || !room.Of<Boss>().fellAfter) return;
    for (Session* player : course->OnTheWay()) {
        course->TellOnly(*player, TellVictory(*course));
        Reward(*course, *player);
    }
}

const Source ENTRY{[] {
    Yield way{{ConsumableBlueParticle, BluePortal}, Types(costumes)};
    way.things.insert(way.things.end(), {LabBolt, LabComputer1});
    return Yields{way};
}};

void CountKill(Session& session, AIEnemyType type, std::int32_t id) {
    Course* run = Course::Of(session, laboratory);
    if (!run) return;
    auto& enemies = run->room.Of<RunEnemies>();
    const std::optional<int> room = enemies.Count(type, id);
    if (!room) return;
    const int experience = AIEnemyConfigData::GetStatistics(type).xpGain;
    run->Tell(*session.account, RunEnemies::Tell(run->News(Run::Killed, session), session, type, id));
    for (Session* player : run->OnTheWay())
        GiveExperience(*player, Prizes::WithClanBonus(player->account->record, experience));
    run->room.Drop({LabBolt, 1, InventoryKey(LabBolt).itemType}, session.MapPoint());
    if (enemies.LeftOf(*room) > 0) return;
    OpenWayOut(*run, *room);
    if (*room != bossRoom) return;
    run->room.Of<Boss>().fellAfter = run->TicksSinceStart();
    LookForWinners(run->room, 0);
}
const Happenings ENTRY{.killed = CountKill};

// The boss waits for the first visitor.
void LookForVisitors(Room& room, double) {
    const Course* course = room.Find<Course>();
    if (!course || course->kind != &laboratory || room.Of<Boss>().hasCome) return;
    const Hall hall = HallOf(bossRoom);
    const auto isThere = [&](const Session* player) {
        const Vector2i way = player->MapPoint() - hall.corner;
        return way.x >= 0 && way.x < hall.width && way.y >= 0;
    };
    if (std::ranges::none_of(course->OnTheWay(), isThere)) return;
    room.Of<Boss>().hasCome = true;
    auto& enemies = room.Of<RunEnemies>();
    enemies.total--;  // the boss was counted before
    enemies.Put(AIEnemyType::LaboratoryBoss, BossDoors(), bossRoom);
    room.SendToAll(
        course->News(Run::BossCame)
            .Add(NetStrings::HealthBarValue, AIEnemyConfigData::GetMaxHitPoints(AIEnemyType::LaboratoryBoss)));
}
const RoomClock ENTRY{LookForVisitors};
const RoomClock ENTRY{LookForWinners};
}  // namespace Laboratories
