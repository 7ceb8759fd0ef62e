#include "model/config/rules/PlayerRules.h"

#include "base/Numbers.h"
#include "model/config/CommonValues.h"
#include "model/config/Limits.h"
#include "model/config/Times.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Pick.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Puzzles.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using enum BlockType;

// --- Levels. Level L is reached at (L - 1) * L * step points, which for the highest levels doesn't fit into 32 bits.

static constexpr std::int64_t xpStep = ConfigData::xpAmountFormulaFactor / 2 * 10;
static constexpr std::int64_t experienceStep = ConfigData::experienceAmountFormulaFactor / 2;

static std::int64_t Total(std::int64_t level, std::int64_t step) { return level * (level - 1) * step; }
static std::int32_t LevelOf(std::int64_t amount, std::int64_t step) {
    if (amount < 0) return 0;
    std::int64_t level = 1;
    while (Total(level + 1, step) <= amount) level++;
    return std::int32_t(level);
}

std::int32_t ConfigData::GetTotalXPAmountToLevel(std::int32_t xpLevel) {
    return Clamped<std::int32_t>(Total(Clamped<std::int16_t>(xpLevel), xpStep));
}
std::int32_t ConfigData::GetXPAmountInCurrentLevel(std::int32_t currentXPLevel, std::int32_t xpAmount) {
    return Clamped<std::int32_t>(std::int64_t(xpAmount) - GetTotalXPAmountToLevel(currentXPLevel));
}
std::int32_t ConfigData::GetXPAmountFromCurrentLevelToNextLevel(std::int32_t currentXPLevel) {
    return Clamped<std::int32_t>(2 * xpStep * currentXPLevel);
}
std::int32_t ConfigData::GetXPLevel(std::int32_t xpAmount) { return LevelOf(xpAmount, xpStep); }
std::int32_t ConfigData::GetExperienceLevel(std::int32_t experienceAmount) {
    return LevelOf(experienceAmount, experienceStep);
}

std::int32_t ConfigData::GetXPLevelGemReward(std::int32_t xpLevel) {
    if (xpLevel <= 1 || xpLevel > xpMaxLevel) return 0;
    if (xpLevel < 10) return 50;
    if (xpLevel < 170) return xpLevel / 10 * 100;
    return xpLevel == 200 ? 2500 : 1800 + (xpLevel - 170) / 10 * 200;
}

bool ConfigData::IsPlayerExperienceAndXPLevelHighEnough(std::int32_t experienceLevel, std::int32_t xpLevel,
                                                        std::int32_t experienceLevelLimit, std::int32_t xpLevelLimit) {
    return experienceLevel >= experienceLevelLimit || xpLevel >= xpLevelLimit;
}
bool ConfigData::HasReachedLevel(const PlayerData& player, std::int32_t level) {
    return IsPlayerExperienceAndXPLevelHighEnough(player.experienceLevel, player.xpLevel, level, level);
}

// --- Perks

bool ConfigData::IsAdminEditing(const PlayerData& player) {
    return player.IsPlayerCurrentlyAdmin() && player.adminWantsToEditWorld;
}

bool ConfigData::HasPerk(const PlayerData* player, PerksType perk) { return player && player->GetIsPerkActive(perk); }

std::int32_t ConfigData::GetPlayerRange(const PlayerData* player) {
    return HasPerk(player, PerksType::Builder) ? perkBuilderRange : defaultRange;
}
std::int32_t ConfigData::GetQuestHourLimit(const PlayerData* player) {
    return questHourLimit - (HasPerk(player, PerksType::QuestHoarder) ? PerkData::questHoarder : 0);
}
std::int32_t ConfigData::GetClanQuestPersonalHourLimit(const PlayerData* player) {
    return clanQuestPersonalHourLimit - (HasPerk(player, PerksType::QuestHoarder) ? PerkData::questHoarder : 0);
}

float ConfigData::GetCooldownToUseFist(float multiplier) { return cooldownToUseFist * multiplier; }

// --- The belt, and taking blocks back

bool ConfigData::ShouldAddToInventoryBelt(const InventoryKey& key) {
    using enum InventoryItemType;
    if (key.itemType == Consumable)
        return key.blockType == BlockType::Recall || key.blockType == ConsumableMessageBottleEmpty ||
               IsConsumablePotion(key.blockType) || IsFishingLure(key.blockType);
    return IsOneOf(key.itemType, {Block, BlockBackground, Seed, BlockWater, Throwable, BlockWiring});
}

bool ConfigData::IsBlockRecallingAllowed(BlockType type, const World* world, const PlayerData* player,
                                         Vector2i mapPoint) {
    if (player && !player->HasCompletedIntroTutorial()) return false;
    if (type == None || type == Tree || GetShouldGiveBlockBackIntoInventory(type) || GetHitsRequired(type) < 0 ||
        IsBlockButterflyEventItem(type))
        return false;
    if (!world || IsBlockBreakableByAnyone(type)) return false;
    if (IsBlockPuzzlePiece(type)) return !world->DoesBreakingDestroyPuzzle(mapPoint, world->GetBlockType(mapPoint));

    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item) return true;
    if (type == FantasySwordInStone) return false;
    return !item->GetIsSomethingIn() || !world->DoesPlayerHaveRightToModifyItemData(mapPoint, player);
}
