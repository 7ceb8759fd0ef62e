// Every kind of sound effect. The numbers are sent, as others hear what a player does.
#pragma once
#include <cstdint>

#include "base/EnumNames.h"

// clang-format off
enum class SoundType : std::int32_t {
    CollectItem, CollectGem, ChangeWearable, BreakBlock, PlayerHit, PlayerShoot, BlockTakeHit, CreateBlock,
    ActivateBlock, DeactivateBlock, EnterWater, ExitWater, ButtonClick, TrapDoAction, GotHitFromBlock,
    PlayerDying, GoInPortal, GoOutPortal, PlayerBounce, PlayerBounceWithJump, PlayerJump, PlayerLanding,
    PlayerStep, GoInTo, GoOutFrom, LotteryChange, LotteryResult, LevelUpPlayer, ChangeBackground, PlayerWings,
    OpenWrenchMenu, CloseWrenchMenu, MoveItemToContainer, TakeItemFromContainer, OtherPlayerDying, PlantSeed,
    CrossbreedSeed, GotHitFromOtherPlayer, TradeAccept, TradePopup, TradeSuccess, TradeAddItemToSlot,
    TradeTakeItemFromSlot, OtherPlayerEnterWorld, OtherPlayerExitWorld, FriendRequestSent, TradeWarning,
    SelectionClick, PurchaseSuccess, PurchaseFail, ClaimNormalPrize, ClaimMainPrize, BonusRaffle, ShopFlipCard,
    ShopFlipCardRare, ShopFlipCardUltraRare, PrizeAcquired, ClaimPrizeShow, ThrowBlock, AchievementNotify,
    StarHit, PotsOfGemsEventStart, PotsOfGemsEventFail, PotsOfGemsEventSuccess, PrivateMessageNotification,
    LockCompress, PlayerRocketEmpty, ShopFlipCardLegendary, BlockTakeHitExtraAudio, DeathByBlock,
    CollectItemFromGiftBox, DailyQuestCompletedNotification, Fertilized, SummonAppear, SummonDisappear,
    SummerEventStart, SummerEventFail, SummerEventSuccess, PlayerStepExtra, PlayerJumpExtra, PlayerLandingExtra,
    ChangeFamiliar, PuzzleDrag, PuzzleSolved, PuzzleFail, BattleOn, BattleOff, BattleKill, BattleCrit,
    SpiritAppear, SpiritDisappear, SpiritDying, ChangePlayerCostume, PlayerCostumeWerewolfBodyExpression,
    ResetPlayerCostume, HalloweenTowerStart, HalloweenTowerEnd, CostumeDying, HalloweenTowerCounter,
    HalloweenTowerDying, GotHitFromAIEnemy, AIEnemyGemBurst, AIEnemyPreCharge, AIEnemyStep, AIEnemyShoot,
    AIEnemyDying, AIEnemyChargeStep, NetherStart, NetherExitOpen, CollectItemWithSpecialAudio, NetherEndSuccess,
    NetherEndFail, NetherWorldNotification, FireworksLaunch, FireworksExplosion, FireworksCrackle,
    XmasSnowflakeDying, UseSrollEffect, DeepNetherExitOpen, DeepNetherStart, DeepNetherEndSuccess,
    DeepNetherEndFail, DeepNetherNotification, AIEnemyEnemyDieBurst, ValentinesDayHeartDying,
    ButterflyDisappear, EasterEggAppear, EasterEggDisappear, BlueParticleAppear, BlueParticleDisappear,
    BlueParticleDying, ActivateNetherGroupPortal, DeactivateNetherGroupPortal, UseRecycler,
    ActivateLabExitPortal, ActivateBluePortal, DeactivateBluePortal, AIEnemySelfDestruction,
    LabBossRoomDoorOpen, LabBossJetStart, AIEnemyActivateAnimation, AIEnemyPreStomp, AIEnemyStomp,
    BossDyingSmallExplosion, BossDyingLargeExplosion, LabStart, DefeatTheBoss, LabEndSuccess, LabEndFail,
    LabTopNotification, LabBossCrash, NoobLockUpgrade, WishingWellThrowCoin, WishingWellPrize1,
    WishingWellPrize2, WishingWellPrize3, WishingWellPrize4, SwordInStoneSuccess, UsePotion, PotionEffectEnd,
    WishingWellPrize5, WishingWellPrize6, WishingWellPrize7, ExtraDropFromAIEnemy, Recall, FishingStart,
    FishStrikes, FishLost, FishingBaitStolen, FishRun, FishLandButtonActivated, FishCaught, FishPopupWin,
    FishPopupLose, FishSuccess, FishHook, FishRunRemote, FishLostRemote, FishSuccessPersonalRecord,
    FishSuccessWorldRecord, FishSuccessTopTenRecord, FishingTournamentTicketEnd, PlayerDyingExplosion,
    BadBowels, PlayerDyingDieCloud, OtherPlayerDyingDieCloud, Typewriter, CinematicsEnd, TutorialPodEffect,
    RiftDisappear, WiringUseTool, WiringConnect, WiringDisconnect, WiringCancel, WorldScreenshot, ChangeWeather,
    LevelUpClan, NetherBossWraithShieldAppear, NetherBossWraithShieldDisappear, PetTalk1, PetTalk2, PetEat1,
    PetAngry1, PetClean, PetFreeze, PetAdventureStartEnd, PetInteractSuccess, ChangeLighting,
    ActivatePortalCryptic, DeactivatePortalCryptic, BlockTakeHitWeaponBroken, WeaponPickaxeBroken, AIEnemySpawn,
    AIEnemyDisappear, MiningStart, PickaxeRepair, PickaxeUpgrade, InsertCoin, RouletteSpin,
    RoulettePrizeOneStar, RoulettePrizeTwoStar, RoulettePrizeThreeStar, RoulettePrizeFourStar,
    RoulettePrizeFiveStar, MountFlyingEngine, ActivateJetRaceGroupPortal, DeactivateJetRaceGroupPortal,
    PlayerDyingFlyingMountExplosion, PlayerActivatedJetRaceAwardGate, JetRaceSawStop, InsertCoin2, JetRaceStart,
    JetRaceEnd, JetRaceCounter, JetRaceDying, BestSetCardAppear, BestSetCardSelect, BestSetWin, BestSetBadge,
    CardCollectionMoveToDeck, CardCollectionRemoveFromDeck, CardCollectionDust, CardCollectionCraft,
    CardCollectionToInventory, CardConsumeCardFromInventory, CardPackOpen, CardPackCardReveal,
    CardPackCardRevealGold, CardGameOpenBoard, CardGameStartDeck, CardGameDealFromDeck, CardGameStartPlayerTurn,
    CardGameEndPlayerTurn, CardGameSelectCard, CardGameCardToBoard, CardGameDuel, CardGameYouWin,
    CardGameOpponentWin, CardGameNumericTimerChange, CardGameNumericTimerZero, CardGameOpenUI, CardGameMoveCard,
    CardCollectionAddToDeck, CardGameEffectOrActionImpact, CardGameDiscardFromDeck,
    CardGameTournamentWinningStreakWin, CardGameTournamentWinningStreakLose, CardGameTournamentLeagueReach,
    CardGameTournamentLastLeagueReach, CardGameTournamentWinningStreakBonus, CardGameRankUp,
    CardGameLegendTierUp, NONE
};
// clang-format on
template <>
inline constexpr std::size_t EnumNames::valueCount<SoundType> = 512;
