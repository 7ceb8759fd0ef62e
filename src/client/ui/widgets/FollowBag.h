// For screens that show the player's items, which may change while they are open: by gifts, trades, potions that end.
//     FollowBag(*this, [this] { ShowRecipes(); });
#pragma once
#include <functional>

class BaseMenuUI;

// Calls `lookAgain` in the frame after the inventory has changed, once for all changes.
void FollowBag(BaseMenuUI& screen, std::function<void()> lookAgain);
