#include "model/config/text/TextManager.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/world/Seeds.h"

namespace {
struct Item {
    std::string name, descriptionKeys, description;
};
std::unordered_map<BlockType, Item> items;
std::vector<std::vector<BlockType>> tiers;
std::unordered_map<std::string, std::string> texts;

// "§" and digits name an item: the type of item in the top 8 bits, the block type below.
std::string WithItemNames(const std::string& raw) {
    static constexpr std::string_view mark = "§";
    std::string text;
    std::size_t from = 0;
    for (std::size_t at; (at = raw.find(mark, from)) != std::string::npos;) {
        text.append(raw, from, at - from);
        from = std::min(raw.find_first_not_of("0123456789", at + mark.size()), raw.size());
        const auto key = ParseInt32(std::string_view(raw).substr(at + mark.size(), from - at - mark.size()));
        const int blockType = key.value_or(-1) & 0xFFFFFF;
        if (key && IsBlockType(blockType))
            text +=
                TextManager::GetBlockTypeOrSeedName(BlockType(blockType), InventoryItemType(std::uint32_t(*key) >> 24));
    }
    return text.append(raw, from);
}
}  // namespace

// --- Texts by key

std::string Text(const std::string& key, const std::vector<std::string>& values) {
    const auto found = texts.find(key);
    const std::string& text = found == texts.end() ? key : found->second;
    return values.empty() ? text : FillIn(text, values);
}

std::string Exclaimed(const std::string& text) {
    const bool isSpanish = ConfigData::languageSelection == int(TextManager::LanguageSelection::Spanish);
    return (isSpanish ? "¡" : "") + text + "!";
}

bool TextManager::LocalizationKeyExists(const std::string& key) { return texts.contains(key); }

std::string TextManager::GetLocalizedTextFromMultipleKeys(const std::string& keys) {
    return keys.empty() ? keys : GetLocalizedTextFromMultipleKeys(Split(keys, ' '));
}

std::string TextManager::GetLocalizedTextFromMultipleKeys(const std::vector<std::string>& keys) {
    std::string joined;
    for (std::size_t i = 0; i < keys.size(); i++) {
        const auto text = texts.find(keys[i]);
        if (text == texts.end() && !ParseInt32(keys[i])) continue;
        if (i > 0 && (text == texts.end() || keys[i] != "DOT")) joined += ' ';
        joined += text == texts.end() ? keys[i] : text->second;
    }
    return joined;
}

// --- Items

std::string TextManager::GetBlockTypeName(BlockType type) {
    const auto item = items.find(type);
    return item == items.end() ? "TODO" : item->second.name;
}

std::string TextManager::GetBlockTypeDescription(BlockType type) {
    const auto item = items.find(type);
    return item == items.end() ? Text("ITEM_INFO_ERROR") : item->second.description;
}

std::string TextManager::GetBlockTypeOrSeedName(BlockType type, InventoryItemType itemType) {
    const std::string name = GetBlockTypeName(type);
    if (itemType != InventoryItemType::Seed || ConfigData::IsBlockFertilizer(type)) return name;
    return Text(ConfigData::IsBlockFamiliar(type) ? "X_EGG" : "X_SEED", {name});
}

int TextManager::GetTotalTiers() { return int(tiers.size()); }

std::optional<std::vector<BlockType>> TextManager::GetTierItems(int tier) {
    if (tier < 0 || tier >= GetTotalTiers()) return std::nullopt;
    std::vector<BlockType> available;
    for (const BlockType type : tiers[std::size_t(tier)]) {
        if (!ConfigData::IsBlockAvailableYet(type)) continue;
        const auto parents = Seeds::GetBlockTuple(type);
        if (!parents ||
            (ConfigData::IsBlockAvailableYet(parents->first) && ConfigData::IsBlockAvailableYet(parents->second)))
            available.push_back(type);
    }
    return available;
}

// --- Languages

// "fi" and "fi_FI" are Finnish, but "fil" is not.
static std::string_view LanguageOf(std::string_view systemLanguage) {
    return systemLanguage.substr(0, systemLanguage.find_first_of("_-."));
}

bool TextManager::IsSystemLanguageSupported(std::string_view systemLanguage) {
    const std::string_view language = LanguageOf(systemLanguage);
    return language == "en" || language == "fi" || language == "pl";
}

