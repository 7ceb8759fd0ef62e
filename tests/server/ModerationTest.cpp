// Who is on the staff, what players report, and what staff can read.
#include <gmock/gmock.h>

#include "base/Log.h"
#include "localserver/Limits.h"
#include "localserver/answers/Logins.h"
#include "model/config/text/NameValidity.h"
#include "model/data/PlayerReport.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

namespace {
class Moderation : public testing::Test {
protected:
    Moderation() {
        for (TestClient* client : {&ann, &ben, &cid}) client->LogIn();
    }
    ~Moderation() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }

    void MakeStaff(const TestClient& client, AdminStatus rank) {
        server.server->FindSession(client.playerId)->account->record.playerAdminStatus = rank;
    }
    static Message Complaint(const TestClient& about, const std::string& text) {
        return Message("ChatReport")
            .Add("U", std::string("somebody else"))
            .Add("TuID", about.playerId)
            .Add(NetStrings::message, text)
            .Add(NetStrings::WorldNameKey, std::string("ELSEWHERE"))
            .Add("ReportReason", std::string("Gambling"))
            .Add("ReportAdditionalInfo", std::string("from the chat"));
    }
    static std::vector<PlayerReport> Read(TestClient& staff, const std::string& reasons = "", int minutes = 60) {
        const BSONObject answer = staff.Ask(Message("QueryReportsByAdmin")
                                                .Add("QueryReportsByAdminTimeValue", minutes)
                                                .Add("QueryReportsByAdminReasonsValue", reasons),
                                            "QueryReportsByAdmin");
        return PlayerReport::Read(answer["QueryReportResult"].stringValue());
    }

    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"}, cid{server, "cid"};
};

AdminStatus RankIn(const std::filesystem::path& folder, const Server::Options& staff, const char* identity) {
    Server::Options options = staff;
    options.folder = folder;
    options.port = 0;
    return Server(options).OpenAccount(identity)->record.playerAdminStatus;
}
}  // namespace

TEST_F(Moderation, StaffRightsBelongToThePlayerNotToTheName) {
    const std::string name = server.server->OpenAccount("ann")->name;
    server.server = nullptr;
    const auto rank = [&](const Server::Options& staff, const char* identity) {
        return RankIn(server.folder, staff, identity);
    };
    EXPECT_EQ(rank({.admins = {name}}, "ann"), AdminStatus::Admin);
    EXPECT_EQ(rank({.admins = {name}}, "ben"), AdminStatus::None);
    EXPECT_EQ(rank({.moderators = {"2"}}, "ben"), AdminStatus::Moderator);
    EXPECT_EQ(rank({.moderators = {"2"}}, "ann"), AdminStatus::None) << "she is no longer an admin";
    EXPECT_EQ(rank({.moderators = {"*"}}, "newcomer"), AdminStatus::Moderator);

    server.Restart();
    for (const auto& [identity, newName] : {std::pair("ann", std::string("Anna")), std::pair("ben", name)})
        EXPECT_EQ(Logins::Rename(*server.server, *server.server->OpenAccount(identity), newName), NameValidity::Ok);
    server.server = nullptr;
    std::string log;
    ListenToLog([&](LogLevel, const std::string& line) { log += line + "\n"; });
    EXPECT_EQ(rank({.admins = {name}}, "ann"), AdminStatus::Admin);
    ListenToLog({});
    EXPECT_THAT(log, testing::HasSubstr("Anna is an administrator, first listed as " + name));
    EXPECT_EQ(rank({.admins = {name}}, "ben"), AdminStatus::None) << "he has only taken over her first name";

    // A listed name that nobody has when the server starts gives no rights to a player who takes it later.
    Server later({.folder = server.folder, .port = 0, .admins = {"Queen"}});
    const auto taker = later.OpenAccount("cid");
    taker->name = "Queen";
    EXPECT_EQ(later.OpenAccount("cid")->record.playerAdminStatus, AdminStatus::None);
}

