// Enumerations in a player's record. Their numbers are stored and sent.
#pragma once
#include <cstdint>

enum class Gender : std::int32_t { Male, Female };
enum class AdminStatus : std::int32_t { None, Moderator, Admin, Influencer };
enum class CameraZoomLevel : std::int32_t { ExtraFar, Far, Normal, Near };
enum class PlayerCostumeType : std::int32_t { None, Werewolf };
enum class ClanFaction : std::int32_t { None, Light, Dark };
enum class ClanMemberRank : std::int32_t { None, Rookie, Member, Veteran, Elder, CoLeader, Leader };

// The progress in the forced introduction.
enum class TutorialState : std::int32_t {
    NotStarted,
    CharacterCreation,
    TutorialWorld,
    TutorialCompleted,
    TutorialPhase1,
    TutorialPhase2,
    TutorialPhase3,
    TutorialPhase4
};

// Whether an item fits into the inventory.
enum class PickUpResult : std::uint8_t { StackFull, NoSpace, Partial, All, NotAllowed };
// The result of spending gems or byte coins.
enum class UseResult : std::uint8_t { NotEnough, InvalidAmount, Success };
// Whether the player and a mannequin can swap clothes.
enum class SwapClothesResult : std::uint8_t {
    Possible,
    NothingToSwap,
    NotEnoughSlots,
    StackFull,
    Error,
    Untradeable,
    CostumeActive,
    MountWorn
};

// Counters of what the player has done.
enum class StatisticsKey : std::int32_t {
    Blocks_Destroyed,
    Gems_Collected,
    Blocks_Placed,
    Items_Trashed,
    Trees_Harvested,
    Gems_Spent_In_Shop,
    ItemsCrafted,
    ShardsConverted,
    WorldsRated,
    QuestsCompleted,
    FAMFoodsCrafted,
    FamiliarsEvolved,
    BattleKills,
    BattleDeaths,
    FossilsAssembled,
    NetherWorldsFinished,
    AIEnemiesKilled,
    UniqueItemsCrossBred,
    DecayedSmallLocksDestroyed,
    DecayedWorldLocksDestroyed,
    ButterfliesCollected,
    GraffitiAssembled,
    LabSpeedrunsFinished,
    BestLabSpeedrunTime,
    PotionsCreated,
    FishCaught,
    VAEBuyRediDores,
    VAESellRediDores,
    BattleFactionKills,
    VAEFulfilledOrders,
    PetLevelReached,
    PetMinutesOnAdventure,
    MinesFinished,
    JetRacesFinished,
    CardsCollected,
    LAST_VALUE
};

// Contents with a version, of which the player's record stores the last one seen.
enum class GenericVersionType : std::int32_t { News, WotW, Help, OldFisherman, END_OF_ENUM };
// Items that new accounts can buy once at a first-time price.
enum class FTUESoldItemID : std::int32_t { None, FishingKit, MiningPickaxe, NetherScroll, HomeKit, END_OF_ENUM };

// An ordinary player's rights in a locked world or area.
enum class PlayerAuthorityLevel : std::int32_t { Basic, WorldOwner, WorldRights, WorldMinorRights };
