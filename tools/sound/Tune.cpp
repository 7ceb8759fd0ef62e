#include "Tune.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace {
constexpr int beatsInBar = 4;

// How hard each instrument plays a melody, so that it stands out a little: winds and bowed strings carry farther.
const std::map<std::string, int> singers = {
    {"flute", 58},   {"panflute", 56}, {"ocarina", 58},  {"whistle", 54},    {"clarinet", 62},  {"oboe", 64},
    {"bassoon", 62}, {"horn", 70},     {"trumpet", 70},  {"violin", 70},     {"cello", 64},     {"square", 56},
    {"glass", 74},   {"organ", 76},    {"epiano", 80},   {"sax", 80},        {"fiddle", 82},    {"harmonica", 82},
    {"brass", 86},   {"saw", 88},      {"marimba", 110}, {"xylophone", 124}, {"steeldrum", 124}};
constexpr int usualSinger = 100;

const std::map<std::string, std::vector<int>> chordKinds = {
    {"", {0, 4, 7}},       {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},
    {"m7", {0, 3, 7, 10}}, {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},
    {"m6", {0, 3, 7, 9}},  {"9", {0, 4, 10, 14}},   {"m9", {0, 3, 10, 14}},
    {"sus", {0, 5, 7}},    {"dim", {0, 3, 6}},      {"add9", {0, 4, 7, 14}},
    {"5", {0, 7}}};

std::vector<std::string> WordsOf(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

bool IsBass(const std::string& instrument) {
    static const std::vector<std::string> basses = {"bass", "picked", "fretless", "slap", "low", "tuba"};
    return std::ranges::find(basses, instrument) != basses.end();
}
}  // namespace

Tune::Chord Tune::ReadChord(const std::string& name) {
    const std::size_t kind = name.size() > 1 && (name[1] == '#' || name[1] == 'b') ? 2 : 1;
    const auto steps = chordKinds.find(name.substr(kind));
    if (steps == chordKinds.end()) throw std::runtime_error("\"" + name + "\" is not a chord");
    return {KeyOf("", name.substr(0, kind) + "0") % 12, steps->second};
}

Tune::Tune(const std::string& text) {
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#') continue;
        const std::size_t colon = std::min(line.find(" : "), line.size());
        const std::vector<std::string> words = WordsOf(line.substr(0, colon));
        const std::string rest = colon < line.size() ? line.substr(colon + 3) : "";
        if (words.at(0) == "speed") {
            beatsPerMinute = std::stod(words.at(1));
            if (words.size() > 3) swing = std::stod(words[3]);
        } else if (words[0] == "chords") {
            for (const std::string& name : WordsOf(rest)) chords[words.at(1)].push_back(ReadChord(name));
        } else if (words[0] == "melody") {
            melodies[words.at(1)] = rest;
        } else if (words[0] == "play") {
            parts[words.at(1)] = {words.at(2), std::stoi(words.at(3)), rest};
        } else if (words[0] == "form") {
            Perform(rest);
        } else {
            throw std::runtime_error("unknown word \"" + words[0] + "\"");
        }
    }
    if (notes.empty()) throw std::runtime_error("the tune has no notes");
}

void Tune::Perform(const std::string& form) {
    std::istringstream passes(form);
    for (std::string pass; std::getline(passes, pass, ')');) {
        const std::size_t open = pass.find('(');
        if (open == std::string::npos) continue;
        const std::string section = WordsOf(pass.substr(0, open)).at(0);
        const std::vector<Chord>& harmony = chords.at(section);
        for (const std::string& player : WordsOf(pass.substr(open + 1))) {
            if (const auto part = parts.find(player); part != parts.end())
                Accompany(part->second, harmony);
            else
                Sing(player, melodies.at(section), harmony);
        }
        beats += double(harmony.size()) * beatsInBar;
    }
}

double Tune::TimeOf(double beat) const {
    const double whole = std::floor(beat), rest = beat - whole;
    const double swung = rest < 0.5 ? rest * 2 * swing : swing + (rest - 0.5) * 2 * (1 - swing);
    return (whole + swung) * 60 / beatsPerMinute;
}

