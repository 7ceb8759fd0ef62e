// Friendship, as two clients and the server see it, and what players may do to others in a world.
#include "tests/server/TestClient.h"

namespace {
using Strings = std::vector<std::string>;

class Company : public testing::Test {
protected:
    Company() {
        for (TestClient* client : {&anna, &ben}) client->LogIn();
    }
    static Message About(const char* id, const TestClient& other) { return Message(id).Add("U", other.playerId); }
    static int Asked(TestClient& client, const TestClient& other) {
        return client.Ask(About("Af", other), "Af")["FRR"].int32Value();
    }
    static Strings Listed(TestClient& client, const char* key) {
        return client.Ask(Message("GFLi"), "GFLi")[key].stringListValue();
    }
    PlayerData& RecordOf(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }

    TestServer server;
    TestClient anna{server, "anna"}, ben{server, "ben"};
};
}  // namespace

TEST_F(Company, FriendsAgreeAndStayFriendsAfterARestart) {
    EXPECT_EQ(Asked(anna, ben), 6);
    EXPECT_EQ(Asked(anna, ben), 2);
    EXPECT_EQ(ben.Await("FrRq")["U"].stringValue(), anna.playerId);
    EXPECT_EQ(Listed(ben, "FRs"), Strings{anna.playerId});
    EXPECT_EQ(Listed(anna, "fIDs"), Strings{});

    EXPECT_EQ(ben.Ask(About("ConfirmFriendRequest", anna), "ConfirmFriendRequest")["FCR"].int32Value(), 4);
    EXPECT_EQ(ben.Ask(About("ConfirmFriendRequest", anna), "ConfirmFriendRequest")["FCR"].int32Value(), 1);
    EXPECT_EQ(anna.Await("FriendConfirmed")["U"].stringValue(), ben.playerId);
    EXPECT_EQ(Asked(ben, anna), 1);

    server.Restart();
    TestClient again{server, "anna"};
    again.LogIn();
    EXPECT_EQ(Listed(again, "fIDs"), Strings{ben.playerId});
    again.Ask(About("RemoveFriend", ben), "RemoveFriend");
    TestClient other{server, "ben"};
    other.LogIn();
    EXPECT_EQ(Listed(other, "fIDs"), Strings{});
}

TEST_F(Company, TwoWhoAskEachOtherBecomeFriendsAtOnce) {
    Asked(anna, ben);
    EXPECT_EQ(ben.Changes(About("Af", anna), {.counters = true, .told = true}),
              "anna: achievementCurrentValues[5] 0 > 1; ben: achievementCurrentValues[5] 0 > 1; friends/anna: "
              "friends - > ben, counted - > ben; friends/ben: requests anna > -, friends - > anna, counted - > anna; "
              "anna hears A FriendConfirmed; ben hears A Af");
    ben.Ask(About("RemoveFriend", anna), "RemoveFriend");
    Asked(anna, ben);
    EXPECT_EQ(ben.Changes(About("Af", anna), {.counters = true}),
              "friends/anna: friends - > ben; friends/ben: requests anna > -, friends - > anna")
        << "she has already been counted as a new friend";
}

TEST_F(Company, FriendsWhoAgreeDuringAnAbsenceAreCountedLater) {
    std::string cleosId;
    {
        TestClient cleo{server, "cleo", "MEADOW"};
        cleosId = cleo.playerId;
        Asked(cleo, ben);
    }
    while (server.server->FindSession(cleosId)) server.Step(10);
    ben.Ask(Message("ConfirmFriendRequest").Add("U", cleosId), "ConfirmFriendRequest");
    const auto counted = [&] {
        return server.server->OpenAccount("cleo")->record.achievementState.GetAchievementAmount(
            Achievement::WellConnected);
    };
    EXPECT_EQ(counted(), 0);
    for (int i = 0; i < 2; i++) {
        TestClient cleo{server, "cleo", "MEADOW"};
        cleo.Ask({Message("RtP")});
        EXPECT_EQ(counted(), 1);
    }
}

TEST_F(Company, RequestsCanBeRepeatedAfterARefusalOrAParting) {
    const auto does = [](TestClient& client, const char* id, const TestClient& other) {
        return client.Ask(About(id, other), id)["S"].boolValue();
    };
    EXPECT_FALSE(does(ben, "CFR", anna)) << "she hasn't asked";
    for (int round = 0; round < 2; round++) {
        EXPECT_EQ(Asked(anna, ben), 6);
        EXPECT_TRUE(does(ben, "CFR", anna));
        EXPECT_EQ(Listed(ben, "FRs"), Strings{});
        EXPECT_EQ(ben.Ask(About("ConfirmFriendRequest", anna), "ConfirmFriendRequest")["FCR"].int32Value(), 1);
    }
    for (int round = 0; round < 2; round++) {
        EXPECT_EQ(Asked(anna, ben), 6);
        EXPECT_EQ(Asked(ben, anna), 7);
        EXPECT_TRUE(does(ben, "RemoveFriend", anna));
        EXPECT_FALSE(does(anna, "RemoveFriend", ben)) << "they are no longer friends";
    }
    EXPECT_EQ(Listed(anna, "fIDs"), Strings{});
    EXPECT_EQ(Asked(anna, ben), 6);
    EXPECT_TRUE(does(ben, "CFR", anna));
    EXPECT_EQ(Asked(anna, ben), 2) << "he has declined too often";
}

