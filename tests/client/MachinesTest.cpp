// Screens of machines and buyers: what they ask before they take something, and what the player has afterwards.
#include "base/Files.h"
#include "client/audio/AudioManager.h"
#include "client/ui/items/PlacedItemUI.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "features/machines/Machines.h"
#include "features/mining/Mining.h"
#include "model/config/Mining.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/items/DataFactory.h"
#include "model/items/Machines.h"
#include "model/items/Spawners.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/Played.h"
#include "tests/client/Shown.h"

using enum BlockType;

namespace {
class Machines : public Played {
protected:
    std::string Open(Screen screen, BlockType machine) {
        place = Put(machine);
        Happened();
        PlacedItemUI::Open(screen, place);
        return Happened();
    }
    // With the machine's new record.
    Message Answer(const char* id, const WorldItemBase& machine) const {
        return Message(id).Add("S", true).Add(place).Add(NetStrings::WorldItemBase, machine.GetAsBSON());
    }
    Vector2i place;
};
}  // namespace

TEST_F(Machines, BuyersTakeWhatWasAgreed) {
    me->clanId = 7, me->clanMemberRank = ClanMemberRank::Member;  // the fishmonger pays its members more
    me->currentClanLevel = me->clanMemberLevel = 10;
    const struct {
        Screen screen;
        BlockType first, second;
        std::string one, all;  // the requests
        const char *sold, *soldAll;
    } cases[] = {{Screen::FishingRecyclerUI, FishHerringSmall, FishHerringMedium, "RecycleFish", "RecycleAllFish",
                  "gems 0 > 126, FishHerringSmall 5 > 2",
                  "gems 0 > 231, FishHerringMedium 2 > 0, FishHerringSmall 2 > 0, waits no more"},
                 {Screen::MiningGemstoneRecyclerUI, MiningGemTopazSmall, MiningGemTopazMedium, "RecycleMiningGem",
                  "RecycleAllMiningGem", "gems 0 > 18, MiningGemTopazSmall 5 > 2",
                  "gems 0 > 36, MiningGemTopazMedium 2 > 0, MiningGemTopazSmall 2 > 0, waits no more"}};
    for (const auto& [screen, first, second, one, all, sold, soldAll] : cases) {
        SCOPED_TRACE(NameOf(screen));
        const std::string back = fmt::format(", back to {}, waits", NameOf(screen));
        me->gems = 0;
        Give(first, 5);
        Give(second, 2);
        Show(screen);
        for (const char* amount : {"7", "2"}) {  // all, then a single kind again
            Press("Sale/All");
            EXPECT_EQ(Says("Sale/Amount"), amount);
        }
        Press("Items/List/Slot 2");
        Press("Sale/Slot");
        Choose(0);
        EXPECT_THAT(Press("Sale/Sell"), testing::HasSubstr("How many")) << "none were chosen";
        Yes();
        Press("Items/List/Slot 1");
        Press("Items/List/Slot 2");
        Press("Sale/Slot");
        Press("SliderItems/PrevButton");
        Press("SliderItems/PrevButton");
        Press("BottomItems/PositiveButton");
        EXPECT_EQ(Says("Sale/Amount"), "3");
        Press("Sale/Sell");
        EXPECT_EQ(No(), fmt::format("back to {}", NameOf(screen)));
        Press("Sale/Sell");
        EXPECT_EQ(Yes(), fmt::format("sends {} IK={} Amt=3{}", one, NameOf(first), back));
        Refuse(one);
        EXPECT_EQ(Hear(Message(one).Add("S", true).Add(NetStrings::BlockType, first).Add("Amt", 3)), sold);
        EXPECT_EQ(Says("Sale/Amount"), "2");

        me->gems = 0;
        Happened();
        Press("Sale/All");
        Press("Sale/Sell");
        const auto keys = InventoryKey::GetInventoryKeysAsIntList({InventoryKey(second), InventoryKey(first)});
        EXPECT_EQ(Yes(), fmt::format("sends {} IIdL=[{} {}] Amt=[2 2]{}", all, keys[0], keys[1], back));
        EXPECT_EQ(Hear(Message(all)
                           .Add("S", true)
                           .Add(NetStrings::ItemIdList, keys)
                           .Add("Amt", std::vector<std::int32_t>{2, 2})),
                  soldAll);
        EXPECT_EQ(Says("Sale/Amount"), "-") << "nothing is left";
        Back();
    }
}

