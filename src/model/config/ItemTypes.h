// Properties of items from the blocks table that aren't plain numbers. An END_OF... isn't a value but their number.
#pragma once
#include <cstdint>

// The form in which an item is held; together with the block type it identifies the item.
enum class InventoryItemType : std::uint8_t {
    Block,
    BlockBackground,
    Seed,
    BlockWater,
    WearableItem,
    Weapon,
    Throwable,
    Consumable,
    Shard,
    Blueprint,
    Familiar,
    FAMFood,
    BlockWiring
};

// The display group of an item. The inventory shows the groups in this order.
// clang-format off
enum class InventoryOrderType : std::int32_t {
    None, ConsumableEvents, ConsumableIngredients, ConsumablePotions, ConsumableBlueParticles,
    ConsumableNetherworldScrolls, ConsumableDeepNetherScrolls, ConsumableNetherTokens, ConsumablePetAdventureTokens,
    ConsumableTreasurePouches, ConsumableTreasureChests, ConsumableTreasureKeys, ConsumablePresents,
    ConsumableFossils, ConsumableGraffiti, ConsumableWireworks, ConsumableOrbs, ConsumableWeatherOrbs,
    ConsumableLightingOrbs, ConsumableRecalls, ConsumableMessages, ConsumableCards, ConsumableCardPacks,
    ConsumableCardBacks, ConsumableFishingLureBasicCommons, ConsumableFishingLureCommons,
    ConsumableFishingLureUncommons, ConsumableFishingLureRares, ConsumableFishingLureUltraRares, ConsumableFish,
    ConsumableFishingIngredient, ConsumableMiningNuggets, ConsumableMiningNuggetStones, ConsumableMiningKeys,
    ConsumableMiningTokens, ConsumableMiningRepair, ConsumableMiningIngredient, ConsumableMiningGemstones,
    ConsumableJetRaceIngredient, ConsumableJetRaceCrests, Throwables, ConsumableVirtualPets, PetFoods, PetMedicines,
    FAMFoodCookies, FAMFoodCandys, FAMFoodJellos, FAMFoodSandwiches, Familiars, WeaponPickaxes, WeaponSwords,
    WeaponAxes, WeaponHammers, WeaponSpears, WeaponGuns, WeaponShields, WeaponGenerics, WeaponFishing,
    WeaponMeleeHeavy, WeaponMeleeArcane, WearableBasic, WearableBackhands, WearableHelmets, WearableHats,
    WearableHatLights, WearableHairs, WearableGlasses, WearableMasks, WearableMasksLiving, WearableTeeth,
    WearableMoustaches, WearableBeards, WearableGloves, WearableRings, WearableNecks, WearableEarrings,
    WearableContactLenses, WearableMagic, WearableCapesHooded, WearableCapes, WearableWings, WearableJetpacks,
    WearableBackDecorations, WearableTails, WearableShirtTops, WearableShirtShortSleeves, WearableShirtLongSleeves,
    WearableHoodies, WearableJackets, WearableOveralls, WearableDress, WearableCostumes, WearableArmors,
    WearablePantsShort, WearablePantsLong, WearableSkirts, WearableTights, WearableShoes, WearableShoesSpecial,
    WearableMountsFlying, Seeds, Waters, WaterQuicksands, WaterFogs, BlockJellos, BlockBricks, BlocksColored,
    BlocksFantasy, BlockNotes, Blocks, BlockTrapBlocks, BlockLockParts, BlockLocks, BackgroundWindows,
    BackgroundBricks, Backgrounds, BlockChairs, BlockTables, BlockPortals, BlockStorages, BlockSigns, BlockFences,
    BlockDoors, BlockHatches, BlockLights, BlockVegetations, BlockPropsFunctionals, BlockPropsSound,
    BlockPropsDecorations, BlocksMiningGemstoneTrophy, BlocksFishingTrophy, BlocksFishingTrophyTournament,
    BlockPlatforms, BlockPlatformTraps, BlockTrapProps, BlockBattleBarriers, BlockMedals, BlockFossils, BlockGraffiti,
    BlockPet, BlockButterflyCommons, BlockButterflyUncommons, BlockButterflyRares, BlockButterflyUltraRares,
    BlockButterflyLegendaries, BlockWiringTriggers, WiringLogicGates, ShardCommons, ShardUncommons, ShardRares,
    ShardUltraRares, ShardLegendaries, BlueprintOrbs, BlueprintSwords, BlueprintHats, BlueprintMasks, BlueprintGloves,
    BlueprintNecks, BlueprintCapes, BlueprintWings, BlueprintJetpacks, BlueprintChassisMountFlying, BlueprintShirts,
    BleprintOveralls, BlueprintPants, BlueprintShoes, BackgroundsBrindle, BlockPropsBrindle, BlocksBrindle,
    END_OF_THE_ENUM
};
// clang-format on

