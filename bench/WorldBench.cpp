// What a world costs that is as full as players make it, with 50 avatars and the heads-up display.
#include "bench/Bench.h"
#include "client/ui/framework/Screen.h"
#include "engine/draw/Renderer.h"
#include "features/pets/Pets.h"
#include "tests/client/FullWorld.h"

namespace {
void MeasureFrames(Stopwatch& watch) {
    Renderer::TakeCounters();
    watch.Start();
    constexpr int frames = 300;
    for (int i = 0; i < frames; i++) {
        FullWorld::Frames(1);
        watch.Lap();
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    watch.Note(fmt::format("{} quads in {} calls", counters.quads / frames, counters.drawCalls / frames));
}

const Benchmark frame{"a frame of a full world, without driver", [](Stopwatch& watch) {
                          const FullWorld world(50);
                          MeasureFrames(watch);
                      }};
const Benchmark pets{"with 5 pets, and the screen of an adventure", [](Stopwatch& watch) {
                         const FullWorld world(50);
                         Pets::OpenScreen(Screen::PetAdventureUI, FullWorld::AddPets(5));
                         FullWorld::Frames(60);
                         MeasureFrames(watch);
                     }};
const Benchmark fight{"the same, with 50 enemies and 100 shots", [](Stopwatch& watch) {
                          const FullWorld world(50);
                          FullWorld::AddEnemies();
                          FullWorld::Frames(60);
                          MeasureFrames(watch);
                      }};

const Benchmark entry{"a world's document until it can be drawn", [](Stopwatch& watch) {
                          FullWorld world(0);
                          watch.Start();
                          for (int i = 0; i < 10; i++) {
                              world.Enter();
                              watch.Lap();
                          }
                      }};
}  // namespace
