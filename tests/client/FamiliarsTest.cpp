// Familiars grow, get a name once, and evolve. Machines cook for them.
#include "client/looks/FamiliarAnimator.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/Figure.h"
#include "features/familiars/Familiars.h"
#include "model/config/blocks/BlockTable.h"
#include "model/data/Familiars.h"
#include "model/data/Recipes.h"
#include "model/items/DataFactory.h"
#include "model/items/Machines.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Played.h"

using enum BlockType;

namespace {
class FamiliarsOnTheScreen : public Played {
protected:
    static constexpr BlockType bunny = FamiliarBunny1A;
    std::shared_ptr<FamiliarInventoryData> Record(int level, int eaten, const char* name = nullptr) const {
        auto record = std::make_shared<FamiliarInventoryData>();
        record->blockType = bunny;
        record->level = level;
        record->foodEaten = eaten;
        record->isNameChanged = name;
        record->name = name ? name : "";
        return record;
    }
    std::string Open(Screen screen, BlockType type) {
        place = Put(type);
        Happened();
        PlacedItemUI::Open(screen, place);
        return Happened();
    }
    // The server's answer, including the machine's new state.
    Message Answer(const char* id, BlockType inWork, BlockType item, bool isReady = false) const {
        const WorldItem copy = DataFactory::SpawnFromBSON(world->GetWorldItemData(place)->GetAsBSON());
        auto& machine = *As<MachineData>(copy);
        machine.itemInWork = inWork;
        machine.startTimeInTicks = BrindleTime::Get().ticks;
        if (isReady) machine.SkipTime();
        return Message(id)
            .Add("S", true)
            .Add(place)
            .Add(InventoryKey(item))
            .Add(NetStrings::WorldItemBase, copy->GetAsBSON());
    }
    Vector2i place;
};
}  // namespace

TEST_F(FamiliarsOnTheScreen, EatUntilTheyAreFullyGrown) {
    const BlockType food = ::Familiars::GetFamiliarData(bunny)->eatsType;
    Give(bunny, 1, Record(1, 0));
    FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey(bunny));
    Show(Screen::FamiliarInfoUI);
    EXPECT_EQ(Shows("Food"), "(Feed) | (you have: 0)");
    EXPECT_EQ(Shows("Level"), "Level | 0 / 1");
    Back();
    Give(food, 3);
    Show(Screen::FamiliarInfoUI);
    EXPECT_EQ(Press("Food/Feed"), "sends FamiliarFeed IDKP=[184550482 167773255] IDK=(dateOfBirthTicks=now level=1)");
    EXPECT_EQ(Hear(Message("FamiliarFeed").Add("S", false)), "");
    const auto pair = InventoryKey::GetInventoryKeysAsIntList({InventoryKey(food), InventoryKey(bunny)});
    const auto fed = [&](const InventoryRecord& now) {
        return Hear(Message("FamiliarFeed").Add("S", true).Add(NetStrings::InventoryKeyPair, pair).Add(now));
    };
    EXPECT_EQ(fed(Record(2, 0)), "FAMFoodCookiePurple 3 > 2, FamiliarBunny1A.level 1 > 2");
    fed(Record(2, 1));  // while the last star is still flying
    Run(2);
    EXPECT_EQ(Piece("Level/Stars/Star 2")->GetComponent<Image>()->color.a, 1);
    EXPECT_FALSE(Piece("Flying")->IsActiveSelf());
    EXPECT_EQ(Says("Level/Bar/Text"), "1 / 2");
    Give(food);
    me->RemoveItemsFromInventory(InventoryKey(food));
    Happened();
    EXPECT_THAT(Press("Food/Feed"), testing::HasSubstr("sends FamiliarFeed")) << "even the last piece can be given";
    Give(food);
    const int last = ::Familiars::GetFamiliarData(bunny)->GetEatsAmountAtLevel(4) - 1;
    me->ReplaceInventoryItemBaseInInventory(InventoryKey(bunny), Record(4, last));
    Happened();
    EXPECT_EQ(fed(Record(5, 0)),
              "FAMFoodCookiePurple 2 > 1, FamiliarBunny1A.level 4 > 5, FamiliarBunny1A.foodEaten 4 > 0");
    Run(2);
    EXPECT_FALSE(IsAwake("Food/Feed")) << "it is fully grown";
}

