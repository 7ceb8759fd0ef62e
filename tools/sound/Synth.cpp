#include "Synth.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace {
constexpr float tau = 2 * std::numbers::pi_v<float>;

// "400>900", or one number for both.
void ReadRange(std::istringstream& words, float& from, float& to) {
    std::string text;
    if (!(words >> text)) throw std::runtime_error("a number is missing");
    const std::size_t sign = text.find('>');
    from = std::stof(text);
    to = sign == std::string::npos ? from : std::stof(text.substr(sign + 1));
}

float WaveAt(Layer::Wave wave, float phase) {
    switch (wave) {
        case Layer::Wave::Sine: return std::sin(phase * tau);
        case Layer::Wave::Triangle: return 1 - 4 * std::abs(phase - 0.5f);
        case Layer::Wave::Square: return phase < 0.5f ? 0.7f : -0.7f;
        case Layer::Wave::Saw: return 1 - 2 * phase;
        case Layer::Wave::Noise: return 0;
    }
    return 0;
}
}  // namespace

Layer ReadLayer(const std::string& text) {
    static const std::map<std::string, Layer::Wave> waves = {{"sine", Layer::Wave::Sine},
                                                             {"triangle", Layer::Wave::Triangle},
                                                             {"square", Layer::Wave::Square},
                                                             {"saw", Layer::Wave::Saw},
                                                             {"noise", Layer::Wave::Noise}};
    std::istringstream words(text);
    std::string word;
    words >> word;
    const auto wave = waves.find(word);
    if (wave == waves.end()) throw std::runtime_error("there is no wave \"" + word + "\"");
    Layer layer{.wave = wave->second};
    if (layer.wave != Layer::Wave::Noise) ReadRange(words, layer.from, layer.to);
    if (!(words >> layer.length)) throw std::runtime_error("the length is missing");
    while (words >> word) {
        if (word == "at")
            words >> layer.start;
        else if (word == "loud")
            words >> layer.loudness;
        else if (word == "attack")
            words >> layer.attack;
        else if (word == "low")
            ReadRange(words, layer.lowFrom, layer.lowTo);
        else if (word == "high")
            words >> layer.high;
        else if (word == "held")
            layer.isHeld = true;
        else if (word == "endless")
            layer.isHeld = layer.isEndless = true;
        else
            throw std::runtime_error("unknown word \"" + word + "\"");
        if (!words) throw std::runtime_error("a number is missing after \"" + word + "\"");
    }
    return layer;
}

void Vary(Layer& layer, std::mt19937& random) {
    const auto factor = [&](float most) { return std::uniform_real_distribution<float>(1 - most, 1 + most)(random); };
    const float pitch = factor(0.08f), tone = factor(0.2f);
    layer.from *= pitch, layer.to *= pitch;
    layer.lowFrom *= tone, layer.lowTo *= tone;
    layer.length *= factor(0.15f);
    layer.loudness *= factor(0.12f);
}

void Add(const Layer& layer, Samples& samples, std::mt19937& random) {
    const auto first = std::size_t(layer.start * sampleRate), count = std::size_t(layer.length * sampleRate);
    samples.resize(std::max(samples.size(), first + count));
    // An endless layer is made longer than its length: the surplus fades out while the beginning fades in.
    const std::size_t over = layer.isEndless ? count / 10 : 0;
    std::uniform_real_distribution<float> noise(-1, 1);
    float phase = 0, low = 0, lower = 0, slow = 0;
    for (std::size_t i = 0; i < count + over; i++) {
        const float part = std::min(1.0f, float(i) / float(count)), time = float(i) / sampleRate;
        phase += layer.from * std::pow(layer.to / layer.from, part) / sampleRate;
        phase -= std::floor(phase);
        const float wave = layer.wave == Layer::Wave::Noise ? noise(random) : WaveAt(layer.wave, phase);
        // Two soft low-pass filters in a row, and one that removes low pitches.
        const float cutoff = layer.lowFrom * std::pow(layer.lowTo / layer.lowFrom, part);
        const float open = 1 - std::exp(-tau * cutoff / sampleRate);
        low += (wave - low) * open;
        lower += (low - lower) * open;
        slow += (lower - slow) * (1 - std::exp(-tau * layer.high / sampleRate));
        const float rise = std::min(1.0f, time / layer.attack), fall = layer.isHeld ? 1 : std::exp(-4.6f * part);
        const float end = std::min(1.0f, (1 - part) * layer.length / 0.004f);
        const float sound = (layer.high > 0 ? lower - slow : lower) * layer.loudness;
        if (!layer.isEndless)
            samples[first + i] += sound * rise * fall * end;
        else if (i < count)
            samples[first + i] += sound * (i < over ? float(i) / float(over) : 1);
        else
            samples[first + i - count] += sound * (1 - float(i - count) / float(over));
    }
}
