#include "model/data/PetConfigData.h"

namespace {
using enum BlockType;

struct Kind {
    BlockType placed, made;  // the pet, and the item that it is made from
    std::array<BlockType, 2> foods;
    int sections;
};
constexpr std::array<Kind, 3> kinds{{{PetDog, VirtualPetDog, {PetFoodDogBasic, PetFoodDogPremium}, 5},
                                     {PetCat, VirtualPetCat, {PetFoodCatBasic, PetFoodCatPremium}, 4},
                                     {PetSlime, VirtualPetSlime, {PetFoodSlimeBasic, PetFoodSlimePremium}, 1}}};

const Kind* Find(AIPetType type) {
    const auto index = std::size_t(std::int32_t(type) - 1);
    return index < kinds.size() ? &kinds[index] : nullptr;
}
AIPetType TypeOf(BlockType block, BlockType Kind::*which) {
    const auto found = std::ranges::find(kinds, block, which);
    return found == kinds.end() ? AIPetType::None : AIPetType(found - kinds.begin() + 1);
}

struct Paint {
    std::uint8_t r, g, b;
    float multiplier;
};
constexpr Paint paints[3][PetConfigData::colorCount] = {
    {{255, 255, 255, 1},
     {236, 222, 212, 1.6f},
     {214, 191, 179, 1.22f},
     {115, 115, 115, 1},
     {72, 72, 72, 1},
     {65, 37, 28, 1},
     {65, 37, 28, 1.74f},
     {46, 20, 0, 2.83f},
     {101, 51, 10, 1.85f},
     {101, 53, 0, 3},
     {245, 168, 119, 1.47f},
     {130, 103, 59, 3}},
    {{255, 255, 255, 1},
     {243, 88, 8, 1},
     {208, 211, 232, 1.2f},
     {178, 107, 75, 1.95f},
     {255, 255, 255, 1.4f},
     {147, 63, 26, 1},
     {133, 104, 89, 1},
     {58, 58, 58, 1},
     {228, 164, 113, 1},
     {91, 91, 91, 1.28f},
     {79, 62, 57, 3},
     {60, 68, 87, 1.82f}},
    {{255, 255, 255, 1},
     {229, 38, 24, 1.57f},
     {248, 130, 238, 1.79f},
     {0, 154, 255, 1.81f},
     {10, 183, 0, 1.91f},
     {255, 134, 0, 2.36f},
     {214, 255, 0, 1.03f},
     {95, 18, 255, 3},
     {125, 150, 159, 2.63f},
     {67, 69, 82, 1.38f},
     {224, 59, 0, 2},
     {67, 33, 10, 2.22f}},
};
const Paint* FindPaint(AIPetType type, int index) {
    const bool isKnown = Find(type) && index >= 0 && index < PetConfigData::colorCount;
    return isKnown ? &paints[std::int32_t(type) - 1][index] : nullptr;
}

constexpr int levels = PetConfigData::topLevel;
constexpr std::array<double, levels> levelBegins{0, 400, 1600, 3600, 8100, 18100, 40100, 74100, 129100, 219100};
constexpr std::array<int, levels> adventureMinutes{120, 150, 180, 220, 270, 330, 400, 480, 590, 720};
}  // namespace

AIPetType PetConfigData::GetPetTypeByBlockType(BlockType type) { return TypeOf(type, &Kind::placed); }
AIPetType PetConfigData::GetPetTypeByVirtualPetBlockType(BlockType type) { return TypeOf(type, &Kind::made); }
BlockType PetConfigData::GetPetBlockTypeByPetType(AIPetType type) {
    const Kind* kind = Find(type);
    return kind ? kind->placed : None;
}

bool PetConfigData::PetUnderstandTrainingCommand(AIPetType type, AIPetTrainingType command) {
    const bool isKnown = command > AIPetTrainingType::None && command < AIPetTrainingType::END_OF_ENUM;
    return Find(type) && isKnown && !(type == AIPetType::Slime && command == AIPetTrainingType::Sit);
}

std::span<const BlockType> PetConfigData::GetPetFoods(AIPetType type) {
    const Kind* kind = Find(type);
    return kind ? std::span<const BlockType>(kind->foods) : std::span<const BlockType>();
}

int PetConfigData::GetPetColorSectionsCount(AIPetType type) {
    const Kind* kind = Find(type);
    return kind ? kind->sections : 0;
}
Color PetConfigData::GetPetColor(AIPetType type, int index) {
    const Paint* paint = FindPaint(type, index);
    return paint ? Color::FromBytes(paint->r, paint->g, paint->b) : Color::white;
}
float PetConfigData::GetPetColorMultiplier(AIPetType type, int index) {
    const Paint* paint = FindPaint(type, index);
    return paint ? paint->multiplier : 1;
}

int PetConfigData::GetExperienceLevel(double experience) {
    return int(std::upper_bound(levelBegins.begin(), levelBegins.end(), experience) - levelBegins.begin());
}
double PetConfigData::GetTotalExperienceAmountToLevel(int level) {
    return level >= 1 && level <= levels ? levelBegins[std::size_t(level - 1)] : 0;
}

TimeSpan PetConfigData::GetAdventureDuration(int level) {
    const int minutes =
        level >= 1 && level <= levels ? adventureMinutes[std::size_t(level - 1)] : adventureMinutes.back();
    return {minutes * TimeSpan::ticksPerMinute};
}
