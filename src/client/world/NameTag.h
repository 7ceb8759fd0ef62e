// The local avatar's name tag.
#pragma once

class PlayerData;

namespace NameTag {
void Show(const PlayerData& record);
void ShowWithoutName(const PlayerData& record);  // for an invisible player
}  // namespace NameTag
