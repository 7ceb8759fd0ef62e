// What a hostile visitor can do to others who enter a world.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "bench/Bench.h"
#include "bench/FullestWorld.h"
#include "model/config/csv/Tables.h"
#include "model/world/WorldLoader.h"

namespace {
struct Cost {
    double seconds;
    long pages;  // of memory that the program had never touched
};
// Memory that was used before is faster, so a new process reads the world each time.
Cost ReadForTheFirstTime(const ByteArray& bytes) {
    int ends[2];
    if (pipe(ends)) throw std::runtime_error("can't create a pipe");
    const pid_t child = fork();
    if (child == 0) {
        rusage before{}, after{};
        getrusage(RUSAGE_SELF, &before);
        const double start = ThreadSeconds();
        World world;
        world.InitWorld("FULL", WorldLayoutType::EmptyWhenIniting, "FULL", BasicWorldBiome::Forest);
        WorldLoader(world, WorldLoader::ReadDocument(bytes)).Finish();
        Cost cost{ThreadSeconds() - start, 0};
        getrusage(RUSAGE_SELF, &after);
        cost.pages = after.ru_minflt - before.ru_minflt;
        _exit(write(ends[1], &cost, sizeof cost) == sizeof cost ? 0 : 1);
    }
    Cost cost{};
    close(ends[1]);
    if (read(ends[0], &cost, sizeof cost) != sizeof cost) throw std::runtime_error("the world wasn't read");
    close(ends[0]);
    waitpid(child, nullptr, 0);
    return cost;
}

const Benchmark fullest{"a world full up to every limit, read first", [](Stopwatch& watch) {
                            ConfigData::InitConfigData();
                            World full;
                            full.InitWorld("FULL", WorldLayoutType::Basic, "FULL", BasicWorldBiome::Forest);
                            FillUp(full);
                            const ByteArray bytes = SimpleBSON::Dump(full.GetEverythingAsBSON()).value();
                            std::vector<double> times;
                            long pages = 0;
                            watch.Start();
                            for (int i = 0; i < 20; i++) {
                                const Cost cost = ReadForTheFirstTime(bytes);
                                times.push_back(cost.seconds);
                                pages = cost.pages;
                                watch.Lap();
                            }
                            std::ranges::sort(times);
                            watch.Note(fmt::format("CPU {:.1f} to {:.1f} ms, {} new pages for {} bytes",
                                                   times.front() * 1000, times.back() * 1000, pages, bytes.size()));
                        }};
}  // namespace
