#include "world/items/DataFactory.h"

#include "config/blocks/BlockTable.h"
#include "world/items/Containers.h"
#include "world/items/Doors.h"
#include "world/items/Locks.h"
#include "world/items/Machines.h"
#include "world/items/NPCs.h"
#include "world/items/Pets.h"
#include "world/items/Portals.h"
#include "world/items/Rules.h"
#include "world/items/Seats.h"
#include "world/items/Signs.h"
#include "world/items/SmallRecords.h"
#include "world/items/Spawners.h"
#include "world/items/Trophies.h"
#include "world/items/Wiring.h"
#include "world/model/BlockSet.h"

namespace {
using enum BlockType;
using Maker = WorldItem (*)();

template <class Record>
WorldItem Make() {
    return std::make_shared<Record>();
}
template <class Record, auto field, auto value>
WorldItem MakeWith() {
    auto record = std::make_shared<Record>();
    (*record).*field = value;
    return record;
}

WorldItem MakeVIPDoor() {
    auto door = std::make_shared<IDoorLevelVIP>();
    door->isVIPOnly = true;
    door->minLevel = door->maxLevel = -1;
    return door;
}

struct Destination {
    const char *world, *name;
};
constexpr Destination netherworld{"NETHERWORLD", "Netherworld"}, secretBase{"SECRETBASE", "Secret Base"};
constexpr Destination jetRace{"JETRACE", "JetRace"};
template <const Destination& destination>
WorldItem MakeGroupPortal() {
    auto portal = std::make_shared<GroupPortalData>();
    portal->targetWorldID = destination.world;
    portal->name = destination.name;
    return portal;
}

// Each class with the kinds of items that it serves.
struct Family {
    Maker make;
    std::vector<BlockType> kinds;
};
const std::vector<Family>& Families() {
    // clang-format off
    static const std::vector<Family> families = {
        // Plain ones
        {Make<WorldItemBase>, {Brazier, Mushroom, LavaLamp, Lantern, Fireplace, FloorLamp, OldTV, EntrancePortal,
            HugeMetalFan, IronChandelier, Fountain, Stereos, ScifiLights, ScifiGenerator, HauntedMirror, CandleStand,
            YardLamp, FireBarrel, RadioactiveBarrel, FishBowl, ManekiNekoR, Gargoyle, Gramophone, ArrowSign, Fishtank,
            FlatScreenTV, SkullBlock, DiscoBall, OpenSign, MarbleFireplace, Bat, ParrotCage, CeilingLampWhite,
            DiscoBlock, CheckPoint, PennantBlack, Buzzsaw, GlowingContainer, MiniatureSpaceship, ScifiComputer,
            WinterBells, CloudPlatform, Cake, GummyBearOrange, GummyBearGreen, GummyBearRed, MushroomGreen,
            BunnyPlushToy, ChickPlushToy, Deflector, PinballBumper, SpringBoard, TrapdoorMetalPlatform, SpikeBall,
            ScoreBoard, DeathCounter, TaikoDrum, ManekiNekoL, KiddieRide, BattleScoreBoard, GlowBlockBlue,
            GlowBlockGreen, GlowBlockOrange, GlowBlockRed, OldWallLamp, Bonfire, RavenTree, VikingFigurehead,
            BlackCandles, PumpkinLantern, OuijaBoard, Spikes, ChurchBell, SpiderWeb, CheckpointBonfire, SpiralPillar,
            NetherLavaFall, NetherBridge, NetherPlatform, NetherDeathCounter, SnowLantern, HangingLeaves, TreeTrunk1,
            ScifiArrow, BoomBox, Spotlight, ConstructionBarricade, RuinsPillar, Shower, TwistedWoodPillar, EasterChicks,
            PsychoBunny, DrainPipeDark, DrainPipeLight, EmergencyStairsGrey, EmergencyStairsRed, MetalBeamBlock,
            NeonSignIcecream, NeonSignSoda, PhoneLinePole, PipeBlock, SewerPipeBlack, SewerPipeRusty, TrafficLights,
            Truss, UrbanArrowSign, LabElectricWireBlue, LabElectricWireLarge, LabElectricWireRed, LabHoseLarge,
            LabLightRed, DeflectorSuper, GravityModifier, LabHangarDoor1, LabHangarDoor2, LabHangarDoor3,
            LabHangarDoor4, SpotlightFloor, SuperHeroPinballBumper, SuperHeroSpringBoard, TikiTorch, XtremeSpeaker,
            WildBeeHive, VIPNeonSign, StereosGreen, FantasyBlueLight, FantasyRedLight, FantasyDarkPillar,
            FantasyDarkSign, FantasyDarkSupportBeam, FantasyLightPillar, FantasyLightSign, FantasyLightSupportBeam,
            FantasyPlatformLight, FantasyPlatformDark, TreeTrunkSilver, PumpkinLanternBlack, HugeMetalFanRed, RedCandle,
            CandySpikes, CelticColumn, StalactitesBrown, StalactitesGrey, StalagmitesBrown, StalagmitesGrey,
            AlienMushroom, AlienBlockRuins1, AlienBlockRuins2, AlienPillarRuins, AlienSlime, AlienTree, AlienArrowSign,
            AlienLightGreen, AlienLightPurple, AlienHangingLightGreen, AlienHangingLightPurple, AlienMine, AlienPipes,
            AlienPlatform, OnOffLight, WeatherMachine, SoapBubbleMachine, GreenRedLight, TrafficLightBlock,
            WarningLight, PalmTree, ShipGunPort, CannonBalls, GunnyBags, LongDinnerTable, OilLantern, Ratlines,
            RopeFence, ShipBoom, ShipCabinSupport, ShipMast, ShipPlatform, ShipRope, ShipWheel, TortureCage,
            WoodenBucket, WoodenPier, FireplaceGothic, LanternBlue, LanternRed, LanternGreen, PunchingBag, RockPillar,
            WallShelfWooden, WashingMachine, ClanQuestBot, BattleScoreBoardFaction, CheckPointFactionDark,
            CheckPointFactionLight, AnniversaryJukebox, PaperLantern, DarknessFactionLight, LightFactionLight,
            TimeFactionLight, PowerLift, CottonCandyPlatform, HeartLamp, CeilingLampLight, CeilingLampDark,
            TemplePillar, TempleRocks, TempleWoodenPlatform, TempleStonePlatform, TempleStoneTable, TempleBrazier,
            TempleHangingBrazier, TempleRoofLeft, TempleRoofRight, IvyPlant, SoapBubbleMachineFrog,
            MiningStalactitesTop, MiningStalactitesBottom, MiningBat, MiningSpider, JetRaceAwardGate1,
            JetRaceAwardGate2, JetRaceAwardGate3, JetRaceDoor, JetRacePinballBumper, JetRaceDoorEdge,
            JetRaceSquarePillar, JetRacePipe, JetRaceSpeedBoost, JetRaceElectricWireLarge, JetRaceTrampoline,
            JetRaceCyanDoorEdge, JetRaceCyanSquarePillar, SnowDrift, HangingLeavesSilver, SnowPillar, SpikesIce,
            BounceBlobGreen, BounceBlobOrange, BounceBlobPurple, TrapdoorWoodenPlatform, CandyWorm,
            JetRaceAwardGateEaster, AirTrampoline, GiantSunflower, JetRaceAwardGateCard160, JetRaceAwardGateCard160Gold,
            SoapBubbleMachineSun, JetRaceAwardGateHalloween, JetRaceAwardGateXmas, TreeTop, TreeTopSnowy, TreeTopSilver,
            TreeTrunkSnowy, SewerPipeBronze, UnderwaterPillar}},
        // Texts
        {Make<ISign>, {Sign, LEDSign, Gravestone, BookPodium, NoteBoard, Whiteboard, TombStone, Headstone, CelticCross,
            GraveSlant, GingerbreadSign, NetherSign, TombStoneMarble, HeartSign, AlienSign, MessagingComputer, LoreSign,
            ForSaleSign, WoodenSignPlanks, RoadMarkerStone, SignLocalized}},
        {Make<ISignSwitchableText>, {SignSwitchableTextWooden}},
        {Make<IRandomSign>, {HelloBot, GreenParrot, LoreBot, HelloBotSkeleton, LoreBotLeft}},
        {Make<TutorialBotData>, {TutorialBot}},
        // Doors and barriers
        {Make<IDoor>, {Door, GlassDoor, DungeonDoor, CastleDoor, BarnDoor, ScifiDoor, GlassDoorTinted, BonusDoorVIP,
            HatchWooden, HatchMetal, DungeonDoorWhite, DoorFactionDark, DoorFactionLight}},
        {Make<IDoorLevelVIP>, {DoorLevel, HatchLevel}},
        {MakeWith<IDoorLevelVIP, &IDoorLevelVIP::isVIPOnly, true>, {DoorLevelVIP, HatchLevelVIP}},
        {MakeVIPDoor, {DoorVIP, HatchVIP}},
        {Make<IDoorClan>, {DoorClan}},
        {Make<IBattleBarrier>, {BattleBarrierBasic, BattleBarrierBones, BattleBarrierLab}},
        {Make<IDisappearingBlock>, {DisappearingBlock, TrapdoorWired, DisappearingBlockSecret01,
            DisappearingBlockSecret02, DisappearingBlockSecret03, JetRaceForcefieldStart}},
        // Seats
        {Make<IReservedPosition>, {WoodenChair, Armchair, Throne, HotTub, GoldenToilet, BlackLeatherChair, Bed, Coffin,
            BarStool, WaterBed, MetalChairYellow, MetalChairBlue, MetalChairRed, MetalChairPink, MetalChairGreen,
            TVChair, Sargophagus, Bathtub, SwingChair, ArmChairLeopard, LifeGuardChair, ToiletSeat, ElectricChair,
            MimicCoffin, StreetBench, Sunchair, FantasyThroneDark, FantasyThroneLight, SwordThrone, AntiqueChair,
            BaroqueBed, AlienChair, AlienPodBlue, AlienPodPurple, Outhouse, CampingTent, WoodenStool, ArmchairWhite,
            BathtubGolden, BedBlack, SofaBrown, SofaRed, TempleBench, LoveThrone, HotTubGolden, WhoopeeCushion}},
        // Portals
        {Make<IPortal>, {VortexPortal, AnniversaryPortal, TutorialSleepPod, TutorialCablePortal}},
        {Make<PortalData>, {Portal, PortalWOTW, LabEnterPortal, PortalFactionDark, PortalFactionLight,
            PortalVantoraMines, PortalMineExit, PortalMiningEntry}},
        {Make<PortalPasswordData>, {PortalPassword}},
        {Make<LabExitPortalData>, {LabExitPortal}},
        {Make<PortalCrypticData>, {PortalCryptic}},
        {Make<RiftPortalData>, {RiftPortal}},
        {MakeGroupPortal<netherworld>, {NetherGroupPortal}},
        {MakeGroupPortal<secretBase>, {BluePortal}},
        {MakeGroupPortal<jetRace>, {JetRaceGroupPortal}},
        // Locks
        {Make<ILockWorld>, {LockWorld, LockGold, LockDiamond, LockClan, LockPlatinum, LockWorldDark, LockWorldNoob}},
        {MakeWith<ILockWorld, &ILockWorld::punchingAllowed, true>, {LockWorldBattle, LockWorldBattleFaction}},
        {Make<ILockSmall>, {LockSmall, LockMedium, LockLarge, LockBattle, LockBattleFaction}},
        // Containers
        {Make<IStorage>, {SmallChest, MirrorWardrobe, Wardrobe, GiantClam, StorageForUntradeables, BloodyChest,
            SmallChestBlackGold, AlienChest, ColaFridge}},
        {MakeWith<IStorage, &IStorage::maxStorageItems, 6>, {Safe}},
        {MakeWith<IStorage, &IStorage::maxStorageItems, 20>, {QuantumSafe}},
        {MakeWith<IStorage, &IStorage::maxStorageItems, 3>, {TinyChest}},
        {Make<IDonationBox>, {DonationBox, DonationBoxValentines}},
        {Make<IDisplay>, {DisplayBlock, AnniversaryDisplayBlock}},
        {Make<IMannequin>, {Mannequin}},
        {Make<IGiftBox>, {GiftBox, NetherGiftBox, LabGiftBox}},
        {Make<IGuestBook>, {GuestBook, GuestBookAnniversary}},
        // Signals and traps
        {Make<IWiringTrigger>, {WiringTriggerSwitch, WiringTriggerButton, WiringTriggerLever, WiringTriggerPressurePad,
            WiringTriggerProximitySensor, WiringTriggerButtonScifi, WiringTriggerPushButton,
            WiringTriggerGroundLeverWooden, WiringTriggerSwitchScifi, WiringTriggerPowerSwitch,
            WiringTriggerButtonStone, WiringTriggerPressurePadSecret}},
        {Make<IWiringTriggerCustom>, {WiringTriggerPressurePadCustom}},
        {Make<IWiringTriggerPuzzle>, {WiringTriggerPuzzleLoreLight, WiringTriggerPuzzleLoreDark}},
        {Make<ITrap>, {SpikeTrap, FireTrap, FireBallShooterTrap, NetherFireTrap, NetherSpikeTrap,
            NetherFireBallShooterTrap, ElectricTrap, LaserShooterTrap, SlimeShooterTrap, SpikeTrapHalloween, HeartTrap,
            FireballTriggerTrap, FlameConstantTrap, SpikeTriggerTrap, PoisonConstantTrap, PirateCannon, HalloweenCannon,
            JetRaceElectricConstantTrap, FrostTrap, FrostConstantTrap}},
        {MakeWith<ITrap, &ITrap::trapFrequencyType, TrapFrequencyType::ExtraFast>, {AlienTurret}},
        {MakeWith<ITrap, &ITrap::trapFrequencyType, TrapFrequencyType::Fast>, {PoisonTrap, ZombieTrap, LabPoisonTrap,
            ZombieTrapRed, AlienPoisonPlant, AlienTentacleTrap}},
        {MakeWith<ITrap, &ITrap::trapFrequencyType, TrapFrequencyType::Slow>, {TeslaSphere, LaserBeamTrap,
            AlienLaserTrap, TeslaSphereConstant}},
        // Characters and pets
        {Make<IQuestNPC>, {QuestNPC}},
        {Make<IVendorNPC>, {VendorNPC}},
        {Make<IInfoNPC>, {InfoNPC}},
        {Make<IPet>, {PetDog, PetCat, PetSlime}},
        // Machines and radios
        {Make<IFAMFoodMachine>, {MagicCauldron, FAMFoodMachine}},
        {Make<IFAMEvolverator>, {FAMEvolverator}},
        {Make<IColorOMat>, {ColorOMat}},
        {Make<IRecycler>, {RecyclerBasic}},
        {Make<IAdUnit>, {AdTV}},
        {Make<IChange>, {FantasyWell, FantasySwordInStone}},
        {Make<IFrequencyItem>, {AmateurRadio, AnniversaryRadio}},
        // Rules and spawners
        {Make<IRule>, {RuleBot}},
        {Make<IRuleWeapon>, {RuleBotWeapon}},
        {Make<IRulePotion>, {RuleBotPotion}},
        {Make<IRuleMount>, {RuleBotMount}},
        {Make<IBlockSpawner>, {TreasureSpawner, CheckPointSpawner}},
        {Make<IAIEnemySpawner>, {AIEnemySpawnerBasic}},
        // Trophies
        {Make<ITrophyFish>, {TrophyFishHerring, TrophyFishKingfish, TrophyFishButterflyfish, TrophyFishGoldfish,
            TrophyFishCarp, TrophyFishHalibut, TrophyFishSeaAngler, TrophyFishTuna, TrophyFishAcidPuffer,
            TrophyFishDumbFish, TrophyFishPiranha, TrophyFishCrab}},
        {Make<AwardTrophyData>, {TrophyFishingTournamentFirst, TrophyFishingTournamentSecond,
            TrophyFishingTournamentThird, TrophyFishingTournamentFirstBaby, TrophyFishingTournamentSecondBaby,
            TrophyFishingTournamentThirdBaby, TrophyFishingTournamentFirstFisherman,
            TrophyFishingTournamentSecondFisherman, TrophyFishingTournamentThirdFisherman, BestSetTrophy,
            CardSeasonsTrophyFirst, CardSeasonsTrophySecond, CardSeasonsTrophyThird}},
        {Make<ITrophy>, {WotwTrophy}},
        {Make<DiplomaData>, {Diploma}},
        // Others
        {Make<ICollectableState>, {ATM, Chicken, Cow, Sheep}},
        {Make<TorchData>, {Torch, MiningTorch, TorchUnholy, TorchBlue}},
        {Make<MailboxData>, {Mailbox}},
        {Make<SellOMatData>, {SellOMat}},
        {Make<DiceData>, {Dice}},
        {Make<ClanTotemData>, {ClanTotem}},
        {Make<DeepNetherExitData>, {DeepNetherExit}},
        {Make<NetherExitData>, {NetherExit}},
    };
    // clang-format on
    return families;
}

const std::array<Maker, blockTypeCount>& Makers() {
    static const auto makers = [] {
        std::array<Maker, blockTypeCount> table{};
        for (const Family& family : Families())
            for (const BlockType kind : family.kinds) table[std::size_t(kind)] = family.make;
        return table;
    }();
    return makers;
}

// How new items look that don't follow the blocks table.
// clang-format off
// Closed containers, open seats, locks that hold
constexpr BlockSet animatedWithAnotherSprite = closableSeats | BlockSet{SmallChest, Safe, MirrorWardrobe, Wardrobe,
    QuantumSafe, GiantClam, StorageForUntradeables, BloodyChest, SmallChestBlackGold, AlienChest, ColaFridge,
    DonationBox, DonationBoxValentines, TinyChest, LockSmall, LockMedium, LockLarge, LockWorld, LockGold, LockDiamond,
    LockClan, LockPlatinum, LockWorldDark, LockWorldBattle, LockBattle, LockWorldNoob, LockBattleFaction,
    LockWorldBattleFaction};
// Full animals, closed barriers
constexpr BlockSet animated{Chicken, Cow, Sheep, BattleBarrierBasic, BattleBarrierBones, BattleBarrierLab,
    DisappearingBlock, TrapdoorWired, DisappearingBlockSecret01, DisappearingBlockSecret02, DisappearingBlockSecret03};
// What waits to be used
constexpr BlockSet stillWithAnotherSprite{CheckPoint, CheckpointBonfire, CheckPointFactionDark, CheckPointFactionLight,
    FAMFoodMachine, FAMEvolverator};
constexpr BlockSet still{ATM, SellOMat, MagicCauldron, ColorOMat, GiftBox, NetherGiftBox, LabGiftBox, Mailbox};

constexpr BlockSet alwaysHarmful{FlameConstantTrap, PoisonConstantTrap, TeslaSphereConstant,
    JetRaceElectricConstantTrap, FrostConstantTrap};
// clang-format on

void SetFirstLook(WorldItemBase& item) {
    const BlockType type = item.blockType;
    const bool isAnimated = (animatedWithAnotherSprite | animated).Contains(type);
    const bool isStill = (stillWithAnotherSprite | still).Contains(type);
    item.isAnimationOn = isAnimated || (!isStill && ConfigData::IsNewBlockAnimationOn(type));
    item.useAnotherSprite = (animatedWithAnotherSprite | stillWithAnotherSprite).Contains(type);
    item.doDamageNow = alwaysHarmful.Contains(type);
    item.blockDirection = ConfigData::GetBlockDirection(type);
}
}  // namespace

bool DataFactory::DoesEnumNeedDataClass(BlockType type) {
    return IsBlockType(int(type)) && Makers()[std::size_t(type)];
}

WorldItem DataFactory::SpawnDataClassForEnum(BlockType type, std::int32_t itemId) {
    if (!DoesEnumNeedDataClass(type)) return nullptr;
    WorldItem item = Makers()[std::size_t(type)]();
    item->blockType = type;
    item->itemId = itemId;
    SetFirstLook(*item);
    return item;
}

WorldItem DataFactory::SpawnFromBSON(const BSONObject& document) {
    const auto type = WorldItemBase::GetBlockTypeViaClassNameInBSON(document);
    WorldItem item = type ? SpawnDataClassForEnum(*type) : nullptr;
    if (item) item->SetViaBSON(document);
    return item;
}
