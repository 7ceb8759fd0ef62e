// The bubbles over blocks, the requests sent by tapping them, and the notifications that explain refusals.
#include <set>

#include "base/Log.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/view/FreeSpaceController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/NPCs.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/world/SpecialWorldData.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"
#include "tests/support/Items.h"

using enum BlockType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {
class BlockBubbles : public HudStage {
protected:
    void SetUp() override {
        Enter();
        beside = here + Vector2i{1, 0};
        world->SetBlock(None, here);  // the entrance has its own bubble
    }
    template <class T = WorldItemBase>
    T* Put(BlockType block, Vector2i tile) {
        world->SetBlock(None, tile);
        world->SetBlock(block, tile);
        return As<T>(world->GetWorldItemData(tile));
    }
    void LockWorldFor(const std::string& owner) {
        world->SetBlock(LockWorld, here + Vector2i{0, 4}, LayerType::Block, {owner, owner});
    }

    // "o" for each bubble that can be tapped, "-" for each disabled one.
    static std::string Bubbles() {
        FreeSpaceController::ForceUpdate();
        Run(0.05f);
        return SeenBubbles();
    }
    static std::string SeenBubbles() {
        std::string seen;
        for (const auto& bubble : ControllerHelper::worldButtonsUI->node->Children()) {
            if (!bubble->IsActive()) continue;
            seen += bubble->Find("Bubble")->GetComponent<Button>()->interactable ? "o" : "-";
        }
        return seen;
    }
    bool Use() const { return ControllerHelper::worldButtonsUI->Process(beside); }
    static std::string Note(NotificationType type) { return NotificationController::GetNotificationText(type); }
    static bool PopupSays(const std::string& words) {
        Run(0.5f);
        const auto labels = ControllerHelper::rootUI->GetMenufromCache(Top())->node->GetComponentsInChildren<Label>();
        return std::any_of(labels.begin(), labels.end(),
                           [&](const Label* label) { return label->Text().find(words) != std::string::npos; });
    }

    Vector2i beside;
};
}  // namespace

TEST_F(BlockBubbles, OnlyUsableBlocksHaveOne) {
    const std::pair<BlockType, const char*> cases[] = {{SoilBlock, ""},    {GiftBox, ""},     {ClanTotem, ""},
                                                       {SpiritCage, ""},   {Mannequin, ""},   {Portal, ""},
                                                       {FantasyWell, "o"}, {NetherExit, "o"}, {VendorNPC, "o"},
                                                       {InfoNPC, "o"},     {GuestBook, "o"},  {DonationBox, "o"}};
    for (const auto& [block, bubbles] : cases) {
        Put(block, beside);
        EXPECT_EQ(Bubbles(), bubbles) << NameOf(block);
    }
}

TEST_F(BlockBubbles, EachCanBeTappedAndLeftEvenWithoutARecord) {
    StaticPlayer::currentWorldRandomEvents = {WorldRandomEventType::HalloweenSpirits, WorldRandomEventType::SuperHero};
    me->currentWorldType = WorldType::VantoraStation;
    const int errors = LoggedErrorCount();
    for (int type = 0; type < int(END_OF_THE_ENUM); type++) {
        const auto block = BlockType(type);
        if (!ConfigData::GetShowButtonWhenPlayerIsNearEnough(block) || block == EntrancePortal) continue;
        Put(block, beside);
        for (const bool hasRecord : {true, false}) {
            SCOPED_TRACE(fmt::format("{} {}", NameOf(block), hasRecord ? "with a record" : "without"));
            if (!hasRecord) world->SetWorldItemData(beside, nullptr);
            const std::string before = Bubbles();
            Use();
            const Screen opened = Top();
            if (Top() != Screen::GameplayUI) {
                Run(0.5f), Press(Key::Escape);
                if (hasRecord && before == "o" && Top() == Screen::GameplayUI) {
                    EXPECT_EQ(SeenBubbles(), before) << NameOf(opened) << " is closed, but the bubble isn't back";
                }
            }
            for (int i = 0; i < 6 && !controller->player->CanUseButtons(); i++) Run(0.5f);  // wait for the portal
            ASSERT_EQ(Top(), Screen::GameplayUI);
            ASSERT_TRUE(controller->player->CanUseButtons());
            ASSERT_EQ(LoggedErrorCount(), errors);
        }
    }
    StaticPlayer::currentWorldRandomEvents.clear();
}

