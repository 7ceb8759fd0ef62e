// Every text that a player reads: by its key in the chosen language, and the names and descriptions of items.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Object.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"

struct InventoryKey;

// The text of `key` in the chosen language, with `values` in the places {0}, {1} …; the key itself when the text is
// missing, so that this shows. Without values the places stay, for whoever fills them later.
std::string Text(const std::string& key, const std::vector<std::string>& values = {});

std::string Exclaimed(const std::string& text);  // with "!"; Spanish has one before the text, too

namespace TextManager {
enum class LanguageSelection : std::int32_t { English, Finnish, Polish, Swedish, Spanish, Debug, END_OF_THE_ENUM };

// --- Texts by key
bool LocalizationKeyExists(const std::string& key);
// Several keys, separated by blanks, become their texts with a blank before each but the first; "DOT" joins directly
// and numbers stay as they are.
std::string GetLocalizedTextFromMultipleKeys(const std::string& keys);
std::string GetLocalizedTextFromMultipleKeys(const std::vector<std::string>& keys);

// --- Items
std::string GetBlockTypeName(BlockType type);  // "TODO" without one
std::string GetBlockTypeDescription(BlockType type);
std::string GetBlockTypeOrSeedName(BlockType type, InventoryItemType itemType);  // "Soil", "Soil Seed"
std::string GetBlockTypeOrSeedName(const InventoryKey& key);
int GetTotalTiers();
std::optional<std::vector<BlockType>> GetTierItems(int tier);  // from 0; only what is available yet

// --- Languages
// The languages that the client offers by itself when the device speaks them; "fi", "pl_PL", "en".
bool IsSystemLanguageSupported(std::string_view systemLanguage);
LanguageSelection GetLanguageFromSystemLanguage(std::string_view systemLanguage);
std::string GetNativeLanguageName(LanguageSelection language);
inline constexpr std::string_view loungeWorldExtensions[] = {"EN", "FI", "PL", "SE", "ES"};  // by LanguageSelection
// A lounge world's name becomes that of the chosen language's lounge.
void GetWorldNameByLanguageSelection(std::string& worldName);

// --- Loading: records of 7 and of 4 cells, in one flat list. Items come first, for texts may name them.
void InitItemEntries(const std::vector<std::string>& cells);
void InitLocalizedEntries(const std::vector<std::string>& cells);
void InitItemDescriptions();
void AddLocalizedEntry(const std::string& key, std::string rawText);
// Called after each load of the texts, in the order of adding: for those who keep texts of their own.

inline constexpr auto noLineBreakStart = "<nobr>", noLineBreakEnd = "</nobr>";
}  // namespace TextManager
