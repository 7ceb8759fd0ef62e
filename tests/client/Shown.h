// What a screen shows, in words: its texts, pictures and rows, what is chosen, what can be pressed, and whether that
// does several things. If a player couldn't tell two screens apart, their texts are the same, whatever moves in them.
//     const std::string before = Shown(*menu.node);
//     Tap(menu.FindGameObject("Buy"));
//     Refuse("BuyIt");
//     EXPECT_EQ(Shown(*menu.node), before);
#pragma once
#include <map>
#include <string>

#include "base/Ref.h"

class Button;
class Node;

std::string Shown(const Node& screen);
// The lines that only one of them has: "- " marks those of the first, "+ " those of the second.
std::string Difference(const std::string& before, const std::string& now);
std::string WithoutTimes(std::string line);  // which pass between two looks: "in 4s", "in 18h 13min"

// The buttons that can be pressed, by path, one of each kind. Of a list it is the second row's, as the first row is
// often chosen already.
std::map<std::string, Ref<Button>> AwakeButtons(const Node& screen);
