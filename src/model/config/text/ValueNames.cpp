#include "model/config/text/ValueNames.h"

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "model/config/PetTypes.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Fishing.h"
#include "model/config/text/RandomTexts.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardConfigData.h"
#include "model/player/AchievementState.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerEnums.h"
#include "model/world/WorldEnums.h"

namespace {
using Keys = std::initializer_list<const char*>;

// The text of the value's key, by the number of the value.
template <class E>
std::string TextOf(E value, Keys keys, const char* otherwise) {
    const char* key = std::size_t(value) < keys.size() ? keys.begin()[std::size_t(value)] : otherwise;
    return key[0] ? Text(key) : "";
}

// --- Achievements, in the order of their numbers
constexpr const char* achievementKeys[][2] = {
    {"TOTAL", "ACHIEVEMENT_DESC_TOTAL"},
    {"ACHIEVEMENT_NAME_SMASHER", "ACHIEVEMENT_DESC_SMASHER"},
    {"ACHIEVEMENT_NAME_HOARDER", "ACHIEVEMENT_DESC_HOARDER"},
    {"ACHIEVEMENT_NAME_MYWORLD", "ACHIEVEMENT_DESC_MYWORLD"},
    {"ACHIEVEMENT_NAME_GEMFARMER", "ACHIEVEMENT_DESC_GEMFARMER"},
    {"ACHIEVEMENT_NAME_WELLCONNECTED", "ACHIEVEMENT_DESC_WELLCONNECTED"},
    {"ACHIEVEMENT_NAME_FASHIONISTA", "ACHIEVEMENT_DESC_FASHIONISTA"},
    {"ACHIEVEMENT_NAME_TRUSTEDFRIEND", "ACHIEVEMENT_DESC_TRUSTEDFRIEND"},
    {"INSTAGRAM", "ACHIEVEMENT_DESC_INSTAGRAM"},
    {"YOUTUBE", "ACHIEVEMENT_DESC_YOUTUBE"},
    {"ACHIEVEMENT_NAME_NOTHINGTOWEAR", "ACHIEVEMENT_DESC_NOTHINGTOWEAR"},
    {"ACHIEVEMENT_NAME_SHARDFUSER", "ACHIEVEMENT_DESC_SHARDFUSER"},
    {"ACHIEVEMENT_NAME_MASTERCRAFTER", "ACHIEVEMENT_DESC_MASTERCRAFTER"},
    {"ACHIEVEMENT_NAME_CRITIC", "ACHIEVEMENT_DESC_CRITIC"},
    {"ACHIEVEMENT_NAME_SHOPPINGSPREE", "ACHIEVEMENT_DESC_SHOPPINGSPREE"},
    {"ACHIEVEMENT_NAME_WORLDHUNTER", "ACHIEVEMENT_DESC_WORLDHUNTER"},
    {"ACHIEVEMENT_NAME_QUESTSKING", "ACHIEVEMENT_DESC_QUESTSKING"},
    {"STEAM", "ACHIEVEMENT_DESC_STEAM"},
    {"ACHIEVEMENT_NAME_FAMILIARCOOK", "ACHIEVEMENT_DESC_FAMILIARCOOK"},
    {"ACHIEVEMENT_NAME_EVOLVER", "ACHIEVEMENT_DESC_EVOLVER"},
    {"ACHIEVEMENT_NAME_RAMPAGE", "ACHIEVEMENT_DESC_RAMPAGE"},
    {"ACHIEVEMENT_NAME_ARCHAEOLOGIST", "ACHIEVEMENT_DESC_ARCHAEOLOGIST"},
    {"ACHIEVEMENT_NAME_HARVESTER", "ACHIEVEMENT_DESC_HARVESTER"},
    {"ACHIEVEMENT_NAME_TRASHER", "ACHIEVEMENT_DESC_TRASHER"},
    {"ACHIEVEMENT_NAME_VETERAN", "ACHIEVEMENT_DESC_VETERAN"},
    {"ACHIEVEMENT_NAME_NETHER", "ACHIEVEMENT_DESC_NETHER"},
    {"ACHIEVEMENT_NAME_SLAYER", "ACHIEVEMENT_DESC_SLAYER"},
    {"ACHIEVEMENT_NAME_UNTOUCHABLE", "ACHIEVEMENT_DESC_UNTOUCHABLE"},
    {"ACHIEVEMENT_NAME_CROSSBREEDER", "ACHIEVEMENT_DESC_CROSSBREEDER"},
    {"ACHIEVEMENT_NAME_LEPIDOPTERIST", "ACHIEVEMENT_DESC_LEPIDOPTERIST"},
    {"ACHIEVEMENT_NAME_PACIFIST", "ACHIEVEMENT_DESC_PACIFIST"},
    {"ACHIEVEMENT_NAME_TAGGER", "ACHIEVEMENT_DESC_TAGGER"},
    {"ACHIEVEMENT_NAME_SPEEDER", "ACHIEVEMENT_DESC_SPEEDER"},
    {"ACHIEVEMENT_NAME_SUPERHERO", "ACHIEVEMENT_DESC_SUPERHERO"},
    {"ACHIEVEMENT_NAME_ALCHEMIST", "ACHIEVEMENT_DESC_ALCHEMIST"},
    {"ACHIEVEMENT_NAME_MASTERFISHER", "ACHIEVEMENT_DESC_MASTERFISHER"},
    {"ACHIEVEMENT_NAME_RODSTER", "ACHIEVEMENT_DESC_RODSTER"},
    {"ACHIEVEMENT_NAME_TROPHYFISH", "ACHIEVEMENT_DESC_TROPHYFISH"},
    {"ACHIEVEMENT_NAME_BUY", "ACHIEVEMENT_DESC_BUY"},
    {"ACHIEVEMENT_NAME_SELL", "ACHIEVEMENT_DESC_SELL"},
    {"ACHIEVEMENT_NAME_MASTEROFBYTES", "ACHIEVEMENT_DESC_MASTEROFBYTES"},
    {"ACHIEVEMENT_NAME_WRAITHSBANE", "ACHIEVEMENT_DESC_WRAITHSBANE"},
    {"ACHIEVEMENT_NAME_GOODBOY", "ACHIEVEMENT_DESC_GOODBOY"},
    {"ACHIEVEMENT_NAME_WANDERINGCOMPANION", "ACHIEVEMENT_DESC_WANDERINGCOMPANION"},
    {"ACHIEVEMENT_NAME_MINEEXIT", "ACHIEVEMENT_DESC_MINEEXIT"},
    {"ACHIEVEMENT_NAME_PICKAXEUPGRADE", "ACHIEVEMENT_DESC_PICKAXEUPGRADE"},
    {"ACHIEVEMENT_NAME_JETRACEWIN", "QUEST_GOAL_FINISH_X_RACES"},
    {"ACHIEVEMENT_NAME_GOTTAGETEMALL", "ACHIEVEMENT_DESC_GOTTAGETEMALL"},
};
static_assert(std::size(achievementKeys) == std::size_t(Achievement::Achievement_Count));

bool IsSecret(Achievement achievement) {
    return achievement == Achievement::Secret1 || achievement == Achievement::Secret2;
}

std::string PerkText(const char* prefix, PerksType perk) {
    const bool isOne = perk > PerksType::NONE && perk < PerksType::END_OF_THE_ENUM;
    return isOne ? Text(prefix + std::string(NameOf(perk))) : "";
}

}  // namespace