TEST_F(Machines, WorthlessItemsAreNotSoldWithTheRest) {
    Give(MiningGemTopazSmall, 2);
    Give(MiningGemOpalHuge, 5);
    Show(Screen::MiningGemstoneRecyclerUI);
    Press("Sale/All");
    EXPECT_EQ(Says("Sale/Amount"), "2") << "trophies are made of opals";
}

TEST_F(Machines, DamagedToolsAreRepairedForAKit) {
    const InventoryKey pickaxe(WeaponPickaxeCrappy);
    Give(WeaponPickaxeCrappy, 1);
    Show(Screen::MiningPickaxeRepairingUI);
    EXPECT_EQ(Shows("Chosen"), "Crappy Pickaxe | Durability | 5000/5000 | Needs | 0 / 1 | Repair");
    EXPECT_EQ(Press("Chosen/Repair"), "notes: It's as good as new!");
    me->GetDurabilityData(pickaxe.blockType)->durability = 10;
    Happened();
    EXPECT_EQ(Press("Chosen/Repair"), "opens BluePopupUI: Something is missing") << "without a kit";
    Yes();
    Give(ConfigData::miningPickaxeRepairItemBlockType, 3);
    EXPECT_EQ(Press("Chosen/Repair"), "opens PopupUI: Repair it?");
    EXPECT_EQ(Yes(), "sends MiningPickaxeRepairing IK=WeaponPickaxeCrappy, back to MiningPickaxeRepairingUI, waits");
    Refuse("MiningPickaxeRepairing");
    Give(WeaponPickaxeBasic);
    Back();
    for (const BlockType wanted : {WeaponPickaxeBasic, WeaponPickaxeCrappy}) {  // chosen in the inventory
        MiningPickaxeRepairingUI::initiallySelectedBlockType = wanted;
        Show(Screen::MiningPickaxeRepairingUI);
        EXPECT_EQ(Says("Chosen/Name"), TextManager::GetBlockTypeName(wanted));
        if (wanted != pickaxe.blockType) Back();
    }
    EXPECT_EQ(Hear(Message("MiningPickaxeRepairing").Add("S", true).Add(pickaxe)),
              "ConsumableMiningPickaxeRepairKit 3 > 2, WeaponPickaxeCrappy.durability 10 > 5000");
    EXPECT_EQ(Says("Chosen/Wear/Text"), "5000/5000");
}

