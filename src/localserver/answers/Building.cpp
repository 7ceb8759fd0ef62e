// Placing, planting and hitting. Everybody in the world sees the result; if it is refused, the item is given back.
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/Clans.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Items.h"
#include "localserver/answers/Loot.h"
#include "localserver/answers/Pickaxes.h"
#include "localserver/answers/WorldEvents.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/Wind.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/data/PetConfigData.h"
#include "model/data/Prizes.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/PlacedRecords.h"
#include "model/items/SmallRecords.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/world/HitRules.h"
#include "model/world/PositionConversions.h"
#include "model/world/Puzzles.h"

using enum BlockType;

namespace {
BlockType TypeIn(const BSONObject& request) {
    const std::int32_t type = request["BlockType"].int32Value();
    if (!IsBlockType(type) || type == 0) throw BSONError("there is no such block");
    return BlockType(type);
}

// --- Placing ---

constexpr double onItsWay = 0.3;  // seconds that news of a position may take
bool IsRunning(const Session& player) { return MonotonicSeconds() < player.positionTime + onItsWay; }

// A solid block kills a player whose middle is inside it for a second. A running player may have got further than the
// last known position.
bool WouldCrush(Vector2i p, const Session& player) {
    const float aside = IsRunning(player) ? 0.25f : 0.07f, up = 0.15f;
    return std::ranges::any_of(std::array{0.0f, aside, -aside}, [&](float side) {
        return PositionConversions::ConvertWorldPointToMapPoint(player.position + Vector2{side, up}) == p;
    });
}
// Builders are checked less strictly: their own clients know best where they are.
const Session* FindInTheWay(const Session& builder, Vector2i p, BlockType type) {
    if (!ConfigData::DoesBlockHaveCollider(type) || ConfigData::IsBlockColliderOneWay(type)) return nullptr;
    const auto found = std::ranges::find_if(builder.room->players, [&](const Session* each) {
        return each->isInside && (each->MapPoint() == p || (each != &builder && WouldCrush(p, *each))) &&
               !each->account->record.IsAdminOnGhostMode();  // or blocks would reveal invisible staff
    });
    return found == builder.room->players.end() ? nullptr : *found;
}

// Nobody can build on a world's furniture. In the hub, blocks that hurt, bar the way or change the rules of the whole
// world are refused as well.
bool WouldBeInTheWay(const Room& room, Vector2i p, BlockType type) {
    constexpr BlockSet rules{
        RuleBot,        RuleBotWeapon,     RuleBotPotion,      RuleBotMount,        GravityModifier,
        WeatherMachine, DeathCounter,      NetherDeathCounter, EntrancePortalMover, ScreenshotForbidden,
        VortexPortal,   AnniversaryPortal, Deflector,          DeflectorSuper};
    const bool hurts =
        type == AIEnemySpawnerBasic || ConfigData::IsBlockTrap(type) || ConfigData::IsBlockInstakill(type) ||
        ConfigData::IsBlockHot(type) || ConfigData::IsBlockInstaDamageBlock(type) ||
        ConfigData::IsBlockInstaDamageWater(type) || ConfigData::IsBlockInstakillInReservedPosition(type, true) ||
        ConfigData::IsBlockDisappearingBlock(type) || ConfigData::IsBlockBattleBarrier(type) ||  // they can bar the way
        ConfigData::IsBlockWind(type);
    return Furniture::IsPartOf(room.furniture, p) ||
           (Room::IsHub(room.world.worldName) && (ConfigData::IsBlockLock(type) || rules.Contains(type) || hurts));
}

bool MayPlace(const Session& session, Vector2i p, BlockType type, LayerType layer) {
    const World& world = session.room->world;
    const PlayerData& player = session.account->record;
    if (!session.Reaches(p, ConfigData::GetPlayerRange(&player)) || !world.Takes(type, p, layer) ||
        WouldBeInTheWay(*session.room, p, type) ||
        !world.DoesPlayerHaveRightToModifyMapPoint(p, &player, layer, type, false))
        return false;
    if (layer != LayerType::Block) return true;
    return !FindInTheWay(session, p, type) && world.CanSetBlockByClanRights(player.clanId, type) &&
           world.CanPlayerSetBlockByPlayerPointAndTargetPoint(session.MapPoint(), p, type, &player) &&
           (!PetConfigData::IsBlockPet(type) || world.DoesPlayerHaveRightToSetPet(&player));
}

template <LayerType layer>
void SetBlock(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BlockType type = TypeIn(request);
    const InventoryKey key(type);
    Room& room = *session.room;
    Account& account = *session.account;
    if (World::GetLayerOf(type) != layer) throw BSONError("the block belongs in another layer");
    const bool isHeld = account.record.IsItemAvailable(key), isAllowed = isHeld && MayPlace(session, p, type, layer),
               hasRoom = room.world.DoesWorldHaveSpaceForBlocks(type) &&
                         (!isAllowed || TakesMore(room, 0, WeightOf(DataFactory::SpawnDataClassForEnum(type))));
    if (!isAllowed || !hasRoom || !room.world.SetBlock(type, p, layer, {account.id, Portrait::NameOf(account)})) {
        // The client has already taken the item out of its inventory, and gets it back with this. It doesn't know which
        // tiles are reserved, and marks them as free, so the player is told why.
        const bool isForAll = WouldBeInTheWay(room, p, type);
        session.Send(
            Message(hasRoom && !isForAll ? "RollbackSetBlockNoRightToModify" : "RollbackSetBlockItemLimitReached")
                .AddIf(isForAll || !hasRoom, NetStrings::ErrorReason, isForAll ? "PLACE_FOR_ALL" : "WORLD_BLOCK_LIMIT")
                .Add(key)
                .Add(account.record.GetInventoryData(key))
                .Add(p));
        if (!isHeld) session.SendInventory();
        return;
    }
    if (layer == LayerType::Block)
        PlacedRecords::PutUp(room.world.GetWorldItemData(p), account.record.GetInventoryData(key));
    account.Remove(key);
    const std::string id = request["ID"].stringValue();
    room.Tell(Message(id).Add(p).Add("BlockType", type).Add("U", account.id));
    if (auto* totem = As<ClanTotemData>(room.world.GetWorldItemData(p))) totem->level = account.record.currentClanLevel;
    // Clients don't know the owner of a new lock, or the number that the server has given the new item.
    if (layer == LayerType::Block) room.TellItem(p);
    CountDeed(session, {ExtraArgsType::Place, 1, key});
    Happenings::Tell(&Happenings::placed, session, p, type);
}

// If a running player is in the way, the block comes a moment later: by then they have passed, or stopped next to it.
template <LayerType layer>
void AnswerSetBlock(Session& session, const BSONObject& request) {
    const Session* other =
        layer == LayerType::Block ? FindInTheWay(session, session.TileIn(request), TypeIn(request)) : nullptr;
    if (!other || other == &session || !IsRunning(*other)) return SetBlock<layer>(session, request);
    std::vector<Vector2i> way = session.passed;
    way.push_back(session.MapPoint());
    session.Later(onItsWay, [&session, request, way] {
        session.passed = way;  // the builder may have run on, too
        SetBlock<layer>(session, request);
        session.passed.clear();
    });
}

// --- Planting ---

bool MayPlant(const Session& session, Vector2i p) {
    const World& world = session.room->world;
    const BlockType block = world.GetBlockType(p);
    return session.Reaches(p, ConfigData::GetPlayerRange(&session.account->record)) &&
           !Furniture::IsPartOf(session.room->furniture, p) && (block == None || block == Tree) &&
           (p.y == 0 || ConfigData::CanPlaceSeedTopOf(world.GetBlockType({p.x, p.y - 1}))) &&
           world.DoesPlayerHaveRightToModifyMapPoint(p, &session.account->record);
}

// Given once for each recipe: as much as for a few trees.
int ExperienceOfRecipe(BlockType type) { return 50 + 5 * ConfigData::GetBlockComplexity(type); }

void AnswerSetSeed(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BlockType type = TypeIn(request);
    const InventoryKey key{type, InventoryItemType::Seed};
    World& world = session.room->world;
    PlayerData& player = session.account->record;
    const bool isHeld = player.IsItemAvailable(key);
    const float growthTime = ConfigData::GetClanTreeGrowthTimeMultiplierFromMemberLevel(player.GetClanMemberLevel());
    const SeedData* seed =
        isHeld && MayPlant(session, p) ? world.PutOrCrossbreedSeedTo(p, type, 1, growthTime) : nullptr;
    if (!seed) {
        session.Send(Message("RollbackSetSeedNoRightToModify").Add("BlockType", type).Add(p));
        if (!isHeld) session.SendInventory();
        return;
    }

    const SeedData planted = *seed;
    const bool isFertilized = ConfigData::IsBlockFertilizer(type), isTree = world.GetBlockType(p) == Tree;
    if (!isTree) {
        world.SetBlock(Tree, p);
        world.ForceSetPlantedSeed(p, planted);
    }
    session.account->Remove(key);
    const bool isNewRecipe = isTree && !isFertilized && player.TryUnlockRecipe(planted.blockType);
    const int experience = isNewRecipe ? ExperienceOfRecipe(planted.blockType) : 0;
    BSONObject echo = planted.GetAsBSON();
    echo.Set("ID", "SS");
    echo.Set("SFe", isFertilized);
    echo.Set("U", player.playerId);
    if (isNewRecipe) echo.Set("XP", experience);
    session.room->Tell(echo);
    if (isFertilized) return;
    if (isNewRecipe) CountAchievement(session, Achievement::Crossbreeder);
    GiveExperience(session, Prizes::WithClanBonus(player, experience), Told::ByAnswer);
    CountDeed(session, {isTree ? ExtraArgsType::CrossBreed : ExtraArgsType::Plant, 1, InventoryKey(planted.blockType)});
}

// --- Hitting ---

// The others see the blow and the tool. If the blow wears the tool, its owner is told as well.
void RelayHit(const Session& session, const BSONObject& request, int wear = 0) {
    if (!session.isInside) return;
    BSONObject news = session.Signed(request);
    news.Set(NetStrings::topArmBlockType, session.account->record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]);
    if (wear > 0) news.Set("dU", wear);
    session.room->SendToAll(news, wear > 0 ? nullptr : &session);
}
void AnswerHitAir(Session& session, const BSONObject& request) { RelayHit(session, request); }

