#include "Clips.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "Loudness.h"
#include "base/Text.h"

namespace {
constexpr float usualLoudness = -20;

std::string Replaced(std::string text, char sign, const std::string& by) {
    for (std::size_t at = 0; (at = text.find(sign, at)) != std::string::npos; at += by.size()) text.replace(at, 1, by);
    return text;
}
}  // namespace

void ClipBook::Read(const std::string& text) {
    std::vector<std::string> ofThisFile;
    float loudness = usualLoudness;
    for (const std::string& whole : Split(text, '\n')) {
        const std::string line(Trim(whole));
        if (line.empty() || line[0] == '#') continue;
        if (line.starts_with("loudness ")) {
            loudness = std::stof(line.substr(9));
            continue;
        }
        const std::size_t colon = line.find(" : ");
        if (colon == std::string::npos) throw std::runtime_error(line + ": the clip has no sound");
        std::string name = line.substr(0, colon);
        const std::string layers = line.substr(colon + 3);
        if (name.starts_with("family ")) {
            families[name.substr(7)] = layers;
            ofThisFile.push_back(name.substr(7));
            continue;
        }
        int count = 0;
        if (const std::size_t many = name.find(" 1.."); many != std::string::npos)
            count = std::stoi(name.substr(many + 4)), name.resize(many);
        const bool isForEach = name.find('*') != std::string::npos;
        for (const std::string& family : isForEach ? ofThisFile : std::vector<std::string>{""})
            for (int i = 1; i <= std::max(count, 1); i++)
                recipes.push_back({Replaced(name, '*', family) + (count ? std::to_string(i) : ""),
                                   Replaced(layers, '*', family), loudness, count > 0});
    }
}

Clip ClipBook::Make(std::size_t index) {
    const Recipe& recipe = recipes.at(index);
    std::mt19937 random(std::uint32_t(std::hash<std::string>()(recipe.name)));
    Clip clip{recipe.name, {}};
    try {
        for (const std::string& layer : Split(recipe.layers, '|'))
            AddLayer(std::string(Trim(layer)), clip.samples, random, recipe.isVaried);
    } catch (const std::exception& error) {
        throw std::runtime_error(recipe.name + ": " + error.what());
    }
    MakeHeardOnPhone(clip.samples);
    Level(clip.samples, 1, recipe.loudness);
    return clip;
}

void ClipBook::AddLayer(const std::string& text, Samples& samples, std::mt19937& random, bool isVaried) {
    if (text.starts_with("play ")) return AddMusic(text, samples);
    std::istringstream words(text);
    std::string word;
    words >> word;
    const auto family = families.find(word);
    if (family == families.end()) {
        Layer layer = ReadLayer(text);
        if (isVaried) Vary(layer, random);
        return Add(layer, samples, random);
    }
    float pitch = 1, length = 1, loudness = 1, start = 0, attack = 0;
    const std::map<std::string, float*> changes = {
        {"pitch", &pitch}, {"long", &length}, {"loud", &loudness}, {"at", &start}, {"attack", &attack}};
    while (words >> word)
        if (!changes.contains(word) || !(words >> *changes.at(word)))
            throw std::runtime_error("\"" + word + "\" can't change a family");
    for (const std::string& part : Split(family->second, '|')) {
        Layer layer = ReadLayer(std::string(Trim(part)));
        layer.from *= pitch, layer.to *= pitch;
        layer.lowFrom *= pitch, layer.lowTo *= pitch, layer.high *= pitch;
        layer.length *= length, layer.loudness *= loudness;
        layer.start = layer.start * length + start;
        layer.attack = std::max(layer.attack, attack);
        if (isVaried) Vary(layer, random);
        Add(layer, samples, random);
    }
}

void ClipBook::AddMusic(const std::string& text, Samples& samples) {
    constexpr double ring = 1.2;  // seconds after the last note
    std::istringstream words(text);
    std::string word, instrument;
    double speed = 0, start = 0, end = 0;
    float loudness = 1;
    words >> word >> instrument >> speed;
    if (speed <= 0) throw std::runtime_error("the speed is missing");
    double at = 0;
    std::vector<Note> notes;
    while (words >> word) {
        if (word == "loud" || word == "at") {
            double value = 0;
            words >> value;
            word == "at" ? start = value : loudness = float(value);
            continue;
        }
        const std::size_t colon = word.find(':');
        const double lasts = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
        const std::string keys = word.substr(0, colon);
        for (const std::string& key : Split(keys == "-" ? "" : keys, '+'))
            if (!key.empty())
                notes.push_back({instrument, KeyOf(instrument, key), at * 60 / speed, lasts * 60 / speed, 100});
        at += lasts;
        end = at * 60 / speed;
    }
    Samples played;
    {
        const std::lock_guard lock(orchestraMutex);
        if (!orchestra) orchestra = std::make_unique<Orchestra>();
        played = orchestra->Play(std::move(notes), end + ring, false);
    }
    const auto first = std::size_t(start * sampleRate), frames = played.size() / 2;
    samples.resize(std::max(samples.size(), first + frames));
    for (std::size_t i = 0; i < frames; i++) {
        const float fade = std::min(1.0f, float(frames - i) / float(ring * 0.6 * sampleRate));
        samples[first + i] += (played[i * 2] + played[i * 2 + 1]) * 2 * loudness * fade;
    }
}
