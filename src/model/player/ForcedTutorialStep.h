// The steps of the intro tutorial, in order. Each allows the player to do only one thing.
#pragma once
#include <cstdint>

// clang-format off
enum class ForcedTutorialStep : std::int32_t {
    Cinematics, MoveToPortal, Fall, Welcome, OpenInventory, SelectBlock, PlaceBlocks, BreakBlocksByButton, SelectFist1,
    BreakBlocksByTap, SelectSeeds, PlantSeeds, SelectFertilizer, Fertilize, SelectFist2, HarvestTrees, CollectCollectables,
    OpenOptionsMenuForBasicClothes, OpenShop, OpenItemPacks, OpenWearables, OpenBasicClothes, BuyBasicClothes, TapTheBox1,
    TapTheBox2, TapTheBox3, CloseClothes, TapAndHold, OpenItemInfo, CloseItemInfo, SelectFirstWearable, EquipFirstWearable,
    EquipSecondWearable, EquipThirdWearable, OpenOptionsMenuForMainMenu, GoToMainMenu, WaitNewWorldLoaded,
    OpenInventoryForLock, SelectLock, PlaceLock, OpenJournal, OpenQuestInfo, ClaimQuestInfo, End, END_OF_THE_ENUM
};
// clang-format on