// An unripe tree yields nothing, and doesn't count either.
void CountBroken(Session& session, BlockType type, const SeedData* tree, const Loot& loot) {
    if (type == Tree) {
        if (tree && loot.experience > 0) CountDeed(session, {ExtraArgsType::Harvest, 1, InventoryKey(tree->blockType)});
        return;
    }
    const PlayerData& player = session.account->record;
    const ILockWorld* lock = session.room->world.lockWorldDataHelper.get();
    CountDeed(session, {ExtraArgsType::Break, 1, InventoryKey(type)});
    CountDeed(session, {ExtraArgsType::BreakComplexity, ConfigData::GetBlockComplexity(type)});
    if (lock && lock->playerWhoOwnsLockId != player.playerId)
        CountDeed(session, {ExtraArgsType::BreakOthers, 1, InventoryKey(type)});
}

// Without its lock a battle ends, and the barriers close.
void TakeAway(Room& room, Vector2i p, LayerType layer) {
    const bool isLock = layer == LayerType::Block && ConfigData::IsBlockLock(room.world.GetBlockType(p));
    const auto take = [&] { room.world.SetBlock(None, p, layer); };
    isLock ? ChangeBattles(room, take) : take();
}

// The player's statistics count it, too.
void TellBroken(Session& session, Vector2i p, BlockType type) {
    Account& account = *session.account;
    account.record.AddStatistics(StatisticsKey::Blocks_Destroyed, 1);
    account.isChanged = true;
    session.room->Tell(Message("DB").Add(p).Add("DBBT", type).Add("U", account.id));
}

