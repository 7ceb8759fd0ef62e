// What staff can do in disguise or unseen, and what others can't do.
#include "localserver/answers/Bans.h"
#include "localserver/answers/Staff.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/PlayerHistory.h"
#include "model/requests/NetStrings.h"
#include "tests/server/TestClient.h"

namespace {
class StaffModes : public testing::Test {
protected:
    StaffModes() {
        for (TestClient* client : {&ann, &ben, &cid}) client->LogIn();
        PlayerData& record = RecordOf(ann);
        record.playerAdminStatus = AdminStatus::Admin;
        record.SetClanID(7);
        record.clanName = "The Annals";
        record.clanTag = "ANNAL";
        record.clanMemberRank = ClanMemberRank::Veteran;
        record.clanFaction = ClanFaction::Dark;
        server.server->FindSession(ann.playerId)->account->name = "Annabel";
    }
    PlayerData& RecordOf(const TestClient& client) {
        return server.server->FindSession(client.playerId)->account->record;
    }
    const Session& SessionOf(const TestClient& client) { return *server.server->FindSession(client.playerId); }
    static Message Switch(const char* id, const char* key, bool isOn) { return Message(id).Add(key, isOn); }
    static Message Ghost(bool isOn) {
        return Switch("SetAdminWantsToGoGhostMode", NetStrings::SetAdminWantsToGoGhostModeValue, isOn);
    }
    static Message Disguise(const std::string& name) {
        return Switch("SetAdminWantsToGoUndercoverMode", NetStrings::SetAdminWantsToGoUndercoverModeValue,
                      !name.empty())
            .AddIf(!name.empty(), "AdminsNameOnUndercoverModeValue", name);
    }
    static int Join(TestClient& client, const std::string& world) {
        return client.Ask(Message("TTjW").Add("W", world), "TTjW")["JR"].int32Value();
    }
    // All messages that Ben has received since the last call.
    std::vector<BSONObject> News() {
        std::vector<BSONObject> news = ben.Ask();
        for (const BSONObject& later : ben.Ask()) news.push_back(later);
        return news;
    }
    static bool Knows(const std::vector<BSONObject>& news, std::string_view secret) {
        return std::ranges::any_of(news, [&](const BSONObject& each) {
            const ByteArray bytes = SimpleBSON::Dump(each).value();
            return std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()).find(secret) !=
                   std::string_view::npos;
        });
    }

    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"}, cid{server, "cid"};
};
const BSONObject* Find(const std::vector<BSONObject>& news, std::string_view id) {
    const auto found = std::ranges::find(news, id, [](const BSONObject& each) { return each["ID"].stringValue(); });
    return found == news.end() ? nullptr : &*found;
}
}  // namespace

TEST_F(StaffModes, NobodyRecognisesDisguisedOrHiddenStaff) {
    ann.Ask({Disguise("Stranger")});
    ben.Enter("MEADOW");
    ann.Enter("MEADOW");
    std::vector<BSONObject> news = News();
    const BSONObject* portrait = Find(news, "AnP");
    ASSERT_TRUE(portrait);
    EXPECT_EQ((*portrait)[NetStrings::Username].stringValue(), "Stranger");
    EXPECT_EQ((*portrait)[NetStrings::PlayerAdminStatusKey].int32Value(), 0);
    EXPECT_EQ((*portrait)["pCI"].int32Value(), 0) << "her clan's id would give her away";

    const auto speak = Message("WCM").Add("msg", "hello");
    const auto walk = Message("mP").Add("x", 12.0).Add("y", 11.0).Add("a", 1).Add("d", 1);
    ann.Ask({speak, Message("PlayerNameUpdate"), Message("PCM").Add("msg", "psst").Add("TID", ben.playerId)});
    for (const BSONObject& each : ben.Ask({Message("QPi").Add("U", ann.playerId)})) news.push_back(each);
    for (const BSONObject& each : News()) news.push_back(each);
    ann.Ask({Ghost(true)});
    news.push_back(ben.Await("PL"));
    const BlockType shirt = RecordOf(ann).hotSpotsBlockTypes[AnimationHotSpots::Shirt];
    ann.Ask({walk, speak, Message("WeOwU").Add("hBlock", shirt), Message("PSicU").Add(NetStrings::StatusIcon, 1),
             Switch("SetEditWorldByAdmin ", NetStrings::SetEditWorldByAdminValue, true)});
    ann.Enter("MEADOW");
    const std::vector<BSONObject> later = News();
    for (const char* id : {"mP", "WeOwU", "PL", "AnP"}) EXPECT_FALSE(Find(later, id)) << id;
    news.insert(news.end(), later.begin(), later.end());
    for (const char* secret : {"Annabel", "ANNAL", "The Annals", "AdminSet"})
        EXPECT_FALSE(Knows(news, secret)) << secret;

    // A player who arrives now doesn't see her either.
    Join(cid, "MEADOW");
    cid.Ask(Message("Gw").Add("W", "MEADOW"), "Gw");
    EXPECT_FALSE(Knows(cid.Ask({Message("rOP")}), "Stranger"));
    const auto facts = cid.Ask(Message("MWli").Add(NetStrings::WorldNameKey, "MEADOW"), "MWli");
    EXPECT_EQ(facts[NetStrings::Count].int32Value(), 2);

    News();

    // She becomes visible again.
    ann.Ask({Ghost(false)});
    EXPECT_EQ(ben.Await("AnP")[NetStrings::Username].stringValue(), "Stranger");
    ann.Ask({Disguise("")});
    const BSONObject back = ben.Await("AdminSetUndercoverMode");
    EXPECT_EQ(std::tuple(back["AdminsRealName"].stringValue(), back["AdminOrMod"].boolValue(),
                         back[NetStrings::clanTag].stringValue()),
              std::tuple("Annabel", true, "ANNAL"));
}

