// Buttons, drawer and belt: how they react to touches and keys, and what the tutorial disables.
#include "client/avatar/NameTags.h"
#include "client/session/NetworkClient.h"
#include "client/session/TutorialSteps.h"
#include "client/session/WornItemReset.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/hud/WorldTimeLeftBarUI.h"
#include "client/ui/hud/ZoomSlider.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/popups/QuestionPopup.h"
#include "client/ui/popups/SliderUI.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/view/BrindleCamera.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Thumbs.h"
#include "features/chat/Chat.h"
#include "features/quests/Quests.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/text/TextManager.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/HudStage.h"
#include "tests/support/Items.h"

namespace {
using State = UIDrawerVisibilityState;
using Lesson = ForcedTutorialStep;

class Hud : public HudStage {
protected:
    Node* Handle() const { return drawer->node->Find("UIDrawerButtonX/ButtonHitbox"); }
    Node* OnBelt(BeltToolSelection slot) const { return drawer->beltControl->GetBeltSlot(int(slot)); }
    float Height() const { return drawer->node->Position().y; }
    void Teach(TutorialState phase, Lesson step) {
        me->tutorialState = phase;
        Tutorial::Begin();
        Tutorial::GoTo(step);
    }
};
}  // namespace

TEST_F(Hud, ABattleHasAButtonAboveTheOthers) {
    Enter();
    const auto top = [&](const Node* piece) { return piece->rectangle->OnScreen().Top(); };
    const Node* special = hud->specialMenuButton->node;
    const float usual = top(hud->chatButton->node);
    hud->ActivateBattleMode();
    Run(0.5f);
    EXPECT_NEAR(top(special), usual, 1);
    EXPECT_LT(top(hud->chatButton->node), special->rectangle->OnScreen().y);
    hud->DeactivateBattleMode();
    Run(0.1f);
    hud->ActivateBattleMode();  // switched back before the animation has ended
    Run(0.5f);
    EXPECT_TRUE(special->IsActive());
    hud->DeactivateBattleMode();
    Run(0.5f);
    EXPECT_FALSE(special->IsActive());
    EXPECT_NEAR(top(hud->chatButton->node), usual, 1);
}

TEST_F(Hud, DefeatsAreShownOneAfterAnother) {
    Enter();
    hud->ActivateBattleMode();
    BSONObject batch;
    batch.Set(NetStrings::messageCount, 3);
    for (int i = 0; const char* killer : {"World", "somebody", "nobody"}) {
        BSONObject defeat;
        defeat.Set("ID", "PK");
        defeat.Set("U", "me");
        defeat.Set(NetStrings::DmgDealerID, killer);
        if (i < 2) defeat.Set(NetStrings::PvpDeaths, i + 1);  // without this number it isn't shown
        batch.Set("m" + std::to_string(i++), defeat);
    }
    NetworkClient::HandleMessages(batch);
    const auto told = [&] {
        return BaseMenuUI::FindComponent<Label>(hud->specialNotification, "KillNotice/Name")->Text();
    };
    const auto width = [&] { return hud->specialNotification->rectangle->Width(); };
    Run(0.4f);
    EXPECT_EQ(told(), "World");
    EXPECT_GT(width(), 100);
    Run(2.4f);
    EXPECT_EQ(told(), Text("DEFAULT"));
    Run(3);
    EXPECT_EQ(told(), Text("DEFAULT"));
    EXPECT_EQ(width(), 0);
}

TEST_F(Hud, TheTimeBarShowsTheRemainingTime) {
    Enter();
    const DateTime now = BrindleTime::Get();
    WorldTimeLeftBarUI::SetWorldTimeLeftBarValues("", now.AddSeconds(-300), now.AddSeconds(300));
    ControllerHelper::rootUI->Open(Screen::WorldTimeLeftBarUI);
    Run(0.5f);
    const BaseMenuUI* bar = ControllerHelper::rootUI->GetMenufromCache(Screen::WorldTimeLeftBarUI);
    const auto* left = BaseMenuUI::FindComponent<Progressbar>(bar->node, "TopItems/Timebar");
    EXPECT_NEAR(left->currentValue, 0.5f, 0.01f);
}

