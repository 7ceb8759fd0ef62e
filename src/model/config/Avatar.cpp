#include "model/config/Avatar.h"

namespace {
struct Shift {
    int hue, saturation, brightness;
};
using Palette = std::array<HueSaturationBrightnessTint, 39>;

constexpr Palette OnWhite(const std::array<Shift, 39>& shifts) {
    Palette palette;
    for (std::size_t i = 0; i < shifts.size(); i++)
        palette[i] = HueSaturationBrightnessTint::OnWhite(shifts[i].hue, shifts[i].saturation, shifts[i].brightness);
    return palette;
}
}  // namespace

// Players can choose 0 to 14; the others come with items.
// clang-format off
constexpr Palette ConfigData::eyebrowsHueSatBrightValues = OnWhite({{
    {-5, 35, -70}, {-5, 25, -60}, {-5, 25, -50}, {-5, 25, -40}, {-5, 25, -25}, {6, 15, -25}, {6, 6, -11},
    {0, 0, 0}, {0, 8, 10}, {-9, -15, 20}, {3, -35, 17}, {-5, 5, 20}, {-12, 10, 20}, {-10, -26, -16},
    {-10, -12, -25}, {180, -85, -15}, {177, -50, -15}, {92, -28, -32}, {-33, 0, -25}, {0, 0, 0}, {-80, 0, -10},
    {85, -15, -10}, {17, 9, -20}, {135, -20, -30}, {-65, -15, -20}, {165, -25, -40}, {0, -50, 25}, {85, -40, 30},
    {0, 0, 0}, {0, -100, -60}, {150, 0, 25}, {0, 0, 0}, {165, 0, 15}, {85, -15, -10}, {85, -15, -10}, {-70, 5, 15},
    {150, 0, 25}, {-50, -40, -30}, {0, -120, 27}
}});
constexpr Palette ConfigData::skinHueSatBrightValues = OnWhite({{
    {-5, 35, -70}, {-5, 25, -60}, {-5, 25, -50}, {-5, 25, -40}, {-5, 25, -25}, {6, 15, -25}, {6, 6, -11},
    {0, 0, 0}, {0, 8, 10}, {-9, -15, 20}, {3, -35, 17}, {-5, 5, 20}, {-12, 10, 20}, {-10, -26, -16},
    {-10, -12, -25}, {180, -85, 30}, {-180, -45, 10}, {75, 0, -23}, {-33, 15, -8}, {0, -120, 25}, {-80, 0, 0},
    {85, -15, -10}, {17, 25, -15}, {135, -10, -10}, {-65, 0, 10}, {165, -25, -40}, {0, 0, 0}, {0, 0, 0}, {0, 0, 0},
    {0, -100, -60}, {0, 0, 0}, {0, 0, 0}, {165, 0, 15}, {85, -15, -10}, {0, -130, 15}, {0, 0, 0}, {0, -140, -65},
    {-45, 40, -25}, {0, -120, 27}
}});
// clang-format on
