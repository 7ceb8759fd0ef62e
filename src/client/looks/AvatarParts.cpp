#include "client/looks/AvatarParts.h"

#include <limits>
#include <map>

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "base/WordValues.h"
#include "client/looks/Lines.h"
#include "client/view/PixelPerfectCamera.h"

namespace {
using PixelPerfect::worldPixelSize;
constexpr auto partCount = std::size_t(AnimatorBrindleType::Back) + 1;
constexpr auto animationCount = std::size_t(AnimationNames::END_OF_THE_ENUM);

using WordList = std::vector<std::string>;

std::array<AvatarPart, partCount> parts;
std::array<AnimationStorage::FrameRules, std::size_t(AnimationHotSpots::END_OF_THE_ENUM)> pictures;
bool isLoaded = false;

}  // namespace

class AvatarPartsReader {
public:
    void Read(const std::string& text, const std::string& name) {
        ReadLines(text, name, [this](std::string_view line, bool isIndented) { ReadLine(line, isIndented); });
        AddTalkingFaces();
        RestWhatIsNotNamed();
    }

private:
    // A frame as written in the file, before glides are expanded.
    struct Written {
        FramesArray frame;
        bool glides = false;
        std::map<AnimationHotSpots, int> shown;  // the picture in each slot
    };
    using Frames = std::vector<Written>;

    std::map<std::string, WordList, std::less<>> shorthands;
    AnimationsArray heading;  // what the following lines belong to
    std::vector<AnimationNames> headingNames;
    WordList talk;
    std::map<AnimationNames, std::pair<AnimationsArray, Frames>> faces;  // that may get a talking form

    void ReadLine(std::string_view line, bool isIndented) {
        const std::size_t colon = line.find(" : ");
        const WordList words = WordsOf(line.substr(0, colon));
        const std::string_view rest = colon == std::string_view::npos ? std::string_view() : line.substr(colon + 3);
        if (isIndented && words[0] == "bare") {
            const std::string& part = words.at(1);
            AddBareHanded(Known<AnimatorBrindleType>(part),
                          ReadFrames(line.substr(line.find(part) + part.size()), part));
        } else if (isIndented) {
            for (const std::string& part : Split(words[0], '+'))
                AddAnimation(Known<AnimatorBrindleType>(part), ReadFrames(line.substr(words[0].size()), part));
        } else if (words[0] == "let") {
            shorthands[words.at(1)] = WordList(words.begin() + 2, words.end());
        } else if (words[0] == "part") {
            ReadPart(words, rest);
        } else if (words[0] == "talk") {
            talk = Split(line.substr(words[0].size()), '|');
        } else {
            ReadHeading(words);
            if (!rest.empty()) AddAnimation(AnimatorBrindleType::Head, ReadFrames(rest, "Head"));
        }
    }

    // "part Head 0 8 : Face 50, Eyelashes 62 women"
    void ReadPart(const WordList& words, std::string_view slots) {
        AvatarPart part;
        part.type = Known<AnimatorBrindleType>(words.at(1));
        part.place = Vector2{NumberIn(words.at(2)), NumberIn(words.at(3))} * worldPixelSize;
        for (const std::string& text : Split(slots, ',')) {
            const WordList slot = WordsOf(text);
            AvatarSlotPlan plan{.hotSpot = Known<AnimationHotSpots>(slot.at(0)),
                                .orderInLayer = int(NumberIn(slot.at(1))),
                                .enabledWhenFemale = slot.back() == "women"};
            if (slot.size() >= 4) plan.place = Vector2{NumberIn(slot[2]), NumberIn(slot[3])} * worldPixelSize;
            part.slots.push_back(plan);
        }
        parts[std::size_t(part.type)] = std::move(part);
    }

    // "Wave Waveone 12 whole then Idle"
    void ReadHeading(const WordList& words) {
        heading = {};
        headingNames.clear();
        for (std::size_t i = 0; i < words.size(); i++) {
            const std::string& word = words[i];
            const auto next = [&]() -> const std::string& { return words.at(++i); };
            if (const auto rate = ParseInt32(word))
                heading.frameRate = *rate;
            else if (word == "loop")
                heading.loop = true;
            else if (word == "times")
                heading.maxLoopCount = int(NumberIn(next()));
            else if (word == "then")
                heading.nextAnimation = Known<AnimationNames>(next());
            else if (word == "whole")
                heading.playToEnd = true;
            else if (word == "gesture")
                heading.playToEnd = heading.stopPlayingNewAnimationIsNotIdle = true;
            else if (word == "handsfree")
                heading.hidesHeldItems = true;
            else if (word == "pauses")
                heading.pausesTalking = true;
            else if (word == "bursts")
                heading.dieCloudTick = int(NumberIn(next()));
            else if (word == "mood")
                heading.mood = "moods/" + next();
            else
                headingNames.push_back(Known<AnimationNames>(word));
        }
    }

