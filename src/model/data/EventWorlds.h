// Events with their own world, which is created for them. Buttons and characters lead there.
#pragma once
#include <algorithm>
#include <utility>

#include "model/world/WorldEnums.h"

namespace EventWorlds {
constexpr std::pair<WorldRandomEventType, WorldType> all[] = {
    {WorldRandomEventType::StPatricks, WorldType::LeprechaunCave},
    {WorldRandomEventType::Summer, WorldType::SummerQuest},
    {WorldRandomEventType::HalloweenTower, WorldType::Igor},
    {WorldRandomEventType::SuperHero, WorldType::SuperHero}};

constexpr WorldType Of(WorldRandomEventType event) {  // Default for events without one
    const auto* found = std::ranges::find(all, event, &std::pair<WorldRandomEventType, WorldType>::first);
    return found == std::end(all) ? WorldType::Default : found->second;
}
}  // namespace EventWorlds
