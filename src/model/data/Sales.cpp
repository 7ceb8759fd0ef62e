#include "model/data/Sales.h"

#include <algorithm>
#include <numeric>
#include <unordered_map>

#include "base/Numbers.h"
#include "base/Random.h"
#include "model/config/Economy.h"
#include "model/config/rules/Inventory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/transport/BrindleTime.h"

using namespace Sales;

bool Sales::IsInSeason(const ItemPack& pack, DateTime* end) {
    const auto hasAmount = [](const PackDrop& drop) { return drop.amount > 0; };
    const bool hasRolls = pack.numberOfRandomDropsBucket1 > 0 || pack.numberOfRandomDropsBucket2 > 0;
    if (!pack.HasValidID() || (!hasRolls && std::ranges::none_of(pack.sureDrops, hasAmount))) return false;
    if (end) *end = pack.limitedTimeEnd;
    const DateTime now = BrindleTime::Get();
    return !(pack.NotYet(now) || pack.NotAnymore(now)) || pack.ShouldEventsOrOnceAYearActivateItemPack(end);
}

bool Sales::IsGone(const ItemPack& pack, const PlayerData& player) {
    const bool isFirstOfferOnly = ConfigData::ShouldHideFTUESoldItemIDAfterSold(pack.ftueSoldItemID);
    return (pack.isOneTimeOnly && player.HasPlayerAlreadyBoughtOneTimeItem(pack.id)) ||
           (isFirstOfferOnly && !player.CanPlayerBuyFTUESoldItemID(pack.ftueSoldItemID));
}

int Sales::PriceFor(const ItemPack& pack, const PlayerData& player) {
    return player.CanPlayerBuyFTUESoldItemID(pack.ftueSoldItemID) ? 0 : pack.priceInGems;
}

namespace {
// The room left in the inventory while a pack is being unpacked.
class Room {
public:
    explicit Room(const PlayerData& owner) : player(owner) {}
    int Left(InventoryKey item) const {
        const auto had = given.find(item);
        return player.HowMuchCanPlayerPick(item) - (had == given.end() ? 0 : had->second);
    }
    bool Fits(const PackDrop& drop) const { return Left(drop.item) >= drop.amount; }
    // The player already has the only one allowed.
    bool IsHadOnce(const PackDrop& drop) const {
        return ConfigData::GetMaxItemsPerSlot(drop.item) == 1 && player.GetCount(drop.item) > 0;
    }
    void Give(const PackDrop& drop) { given[drop.item] += drop.amount; }

    // How many rolls of a bucket fit in any case, whatever they are.
    int CountRolls(const std::vector<PackDrop>& bucket) const {
        std::unordered_map<InventoryKey, int> largest;
        for (const PackDrop& drop : bucket) largest[drop.item] = std::max<int>(largest[drop.item], drop.amount);
        int rolls = 0;
        for (const auto& [item, amount] : largest) rolls += std::max(0, Left(item)) / std::max(1, amount);
        return rolls;
    }

private:
    const PlayerData& player;
    std::unordered_map<InventoryKey, int> given;
};
}  // namespace

Answer Sales::CheckRoom(const ItemPack& pack, const PlayerData& player) {
    const auto isNew = [&](const PackDrop& drop) { return player.GetCount(drop.item) < 1; };
    const auto countNew = [&](const std::vector<PackDrop>& drops) { return int(std::ranges::count_if(drops, isNew)); };
    Answer answer;
    answer.slots = countNew(pack.sureDrops) +
                   std::min<int>(countNew(pack.randomDropsBucket1), pack.numberOfRandomDropsBucket1) +
                   std::min<int>(countNew(pack.randomDropsBucket2), pack.numberOfRandomDropsBucket2);
    if (!player.HasFreeSlots(answer.slots)) answer.refusal = Refusal::TooFewSlots;
    if (answer.refusal != Refusal::None) return answer;

    Room room(player);
    const bool isKit = !std::ranges::all_of(pack.sureDrops, [&](const PackDrop& drop) { return room.IsHadOnce(drop); });
    for (const PackDrop& drop : pack.sureDrops) {
        if (isKit && room.IsHadOnce(drop)) continue;  // players who have the kit's tool get the rest
        if (!room.Fits(drop)) return {Refusal::StackIsFull, answer.slots, drop.item};
        room.Give(drop);
    }
    const auto lacksRoom = [&](const std::vector<PackDrop>& bucket, int rolls) {
        return !bucket.empty() && room.CountRolls(bucket) < rolls;
    };
    const auto roomFor = [&](const PackDrop& drop) { return room.Left(drop.item); };
    for (const auto& [bucket, rolls] : {std::pair(&pack.randomDropsBucket1, pack.numberOfRandomDropsBucket1),
                                        std::pair(&pack.randomDropsBucket2, pack.numberOfRandomDropsBucket2)})
        if (lacksRoom(*bucket, rolls))
            return {Refusal::StackIsFull, answer.slots, std::ranges::min_element(*bucket, {}, roomFor)->item};
    return answer;
}
Answer Sales::CheckRoom(InventoryKey item, int amount, const PlayerData& player) {
    ItemPack pack;
    pack.sureDrops.push_back({item, Clamped<std::int16_t>(amount)});
    return CheckRoom(pack, player);
}