    Frames ReadFrames(std::string_view text, const std::string& part) {
        Frames frames;
        for (const std::string& piece : Split(text, '|')) {
            Written written;
            for (const std::string& word : WordsOf(piece)) ReadWord(written, word, part);
            frames.push_back(std::move(written));
        }
        return frames;
    }

    void ReadWord(Written& written, const std::string& word, const std::string& part) {
        FramesArray& frame = written.frame;
        if (const auto known = shorthands.find(word); known != shorthands.end()) {
            for (const std::string& each : known->second) ReadWord(written, each, part);
            return;
        }
        const std::string value = word.substr(1);
        if (word == ".") return;
        if (word == "~") return void(written.glides = true);
        if (const std::size_t sign = word.find_first_of("=:@"); sign != std::string::npos)
            return ReadNamed(written, word.substr(0, sign), word[sign], word.substr(sign + 1));
        switch (word[0]) {
            case 'x': frame.myOffset.x = NumberIn(value) * worldPixelSize; break;
            case 'y': frame.myOffset.y = NumberIn(value) * worldPixelSize; break;
            case 'r': frame.myEulerAngles = NumberIn(value); break;
            case 'i': frame.heldItemAngle = NumberIn(value); break;
            case '*': frame.frameCount = int(NumberIn(value)); break;
            case 'p':
                for (const AvatarSlotPlan& slot : parts[std::size_t(Known<AnimatorBrindleType>(part))].slots)
                    written.shown[slot.hotSpot] = int(NumberIn(value));
                break;
            default: throw std::runtime_error("\"" + word + "\" is unknown in a frame");
        }
    }

    // "Mouth=2", "TopArmItem:90", "Hat@0,1", "face=FaceGrin", "sound=PlayerStep", "sound=PlayerWings,Back"
    static void ReadNamed(Written& written, const std::string& name, char sign, const std::string& value) {
        FramesArray& frame = written.frame;
        if (name == "face") return void(frame.headAnimation = Known<AnimationNames>(value));
        if (name == "sound") {
            frame.playAudio = true;
            const std::vector<std::string> names = Split(value, ',');
            frame.soundType = Known<SoundType>(names.at(0));
            if (names.size() > 1) frame.soundSlot = Known<AnimationHotSpots>(names[1]);
            return;
        }
        const auto slot = Known<AnimationHotSpots>(name);
        if (sign == '=') return void(written.shown[slot] = int(NumberIn(value)));
        FramesArray::SlotChange change{.slot = slot};
        if (sign == ':') {
            change.childOrderInLayer = int(NumberIn(value));
        } else {
            const std::vector<std::string> numbers = Split(value, ',');
            change.childOffset = Vector2{NumberIn(numbers.at(0)), NumberIn(numbers.at(1))} * worldPixelSize;
        }
        frame.slotChanges.push_back(change);
    }

    void AddAnimation(AnimatorBrindleType type, const Frames& frames) {
        for (const AnimationNames name : headingNames) {
            AnimationsArray entry = heading;
            entry.animation = name;
            if (type == AnimatorBrindleType::Head) faces[name] = {entry, frames};
            Add(type, std::move(entry), frames);
        }
    }

    void AddBareHanded(AnimatorBrindleType type, const Frames& frames) {
        AvatarPart& part = parts[std::size_t(type)];
        std::vector<FramesArray> ticks;
        for (const Written& each : WithoutGlides(frames, heading.loop))
            ticks.insert(ticks.end(), std::size_t(std::max(each.frame.frameCount, 1)), each.frame);
        for (const AnimationNames name : headingNames) {
            const AnimationsArray* usual = part.Find(name);
            if (!usual || usual->TickCount() != int(ticks.size()))
                throw std::runtime_error("it needs a normal animation of the same length above it");
            part.animationsArray[std::size_t(usual - part.animationsArray.data())].bareHanded = ticks;
        }
    }

    // A glide becomes one frame for each of its ticks.
    static Frames WithoutGlides(const Frames& frames, bool loops) {
        Frames plain;
        for (std::size_t i = 0; i < frames.size(); i++) {
            const bool isLast = i + 1 == frames.size();
            if (!frames[i].glides || (isLast && !loops)) {
                plain.push_back(frames[i]);
                continue;
            }
            const FramesArray &from = frames[i].frame, &to = frames[isLast ? 0 : i + 1].frame;
            const int ticks = std::max(from.frameCount, 1);
            for (int tick = 0; tick < ticks; tick++) {
                const float way = float(tick) / float(ticks);
                FramesArray& between = plain.emplace_back(frames[i]).frame;
                between.frameCount = 1;
                between.myOffset = Lerp(from.myOffset, to.myOffset, way);
                between.myEulerAngles = std::lerp(from.myEulerAngles, to.myEulerAngles, way);
                between.heldItemAngle = std::lerp(from.heldItemAngle, to.heldItemAngle, way);
                if (tick > 0) between.playAudio = false;
            }
        }
        return plain;
    }

