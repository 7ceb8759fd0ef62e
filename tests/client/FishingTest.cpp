// The rod and the size of the fish decide fights as the designers intended, at any frame rate. However an attempt ends,
// the lure, controls, drawer and display are as before.
#include "client/looks/AnimatorBrindle.h"
#include "client/ui/hud/NotificationController.h"
#include "features/fishing/Attempt.h"
#include "features/fishing/CupLists.h"
#include "features/fishing/Fight.h"
#include "model/requests/MinigameRequests.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"
#include "tests/client/RoomStage.h"
#include "tests/client/Shown.h"

using enum BlockType;

namespace {
// Follows the fish with a delay of a fifth of a second, and lands it as soon as possible.
bool Wins(BlockType fish, BlockType rod, int slicesAFrame) {
    Fight fight(fish, rod, {});
    std::deque<float> seen;
    for (int frame = 0; frame < 60 * 240 / slicesAFrame && !fight.IsLost(); frame++) {
        seen.push_back(fight.FishX());
        const float away = seen.front() - fight.AreaX();
        if (seen.size() > std::size_t(12 / slicesAFrame)) seen.pop_front();
        const int steering = std::abs(away) < fight.AreaWidth() / 10 ? 0 : away < 0 ? -1 : 1;
        for (int i = 0; i < slicesAFrame && !fight.IsLost(); i++) fight.Step(steering);
        if (fight.isReadyToLand && fight.TryToLand()) return true;
    }
    return false;
}

class FishingStage : public RoomStage {
protected:
    FishingStage() {
        EnterRoom();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;  // or the avatar doesn't notice the ground
        water = here + Vector2i{1, -1};
        world->SetBlock(None, water);
        world->SetBlock(None, water + Vector2i{0, 1});
        world->SetBlock(Water, water, LayerType::Water);
        me->AddItemToInventory(InventoryKey(LureWorm), 5);
        me->AddItemToInventory(InventoryKey(FishingRodBambooBasic), 1);
        controller->player->ChangeWeapon(FishingRodBambooBasic);
        drawer->SelectFromInventory(InventoryKey(LureWorm), true);
        Run(1);
        height = drawer->GetDrawerParent()->GetLocalPos().y;
        display = ::Shown(*hud->node);
    }
    static void Tell(const char* id, std::vector<std::pair<const char*, BSONValue>> fields = {}) {
        BSONObject message;
        message.Set("ID", id);
        message.Set("MGT", 2);
        for (auto& [key, value] : fields) message.Set(key, value);
        ::Hear(message);
        Run(0.1f);
    }
    bool Cast() {
        me->timeWhenPlayerCanDoNextPlaceBlock = {};
        return Fishing::SetBaitWithTool(LureWorm, water);
    }
    void Accept() {
        ASSERT_TRUE(Cast());
        Tell("TrTFFMP", {{"S", true}, {"BT", LureWorm}, {"x", water.x}, {"y", water.y}});
        Tell("MGSt", {{"S", true}});
    }
    static void Strike(BlockType caught, BlockType rod = FishingRodBambooBasic) {
        Tell("MGA", {{"MGD", 2}});
        Fishing::ActionButtonPressed();
        Tell("MGA", {{"MGD", 3}, {"BT", caught}, {"WBT", rod}});
    }
    // Keeps the area over the fish, or away from it, until the sign changes. Returns false if it never does.
    static bool Steer(bool follows, bool untilReady) {
        Node* gauge = ControllerHelper::rootUI->GetMenufromCache(Screen::FishingGaugeMinigameUI)->node;
        const auto place = [&](const char* piece) {
            return Layouts::Find(gauge, piece)->rectangle->AnchoredPosition().x;
        };
        const Node* sign = Layouts::Find(gauge, "TopItems/Land");
        for (int frame = 0; frame < 60 * 60 && sign->IsActive() != untilReady; frame++) {
            const float fish = place("TopItems/Bar/Fish"), apart = fish - place("TopItems/Bar/Area");
            const float way = !follows ? -fish : std::abs(apart) > 15 ? apart : 0;
            Input::PutKey(Key::Left, way < 0);
            Input::PutKey(Key::Right, way > 0);
            Engine::RunFrame(1 / 60.f);
        }
        Input::PutKey(Key::Left, false);
        Input::PutKey(Key::Right, false);
        return sign->IsActive() == untilReady;
    }
    static Attempt::Stage Stage() { return Attempt::Mine().GetStage(); }
    void ExpectAllAsBefore() {
        Run(2);
        me->AddItemToInventory(InventoryKey(LureWorm), 5 - me->GetCount(InventoryKey(LureWorm)));
        Run(0.1f);
        EXPECT_EQ(Difference(display, ::Shown(*hud->node)), "");
        EXPECT_EQ(Stage(), Attempt::Stage::None);
        EXPECT_FALSE(controller->player->IsFishing());
        EXPECT_FALSE(Fishing::IsFishingLineActive(*controller->player));
        EXPECT_FALSE(controller->player->uiWrapper->Find("FishStrikes"));
        for (const auto& root : controller->node->GetScene()->Roots()) EXPECT_NE(root->name, "Catch");
        EXPECT_EQ(hud->movementAndActionButtonState, MovementAndActionButtonState::Default);
        EXPECT_TRUE(hud->settingsButton->node->rectangle->takesTouches);
        EXPECT_NEAR(drawer->GetDrawerParent()->GetLocalPos().y, height, 1);
        EXPECT_EQ(controller->currentSelectedBlockType, LureWorm);
        const BaseMenuUI* gauge = ControllerHelper::rootUI->GetMenufromCache(Screen::FishingGaugeMinigameUI);
        EXPECT_TRUE(!gauge || gauge->tweenState == MenuTweenState::Hidden);
        EXPECT_EQ(Top(), Screen::GameplayUI);
    }
    Vector2i water;
    std::string display;  // before the first cast
    float height = 0;     // the drawer's
};

class FishingNearby : public RoomStage {};
}  // namespace

