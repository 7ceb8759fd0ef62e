// Placing, planting and hitting. Everybody in the world sees what comes of it; what is refused gives the item back.
#include "config/blocks/BlockTable.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/Locks.h"
#include "config/rules/PlacedBlocks.h"
#include "config/rules/PlayerRules.h"
#include "config/rules/WorldBlocks.h"
#include "localserver/Loot.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "net/bson/SimpleBSON.h"
#include "net/requests/Message.h"

using enum BlockType;

namespace {
BlockType TypeIn(const BSONObject& request) {
    const std::int32_t type = request["BlockType"].int32Value();
    if (!IsBlockType(type) || type == 0) throw BSONError("there is no such block");
    return BlockType(type);
}

// --- Placing ---

bool MayStand(const World& world, Vector2i p, BlockType type, LayerType layer) {
    const BlockType block = world.GetBlockType(p);
    const bool isFree = world.GetBlockType(p, layer) == None;
    switch (layer) {
        case LayerType::Background:  // replaces another one
            return world.IsBlockBackgroundMapPointInSuitableArea(p) && world.GetBlockBackgroundType(p) != type;
        case LayerType::Water: return isFree && ConfigData::CanBlockBeBehindWater(block);
        case LayerType::Wiring:
            return isFree && world.IsBlockWiringMapPointInSuitableArea(p) &&
                   WiringConfigData::CanBlockBeBehindWiring(block);
        case LayerType::Block: break;
    }
    return isFree && (world.GetBlockWaterType(p) == None || ConfigData::CanBlockBeBehindWater(type)) &&
           (world.GetBlockWiringType(p) == None || WiringConfigData::CanBlockBeBehindWiring(type));
}

bool MayPlace(const Session& session, Vector2i p, BlockType type, LayerType layer) {
    const World& world = session.room->world;
    const PlayerData& player = session.account->record;
    return session.Reaches(p, ConfigData::GetPlayerRange(&player)) && MayStand(world, p, type, layer) &&
           world.DoesPlayerHaveRightToModifyMapPoint(p, &player, layer, type) &&
           world.CanPlayerSetBlockByPlayerPointAndTargetPoint(session.MapPoint(), p, type, &player);
}

template <LayerType layer>
void AnswerSetBlock(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BlockType type = TypeIn(request);
    const InventoryKey key(type);
    Room& room = *session.room;
    Account& account = *session.account;
    if (World::GetLayerOf(type) != layer || !account.record.IsItemAvailable(key))
        throw BSONError("the player has no such block");
    if (!MayPlace(session, p, type, layer) ||
        !room.world.SetBlock(type, p, layer, {account.record.playerId, account.name})) {
        // The client has taken the item out of its inventory already.
        return session.Send(Message("RollbackSetBlockNoRightToModify")
                                .Add("IK", InventoryKey::InventoryKeyToInt(key))
                                .Add(p)
                                .Document());
    }
    account.Remove(key);
    const std::string id = request["ID"].stringValue();
    room.Tell(Message(id).Add(p).Add("BlockType", type).Add("U", account.record.playerId).Document());
    // The clients' own records of a lock have no owner, and none the number that the server gave.
    if (layer == LayerType::Block) room.TellItem(p);
}

// --- Planting ---

bool MayPlant(const Session& session, Vector2i p) {
    const World& world = session.room->world;
    const BlockType block = world.GetBlockType(p);
    return session.Reaches(p, ConfigData::GetPlayerRange(&session.account->record)) &&
           (block == None || block == Tree) &&
           (p.y == 0 || ConfigData::CanPlaceSeedTopOf(world.GetBlockType({p.x, p.y - 1}))) &&
           world.DoesPlayerHaveRightToModifyMapPoint(p, &session.account->record);
}

void AnswerSetSeed(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const BlockType type = TypeIn(request);
    const InventoryKey key{type, InventoryItemType::Seed};
    World& world = session.room->world;
    if (!session.account->record.IsItemAvailable(key)) throw BSONError("the player has no such seed");
    const SeedData* seed = MayPlant(session, p) ? world.PutOrCrossbreedSeedTo(p, type) : nullptr;
    if (!seed) return session.Send(Message("RollbackSetSeedNoRightToModify").Add("BlockType", type).Add(p).Document());

    const SeedData planted = *seed;
    if (world.GetBlockType(p) != Tree) {
        world.SetBlock(Tree, p);
        world.ForceSetPlantedSeed(p, planted);
    }
    session.account->Remove(key);
    BSONObject echo = planted.GetAsBSON();
    echo.Set("ID", "SS");
    echo.Set("SFe", ConfigData::IsBlockFertilizer(type));
    echo.Set("U", session.account->record.playerId);
    session.room->Tell(echo);
}

// --- Hitting ---

void GiveBack(Session& session, BlockType type) {
    const InventoryKey key(type);
    session.account->Take(CollectableData(type, 1, key.itemType));
    const BSONObject item = Message("").Add("ik", InventoryKey::InventoryKeyToInt(key)).Add("amount", 1).Document();
    session.Send(Message("AG").Add(NetStrings::adminAddItem, SimpleBSON::Dump(item).value()).Document());
}

template <LayerType layer>
void AnswerHit(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    World& world = room.world;
    const PlayerData& player = session.account->record;
    const BlockType type = world.GetBlockType(p, layer);
    const BlockType inHand = player.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem];
    if (type == None || !session.Reaches(p, ConfigData::GetBlockRange(inHand, world.ruleWeaponAllowedRange))) return;

    session.Relay(request);
    room.isChanged = true;
    const bool doNotDestroy = request.ContainsKey("DnDe") && request["DnDe"].boolValue();
    if (!world.HitBlock(p, layer, inHand, &player, false, doNotDestroy)) return;

    const bool comesBack = ConfigData::GetShouldGiveBlockBackIntoInventory(type);
    const Loot loot = comesBack ? Loot() : LootOf(world, p, layer);
    world.SetBlock(None, p, layer);
    room.Tell(Message("DB").Add(p).Add("DBBT", type).Add("U", player.playerId).Document());
    if (comesBack) GiveBack(session, type);
    for (const CollectableData& item : loot.items) room.Drop(item, p);
    room.DropGems(loot.gems, p);
}

const RequestTable table{{"SB", AnswerSetBlock<LayerType::Block>},
                         {"SBB", AnswerSetBlock<LayerType::Background>},
                         {"SBW", AnswerSetBlock<LayerType::Water>},
                         {"SBWi", AnswerSetBlock<LayerType::Wiring>},
                         {"SS", AnswerSetSeed},
                         {"HB", AnswerHit<LayerType::Block>},
                         {"HBB", AnswerHit<LayerType::Background>},
                         {"HBW", AnswerHit<LayerType::Water>},
                         {"HBWi", AnswerHit<LayerType::Wiring>}};
}  // namespace