TEST_F(Moderation, StaffCanReadReports) {
    for (TestClient* client : {&ben, &cid}) client->Enter("MEADOW");
    World& meadow = server.server->FindRoom("MEADOW")->world;
    meadow.SetBlock(BlockType::LockWorld, meadow.playerStartPosition + Vector2i{1, 2}, LayerType::Block,
                    {cid.playerId, "CID"});
    ben.Ask({Complaint(cid, "give me; all ~ your <b>gems</b> 😀"),
             Message("WorldReport")
                 .Add(NetStrings::WorldNameKey, std::string("ELSEWHERE"))
                 .Add("ReportAdditionalInfo", std::string(600, 'x')),
             Complaint(ben, "myself"),
             Message("KickReport")
                 .Add(NetStrings::WorldNameKey, std::string("../players/X"))
                 .Add("ReportAdditionalInfo", std::string("nowhere"))});
    MakeStaff(ann, AdminStatus::Moderator);
    std::vector<PlayerReport> reports = Read(ann);
    ASSERT_EQ(reports.size(), 2);
    EXPECT_EQ(reports[0].reporterName, server.server->OpenAccount("ben")->name);
    EXPECT_EQ(reports[0].message, "give me all  your <b>gems</b> 😀");
    EXPECT_EQ(reports[0].place, "MEADOW") << "where he really is, whatever the report says";
    EXPECT_EQ(std::tuple(reports[0].reporterId, reports[0].targetId), std::tuple(ben.playerId, cid.playerId));
    EXPECT_EQ(std::tuple(reports[1].reason, reports[1].targetName, reports[1].targetId, reports[1].note.size()),
              std::tuple("World", "MEADOW", cid.playerId, PlayerReport::longestText));
    EXPECT_EQ(Read(ann, "World;Scamming;").size(), 1);
    EXPECT_EQ(Read(ann, "Scamming;").size(), 0);
    const DateTime now = BrindleTime::Get();
    BrindleTime::SetTimeOffset(now + TimeSpan::FromMinutes(30), 0, 0);
    EXPECT_EQ(Read(ann, "", 10).size(), 0) << "the reports are older";
    BrindleTime::SetTimeOffset(now.AddDays(0.9), 0, 0);
    EXPECT_EQ(Read(ann, "", 60).size(), 0);
    EXPECT_EQ(Read(ann, "", 1440).size(), 2) << "yesterday's reports are included";
    BrindleTime::SetTimeOffset(now, 0, 0);

    const auto resolve = [&](TestClient& client) {
        client.Ask({Message("MarkReportAsResolvedByAdmin")
                        .Add("MarkReportAsResolvedByAdminTimestampValue", reports[0].time)
                        .Add("MarkReportAsResolvedByAdminFormattedDayValue", reports[0].day)});
    };
    resolve(ben);
    EXPECT_EQ(Read(ann)[0].resolution, "") << "he isn't on the staff";
    resolve(ann);
    MakeStaff(cid, AdminStatus::Admin);
    resolve(cid);  // now the report is closed
    server.Restart();
    TestClient again{server, "ann"};
    again.LogIn();
    MakeStaff(again, AdminStatus::Admin);
    reports = Read(again);
    ASSERT_EQ(reports.size(), 2);
    EXPECT_THAT(reports[0].resolution, testing::StartsWith(server.server->OpenAccount("ann")->name + "*"));
    EXPECT_EQ(reports[1].resolution, "");
}