TEST(Fights, DependOnRodAndSizeAtAnyFrameRate) {
    const struct {
        BlockType rod;
        int medium, large, huge;  // percent
    } cases[] = {{FishingRodBambooBasic, 3, 0, 0},        {FishingRodTitaniumBasic, 100, 0, 0},
                 {FishingRodFiberglassFine, 97, 5, 0},    {FishingRodCarbonFiberFlawless, 100, 83, 16},
                 {FishingRodBambooSuperior, 100, 80, 33}, {FishingRodTitaniumSuperior, 100, 100, 97}};
    constexpr int fights = 300;
    for (const int slicesAFrame : {1, 2})
        for (const auto& [rod, medium, large, huge] : cases) {
            const std::pair<BlockType, int> sizes[] = {
                {FishHerringMedium, medium}, {FishHerringLarge, large}, {FishHerringHuge, huge}};
            for (const auto& [fish, percent] : sizes) {
                int won = 0;
                for (int i = 0; i < fights; i++) won += Wins(fish, rod, slicesAFrame);
                EXPECT_NEAR(won * 100.0 / fights, percent, 13) << NameOf(rod) << " " << NameOf(fish);
            }
        }
}

TEST(Fights, ATiredFishThatEscapesHasToBeTiredAgain) {
    Fight fight(FishHerringTiny, FishingRodTitaniumBasic, {});
    fight.gauge = 1;
    fight.Step(0);
    EXPECT_TRUE(fight.isReadyToLand);
    fight.area = 1;
    fight.Step(0);
    EXPECT_FALSE(fight.isReadyToLand);
    fight.area = fight.fish;
    fight.Step(0);
    EXPECT_TRUE(fight.isReadyToLand);
    EXPECT_TRUE(fight.TryToLand());
}