TEST_F(Hud, ADraggedDrawerSnapsIntoPlace) {
    Enter();
    const struct {
        float up;  // from the position where the belt is visible, 80 pixels high
        State rests;
    } drags[] = {
        {-30, State::Quick}, {-50, State::Hidden}, {45, State::Quick}, {200, State::Free}, {590, State::FullScreen}};
    for (const auto& [up, rests] : drags) {
        drawer->SetAndSavePosition(State::Quick);
        Drag(Handle(), up);
        EXPECT_EQ(drawer->GetVisibilityState(), rests) << up;
    }
}

TEST_F(Hud, AThumbThatRestsOnAnArrowWhileAScreenClosesTakesEffect) {
    Enter();
    const Player& avatar = *controller->player;
    ControllerHelper::rootUI->Open(Screen::AchievementsUI);
    Run(0.6f);
    ControllerHelper::rootUI->Close(Screen::AchievementsUI);
    Run(0.1f);
    const Vector2 arrow = hud->rightMoveButton->GetRectangle()->OnScreen().Center();
    Input::PutTouch(0, Input::Phase::Began, arrow);
    Run(0.4f);
    EXPECT_TRUE(avatar.rightButton);
    Input::PutTouch(0, Input::Phase::Ended, arrow);
    Run(0.05f);
    EXPECT_FALSE(avatar.rightButton);
}

TEST_F(Hud, TheDrawerCoversButtonsRowByRowAndTheBackKeyClosesItFirst) {
    Enter();
    Drag(Handle(), 380);
    EXPECT_FALSE(hud->bcButton->node->rectangle->takesTouches);
    EXPECT_TRUE(hud->settingsButton->node->rectangle->takesTouches);
    EXPECT_GT(hud->leftMoveButton->GetRectangle()->OnScreen().y, 330) << "the controls move up with it";
    Drag(Handle(), 250);
    EXPECT_EQ(hud->settingsButton->node->rectangle->alpha, 0);
    EXPECT_EQ(hud->jumpButton->color.a, 0);
    EXPECT_TRUE(hud->fullInventoryVeil->node->IsActive());

    Press(Key::Escape);
    Run(0.5f);
    EXPECT_EQ(drawer->GetVisibilityState(), State::Quick);
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_TRUE(hud->bcButton->node->rectangle->takesTouches);
    EXPECT_EQ(hud->jumpButton->color.a, 1);
    Press(Key::Escape);
    EXPECT_EQ(Top(), Screen::OptionsMenuUI);
}

TEST_F(Hud, TheHandleOpensTheInventoryAndReturnsToTheBelt) {
    Settings::Device().DeleteKey("InventoryWasOpened");
    Enter();
    Tap(Handle());
    EXPECT_EQ(drawer->GetVisibilityState(), State::KeyboardShortcutButton);
    Press(Key::I);
    for (const State rests : {State::Quick, State::KeyboardShortcutButton, State::Quick}) {
        EXPECT_EQ(drawer->GetVisibilityState(), rests);
        Tap(Handle());
    }
}

// Closing the chat restores the inventory only if the player has left it where the chat pushed it.
TEST_F(Hud, AnInventoryPushedByTheChatReturnsUnlessThePlayerMovesIt) {
    Enter();
    const struct {
        const char* how;
        std::function<void()> move;
        bool returns = false;
    } cases[] = {{"not at all", [] {}, true},
                 {"by key", [] { Press(Key::I); }},
                 {"by a tap", [&] { Tap(Handle()); }},
                 {"by a drag", [&] { Drag(Handle(), -100); }}};
    for (const auto& [how, move, returns] : cases) {
        drawer->SetAndSavePosition(State::Quick);
        Drag(Handle(), 500);
        const float before = Height();
        Press(Key::C);
        Run(0.5f);
        EXPECT_LT(Height(), before - 50) << how;
        move();
        Run(0.5f);
        const float left = Height();
        Press(Key::C);
        Run(0.5f);
        EXPECT_NEAR(Height(), returns ? before : left, 1) << how;
    }
}

