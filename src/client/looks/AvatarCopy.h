// An avatar outside the world: in a screen, on a stage. A component for any node, whose position is that of the feet;
// it breathes and blinks.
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

    // Puts on everything at once, and can be called again for other looks. The body is idle afterwards.
    void Wear(const PlayerFaceData& looks, BlockType familiar = BlockType::None);
    void PlayMainAnimation(AnimationNames animation);
    void SetFacialExpression(AnimationNames animation, float seconds);
    // Repeats the expression, with idle seconds in between; for previews and contests.
    void Repeat(AnimationNames expression, float idle, float firstIdle);
    void Freeze(AnimationNames body, int tick, AnimationNames face);

    // The length of an expression, in seconds. To keep several figures in step, add the difference to the longest one
    // to the idle time.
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

// The looks in a record: the default look, with the worn items that are still owned.
PlayerFaceData LooksOf(const PlayerData& record);
// The default look, with these clothes.
PlayerFaceData LooksOf(Gender gender, std::int32_t skinColorIndex, std::span<const BlockType> clothes);
// The first outfit, for players who have no avatar yet.
PlayerFaceData FirstOutfit(Gender gender);
