// Guest books, wishing wells and radios: what visitors leave there, and what comes back.
#include "client/session/LoadingScreenController.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/view/FreeSpaceController.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Machines.h"
#include "model/items/Signs.h"
#include "model/world/CollectableData.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
class Signs : public RoomStage {
protected:
    // The book as it is after the answer.
    void Answer(const char* id, const std::function<void(IGuestBook&)>& change) const {
        const WorldItem now = DataFactory::SpawnFromBSON(world->GetWorldItemData(p)->GetAsBSON());
        change(*As<IGuestBook>(now));
        Hear(Message(id)
                 .Add(NetStrings::Success, true)
                 .Add(p)
                 .Add(NetStrings::WorldItemBase, Message("WIU").Add(p).Add(*now).Document()));
    }
    bool Use() const {
        FreeSpaceController::ForceUpdate();
        Run(0.1f);
        return ControllerHelper::worldButtonsUI->Process(p);
    }
};
void Write(IGuestBook& book, const char* who, const char* what, bool isApproved) {
    book.playerIds.push_back(who);
    book.messages.push_back(what);
    book.timestamps.push_back(DateTime::UtcNow().ticks);
    book.approved.push_back(isApproved);
}
}  // namespace

TEST_F(Signs, AVisitorWritesOnceIntoAGuestBook) {
    Stand(GuestBook, "owner");
    OpenPlaced(Screen::ItemGuestBookUI);
    const auto write = [](const char* text) {
        TapOn("Top");
        ASSERT_EQ(Top(), Screen::ItemGuestBookWriteUI);
        Type("Form/Message0/Value", text);
        TapOn("PositiveButton");
    };
    write("");
    EXPECT_THAT(Sent(), Not(HasSubstr("'AddGB'")));
    write("Hello\nBen");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'AddGB'"), HasSubstr("'Hello-Ben'"))) << "books show one line";
    EXPECT_TRUE(IsWaiting());
    Hear(Message("AddGB").Add(NetStrings::Success, false), 0.6f);
    ASSERT_NE(Top(), Screen::ItemGuestBookUI) << "it reports the refusal";
    EXPECT_FALSE(IsWaiting());
    TapOn("PositiveButton");
    EXPECT_TRUE(IsSeen("Empty"));

    write("Hello");
    Answer("AddGB", [](IGuestBook& book) { Write(book, "me", "Hello", false); });
    EXPECT_FALSE(IsSeen("Top")) << "only one entry each";
    EXPECT_EQ(Says("Entries/Window/Content/Row 1/Bubble/Message"), "Hello");
    EXPECT_FALSE(IsSeen("Entries/Window/Content/Row 1/Approve"));
    Answer("RmGB",
           [](IGuestBook& book) { book.playerIds = book.messages = {}, book.timestamps = {}, book.approved = {}; });
    EXPECT_TRUE(IsSeen("Top"));
    Answer("AddGB", [](IGuestBook& book) {
        for (int i = 0; i < book.maxEntries; i++) Write(book, "ben", "Hello", true);
    });
    EXPECT_FALSE(IsSeen("Top")) << "there is no room for another one";
}

TEST_F(Signs, TheOwnerDecidesWhatStaysInAGuestBook) {
    auto& book = *As<IGuestBook>(Stand(GuestBook, "me"));
    Write(book, "ben", "Hi", true);
    Write(book, "cid", "Hey", false);
    OpenPlaced(Screen::ItemGuestBookUI);
    EXPECT_EQ(Reads(), "Guest Book | Close | Entries: 2 of 20 | 0 hours ago | ... | Hi | ... | Hey | Accept | Delete");
    const std::string first = "Entries/Window/Content/Row 1/", second = "Entries/Window/Content/Row 2/";
    Hear(Message("GBInfos")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::friendIDs, std::vector<std::string>{"ben", "cid"})
             .Add(NetStrings::FriendRequestNames, std::vector<std::string>{"BEN", "CID"})
             .Add(NetStrings::friendPlayerDatas + std::string("0"), *SimpleBSON::Dump(me->GetAsBSON())));
    EXPECT_EQ(Says(first + "Name") + Says(second + "Name"), "BENCID") << "a name needs no face";
    EXPECT_FALSE(IsSeen(first + "Approve"));
    TapOn(second + "Approve");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'AcceptGB'"), HasSubstr("Idx=1"), HasSubstr("TuID='cid'")));
    TapOn(second + "Reject");
    EXPECT_THAT(Sent(), Not(HasSubstr("'RejectGB'"))) << "it asks first";
    TapOn("NegativeButton");
    TapOn(second + "Reject");
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'RejectGB'"), HasSubstr("Idx=1")));
    for (const auto& [action, request] : {std::pair{"Button1", "'RmGB'"}, std::pair{"Button2", "'RpGB'"}}) {
        TapOn(first + "More");
        ASSERT_EQ(Top(), Screen::ActionPopupUI);
        TapOn(action);
        EXPECT_EQ(Sent(), "");
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr(request), HasSubstr("Idx=0"), HasSubstr("TuID='ben'")));
    }
    Answer("AcceptGB", [](IGuestBook& changed) { changed.approved[1] = 1; });
    EXPECT_FALSE(IsSeen(second + "Approve"));
}

