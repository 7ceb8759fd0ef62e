#include "Loudness.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
constexpr float lowestOnPhone = 450, peak = 0.95f;

// A second-order filter.
struct Filter {
    double b0, b1, b2, a1, a2;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};
Filter HighPass(double hertz, double quality) {
    const double k = std::tan(std::numbers::pi * hertz / sampleRate), a0 = 1 + k / quality + k * k;
    return {1 / a0, -2 / a0, 1 / a0, 2 * (k * k - 1) / a0, (1 - k / quality + k * k) / a0};
}
// The head makes high pitches louder: the standard's shelf filter, for this sample rate.
Filter Shelf() {
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / sampleRate), quality = 0.7071752369554196;
    const double high = std::pow(10.0, 3.999843853973347 / 20), middle = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / quality + k * k;
    return {(high + middle * k / quality + k * k) / a0, 2 * (k * k - high) / a0,
            (high - middle * k / quality + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / quality + k * k) / a0};
}

float Measure(const Samples& samples, int channels, float seconds, bool isPhone) {
    const std::size_t frames = samples.size() / std::size_t(channels);
    const auto step = std::max<std::size_t>(1, std::size_t(seconds * sampleRate / 4));
    std::vector<double> power(frames / step + 4);  // of each quarter of a part
    for (int channel = 0; channel < channels; channel++) {
        Filter shelf = Shelf(), low = HighPass(38.13547087602444, 0.5003270373238773),
               first = HighPass(lowestOnPhone, 0.5411961), second = HighPass(lowestOnPhone, 1.3065630);
        for (std::size_t i = 0; i < frames; i++) {
            double heard = low(shelf(samples[i * std::size_t(channels) + std::size_t(channel)]));
            if (isPhone) heard = second(first(heard));
            power[i / step] += heard * heard * (channels == 1 ? 2 : 1);
        }
    }
    double loudest = 1e-12;
    for (std::size_t i = 0; i + 3 < power.size(); i++)
        loudest = std::max(loudest, (power[i] + power[i + 1] + power[i + 2] + power[i + 3]) / double(step * 4));
    return float(-0.691 + 10 * std::log10(loudest));
}
}  // namespace

float Loudness(const Samples& samples, int channels, float seconds) {
    return Measure(samples, channels, seconds, false);
}
float LoudnessOnPhone(const Samples& samples, int channels, float seconds) {
    return Measure(samples, channels, seconds, true);
}

void Level(Samples& samples, int channels, float loudness, float seconds) {
    for (int round = 0; round < 4; round++) {  // bending peaks makes it softer
        const float missing = loudness - Loudness(samples, channels, seconds);
        if (std::abs(missing) < 0.1f) return;
        const float factor = std::pow(10.0f, missing / 20);
        for (float& sample : samples) {
            sample *= factor;
            const float over = std::abs(sample) - peak / 2;
            if (over > 0) sample = std::copysign(peak / 2 * (1 + std::tanh(over / (peak / 2))), sample);
        }
    }
}

void EvenOut(Samples& samples, int channels) {
    constexpr float part = 2, share = 0.6f, most = 9;  // seconds, of what is missing, decibels
    constexpr std::size_t around = 3;                  // parts on either side that count as well
    const std::size_t frames = samples.size() / std::size_t(channels),
                      count = std::max<std::size_t>(1, std::size_t(float(frames) / sampleRate / part));
    const auto sampleAt = [&](std::size_t index) { return index * frames / count * std::size_t(channels); };
    std::vector<float> loudness(count), gain(count);
    for (std::size_t i = 0; i < count; i++)
        loudness[i] =
            Loudness({samples.begin() + std::ptrdiff_t(sampleAt(i)), samples.begin() + std::ptrdiff_t(sampleAt(i + 1))},
                     channels, part * 0.9f);
    const float loudest = *std::ranges::max_element(loudness);
    for (std::size_t i = 0; i < count; i++) {
        float sum = 0;
        for (std::size_t j = 0; j <= 2 * around; j++) sum += loudness[(i + j + count * around - around) % count];
        gain[i] = std::clamp((loudest - sum / (2 * around + 1)) * share, 0.0f, most);
    }
    for (std::size_t i = 0; i < frames; i++) {
        const double at = double(i) / double(frames) * double(count);
        const auto here = std::size_t(at);
        const float now = gain[here % count], next = gain[(here + 1) % count];
        const float factor = std::pow(10.0f, (now + (next - now) * float(at - double(here))) / 20);
        for (int channel = 0; channel < channels; channel++)
            samples[i * std::size_t(channels) + std::size_t(channel)] *= factor;
    }
}

void MakeHeardOnPhone(Samples& samples) {
    constexpr float mostLost = 7;  // decibels
    for (int round = 0; round < 20; round++) {
        if (Loudness(samples, 1) - LoudnessOnPhone(samples, 1) < mostLost) return;
        float highest = 0;
        for (const float sample : samples) highest = std::max(highest, std::abs(sample));
        Filter high = HighPass(lowestOnPhone, 0.7071);
        const auto overtones = [&](float sample) { return float(high(std::tanh(4 * sample / highest) * highest)); };
        for (const float sample : samples) overtones(sample);  // runs the filter in, so that a loop begins as it ends
        for (float& sample : samples) sample = 0.85f * sample + 0.5f * overtones(sample);
    }
}

float Brightness(const Samples& samples, int channels) {
    // The steeper a wave, the higher its pitch.
    double power = 0, steepness = 0;
    for (std::size_t i = std::size_t(channels); i < samples.size(); i++) {
        const double change = samples[i] - samples[i - std::size_t(channels)];
        power += samples[i] * samples[i], steepness += change * change;
    }
    return power > 0 ? float(std::sqrt(steepness / power) * sampleRate / (2 * std::numbers::pi)) : 0;
}
