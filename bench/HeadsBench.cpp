// 50 people on a few tiles, each with a name, and as many speech bubbles as there can be at once.
#include <memory>
#include <vector>

#include "bench/Bench.h"
#include "client/ui/framework/OverHeads.h"

namespace {
const Benchmark heads{
    "room over 50 heads that talk", [](Stopwatch& watch) {
        constexpr int people = 50, speeches = 15, buttons = 8, frames = 200;
        const OverHeads::Screen screen{{0, 0, 1280, 670}, {{0, 420, 140, 300}}, {}};
        std::vector<std::unique_ptr<Hanging>> hanging;
        for (int i = 0; i < people + speeches + buttons; i++)
            hanging.push_back(std::make_unique<Hanging>(i < people              ? Hanging::Kind::Name
                                                        : i < people + speeches ? Hanging::Kind::Words
                                                                                : Hanging::Kind::Fixed));
        watch.Start();
        for (int frame = 0; frame < frames; frame++) {
            for (int i = 0; i < int(hanging.size()); i++) {
                const float x = 300 + float(i * 37 % 600) + float(frame % 40);
                const bool isName = i < people, isButton = i >= people + speeches;
                const Vector2 size = isName ? Vector2{80, 18} : isButton ? Vector2{90, 90} : Vector2{240, 45};
                hanging[std::size_t(i)]->Place({x, 330, size.x, size.y}, isName ? 126 : 0);
            }
            OverHeads::Arrange(screen, 1 / 60.0f);
            watch.Lap();
        }
    }};
}  // namespace