// Nobody plays exactly in time, or each note equally hard.
void Tune::Add(const std::string& instrument, int key, double beat, double length, int strength, bool isMelody) {
    const auto between = [&](double least, double most) {
        return std::uniform_real_distribution<double>(least, most)(random);
    };
    const double start = TimeOf(beat) + between(0, 0.012);
    notes.push_back({instrument, key, start, TimeOf(beat + length * 0.97) - TimeOf(beat),
                     strength + int(between(-7, 7)), isMelody});
}

void Tune::Accompany(const Part& part, const std::vector<Chord>& harmony) {
    const bool isBass = IsBass(part.instrument);
    const double cell = double(beatsInBar) / double(std::max<std::size_t>(part.pattern.size(), 8));
    for (std::size_t bar = 0; bar < harmony.size(); bar++) {
        const Chord& chord = harmony[bar];
        const double start = beats + double(bar) * beatsInBar;
        // The chord's notes upwards, close to the middle of the instrument's range, then again an octave higher.
        const int lowest = isBass ? 28 : 53;
        std::vector<int> keys;
        for (const int step : chord.steps) keys.push_back(lowest + (chord.root + step - lowest + 120) % 12);
        std::ranges::sort(keys);
        while (isBass && keys.front() % 12 != chord.root)  // a bass begins with the root
            std::rotate(keys.begin(), keys.begin() + 1, keys.end()), keys.back() += 12;
        for (std::size_t i = 0, count = keys.size(); i < 3 * count; i++) keys.push_back(keys[i] + 12);

        const auto strum = [&](double at, double length) {
            for (std::size_t i = 0; i < chord.steps.size(); i++)
                Add(part.instrument, keys[i], at + double(i) * 0.02, length, part.strength);
        };
        if (part.pattern == "hold") {
            strum(start, beatsInBar);
            continue;
        }
        for (std::size_t i = 0; i < part.pattern.size(); i++) {
            const char sign = part.pattern[i];
            if (sign == '.' || sign == '-') continue;
            const std::size_t next = std::min(part.pattern.find_first_not_of('.', i + 1), part.pattern.size());
            const double at = start + double(i) * cell, length = double(next - i) * cell;
            if (sign == 'X') {
                strum(at, length);
                continue;
            }
            const int key = IsDrums(part.instrument) ? KeyOf(part.instrument, std::string(1, sign))
                                                     : keys.at(std::size_t(sign - '1'));
            Add(part.instrument, key, at, length, part.strength + (i == 0 ? 6 : 0));
        }
    }
}

void Tune::Sing(const std::string& player, const std::string& melody, const std::vector<Chord>& harmony) {
    const std::string instrument = player.substr(0, player.find_first_of("=*"));
    const auto numberAfter = [&](char sign, int otherwise) {
        const std::size_t at = player.find(sign);
        return at == std::string::npos ? otherwise : std::stoi(player.substr(at + 1));
    };
    const auto singer = singers.find(instrument);
    const int strength = numberAfter('=', singer == singers.end() ? usualSinger : singer->second);
    const int up = 12 * numberAfter('*', 0);
    const double length = double(harmony.size()) * beatsInBar;
    double at = 0;
    for (const std::string& word : WordsOf(melody)) {
        if (word == "|") {
            if (std::abs(std::remainder(at, beatsInBar)) > 0.01)
                throw std::runtime_error("a bar of the melody has the wrong length: it ends after " +
                                         std::to_string(at) + " beats");
            continue;
        }
        const std::size_t colon = word.find(':');
        const std::string name = word.substr(0, colon);
        const double lasts = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
        if (name != "-") {
            const int key = KeyOf(instrument, name);
            // A long note a semitone above one of the chord's notes hurts.
            const Chord& chord = harmony.at(std::size_t(at / beatsInBar));
            const auto has = [&](int step) {
                return std::ranges::any_of(chord.steps, [&](int each) { return (chord.root + each - step) % 12 == 0; });
            };
            if (lasts >= 1.5 && has(key - 1) && !has(key))
                throw std::runtime_error(name + " after " + std::to_string(at) + " beats doesn't suit its chord");
            Add(instrument, key + up, beats + at, lasts, strength, true);
        }
        at += lasts;
    }
    if (std::abs(at - length) > 0.01) throw std::runtime_error("the melody and its chords differ in length");
}
