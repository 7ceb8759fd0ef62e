// One item, or a reward that is none, in a slot inside a screen. Whatever the scales of the screen and of all between,
// the slot covers its size in screen pixels. In a layout: `itemslot`.
#pragma once
#include "player/record/InventoryKey.h"
#include "ui/framework/BaseMenuUI.h"

enum class RewardType : std::int32_t { Unknown, None, Gem, RediDore, Item, XP, VIP };

class GenericUIItemSlot : public Component {
public:
    // The player's own slot size; `useDefaultSlotSize` takes the screen's usual one, `useDefaultIfSmaller` the smaller
    // of both. `maxSize` counts when it is a size that the screen allows.
    static int SlotSize(bool useDefaultSlotSize = false, bool useDefaultIfSmaller = false, int maxSize = 0);

    void UpdateItem(InventoryKey key, int amount, int slotSizeInPixels = SlotSize());
    void UpdateNonItem(RewardType reward, int amount, int slotSizeInPixels = SlotSize());
    void ShowPlusIcon(bool show);  // where something may be put in
    InventoryKey GetItemType() const { return itemType; }

private:
    void MakeSlot(int slotSizeInPixels);
    Ref<Node> slot, plusIcon;
    int madeFor = 0;
    InventoryKey itemType;
};
