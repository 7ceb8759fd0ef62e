// A trade, as the server reports it: nobody confirms what they haven't seen, and what is given away is gone.
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Window.h"
#include "features/chat/Chat.h"
#include "features/trade/Trade.h"
#include "features/trade/TradeOverlayUI.h"
#include "model/config/Device.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
class Trading : public RoomStage {
protected:
    Trading() { EnterRoom(); }

    static Message Step(const char* command) { return Message("Trade").Add(NetStrings::TradeCommand, command); }
    static Message From(const char* command, const char* who) {
        return Step(command).Add(NetStrings::TradePartner, who);
    }
    static void Start(const char* starter, const char* partner, bool isWorldTrade = false) {
        Hear(From(NetStrings::StartTrade, partner).Add("U", starter).Add(NetStrings::isWorldTrade, isWorldTrade));
    }
    static void Begin(bool isWorldTrade = false) {
        TradeUIUtility::RequestTrade("ben", isWorldTrade);
        Hear(From(NetStrings::TradeRequestReply, "ben").Add(NetStrings::TradeRequestReplyValue, true));
        Sent();
        Start("me", "ben", isWorldTrade);
        EXPECT_THAT(Sent(), HasSubstr("'UT'")) << "the player who asked begins with an empty offer";
        Run(0.7f);
    }

    struct Offer {
        std::vector<std::pair<InventoryKey, int>> stacks;
        int coins = 0;
        bool isLocked = false;
    };
    static Message Status(const char* command, const Offer& mine, const Offer& bens, bool isWorldTrade = false,
                          bool amIStarter = true) {
        Message message = Step(command);
        const auto add = [&](const std::string& who, const char* id, const Offer& offer) {
            std::vector<std::int32_t> keys(4), amounts(4);
            for (std::size_t i = 0; i < offer.stacks.size(); i++) {
                keys[i] = InventoryKey::InventoryKeyToInt(offer.stacks[i].first);
                amounts[i] = offer.stacks[i].second;
            }
            message.Add(who + "Id", id).Add(who + "Status", int(offer.isLocked)).Add(who + "Bc", offer.coins);
            message.Add(who + "Items", keys).Add(who + "Amounts", amounts);
        };
        add(amIStarter ? "starter" : "partner", "me", mine);
        add(amIStarter ? "partner" : "starter", "ben", bens);
        return message.Add("isLockTrade", isWorldTrade);
    }

    Node* On(const std::string& path) const { return Layouts::Find(drawer->node, "TradeOverlay/" + path); }
    std::string SaysOn(const std::string& path) const { return On(path)->GetComponent<Label>()->Text(); }
    bool MayLock() const { return On("Theirs/Action")->GetComponent<Button>()->interactable; }
    bool IsMarked(const std::string& slot) const { return On(slot + "/Mark")->IsActive(); }
    // What the last notice says.
    static std::string Notice() {
        const auto* notice = ControllerHelper::rootUI->GetMenufromCache(Screen::InfoPopupUI);
        return notice->node->IsActive() ? notice->FindComponent<Label>("MessageBG/BodyText")->Text() : "";
    }
};
}  // namespace

TEST_F(Trading, BothOffersAreVisibleAtAnyWindowSize) {
    ConfigData::useGameplayUIOffset = true;  // of a phone with a notch
    Begin();
    for (const Vector2i size : {Vector2i{1280, 720}, Vector2i{960, 540}, Vector2i{1600, 900}}) {
        Window::Resize(size.x, size.y);
        Run(0.5f);
        const Rect mine = On("Mine")->rectangle->OnScreen(), theirs = On("Theirs")->rectangle->OnScreen();
        const float notch = DisplayMetricsUtil::NotchWidth();
        EXPECT_NEAR(mine.x - notch, 0, 20) << size.x;
        EXPECT_GE(mine.x, notch) << size.x;
        EXPECT_NEAR(mine.x, float(size.x) - theirs.Right(), 1) << size.x;
        EXPECT_GE(mine.y, 0) << size.x;
        EXPECT_LE(mine.Top(), size.y) << size.x;
        EXPECT_GE(drawer->beltControl->node->rectangle->OnScreen().y, -1) << size.x;
        for (int i = 0; i < me->inventorySlots; i++)
            EXPECT_LE(drawer->FindSlot(i)->rectangle->OnScreen().Right(), size.x) << "slot " << i;
    }
    ConfigData::useGameplayUIOffset = false;
}

