// What the server keeps for players: the bank, donation boxes and the clothes of mannequins. Each change waits for the
// server's answer, a refusal changes nothing, and then the screen shows the actual contents.
#include "client/session/LoadingScreenController.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/DropDown.h"
#include "client/view/TileView.h"
#include "features/containers/Containers.h"
#include "features/containers/MannequinClothes.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/player/BankItemData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/world/CollectableData.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
constexpr InventoryKey rose{Rose, InventoryItemType::Block};

class Boxes : public RoomStage {
protected:
    void Open(Screen screen) const {
        screen == Screen::ItemSafeBoxUI ? ControllerHelper::rootUI->Open(screen) : PlacedItemUI::Open(screen, p);
        Run(0.6f);
        ASSERT_EQ(Top(), screen);
    }
    // The answer contains the box after the change.
    Message Moved(const char* id, InventoryKey key, int amount, const WorldItem& box) const {
        return Message(id)
            .Add(NetStrings::Success, true)
            .Add(key)
            .Add(NetStrings::Amount, amount)
            .Add(p)
            .Add(NetStrings::WorldItemBase, Message("WIU").Add(p).Add(*box).Document());
    }
};
Message Refusal(const char* id) { return Message(id).Add(NetStrings::Success, false); }
Message BankAnswer(const char* id, const std::vector<BankItemData>& contents) {
    return Message(id)
        .Add(NetStrings::Success, true)
        .Add(NetStrings::bankRawData, SimpleBSON::Dump(BankItemData::Written(contents)).value());
}
BSONObject Worn(int durability) {
    const InventoryRecord pickaxe = InventoryDataFactory::SpawnDataClassForEnum(WeaponPickaxeFlimsy);
    As<PickaxeInventoryData>(pickaxe)->durability = durability;
    return pickaxe->GetAsBSON();
}
const std::string list = "Slots/Window/Content/", slot = list + "Slot ";
}  // namespace

TEST_F(Boxes, TheBankFollowsTheServersAnswers) {
    Stand(SafeBox, "owner");
    ItemSafeBoxUI::currentMapPoint = p;
    me->gems = 8250;
    me->AddItemToInventory(bricks, 100);
    Open(Screen::ItemSafeBoxUI);
    Changes();
    TapOn("Buy/Button");
    EXPECT_EQ(Reads(), "Buy this? | 8 250 | Cancel | Buy more slots? You get: 5");
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'BBank'"), HasSubstr("Amt=5")));
    EXPECT_TRUE(IsSeen("Loading"));
    Hear(Refusal("BBank"), 0.6f);
    EXPECT_EQ(Changes(), "");
    TapOn("PositiveButton");
    EXPECT_EQ(Top(), Screen::GameplayUI);

    Open(Screen::ItemSafeBoxUI);
    Hear(BankAnswer("BBank", {}).Add(NetStrings::Amount, 5).Add(NetStrings::GemAmount, 900));
    EXPECT_EQ(Changes(), "gems 8250 > 7350, bank slots 0 > 5");
    EXPECT_FALSE(IsSeen("Buy"));

    TapOn(slot + "1/Button");
    ASSERT_EQ(Top(), Screen::SelectItemFromInventoryUI);
    TapOn("Items/Window/Content/Slot 1/Button");
    Choose(60);
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'ABank'"), HasSubstr("Amt=60")));
    EXPECT_EQ(Changes(), "");
    Hear(BankAnswer("ABank", {{bricks, 60}}).Add(bricks).Add(NetStrings::Amount, 60));
    EXPECT_EQ(Changes(), "GreyBrick 100 > 40");
    EXPECT_EQ(Reads(slot + "1"), "60");
    EXPECT_TRUE(IsSeen(slot + "2/TapToAddText"));

    TapOn(slot + "1/Button");  // the slider sets how many stay
    Choose(25);
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'MBank'"), HasSubstr("Amt=25")));
    Hear(BankAnswer("MBank", {{bricks, 25}}).Add(bricks).Add(NetStrings::Amount, 75));
    EXPECT_EQ(Changes(), "GreyBrick 40 > 75");

    Hear(BankAnswer("MBank", {{bricks, 50}}).Add(bricks).Add(NetStrings::Amount, 50));  // there are more of them now
    EXPECT_EQ(Changes(), "GreyBrick 75 > 50");
    Hear(BankAnswer("MBank", {{bricks, 25}}).Add(bricks).Add(NetStrings::Amount, 75));
    Changes();

    TapOn(slot + "1/Button");
    Choose(0);
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'TBank'"), HasSubstr("Amt=25")));
    Hear(BankAnswer("TBank", {}).Add(bricks).Add(NetStrings::Amount, 25));
    EXPECT_EQ(Changes(), "GreyBrick 75 > 100");
    EXPECT_TRUE(IsSeen(slot + "1/TapToAddText"));
    TapOn(slot + "6/Button");
    EXPECT_THAT(Reads(), HasSubstr("Buy more slots?")) << "after the last slot";
    TapOn("NegativeButton");
    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    Hear(BankAnswer("TBank", {}).Add(pickaxe).Add(NetStrings::InventoryDataKey, Worn(7)));
    EXPECT_EQ(me->GetItemDurability(pickaxe), 7) << "it is still worn";
    CloseAll();
    Sent();
    Open(Screen::ItemSafeBoxUI);
    EXPECT_THAT(Sent(), HasSubstr("'GBank'")) << "the bank may have been used on another device";
}

