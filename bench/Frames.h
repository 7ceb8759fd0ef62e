// What a frame of the shown scene costs, without the driver.
#pragma once
#include "bench/Bench.h"
#include "engine/draw/Renderer.h"
#include "tests/client/FullWorld.h"
#include "tests/engine/Allocations.h"

inline void LapFrames(Stopwatch& watch) {
    constexpr int frames = 300;
    Renderer::TakeCounters();
    const int allocations = AllocationsSoFar();
    watch.Start();
    for (int i = 0; i < frames; i++) {
        FullWorld::Frames(1);
        watch.Lap();
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    watch.Note(fmt::format("{} quads in {} calls, {:.1f} allocations", counters.quads / frames,
                           counters.drawCalls / frames, double(AllocationsSoFar() - allocations) / frames));
}