// Twice, as the second trade must begin with empty offers.
TEST_F(Trading, ADealIsOfferedLockedConfirmedAndCompletedOnce) {
    me->AddItemToInventory(soil, 10);
    me->bc = 50;
    const Offer mine{{{soil, 3}}, 20}, bens{{{bricks, 7}}, 5};
    for (const int round : {0, 1}) {
        SCOPED_TRACE(round);
        Begin();
        EXPECT_EQ(SaysOn("Mine/StatusText"), Text("SELECT_ITEMS_TRADE"));
        EXPECT_THAT(SaysOn("Theirs/StatusText"), HasSubstr("offers"));
        EXPECT_EQ(SaysOn("Mine/Coins/Text"), Text("OFFER_BYTE_COINS"));
        EXPECT_TRUE(MayLock());
        Changes();
        Tap(On("Mine/Slot1/Button"));
        Tap(drawer->FindSlot(soil));
        Choose(3);
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'UT'"), HasSubstr("Amt=[3 0 0 0]"), HasSubstr("MTBC=0")));
        EXPECT_EQ(TradeUIUtility::Offered(soil), 3);
        Tap(On("Mine/Coins"));
        Choose(20);
        EXPECT_THAT(Sent(), AllOf(HasSubstr("Amt=[3 0 0 0]"), HasSubstr("MTBC=20")));
        Hear(Status(NetStrings::TradeStatusUpdate, mine, bens));
        EXPECT_THAT(SaysOn("Theirs/Coins/Text"), HasSubstr("5"));
        Tap(On("Theirs/Action"));
        EXPECT_THAT(Sent(), HasSubstr("'LTi'"));
        EXPECT_TRUE(IsMarked("Mine/Slot1"));
        EXPECT_FALSE(IsMarked("Theirs/Slot1"));
        EXPECT_FALSE(MayLock());

        Hear(Status(NetStrings::TradeItemsAccepted, mine, bens), 1);
        ASSERT_EQ(Top(), Screen::TradeConfirmationUI);
        EXPECT_LE(drawer->beltControl->node->rectangle->OnScreen().Top(), 0) << "out of the way";
        TapOn("PositiveButton");  // too early
        EXPECT_EQ(Sent().find("CommitTrade"), std::string::npos);
        Run(3);
        EXPECT_EQ(Reads(), "One last look | Accept | Cancel | You give: | 3 | 20 | You get: | 7 | 5");
        EXPECT_FALSE(IsSeen("Get/Coins/Mark"));
        Hear(Step(NetStrings::TradeHasFinalizedItems));
        EXPECT_TRUE(IsSeen("Get/Coins/Mark"));
        EXPECT_FALSE(IsSeen("Give/Coins/Mark"));
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("'CommitTrade'"));
        EXPECT_FALSE(IsAwake("PositiveButton"));
        EXPECT_EQ(Changes(), "") << "the server has the last word";

        Hear(Status(NetStrings::CompletedTrade, mine, bens), 1);
        EXPECT_EQ(Changes(), round == 0 ? "GreyBrick 0 > 7, SoilBlock 10 > 7, coins 50 > 35"
                                        : "GreyBrick 7 > 14, SoilBlock 7 > 4, coins 35 > 20");
        EXPECT_EQ(Top(), Screen::GameplayUI);
        EXPECT_FALSE(TradeUIUtility::IsOpen());
        EXPECT_EQ(drawer->GetVisibilityState(), UIDrawerVisibilityState::Quick) << "as before";
        EXPECT_EQ(Sent(), "");
    }
    Hear(From(NetStrings::CancelTrade, "ben"));
    EXPECT_EQ(Sent(), "") << "there is nothing to end any more";
}

TEST_F(Trading, TheInventoryIsAsOpenAfterwardsAsBefore) {
    drawer->MoveToKeyboardShortcutPosition();
    Run(1);
    Announce({.topic = "News", .yes = "OK"});
    Run(1);
    Begin();  // behind the notice
    ControllerHelper::rootUI->Close(Top());
    Run(1);
    Tap(On("Mine/Action"));
    Run(1);
    EXPECT_EQ(drawer->GetVisibilityState(), UIDrawerVisibilityState::KeyboardShortcutButton);
}