TEST_F(Company, NobodyHasMoreThanAHundredFriendsOrFiveOpenRequests) {
    const auto fill = [&](const TestClient& client, const char* list, int count) {
        Strings ids;
        for (int i = 0; i < count; i++) ids.push_back("somebody" + std::to_string(i));
        server.server->Document("friends", client.playerId).content.Set(list, ids);
    };
    const auto confirmed = [&] {
        return ben.Ask(About("ConfirmFriendRequest", anna), "ConfirmFriendRequest")["FCR"].int32Value();
    };
    fill(ben, "requests", 5);
    EXPECT_EQ(Asked(anna, ben), 3);
    fill(ben, "requests", 4);
    EXPECT_EQ(Asked(anna, ben), 6);
    fill(ben, "friends", 100);
    EXPECT_EQ(confirmed(), 2);
    EXPECT_EQ(Asked(ben, anna), 4);
    fill(ben, "friends", 99);
    fill(anna, "friends", 100);
    EXPECT_EQ(confirmed(), 3);
    EXPECT_EQ(Asked(ben, anna), 5);
    fill(anna, "friends", 99);
    EXPECT_EQ(confirmed(), 4);
    EXPECT_EQ(Listed(anna, "fIDs").size(), 100);
}

TEST_F(Company, TheListShowsWhereFriendsAreUnlessTheyHideIt) {
    Asked(anna, ben);
    Asked(ben, anna);
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"#menu"});
    RecordOf(ben).gems = 12345;
    ben.Ask({Message("ULS").Add(NetStrings::LocationStatus, std::string("#menu"))});  // he has closed the menu's shop
    ben.Enter("MEADOW");
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"MEADOW"});
    const BSONObject list = anna.Ask(Message("GFLi"), "GFLi");
    const ByteArray look = list["FPDs0"].binaryValue();
    EXPECT_EQ(PlayerData(look, true).hotSpotsBlockTypes, RecordOf(ben).hotSpotsBlockTypes);
    EXPECT_EQ(PlayerData(look).inventory.Count(), 0);
    EXPECT_NE(PlayerData(look).gems, RecordOf(ben).gems);

    ben.Ask({Message("ULS").Add(NetStrings::LocationStatus, std::string("#shop"))});
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"#shop"});
    ben.Ask({Message("ULS").Add(NetStrings::LocationStatus, std::string("MEADOW")), Message("SSL").Add("SLS", false)});
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"#u"});
    ben.Ask({Message("SSO").Add("SOSS", false)});
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"#none"});

    const auto asStaff = [&] {
        const char* id = "QueryPlayerLocationByAdmin";
        return anna.Ask(Message(id).Add("TuID", ben.playerId), id)[NetStrings::QueryLocationResult].stringValue();
    };
    RecordOf(anna).playerAdminStatus = AdminStatus::Moderator;
    EXPECT_EQ(asStaff(), "MEADOW") << "nobody can hide from staff";
    ben.Ask({Message("ULS").Add(NetStrings::LocationStatus, std::string("#watchad"))});
    EXPECT_EQ(asStaff(), "#shop");
    RecordOf(anna).playerAdminStatus = AdminStatus::None;
    ben.Ask({Message("ULS").Add(NetStrings::LocationStatus, std::string("MEADOW")), Message("SSO").Add("SOSS", true),
             Message("SSL").Add("SLS", true)});
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"MEADOW"}) << "he is no longer hiding";
    PlayerData& his = RecordOf(ben);
    his.playerAdminStatus = AdminStatus::Admin;
    his.adminWantsToGoGhostMode = true;
    EXPECT_EQ(Listed(anna, "FLs"), Strings{"#none"}) << "ghosts can't be found";
}

TEST_F(Company, OnlyExistingPlayersCanBecomeFriends) {
    for (const std::string& id : {std::string("nobody"), std::string("../worlds/MEADOW"), anna.playerId})
        EXPECT_FALSE(anna.Ask(Message("Af").Add("U", id), "Af")["S"].boolValue()) << id;
    EXPECT_EQ(Asked(anna, ben), 6);
}

TEST_F(Company, OnlyStaffWithAHigherRankCanKickBanOrSummon) {
    for (TestClient* client : {&anna, &ben}) client->Enter("MEADOW");
    anna.Ask({});
    const auto isGone = [&] { return server.server->FindRoom("MEADOW")->players.size() == 1; };
    for (const char* id : {"KPl", "BPl", "WP"}) anna.Ask({About(id, ben)});
    ben.Ask({});
    EXPECT_FALSE(isGone());

    RecordOf(anna).playerAdminStatus = AdminStatus::Moderator;
    RecordOf(ben).playerAdminStatus = AdminStatus::Admin;
    anna.Ask({About("KPl", ben), About("WP", ben)});
    EXPECT_EQ(ben.Await("WP")["U"].stringValue(), anna.playerId);
    EXPECT_EQ(anna.Await("DoPSE")["U"].stringValue(), ben.playerId);
    EXPECT_FALSE(isGone());

    RecordOf(ben).playerAdminStatus = AdminStatus::None;
    anna.Ask({About("BPl", ben)});
    EXPECT_EQ(ben.Await("KPl")["BPl"].int32Value(), 1);
    EXPECT_EQ(anna.Await("PL")["Idx"].int32Value(), 1) << "others are told why he left";
    EXPECT_TRUE(isGone());
    EXPECT_EQ(ben.Ask(Message("TTjW").Add("W", std::string("MEADOW")), "TTjW")["JR"].int32Value(), 5);
    EXPECT_EQ(ben.Ask(Message("TTjW").Add("W", std::string("FOREST")), "TTjW")["JR"].int32Value(), 0);
}