Answer Sales::Check(const ItemPack& pack, const PlayerData& player) {
    if (!IsInSeason(pack)) return {Refusal::NotOnSale};
    if (IsGone(pack, player)) return {Refusal::AlreadyBought};
    if (pack.isVIPOnly && !player.IsPlayerCurrentlyVIP()) return {Refusal::OnlyForVIPs};
    if (pack.isSteamOnly) return {Refusal::OtherPlatform};
    if (pack.minClanMemberLevel > std::max(0, player.GetClanMemberLevel()) ||
        (pack.clanFactionRequirement != ClanFaction::None && pack.clanFactionRequirement != player.clanFaction))
        return {Refusal::OtherClan};
    if (player.gems < PriceFor(pack, player)) return {Refusal::TooFewGems};
    return CheckRoom(pack, player);
}

namespace {
bool AreWornTogether(const PackDrop& one, const PackDrop& other) {
    using WearableHotSpotsValidity::GetWearableHotSpots;
    const auto places = GetWearableHotSpots(one.item.blockType), others = GetWearableHotSpots(other.item.blockType);
    return std::ranges::find_first_of(places, others) == places.end();
}

// Rolls only items that the player has room for. None is repeated while there are others, and an outfit gets nothing
// that would take off another piece.
std::vector<std::int32_t> RollFrom(const std::vector<PackDrop>& bucket, int count, bool isOutfit, Room& room) {
    const auto dropAt = [&](std::int32_t place) -> const PackDrop& { return bucket[std::size_t(place)]; };
    const auto isTooMuch = [&](std::int32_t place) { return !room.Fits(dropAt(place)); };
    std::vector<std::int32_t> rolled, left;
    while (int(rolled.size()) < count) {
        std::erase_if(left, isTooMuch);
        if (left.empty()) {
            left.resize(bucket.size());
            std::iota(left.begin(), left.end(), 0);
            std::erase_if(left, isTooMuch);
        }
        if (left.empty()) break;
        const auto weightOf = [&](std::int32_t place) { return std::max(1, dropAt(place).weight); };
        int all = 0;
        for (const std::int32_t place : left) all += weightOf(place);
        int point = Random::Range(0, all);
        const auto chosen = std::ranges::find_if(left, [&](std::int32_t place) {
            point -= weightOf(place);
            return point < 0;
        });
        const PackDrop& drop = dropAt(*chosen);
        room.Give(drop);
        rolled.push_back(*chosen);
        left.erase(chosen);
        if (isOutfit) std::erase_if(left, [&](std::int32_t place) { return !AreWornTogether(drop, dropAt(place)); });
    }
    return rolled;
}
}  // namespace

Rolls Sales::Roll(const ItemPack& pack, const PlayerData& player) {
    const bool isBoosted = pack.numberOfRandomDropsBucket1 > 0 && player.GetIsPerkActive(PerksType::BoosterBooster) &&
                           Random::Value() < PerkData::boosterBooster;
    const bool isOutfit = !player.HasCompletedIntroTutorial();  // the tutorial has the player put on all of it
    Room room(player);
    for (const PackDrop& drop : pack.sureDrops) room.Give(drop);
    Rolls rolls;
    rolls.bucket1 = RollFrom(pack.randomDropsBucket1, pack.numberOfRandomDropsBucket1 + isBoosted, isOutfit, room);
    rolls.bucket2 = RollFrom(pack.randomDropsBucket2, pack.numberOfRandomDropsBucket2, isOutfit, room);
    return rolls;
}

// Indexes outside the bucket are ignored.
std::vector<PackDrop> Sales::Unpack(const ItemPack& pack, const Rolls& rolls) {
    std::vector<PackDrop> drops = pack.sureDrops;
    const auto add = [&](const std::vector<PackDrop>& bucket, const std::vector<std::int32_t>& places) {
        for (const std::int32_t place : places)
            if (place >= 0 && std::size_t(place) < bucket.size()) drops.push_back(bucket[std::size_t(place)]);
    };
    add(pack.randomDropsBucket1, rolls.bucket1);
    add(pack.randomDropsBucket2, rolls.bucket2);
    return drops;
}

void Sales::Book(const ItemPack& pack, PlayerData& player) {
    if (pack.isOneTimeOnly) player.AddAlreadyBoughtOneTimeItem(pack.id);
    if (player.CanPlayerBuyFTUESoldItemID(pack.ftueSoldItemID)) player.PlayerBoughtFTUESoldItemID(pack.ftueSoldItemID);
}

void Sales::Grant(const IapItem& product, PlayerData& player) {
    if (product.vipAmount > 0) player.IncreaseVipTime(product.vipAmount);
    if (product.gemAmount > 0) player.AddGems(product.gemAmount);
    if (product.otherAmount > 0) player.AddRediDores(product.otherAmount);
    if (product.itemAmount > 0)
        player.AddItemToInventory(InventoryKey(product.itemType), product.itemAmount,
                                  InventoryDataFactory::SpawnDataClassForEnum(product.itemType));
    player.SetLimitedOfferItemBought(product.limitedOfferType);
    const bool isOnlyOnce =
        product.availability == iapAvailabilityType::Once && product.limitedOfferType == LimitedOfferType::None;
    if (isOnlyOnce) player.AddAlreadyBoughtOneTimeItem(product.storeID);
}