TEST_F(Machines, AnUpgradeTakesTheToolAndItsPrice) {
    const Recipe& recipe = *FishingRodUpgrades::fishingRodUpgrades.Find(FishingRodBambooBasic);
    Give(FishingRodBambooBasic, 1);
    Show(Screen::FishingRodUpgradeStationUI);
    EXPECT_EQ(Shows(),
              "Fishing Rod Workshop | Done | Basic Bamboo Fishing Rod | Best for: | small | Handling: | poor | "
              "Drag power: | poor | Fine Bamboo Fishing Rod | Best for: | small | Handling: | average | Drag power: | "
              "poor | Requirements | 0 / 5 | 0 / 3 | (Upgrade) | (500) | 250");
    EXPECT_FALSE(IsAwake("Needs/Button")) << "materials are missing";
    Back();
    for (const RequiredItem& item : recipe.UsedUp())
        if (item.itemType.blockType != FishingRodBambooBasic)
            me->AddItemToInventory(item.itemType, item.requiredAmount + 1);
    Happened();
    Show(Screen::FishingRodUpgradeStationUI);
    EXPECT_EQ(SaysAll("Needs/Materials"), "6 / 5 | 4 / 3");
    EXPECT_EQ(Press("Needs/Button"), "opens PopupBuyMoreGems: Not enough gems") << "without gems";
    Back();
    me->gems = recipe.gemsAmount + 7;
    Happened();
    EXPECT_EQ(Press("Needs/Button"), "opens PopupUI: Confirm the upgrade");
    EXPECT_EQ(Yes(),
              "sends CraftFishingRodUpgrade IK=FishingRodBambooBasic, back to FishingRodUpgradeStationUI, waits");
    Refuse("CraftFishingRodUpgrade");
    const Message upgraded =
        Message("CraftFishingRodUpgrade")
            .Add("S", true)
            .Add("FishingRodUpgrade", InventoryKey::InventoryKeyToInt(InventoryKey(FishingRodBambooBasic)));
    EXPECT_EQ(Hear(upgraded),
              "gems 507 > 7, FishingIngredientBottle 6 > 1, FishingIngredientPropeller 4 > 1, FishingRodBambooBasic 1 "
              "> 0, FishingRodBambooFine 0 > 1, opens ClaimReplicatorItemUI: Fine Bamboo Fishing Rod is ready");
    for (const bool isFirst : {true, false}) {
        if (!isFirst) {
            Give(FishingRodBambooBasic);
            controller->player->ChangeWeapon(FishingRodBambooBasic);
            Hear(upgraded);
            EXPECT_EQ(controller->player->GetTopArmBlockType(), None) << "it is no longer in the hand";
        }
        EXPECT_FALSE(IsAwake("PositiveButton")) << "it is still being put together";
        Run(3);
        EXPECT_EQ(Yes(), "back to FishingRodUpgradeStationUI");
    }
}

TEST_F(Machines, TheColourMixerIsPaidFirstAndEmptiedLast) {
    me->gems = 100'000;
    Open(Screen::ColorOMatUI, ColorOMat);
    Press("Body/Choice/Colors/Color 3");
    Press("Body/Product/Amount");
    Press("SliderItems/NextButton");
    Press("BottomItems/PositiveButton");
    EXPECT_EQ(SaysAll("Body/Product"), "Tawny Port Pixel Block | Amount: 2 | 20");
    Press("Body/Product/Buy");
    EXPECT_EQ(Yes(), "sends ColorOCraft x=1 BT=PixelBlockTawnyPort Amt=2, back to ColorOMatUI, waits");
    Refuse("ColorOCraft");

    const WorldItem record = DataFactory::SpawnFromBSON(world->GetWorldItemData(place)->GetAsBSON());
    auto& machine = *As<IColorOMat>(record);
    machine.itemInWork = PixelBlockRed;
    machine.itemCount = 5;
    machine.startTimeInTicks = BrindleTime::Get().ticks;
    EXPECT_EQ(Hear(Answer("ColorOCraft", machine).Add("Amt", 5).Add(NetStrings::ActualGemsCharged, 30)),
              "gems 100000 > 99970, (1,0).animOn false > true, (1,0).makes None > PixelBlockRed, (1,0).itemCount 0 > "
              "5, (1,0).since - > now");
    EXPECT_FALSE(IsAwake("Body/Product/Buy"));
    EXPECT_EQ(SaysAll("Body/Product"), "Red Pixel Block | Amount: 5");
    EXPECT_FALSE(IsAwake("Body/Product/Amount"));
    EXPECT_EQ(Press("Body/Work/Finish"), "opens BluePopupUI: Buy this?");
    EXPECT_EQ(Yes(), "sends ColorOSkip x=1, back to ColorOMatUI, waits");
    machine.SkipTime();
    EXPECT_EQ(Hear(Answer("ColorOSkip", machine)
                       .Add(InventoryKey(PixelBlockRed))
                       .Add("Amt", 5)
                       .Add(NetStrings::ActualGemsCharged, 12)),
              "gems 99970 > 99958, (1,0).since now > 50 minutes ago, waits no more");
    EXPECT_EQ(Press("Body/Work/Finish"), "sends ColorOCollect x=1, waits");
    machine.itemInWork = None;
    EXPECT_EQ(Hear(Answer("ColorOCollect", machine).Add(InventoryKey(PixelBlockRed)).Add("Amt", 5)),
              "PixelBlockRed 0 > 5, (1,0).animOn true > false, (1,0).makes PixelBlockRed > None, opens "
              "GenericClaimPopupUI: Made: Red Pixel Block!, waits no more");
    Yes();
    EXPECT_TRUE(IsAwake("Body/Product/Buy"));
}

