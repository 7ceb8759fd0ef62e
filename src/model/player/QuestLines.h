// The quest lines of NPCs that a player has begun, as in the player document and in the answer to a login.
#pragma once
#include <string>
#include <vector>

#include "model/player/Quest.h"

// Throws if there are fewer phases than lines. Unknown lines are left out.
std::vector<Quest> ReadQuestLines(const std::vector<std::string>& lines, const std::vector<std::int32_t>& phases);
