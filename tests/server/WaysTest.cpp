// Who says that he is somewhere has come there on an open way, or through a portal that let him pass.
#include "base/Time.h"
#include "localserver/answers/Bans.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Portals.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// Two rooms of stone, five tiles wide, side by side.
class Ways : public testing::Test {
protected:
    Ways() {
        server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest);  // its walls are older than any visit
        for (int x = -1; x <= 11; x++)
            for (int y = -1; y <= 3; y++) {
                const bool isWall = x % 6 == 5 || x == -1 || y < 0 || y == 3;
                World().SetBlock(None, left + Vector2i{x, y});
                World().SetBlock(None, left + Vector2i{x, y}, LayerType::Water);
                if (isWall) World().SetBlock(Granite, left + Vector2i{x, y});
            }
        World().playerStartPosition = left;
        World().SetBlock(LockWorld, left + Vector2i{0, 2}, LayerType::Block, {"somebody", "SOMEBODY"});
        anna.LogIn();
        anna.Enter("MEADOW");
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    static Message Place(Vector2i p) {
        return Message("mP")
            .Add("x", double(tileSize * float(p.x)))
            .Add("y", double(tileSize * (float(p.y) - 0.5f)))
            .Add("a", 1)
            .Add("d", 1);
    }
    // Whether the server believes it.
    bool GoesTo(Vector2i p) {
        anna.Ask({Place(p)});
        return server.server->FindSession(anna.playerId)->MapPoint() == p;
    }

    TestServer server;
    TestClient anna{server, "anna"};
    const Vector2i left{20, 40}, right = left + Vector2i{7, 0};
};
}  // namespace

TEST_F(Ways, LeadThroughNoWall) {
    EXPECT_TRUE(GoesTo(left + Vector2i{3, 1}));
    EXPECT_FALSE(GoesTo(right));
    server.server->FindSession(anna.playerId)->checkPoint = right;
    EXPECT_TRUE(GoesTo(right)) << "she comes back to life there";
    server.server->FindSession(anna.playerId)->checkPoint.reset();
    EXPECT_TRUE(GoesTo(left));
    EXPECT_FALSE(GoesTo(left + Vector2i{2, -3}));  // into the ground
    for (int down = 1; down < 8; down++) GoesTo(left + Vector2i{2, -down});
    EXPECT_GE(server.server->FindSession(anna.playerId)->MapPoint().y, left.y - 1);
    EXPECT_TRUE(GoesTo(left + Vector2i{4, 0}));
    World().SetBlock(None, left + Vector2i{5, 0});  // somebody digs, and closes it again behind her
    EXPECT_TRUE(GoesTo(right));
    World().SetBlock(Granite, left + Vector2i{5, 0});
    EXPECT_TRUE(GoesTo(left)) << "she may not know of it yet";
}

// The line was slow, and a packet begins with its newest place.
TEST_F(Ways, TakeAlongWhatLiesOnThem) {
    const Vector2i end = left + Vector2i{4, 0};
    const int id = World().AddCollectable({SoilBlock, 7, InventoryItemType::Block}, left).id;
    const Message take = Message("C").Add(CollectableData::idKey, id);
    ASSERT_TRUE(GoesTo(end));
    EXPECT_EQ(anna.Changes(take), "") << "it lies too far away";
    const auto packet = [&](Vector2i turn) {
        return std::vector{Message("mp").Add("pM", std::vector{turn, end}), Place(end), take};
    };
    const PlayerData& record = server.server->OpenAccount("anna")->record;
    const int before = record.GetCount(InventoryKey(SoilBlock));
    anna.Ask(packet(right));
    EXPECT_EQ(record.GetCount(InventoryKey(SoilBlock)), before) << "she wasn't there";
    anna.Ask(packet(left));
    EXPECT_EQ(record.GetCount(InventoryKey(SoilBlock)), before + 7);

    std::vector<Vector2i> toAndFro;
    for (int i = 0; i < 100; i++) toAndFro.push_back(left + Vector2i{i % 5, 0});
    const Vector2i above = left + Vector2i{0, 2};
    anna.Ask({Message("mp").Add("pM", toAndFro), Place(above)});
    EXPECT_EQ(server.server->FindSession(anna.playerId)->MapPoint(), above) << "she ran long, but not far";
}

TEST_F(Ways, LeadThroughALockedDoorForWhoMayUnlockIt) {
    const Vector2i door = left + Vector2i{5, 0};
    const int id = World().AddCollectable({SoilBlock, 7, InventoryItemType::Block}, door + Vector2i{1, 0}).id;
    ASSERT_TRUE(GoesTo(door - Vector2i{1, 0}));
    const Message take = Message("C").Add(CollectableData::idKey, id);
    EXPECT_EQ(anna.Changes(take), "") << "it lies behind the wall";
    World().SetBlock(None, door);
    World().SetBlock(Door, door);
    EXPECT_FALSE(GoesTo(right));
    EXPECT_EQ(anna.Changes(take), "");
    As<LockData>(World().GetWorldItemData(left + Vector2i{0, 2}))->playerWhoOwnsLockId = anna.playerId;
    EXPECT_NE(anna.Changes(take), "");
    EXPECT_TRUE(GoesTo(right));
}

