// The help robot, and the pages that explain the game.
#pragma once
#include <string>

namespace HelpTopics {
struct HelpTopic;
}

// One topic of the help: a picture, and a text to scroll through. Like questions, it opens both in worlds and in the
// main menu.
struct HelpPopupUI {
    static void Show(const HelpTopics::HelpTopic& topic);
    static void Show(std::string_view topic);  // by its name
    static void Show(std::string topic, std::string body, std::string picture);
};