// The same goes for the chat itself, which makes room for the text entry.
TEST_F(Hud, AChatRaisedForTypingReturnsUnlessThePlayerMovesIt) {
    Enter();
    ChatControl& chat = *hud->GetChatControl();
    const Node* handle = chat.GetDrawButton()->element->node;
    const auto height = [&] { return chat.node->Position().y; };
    const struct {
        const char* how;
        std::function<void()> move;
        bool returns = false;
    } cases[] = {
        {"not at all", [] {}, true}, {"by a tap", [&] { Tap(handle); }}, {"by a drag", [&] { Drag(handle, 300); }}};
    for (const auto& [how, move, returns] : cases) {
        chat.HideWithAnimationIfVisible(true);
        Run(0.3f);
        Drag(handle, 30 - handle->rectangle->OnScreen().Center().y);
        const float before = height();
        ChatUI::TextFieldClicked(false);
        Run(0.5f);
        EXPECT_GT(height(), before + 50) << how;
        move();
        const float left = height();
        BrindleInputField::Close();
        Run(0.5f);
        EXPECT_NEAR(height(), returns ? before : left, 1) << how;
    }
}

// Taps just above the handle count for it, unless the avatar can dig or connect wires there.
TEST_F(Hud, AWideThumbOpensTheInventoryButDoesNotCoverTilesInReach) {
    Window::Resize(2340, 1080, 400);
    Settings::Device().SetInt("InventoryWasOpened", 1);
    Enter(2340, 1080);
    const Rect handle = Handle()->rectangle->OnScreen();
    const Vector2 above{handle.Center().x, handle.Top() + 40};
    const Vector2 point = ControllerHelper::mainCamera->ScreenToScene(above);
    EXPECT_EQ(Pointers::WhoHears(above), Handle()->GetComponent<TouchArea>());
    me->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = BlockType::WeaponWiringTool;
    world->SetBlock(BlockType::WiringTriggerLever, WorldController::ConvertWorldPointToMapPoint(point));
    EXPECT_EQ(Pointers::WhoHears(above), Handle()->GetComponent<TouchArea>());
    controller->SelectTool(SelectedTool::ToolWiring);
    EXPECT_EQ(Pointers::WhoHears(above), nullptr);
    controller->SelectTool(SelectedTool::Fist);
    controller->player->node->SetPosition(point);
    EXPECT_EQ(Pointers::WhoHears(above), nullptr);
}

// The belt has to come up again while it is still moving down.
TEST_F(Hud, TheBeltReturnsIfAScreenClosesAtOnce) {
    Enter();
    const float before = Height();
    ControllerHelper::rootUI->Open(Screen::CardChallengePopupUI);  // it closes by itself, as nobody is challenged
    Run(0.45f);
    for (int i = 0; i < 10; i++) {
        Run(0.1f);
        EXPECT_NEAR(Height(), before, 1);
    }
}

TEST_F(Hud, TheDrawerKeepsItsPositionEvenInAnotherWindow) {
    Enter(2048, 1536);
    Leave();
    Enter();
    EXPECT_EQ(drawer->GetVisibilityState(), State::Quick);
    Press(Key::I);
    const float opened = Height();
    Leave();
    Enter();
    EXPECT_EQ(drawer->GetVisibilityState(), State::KeyboardShortcutButton);
    EXPECT_NEAR(Height(), opened, 2);
    me->currentWorldType = WorldType::GeneratedMine;
    drawer->MoveToSavedPosition();
    EXPECT_EQ(drawer->GetVisibilityState(), State::Hidden);
}

