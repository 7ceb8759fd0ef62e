// Enumerations shared by worlds, placed items, tables and messages. Their numbers are stored and sent. An END_OF_ENUM
// isn't a value but their number.
#pragma once
#include <cstdint>

// The four layers.
enum class LayerType : std::int32_t { Block, Background, Water, Wiring };

// Fixed layouts and generated worlds.
enum class WorldLayoutType : std::int32_t {
    Basic,
    BasicWithBots,
    PerformanceTestFull,
    PerformanceTestFullWithoutBots,
    PerformanceTestFullWithoutCollectables,
    PerformanceTestFullWithoutBotsAndCollectables,
    EmptyWhenIniting,
    PerformanceTestMedium,
    BasicWithCollectables,
    PerformanceTestFullWithoutBotsAndCollectablesAndTrees,
    PerformanceTestFullWithoutTrees,
    PerformanceTestMediumWithoutBots,
    PerformanceTestMediumWithoutCollectables,
    PerformanceTestMediumWithoutBotsAndCollectables,
    PerformanceTestMediumWithoutBotsAndCollectablesAndTrees,
    PerformanceTestMediumWithoutTrees,
    HalloweenTower,
    NetherWorld,
    DeepNether,
    SecretBaseLaboratory,
    HomeWorld,
    GeneratedMine,
    JetRace
};

// The world's background picture.
enum class LayerBackgroundType : std::int32_t {
    ForestBackground,
    NightBackground,
    SpaceBackground,
    DesertBackground,
    IceBackground,
    StarBackground,
    CandyBackground,
    HalloweenTowerBackground,
    CemeteryBackground,
    NetherBackground,
    CityBackground,
    BlueSkyBackground,
    JetRaceBackground
};

// The world's weather effect.
enum class WeatherType : std::int32_t {
    None,
    HeavyRain,
    PixelTrail,
    SandStorm,
    LightRain,
    LightSnow,
    SnowStorm,
    DeepNether,
    Halloween,
    HalloweenTower,
    Hearts,
    Mining,
    AuroraBorealis,
    Armageddon,
    END_OF_ENUM
};

// The world's darkness.
enum class LightingType : std::int32_t { None, Dark, Mining, LesserDark, GreatDark, END_OF_ENUM };

// Hit classes of blocks and of the tools that hit them.
enum class BlockClass : std::int32_t {
    GroundGeneric,
    GroundSoft,
    GroundHard,
    GroundMining,
    GroundVegetation,
    GroundIndestructible,
    WeaponGeneric,
    WeaponBlade,
    WeaponPickaxe,
    WeaponGun,
    WeaponPickaxePoor,
    WeaponPickaxeGood,
    WeaponPickaxeEpic
};

// Material of a block for hit sounds and effects.
enum class BlockMaterialClass : std::int32_t {
    Generic,
    Metal,
    Stone,
    Wood,
    Ground,
    Tree,
    Indestructible,
    Cow,
    Sheep,
    Chicken,
    HardStone,
    EventItemStPatricks,
    Gooey,
    EventItemSummer,
    Sauna,
    Crystal,
    END_OF_ENUM
};

// The five gem kinds.
enum class GemType : std::int32_t { Gem1, Gem2, Gem3, Gem4, Gem5 };

// Biome of a new world.
enum class BasicWorldBiome : std::int32_t { Forest, Empty, Winter, Desert, Alien };

// Battle state of an area.
enum class BattleState : std::int32_t { Off, DefaultBattle, FactionBattle };

// Whether enemies act.
enum class AIEnemyActionState : std::int32_t { None, Waiting, Active };

// Whether pets act.
enum class AIPetActionState : std::int32_t { None, Waiting, Active };

// The kind of world, derived from the world's name.
enum class WorldType : std::int32_t {
    Default,
    Tutorial,
    DailyBonus,
    Igor,
    HalloweenTower,
    NetherWorld,
    LeprechaunCave,
    SummerQuest,
    DailyQuest,
    DeepNether,
    VantoraStation,
    SecretBaseLaboratory,
    SuperHero,
    Tutorial2,
    LoreWorld,
    LoreWorld2,
    LoreWorldPublic,
    VantoraMines,
    GeneratedMine,
    Hangar,
    JetRace,
    Fishing101,
    Lounge
};

// Facing of placed items, traps and beams.
enum class BlockDirection : std::int32_t { None, Center, Up, Right, Down, Left, END_OF_ENUM };

// The world's gravity.
enum class GravityMode : std::int32_t { Normal, Low, High, END_OF_THE_ENUM };

// What players say a world is for.
enum class WorldTag : std::int32_t {
    None,
    Trading,
    Platformer,
    Farming,
    Hangout,
    Informative,
    Story,
    PixelArt,
    Breaking,
    UnderConstruction,
    PvP,
    Storage,
    Collection,
    Fishing,
    Clan,
    DynamicWorld
};

// Events that the server starts in a world.
enum class WorldRandomEventType : std::int32_t {
    Unknown,
    None,
    StPatricks,
    EasterEggHunt,
    Summer,
    HalloweenSpirits,
    HalloweenTower,
    ThanksGiving,
    FindependenceDay,
    XmasSnowflakes,
    VantoraAnniversary,
    ValentinesDay,
    CommissionEvent,
    ButterflyEvent,
    FridayTheThirteenth,
    CincoDeMayo,
    SuperHero,
    FlowersOfSummer,
    ArchaeologyBoost,
    GraffitiBoost,
    RiftEvent,
    TreasureBoost,
    ChineseNewYear,
    FishingPiranha,
    NetherBossWraith,
    FarmingFrenzy,
    ClanXPBoost,
    GoneFishing,
    PotionBoost,
    ButterflySeason,
    ClanGemBoost,
    RecycleEvent,
    JetRaceDiscount,
    END_OF_THE_ENUM
};

// Events that are only in the calendar.
enum class WorldFakeRandomEventType : std::int32_t {
    None,
    PetOwnersDay,
    FourthOfJuly,
    XmasCalendar,
    Fireworks,
    FishingTournament,
    ValentinesDaySelfie,
    TheBestSet,
    CardSeason,
    END_OF_THE_ENUM
};

// The piece of a waterfall that a water tile shows.
enum class WaterFallAnimationType : std::int32_t { Top, Bottom, Both, None };
