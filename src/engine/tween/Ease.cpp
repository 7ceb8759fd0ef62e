#include "engine/tween/Ease.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {
constexpr float pi = std::numbers::pi_v<float>;
using Curve = float (*)(float);

float Bounced(float t) {  // falls on the end and springs back three times
    constexpr float height = 7.5625f;
    if (t < 1 / 2.75f) return height * t * t;
    if (t < 2 / 2.75f) return height * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f;
    if (t < 2.5f / 2.75f) return height * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f;
    return height * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f;
}

// In the order of Ease.
constexpr std::array<Curve, 17> curves{
    [](float t) { return t; },
    [](float t) { return t * t; },
    [](float t) { return t * (2 - t); },
    [](float t) { return 1 - std::pow(1 - t, 3.0f); },
    [](float t) { return t * t * t * t; },
    [](float t) { return 1 - std::pow(1 - t, 5.0f); },
    [](float t) { return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1)); },
    [](float t) { return t >= 1 ? 1 : 1 - std::pow(2.0f, -10 * t); },
    [](float t) { return std::sqrt(1 - (t - 1) * (t - 1)); },
    [](float t) {
        constexpr float overshoot = 1.70158f;
        const float back = t - 1;
        return back * back * ((overshoot + 1) * back + overshoot) + 1;
    },
    [](float t) {
        if (t <= 0 || t >= 1) return t <= 0 ? 0.0f : 1.0f;
        return -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
    },
    [](float t) {
        if (t <= 0 || t >= 1) return t <= 0 ? 0.0f : 1.0f;
        return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f) + 1;
    },
    [](float t) { return 1 - std::cos(t * pi / 2); },
    [](float t) { return std::sin(t * pi / 2); },
    [](float t) { return (1 - std::cos(t * pi)) / 2; },
    Bounced,
    [](float t) { return t < 0.5f ? (1 - Bounced(1 - 2 * t)) / 2 : (1 + Bounced(2 * t - 1)) / 2; },
};
static_assert(curves.size() == std::size_t(Ease::BounceInOut) + 1);
}  // namespace

float Eased(Ease ease, float time) { return curves[std::size_t(ease)](time); }