TEST_F(FamiliarsOnTheScreen, CanBeRenamedOnce) {
    Give(bunny, 1, Record(1, 0));
    FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey(bunny));
    Show(Screen::FamiliarInfoUI);
    EXPECT_EQ(Type("Top/Name", "M!"), "notes: That's no name!");
    EXPECT_EQ(Type("Top/Name", "Momo"), "opens SimpleInputUI: Are you sure?");
    EXPECT_EQ(No(), "back to FamiliarInfoUI");
    Back();
    Give(FamiliarBee1A);
    for (const BlockType each : {FamiliarBee1A, bunny}) {
        FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey(each));
        Show(Screen::FamiliarInfoUI);
        EXPECT_EQ(Piece("Top/Name")->GetComponent<InputField>()->Text(), "") << "the name belongs to another familiar";
        const Node* seen = Piece("Top/Stage/Familiar")->GetComponent<Figure>()->Stage()->Find("Familiar");
        EXPECT_EQ(seen->GetComponent<FamiliarAnimator>()->GetFamiliar(), each);
        if (each != bunny) Back();
    }
    Type("Top/Name", "Momo");
    EXPECT_EQ(Yes(),
              "sends FamiliarRename IK=FamiliarBunny1A IDK=(dateOfBirthTicks=now level=1) RenameValue=Momo, back to "
              "FamiliarInfoUI, waits");
    Refuse("FamiliarRename");
    EXPECT_EQ(Hear(Message("FamiliarRename")
                       .Add("S", true)
                       .Add(InventoryKey(bunny))
                       .Add(InventoryRecord(Record(1, 0, "Momo")))),
              "FamiliarBunny1A.name - > Momo, FamiliarBunny1A.isNameChanged false > true, "
              "opens FamiliarInfoUI: Momo");
    EXPECT_EQ(Says("Top/Name/Text"), "-") << "it already has a name";
}

TEST_F(FamiliarsOnTheScreen, AFamiliarThatIsOutShowsItsNewName) {
    Give(bunny, 1, Record(4, 0));
    me->familiarBlockType = bunny;
    Happened();
    const auto pair = InventoryKey::GetInventoryKeysAsIntList(
        {InventoryKey(::Familiars::GetFamiliarData(bunny)->eatsType), InventoryKey(bunny)});
    EXPECT_EQ(Hear(Message("FamiliarFeed")
                       .Add("S", true)
                       .Add(NetStrings::InventoryKeyPair, pair)
                       .Add(InventoryRecord(Record(5, 0)))),
              "isFamMaxLvl false > true, FamiliarBunny1A.level 4 > 5");
    EXPECT_EQ(Hear(Message("FamiliarRename")
                       .Add("S", true)
                       .Add(InventoryKey(bunny))
                       .Add(InventoryRecord(Record(5, 0, "Momo")))),
              "famName - > Momo, FamiliarBunny1A.name - > Momo, FamiliarBunny1A.isNameChanged false > true");
}

TEST_F(FamiliarsOnTheScreen, LeaveTheInventoryWhileTheyEvolve) {
    Give(bunny, 1, Record(4, 0));
    Open(Screen::FAMEvolveratorUI, FAMEvolverator);
    const std::string evolve = "Body/Forms/All/Form 1/Evolve";
    EXPECT_EQ(Shows("Body"),
              "Little Bunny | You need level 5! | Little Bunny can become one of two. Choose well! | Young Bunny | 1d "
              "0h | Price | (500) | Young Wild Bunny | 1d 0h | Price | (500)");
    EXPECT_FALSE(IsAwake(evolve)) << "its level is too low";
    Back();
    me->ReplaceInventoryItemBaseInInventory(InventoryKey(bunny), Record(5, 0));
    me->gems = ::Familiars::GetFamiliarData(FamiliarBunny2A)->evolvePrice - 1;
    Open(Screen::FAMEvolveratorUI, FAMEvolverator);
    EXPECT_EQ(Press(evolve), "opens PopupBuyMoreGems: Not enough gems") << "one gem is missing";
    Back();
    me->gems = 10'000;
    me->familiarBlockType = bunny;  // it is out with the player
    Happened();
    EXPECT_EQ(Press(evolve), "opens BluePopupUI: Start now?");
    EXPECT_EQ(Yes(),
              "sends StartEvolveFamiliar WiB=(anotherSprite=true since=9223372036854775807) x=1 IDKP=[167773255 "
              "167773256] IDK=(dateOfBirthTicks=now level=5), back to FAMEvolveratorUI, waits");
    Refuse("StartEvolveFamiliar");
    EXPECT_EQ(
        Hear(Answer("StartEvolveFamiliar", FamiliarBunny2A, bunny).Add(NetStrings::ActualGemsCharged, 500)),
        "sends FCh, familiar FamiliarBunny1A > None, gems 10000 > 9500, FamiliarBunny1A 1 > 0, (1,0).animOn false > "
        "true, (1,0).anotherSprite true > false, (1,0).makes None > FamiliarBunny2A, (1,0).since - > now");
    Give(bunny, 1, Record(5, 0));
    Back();
    PlacedItemUI::Open(Screen::FAMEvolveratorUI, place);
    Happened();
    Press("Familiars/Familiar 2/Item");
    EXPECT_EQ(Press(evolve), "") << "the machine is busy";
    EXPECT_TRUE(IsSeen("Busy"));
    Press("Busy/Window/Close");
    Press("Familiars/Familiar 1/Item");
    EXPECT_EQ(Press("Body/Work/Finish"), "opens BluePopupUI: Buy this?");
    EXPECT_EQ(Yes(),
              "sends BuySkipCraftTime WiB=(animOn=true makes=FamiliarBunny2A since=now) x=1 IK=FamiliarBunny2A, back "
              "to FAMEvolveratorUI, waits");
    EXPECT_EQ(
        Hear(Answer("BuySkipCraftTime", FamiliarBunny2A, FamiliarBunny2A, true).Add(NetStrings::ActualGemsCharged, 20)),
        "gems 9500 > 9480, (1,0).since now > 24 hours ago, waits no more");
    EXPECT_EQ(Press("Body/Work/Finish"),
              "sends CollectFamiliarFromEvolverator WiB=(animOn=true makes=FamiliarBunny2A since=24 hours ago) x=1 "
              "IK=FamiliarBunny2A, waits");
    EXPECT_EQ(Hear(Answer("CollectFamiliarFromEvolverator", None, FamiliarBunny2A)
                       .Add(InventoryDataFactory::SpawnDataClassForEnum(FamiliarBunny2A))),
              "FamiliarBunny2A 0 > 1, (1,0).animOn true > false, (1,0).anotherSprite false > true, (1,0).makes "
              "FamiliarBunny2A > None, (1,0).since 24 hours ago > now, opens EvolveratorClaimPopupUI: Look who is "
              "here!, waits no more");
}

