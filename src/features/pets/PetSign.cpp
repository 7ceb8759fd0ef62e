#include "features/pets/PetSign.h"

#include "client/looks/HangingLabel.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/ItemTypes.h"
#include "model/data/PetConfigData.h"
#include "model/transport/BrindleTime.h"
#include "model/world/pets/PetNeeds.h"

namespace {
constexpr double low = PetConfigData::statsAbove25;
constexpr float turn = 2, firstDelay = 0.5f, growth = 8;  // seconds, and shares a second

struct Need {
    const char* picture;
    bool (*isThere)(const IPet& pet);
};
constexpr Need needs[] = {
    {"pets/SignSick", [](const IPet& pet) { return pet.IsSick(); }},
    {"pets/SignHungry", [](const IPet& pet) { return pet.hunger < low; }},
    {"pets/SignDirty", [](const IPet& pet) { return pet.hygiene < low; }},
    // Only while stroking would help.
    {"pets/SignSad",
     [](const IPet& pet) { return pet.happiness < low && PetNeeds::DoesStrokingHelp(pet, BrindleTime::Get()); }},
};

// The next need after the one that is shown, or the same one if there are no others.
const char* NextNeed(const IPet& pet, const char* shown) {
    constexpr std::size_t count = std::size(needs);
    std::size_t from = count - 1;
    for (std::size_t i = 0; i < count; i++)
        if (needs[i].picture == shown) from = i;
    for (std::size_t step = 1; step <= count; step++)
        if (const Need& need = needs[(from + step) % count]; need.isThere(pet)) return need.picture;
    return nullptr;
}
}  // namespace

void PetSign::Show(const IPet& pet) {
    if (!name) {
        auto* hanging = Node::Create("Name", node)->AddComponent<CompanionsName>();
        hanging->overFeet = height + 0.07f;
        name = hanging;
        name->sortingLayer = int(BlockSortingLayerType::PlayerEffects);
    }
    name->node->SetLocalPosition({0, height + 0.07f});
    name->SetText(pet.name);
    Turn(pet);
    // The old one shrinks away before the next one grows.
    if (seen != shown && (!seen || size <= 0)) seen = shown, size = 0;
    size = std::clamp(size + (seen == shown ? growth : -growth) * Clock::deltaTime, 0.f, 1.f);
    name->visible = !seen;
}

void PetSign::Turn(const IPet& pet) {
    const bool isAway = pet.IsFrozen() || pet.isAtAdventure;
    const char* wanted = isAway                         ? nullptr
                         : PetNeeds::CanLevelUp(pet)    ? "pets/SignLevelUp"  // comes before the prize
                         : PetNeeds::CanClaimPrize(pet) ? "pets/SignPrize"
                                                        : nullptr;
    if (!wanted && !isAway && !isQuiet) {
        sinceChange += Clock::deltaTime;
        const bool isDue = sinceChange >= turn || !NextNeed(pet, shown);
        wanted = isDue || !shown ? NextNeed(pet, shown) : shown;
        waiting = wanted ? waiting + Clock::deltaTime : 0;
        if (waiting < firstDelay) wanted = nullptr;
    } else {
        waiting = 0;
    }
    if (wanted == shown) return;
    shown = wanted;
    sinceChange = 0;
}

void PetSign::Draw(DrawList& list, const Camera&) {
    const Sprite* sprite = seen ? Sprites::Find(seen) : nullptr;
    if (!sprite) return;
    const float bob = std::round(float(std::sin(Clock::time * 3)) * 1.4f) / 100;
    const Vector2 extent = sprite->SizeInUnits() * size;
    const Vector2 place = node->ToScene().Point({0, height + bob});
    list.Add({.corner = place - Vector2{extent.x / 2, 0},
              .right = {extent.x, 0},
              .up = {0, extent.y},
              .part = sprite->place,
              .page = sprite->page},
             {int(BlockSortingLayerType::PlayerEffects), 0});
}