TEST_F(Hud, AnItemsMenuKeepsItsItemWhenSlotsShift) {
    me->AddItemToInventory(soil, 5);
    Enter();
    Press(Key::I);
    Tap(drawer->FindSlot(soil));
    Tap(drawer->FindSlot(soil), 1);
    ASSERT_EQ(Top(), Screen::ActionPopupUI);
    me->AddItemToInventory(hat);  // takes the slot of the soil
    const RootUI& root = *ControllerHelper::rootUI;
    Tap(root.GetUIElementOfType<ActionPopupUI>()->GetButtonTransform(0));
    ASSERT_EQ(Top(), Screen::SliderUI);
    SliderUI* slider = root.GetUIElementOfType<SliderUI>();
    Tap(slider->FindGameObject("SliderItems/PrevButton"));
    slider->PositiveButtonClicked();
    Run(0.7f);
    ASSERT_EQ(Top(), Screen::PopupUI);
    root.GetUIElementOfType<QuestionPopup>()->PositiveButtonClicked();
    EXPECT_THAT(Sent(), testing::ContainsRegex(fmt::format("ID='RIi'.*BlockType={} .*Amount=4", int(soil.blockType))));
    EXPECT_TRUE(drawer->FindSlot(soil)->Find("Selected")->IsActiveSelf()) << "the rest is still selected";
}

TEST_F(Hud, AnEggHasNoneOfItsFamiliarsActions) {
    const InventoryKey familiar(BlockType::FamiliarBunny1A), egg{familiar.blockType, InventoryItemType::Seed};
    me->AddItemToInventory(familiar);
    me->AddItemToInventory(egg);
    Enter();
    const auto offersMore = [&](InventoryKey item) {
        drawer->TapAndHoldAction(drawer->FindFromInventory(item), {});
        Run(0.5f);
        auto* menu = ControllerHelper::rootUI->GetUIElementOfType<ActionPopupUI>();
        const bool hasFourth = menu->GetButtonTransform(3)->IsActiveSelf();
        menu->Close();
        Run(0.5f);
        return hasFourth;
    };
    EXPECT_TRUE(offersMore(familiar));
    EXPECT_FALSE(offersMore(egg));
}

TEST_F(Hud, ScrollingSelectsNothingAndDoesNotBlockKeys) {
    me->AddItemToInventory(soil, 5);
    Enter();
    Press(Key::I);
    Drag(drawer->FindSlot(soil), -60);
    EXPECT_TRUE(drawer->GetCurrentSelection().IsNone());
    Press(Key::Digit3);
    EXPECT_EQ(drawer->GetCurrentSelection(), soil);
}

// Otherwise clothes could also be put on or taken off by mistake.
TEST_F(Hud, AfterAnotherToolAPotionIsFirstSelectedThenDrunk) {
    const InventoryKey potion(BlockType::PotionHealing, InventoryItemType::Consumable);
    me->AddItemToInventory(potion, 2);
    Enter();
    me->health = 1;
    Press(Key::I);
    Tap(drawer->FindSlot(potion));
    Tap(OnBelt(BeltToolSelection::Fist));
    for (const bool isDrunk : {false, true}) {
        Sent();
        Tap(OnBelt(BeltToolSelection::Block));
        EXPECT_EQ(Sent().find("ID='uP'") != std::string::npos, isDrunk);
    }
}

TEST_F(Hud, TheWrenchsMarksDisappearWithIt) {
    me->AddItemToInventory(soil, 5);
    Enter();
    Press(Key::I);
    Tap(OnBelt(BeltToolSelection::Wrench));
    EXPECT_TRUE(ControllerHelper::playerNamesManager->areWrenchesVisible);
    Tap(drawer->FindSlot(soil));
    EXPECT_FALSE(ControllerHelper::playerNamesManager->areWrenchesVisible);
}