TEST_F(Moderation, ReportsAreLimitedAndOnlyForStaff) {
    ben.Enter("MEADOW");
    for (int i = 0; i < 25; i++) ben.Ask({Complaint(cid, std::to_string(i))});
    cid.Enter("MEADOW");
    cid.Ask({Complaint(ben, "he never stops").Add(NetStrings::WorldNameKey, "GLOBAL")});
    for (const BSONObject& answer : cid.Ask({Message("QueryReportsByAdmin")
                                                 .Add("QueryReportsByAdminTimeValue", 60)
                                                 .Add("QueryReportsByAdminReasonsValue", std::string())}))
        EXPECT_NE(answer["ID"].stringValue(), "QueryReportsByAdmin");
    MakeStaff(ann, AdminStatus::Admin);
    const std::vector<PlayerReport> reports = Read(ann);
    ASSERT_EQ(reports.size(), 21);
    EXPECT_EQ(reports.back().message, "he never stops");
    EXPECT_EQ(reports.back().place, NetStrings::LocationNone);
    std::set<std::string> times;
    for (const PlayerReport& each : reports) times.insert(each.time);
    EXPECT_EQ(times.size(), reports.size()) << "staff refer to reports by their times";

    // On a busy day they get the newest reports.
    std::vector<std::unique_ptr<TestClient>> others;
    for (int i = 0; i < 10; i++) {
        TestClient& client = *others.emplace_back(std::make_unique<TestClient>(server, "other" + std::to_string(i)));
        client.LogIn();
        client.Ask(std::vector(20, Complaint(ben, std::to_string(i))));
    }
    EXPECT_EQ(Read(ann).size(), 200);
    EXPECT_EQ(Read(ann).back().message, "9");
}

TEST_F(Moderation, AWorldBanEndsAfterADay) {
    for (TestClient* client : {&ann, &ben}) client->Enter("MEADOW");
    MakeStaff(ann, AdminStatus::Moderator);
    ann.Ask({Message("BPl").Add("U", ben.playerId), Message("KPl").Add("U", ben.playerId)});
    EXPECT_EQ(ben.Await("KPl")[NetStrings::WorldNameKey].stringValue(), "MEADOW");
    const auto join = [&] {
        return ben.Ask(Message("TTjW").Add("W", std::string("MEADOW")), "TTjW")["JR"].int32Value();
    };
    EXPECT_EQ(join(), 5);
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1.01), 0, 0);
    EXPECT_EQ(join(), 0);
}

TEST_F(Moderation, AGameBanAppliesInAllWorldsUntilItEnds) {
    const auto ban = [&](TestClient& from, const TestClient& whom, int seconds) {
        return from.Ask({Message("BanPlayerFromGame")
                             .Add("U", whom.playerId)
                             .Add(NetStrings::BanFromGameReasonValue, std::string("Gambling"))
                             .Add(NetStrings::BanFromGameDurationValue, seconds)});
    };
    const auto join = [](TestClient& client) {
        return client.Ask(Message("TTjW").Add("W", std::string("FOREST")), "TTjW");
    };
    ben.Enter("MEADOW");
    ban(cid, ben, 3600);
    EXPECT_EQ(join(ben)["JR"].int32Value(), 0) << "only staff can ban";
    ben.Enter("MEADOW");

    MakeStaff(ann, AdminStatus::Moderator);
    MakeStaff(cid, AdminStatus::Admin);
    ban(ann, cid, 3600);
    ann.Await("TryingToMessWithAnAdmin");
    for (TestClient* each : {&ann, &cid}) each->Enter("MEADOW");
    ann.Ask({Message("KPl").Add("U", cid.playerId)});  // Ben is in disguise, so she may try
    ann.Await("TryingToMessWithAnAdmin");
    EXPECT_EQ(join(cid)["JR"].int32Value(), 0);

    const DateTime before = BrindleTime::Get();
    ban(ann, ben, 1000 * 86400);
    const BSONObject news = ben.Await("KPl");
    EXPECT_FALSE(server.server->FindSession(ben.playerId)->room) << "he has been removed";
    EXPECT_EQ(news[NetStrings::BanState].stringValue(), "Universal");
    EXPECT_EQ(news[NetStrings::BanFromGameReasonValue].stringValue(), "Gambling");
    EXPECT_EQ((DateTime::FromTicks(news[NetStrings::Timestamp].int64Value()) - before).Days(), 30)
        << "only admins can ban for longer";

    server.Restart();
    TestClient again{server, "ben"};
    again.LogIn();
    EXPECT_EQ(join(again)["BPUR"].stringValue(), "Gambling");
    BrindleTime::SetTimeOffset(before.AddDays(30.1), 0, 0);
    EXPECT_EQ(join(again)["JR"].int32Value(), 0);
}

