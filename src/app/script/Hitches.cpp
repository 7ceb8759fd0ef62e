// Which frames hold the game up, and which step was running.
#include <algorithm>
#include <ctime>

#include "app/script/Clocks.h"
#include "app/script/Script.h"
#include "base/Time.h"
#include "engine/scene/Scene.h"

namespace {
struct Hitch {
    double milliseconds, end;  // `end`: in seconds of the system's steady clock, which profilers know, too
    std::string place;
};

// Measures this thread's CPU time from one frame to the next, which other programs on the machine don't lengthen.
class Hitches : public Component {
public:
    int frames = 0;
    std::vector<Hitch> all;

    void Update() override {
        const double now = 1000 * SecondsOf(CLOCK_THREAD_CPUTIME_ID), spent = now - std::exchange(last, now);
        const std::string before = std::exchange(place, Script::CurrentPlace());
        if (frames++ > 0 && spent > shortest) all.push_back({spent, MonotonicSeconds(), before});
    }

private:
    static constexpr double shortest = 4;
    double last = 0;
    std::string place;
};

bool PrintHitches(ScriptStep& step) {
    static Ref<Hitches> watch;
    if (!watch) {
        Node* node = Node::Create("Hitches");
        Scenes::Keep(node);
        watch = node->AddComponent<Hitches>();
        return true;
    }
    const double least = step.Number(1);
    std::vector<Hitch> slow = std::exchange(watch->all, {});
    std::erase_if(slow, [&](const Hitch& each) { return each.milliseconds < least; });
    std::ranges::sort(slow, std::greater(), &Hitch::milliseconds);
    fmt::print("{} of {} frames took longer than {} ms\n", slow.size(), std::exchange(watch->frames, 0), least);
    for (const Hitch& each : slow) fmt::print("{:8.1f} ms until {:.3f}  {}\n", each.milliseconds, each.end, each.place);
    std::fflush(stdout);
    return true;
}

const ScriptVerb ENTRY{
    "hitches",
    "hitches 16 | prints the frames since the last \"hitches\" that took more than that many milliseconds of CPU time, "
    "each with the step that was running; the first \"hitches\" starts watching",
    PrintHitches};
}  // namespace
