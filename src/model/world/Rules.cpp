// What rule bots allow in this world, and the texts in which they say so.
#include "model/items/Rules.h"

#include "base/Text.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/world/World.h"

namespace {
std::string Heading(const char* key) { return Text(key) + ":\n"; }
std::string Line(const char* key, const std::string& value) { return Text(key) + " " + value + "\n"; }
std::string Line(const char* key, bool isAllowed) {
    return Line(key, ToUpper(Text(isAllowed ? "ALLOWED" : "FORBIDDEN")));
}
}  // namespace

bool World::IsFlyingMountAllowed() const { return ruleMountDataHelper && ruleMountDataHelper->isFlyingMountAllowed; }

bool World::MayWear(BlockType type, const PlayerData& player) const {
    const auto covers = [&](AnimationHotSpots slot) {
        return WearableHotSpotsValidity::DoesWearableContainHotSpot(type, slot, player.gender);
    };
    const bool isMount = ConfigData::IsBlockTypeFlyingMount(type);
    if (covers(AnimationHotSpots::Back)) {
        const PlayerJumpMode mode = ConfigData::GetPlayerJumpModeForBlock(type);
        if (ruleDataHelper && !ruleDataHelper->IsJumpModeAllowed(mode)) return false;
        // A mount lent by the world can't be replaced by an item for the back.
        const bool isLent =
            worldType == WorldType::JetRace || (IsFlyingMountAllowed() && ruleMountDataHelper->isTemporaryMountOn);
        if (isLent && !isMount && player.IsFlyingMountActive()) return false;
    }
    if (isMount && !IsFlyingMountAllowed()) return false;
    // Some held items slow a fall as a parachute does.
    if (ruleDataHelper && !ruleDataHelper->isParachuteAllowed && ConfigData::IsTopArmBlockTypeParachuteJumpMode(type))
        return false;
    return !covers(AnimationHotSpots::TopArmItem) || !ruleWeaponDataHelper ||
           ruleWeaponDataHelper->IsWeaponAllowed(type);
}

std::string World::GetRulesStringForSign() const {
    const auto& rule = ruleDataHelper;
    if (!rule) return "";
    return Heading("WORLD_RULES") + Line("ABILITY_DOUBLEJUMP", rule->isDoubleJumpAllowed) +
           Line("ABILITY_TRIPLEJUMP", rule->isTripleJumpAllowed) + Line("ABILITY_GLIDE", rule->isParachuteAllowed) +
           Line("ABILITY_JETPACK", rule->isRocketAllowed) + Line("ABILITY_JUMPPACK", rule->isLongJumpAllowed);
}

std::string World::GetRuleWeaponsStringForSign() const {
    const auto& rule = ruleWeaponDataHelper;
    if (!rule) return "";
    return Heading("WEAPON_RULES") + Line("WEAPONS", rule->isWeaponAllowed) +
           Line("ALLOWED_RANGE", std::to_string(rule->allowedRange));
}

std::string World::GetRulePotionsStringForSign() const {
    if (!rulePotionDataHelper) return "";
    return Heading("WORLD_RULES") + Line("POTIONS", rulePotionDataHelper->isPotionsAllowed);
}

std::string World::GetRuleMountsStringForSign() const {
    const auto& rule = ruleMountDataHelper;
    if (!rule) return "";
    return Heading("WORLD_RULES") + Line("FLYING_MOUNTS", rule->isFlyingMountAllowed) +
           Line("TEMPORARY_MOUNT_TOGGLE", ToUpper(Text(rule->isTemporaryMountOn ? "ON" : "OFF")));
}