    static void Add(AnimatorBrindleType type, AnimationsArray entry, const Frames& frames) {
        AvatarPart& part = parts[std::size_t(type)];
        if (type != AnimatorBrindleType::Torso) {  // these happen once for the whole body
            entry.mood.clear();
            entry.dieCloudTick = -1;
        }
        std::map<AnimationHotSpots, std::vector<int>> shown;
        for (const Written& each : WithoutGlides(frames, entry.loop)) {
            const std::size_t index = entry.framesArray.size();
            const auto show = [&](AnimationHotSpots slot, int picture) {
                shown[slot].resize(index);
                shown[slot].push_back(picture);
            };
            for (const auto& [slot, picture] : each.shown) show(slot, picture);
            for (const AvatarSlotPlan& slot : part.slots)
                if (entry.hidesHeldItems && IsHeldItem(slot.hotSpot)) show(slot.hotSpot, -1);
            entry.framesArray.push_back(each.frame);
            entry.realFramesArray.insert(entry.realFramesArray.end(), std::size_t(std::max(each.frame.frameCount, 1)),
                                         int(index));
        }
        for (auto& [slot, list] : shown) {
            list.resize(entry.framesArray.size());
            pictures[std::size_t(slot)][std::size_t(entry.animation)] = std::move(list);
        }
        std::int16_t& place = part.places[std::size_t(entry.animation)];
        if (place > 0) {
            part.animationsArray[std::size_t(place) - 1] = std::move(entry);
        } else {
            part.animationsArray.push_back(std::move(entry));
            place = std::int16_t(part.animationsArray.size());
        }
    }

    // "FaceHappyTalk" is FaceHappy with a moving mouth, unless the file defines it.
    void AddTalkingFaces() {
        for (std::size_t i = 0; i < animationCount && !talk.empty(); i++) {
            const auto talking = AnimationNames(i);
            std::string_view name = NameOf(talking);
            if (!name.ends_with("Talk") || faces.contains(talking)) continue;
            name.remove_suffix(4);
            const auto silent = Named<AnimationNames>(name);
            if (!silent || !faces.contains(*silent)) continue;
            auto [entry, looks] = faces[*silent];
            entry.animation = talking;
            entry.loop = entry.pausesTalking = true;
            entry.maxLoopCount = 0;
            Frames frames;
            for (const std::string& piece : talk) {
                frames.push_back(looks.front());
                for (const std::string& word : WordsOf(piece)) ReadWord(frames.back(), word, "Head");
            }
            Add(AnimatorBrindleType::Head, std::move(entry), frames);
        }
    }

    // A part that an animation doesn't mention rests; otherwise it would continue what it did before. An arm rests for
    // the whole length of a gesture; otherwise an item that the hand has put away would be back at once.
    static void RestWhatIsNotNamed() {
        const AvatarPart& torso = parts[std::size_t(AnimatorBrindleType::Torso)];
        for (AvatarPart& part : parts) {
            if (part.type == AnimatorBrindleType::None || part.type == AnimatorBrindleType::Head) continue;
            const bool isArm = part.type == AnimatorBrindleType::TopArm || part.type == AnimatorBrindleType::BottomArm;
            for (const AnimationsArray& known : torso.animationsArray) {
                if (part.Find(known.animation) || AvatarParts::IsFace(known.animation)) continue;
                AnimationsArray entry{.animation = known.animation, .hidesHeldItems = known.hidesHeldItems};
                Frames rest(1);
                if (isArm && known.stopPlayingNewAnimationIsNotIdle) {
                    entry = known;
                    entry.framesArray.clear();
                    entry.realFramesArray.clear();
                    rest[0].frame.frameCount = known.TickCount();
                }
                Add(part.type, std::move(entry), rest);
            }
        }
    }
};

void AvatarParts::Load(const std::string& text, const std::string& name) {
    isLoaded = true;
    parts = {};
    pictures = {};
    AvatarPartsReader().Read(text, name);
}

const AvatarPart& AvatarParts::Get(AnimatorBrindleType type) {
    if (!isLoaded) Load(ReadTextFile(AssetPath("looks/animations.txt")).value_or(""), "animations.txt");
    return parts.at(std::size_t(type));
}

const AnimationStorage::FrameRules& AvatarParts::PicturesOf(AnimationHotSpots slot) {
    Get(AnimatorBrindleType::None);
    return pictures.at(std::size_t(slot));
}

const AnimationsArray* AvatarPart::Find(AnimationNames animation) const {
    const auto index = std::size_t(animation);
    return index < places.size() && places[index] > 0 ? &animationsArray[std::size_t(places[index]) - 1] : nullptr;
}

float AnimationsArray::TimeToStayInOneFrame() const {
    return frameRate > 0 ? 1 / float(frameRate) : std::numeric_limits<float>::infinity();
}

bool AvatarParts::IsFace(AnimationNames animation) { return NameOf(animation).starts_with("Face"); }
