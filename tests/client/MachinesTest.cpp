// Machines and buyers on the screen: what they ask before they take something, and what the player has afterwards.
#include "client/ui/items/PlacedItemUI.h"
#include "features/machines/Machines.h"
#include "model/config/Mining.h"
#include "model/config/rules/Prices.h"
#include "model/data/Recipes.h"
#include "model/items/DataFactory.h"
#include "model/items/Machines.h"
#include "model/items/Spawners.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/Played.h"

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
    const struct {
        Screen screen;
        BlockType first, second;
        std::string one, all;  // the requests
        const char *sold, *soldAll;
    } cases[] = {{Screen::FishingRecyclerUI, FishHerringSmall, FishHerringMedium, "RecycleFish", "RecycleAllFish",
                  "gems 0 > 120, FishHerringSmall 5 > 2",
                  "gems 0 > 220, FishHerringMedium 2 > 0, FishHerringSmall 2 > 0, waits no more"},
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
        EXPECT_EQ(Hear(Message(one).Add("S", false)), "waits no more");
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

TEST_F(Machines, ARepairCostsAKitAndOnlyWhereItHelps) {
    const InventoryKey pickaxe(WeaponPickaxeCrappy);
    Give(WeaponPickaxeCrappy, 1);
    Show(Screen::MiningPickaxeRepairingUI);
    EXPECT_EQ(Press("Chosen/Repair"), "notes: It's as good as new!");
    me->GetDurabilityData(pickaxe.blockType)->durability = 10;
    Happened();
    EXPECT_EQ(Press("Chosen/Repair"), "opens BluePopupUI: Something is missing") << "without a kit";
    Yes();
    Give(ConfigData::miningPickaxeRepairItemBlockType, 3);
    EXPECT_EQ(Press("Chosen/Repair"), "opens PopupUI: Repair it?");
    EXPECT_EQ(Yes(), "sends MiningPickaxeRepairing IK=WeaponPickaxeCrappy, back to MiningPickaxeRepairingUI, waits");
    EXPECT_EQ(Hear(Message("MiningPickaxeRepairing").Add("S", false)), "waits no more");
    EXPECT_EQ(Hear(Message("MiningPickaxeRepairing").Add("S", true).Add(pickaxe)),
              "ConsumableMiningPickaxeRepairKit 3 > 2, WeaponPickaxeCrappy.durability 10 > 5000");
    EXPECT_EQ(Says("Chosen/Wear/Text"), "5000/5000");
}

TEST_F(Machines, AnUpgradeTakesTheToolAndItsPrice) {
    const Recipe& recipe = *FishingRodUpgrades::fishingRodUpgrades.Find(FishingRodBambooBasic);
    Give(FishingRodBambooBasic, 1);
    Show(Screen::FishingRodUpgradeStationUI);
    EXPECT_FALSE(IsAwake("Needs/Button")) << "materials are missing";
    Back();
    for (const RequiredItem& item : recipe.UsedUp())
        if (item.itemType.blockType != FishingRodBambooBasic)
            me->AddItemToInventory(item.itemType, item.requiredAmount + 1);
    Happened();
    Show(Screen::FishingRodUpgradeStationUI);
    EXPECT_EQ(Press("Needs/Button"), "opens PopupBuyMoreGems: Not enough gems") << "without gems";
    Back();
    me->gems = recipe.gemsAmount + 7;
    Happened();
    EXPECT_EQ(Press("Needs/Button"), "opens PopupUI: Confirm the upgrade");
    EXPECT_EQ(Yes(),
              "sends CraftFishingRodUpgrade IK=FishingRodBambooBasic, back to FishingRodUpgradeStationUI, waits");
    EXPECT_EQ(Hear(Message("CraftFishingRodUpgrade").Add("S", false)), "waits no more");
    EXPECT_EQ(Hear(Message("CraftFishingRodUpgrade")
                       .Add("S", true)
                       .Add("FishingRodUpgrade", InventoryKey::InventoryKeyToInt(InventoryKey(FishingRodBambooBasic)))),
              "gems 507 > 7, FishingIngredientBottle 6 > 1, FishingIngredientPropeller 4 > 1, FishingRodBambooBasic 1 "
              "> 0, FishingRodBambooFine 0 > 1, opens ClaimReplicatorItemUI: Fine Bamboo Fishing Rod is ready!");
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
    EXPECT_EQ(Hear(Message("ColorOCraft").Add("S", false)), "waits no more");

    const WorldItem record = DataFactory::SpawnFromBSON(world->GetWorldItemData(place)->GetAsBSON());
    auto& machine = *As<IColorOMat>(record);
    machine.itemInWork = PixelBlockRed;
    machine.itemCount = 5;
    machine.startTimeInTicks = BrindleTime::Get().ticks;
    EXPECT_EQ(Hear(Answer("ColorOCraft", machine).Add("Amt", 5).Add(NetStrings::ActualGemsCharged, 30)),
              "gems 100000 > 99970, (1,0).animOn false > true, (1,0).makes None > PixelBlockRed, (1,0).itemCount 0 > "
              "5, (1,0).since - > now");
    EXPECT_FALSE(IsAwake("Body/Product/Buy"));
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
    EXPECT_EQ(Says("Item/Points"), "Points: 20");
    EXPECT_EQ(Press("Item/Recycle"), "opens BluePopupUI: Recycle this?");
    EXPECT_EQ(No(), "back to ItemRecyclerUI");
    Press("Item/Recycle");
    EXPECT_EQ(Yes(), "sends RecycleBlock IK=HatCapRed Amt=1 x=1, back to ItemRecyclerUI, waits");
    EXPECT_EQ(Hear(Message("RecycleBlock").Add("S", false)), "waits no more");
    const int full = ConfigData::GetRecyclerFullPoints(RecyclerBasic);
    for (const int points : {full - 1, full}) {
        Back();
        As<IRecycler>(world->GetWorldItemData(place))->recycledPoints = points;
        PlacedItemUI::Open(Screen::ItemRecyclerUI, place);
        Happened();
        EXPECT_EQ(IsAwake("Meter/Claim"), points == full);
    }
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
    EXPECT_EQ(Yes(), "sends CI IK=ShardGreen, waits");
    EXPECT_EQ(Hear(Message("CI").Add("S", false)), "waits no more");
    Yes();
    EXPECT_EQ(Hear(Message("CI").Add("S", true).Add(InventoryKey(ShardBlue))),
              "ShardBlue 0 > 1, ShardGreen 15 > 5, opens ConvertItemsClaimUI: Blue Shard is ready!, waits no more");
    Run(2);
    Yes();
    EXPECT_EQ(Says("Slots/FromAmount"), "5");
    EXPECT_EQ(Yes(), "") << "too few";
}

TEST_F(Machines, ASpawnerKeepsWhatIsChosenAndHowOften) {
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

TEST_F(Machines, TheWorldsMoodIsChangedByWhoAgrees) {
    Open(Screen::ItemGravityModifierUI, GravityModifier);
    const auto high = [] { return Shown().node->Find("Form/Window/Content/SELECT/Value")->Child(3); };
    Tap(high());
    EXPECT_EQ(No(), "closes");
    EXPECT_EQ(world->gravityMode, GravityMode::Normal);
    Open(Screen::ItemGravityModifierUI, GravityModifier);
    Tap(high());
    EXPECT_EQ(Yes(), "sends GModifier x=1 GMode=2, WorldGravityMode.GM 0 > 2, closes");
    EXPECT_EQ(world->gravityMode, GravityMode::High);
    const int music = world->musicIndex;
    Open(Screen::ItemMusicUI, Stereos);
    Press("Tracks/Next");
    EXPECT_EQ(No(), "closes");
    EXPECT_EQ(world->musicIndex, music);
    Open(Screen::ItemMusicUI, Stereos);
    Press("Tracks/Next");
    EXPECT_EQ(Yes(), "sends ChangeWorldMusic x=1 PT=1, closes");
}
