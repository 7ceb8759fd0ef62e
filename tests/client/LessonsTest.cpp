// The tutorial: new players never get stuck in a step that they leave or can't do, and the hand points at what is to be
// done next.
#include "engine/draw/Camera.h"
#include "features/shop/Shop.h"
#include "features/tutorial/Guides.h"
#include "features/tutorial/Pods.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Economy.h"
#include "model/data/IapItems.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Played.h"

using enum ForcedTutorialStep;

namespace {
class Lessons : public Played {
protected:
    static const char* Hand() {  // empty while it is hidden
        const Node* hand = Scenes::FindByName("TutorialHand");
        return hand && hand->rectangle->alpha > 0 ? "a hand" : "";
    }
    static bool PointsAt(Vector2 place) {
        const Node* hand = Scenes::FindByName("TutorialHand");
        return *Hand() && Distance(hand->Position().XY(), place) < 30;
    }
    bool PointsAt(Vector2i tile) const {
        return PointsAt(Camera::Main()->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(tile)));
    }
    // In the phase that leads through the inventory and the shop.
    void Learn(ForcedTutorialStep step) {
        me->tutorialState = TutorialState::TutorialPhase3;
        Tutorial::Begin();
        Run(0.2f);
        Tutorial::GoTo(step);
        Run(0.2f);
    }
};
}  // namespace

TEST_F(Lessons, TheHandPointsAtWhatIsToBeDone) {
    Node* button = hud->jumpButton->node;
    EXPECT_STREQ(Hand(), "");
    for (int i = 0; i < 2; i++) {
        Guides::PointAt(button);
        Run(1);
        EXPECT_TRUE(PointsAt(button->rectangle->OnScreen().Center()));
        for (const Vector2i tile : {here, here + Vector2i{2, 0}}) {
            Guides::PointAt(tile);
            Run(1);
            EXPECT_TRUE(PointsAt(tile));
        }
    }
    Guides::PointAt(button);
    button->SetActive(false);
    Run(1);
    EXPECT_STREQ(Hand(), "") << "there is nothing to press";
    button->SetActive(true);
    Run(1);
    EXPECT_STREQ(Hand(), "a hand");
    Guides::HideHand();
    Run(1);
    EXPECT_STREQ(Hand(), "");

    const auto glows = [&] {
        Run(0.1f);
        const Node* glow = button->Find("TutorialGlow");
        return glow && glow->IsActive();
    };
    for (int i = 0; i < 2; i++) {
        Guides::Light(button);
        EXPECT_TRUE(glows());
        Guides::PutOut(button);
        EXPECT_FALSE(glows());
        Guides::LightBubble(button);
        EXPECT_TRUE(Guides::Pane()->Find("BubbleLight")->IsActive());
        Guides::LightBubble(nullptr);
        EXPECT_FALSE(Guides::Pane()->Find("BubbleLight")->IsActive());
    }
}

TEST_F(Lessons, ACardStaysLongEnoughToBeRead) {
    int closed = 0;
    for (const char* topic : {"First", "Second"})
        InstructionPopupUI::Show({.topic = topic, .onClosed = [&] { closed++; }});
    EXPECT_EQ(Happened(), "opens InstructionPopupUI: First");
    Run(2);
    EXPECT_EQ(Press("HeaderText"), "opens InstructionPopupUI: Second");
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Press("HeaderText"), "") << "too early";
    Run(2);
    EXPECT_EQ(Press("HeaderText"), "closes");
    InstructionPopupUI::Show({.topic = "Do it", .allowClose = false, .onClosed = [&] { closed++; }});
    Happened();
    Run(3);
    EXPECT_EQ(Press("HeaderText") + Back(), "") << "it must be done first";
    InstructionPopupUI::ClosePopup();
    EXPECT_EQ(Happened(), "closes");
    EXPECT_EQ(closed, 3);
}