TEST_F(Machines, TheRecyclersPrizeIsPaidOut) {
    Give(HatCapRed, 1);
    Open(Screen::ItemRecyclerUI, RecyclerBasic);
    Press("Item/Slot");
    Press("Items/Slot 1");
    EXPECT_EQ(Shows(),
              "Recycler | Done | Recycle what you don't need, and win a prize. | Red Cap | Points: 20 | Recycle | 0 / "
              "200 | Fill the meter to win a prize");
    EXPECT_EQ(Says("Item/Points"), "Points: 20");
    EXPECT_EQ(Press("Item/Recycle"), "opens BluePopupUI: Recycle this?");
    EXPECT_EQ(No(), "back to ItemRecyclerUI");
    Press("Item/Recycle");
    EXPECT_EQ(Yes(), "sends RecycleBlock IK=HatCapRed Amt=1 x=1, back to ItemRecyclerUI, waits");
    Refuse("RecycleBlock");
    const WorldItem fuller = DataFactory::SpawnFromBSON(world->GetWorldItemData(place)->GetAsBSON());
    As<IRecycler>(fuller)->recycledPoints = 20;
    EXPECT_EQ(Hear(Answer("RecycleBlock", *fuller).Add(InventoryKey(HatCapRed)).Add("Amt", 1)),
              "HatCapRed 1 > 0, (1,0).recycledPoints 0 > 20");
    Run(2);
    EXPECT_EQ(Says("Meter/Points"), "20 / 200");
    EXPECT_FALSE(IsAwake("Item/Recycle")) << "it is empty again";
    const int full = ConfigData::GetRecyclerFullPoints(RecyclerBasic);
    for (const int points : {full - 1, full}) {
        Back();
        As<IRecycler>(world->GetWorldItemData(place))->recycledPoints = points;
        PlacedItemUI::Open(Screen::ItemRecyclerUI, place);
        Happened();
        EXPECT_EQ(IsAwake("Meter/Claim"), points == full);
    }
    EXPECT_EQ(Shows(),
              "Recycler | Done | Recycle what you don't need, and win a prize. | The recycler is full | Points: - | "
              "(Recycle) | 200 / 200 | Win a prize!");
    EXPECT_EQ(Press("Item/Slot"), "opens BluePopupUI: The recycler is full") << "it is full";
    Yes();
    EXPECT_EQ(Press("Meter/Claim"), "sends ClaimRecyclePrize x=1, waits");
    EXPECT_EQ(Hear(Message("ClaimRecyclePrize").Add("S", false)),
              "opens BluePopupUI: Something went wrong, waits no more");
    Yes();
    const WorldItem emptied = DataFactory::SpawnFromBSON(world->GetWorldItemData(place)->GetAsBSON());
    As<IRecycler>(emptied)->recycledPoints = 0;
    EXPECT_EQ(Hear(Answer("ClaimRecyclePrize", *emptied)
                       .Add(NetStrings::CollectableData,
                            CollectableData(SoilBlock, 9, InventoryItemType::Block).GetAsBSON())),
              "SoilBlock 0 > 9, (1,0).recycledPoints 200 > 0, opens OpenItemPackUI: Tap the box!");
    Back();
    EXPECT_EQ(Hear(Answer("ClaimRecyclePrize", *emptied).Add(NetStrings::RediDoreAmount, 4)), "coins 0 > 4");
}

