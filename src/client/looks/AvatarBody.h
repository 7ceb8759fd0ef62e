// A whole avatar: six parts with what it wears, in its colours. Used for the avatars in a world, and for every copy
// elsewhere: in menus, on cards, on a mannequin.
//
//     AvatarBody body = AvatarBody::Make(node);
//     body.Wear(record);
//     body.torso->Play(AnimationNames::Wave);
#pragma once
#include <array>

#include "client/looks/AnimatorBrindle.h"
#include "model/config/Tint.h"
#include "model/player/HotSpots.h"

// The tints of the four groups of an avatar's pictures.
struct AvatarColors {
    HueSaturationBrightnessTint skin, eyebrows, eyeballs, other;
    static AvatarColors Normal(int skinColorIndex);  // the default skin if the index is out of range
    bool operator==(const AvatarColors&) const = default;
};

struct AvatarBody {
    AnimatorBrindle *legs = nullptr, *torso = nullptr, *head = nullptr, *topArm = nullptr, *bottomArm = nullptr,
                    *back = nullptr;
    Node* rotatingTopArm = nullptr;  // aims: the arm hangs from it
    Node* wrapper = nullptr;         // of all parts: some shoes lift it, some animations make it bob

    // Creates the parts as nodes under `parent`, whose position is that of the feet. With an owner, `parent` itself is
    // the wrapper.
    static AvatarBody Make(Node* parent, Player* owner = nullptr);
    std::array<AnimatorBrindle*, 6> All() const { return {head, torso, topArm, bottomArm, legs, back}; }

    void Wear(PlayerData& record) const;  // all at once, with its skin; for copies, which read the record from then on
    void Show(AnimationHotSpots slot, BlockType blockType, bool playAnimation) const;
    void ShowEyeLids(const HotSpots& worn, Gender gender) const;
    void Paint(const HotSpots& worn, const AvatarColors& colors) const;

    static float LiftOf(BlockType shoes);  // of the wrapper
    static float BobOf(int tick);          // added to that, with some shoes
    // How the arm holds a weapon in a pose of the body; None if it just follows the body.
    static AnimationNames HoldingPose(BlockType weapon, AnimationNames pose);
};

// A record may still list worn items that the player no longer has. They aren't shown.
bool IsStillOwned(const PlayerData& record, AnimationHotSpots slot);
