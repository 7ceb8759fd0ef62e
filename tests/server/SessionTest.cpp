#include "base/Log.h"
#include "base/Time.h"
#include "localserver/Limits.h"
#include "localserver/RequestTable.h"
#include "localserver/answers/Logins.h"
#include "localserver/answers/Notices.h"
#include "localserver/answers/WorldRegister.h"
#include "model/items/Signs.h"
#include "model/transport/BrindleTime.h"
#include "model/world/WorldLoader.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

using testing::ElementsAre;

namespace {
std::vector<std::string> Ids(const std::vector<BSONObject>& messages) {
    std::vector<std::string> ids;
    for (const BSONObject& message : messages) ids.push_back(message["ID"].stringValue());
    return ids;
}
}  // namespace

TEST(Session, GoesFromTheVersionCheckIntoAWorld) {
    TestServer server;
    TestClient client(server, "first");
    client.LogIn();
    EXPECT_EQ(client.Ask(Message("MWli").Add("WN", "MEADOW"), "MWli")["Ct"].int32Value(), -3);
    client.Enter("MEADOW");
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "meadow", BasicWorldBiome::Forest);
    WorldLoader(world, client.world).Finish();
    EXPECT_EQ(world.GetBlockType(world.playerStartPosition), BlockType::EntrancePortal);
    const auto* sign = As<ISign>(world.GetWorldItemData(world.playerStartPosition + Vector2i{-1, 0}));
    EXPECT_TRUE(sign && sign->text == "WELCOME_SIGN");
    EXPECT_EQ(client.Ask(Message("MWli").Add("WN", "MEADOW"), "MWli")["Ct"].int32Value(), 1);
    client.Ask(Message("LW"), "LW");
    EXPECT_EQ(client.Ask(Message("MWli").Add("WN", "MEADOW"), "MWli")["Ct"].int32Value(), 0);
}

TEST(Session, PlayersOfAWorldSeeEachOther) {
    TestServer server;
    TestClient anna(server, "anna"), ben(server, "ben");
    for (TestClient* client : {&anna, &ben}) client->LogIn();
    anna.Enter("MEADOW");
    constexpr int potion = int(BlockType::PotionDamageBlocks);
    PlayerData& record = server.server->OpenAccount("anna")->record;
    record.playerBuffType = potion;
    record.playerBuffEndTime = BrindleTime::Get().AddSeconds(100);
    // Others are sent before the answer to "rOP", and both before "rAI".
    ben.Ask(Message("TTjW").Add("W", "MEADOW").Add("WB", 0), "TTjW");
    ben.Ask(Message("Gw").Add("W", "MEADOW"), "Gw");
    const Vector2i beside = server.server->FindRoom("MEADOW")->world.playerStartPosition + Vector2i(1, 1);
    anna.Ask(Message("SB").Add(beside).Add("BlockType", BlockType::SoilBlock), "SB");
    const std::vector<BSONObject> others = ben.Ask({Message("rOP"), Message("rAIp"), Message("rAI")});
    ASSERT_THAT(Ids(others), ElementsAre("SB", "AnP", "rOP", "WAIpu", "WAIu", "rAI"))
        << "first the block built while his client was loading the world";
    EXPECT_EQ(others[1]["pBf"].int32Value(), potion) << "she drank this before he arrived";
    EXPECT_EQ(anna.Await("AnP")["U"].stringValue(), ben.playerId);

    const Vector2 place = server.server->FindSession(ben.playerId)->position;
    const double x = double(place.x) + 0.5;
    ben.Ask({Message("mP").Add("t", std::int64_t(1)).Add("x", x).Add("y", double(place.y)).Add("a", 2).Add("d", 3)});
    const BSONObject moved = anna.Await("mP");
    EXPECT_EQ(moved["U"].stringValue(), ben.playerId);
    EXPECT_NEAR(moved["x"].doubleValue(), x, 0.001);
    ben.Ask({Message("mP")});
    EXPECT_THAT(anna.Ask({}), testing::IsEmpty());
    ben.Ask(Message("LW"), "LW");
    EXPECT_EQ(anna.Await("PL")["U"].stringValue(), ben.playerId);
}

