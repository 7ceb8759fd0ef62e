// The slot at the top of a machine's screen: what is put in, and under it a bar of how fed or how worn that is. In a
// layout: `use TopLevelSlotWithProgress`.
#pragma once
#include "client/ui/widgets/GenericUIItemSlot.h"

class TopLevelSlotWithProgress : public Component {
public:
    SlotScales CalculateScales(const Node* screen, float visibleScale, int size = GenericUIItemSlot::SlotSize()) const {
        return Slot().CalculateScales(screen, visibleScale, size);
    }
    void UpdateItem(const SlotScales& scales, InventoryKey key, bool showPlusIcon);
    InventoryKey GetItemType() const { return itemType; }

    // With `useColoring` the bar is white, so that it shows the colour purely.
    void SetProgress(float value, bool useColoring = false, Color color = Color::white);
    void HideProgress();

private:
    GenericUIItemSlot& Slot() const { return *BaseMenuUI::FindComponent<GenericUIItemSlot>(node, "Item"); }
    InventoryKey itemType;
};
