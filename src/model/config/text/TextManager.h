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

// The text of `key` in the chosen language, with `values` in the places {0}, {1} and so on. A missing text is replaced
// by its key, so that it is noticed. Without values the placeholders stay, to be filled in later.
std::string Text(const std::string& key, const std::vector<std::string>& values = {});

std::string Exclaimed(const std::string& text);  // with "!"; Spanish has one before the text, too

namespace TextManager {
enum class LanguageSelection : std::int32_t { English, Finnish, Polish, Swedish, Spanish, Debug, END_OF_THE_ENUM };

// --- Texts by key
bool LocalizationKeyExists(const std::string& key);
// Replaces several keys, separated by spaces, with their texts. Numbers stay as they are, and there is no space before
// the text of "DOT".
std::string GetLocalizedTextFromMultipleKeys(const std::string& keys);
std::string GetLocalizedTextFromMultipleKeys(const std::vector<std::string>& keys);

// --- Items
std::string GetBlockTypeName(BlockType type);  // "TODO" if it has none
std::string GetBlockTypeDescription(BlockType type);
std::string GetBlockTypeOrSeedName(BlockType type, InventoryItemType itemType);  // "Soil", "Soil Seed"
std::string GetBlockTypeOrSeedName(const InventoryKey& key);
int GetTotalTiers();
std::optional<std::vector<BlockType>> GetTierItems(int tier);  // from 0; only items already available

// --- Languages
// Whether the client chooses this language on its own if the device uses it: "fi", "pl_PL", "en".
bool IsSystemLanguageSupported(std::string_view systemLanguage);
LanguageSelection GetLanguageFromSystemLanguage(std::string_view systemLanguage);
std::string GetNativeLanguageName(LanguageSelection language);
inline constexpr std::string_view loungeWorldExtensions[] = {"EN", "FI", "PL", "SE", "ES"};  // by LanguageSelection
// Changes the name of a lounge world to that of the lounge for the chosen language.
void GetWorldNameByLanguageSelection(std::string& worldName);

// --- Loading from a flat list: 4 cells per item, 7 per text. Items come first, as texts can name them.
void InitItemEntries(const std::vector<std::string>& cells);
void InitLocalizedEntries(const std::vector<std::string>& cells);
void InitItemDescriptions();
void AddLocalizedEntry(const std::string& key, std::string rawText);

inline constexpr auto noLineBreakStart = "<nobr>", noLineBreakEnd = "</nobr>";
}  // namespace TextManager
