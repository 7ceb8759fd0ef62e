#include "features/pets/PetPoses.h"

#include "model/data/PetConfigData.h"
#include "model/world/pets/PetNeeds.h"
#include "model/world/pets/SubtractiveRandom.h"

using enum AIPetAnimationNames;
using namespace PetConfigData;

namespace {
constexpr auto Dog = AIPetType::Dog, Cat = AIPetType::Cat, Slime = AIPetType::Slime;
constexpr auto Standing = IdleAnimationState::Stand, Sitting = IdleAnimationState::Sit,
               Lying = IdleAnimationState::LieDown;
using Pose = PetPoses::Pose;
using Poses = std::vector<Pose>;

enum Mood { Happy, Content, Low, Sad };
Mood MoodOf(const IPet& pet) {
    if (pet.IsSick() || pet.happiness < statsAbove25 || pet.health < statsAbove25) return Sad;
    return pet.happiness >= statsAbove75 ? Happy : pet.happiness >= statsAbove50 ? Content : Low;
}
bool IsJustWeak(const IPet& pet) { return !pet.IsSick() && pet.happiness >= statsAbove25; }  // for sad pets

void Append(Poses& poses, int times, Pose pose) { poses.insert(poses.end(), std::size_t(std::max(0, times)), pose); }

// --- How it passes its time

// A number below `of` is drawn, and the first choice with a higher `below` is repeated between `least` and `most`
// times. If `of` is 0, there is only one choice, without repetition.
struct Choice {
    int below, least, most;
    Pose pose;
};
struct Pastime {
    Mood mood;
    IdleAnimationState rest;
    AIPetType kind;
    int of;
    std::array<Choice, 5> choices;
};
constexpr Pastime pastimes[] = {
    {Happy, Standing, Slime, 20, {{{9, 3, 5, Stand_Happy1}, {18, 9, 15, Stand_Happy2}, {20, 3, 5, Stand_Wobble}}}},
    {Happy, Standing, Cat, 4, {{{3, 3, 6, Stand_Happy1}, {4, 9, 15, Stand_Look}}}},
    {Happy,
     Standing,
     Dog,
     10,
     {{{4, 15, 25, Stand_TailWag}, {8, 3, 5, Stand_PantAndTailWag}, {10, 1, 2, Stand_SniffAndTailWag}}}},
    {Happy,
     Sitting,
     Cat,
     20,
     {{{6, 2, 4, Sit_TailWag},
       {8, 2, 4, Sit_Look},
       {13, 3, 6, Sit_Happy1},
       {18, 2, 5, Sit_Happy2},
       {20, 3, 6, Sit_Lick}}}},
    {Happy, Sitting, Dog, 10, {{{7, 15, 25, Sit_TailWag}, {10, 3, 5, Sit_PantAndTailWag}}}},
    {Happy, Lying, Slime, 4, {{{3, 2, 3, LieDown_Happy}, {4, 1, 2, LieDown_Look}}}},
    {Happy, Lying, Cat, 4, {{{3, 6, 10, LieDown_TailWag}, {4, 6, 10, LieDown_Look}}}},
    {Happy, Lying, Dog, 0, {{{0, 1, 1, LieDown}}}},

    {Content, Standing, Slime, 20, {{{9, 3, 5, Stand_Neutral}, {18, 2, 4, Stand_Happy1}, {20, 2, 3, Stand_Wobble}}}},
    {Content, Standing, Cat, 4, {{{3, 9, 15, Stand_Neutral}, {4, 9, 15, Stand_Look}}}},
    {Content, Standing, Dog, 10, {{{4, 9, 15, Stand_Neutral}, {8, 6, 10, Stand_Pant}, {10, 1, 2, Stand_Sniff}}}},
    {Content, Sitting, Cat, 10, {{{6, 9, 15, Sit_Neutral}, {9, 2, 4, Sit_Look}, {10, 3, 6, Sit_Lick}}}},
    {Content, Sitting, Dog, 10, {{{7, 9, 15, Sit_Neutral}, {10, 6, 10, Sit_Pant}}}},
    {Content, Lying, Slime, 10, {{{4, 9, 15, LieDown}, {8, 2, 3, LieDown_Happy}, {10, 1, 2, LieDown_Look}}}},
    {Content, Lying, Cat, 4, {{{3, 9, 15, LieDown}, {4, 6, 10, LieDown_Look}}}},
    {Content, Lying, Dog, 0, {{{0, 1, 1, LieDown}}}},

    {Low,
     Standing,
     Slime,
     20,
     {{{7, 9, 15, Stand_Neutral}, {14, 1, 2, Stand_Sad1}, {17, 6, 12, Stand_RollEyes}, {20, 2, 3, Stand_Bored}}}},
    {Low, Standing, Cat, 10, {{{4, 9, 15, Stand_Neutral}, {8, 9, 15, Stand_Sad1}, {10, 9, 15, Stand_LookSad}}}},
    {Low, Standing, Dog, 10, {{{4, 9, 15, Stand_Neutral}, {8, 9, 15, Stand_Sad1}, {10, 1, 2, Stand_Sniff}}}},
    {Low, Sitting, Cat, 10, {{{4, 9, 15, Sit_Neutral}, {8, 9, 15, Sit_Sad1}, {10, 2, 4, Sit_LookSad}}}},
    {Low, Sitting, Dog, 2, {{{1, 9, 15, Sit_Neutral}, {2, 9, 15, Sit_Sad1}}}},
    {Low, Lying, Slime, 2, {{{1, 9, 15, LieDown}, {2, 2, 4, LieDown_Sad1}}}},
    {Low, Lying, Dog, 0, {{{0, 1, 1, LieDown}}}},

    {Sad,
     Standing,
     Slime,
     10,
     {{{3, 1, 2, Stand_Sad1}, {8, 2, 3, Stand_Sad1}, {9, 6, 12, Stand_Bored}, {10, 2, 3, Stand_RollEyes}}}},
    {Sad, Standing, Cat, 2, {{{1, 9, 15, Stand_Sad1}, {2, 2, 4, Stand_Sad2}}}},
    {Sad, Standing, Dog, 2, {{{1, 9, 15, Stand_Sad1}, {2, 2, 3, Stand_Sad2}}}},
    {Sad, Sitting, Cat, 3, {{{3, 9, 15, Sit_Sad1}}}},
    {Sad, Sitting, Dog, 2, {{{1, 9, 15, Sit_Sad1}, {2, 2, 3, Sit_Sad2}}}},
    {Sad, Lying, Slime, 2, {{{1, 2, 4, LieDown_Sad1}, {2, 1, 2, LieDown_Sad2}}}},
    {Sad, Lying, Cat, 0, {{{0, 1, 1, LieDown_Sad1}}}},
    {Sad, Lying, Dog, 0, {{{0, 1, 1, LieDown_Sad1}}}},
};

// The less a pet obeys, the more it talks and jumps about.
struct Whim {
    double chance;
    int least, most;
};
constexpr Whim talks[] = {{0.02f, 1, 2}, {0.07f, 1, 3}, {0.15f, 2, 5}, {0.3f, 3, 8}};
constexpr Whim jumps[] = {{0.02f, 1, 1}, {0.07f, 1, 2}, {0.15f, 1, 3}, {0.3f, 1, 3}};
const Whim& WhimOf(const Whim (&whims)[4], double obedience) {
    return whims[obedience >= statsAbove75 ? 0 : obedience >= statsAbove50 ? 1 : obedience >= statsAbove25 ? 2 : 3];
}

void Talk(Poses& poses, AIPetType kind, bool sits, SubtractiveRandom& random, int least, int most) {
    if (kind == Slime) {
        const Pose sound = random.NextDouble() > 0.5 ? Stand_Talk : Stand_Snort;
        return Append(poses, random.Next(least, most), sound);
    }
    Append(poses, random.Next(least, most), sits ? Sit_Talk : Stand_Talk);
}

void PassTime(Poses& poses, const IPet& pet, AIPetType kind, IdleAnimationState rest, SubtractiveRandom& random) {
    if (rest != Lying) {
        const Whim& talk = WhimOf(talks, pet.obedience);
        if (random.NextDouble() <= talk.chance)
            return Talk(poses, kind, rest == Sitting, random, talk.least, talk.most);
        const Whim& jump = WhimOf(jumps, pet.obedience);
        const bool jumpsAtAll = pet.happiness > statsAbove25 && pet.health > statsAbove25 && !pet.IsSick();
        if (jumpsAtAll && random.NextDouble() <= jump.chance)
            return Append(poses, random.Next(jump.least, jump.most), Jump);
    }
    const Mood mood = MoodOf(pet);
    if (mood == Sad && IsJustWeak(pet)) return poses.push_back(Stand_Neutral);
    for (const Pastime& each : pastimes) {
        if (each.mood != mood || each.rest != rest || each.kind != kind) continue;
        if (each.of == 0) return poses.push_back(each.choices[0].pose);
        const int drawn = random.Next(0, each.of);
        const Choice& choice = *std::ranges::find_if(each.choices, [&](const Choice& c) { return drawn < c.below; });
        return Append(poses, random.Next(choice.least, choice.most), choice.pose);
    }
}

Poses Pastimes(const IPet& pet, const PetConduct& conduct) {
    constexpr int steps = 50;
    Poses poses{PetPoses::Resting(pet)};
    SubtractiveRandom random(conduct.seed);
    for (int i = 0; i < steps; i++) PassTime(poses, pet, conduct.kind, conduct.rest, random);
    return poses;
}

// --- Reactions to players. Each ends in the pet's resting pose.

constexpr int longEnough = 20;

Poses Repeated(const IPet& pet, Pose pose) {
    Poses poses;
    Append(poses, longEnough, pose);
    poses.push_back(PetPoses::Resting(pet));
    return poses;
}
Poses Pleased(const IPet& pet, const PetConduct& conduct) {
    static constexpr Pose pleased[3][3] = {{Stand_PantAndTailWag, Sit_PantAndTailWag, LieDown},
                                           {Stand_Happy1, Sit_Happy1, LieDown_TailWag},
                                           {Stand_Happy1, Stand_Happy1, LieDown_Happy}};
    return Repeated(pet, pleased[std::clamp(int(conduct.kind) - 1, 0, 2)][int(conduct.rest)]);
}
// Pets that are lying sit up for a meal; slimes can't, and stand up.
Pose Eating(const PetConduct& conduct) {
    return conduct.kind != Slime && conduct.rest != Standing ? Sit_Eat : Stand_Eat;
}
Pose Cured(const PetConduct& conduct) {
    return !conduct.wasSick ? Stand_Sad1 : conduct.kind == Dog ? Stand_PantAndTailWag : Stand_Happy1;
}

Poses Growls(const PetConduct& conduct) {
    constexpr int groups = 100;
    const bool sits = conduct.rest == Sitting && conduct.kind != Slime;
    const Pose growl = sits ? Sit_Angry1 : Stand_Angry1;
    const Pose between = conduct.kind == Slime ? Stand_Snort
                         : conduct.kind == Cat ? (sits ? Sit_Angry2 : Stand_Angry2)
                                               : (sits ? Sit_Talk : Stand_Talk);
    SubtractiveRandom random(conduct.seed);
    Poses poses{growl};
    for (int i = 0; i < groups; i++) {
        Append(poses, random.Next(1, 4), between);
        poses.push_back(growl);
    }
    return poses;
}

// --- Training

Pose Attentive(const IPet& pet, AIPetType kind, IdleAnimationState rest) {
    const Mood mood = MoodOf(pet);
    const bool isSlime = kind == Slime;
    if (rest == Sitting && isSlime) return Stand_Neutral;
    if (rest == Lying) {
        if (mood >= Low) return LieDown_Sad1;
        return mood == Content || kind == Dog ? LieDown : isSlime ? LieDown_Happy : LieDown_TailWag;
    }
    const bool sits = rest == Sitting;
    if (mood == Sad) return sits ? Sit_Sad1 : Stand_Sad1;
    if (mood != Happy) return sits ? Sit_Neutral : Stand_Neutral;
    return sits ? Sit_TailWag : kind == Dog ? Stand_TailWag : Stand_Happy1;
}

Poses Trained(const IPet& pet, const PetConduct& conduct) {
    const AIPetType kind = conduct.kind;
    const Pose attentive = Attentive(pet, kind, conduct.rest);
    const bool stands = kind == Slime || conduct.rest == Standing;
    SubtractiveRandom random(conduct.seed);
    Poses poses;
    if (conduct.command != AIPetTrainingType::None && conduct.verdict < 1) {
        if (conduct.verdict >= 0) Append(poses, random.Next(1, 2), stands ? Stand_Angry1 : Sit_Angry1);
    } else if (conduct.command == AIPetTrainingType::Jump) {
        poses.push_back(Jump);
    } else if (conduct.command == AIPetTrainingType::Talk) {
        const Pose up = Attentive(pet, kind, kind == Slime ? Standing : Sitting);
        const bool lies = conduct.rest == Lying;
        if (lies) poses.push_back(up);
        Talk(poses, kind, !stands, random, 1, 4);
        if (lies) poses.push_back(up);
    }
    poses.push_back(attentive);
    return poses;
}
}  // namespace

