#include <gmock/gmock.h>

#include "model/items/Doors.h"
#include "model/items/Wiring.h"
#include "model/world/SilentWorldPresenter.h"
#include "model/world/World.h"

using namespace WiringConfigData;
using enum BlockType;

namespace {
// Levers, gates and doors in a row. The doors show which signals arrive.
class Wires : public testing::Test {
protected:
    Wires() { world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest); }

    Vector2i Place(BlockType type) {
        const Vector2i p(next++, 10);
        world.SetBlock(type, p, IsWiringLogicGate(type) ? LayerType::Wiring : LayerType::Block);
        return p;
    }
    void Pull(Vector2i lever, bool isOn) {
        const WorldItem item = world.GetWorldItemData(lever);
        item->isAnimationOn = isOn;
        world.EvaluateWiringItemEffect(lever, StateOf(item), EvaluationType::Trigger);
    }
    bool IsOpen(Vector2i door) { return !As<IDoor>(world.GetWorldItemData(door))->isLocked; }

    World world;
    int next = 1;
};
}  // namespace

TEST_F(Wires, GatesCombineTwoSignals) {
    const std::pair<BlockType, const char*> tables[] = {// for off off, on off, off on, on on
                                                        {WiringLogicGateAND, "0001"}, {WiringLogicGateNAND, "1110"},
                                                        {WiringLogicGateOR, "0111"},  {WiringLogicGateNOR, "1000"},
                                                        {WiringLogicGateXOR, "0110"}, {WiringLogicGateXNOR, "1001"}};
    for (const auto& [type, expected] : tables) {
        const Vector2i first = Place(WiringTriggerLever), second = Place(WiringTriggerLever), gate = Place(type),
                       door = Place(Door);
        for (const auto& [from, to] : {std::pair{first, gate}, {second, gate}, {gate, door}})
            world.ConnectWiringItemsLocally(from, to);
        std::string seen;
        for (int state = 0; state < 4; state++) {
            Pull(first, state & 1);
            Pull(second, state & 2);
            seen += IsOpen(door) ? '1' : '0';
        }
        EXPECT_EQ(seen, expected) << NameOf(type);
    }
}

TEST_F(Wires, AToggleSwitchesOncePerPull) {
    const Vector2i lever = Place(WiringTriggerLever), toggle = Place(WiringLogicGateTOGGLE), door = Place(Door);
    world.ConnectWiringItemsLocally(lever, toggle);
    world.ConnectWiringItemsLocally(toggle, door);
    std::string seen;
    for (const bool isOn : {true, true, false, true, false}) {
        Pull(lever, isOn);
        seen += IsOpen(door) ? '1' : '0';
    }
    EXPECT_EQ(seen, "11100");
}

// Delays pass their signal on whenever their own input changes.
TEST(WiredDrum, IsStruckOncePerSignal) {
    struct : SilentWorldPresenter {
        int strokes = 0;
        void PlayActivateBlock(Vector2i, BlockType) override { strokes++; }
        void PlayDeactivateBlock(Vector2i, BlockType) override { strokes++; }
    } listener;
    World world(listener);
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
    const Vector2i lever(1, 10), delay(2, 10), drum(3, 10);
    world.SetBlock(WiringTriggerLever, lever);
    world.SetBlock(WiringLogicGateDELAYTIMER, delay, LayerType::Wiring);
    world.SetBlock(TaikoDrum, drum);
    world.ConnectWiringItemsLocally(lever, delay);
    world.ConnectWiringItemsLocally(delay, drum);
    const std::pair<SignalState, bool> signals[] = {
        {SignalState::ON, false}, {SignalState::ON, false}, {SignalState::OFF, true}, {SignalState::ON, false}};
    for (const auto& [state, stillSwings] : signals) {
        world.GetWorldItemData(drum)->isAnimationOn = stillSwings;
        world.GetWiringItemData(delay)->lastKnownState = state;
        world.EvaluateWiringItemEffect(delay, SignalState::DISABLED, EvaluationType::Timer);
    }
    EXPECT_EQ(listener.strokes, 2);
}

