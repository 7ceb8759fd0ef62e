// The nether: players who find all its keys can leave by the exit next to the entrance, and keep the gems.
#include "base/Random.h"
#include "localserver/Caves.h"
#include "localserver/Course.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Loot.h"
#include "localserver/answers/RunEnemies.h"
#include "localserver/answers/Vendors.h"
#include "model/config/rules/Clans.h"
#include "model/items/Containers.h"
#include "model/items/Portals.h"
#include "model/items/SmallRecords.h"
#include "model/player/PerkData.h"
#include "model/world/SpecialWorldData.h"

using enum BlockType;

namespace NetherWorlds {
using Run = NetherWorldClientSpecialData;
constexpr int keyCount = 5, treasureCount = 12, boxCount = 10, exitGems = 150, exitExperience = 250;
constexpr Vector2i rooms{8, 4}, roomSize{16, 16}, entranceRoom{4, 1};
const CaveLook look{
    .walls = {NetherRedstone, NetherGreystone, NetherRedstone, NetherConcrete},
    .backgrounds = {NetherCaveBackground, NetherTileBackground1, NetherCaveBackground, NetherTileBackground2},
    .decorations = {NetherMushrooms, NetherGrass, NetherGlowPlant, NetherFirefly, NetherPots},
    .platform = NetherPlatform,
    .hot = NetherLavastone,
    .trap = NetherSpikeTrap};

void PutBox(World& world, Vector2i p) {
    world.SetBlock(NetherGiftBox, p);
    auto* box = As<IGiftBox>(world.GetWorldItemData(p));
    if (!box) return;
    const int crystals = Random::Range(1, 4);
    box->AddItemToGiftBox(InventoryKey(NetherCrystal), crystals * mostRunners, nullptr);
    box->SetTakeAmount(crystals);
}

void Build(World& world, int) {
    Caves caves(world, rooms, roomSize, look);
    const Vector2i start = caves.FloorOf(entranceRoom);
    for (int x = 0; x < 5; x++)
        for (int up = 0; up < 2; up++) world.SetBlock(None, start + Vector2i{x, up});
    world.playerStartPosition = world.playerSpawnPoint = start;
    world.SetBlock(EntrancePortal, start);
    world.SetBlock(NetherExit, start + Vector2i{3, 0});
    world.SetBlock(NetherDeathCounter, start + Vector2i{1, 0});
    PutUpVendor(world, start + Vector2i{4, 0}, VendorNPCVisualLookType::NetherWorldVendor);

    std::vector<Vector2i> taken{start};
    for (int i = 0; i < keyCount; i++) {
        taken.push_back(caves.TakeFarthestFrom(taken));
        world.AddCollectable(CollectableData(NetherKey, 1, InventoryItemType::Consumable), taken.back());
    }
    for (int i = 0; i < treasureCount && caves.HasPlaces(); i++) world.SetBlock(NetherTreasure, caves.TakeAny());
    for (int i = 0; i < boxCount && caves.HasPlaces(); i++) PutBox(world, caves.TakeAny());
    LockForAll(world, {0, world.worldSizeY - 1});
}

struct Progress {  // of all players together
    int keys = 0, gems = 0;
};

// In every second room, stronger ones further down.
void PutEnemies(Course& course) {
    using enum AIEnemyType;
    constexpr AIEnemyType kinds[rooms.y][2] = {{ArmoredWalkerCharge, RobeCaster},
                                               {FlameBallCharging, TentacleShooter},
                                               {FlameBallGround, FlameBallCharging},
                                               {FlameBallGround, FlameBallAir}};
    auto& enemies = course.room.Of<RunEnemies>();
    for (Vector2i room; room.y < rooms.y; room.y++)
        for (room.x = room.y % 2; room.x < rooms.x; room.x += 2)
            if (room != entranceRoom)
                enemies.Put(kinds[room.y][Random::Range(0, 2)],
                            Caves::FloorOf(course.room.world, roomSize, room) + Vector2i{2, 0});
}

std::vector<std::int32_t> Figures(const Course& course) {
    const Progress& progress = course.room.Of<Progress>();
    const auto& enemies = course.room.Of<RunEnemies>();
    Run run;
    run.gemsCollected = progress.gems;
    run.xpCollected = enemies.experience;
    run.keysCollected = progress.keys;
    run.totalKeys = keyCount;
    run.enemiesKilled = enemies.killed;
    run.totalEnemies = enemies.total;
    run.totalGiftBoxes = boxCount;
    run.exitGemBonus = exitGems;
    run.exitXPBonus = exitExperience;
    return run.GetEventData();
}

std::optional<int> Pay(Session& session, const Course&) {
    return PayForRun(session, ConsumableRedScroll) ? std::optional(0) : std::nullopt;
}

// The perk saves some of the gems.
std::optional<Message> Lost(const Course& course, const Loser& loser) {
    PlayerData& record = loser.account.record;
    const int gems = course.room.Of<Progress>().gems;
    const int kept = record.GetIsPerkActive(PerksType::GemResque) ? int(float(gems) * PerkData::gemResque + 0.5f) : 0;
    record.AddGems(kept);
    loser.account.isChanged = true;
    return course.News(Run::Lost, loser.account).Add(NetStrings::GemAmountTotal, kept);
}
void TellFall(Course& course, const Session& player) { course.Tell(*player.account, course.News(Run::Died, player)); }

const CourseKind nether{.world = WorldType::NetherWorld,
                        .number = Run::number,
                        .build = Build,
                        .opened = PutEnemies,
                        .figures = Figures,
                        .pay = Pay,
                        .begin = RunEnemies::WakeIn,
                        .lost = Lost,
                        .fell = TellFall,
                        .livesOnce = false};

// Players get here by a scroll from anywhere, or through an open portal. Either way each of them uses up a scroll.
Room* Find(Session& session, const WorldItem& portal) {
    const auto* group = As<GroupPortalData>(portal);
    const bool isShut = group && !group->isActivated;
    const bool canPay = session.account->record.IsItemAvailable(InventoryKey(ConsumableRedScroll));
    return canPay && !isShut ? &Course::Find(session.server, nether) : nullptr;
}
const RunKind way{WorldType::NetherWorld, Find};

// --------------------------------------------------------------------------------------------------------- on the way

Course* RunOf(const Session& session) {
    Course* course = Course::Of(session, nether);
    return course && course->IsOnTheWay(session) ? course : nullptr;
}

// Even players who have lost, and only walk about, can find keys for the others.
void TakeKey(Session& session, const CollectableData& stack) {
    const Course* run = stack.blockType == NetherKey ? Course::Of(session, nether) : nullptr;
    if (!run) return;
    const int found = ++session.room->Of<Progress>().keys;
    session.room->SendToAll(run->News(Run::FoundKey, session)
                                .Add(InventoryKey(NetherKey))
                                .Add(NetStrings::Amount, found)
                                .Add(NetStrings::Count, keyCount));
    for (const Vector2i p : session.room->world.GetMapPointsOfBlockType(NetherExit)) {
        auto* exit = As<NetherExitData>(session.room->world.GetWorldItemData(p));
        if (!exit) continue;
        exit->collectedKeysCount = found;
        exit->isAnimationOn = true;
        exit->isOpen = found >= keyCount;
        session.room->TellItem(p);
    }
    if (found == keyCount) session.room->SendToAll(run->News(Run::ExitOpened));
}

constexpr std::pair<BlockType, int> rarities[] = {
    {ConsumableNetherPresent, 12}, {WeaponScytheSpirit, 250}, {WeaponHammerSpirit, 250}};

const Source ENTRY{[] {
    Yield way{{ConsumableRedScroll}, Types(rarities, [](const auto& each) { return each.first; })};
    way.things.insert(way.things.end(), {NetherCrystal, NetherKey});
    return Yields{way};
}};

void OpenTreasure(Session& session, Vector2i p, BlockType type) {
    const Course* run = type == NetherTreasure ? Course::Of(session, nether) : nullptr;
    if (!run) return;
    const int gems = Random::Range(15, 46);
    for (const auto& [thing, oneIn] : rarities)
        if (Random::Range(0, oneIn) == 0) session.room->Drop({thing, 1, InventoryKey(thing).itemType}, p);
    Progress& progress = session.room->Of<Progress>();
    progress.gems += gems;
    session.room->SendToAll(run->News(Run::FoundTreasure, session)
                                .Add(NetStrings::BlockType, NetherTreasure)
                                .Add(p)
                                .Add(NetStrings::GemAmount, gems)
                                .Add(NetStrings::GemAmountTotal, progress.gems));
}

struct Conduct {  // of a player in this world
    bool hasFought = false, isHurt = false;
};

void CountKill(Session& session, AIEnemyType type, std::int32_t id) {
    Course* run = Course::Of(session, nether);
    auto* enemies = run ? &session.room->Of<RunEnemies>() : nullptr;
    if (!enemies || !enemies->Count(type, id)) return;
    InRun<Conduct>(session).hasFought = true;
    Progress& progress = session.room->Of<Progress>();
    const int gems = GemsOf(session, type, session.MapPoint());
    progress.gems += gems;
    run->Tell(*session.account, RunEnemies::Tell(run->News(Run::Killed, session), session, type, id)
                                    .Add(NetStrings::GemAmount, gems)
                                    .Add(NetStrings::GemAmountTotal, progress.gems)
                                    .Add(NetStrings::ExperienceTotal, enemies->experience));
}
const Happenings ENTRY{.took = TakeKey, .broke = OpenTreasure, .killed = CountKill};

void LookForWounds(Room& room, double) {  // there is no regeneration here, but potions heal
    const Course* course = room.Find<Course>();
    if (!course || course->kind != &nether) return;
    for (Session* player : course->OnTheWay())
        InRun<Conduct>(*player).isHurt |= player->account->record.health < player->account->record.GetMaxHitPoints();
}
const RoomClock ENTRY{LookForWounds};

void AnswerExit(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Course* run = RunOf(session);
    const auto* exit = As<NetherExitData>(session.room->world.GetWorldItemData(p));
    if (!run || !exit) return;
    if (!exit->isOpen || !session.Reaches(p, reachOfExit))
        return session.Send(run->News(Run::Finished, session)
                                .Add(NetStrings::Success, false)
                                .Add(NetStrings::ErrorReason, exit->isOpen ? "CANT_USE_HERE" : "FIND_ALL_KEYS"));
    const Progress& progress = session.room->Of<Progress>();
    PlayerData& player = session.account->record;
    const float share = ConfigData::GetClanNetherEndBonusMultiplierFromMemberLevel(player.GetClanMemberLevel());
    const int gems = progress.gems + int(share * float(exitGems) + 0.5f),
              experience = run->Reward(session, exitExperience, session.room->Of<RunEnemies>().experience);
    player.AddGems(gems);
    run->Tell(*session.account, run->News(Run::Finished, session)
                                    .Add(NetStrings::Success, true)
                                    .Add(NetStrings::GemAmountTotal, gems)
                                    .Add("XP", experience));
    CountAchievement(session, Achievement::Nether);
    const Conduct& conduct = InRun<Conduct>(session);
    if (!conduct.hasFought) CountAchievement(session, Achievement::Pacifist);
    if (!conduct.isHurt) CountAchievement(session, Achievement::Untouchable);
}
const RequestTable ENTRY{{"NWE", AnswerExit}};
}  // namespace NetherWorlds