TEST_F(Moderation, AModeratorCanBanTwentyPlayersADay) {
    MakeStaff(ann, AdminStatus::Moderator);
    const auto ban = Message("BanPlayerFromGame")
                         .Add("U", ben.playerId)
                         .Add(NetStrings::BanFromGameReasonValue, std::string())
                         .Add(NetStrings::BanFromGameDurationValue, 3600);
    const auto isRefused = [&] {
        const std::vector<BSONObject> answers = ann.Ask({ban});
        return std::ranges::any_of(answers,
                                   [](const auto& each) { return each["ID"].stringValue() == "BanLimitExceeded"; });
    };
    for (int i = 0; i < 20; i++) EXPECT_FALSE(isRefused()) << i;
    EXPECT_TRUE(isRefused());
    MakeStaff(ann, AdminStatus::Admin);
    EXPECT_FALSE(isRefused()) << "there is no limit for admins";
    MakeStaff(ann, AdminStatus::Moderator);
    EXPECT_TRUE(isRefused());
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1), 0, 0);
    EXPECT_FALSE(isRefused());
}

TEST_F(Moderation, WarningsWaitForAbsentPlayers) {
    MakeStaff(ann, AdminStatus::Moderator);
    const auto warning =
        Message("WarnPlayer").Add("U", ben.playerId).Add(NetStrings::ReasonForWarning, std::string("Spamming"));
    cid.Ask({warning});
    for (const char* reason : {"Spamming", "Scamming"})
        ann.Ask({Message("WarnPlayer").Add("U", ben.playerId).Add(NetStrings::ReasonForWarning, reason)});
    const auto readIn = [&](const char* world) {
        ben.Enter(world);
        std::vector<std::string> reasons;
        for (const auto& news : {ben.Ask({Message("RtP")}), ben.Ask()})
            for (const BSONObject& each : news)
                if (each["ID"].stringValue() == "WarnPlayer")
                    reasons.push_back(each[NetStrings::ReasonForWarning].stringValue());
        return reasons;
    };
    EXPECT_THAT(readIn("MEADOW"), testing::ElementsAre("Spamming", "Scamming")) << "only those from staff";
    {
        const Lowered patience{Limits::longestSilenceOfDevice, 0.0};  // as if his device were asleep
        ann.Ask({warning});
    }
    EXPECT_THAT(readIn("FOREST"), testing::ElementsAre("Spamming")) << "each warning is shown once";
}

TEST_F(Moderation, WarningsAndStaffKillsTakeEffectAtOnce) {
    for (TestClient* client : {&ann, &ben, &cid}) client->Enter("MEADOW"), client->Ask({Message("RtP")});
    const Message kill = Message("AdminKillPlayer").Add("U", ben.playerId),
                  warning = Message("WarnPlayer")
                                .Add("U", ben.playerId)
                                .Add(NetStrings::ReasonForWarning, std::string("Spamming"));
    const auto hasFallen = [&] {
        const std::vector<BSONObject> news = ben.Ask();
        return std::ranges::any_of(news, [](const BSONObject& each) { return each["ID"].stringValue() == "UD"; });
    };
    cid.Ask({kill, warning});
    EXPECT_FALSE(hasFallen()) << "he isn't on the staff";
    MakeStaff(ann, AdminStatus::Moderator);
    ann.Ask({warning});
    EXPECT_EQ(ben.Await("WarnPlayer")[NetStrings::ReasonForWarning].stringValue(), "Spamming");
    ann.Ask({kill});
    EXPECT_TRUE(hasFallen());
    ann.Enter("ELSEWHERE");
    ann.Ask({kill});
    EXPECT_FALSE(hasFallen()) << "she is in another world";
}
