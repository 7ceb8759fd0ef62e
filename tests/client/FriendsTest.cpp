// Lists of players and friends, and the actions that they offer, as the server and the player change them.
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "features/friends/FriendList.h"
#include "features/friends/Friends.h"
#include "model/config/Limits.h"
#include "model/items/Locks.h"
#include "model/player/PowersOver.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"
#include "tests/client/Played.h"

namespace {
using Strings = std::vector<std::string>;

struct Other {
    std::string id, place;
    bool showsStatus = true, showsPlace = true;
};
ByteArray LookOf(const Other& other) {
    PlayerData record;
    record.showOnlineStatus = other.showsStatus;
    record.showLocation = other.showsPlace;
    return SimpleBSON::Dump(record.GetAsBSON()).value();
}

class Friends : public Played {
protected:
    Friends() {
        for (const char* id : {"another", "me"}) {  // nobody has friends yet
            me->playerId = id;
            FriendList::Friends();
        }
    }
    static void HearList(const std::vector<Other>& friends, const Strings& asking = {}) {
        BSONObject list = Message("GFLi").Document();
        Strings ids, places;
        for (const Other& each : friends) {
            list.Set("FPDs" + std::to_string(ids.size()), LookOf(each));
            ids.push_back(each.id);
            places.push_back(each.place);
        }
        for (std::size_t i = 0; i < asking.size(); i++) list.Set("FRPDs" + std::to_string(i), LookOf({}));
        for (const char* key : {"fIDs", "Fr"}) list.Set(key, ids);
        for (const char* key : {"FRs", "FRNs"}) list.Set(key, asking);
        list.Set("FLs", places);
        ::Hear(list);
    }
    static Strings Names() {
        Strings names;
        for (const FriendData& each : FriendList::Friends()) names.push_back(each.name);
        return names;
    }
};
}  // namespace

TEST_F(Friends, RequestsComeFirstThenFriendsWhoAreOnline) {
    HearList({{"cid", "#none"}, {"Ben", "MEADOW"}, {"ann", "#menu"}, {"dan", "MEADOW", false}}, {"zoe"});
    EXPECT_EQ(Names(), (Strings{"zoe", "ann", "Ben", "cid", "dan"}));
    EXPECT_FALSE(FriendsUI::IsFriend("zoe"));
    EXPECT_EQ(FriendList::GetCurrentListForPrivateMessages().size(), 2u);

    // An answer with inconsistent lists is ignored.
    BSONObject broken = Message("GFLi").Document();
    for (const char* key : {"fIDs", "FRs", "FLs"}) broken.Set(key, Strings());
    broken.Set("Fr", Strings{"eve"});
    const int errors = LoggedErrorCount();
    ::Hear(broken, Faults::Pass);
    EXPECT_EQ(LoggedErrorCount(), errors + 1);
    EXPECT_EQ(Names().size(), 5u);
}

TEST_F(Friends, FriendsCanBeFollowedIfTheyShowTheirWorld) {
    const struct {
        Other other;
        bool canFollow;
        const char* place;
    } cases[] = {{{"a", "MEADOW"}, true, "MEADOW"},
                 {{"a", "TEST"}, false, "TEST"},
                 {{"a", "#shop"}, false, "(in the menus)"},
                 {{"a", "#none"}, false, "(offline)"},
                 {{"a", "#u"}, false, "(Unknown)"},
                 {{"a", "MEADOW", true, false}, false, "(Unknown)"},
                 {{"a", "MEADOW", false}, false, "(offline)"},
                 {{"a", "NETHERWORLD"}, false, "NETHERWORLD"}};
    for (const auto& [other, canFollow, place] : cases) {
        HearList({other});
        const FriendData* found = FriendList::Find("a");
        EXPECT_EQ(bool(found->WayToThem()), canFollow) << other.place;
        EXPECT_EQ(found->Location(), place) << other.place;
    }
}