TEST_F(FamiliarsOnTheScreen, OneDishAtATimeIsCooked) {
    Open(Screen::FFMUI, MagicCauldron);
    EXPECT_FALSE(IsSeen("Body/Product/BuyNow")) << "potions can't be bought";
    Back();
    const auto& [dish, recipe] = *FamiliarFoodDatas::familiarFoods.begin();
    for (const RequiredItem& each : recipe.itemRequirements) Give(each.itemType.blockType, each.requiredAmount + 1);
    Open(Screen::FFMUI, FAMFoodMachine);
    EXPECT_EQ(Shows("Body"), "Red Cookie | Buy now! 250 | Ingredients: | 6 / 5 | 11 / 10 | 1 hour | Produce");
    EXPECT_EQ(Press("Body/Recipe/Produce"), "opens BluePopupUI: Start now?");
    EXPECT_EQ(No(), "back to FFMUI");
    Press("Body/Recipe/Produce");
    EXPECT_EQ(Yes(),
              "sends CraftFAMFood WiB=(anotherSprite=true since=9223372036854775807) x=1 IK=FAMFoodCookieRed, back to "
              "FFMUI, waits");
    Refuse("CraftFAMFood");
    EXPECT_EQ(Hear(Answer("CraftFAMFood", dish, dish)),
              "Strawberry 6 > 1, Wheat 11 > 1, (1,0).animOn false > true, (1,0).anotherSprite true > false, "
              "(1,0).makes None > FAMFoodCookieRed, (1,0).since - > now");
    // Another dish has to wait. The player is told only once that there aren't enough gems.
    Press("Dishes/Dish 2/Item");
    me->gems = 0;
    for (const char* next : {"Busy/Window/Close", "Busy/Window/Finish"}) {
        Happened();
        Press("Body/Product/BuyNow");
        Press(next);
    }
    EXPECT_EQ(No(), "back to FFMUI");
    me->gems = 1000;
    Happened();
    EXPECT_EQ(Shows("Body"), "Blue Cookie | Buy now! 250 | Ingredients: | 0 / 5 | 1 / 10 | 1 hour | (Produce)");
    EXPECT_EQ(Press("Body/Product/BuyNow"), "");
    EXPECT_EQ(
        Press("Busy/Window/Finish"),
        "sends BuySkipCraftTime WiB=(animOn=true makes=FAMFoodCookieRed since=now) x=1 IK=FAMFoodCookieRed, waits");
    EXPECT_EQ(Hear(Answer("BuySkipCraftTime", dish, dish, true).Add(NetStrings::ActualGemsCharged, 20)),
              "gems 1000 > 980, (1,0).since now > 60 minutes ago, waits no more");
    Press("Dishes/Dish 1/Item");
    EXPECT_EQ(Press("Body/Work/Finish"),
              "sends CollectFAMFood WiB=(animOn=true makes=FAMFoodCookieRed since=60 minutes ago) x=1 "
              "IK=FAMFoodCookieRed, waits");
    EXPECT_EQ(Hear(Answer("CollectFAMFood", None, dish).Add("Amt", 2)),
              "FAMFoodCookieRed 0 > 2, (1,0).animOn true > false, (1,0).anotherSprite false > true, (1,0).makes "
              "FAMFoodCookieRed > None, (1,0).since 60 minutes ago > now, opens GenericClaimPopupUI: Made: Red "
              "Cookie!, waits no more");
    Yes();
    EXPECT_EQ(Press("Body/Product/BuyNow"), "opens BluePopupUI: Buy this?");
    EXPECT_EQ(Yes(),
              "sends BuyFAMFood WiB=(anotherSprite=true since=now) x=1 IK=FAMFoodCookieRed, back to FFMUI, waits");
    EXPECT_EQ(Hear(Answer("BuyFAMFood", None, dish).Add(NetStrings::ActualGemsCharged, 70)),
              "gems 980 > 910, FAMFoodCookieRed 2 > 3, opens GenericClaimPopupUI: "
              "Made: Red Cookie!, waits no more");
}
