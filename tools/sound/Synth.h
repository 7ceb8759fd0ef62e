// Makes sounds out of simple waves.
#pragma once
#include <random>
#include <string>
#include <vector>

inline constexpr int sampleRate = 44100;
using Samples = std::vector<float>;

// One wave that rings out:
//     WAVE FROM>TO SECONDS [at SECONDS] [loud FACTOR] [attack SECONDS] [low HERTZ>HERTZ] [high HERTZ] [held | endless]
struct Layer {
    enum class Wave { Sine, Triangle, Square, Saw, Noise };
    Wave wave = Wave::Sine;
    float from = 440, to = 440;  // its pitch, in hertz
    float length = 0.1f, start = 0, loudness = 0.5f, attack = 0.002f;
    float lowFrom = 20000, lowTo = 20000;  // only pitches below this are heard...
    float high = 0;                        // ... and above this
    bool isHeld = false;                   // keeps its loudness until its end
    bool isEndless = false;                // and blends into its beginning
};
Layer ReadLayer(const std::string& text);
void Vary(Layer& layer, std::mt19937& random);  // a little, so that steps don't all sound alike
void Add(const Layer& layer, Samples& samples, std::mt19937& random);
