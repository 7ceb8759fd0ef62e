#include <gtest/gtest.h>

#include "engine/draw/Renderer.h"
#include "tests/client/FullWorld.h"
#include "tests/engine/Allocations.h"

TEST(FrameBudget, AFullWorldInASnowStormIsDrawnInFewCallsAndTakesNothingFromTheHeap) {
    const FullWorld world(50);
    ControllerHelper::worldController->ChangeWeather(WeatherType::SnowStorm);
    FullWorld::Frames(60);
    Renderer::TakeCounters();
    int frames = 0, noisyFrames = 0;
    for (; frames < 60; frames++) {
        const int before = AllocationsSoFar();
        FullWorld::Frames(1);
        noisyFrames += AllocationsSoFar() > before;
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    EXPECT_GT(counters.quads / frames, 1500);
    EXPECT_LE(counters.drawCalls / frames, 60);
    EXPECT_LE(noisyFrames, 3);  // where somebody blinks, or a message is due
}
