// Switches, wires and recalled blocks: all players see the same, and only those with rights can change it.
#include "model/items/Doors.h"
#include "model/items/SmallRecords.h"
#include "model/items/Wiring.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"
#include "tests/support/Describe.h"

using enum BlockType;

namespace {
// Anna owns the land, Ben is a visitor.
class Switches : public testing::Test {
protected:
    Switches() {
        anna.Ask({});
        place = World().playerStartPosition + Vector2i(1, 1);
        World().SetBlock(LockWorld, place + Vector2i(0, 3), LayerType::Block, {anna.playerId, "ANNA"});
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    int CountOf(const TestClient& client, InventoryKey key) {
        return server.server->OpenAccount(client.identity)->record.GetCount(key);
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Vector2i place;
};
}  // namespace

TEST_F(Switches, VisitorsCanOnlyPullPublicLevers) {
    World().SetBlock(WiringTriggerLever, place);
    auto* lever = As<IWiringTrigger>(World().GetWorldItemData(place));
    const auto pull = [&](TestClient& client) {
        BSONObject pulled = lever->GetAsBSON();
        pulled.Set("animOn", !lever->isAnimationOn);
        const bool before = lever->isAnimationOn;
        client.Ask(Message("WiT").Add("WiB", pulled).Add(place), "WiT");
        return lever->isAnimationOn != before;
    };
    EXPECT_TRUE(pull(ben));
    lever->canEveryoneUse = false;
    EXPECT_FALSE(pull(ben));
    EXPECT_TRUE(pull(anna));
}

// Clients notice it first.
TEST_F(Switches, AnybodyCanReportThatATrapIsBlocked) {
    World().SetBlock(SpikeTrap, place);
    const Vector2i front = place + Vector2i(0, 1);
    const WorldItem trap = World().GetWorldItemData(place);
    const auto set = [&](TestClient& client, bool isOn) {
        BSONObject record = trap->GetAsBSON();
        record.Set("animOn", isOn);
        const Message request = Message("WIU").Add("WiB", record).Add(place);
        return client.Changes({request, request});
    };
    trap->isAnimationOn = false;
    EXPECT_EQ(set(ben, true), "");
    EXPECT_EQ(set(anna, true), "MEADOW: (1,1).animOn false > true");
    World().SetBlock(None, front);
    EXPECT_EQ(set(ben, false), "") << "nothing blocks it";
    World().SetBlock(Granite, front);
    EXPECT_EQ(set(ben, false), "MEADOW: (1,1).animOn true > false");
}

TEST_F(Switches, ARefusedWireHasAReason) {
    const Vector2i lamp = place + Vector2i(1, 0);
    World().SetBlock(WiringTriggerLever, place);
    World().SetBlock(None, lamp);
    World().SetBlock(LavaLamp, lamp);
    const Message wire = Message("WiC").Add(std::vector{place, lamp});
    const BSONObject refusal = ben.Ask(wire, "WiC");
    EXPECT_FALSE(refusal["S"].boolValue());
    EXPECT_FALSE(refusal["ER"].stringValue().empty());
    // His client has already drawn the wire and switched off the lamp.
    for (int end = 0; end < 2; end++) {
        EXPECT_TRUE(ben.Await("WirU").ContainsKey(NetStrings::wiringItemBase));
        EXPECT_TRUE(ben.Await("WIU").ContainsKey("WiB"));
    }
    EXPECT_FALSE(anna.Ask(wire, "WiC").ContainsKey("S"));
    EXPECT_TRUE(World().GetWiringItemData(lamp));
    const auto whyNot = [](TestClient& client, const char* id, std::vector<Vector2i> ends) {
        const BSONObject answer = client.Ask(Message(id).Add(ends), id);
        return answer.ContainsKey("ER") ? answer["ER"].stringValue() : "";
    };
    const Vector2i far = place + Vector2i(20, 0);
    EXPECT_EQ(whyNot(anna, "WiC", {place, lamp}), "WIRING_NO_INPUTS") << "the wire already exists";
    EXPECT_EQ(whyNot(anna, "WiC", {place, far}), "WIRING_TOO_FAR");
    EXPECT_EQ(whyNot(ben, "WiD", {place, lamp}), "NO_RIGHTS_TO_DO_THAT");
    EXPECT_EQ(whyNot(anna, "WiD", {place, lamp}), "");
    EXPECT_EQ(whyNot(anna, "WiD", {place, lamp}), "WIRING_NOT_CONNECTED");
}

// One letter per minute. The gates are set to one and a half minutes, and the timer pauses for half a minute.
TEST_F(Switches, TimedGatesFollowTheServersClock) {
    const struct {
        BlockType gate;
        const char *lever, *door;
    } cases[] = {{WiringLogicGateDELAYTIMER, "_####____#___",  //
                  /*                      */ "___####____#_"},
                 {WiringLogicGateSIGNALHOLDER, "_####_#_#____",  //
                  /*                        */ "_##___####___"},
                 {WiringLogicGateTIMER, "_######__##__",  //
                  /*                 */ "_##_##___##__"}};
    const Vector2i door = place + Vector2i(1, 0);
    const DateTime begin = BrindleTime::Get();
    for (const auto& [gate, lever, expected] : cases) {
        SCOPED_TRACE(NameOf(gate));
        World().SetBlock(None, place), World().SetBlock(None, door);
        World().SetBlock(WiringTriggerLever, place);
        World().SetBlock(Door, door);
        const Vector2i middle = place + Vector2i(0, 1);
        World().SetBlock(gate, middle, LayerType::Wiring);
        const Message duration = Message("WirU").Add(middle).Add("w1", 90.0).Add("w2", 30.0);
        anna.Ask({duration});
        ben.Ask({Message("WirU").Add(middle).Add("w1", 1.0).Add("w2", 1.0)});  // the gate isn't his
        for (const auto& ends : {std::vector{place, middle}, {middle, door}})
            EXPECT_FALSE(anna.Ask(Message("WiC").Add(ends), "WiC").ContainsKey("S"));

        std::string seen;
        const auto& item = World().GetWorldItemData(place);
        for (int minute = 0; lever[minute]; minute++) {
            BrindleTime::SetTimeOffset(begin.AddSeconds(60 * minute), 0, 0);
            BSONObject pulled = item->GetAsBSON();
            pulled.Set("animOn", lever[minute] == '#');
            if (item->isAnimationOn != (lever[minute] == '#'))
                anna.Ask(Message("WiT").Add("WiB", pulled).Add(place), "WiT");
            RoomClock::RunAll(*server.server->FindRoom("MEADOW"));
            seen += As<IDoor>(World().GetWorldItemData(door))->isLocked ? '_' : '#';
        }
        EXPECT_EQ(seen, expected);
        World().SetBlock(None, middle, LayerType::Wiring);
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(Switches, TimersStayInStep) {
    World().SetBlock(WiringTriggerLever, place);
    World().GetWorldItemData(place)->isAnimationOn = true;
    std::vector<WiringItem*> timers;
    for (const int seconds : {1, 2}) {
        const Vector2i p = place + Vector2i(seconds, 0);
        World().SetBlock(WiringLogicGateTIMER, p, LayerType::Wiring);
        World().ConnectWiringItems(place, p);
        timers.push_back(World().GetWiringItemData(p));
        timers.back()->SetDurationInSeconds(seconds);
        timers.back()->SetOffDurationInSeconds(seconds);
    }
    const DateTime begin = BrindleTime::Get();
    int beats[2] = {};
    for (double time = 0; time < 60; time += 0.07) {
        BrindleTime::SetTimeOffset(begin.AddSeconds(time), 0, 0);
        const SignalState before[] = {timers[0]->lastKnownState, timers[1]->lastKnownState};
        RoomClock::RunAll(*server.server->FindRoom("MEADOW"));
        for (int i = 0; i < 2; i++) beats[i] += timers[std::size_t(i)]->lastKnownState != before[i];
    }
    EXPECT_EQ(beats[0], 60);
    EXPECT_EQ(beats[1], 30);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(Switches, ThousandsOfDelayGatesDoNotHoldUpTheServer) {
    World().SetBlock(WiringTriggerLever, place);
    std::vector<Vector2i> chain{place};
    for (Vector2i p; p.y < 40; p.y++)
        for (p.x = 0; p.x < World().worldSizeX; p.x++)
            if (p != place && World().SetBlock(WiringLogicGateDELAYTIMER, p, LayerType::Wiring)) chain.push_back(p);
    Room& room = *server.server->FindRoom("MEADOW");
    World().ConnectWiringItems(chain[0], chain[1]);
    WiringItem& first = *World().GetWiringItemData(chain[1]);
    first.SetDurationInSeconds(86400);
    for (int i = 0; i < 20; i++) {
        World().GetWorldItemData(place)->isAnimationOn = i % 2 == 0;
        while (first.lastKnownInput != SignalState(i % 2 == 0)) RoomClock::RunAll(room);
    }
    EXPECT_LT(first.toggles.size(), 10u);
    EXPECT_EQ(first.toggles.back().state, SignalState::OFF);

    for (std::size_t i = 2; i < chain.size(); i++) World().ConnectWiringItems(chain[i - 1], chain[i]);
    const double begin = MonotonicSeconds();
    RoomClock::RunAll(room);
    EXPECT_LT(MonotonicSeconds() - begin, 0.5);
}

TEST_F(Switches, AWireWithThousandsOfLeversDoesNotHoldUpTheServer) {
    std::vector<Vector2i> gates, levers;
    for (Vector2i p{0, 3}; p.y < 50; p.y++)
        for (p.x = 0; p.x < World().worldSizeX; p.x++) {
            World().SetBlock(None, p);
            const bool isGate = p.x % 2 == 0;
            if (World().SetBlock(isGate ? WiringLogicGateOR : WiringTriggerLever, p,
                                 isGate ? LayerType::Wiring : LayerType::Block))
                (isGate ? gates : levers).push_back(p);
        }
    for (std::size_t i = 1; i < std::min(gates.size(), levers.size()); i++) {
        World().ConnectWiringItems(gates[i - 1], gates[i]);
        World().ConnectWiringItems(levers[i], gates[i]);
    }
    const double begin = MonotonicSeconds();
    World().ConnectWiringItemsLocally(levers[0], gates[0]);
    World().DisconnectWiringItemsLocally(gates[gates.size() - 2], gates.back());
    World().ConnectWiringItemsLocally(gates[gates.size() - 2], gates.back());
    EXPECT_LT(MonotonicSeconds() - begin, 0.5);
}

TEST_F(Switches, AButtonIsReleasedForAll) {
    const Vector2i door = place + Vector2i(1, 0);
    World().SetBlock(None, door);
    World().SetBlock(Door, door);
    World().SetBlock(WiringTriggerButton, place);
    EXPECT_FALSE(anna.Ask(Message("WiC").Add(std::vector{place, door}), "WiC").ContainsKey("S"));
    const auto isOpen = [&] { return !As<IDoor>(World().GetWorldItemData(door))->isLocked; };
    const DateTime begin = BrindleTime::Get();
    for (int minute = 0; minute < 4; minute += 2) {
        BSONObject pressed = World().GetWorldItemData(place)->GetAsBSON();
        pressed.Set("animOn", true);
        anna.Ask(Message("WiT").Add("WiB", pressed).Add(place), "WiT");
        EXPECT_TRUE(isOpen());
        EXPECT_TRUE(ben.Await("WiT")["WiB"]["animOn"].boolValue());
        RoomClock::RunAll(*server.server->FindRoom("MEADOW"));
        BrindleTime::SetTimeOffset(begin.AddSeconds(60 * (minute + 1)), 0, 0);
        EXPECT_FALSE(ben.Await("WiT")["WiB"]["animOn"].boolValue());
        EXPECT_FALSE(isOpen());
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(Switches, ADisconnectedWireHasNoEffect) {
    const Vector2i door = place + Vector2i(1, 0);
    World().SetBlock(None, door);
    World().SetBlock(Door, door);
    World().SetBlock(WiringTriggerLever, place);
    const auto pull = [&](bool isOn) {
        BSONObject pulled = World().GetWorldItemData(place)->GetAsBSON();
        pulled.Set("animOn", isOn);
        return Message("WiT").Add("WiB", pulled).Add(place);
    };
    const std::vector<Vector2i> ends{place, door};
    const std::pair<Message, bool> steps[] = {
        {Message("WiC").Add(ends), false}, {pull(true), true},  {Message("WiD").Add(ends), true},
        {Message("WiC").Add(ends), true},  // the lever is still on
        {Message("WiD").Add(ends), true},  {pull(false), true}, {Message("WiC").Add(ends), false}};
    for (const auto& [step, isOpen] : steps) {
        anna.Ask({step});
        EXPECT_EQ(!As<IDoor>(World().GetWorldItemData(door))->isLocked, isOpen) << Describe(step.Document());
    }
}

TEST_F(Switches, APuzzleKeepsItsDirection) {
    World().SetBlock(WiringTriggerPuzzleLoreLight, place);
    for (const BlockDirection way : {BlockDirection::Left, BlockDirection::Right}) {
        BSONObject turned = World().GetWorldItemData(place)->GetAsBSON();
        turned.Set("direction", int(way));
        anna.Ask(Message("WiT").Add("WiB", turned).Add(place), "WiT");
        EXPECT_EQ(World().GetWorldItemData(place)->blockDirection, way);
    }
}

TEST_F(Switches, ARandomizerOpensOneDoorAtATime) {
    const Vector2i gate = place + Vector2i(0, 1), doors[] = {place + Vector2i(1, 0), place + Vector2i(1, 1)};
    World().SetBlock(WiringTriggerLever, place);
    World().SetBlock(WiringLogicGateRANDOMIZER, gate, LayerType::Wiring);
    World().ConnectWiringItemsLocally(place, gate);
    for (const Vector2i door : doors) {
        World().SetBlock(None, door);
        World().SetBlock(Door, door);
        World().ConnectWiringItemsLocally(gate, door);
    }
    std::set<int> opened;
    const WorldItem lever = World().GetWorldItemData(place);
    for (int pull = 0; pull < 80; pull++) {
        lever->isAnimationOn = pull % 2 == 0;
        World().EvaluateWiringItemEffect(place, World().GetWiringOutputState(place),
                                         WiringConfigData::EvaluationType::Trigger);
        for (int i = 0; i < 3; i++) RoomClock::RunAll(*server.server->FindRoom("MEADOW"));
        int open = 0;
        for (int i = 0; i < 2; i++)
            if (!As<IDoor>(World().GetWorldItemData(doors[i]))->isLocked) opened.insert(i), open++;
        EXPECT_EQ(open, pull % 2 == 0);
    }
    EXPECT_EQ(opened.size(), 2u);
}

TEST_F(Switches, ADiceShowsEverybodyTheSameFace) {
    World().SetBlock(Dice, place);
    const Message roll = Message("MeBA").Add(place).Add("BewF", true);
    const auto faceIn = [](const BSONObject& news) { return BSONObject(news["WiB"])["randomDiceNumber"].int32Value(); };
    const int face = faceIn(anna.Ask(roll, "WIU"));
    EXPECT_EQ(ben.Await("MeBA")["U"].stringValue(), anna.playerId);
    EXPECT_EQ(faceIn(ben.Await("WIU")), face);
}

TEST_F(Switches, ARecalledBlockIsReturnedWholeAndCostsTheTool) {
    const InventoryKey tool{Recall, InventoryItemType::Consumable}, bricks{GreyBrick};
    const int tools = CountOf(anna, tool), before = CountOf(anna, bricks);
    World().SetBlock(GreyBrick, place);
    const Message recall = Message("Recall").Add(place).Add("BlockType", Recall).Add("RecallBT", GreyBrick);
    EXPECT_EQ(ben.Ask(recall, "RollbackRecall")["BlockType"].int32Value(), int(Recall));
    EXPECT_EQ(World().GetBlockType(place), GreyBrick);
    anna.Ask(recall, "DB");
    EXPECT_EQ(World().GetBlockType(place), None);
    EXPECT_EQ(CountOf(anna, bricks), before + 1);
    EXPECT_EQ(CountOf(anna, tool), tools - 1);
    EXPECT_EQ(ben.Await("Recall")["U"].stringValue(), anna.playerId);
}