TEST_F(Friends, AnOlderAnswerDoesNotUndoAChange) {
    HearList({}, {"ann"});
    OutgoingMessages::lastFriendListAutoUpdateTime = {};
    FriendsUI::RequestFriendList();
    FriendList::Accept("ann");
    EXPECT_THAT(Sent(), testing::HasSubstr("ConfirmFriendRequest"));
    HearList({}, {"ann"});  // requested before the change
    EXPECT_TRUE(FriendsUI::IsFriend("ann"));
    for (const char* place : {"MEADOW", "HARBOUR"}) {  // the same happens after each change
        HearList({{"ann", place}}, {"zoe"});
        EXPECT_EQ(FriendList::Find("ann")->worldName, place);
        FriendList::Decline("zoe");
    }
    // If the connection is lost, so is the pending answer: it must not block the next one.
    HearList({{"ann", "MEADOW"}}, {"zoe"});
    FriendList::AskAnew();
    ControllerHelper::networkClient->CloseConnection();
    FriendList::Decline("zoe");
    HearList({{"ann", "CASTLE"}});
    EXPECT_EQ(FriendList::Find("ann")->worldName, "CASTLE");

    // The list outlives the world, but not this player's session.
    Leave();
    EXPECT_TRUE(FriendsUI::IsFriend("ann"));
    me->playerId = "another";
    EXPECT_FALSE(FriendsUI::IsFriend("ann"));
}

TEST_F(Friends, RanksAndRightsDecideWhoCanKickOthers) {
    using enum AdminStatus;
    ILockWorld lock;
    lock.playerWhoOwnsLockId = "owner";
    lock.playersWhoHaveAccessToLock = {"full;FULL", "another;ANOTHER"};
    const struct {
        const char *me, *other;
        AdminStatus mine, others;
        bool summons, removes;
    } cases[] = {{"x", "y", None, None, false, false},          {"owner", "y", None, None, true, true},
                 {"owner", "full", None, None, true, true},     {"full", "y", None, None, true, true},
                 {"full", "owner", None, None, true, false},    {"full", "another", None, None, true, false},
                 {"owner", "y", None, Moderator, true, false},  {"owner", "y", Moderator, Moderator, true, true},
                 {"owner", "y", Moderator, Admin, true, false}, {"x", "owner", Admin, Admin, true, true}};
    for (const auto& each : cases) {
        PlayerData mine, others;
        mine.playerId = each.me, mine.playerAdminStatus = each.mine;
        others.playerId = each.other, others.playerAdminStatus = each.others;
        const PowersOver powers(mine, &others, &lock, 0);
        EXPECT_EQ(powers.canSummon, each.summons) << each.me << " " << each.other;
        EXPECT_EQ(powers.canRemove, each.removes) << each.me << " " << each.other;
    }
    PlayerData owner;
    owner.playerId = "owner";
    EXPECT_FALSE(PowersOver(owner, nullptr, &lock, 0).canRemove);
}

TEST_F(Friends, AreAcceptedDeclinedAndRemoved) {
    HearList({{"ben", "MEADOW"}, {"cid", "#none"}}, {"ann", "zoe"});
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 2");
    const auto row = [](int i, const char* piece) { return fmt::format("Body/FriendsTab/List/Row {}/{}", i, piece); };
    EXPECT_THAT(SaysAll(), testing::HasSubstr("Friends (2/100)")) << "requests aren't counted";
    EXPECT_EQ(Press(row(1, "AcceptButton")), "sends ConfirmFriendRequest U=ann");
    EXPECT_EQ(Press(row(1, "DeclineButton")), "sends CFR U=zoe");
    EXPECT_EQ(Names(), (Strings{"ann", "ben", "cid"}));
    EXPECT_EQ(Press(row(2, "Tap")), "opens ActionPopupUI");
    EXPECT_EQ(Press("Remove friend"), "opens BluePopupUI: Are you sure?");
    EXPECT_EQ(No(), "back to PlayerListsUI");
    EXPECT_TRUE(FriendsUI::IsFriend("ben"));
    Press(row(2, "Tap"));
    Press("Remove friend");
    EXPECT_EQ(Yes(), "sends RemoveFriend U=ben, back to PlayerListsUI");
    EXPECT_FALSE(FriendsUI::IsFriend("ben"));
    // The server has the latest state.
    OutgoingMessages::lastFriendListAutoUpdateTime = BrindleTime::Get();
    ::Hear(Message("ConfirmFriendRequest").Add(NetStrings::FriendConfirmResult, 1));
    EXPECT_THAT(::Sent(), testing::HasSubstr("GFLi"));
}

TEST_F(Friends, TheirListChangesWhatThePlayerShows) {
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 2");
    EXPECT_EQ(Press("Body/FriendsTab/OwnStatus"), "sends SSO, showOnlineStatus true > false");
    EXPECT_EQ(Press("Body/FriendsTab/OwnLocation"), "sends SSL, showLocation true > false");
    EXPECT_EQ(Says("Body/FriendsTab/OwnLocationText"), "Your world is: hidden");
    EXPECT_EQ(Press("Body/FriendsTab/OwnStatus"), "sends SSO SOSS=true, showOnlineStatus false > true");
}