// --- Worlds and players

std::string TextManager::GetWorldTagName(WorldTag tag) {
    return TextOf(tag,
                  {"WORLD_TAG_NONE", "WORLD_TAG_TRADE", "WORLD_TAG_PLATFORMER", "WORLD_TAG_FARM", "WORLD_TAG_HANGOUT",
                   "WORLD_TAG_INFO", "WORLD_TAG_STORY", "WORLD_TAG_PIXELART", "WORLD_TAG_WORK", "WORLD_TAG_UNFINISHED",
                   "WORLD_TAG_PVP", "WORLD_TAG_STORAGE", "WORLD_TAG_COLLECTION", "WORLD_TAG_FISHING", "WORLD_TAG_CLAN",
                   "WORLD_TAG_DYNAMICWORLD"},
                  "WORLD_TAG_NONE");
}
std::string TextManager::GetBiomeName(BasicWorldBiome biome) {
    return TextOf(biome, {"THEME_FOREST", "THEME_EMPTY", "THEME_WINTER", "THEME_DESERT", "THEME_SCIFI"}, "");
}

std::string TextManager::GetAchievementTitle(Achievement achievement, bool isHidden) {
    if (std::size_t(achievement) >= std::size(achievementKeys)) return Text("ERROR");
    if (isHidden && IsSecret(achievement))
        return Text("ACHIEVEMENT_NAME_SECRET", {achievement == Achievement::Secret1 ? "1" : "2"});
    return Text(achievementKeys[std::size_t(achievement)][0]);
}
std::string TextManager::GetAchievementDescription(Achievement achievement, bool isHidden) {
    if (std::size_t(achievement) >= std::size(achievementKeys)) return Text("ERROR");
    if (isHidden && IsSecret(achievement)) return Text("WHAT_COULD_IT_BE");
    const char* key = achievementKeys[std::size_t(achievement)][1];
    if (achievement == Achievement::MyWorld || achievement == Achievement::TrustedFriend)
        return Text(key, {GetBlockTypeName(BlockType::LockWorld)});
    return Text(key);
}

