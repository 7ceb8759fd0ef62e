// The small companion that floats beside an avatar.
#pragma once
#include <string>

#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class Node;
class Player;

namespace Familiars {
// For the local avatar: also changes its record and tells the server. Returns the previous familiar.
BlockType ChangeFamiliar(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel);
void ChangeFamiliarRemote(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel);
void InstantiateFamiliar(Player& avatar);  // the one in the record, unless it exists already
void RemoveFamiliar(Player& avatar);

// These do nothing if the avatar has no familiar.
void ShowFamiliar(Player& avatar);
void HideFamiliar(Player& avatar);
void ResetFamiliarPosition(Player& avatar);                     // next to the avatar, and visible
void TurnFamiliar(Player& avatar, float scale, float degrees);  // as the avatar spins into a portal
void FadeFamiliar(Player& avatar, float alpha);
void ShowFamiliarName(Player& avatar, bool isShown);
void ChangeFamiliarName(Player& avatar, const std::string& name, bool isMaxLevel);
void ChangeFamiliarNameColor(Player& avatar, bool isMaxLevel);
void PlayFamiliarAnimation(Player& avatar, FamiliarAnimationNames animation);
FamiliarAnimationNames GetFamiliarCurrentAnimation(Player& avatar);
void SetSortingOrder(Player& avatar);  // same as the avatar's
Node* NodeOf(const Player& avatar);    // null without one
}  // namespace Familiars
