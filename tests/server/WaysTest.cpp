// The server only believes a new position if there is an open way to it, or a portal that lets the player pass.
#include "base/Time.h"
#include "localserver/answers/Bans.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Portals.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// Two rooms in solid stone, five tiles wide, next to each other.
class Ways : public testing::Test {
protected:
    Ways() {
        server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest);  // the walls were there before her visit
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
    // Returns whether the server believes it.
    bool GoesTo(Vector2i p) {
        anna.Ask({Place(p)});
        return server.server->FindSession(anna.playerId)->MapPoint() == p;
    }

    TestServer server;
    TestClient anna{server, "anna"};
    const Vector2i left{20, 40}, right = left + Vector2i{7, 0};
};
}  // namespace

TEST_F(Ways, DoNotLeadThroughWalls) {
    EXPECT_TRUE(GoesTo(left + Vector2i{3, 1}));
    EXPECT_FALSE(GoesTo(right));
    server.server->FindSession(anna.playerId)->checkPoint = right;
    EXPECT_TRUE(GoesTo(right)) << "this is her checkpoint";
    server.server->FindSession(anna.playerId)->checkPoint.reset();
    EXPECT_TRUE(GoesTo(left));
    EXPECT_FALSE(GoesTo(left + Vector2i{2, -3}));  // into the ground
    for (int down = 1; down < 8; down++) GoesTo(left + Vector2i{2, -down});
    EXPECT_GE(server.server->FindSession(anna.playerId)->MapPoint().y, left.y - 1);
    EXPECT_TRUE(GoesTo(left + Vector2i{4, 0}));
    World().SetBlock(None, left + Vector2i{5, 0});  // a tunnel is dug, and closed again behind her
    EXPECT_TRUE(GoesTo(right));
    World().SetBlock(Granite, left + Vector2i{5, 0});
    EXPECT_TRUE(GoesTo(left)) << "her client may not know that it is closed";
}

// On a slow connection a packet contains a whole way, with the latest position first.
TEST_F(Ways, ItemsAlongAWayCanBePickedUp) {
    const Vector2i end = left + Vector2i{4, 0};
    const int id = World().AddCollectable({SoilBlock, 7, InventoryItemType::Block}, left).id;
    const Message take = Message("C").Add(CollectableData::idKey, id);
    ASSERT_TRUE(GoesTo(end));
    EXPECT_EQ(anna.Changes(take), "") << "it is too far away";
    const auto packet = [&](Vector2i turn) {
        return std::vector{Message("mp").Add("pM", std::vector{turn, end}), Place(end), take};
    };
    const PlayerData& record = server.server->OpenAccount("anna")->record;
    const int before = record.GetCount(InventoryKey(SoilBlock));
    anna.Ask(packet(right));
    EXPECT_EQ(record.GetCount(InventoryKey(SoilBlock)), before) << "her way didn't lead past it";
    anna.Ask(packet(left));
    EXPECT_EQ(record.GetCount(InventoryKey(SoilBlock)), before + 7);

    std::vector<Vector2i> toAndFro;
    for (int i = 0; i < 100; i++) toAndFro.push_back(left + Vector2i{i % 5, 0});
    const Vector2i above = left + Vector2i{0, 2};
    anna.Ask({Message("mp").Add("pM", toAndFro), Place(above)});
    EXPECT_EQ(server.server->FindSession(anna.playerId)->MapPoint(), above) << "she was running to and fro";
}

TEST_F(Ways, LeadThroughALockedDoorForPlayersWithRights) {
    const Vector2i door = left + Vector2i{5, 0};
    const int id = World().AddCollectable({SoilBlock, 7, InventoryItemType::Block}, door + Vector2i{1, 0}).id;
    ASSERT_TRUE(GoesTo(door - Vector2i{1, 0}));
    const Message take = Message("C").Add(CollectableData::idKey, id);
    EXPECT_EQ(anna.Changes(take), "") << "it is behind the wall";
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
    EXPECT_TRUE(GoesTo(left)) << "she can leave again";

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
    EXPECT_TRUE(GoesTo(right)) << "it was open on her client";
}

TEST_F(Ways, LeadThroughAPortalForPlayersWithThePassword) {
    const Vector2i in = left + Vector2i{2, 0}, out = right + Vector2i{1, 0};
    for (const Vector2i p : {in, out}) World().SetBlock(PortalPassword, p);
    auto& portal = *As<PortalPasswordData>(World().GetWorldItemData(in));
    portal.targetWorldID = "meadow";  // the same world
    portal.targetEntryPointID = "OUT";
    As<PortalPasswordData>(World().GetWorldItemData(out))->entryPointID = "OUT";
    EXPECT_FALSE(GoesTo(out)) << "she hasn't entered the portal";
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

TEST_F(Ways, ContinueWhereAPlayerWasSummoned) {
    EXPECT_FALSE(GoesTo(right));
    Warp(*server.server->FindSession(anna.playerId), right, "");
    EXPECT_TRUE(GoesTo(right + Vector2i{1, 0}));
}

// Otherwise anybody could start a visit behind any wall.
TEST_F(Ways, OnlyAnOpenPortalLeadsToItsEntrance) {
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
    for (int i = 0; i < 12; i++) {  // more worlds than the server remembers
        portal.targetWorldID = "WORLD" + std::to_string(i);
        anna.Enter("HILL");
    }
    portal.targetWorldID = "meadow";
    portal.targetEntryPointID = "Vault";
    portal.isLocked = true;
    other.SetBlock(LockWorld, p + Vector2i{0, 3}, LayerType::Block, {"somebody", "SOMEBODY"});
    EXPECT_EQ(arrives("HILL"), left) << "the portal is locked";
    portal.isLocked = false;
    EXPECT_EQ(arrives("HILL"), entrance);
}
