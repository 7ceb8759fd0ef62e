// What a screen shows, in words: its texts, pictures and rows, what is chosen, what can be pressed, and whether that
// does several things. Two showings that a player couldn't tell apart read alike, whatever moves in them.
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
// The lines that only one of them has, "- " those of the first, "+ " those of the second.
std::string Difference(const std::string& before, const std::string& now);
std::string WithoutTimes(std::string line);  // which pass between two looks: "in 4s", "in 18h 13min"

// Those that can be pressed, by their paths: one button of each kind. Of a list's rows it is the second one's, for the
// first is often chosen already.
std::map<std::string, Ref<Button>> AwakeButtons(const Node& screen);