TEST_F(StaffModes, OthersSeeEachChangeAsIntended) {
    for (TestClient* each : {&ben, &ann}) each->Enter("MEADOW"), each->Ask({Message("RtP")});
    RecordOf(ben).playerAdminStatus = AdminStatus::Moderator;
    const Message name("PlayerNameUpdate");
    const auto builds = [](bool isOn) {
        return Switch("SetEditWorldByAdmin ", NetStrings::SetEditWorldByAdminValue, isOn);
    };
    const struct {
        const char* step;
        Message request;
        const char* heard;
    } steps[] = {
        {"to build everywhere", builds(true), "ben hears AdminSetEditMode(U=ann AdminSetEditModeValue=true)"},
        {"and no more", builds(false), "ben hears AdminSetEditMode(U=ann)"},
        {"to be seen, as now", Ghost(false), ""},
        {"to be somebody else", Disguise("Stranger"),
         "ann: adminUndercoverModeKey false > true, adminUndercoverModeNameKey - > Stranger; ben hears "
         "AdminSetUndercoverMode(U=ann AdminsRealName=Stranger AdminsRealNameCountryCode=999 "
         "AdminSetUndercoverModeValue=true)"},
        {"whose name is new", name, "ben hears PlayerNameUpdate(U=ann UN=Stranger Ctry=999)"},
        {"to be unseen", Ghost(true), "ann: adminGhostModeKey false > true; ben hears PL(U=ann Idx=3)"},
        {"and to build", builds(true), ""},
        {"to be seen", Ghost(false), "ann: adminGhostModeKey true > false; ben hears AnP(U=ann UN=Stranger "},
        {"to be herself", Disguise(""),
         "ann: adminUndercoverModeKey true > false, adminUndercoverModeNameKey Stranger > -; ben hears "
         "AdminSetUndercoverMode(U=ann AdminsRealName=Annabel AdminsRealNameCountryCode=999 AdminOrMod=true CmR=3 CF=2 "
         "CG=ANNAL CN=The Annals CD=7)"},
        {"with her name", name, "ben hears PlayerNameUpdate(U=ann UN=Annabel Ctry=999 pAS=2 CmR=3 CF=2)"},
        {"a closed world", Message("LockWorld"),
         "closed/worlds: MEADOW false > true; ann hears LockWorld(S=true); ben hears LockWorld(S=true)"},
        {"and open again", Message("UnlockWorld"),
         "closed/worlds: MEADOW true > false; ann hears UnlockWorld(S=true); ben hears LockWorld()"}};
    for (const auto& [step, request, heard] : steps) {
        const std::string changes = ann.Changes(request, {.words = true});
        EXPECT_THAT(changes, testing::StartsWith(heard)) << step;
        EXPECT_EQ(changes.empty(), std::string_view(heard).empty()) << step;
    }
}

