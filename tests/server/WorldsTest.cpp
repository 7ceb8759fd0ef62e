// Which worlds a player can enter, what a new one costs, and the lists of worlds in the menu.
#include "model/config/Limits.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/NameValidity.h"
#include "model/items/Portals.h"
#include "model/transport/SessionState.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class Worlds : public testing::Test {
protected:
    Worlds() { ann.LogIn(); }
    PlayerData& Record() { return server.server->OpenAccount("ann")->record; }
    static std::string No(WorldJoinResult reason) { return fmt::format("refused: {}", int(reason)); }
    // The name of the world, or the reason for the refusal.
    static std::string Joins(TestClient& client, const Message& request) {
        const BSONObject answer = client.Ask(request, "TTjW");
        const auto result = WorldJoinResult(answer["JR"].int32Value());
        return result == WorldJoinResult::Ok ? answer["WN"].stringValue() : No(result);
    }
    static std::string Listed(TestClient& client, const char* id) {
        const BSONObject list = client.Ask(Message(id), id);
        const auto names = list["W"].stringListValue();
        const auto counts = list["Ct"].int32ListValue();
        std::string text;
        for (std::size_t i = 0; i < names.size(); i++) text += fmt::format("{} {} ", names[i], counts[i]);
        return text;
    }

    TestServer server;
    TestClient ann{server, "ann"};
};
}  // namespace

TEST_F(Worlds, OfARareTypeCostGemsOnce) {
    const int price = ConfigData::GetBiomeGenerationPrice(BasicWorldBiome::Winter);
    const auto enter = [&](const char* name) {
        ann.Ask({Message("LW")});
        return ann.Ask(Message("TTjW").Add("W", name).Add(NetStrings::WorldBiome, BasicWorldBiome::Winter), "TTjW");
    };
    const auto kind = [&](const char* name) { return server.server->FindRoom(name)->world.worldBackground; };
    Record().gems = price;
    EXPECT_EQ(BasicWorldBiome(enter("SNOW")[NetStrings::WorldBiome].int32Value()), BasicWorldBiome::Winter);
    EXPECT_EQ(Record().gems, 0);
    EXPECT_FALSE(enter("SNOW").ContainsKey(NetStrings::WorldBiome)) << "otherwise the client would pay again";
    Record().gems = price - 1;
    EXPECT_EQ(BasicWorldBiome(enter("GRASS")[NetStrings::WorldBiome].int32Value()), BasicWorldBiome::Forest);
    EXPECT_EQ(Record().gems, price - 1);
    EXPECT_NE(kind("SNOW"), kind("GRASS"));
}

