// Characters that stand in worlds to talk and trade. The numbers are stored and sent.
#pragma once
#include <cstdint>

// clang-format off
// What an information character talks about.
enum class InfoType : std::int32_t {
    Help, DailyBonus, WOTW, ValentinesDaySelfie, StPatricks, EasterEggHunt, FridayTheThirteenth, PetOwnersDay,
    CincoDeMayo, SuperHero, FourthOfJuly, Summer, FlowersOfSummer, Igor, OldFisherman, FishingGearSeller, FishMonger,
    ThanksGiving, Fireworks, XmasSnowflakes, VantoraAnniversary, ValentinesDay, Clan, ChineseNewYear, PetsMerrin, Mining,
    MiningGearSeller, MiningGemStone, MiningPickaxeUpgradeStation, JetRace, JetRaceMountSeller, BestSet, VIP, CardGame,
    END_OF_THE_ENUM
};
enum class InfoNPCVisualType : std::int32_t {
    HelpBot, DailyBonusBot, WOTWBot, MrValentine, Leprechaun, SuperHero, Summer, Igor, OldFisherman, FishingGearSeller,
    FishMonger, Clan, PetsMerrin, Mining, MiningGearSeller, MiningGemStone, MiningPickaxeUpgradeStation, JetRace,
    JetRaceMountSeller, BestSet, VIP, CardGame, END_OF_THE_ENUM
};
enum class QuestNPCVisualType : std::int32_t {
    Leprechaun, EasterBunny, Summer, Igor, Butterfly, SuperHero, END_OF_THE_ENUM
};
// Each vendor has a catalogue of the same number.
enum class VendorNPCVisualLookType : std::int32_t {
    NetherWorldVendor, VantoraStationNetherVendor, RediDoreExchangeVendor, SuperHeroVendor, DemonAltar, OldAltar,
    BlackTowerVendor, SuperHeroAltar, PetsVendorOdalys, MiningDarkVendor, MysteryMerchantVendor, END_OF_THE_ENUM
};
enum class VendorNPCCatalog : std::int32_t {
    NetherWorldVendorCatalog, VantoraStationNetherVendorCatalog, RediDoreExchangeVendorCatalog, SuperHeroVendorCatalog,
    DemonAltarCatalog, OldAltarCatalog, BlackTowerVendorCatalog, SuperHeroAltarCatalog, PetsVendorOdalysCatalog,
    MiningDarkVendorCatalog, MysteryMerchantVendorCatalog, END_OF_THE_ENUM
};
// clang-format on
