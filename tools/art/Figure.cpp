#include "Figure.h"

#include <map>

Canvas DrawFigure(const RecipeBook& book, const std::vector<std::string>& worn, int legPose) {
    std::vector<std::string> names = {"BasicFace",      "BasicEyebrows",  "BasicEyeballs",   "BasicPupil",
                                      "BasicMouth",     "BasicEyelashes", "BasicLegs",       "BasicTorso",
                                      "BasicTopArm",    "BasicBottomArm", "HairCasualBrown", "ShirtJerseyGreen",
                                      "PantsJeansBlue", "ShoesBrown"};
    names.insert(names.end(), worn.begin(), worn.end());
    std::map<std::string_view, BlockName> dressed;
    for (const std::string& name : names)
        for (const OutfitSlot* slot : SlotsOf(BlockName(name))) dressed.insert_or_assign(slot->name, BlockName(name));

    Canvas figure(figureWidth, figureHeight);
    for (const OutfitSlot& slot : OutfitSlots()) {
        const auto item = dressed.find(slot.name);
        if (item == dressed.end()) continue;
        const int pose = slot.poses == legPoses && slot.width == 16 ? legPose : 0;
        figure.Blit(book.DrawSlot(item->second, slot, pose), figureFeetX + slot.jointX - slot.pivotX,
                    figureFeetY - slot.jointY + slot.pivotY - slot.height);
    }
    return figure;
}
