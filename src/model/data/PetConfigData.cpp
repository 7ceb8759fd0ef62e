#include "model/data/PetConfigData.h"

namespace {
constexpr int levels = 10;
constexpr std::array<double, levels> levelBegins{0, 400, 1600, 3600, 8100, 18100, 40100, 74100, 129100, 219100};
constexpr std::array<int, levels> adventureMinutes{120, 150, 180, 220, 270, 330, 400, 480, 590, 720};
}  // namespace

int PetConfigData::GetExperienceLevel(double experience) {
    return int(std::upper_bound(levelBegins.begin(), levelBegins.end(), experience) - levelBegins.begin());
}

TimeSpan PetConfigData::GetAdventureDuration(int level) {
    const int minutes =
        level >= 1 && level <= levels ? adventureMinutes[std::size_t(level - 1)] : adventureMinutes.back();
    return {minutes * TimeSpan::ticksPerMinute};
}