// Covers what a disguised player leaves behind, and what friends can find out from elsewhere.
TEST_F(StaffModes, ThingsDoneInDisguiseShowTheOtherName) {
    ben.Enter("ELSEWHERE");
    ann.Ask({Disguise("Stranger")});
    ann.Enter("MEADOW");
    const auto whisper = Message("PCM").Add("TID", ann.playerId).Add("msg", "where are you?");
    EXPECT_FALSE(ben.Ask(whisper, "PCM")[NetStrings::Success].boolValue()) << "friends believe that she is offline";

    const Vector2i beside = SessionOf(ann).MapPoint() + Vector2i(1, 1);
    SessionOf(ann).account->Add(InventoryKey(BlockType::LockWorld), 1);
    ann.Ask(Message("SB").Add(beside).Add("BlockType", BlockType::LockWorld), "SB");
    ben.Enter("MEADOW");
    std::vector<BSONObject> news = News();
    news.push_back(ben.world);
    news.push_back(ben.Ask(Message("GLRLPD").Add(Vector2i{0, 0}).Add("GLRLPDU", std::vector{ann.playerId}), "GLRLPD"));
    EXPECT_TRUE(Knows({ben.world}, "Stranger"));
    for (const char* secret : {"Annabel", "ANNAL", "The Annals"}) EXPECT_FALSE(Knows(news, secret)) << secret;
    EXPECT_TRUE(ben.Ask(whisper, "PCM").ContainsKey("CmB")) << "in the same world he can see her";
    ben.Ask({Message("LW")});
    EXPECT_TRUE(Knows({ben.Ask(Message("GAW"), "GAW")}, "MEADOW")) << "only she is there";
    ben.Enter("MEADOW");

    // A world in which everybody is hidden counts as empty.
    ann.Ask({Ghost(true)});
    EXPECT_FALSE(ben.Ask(whisper, "PCM")[NetStrings::Success].boolValue()) << "hidden players can't be addressed";
    ben.Ask({Message("LW")});
    EXPECT_FALSE(Knows({ben.Ask(Message("GAW"), "GAW")}, "MEADOW"));
}

TEST_F(StaffModes, AnOwnerCanBanDisguisedStaffLikeAnybodyElse) {
    ben.Enter("MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::LockWorld, SessionOf(ben).MapPoint() + Vector2i(1, 1), LayerType::Block,
                   {ben.playerId, "Ben"});
    ann.Enter("MEADOW");
    const auto ban = Message("BPl").Add("U", ann.playerId);
    ben.Ask({ban});
    EXPECT_TRUE(SessionOf(ann).isInside) << "she isn't in disguise, and admins can't be banned";
    ann.Ask({Disguise("Stranger")});
    ben.Ask({ban});
    EXPECT_EQ(ann.Await("KPl")["BPl"].int32Value(), 1);
    EXPECT_FALSE(SessionOf(ann).isInside);
    EXPECT_EQ(Join(ann, "MEADOW"), 0) << "staff may return";
}

TEST_F(StaffModes, DisguisesFollowTheRulesForNames) {
    for (const char* name : {"<size=90>Boss", "x", "a;b~c"}) {
        ann.Ask({Disguise(name)});
        EXPECT_FALSE(RecordOf(ann).IsAdminOnUndercoverMode()) << name;
    }
}

// Every staff request, sent by a visitor and by a moderator, with all the fields that one of them might need.
TEST_F(StaffModes, OnlyStaffWithTheRightRankAreObeyed) {
    for (TestClient* client : {&ben, &cid}) client->Enter("MEADOW");
    for (const AdminStatus rank : {AdminStatus::None, AdminStatus::Moderator}) {
        RecordOf(ben).playerAdminStatus = rank;
        News(), cid.Ask();
        const auto recordOf = [&](const TestClient& client) { return SimpleBSON::Dump(RecordOf(client).GetAsBSON()); };
        const auto bens = recordOf(ben), cids = recordOf(cid);
        for (const StaffRequest* each : Entered<StaffRequest>::All()) {
            if (rank == AdminStatus::Moderator && each->least == AdminStatus::Moderator) continue;
            Message request(each->id);
            request.Add("U", cid.playerId).Add("TuID", cid.playerId).Add({{0, 0}, {40, 40}});
            for (const char* key :
                 {NetStrings::SetEditWorldByAdminValue, NetStrings::SetGoThroughDoorsByAdminValue,
                  NetStrings::SetGoThroughDoorsByModValue, NetStrings::SetAdminWantsToGoGhostModeValue,
                  NetStrings::SetAdminWantsToGoUndercoverModeValue, "SetAdminWantsToIgnorePortals"})
                request.Add(key, true);
            request.Add("AdminsNameOnUndercoverModeValue", "Stranger")
                .Add(NetStrings::BanFromGameDurationValue, 3600)
                .Add(NetStrings::BanFromGameReasonValue, "none")
                .Add(NetStrings::ReasonForWarning, "none")
                .Add("QueryReportsByAdminTimeValue", 60)
                .Add("QueryReportsByAdminReasonsValue", "");
            EXPECT_TRUE(ben.Ask({request}).empty()) << each->id;
            EXPECT_TRUE(cid.Ask().empty()) << each->id;
        }
        EXPECT_EQ(recordOf(ben), bens);
        EXPECT_EQ(recordOf(cid), cids);
        EXPECT_FALSE(IsClosed(*server.server, "MEADOW"));
        EXPECT_EQ(PenaltiesOf(*server.server, cid.playerId), std::vector<std::vector<std::string>>(4));
    }
    EXPECT_EQ(Join(cid, "MEADOW"), 0);
}