TEST_F(Boxes, ADonationIsGivenOnceWithItsDonor) {
    const WorldItem box = Stand(DonationBox, "owner");
    me->AddItemToInventory(rose);
    Changes();
    for (const bool isRefused : {true, false}) {
        Open(Screen::ItemDonationBoxUI);
        EXPECT_FALSE(IsSeen("Rarity/More")) << "only the owner sees this";
        TapOn(list + "Row 1/Button");
        TapOn("Items/Window/Content/Slot 1/Button");
        EXPECT_THAT(Sent(), Not(HasSubstr("'AddDon'"))) << "it asks for confirmation";
        EXPECT_EQ(Reads(), "Are you sure? | Accept | Cancel | Give away 1 x Rose?");
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("'AddDon'"));
        if (!isRefused) break;
        EXPECT_TRUE(IsWaiting());
        Hear(Refusal("AddDon"), 0.6f);
        EXPECT_EQ(Changes(), "");
        TapOn("PositiveButton");
        EXPECT_EQ(Top(), Screen::GameplayUI) << "the box may have changed";
    }
    const WorldItem now = DataFactory::SpawnFromBSON(box->GetAsBSON());
    As<IDonationBox>(now)->slots = {{rose, 1, nullptr, "me"}};
    Hear(Moved("AddDon", rose, 1, now), 0.6f);
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(Changes(), "Rose 1 > 0");
    ASSERT_EQ(Top(), Screen::ItemDonationBoxUI);
    EXPECT_EQ(Reads(),
              "Donation Box | Close | Tap to give something | Tap to give something | Rose | Minimum rarity: | none");
    EXPECT_TRUE(IsSeen(list + "Row 3/Mine"));
    EXPECT_EQ(As<IDonationBox>(world->GetWorldItemData(p))->slots.size(), 1u);
}

TEST_F(Boxes, AnOwnerTakesDonationsOneByOne) {
    const WorldItem box = Stand(DonationBox, "me");
    auto& slots = As<IDonationBox>(box)->slots;
    slots = {{rose, 2, nullptr, "ben"}, {bricks, 5, nullptr, "cid"}};
    Open(Screen::ItemDonationBoxUI);
    TapOn("Rarity/More");
    const std::string wanted = Says("Rarity/Value");
    Changes();
    TapOn(list + "Row 2/Button");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'TakeDon'"), HasSubstr("Amt=5"), HasSubstr("Idx=1")));
    EXPECT_EQ(Changes(), "");
    const WorldItem now = DataFactory::SpawnFromBSON(box->GetAsBSON());
    As<IDonationBox>(now)->slots = {{rose, 2, nullptr, "ben"}};
    As<IDonationBox>(now)->minRarity = ItemRollValuation(0);
    Hear(Moved("TakeDon", bricks, 5, now).Add(NetStrings::IndexKey, 1));
    EXPECT_EQ(Changes(), "GreyBrick 0 > 5");
    EXPECT_EQ(Says("Rarity/Value"), wanted) << "a setting that isn't saved yet stays";
    EXPECT_EQ(Says(list + "Row 1/Name"), TextManager::GetBlockTypeName(Rose));
    EXPECT_EQ(Says(list + "Row 2/Name"), Text("EMPTY_DONATION_SLOT"));

    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    Hear(Moved("TakeDon", pickaxe, 1, now).Add(NetStrings::InventoryDataKey, Worn(7)));
    EXPECT_EQ(me->GetItemDurability(pickaxe), 7) << "it is still worn";

    me->inventorySlots = 0;
    me->inventory.Clear();
    Sent();
    TapOn(list + "Row 1/Button");
    EXPECT_THAT(Sent(), Not(HasSubstr("'TakeDon'"))) << "there is no room for it";
}

