// Fishing: a cast, a bite, a fight and what it brings; the weekly cups; and how others see it. Rods and the fishmonger
// are machines.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class LineRenderer;
class LoopingSound;
class Player;
class SpriteRenderer;

// The line from the tip of an avatar's rod to its float, and what its reel sounds like. It knows where it was cast to,
// and from where: whoever leaves that tile, or dies, fishes no longer.
class FishingLine : public Component {
public:
    void Cast(Vector2i water);  // from where the avatar stands now
    void TakeIn();
    bool IsOut() const { return isOut; }
    Vector2i Water() const { return water; }

    void Bob(bool bobs);                       // while a fish pulls at it
    void Reel(bool isHeard);                   // while one is on
    void Drag(std::optional<float> distance);  // how far the fish is from where it should be; nothing: it is there
    void PauseDrag(float seconds);

    // --- For the arm that holds the rod
    void SetLineStartPoint(Vector2 point);

    void Awake() override;
    void LateUpdate() override;

private:
    void MoveFloat();
    Ref<Player> avatar;
    Ref<LineRenderer> line;
    Ref<SpriteRenderer> floater;
    Ref<LoopingSound> reel, drag;
    Vector2i water, stand;
    Vector2 rest;                       // of the float
    float swingFrom = 0, swingTo = 0;   // of the cast
    float from = 0, to = 0, phase = 0;  // of this swing
    int dragBand = -1;
    float dragPause = 0;
    bool isOut = false, isStanding = false, bobs = false;
};

namespace Fishing {
bool HasRod();  // in the bag, or in the hand
// With the lure in the hand. Nothing happens, or a note says why not, when one can't fish there.
bool SetBaitWithTool(BlockType lure, Vector2i water);
void ActionButtonPressed();  // strikes, lands
void ExitButtonClicked();    // asks first
void FinishFishingAnimationBasedOnState();

// --- On avatars
bool IsFishStrikeActive(const Player& avatar);
bool IsFishingLineActive(const Player& avatar);
void DeactivateFishingLine(Player& avatar);
void PlayFishingHeadAnimation(Player& avatar, AnimationNames animation, float forceKeepOnTime);
void SetFishMapPointAndActivateFishingLine(Player& avatar, FishingState state, Vector2i water);  // another player's

// --- Cups
void SetFishTournamentTrophyText(const std::string& baby, const std::string& fisherman, const std::string& pro);
}  // namespace Fishing