TEST_F(StaffModes, OnlyStaffCanEnterAClosedWorld) {
    constexpr int adminLocked = 6;
    ann.Enter("MEADOW");
    EXPECT_TRUE(ann.Ask(Message("LockWorld"), "LockWorld")["S"].boolValue());
    EXPECT_EQ(Join(ben, "MEADOW"), adminLocked);
    server.Restart();
    TestClient again{server, "ann"}, visitor{server, "ben"};
    again.LogIn(), visitor.LogIn();
    RecordOf(again).playerAdminStatus = AdminStatus::Moderator;
    EXPECT_EQ(Join(visitor, "MEADOW"), adminLocked);
    again.Enter("MEADOW");
    EXPECT_TRUE(again.Ask(Message("RtP"), "LockWorld")["S"].boolValue()) << "she is told when she enters";
    EXPECT_TRUE(again.Ask(Message("UnlockWorld"), "UnlockWorld")["S"].boolValue());
    EXPECT_EQ(Join(visitor, "MEADOW"), 0);

    const std::string hub = ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation);
    again.Enter(hub);
    EXPECT_FALSE(again.Ask(Message("LockWorld"), "LockWorld")["S"].boolValue());
    EXPECT_EQ(Join(visitor, hub), 0);
}

TEST_F(StaffModes, ATeleportTakesEffectAtOnceAndPreventsPickingUpItems) {
    ann.Enter("MEADOW");
    RecordOf(ann).playerAdminStatus = AdminStatus::Moderator;
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i start = SessionOf(ann).MapPoint(), far{5, 55}, solid{40, 3};
    ASSERT_EQ(world.GetBlockType(far), BlockType::None);
    const auto teleport = [&](Vector2i to) { return Message("AdminTeleportedTo").Add({start, to}); };
    ann.Ask({teleport(solid), teleport({-3, 900})});
    EXPECT_EQ(SessionOf(ann).MapPoint(), start);
    const BSONObject news = ann.Ask(teleport(far), "WP");
    EXPECT_EQ((Vector2i{news["PX"].int32Value(), news["PY"].int32Value()}), far);
    EXPECT_EQ(SessionOf(ann).MapPoint(), far);

    const auto take = [&] {
        const Vector2i here = SessionOf(ann).MapPoint();
        const auto gems = world.AddCollectableGems(1, here);
        for (const BSONObject& each : ann.Ask({Message("C").Add("CollectableID", gems.at(0).id)}))
            if (each["ID"].stringValue() == "C") return true;
        return false;
    };
    EXPECT_FALSE(take());
    ann.Enter("MEADOW");
    EXPECT_TRUE(take()) << "on the next visit she can pick up items again";
}

TEST_F(StaffModes, StaffAreOnlySummonedIfTheyAllowIt) {
    RecordOf(ben).playerAdminStatus = AdminStatus::Moderator;
    for (TestClient* client : {&ann, &ben}) client->Enter("MEADOW");
    cid.Enter("MEADOW");
    const auto isCalled = [&] {
        ann.Ask({Message("WP").Add("U", ben.playerId)});
        return Find(News(), "WP") != nullptr;
    };
    cid.Heard();
    EXPECT_TRUE(isCalled());
    EXPECT_EQ(cid.Heard(), "DoPSE");
    RecordOf(ben).adminWantsToGoGhostMode = true;
    EXPECT_TRUE(isCalled());
    EXPECT_EQ(cid.Heard(), "") << "he is hidden";
    ben.Ask({Switch("SetAdminWantsToBeSummoned", NetStrings::SetAdminWantsToBeSummonedValue, false)});
    EXPECT_FALSE(isCalled());
}

