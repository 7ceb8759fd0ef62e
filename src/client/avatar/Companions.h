// The small companion that floats beside an avatar.
#pragma once
#include <string>

#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class Node;
class Player;

namespace Familiars {
// The local avatar's: kept in its record, and told to the server. Answers the one before.
BlockType ChangeFamiliar(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel);
void ChangeFamiliarRemote(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel);
void InstantiateFamiliar(Player& avatar);  // the one of the record, unless it is there
void RemoveFamiliar(Player& avatar);

// Without one these do nothing.
void ShowFamiliar(Player& avatar);
void HideFamiliar(Player& avatar);
void ResetFamiliarPosition(Player& avatar);                     // beside the avatar, and seen
void TurnFamiliar(Player& avatar, float scale, float degrees);  // with an avatar that a portal swallows
void FadeFamiliar(Player& avatar, float alpha);
void ShowFamiliarName(Player& avatar, bool isShown);
void ChangeFamiliarName(Player& avatar, const std::string& name, bool isMaxLevel);
void ChangeFamiliarNameColor(Player& avatar, bool isMaxLevel);
void PlayFamiliarAnimation(Player& avatar, FamiliarAnimationNames animation);
FamiliarAnimationNames GetFamiliarCurrentAnimation(Player& avatar);
void SetSortingOrder(Player& avatar);  // that of the avatar
Node* NodeOf(const Player& avatar);    // null without one
}  // namespace Familiars
