#include "Orchestra.h"

#include <algorithm>
#include <fluidsynth.h>
#include <map>
#include <stdexcept>

namespace {
constexpr auto font = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";
constexpr int drumChannel = 9, channelCount = 16;
constexpr std::size_t block = 64;  // frames: the synthesizer starts notes only between blocks

// By their numbers in every General MIDI font.
const std::map<std::string, int> instruments = {
    {"piano", 0},       {"epiano", 4},       {"harpsichord", 6}, {"celesta", 8},    {"glocken", 9},
    {"musicbox", 10},   {"vibes", 11},       {"marimba", 12},    {"xylophone", 13}, {"bells", 14},
    {"dulcimer", 15},   {"organ", 19},       {"accordion", 21},  {"harmonica", 22}, {"guitar", 24},
    {"steel", 25},      {"clean", 27},       {"muted", 28},      {"overdrive", 29}, {"distorted", 30},
    {"bass", 32},       {"picked", 34},      {"fretless", 35},   {"slap", 36},      {"low", 38},
    {"violin", 40},     {"cello", 42},       {"tremolo", 44},    {"pizzicato", 45}, {"harp", 46},
    {"timpani", 47},    {"strings", 48},     {"slow", 49},       {"choir", 52},     {"voice", 53},
    {"hit", 55},        {"trumpet", 56},     {"trombone", 57},   {"tuba", 58},      {"horn", 60},
    {"brass", 61},      {"sax", 66},         {"oboe", 68},       {"bassoon", 70},   {"clarinet", 71},
    {"piccolo", 72},    {"flute", 73},       {"panflute", 75},   {"whistle", 78},   {"ocarina", 79},
    {"square", 80},     {"saw", 81},         {"warm", 89},       {"glass", 92},     {"halo", 94},
    {"sweep", 95},      {"crystal", 98},     {"atmosphere", 99}, {"goblins", 101},  {"sitar", 104},
    {"banjo", 105},     {"kalimba", 108},    {"fiddle", 110},    {"agogo", 113},    {"steeldrum", 114},
    {"woodblock", 115}, {"taiko", 116},      {"tom", 117},       {"reverse", 119},  {"seashore", 122},
    {"bird", 123},      {"helicopter", 125}, {"applause", 126},  {"shot", 127}};
// Bass, snare, rim, closed and open hat, tom, wood, maracas, clap, cymbal, bell, tambourine.
const std::map<char, int> drums = {{'k', 36}, {'s', 38}, {'r', 37}, {'h', 42}, {'o', 46}, {'t', 45},
                                   {'w', 76}, {'m', 70}, {'c', 39}, {'y', 49}, {'b', 56}, {'j', 54}};

struct Event {
    double time;
    int channel, key, strength;  // strength 0: the note ends
};
}  // namespace

bool IsDrums(const std::string& instrument) { return instrument == "drums"; }

int KeyOf(const std::string& instrument, const std::string& note) {
    if (IsDrums(instrument)) {
        if (note.size() != 1 || !drums.contains(note[0])) throw std::runtime_error("\"" + note + "\" is not a drum");
        return drums.at(note[0]);
    }
    static const std::map<char, int> steps = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto step = steps.find(note.empty() ? ' ' : note[0]);
    const std::size_t digit = note.find_first_of("0123456789");
    if (step == steps.end() || digit == std::string::npos) throw std::runtime_error("\"" + note + "\" is not a note");
    const int sharp = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    return step->second + sharp + 12 * (std::stoi(note.substr(digit)) + 1);
}

struct Orchestra::Players {
    std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings{new_fluid_settings(),
                                                                            delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)> synth{nullptr, delete_fluid_synth};
    int font = -1;
};

Orchestra::~Orchestra() = default;

Orchestra::Orchestra() : players(std::make_unique<Players>()) {
    fluid_settings_t* settings = players->settings.get();
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
    fluid_settings_setnum(settings, "synth.sample-rate", sampleRate);
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);  // otherwise the font takes seconds to load
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setnum(settings, "synth.reverb.room-size", 0.6);
    fluid_settings_setnum(settings, "synth.reverb.level", 0.5);
    players->synth.reset(new_fluid_synth(settings));
    players->font = fluid_synth_sfload(players->synth.get(), font, 1);
    if (players->font < 0) throw std::runtime_error(std::string(font) + " is missing; tools/setup installs it");
}

Samples Orchestra::Play(std::vector<Note> notes, double seconds, bool isLoop) {
    fluid_synth_t* synth = players->synth.get();
    fluid_synth_system_reset(synth);
    for (int channel = 0; channel < channelCount; channel++) fluid_synth_cc(synth, channel, 91, 60);  // reverb
    std::map<std::string, int> channels{{"drums", drumChannel}};
    std::vector<Event> events;
    for (const Note& note : notes) {
        const int next = int(channels.size()) <= drumChannel ? int(channels.size()) - 1 : int(channels.size());
        const auto [channel, isNew] = channels.try_emplace(note.instrument, next);
        if (isNew) {
            const auto instrument = instruments.find(note.instrument);
            if (instrument == instruments.end() || next >= channelCount)
                throw std::runtime_error("there is no instrument \"" + note.instrument + "\"");
            fluid_synth_pin_preset(synth, players->font, 0, instrument->second);  // keeps it loaded for the next tune
            fluid_synth_program_change(synth, next, instrument->second);
        }
        events.push_back({note.start, channel->second, note.key, std::clamp(note.strength, 1, 127)});
        events.push_back({note.start + note.length, channel->second, note.key, 0});
    }
    std::ranges::stable_sort(events, [](const Event& a, const Event& b) {
        return std::pair(a.time, a.strength) < std::pair(b.time, b.strength);
    });

    const std::size_t frames = std::size_t(seconds * sampleRate) / block * block;
    const std::size_t tail = isLoop ? std::min<std::size_t>(frames, 8 * sampleRate / block * block) : 0;
    Samples samples(frames * 2);
    // A loop's end is played first, so that its last notes still ring at the beginning. Both start with a whole block.
    for (const std::size_t first : {frames - tail, std::size_t(0)}) {
        std::size_t at = first;
        const auto write = [&](std::size_t until) {
            for (; at < until; at += std::min<std::size_t>(until - at, 4096)) {
                const int count = int(std::min<std::size_t>(until - at, 4096));
                fluid_synth_write_float(synth, count, &samples[at * 2], 0, 2, &samples[at * 2], 1, 2);
            }
        };
        for (const Event& event : events) {
            const auto frame = std::min(std::size_t(event.time * sampleRate), frames);
            if (frame < first) continue;
            write(frame);
            if (event.strength)
                fluid_synth_noteon(synth, event.channel, event.key, event.strength);
            else
                fluid_synth_noteoff(synth, event.channel, event.key);
        }
        write(frames);
    }
    return samples;
}
