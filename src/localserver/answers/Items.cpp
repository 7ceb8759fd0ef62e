// Loose things and placed items in a world: picking up, dropping, changing.
#include "localserver/answers/Items.h"

#include "base/Random.h"
#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Furniture.h"
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Lumps.h"
#include "localserver/answers/Ways.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Prices.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Portals.h"
#include "model/items/SmallRecords.h"
#include "model/items/Trophies.h"
#include "model/items/Wiring.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"

std::size_t WeightOf(const WorldItem& item) {
    return item ? SimpleBSON::Dump(item->GetAsBSON()).value_or(ByteArray()).size() : 0;
}

namespace {
struct Weight {
    explicit Weight(const Room& room) { Measure(room); }
    void Measure(const Room& room) {
        bytes = 0;
        measured = MonotonicSeconds();
        room.world.ForEachWorldItem([this](Vector2i, const WorldItem& item) { bytes += WeightOf(item); });
    }
    std::size_t bytes = 0;  // at most: items that were dug up aren't subtracted
    double measured = 0;
};
}  // namespace

bool TakesMore(Room& room, std::size_t weightBefore, std::size_t weightNow) {
    constexpr std::size_t most = 1'250'000;  // a chest on every tile, and still sent in a tenth of a second
    constexpr double secondsBetweenMeasures = 10;
    Weight& weight = room.Of<Weight>();
    if (weightNow <= weightBefore) {
        weight.bytes -= std::min(weight.bytes, weightBefore - weightNow);
        return true;
    }
    const auto isFull = [&] { return weight.bytes + weightNow - weightBefore > most; };
    if (isFull() && MonotonicSeconds() > weight.measured + secondsBetweenMeasures) weight.Measure(room);
    if (isFull()) return false;
    weight.bytes += weightNow - weightBefore;
    return true;
}

