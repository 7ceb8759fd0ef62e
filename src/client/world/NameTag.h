// What stands over the local avatar.
#pragma once

class PlayerData;

namespace NameTag {
void Show(const PlayerData& record);
void ShowWithoutName(const PlayerData& record);  // of one who is invisible
}  // namespace NameTag