TEST_F(Wires, RefuseConnectionsWithoutAFreeInput) {
    const Vector2i lever = Place(WiringTriggerLever), other = Place(WiringTriggerLever), door = Place(Door);
    EXPECT_TRUE(world.ConnectWiringItems(lever, door));
    EXPECT_FALSE(world.ConnectWiringItems(other, door));  // a door has one input
    EXPECT_FALSE(world.ConnectWiringItems(lever, other));
    EXPECT_FALSE(world.ConnectWiringItems(lever, Place(Granite)));
    EXPECT_FALSE(world.GetWiringItemData(other));
    int wires = 1;
    for (int i = 0; i < 8; i++) wires += world.ConnectWiringItems(lever, Place(Door));
    EXPECT_EQ(wires, 8);
}

TEST_F(Wires, DisappearWithTheirBlocks) {
    const Vector2i lever = Place(WiringTriggerLever), gate = Place(WiringLogicGateNOT), door = Place(Door);
    world.ConnectWiringItemsLocally(lever, gate);
    world.ConnectWiringItemsLocally(gate, door);
    EXPECT_TRUE(IsOpen(door));
    world.SetBlock(None, lever);
    EXPECT_FALSE(world.GetWiringItemData(lever));
    EXPECT_TRUE(world.GetWiringItemData(gate)->inputs.empty());
    EXPECT_FALSE(IsOpen(door));  // nothing feeds it any longer
    EXPECT_EQ(world.DisconnectWiringItems(door, gate), door);
    EXPECT_FALSE(world.GetWiringItemData(gate));
}

TEST_F(Wires, LoopsSettle) {
    const Vector2i lever = Place(WiringTriggerLever), first = Place(WiringLogicGateOR),
                   second = Place(WiringLogicGateOR);
    world.ConnectWiringItemsLocally(lever, first);
    world.ConnectWiringItemsLocally(first, second);
    world.ConnectWiringItems(second, first);
    Pull(lever, true);
    EXPECT_EQ(world.GetWiringOutputState(second), SignalState::ON);
    EXPECT_THAT(world.GetWiringRootItemMapPointsForWiringItemBase(second), testing::ElementsAre(lever));
}

TEST_F(Wires, RecordsKeepTheirContents) {
    WiringItem timer(WiringLogicGateTIMER);
    EXPECT_FALSE(timer.GetAsBSON());  // a new timer without wires isn't worth saving
    timer.SetDurationInSeconds(90000);
    timer.outputs = {{3, 4}};
    timer.activationTimeStamp = 77;
    const auto read = WiringItem::Read(*timer.GetAsBSON());
    EXPECT_EQ(read->durationInSeconds, 86400);
    EXPECT_EQ(read->activationTimeStamp, 77);
    EXPECT_EQ(read->outputs, timer.outputs);

    BSONObject gate;  // the last state is only read if there are inputs
    gate.Set("1", WiringLogicGateAND);
    gate.Set("4", 1);
    EXPECT_EQ(WiringItem::Read(gate)->lastKnownState, SignalState::DISABLED);
    gate.Set("2", std::vector<Vector2i>{noneMapPoint, {1, 1}, {1, 1}, {2, 2}, {3, 3}});
    EXPECT_THAT(WiringItem::Read(gate)->inputs, testing::ElementsAre(Vector2i(1, 1), Vector2i(2, 2)));
    EXPECT_EQ(WiringItem::Read(gate)->lastKnownState, SignalState::ON);
}

TEST_F(Wires, BeamsReachToTheFirstWall) {
    world.SetBlock(LaserBeamTrap, {5, 20});
    world.SetBlock(Granite, {9, 20});
    const WorldItem trap = world.GetWorldItemData({5, 20});
    trap->blockDirection = BlockDirection::Right;
    const auto beam = [&] { return world.CheckDamageBeamByStartPoint({5, 20}); };
    EXPECT_THAT(beam(), testing::ElementsAre(Vector2i(6, 20), Vector2i(7, 20), Vector2i(8, 20)));
    world.SetDamageBeamActive(trap->itemId, true);
    EXPECT_EQ(world.GetActiveDamageBeamBlockType({8, 20}), LaserBeamTrap);
    world.SetBlock(Granite, {7, 20});
    EXPECT_EQ(beam().size(), 1u);
    EXPECT_FALSE(world.IsDamageBeamActiveInMapPoint({8, 20}));
    world.SetBlock(Granite, {6, 20});
    EXPECT_FALSE(world.CheckShouldTrapBeOn({5, 20}, true));
    trap->blockDirection = BlockDirection::Left;
    EXPECT_EQ(beam().size(), 5u);  // to the edge of the world
}