TEST_F(Hud, AWornToolGetsASlotBetweenFistAndWrench) {
    const InventoryKey tool(BlockType::WeaponWiringTool, InventoryItemType::Weapon);
    me->AddItemToInventory(tool);
    Enter();
    Press(Key::I);
    for (int tap = 0; tap < 2; tap++) Tap(drawer->FindSlot(tool));
    const auto x = [&](BeltToolSelection slot) { return OnBelt(slot)->Position().x; };
    EXPECT_LT(x(BeltToolSelection::Fist), x(BeltToolSelection::EquipTool));
    EXPECT_LT(x(BeltToolSelection::EquipTool), x(BeltToolSelection::Wrench));
    EXPECT_EQ(controller->selectedTool, SelectedTool::ToolWiring);
    EXPECT_TRUE(OnBelt(BeltToolSelection::EquipTool)->Find("Selected")->IsActive());
    Tap(drawer->FindSlot(tool));
    EXPECT_FALSE(OnBelt(BeltToolSelection::EquipTool)->IsActive());
    EXPECT_EQ(controller->selectedTool, SelectedTool::Fist);
    Press(Key::Digit4);
    EXPECT_EQ(controller->selectedTool, SelectedTool::ToolWiring) << "its key puts it on, too";
}

TEST_F(Hud, ClothesTakenOffByTheServerAreNotMarkedAsWorn) {
    Enter();
    me->AddItemToInventory(hat);
    controller->player->ChangeWearable(hat.blockType, false);
    drawer->ForceRefreshInventory();
    Run(0.3f);
    const auto mark = [&] { return drawer->FindSlot(hat)->Find("UsageSymbol")->GetComponent<Image>()->sprite; };
    const Sprite* worn = mark();
    BSONObject order;
    order.Set(NetStrings::ResetHotSpots, std::vector<std::int32_t>{int(AnimationHotSpots::Hat)});
    ResetPlayerHotSpots(order, false);
    EXPECT_NE(mark(), worn);
}

TEST_F(Hud, TheTutorialAllowsOneThingAtATime) {
    const InventoryKey first(BlockType::GemSoil, InventoryItemType::Block);
    me->AddItemToInventory(first, 4);
    me->AddItemToInventory(soil, 4);
    Enter();
    const float closed = Height();
    Teach(TutorialState::TutorialPhase3, Lesson::Welcome);
    drawer->CalculateYLimit();
    Drag(OnBelt(BeltToolSelection::Wrench), 300);
    Press(Key::I);
    EXPECT_EQ(Height(), closed);

    Tutorial::GoTo(Lesson::OpenInventory);
    Drag(OnBelt(BeltToolSelection::Wrench), 300);
    EXPECT_EQ(Tutorial::currentStep, Lesson::SelectBlock);
    EXPECT_NEAR(Height(), closed + 100, 30) << "only one row is visible";
    Tap(drawer->FindSlot(soil), 1);
    Tap(drawer->FindSlot(soil));
    EXPECT_TRUE(drawer->GetCurrentSelection().IsNone());
    Tap(drawer->FindSlot(first));
    EXPECT_EQ(me->GetBeltItem(), first);

    for (Node* button : {OnBelt(BeltToolSelection::Fist), OnBelt(BeltToolSelection::Wrench), hud->settingsButton->node})
        Tap(button);
    EXPECT_EQ(drawer->beltControl->currentBeltSelectionNumber, int(BeltToolSelection::Block));
    EXPECT_EQ(Top(), Screen::GameplayUI);
    Tutorial::GoTo(Lesson::SelectFist1);
    Tap(OnBelt(BeltToolSelection::Fist));
    EXPECT_EQ(Tutorial::currentStep, Lesson::BreakBlocksByTap);
    Tutorial::GoTo(Lesson::OpenOptionsMenuForBasicClothes);
    Tap(hud->settingsButton->node);
    EXPECT_EQ(Top(), Screen::OptionsMenuUI);
}