TextManager::LanguageSelection TextManager::GetLanguageFromSystemLanguage(std::string_view systemLanguage) {
    const std::string_view language = LanguageOf(systemLanguage);
    if (language == "fi") return LanguageSelection::Finnish;
    if (language == "pl") return LanguageSelection::Polish;
    if (language == "sv") return LanguageSelection::Swedish;
    if (language == "es") return LanguageSelection::Spanish;
    return LanguageSelection::English;
}

std::string TextManager::GetNativeLanguageName(LanguageSelection language) {
    static const std::string keys[] = {"LANGUAGE_NATIVE_ENGLISH", "LANGUAGE_NATIVE_FINNISH", "LANGUAGE_NATIVE_POLISH",
                                       "LANGUAGE_NATIVE_SWEDISH", "LANGUAGE_NATIVE_SPANISH", "TEST"};
    static_assert(std::size(keys) == std::size_t(LanguageSelection::END_OF_THE_ENUM));
    const auto number = std::size_t(std::uint32_t(language));
    return Text(number < std::size(keys) ? keys[number] : "UNKNOWN");
}

void TextManager::GetWorldNameByLanguageSelection(std::string& worldName) {
    static constexpr std::string_view lounge = "LOUNGE_";
    static_assert(std::size(loungeWorldExtensions) == std::size_t(LanguageSelection::Debug));
    if (!EqualsIgnoringCase(std::string_view(worldName).substr(0, lounge.size()), lounge)) return;
    const auto language = std::size_t(std::uint32_t(ConfigData::languageSelection));
    worldName = std::string(lounge) +
                std::string(loungeWorldExtensions[language < std::size(loungeWorldExtensions) ? language : 0]);
}

// --- Loading

void TextManager::InitItemEntries(const std::vector<std::string>& cells) {
    items.clear();
    std::map<int, std::vector<BlockType>> byTier;
    for (std::size_t i = 0; i + 2 < cells.size(); i += 4) {
        const auto type = ParseInt32(cells[i]);
        if (!type) {
            LogError("The item texts have no block type at cell {}: \"{}\"", i, cells[i]);
            continue;
        }
        items[BlockType(*type)] = {cells[i + 1], cells[i + 2], ""};
        const auto tier = i + 3 < cells.size() ? ParseInt32(cells[i + 3]) : std::nullopt;
        if (tier) byTier[*tier - 1].push_back(BlockType(*type));
    }
    if (byTier.empty()) return;
    tiers.assign(byTier.size(), {});
    for (std::size_t i = 0; i < tiers.size(); i++) tiers[i] = byTier[int(i)];
}

void TextManager::InitLocalizedEntries(const std::vector<std::string>& cells) {
    texts.clear();
    const std::size_t language = std::size_t(std::clamp(ConfigData::languageSelection, 0, 5));
    for (std::size_t i = 0; i < cells.size(); i += 7) {
        if (cells[i].empty()) {
            LogError("InitLocalizedEntries empty key at {}", i);
            continue;
        }
        const std::size_t own = i + 1 + language;
        const std::size_t cell = own < cells.size() && !cells[own].empty() ? own : i + 1;
        AddLocalizedEntry(cells[i], cell < cells.size() ? cells[cell] : "");
    }
}

void TextManager::AddLocalizedEntry(const std::string& key, std::string rawText) {
    texts[key] = WithItemNames(ReplaceAll(ReplaceAll(std::move(rawText), "\\n", "\n"), "\\N", "\n"));
}

void TextManager::InitItemDescriptions() {
    for (auto& [type, item] : items) {
        item.description = GetLocalizedTextFromMultipleKeys(item.descriptionKeys);
        const bool isMissing = item.description.empty() ? item.descriptionKeys != "EMPTY_LOCALIZATION_KEY"
                                                        : item.description == item.descriptionKeys;
        if (!isMissing) continue;
        item.description = Text("ITEM_INFO_ERROR");
        if (item.descriptionKeys == "TODO")
            LogWarning("<color=purple>Missing item info localization for </color>{}", NameOf(type));
        else
            LogError("Missing item info localization for {}", NameOf(type));
    }
}