TEST_F(FishingStage, HoweverAnAttemptEndsEverythingIsAsBefore) {
    const auto stop = [] { Tell("MGSp"); };
    const struct {
        const char* name;
        std::function<void()> reach, end;
        bool isLureBack = false;
    } attempts[] = {
        {"refused", [&] { ASSERT_TRUE(Cast()); },
         [] {
             Tell("TrTFFMP", {{"S", false}, {"BT", LureWorm}});
         },
         true},
        {"refused later",
         [&] {
             ASSERT_TRUE(Cast());
             Tell("TrTFFMP", {{"S", true}, {"BT", LureWorm}, {"x", water.x}, {"y", water.y}});
         },
         [] {
             Tell("MGSt", {{"S", false}, {"BT", LureWorm}});
         },
         true},
        {"waiting", [&] { Accept(); }, stop},
        {"the bait was stolen", [&] { Accept(); },
         [] {
             Tell("MGA", {{"MGD", 1}, {"S", false}});
         }},
        {"reaching for the wrench",
         [&] {
             Accept(), Press(Key::Digit2);
             EXPECT_NE(controller->selectedTool, SelectedTool::ToolWrench) << "the rod takes both hands";
         },
         stop},
        {"asked whether he wants to stop", [&] { Accept(), Fishing::ExitButtonClicked(), Run(1); }, stop},
        {"the cup's ticket ran out", [&] { Accept(); }, [] { StaticPlayer::OnTournamentTicketExpired(); }},
        {"biting",
         [&] {
             Accept(), Tell("MGA", {{"MGD", 2}});
         },
         stop},
        {"fighting", [&] { Accept(), Strike(FishHerringTiny), Run(1); }, stop},
        {"a find on its way",
         [&] {
             Accept(), Strike(FishingIngredientBoot), Run(0.5f);
             EXPECT_EQ(Stage(), Attempt::Stage::Landing) << "boots don't fight";
         },
         stop},
    };
    for (const auto& [name, reach, end, isLureBack] : attempts) {
        SCOPED_TRACE(name);
        const int lures = me->GetCount(InventoryKey(LureWorm));
        reach();
        EXPECT_TRUE(controller->player->IsFishing());
        EXPECT_EQ(me->GetCount(InventoryKey(LureWorm)), lures - 1);
        end();
        EXPECT_EQ(me->GetCount(InventoryKey(LureWorm)), lures - !isLureBack);
        ExpectAllAsBefore();
    }
}

TEST_F(FishingStage, ARefusedCastGivesTheReasonAndKeepsTheLure) {
    const auto wear = [this](AnimationHotSpots slot, BlockType type) { me->hotSpotsBlockTypes[slot] = type; };
    const struct {
        NotificationType reason;
        std::function<void()> change, undo;
    } cases[] = {
        {NotificationType::MissingRod, [&] { controller->player->ChangeWeapon(None); },
         [&] { controller->player->ChangeWeapon(FishingRodBambooBasic); }},
        {NotificationType::NotAllowedToUseNow, [&] { wear(AnimationHotSpots::Mount, MountFlyingJetRed); },
         [&] { wear(AnimationHotSpots::Mount, None); }},
        {NotificationType::InventoryFull, [&] { me->inventorySlots = me->inventory.Count(); },
         [&] { me->inventorySlots = 200; }},
        {NotificationType::FishSpotTaken,
         [&] {
             Arrive("ben", 0);
             Fishing::SetFishMapPointAndActivateFishingLine(*NetworkPlayers::Find("ben")->playerScript,
                                                            FishingState::WaitingFish, water);
         },
         [] { Hear(Message("FiBmME").Add("U", "ben")); }},
    };
    for (const auto& [reason, change, undo] : cases) {
        change();
        EXPECT_FALSE(Cast());
        EXPECT_THAT(Notes(), testing::ElementsAre(NotificationController::GetNotificationText(reason)));
        EXPECT_EQ(me->GetCount(InventoryKey(LureWorm)), 5);
        undo();
        Run(3);
    }
    EXPECT_TRUE(Cast());
}

TEST_F(FishingStage, LateAnswersHaveNoEffectExceptACatch) {
    Accept();
    Sent();
    for (const char* answer : {"NegativeButton", "PositiveButton"}) {
        Fishing::ExitButtonClicked();
        Run(1);
        ASSERT_EQ(Top(), Screen::BluePopupUI) << answer;
        Tap(Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Top())->node, answer));
    }
    EXPECT_THAT(Sent(), testing::HasSubstr("MGD=1"));
    Strike(FishHerringTiny);
    EXPECT_EQ(Stage(), Attempt::Stage::None);

    ASSERT_TRUE(Cast());
    Tell("MGSp");  // about the previous attempt
    EXPECT_EQ(Stage(), Attempt::Stage::Cast);
    Attempt::Mine().End();
    Tell("MGC", {{"IK", InventoryKey::InventoryKeyToInt(InventoryKey(FishHerringTiny))}, {"Amt", 1.5}, {"XPT", 10}});
    EXPECT_EQ(me->GetCount(InventoryKey(FishHerringTiny)), 1);
}

