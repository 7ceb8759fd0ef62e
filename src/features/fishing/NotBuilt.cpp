#include "base/NotBuilt.h"

#include "features/fishing/Fishing.h"
#include "model/player/StaticPlayer.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
bool Fishing::SetBaitWithTool(BlockType lure, Vector2i mapPoint) { NotBuilt("Fishing::SetBaitWithTool"); return {}; }
void Fishing::SetFishTournamentTrophyText(const std::string& baby, const std::string& fisherman, const std::string& pro) { NotBuilt("Fishing::SetFishTournamentTrophyText"); }
void FishingLine::ActivateMoveAnimation() { NotBuilt("FishingLine::ActivateMoveAnimation"); }
void FishingLine::SetLineStartPoint(Vector2 point) { NotBuilt("FishingLine::SetLineStartPoint"); }
void FishingLine::SetSortingLayerName() { NotBuilt("FishingLine::SetSortingLayerName"); }
void FishingLine::SetSortingLayerOrder() { NotBuilt("FishingLine::SetSortingLayerOrder"); }
void FishingGaugeMinigameUI::LandButtonPressed() { NotBuilt("FishingGaugeMinigameUI::LandButtonPressed"); }
void Fishing::DeactivateFishingLine(Player& avatar) { NotBuilt("Fishing::DeactivateFishingLine"); }
bool Fishing::IsFishStrikeActive(Player& avatar) { NotBuilt("Fishing::IsFishStrikeActive"); return {}; }
bool Fishing::IsFishingLineActive(Player& avatar) { NotBuilt("Fishing::IsFishingLineActive"); return {}; }
void Fishing::PlayFishingHeadAnimation(Player& avatar, AnimationNames animation, float forceKeepOnTime) { NotBuilt("Fishing::PlayFishingHeadAnimation"); }
void Fishing::PlayFishingMainAnimation(Player& avatar, AnimationNames animation) { NotBuilt("Fishing::PlayFishingMainAnimation"); }
void Fishing::SetFishing(Player& avatar, FishingState state) { NotBuilt("Fishing::SetFishing"); }
void Fishing::ExitButtonClicked() { NotBuilt("Fishing::ExitButtonClicked"); }
void Fishing::FinishFishingAnimationBasedOnState() { NotBuilt("Fishing::FinishFishingAnimationBasedOnState"); }
bool Fishing::IsFishingActionButtonUsable() { NotBuilt("Fishing::IsFishingActionButtonUsable"); return {}; }
void Fishing::SetFishMapPointAndActivateFishingLine(Player& avatar, FishingState state, Vector2i mapPoint) { NotBuilt("Fishing::SetFishMapPointAndActivateFishingLine"); }
void StaticPlayer::OnTournamentTicketExpired() { NotBuilt("StaticPlayer::OnTournamentTicketExpired"); }
