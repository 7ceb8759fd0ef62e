#include "client/looks/WearableAnimationStorage.h"

#include <limits>

#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "base/WordValues.h"
#include "client/looks/Lines.h"
#include "client/looks/Series.h"
#include "client/session/ControllerHelper.h"
#include "client/view/PixelPerfectCamera.h"
#include "engine/draw/Sprite.h"
#include "model/player/PlayerEnums.h"

namespace {
using PixelPerfect::worldPixelSize;

template <class List>
auto* FindBlock(List& list, BlockType blockType) {
    const auto found = std::find_if(list.begin(), list.end(), [&](auto& each) { return each.blockType == blockType; });
    return found == list.end() ? nullptr : &*found;
}
template <class List>
auto* FindHotSpot(List& list, AnimationHotSpots slot) {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](auto& each) { return each.animationHotSpot == slot; });
    return found == list.end() ? nullptr : &*found;
}
}  // namespace

// A line is "KIND BLOCK,BLOCK... WORDS"; the file itself lists the words.
class WornItemsReader {
public:
    explicit WornItemsReader(WearableAnimationStorage& storage) : storage(storage) {}

    void ReadLine(std::string_view line) {
        words = WordsOf(line);
        at = 2;
        const std::string kind = words[0];
        for (const std::string& name : Split(words.at(1), ',')) {
            const auto block = BlockTypeNamed(name);
            if (!block) throw std::runtime_error("no block \"" + name + "\"");
            at = 2;
            if (kind == "moves" || kind == "flickers" || kind == "fades")
                ReadAnimation(*block, kind);
            else if (kind == "meter")
                ReadMeter(*block);
            else if (kind == "shines")
                ReadEffect(*block);
            else if (kind == "lids")
                ReadLids(*block);
            else if (kind == "lifts")
                storage.playerUIWrapperOffsetArray.emplace_back(*block, ReadPoint());
            else
                throw std::runtime_error("\"" + kind + "\" is an unknown kind of line");
        }
    }

private:
    WearableAnimationStorage& storage;
    std::vector<std::string> words;
    std::size_t at = 0;

    bool IsOver() const { return at >= words.size(); }
    const std::string& Next() { return words.at(at++); }
    float NextNumber() { return NumberIn(Next()); }
    Vector2 ReadPoint() {
        const float x = NextNumber();
        return Vector2{x, NextNumber()} * worldPixelSize;
    }
    static const Sprite* Picture(const std::string& name) {
        const Sprite* sprite = Sprites::Find(name);
        if (!sprite) throw std::runtime_error("no picture \"" + name + "\"");
        return sprite;
    }
    static std::vector<const Sprite*> Series(const std::string& name) {
        Picture(name);
        return FindSeries(name);
    }
    static std::vector<AnimationNames> Animations(const std::string& names) {
        std::vector<AnimationNames> list;
        for (const std::string& name : Split(names, ',')) list.push_back(Known<AnimationNames>(name));
        return list;
    }

    void ReadAnimation(BlockType block, const std::string& kind) {
        WearableAnimationStorage::HotSpotsArray record;
        record.animationHotSpot = Known<AnimationHotSpots>(Next());
        record.wearableAnimationType = kind == "moves"      ? WearableAnimationType::SpriteAnimation
                                       : kind == "flickers" ? WearableAnimationType::Noise
                                                            : WearableAnimationType::FadeInOut;
        if (kind == "moves") {
            for (const std::string& name : Split(Next(), ','))
                for (const Sprite* sprite : Series(name)) record.framesArray.push_back({.sprite = sprite});
        } else {
            record.minAlpha = NextNumber();
            record.maxAlpha = NextNumber();
            record.framesArray.resize(1);
        }
        while (!IsOver()) {
            const std::string& word = Next();
            if (word == "rate")
                record.frameRate = int(NextNumber());
            else if (word == "ticks")
                ReadTicks(record.framesArray);
            else if (word == "speed")
                record.fadeSpeed = NextNumber();
            else if (word == "at")
                record.myPosition = ReadPoint();
            else if (word == "rocket")
                record.checkInput = true;
            else if (word == "not")
                record.doNotPlayWhenAnimationIsPlaying = Animations(Next());
            else
                throw std::runtime_error("\"" + word + "\" is unknown");
        }
        for (std::size_t i = 0; i < record.framesArray.size(); i++)
            record.realFramesArray.insert(record.realFramesArray.end(),
                                          std::size_t(std::max(record.framesArray[i].frameCount, 1)), int(i));
        auto* item = FindBlock(storage.animationsArray, block);
        if (!item) item = &storage.animationsArray.emplace_back(WearableAnimationStorage::AnimationsArray{block, {}});
        item->hotSpotsArray.push_back(std::move(record));
    }

    // "2,1,3": how long each picture stays; a shorter list is repeated.
    void ReadTicks(std::vector<WearableAnimationStorage::FramesArray>& frames) {
        const std::vector<std::string> counts = Split(Next(), ',');
        for (std::size_t i = 0; i < frames.size(); i++) {
            const auto count = ParseInt32(counts.at(i % counts.size()));
            if (!count) throw std::runtime_error("\"" + words[at - 1] + "\" is not a list of numbers");
            frames[i].frameCount = *count;
        }
    }