TEST_F(Hud, TheTutorialEnablesOnlyOneButtonInTheOptions) {
    Enter();
    Teach(TutorialState::TutorialPhase3, Lesson::OpenOptionsMenuForMainMenu);
    Tap(hud->settingsButton->node);
    EXPECT_EQ(Tutorial::currentStep, Lesson::GoToMainMenu);
    const Node* options = ControllerHelper::rootUI->GetMenufromCache(Screen::OptionsMenuUI)->node;
    Tap(options->Find("BottomGroup/ScaleGroup/ButtonBack"));
    ASSERT_EQ(Top(), Screen::OptionsMenuUI);
    Tap(options->Find("MidGroup/ButtonExitWorld"));
    EXPECT_EQ(me->tutorialState, TutorialState::TutorialPhase4);
}

TEST_F(Hud, ControlsAreHalfTransparentUntilTheTutorialEnablesThem) {
    Enter();
    const auto seen = [&] { return hud->jumpButton->color.a * hud->actionRectTransform->alpha; };
    Teach(TutorialState::TutorialPhase2, Lesson::Fall);
    hud->ShowButtonsForTutorial(TutorialState::TutorialPhase2);
    hud->FadeMainUIButtons(0);
    Run(0.5f);
    EXPECT_EQ(seen(), 0.5f);
    hud->ShowButtonsForTutorial(TutorialState::TutorialCompleted);
    EXPECT_EQ(seen(), 1);
}

TEST_F(Hud, TheJournalsBadgeStaysWhileOneReasonRemains) {
    Enter();
    hud->ShowQuestNotification(true);
    hud->ShowAchievementsNotificationIcon(true);
    hud->ShowQuestNotification(false);
    EXPECT_TRUE(hud->journalNotificationIcon->node->IsActive());
    hud->ShowAchievementsNotificationIcon(false);
    EXPECT_FALSE(hud->journalNotificationIcon->node->IsActive());
}

TEST_F(Hud, NewRecipesWaitUntilTheDisplayIsVisibleAndLevelsLeadToTheirCard) {
    Enter();
    AchievementUnlockedNotification* news = hud->GetAchievementNotification();
    const auto isOut = [&] { return news->node->rectangle->Width() > 100; };
    ControllerHelper::rootUI->Open(Screen::OptionsMenuUI);
    Run(1);
    AchievementUtility::ShowNewRecipe(BlockType::RedBrick, 1500);
    Run(1);
    EXPECT_FALSE(isOut());
    ControllerHelper::rootUI->Close(Screen::OptionsMenuUI);
    Run(2);
    EXPECT_TRUE(isOut());
    Run(9);
    EXPECT_FALSE(isOut());

    me->xpLevel = 3;
    me->lastLevelClaim = 2;
    news->ShowLevelUp();
    Run(1);
    Tap(news->node->Find("Plate"));
    EXPECT_EQ(Top(), Screen::LevelUpUI);
}

TEST_F(Hud, TheZoomFollowsDraggingItsButtonAndTapsOnTheSlider) {
    Enter();
    BrindleCamera& camera = *ControllerHelper::brindleCamera;
    camera.ChangeZoomLevel(camera.GetMaxZoom());
    Drag(hud->zoomButton->node, -400);
    EXPECT_EQ(camera.GetPixelPerfectZoomLevel(), camera.GetMinZoom());
    EXPECT_FALSE(hud->zoomSlider->IsShown());
    Tap(hud->zoomButton->node);
    Tap(hud->zoomSlider->node);
    EXPECT_NEAR(camera.GetPixelPerfectZoomLevel(), (camera.GetMinZoom() + camera.GetMaxZoom()) / 2.0, 0.5);
    EXPECT_TRUE(hud->zoomSlider->IsShown());

    Input::PutTouch(1, Input::Phase::Began, hud->leftMoveButton->GetRectangle()->OnScreen().Center());
    Run(0.1f);
    Drag(hud->zoomButton->node, 400);
    EXPECT_EQ(camera.GetPixelPerfectZoomLevel(), camera.GetMaxZoom()) << "the thumb on the run button has no effect";
    Input::PutTouch(1, Input::Phase::Ended, {});
}

