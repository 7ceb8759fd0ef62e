// The parts from which an avatar is drawn: its slots with their canvases, joints and poses. All pictures of one group
// of slots share canvas and pivot, so that everything worn fits without further adjustment.
#pragma once
#include <span>
#include <string_view>
#include <vector>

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
// The slots in which an item is drawn, beginning with the one that it is named after; none if it can't be worn. An item
// that covers the whole head has one picture there.
std::vector<OutfitSlot> SlotsOf(const BlockName& name);
std::vector<std::string_view> SlotsTakenBy(const BlockName& name);  // by the game's own table

enum class Wearer { Nobody, Man, Woman };  // nobody: an icon for the inventory

// Makes shoulders and waist narrower in a picture on the torso's canvas.
void FitToWoman(Canvas& torso);

// Stand, four steps of running, jump, fall, sit, squat, legs apart, one leg up, and the steps between those four.
inline constexpr int legPoses = 15;
struct Leg {
    float hipX, hipY, kneeX, kneeY, footX, footY;
};
struct LegPose {
    Leg far, near;
};
const LegPose& PoseOfLegs(int pose);
