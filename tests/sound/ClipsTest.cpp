// The finished sound effects, as players hear them.
#include <gtest/gtest.h>

#include "Folders.h"
#include "engine/sound/Sound.h"
#include "tools/sound/Loudness.h"

namespace {
Samples Clip(const std::string& name) {
    Sounds::SetFolder(ASSETS "/audio");
    const Sound* sound = Sounds::Find("SFX/" + name);
    return sound ? sound->samples.get() : Samples{};
}

// The loudness of each half octave in decibels; anything far below the loudest counts as silent.
std::vector<double> ColourOf(const Samples& samples) {
    std::vector<double> colour;
    for (double hertz = 450; hertz < 10000; hertz *= std::numbers::sqrt2) {
        double power = 0;
        for (int part = 0; part < 6; part++) {
            const double step = 2 * std::numbers::pi * hertz * std::pow(2, part / 12.0) / sampleRate;
            double real = 0, imaginary = 0;
            for (std::size_t i = 0; i < samples.size(); i++)
                real += samples[i] * std::cos(step * double(i)), imaginary += samples[i] * std::sin(step * double(i));
            power += real * real + imaginary * imaginary;
        }
        colour.push_back(10 * std::log10(power + 1e-9));
    }
    const double loudest = *std::ranges::max_element(colour);
    for (double& each : colour) each = std::max(each - loudest, -30.0);
    return colour;
}
double Difference(const std::vector<double>& a, const std::vector<double>& b) {
    double sum = 0;
    for (std::size_t i = 0; i < a.size(); i++) sum += std::abs(a[i] - b[i]);
    return sum / double(a.size());
}
}  // namespace

TEST(Clips, CanBeHeardOnAPhone) {
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(ASSETS "/audio/SFX")) {
        const std::string name = file.path().stem().string();
        const Samples samples = Clip(name);
        const float loudness = Loudness(samples, 1);
        EXPECT_GT(loudness, -27) << name;
        EXPECT_LT(loudness, -15) << name;
        EXPECT_GT(LoudnessOnPhone(samples, 1), loudness - 10) << name;
        count++;
    }
    EXPECT_GT(count, 500);
}

TEST(Clips, MaterialsDifferMoreThanStepsOnOneMaterial) {
    std::vector<std::vector<std::vector<double>>> colours;  // by material, then step
    const std::vector<std::string> materials = {"ground", "stone", "hardstone", "wood", "generic", "metal", "gooey"};
    for (const std::string& material : materials) {
        auto& steps = colours.emplace_back();
        for (int i = 1; i <= 5; i++) steps.push_back(ColourOf(Clip("step_" + material + std::to_string(i))));
    }
    const auto between = [&](std::size_t a, std::size_t b) {
        double sum = 0;
        for (std::size_t i = 0; i < 5; i++) sum += Difference(colours[a][i], colours[b][(i + 1) % 5]) / 5;
        return sum;
    };
    for (std::size_t a = 0; a < materials.size(); a++)
        for (std::size_t b = 0; b < a; b++)
            EXPECT_GT(between(a, b), std::max(between(a, a), between(b, b))) << materials[a] << " " << materials[b];
}
