// The quest lines of NPCs that a player has begun, as the player document and the answer to a login tell them.
#pragma once
#include <string>
#include <vector>

#include "model/player/Quest.h"

// Throws when there are fewer phases than lines. Lines that no table knows are left out.
std::vector<Quest> ReadQuestLines(const std::vector<std::string>& lines, const std::vector<std::int32_t>& phases);
