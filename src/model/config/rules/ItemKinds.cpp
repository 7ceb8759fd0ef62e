#include "model/config/rules/ItemKinds.h"

#include "model/config/blocks/BlockTable.h"
#include "model/world/BlockSet.h"

using enum BlockType;

bool ConfigData::IsBlockButterfly(BlockType type) {
    return type >= ButterflyDayZebraLongtail && type <= ButterflyNightEmeraldHawkMoth;
}

bool ConfigData::IsBlockFamiliar(BlockType type) {
    return GetBlockTypeInventoryItemType(type) == InventoryItemType::Familiar;
}

std::int32_t ConfigData::GetBlockDurability(BlockType type) {
    switch (type) {
        case WeaponPickaxeCrappy: return 5000;
        case WeaponPickaxeFlimsy: return 5500;
        case WeaponPickAxe:
        case WeaponPickaxeBasic: return 6000;
        case WeaponPickaxeSturdy: return 6500;
        case WeaponPickaxeHeavy: return 7000;
        case WeaponPickaxeMaster: return 8000;
        case WeaponPickaxeEpic:
        case WeaponPickaxeDark: return 10000;
        default: return 0;
    }
}

bool ConfigData::CanConsumableBeConsumed(BlockType type) {
    // Kept for crafting, trading, feeding or throwing.
    static constexpr BlockSet kept{CloverLeaf,
                                   CollectableQuestSummer,
                                   LockPart,
                                   BoneDust,
                                   CollectableLostSoulHalloween,
                                   ConsumableNetherFlameStone,
                                   ConsumableNetherSpark,
                                   Spraycan,
                                   ConsumableBlueParticle,
                                   NetherSoul,
                                   LabBolt,
                                   ExtraDropSnail,
                                   ExtraDropShinyPebble,
                                   ExtraDropFeather,
                                   Recall,
                                   HalloweenCandy,
                                   ConsumableMessageBottleEmpty,
                                   ConsumableMessageBottleNote,
                                   ConsumableEpicPWRStone,
                                   ConsumableTreasureKeyBronze,
                                   ConsumableTreasureKeySilver,
                                   ConsumableTreasureKeyGolden,
                                   PetFoodDogBasic,
                                   PetFoodDogPremium,
                                   PetFoodCatBasic,
                                   PetFoodCatPremium,
                                   PetFoodSlimeBasic,
                                   PetFoodSlimePremium,
                                   PetMedicineBasic,
                                   PetMedicinePremium,
                                   ConsumableBubblegumTokenBronze,
                                   ConsumableBubblegumTokenSilver,
                                   ConsumableBubblegumTokenGold,
                                   ConsumableMineKeyLevel2,
                                   ConsumableMineKeyLevel3,
                                   ConsumableMineKeyLevel4,
                                   ConsumableMineKeyLevel5,
                                   ConsumableMiningPickaxeRepairKit,
                                   MiningDarkStone,
                                   ConsumableMiningToken,
                                   IngredientZombieHand,
                                   FishingIngredientFishBone,
                                   JetRaceIngredientSilver,
                                   JetRaceIngredientGold,
                                   JetRaceCrestSilver,
                                   JetRaceCrestGold,
                                   JetRaceIngredientEaster,
                                   JetRaceIngredientHalloween,
                                   JetRaceIngredientXmas};
    return !kept.Contains(type) && !IsFish(type) && !IsFishingLure(type) && !IsFishingIngredient(type) &&
           !IsBlockMiningGemstone(type) && !IsMiningIngredient(type) && !IsMiningNugget(type);
}

SelectedTool ConfigData::GetSelectedToolByInventoryItemType(InventoryItemType itemType, BlockType type) {
    switch (itemType) {
        case InventoryItemType::Block: return SelectedTool::SetBlockLayer;
        case InventoryItemType::BlockBackground: return SelectedTool::SetBlockBackgroundLayer;
        case InventoryItemType::Seed: return SelectedTool::SetSeed;
        case InventoryItemType::BlockWater: return SelectedTool::SetBlockWaterLayer;
        case InventoryItemType::BlockWiring: return SelectedTool::SetBlockWiringLayer;
        case InventoryItemType::Consumable:
            if (type == BlockType::Recall) return SelectedTool::Recall;
            if (IsFishingLure(type)) return SelectedTool::Bait;
            if (type == PotionWerewolf || IsConsumablePotion(type)) return SelectedTool::Potion;
            if (type == ConsumableMessageBottleEmpty) return SelectedTool::ThrownMessage;
            break;
        default: break;
    }
    return IsBeltEquipTool(type) ? SelectedTool::ToolWiring : SelectedTool::Fist;
}