TEST_F(Boxes, AMannequinSwapsClothesOncePerAnswer) {
    const InventoryKey cap(HatCapRed);
    Stand(Mannequin, "me");
    me->AddItemToInventory(hat);
    drawer->ToggleWearable(hat, false);
    Changes();
    for (const bool isFirst : {true, false}) {
        for (const char* way : {"PositiveButton", "Form/SWAP_CLOTHES/Value"}) {  // swapping also saves the settings
            auto& now = *As<IMannequin>(world->GetWorldItemData(p));
            if (way == std::string_view("PositiveButton")) {  // somebody else has changed it in the meantime
                now.blockDirection = BlockDirection::Right;
                now.gender = Gender::Male;
            }
            Open(Screen::ItemMannequinUI);
            const bool isOther = way == std::string_view("PositiveButton");
            for (const char* setting : {"Form/MANNEQUIN_FACES/Value", "Form/MANNEQUIN_DIR_GENDER/Value"}) {
                auto* list = Piece(setting)->GetComponent<DropDown>();
                EXPECT_EQ(list->Chosen(), !isOther) << setting;
                list->chosen.Call(isOther);
            }
            TapOn(way);
            const auto& look = *As<IMannequin>(world->GetWorldItemData(p));
            EXPECT_EQ(look.blockDirection, isOther ? BlockDirection::Left : BlockDirection::Right);
            EXPECT_EQ(look.gender, isOther ? Gender::Female : Gender::Male);
            EXPECT_THAT(Sent(), HasSubstr(isOther ? "swap=false" : "swap=true"));
        }
        EXPECT_FALSE(ItemMannequinUI::IsMannequinSwapRequestAllowed()) << "only one swap at a time";
        EXPECT_EQ(Changes(), "");
        const auto only = [](InventoryKey key) { return std::vector{InventoryKey::InventoryKeyToInt(key)}; };
        Hear(Message("AMI")
                 .Add(NetStrings::removeItem, only(isFirst ? hat : cap))
                 .Add(NetStrings::InventoryKey, only(isFirst ? cap : hat)));
        EXPECT_TRUE(ItemMannequinUI::IsMannequinSwapRequestAllowed());
        EXPECT_EQ(me->GetCount(isFirst ? hat : cap), 0);
        EXPECT_EQ(me->GetCount(isFirst ? cap : hat), 1);
        EXPECT_TRUE(me->DoPlayerWearWearable(isFirst ? HatCapRed : HatCapBlue));
        EXPECT_FALSE(me->DoPlayerWearWearable(isFirst ? HatCapBlue : HatCapRed));
        Changes();
    }
    Hear(Message("AMI").Add(NetStrings::removeItem, std::vector{InventoryKey::InventoryKeyToInt(hat)}));
    EXPECT_FALSE(me->DoPlayerWearWearable(HatCapBlue)) << "the mannequin had nothing to give in return";
}

