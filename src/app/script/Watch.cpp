// How smoothly another player's avatar runs, frame by frame.
#include <algorithm>

#include "app/script/Script.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "engine/scene/Clock.h"
#include "model/config/CommonValues.h"

namespace {
std::vector<float> speeds;  // horizontal, as fractions of the usual running speed
Vector2 lastPlace;

float ShareOf(bool (*counts)(float speed)) {
    return speeds.empty() ? 0 : float(std::ranges::count_if(speeds, counts)) / float(speeds.size());
}
float Standing() {
    return ShareOf([](float speed) { return speed < 0.25f; });
}
float Leaping() {
    return ShareOf([](float speed) { return speed > 1.25f; });
}

std::string Summary() {
    if (speeds.empty()) return "nothing was watched";
    std::vector<float> sorted = speeds;
    std::ranges::sort(sorted);
    return fmt::format(
        "{} frames; of the running speed: slowest {:.2f}, median {:.2f}, fastest {:.2f}; it stood in {:.1f} % and "
        "leapt in {:.1f} %",
        sorted.size(), sorted.front(), sorted[sorted.size() / 2], sorted.back(), 100 * Standing(), 100 * Leaping());
}

// "watch 3": for three seconds, the first one of the other players.
bool Watch(ScriptStep& step) {
    if (NetworkPlayers::otherPlayers.empty()) throw ScriptFailure("nobody else is here");
    const Vector2 place = NetworkPlayers::otherPlayers.front().sceneObject->Position().XY();
    const Vector2 way = place - std::exchange(lastPlace, place);
    if (step.frame == 0)
        speeds.clear();
    else if (Clock::deltaTime > 0)
        speeds.push_back(std::abs(way.x) / Clock::deltaTime / ConfigData::runSpeed);
    if (step.Elapsed() < step.Number(1)) return false;
    fmt::print("{}\n", Summary());
    std::fflush(stdout);
    return true;
}

// On a busy machine the other client may really have stopped for a moment, but there is no excuse for a leap.
ScriptSight SeeSmooth(const ScriptStep&, const std::vector<std::string>&) {
    return {!speeds.empty() && Standing() < 0.3f && Leaping() == 0, Summary()};
}

const ScriptVerb ENTRY{
    "watch", "watch 3 | measures for three seconds how far another player's avatar moves in each frame, and prints it",
    Watch};
const ScriptCondition ENTRY{"smooth", "smooth | the avatar that was watched never leapt, and seldom stood", SeeSmooth};
}  // namespace