// Clients that rarely ask get only the latest position of others. If there was a jump in between, it is still marked as
// one.
TEST(Session, OnlyTheLatestPositionsAreSent) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW"), cleo(server, "cleo", "MEADOW");
    const Vector2 place = server.server->FindSession(ben.playerId)->position;
    const auto go = [&](double way, bool isJump = false) {
        Message step("mP");
        step.Add("t", std::int64_t(1))
            .Add("x", double(place.x) + way)
            .Add("y", double(place.y))
            .Add("a", 2)
            .Add("d", 3);
        if (isJump) step.Add("tp", true);
        EXPECT_THAT(Ids(ben.Ask({step})), testing::Not(testing::Contains("mP"))) << "he knows his own position";
    };
    // The distance of each position received, with "!" for jumps.
    const auto heard = [&](TestClient& client) {
        std::string told;
        for (const BSONObject& message : client.Ask())
            if (message["ID"].stringValue() == "mP")
                told += fmt::format("{:.1f}{} ", message["x"].doubleValue() - double(place.x),
                                    message.ContainsKey("tp") ? "!" : "");
        return told;
    };
    for (TestClient* each : {&anna, &cleo}) each->Ask();
    go(0.1, true);
    EXPECT_EQ(heard(anna), "0.1! ");
    go(0.2);
    go(0.3);
    EXPECT_EQ(heard(anna), "0.3 ");
    EXPECT_EQ(heard(cleo), "0.3! ");
    EXPECT_EQ(heard(cleo), "");
    go(0.4, true);
    go(0.5);
    EXPECT_EQ(heard(anna), "0.5! ") << "the second jump is marked, too";

    // A player who re-enters sees others where they are, and is seen at the entrance.
    go(0.4);
    anna.Ask(Message("LW"), "LW");
    EXPECT_EQ(heard(anna), "");
    anna.Enter("MEADOW");
    EXPECT_EQ(heard(anna), "");
    go(0.5);
    ben.Ask(Message("LW"), "LW");
    EXPECT_EQ(heard(anna), "") << "he has left";
}

TEST(Session, ASilentPlayerFallsToTheGroundAndStands) {
    using enum AnimationNames;
    const Lowered silence(Limits::longestSilenceOfRunner, 0.0);
    TestServer server;
    TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
    const Vector2 place = server.server->FindSession(ben.playerId)->position;
    ::World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::HatchWooden, world.playerStartPosition + Vector2i{0, 4});
    constexpr float onHatch = 1.46f;
    struct Last {
        AnimationNames deed, then;
        float height = 0, heightThen = 0;
    };
    for (const auto& [deed, then, height, heightThen] :
         {Last{Move, Idle}, Last{Hit, Idle}, Last{Fall, Idle, 0.9f}, Last{Hit, Idle, onHatch, onHatch},
          Last{Fall, Idle, 1.8f, onHatch}, Last{MountFlyingWithInput, MountFlying, 0.9f, 0.9f}, Last{Sit, Sit},
          Last{Dance, Dance}, Last{Idle, Idle, 0.9f, 0.9f}}) {
        ben.Ask({Message("mP")
                     .Add("t", std::int64_t(1))
                     .Add("x", double(place.x))
                     .Add("y", double(place.y + height))
                     .Add("a", deed)
                     .Add("d", 3)});
        for (int i = 0; i < 20; i++) server.Pass("MEADOW", 0.05);
        const BSONObject seen = anna.Await("mP");
        EXPECT_EQ(seen["a"].int32Value(), int(then)) << int(deed);
        EXPECT_NEAR(seen["y"].doubleValue(), place.y + heightThen, 0.001) << int(deed);
        EXPECT_THAT(Ids(anna.Ask()), testing::Not(testing::Contains("mP"))) << "nothing more is sent";
    }
}

// Clients draw others at the position in their first message, which is where they arrived.
TEST(Session, ANewcomerSeesOthersWhereTheyAreNow) {
    TestServer server;
    TestClient anna(server, "anna"), ben(server, "ben");
    for (TestClient* client : {&anna, &ben}) client->LogIn();
    anna.Ask(Message("TTjW").Add("W", "MEADOW").Add("WB", 0), "TTjW");
    anna.Ask({Message("rOP")});
    EXPECT_FALSE(server.server->FindSession(anna.playerId)->isInside) << "until then her steps aren't sent to anybody";
    anna.Ask(Message("Gw").Add("W", "MEADOW"), "Gw");
    ben.Enter("MEADOW");
    const Vector2 place = server.server->FindSession(ben.playerId)->position;
    const double x = double(place.x) + 0.5;
    ben.Ask({Message("mP").Add("t", std::int64_t(1)).Add("x", x).Add("y", double(place.y)).Add("a", 2).Add("d", 3)});
    anna.Ask();
    anna.Ask(Message("rOP"), "rOP");
    EXPECT_NEAR(anna.Await("mP")["x"].doubleValue(), x, 0.001);
}

