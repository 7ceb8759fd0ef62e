// What the largest message costs: a world of 80 x 60. Wanted: a few milliseconds.
#include "bench/Bench.h"
#include "config/csv/Tables.h"
#include "net/bson/SimpleBSON.h"
#include "world/model/World.h"

namespace {
void ReadWorld(Stopwatch& watch) {
    ConfigData::InitConfigData();
    World world;
    world.InitWorld("1", WorldLayoutType::Basic, "BENCH", BasicWorldBiome::Forest);
    const ByteArray bytes = *SimpleBSON::Dump(world.GetEverythingAsBSON());
    watch.Start();
    for (int i = 0; i < 100; i++) {
        SimpleBSON::Load(bytes);
        watch.Lap();
    }
    watch.Note(fmt::format("{} bytes", bytes.size()));
}
const Benchmark read{"world document read", ReadWorld};
}  // namespace
