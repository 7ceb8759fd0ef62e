// The small companions that float beside an avatar.
#pragma once
#include <string>

#include "config/AvatarStates.h"
#include "config/AvatarTypes.h"
#include "world/model/BlockType.h"

class Player;

namespace Familiars {
BlockType ChangeFamiliar(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel);
void ChangeFamiliarName(Player& avatar, const std::string& name, bool isMaxLevel);
void ChangeFamiliarNameColor(Player& avatar, bool isMaxLevel);
void ChangeFamiliarRemote(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel);
FamiliarAnimationNames GetFamiliarCurrentAnimation(Player& avatar);
void HideFamiliar(Player& avatar);
void InstantiateFamiliar(Player& avatar);
void PlayFamiliarAnimation(Player& avatar, FamiliarAnimationNames animation);
void RemoveFamiliar(Player& avatar);
void ResetFamiliarPosition(Player& avatar);
void ShowFamiliar(Player& avatar);
}  // namespace Familiars