std::string TextManager::GetPerkName(PerksType perk) { return PerkText("PERK_TITLE_", perk); }
std::string TextManager::GetPerkDescription(PerksType perk) { return PerkText("PERK_DESCRIPTION_", perk); }

std::string TextManager::GetPlayerRank(PlayerRanks rank) {
    return TextOf(rank,
                  {"PLAYER_RANK_NOVICE", "PLAYER_RANK_APPRENTICE", "PLAYER_RANK_AMATEUR", "PLAYER_RANK_PRO",
                   "PLAYER_RANK_EXPERT", "PLAYER_RANK_MASTER", "PLAYER_RANK_GRANDMASTER", "PLAYER_RANK_LEGEND"},
                  "NONE");
}

// --- Clans

std::string TextManager::GetClanMemberRank(ClanMemberRank rank) {
    return TextOf(rank,
                  {"", "CLAN_RANK_ROOKIE", "CLAN_RANK_MEMBER", "CLAN_RANK_VETERAN", "CLAN_RANK_ELDER",
                   "CLAN_RANK_COLEADER", "CLAN_RANK_LEADER"},
                  "");
}
std::string TextManager::GetClanMemberRankWithColor(ClanMemberRank rank) {
    static constexpr const char* colors[] = {"", "#478ABF", "#478ABF", "#478ABF", "#30B409", "#E90AB2", "#7C2CC6"};
    const std::string name = GetClanMemberRank(rank);
    return name.empty() ? "" : "<" + std::string(colors[std::size_t(rank)]) + ">" + name + "</color>";
}
std::string TextManager::GetClanMemberRankRights(ClanMemberRank rank) {
    return TextOf(rank,
                  {"", "CLAN_ROLE_NO_RIGHTS", "CLAN_ROLE_NO_RIGHTS", "CLAN_ROLE_NO_RIGHTS", "CLAN_ELDER_RIGHTS",
                   "CLAN_COLEADER_RIGHTS", "CLAN_LEADER_RIGHTS"},
                  "");
}
std::string TextManager::GetFactionText(ClanFaction faction) {
    return TextOf(faction, {"", "FACTION_LIGHT_SHORT", "FACTION_DARK_SHORT"}, "");
}

std::string TextManager::GetClanServerMessageLocalization(ClanEvent event, const std::vector<std::string>& data) {
    // The number of texts sent for each event, including the key.
    static constexpr std::size_t counts[] = {0, 3, 4, 4, 3, 3, 2, 3, 3, 2, 2, 3, 3};
    if (std::size_t(event) >= std::size(counts) || data.empty() || data.size() != counts[std::size_t(event)]) return "";
    std::vector<std::string> values(data.begin() + 1, data.end());
    if (event == ClanEvent::PlayerPromoted || event == ClanEvent::PlayerDemoted) {
        auto rank = Named<ClanMemberRank>(values[2]);
        if (const auto number = ParseInt32(values[2]); !rank && number) rank = ClanMemberRank(*number);
        if (!rank) return "";
        values[2] = GetClanMemberRank(*rank);
    }
    if (event == ClanEvent::QuestCompleted) values[1] = Text(values[1]);
    return Text(data[0], values);
}

// --- Fishing

std::string TextManager::GetFishSpeciesName(FishTypes species) {
    return TextOf(species,
                  {"UNKNOWN", "HERRING", "KINGFISH", "BUTTERFLYFISH", "GOLDFISH", "CARP", "HALIBUT", "SEAANGLER",
                   "TUNA", "INGREDIENT", "TREASURE", "DUMBFISH", "ACIDPUFFER", "PIRANHA", "CRAB"},
                  "UNKNOWN");
}
std::string TextManager::GetFishSizeClassNameFull(FishSizes size) {
    return TextOf(
        size,
        {"FISH_MISC", "FISH_TINY_FULL", "FISH_SMALL_FULL", "FISH_MEDIUM_FULL", "FISH_LARGE_FULL", "FISH_HUGE_FULL"},
        "FISH_MISC");
}