TEST(Session, OnlyAPotionTurnsPlayersIntoWerewolves) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW");
    const std::shared_ptr<Account> account = server.server->OpenAccount("anna");
    const Message dress = Message("WeOwC").Add("hBlock", BlockType::CostumeWerewolf);
    EXPECT_TRUE(anna.Ask(dress, "CWeOwC").ContainsKey("RHs")) << "the costume is taken off again";
    account->Add(InventoryKey(BlockType::PotionWerewolf), 1);
    anna.Ask(Message("CPC").Add("BlockType", BlockType::PotionWerewolf), "CPC");
    EXPECT_THAT(anna.Ask({dress}), testing::IsEmpty());
    EXPECT_TRUE(account->record.DoPlayerWearWearable(BlockType::CostumeWerewolf));
}

TEST(Session, TheFirstOfTwoDevicesKeepsItsPlayer) {
    TestServer server;
    auto first = std::make_unique<TestClient>(server, "anna");
    first->LogIn();
    TestClient second(server, "anna");
    EXPECT_THAT(Ids(second.Ask({Message("GPd").Add("CoID", "anna")})), ElementsAre("AC"));
    EXPECT_FALSE(first->IsClosed());
    {
        const Lowered patience{Limits::longestSilenceOfDevice, 0.0};  // as if the first had been silent for a while
        TestClient third(server, "anna");
        third.LogIn();
        EXPECT_TRUE(first->IsClosed());
    }
    server.Step(1);
    second.LogIn();
    TestClient fourth(server, "anna");
    EXPECT_EQ(Ids(fourth.Ask({Message("GPd").Add("CoID", "anna").Add("Here", true)})).front(), "GPd");
    EXPECT_TRUE(second.IsClosed()) << "she is playing on the first device";
}

TEST(Session, PacketsAreAnsweredInOrderHoweverTheyAreSplit) {
    TestServer server;
    TestClient ann(server, "ann");
    ann.LogIn();
    const ByteArray first = ClientLine::Packet({Message("ST")}), second = ClientLine::Packet({Message("VChk")});
    ByteArray both = first;
    Append(both, std::span(second));
    for (const std::size_t cut : {std::size_t(2), first.size() - 1, first.size() + 2, both.size()}) {
        ann.SendBytes(std::span(both).first(cut));
        for (int i = 0; i < 3; i++) server.Step(1);
        ann.SendBytes(std::span(both).subspan(cut));
        for (const char* id : {"ST", "VChk"}) {
            for (int i = 0; i < 200 && !ann.HasReply(); i++) server.Step(5);
            ASSERT_TRUE(ann.HasReply()) << id << ", cut at " << cut;
            EXPECT_THAT(Ids(ann.TakeReply()), ElementsAre(id)) << cut;
        }
    }
}

TEST(Session, InvalidPacketsOnlyEndTheirOwnConnection) {
    TestServer server;
    TestClient good(server, "good");
    good.LogIn();
    const ByteArray packets[] = {{0, 0, 0, 0}, {255, 255, 255, 127, 1}, {8, 0, 0, 0, 1, 2, 3, 4}};
    for (const ByteArray& packet : packets) {
        TestClient bad(server, "bad");
        bad.SendBytes(packet);
        EXPECT_TRUE(bad.IsClosed()) << int(packet[0]);
    }
    TestClient stranger(server, "stranger");
    EXPECT_FALSE(stranger.Ask(Message("AdVAE"), "AdVAE")["S"].boolValue()) << "nobody has logged in";
    // Impossible requests are answered, so that the client doesn't wait forever.
    const std::vector<BSONObject> answers = good.Ask({Message("nonsense"), Message("TTjW"), Message("HB")});
    ASSERT_THAT(Ids(answers), ElementsAre("TTjW", "HB"));
    EXPECT_FALSE(answers[1]["S"].boolValue());
    good.Enter("MEADOW");
}

