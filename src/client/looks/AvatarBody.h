// A whole avatar: six parts with what it wears, in its colours. The avatars of a world consist of one, and so does
// every copy elsewhere: in menus, on cards, on a mannequin.
//
//     AvatarBody body = AvatarBody::Make(node);
//     body.Wear(record);
//     body.torso->Play(AnimationNames::Wave);
#pragma once
#include <array>

#include "client/looks/AnimatorBrindle.h"
#include "model/config/Tint.h"
#include "model/player/HotSpots.h"

// Of the four groups of an avatar's pictures.
struct AvatarColors {
    HueSaturationBrightnessTint skin, eyebrows, eyeballs, other;
    static AvatarColors Normal(int skinColorIndex);  // the default skin for an index outside
    bool operator==(const AvatarColors&) const = default;
};

struct AvatarBody {
    AnimatorBrindle *legs = nullptr, *torso = nullptr, *head = nullptr, *topArm = nullptr, *bottomArm = nullptr,
                    *back = nullptr;
    Node* rotatingTopArm = nullptr;  // aims: the arm hangs from it
    Node* wrapper = nullptr;         // of all parts: some shoes lift it, some animations let it bob

    // Its parts stand as nodes under `parent`, whose place is that of the feet; an owner brings its own wrapper there.
    static AvatarBody Make(Node* parent, Player* owner = nullptr);
    std::array<AnimatorBrindle*, 6> All() const { return {head, torso, topArm, bottomArm, legs, back}; }

    void Wear(PlayerData& record) const;  // all at once, with its skin; for copies, which follow the record from now on
    void Show(AnimationHotSpots slot, BlockType blockType, bool playAnimation) const;
    void ShowEyeLids(const HotSpots& worn, Gender gender) const;
    void Paint(const HotSpots& worn, const AvatarColors& colors) const;

    static float LiftOf(BlockType shoes);  // of the wrapper
    static float BobOf(int tick);          // on top of it, with some shoes
    // How the arm holds a weapon while the body does this; None when it does as the body.
    static AnimationNames HoldingPose(BlockType weapon, AnimationNames pose);
};

// A record also lists what the player no longer has: that isn't shown.
bool IsStillOwned(const PlayerData& record, AnimationHotSpots slot);
