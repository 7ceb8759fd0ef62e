#include "engine/draw/ParticleLooks.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "base/Files.h"
#include "base/HexColor.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"

namespace {
using Looks = std::map<std::string, ParticleLook, std::less<>>;

// The words after a name, read from the left.
class Words {
public:
    explicit Words(std::string_view line) {
        for (const std::string& word : Split(std::string(line), ' '))
            if (!word.empty()) words.push_back(word);
    }
    bool IsOver() const { return next == words.size(); }
    std::string Take() { return IsOver() ? throw std::runtime_error("a value is missing at the end") : words[next++]; }
    float Number() {
        const auto number = NextNumber();
        if (!number) throw std::runtime_error("a number is missing");
        next++;
        return *number;
    }
    Between Range() {
        const float least = Number();
        return NextNumber() ? Between(least, Number()) : Between(least);
    }
    float NumberIfAny() { return NextNumber() ? Number() : 0; }
    Vector2 Pair() {
        const float x = Number();
        return {x, Number()};
    }
    // "ffe664" or "ffe66480", if the next word is a colour.
    std::optional<Color> TakeColor() {
        if (IsOver()) return std::nullopt;
        const auto color = ReadHexColor(words[next]);
        if (color) next++;
        return color;
    }
    bool HasPicture() const { return !IsOver() && words[next].find('/') != std::string::npos; }

private:
    std::optional<float> NextNumber() const { return IsOver() ? std::nullopt : ParseFloat(words[next]); }
    std::vector<std::string> words;
    std::size_t next = 0;
};

struct Property {
    const char* word;
    void (*read)(ParticleLook& look, Words& words);
};
const Property properties[] = {
    {"rate", [](ParticleLook& look, Words& words) { look.rate = words.Number(); }},
    {"burst",
     [](ParticleLook& look, Words& words) {
         look.burst = int(words.Number());
         look.rate = 0;
         look.duration = 0.1f;
     }},
    {"for", [](ParticleLook& look, Words& words) { look.duration = words.Number(); }},
    {"most", [](ParticleLook& look, Words& words) { look.most = int(words.Number()); }},
    {"life", [](ParticleLook& look, Words& words) { look.lifetime = words.Range(); }},
    {"speed", [](ParticleLook& look, Words& words) { look.speed = words.Range(); }},
    {"toward",
     [](ParticleLook& look, Words& words) {
         look.direction = words.Number();
         look.spread = words.NumberIfAny();
     }},
    {"pull", [](ParticleLook& look, Words& words) { look.gravity = words.Pair(); }},
    {"drag", [](ParticleLook& look, Words& words) { look.drag = words.Number(); }},
    {"area", [](ParticleLook& look, Words& words) { look.area = words.Pair(); }},
    {"size", [](ParticleLook& look, Words& words) { look.size = words.Range(); }},
    {"grow", [](ParticleLook& look, Words& words) { look.endSize = words.Number(); }},
    {"spin", [](ParticleLook& look, Words& words) { look.spin = words.Range(); }},
    {"streak", [](ParticleLook& look, Words& words) { look.streak = words.Number(); }},
    {"light", [](ParticleLook& look, Words&) { look.light = true; }},
    {"follows", [](ParticleLook& look, Words&) { look.staysBehind = false; }},
    {"color",
     [](ParticleLook& look, Words& words) {
         const auto first = words.TakeColor();
         if (!first) throw std::runtime_error("a colour is missing");
         look.color = *first;
         look.endColor = words.TakeColor().value_or(first->WithAlpha(0));
     }},
    {"picture",
     [](ParticleLook& look, Words& words) {
         while (words.HasPicture()) {
             const std::string name = words.Take();
             if (const Sprite* sprite = Sprites::Find(name)) look.sprites.push_back(sprite);
         }
     }},
};

void ReadProperties(ParticleLook& look, Words& words) {
    while (!words.IsOver()) {
        const std::string word = words.Take();
        const auto known = std::find_if(std::begin(properties), std::end(properties),
                                        [&](const Property& each) { return word == each.word; });
        if (known == std::end(properties)) throw std::runtime_error("unknown word " + word);
        known->read(look, words);
    }
}

Looks& All() {
    static Looks looks;
    return looks;
}
}  // namespace

std::vector<std::string> ParticleLooks::Read(const std::string& text) {
    std::vector<std::string> problems;
    ParticleLook* look = nullptr;
    for (const std::string& line : Split(text, '\n')) {
        if (Trim(line).empty() || line.starts_with('#')) continue;
        try {
            Words words(line);
            if (!line.starts_with(' ')) look = &(All()[words.Take()] = {});
            if (look) ReadProperties(*look, words);
        } catch (const std::runtime_error& problem) {
            problems.push_back(line + ": " + problem.what());
        }
    }
    return problems;
}

const ParticleLook& ParticleLooks::Find(std::string_view name) {
    Looks& looks = All();
    std::error_code isMissing;
    if (looks.empty())
        for (const auto& file : std::filesystem::directory_iterator(AssetPath("looks/particles"), isMissing))
            for (const std::string& problem : Read(ReadTextFile(file.path()).value_or("")))
                LogError("{}: {}", file.path().filename().string(), problem);
    const auto found = looks.find(name);
    if (found != looks.end()) return found->second;
    LogError("there are no particles \"{}\"", name);
    static const ParticleLook nothing{.rate = 0};
    return looks.emplace(std::string(name), nothing).first->second;
}