TEST_F(Boxes, AGiftBoxNeverPromisesMoreThanItContains) {
    auto& box = *As<IGiftBox>(Stand(GiftBox, "me"));
    box.AddItemToGiftBox(rose, 10, nullptr);
    Open(Screen::ItemGiftBoxUI);
    Sent();
    TapOn("SetAmountButton");
    Choose(4);
    EXPECT_THAT(Sent(), HasSubstr("'SetTakeAmount'"));
    EXPECT_EQ(box.GetTakeAmount(), 4);
    EXPECT_EQ(Says("SetAmountLabel"), Text("PRIZEBOX_AMOUNT", {"4"}));
    for (const int left : {3, 2, 1, 0}) {
        Tap(Shown().RowsOf("Slots/Slot")[0]);
        left > 0 || me->GetCount(rose) + box.itemAmount > 1 ? Choose(left) : void();
        EXPECT_EQ(box.GetIsSomethingIn(), left > 0);
        if (left == 0) break;
        EXPECT_EQ(box.GetTakeAmount(), left);
        EXPECT_EQ(Says("SetAmountLabel"), Text("PRIZEBOX_AMOUNT", {std::to_string(left)}));
        EXPECT_EQ(IsAwake("SetAmountButton"), left > 1) << "there must be more than one to choose from";
    }
}

TEST_F(Boxes, ADisplaysTextIsOnlySentWhenItChanges) {
    const auto& display = *As<IDisplay>(Stand(DisplayBlock, "me"));
    for (const bool isNew : {true, false}) {
        Open(Screen::ItemDisplayBlockUI);
        Sent();
        Type("Form/Message0/Value", "My first hat");
        EXPECT_EQ(Sent().find("'ADM'") != std::string::npos, isNew);
        EXPECT_EQ(display.text, "My first hat");
        CloseAll();
    }
    world->SetBlock(None, p);
    world->SetBlock(DisplayBlock, p, LayerType::Block, {"me", "ANN"});
    Open(Screen::ItemDisplayBlockUI);
    EXPECT_EQ(Piece("Form/Message0/Value")->GetComponent<InputField>()->Text(), "") << "that was another display's";
}

TEST_F(Boxes, AnItemStaysOnIfThePlayerHasAnother) {
    Stand(SafeBox, "owner");
    const BSONObject one = CollectableData(hat.blockType, 1, hat.itemType).GetAsBSON();
    const std::pair<const char*, Message> ways[] = {
        {"into the bank", BankAnswer("ABank", {{hat, 1}}).Add(hat).Add(NetStrings::Amount, 1)},
        {"to who has ordered one",
         Message("AHFOMsg").Add(NetStrings::Success, true).Add(NetStrings::CollectableData, one)}};
    for (const auto& [way, answer] : ways) {
        me->AddItemToInventory(hat, 2);
        drawer->ToggleWearable(hat, false);
        for (const bool hasMore : {true, false}) {
            Hear(answer);
            EXPECT_EQ(me->DoPlayerWearWearable(hat.blockType), hasMore) << way;
        }
    }
}

TEST_F(Boxes, WornToolsComeOffAMannequinUnchanged) {
    Stand(Mannequin, "me");
    const InventoryKey pickaxes[] = {InventoryKey(WeaponPickaxeFlimsy), InventoryKey(WeaponPickaxeCrappy)};
    std::vector<std::int32_t> keys;
    for (const InventoryKey each : pickaxes) keys.push_back(InventoryKey::InventoryKeyToInt(each));
    BSONObject other = Worn(9);
    other.Set("inventoryBlockType", std::int32_t(pickaxes[1].blockType));
    Hear(Message("AMI").Add(NetStrings::InventoryKey, keys).Add("D0", Worn(7)).Add("D1", other));
    EXPECT_EQ(me->GetItemDurability(pickaxes[0]), 7);
    EXPECT_EQ(me->GetItemDurability(pickaxes[1]), 9);
}

