#pragma once
#include <string>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class Player;

// The line from the tip of a rod to its float.
class FishingLine : public Component {
public:
    void SetLineStartPoint(Vector2 point);
    void ActivateMoveAnimation();  // the float bobs
    // It follows the arm that holds the rod.
    void SetSortingLayerName();
    void SetSortingLayerOrder();
};

// The fight with a fish on the hook.
namespace FishingGaugeMinigameUI {
void LandButtonPressed();  // nothing while the screen isn't there
}

namespace Fishing {
bool SetBaitWithTool(BlockType lure, Vector2i mapPoint);
void SetFishTournamentTrophyText(const std::string& baby, const std::string& fisherman, const std::string& pro);
void DeactivateFishingLine(Player& avatar);
bool IsFishStrikeActive(Player& avatar);
bool IsFishingLineActive(Player& avatar);
void PlayFishingHeadAnimation(Player& avatar, AnimationNames animation, float forceKeepOnTime);
void PlayFishingMainAnimation(Player& avatar, AnimationNames animation);
void SetFishing(Player& avatar, FishingState state);
void SetFishMapPointAndActivateFishingLine(Player& avatar, FishingState state, Vector2i mapPoint);  // another player's

// --- The display's controls while the line is out
void ExitButtonClicked();
void FinishFishingAnimationBasedOnState();
bool IsFishingActionButtonUsable();
}  // namespace Fishing