std::string TextManager::GetLureBestFor(BlockType lure) {
    const FishTypes species = FishingData::GetSpeciesForLure(lure);
    return species == FishTypes::None ? Text("ALL") : GetFishSpeciesName(species);
}

std::string TextManager::GetFishingCupName(FishingTournamentType cup) {
    return TextOf(cup, {"TOURNAMENT_BABY_CUP", "TOURNAMENT_FISHERMANS_CUP", "TOURNAMENT_PRO_CUP"}, "UNKNOWN");
}

namespace {
using Rule = FishingTournamentRule;
bool IsAllowed(std::int64_t ruleSet, Rule rule) { return ruleSet >> int(rule) & 1; }

// "Species: Herring, Carp", or "Species: All"; empty if none is allowed. The numbers of the rules are consecutive.
template <class Name>
std::string AllowedList(std::int64_t ruleSet, Rule first, Rule last, const char* startKey, Name nameOf) {
    std::vector<std::string> names;
    for (int rule = int(first); rule <= int(last); rule++)
        if (IsAllowed(ruleSet, Rule(rule))) names.push_back(nameOf(rule - int(first)));
    if (names.empty()) return "";
    const bool all = int(names.size()) == int(last) - int(first) + 1;
    return Text(startKey) + ": " + (all ? Text("ALL") : Join(names, ", "));
}
}  // namespace

std::vector<std::string> TextManager::GetFishingTournamentShortRules(std::int64_t ruleSet) {
    static constexpr FishTypes species[] = {FishTypes::Herring,    FishTypes::Kingfish, FishTypes::Butterflyfish,
                                            FishTypes::Goldfish,   FishTypes::Carp,     FishTypes::Halibut,
                                            FishTypes::SeaAngler,  FishTypes::Tuna,     FishTypes::DumbFish,
                                            FishTypes::AcidPuffer, FishTypes::Piranha};
    const std::string speciesLine =
        AllowedList(ruleSet, Rule::TypeHerringAllowed, Rule::TypePiranhaAllowed, "SPECIES_LIST_START",
                    [](int index) { return GetFishSpeciesName(species[index]); });
    const std::string sizesLine = AllowedList(ruleSet, Rule::SizeTinyAllowed, Rule::SizeHugeAllowed, "SIZES_LIST_START",
                                              [](int index) { return GetFishSizeClassNameFull(FishSizes(index + 1)); });
    if (speciesLine.empty() || sizesLine.empty()) return {};
    return {speciesLine, sizesLine};
}

std::vector<std::string> TextManager::GetFishingTournamentFullRules(std::int64_t ruleSet) {
    std::vector<std::string> lines = GetFishingTournamentShortRules(ruleSet);
    const std::string rodsLine =
        AllowedList(ruleSet, Rule::RodBambooAllowed, Rule::RodTitaniumAllowed, "RODS_LIST_START",
                    [](int index) { return std::string(NameOf(FishingRodTypes(index + 1))); });
    if (lines.empty() || rodsLine.empty()) return {};
    lines.push_back(rodsLine);
    lines.push_back(Text("GEAR_FISHING") + ": " +
                    Text(IsAllowed(ruleSet, Rule::FishingGearAllowed) ? "ALLOWED" : "NOT_ALLOWED"));
    return lines;
}

std::string TextManager::GetRandomFishingTip() { return GetRandomText("FISHING_TIP_"); }

// --- Pets and cards

