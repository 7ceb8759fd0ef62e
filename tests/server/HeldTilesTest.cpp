// Seats, pads and sensors notice who is there, even if no client reports it.
#include "model/items/Doors.h"
#include "model/items/Seats.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class HeldTiles : public testing::Test {
protected:
    HeldTiles() {
        for (TestClient* each : {&ann, &ben}) each->Ask({Message("RtP")});
        place = World().playerStartPosition + Vector2i(1, 1);
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    void Put(BlockType type, Vector2i p) {
        World().SetBlock(None, p);
        World().SetBlock(type, p);
    }
    void Stand(const TestClient& who, Vector2i p) {
        server.server->FindSession(who.playerId)->position = {float(p.x) * 0.32f, float(p.y) * 0.32f - 0.16f};
        server.Pass("MEADOW", 0.1);
    }
    const IReservedPosition& Seat() const { return *As<IReservedPosition>(World().GetWorldItemData(place)); }
    // The ids of the server's answers.
    std::string Sit(TestClient& who, bool isIn = true) {
        IReservedPosition wanted = Seat();
        wanted.isPlayerIn = isIn;
        who.Heard();
        who.Ask({Message("RpUo").Add(place).Add(wanted)});
        return who.Heard();
    }
    Message Trigger(bool isOn) const {
        BSONObject pad = World().GetWorldItemData(place)->GetAsBSON();
        pad.Set("animOn", isOn);
        return Message("WiT").Add("WiB", pad).Add(place);
    }
    std::string Tell(TestClient& who, const std::vector<Message>& packet) const {
        who.Ask(packet);
        return World().GetWorldItemData(place)->isAnimationOn ? "on" : "off";
    }
    std::string Step(TestClient& who, bool isOn) const { return Tell(who, {Trigger(isOn)}); }

    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Vector2i place;
};
}  // namespace

TEST_F(HeldTiles, ASeatIsForOnePlayer) {
    Put(Outhouse, place);
    for (TestClient* each : {&ann, &ben}) Stand(*each, place);
    EXPECT_EQ(Sit(ann), "RpUo");
    EXPECT_TRUE(Seat().isPlayerIn && Seat().playerId == ann.playerId && !Seat().isAnimationOn);
    EXPECT_EQ(Sit(ben), "CPRPa") << "he has to get up again";
    EXPECT_EQ(Sit(ben, false), "RpUo") << "which doesn't free her seat";
    EXPECT_EQ(Seat().playerId, ann.playerId);
    EXPECT_EQ(Sit(ann, false), "RpUo");
    EXPECT_TRUE(!Seat().isPlayerIn && Seat().playerId.empty() && Seat().isAnimationOn);
    EXPECT_EQ(Sit(ben), "RpUo");
    Stand(ann, place + Vector2i(9, 0));
    EXPECT_EQ(Sit(ann, true), "CPRPa") << "she is too far away";
}

// Two sit down at the same time: one dies, the other has to get up.
TEST_F(HeldTiles, AnElectricChairKillsWhoeverSitsDown) {
    Put(ElectricChair, place);
    for (TestClient* each : {&ann, &ben}) Stand(*each, place);
    IReservedPosition wanted = Seat();
    wanted.isPlayerIn = true;
    const BSONObject death = ann.Ask(Message("RpUo").Add(place).Add(wanted), "UD");
    EXPECT_EQ(death["U"].stringValue(), ann.playerId);
    EXPECT_EQ(death["DBl"].int32Value(), int(ElectricChair));
    EXPECT_FALSE(Seat().isPlayerIn) << "the dead leave the chair";
    EXPECT_THAT(Sit(ben), testing::HasSubstr("UD"));
}

