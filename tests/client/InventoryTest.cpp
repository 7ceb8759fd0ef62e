#include <gmock/gmock.h>

#include "base/Files.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/SliderUI.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "tests/support/Items.h"

namespace {
class InventoryTest : public testing::Test {
protected:
    InventoryTest() {
        StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
        player().tutorialState = TutorialState::TutorialCompleted;
        player().inventorySlots = 20;
        Canvas* canvas = Canvas::Create("CanvasUI");
        ControllerHelper::rootUI = root = canvas->node->AddComponent<RootUI>();
        root->Init();
        Settle();
        drawer = root->GetUIElementOfType<GameplayUI>()->inventoryControl;
    }
    ~InventoryTest() override {
        Scenes::EndAll();
        StaticPlayer::ClearStaticPlayer();
    }
    static PlayerData& player() { return *StaticPlayer::playerData; }
    static void Settle() {
        for (int i = 0; i < 30; i++) Engine::RunFrame(0.02f);
    }
    bool Shows(InventoryKey key, const char* part) const {
        const Node* slot = drawer->FindSlot(key);
        return slot && slot->Find(part)->IsActiveSelf();
    }
    bool IsSelectedOnBelt() const { return drawer->beltControl->GetBeltSlot(2)->Find("Selected")->IsActiveSelf(); }

    RootUI* root;
    InventoryControl* drawer;
};
}  // namespace

TEST_F(InventoryTest, TheSelectionStaysWhileOtherItemsChange) {
    player().AddItemToInventory(soil, 5);
    drawer->SelectFromInventory(soil, true);
    player().AddItemToInventory(hat);  // clothes are sorted before blocks
    EXPECT_EQ(drawer->FindFromInventory(soil), 1);
    EXPECT_EQ(drawer->GetCurrentSelection(), soil);
    EXPECT_TRUE(Shows(soil, "Selected"));
    EXPECT_FALSE(Shows(hat, "Selected"));
    player().RemoveItemsFromInventory(soil, 5);
    EXPECT_TRUE(drawer->GetCurrentSelection().IsNone());
}

// New items are inserted in the right place. Everything is only sorted when the whole inventory arrives.
TEST_F(InventoryTest, ChangesKeepTheItemsInOrder) {
    const auto expectOrder = [&] {
        EXPECT_EQ(drawer->GetInventoryItems(), player().GetInventoryAsOrderedByInventoryItemType());
    };
    const auto item = [](int i) {
        return InventoryKey(BlockType(int(BlockType::SoilBlock) + i * 37 % 101),
                            i % 3 ? InventoryItemType::Block : InventoryItemType::Seed);
    };
    for (int i = 0; i < 60; i++) player().AddItemToInventory(item(i), 2);
    expectOrder();
    for (int i = 0; i < 60; i += 4) player().RemoveItemsFromInventory(item(i), 2);
    expectOrder();
    for (int i = 56; i >= 0; i -= 8) player().AddItemToInventory(item(i), 1);
    expectOrder();
    EXPECT_EQ(drawer->GetInventoryItems().size(), 53u);
}

// Slots outside the view aren't updated, so they must be when they come into view.
TEST_F(InventoryTest, VisibleSlotsShowTheCurrentItems) {
    player().inventorySlots = 300;
    drawer->StartCreateNewSlots();
    const auto wrongSlots = [&] {
        Engine::RunFrame(0.02f);
        const Rectangle* window = BaseMenuUI::FindGameObject(drawer->node, "FullInventory/Scroll View")->rectangle;
        const auto& slots =
            BaseMenuUI::FindGameObject(drawer->node, "FullInventory/Scroll View/Viewport/Content")->Children();
        std::string wrong;
        int seen = 0;
        for (std::size_t i = 0; i < slots.size(); i++) {
            if (!window->Contains(slots[i]->rectangle->OnScreen().Center())) continue;
            seen++;
            const auto& items = drawer->GetInventoryItems();
            const std::string text = BaseMenuUI::FindComponent<Label>(slots[i].get(), "AmountText")->Text(),
                              held = i < items.size() ? std::to_string(player().GetCount(items[i])) : "";
            if (text != held) wrong += fmt::format("slot {} says \"{}\" of {}; ", i, text, held);
        }
        return seen > 10 ? wrong : "nothing is seen";
    };
    const auto soilAnd = [](int i) { return InventoryKey(BlockType(int(BlockType::SoilBlock) + i)); };
    for (int i = 0; i < 150; i++) player().AddItemToInventory(soilAnd(i), i + 2);
    drawer->MoveToKeyboardShortcutPosition();
    Settle();
    EXPECT_EQ(wrongSlots(), "");
    for (int i = 0; i < 150; i += 7) player().RemoveItemsFromInventory(soilAnd(i), i + 2);
    EXPECT_EQ(wrongSlots(), "");
    auto* list = BaseMenuUI::FindComponent<ScrollView>(drawer->node, "FullInventory/Scroll View");
    for (const float place : {0.5f, 0.0f, 0.9f}) {
        list->SetNormalizedPosition({0, place});
        EXPECT_EQ(wrongSlots(), "") << place;
    }
    drawer->MoveToKeyboardShortcutPosition();
    Settle();
    player().AddItemToInventory(soilAnd(0), 99);
    drawer->MoveToKeyboardShortcutPosition();
    Settle();
    EXPECT_EQ(wrongSlots(), "");
}