Pose PetPoses::Newborn(AIPetType kind) { return kind == AIPetType::Dog ? Stand_PantAndTailWag : Stand_Happy1; }
Pose PetPoses::Resting(const IPet& pet) {
    switch (MoodOf(pet)) {
        case Happy: return PetNeeds::KindOf(pet) == Dog ? Stand_TailWag : Stand_Happy1;
        case Sad: return IsJustWeak(pet) ? Stand_Neutral : Stand_Sad1;
        default: return Stand_Neutral;
    }
}

Poses PetPoses::Of(const IPet& pet, const PetConduct& conduct) {
    using B = AIPetBehaviorType;
    const bool isUnwell = pet.IsSick() || pet.happiness < statsAbove25 || pet.health < statsAbove25;
    const Pose walk = isUnwell ? Walk_Sad : Walk_Neutral;
    switch (conduct.behavior) {
        case B::Walk:
        case B::TravelGround: return {walk};
        case B::Follow: return conduct.IsMoving() ? Poses{walk} : Pastimes(pet, conduct);
        case B::Aggressive: return conduct.IsMoving() ? Poses{Walk_Angry} : Growls(conduct);
        case B::Train: return conduct.IsMoving() ? Poses{walk} : Trained(pet, conduct);
        case B::Sleep: return {Sleep};
        case B::Greet:
        case B::Clean:
        case B::Pet: return Pleased(pet, conduct);
        case B::Feed: return Repeated(pet, Eating(conduct));
        case B::Heal: return Repeated(pet, Cured(conduct));
        case B::Freeze: return {Freeze};
        case B::LevelUp: return {Jump, Resting(pet)};
        case B::Adventure: return {Stand_Neutral};
        default: return Pastimes(pet, conduct);
    }
}