TEST_F(FishingStage, AFishThatIsNotFollowedIsLostAndTheServerIsTold) {
    Accept();
    Strike(FishHerringHuge);
    Sent();
    for (int i = 0; i < 60 && Stage() == Attempt::Stage::Fighting; i++) Run(1);
    EXPECT_EQ(Stage(), Attempt::Stage::Lost);
    Run(3);
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='MGSp'"));
    Tell("MGSp");
    ExpectAllAsBefore();
}

// When the sign disappears, so does the green net, and pressing the button frightens the fish.
TEST_F(FishingStage, AFishCanOnlyBeLandedWhileTheSignIsShown) {
    using enum MovementAndActionButtonState;
    me->AddItemToInventory(InventoryKey(FishingRodTitaniumSuperior), 1);
    drawer->ToggleWearable(InventoryKey(FishingRodTitaniumSuperior), true);
    Run(1);
    display = ::Shown(*hud->node);
    Accept();
    Strike(FishHerringTiny, FishingRodTitaniumSuperior);
    Run(1);
    ASSERT_TRUE(Steer(true, true));
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='FiOnAM'")) << "others are told";
    EXPECT_EQ(hud->movementAndActionButtonState, FishingMinigameLandState);
    ASSERT_TRUE(Steer(false, false));
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='FiOffAM'"));
    EXPECT_EQ(hud->movementAndActionButtonState, FishingMinigame);
    Fishing::ActionButtonPressed();
    Run(0.1f);
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='FiRM'")) << "too early: it escapes, and others are told";
    EXPECT_EQ(Stage(), Attempt::Stage::Fighting);
    ASSERT_TRUE(Steer(true, true));
    EXPECT_EQ(hud->movementAndActionButtonState, FishingMinigameLandState);
    Fishing::ActionButtonPressed();
    EXPECT_EQ(Stage(), Attempt::Stage::Landing);
    Sent();
    Run(2);
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='MGA'")) << "it has left the water";
    Tell("MGC", {{"IK", InventoryKey::InventoryKeyToInt(InventoryKey(FishHerringTiny))}, {"Amt", 1.5}});
    Run(1);
    EXPECT_EQ(Top(), Screen::FishingResultsPopupUI);
    CloseAll();
    me->RemoveItemsFromInventory(InventoryKey(FishHerringTiny));
    ExpectAllAsBefore();
    Accept();
    Strike(FishHerringTiny, FishingRodTitaniumSuperior);
    Run(1);
    EXPECT_TRUE(Steer(true, true)) << "the next fish can be tired, too";
}

TEST(Fights, APerkTiresFishSooner) {
    float gauges[2];
    for (const bool hasPerk : {false, true}) {
        Fight fight(FishHerringTiny, FishingRodTitaniumBasic, {}, hasPerk ? 0.5f : 0);
        fight.Step(0);
        gauges[hasPerk] = fight.gauge;
    }
    EXPECT_GT(gauges[1], gauges[0]);
}

TEST_F(FishingStage, AFishIsLostIfTheRodHasChanged) {
    Accept();
    Tell("MGA", {{"MGD", 2}});
    Fishing::ActionButtonPressed();
    Sent();
    Tell("MGA", {{"MGD", 3}, {"BT", FishHerringTiny}, {"WBT", FishingRodTitaniumBasic}});
    EXPECT_NE(Stage(), Attempt::Stage::Fighting);
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='MGSp'"));
}

TEST_F(FishingStage, DeathEndsFishing) {
    Accept();
    controller->player->KillPlayer(FrostTrap);
    Run(0.2f);
    EXPECT_EQ(Stage(), Attempt::Stage::None);
}