TEST_F(Hud, ATapNextToTheZoomButtonClosesItsSlider) {
    Window::Resize(1280, 720, 320);
    Enter();
    Tap(hud->zoomButton->node);
    ASSERT_TRUE(hud->zoomSlider->IsShown());
    const Rect button = hud->zoomButton->node->rectangle->OnScreen();
    for (const Input::Phase phase : {Input::Phase::Began, Input::Phase::Ended}) {
        Input::PutTouch(0, phase, {button.Center().x, button.y - 1});
        Run(0.1f);
    }
    EXPECT_FALSE(hud->zoomSlider->IsShown());
}

TEST_F(Hud, ControlsAreNextToTheBeltEvenOnAnUprightScreen) {
    Window::Resize(960, 1280, 400);
    Enter(960, 1280);
    for (const BlockType tool : {BlockType::None, BlockType::WeaponWiringTool}) {  // the tool has its own slot there
        controller->player->ChangeWeapon(tool);
        Run(0.5f);
        const Rect belt = Layouts::Find(drawer->node, "InventoryBelt/Plate")->rectangle->OnScreen();
        EXPECT_LE(hud->rightMoveButton->GetRectangle()->OnScreen().Right(), belt.x) << NameOf(tool);
        EXPECT_GE(hud->jumpButton->GetRectangle()->OnScreen().x, belt.Right()) << NameOf(tool);
    }
}

TEST_F(Hud, EveryShapeOfSeedIsVisibleInItsSlot) {
    for (int type = 1; type <= 8; type++) me->AddItemToInventory({BlockType(type), InventoryItemType::Seed});
    Enter();
    ASSERT_EQ(drawer->GetInventoryItems().size(), 8u);
    for (const InventoryKey seed : drawer->GetInventoryItems())
        EXPECT_TRUE(drawer->FindSlot(seed)->Find("Sprite")->IsActiveSelf()) << seed.ToString();
}

TEST_F(Hud, ARaisedDrawerDoesNotHideTheAvatar) {
    me->inventorySlots = 100;
    me->cameraZoomValue = 0.3f;
    Enter();
    Drag(drawer->node->Find("UIDrawerButtonX/ButtonHitbox"), 600);
    Run(2);
    const Vector2 head = controller->player->node->Position().XY() + Vector2{0, 0.38f};  // including the hair
    const float top = Camera::Main()->SceneToScreen(head).y;
    EXPECT_GT(top, 600) << "it is hidden by the drawer";
    EXPECT_LT(top, hud->xpProgressBar->node->rectangle->OnScreen().y);
}

TEST_F(Hud, ButtonsTurnPaleInFrontOfTheAvatar) {
    me->cameraZoomValue = 0.3f;
    Enter(2340, 1080);
    const int last = world->worldSizeX - 1;
    const struct {
        int column;
        bool isLeftPale, isRightPale;
    } cases[] = {{0, true, false}, {last / 2, false, false}, {last, false, true}, {last / 2, false, false}};
    for (const auto& each : cases) {
        const Vector2i place{each.column, world->worldSizeY - 3};
        for (const Vector2i below : {place, place - Vector2i{0, 1}}) {
            world->SetBlock(below == place ? BlockType::None : BlockType::SoilBlock, below);
            controller->ChangeBlock(below);
        }
        controller->player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(place));
        Run(2);
        EXPECT_EQ(hud->leftRectTransform->alpha < 0.5f, each.isLeftPale) << "in column " << each.column;
        EXPECT_EQ(hud->rightRectTransform->alpha < 0.5f, each.isRightPale) << "in column " << each.column;
    }
}
