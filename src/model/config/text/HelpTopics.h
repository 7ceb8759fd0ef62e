// The game's help. Each topic has a title, a line and a longer text: HELPMENU_Locks_TITLE, _BRIEF and _DESCRIPTION.
#pragma once
#include <span>
#include <string>

namespace HelpTopics {
struct HelpTopic {
    const char* topic;
    const char* picture;
};
std::span<const HelpTopic> All();

std::string GetTopic(const HelpTopic& topic);
std::string GetBriefText(const HelpTopic& topic);
std::string GetDescriptionText(const HelpTopic& topic);  // for the game's rules, a numbered list
bool IsGameRules(const HelpTopic& topic);
}  // namespace HelpTopics