TEST_F(Ways, LeadThroughADoorForItsGuests) {
    const Vector2i door = left + Vector2i{5, 0};
    World().SetBlock(None, door);
    World().SetBlock(DoorLevel, door);
    auto& guests = *As<IDoorLevelVIP>(World().GetWorldItemData(door));
    guests.minLevel = 50;
    EXPECT_FALSE(GoesTo(right));
    guests.minLevel = 1;
    EXPECT_TRUE(GoesTo(right));
    guests.minLevel = 50;
    EXPECT_TRUE(GoesTo(left)) << "she gets out again";

    anna.Enter("MEADOW");
    World().SetBlock(BonusDoorVIP, door);
    EXPECT_FALSE(GoesTo(right));
    server.server->OpenAccount("anna")->record.IncreaseVipTime(1);
    EXPECT_TRUE(GoesTo(right));
}

TEST_F(Ways, LeadThroughADoorThatWasOpenForAMoment) {
    const Vector2i door = left + Vector2i{5, 0};
    World().SetBlock(None, door);
    World().SetBlock(Door, door);
    ASSERT_TRUE(GoesTo(left + Vector2i{3, 0}));
    ASSERT_FALSE(GoesTo(right));
    bool& isLocked = As<IDoor>(World().GetWorldItemData(door))->isLocked;
    isLocked = false;  // by a wire
    server.Pass("MEADOW", 0.1);
    isLocked = true;
    EXPECT_TRUE(GoesTo(right)) << "she saw it open";
}

TEST_F(Ways, LeadThroughAPortalForWhoKnowsItsPassword) {
    const Vector2i in = left + Vector2i{2, 0}, out = right + Vector2i{1, 0};
    for (const Vector2i p : {in, out}) World().SetBlock(PortalPassword, p);
    auto& portal = *As<PortalPasswordData>(World().GetWorldItemData(in));
    portal.targetWorldID = "meadow";  // this one
    portal.targetEntryPointID = "OUT";
    As<PortalPasswordData>(World().GetWorldItemData(out))->entryPointID = "OUT";
    EXPECT_FALSE(GoesTo(out)) << "it leads there, but nobody went in";
    ASSERT_TRUE(GoesTo(in));
    TestClient owner{server, "owner"};
    owner.LogIn();
    As<LockData>(World().GetWorldItemData(left + Vector2i{0, 2}))->playerWhoOwnsLockId = owner.playerId;
    owner.Enter("MEADOW");
    owner.Ask({Message("PortalPassChange").Add(in).Add("Pw", "cats")});
    while (!portal.hasPassword) owner.Ask();
    const auto goesThroughAfter = [&](const char* password) {
        anna.Ask(Message("PPa").Add(in).Add("Pw", password), "PPa");
        anna.Ask({Message("PAoP").Add(in)});
        return GoesTo(out);
    };
    EXPECT_FALSE(goesThroughAfter("dogs"));
    portal.isLocked = true;
    EXPECT_FALSE(goesThroughAfter("cats"));
    portal.isLocked = false;
    EXPECT_TRUE(goesThroughAfter("cats"));
    EXPECT_EQ(owner.Await("PAoP")["U"].stringValue(), anna.playerId);
}

TEST_F(Ways, LeadOnFromWhereOneWasCalled) {
    EXPECT_FALSE(GoesTo(right));
    Warp(*server.server->FindSession(anna.playerId), right, "");
    EXPECT_TRUE(GoesTo(right + Vector2i{1, 0}));
}

// Else everybody could begin a visit behind any wall.
TEST_F(Ways, LeadToAnEntranceOnlyByAPortalThatOpensIt) {
    const Vector2i entrance = right + Vector2i{1, 0};
    World().SetBlock(Portal, entrance);
    As<IPortal>(World().GetWorldItemData(entrance))->entryPointID = "VAULT";
    const auto arrives = [&](const char* from) {
        if (from) anna.Enter(from);
        anna.Ask(Message("TTjW").Add("W", "MEADOW"), "TTjW");
        anna.Ask(Message("Gw").Add("W", "MEADOW").Add("eID", "VAULT"), "Gw");
        anna.Ask(Message("rOP"), "rOP");
        return server.server->FindSession(anna.playerId)->MapPoint();
    };
    EXPECT_EQ(arrives(nullptr), left);
    ::World& other = server.server->OpenRoom("HILL", BasicWorldBiome::Forest).world;
    const Vector2i p = other.playerStartPosition + Vector2i{1, 0};
    other.SetBlock(None, p);
    other.SetBlock(Portal, p);
    EXPECT_EQ(arrives("HILL"), left);
    auto& portal = *As<IPortal>(other.GetWorldItemData(p));
    for (int i = 0; i < 12; i++) {  // more than anybody remembers
        portal.targetWorldID = "WORLD" + std::to_string(i);
        anna.Enter("HILL");
    }
    portal.targetWorldID = "meadow";
    portal.targetEntryPointID = "Vault";
    portal.isLocked = true;
    other.SetBlock(LockWorld, p + Vector2i{0, 3}, LayerType::Block, {"somebody", "SOMEBODY"});
    EXPECT_EQ(arrives("HILL"), left) << "it is locked";
    portal.isLocked = false;
    EXPECT_EQ(arrives("HILL"), entrance);
}