TEST_F(Signs, AWishingWellTakesACoinAndGivesWhatTheServerSays) {
    Stand(FantasyWell, "owner");
    Changes();
    Use();
    EXPECT_EQ(Sent(), "") << "without a coin";
    EXPECT_THAT(Notes(), testing::SizeIs(1));
    me->bc = 3;
    Changes();
    const Message answer = Message("DBC").Add(InventoryKey(FantasyWell)).Add("U", "me").Add(p);
    const struct {
        bool isDone;
        int coins;
        const char* changes;
    } cases[] = {{true, 0, ""}, {false, 1, "coins 2 > 3"}, {true, 40, "coins 2 > 42"}};
    for (const auto& [isDone, coins, changes] : cases) {
        SCOPED_TRACE(changes);
        FreeSpaceController::ForceUpdate();
        Run(0.1f);
        EXPECT_TRUE(ControllerHelper::worldButtonsUI->FindBubble(p));
        EXPECT_TRUE(Use());
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'DBC'"), HasSubstr("BCAmt=1")));
        EXPECT_EQ(Changes(), fmt::format("coins {} > 2", me->bc + 1));
        EXPECT_FALSE(Use()) << "it is resting";
        EXPECT_FALSE(ControllerHelper::worldButtonsUI->FindBubble(p));
        EXPECT_EQ(Sent(), "");
        Hear(Message(answer).Add(NetStrings::Success, isDone).Add(NetStrings::RediDoreAmount, coins), 3);
        EXPECT_EQ(Changes(), changes);
        As<IChange>(world->GetWorldItemData(p))->activatedStartTimeInTicks = 0;
        if (me->bc == 2) me->bc = 3;
        Changes();
    }
    Hear(Message("DBC")
             .Add(InventoryKey(FantasyWell))
             .Add("U", "ben")
             .Add(p)
             .Add(NetStrings::Success, true)
             .Add(NetStrings::RediDoreAmount, 40),
         3);
    EXPECT_EQ(Changes(), "") << "that was somebody else's coin";
    Hear(Message(answer).Add(NetStrings::Success, false).Add(NetStrings::RediDoreAmount, 1), 0.1f);
    EXPECT_THAT(Notes(), testing::ElementsAre("Somebody is using it.")) << "somebody else was first";
}

TEST_F(Signs, ARadioSendsOneLineAndThenRests) {
    auto& radio = *As<IFrequencyItem>(Stand(AmateurRadio, "me"));
    me->xpLevel = me->experienceLevel = 30;
    PlacedItemUI::Open(Screen::ItemAmateurRadioUI, p);
    Run(0.6f);
    EXPECT_GE(radio.frequency, IFrequencyItem::minFrequency) << "it is tuned at the first opening";
    EXPECT_THAT(Sent(), HasSubstr("'WIU'"));
    TapOn("Form/FREQUENCY/Value");
    Choose(955);
    EXPECT_EQ(radio.frequency, 955);
    EXPECT_THAT(Reads("Form/FREQUENCY"), HasSubstr("95.5 MHz"));
    Sent();
    TapOn("PositiveButton");
    EXPECT_EQ(Sent(), "") << "the message is empty";
    Type("Form/Message1/Value", "Hello");
    me->xpLevel = me->experienceLevel = 29;
    TapOn("PositiveButton");
    EXPECT_EQ(Sent(), "") << "the level is too low";
    TapOn("PositiveButton");  // closes the refusal
    me->xpLevel = me->experienceLevel = 30;
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'Hello'"), HasSubstr("955")));
    EXPECT_EQ(Top(), Screen::GameplayUI);

    OpenPlaced(Screen::ItemAmateurRadioUI);
    EXPECT_EQ(radio.frequency, 955);
    EXPECT_FALSE(IsAwake("PositiveButton"));
    EXPECT_EQ(Piece("Form/Message1/Value")->GetComponent<InputField>()->Text(), "");
}

