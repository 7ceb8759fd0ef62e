// A small companion that floats beside an avatar: it follows with a little delay, turns to whom it belongs to, blinks,
// and plays its animations. Beside players in the world, beside their copies, and alone on a screen's stage.
//
//     FamiliarAnimator* familiar = FamiliarAnimator::Create(BlockType::FamiliarBee1A, place, avatar, parent);
//     familiar->Play(FamiliarAnimationNames::Expression);
#pragma once
#include "client/view/CreatureMotion.h"
#include "engine/draw/Drawable.h"
#include "model/config/AvatarTypes.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"

class TextLabel;

enum class FamiliarMovementType : std::int32_t { None, RandomXY, Circle };

class FamiliarAnimator : public Drawable {
public:
    // On a node of its own under `parent`, or at the top. Without a place to follow it stays where it is.
    static FamiliarAnimator* Create(BlockType familiar, Node* followTo, Node* lookAt, Node* parent = nullptr);

    void SetFamiliar(BlockType familiar);  // also another one; it stands idly then
    BlockType GetFamiliar() const { return blockType; }
    void SetFamiliarNameLabelInfo(const std::string& name, bool isMaxLevel);
    void SetFamiliarNameColor(bool isMaxLevel);

    void Play(FamiliarAnimationNames animation) { motion.Play(animation); }  // one that it lacks changes nothing
    FamiliarAnimationNames GetCurrentAnimation() const { return motion.Current(); }
    void FreezeAtEndOf(FamiliarAnimationNames animation) { motion.FreezeAtEndOf(animation); }

    void SetFollowToPoint(Node* followTo, Node* lookAt);
    void ResetPosition();  // to the place that it follows, at once
    void Show();
    void Hide();  // it goes on following
    void ShowName(bool isShown);
    void SetSortingLayerName(BlockSortingLayerType layer);
    void SetSortingLayerOrder(int level);  // of the avatar

    // The body's size, turn and transparency, when something swallows it: a portal.
    Vector2 scale{1, 1};
    float degrees = 0, alpha = 1;

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    void Follow();
    Vector2 WantedOffset() const;
    void PlaceLabel();

    BlockType blockType = BlockType::None;
    CreatureMotion<FamiliarType, FamiliarAnimationNames> motion;
    FamiliarMovementType movement = FamiliarMovementType::RandomXY;

    Ref<Node> followToPoint, lookAtPoint;
    Vector2 myOldPosition, targetOldPosition;
    Vector2 phase;  // of its hovering, or of its way around
    bool looksLeft = false;

    Ref<TextLabel> nameLabel;
    int sortingLayer = int(BlockSortingLayerType::Player), sortingOrderLevel = 0;
};
