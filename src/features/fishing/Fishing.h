// Fishing: a cast, a bite, a fight and the catch; the weekly cups; and other players who fish. Rods and the fishmonger
// belong to the machines.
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

// The line from the tip of an avatar's rod to its float, and the sounds of its reel. It remembers where it was cast to,
// and from where: an avatar that leaves that tile, or dies, stops fishing.
class FishingLine : public Component {
public:
    void Cast(Vector2i water);  // from where the avatar stands now
    void TakeIn();
    bool IsOut() const { return isOut; }
    Vector2i Water() const { return water; }

    void Bob(bool bobs);                       // while a fish pulls at it
    void Reel(bool isHeard);                   // while a fish is hooked
    void Drag(std::optional<float> distance);  // of the fish from the player's area; nothing if it is covered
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
bool HasRod();  // in the inventory, or in the hand
// Casts the lure in the player's hand. If that isn't possible there, nothing happens, or a notice says why.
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
