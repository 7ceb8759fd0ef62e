// What an avatar is drawn from: its slots with their canvases, joints and poses. All pictures of one group of slots
// share canvas and pivot, so that whatever is worn fits by itself.
#pragma once
#include <span>
#include <string_view>

#include "BlockName.h"
#include "Canvas.h"

struct OutfitSlot {
    std::string_view name;    // "TopArmSleeve"
    std::string_view recipe;  // whose headings "@Sleeve ..." draw it
    int width, height;        // of its canvas
    int pivotX, pivotY;       // its joint, from the lower left corner
    int jointX, jointY;       // where that joint is, from the avatar's feet
    int poses = 1;
    bool isFar = false;  // on the side away from the viewer: a shade darker
};

std::span<const OutfitSlot> OutfitSlots();  // in the order in which they are drawn, from the back
// The slots that a wearable fills, by the first word of its name; none for what can't be worn.
std::vector<const OutfitSlot*> SlotsOf(const BlockName& name);

// Stand, four steps of running, jump, fall.
inline constexpr int legPoses = 7;
struct Leg {
    float hipX, hipY, kneeX, kneeY, footX, footY;
};
struct LegPose {
    Leg far, near;
};
const LegPose& PoseOfLegs(int pose);