// Questions about leaving through a portal stay open.
TEST_F(BlockBubbles, ScreensOfABlockCloseWhenItIsGone) {
    me->currentWorldType = WorldType::VantoraStation;
    me->experienceLevel = me->xpLevel = 50;
    Player& avatar = *controller->player;
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"somebody digs it up", [&] { world->SetBlock(None, beside); }},
        {"the player falls", [&] { avatar.isDead = true; }},
        {"the player is carried off", [&] {
             avatar.ResetFunctionalityLocal(here + Vector2i{9, 0}, false);
         }}};
    std::set<Screen> seen;
    for (int type = 0; type < int(END_OF_THE_ENUM); type++) {
        const auto block = BlockType(type);
        if (!ConfigData::GetShowButtonWhenPlayerIsNearEnough(block) || block == EntrancePortal) continue;
        for (const auto& [end, happen] : ends) {
            Put(block, beside);
            if (auto* giver = As<IQuestNPC>(world->GetWorldItemData(beside))) giver->questLineType = "Butterfly";
            if (Bubbles() != "o") break;
            Use();
            Run(0.6f);
            const Screen opened = Top();
            const bool isQuestion = PopupRequests::OfScene()->IsOf(opened);
            if (opened != Screen::GameplayUI && !isQuestion) {
                seen.insert(opened);
                happen();
                Run(0.8f);
                EXPECT_EQ(Top(), Screen::GameplayUI) << NameOf(opened) << " of " << NameOf(block) << ": " << end;
            }
            for (int i = 0; i < 6 && Top() != Screen::GameplayUI; i++)
                Run(0.5f), ControllerHelper::rootUI->Close(Top());
            for (int i = 0; i < 6 && !avatar.CanUseButtons(); i++) Run(0.5f);  // wait for the portal
            avatar.isDead = false;
            avatar.ResetFunctionalityLocal(here, false);
            Run(0.5f);
            if (opened == Screen::GameplayUI || isQuestion) break;
        }
    }
    EXPECT_GT(seen.size(), 18u);
}

TEST_F(BlockBubbles, EachTileHasItsOwn) {
    LockWorldFor("me");
    for (const Vector2i bare : {here - Vector2i{1, 0}, beside}) {
        Put(Mannequin, here - Vector2i{1, 0});
        Put(Mannequin, beside);
        EXPECT_EQ(Bubbles(), "oo");
        world->SetWorldItemData(bare, nullptr);
        EXPECT_EQ(Bubbles(), "o") << "only the mannequin without a record has none";
    }
}

TEST_F(BlockBubbles, AtTheWorldsEdgeButtonsDoNotCoverThem) {
    const Vector2i edge{0, 50};
    Put(SoilBlock, edge - Vector2i{0, 1});
    Put(FantasyWell, edge);
    world->playerStartPosition = edge;
    controller->ReInit();
    Run(6);
    ASSERT_EQ(Bubbles(), "o");
    Node* bubble = ControllerHelper::worldButtonsUI->node->Find("ActionBubble/Bubble");
    EXPECT_EQ(Pointers::WhatLiesUnder(bubble->rectangle->OnScreen().Center()).at(0), bubble);
}