TEST_F(Machines, TenShardsBecomeABetterOne) {
    const InventoryKey shard(ShardGreen);
    Give(ShardGreen, 15);
    ConvertItemsUI::SetConvertItemsUIValues(shard, 10);
    Show(Screen::ConvertItemsUI);
    EXPECT_EQ(
        Shows(),
        "Fuse shards | Fuse | Cancel | Shards to fuse (Common): 10. They become a random one: Uncommon | 10 | ? | 1");
    EXPECT_EQ(Yes(), "sends CI IK=ShardGreen, waits");
    Refuse("CI");
    Yes();
    EXPECT_EQ(Hear(Message("CI").Add("S", true).Add(InventoryKey(ShardBlue))),
              "ShardBlue 0 > 1, ShardGreen 15 > 5, opens ConvertItemsClaimUI: Blue Shard is ready, waits no more");
    Run(2);
    Yes();
    EXPECT_EQ(Says("Slots/FromAmount"), "5");
    EXPECT_EQ(
        Shows(),
        "Fuse shards | (Fuse) | Cancel | Shards to fuse (Common): 10. They become a random one: Uncommon | 5 | ? | 1");
    EXPECT_EQ(Yes(), "") << "too few";
    Back();
    for (const int count : {11, 10}) {
        me->inventory = {};
        Give(ShardGreen, count);
        me->inventorySlots = 1;
        Show(Screen::ConvertItemsUI);
        EXPECT_EQ(Yes(), count == 11 ? "opens BluePopupUI: Bag full" : "sends CI IK=ShardGreen, waits")
            << "using up the last ones frees their slot";
        LoadingScreenController::HideLoading();
        CloseAll();
    }
}

TEST_F(Machines, EachConversionHasItsOwnRate) {
    Give(ShardGreen, 15);
    for (const int rate : {10, 3}) {
        ConvertItemsUI::SetConvertItemsUIValues(InventoryKey(ShardGreen), rate);
        Show(Screen::ConvertItemsUI);
        EXPECT_EQ(Says("Slots/FromAmount"), std::to_string(rate));
        Back();
    }
}

TEST_F(Machines, ASpawnerKeepsItsChosenBlocksAndTheirShares) {
    Open(Screen::BlockSpawnerUI, CheckPointSpawner);
    Press("Form/Switch2/Value");
    Press("Form/Number3/Value/More");
    EXPECT_EQ(Yes(),
              "sends WIU WiB=(possibleBlockTypes=419 blockTypesShuffleBagValue=2) x=1 PT=1, (1,0).possibleBlockTypes - "
              "> 419, (1,0).blockTypesShuffleBagValue - > 2, closes");
    PlacedItemUI::Open(Screen::BlockSpawnerUI, place);
    Happened();
    Press("Form/Switch2/Value");
    EXPECT_EQ(Yes(),
              "sends WIU x=1 PT=1, (1,0).possibleBlockTypes 419 > -, (1,0).blockTypesShuffleBagValue 2 > -, closes");
}

TEST_F(Machines, GravityChangesOnlyWhenAccepted) {
    Open(Screen::ItemGravityModifierUI, GravityModifier);
    const auto high = [] { return Shown().node->Find("Form/Window/Content/SELECT/Value")->Child(3); };
    Tap(high());
    EXPECT_EQ(No(), "closes");
    EXPECT_EQ(world->gravityMode, GravityMode::Normal);
    const Vector2i another = place + Vector2i{1, 1};
    world->SetBlock(None, another);
    world->SetBlock(GravityModifier, another);
    Open(Screen::ItemGravityModifierUI, GravityModifier);
    Tap(high());
    EXPECT_EQ(Yes(),
              "sends GModifier x=1 GMode=2, WorldGravityMode.GM 0 > 2, (1,0).direction 0 > 2, "
              "(2,1).direction 0 > 2, closes");
    EXPECT_EQ(world->gravityMode, GravityMode::High);
    world->gravityMode = GravityMode::Low;  // as in another world
    PlacedItemUI::Open(Screen::ItemGravityModifierUI, place);
    Happened();
    Yes();
    EXPECT_EQ(world->gravityMode, GravityMode::Low) << "it was only looked at";
}

