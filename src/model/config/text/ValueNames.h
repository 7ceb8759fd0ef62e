// Texts for the values of the game's enumerations, and a few texts composed of them. Values without a name give a word
// for "unknown", or an empty text.
#pragma once
#include <string>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"

enum class Achievement : std::int32_t;
enum class AIPetType : std::int32_t;
enum class BasicWorldBiome : std::int32_t;
enum class Card : std::int32_t;
enum class CardLeagues : std::int32_t;
enum class ClanEvent : std::int32_t;
enum class ClanFaction : std::int32_t;
enum class ClanMemberRank : std::int32_t;
enum class FishingTournamentType : std::int32_t;
enum class FishSizes : std::int32_t;
enum class FishTypes : std::int32_t;
enum class Gender : std::int32_t;
enum class PerksType : std::int32_t;
enum class PlayerRanks : std::int32_t;
enum class WorldTag : std::int32_t;

namespace TextManager {
// --- Worlds and players
std::string GetWorldTagName(WorldTag tag);
std::string GetBiomeName(BasicWorldBiome biome);
std::string GetAchievementTitle(Achievement achievement, bool isHidden);
std::string GetAchievementDescription(Achievement achievement, bool isHidden);
std::string GetPerkName(PerksType perk);
std::string GetPerkDescription(PerksType perk);
std::string GetPlayerRank(PlayerRanks rank);

// --- Clans
std::string GetClanMemberRank(ClanMemberRank rank);
std::string GetClanMemberRankWithColor(ClanMemberRank rank);
std::string GetClanMemberRankRights(ClanMemberRank rank);
std::string GetFactionText(ClanFaction faction);
// `data` is the message's key and the values to fill in, as sent by the server. Returns an empty text if their number
// doesn't fit the event.
std::string GetClanServerMessageLocalization(ClanEvent event, const std::vector<std::string>& data);

// --- Fishing
std::string GetFishSpeciesName(FishTypes species);
std::string GetFishSizeClassNameFull(FishSizes size);
std::string GetLureBestFor(BlockType lure);
std::string GetFishingCupName(FishingTournamentType cup);
std::vector<std::string> GetFishingTournamentShortRules(std::int64_t ruleSet);  // lines; none without species or sizes
std::vector<std::string> GetFishingTournamentFullRules(std::int64_t ruleSet);
std::string GetRandomFishingTip();

// --- Pets and cards
std::string GetPetTypeName(AIPetType type);
std::string GetPetColorSpotName(AIPetType type, std::int32_t index);
std::string GetPetGenderText(AIPetType type, Gender gender);
std::string GetCardRule(Card card, bool isGrayscale);
std::string GetCardLeagueName(CardLeagues league);

// --- Items
std::string ElementToString(Elements element);
std::string GetInventoryMainCategoryTypeName(InventoryMainCategoryType category);
std::string GetInventorySubCategoryTypeName(InventorySubCategoryType category);

std::string GetLunarNewYearAnimalString(std::int32_t year);
}  // namespace TextManager