TEST(Session, TheLogTellsWhoSentInvalidRequests) {
    TestServer server;
    std::vector<std::string> log;
    ListenToLog([&](LogLevel, const std::string& line) { log.push_back(line); });
    std::string name;
    {
        TestClient client(server, "client");
        client.Ask({Message("nonsense")});
        client.LogIn();
        name = server.server->FindAccount(client.playerId)->name;
        client.Ask({Message("TTjW")});
        client.SendBytes(ByteArray{0, 0, 0, 0});
        EXPECT_TRUE(client.IsClosed());
    }
    ListenToLog({});
    EXPECT_THAT(log, ElementsAre(testing::StartsWith("a client (127.0.0.1): unknown request"),
                                 testing::StartsWith(name + " (127.0.0.1): refused the request"),
                                 testing::StartsWith(name + " (127.0.0.1) leaves: ")));
}

TEST(Session, WorldNamesCannotLeaveTheFolder) {
    TestServer server;
    TestClient client(server, "first");
    client.LogIn();
    for (const char* name : {"../UP", "", "A/B", "a", "A.B", "A\\B"})
        EXPECT_EQ(client.Ask(Message("TTjW").Add("W", name), "TTjW")["JR"].int32Value(), 4) << name;
}

// Anything built more than a second earlier is still there after the restart, and the files are intact.
TEST(Session, AKilledServerLosesAtMostOneSecond) {
    TestServer server;
    std::vector<std::pair<Vector2i, BlockType>> old;  // blocks that must be there
    for (const int round : {0, 1}) {
        server.RunAlone();
        TestClient client(server, "builder", "MEADOW");
        World world;
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "MEADOW", BasicWorldBiome::Forest);
        WorldLoader(world, client.world).Finish();
        for (const auto& [p, type] : old) EXPECT_EQ(world.GetBlockBackgroundType(p), type) << p.ToString();

        old.clear();
        constexpr double longest = 1.5;  // a second, plus what a busy machine needs
        const double killTime = MonotonicSeconds() + longest + 0.5;
        for (int i = 0; MonotonicSeconds() < killTime; i++) {
            const Vector2i p = world.playerStartPosition + Vector2i(i % 5 - 2, i / 5 - 2);
            const BlockType type = (i + round) % 2 ? BlockType::WindowFrame : BlockType::WoodenBackground;
            const auto answers = Ids(client.Ask({Message("SBB").Add(p).Add("BlockType", type)}));
            if (std::ranges::count(answers, "SBB") && MonotonicSeconds() < killTime - longest) old.push_back({p, type});
            usleep(30'000);
        }
        EXPECT_THAT(old, testing::Not(testing::IsEmpty()));
        server.Kill();
    }
}

TEST(Session, EachRequestHasOnlyOneHandler) { EXPECT_THAT(RequestTable::Duplicates(), testing::IsEmpty()); }

// The client has lost its connection, which the server may not have noticed yet.
TEST(Session, TheSameClientCanReplaceItsOldConnection) {
    TestServer server;
    TestClient before(server, "anna"), back(server, "anna"), another(server, "anna");
    const auto logIn = [](TestClient& client, const char* run) {
        return Ids(client.Ask({Message("GPd").Add("CoID", "anna").Add("Run", run)}));
    };
    EXPECT_THAT(logIn(before, "one"), testing::Contains("GPd"));
    EXPECT_THAT(logIn(another, "two"), ElementsAre("AC"));
    EXPECT_THAT(logIn(back, "one"), testing::Contains("GPd"));
    EXPECT_TRUE(before.IsClosed());
}

TEST(Session, NoticesWaitForAbsentPlayers) {
    TestServer server;
    const auto told = [](TestClient& client) {
        std::vector<std::string> news;
        for (const auto& batch : {client.Ask({Message("GPd").Add("CoID", "anna")}), client.Ask()})
            for (const BSONObject& each : batch)
                if (each["ID"].stringValue() == "OMsg") news.push_back(each["msg"].stringValue());
        return news;
    };
    const std::string id = server.server->OpenAccount("anna")->id;
    for (const char* news : {"sold", "paid"}) Notices::Tell(*server.server, id, news);
    server.Restart();
    {
        TestClient anna(server, "anna");
        EXPECT_THAT(told(anna), ElementsAre("sold", "paid"));
        Notices::Tell(*server.server, id, "now");
        EXPECT_EQ(anna.Await("OMsg")["msg"].stringValue(), "now");
    }
    server.Step(1);
    TestClient again(server, "anna");
    EXPECT_THAT(told(again), ElementsAre()) << "she has already read them";
}