namespace {
constexpr int pickUpDistance = 2;

// --- Loose things ---

void AnswerCollect(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    World& world = session.room->world;
    const std::int32_t id = request[CollectableData::idKey].int32Value();
    const auto found = std::ranges::find(world.collectables, id, &CollectableData::id);
    const PlayerData& player = session.account->record;
    // Another player may have been faster.
    if (IsOnDuty(player) || found == world.collectables.end() || !session.Reaches(found->mapPoint, pickUpDistance) ||
        !Ways::IsOpenTo(session, found->mapPoint) ||
        !ConfigData::CanPlayerPickCollectableFromMapPoint(world, found->mapPoint, player.IsPlayerCurrentlyVIP(),
                                                          &player))
        return;
    CollectableData stack = *found;
    const int taken = session.account->Take(stack);
    if (taken == 0) return;
    CollectableData given = stack;  // with the record that Take() makes if there was none
    if (!given.inventoryData) given.inventoryData = player.GetInventoryData(stack.GetInventoryKey());
    BSONObject news = given.GetAsBSON();
    news.Set("ID", "C");
    session.Send(news);
    const auto rest = std::int16_t(stack.amount - taken);
    stack.amount = std::int16_t(taken);
    Happenings::Tell(&Happenings::took, session, stack);
    if (stack.isGem) CountDeed(session, {ExtraArgsType::Collect, taken * ConfigData::GetGemValue(stack.gemType)});
    session.room->TakeAway(id, &session);
    stack.amount = rest;
    if (rest > 0) session.room->Drop(stack, stack.mapPoint);  // what doesn't fit stays
}

// Takes the stack that a request names out of the inventory; nothing if the player may not part with it.
std::optional<CollectableData> TakeOut(Session& session, const BSONObject& request) {
    const CollectableData wanted{BSONObject(request[NetStrings::droppedItem])};
    const InventoryKey key = wanted.GetInventoryKey();
    if (!MayPartWith(session, key, wanted.amount)) return session.SendInventory(), std::nullopt;
    const CollectableData stack(key.blockType, wanted.amount, key.itemType,
                                session.account->record.GetInventoryData(key));
    session.account->Remove(key, wanted.amount);
    session.Send(Message("RIi").Add(NetStrings::removeItem, stack.GetAsBSON()));
    return stack;
}

bool OwnsLand(const Session& session, Vector2i p) {
    const World& world = session.room->world;
    return !world.GetOwnerOfTheMapPointPlayerID(p).empty() &&
           world.DoesPlayerHaveRightToModifyMapPoint(p, &session.account->record);
}

void AnswerDrop(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const bool isOwner = OwnsLand(session, p);
    if (isOwner ? !session.room->MakeRoom() : world.IsCollectableAmountFull()) return session.Send(Message("MaxCW"));
    if (world.IsCollectableAmountFullInMapPoint(p)) return session.Send(Message("MaxCMP"));
    const CollectableData wanted{BSONObject(request[NetStrings::droppedItem])};
    if (!session.Reaches(p, ConfigData::worldItemUpdateMaxRange) || !world.IsValidItemDropPoint(p) ||
        !ConfigData::IsBlockTradeable(wanted.blockType))  // or it would change hands by way of the ground
        return session.Send(Message("NotifyPlayerCantDrop"));
    if (const auto stack = TakeOut(session, request)) session.room->Drop(*stack, p, !isOwner);
}

void AnswerTrash(Session& session, const BSONObject& request) { TakeOut(session, request); }

// --- Placed items: the client sends all of the item's new data ---

// Only staff can change the settings of a world's furniture.
bool IsKeptFrom(const Session& session, Vector2i p) {
    return !session.account->record.IsPlayerCurrentlyAdmin() && Furniture::IsPartOf(session.room->furniture, p);
}

bool MayChange(const Session& session, Vector2i p, const WorldItem& old, const WorldItem& item) {
    const PlayerData& player = session.account->record;
    if (old && ConfigData::IsOnlyAdminCanTouchByWrenchBlock(old->blockType) && !player.IsPlayerCurrentlyAdmin())
        return false;
    return old && item && old->blockType == item->blockType && !session.IsUsedByAnother(p) && !IsKeptFrom(session, p) &&
           session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
           session.room->world.DoesPlayerHaveRightToModifyItemData(p, &player);
}

// Friends of a lock must be existing players, under their own names. Those already on the list have been checked.
void KeepKnownPlayers(Server& server, std::vector<std::string>& friends, const std::vector<std::string>& before) {
    std::vector<std::string> known;
    friends.resize(std::min(friends.size(), std::size_t(2 * ConfigData::lockRightsMaxPlayerAmount)));
    for (const std::string& entry : friends) {
        if (int(known.size()) == ConfigData::lockRightsMaxPlayerAmount) break;
        const auto account = std::ranges::count(before, entry) ? nullptr : server.FindAccount(Split(entry, ';')[0]);
        if (!account && !std::ranges::count(before, entry)) continue;
        const std::string written = account ? account->id + ";" + account->name : entry;
        if (!std::ranges::count(known, written)) known.push_back(written);
    }
    friends = known;
}

// The old data with the client's changes. `sent` has been parsed from the request, and is serialised again here: so all
// its values are of the right kind.
WorldItem WithChanges(const Session& session, Vector2i p, const WorldItem& old, const WorldItem& sent) {
    World& world = session.room->world;
    const BSONObject wanted = sent->GetAsBSON();
    BSONObject result = old->GetAsBSON();
    std::vector<const char*> keys{"animOn", "anotherSprite"};  // anybody may change these, to fire a cannon
    if (world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record,
                                                  ConfigData::ShouldForceRightsCheck(old->blockType))) {
        keys.push_back("direction");
        std::ranges::copy(SettableFields::Of(*old), std::back_inserter(keys));
    }
    for (const char* key : keys) result.Set(key, wanted[key]);
    const WorldItem item = DataFactory::SpawnFromBSON(result);
    if (auto* lock = As<LockData>(item)) {
        const auto& before = *As<LockData>(old);
        KeepKnownPlayers(session.server, lock->playersWhoHaveAccessToLock, before.playersWhoHaveAccessToLock);
        KeepKnownPlayers(session.server, lock->playersWhoHaveMinorAccessToLock, before.playersWhoHaveMinorAccessToLock);
    }
    if (auto* lock = As<ILockSmall>(item))
        if (auto& before = *As<ILockSmall>(old); lock->ignoreEmptyArea != before.ignoreEmptyArea) {
            const auto covered = std::exchange(before.lockMapPoints, {});  // or its own tiles would count as taken
            lock->lockMapPoints = world.GetNewLockMapPoints(lock->blockType, p, lock->ignoreEmptyArea);
            before.lockMapPoints = covered;  // the change may still be refused
        }
    return item;
}

// Players who take one of the world's own portals would come out at this one, which has the same name.
bool HasNameOfPlaceForAll(const Room& room, const WorldItem& item) {
    const auto* portal = As<IPortal>(item);
    const WorldItem first =
        portal && !portal->entryPointID.empty() ? room.world.GetPortalByEntryPointID(portal->entryPointID) : nullptr;
    const auto place = first ? room.world.GetWorldItemDataMapPoint(first->itemId) : std::nullopt;
    return place && first->itemId != item->itemId && Furniture::IsPartOf(room.furniture, *place);
}

// Any client may report that a trap has closed; those with wires are switched by them.
bool IsClosedTrap(World& world, Vector2i p, const WorldItem& old, const WorldItem& item) {
    return As<ITrap>(old) && As<ITrap>(item) && !item->isAnimationOn && !world.GetWiringItemData(p) &&
           !world.CheckShouldTrapBeOnByWiring(p);
}

