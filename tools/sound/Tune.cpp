#include "Tune.h"

#include <cmath>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace {
constexpr float tau = 2 * std::numbers::pi_v<float>;

struct Instrument {
    float attack, decay, release;  // seconds; without a decay a note keeps its loudness
    float harmonics[5];            // how loud each is
    float pan;                     // -1, left, to 1, right
    float echo;                    // how much of it comes back
};
const std::map<std::string, Instrument> instruments = {
    {"pad", {0.9f, 0, 1.4f, {1, 0.35f, 0.12f, 0.05f, 0}, 0, 0.1f}},
    {"bass", {0.02f, 2.2f, 0.25f, {1, 0.3f, 0.05f, 0, 0}, 0, 0}},
    {"pluck", {0.004f, 0.5f, 0.2f, {1, 0.25f, 0.2f, 0.05f, 0.04f}, -0.35f, 0.3f}},
    {"bell", {0.006f, 1.5f, 0.5f, {1, 0.12f, 0.3f, 0, 0.06f}, 0.25f, 0.35f}},
};

// "Bb3", "F#4"
float Hertz(const std::string& note) {
    static const std::map<char, int> steps = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto step = steps.find(note.empty() ? ' ' : note[0]);
    if (step == steps.end() || note.size() < 2) throw std::runtime_error("\"" + note + "\" is no note");
    const int sharp = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    const int octave = std::stoi(note.substr(sharp ? 2 : 1));
    return 440 * std::pow(2.0f, float(step->second + sharp + octave * 12 - 57) / 12);
}

// What rings on after the end is heard at the beginning.
void AddNote(Samples& samples, const Instrument& how, float hertz, float start, float length, float loudness) {
    const std::size_t frames = samples.size() / 2, first = std::size_t(start * sampleRate);
    const auto count = std::size_t((length + how.release) * sampleRate);
    const float left = std::min(1.0f, 1 - how.pan), right = std::min(1.0f, 1 + how.pan);
    for (std::size_t i = 0; i < count; i++) {
        const float time = float(i) / sampleRate;
        float wave = 0;
        for (int harmonic = 0; harmonic < 5; harmonic++) {
            const float beating = how.decay == 0 ? 1 + 0.0012f * float(harmonic - 1) : 1;  // pads shimmer
            wave += how.harmonics[harmonic] * std::sin(tau * hertz * float(harmonic + 1) * beating * time);
        }
        float envelope = std::min(1.0f, time / how.attack);
        if (how.decay > 0) envelope *= std::exp(-3 * time / how.decay);
        if (time > length) envelope *= 1 - (time - length) / how.release;
        wave *= envelope * loudness;
        for (int echo = 0; echo < 3; echo++) {
            const std::size_t at = (first + i + std::size_t(echo) * sampleRate * 3 / 8) % frames;
            samples[at * 2] += wave * (echo % 2 ? right : left);
            samples[at * 2 + 1] += wave * (echo % 2 ? left : right);
            wave *= how.echo;
            if (wave == 0) break;
        }
    }
}

struct Note {
    std::string pitches;  // joined by +; "-" is a rest
    float beats;
};
std::vector<Note> ReadNotes(const std::string& text) {
    std::vector<Note> notes;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (word == "|") continue;
        const std::size_t colon = word.find(':');
        notes.push_back({word.substr(0, colon), colon == std::string::npos ? 1 : std::stof(word.substr(colon + 1))});
    }
    return notes;
}
}  // namespace

Samples Tune::Play() const {
    const float beat = 60 / beatsPerMinute;
    float beats = 0;
    Samples samples;
    for (const std::string& part : parts) {
        const std::size_t colon = part.find(" : ");
        std::istringstream words(part.substr(0, colon));
        std::string name;
        float loudness = 0;
        words >> name >> loudness;
        const auto instrument = instruments.find(name);
        if (colon == std::string::npos || instrument == instruments.end())
            throw std::runtime_error("there is no instrument \"" + name + "\"");
        const std::vector<Note> notes = ReadNotes(part.substr(colon + 3));
        float length = 0;
        for (const Note& note : notes) length += note.beats;
        if (samples.empty()) beats = length, samples.resize(std::size_t(beats * beat * sampleRate) * 2);
        if (std::abs(length - beats) > 0.01f)
            throw std::runtime_error(name + " has " + std::to_string(length) + " beats, not " + std::to_string(beats));
        float at = 0;
        for (const Note& note : notes) {
            std::istringstream pitches(note.pitches == "-" ? "" : note.pitches);
            for (std::string pitch; std::getline(pitches, pitch, '+');)
                AddNote(samples, instrument->second, Hertz(pitch), at * beat, note.beats * beat, loudness);
            at += note.beats;
        }
    }
    return samples;
}