TEST_F(FishingStage, ABiteThatEscapesIsFollowedByAnother) {
    Accept();
    Strike(FishHerringTiny);
    Run(1);
    ASSERT_EQ(Stage(), Attempt::Stage::Fighting);
    Tell("MGA", {{"MGD", 5}});
    Run(1);
    EXPECT_FLOAT_EQ(hud->settingsButton->node->rectangle->alpha, 1);
    EXPECT_EQ(ControllerHelper::rootUI->GetMenufromCache(Screen::FishingGaugeMinigameUI)->tweenState,
              MenuTweenState::Hidden);
    Sent();
    Tell("MGA", {{"MGD", 2}});
    Fishing::ActionButtonPressed();
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='MGA'"));
}

// However it ends, the line disappears. Late messages don't bring it back, only the next cast does.
TEST_F(FishingNearby, OthersLinesDisappearUntilTheyCastAgain) {
    EnterRoom();
    Arrive("ben");
    const Player& ben = *NetworkPlayers::Find("ben")->playerScript;
    const auto hear = [this](const char* step, bool succeeds = true) {
        Hear(Message(step)
                 .Add("U", "ben")
                 .Add("x", here.x + 4)
                 .Add("y", here.y - 1)
                 .Add("S", succeeds)
                 .Add("BT", FishHerringTiny)
                 .Add("FiD", 0.5));
    };
    const auto state = [&] { return std::pair(ben.fishingState, Fishing::IsFishingLineActive(ben)); };
    const std::pair none{FishingState::NoFishing, false}, waits{FishingState::WaitingFish, true},
        fights{FishingState::FishMiniGame, true};
    for (const char* end : {"FiBmMW", "FiBmME", "FiBmML", "FiBmH"}) {
        SCOPED_TRACE(end);
        hear("FiBmS");
        EXPECT_EQ(state(), waits);
        hear("FiBmSt");
        hear("FiBmH");
        EXPECT_EQ(state(), fights);
        hear(end, false);
        Run(2);
        EXPECT_EQ(state(), none);
        for (const char* late : {"FiBmSt", "FiBmM", "FiOnAM", "FiOffAM", "FiRM"}) {
            hear(late);
            EXPECT_EQ(state(), none);
            EXPECT_EQ(ben.GetCurrentAnimation(), AnimationNames::Idle) << late;
        }
    }
    EXPECT_THAT(Sent(), testing::Not(testing::HasSubstr("Fi"))) << "watching must not send anything";
    RoomStage::CloseAll();
}

TEST_F(FishingNearby, ANewPlayerDoesNotContinueAnAnglersFight) {
    EnterRoom();
    Arrive("ben");
    Hear(Message("FiBmS").Add("U", "ben").Add("x", here.x + 4).Add("y", here.y - 1));
    Hear(Message("FiBmH").Add("U", "ben").Add("S", true));
    const Player* avatar = NetworkPlayers::Find("ben")->playerScript.Get();
    NetworkPlayers::PlayerLeft("ben", 0);
    Arrive("cid");
    const Player& cid = *NetworkPlayers::Find("cid")->playerScript;
    ASSERT_EQ(&cid, avatar);
    Run(1);
    EXPECT_EQ(cid.GetTopArmAnimator()->GetCurrentAnimation(), AnimationNames::Idle);
}

// Newcomers see where others are fishing, and can't fish in the same place.
TEST_F(FishingNearby, NewcomersSeeWhoIsFishing) {
    EnterRoom();
    Arrive("ben", 0);
    Player& ben = *NetworkPlayers::Find("ben")->playerScript;
    for (const auto& [state, pose] : {std::pair{FishingState::WaitingFish, AnimationNames::FishingIdle},
                                      {FishingState::FishMiniGame, AnimationNames::FightWithFish}}) {
        Fishing::SetFishMapPointAndActivateFishingLine(ben, state, here + Vector2i{1, -1});
        Run(0.3f);
        EXPECT_EQ(ben.GetTopArmAnimator()->GetCurrentAnimation(), pose);
        EXPECT_TRUE(Fishing::IsFishingLineActive(ben));
        EXPECT_EQ(NetworkPlayers::GetFishermanCount(ben.currentPlayerMapPoint), 1);
    }
    ben.node->SetPosition(ben.node->Position() + Vector3{2, 0, 0});
    ben.SetCurrentPlayerPositions();
    Run(0.1f);
    EXPECT_EQ(NetworkPlayers::GetFishermanCount(ben.currentPlayerMapPoint), 0) << "he has walked away";
    EXPECT_FALSE(Fishing::IsFishingLineActive(ben));
}