// The inventory's tabs, and the filters below them.
enum class InventoryMainCategoryType : std::int32_t {
    Blocks,
    Backgrounds,
    Props,
    Wearables,
    Weapons,
    Familiars,
    Shards,
    Seeds,
    Misc,
    END_OF_THE_ENUM
};
// clang-format off
enum class InventorySubCategoryType : std::int32_t {
    All, BlocksGeneric, BlocksBricks, BlocksColored, BlocksFantasy, BlocksTraps, BlocksLiquids, BlocksLocks,
    BackgroundsGeneric, BackgroundsBricks, BackgroundsColored, BackgroundsWindows, PropsGeneric, PropsFurniture,
    PropsPortals, PropsDoors, PropsLights, PropsVegetation, PropsFunctional, PropsTraps, PropsSpecial, WearablesHair,
    WearablesHead, WearablesShirts, WearablesPantsAndSkirts, WearablesOutfits, WearablesHandItems, WearablesShoes,
    WearablesBackItems, WearablesFlyingMounts, WeaponPickaxes, WeaponsSwords, WeaponsAxes, WeaponsHammers,
    WeaponsSpears, WeaponsGuns, WeaponsOther, FamiliarsFood, FamiliarsFamiliars, SeedsBlocks, SeedsBackgrounds,
    SeedsProps, SeedsLiquids, MiscConsumables, MiscIngredients, MiscFertilizers, MiscFishes, MiscMiningGemstones,
    MiscBlueprints, MiscQuestItems, MiscWiringGates, END_OF_THE_ENUM
};
// clang-format on

enum class ShardRarity : std::int32_t { Common, Uncommon, Rare, UltraRare, Legendary };

enum class Elements : std::int32_t { Earth, Air, Fire, Water, Dark, Light, COUNT };

enum class Currency : std::int32_t { None, Gem, RediDore };  // gems and byte coins

// How rare an item is, by whatever rule applies to its kind.
enum class ItemRollValuation : std::int32_t {
    None,
    Common,
    Uncommon,
    Rare,
    UltraRare,
    Legendary,
    LegendaryPlus,
    END_OF_ENUM
};

// The tool that a block has to be used with.
enum class PlayerTool : std::uint8_t { NoTool, WrenchTool, WiringTool };

// How an item is held and swung.
enum class HandItemType : std::int32_t { Melee, Gun, MeleeHeavy, MeleeArcane };

// How a worn item changes jumping.
enum class PlayerJumpMode : std::int32_t {
    Normal,
    Double,
    LongJump,
    Parachute,
    Rocket,
    ContinuousJumping,
    Triple,
    MountFlying
};

// How a tile's pictures change over time.
enum class SpriteAnimationType : std::int32_t {
    None,
    LightWithNoise,
    Basic,
    Effect,
    SteadyLight,
    FadeInOut,
    EffectRandomCooldown,
    BasicNotLooping,
    EffectRandomCooldownWithFadeAndPosition,
    Dice,
    Trap,
    Door,
    Ghost,
    Firefly,
    ButterflyDay,
    ButterflyNight,
    WarningLight
};

// The drawing layers of a world, from the back to the front. A layer "with alpha" follows its plain one.
// clang-format off
enum class BlockSortingLayerType : std::uint8_t {
    Default, Background, BackgroundWithAlpha, BackgroundEffects, PropsShadow, PropsShadowWithAlpha, Props,
    PropsWithAlpha, PropsEffects, BlockShadow, BlockShadowWithAlpha, PropsWithLight, TrapProjectiles,
    BlockWithAlphaBeforeBlock, PlayerUnderWater, Block, Water, TreeBlockImageBackground, TreeBlockImage,
    TreeBlockImageWithAlpha, FreeSpace, BlockDamage, Collectable, CollectableWithAlpha, CollectableClothes,
    CollectableSeeds, CollectableGems, AIEnemy, AIPet, Player, PlayerEffects, FrontShadow, FrontShadowWithAlpha,
    Front, FrontWithAlpha, FrontEffects, WorldText, BlockWiring, LockBorders, Weather, Lighting, DieDieDie, FogOfWar,
    END_OF_ENUM
};
// clang-format on
