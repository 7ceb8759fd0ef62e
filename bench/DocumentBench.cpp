// Reads the largest kind of document, a full world, and the most frequent one, the steps of a crowd.
#include "bench/Bench.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"
#include "tests/client/FullWorld.h"

#if __has_include(<bson/bson.h>)
#include <bson/bson.h>
#define HAS_LIBBSON
#endif

namespace {
// `times` is how often it must be repeated for a clock to measure it.
void Read(Stopwatch& watch, const ByteArray& bytes, int times) {
    watch.Start();
    for (int i = 0; i < 20 * times; i++) {
        SimpleBSON::Load(bytes);
        watch.Lap();
    }
#ifdef HAS_LIBBSON
    const auto repeat = [times](const auto& read) {
        return [&read, times] {
            for (int i = 0; i < times; i++) read();
        };
    };
    const auto ours = [&] { SimpleBSON::Load(bytes); };
    const auto theirs = [&] {
        bson_t document;
        if (!bson_init_static(&document, bytes.data(), bytes.size()) ||
            !bson_validate(&document, BSON_VALIDATE_UTF8, nullptr))
            throw std::runtime_error("libbson cannot read what we write");
    };
    watch.Note(Beside("libbson", repeat(ours), repeat(theirs)));
#endif
}

const Benchmark world{"a full world's document read", [](Stopwatch& watch) {
                          const FullWorld scene(0);
                          const BSONObject document = ControllerHelper::worldController->world->GetEverythingAsBSON();
                          Read(watch, *SimpleBSON::Dump(document), 5);
                      }};

const Benchmark steps{"the steps of 50 players read", [](Stopwatch& watch) {
                          BSONObject batch;
                          for (int i = 0; i < 50; i++) {
                              Message step("mP");
                              step.Add("U", "0123456789ABCDEF").Add("t", std::int64_t{1}).Add("x", 1.5).Add("y", 2.5);
                              batch.Set("m" + std::to_string(i), step.Add("a", 1).Add("d", 1).Document());
                          }
                          batch.Set("mc", 50);
                          Read(watch, *SimpleBSON::Dump(batch), 1000);
                      }};
}  // namespace
