// Whatever players buy or win in order to use it can be used.
#include <gmock/gmock.h>
#include <set>

#include "client/ui/inventory/ItemUse.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"
#include "model/data/RollDailyBonus.h"
#include "model/data/RoulettePrizes.h"
#include "model/data/VendorCatalogs.h"

TEST(ItemUses, ConsumablesThatAreSoldOrWonCanBeUsed) {
    std::set<std::string> useless;
    const auto see = [&](InventoryKey item) {
        if (item.itemType == InventoryItemType::Consumable && ConfigData::CanConsumableBeConsumed(item.blockType) &&
            !ItemUse::Of(item.blockType))
            useless.insert(std::string(NameOf(item.blockType)));
    };
    for (const auto& [category, packs] : ItemPacks::itemPacks)
        for (const ItemPack& pack : packs)
            for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
                for (const PackDrop& drop : *drops) see(drop.item);
    for (const auto& [type, catalog] : VendorCatalogs::catalogs)
        for (const VendorCatalogItem& offer : catalog.availableItems) see(offer.soldItem);
    for (const auto& [type, offers] : IapItems::GetFullIAPList())
        for (const IapItem& offer : offers) see(InventoryKey(offer.itemType));
    using namespace RollRoulettePrize;
    for (const auto pool : {PrizePoolType::Mining, PrizePoolType::JetRace, PrizePoolType::JetRaceFTUE})
        for (int stars = 1; stars < int(RewardLevel::END_OF_THE_ENUM); stars++)
            for (const RoulettePrize& prize : GetPrizeListingForSector(pool, RewardLevel(stars))) see(prize.ik);
    for (int place = 0; place < int(DailyBonusRollId::LAST_ENUM); place++)
        if (const auto reward = RollDailyBonus::FindReward(DailyBonusRollId(place))) see(reward->item);
    EXPECT_THAT(useless, testing::IsEmpty());
}