TEST_F(Boxes, TheirLooksShowWhetherTheyAreEmpty) {
    const auto hear = [this](const WorldItem& now) {
        Hear(Message("WIU").Add(p).Add(*now), 1);
        return world->GetWorldItemData(p);
    };
    const WorldItem chest = Stand(SmallChest, "owner");
    for (const bool isFull : {true, false}) {
        const WorldItem now = DataFactory::SpawnFromBSON(chest->GetAsBSON());
        if (isFull) As<IStorage>(now)->slots = {{rose, 1}};
        EXPECT_EQ(hear(now)->useAnotherSprite, !isFull) << "empty chests are open";
        EXPECT_EQ(world->GetWorldItemData(p)->isAnimationOn, !isFull);
    }

    world->SetBlock(None, p);
    world->SetBlock(GiftBox, p, LayerType::Block, {"owner", "ANN"});
    const WorldItem box = world->GetWorldItemData(p);
    const auto gifts = [this] {
        const Node* tile = ControllerHelper::tileView->FindAttachment(p);
        return tile ? std::ranges::count(tile->Children(), "GiftBoxPrize", &Node::name) : 0;
    };
    for (const InventoryKey gift : {rose, bricks, InventoryKey()}) {
        const WorldItem now = DataFactory::SpawnFromBSON(box->GetAsBSON());
        if (!gift.IsNone()) As<IGiftBox>(now)->AddItemToGiftBox(gift, 5, nullptr);
        EXPECT_EQ(hear(now)->isAnimationOn, !gift.IsNone());
        EXPECT_EQ(gifts(), !gift.IsNone());
    }
    const WorldItem now = DataFactory::SpawnFromBSON(box->GetAsBSON());
    As<IGiftBox>(now)->AddItemToGiftBox(rose, 5, nullptr);
    hear(now);
    me->giftBoxesAccessed = {now->itemId};
    EXPECT_FALSE(hear(now)->isAnimationOn) << "the player has already taken a gift";
    EXPECT_EQ(gifts(), 0);
}

// Pending requests of one world must not block those of the next, where the same ids belong to other items.
TEST_F(Boxes, PendingRequestsEndWithTheWorld) {
    const WorldItem item = Stand(Mannequin, "me");
    ItemGiftBoxUI::SendRequestItemFromGiftBoxMessage(p, 5);
    ItemMannequinUI::SendSwapMannequinClothesMessage(p, *As<IMannequin>(item));
    for (const bool isNext : {false, true}) {
        if (isNext) Leave(), EnterRoom();
        EXPECT_EQ(ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(5), isNext);
        EXPECT_EQ(ItemMannequinUI::IsMannequinSwapRequestAllowed(), isNext);
    }
}

TEST_F(Boxes, ARefusedGiftCanBeRequestedAgain) {
    const WorldItem box = Stand(GiftBox, "owner");
    As<IGiftBox>(box)->AddItemToGiftBox(rose, 5, nullptr);
    ItemGiftBoxUI::SendRequestItemFromGiftBoxMessage(p, box->itemId);
    EXPECT_FALSE(ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(box->itemId));
    Hear(Message("GGBI").Add(NetStrings::ItemIdList, box->itemId));
    EXPECT_TRUE(ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(box->itemId));
}

TEST_F(Boxes, WalkingAwayClosesTheirScreens) {
    me->AddItemToInventory(rose, 5);
    const struct {
        BlockType type;
        Screen screen;
        const char* opener;
    } cases[] = {{SafeBox, Screen::ItemSafeBoxUI, "Buy/Button"},
                 {DonationBox, Screen::ItemDonationBoxUI, "Slots/Window/Content/Row 1/Button"},
                 {GuestBook, Screen::ItemGuestBookUI, "Top"}};
    for (const auto& [type, screen, opener] : cases) {
        SCOPED_TRACE(NameOf(type));
        Stand(type, "owner");
        ItemSafeBoxUI::currentMapPoint = p;
        ControllerHelper::worldButtonsUI->Visit(screen, p);
        Open(screen);
        TapOn(opener);
        EXPECT_NE(Top(), screen);
        controller->player->ResetFunctionalityLocal(here + Vector2i{9, 0}, false);
        Run(1.5f);
        EXPECT_EQ(Top(), Screen::GameplayUI);
    }
}

// Players can swap clothes where the land is theirs, whoever owns the world around it.
TEST_F(Boxes, MannequinsBelongToTheOwnerOfTheirLand) {
    Stand(Mannequin, "ben");
    EXPECT_FALSE(ItemMannequinUI::IsMannequinSwapPossible(p));
    const Vector2i lock = p + Vector2i{1, 0};
    world->SetBlock(None, lock);
    world->SetBlock(LockSmall, lock, LayerType::Block, {"me", "ANN"});
    EXPECT_TRUE(ItemMannequinUI::IsMannequinSwapPossible(p));
}
