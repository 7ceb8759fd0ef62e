#include "client/audio/SoundTable.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/audio/SoundType.h"
#include "model/config/CardTypes.h"
#include "model/config/EnemyTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

const SoundKind::Choice* SoundKind::Find(SoundKey key, int number) const {
    if (key != by) number = 0;
    auto found = choices.find(number);
    if (found == choices.end()) found = choices.find(0);
    return found == choices.end() ? nullptr : &found->second;
}

bool SoundKind::CanPlaySound(double now) {
    if (now < lastTime + canPlaySoundTime) return false;
    lastTime = now;
    return true;
}

namespace {
using Words = std::vector<std::string>;

constexpr auto kindNames = EnumNames::All<SoundType>(std::make_index_sequence<std::size_t(SoundType::NONE)>());

std::size_t KindNamed(const std::string& name) {
    const auto found = std::find(kindNames.begin(), kindNames.end(), name);
    if (found == kindNames.end()) throw std::runtime_error("there is no sound kind " + name);
    return std::size_t(found - kindNames.begin());
}

// "Wings*" stands for many blocks.
std::vector<int> BlocksNamed(const std::string& name) {
    const std::size_t star = name.find('*');
    std::vector<int> numbers;
    if (star == std::string::npos) {
        if (const auto type = BlockTypeNamed(name)) numbers.push_back(int(*type));
        return numbers;
    }
    const std::string_view start = std::string_view(name).substr(0, star),
                           end = std::string_view(name).substr(star + 1);
    for (int i = 0; i < blockTypeCount; i++) {
        const std::string_view known = NameOf(BlockType(i));
        if (known.size() >= start.size() + end.size() && known.starts_with(start) && known.ends_with(end))
            numbers.push_back(i);
    }
    return numbers;
}

template <class E>
std::vector<int> ValueNamed(const std::string& name) {
    const auto value = Named<E>(name);
    return value ? std::vector<int>{int(*value)} : std::vector<int>{};
}

struct KeyWord {
    const char* word;
    SoundKey key;
    std::vector<int> (*named)(const std::string& name);
};
constexpr KeyWord keyWords[] = {
    {"block", SoundKey::Block, BlocksNamed},
    {"material", SoundKey::Material, ValueNamed<BlockMaterialClass>},
    {"enemy", SoundKey::Enemy, ValueNamed<AIEnemyType>},
    {"rarity", SoundKey::Rarity, ValueNamed<CardRarity>},
    {"cardtype", SoundKey::CardType, ValueNamed<CardType>},
};

const KeyWord& KeyNamed(const std::string& word) {
    for (const KeyWord& known : keyWords)
        if (word == known.word) return known;
    throw std::runtime_error("sounds can't be chosen by " + word);
}

Words WordsOf(std::string_view text) {
    Words words;
    for (const std::string& word : Split(text, ' '))
        if (!word.empty()) words.push_back(word);
    return words;
}

float NumberAt(const Words& words, std::size_t index) {
    const auto number = index < words.size() ? ParseFloat(words[index]) : std::nullopt;
    if (!number) throw std::runtime_error("a number is missing");
    return *number;
}

class KindsReader {
public:
    std::vector<SoundKind> kinds{kindNames.size()};

    void Read(const std::string& line) {
        const std::size_t colon = std::min(line.find(':'), line.size());
        const Words left = WordsOf(line.substr(0, colon)),
                    right = WordsOf(line.substr(std::min(colon + 1, line.size())));
        line.starts_with(' ') ? ReadChoice(left, right) : ReadKind(left, right);
    }

private:
    void ReadKind(const Words& words, const Words& clips) {
        kind = &kinds[KindNamed(words.at(0))];
        keyWord = nullptr;
        SoundKind::Choice choice;
        for (std::size_t i = 1; i < words.size(); i++) {
            const std::string& word = words[i];
            if (word == "every")
                kind->canPlaySoundTime = NumberAt(words, ++i);
            else if (word == "volume")
                kind->volume = NumberAt(words, ++i);
            else if (word == "pitch")
                kind->pitch = NumberAt(words, ++i), kind->pitchUpDown = NumberAt(words, ++i);
            else if (word == "moving")
                kind->isMovement = true;
            else if (word == "always")
                kind->shouldMuteWhenSFXIsMuted = false;
            else if (word == "far")
                choice.reach = Fake3DAudioDistance::Long;
            else if (word == "by")
                keyWord = &KeyNamed(words.at(++i));
            else
                throw std::runtime_error("unknown word " + word);
        }
        if (keyWord) kind->by = keyWord->key;
        for (const std::string& clip : clips) AddClips(choice, clip);
        if (!clips.empty()) kind->choices[0] = choice;
    }

    void ReadChoice(const Words& clips, const Words& names) {
        if (!kind || !keyWord) throw std::runtime_error("this line needs a sound kind with \"by\" above it");
        SoundKind::Choice choice;
        for (const std::string& clip : clips) {
            if (clip == "far")
                choice.reach = Fake3DAudioDistance::Long;
            else if (clip == "silent")
                choice.clips.emplace_back();
            else
                AddClips(choice, clip);
        }
        for (const std::string& name : names) {
            const std::vector<int> numbers = keyWord->named(name);
            if (numbers.empty()) throw std::runtime_error("unknown name " + name);
            for (const int number : numbers) kind->choices[number] = choice;
        }
    }

    // "step_wood1..5" is five clips.
    static void AddClips(SoundKind::Choice& choice, const std::string& name) {
        const auto add = [&](const std::string& one) { choice.clips.push_back("SFX/" + one); };
        const std::size_t dots = name.find("..");
        if (dots == std::string::npos) return add(name);
        const std::size_t stem = name.find_last_not_of("0123456789", dots - 1) + 1;
        const auto first = ParseInt32(name.substr(stem, dots - stem)), last = ParseInt32(name.substr(dots + 2));
        if (!first || !last || *last - *first > 20) throw std::runtime_error("invalid range of clips");
        for (int i = *first; i <= *last; i++) add(name.substr(0, stem) + std::to_string(i));
    }

    SoundKind* kind = nullptr;
    const KeyWord* keyWord = nullptr;
};
// Removes choices whose clips are all missing, so that the kind's usual one is played instead.
void UseTheUsual(SoundKind& kind, bool (*exists)(const std::string& clip)) {
    const auto isMissing = [exists](const SoundKind::Choice& choice) {
        return std::ranges::none_of(choice.clips, [&](const auto& clip) { return clip.empty() || exists(clip); });
    };
    const auto usual = kind.choices.find(0);
    if (usual == kind.choices.end() || isMissing(usual->second)) return;
    std::erase_if(kind.choices, [&](const auto& each) { return isMissing(each.second); });
}
}  // namespace

std::vector<SoundKind> ReadSoundKinds(const std::string& text, bool (*exists)(const std::string&)) {
    KindsReader reader;
    for (const std::string& line : Split(text, '\n')) {
        if (Trim(line).empty() || line.starts_with('#')) continue;
        try {
            reader.Read(line);
        } catch (const std::exception& error) {
            LogWarning("sound kinds: {}: {}", Trim(line), error.what());
        }
    }
    for (SoundKind& kind : reader.kinds) UseTheUsual(kind, exists);
    return std::move(reader.kinds);
}
