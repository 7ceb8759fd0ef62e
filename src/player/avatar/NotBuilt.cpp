// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "player/avatar/Player.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/avatar/remote/SimpleRemoteInterpolation.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
bool NetworkPlayers::HitSpirit(Vector2, Vector2i, BlockType, WorldRandomEventType) { NotBuilt("NetworkPlayers::HitSpirit"); return {}; }
bool NetworkPlayers::HitSpiritByButton(PlayerDirection, Vector2, Vector2i, Vector2i, BlockType, WorldRandomEventType) { NotBuilt("NetworkPlayers::HitSpiritByButton"); return {}; }
BlockType Player::ChangeFamiliar(BlockType blockType, const std::string& name, bool isMaxLevel) { NotBuilt("Player::ChangeFamiliar"); return {}; }
void Player::ChangeFamiliarName(const std::string& name, bool isMaxLevel) { NotBuilt("Player::ChangeFamiliarName"); }
void Player::ChangeFamiliarNameColor(bool isMaxLevel) { NotBuilt("Player::ChangeFamiliarNameColor"); }
void Player::ChangeFamiliarRemote(BlockType blockType, const std::string& name, bool isMaxLevel) { NotBuilt("Player::ChangeFamiliarRemote"); }
void Player::DeactivateFishingLine() { NotBuilt("Player::DeactivateFishingLine"); }
void Player::DrawWiringWire() { NotBuilt("Player::DrawWiringWire"); }
FamiliarAnimationNames Player::GetFamiliarCurrentAnimation() const { NotBuilt("Player::GetFamiliarCurrentAnimation"); return {}; }
void Player::HideFamiliar() { NotBuilt("Player::HideFamiliar"); }
void Player::HideWrench() { NotBuilt("Player::HideWrench"); }
void Player::InstantiateFamiliar() { NotBuilt("Player::InstantiateFamiliar"); }
bool Player::IsFishStrikeActive() const { NotBuilt("Player::IsFishStrikeActive"); return {}; }
bool Player::IsFishingLineActive() const { NotBuilt("Player::IsFishingLineActive"); return {}; }
void Player::PlayFamiliarAnimation(FamiliarAnimationNames animation) { NotBuilt("Player::PlayFamiliarAnimation"); }
void Player::PlayFishingHeadAnimation(AnimationNames animation, float forceKeepOnTime) { NotBuilt("Player::PlayFishingHeadAnimation"); }
void Player::PlayFishingMainAnimation(AnimationNames animation) { NotBuilt("Player::PlayFishingMainAnimation"); }
void Player::RemoveFamiliar() { NotBuilt("Player::RemoveFamiliar"); }
void Player::ResetFamiliarPosition() { NotBuilt("Player::ResetFamiliarPosition"); }
void Player::ResetWiring() { NotBuilt("Player::ResetWiring"); }
void Player::SetBackAudioVolume(float distance) { NotBuilt("Player::SetBackAudioVolume"); }
void Player::SetFishing(FishingState state) { NotBuilt("Player::SetFishing"); }
void Player::ShowFamiliar() { NotBuilt("Player::ShowFamiliar"); }
void Player::ShowWrench() { NotBuilt("Player::ShowWrench"); }
void Player::ToolWiringAction(Vector2i mapPoint) { NotBuilt("Player::ToolWiringAction"); }
void Player::ToolWrenchAction(Vector2 point, Vector2i mapPoint) { NotBuilt("Player::ToolWrenchAction"); }
void Player::UpdateWiringWireState() { NotBuilt("Player::UpdateWiringWireState"); }
void SimpleRemoteInterpolation::DeactivateFishingLine() { NotBuilt("SimpleRemoteInterpolation::DeactivateFishingLine"); }
void SimpleRemoteInterpolation::FishHook(bool success) { NotBuilt("SimpleRemoteInterpolation::FishHook"); }
void SimpleRemoteInterpolation::FishLost() { NotBuilt("SimpleRemoteInterpolation::FishLost"); }
void SimpleRemoteInterpolation::FishMissed() { NotBuilt("SimpleRemoteInterpolation::FishMissed"); }
void SimpleRemoteInterpolation::FishOffArea(float distance) { NotBuilt("SimpleRemoteInterpolation::FishOffArea"); }
void SimpleRemoteInterpolation::FishOnArea() { NotBuilt("SimpleRemoteInterpolation::FishOnArea"); }
void SimpleRemoteInterpolation::FishRun() { NotBuilt("SimpleRemoteInterpolation::FishRun"); }
void SimpleRemoteInterpolation::FishStrike() { NotBuilt("SimpleRemoteInterpolation::FishStrike"); }
void SimpleRemoteInterpolation::FishingCaught(BlockType fish, float weight, int record) { NotBuilt("SimpleRemoteInterpolation::FishingCaught"); }
void SimpleRemoteInterpolation::FishingStart(Vector2i mapPoint) { NotBuilt("SimpleRemoteInterpolation::FishingStart"); }
void SimpleRemoteInterpolation::FishingCancel() { NotBuilt("SimpleRemoteInterpolation::FishingCancel"); }
void SimpleRemoteInterpolation::SetFishMapPointAndActivateFishingLine(FishingState state, Vector2i mapPoint) { NotBuilt("SimpleRemoteInterpolation::SetFishMapPointAndActivateFishingLine"); }
