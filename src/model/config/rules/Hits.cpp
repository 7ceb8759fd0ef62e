#include "model/config/rules/Hits.h"

#include "base/Numbers.h"
#include "base/Text.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextManager.h"

using enum BlockType;

// The weapon classes in the order of the columns of hitForceChange.
static constexpr BlockClass weaponClasses[] = {BlockClass::WeaponGeneric,     BlockClass::WeaponBlade,
                                               BlockClass::WeaponPickaxe,     BlockClass::WeaponPickaxePoor,
                                               BlockClass::WeaponPickaxeGood, BlockClass::WeaponPickaxeEpic,
                                               BlockClass::WeaponGun};

std::int32_t ConfigData::GetHitForceFromWeaponAndBlockClass(BlockType block, BlockType topArm, float multiplier) {
    const BlockClass ground = GetBlockClass(block);
    if (ground == BlockClass::GroundIndestructible) return 0;
    std::int32_t force = GetHitForce(topArm);
    const auto weapon = std::find(std::begin(weaponClasses), std::end(weaponClasses), GetBlockClass(topArm));
    if (ground < BlockClass::GroundIndestructible && weapon != std::end(weaponClasses))
        force += hitForceChange[int(ground)][weapon - std::begin(weaponClasses)];
    force = std::max(force, 0);
    if (block == BreakableItemQuestSummer && (topArm == WeaponSunHammer || topArm == WeaponSummerHammer))
        force = Truncated<std::int32_t>(summerHammerDamageMultiplierForEventItem * float(force));
    return Truncated<std::int32_t>(float(force) * multiplier);
}

// --- Pickaxes

namespace {
struct Pickaxe {
    BlockType type;
    std::int32_t leastGemstones, mostGemstones;
};
constexpr Pickaxe pickaxes[] = {{WeaponPickaxeCrappy, 1, 1}, {WeaponPickaxeFlimsy, 1, 2}, {WeaponPickaxeBasic, 1, 3},
                                {WeaponPickaxeSturdy, 2, 4}, {WeaponPickaxeHeavy, 2, 5},  {WeaponPickaxeMaster, 3, 7},
                                {WeaponPickaxeEpic, 4, 8},   {WeaponPickAxe, 1, 3},       {WeaponPickaxeDark, 1, 12}};

Pickaxe Find(BlockType type) {
    for (const Pickaxe& each : pickaxes)
        if (each.type == type) return each;
    return {type, 1, 1};
}
std::int32_t Compare(std::int32_t from, std::int32_t to) { return from == to ? 0 : from < to ? 1 : 2; }
}  // namespace

std::vector<BlockType> ConfigData::GetPickaxes() {
    std::vector<BlockType> types;
    for (const Pickaxe& each : pickaxes) types.push_back(each.type);
    return types;
}
bool ConfigData::GetIsBlockDurabilityItem(BlockType type) { return IsPickaxe(type); }
std::int32_t ConfigData::GetMiningPickaxeGemstonesDropsMin(BlockType pickaxe) { return Find(pickaxe).leastGemstones; }
std::int32_t ConfigData::GetMiningPickaxeGemstonesDropsMax(BlockType pickaxe) { return Find(pickaxe).mostGemstones; }
std::string ConfigData::GetMiningPickaxeGemstonesDropsText(BlockType pickaxe) {
    return fmt::format("{}-{}", Find(pickaxe).leastGemstones, Find(pickaxe).mostGemstones);
}
std::string ConfigData::GetMiningPickaxeDurabilityText(BlockType pickaxe) {
    return std::to_string(GetBlockDurability(pickaxe));
}

std::string ConfigData::GetMiningPickaxeEfficiencyAgainstRocksText(BlockClass pickaxeClass) {
    const char* key = pickaxeClass == BlockClass::WeaponPickaxe       ? "AVERAGE"
                      : pickaxeClass == BlockClass::WeaponPickaxePoor ? "POOR"
                      : pickaxeClass == BlockClass::WeaponPickaxeGood ? "GOOD"
                      : pickaxeClass == BlockClass::WeaponPickaxeEpic ? "EXCELLENT"
                                                                      : nullptr;
    return key ? ToLower(Text(key)) : "";
}

std::int32_t ConfigData::CompareMiningPickaxeGemstonesDrops(BlockType compareFrom, BlockType compareTo) {
    const Pickaxe from = Find(compareFrom), to = Find(compareTo);
    const std::int32_t byMost = Compare(from.mostGemstones, to.mostGemstones);
    return byMost != 0 ? byMost : Compare(from.leastGemstones, to.leastGemstones);
}
std::int32_t ConfigData::CompareMiningPickaxeDurability(BlockType compareFrom, BlockType compareTo) {
    return Compare(GetBlockDurability(compareFrom), GetBlockDurability(compareTo));
}

std::int32_t ConfigData::CompareMiningPickaxeEfficiencyAgainstRocks(BlockType compareFrom, BlockType compareTo) {
    using enum BlockClass;
    constexpr BlockClass ranks[] = {WeaponPickaxePoor, WeaponPickaxe, WeaponPickaxeGood, WeaponPickaxeEpic};
    const auto rankOf = [&](BlockClass each) {
        return int(std::find(std::begin(ranks), std::end(ranks), each) - ranks);
    };
    const BlockClass from = GetBlockClass(compareFrom), to = GetBlockClass(compareTo);
    if (from == to) return 0;
    // Anything but a pickaxe can only be compared with the best one.
    const bool isComparable = rankOf(from) < 4 || to == WeaponPickaxeEpic;
    return isComparable && rankOf(to) < 4 && (rankOf(from) == 4 || rankOf(from) < rankOf(to)) ? 1 : 2;
}