TEST_F(Signs, ASwordBelongsToThePlayerWhoPulledIt) {
    Stand(FantasySwordInStone, "owner");
    Arrive("ben");
    Changes();
    const CollectableData sword(WeaponSwordCalibur, 1, InventoryItemType::Weapon);
    for (const char* who : {"ben", "me"})
        for (const bool isPulled : {false, true}) {
            Hear(Message("PullSwordInStone")
                     .Add(NetStrings::Success, isPulled)
                     .Add("U", who)
                     .Add(p)
                     .Add("XP", 50)
                     .AddIf(isPulled, NetStrings::CollectableData, sword.GetAsBSON()));
            const bool isMine = isPulled && who == std::string_view("me");
            EXPECT_EQ(Changes(), isMine ? "XP 0 > 50, WeaponSwordCalibur 0 > 1" : "") << who;
        }
}

// Each text has its own tab; a new sign opens on its first one.
TEST_F(Signs, EachOfSeveralTextsIsKept) {
    const auto field = [] { return Piece("Form/Message1/Value")->GetComponent<InputField>()->Text(); };
    const struct {
        BlockType type;
        Screen screen;
        int count;
    } cases[] = {{SignSwitchableTextWooden, Screen::ItemSignSwitchableUI, 2},
                 {GreenParrot, Screen::ItemRandomSignUI, 5}};
    for (const auto& [type, screen, count] : cases) {
        SCOPED_TRACE(NameOf(type));
        Stand(type, "me");
        OpenPlaced(screen);
        EXPECT_EQ(Layouts::Find(Shown().node, "Form/ITEM_DIRECTION") != nullptr, type == GreenParrot);
        for (int i = 1; i <= count; i++) {
            TapOn(fmt::format("Form/Tabs0/Value/Tab{}", i));
            EXPECT_EQ(field(), "");
            Type("Form/Message1/Value", fmt::format("Text {}", i));
        }
        TapOn("PositiveButton");
        OpenPlaced(screen);
        EXPECT_EQ(field(), fmt::format("Text {}", count)) << "the last one used";
        for (int i = 1; i <= count; i++) {
            TapOn(fmt::format("Form/Tabs0/Value/Tab{}", i));
            EXPECT_EQ(field(), fmt::format("Text {}", i));
        }
        TapOn("PositiveButton");
        world->SetBlock(None, p);
        world->SetBlock(type, p, LayerType::Block, {"me", "ANN"});
        OpenPlaced(screen);
        Type("Form/Message1/Value", "First");
        TapOn("Form/Tabs0/Value/Tab2");
        EXPECT_EQ(field(), "");
        CloseAll();
    }
    auto& talker = *As<IRandomSign>(Stand(GreenParrot, "me"));
    talker.maxMessages = 2;
    talker.text = {"One", "Two", "Three"};
    OpenPlaced(Screen::ItemRandomSignUI);
    TapOn("PositiveButton");
    EXPECT_EQ(As<IRandomSign>(world->GetWorldItemData(p))->text.size(), 3u) << "it says all of them";
}

TEST_F(Signs, ATapBesideTheWindowClosesItIfTheTextIsKept) {
    for (const auto& [type, screen] : {std::pair(SignSwitchableTextWooden, Screen::ItemSignSwitchableUI),
                                       std::pair(DisplayBlock, Screen::ItemDisplayBlockUI)}) {
        SCOPED_TRACE(NameOf(type));
        const auto field = [] { return Shown().node->GetComponentsInChildren<InputField>().at(0); };
        Stand(type, "me");
        OpenPlaced(screen);
        field()->TakeKeyboard();
        Run(0.1f);
        Input::PutStroke({Key::None, "Hello"});
        Run(0.1f);
        for (int i = 0; i < 2; i++) {  // the first one ends the typing
            Input::PutTouch(0, Input::Phase::Began, {20, 360});
            Input::PutTouch(0, Input::Phase::Ended, {20, 360});
            Run(0.6f);
        }
        EXPECT_EQ(Top(), Screen::GameplayUI);
        OpenPlaced(screen);
        EXPECT_EQ(field()->Text(), "Hello");
        CloseAll();
    }
}

TEST_F(Signs, ABookMovesWhileAnEntryWaitsForApproval) {
    for (const BlockType type : {GuestBook, GuestBookAnniversary})
        for (const char* owner : {"me", "ben"})
            for (const bool isApproved : {false, true}) {
                SCOPED_TRACE(fmt::format("{} {} {}", NameOf(type), owner, isApproved));
                auto& book = *As<IGuestBook>(Stand(type, owner));
                Write(book, "cid", "Hi", isApproved);
                Hear(Message("WIU").Add(p).Add(*world->GetWorldItemData(p)));
                EXPECT_EQ(world->GetWorldItemData(p)->isAnimationOn, owner == std::string_view("me") && !isApproved);
            }
}