TEST_F(Lessons, GoBackWhenTheirScreenWasClosed) {
    me->gems = 1000;
    Learn(OpenItemPacks);
    EXPECT_EQ(Tutorial::currentStep, OpenItemPacks);
    Run(3);
    EXPECT_EQ(Tutorial::currentStep, OpenOptionsMenuForBasicClothes);
    Shop::Open();
    Run(1);
    Tutorial::GoTo(OpenItemPacks);
    Run(100);
    EXPECT_EQ(Tutorial::currentStep, OpenOptionsMenuForMainMenu) << "it goes on without a purchase";
    EXPECT_EQ(Top(), Screen::GameplayUI);
    me->gems = 0;
    Tutorial::GoTo(OpenOptionsMenuForBasicClothes);
    Run(3);
    EXPECT_EQ(Tutorial::currentStep, OpenOptionsMenuForMainMenu) << "players who can't pay don't get stuck";
    Leave();
    EXPECT_EQ(Tutorial::currentStep, END_OF_THE_ENUM);
}

TEST_F(Lessons, TheShopShowsNoOffersThatLeadAway) {
    const IapItem bundle = IapItems::GetItemWithProductId("com.brindle.orvane.starterpack");
    LimitedOffer offer{bundle.limitedOfferType, LimitedOfferStatus::Available};
    offer.endTime = BrindleTime::Get().AddDays(1);
    me->limitedOffersAvailable = {offer};
    me->gems = 1000;
    const auto hasOffer = [] {
        Shop::Open();
        Run(1);
        return Shown().node->Find("Contents/Offer")->IsActive();
    };
    EXPECT_TRUE(hasOffer());
    CloseAll();
    Learn(OpenShop);
    EXPECT_FALSE(hasOffer());
    EXPECT_EQ(Tutorial::currentStep, OpenItemPacks);
}

TEST_F(Lessons, TheHandStaysUntilTheBagIsWhollyOpen) {
    Learn(OpenInventory);
    const Node* handle = drawer->GetDrawButton()->element->node;
    for (const float way : {40.f, 40.f, 700.f}) {
        EXPECT_EQ(Tutorial::currentStep, OpenInventory);
        EXPECT_STREQ(Hand(), "a hand");
        Drag(handle, way);
        Run(2);
    }
    EXPECT_EQ(Tutorial::currentStep, SelectBlock);
}

TEST_F(Lessons, EndAStepWhenItsWorkIsDone) {
    constexpr auto block = ConfigData::newPlayerInitBlock;
    for (const Vector2i p : std::vector(world->GetMapPointsOfBlockType(block)))
        world->SetBlock(BlockType::None, p), world->SetBlock(BlockType::Granite, p);
    for (int x = 1; x <= 2; x++)
        for (int y = 0; y <= 1; y++) world->SetBlock(BlockType::None, here + Vector2i{x, y});
    Learn(PlaceBlocks);
    for (const Vector2i offset : {Vector2i{1, 0}, {2, 0}, {1, 1}, {2, 1}}) {
        EXPECT_EQ(Tutorial::currentStep, PlaceBlocks);
        Run(1);
        EXPECT_TRUE(PointsAt(here + offset));
        world->SetBlock(block, here + offset);
        Run(0.2f);
    }
    EXPECT_EQ(Tutorial::currentStep, BreakBlocksByButton);
    for (const Vector2i offset : {Vector2i{1, 0}, {2, 0}}) {
        EXPECT_EQ(Tutorial::currentStep, BreakBlocksByButton);
        world->SetBlock(BlockType::None, here + offset);
        Run(0.2f);
    }
    EXPECT_EQ(Tutorial::currentStep, SelectFist1);
}

// In the player's own world: it is locked, and then the first quest is accepted.
TEST_F(Lessons, TheNewWorldIsLockedOnlyOnce) {
    const InventoryKey lock(ConfigData::newPlayerInitLock);
    const auto enter = [&](bool hasLock) {
        me->RemoveItemsFromInventory(lock, me->GetCount(lock));
        if (hasLock) me->AddItemToInventory(lock, 1);
        CloseAll();
        me->tutorialState = TutorialState::TutorialPhase4;
        Tutorial::Begin();
        Run(0.2f);
        Tutorial::GoTo(WaitNewWorldLoaded);
        Run(0.5f);
        return Tutorial::currentStep;
    };
    EXPECT_EQ(enter(true), OpenInventoryForLock);
    EXPECT_EQ(enter(false), End) << "the lock was placed elsewhere";
    OwnTheWorld();
    EXPECT_EQ(enter(true), End) << "there is one here already, and no first quest";
}