TEST_F(Trading, AnyChangeOfTheDealUnlocksBothOffers) {
    me->AddItemToInventory(soil, 10);
    me->AddItemToInventory(hat);
    Begin();
    Offer bens{{{bricks, 7}}};
    Hear(Status(NetStrings::TradeStatusUpdate, {}, bens));
    Tap(On("Theirs/Action"));
    bens.isLocked = true;
    Hear(Status(NetStrings::TradeStatusUpdate, {{}, 0, true}, bens));
    EXPECT_TRUE(IsMarked("Theirs/Slot1"));
    Sent();

    bens = {{{bricks, 1}}};
    Hear(Status(NetStrings::TradeStatusUpdate, {{}, 0, true}, bens));
    EXPECT_FALSE(IsMarked("Theirs/Slot1"));
    EXPECT_TRUE(MayLock());
    EXPECT_THAT(Notice(), HasSubstr(Text("ACCEPT")));
    EXPECT_THAT(Sent(), HasSubstr("'UT'")) << "it takes back a lock that the server may already have";

    Tap(On("Theirs/Action"));
    Tap(On("Mine/Slot1/Button"));
    Tap(drawer->FindSlot(hat));  // a single item needs no amount
    EXPECT_EQ(TradeUIUtility::Offered(hat), 1);
    EXPECT_TRUE(MayLock());
    Tap(On("Mine/Slot1/Button"));
    EXPECT_EQ(TradeUIUtility::Offered(hat), 0);

    Tap(On("Theirs/Action"));
    Sent();
    Tap(On("Mine/Coins"));
    EXPECT_THAT(Sent(), HasSubstr("'UT'")) << "an offer that is being changed can't stay locked";
    EXPECT_TRUE(MayLock());
}

TEST_F(Trading, AnOfferIsRaisedLoweredAndTakenBack) {
    me->AddItemToInventory(soil, 10);
    me->AddItemToInventory(hat);
    me->bc = 50;
    Begin();
    for (const int amount : {3, 7, 0}) {
        Tap(On("Mine/Slot1/Button"));
        if (amount == 3) Tap(drawer->FindSlot(soil));
        Sent();
        Choose(amount);
        EXPECT_THAT(Sent(), HasSubstr(fmt::format("Amt=[{} 0 0 0]", amount)));
        EXPECT_EQ(TradeUIUtility::Offered(soil), amount);
    }
    Tap(drawer->FindSlot(hat));
    EXPECT_EQ(TradeUIUtility::Offered(hat), 0) << "it is only looked at";
    drawer->ResetInventorySelection();
    for (const int amount : {20, 5, 0}) {
        Tap(On("Mine/Coins"));
        Sent();
        Choose(amount);
        EXPECT_THAT(Sent(), HasSubstr(fmt::format("MTBC={}", amount)));
        EXPECT_EQ(hud->bcAmountText->Text(), std::to_string(50 - amount)) << "what is left to offer";
    }
    const InventoryKey own(LockWorldNoob);  // can't be traded
    me->AddItemToInventory(own);
    drawer->ForceRefreshInventory();
    Tap(On("Mine/Slot1/Button"));
    Tap(drawer->FindSlot(own));
    EXPECT_EQ(TradeUIUtility::Offered(own), 0);
}

TEST_F(Trading, ItemsReceivedMeanwhileAddToWhatIsLeft) {
    me->AddItemToInventory(soil, 10);
    me->bc = 50;
    Begin();
    TradeOverlayUI::Current()->Offer(soil, 3);
    Tap(On("Mine/Coins"));
    Choose(20);
    me->AddItemToInventory(soil, 1);
    me->AddItemToInventory(hat);
    EXPECT_EQ(Reads(*drawer->FindSlot(soil)), "8");
    EXPECT_EQ(hud->bcAmountText->Text(), "30");
    me->AddRediDores(5);
    EXPECT_EQ(hud->bcAmountText->Text(), "35");
}

TEST_F(Trading, ItemsUsedUpMeanwhileLeaveTheOffer) {
    me->AddItemToInventory(soil, 5);
    me->bc = 50;
    Begin();
    TradeOverlayUI& trade = *TradeOverlayUI::Current();
    trade.Offer(soil, 5);
    Tap(On("Mine/Coins"));
    Choose(50);
    Sent();
    me->RemoveItemsFromInventory(soil, 3);
    me->UseRediDoresIfPossible(1);
    Run(0.2f);
    EXPECT_THAT(Sent(), AllOf(HasSubstr("Amt=[2 0 0 0]"), HasSubstr("MTBC=49")));
    EXPECT_EQ(hud->bcAmountText->Text(), "0");
}

