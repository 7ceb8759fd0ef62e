// Chests and similar containers, filled and emptied by taps in the inventory.
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/popups/SliderUI.h"
#include "features/containers/Containers.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "tests/client/HudStage.h"
#include "tests/support/Items.h"

using testing::HasSubstr;
using testing::Not;
using enum BlockType;

namespace {
constexpr InventoryKey roses{Rose, InventoryItemType::Block};

class FilledByFingers : public HudStage {
protected:
    void EnterWith(BlockType type, Screen shown, const std::function<void(WorldItemBase&)>& fill = {}) {
        if (!controller) Enter();
        p = here + Vector2i{1, 0};
        world->SetBlock(None, p);
        world->SetBlock(type, p);
        if (!world->GetWorldItemData(p))  // players can't place this block
            world->SetWorldItemData(p, DataFactory::SpawnDataClassForEnum(type, 1000));
        if (fill) fill(*world->GetWorldItemData(p));
        screen = shown;
        PlacedItemUI::Open(screen, p);
        Run(1);
        ASSERT_EQ(Top(), screen);
        Sent();
    }
    void LockFor(const std::string& owner) {
        Enter();
        const Vector2i lock = here + Vector2i{-3, 0};
        world->SetBlock(LockWorld, lock, LayerType::Block, {owner, "ANN"});
        As<LockData>(world->GetWorldItemData(lock))->lastActivatedTime = DateTime::UtcNow();
    }
    void Close() const {
        ControllerHelper::rootUI->Close(screen);
        Run(1);
    }
    Node* Slot(int index) const {
        const auto* shown = ControllerHelper::rootUI->GetMenufromCache(screen);
        return shown->RowsOf("Slots/Slot")[index];
    }
    std::vector<ItemSlot> Chest() const { return As<IStorage>(world->GetWorldItemData(p))->slots; }
    void TapItem(InventoryKey key) const { Tap(drawer->FindSlot(key)); }
    static void Choose(int amount) {
        Run(0.5f);
        auto* slider = ControllerHelper::rootUI->GetUIElementOfType<SliderUI>();
        ASSERT_EQ(Top(), Screen::SliderUI);
        slider->FindComponent<Slider>("SliderItems/Slider")->SetValue(amount);
        Tap(slider->FindGameObject("BottomItems/PositiveButton"));
        Run(0.5f);
    }

    Vector2i p;
    Screen screen = Screen::None;
};
}  // namespace

TEST_F(FilledByFingers, ItemsCanBeMovedByTapsInEitherOrder) {
    me->AddItemToInventory(hat);
    me->AddItemToInventory(roses);
    me->AddItemToInventory(bricks, 100);
    EnterWith(SmallChest, Screen::ItemStorageUI);
    drawer->ToggleWearable(hat, false);
    Tap(Slot(0));  // the slot first, then the item
    TapItem(hat);
    TapItem(roses);  // this only selects it: each slot takes one item
    TapItem(roses);
    ASSERT_EQ(Chest().size(), 1u);
    EXPECT_EQ(Chest()[0].key, hat);
    EXPECT_EQ(me->GetCount(hat), 0);
    EXPECT_FALSE(me->DoPlayerWearWearable(hat.blockType));
    EXPECT_THAT(Sent(), HasSubstr("ID='ASI'"));

    TapItem(bricks);  // now the item first
    Tap(Slot(1));
    Choose(60);
    ASSERT_EQ(Chest().size(), 2u);
    EXPECT_EQ(Chest()[1].amount, 60);
    EXPECT_EQ(me->GetCount(bricks), 40);

    Tap(Slot(1));  // the slider sets how many stay
    Choose(70);
    EXPECT_EQ(Chest()[1].amount, 70);
    EXPECT_EQ(me->GetCount(bricks), 30);
    Tap(Slot(0));
    ASSERT_EQ(Chest().size(), 1u);
    EXPECT_EQ(Chest()[0].key, bricks);
    EXPECT_EQ(me->GetCount(hat), 1);

    Tap(Slot(1));  // the player changes their mind
    Close();
    TapItem(hat);
    EXPECT_EQ(me->GetCount(hat), 1);
    EXPECT_FALSE(drawer->IsStorageOpen());
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_TRUE(hud->FindGameObject("-- Top Items --/XPBar")->IsActive());
}

TEST_F(FilledByFingers, ItemsTappedForAChestAreNeitherUsedNorSelected) {
    me->AddItemToInventory(hat);
    me->AddItemToInventory(roses, 5);
    me->AddItemToInventory(bricks, 100);
    me->beltItem1 = bricks;
    EnterWith(SmallChest, Screen::ItemStorageUI);
    for (const InventoryKey item : {hat, hat, roses}) TapItem(item);
    EXPECT_FALSE(me->DoPlayerWearWearable(hat.blockType));
    EXPECT_EQ(me->GetBeltItem(), bricks);
}