// Otherwise one new piece would complete the picture again, and bring the whole reward.
void BreakRestOfPicture(Room& room, Vector2i broken, const std::vector<Vector2i>& picture) {
    for (const Vector2i p : picture) {
        if (p == broken) continue;
        const BlockType piece = room.world.GetBlockType(p);
        room.world.SetBlock(None, p);
        room.Tell(Message("DB").Add(p).Add("DBBT", piece).Add("U", ""));
    }
}

// Other players' pets, full chests and running machines can't be broken, whatever a client says.
bool StandsFirm(const Session& session, Vector2i p, LayerType layer) {
    const World& world = session.room->world;
    return layer == LayerType::Block && JudgeHit(world, p, world.GetBlockType(p), session.account->record).isRefused;
}

// Something may have been put into the block since the last blow.
void Break(Session& session, Vector2i p, LayerType layer, BlockType type) {
    Room& room = *session.room;
    World& world = room.world;
    const PlayerData& player = session.account->record;
    room.breaking.erase({p.x, p.y, layer});
    if (world.GetBlockType(p, layer) != type || StandsFirm(session, p, layer)) return;
    const bool comesBack = ConfigData::GetShouldGiveBlockBackIntoInventory(type);
    const bool isForDigger =
        comesBack && !world.IsLockDecayedWhenPlayerHitsIt(world.GetWorldItemData(p), player.playerId);
    const ReturningBlock returning(session, p, type, layer);
    if (isForDigger && !returning.Fits()) return;
    const Loot loot = comesBack ? Loot() : LootOf(world, p, layer, player);
    const auto picture = layer == LayerType::Block ? FinishedPicture(world, p, type) : std::vector<Vector2i>();
    if (!comesBack) CountBroken(session, type, world.GetSeedDataAt(p), loot);
    TakeAway(room, p, layer);
    TellBroken(session, p, type);
    BreakRestOfPicture(room, p, picture);
    if (isForDigger) returning.GiveBack();
    bool fits = true;
    for (const CollectableData& item : loot.items) fits &= room.Drop(item, p);
    if (!fits) session.Send(Message("MaxCW"));
    room.DropGems(loot.gems, p);
    GiveExperience(session, Prizes::WithClanBonus(player, loot.experience));
    Happenings::Tell(&Happenings::broke, session, p, type);
}

