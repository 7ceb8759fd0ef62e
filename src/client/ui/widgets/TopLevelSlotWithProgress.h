// The slot at the top of a machine's screen: the item that was put in, and below it a bar for how well fed or how worn
// it is. In a layout: `use TopLevelSlotWithProgress`.
#pragma once
#include "client/ui/widgets/GenericUIItemSlot.h"

class TopLevelSlotWithProgress : public Component {
public:
    SlotScales CalculateScales(const Node* screen, float visibleScale, int size = GenericUIItemSlot::SlotSize()) const {
        return Slot().CalculateScales(screen, visibleScale, size);
    }
    void UpdateItem(const SlotScales& scales, InventoryKey key, bool showPlusIcon);
    InventoryKey GetItemType() const { return itemType; }

    // With `useColoring` the bar's picture is white, which leaves `color` unaltered.
    void SetProgress(float value, bool useColoring = false, Color color = Color::white);
    void HideProgress();

private:
    GenericUIItemSlot& Slot() const { return *BaseMenuUI::FindComponent<GenericUIItemSlot>(node, "Item"); }
    InventoryKey itemType;
};
