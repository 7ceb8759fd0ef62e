// What a match of battle cards costs while both think: fifteen cards on the table and fourteen in hands.
#include "bench/Bench.h"
#include "engine/draw/Renderer.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Cards.h"
#include "tests/client/FullWorld.h"

namespace {
const Benchmark frame{
    "a frame of a full card table, without driver", [](Stopwatch& watch) {
        const FullWorld world(0);
        CardRehearsal::Show(MultiplayerMinigameType::CardGameAdvanced, 15);
        FullWorld::Frames(300);
        Renderer::TakeCounters();
        watch.Start();
        constexpr int frames = 300;
        for (int i = 0; i < frames; i++) {
            FullWorld::Frames(1);
            watch.Lap();
        }
        const Renderer::Counters counters = Renderer::TakeCounters();
        watch.Note(fmt::format("{} quads in {} calls", counters.quads / frames, counters.drawCalls / frames));
        CardMatches::Forget();
    }};
}  // namespace