TEST_F(StaffModes, OnlyAdminsHaveABanHammerAndItMustBeInHand) {
    const auto reopen = [&](std::set<std::string> admins) {
        server.server = nullptr;
        server.server = std::make_unique<Server>(Server::Options{.folder = server.folder, .port = 0, .admins = admins});
    };
    const InventoryKey hammer(BlockType::WeaponAdminBanHammer);
    reopen({"1"});
    TestClient admin{server, "ann", "MEADOW"}, visitor{server, "ben", "MEADOW"};
    ASSERT_EQ(RecordOf(admin).GetCount(hammer), 1);
    const auto strike = [&](int seconds) {
        return Message("BanPlayerFromGameByHammer")
            .Add("U", visitor.playerId)
            .Add(NetStrings::BanFromGameDurationValue, seconds);
    };
    admin.Ask({strike(60)});
    EXPECT_FALSE(GameBanOf(*server.server, visitor.playerId));
    admin.Ask({Message("WeOwC").Add("hBlock", BlockType::WeaponAdminBanHammer), strike(0)});
    EXPECT_TRUE(SessionOf(visitor).isInside) << "no time was chosen";
    admin.Ask({strike(60)});
    EXPECT_TRUE(GameBanOf(*server.server, visitor.playerId));

    reopen({});
    EXPECT_FALSE(server.server->FindAccount(admin.playerId)->record.IsStaff()) << "even while she is offline";
    TestClient former{server, "ann"};
    former.LogIn();
    EXPECT_EQ(RecordOf(former).GetCount(hammer), 0);
}

TEST_F(StaffModes, OnlyStaffCanReadThePenalties) {
    ben.Enter("MEADOW");
    ann.Ask({Message("WarnPlayer").Add("U", cid.playerId).Add(NetStrings::ReasonForWarning, "Spamming. Badly: all day"),
             Message("BanPlayerFromGame")
                 .Add("U", cid.playerId)
                 .Add(NetStrings::BanFromGameReasonValue, "Gambling")
                 .Add(NetStrings::BanFromGameDurationValue, 3600)});
    const auto ask = [](TestClient& client, const TestClient& about) {
        return client.Ask(Message("QPi").Add("U", about.playerId), "QPi");
    };
    const BSONObject cids = ask(ann, cid), anns = ask(ann, ann);
    // Bans and warnings that the player has received, then those they have given.
    const auto countIn = [](const BSONObject& answer) {
        std::vector<std::size_t> counts;
        for (const char* list :
             {NetStrings::QueryResult1, NetStrings::QueryResult2, NetStrings::QueryResult3, NetStrings::QueryResult4})
            counts.push_back(answer[list].stringListValue().size() / 2);
        return counts;
    };
    ASSERT_THAT(countIn(cids), testing::ElementsAre(1, 1, 0, 0));
    ASSERT_THAT(countIn(anns), testing::ElementsAre(0, 0, 1, 1));
    const auto bans = Penalty::Read(cids[NetStrings::QueryResult1].stringListValue(), Penalty::Ban);
    const auto warnings = Penalty::Read(cids[NetStrings::QueryResult2].stringListValue(), Penalty::Warning);
    const auto given = Penalty::Read(anns[NetStrings::QueryResult3].stringListValue(), Penalty::Ban);
    EXPECT_EQ(std::tuple(bans[0].reason, bans[0].name), std::tuple("Gambling", "Annabel"));
    EXPECT_EQ(std::tuple(warnings[0].reason, warnings[0].name), std::tuple("Spamming Badly all day", "Annabel"));
    EXPECT_EQ(given[0].name, server.server->FindAccount(cid.playerId)->name);

    const std::vector<std::string> facts = ask(ben, cid)[NetStrings::QueryResult].stringListValue();
    for (std::size_t i = facts.size() - 6; i < facts.size(); i++) EXPECT_EQ(facts[i], "");
    EXPECT_FALSE(ask(ben, cid).ContainsKey(NetStrings::QueryResult1));
}
