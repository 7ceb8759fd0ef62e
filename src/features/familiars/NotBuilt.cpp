#include "base/NotBuilt.h"

#include "features/familiars/Familiars.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
BlockType Familiars::ChangeFamiliar(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel) { NotBuilt("Familiars::ChangeFamiliar"); return {}; }
void Familiars::ChangeFamiliarName(Player& avatar, const std::string& name, bool isMaxLevel) { NotBuilt("Familiars::ChangeFamiliarName"); }
void Familiars::ChangeFamiliarNameColor(Player& avatar, bool isMaxLevel) { NotBuilt("Familiars::ChangeFamiliarNameColor"); }
void Familiars::ChangeFamiliarRemote(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel) { NotBuilt("Familiars::ChangeFamiliarRemote"); }
FamiliarAnimationNames Familiars::GetFamiliarCurrentAnimation(Player& avatar) { NotBuilt("Familiars::GetFamiliarCurrentAnimation"); return {}; }
void Familiars::HideFamiliar(Player& avatar) { NotBuilt("Familiars::HideFamiliar"); }
void Familiars::InstantiateFamiliar(Player& avatar) { NotBuilt("Familiars::InstantiateFamiliar"); }
void Familiars::PlayFamiliarAnimation(Player& avatar, FamiliarAnimationNames animation) { NotBuilt("Familiars::PlayFamiliarAnimation"); }
void Familiars::RemoveFamiliar(Player& avatar) { NotBuilt("Familiars::RemoveFamiliar"); }
void Familiars::ResetFamiliarPosition(Player& avatar) { NotBuilt("Familiars::ResetFamiliarPosition"); }
void Familiars::ShowFamiliar(Player& avatar) { NotBuilt("Familiars::ShowFamiliar"); }