// Rules hold in the whole world, so all rule robots of a kind announce the same ones.
void CopyRules(Room& room, Vector2i from, Vector2i to) {
    const WorldItem robot = room.world.GetWorldItemData(to);
    const BSONObject rules = room.world.GetWorldItemData(from)->GetAsBSON();
    BSONObject record = robot->GetAsBSON();
    for (const char* rule : SettableFields::Of(*robot)) record.Set(rule, rules[rule]);
    room.world.SetWorldItemData(to, DataFactory::SpawnFromBSON(record));
    room.TellItem(to);
}
std::vector<Vector2i> OtherRobots(const World& world, Vector2i p, BlockType type) {
    if (!ConfigData::IsBlockRuleBot(type)) return {};
    std::vector<Vector2i> others = world.GetMapPointsOfBlockType(type);
    std::erase(others, p);
    return others;
}
void LearnRules(Session& session, Vector2i p, BlockType placed) {
    const std::vector<Vector2i> others = OtherRobots(session.room->world, p, placed);
    if (!others.empty()) CopyRules(*session.room, others.front(), p);
}
const Happenings ENTRY{.placed = LearnRules};

void AnswerItemUpdate(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    World& world = session.room->world;
    const WorldItem old = world.GetWorldItemData(p),
                    item = DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
    if (MayChange(session, p, old, item)) {
        const WorldItem changed = WithChanges(session, p, old, item);
        if (HasNameOfPlaceForAll(*session.room, changed) || !TakesMore(*session.room, WeightOf(old), WeightOf(changed)))
            return session.SendItem(p);
        ChangeBattles(*session.room, [&] { world.SetWorldItemData(p, changed); });
        for (const Vector2i other : OtherRobots(world, p, changed->blockType)) CopyRules(*session.room, p, other);
    } else if (IsClosedTrap(world, p, old, item)) {
        old->isAnimationOn = false;
    } else {
        return session.SendItem(p);
    }
    session.room->TellItem(p, session.account->id);
    // An animation that plays only once will be over when somebody else enters.
    const WorldItem now = world.GetWorldItemData(p);
    if (now && ConfigData::GetSpriteAnimationLoopCount(now->blockType) > 0) now->isAnimationOn = false;
}

// Visitors may write into guest books and give to donation boxes; the rest is for players who may build there.
bool MayOpen(const Session& session, Vector2i p) {
    const World& world = session.room->world;
    const WorldItem item = world.GetWorldItemData(p);
    const PlayerData* player = &session.account->record;
    return item && session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
           (As<IGuestBook>(item) || world.DoesPlayerHaveRightToModifyItemData(p, player) ||
            (As<IDonationBox>(item) && world.CanPlayerAddDonationBoxItems(player, p)));
}

// Only one player at a time can have a chest or a sign open. Guest books are for all: each entry has its writer.
void AnswerSecure(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    if (IsKeptFrom(session, p)) return session.Refuse(request, "NO_RIGHTS_TO_DO_THAT");
    const bool isShared = As<IGuestBook>(session.room->world.GetWorldItemData(p));
    const bool isFree = MayOpen(session, p) && (isShared || session.TakeIntoUse(p));
    session.Send(Message("TTSWi").Add(NetStrings::Success, isFree));
}
void AnswerRelease(Session& session, const BSONObject&) { session.securedItem.reset(); }

void AnswerAnimation(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const WorldItem item = world.GetWorldItemData(p);
    // Things that bounce or are punched move for a moment, and are then as before.
    if (!item || world.GetWiringItemData(p) || !session.Reaches(p, ConfigData::worldItemUpdateMaxRange) ||
        !ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(item->blockType))
        return;
    session.Relay(request);
    // Toys turn the way in which they were struck.
    if (const BSONValue* side = request.Find(NetStrings::Direction);
        side && ConfigData::IsBlockTurningToy(item->blockType)) {
        const bool isLeft = side->int32Value() == int(BlockDirection::Left);
        item->blockDirection = isLeft ? BlockDirection::Left : BlockDirection::Right;
        session.room->isChanged = true;
    }
    // Drawn by the server, so that everybody sees the same.
    const std::string& player = session.account->id;
    if (auto* dice = As<DiceData>(item)) {
        dice->randomDiceNumber = Random::Range(0, 6);
        session.room->TellItem(p, player);
    } else if (item->blockType == BlockType::OuijaBoard) {
        constexpr int answers = 10;  // texts that the clients know
        session.room->SendToAll(Message("WIU")
                                    .Add(p)
                                    .Add(*item)
                                    .Add("U", player)
                                    .Add(NetStrings::OuijaBoardText, Random::Range(0, answers)));
    }
}

// The record of something that was bought or won, which the client doesn't know yet.
void AnswerRecord(Session& session, const BSONObject& request) {
    const PlayerData& player = session.account->record;
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const InventoryRecord record = player.GetInventoryData(key);
    if (!record || !player.IsItemAvailable(key)) return;
    session.Send(
        Message("CiD").Add("U", player.playerId).Add(key).Add(NetStrings::InventoryDataKey, record->GetAsBSON()));
}

const RequestTable ENTRY{{"CiD", AnswerRecord},  {"C", AnswerCollect},      {"Di", AnswerDrop},
                         {"RIi", AnswerTrash},   {"WIU", AnswerItemUpdate}, {"TTSWi", AnswerSecure},
                         {"RWI", AnswerRelease}, {"MeBA", AnswerAnimation}};
}  // namespace