// Nothing changes hands, the partner is told, and the next trade can begin.
TEST_F(Trading, EveryWayOfLeavingEndsItOnBothSides) {
    Arrive("ben");
    me->bc = 50;
    const struct {
        const char* name;
        std::function<void()> leave;
        const char* notice;
    } ways[] = {{"own button", [this] { Tap(On("Mine/Action")); }, "TRADE_FAIL_YOU_CANCELLED"},
                {"no to the deal",
                 [] {
                     Hear(Status(NetStrings::TradeItemsAccepted, {{}, 20}, {}), 1);
                     TapOn("NegativeButton");
                 },
                 "TRADE_FAIL_YOU_CANCELLED"},
                {"another deal than was seen",
                 [] {
                     Hear(Status(NetStrings::TradeItemsAccepted, {}, {{{bricks, 1}}}));
                 },
                 "TRADE_FAIL_INCORRECT_ITEMS"},
                {"a key that nobody offered", [] { Hear(Status(NetStrings::TradeStatusUpdate, {}, {}, true)); },
                 "TRADE_FAIL_YOU_CANCELLED"},
                {"the partner's no",
                 [] {
                     Hear(Status(NetStrings::TradeItemsAccepted, {{}, 20}, {}), 1);
                     Hear(From(NetStrings::CancelTrade, "ben"));
                 },
                 "TRADE_FAIL_X_CANCELLED"},
                {"another offer behind the last look",
                 [] {
                     Hear(Status(NetStrings::TradeItemsAccepted, {{}, 20}, {}), 1);
                     Hear(Status(NetStrings::TradeStatusUpdate, {}, {{{bricks, 1}}}), 1);
                 },
                 "TRADE_FAIL_YOU_CANCELLED"},
                {"the partner leaves", [] { Hear(Message("PL").Add("U", "ben")); }, "TRADE_FAIL_X_CANCELLED"}};
    Changes();
    for (const auto& [name, leave, notice] : ways) {
        SCOPED_TRACE(name);
        Begin();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        ASSERT_TRUE(TradeUIUtility::IsOpen());
        Tap(On("Mine/Coins"));
        Choose(20);
        leave();
        EXPECT_FALSE(TradeUIUtility::IsOpen());
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'CT'"), HasSubstr("TP='ben'"), HasSubstr("SIc=0"))) << "no icon remains";
        EXPECT_EQ(hud->bcAmountText->Text(), "50") << "nothing is offered any more";
        EXPECT_THAT(Notice(), HasSubstr(Text(notice, {"ben"})));
        EXPECT_EQ(Changes(), "");
        Run(1);
        EXPECT_EQ(Top(), Screen::GameplayUI);
        EXPECT_EQ(drawer->GetVisibilityState(), UIDrawerVisibilityState::Quick) << "as before";
    }
}

TEST_F(Trading, NoticesEndNoTradeAndOtherScreensWait) {
    Begin();
    Announce({.topic = "News", .yes = "OK"});
    Run(1);
    EXPECT_EQ(Top(), Screen::SimpleBluePopupUI);
    EXPECT_TRUE(TradeUIUtility::IsOpen());
    ControllerHelper::rootUI->Close(Top());
    ControllerHelper::rootUI->OnOrOffMenuWhenPossible(Screen::RecipeBookUI);
    Run(1);
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_TRUE(TradeUIUtility::IsOpen());
    Hear(From(NetStrings::CancelTrade, "ben"));
    Run(1);
    EXPECT_EQ(Top(), Screen::RecipeBookUI);
    CloseAll();
}

