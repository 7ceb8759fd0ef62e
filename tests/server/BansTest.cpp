// Players who are kicked out of a world or banned, and for how long.
#include "model/config/rules/WorldTypes.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

TEST(Bans, WorldBansLastADayAndOnlyCountThere) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::LockWorld, world.playerStartPosition + Vector2i(1, 4), LayerType::Block,
                   {anna.playerId, "ANNA"});
    const auto joins = [&](const char* where) {
        return ben.Ask(Message("TTjW").Add("W", where).Add("WB", 0).Add("Amt", 0), "TTjW")["JR"].int32Value() == 0;
    };
    const auto about = [&](const char* id, const TestClient& whom) { return Message(id).Add("U", whom.playerId); };
    EXPECT_EQ(ben.Changes({about("KPl", anna), about("BPl", anna)}), "") << "the world is Anna's";
    ben.Enter("FOREST");
    EXPECT_EQ(server.Changes(
                  [&] {
                      anna.Ask({about("KPl", ben), about("BPl", ben), about("WP", ben)});
                  },
                  {.told = true}),
              "")
        << "Ben isn't there";
    ben.Enter("MEADOW");
    EXPECT_EQ(server.Changes([&] { ben.Ask({about("WP", anna)}); }, {.told = true}), "")
        << "the owner can't be summoned";
    EXPECT_EQ(server.Changes([&] { anna.Ask({about("WP", ben)}); }, {.told = true}), "anna hears DoPSE; ben hears WP");
    EXPECT_EQ(server.Changes([&] { anna.Ask({about("KPl", ben)}); }, {.told = true}), "anna hears PL; ben hears KPl");
    ben.Enter("MEADOW");
    EXPECT_EQ(anna.Changes(about("KPl", ben)), "");
    EXPECT_EQ(ben.Await("KPl")["BPl"].int32Value(), 0);
    EXPECT_TRUE(ben.Ask(Message("LW"), "LW")["forced"].boolValue()) << "a season's match would keep him there";
    ben.Await("SInv");  // his client has already taken out what he went on building with
    EXPECT_TRUE(joins("MEADOW")) << "he was kicked, not banned";
    ben.Enter("MEADOW");
    TestClient cid(server, "cid", "MEADOW");  // a moderator who has turned off these messages
    PlayerData& record = server.server->OpenAccount("cid")->record;
    record.playerAdminStatus = AdminStatus::Moderator;
    record.adminIsShowingKickBanInfo = false;
    EXPECT_EQ(anna.Changes(about("BPl", ben), {.times = true, .words = true}),
              "bans/MEADOW: ben - > in 24 hours; anna hears PL(U=ben Idx=1); ben hears KPl(BPl=1 WN=MEADOW "
              "BanState=World); cid hears PL(U=ben Idx=3)");
    const BSONObject refusal = ben.Ask(Message("TTjW").Add("W", "MEADOW"), "TTjW");
    EXPECT_GT(refusal[NetStrings::Timestamp].int64Value(), BrindleTime::Get().AddSeconds(86'000).ticks);
    EXPECT_FALSE(joins("MEADOW"));
    EXPECT_TRUE(joins("FOREST"));
    for (const auto& [hours, isOver] : {std::pair(23, false), {2, true}}) {
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(hours * 3600), 0, 0);
        EXPECT_EQ(joins("MEADOW"), isOver) << "after " << hours << " more hours";
    }
}

// A manipulated client tries every way in: by the world's name, by category, at random, or without asking first.
TEST(Bans, GameBansKeepPlayersOutOfEveryWorld) {
    TestServer server;
    TestClient ben(server, "ben", "MEADOW"), anna(server, "anna", "MEADOW");
    Account& account = *server.server->FindAccount(ben.playerId);
    for (const BlockType scroll : {BlockType::ConsumableRedScroll, BlockType::ConsumableBloodScroll})
        account.Add(InventoryKey(scroll), 5);
    const auto entered = [&] {
        std::set<std::string> worlds;
        for (int type = 0; type <= int(WorldType::Lounge); type++) {
            std::string name = ConfigData::GetWorldNameFromWorldType(WorldType(type));
            if (name.empty()) name = "MEADOW";
            for (const Message& way : {Message("TTjW").Add("W", name), Message("TTJWC").Add("W", name),
                                       Message("TTJWR"), Message("Gw").Add("eID", "").Add("W", name)}) {
                ben.Ask({Message("LW")});
                ben.Ask({way});
                if (const Room* room = server.server->FindSession(ben.playerId)->room)
                    worlds.insert(room->world.worldName);
            }
        }
        return worlds;
    };
    EXPECT_THAT(entered(), testing::IsSupersetOf({"MEADOW", "HANGAR", "NETHERWORLD", "DEEPNETHER"}));
    KeptDocument& ban = server.server->Document("gamebans", ben.playerId);
    ban.content.Set("end", BrindleTime::Get().AddDays(1).ticks);
    EXPECT_THAT(entered(), testing::IsEmpty());
}
