// The local avatar's name tag.
#pragma once

class PlayerData;

namespace NameTag {
void Show(const PlayerData& record);
}  // namespace NameTag
