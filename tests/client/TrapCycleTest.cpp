// When traps strike: on the common beat, or once for each start.
#include <gmock/gmock.h>

#include "client/view/GenericStorage.h"
#include "engine/scene/Scene.h"
#include "features/traps/TrapCycle.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Wiring.h"

using enum BlockType;
using testing::ElementsAre;

namespace {
// The steps in which it strikes, at that many steps a second.
std::vector<int> Strikes(TrapCycle cycle, int steps, int stepsPerSecond) {
    std::vector<int> strikes;
    for (int step = 1; step <= steps; step++)
        if (cycle.Advance(1.0f / float(stepsPerSecond)).strikes) strikes.push_back(step);
    return strikes;
}
TrapCycle Synced(BlockType type, int frames, int period, int offset, std::uint64_t worldSteps) {
    TrapCycle cycle(type, frames);
    cycle.Sync(period, offset, worldSteps);
    return cycle;
}
struct TrapTiming : testing::Test {
    TrapTiming() { ConfigData::InitConfigData(); }
};
}  // namespace

TEST_F(TrapTiming, TrapsOfOneBeatStrikeTogetherWheneverSwitchedOn) {
    const auto early = Strikes(Synced(SpikeTrap, 6, 120, 0, 0), 500, 30);
    ASSERT_EQ(early.size(), 4u);
    EXPECT_EQ(early[1] - early[0], 120);
    EXPECT_EQ(early[2] - early[1], 120);
    const auto late = Strikes(Synced(SpikeTrap, 6, 120, 0, 50), 500, 30);  // 50 steps later
    EXPECT_EQ(late[0] + 50, early[0]);
    const auto nextFifth = Strikes(Synced(SpikeTrap, 6, 120, 24, 0), 500, 30);
    EXPECT_EQ(nextFifth[0], early[0] + 24);
    const auto twiceAsFine = Strikes(Synced(SpikeTrap, 6, 240, 0, 0), 1000, 60);
    EXPECT_EQ(twiceAsFine[1] - twiceAsFine[0], 240);
}

// With the frames of their real pictures, at 30 and 60 steps a second.
TEST_F(TrapTiming, EachKindStrikesAsOftenAsItsPeriodSays) {
    using enum TrapFrequencyType;
    constexpr std::pair<TrapFrequencyType, int> strikesAMinute[] = {
        {ExtraFast, 60}, {Fast, 30}, {Normal, 15}, {Slow, 10}, {ExtraSlow, 5}};
    Node* node = Node::Create("Storage");
    node->AddComponent<SpriteStorage>()->FillFromPictures();
    GenericStorage& storage = *node->AddComponent<GenericStorage>();
    int synced = 0;
    for (int i = 0; i < blockTypeCount; i++) {
        const auto type = BlockType(i);
        if (!ConfigData::IsBlockTrap(type) || !ConfigData::ShouldSyncTrap(type)) continue;
        synced++;
        const bool isBeam = ConfigData::IsBlockDamageBeamTrap(type);
        const int frames = isBeam ? 55 : int(storage.GetBlockEffectSprites(type, BlockDirection::Up).size());
        for (const auto& [frequency, strikes] : strikesAMinute) {
            if (isBeam && frequency == ExtraFast) continue;  // it needs longer than that to charge
            for (const int factor : {1, 2}) {
                const int period = ConfigData::GetTrapFrequenceTypeFixedStepCount(frequency, factor);
                const int steps = 60 * 30 * factor + period;  // nothing strikes in the first period
                EXPECT_EQ(int(Strikes(Synced(type, frames, period, 0, 0), steps, 30 * factor).size()), strikes)
                    << NameOf(type) << " every " << period << " steps";
            }
        }
    }
    EXPECT_EQ(synced, 20);
    Scenes::EndAll();
}

TEST_F(TrapTiming, OneThatLastsLongerThanItsPeriodWaitsForTheNextBeat) {
    const auto strikes = Strikes(Synced(LaserBeamTrap, 55, 30, 0, 0), 300, 30);
    ASSERT_GT(strikes.size(), 2u);
    EXPECT_EQ(strikes[1] - strikes[0], 60);
}

TEST_F(TrapTiming, TriggeredOnesStrikeOnceAndConstantOnesInEachLoop) {
    EXPECT_EQ(Strikes(TrapCycle(SpikeTriggerTrap, 6), 300, 30).size(), 1u);
    EXPECT_GT(Strikes(TrapCycle(JetRaceElectricConstantTrap, 8), 300, 30).size(), 5u);
}

TEST_F(TrapTiming, OnlySomeFramesAreHarmful) {
    TrapCycle cycle = Synced(SpikeTrap, 6, 60, 0, 59);
    std::vector<int> harmful;
    cycle.Advance(0);
    for (int frame = 1; frame < 6; frame++) {
        const TrapCycle::Step step = cycle.Advance(0.1f);
        if (step.isHarmful) harmful.push_back(step.frame);
    }
    EXPECT_THAT(harmful, ElementsAre(1, 2, 3, 4));
}