TEST_F(Lessons, AWorldThatAVisitorHasTakenIsLeft) {
    me->AddItemToInventory(InventoryKey(ConfigData::newPlayerInitLock), 1);
    me->tutorialState = TutorialState::TutorialPhase4;
    Tutorial::Begin();
    Run(0.2f);
    const std::pair<BlockType, Vector2i> taken[] = {{BlockType::LockWorld, here + Vector2i{-2, 0}},
                                                    {BlockType::LockSmall, here + Vector2i{-2, 0}},
                                                    {BlockType::SoilBlock, here + Vector2i{0, 1}}};
    for (const ForcedTutorialStep step : {OpenInventoryForLock, SelectLock, PlaceLock})
        for (const auto& [block, p] : taken) {
            Tutorial::GoTo(step);
            Run(1);
            EXPECT_EQ(Tutorial::currentStep, step);
            Sent();
            world->SetBlock(block, p, LayerType::Block, {"ben", "BEN"});
            Run(0.2f);
            EXPECT_THAT(Sent(), testing::HasSubstr("{ID='LW'}")) << NameOf(block);
            world->SetBlock(BlockType::None, p);
            ForgetWay();
        }
}

TEST_F(Lessons, TheDisplayReturnsAfterTheFilm) {
    me->tutorialState = TutorialState::TutorialWorld;
    for (const bool isSkipped : {true, false}) {
        Tutorial::InstantiateIntroCinematics();
        Run(2);
        EXPECT_TRUE(Pods::IsFilmRunning());
        EXPECT_EQ(hud->node->rectangle->alpha, 0);
        Node* film = Scenes::FindByName("FilmCanvas");
        if (isSkipped)
            for (int i = 0; i < 2; i++) film->Find("TutorialFilm/Skip")->GetComponent<Button>()->clicked.Call();
        else
            DestroyNow(film);  // as when the connection is lost
        Run(0.1f);
        EXPECT_FALSE(Pods::IsFilmRunning());
        EXPECT_EQ(hud->node->rectangle->alpha, 1);
        EXPECT_EQ(me->tutorialState, TutorialState::TutorialPhase1);
        Run(3);
        EXPECT_FALSE(Scenes::FindByName("FilmCanvas"));
    }
}

TEST_F(Lessons, OnePodIsChosenAndTheAvatarStepsOut) {
    me->tutorialState = TutorialState::TutorialPhase1;
    const Vector2i pods[] = {here + Vector2i{2, 0}, here + Vector2i{4, 0}};
    for (const Vector2i p : pods)
        for (int y = 0; y < 3; y++) world->SetBlock(BlockType::None, p + Vector2i{0, y});
    for (const Vector2i p : pods) world->SetBlock(BlockType::TutorialSleepPod, p), controller->ChangeBlock(p);
    Node* owner = Node::Create("Owner");
    int chosen = 0;
    Pods::ShowArrows(owner, [&] { chosen++; });
    Run(0.2f);
    const auto arrows = [&] {
        return std::ranges::count_if(owner->Children(), [](const auto& each) { return each->name == "PodArrow"; });
    };
    EXPECT_EQ(arrows(), 2);
    for (const Vector2i p : pods) {
        const Vector2 place = Camera::Main()->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(p));
        Input::PutTouch(0, Input::Phase::Began, place);
        Run(0.05f);
        Input::PutTouch(0, Input::Phase::Ended, place);
        Run(0.2f);
        EXPECT_EQ(chosen, 1);
        EXPECT_EQ(arrows(), 0);
    }
    EXPECT_EQ(Top(), Screen::CharacterCreationPopupUI);
    Run(3);
    EXPECT_EQ(me->tutorialState, TutorialState::TutorialPhase1) << "the character is created first";
    ControllerHelper::rootUI->Close(Screen::CharacterCreationPopupUI);
    Run(12);
    EXPECT_EQ(me->tutorialState, TutorialState::TutorialPhase2);
    EXPECT_EQ(world->GetBlockType(pods[0]), BlockType::TutorialSleepPodOpen);
    EXPECT_EQ(world->GetBlockType(pods[1]), BlockType::TutorialSleepPod);
    EXPECT_EQ(controller->player->GetCurrentPlayerSortingLayerType(), BlockSortingLayerType::Player);
    DestroyNow(owner);
}
