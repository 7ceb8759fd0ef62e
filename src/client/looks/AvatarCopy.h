// An avatar that isn't a player's in the world: in a screen, on a stage. A component for any node, whose place is that
// of the feet; it breathes and blinks.
#pragma once
#include <memory>

#include "engine/scene/Component.h"
#include "model/config/AvatarTypes.h"
#include "model/player/PlayerFaceData.h"
#include "model/world/BlockType.h"

class FamiliarAnimator;
class PlayerData;
struct AvatarBody;

class AvatarCopy : public Component {
public:
    AvatarCopy();
    ~AvatarCopy() override;

    // All at once; also again, for other looks. The body begins anew to stand idly.
    void Wear(const PlayerFaceData& looks, BlockType familiar = BlockType::None);
    void PlayMainAnimation(AnimationNames animation);
    void SetFacialExpression(AnimationNames animation, float seconds);
    // Again and again, with idle seconds between; for previews and contests.
    void Repeat(AnimationNames expression, float idle, float firstIdle);
    void Freeze(AnimationNames body, int tick, AnimationNames face);

    // Of one expression, in seconds; figures that are to stay in step add the difference to the longest to their idle
    // time.
    float PlayTimeOf(AnimationNames expression) const;
    float LongestPlayTime() const;

    const AvatarBody& Body() const;
    bool HoldsSomething() const;
    FamiliarAnimator* Familiar() const;  // null without one

    void Awake() override;
    void Update() override;

private:
    struct Parts;
    void ShowFace(AnimationNames pose, bool hasPoseChanged);
    void StandIdly();
    void ShowFamiliar(BlockType familiar);
    std::unique_ptr<Parts> parts;
};

// What a record shows: the usual look, and what of the worn items is still owned.
PlayerFaceData LooksOf(const PlayerData& record);
// Somebody in these clothes, and otherwise as usual.
PlayerFaceData LooksOf(Gender gender, std::int32_t skinColorIndex, std::span<const BlockType> clothes);
// The first outfit of a gender, for who has no avatar yet.
PlayerFaceData FirstOutfit(Gender gender);