std::string TextManager::GetPetTypeName(AIPetType type) {
    return TextOf(type, {"NONE", "PET_RACE_DOG", "PET_RACE_CAT", "PET_RACE_SLIME"}, "UNKNOWN");
}
std::string TextManager::GetPetColorSpotName(AIPetType type, std::int32_t index) {
    constexpr auto main = "PET_COLOR_MAIN", generic = "PET_COLOR_GENERIC";
    switch (type) {
        case AIPetType::Dog:
            return TextOf(
                index,
                {main, "PET_COLOR_DOG_1", "PET_COLOR_DOG_2", "PET_COLOR_DOG_3", "PET_COLOR_DOG_4", "PET_COLOR_DOG_5"},
                generic);
        case AIPetType::Cat:
            return TextOf(index, {main, "PET_COLOR_DOG_1", "PET_COLOR_DOG_2", "PET_COLOR_CAT_3", "PET_COLOR_DOG_5"},
                          generic);
        case AIPetType::Slime: return TextOf(index, {"PET_COLOR_SLIME_0", "PET_COLOR_SLIME_1"}, generic);
        default: return Text(index == 0 ? main : generic);
    }
}
std::string TextManager::GetPetGenderText(AIPetType type, Gender gender) {
    const Keys male{"MALE_PET", "MALE_DOG", "MALE_CAT"}, female{"FEMALE_PET", "FEMALE_DOG", "FEMALE_CAT"};
    if (gender == Gender::Male) return TextOf(type, male, "MALE_PET");
    return gender == Gender::Female ? TextOf(type, female, "FEMALE_PET") : "";
}

namespace {
const char* ElementOfRule(ActionCardRules rule) {
    switch (rule) {
        case ActionCardRules::ThisTurnYourAlliesGetX1AirDrawX2Cards:
        case ActionCardRules::ThisTurnOpponentAlliesGetX1AirOpponentMustDiscardX2CardsFromHand: return "ELEMENT_AIR";
        case ActionCardRules::ThisTurnYourAlliesGetX1WaterDrawX2Cards: return "ELEMENT_WATER";
        case ActionCardRules::ThisTurnYourAlliesGetX1FireDrawX2Cards:
        case ActionCardRules::ThisTurnOpponentAlliesGetX1FireOpponentMustDiscardX2CardsFromHand: return "ELEMENT_FIRE";
        case ActionCardRules::ThisTurnYourAlliesGetX1EarthDrawX2Cards:
        case ActionCardRules::ThisTurnOpponentAlliesGetX1EarthOpponentMustDiscardX2CardsFromHand:
            return "ELEMENT_EARTH";
        default: return nullptr;
    }
}
}  // namespace

std::string TextManager::GetCardRule(Card card, bool isGrayscale) {
    static constexpr std::string_view withBonus[] = {
        "CARD_Card112_RULE", "CARD_Card113_RULE", "CARD_Card117_RULE", "CARD_Card118_RULE", "CARD_Card121_RULE",
        "CARD_Card122_RULE", "CARD_Card124_RULE", "CARD_Card125_RULE", "CARD_Card129_RULE", "CARD_Card131_RULE",
        "CARD_Card147_RULE", "CARD_Card150_RULE", "CARD_Card153_RULE"};
    const auto colored = [&](const char* color, const std::string& text) {
        return isGrayscale ? text : "<" + std::string(color) + ">" + text + "</color>";
    };

    const CardConfig& config = CardConfigData::GetCardConfig(card);
    if (config.cardRuleLocalizationKeys.empty()) return "";
    const std::int32_t x1 = config.effectOrActionCardX1Value, x2 = config.effectOrActionCardX2Value;
    const char* element = ElementOfRule(config.actionCardRules);
    std::vector<std::string> rules;
    for (const std::string& key : Split(config.cardRuleLocalizationKeys, ' ')) {
        if (std::ranges::find(withBonus, key) != std::end(withBonus)) {
            std::string bonus =
                noLineBreakStart + std::string(x1 >= 0 ? "+" : "") + std::to_string(x1) + noLineBreakEnd;
            if (element) bonus += " " + Text(element);
            rules.push_back(Text(key, {colored(x1 >= 0 ? "#5DF060" : "#FF0000", bonus)}) + " ");
            continue;
        }
        // If the card changes an element, x1 is the bonus and x2 the number of cards to draw.
        const bool isSecond = element && key == "CARD_DRAW_X_CARDS_RULE";
        rules.push_back(Text(
            key, {colored("#FFEC70", std::to_string(isSecond ? x2 : x1)), colored("#FFEC70", std::to_string(x2))}));
    }
    return Join(rules, " ");
}

std::string TextManager::GetCardLeagueName(CardLeagues league) {
    return TextOf(league,
                  {"CARD_LEAGUE_NONE", "CARD_LEAGUE_WOOD", "CARD_LEAGUE_STONE", "CARD_LEAGUE_IRON",
                   "CARD_LEAGUE_BRONZE", "CARD_LEAGUE_SILVER", "CARD_LEAGUE_GOLD", "CARD_LEAGUE_PLATINUM",
                   "CARD_LEAGUE_RUBY", "CARD_LEAGUE_EMERALD", "CARD_LEAGUE_DIAMOND"},
                  "NONE");
}