TEST_F(FilledByFingers, ResizingTheWindowKeepsTheInventoryInView) {
    me->AddItemToInventory(hat);
    me->AddItemToInventory(bricks, 100);
    EnterWith(SmallChest, Screen::ItemStorageUI);
    TapItem(bricks);
    Tap(Slot(0));
    ASSERT_TRUE(Window::Resize(800, 720));
    Run(1);
    Choose(60);
    for (int i = 0; i < me->inventorySlots; i++)
        EXPECT_LE(drawer->FindSlot(i)->rectangle->OnScreen().Right(), 800) << "slot " << i;
    TapItem(hat);
    Tap(Slot(1));
    EXPECT_EQ(Chest().size(), 2u);
}

// Even if other players' requests, which are shown behind it, come and go while it is raised for a container.
TEST_F(FilledByFingers, TheHudReturnsToItsPlaceAmongTheScreens) {
    Enter();
    Node* screens = RootUI::GetParentForMenus();
    const auto isCovered = [&](const Node& piece) {
        return piece.SiblingIndex() < ControllerHelper::gameplayUI->node->SiblingIndex();
    };
    std::map<const Node*, bool> usual;
    for (const auto& piece : screens->Children())
        if (piece->name != "BlackVeil") usual[piece.get()] = isCovered(*piece);  // veils move with the screens
    Ref<Node> request;
    for (const bool isComing : {true, false}) {
        EnterWith(SmallChest, Screen::ItemStorageUI);
        if (isComing) {
            request = Node::Create("Request", screens);
            request->SetSiblingIndex(0);
        } else {
            Destroy(request);
        }
        Close();
        for (const auto& [piece, wasCovered] : usual) EXPECT_EQ(isCovered(*piece), wasCovered) << piece->name;
    }
}

TEST_F(FilledByFingers, ItemsThatDisappearDuringTheChoiceAreNotStored) {
    me->AddItemToInventory(bricks, 100);
    EnterWith(SmallChest, Screen::ItemStorageUI);
    Tap(Slot(0));
    TapItem(bricks);
    me->RemoveItemsFromInventory(bricks, 90);
    Choose(60);
    EXPECT_TRUE(Chest().empty());
    EXPECT_EQ(me->GetCount(bricks), 10);
}

TEST_F(FilledByFingers, AnOlderAnswerDoesNotUndoLaterMoves) {
    me->AddItemToInventory(hat);
    me->AddItemToInventory(roses);
    EnterWith(SmallChest, Screen::ItemStorageUI);
    const BSONObject empty = world->GetWorldItemData(p)->GetAsBSON();
    Tap(Slot(0));
    TapItem(hat);
    world->SetWorldItemData(p, DataFactory::SpawnFromBSON(empty));
    Tap(Slot(1));
    TapItem(roses);
    const std::string sent = Sent();
    EXPECT_THAT(sent, HasSubstr(fmt::format("[{} {}]", InventoryKey::InventoryKeyToInt(hat),
                                            InventoryKey::InventoryKeyToInt(roses))));
}

TEST_F(FilledByFingers, EachContainerTakesOnlyMatchingItems) {
    const InventoryKey own(LockWorldNoob);  // can't be given away
    const struct {
        BlockType container;
        Screen screen;
        InventoryKey item;
        bool isTaken;
    } cases[] = {{Wardrobe, Screen::ItemStorageUI, hat, true},
                 {Wardrobe, Screen::ItemStorageUI, roses, false},
                 {SmallChest, Screen::ItemStorageUI, own, false},
                 {StorageForUntradeables, Screen::ItemStorageUI, own, true},
                 {StorageForUntradeables, Screen::ItemStorageUI, roses, false},
                 {GiftBox, Screen::ItemGiftBoxUI, roses, true},
                 {GiftBox, Screen::ItemGiftBoxUI, own, false},
                 {DisplayBlock, Screen::ItemDisplayBlockUI, roses, true},
                 {DisplayBlock, Screen::ItemDisplayBlockUI, own, false}};
    for (const InventoryKey key : {own, hat, roses}) me->AddItemToInventory(key);
    for (const auto& [container, shown, item, isTaken] : cases) {
        SCOPED_TRACE(fmt::format("{} into {}", NameOf(item.blockType), NameOf(container)));
        EnterWith(container, shown);
        Tap(Slot(0));
        TapItem(item);
        EXPECT_EQ(me->GetCount(item), isTaken ? 0 : 1);
        EXPECT_EQ(world->GetWorldItemData(p)->GetIsSomethingIn(), isTaken);
        if (isTaken) Tap(Slot(0));
        EXPECT_FALSE(world->GetWorldItemData(p)->GetIsSomethingIn());
        EXPECT_EQ(me->GetCount(item), 1);
        Close();
    }
}