TEST_F(FishingNearby, ThePodiumShowsTheLastWinners) {
    EnterRoom();
    int x = 0;
    for (const BlockType wall : {FishTournamentBackground6, FishTournamentBackground4, FishTournamentBackground5})
        world->SetBlock(wall, here + Vector2i{x++, 3}, LayerType::Background);
    const auto names = [&](const char* baby, const char* fisherman, const char* pro) {
        Fishing::SetFishTournamentTrophyText(baby, fisherman, pro);
        Run(0.05f);
        std::vector<std::string> all;
        for (const auto& root : controller->node->GetScene()->Roots())
            if (root->name == "FishingPodium")
                for (const auto& plate : root->Children()) all.push_back(plate->GetComponent<TextLabel>()->text.Text());
        return all;
    };
    EXPECT_THAT(names("Ann", "-", "Cid"), testing::UnorderedElementsAre("Ann", "Cid"));
    EXPECT_THAT(names("Dan", "Eve", ""), testing::UnorderedElementsAre("Dan", "Eve"));
}

// The answers don't name their cup.
TEST_F(FishingStage, ALateListIsNotShownForAnotherCup) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 24, 8), 0, 0);  // all cups are open
    const std::vector<std::int32_t> three{5, 5, 5};
    Tell("FtGP", {{"FtR", std::vector<std::int64_t>{1, 1, 1}}, {"FtF", three}, {"FtD", three}});
    RootUI& screens = *ControllerHelper::rootUI;
    const auto tap = [&](const char* place) {
        Tap(Layouts::Find(screens.GetMenufromCache(Screen::FishingTournamentUI)->node, place));
        Run(1);
    };
    const auto hear = [](const char* name) {
        Tell("FtSt", {{"S", true},
                      {"FTSv", std::vector<std::string>{name}},
                      {"FTIv", std::vector<std::int32_t>{1}},
                      {"FTDv0", 2.5}});
    };
    screens.Open(Screen::FishingTournamentUI);
    Run(1);
    tap("Cups/Cup 1/Open");
    tap("NegativeButton");
    hear("Ann");
    screens.Open(Screen::FishingTournamentUI);
    Run(1);
    tap("Cups/Cup 2/Open");
    hear("Ben");
    const Node* row = Layouts::Find(screens.GetMenufromCache(Screen::FishingTournamentUI)->node,
                                    "Lists/Main/List/Window/Content/Row 1/Name");
    EXPECT_EQ(row->GetComponent<Label>()->Text(), "1. Ben");
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST(CupLists, InconsistentListsAreRefused) {
    BSONObject message;
    message.Set("S", true);
    message.Set("FTSv", std::vector<std::string>{"Ann", "Ben"});
    message.Set("FTIv", std::vector<std::int32_t>{3, 1});
    message.Set("FTDv0", 12.5);
    EXPECT_FALSE(RankedList::OfCup(message)) << "Ben's weight is missing";
    message.Set("FTDv1", 4.0);
    message.Set("FtS", 7);
    const auto list = RankedList::OfCup(message);
    ASSERT_TRUE(list);
    EXPECT_EQ(list->rows[1].name, "Ben");
    EXPECT_EQ(list->ownPlace, 7);
    message.Set("S", false);
    EXPECT_FALSE(RankedList::OfCup(message));
}

TEST_F(FishingStage, ACastWithoutAnAnswerEndsWithItsWorld) {
    ASSERT_TRUE(Cast());
    controller->player->DeactivatePlayerByPlayerPool();
    controller->player->ResetForPlayerPool();
    Run(1);
    Accept();
    EXPECT_EQ(Stage(), Attempt::Stage::Waiting);
}
