#include "model/player/Potions.h"

#include "model/config/NotificationType.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/Recipes.h"
#include "model/items/Rules.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
constexpr BlockSet exits{NetherExit, DeepNetherExit, PortalMineExit};  // other worlds are left by their entrance

// Whether a potion that acts at once has something to act on.
bool HasEffect(BlockType potion, const PlayerData& player, const World& world) {
    if (potion == PotionInstantGrowth) return false;  // it is poured onto plants
    if (potion == PotionWarpToExit || potion == PotionWarpToKey)
        return PotionLogic::TargetOf(potion, world, {}).has_value();
    return potion != PotionCureLycanthropy || CostumeAtWork(player) == PlayerCostumeType::Werewolf;
}
}  // namespace

bool PotionLogic::AreAllowed(const World& world) {
    return !world.rulePotionDataHelper || world.rulePotionDataHelper->isPotionsAllowed;
}

std::optional<NotificationType> PotionLogic::ReasonAgainst(const PotionData& potion, const PlayerData& player,
                                                           const World& world) {
    using enum NotificationType;
    if (!AreAllowed(world)) return NotAllowedToUseNow;
    if (!ConfigData::HasReachedLevel(player, potion.levelRequirement)) return GenericExperienceLevelTooLow;
    if (potion.buffDurationInSeconds != 0 && IsUnderASpell(player)) return CannotUsePotion;
    if (!HasEffect(potion.resultBlockType, player, world)) return CannotUsePotion;
    const bool isHurt = player.health < player.GetMaxHitPoints();
    return potion.resultBlockType == PotionHealing && !isHurt ? std::optional(HealthAlreadyFull) : std::nullopt;
}

std::optional<Vector2i> PotionLogic::TargetOf(BlockType potion, const World& world, Vector2i from) {
    std::vector<Vector2i> places;
    if (potion == PotionWarpToKey)
        for (const CollectableData& each : world.collectables)
            if (each.blockType == NetherKey) places.push_back(each.mapPoint);
    if (potion == PotionWarpToExit) {
        places = world.GetMapPointsOfBlockTypes(exits);
        if (places.empty()) places.push_back(world.playerStartPosition);
    }
    const auto nearest =
        std::ranges::min_element(places, {}, [&](Vector2i p) { return std::hypot(p.x - from.x, p.y - from.y); });
    return nearest == places.end() ? std::nullopt : std::optional(*nearest);
}
