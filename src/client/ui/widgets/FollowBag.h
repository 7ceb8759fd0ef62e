// For screens that show what the player holds: gifts, trades and potions go on while they are open.
//     FollowBag(*this, [this] { ShowRecipes(); });
#pragma once
#include <functional>

class BaseMenuUI;

// In the frame after something has come or gone, once for all of it.
void FollowBag(BaseMenuUI& screen, std::function<void()> lookAgain);
