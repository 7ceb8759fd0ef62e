// A small companion that floats next to an avatar: it follows with a little delay, faces its owner, blinks, and plays
// its animations. Used for players in the world, for their copies, and alone on a screen's stage.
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
    // Creates a node of its own under `parent`, or at the top. Without `followTo` it stays where it is.
    static FamiliarAnimator* Create(BlockType familiar, Node* followTo, Node* lookAt, Node* parent = nullptr);

    void SetFamiliar(BlockType familiar);  // can be changed later; the familiar is idle afterwards
    BlockType GetFamiliar() const { return blockType; }
    void SetFamiliarNameLabelInfo(const std::string& name, bool isMaxLevel);
    void SetFamiliarNameColor(bool isMaxLevel);

    void Play(FamiliarAnimationNames animation) { motion.Play(animation); }  // ignored if the familiar lacks it
    FamiliarAnimationNames GetCurrentAnimation() const { return motion.Current(); }
    void FreezeAtEndOf(FamiliarAnimationNames animation) { motion.FreezeAtEndOf(animation); }

    void SetFollowToPoint(Node* followTo, Node* lookAt);
    void ResetPosition();  // to the place that it follows, at once
    void Show();
    void Hide();  // it still follows
    void ShowName(bool isShown);
    void SetSortingLayerName(BlockSortingLayerType layer);
    void SetSortingLayerOrder(int level);  // the same as the avatar's

    // The body's size, rotation and opacity, for the way through a portal.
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
    Vector2 phase;  // of its hovering or circling
    bool looksLeft = false;

    Ref<TextLabel> nameLabel;
    int sortingLayer = int(BlockSortingLayerType::Player), sortingOrderLevel = 0;
};