TEST_F(Worlds, TheServerDecidesWhereAPortalLeads) {
    ann.Enter("MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i near = world.playerStartPosition + Vector2i{1, 0}, far = near + Vector2i{9, 0};
    for (const Vector2i p : {near, far}) {
        world.SetBlock(None, p);
        world.SetBlock(Portal, p);
        As<IPortal>(world.GetWorldItemData(p))->targetWorldID = "HILL";
    }
    IPortal forged = *As<IPortal>(world.GetWorldItemData(near));
    forged.targetWorldID = "ELSEWHERE";
    EXPECT_EQ(Joins(ann, Message("TTJWC").Add(forged).Add(far)), No(WorldJoinResult::NotValidWorldName));
    EXPECT_EQ(Joins(ann, Message("TTJWC").Add(forged).Add(near + Vector2i{0, 1})),
              No(WorldJoinResult::NotValidWorldName))
        << "there is no portal";
    EXPECT_EQ(Joins(ann, Message("TTJWC").Add(forged).Add(near)), "HILL");
}

TEST_F(Worlds, RandomJoinsLeadToOthersAndNeverIntoAClosedWorld) {
    TestClient ben{server, "ben"};
    ben.LogIn();
    server.server->Document("closed", "worlds").content.Set("CLOSED", true);
    EXPECT_EQ(Joins(ben, Message("TTJWR")), "VANTORASTATION") << "there are no other worlds yet";
    Record().playerAdminStatus = AdminStatus::Moderator;
    ann.Enter("CLOSED");
    EXPECT_EQ(Joins(ben, Message("TTJWR")), "VANTORASTATION");
    ann.Enter("MEADOW");
    EXPECT_EQ(Joins(ben, Message("TTJWR")), "MEADOW");
}

TEST_F(Worlds, CanHaveAnyNameTheMenuAccepts) {
    const std::vector<std::string> names{"[HOME]", "^_^", "{A-1}"};
    for (const std::string& name : names) {
        EXPECT_EQ(WorldNameChecker::Validate(name), NameValidity::Ok);
        EXPECT_EQ(Joins(ann, Message("TTjW").Add("W", name)), name);
        ann.Ask({Message("LW")});
    }
    server.Restart();
    for (const std::string& name : names) EXPECT_TRUE(server.server->IsWorldKnown(name)) << name;
}

// Portals may still lead to a name that has been banned since.
TEST_F(Worlds, AreNotCreatedWithABannedName) {
    EXPECT_EQ(Joins(ann, Message("TTjW").Add("W", "BASTARD")), No(WorldJoinResult::NotValidWorldName));
    EXPECT_FALSE(server.server->IsWorldKnown("BASTARD"));
}

TEST_F(Worlds, AreFullWithFiftyPlayers) {
    ann.Enter("MEADOW");
    Room& room = *server.server->FindRoom("MEADOW");
    TestClient ben{server, "ben"};
    ben.LogIn();
    Session* one = room.players.at(0);
    room.players.resize(50, one);
    EXPECT_EQ(Joins(ben, Message("TTjW").Add("W", "MEADOW")), No(WorldJoinResult::TooManyPlayersInWorld));
    EXPECT_EQ(Joins(ben, Message("TTJWR")), "VANTORASTATION") << "there is room here";
    room.players.resize(49);
    EXPECT_EQ(Joins(ben, Message("TTjW").Add("W", "MEADOW")), "MEADOW");
    Session* other = server.server->FindSession(ben.playerId);
    room.players.resize(50, other);
    EXPECT_EQ(Joins(ann, Message("TTjW").Add("W", "MEADOW")), "MEADOW") << "the settings may have changed";
    room.players = {one, other};
}

TEST_F(Worlds, AreListedWithTheirPlayers) {
    TestClient ben{server, "ben"};
    ben.LogIn();
    for (const char* name : {"ONE", "TWO", "ONE"}) ann.Enter(name);
    ben.Enter("ONE");
    EXPECT_EQ(Listed(ann, "GRW"), "ONE 2 TWO 0 ");
    EXPECT_EQ(Listed(ben, "GRW"), "ONE 2 ");
    EXPECT_EQ(Listed(ann, "GAW"), "ONE 2 ");

    ann.Ask({Message("SetFavoriteWorld"), Message("SetFavoriteWorld")});
    EXPECT_EQ(Listed(ann, "GFW"), "ONE 2 ");
    ann.Enter("TWO");
    ann.Ask({Message("SetFavoriteWorld")});
    EXPECT_EQ(Listed(ann, "GFW"), "ONE 1 TWO 1 ");
    ann.Ask({Message("RemoveFavoriteWorld")});
    EXPECT_EQ(Listed(ann, "GFW"), "ONE 1 ");

    const std::size_t most = ConfigData::favoriteWorldListMaxCount;
    Record().favoriteWorldList.resize(most - 1, "ONE");
    for (int time = 0; time < 2; time++) {
        ann.Ask({Message("SetFavoriteWorld")});
        EXPECT_EQ(Record().favoriteWorldList.size(), most) << "there was room for one more";
        ann.Enter("THREE");
        EXPECT_EQ(ann.Changes(Message("SetFavoriteWorld")), "");
        EXPECT_FALSE(ann.Await("SetFavoriteWorld")["S"].boolValue());
        ann.Enter("TWO");
        ann.Ask({Message("RemoveFavoriteWorld")});
        EXPECT_EQ(Record().favoriteWorldList.size(), most - 1);
    }
}
