#include "model/config/text/HelpTopics.h"

#include <string_view>

#include "model/config/text/TextManager.h"

namespace {
constexpr HelpTopics::HelpTopic topics[] = {
    {"GameRules", "ui/menu/Help"},
    {"Building", "blocks/RedBrick"},
    {"Farming", "ui/tags/Farming"},
    {"Locks", "blocks/LockWorld"},
    {"Gems", "ui/hud/Gem"},
    {"Trading", "ui/icons/Trade"},
    {"Friends", "ui/icons/AddFriend"},
    {"Worlds", "ui/menu/Worlds"},
    {"Pets", "icons/PetDog"},
    {"CardGame", "ui/cards/PackBasic"},
    {"CardTournament", "ui/cards/League6"},
};
constexpr const char* rules[] = {
    "HELP_RULES_NICE", "HELP_RULES_PASSWORD", "HELP_RULES_IDENTITY", "HELP_RULES_BULLYING", "HELP_RULES_GAMBLING",
    "HELP_RULES_HACK", "HELP_RULES_TRADE",    "HELP_RULES_SCAMMING", "HELP_RULES_NONGAME",  "HELP_RULES_SEXUAL"};

std::string TextOf(const HelpTopics::HelpTopic& topic, const char* which) {
    return Text(fmt::format("HELPMENU_{}_{}", topic.topic, which));
}
}  // namespace

std::span<const HelpTopics::HelpTopic> HelpTopics::All() { return topics; }
std::string HelpTopics::GetTopic(const HelpTopic& topic) { return TextOf(topic, "TITLE"); }
std::string HelpTopics::GetBriefText(const HelpTopic& topic) { return TextOf(topic, "BRIEF"); }

std::string HelpTopics::GetDescriptionText(const HelpTopic& topic) {
    if (!IsGameRules(topic)) return TextOf(topic, "DESCRIPTION");
    std::string all;
    int number = 0;
    for (const char* rule : rules) all += fmt::format("{}. {}\n\n", ++number, Text(rule));
    return all;
}

bool HelpTopics::IsGameRules(const HelpTopic& topic) { return topic.topic == std::string_view("GameRules"); }
