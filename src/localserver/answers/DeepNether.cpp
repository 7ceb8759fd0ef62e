// The deep nether: an enemy in each room, the stronger ones further down. The exit opens when all are dead, and players
// have only one life.
#include "base/Random.h"
#include "localserver/Caves.h"
#include "localserver/Course.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/RunEnemies.h"
#include "model/data/EventDates.h"
#include "model/items/SmallRecords.h"
#include "model/world/SpecialWorldData.h"

using enum BlockType;

namespace DeepNethers {
using Run = DeepNetherClientSpecialData;
constexpr int exitExperience = 500;
constexpr InventoryKey prize{ShardNether, InventoryItemType::Shard};
constexpr std::int16_t prizeAmount = 3;
constexpr Vector2i rooms{7, 3}, roomSize{24, 16}, entranceRoom{0, 2}, lastRoom{6, 0};
const CaveLook look{.walls = {NetherConcrete, NetherGreystone, NetherRedstone},
                    .backgrounds = {NetherTileBackground3, NetherTileBackground2, NetherCaveBackground},
                    .decorations = {NetherMushrooms, NetherGlowPlant, NetherWallCandle, NetherPots},
                    .platform = NetherPlatform,
                    .hot = NetherLavastone,
                    .trap = NetherSpikeTrap};

void Build(World& world, int) {
    Caves caves(world, rooms, roomSize, look);
    const Vector2i start = caves.FloorOf(entranceRoom), end = caves.FloorOf(lastRoom);
    for (int x = 0; x < 4; x++)
        for (int up = 0; up < 2; up++)
            for (const Vector2i corner : {start, end}) world.SetBlock(None, corner + Vector2i{x, up});
    world.playerStartPosition = world.playerSpawnPoint = start;
    world.SetBlock(EntrancePortal, start);
    world.SetBlock(DeepNetherExit, end);
    world.SetBlock(DemonAltar, end + Vector2i{2, 0});  // players who get here have souls for it
    LockForAll(world, {0, world.worldSizeY - 1});
}

void PutEnemies(Course& course) {
    using enum AIEnemyType;
    constexpr AIEnemyType kinds[rooms.y][3] = {{ArmoredWalkerCharge, StaffCaster, Wraith},
                                               {RobeCaster, TentacleShooter, FlameBallCharging},
                                               {FlameBallGround, FlameBallAir, FlameBallCharging}};
    const bool isBossThere = EventDates::IsEventActive(WorldRandomEventType::NetherBossWraith);
    auto& enemies = course.room.Of<RunEnemies>();
    for (Vector2i room; room.y < rooms.y; room.y++)
        for (room.x = 0; room.x < rooms.x; room.x++) {
            if (room == entranceRoom) continue;
            const Vector2i place = Caves::FloorOf(course.room.world, roomSize, room) + Vector2i{2, 0};
            enemies.Put(room == lastRoom && isBossThere ? NetherBossWraith : kinds[room.y][Random::Range(0, 3)], place);
        }
}

std::vector<std::int32_t> Figures(const Course& course) {
    const auto& enemies = course.room.Of<RunEnemies>();
    Run run;
    run.enemiesKilled = enemies.killed;
    run.totalEnemies = enemies.total;
    run.endPrize = prize;
    run.endPrizeAmount = prizeAmount;
    run.exitXPBonus = exitExperience;
    return run.GetEventData();
}
std::optional<int> Pay(Session& session, const Course&) {
    return PayForRun(session, ConsumableBloodScroll) ? std::optional(0) : std::nullopt;
}
std::optional<Message> Lost(const Course& course, const Loser& loser) { return course.News(Run::Lost, loser.account); }

const CourseKind deepNether{.world = WorldType::DeepNether,
                            .number = Run::number,
                            .build = Build,
                            .opened = PutEnemies,
                            .figures = Figures,
                            .pay = Pay,
                            .begin = RunEnemies::WakeIn,
                            .lost = Lost};

Room* Find(Session& session, const WorldItem& portal) {
    const bool canPay = session.account->record.IsItemAvailable(InventoryKey(ConsumableBloodScroll));
    return canPay && !portal ? &Course::Find(session.server, deepNether) : nullptr;
}
const RunKind way{WorldType::DeepNether, Find};
const Gifts gifts{{ConsumableBloodScroll, 2}};

// --- On the way

void CountKill(Session& session, AIEnemyType type, std::int32_t id) {
    Course* run = Course::Of(session, deepNether);
    if (!run) return;
    Room& room = run->room;
    auto& enemies = room.Of<RunEnemies>();
    if (!enemies.Count(type, id)) return;
    run->Tell(*session.account, RunEnemies::Tell(run->News(Run::Killed, session), session, type, id));
    const InventoryKey spark(ConsumableNetherSpark);
    room.Drop({spark.blockType, std::int16_t(Random::Range(2, 6)), spark.itemType}, session.MapPoint());
    if (enemies.killed < enemies.total) return;
    for (const Vector2i p : room.world.GetMapPointsOfBlockType(DeepNetherExit)) {
        if (auto* exit = As<DeepNetherExitData>(room.world.GetWorldItemData(p)))
            exit->isOpen = exit->isAnimationOn = true;
        room.TellItem(p);
    }
    room.SendToAll(run->News(Run::ExitOpened));
}
const Happenings ENTRY{.killed = CountKill};

void AnswerExit(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Course* run = Course::Of(session, deepNether);
    const auto* exit = As<DeepNetherExitData>(session.room->world.GetWorldItemData(p));
    if (!run || !exit || !run->IsOnTheWay(session)) return;
    if (!exit->isOpen || !session.Reaches(p, 1))
        return session.Send(run->News(Run::Finished, session)
                                .Add(NetStrings::Success, false)
                                .Add(NetStrings::ErrorReason, "KILL_EM_ALL"));
    const int experience = run->Reward(session, exitExperience, session.room->Of<RunEnemies>().experience);
    CollectableData stack(prize.blockType, prizeAmount, prize.itemType);
    stack.amount = std::int16_t(session.account->TakeHome(stack));  // the client adds as many as it is told
    session.Send(run->News(Run::Finished, session)
                     .Add(NetStrings::Success, true)
                     .Add("XP", experience)
                     .AddIf(stack.amount > 0, NetStrings::CollectableData, stack.GetAsBSON()));
}
const Source ENTRY{[] { return Yields{{{ConsumableBloodScroll}, {prize.blockType, ConsumableNetherSpark}}}; }};
const RequestTable ENTRY{{"DNE", AnswerExit}};
}  // namespace DeepNethers