TEST_F(Friends, AreNewsUntilTheListIsOpened) {
    const Node* light = hud->FindGameObject("-- Left Buttons --/PlayerListsButtonX/Notification");
    EXPECT_FALSE(light->IsActive());
    constexpr int bothHaveAsked = 7;
    Hear(Message("Af").Add(NetStrings::FriendRequestResult, bothHaveAsked));
    EXPECT_TRUE(light->IsActive());
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 1");
    EXPECT_TRUE(IsSeen("Tabs/Tab 2/Notification"));
    Press("Tabs/Tab 2");
    Press("Tabs/Tab 1");
    EXPECT_FALSE(IsSeen("Tabs/Tab 2/Notification"));
    Back();
    EXPECT_FALSE(light->IsActive());

    // Requests are news until they are answered.
    HearList({}, {"ann", "zoe"});
    EXPECT_TRUE(light->IsActive());
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 2");
    Back();
    EXPECT_TRUE(light->IsActive());
    FriendList::Accept("ann");
    EXPECT_TRUE(light->IsActive());
    FriendList::Decline("zoe");
    EXPECT_FALSE(light->IsActive());
    for (const char* news : {"FrRq", "FriendConfirmed"}) {
        OutgoingMessages::lastFriendListAutoUpdateTime = BrindleTime::Get();
        OutgoingMessages::ClearMessages();
        ::Hear(Message(news));
        EXPECT_THAT(::Sent(), testing::HasSubstr("GFLi")) << "to learn who it is";
    }
}

TEST_F(Friends, TheListCanBeFilledCompletely) {
    std::vector<Other> friends;
    for (int i = 1; i < int(ConfigData::maxFriends); i++) friends.push_back({"friend" + std::to_string(i), "#none"});
    for (const bool isFull : {false, true}) {
        if (isFull) friends.push_back({"last", "#none"});
        HearList(friends);
        Happened();
        FriendsUI::AddFriend("ann");
        EXPECT_EQ(Happened(), isFull ? "notes: Your list of friends is full" : "sends Af U=ann");
    }
}

TEST_F(Friends, CanGetMessagesWhileTheyAreOnline) {
    HearList({{"ben", "MEADOW"}, {"cid", "#none"}});
    Show(Screen::PrivateMessageFriendListUI);
    EXPECT_EQ(SaysAll("List"), "ben | MEADOW");
    HearList({{"ben", "MEADOW"}, {"cid", "MEADOW"}});
    Run(8);
    EXPECT_EQ(SaysAll("List"), "ben | MEADOW | cid | MEADOW");
    EXPECT_EQ(Press("List/Row 2/Tap"), "closes") << "and the chat opens for the message";
}

TEST_F(Friends, AFailedRequestIsExplained) {
    const struct {
        int result;
        const char* says;
    } cases[] = {{1, "notes: You are friends already"},
                 {2, "notes: You have asked already"},
                 {3, "notes: Too many others have asked"},
                 {4, "notes: Your list of friends is full"},
                 {5, "notes: That list of friends is full"}};
    for (const auto& [result, says] : cases)
        EXPECT_EQ(Hear(Message("Af").Add(NetStrings::FriendRequestResult, result)), says);
}

TEST_F(Friends, CanBeFoundMessagedAndFollowed) {
    HearList({{"ben", "MEADOW"}, {"cid", "#none"}});
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 2");
    EXPECT_EQ(SaysAll("Body/FriendsTab/List"), "ben | MEADOW");
    Press("Body/FriendsTab/OfflineFriends");
    EXPECT_EQ(SaysAll("Body/FriendsTab/List"), "ben | MEADOW | cid | (offline)");
    Press("Body/FriendsTab/List/Row 2/Tap");
    for (const char* deed : {"Go to this world", "Send a message"}) EXPECT_FALSE(IsAwake(deed)) << "he is offline";
    Back();
    Press("Body/FriendsTab/List/Row 1/Tap");
    EXPECT_TRUE(IsAwake("Send a message"));
    EXPECT_EQ(Press("Go to this world"), "sends TTjW W=MEADOW, back to PlayerListsUI, waits");
    EXPECT_EQ(Hear(Message("TTjW").Add("JR", WorldJoinResult::UserIsBanned)),
              "notes: You can't go there., waits no more");
}
