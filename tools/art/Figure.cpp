#include "Figure.h"

#include <map>

namespace {
// Draws an arm that is stretched out from its shoulder. Its lit side stays towards the light.
void BlitArm(Canvas& figure, const Canvas& arm, const OutfitSlot& slot, int way, int lower) {
    const int shoulderX = figureFeetX + slot.jointX, shoulderY = figureFeetY - slot.jointY + lower;
    for (int y = 0; y < arm.height; y++)
        for (int x = 0; x < arm.width; x++) {
            const Pixel pixel = arm.Get(x, y);
            const int across = x - slot.pivotX, down = y - slot.height + slot.pivotY;
            const int toX = way > 0 ? down : -1 - down;
            if (pixel.ramp) figure.Put(shoulderX + toX, shoulderY + across, {pixel.ramp, pixel.shade, pixel.alpha});
        }
}
}  // namespace

Canvas DrawFigure(const RecipeBook& book, const std::vector<std::string>& worn, int legPose, const Face& face,
                  int lower, Arms arms) {
    std::vector<std::string> names = {"BasicFace",      "BasicEyebrows",  "BasicEyeballs",   "BasicPupil",
                                      "BasicMouth",     "BasicEyelashes", "BasicLegs",       "BasicTorso",
                                      "BasicTopArm",    "BasicBottomArm", "HairCasualBrown", "ShirtJerseyGreen",
                                      "PantsJeansBlue", "ShoesBrown"};
    names.insert(names.end(), worn.begin(), worn.end());
    struct Worn {
        BlockName item;
        OutfitSlot slot;
    };
    std::map<std::string_view, Worn> dressed;
    for (const std::string& name : names) {
        // An item hides what is in the slots that it takes up, even if it has no picture there.
        for (const std::string_view taken : SlotsTakenBy(BlockName(name)))
            if (const auto found = dressed.find(taken);
                found != dressed.end() && !found->second.item.text.starts_with("Basic"))
                dressed.erase(found);
        for (const OutfitSlot& slot : SlotsOf(BlockName(name)))
            dressed.insert_or_assign(slot.name, Worn{BlockName(name), slot});
    }

    Canvas figure(figureWidth, figureHeight);
    for (const OutfitSlot& slot : OutfitSlots()) {
        const auto item = dressed.find(slot.name);
        if (item == dressed.end()) continue;
        const auto part = face.find(slot.name);
        const bool isLeg = slot.poses == legPoses && slot.width == 16;
        const int pose = part != face.end() ? part->second : isLeg ? legPose : 0;
        if (pose < 0) continue;
        const Canvas drawn = book.DrawSlot(item->second.item, item->second.slot, pose, Wearer::Man);
        const bool isArm = slot.width == 8;
        if (const int way = slot.isFar ? arms.far : arms.near; isArm && way != 0)
            BlitArm(figure, drawn, slot, way, lower);
        else
            figure.Blit(drawn, figureFeetX + slot.jointX - slot.pivotX,
                        figureFeetY - slot.jointY + slot.pivotY - slot.height + (isLeg ? 0 : lower));
    }
    return figure;
}