namespace {
double longestTime = 0;  // the longest time that a world's clock has advanced at once
void Measure(Room&, double seconds) { longestTime = std::max(longestTime, seconds); }
const RoomClock watch{Measure};
}  // namespace

TEST(Session, EachVisitStartsAfresh) {
    longestTime = 0;
    TestServer server;
    TestClient anna(server, "anna"), ben(server, "ben");
    for (TestClient* client : {&anna, &ben}) {
        client->LogIn();
        client->Enter("MEADOW");
        client->Ask({Message("RtP")});
    }
    PlayerData& record = server.server->OpenAccount("anna")->record;
    record.adminWantsToEditWorld = record.modWantsToGoThroughDoors = true;
    record.health = 5;
    struct Note {};
    Session& session = *server.server->FindSession(anna.playerId);
    session.Of<Note>();
    session.isBeaten = true;
    session.statusIcon = 3;
    session.checkPoint = session.securedItem = Vector2i{1, 1};
    bool isDone = false;
    session.Later(1000, [&] { isDone = true; });
    const auto visit = [&] {
        return server.Changes(
            [&] {
                anna.Enter("MEADOW");
                anna.Ask({Message("RtP")});
            },
            {.told = true});
    };
    EXPECT_EQ(anna.Changes(Message("LW"), {.told = true}), "anna hears LW; ben hears PL");
    EXPECT_EQ(std::tuple(session.statusIcon, session.checkPoint.has_value(), session.securedItem.has_value(),
                         session.Find<Note>(), isDone),
              std::tuple(0, false, false, nullptr, true));
    EXPECT_EQ(visit(), "ben hears AnP");
    EXPECT_LT(longestTime, 60) << "time stops in empty worlds";
    EXPECT_EQ(record.health, record.GetMaxHitPoints());
    EXPECT_FALSE(session.isBeaten);
    EXPECT_FALSE(record.adminWantsToEditWorld || record.modWantsToGoThroughDoors);
    EXPECT_EQ(visit(), "ben hears PL AnP") << "she entered the same world again";
}

// The menu shows everything that changed while the player was away.
TEST(Session, StartsWithEverythingTheMenuNeeds) {
    TestServer server;
    TestClient ann(server, "ann");
    const std::shared_ptr<Account> account = server.server->OpenAccount("ann");
    account->record.favoriteWorldList = {"MEADOW"};
    KeptDocument& ban = server.server->Document("gamebans", account->id);
    ban.content.Set("end", BrindleTime::Get().AddDays(3).ticks);
    ban.content.Set("reason", "Gambling");
    Room& best = server.server->OpenRoom("BEST", BasicWorldBiome::Forest);
    best.world.worldRatings.emplace_back().userId = "ben";
    best.world.worldRatings.back().rating = 5;
    server.server->Document("ratings", "BEST").content.Set("ben", BrindleTime::Get());
    server.server->Of<WorldRegister>().Note(best);
    Logins::SetAddress(*server.server, account->id, {"ann@example.com", true});
    const BSONObject menu = ann.Ask(Message("GPd").Add("CoID", "ann"), "GPd");
    BSONObject facts;
    for (const std::string& key : menu.Keys())
        if (key != NetStrings::PlayerDataKey && key != "U") facts.Set(key, menu[key]);
    EXPECT_EQ(InWords(facts),
              "BPl=1 T=in 3 days BPUR=Gambling Email=ann@example.com EmailVerified=true UN=PlayerD896 WN=MEADOW NV=1 "
              "WV=105683 Wo=BEST");
}

TEST(Session, AFailingTaskDoesNotAffectTheOthers) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    bool isDone = false;
    Session& session = *server.server->FindSession(ann.playerId);
    session.Later(0, [] { throw BSONError("there is no such block"); });
    session.Later(0, [&] { isDone = true; });
    ann.Ask();
    EXPECT_TRUE(isDone);
}