TEST_F(BlockBubbles, GettingAndLosingRightsIsAnnounced) {
    Put<ILockWorld>(LockWorld, beside)->playerWhoOwnsLockId = "ann";
    const auto tell = [&](const std::vector<std::string>& friends) {
        Run(5);  // until earlier notifications have disappeared
        const WorldItem changed = DataFactory::SpawnFromBSON(world->GetWorldItemData(beside)->GetAsBSON());
        As<LockData>(changed)->playersWhoHaveAccessToLock = friends;
        world->WorldItemUpdate(
            Message("WIU").Add(beside).Add(NetStrings::WorldItemBase, changed->GetAsBSON()).Document());
        return Notes();
    };
    EXPECT_THAT(tell({"ben;BEN"}), ElementsAre());
    EXPECT_THAT(tell({"ben;BEN", "me;ME"}), ElementsAre(Note(NotificationType::LockWorldPlayerGotRights)));
    EXPECT_THAT(tell({"me;ME"}), ElementsAre());
    EXPECT_THAT(tell({}), ElementsAre(Note(NotificationType::LockWorldPlayerLoseRights)));
}

TEST_F(BlockBubbles, AGiftIsRequestedOnceUntilTheAnswerIsOverdue) {
    IGiftBox* box = Put<IGiftBox>(GiftBox, beside);
    EXPECT_FALSE(Use());
    EXPECT_THAT(Notes(), ElementsAre(Note(NotificationType::GiftBoxEmpty)));
    box->AddItemToGiftBox(soil, 3, nullptr);
    EXPECT_TRUE(Use());
    EXPECT_THAT(Sent(), HasSubstr(fmt::format("ID='GGBI' x={} y={}", beside.x, beside.y)));
    EXPECT_FALSE(Use());
    EXPECT_THAT(Sent(), Not(HasSubstr("GGBI")));
    EXPECT_EQ(Bubbles(), "");
    Run(5.1f);
    EXPECT_EQ(Bubbles(), "o");
    me->giftBoxesAccessed.push_back(box->itemId);
    EXPECT_EQ(Bubbles(), "");
}

TEST_F(BlockBubbles, SwappingClothesNeedsConfirmationWhereOthersCouldTakeThem) {
    const InventoryKey hat(HatCapBlue);
    me->AddItemToInventory(hat);
    drawer->ToggleWearable(hat, true);
    Put(Mannequin, beside);
    LockWorldFor("me");
    EXPECT_TRUE(Use());
    EXPECT_THAT(Sent(), HasSubstr("ID='AMI'"));
    Run(5.1f);
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"friend"};
    EXPECT_TRUE(Use());
    EXPECT_TRUE(PopupSays(Text("SWAP_YOUR_ITEMS")));
    Press(Key::Enter);
    EXPECT_THAT(Sent(), Not(HasSubstr("AMI"))) << "the player has to confirm it first";
}

TEST_F(BlockBubbles, ANewSwordCanBePulled) {
    Put(FantasySwordInStone, beside);
    EXPECT_EQ(Bubbles(), "o");
    EXPECT_TRUE(Use());
    EXPECT_THAT(Sent(), HasSubstr("ID='PullSwordInStone'"));
}

TEST_F(BlockBubbles, VisitorsCannotPullSwordsOrClaimGems) {
    Put<IAdUnit>(AdTV, beside)->amount = 40;
    Use();
    EXPECT_THAT(Sent(), HasSubstr("ID='AdUC'"));
    LockWorldFor("somebody");
    Use();
    EXPECT_THAT(Sent(), testing::AllOf(HasSubstr("UFIPAT"), Not(HasSubstr("AdUC"))));
    Put(FantasySwordInStone, beside);
    while (Top() != Screen::GameplayUI) ControllerHelper::rootUI->Close(Top()), Run(1);
    EXPECT_FALSE(Use());
    EXPECT_THAT(Notes(), ElementsAre(Note(NotificationType::NoRights)));
}