    void ReadMeter(BlockType block) {
        WearableAnimationStorage::MeterHotSpotsArray record;
        record.animationHotSpot = Known<AnimationHotSpots>(Next());
        record.sprites = Series(Next());
        record.myPosition = ReadPoint();
        if (!IsOver() && Next() == "not") record.doNotShowWhenAnimationIsPlaying = Animations(Next());
        auto* item = FindBlock(storage.metersArray, block);
        if (!item) item = &storage.metersArray.emplace_back(WearableAnimationStorage::MeterArray{block, {}});
        item->meterHotSpotsArray.push_back(std::move(record));
    }

    void ReadEffect(BlockType block) {
        WearableAnimationStorage::Effect effect{.blockType = block};
        for (const Sprite* sprite : Series(Next())) effect.frames.push_back({sprite});
        while (!IsOver()) {
            const std::string& word = Next();
            if (word == "rate")
                effect.frameRate = int(NextNumber());
            else if (word == "loop")
                effect.loop = true;
            else if (word == "at")
                effect.myPosition = effect.glowLocalPosition = ReadPoint();
            else if (word == "glow")
                effect.glowSprite = Picture(Next());
            else
                throw std::runtime_error("\"" + word + "\" is unknown");
        }
        const auto count = float(effect.frames.size());
        for (std::size_t i = 0; i < effect.frames.size(); i++) effect.frames[i].glowAlpha = 1 - float(i) / count;
        storage.effects.push_back(std::move(effect));
    }

    void ReadLids(BlockType block) {
        WearableAnimationStorage::EyeLids lids{.blockType = block};
        if (!IsOver()) {
            lids.maleSprite = Picture(Next());
            lids.femaleSprite = Picture(Next());
        }
        if (!IsOver()) lids.localPosition = ReadPoint();
        if (block == BlockType::None)
            storage.defaultEyeLids = lids;
        else
            storage.eyeLidsBlockArray.push_back(lids);
    }
};

WearableAnimationStorage& WearableAnimationStorage::Get() {
    static WearableAnimationStorage storage;
    if (!ControllerHelper::wearableAnimationStorage) {
        ControllerHelper::wearableAnimationStorage = &storage;
        storage.Read(ReadTextFile(AssetPath("looks/worn.txt")).value_or(""), "worn.txt");
    }
    return *ControllerHelper::wearableAnimationStorage;
}

void WearableAnimationStorage::Read(const std::string& text, const std::string& name) {
    WornItemsReader reader(*this);
    ReadLines(text, name, [&](std::string_view line, bool) { reader.ReadLine(line); });
}

const WearableAnimationStorage::HotSpotsArray* WearableAnimationStorage::AnimationsArray::Find(
    AnimationHotSpots slot) const {
    return FindHotSpot(hotSpotsArray, slot);
}
const WearableAnimationStorage::MeterHotSpotsArray* WearableAnimationStorage::MeterArray::Find(
    AnimationHotSpots slot) const {
    return FindHotSpot(meterHotSpotsArray, slot);
}
float WearableAnimationStorage::HotSpotsArray::TimeToStayInOneFrame() const {
    return frameRate > 0 ? 1 / float(frameRate) : std::numeric_limits<float>::infinity();
}

const WearableAnimationStorage::AnimationsArray* WearableAnimationStorage::GetAnimationArray(
    BlockType blockType) const {
    return FindBlock(animationsArray, blockType);
}
bool WearableAnimationStorage::ContainsBlockTypeAnimation(BlockType blockType, AnimationHotSpots slot) const {
    const AnimationsArray* item = GetAnimationArray(blockType);
    return item && item->Find(slot);
}
const WearableAnimationStorage::MeterArray* WearableAnimationStorage::GetMeterArray(BlockType blockType) const {
    return FindBlock(metersArray, blockType);
}
bool WearableAnimationStorage::ContainsBlockTypeMeter(BlockType blockType, AnimationHotSpots slot) const {
    const MeterArray* item = GetMeterArray(blockType);
    return item && item->Find(slot);
}
const WearableAnimationStorage::Effect* WearableAnimationStorage::GetEffect(BlockType weapon) const {
    return FindBlock(effects, weapon);
}

bool WearableAnimationStorage::ContainsSpecialEyeLids(BlockType blockType) const {
    return FindBlock(eyeLidsBlockArray, blockType) != nullptr;
}
const Sprite* WearableAnimationStorage::GetEyeLidsSprite(BlockType blockType, Gender gender) const {
    const EyeLids* own = FindBlock(eyeLidsBlockArray, blockType);
    const EyeLids& lids = own ? *own : defaultEyeLids;
    return gender == Gender::Female ? lids.femaleSprite : lids.maleSprite;
}
Vector2 WearableAnimationStorage::GetEyeLidsLocalPosition(BlockType blockType) const {
    const EyeLids* own = FindBlock(eyeLidsBlockArray, blockType);
    return own ? own->localPosition : defaultEyeLids.localPosition;
}
Vector2 WearableAnimationStorage::GetPlayerUIWrapperOffsetFromOriginal(BlockType shoes) const {
    for (const auto& [type, offset] : playerUIWrapperOffsetArray)
        if (type == shoes) return offset;
    return {};
}
