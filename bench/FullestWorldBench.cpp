// What a hostile visitor can do to whoever enters a world: every tile holds a record, in every layer that takes one,
// and together they weigh as much as the server lets them.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "bench/Bench.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"
#include "model/items/Containers.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"

namespace {
ByteArray FullestWorld() {
    constexpr std::size_t mostBytesOfRecords = 1'250'000;
    World world;
    world.InitWorld("FULL", WorldLayoutType::Basic, "FULL", BasicWorldBiome::Forest);
    std::size_t bytes = 0;
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
            world.SetBlock(BlockType::None, p);
            world.SetBlock(BlockType::DonationBox, p);
            world.SetBlock(BlockType::WiringLogicGateAND, p, LayerType::Wiring);
            if (const auto& item = world.GetWorldItemData(p)) bytes += SimpleBSON::Dump(item->GetAsBSON())->size();
        }
    // Gifts fill what is left.
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = world.bedrockRows; p.y < world.worldSizeY && bytes < mostBytesOfRecords; p.y++)
            if (auto* box = As<IDonationBox>(world.GetWorldItemData(p))) {
                const std::size_t before = SimpleBSON::Dump(box->GetAsBSON())->size();
                box->slots.assign(20, ItemSlot{InventoryKey(BlockType::SoilBlock), 1, nullptr, "0123456789ABCDEF"});
                bytes += SimpleBSON::Dump(box->GetAsBSON())->size() - before;
            }
    return SimpleBSON::Dump(world.GetEverythingAsBSON()).value();
}

struct Cost {
    double seconds;
    long pages;  // of memory that the program had never touched
};
// Memory that was used before is quick; so each time a new process reads the world.
Cost ReadForTheFirstTime(const ByteArray& bytes) {
    int ends[2];
    if (pipe(ends)) throw std::runtime_error("there is no pipe");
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
                            const ByteArray bytes = FullestWorld();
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
