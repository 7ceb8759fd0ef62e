// Nothing is sold in vain: what players buy to use it has a use.
#include <gmock/gmock.h>
#include <set>

#include "client/ui/inventory/ItemUse.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/ItemPacks.h"
#include "model/data/VendorCatalogs.h"

namespace {
bool HasUse(BlockType type) {
    return std::ranges::any_of(Entered<ItemUse>::All(), [type](const ItemUse* use) { return use->fits(type); });
}
}  // namespace

TEST(ItemUses, WhatIsSoldToBeUsedHasAUse) {
    std::set<std::string> useless;
    const auto see = [&](InventoryKey item) {
        if (item.itemType == InventoryItemType::Consumable && ConfigData::CanConsumableBeConsumed(item.blockType) &&
            !HasUse(item.blockType))
            useless.insert(std::string(NameOf(item.blockType)));
    };
    for (const auto& [category, packs] : ItemPacks::itemPacks)
        for (const ItemPack& pack : packs)
            for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
                for (const PackDrop& drop : *drops) see(drop.item);
    for (const auto& [type, catalog] : VendorCatalogs::catalogs)
        for (const VendorCatalogItem& offer : catalog.availableItems) see(offer.soldItem);
    EXPECT_THAT(useless, testing::IsEmpty());
}