TEST_F(Trading, AnotherPlayersRequestIsAnsweredOnce) {
    for (const char* id : {"ben", "cid", "dan"}) Arrive(id);
    Begin();
    Hear(From(NetStrings::CancelTrade, "ben"));  // the last trade was started here
    Sent();
    for (const char* id : {"ben", "cid"}) Hear(From(NetStrings::AskTrade, id));
    ControllerHelper::rootUI->Open(Screen::PlayerListsUI);
    Run(1);
    TradeUIUtility::RequestTrade("ben", false);  // he has asked already, so this accepts
    EXPECT_TRUE(TradeUIUtility::IsOpen());
    EXPECT_EQ(Top(), Screen::GameplayUI) << "nothing covers the offers";
    const std::string answers = Sent();
    EXPECT_THAT(answers, HasSubstr("TradeCommand='AtR' TP='ben'"));
    EXPECT_THAT(answers, HasSubstr("TradeCommand='CT' TP='cid'"));
    EXPECT_THAT(answers, Not(HasSubstr("'ATr'")));
    Start("ben", "me");
    EXPECT_EQ(Sent(), "") << "the other player makes the first offer";
    Hear(From(NetStrings::AskTrade, "dan"));
    EXPECT_EQ(Sent(), "") << "during a trade nobody else is answered";
    Hear(From(NetStrings::AskTrade, "ben"));
    EXPECT_THAT(Sent(), HasSubstr("TradeCommand='AtR' TP='ben'")) << "both have asked";
    Hear(From(NetStrings::CancelTrade, "dan"));
    EXPECT_TRUE(TradeUIUtility::IsOpen());
    Hear(From(NetStrings::CancelTrade, "ben"));
    EXPECT_FALSE(TradeUIUtility::IsOpen());
    Sent();

    Hear(From(NetStrings::AskTrade, "cid"));
    Run(11);  // nobody taps the bubble
    EXPECT_THAT(Sent(), HasSubstr("TradeCommand='CT' TP='cid'"));
    TradeUIUtility::RequestTrade("cid", false);
    EXPECT_THAT(Sent(), HasSubstr("TradeCommand='ATr' TP='cid'")) << "his request has expired";
    for (const char* asked : {"ben", "cid"}) {
        Hear(From(NetStrings::TradeRequestReply, asked).Add(NetStrings::TradeRequestReplyValue, false));
        EXPECT_FALSE(TradeUIUtility::IsOpen());
        EXPECT_EQ(Notice(), asked == std::string("cid") ? Text("TRADE_FAIL_ALREADY") : "") << asked;
    }
}

// Here the server's messages have the sides the other way round.
TEST_F(Trading, PlayersWhoWereAskedSeeTheirOwnSideAsTheirs) {
    for (const char* id : {"ben", "cid"}) Arrive(id);
    me->AddItemToInventory(hat);
    for (const bool isWorldTrade : {false, true}) {
        SCOPED_TRACE(isWorldTrade);
        Hear(From(NetStrings::AskTrade, "cid"));
        Hear(From(isWorldTrade ? NetStrings::AskWorldTrade : NetStrings::AskTrade, "ben"));
        TradeUIUtility::RequestTrade("ben", false);  // this accepts
        EXPECT_THAT(Sent(), HasSubstr("TradeCommand='CT' TP='cid'"));
        if (!isWorldTrade) {  // an offer that is made before the trade starts
            Run(0.7f);
            Tap(On("Mine/Slot1/Button"));
            Tap(drawer->FindSlot(hat));
            EXPECT_EQ(Sent(), "");
            EXPECT_FALSE(MayLock());
        }
        Start("ben", "me", isWorldTrade);
        ASSERT_TRUE(TradeUIUtility::IsOpen());
        if (isWorldTrade) break;
        EXPECT_THAT(Sent(), HasSubstr("Amt=[1 0 0 0]"));
        const Offer mine{{{hat, 1}}}, bens{{{bricks, 7}}, 5};
        Hear(Status(NetStrings::TradeStatusUpdate, mine, bens, false, false));
        EXPECT_THAT(SaysOn("Theirs/Coins/Text"), HasSubstr("5"));
        Hear(Step(NetStrings::TradeInventoriesWouldBeInvalid)
                 .Add("starterId", "ben")
                 .Add(NetStrings::TradeInvalidReason, 1));
        EXPECT_EQ(Notice(), Text("NO_INVENTORY_OTHER"));
        EXPECT_TRUE(IsMarked("Mine/Slot1"));
        EXPECT_FALSE(IsMarked("Theirs/Slot1"));
        Hear(Status(NetStrings::TradeItemsAccepted, mine, bens, false, false), 1);
        ASSERT_EQ(Top(), Screen::TradeConfirmationUI);
        Changes();
        Hear(Status(NetStrings::CompletedTrade, mine, bens, false, false), 1);
        EXPECT_EQ(Changes(), "GreyBrick 0 > 7, HatCapBlue 1 > 0, coins 0 > 5");
    }
}