// Some prizes are given even if the inventory is full.
TEST_F(InventoryTest, AnOverfullInventoryShowsAllItsItems) {
    const auto isLast = [&](int index) {
        const Node* slot = drawer->FindSlot(index);
        return slot && slot->IsActiveSelf() && !drawer->FindSlot(index + 1);
    };
    player().inventorySlots = 30;  // like a newcomer's
    drawer->ForceRefreshInventory();
    EXPECT_TRUE(isLast(30));
    for (int i = 0; i < 35; i++) player().AddItemToInventory(InventoryKey(BlockType(int(BlockType::SoilBlock) + i)));
    for (const InventoryKey key : drawer->GetInventoryItems())
        EXPECT_EQ(BaseMenuUI::FindComponent<Label>(drawer->FindSlot(key), "AmountText")->Text(), "1");
    EXPECT_TRUE(isLast(35)) << "the last slot offers to buy more";
    EXPECT_TRUE(drawer->FindSlot(35)->Find("Hightlight")) << "and is highlighted";
    drawer->MoveToKeyboardShortcutPosition();
    Settle();
    const Vector2 more = drawer->FindSlot(35)->rectangle->OnScreen().Center();
    Input::PutTouch(0, Input::Phase::Began, more);
    Engine::RunFrame(0.02f);
    player().RemoveItemsFromInventory(soil, 1);
    EXPECT_TRUE(isLast(34));
    Input::PutTouch(0, Input::Phase::Ended, more);
    Engine::RunFrame(0.02f);
}

TEST_F(InventoryTest, TheBeltTakesBackABlockThatHadRunOut) {
    player().AddItemToInventory(soil, 1);
    drawer->SelectFromInventory(soil, true);
    EXPECT_EQ(player().GetBeltItem(), soil);
    player().RemoveItemsFromInventory(soil, 1);
    EXPECT_TRUE(player().GetBeltItem().IsNone());
    EXPECT_TRUE(IsSelectedOnBelt());
    player().AddItemToInventory(bricks, 1);  // a different block
    EXPECT_TRUE(player().GetBeltItem().IsNone());
    player().AddItemToInventory(soil, 2);
    EXPECT_EQ(player().GetBeltItem(), soil);
    EXPECT_EQ(drawer->GetCurrentSelection(), soil);
}

TEST_F(InventoryTest, OnlyItemsNewToThePlayerAreMarked) {
    player().AddItemToInventory(soil, 1);
    EXPECT_TRUE(Shows(soil, "NewItem"));
    drawer->SelectFromInventory(soil, true);
    EXPECT_FALSE(Shows(soil, "NewItem"));
    player().RemoveItemsFromInventory(soil, 1);
    player().AddItemToInventory(soil, 1);
    EXPECT_FALSE(Shows(soil, "NewItem"));  // it was only gone for a moment
}

// With 800 in the container and 500 in the inventory, neither side can hold more than 999.
TEST_F(InventoryTest, TheSliderNeverOverfillsAStackOnEitherSide) {
    int chosen = 0;
    AskAmount({.item = soil,
               .least = 0,
               .most = 1300,
               .initial = 800,
               .onYes = [&](int amount) { chosen = amount; },
               .verb = ItemActionVerb::Move});
    Settle();
    auto* slider = root->GetUIElementOfType<SliderUI>();
    const Slider* bar = BaseMenuUI::FindComponent<Slider>(slider->node, "SliderItems/Slider");
    EXPECT_EQ(bar->Lowest(), 301);
    EXPECT_EQ(bar->Highest(), 999);
    BaseMenuUI::FindComponent<Button>(slider->node, "SliderItems/NextButton")->clicked.Call();
    slider->PositiveButtonClicked();
    EXPECT_EQ(chosen, 801);
}

TEST_F(InventoryTest, EveryNotificationHasAText) {
    for (int type = 0; type < int(NotificationType::END_OF_ENUM); type++) {
        if (type == 49 || type == int(NotificationType::OnlyUntradeables)) continue;
        const std::string text = NotificationController::GetNotificationText(NotificationType(type), {"7"});
        EXPECT_THAT(text, testing::Not(testing::MatchesRegex(".*[A-Z]+_[A-Z]+.*"))) << type;
        EXPECT_NE(text, "") << type;
    }
}
