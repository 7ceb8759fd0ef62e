#include "model/data/Sales.h"

#include <algorithm>
#include <numeric>

#include "base/Numbers.h"
#include "base/Random.h"
#include "model/config/Economy.h"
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

Answer Sales::CheckRoom(const ItemPack& pack, const PlayerData& player) {
    const auto isNew = [&](const PackDrop& drop) { return player.GetCount(drop.item) < 1; };
    const auto countNew = [&](const std::vector<PackDrop>& drops) { return int(std::ranges::count_if(drops, isNew)); };
    Answer answer;
    answer.slots = countNew(pack.sureDrops) +
                   std::min<int>(countNew(pack.randomDropsBucket1), pack.numberOfRandomDropsBucket1) +
                   std::min<int>(countNew(pack.randomDropsBucket2), pack.numberOfRandomDropsBucket2);
    if (answer.slots > player.GetCurrentFreeSlotsCount()) answer.refusal = Refusal::TooFewSlots;
    for (const PackDrop& drop : pack.sureDrops)
        if (answer.refusal == Refusal::None && player.HowMuchCanPlayerPick(drop.item) < drop.amount)
            answer = {Refusal::StackIsFull, answer.slots, drop.item};
    // Of a surprise not everything need fit, but something.
    std::vector<PackDrop> all = pack.sureDrops;
    for (const auto* bucket : {&pack.randomDropsBucket1, &pack.randomDropsBucket2})
        all.insert(all.end(), bucket->begin(), bucket->end());
    const bool isAllFull = !all.empty() && std::ranges::all_of(all, [&](const PackDrop& drop) {
        return player.HowMuchCanPlayerPick(drop.item) < 1;
    });
    if (answer.refusal == Refusal::None && isAllFull) answer = {Refusal::StackIsFull, answer.slots, all[0].item};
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

// None comes twice while there are others; in an outfit, nothing that takes another piece off again.
std::vector<std::int32_t> RollFrom(const std::vector<PackDrop>& bucket, int count, bool isOutfit) {
    std::vector<std::int32_t> rolled, left;
    while (!bucket.empty() && int(rolled.size()) < count) {
        if (left.empty()) {
            left.resize(bucket.size());
            std::iota(left.begin(), left.end(), 0);
        }
        const auto weightOf = [&](std::int32_t place) { return std::max(1, bucket[std::size_t(place)].weight); };
        int all = 0;
        for (const std::int32_t place : left) all += weightOf(place);
        int point = Random::Range(0, all);
        const auto chosen = std::ranges::find_if(left, [&](std::int32_t place) {
            point -= weightOf(place);
            return point < 0;
        });
        const PackDrop& drop = bucket[std::size_t(*chosen)];
        rolled.push_back(*chosen);
        left.erase(chosen);
        if (isOutfit)
            std::erase_if(left, [&](std::int32_t place) { return !AreWornTogether(drop, bucket[std::size_t(place)]); });
    }
    return rolled;
}
}  // namespace

Rolls Sales::Roll(const ItemPack& pack, const PlayerData& player) {
    const bool isBoosted = pack.numberOfRandomDropsBucket1 > 0 && player.GetIsPerkActive(PerksType::BoosterBooster) &&
                           Random::Value() < PerkData::boosterBooster;
    const bool isOutfit = !player.HasCompletedIntroTutorial();  // the lesson has all of it put on
    return {RollFrom(pack.randomDropsBucket1, pack.numberOfRandomDropsBucket1 + isBoosted, isOutfit),
            RollFrom(pack.randomDropsBucket2, pack.numberOfRandomDropsBucket2, isOutfit)};
}

// A place that the bucket doesn't have gives nothing.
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