TEST_F(Trading, RepeatedRequestsShowOneBubble) {
    Arrive("ben");
    for (int i = 0; i < 20; i++) {
        Hear(From(NetStrings::AskTrade, "ben"));
        Hear(From(NetStrings::CancelTrade, "ben"), 0);
    }
    Hear(From(NetStrings::AskTrade, "ben"));
    const auto& screens = RootUI::GetParentForMenus()->Children();
    EXPECT_EQ(std::ranges::count(screens, "ActionBubble", [](const auto& each) { return each->name; }), 1);
}

TEST_F(Trading, AnExpiredRequestAcceptsNothing) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"it was taken back", [] { Hear(From(NetStrings::CancelTrade, "ben")); }},
        {"he has left", [] { Hear(Message("PL").Add("U", "ben")); }},
        {"he is muted", [] { ChatUI::Mute("ben", "ben", true); }}};
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        if (!NetworkPlayers::IsPlayerInWorld("ben")) Arrive("ben");
        const bool isMuted = name == std::string_view("he is muted");
        if (isMuted) end();
        Sent();
        Hear(From(NetStrings::AskTrade, "ben"));
        EXPECT_EQ(Sent().find("'CT'") != std::string::npos, isMuted);
        if (!isMuted) end();
        if (!NetworkPlayers::IsPlayerInWorld("ben")) Arrive("ben");
        Sent();
        TradeUIUtility::RequestTrade("ben", false);
        EXPECT_THAT(Sent(), HasSubstr("TradeCommand='ATr'"));
        TradeUIUtility::CancelTrade(false, false);
    }
    ChatUI::Mute("ben", "ben", false);
}

TEST_F(Trading, EverybodySeesTheItemsFlyToTheirNewOwners) {
    Arrive("ben", -4);
    Arrive("cid", 4);
    const auto flying = [this] {
        std::vector<float> places;
        for (const auto& node : controller->node->GetScene()->Roots())
            if (node->name == "TradedItem")
                places.push_back(node->Position().x - controller->player->node->Position().x);
        return places;
    };
    const auto keys = [](std::vector<InventoryKey> items) {
        std::vector<std::int32_t> numbers;
        for (const InventoryKey each : items) numbers.push_back(InventoryKey::InventoryKeyToInt(each));
        numbers.resize(4);
        return numbers;
    };
    Hear(Message("TVC")
             .Add("starterId", "ben")
             .Add("partnerId", "cid")
             .Add("partnerItems", keys({soil, hat}))
             .Add("starterItems", keys({})));
    const testing::Matcher<float> isLeft = testing::Lt(0.0f), isRight = testing::Gt(0.0f);
    EXPECT_THAT(flying(), testing::ElementsAre(isLeft, isLeft));
    Run(0.8f);
    EXPECT_THAT(flying(), testing::ElementsAre(isRight, isRight));
    Run(0.5f);
    EXPECT_THAT(flying(), testing::IsEmpty());
}

TEST_F(Trading, ItemsWithoutRoomAreMarked) {
    me->AddItemToInventory(hat);
    const Offer mine{{{hat, 1}}}, bens{{{bricks, 7}, {seeds, 2}}};
    Begin();
    Tap(On("Mine/Slot1/Button"));
    Tap(drawer->FindSlot(hat));
    Hear(Status(NetStrings::TradeStatusUpdate, mine, bens));
    const struct {
        int reason;
        const char *notice, *marked;  // of Mine/Slot1, Theirs/Slot1 and Theirs/Slot2
    } cases[] = {{1, "NO_INVENTORY_YOU", "011"}, {2, "NO_INVENTORY_OTHER", "100"}, {3, "NO_INVENTORY_ANY", "111"},
                 {4, "STACK_FULL_YOU", "001"},   {5, "STACK_FULL_OTHER", "100"},   {6, "STACK_FULL_ANY", "101"}};
    for (const auto& [reason, notice, marked] : cases) {
        SCOPED_TRACE(notice);
        Tap(On("Theirs/Action"));
        EXPECT_EQ(On("Mine/Slot1/Mark")->GetComponent<Image>()->sprite,
                  UISpriteStorage::GetMiscSprite(MiscSprites::TradeIconConfirmed))
            << "agreeing clears the last problem";
        const auto only = [](InventoryKey key) { return std::vector{InventoryKey::InventoryKeyToInt(key)}; };
        Hear(Step(NetStrings::TradeInventoriesWouldBeInvalid)
                 .Add("starterId", "me")
                 .Add(NetStrings::TradeInvalidReason, reason)
                 .Add(NetStrings::TradeInvalidItemsForStarter, only(seeds))
                 .Add(NetStrings::TradeInvalidItemsForPartner, only(hat)));
        std::string now;
        for (const char* slot : {"Mine/Slot1", "Theirs/Slot1", "Theirs/Slot2"}) now += IsMarked(slot) ? "1" : "0";
        EXPECT_EQ(now, marked);
        EXPECT_EQ(Notice(), Text(notice));
        EXPECT_TRUE(MayLock());
    }
}