// Clients report the hit when the swing begins. On one machine the answer would arrive before the fist.
constexpr double swingSeconds = 0.16;

// Clients don't know which blocks are protected for everybody, and show cracks in them. This closes the cracks and says
// why, every two seconds at most.
void CloseCracks(Session& session, Vector2i p, LayerType layer, BlockType type) {
    struct Reminder {
        Pace pace{.seconds = 2, .longestDelay = 0};
    };
    const bool opensByAKnock = ConfigData::IsBlockBonusBox(type) || ConfigData::IsBlockBonusBoxVIP(type) ||
                               ConfigData::ShouldHitActivateLockedBlockAnimation(type);
    if (type == None || opensByAKnock || !session.room->world.CanHitBlock(p, layer, &session.account->record) ||
        !session.Of<Reminder>().pace.Use())
        return;
    session.Later(2 * swingSeconds, [&session, p, type] {
        session.Send(Message("MRdmg").Add(p).Add(InventoryKey(type)).Add(NetStrings::ErrorReason, "PLACE_FOR_ALL"));
    });
}

struct DiggingArm {
    Pace pace{.seconds = Arm().pace.seconds, .longestDelay = Limits::longestDelayOfDigging};
};

template <LayerType layer>
void AnswerHit(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    World& world = room.world;
    const PlayerData& player = session.account->record;
    const BlockType type = world.GetBlockType(p, layer);
    const BlockType inHand = player.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem];
    if (Furniture::IsPartOf(room.furniture, p) && !IsPutUpByEvent(room, p)) return CloseCracks(session, p, layer, type);
    if (type == None || StandsFirm(session, p, layer) ||
        !session.Reaches(p, ConfigData::GetBlockRange(inHand, world.ruleWeaponAllowedRange)) ||
        !session.Of<DiggingArm>().pace.Use())
        return;

    room.isChanged = true;
    const bool doNotDestroy = request.ContainsKey("DnDe") && request["DnDe"].boolValue();
    const bool isBroken = world.HitBlock(p, layer, inHand, &player, false, doNotDestroy);
    RelayHit(session, request, WearOut(session, inHand));
    if (!isBroken) return;

    if (room.breaking.insert({p.x, p.y, layer}).second)
        session.Later(swingSeconds, [&session, p, type] { Break(session, p, layer, type); });
}

// --- Taking a block back whole, with a tool that is used up ---

void AnswerRecall(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BlockType tool = TypeIn(request), type = BlockType(request[NetStrings::RecallBlockType].int32Value());
    const InventoryKey toolKey{tool, InventoryItemType::Consumable};
    Room& room = *session.room;
    World& world = room.world;
    Account& account = *session.account;
    const PlayerData& player = account.record;
    const std::optional<LayerType> layer = IsBlockType(int(type)) ? World::GetLayerOf(type) : std::nullopt;
    const bool isHeld = ConfigData::IsBlockRecallItem(tool) && player.IsItemAvailable(toolKey);
    const bool isThere = layer && world.GetBlockType(p, *layer) == type;
    const ReturningBlock returning(session, p, type, layer.value_or(LayerType::Background));
    if (!isHeld || !isThere || StandsFirm(session, p, *layer) || Furniture::IsPartOf(room.furniture, p) ||
        !session.Reaches(p, ConfigData::GetPlayerRange(&player)) ||
        !ConfigData::IsBlockRecallingAllowed(type, &world, &player, p) ||
        !world.DoesPlayerHaveRightToModifyMapPoint(
            p, &player, *layer == LayerType::Block ? LayerType::Block : LayerType::Background) ||
        !returning.Fits()) {
        session.Send(Message("RollbackRecall").Add("BlockType", tool));
        if (!isHeld) session.SendInventory();
        return;
    }
    account.Remove(toolKey);
    TakeAway(room, p, *layer);
    room.SendToAll(session.Signed(request));
    TellBroken(session, p, type);
    returning.GiveBack();
    Happenings::Tell(&Happenings::broke, session, p, type);
}

const Gifts ENTRY{{Recall, 3, InventoryItemType::Consumable}};
const RequestTable ENTRY{{"SB", AnswerSetBlock<LayerType::Block>},
                         {"SBB", AnswerSetBlock<LayerType::Background>},
                         {"SBW", AnswerSetBlock<LayerType::Water>},
                         {"SBWi", AnswerSetBlock<LayerType::Wiring>},
                         {"SS", AnswerSetSeed},
                         {"HB", AnswerHit<LayerType::Block>},
                         {"HBB", AnswerHit<LayerType::Background>},
                         {"HBW", AnswerHit<LayerType::Water>},
                         {"HBWi", AnswerHit<LayerType::Wiring>},
                         {"HA", AnswerHitAir},
                         {"Recall", AnswerRecall}};
}  // namespace
