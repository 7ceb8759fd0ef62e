// The display groups of block types, in the order in which an inventory shows them.
#pragma once
#include <cstdint>

// PlaceOf and BlockTypeComesBefore compare these by number, so moving a name moves its whole group
// in the list. The numbers are given by position, from None at 0; a name put in the middle raises
// all that follow.
enum class InventoryOrderType : std::int32_t {
    // clang-format off
    None, ConsumableEvents, ConsumableIngredients, ConsumablePotions, ConsumableBlueParticles,
    ConsumableNetherworldScrolls, ConsumableDeepNetherScrolls, ConsumableNetherTokens, ConsumablePetAdventureTokens,
    ConsumableTreasurePouches, ConsumableTreasureChests, ConsumableTreasureKeys, ConsumablePresents,
    ConsumableFossils, ConsumableGraffiti, ConsumableWireworks, ConsumableOrbs, ConsumableWeatherOrbs,
    ConsumableLightingOrbs, ConsumableRecalls, ConsumableMessages, ConsumableCards, ConsumableCardPacks,
    // Lures run from the common to the rare. Here the group itself carries the rarity, and it is
    // compared before the item's own.
    ConsumableCardBacks, ConsumableFishingLureBasicCommons, ConsumableFishingLureCommons,
    ConsumableFishingLureUncommons, ConsumableFishingLureRares, ConsumableFishingLureUltraRares, ConsumableFish,
    ConsumableFishingIngredient, ConsumableMiningNuggets, ConsumableMiningNuggetStones, ConsumableMiningKeys,
    ConsumableMiningTokens, ConsumableMiningRepair, ConsumableMiningIngredient, ConsumableMiningGemstones,
    // Throwables stand among the consumables: after the jet race crests and before the virtual
    // pets.
    ConsumableJetRaceIngredient, ConsumableJetRaceCrests, Throwables, ConsumableVirtualPets, PetFoods, PetMedicines,
    FAMFoodCookies, FAMFoodCandys, FAMFoodJellos, FAMFoodSandwiches, Familiars, WeaponPickaxes, WeaponSwords,
    WeaponAxes, WeaponHammers, WeaponSpears, WeaponGuns, WeaponShields, WeaponGenerics, WeaponFishing,
    // The last of the weapon groups, which together come before the first wearable one.
    WeaponMeleeHeavy, WeaponMeleeArcane, WearableBasic, WearableBackhands, WearableHelmets, WearableHats,
    WearableHatLights, WearableHairs, WearableGlasses, WearableMasks, WearableMasksLiving, WearableTeeth,
    WearableMoustaches, WearableBeards, WearableGloves, WearableRings, WearableNecks, WearableEarrings,
    WearableContactLenses, WearableMagic, WearableCapesHooded, WearableCapes, WearableWings, WearableJetpacks,
    WearableBackDecorations, WearableTails, WearableShirtTops, WearableShirtShortSleeves, WearableShirtLongSleeves,
    WearableHoodies, WearableJackets, WearableOveralls, WearableDress, WearableCostumes, WearableArmors,
    WearablePantsShort, WearablePantsLong, WearableSkirts, WearableTights, WearableShoes, WearableShoesSpecial,
    // PlaceOf puts seeds here whatever their block's group is, so they follow the wearables and
    // come before the waters. Among themselves ordinary seeds go by the block's group: one of
    // BlockBricks comes before one of Blocks.
    WearableMountsFlying, Seeds, Waters, WaterQuicksands, WaterFogs, BlockJellos, BlockBricks, BlocksColored,
    BlocksFantasy, BlockNotes, Blocks, BlockTrapBlocks, BlockLockParts, BlockLocks, BackgroundWindows,
    BackgroundBricks, Backgrounds, BlockChairs, BlockTables, BlockPortals, BlockStorages, BlockSigns, BlockFences,
    BlockDoors, BlockHatches, BlockLights, BlockVegetations, BlockPropsFunctionals, BlockPropsSound,
    BlockPropsDecorations, BlocksMiningGemstoneTrophy, BlocksFishingTrophy, BlocksFishingTrophyTournament,
    BlockPlatforms, BlockPlatformTraps, BlockTrapProps, BlockBattleBarriers, BlockMedals, BlockFossils,
    BlockGraffiti, BlockPet, BlockButterflyCommons, BlockButterflyUncommons, BlockButterflyRares,
    // Shards too are split by rarity, from common to legendary, so all common shards precede the
    // first uncommon one.
    BlockButterflyUltraRares, BlockButterflyLegendaries, BlockWiringTriggers, WiringLogicGates, ShardCommons,
    ShardUncommons, ShardRares, ShardUltraRares, ShardLegendaries, BlueprintOrbs, BlueprintSwords, BlueprintHats,
    BlueprintMasks, BlueprintGloves, BlueprintNecks, BlueprintCapes, BlueprintWings, BlueprintJetpacks,
    BlueprintChassisMountFlying, BlueprintShirts, BleprintOveralls, BlueprintPants, BlueprintShoes,
    // These three groups come after the blueprints, apart from the other backgrounds, props and
    // blocks. The end marker must stay last: as counting starts at 0, its number equals the count
    // of the groups, None included.
    BackgroundsBrindle, BlockPropsBrindle, BlocksBrindle, END_OF_THE_ENUM
    // clang-format on
};
