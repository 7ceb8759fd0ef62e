// An avatar that isn't a player's in the world: in a screen, on a stage. A component for any node, whose place is that
// of the feet; it breathes and blinks.
#pragma once
#include <memory>

#include "config/AvatarTypes.h"
#include "engine/scene/Component.h"
#include "player/record/PlayerFaceData.h"
#include "world/model/BlockType.h"

class AvatarCopy : public Component {
public:
    AvatarCopy();
    ~AvatarCopy() override;

    void Wear(const PlayerFaceData& looks, BlockType familiar = BlockType::None);
    void PlayMainAnimation(AnimationNames animation);
    void SetFacialExpression(AnimationNames animation, float seconds);
    // Again and again, with idle seconds between; for previews and contests.
    void Repeat(AnimationNames expression, float idle, float firstIdle);
    void Freeze(AnimationNames body, int tick, AnimationNames face);

private:
    struct Body;
    std::unique_ptr<Body> body;
};
