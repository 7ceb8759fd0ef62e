// The server makes a new mine for each visit, while the player waits.
#include "bench/Bench.h"
#include "localserver/answers/MineBuilder.h"
#include "tests/client/FullWorld.h"

namespace {
constexpr int deepest = 4;

const Benchmark making{"a mine made by the server", [](Stopwatch& watch) {
                           ConfigData::InitConfigData();
                           watch.Start();
                           for (int i = 0; i < 100; i++) {
                               World mine;
                               mine.InitEmpty(WorldType::GeneratedMine);
                               BuildMine(mine, deepest);
                               watch.Lap();
                           }
                       }};

const Benchmark entry{
    "a mine entered, from its document until it can be drawn", [](Stopwatch& watch) {
        const FullWorld world(0);
        World mine;
        mine.InitEmpty(WorldType::GeneratedMine);
        BuildMine(mine, deepest);
        const BSONObject document = mine.GetEverythingAsBSON();
        watch.Start();
        for (int i = 0; i < 10; i++) {
            const double before = ThreadSeconds();
            FullWorld::Enter(document);
            watch.Lap();
            if (i == 0) watch.Note(fmt::format("{:.0f} ms of CPU the first time", (ThreadSeconds() - before) * 1000));
        }
    }};
}  // namespace