// --- Items

std::string TextManager::ElementToString(Elements element) {
    return TextOf(element,
                  {"ELEMENT_EARTH", "ELEMENT_AIR", "ELEMENT_FIRE", "ELEMENT_WATER", "ELEMENT_DARK", "ELEMENT_LIGHT"},
                  "NONE");
}

std::string TextManager::GetInventoryMainCategoryTypeName(InventoryMainCategoryType category) {
    return TextOf(category,
                  {"MAINCATEGORY_BLOCKS", "MAINCATEGORY_BACKGROUNDS", "MAINCATEGORY_PROPS", "MAINCATEGORY_CLOTHES",
                   "MAINCATEGORY_WEAPONS", "MAINCATEGORY_FAMILIARS", "MAINCATEGORY_SHARDS", "MAINCATEGORY_SEEDS",
                   "MAINCATEGORY_MISC", "SELECT"},
                  "ERROR");
}

std::string TextManager::GetInventorySubCategoryTypeName(InventorySubCategoryType category) {
    static constexpr const char* keys[] = {
        "ALL", "SUBCATEGORY_GENERIC", "SUBCATEGORY_BRICKS", "SUBCATEGORY_COLORED", "SUBCATEGORY_FANTASY",
        "SUBCATEGORY_TRAPS", "SUBCATEGORY_LIQUIDS", "SUBCATEGORY_LOCKS",
        // Backgrounds
        "SUBCATEGORY_GENERIC", "SUBCATEGORY_BRICKS", "SUBCATEGORY_COLORED", "SUBCATEGORY_WINDOWS",
        // Props
        "SUBCATEGORY_GENERIC", "SUBCATEGORY_FURNITURE", "SUBCATEGORY_PORTALS", "SUBCATEGORY_DOORS",
        "SUBCATEGORY_LIGHTS", "SUBCATEGORY_PLANTS", "SUBCATEGORY_FUNCTIONAL", "SUBCATEGORY_TRAPS",
        "SUBCATEGORY_SPECIAL",
        // Wearables
        "SUBCATEGORY_HAIRS", "SUBCATEGORY_HEADGEAR", "SUBCATEGORY_SHIRTS", "SUBCATEGORY_PANTSSKIRTS",
        "SUBCATEGORY_OUTFITS", "SUBCATEGORY_HANDITEMS", "SUBCATEGORY_SHOES", "SUBCATEGORY_BACKITEMS",
        "SUBCATEGORY_FLYING_MOUNTS",
        // Weapons
        "SUBCATEGORY_PICKAXES", "SUBCATEGORY_SWORDS", "SUBCATEGORY_AXES", "SUBCATEGORY_HAMMERS", "SUBCATEGORY_SPEARS",
        "SUBCATEGORY_GUNS", "SUBCATEGORY_OTHER",
        // Familiars, seeds and the rest
        "SUBCATEGORY_FOOD", "SUBCATEGORY_FAMILIARS", "SUBCATEGORY_BLOCKS", "SUBCATEGORY_BACKGROUNDS",
        "SUBCATEGORY_PROPS", "SUBCATEGORY_LIQUIDS", "SUBCATEGORY_CONSUMABLES", "SUBCATEGORY_INGREDIENTS",
        "SUBCATEGORY_FERTILIZERS", "SUBCATEGORY_FISHES", "SUBCATEGORY_MININGGEMSTONES", "SUBCATEGORY_BLUEPRINTS",
        "SUBCATEGORY_QUESTITEMS", "SUBCATEGORY_WIRINGGATES"};
    static_assert(std::size(keys) == std::size_t(InventorySubCategoryType::END_OF_THE_ENUM));
    return Text(std::size_t(category) < std::size(keys) ? keys[std::size_t(category)] : "ERROR");
}

std::string TextManager::GetLunarNewYearAnimalString(std::int32_t year) {
    constexpr const char* animals[] = {"RAT",   "OX",   "TIGER",  "RABBIT",  "DRAGON", "SNAKE",
                                       "HORSE", "GOAT", "MONKEY", "ROOSTER", "DOG",    "PIG"};
    return Text(animals[((year - 2020) % 12 + 12) % 12]);
}