TEST_F(Machines, ATrackCanBeTriedOutBeforeItIsKept) {
    Sounds::SetFolder(AssetPath("audio"));
    auto* audio = controller->player->node->AddComponent<AudioManager>();
    ControllerHelper::audioManager = audio;
    world->SetBlock(Stereos, {5, 0});  // without any stereo the music ends
    controller->PlayMusic(4);
    for (const bool isKept : {false, true, false}) {
        const int own = world->musicIndex;
        Open(Screen::ItemMusicUI, Stereos);
        EXPECT_EQ(Says("Tracks/SongText"), audio->GetMusicName(own));
        Press("Tracks/Next");
        EXPECT_FALSE(audio->IsPlayingMusicSameAsWanted(own));
        EXPECT_NE(Says("Tracks/SongText"), audio->GetMusicName(own));
        EXPECT_EQ(isKept ? Yes() : No(),
                  isKept ? "sends ChangeWorldMusic x=1 mI=5 PT=1, WorldMusicIndex.Count 4 > 5, closes" : "closes");
        EXPECT_EQ(world->musicIndex != own, isKept);
        EXPECT_TRUE(audio->IsPlayingMusicSameAsWanted(world->musicIndex));
    }
}

// Whatever they make: the screen shows its progress, and it stays inside until there is room for it.
TEST_F(Machines, ProgressIsShownAndProductsWaitForRoom) {
    const struct {
        Screen screen;
        BlockType machine, makes;
        const char *slot, *request;
    } cases[] = {{Screen::FFMUI, FAMFoodMachine, FAMFoodCookieRed, "/Dish", "CollectFAMFood"},
                 {Screen::FFMUI, MagicCauldron, PotionDamageFighting, "/Dish", "CollectFAMFood"},
                 {Screen::FAMEvolveratorUI, FAMEvolverator, FamiliarBunny2A, "/Familiar", "CollectFamiliar"},
                 {Screen::ColorOMatUI, ColorOMat, PixelBlockRed, "/Work", "ColorOCollect"}};
    Give(SoilBlock);
    const std::int16_t slots = me->inventorySlots;
    for (const auto& [screen, machine, makes, slot, request] : cases) {
        SCOPED_TRACE(NameOf(machine));
        place = Put(machine);
        auto& record = *As<MachineData>(world->GetWorldItemData(place));
        record.itemInWork = makes;
        record.itemCount = 5;
        record.startTimeInTicks = BrindleTime::Get().ticks;
        Happened();
        PlacedItemUI::Open(screen, place);
        Happened();
        EXPECT_NE(SaysAll().find(TextManager::GetBlockTypeName(makes)), std::string::npos);
        const std::string begun = ::Shown(*Shown().node);
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(600), 0, 0);
        Run(0.2f);
        const std::string progress = Difference(begun, ::Shown(*Shown().node));
        EXPECT_NE(progress.find("/Work"), std::string::npos) << progress;
        EXPECT_NE(progress.find(slot), std::string::npos) << progress;
        record.SkipTime();
        Happened();
        me->inventorySlots = 1;
        Happened();
        EXPECT_EQ(Press("Body/Work/Finish"), "opens BluePopupUI: Bag full");
        Yes();
        me->inventorySlots = slots;
        EXPECT_EQ(Press("Body/Work/Finish").find(std::string("sends ") + request), 0u);
        LoadingScreenController::HideLoading();
        Back();
        BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
    }
}