TEST_F(HeldTiles, ASwordThroneDoesNotHarmBuilders) {
    Put(SwordThrone, place);
    World().SetBlock(LockWorld, place + Vector2i(1, 0), LayerType::Block, {ann.playerId, "ANN"});
    for (TestClient* each : {&ann, &ben}) Stand(*each, place);
    EXPECT_EQ(Sit(ann), "RpUo");
    EXPECT_EQ(Sit(ann, false), "RpUo");
    EXPECT_THAT(Sit(ben), testing::HasSubstr("UD"));
}

TEST_F(HeldTiles, APadStaysDownWhileAnybodyStandsOnIt) {
    const Vector2i door = place + Vector2i(1, 0);
    Put(WiringTriggerPressurePad, place);
    Put(Door, door);
    World().ConnectWiringItemsLocally(place, door);
    for (TestClient* each : {&ann, &ben}) Stand(*each, place);
    EXPECT_EQ(Step(ann, true), "on");
    EXPECT_EQ(Step(ben, true), "on");
    EXPECT_EQ(Step(ann, false), "on") << "Ben is still there";
    EXPECT_FALSE(As<IDoor>(World().GetWorldItemData(door))->isLocked);
    EXPECT_EQ(Step(ben, false), "off");
    EXPECT_TRUE(As<IDoor>(World().GetWorldItemData(door))->isLocked);
}

// A packet first reports steps onto pads, then the player's position, then steps off pads.
TEST_F(HeldTiles, APadStaysDownInWhateverOrderStepsAreReported) {
    Put(WiringTriggerPressurePad, place);
    Stand(ann, place + Vector2i(4, 0));
    Pace& requests = server.server->FindAccount(ann.playerId)->requests;
    const Pace usual = std::exchange(requests, {.seconds = 0.2, .longestDelay = 0});  // the server is busy in between
    const double x = place.x * 0.32, y = place.y * 0.32 - 0.16;
    EXPECT_EQ(Tell(ann, {Trigger(true), Message("mP").Add("x", x).Add("y", y).Add("a", 0).Add("d", 0)}), "on");
    requests = usual;
    EXPECT_EQ(Tell(ann, {Trigger(true), Trigger(false)}), "on") << "she has hopped";
    EXPECT_EQ(Step(ann, false), "off");
}

// However a player leaves, the tile is free again, and others are told.
TEST_F(HeldTiles, LeavingFreesTheTile) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"walks off", [&] { Stand(ann, place + Vector2i(3, 0)); }},
        {"dies", [&] { ann.Ask({Message("PDC").Add("DBl", Lava).Add("Mp1X", 3).Add("Mp1Y", 4)}); }},
        {"leaves", [&] { ann.Ask(Message("LW"), "LW"); }}};
    for (const BlockType type : {Bed, WiringTriggerPressurePad, WiringTriggerProximitySensor})
        for (const auto& [how, go] : ways) {
            SCOPED_TRACE(fmt::format("{} {}", NameOf(type), how));
            Put(type, place);
            if (!server.server->FindSession(ann.playerId)->isInside) {
                ann.Enter("MEADOW");
                ann.Ask({Message("RtP")});
            }
            Stand(ann, place);
            type == Bed ? void(Sit(ann)) : void(Step(ann, true));
            EXPECT_TRUE(World().GetWorldItemData(place)->isAnimationOn);
            ben.Ask();
            ben.Heard();
            go();
            EXPECT_FALSE(World().GetWorldItemData(place)->isAnimationOn);
            ben.Ask();
            EXPECT_THAT(ben.Heard(), testing::HasSubstr(type == Bed ? "RpUo" : "WiT"));
        }
}

TEST_F(HeldTiles, NobodyIsAsleepInASavedWorld) {
    Put(Bed, place);
    Stand(ann, place);
    Sit(ann);
    EXPECT_TRUE(server.server->Save());
    const auto saved = server.server->ReadRoom("MEADOW");  // as after the server was killed
    const auto* bed = As<IReservedPosition>(saved->world.GetWorldItemData(place));
    EXPECT_TRUE(!bed->isPlayerIn && bed->playerId.empty() && !bed->isAnimationOn);
}
