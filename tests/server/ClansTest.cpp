// Founding a clan, its members and their ranks, and how it grows.
#include "base/Files.h"
#include "localserver/Gains.h"
#include "localserver/answers/Clans.h"
#include "model/config/rules/Clans.h"
#include "model/items/Locks.h"
#include "model/items/Pets.h"
#include "model/items/SmallRecords.h"
#include "model/player/PlayerFaceData.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/RunningEvent.h"

using enum BlockType;

namespace {
// Anna is in her own world, rich and experienced. Ben is there, too.
class Clans : public testing::Test {
protected:
    Clans() {
        anna.Ask();
        start = World().playerStartPosition;
        PlayerData& founder = RecordOf(anna);
        founder.gems = 900'000;
        founder.xpLevel = 25;
        Place(anna, LockWorld, {1, 1});
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    // Changes the clan's document.
    void Set(const std::function<void(Clan&)>& change) {
        Clan clan = Clan::Of(*server.server, RecordOf(anna));
        change(clan);
        clan.Keep(*server.server);
    }
    PlayerData& RecordOf(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    bool Place(TestClient& client, BlockType type, Vector2i fromStart) {
        server.server->OpenAccount(client.identity)->Add(InventoryKey(type), 1);
        const Vector2i p = start + fromStart;
        client.Ask({Message("SB").Add(p).Add("BlockType", type)});
        return World().GetBlockType(p) == type;
    }
    BSONObject Found(const std::string& name = "Stone Owls", const std::string& tag = "OWL") {
        return anna.Ask(Message("CreateClan").Add("CN", name).Add("CG", tag).Add("CF", 1).Add("Ci", "We <b>dig"),
                        "CreateClan");
    }
    void TakeBenIn() {
        anna.Ask({Message("CMInv").Add("TuID", ben.playerId)});
        ben.Ask({Message("ClanJoin").Add("CD", RecordOf(anna).clanId)});
    }
    // Returns whether the server did it.
    static bool Change(TestClient& who, const char* id, const TestClient& other, int rank = 0) {
        return who.Ask(Message(id).Add("TuID", other.playerId).Add("CmR", rank), id)["S"].boolValue();
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Vector2i start;
};
}  // namespace

TEST_F(Clans, AClanCostsItsPriceAndTakesOverTheWorld) {
    PlayerData& founder = RecordOf(anna);
    const auto isRefused = [&](const BSONObject& answer) {
        return !answer["S"].boolValue() && !answer.ContainsKey("CD") && founder.gems >= 199'999 && !founder.IsInClan();
    };
    founder.gems = 199'999;
    EXPECT_TRUE(isRefused(Found()));
    founder.gems = 900'000;
    founder.xpLevel = 24;
    EXPECT_TRUE(isRefused(Found()));
    founder.xpLevel = 25;
    EXPECT_TRUE(isRefused(Found("Stone Owls", "ADMIN")));

    World().lockWorldDataHelper->playersWhoHaveAccessToLock = {"friend;FRIEND"};
    const BSONObject answer = Found();
    EXPECT_TRUE(answer["S"].boolValue());
    EXPECT_EQ(World().lockWorldDataHelper->playersWhoHaveAccessToLock.size(), 1u);
    EXPECT_EQ(founder.gems, 700'000);
    EXPECT_EQ(founder.clanMemberRank, ClanMemberRank::Leader);
    EXPECT_EQ(World().clanID, answer["CD"].int32Value());
    EXPECT_EQ(World().lockWorldDataHelper->blockType, LockClan);
    EXPECT_EQ(ben.Await("CPIU")["CG"].stringValue(), "OWL");
    for (const char* alike : {"STONE owls", "Stone 0wls "})
        EXPECT_FALSE(ben.Ask(Message("CnA").Add("CN", alike), "CnA")["S"].boolValue()) << alike;
    EXPECT_FALSE(Found("Others", "OTH")["S"].boolValue()) << "a second one";
}

// Ben founds a clan, too. Neither clan can change the other.
TEST_F(Clans, TwoClansAreIndependent) {
    Found();
    PlayerData& founder = RecordOf(ben);
    founder.gems = 900'000, founder.xpLevel = 25;
    ben.Enter("HILL");
    ::World& hill = server.server->FindRoom("HILL")->world;
    const Vector2i lock = hill.playerStartPosition + Vector2i(0, 3);
    const auto found = [&](const char* name, const char* tag) {
        return ben
            .Ask(Message("CreateClan").Add("CN", name).Add("CG", tag).Add("CF", 2).Add("Ci", ""), "CreateClan")["S"]
            .boolValue();
    };
    hill.SetBlock(LockWorldBattle, lock, LayerType::Block, {ben.playerId, "BEN"});
    EXPECT_FALSE(found("Sand Owls", "SAND")) << "this lock can't become a clan lock";
    hill.SetBlock(None, lock);
    hill.SetBlock(LockWorld, lock, LayerType::Block, {ben.playerId, "BEN"});
    EXPECT_FALSE(found("STONE owls", "SAND"));
    EXPECT_FALSE(found("Sand Owls", "Owl"));
    for (const char* tag : {"MOD!", "-D£V-", "MOD1"})
        EXPECT_FALSE(found("Sand Owls", tag)) << "the tag follows his name";
    EXPECT_FALSE(found("The Moderators", "SAND"));
    EXPECT_TRUE(found("Sand Owls", "SAND"));
    EXPECT_EQ(founder.gems, 700'000);

    ben.Enter("MEADOW");
    for (const char* id : {"CMInv", "CmIR", "CMKick", "CPmt", "CDmt"}) EXPECT_FALSE(Change(anna, id, ben, 6)) << id;
    Set([&](Clan& clan) { clan.invited = {ben.playerId}, clan.invitedAt = {0}; });
    EXPECT_EQ(ben.Changes(Message("ClanJoin").Add("CD", 1)), "") << "he is already in a clan";
    ben.Enter("HILL");
    EXPECT_TRUE(ben.Ask(Message("TerminateClan"), "TerminateClan")["S"].boolValue());
    EXPECT_TRUE(found("Sand Owls", "SAND"));
    EXPECT_EQ(founder.clanId, 3) << "a different clan with its own chat";
}

// After a failure of the disk the list may lack the newest clan.
TEST_F(Clans, ClansMissingFromTheListSurvive) {
    Found();
    server.server->Document("clans", "all").content = {};
    EXPECT_NE(Clan::Found(*server.server).id, RecordOf(anna).clanId);
    TakeBenIn();
    EXPECT_EQ(RecordOf(ben).clanName, "Stone Owls");
}

TEST_F(Clans, ADamagedClanDoesNotKeepOthersFromFoundingOne) {
    Found();
    server.server->Save();
    for (const char* copy : {"1.bson", "1.bson.before"}) WriteFile(server.folder / "clans" / copy, "nothing");
    server.Restart();
    TestClient cid{server, "cid", "HILL"};
    EXPECT_TRUE(cid.Ask(Message("CnA").Add("CN", "Sand Owls"), "CnA")["S"].boolValue());
}

TEST_F(Clans, FullClansTakeNoMoreMembers) {
    Found();
    TestClient cid{server, "cid", "MEADOW"};
    const auto invite = [](TestClient& who, const TestClient& whom) {
        return who.Ask(Message("CMInv").Add("TuID", whom.playerId), "CMInv")["S"].boolValue();
    };
    const auto joins = [](TestClient& who) {
        who.Ask({Message("ClanJoin").Add("CD", 1)});
        return who.Ask(Message("ClanJoin").Add("CD", 1), "ClanJoin")["QueryResult"].int32Value() == 2;  // is a member
    };
    EXPECT_TRUE(invite(anna, ben) && joins(ben));
    EXPECT_FALSE(invite(ben, cid)) << "a rookie";
    EXPECT_TRUE(invite(anna, cid));
    Set([](Clan& clan) {
        while (std::ssize(clan.members) < ConfigData::GetMaxClanMembers(clan.level)) clan.members.push_back("?");
    });
    EXPECT_FALSE(joins(cid)) << "it is full";
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(90), 0, 0);
    EXPECT_FALSE(invite(anna, cid));
    Set([](Clan& clan) { clan.members.pop_back(); });
    EXPECT_TRUE(joins(cid)) << "the last place";
    EXPECT_TRUE(Change(anna, "CMKick", cid));
    EXPECT_FALSE(joins(cid)) << "an invitation counts once";
}

TEST_F(Clans, RanksDecideWhoMayBuildAndPromote) {
    Found();
    const auto joins = [&] {
        return ben.Ask(Message("ClanJoin").Add("CD", 1), "ClanJoin")["QueryResult"].int32Value();
    };
    EXPECT_EQ(joins(), 1) << "uninvited";
    anna.Ask({Message("CMInv").Add("TuID", ben.playerId)});
    ben.Ask({Message("CDec").Add("CD", 1)});
    EXPECT_EQ(joins(), 1) << "he had declined";
    TakeBenIn();
    ASSERT_EQ(RecordOf(ben).clanMemberRank, ClanMemberRank::Rookie);
    EXPECT_FALSE(Place(ben, GreyBrick, {2, 2}));

    EXPECT_FALSE(Change(ben, "CMKick", anna));
    EXPECT_FALSE(Change(anna, "CPmt", ben, 3)) << "he doesn't have that rank";
    for (int rank = 1; rank < 4; rank++) EXPECT_TRUE(Change(anna, "CPmt", ben, rank));
    EXPECT_FALSE(Change(anna, "CPmt", ben, 4)) << "too inexperienced";
    RecordOf(ben).xpLevel = 25;
    EXPECT_TRUE(Change(anna, "CPmt", ben, 4));
    EXPECT_TRUE(Place(ben, GreyBrick, {2, 2}));
    EXPECT_FALSE(Change(ben, "CDmt", anna, 6));

    server.Restart();
    TestClient again{server, "ben"};
    again.LogIn();
    EXPECT_EQ(RecordOf(again).clanMemberRank, ClanMemberRank::CoLeader);
    TestClient leader{server, "anna"};
    leader.LogIn();
    again.Enter("MEADOW");
    EXPECT_TRUE(Change(leader, "CMKick", again));
    EXPECT_FALSE(Place(again, GreyBrick, {3, 2}));
    EXPECT_EQ(again.Await("OMsg")["msg"].stringValue(),
              "1;Stone Owls;" + server.server->FindAccount(leader.playerId)->name);
    EXPECT_EQ(again.Await("CPIU")["CD"].int32Value(), 0);
}

TEST_F(Clans, TheNewLeaderGetsTheLock) {
    Found();
    TakeBenIn();
    RecordOf(ben).xpLevel = 25;
    for (int rank = 1; rank < 5; rank++) Change(anna, "CPmt", ben, rank);
    EXPECT_FALSE(anna.Ask(Message("ClanLeave"), "ClanLeave")["S"].boolValue());
    const Message handOver = Message("CPmt").Add("TuID", ben.playerId).Add("CmR", 5);
    ben.Enter("HILL");
    EXPECT_EQ(anna.Changes(handOver), "") << "the new leader isn't there";
    anna.Enter("HILL");
    EXPECT_EQ(anna.Changes(handOver), "") << "this isn't the clan's world";
    for (TestClient* client : {&anna, &ben}) client->Enter("MEADOW");
    EXPECT_EQ(
        anna.Changes(handOver, {.told = true}),
        "anna: rank 6 > 5; ben: rank 5 > 6; MEADOW: (1,1).playerWhoOwnsLockId anna > ben, "
        "(1,1).playerWhoOwnsLockName Player97FF > Player8694; clanchats/1: m0 differs, c 6 > 7; anna hears WIU CPIU "
        "CcSM CPmt CPIU; ben hears WIU CPIU CcSM CPIU");
    EXPECT_FALSE(ben.Ask(Message("TerminateClan"), "TerminateClan")["S"].boolValue()) << "there is another member";
    const Vector2i basket = start + Vector2i(3, 1);
    World().SetBlock(PetDog, basket);
    auto* dog = As<IPet>(World().GetWorldItemData(basket));
    ASSERT_TRUE(dog);
    dog->ownerPlayerID = anna.playerId;
    EXPECT_TRUE(anna.Ask(Message("ClanLeave"), "ClanLeave")["S"].boolValue());
    EXPECT_EQ(dog->ownerPlayerID, ben.playerId) << "otherwise nobody could pick it up";
    World().SetBlock(None, start + Vector2i(2, 1));
    World().SetBlock(ClanTotem, start + Vector2i(2, 1));
    EXPECT_FALSE(ben.Ask(Message("TerminateClan"), "TerminateClan")["S"].boolValue()) << "its totem is still there";
    World().SetBlock(None, start + Vector2i(2, 1));
    EXPECT_TRUE(ben.Ask(Message("TerminateClan"), "TerminateClan")["S"].boolValue());
    EXPECT_EQ(World().clanID, 0);
    EXPECT_EQ(World().lockWorldDataHelper->blockType, LockWorld);
    EXPECT_TRUE(anna.Ask(Message("CnA").Add("CN", "Stone Owls"), "CnA")["S"].boolValue());
}

TEST_F(Clans, GemsAndExperienceRaiseTheTotemsLevel) {
    Found();
    World().SetBlock(None, start + Vector2i(2, 1));  // something may have grown there
    ASSERT_TRUE(Place(anna, ClanTotem, {2, 1}));
    const BSONObject given = anna.Ask(Message("ClanGemDonate").Add("GAmt", 700'000), "ClanGemDonate");
    EXPECT_EQ(given["GAmt"].int32Value(), 200'000) << "only as much as is missing";
    EXPECT_EQ(RecordOf(anna).gems, 500'000);
    TakeBenIn();
    const Message rise("ClanLevelUp");
    const auto learn = [&](int missing) {
        Set([&](Clan& clan) { clan.xp = ConfigData::GetClanXPRequirementForLevel(clan.level + 1) - missing; });
    };
    learn(1);
    EXPECT_EQ(anna.Changes(rise), "");
    learn(0);
    EXPECT_EQ(ben.Changes(rise), "") << "a rookie";
    EXPECT_EQ(
        anna.Changes(rise, {.told = true}),
        "anna: clan's level 1 > 2; ben: clan's level 1 > 2; MEADOW: (2,1).level 1 > 2; clanchats/1: m0 differs, c "
        "3 > 4; clans/1: level 1 > 2, xp 500000 > 0, gems 200000 > 0; anna hears ClanLevelUp WIU CcSM; ben hears "
        "ClanLevelUp WIU CcSM");
    World().SetBlock(None, start + Vector2i(2, 1));
    ASSERT_TRUE(Place(anna, ClanTotem, {2, 1}));
    EXPECT_EQ(As<ClanTotemData>(World().GetWorldItemData(start + Vector2i(2, 1)))->level, 2)
        << "new totems have it, too";
    Set([](Clan& clan) {
        while (ConfigData::GetMaxClanMembers(clan.level + 1) > 0) clan.level++;
        clan.xp = clan.gems = 2'000'000'000;
    });
    EXPECT_EQ(anna.Changes(rise), "") << "there is no higher level";
}

TEST_F(Clans, DonationsDoNotFloodTheClanChat) {
    Found();
    TakeBenIn();
    server.server->OpenAccount("ben")->requests.longestDelay = 8;
    ben.Send(std::vector(100, Message(Message("ClanGemDonate").Add("GAmt", 1))));
    std::ptrdiff_t heard = 0;
    for (int i = 0; i < 20; i++)
        heard +=
            std::ranges::count(anna.Ask(), "CcSM", [](const BSONObject& news) { return news["ID"].stringValue(); });
    EXPECT_THAT(heard, testing::AllOf(testing::Gt(5), testing::Lt(20)));
}

TEST_F(Clans, TheMemberListIncludesTheirFaces) {
    Found();
    TakeBenIn();
    const BSONObject list = ben.Ask(Message("CMDM"), "CMDM");
    EXPECT_EQ(list["Cr"].int32ListValue(), (std::vector<std::int32_t>{6, 1, 1, 1, 1, 1}));
    const auto sizes = list["Cm"].int32ListValue();
    const ByteArray faces = list["Cf"].binaryValue();
    ASSERT_EQ(faces.size(), std::size_t(sizes[0] + sizes[1]));
    const PlayerFaceData face(std::span<const std::uint8_t>(faces).subspan(std::size_t(sizes[0])));
    EXPECT_EQ(face.hotSpotsBlockTypes, RecordOf(ben).hotSpotsBlockTypes);
    EXPECT_EQ(face.skinColorIndex, RecordOf(ben).skinColorIndex);
    RecordOf(ben).showOnlineStatus = false;
    EXPECT_EQ(anna.Ask(Message("CML"), "CML")["Cr"].int32ListValue(), (std::vector<std::int32_t>{6, 1, 1, 1, 1, 0}));
}

TEST_F(Clans, MembersGetGemsOnceADay) {
    EXPECT_TRUE(ben.Ask(Message("CGemB"), "CGemB").ContainsKey("ER")) << "in no clan";
    Found();
    TakeBenIn();
    const std::int64_t before = RecordOf(ben).gems;
    EXPECT_FALSE(ben.Ask(Message("CGemB"), "CGemB").ContainsKey("ER"));
    EXPECT_EQ(RecordOf(ben).gems, before + 50);
    EXPECT_TRUE(ben.Ask(Message("CGemB"), "CGemB").ContainsKey("ER"));
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1.1), 0, 0);
    const RunningEvent boost(server, "ClanGemBoost");
    EXPECT_EQ(ben.Ask(Message("CGemB"), "CGemB")["GAmt"].int32Value(), 100) << "the event doubles the gems";
}

TEST_F(Clans, MembersActionsAlsoCountForTheClan) {
    Found();
    TakeBenIn();
    const Message info = Message("CIEdit").Add("Ci", "We dig deeper");
    EXPECT_EQ(ben.Changes(info), "") << "a rookie";
    EXPECT_EQ(anna.Changes(info), "clanchats/1: m0 differs, c 2 > 3; clans/1: info We dig > We dig deeper");
    EXPECT_EQ(anna.Changes(Message("CIEdit").Add("Ci", std::string(2000, 'x'))), "");
    EXPECT_EQ(ben.Ask(Message("CMDR"), "CMDR")["Ci"].stringValue(), "We dig deeper");
    EXPECT_EQ(ben.Changes(Message("CcM").Add("msg", "Hello")), "clanchats/1: m0 differs, c 3 > 4");
    EXPECT_EQ(anna.Await("CcM")["CmB"]["message"].stringValue(), "Hello");

    // Experience counts for the member and the clan, until the clan has enough for its next level.
    const auto dig = [&] {
        return server.Changes([&] { GiveExperience(*server.server->FindSession(ben.playerId), 40); });
    };
    EXPECT_EQ(dig(), "ben: XP 0 > 40, member XP 0 > 40, member XP in all 0 > 40; clans/1: xp 0 > 40");
    Set([](Clan& clan) { clan.xp = 500'000; });
    EXPECT_EQ(dig(), "ben: XP 40 > 80, member XP 40 > 80") << "the member's own experience goes on";
    const BSONObject shares = anna.Ask(Message("CmIR").Add("TuID", ben.playerId), "CmIR");
    EXPECT_EQ(shares["XPT"].int32Value(), 40);
    EXPECT_FALSE(ben.Ask(Message("CmIR").Add("TuID", anna.playerId), "CmIR")["S"].boolValue());
}

TEST_F(Clans, AMembersNextLevelCostsGemsAndExperience) {
    Found();
    const Message rise("ClanMLevelUp");
    PlayerData& founder = RecordOf(anna);
    founder.currentClanLevel = 3;
    EXPECT_EQ(anna.Changes(rise), "") << "she doesn't have enough experience";
    founder.clanMemberXP = 1'000'000;
    founder.gems = 10;
    EXPECT_EQ(anna.Changes(rise), "") << "she doesn't have enough gems";
    founder.gems = 500'000;
    EXPECT_EQ(
        anna.Changes(rise),
        "anna: member level 1 > 2, member XP 1000000 > 0, gems 500000 > 499000; clanchats/1: m0 differs, c 1 > 2");
    EXPECT_EQ(anna.Changes(rise), "") << "the next level needs more experience";
}

// From founding a clan to dissolving it: what everybody keeps, and who is told. Ben isn't a member at first, nor at the
// end.
TEST_F(Clans, FromFoundingToDissolving) {
    const auto about = [](const char* id, const TestClient& whom, int rank = 0) {
        return Message(id).Add("TuID", whom.playerId).Add("CmR", rank);
    };
    const auto tell = [](TestClient& who, const Message& request) { return who.Changes(request, {.told = true}); };
    const Message found = Message("CreateClan").Add("CN", "Owls").Add("CG", "OWL").Add("CF", 1).Add("Ci", "We dig");
    EXPECT_EQ(tell(anna, found),
              "anna: rank 0 > 6, faction 0 > 1, clan - > Owls, tag - > OWL, clan's number 0 > 1, clan's level 0 > 1, "
              "member level 0 > 1, gems 900000 > 700000, ClanQuestBot 0 > 1, ClanTotem 0 > 1; MEADOW: (1,1) LockWorld "
              "> LockClan, WorldTagKey 0 > 14, CiD 0 > 1; clanchats/1: m0 new, c 0 > 1, i 0 > 1; clans/1: name - > "
              "Owls, tag - > OWL, info "
              "- > We dig, world - > MEADOW, faction 0 > 1, level 0 > 1, members - > anna; clans/all: last 0 > 1, ids "
              "- > 1; anna hears CreateClan SetWorldClanID SetWorldTag SB WIU CPIU AG CcSM; ben hears SetWorldClanID "
              "SetWorldTag SB WIU CPIU");
    EXPECT_EQ(tell(ben, about("CMInv", anna)), "ben hears CMInv") << "he isn't in a clan";
    EXPECT_EQ(tell(anna, about("CMInv", ben)), "clans/1: invited - > ben; anna hears CMInv; ben hears CMInv");
    EXPECT_EQ(tell(anna, about("CMInv", ben)), "anna hears CMInv") << "she has just invited him";
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(90), 0, 0);
    EXPECT_EQ(tell(anna, about("CMInv", ben)), "anna hears CMInv; ben hears CMInv") << "he hasn't answered";
    EXPECT_EQ(tell(ben, Message("CDec").Add("CD", 1)), "clans/1: invited ben > -");
    EXPECT_EQ(tell(anna, about("CMInv", ben)), "clans/1: invited - > ben; anna hears CMInv; ben hears CMInv");
    EXPECT_EQ(tell(ben, Message("ClanJoin").Add("CD", 1)),
              "ben: rank 0 > 1, faction 0 > 1, clan - > Owls, tag - > OWL, clan's number 0 > 1, clan's level 0 > 1, "
              "member level 0 > 1; clanchats/1: m0 differs, c 1 > 2; clans/1: members anna > anna ben, invited ben > "
              "-; anna hears CPIU CcSM; ben hears ClanJoin CPIU CcSM");
    EXPECT_EQ(tell(ben, Message("ClanJoin").Add("CD", 1)), "ben hears ClanJoin") << "he is a member";
    EXPECT_EQ(tell(anna, about("CMInv", ben)), "anna hears CMInv") << "he is a member";
    EXPECT_EQ(tell(anna, about("CPmt", ben, 1)),
              "ben: rank 1 > 2; clanchats/1: m0 differs, c 2 > 3; anna hears CcSM CPmt CPIU; ben hears CcSM CPIU");
    EXPECT_EQ(tell(anna, about("CDmt", ben, 2)),
              "ben: rank 2 > 1; clanchats/1: m0 differs, c 3 > 4; anna hears CcSM CDmt CPIU; ben hears CcSM CPIU");
    EXPECT_EQ(tell(anna, about("CDmt", ben, 1)), "anna hears CDmt") << "he already has the lowest rank";
    EXPECT_EQ(tell(anna, Message("ClanGemDonate").Add("GAmt", 7)),
              "anna: gems for clan 0 > 7, gems 700000 > 699993; clanchats/1: m0 differs, c 4 > 5; clans/1: gems 0 > 7; "
              "anna hears CcSM ClanGemDonate; ben hears CcSM");
    EXPECT_EQ(tell(ben, Message("ClanLeave")),
              "ben: rank 1 > 0, faction 1 > 0, clan Owls > -, tag OWL > -, clan's number 1 > 0, member level 1 > 0; "
              "clanchats/1: m0 differs, c 5 > 6; clans/1: members anna ben > anna; anna hears CPIU CcSM; ben hears "
              "ClanLeave CPIU");
    for (const auto& [tag, changes] : {std::pair(13, "14 > 13"), {0, "13 > 14"}})
        EXPECT_EQ(tell(anna, Message("SetWorldTag").Add("TagToSet", tag)),
                  fmt::format("MEADOW: WorldTagKey {}; anna hears SetWorldTag; ben hears SetWorldTag", changes));
    EXPECT_EQ(tell(anna, Message("TerminateClan")),
              "anna: rank 6 > 0, faction 1 > 0, clan Owls > -, tag OWL > -, clan's number 1 > 0, member level 1 > 0, "
              "gems for clan 7 > 0; MEADOW: (1,1) LockClan > LockWorld, WorldTagKey 14 > 0, CiD 1 > 0; clans/all: ids "
              "1 > -; anna hears "
              "TerminateClan SetWorldClanID SetWorldTag SB WIU CPIU; ben hears SetWorldClanID SetWorldTag SB WIU CPIU");
}

TEST_F(Clans, AnAbsentLeaderIsReplaced) {
    Found();
    TakeBenIn();
    RecordOf(ben).xpLevel = 25;
    const DateTime begin = BrindleTime::Get();
    anna.Ask(Message("LW"), "LW");
    anna.SendBytes(std::array<std::uint8_t, 4>{});  // her connection breaks
    EXPECT_TRUE(anna.IsClosed());
    const auto comeOnDay = [&](int day) {
        BrindleTime::SetTimeOffset(begin.AddDays(day), 0, 0);
        server.server->OpenAccount("ben")->LookAtTheDate();
        ben.Enter("MEADOW");
        ben.Ask({Message("RtP")});
        return RecordOf(ben).clanMemberRank;
    };
    EXPECT_EQ(comeOnDay(80), ClanMemberRank::Rookie);
    EXPECT_EQ(comeOnDay(91), ClanMemberRank::Leader);
    EXPECT_EQ(ben.Await("OMsg")["msg"].stringValue(), "2;Stone Owls;" + server.server->OpenAccount("anna")->name);
    EXPECT_EQ(ben.Await("CcSM")["CmB"]["evt"].int32Value(), int(ClanEvent::LeaderAutoChange));
    EXPECT_EQ(RecordOf(anna).clanMemberRank, ClanMemberRank::CoLeader);
    EXPECT_EQ(World().lockWorldDataHelper->playerWhoOwnsLockId, ben.playerId) << "the leader gets the world's lock";
    TestClient again{server, "anna"};
    again.LogIn();
    EXPECT_EQ(again.Await("OMsg")["msg"].stringValue(), "3;Stone Owls;" + server.server->OpenAccount("ben")->name);
    EXPECT_EQ(comeOnDay(91), ClanMemberRank::Leader);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(Clans, MembersTreesGrowFaster) {
    Found();
    const auto growthOf = [&](int memberLevel, Vector2i place) {
        const Vector2i p = start + place;
        World().SetBlock(None, p), World().SetBlock(SoilBlock, p - Vector2i(0, 1));
        RecordOf(anna).clanMemberLevel = memberLevel;
        server.server->OpenAccount("anna")->Add({SoilBlock, InventoryItemType::Seed}, 1);
        anna.Ask(Message("SS").Add(p).Add("BlockType", SoilBlock), "SS");
        const SeedData* tree = World().GetSeedDataAt(p);
        return tree ? tree->growthDurationInSeconds : 0;
    };
    const int usual = growthOf(1, {3, 0});
    EXPECT_GT(usual, 0);
    EXPECT_NEAR(growthOf(9, {-3, 0}), usual * 0.8, 1);
}

TEST_F(Clans, MembersGainMoreExperienceByDigging) {
    Found();
    const Vector2i p = start + Vector2i(2, 1);
    const auto gainedOnLevel = [&](int memberLevel) {
        RecordOf(anna).clanMemberLevel = memberLevel;
        const int before = RecordOf(anna).xpAmount;
        World().SetBlock(None, p), World().SetBlock(SoilBlock, p);
        for (int i = 0; i < 200 && World().GetBlockType(p) != None; i++) anna.Ask({Message("HB").Add(p)});
        return RecordOf(anna).xpAmount - before;
    };
    const int usual = gainedOnLevel(1);
    EXPECT_GT(usual, 0);
    EXPECT_EQ(gainedOnLevel(9), int(float(usual) * 1.05f + 0.5f));
}