TEST_F(FilledByFingers, AWornPickaxeComesOutUnchanged) {
    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    const InventoryRecord worn = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
    As<PickaxeInventoryData>(worn)->durability = 7;
    me->AddItemToInventory(pickaxe, 1, worn);
    EnterWith(SmallChest, Screen::ItemStorageUI);
    Tap(Slot(0));
    TapItem(pickaxe);
    EXPECT_EQ(me->GetCount(pickaxe), 0);
    Tap(Slot(0));
    EXPECT_EQ(me->GetItemDurability(pickaxe), 7);
}

TEST_F(FilledByFingers, ItemsWithoutRoomStayInside) {
    for (const bool isStackFull : {false, true}) {
        SCOPED_TRACE(isStackFull);
        EnterWith(SmallChest, Screen::ItemStorageUI, [](WorldItemBase& item) {
            dynamic_cast<IStorage&>(item).slots = {{bricks, 10}};
        });
        me->inventory.Clear();
        me->inventorySlots = isStackFull ? 20 : 0;
        if (isStackFull) me->AddItemToInventory(bricks, 995);
        Tap(Slot(0));
        if (isStackFull) Choose(0);
        EXPECT_EQ(Chest()[0].amount, isStackFull ? 6 : 10);
        EXPECT_EQ(me->GetCount(bricks), isStackFull ? 999 : 0);
        EXPECT_EQ(Sent().find("ASI") != std::string::npos, isStackFull);
        Close();
    }
}

TEST_F(FilledByFingers, VisitorsReadApprovedEntriesAndTheirOwn) {
    LockFor("owner");
    EnterWith(GuestBook, Screen::ItemGuestBookUI, [](WorldItemBase& item) {
        auto& book = dynamic_cast<IGuestBook&>(item);
        book.playerIds = {"a", "b", "me"};
        book.messages = {"x", "y", "z"};
        book.timestamps = {1, 1, 1};
        book.approved = {1, 0, 0};
    });
    EXPECT_EQ(ControllerHelper::rootUI->GetMenufromCache(screen)->RowsOf("Entries/Row").Count(), 2);
}

TEST_F(FilledByFingers, TheLowestRarityIsSentWhenTheBoxCloses) {
    LockFor("me");
    EnterWith(DonationBox, Screen::ItemDonationBoxUI);
    for (const char* change : {"Rarity/More", "Rarity/Less", ""}) {
        SCOPED_TRACE(change);
        if (Top() != screen) PlacedItemUI::Open(screen, p), Run(0.6f);
        if (*change) Tap(ControllerHelper::rootUI->GetMenufromCache(screen)->FindGameObject(change));
        EXPECT_THAT(Sent(), Not(HasSubstr("SetMinR")));
        Press(Key::Escape);
        Run(0.6f);
        EXPECT_EQ(Sent().find("SetMinR") != std::string::npos, *change != 0);
    }
}

TEST_F(FilledByFingers, TheItemListKeepsItsPosition) {
    Enter();
    me->inventorySlots = 200;
    for (int type = 1, held = 0; held < 150; type++)
        if (const InventoryKey key{BlockType(type)}; key.itemType == InventoryItemType::Block)
            me->AddItemToInventory(key), held++;
    const auto open = [](const char* header) {
        SelectItemFromInventoryUI::Show({.header = header});
        Run(1);
        return ControllerHelper::rootUI->GetMenufromCache(Top())->FindComponent<ScrollView>("Items");
    };
    open("Sell")->SetNormalizedPosition({0, 0.5f});
    screen = Top();
    Close();
    EXPECT_NEAR(open("Sell")->NormalizedPosition().y, 0.5f, 0.01f);
    Close();
    EXPECT_EQ(open("Store")->NormalizedPosition().y, 1);
}

TEST_F(FilledByFingers, ItemsAreChosenWithTheirAmount) {
    Enter();
    me->AddItemToInventory(hat);
    me->AddItemToInventory(roses);  // these aren't offered
    me->AddItemToInventory(bricks, 50);
    std::vector<std::pair<InventoryKey, int>> picked;
    const auto open = [&] {
        SelectItemFromInventoryUI::Show({.header = "Test",
                                         .offers = [](InventoryKey key) { return key != roses; },
                                         .onPicked = [&](InventoryKey key, const InventoryRecord&,
                                                         int amount) { picked.emplace_back(key, amount); }});
        Run(1);
        ASSERT_EQ(Top(), Screen::SelectItemFromInventoryUI);
        EXPECT_EQ(ControllerHelper::rootUI->GetMenufromCache(Top())->RowsOf("Items/Slot").Count(), 2);
    };
    const auto tap = [&](int index) {
        Tap(ControllerHelper::rootUI->GetMenufromCache(Screen::SelectItemFromInventoryUI)->RowsOf("Items/Slot")[index]);
    };
    open();
    tap(0);
    open();
    tap(1);
    Choose(20);
    Run(0.5f);
    EXPECT_THAT(picked, testing::UnorderedElementsAre(std::pair(hat, 1), std::pair(bricks, 20)));
    EXPECT_EQ(Top(), Screen::GameplayUI);
}