TEST_F(BlockBubbles, NobodyLeavesAMineWithoutRoomForThePrize) {
    Put<IPortal>(PortalMineExit, beside)->isLocked = false;
    const auto run = std::make_shared<GeneratedMineClientSpecialData>();
    run->endPrize1 = soil, run->endPrizeAmount1 = 10;
    run->endPrize2 = InventoryKey(GreyBrick), run->endPrizeAmount2 = 1;
    me->worldClientSpecialData = run;
    const struct {
        int soilHeld, slots;
        std::string says;
    } cases[] = {{995, 20, "Get rid of 6 first"}, {1, 1, "needs free slots: 1"}, {1, 2, "Leave the mine"}};
    for (const auto& [soilHeld, slots, says] : cases) {
        me->AddItemToInventory(soil, soilHeld);
        me->inventorySlots = std::int16_t(slots);
        EXPECT_TRUE(Use());
        EXPECT_TRUE(PopupSays(says)) << says;
        Press(Key::Escape);
        me->RemoveItemsFromInventory(soil, soilHeld);
    }
}

// Uses the frames' clock: the test runs through several seconds of it at once.
TEST_F(BlockBubbles, ANotificationIsNotRepeatedInTheSamePlaceForAMoment) {
    NotificationController& notes = *ControllerHelper::notificationController;
    for (const Vector2i tile : {here, here, here + Vector2i{0, 5}})
        notes.MakeNotification(NotificationType::NoRights, tile);
    EXPECT_EQ(Notes().size(), 2u);
    EXPECT_TRUE(notes.MakeRandomHitTextNotification(here, "Pow", None));
    Run(0.6f);
    EXPECT_FALSE(notes.MakeRandomHitTextNotification(here, "Pow", None));
    Run(0.5f);
    EXPECT_TRUE(notes.MakeRandomHitTextNotification(here, "Pow", None));
    Run(2);
    for (int i = 0; i < 11; i++) notes.MakeTextNotification({}, std::to_string(i));
    EXPECT_EQ(Notes().size(), 10u) << "the eleventh replaces the oldest";
}

TEST_F(BlockBubbles, RepeatingANotificationExtendsIt) {
    NotificationController& notes = *ControllerHelper::notificationController;
    const auto strike = [&](Vector2i tile) { notes.MakeNotification(NotificationType::NoRights, tile); };
    strike(here);
    Run(0.8f);
    strike(here);
    strike(beside);
    EXPECT_EQ(Notes().size(), 1u);
    Run(0.8f);
    EXPECT_EQ(Notes().size(), 1u) << "otherwise it would have ended";
    notes.MakeNotification(NotificationType::GiftBoxEmpty, here);
    EXPECT_EQ(Notes().size(), 2u);

    for (int i = 0; i < 2; i++, Run(0.8f))
        notes.MakeUINotification(NotificationType::NoRights, ControllerHelper::rootUI->node);
    int onScreen = 0;
    for (const auto& piece : RootUI::GetParentForMenus()->Children()) onScreen += piece->name == "Notification";
    EXPECT_EQ(onScreen, 1);
}

TEST_F(BlockBubbles, AHitShowsNoNotificationWhileAWindowIsOpen) {
    LockWorldFor("somebody");
    Put(SoilBlock, beside);
    for (const bool opensWindow : {false, true}) {
        controller->MineBlockWithTool({.mapPoint = beside, .timeToWait = 0.2f}, LayerType::Block);
        if (opensWindow) Announce({.topic = "You have won", .yes = "OK"});
        Run(0.3f);
        Hear(Message("MRdmg").Add(beside).Add(InventoryKey(SoilBlock)).Add(NetStrings::ErrorReason, "PLACE_FOR_ALL"));
        EXPECT_EQ(Notes().size(), opensWindow ? 0u : 2u) << "whose ground it is, and why it stays whole";
        for (const auto& piece : RootUI::GetParentForMenus()->Children()) EXPECT_NE(piece->name, "Notification");
        Run(3);
    }
}

TEST_F(BlockBubbles, TheyFadeDuringALevelUp) {
    Put(FantasyWell, here);
    ASSERT_EQ(Bubbles(), "o");
    const Rectangle* bubble = ControllerHelper::worldButtonsUI->node->Find("ActionBubble")->rectangle;
    controller->player->DoLevelUpEffects(2);
    Run(0.3f);
    EXPECT_LT(bubble->alpha, 0.3f);
    Run(2);
    EXPECT_EQ(bubble->alpha, 1);
}