TEST_F(Trading, AWorldsKeyTakesTheFirstSlotAndStaysThere) {
    world->SetBlock(None, here + Vector2i{-3, 0});
    world->SetBlock(LockWorld, here + Vector2i{-3, 0}, LayerType::Block, {"me", "ANN"});
    TradeUIUtility::RequestTrade("ben", true);
    EXPECT_THAT(Sent(), HasSubstr("'AWTr'"));
    TradeUIUtility::ClearUITradeVariables();
    const InventoryKey goods[] = {soil, bricks, hat, InventoryKey(Rose)};
    for (const InventoryKey each : goods) me->AddItemToInventory(each);
    Begin(true);
    for (const InventoryKey each : goods) {
        Tap(drawer->FindSlot(each));
        Tap(On("Mine/Slot1/Button"));  // says what it is
        if (TradeUIUtility::Offered(hat) == 0) Tap(On("Mine/Slot4/Button"));
    }
    int offered = 0;
    for (const InventoryKey each : goods) offered += TradeUIUtility::Offered(each);
    EXPECT_EQ(offered, 3) << "besides the key";
    const std::string sent = Sent();
    EXPECT_THAT(sent, AllOf(HasSubstr("woID=true"), HasSubstr("iWT=true"), Not(HasSubstr("woID=false"))));
    EXPECT_THAT(sent, HasSubstr("Amt=[1 1 1 0]"));
}

TEST_F(Trading, NobodyConfirmsWhatWasNotShown) {
    for (const int soils : {10, 1}) {
        Begin();
        Hear(Status(NetStrings::TradeStatusUpdate, {}, {{{soil, 10}}}));
        Hear(Status(NetStrings::TradeItemsAccepted, {}, {{{soil, soils}}}), 0.8f);
        EXPECT_EQ(Top() == Screen::TradeConfirmationUI, soils == 10) << soils;
        if (soils != 10) continue;
        EXPECT_EQ(Reads(), "One last look | 3 | Cancel | You give: | You get: | 10") << "and no coins";
        TradeUIUtility::CancelTrade(false, false);
        ControllerHelper::rootUI->Close(Screen::TradeConfirmationUI);
        Run(1);
    }
}

TEST_F(Trading, GivenItemsAreTakenOffAndReceivedOnesKeepTheirWear) {
    const InventoryKey cap(HatCapRed), pickaxe(WeaponPickaxeFlimsy);
    const InventoryRecord worn = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
    As<PickaxeInventoryData>(worn)->durability = 7;
    me->AddItemToInventory(cap, 1);
    controller->player->ChangeWearable(HatCapRed, false);
    Changes();
    Begin();
    Hear(Status(NetStrings::CompletedTrade, {{{cap, 1}}}, {{{pickaxe, 1}}})
             .Add("partnerInventoryDatas0", worn->GetAsBSON()));
    EXPECT_EQ(me->GetCount(cap), 0);
    EXPECT_FALSE(me->DoPlayerWearWearable(HatCapRed));
    EXPECT_EQ(me->GetItemDurability(pickaxe), 7) << "as the partner had it";
    EXPECT_FALSE(TradeUIUtility::IsOpen());
}

TEST_F(Trading, TheToolChosenDuringATradeIsInHandAfterwards) {
    me->AddItemToInventory(soil, 5);
    drawer->beltControl->SetBlockItem(soil);
    drawer->beltControl->SelectBeltTool(BeltToolSelection::Fist);
    Begin();
    Tap(drawer->beltControl->GetBeltSlot(int(BeltToolSelection::Block)));
    Run(0.5f);
    TradeUIUtility::CancelTrade(false, false);
    Run(1);
    EXPECT_EQ(drawer->beltControl->currentBeltSelectionNumber, int(BeltToolSelection::Block));
    EXPECT_EQ(BeltControl::GetBeltToolSelectionFromToolType(controller->selectedTool), BeltToolSelection::Block);
}
