// One item, or a reward that isn't an item: in the inventory, in containers, in a screen's rows. It fits any box that
// its layout gives it; the item's picture is aligned with pixels. In a layout: `use GenericUIItemSlot | box 0 0 120
// 120`.
//     slot->Show(key, 3);
//     slot->tapped.Add(this, [this] { Take(); });
// Without a listener, a tap shows the item's name on screens that cover the world, unless one of its parents listens
// for taps. Otherwise it goes to whatever is behind the slot.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "model/data/RewardType.h"
#include "model/player/InventoryKey.h"

// Calculated once for all slots that are side by side.
struct SlotScales {
    int size = 0;    // one of the slot sizes, in pixels
    float side = 0;  // of the frame, in the units of its parent
};

class GenericUIItemSlot : public Layout {
public:
    Signal<> tapped;
    bool takesTaps = true;

    void Show(InventoryKey key, int amount = 1);  // an amount of 1 or less isn't shown
    void Show(RewardType reward, int amount);
    void ShowEmpty();
    void ShowPicture(InventoryKey key);      // only the picture, with its shadow
    void ShowAmount(int amount, int least);  // hidden if it is less than `least`

    // The slot size that the player has chosen; with `useDefaultSlotSize` the screen's default, with
    // `useDefaultIfSmaller` the smaller of the two. `maxSize` counts only if the screen allows that size.
    static int SlotSize(bool useDefaultSlotSize = false, bool useDefaultIfSmaller = false, int maxSize = 0);
    // For slots of the size that the player has chosen, whatever the scales of the screen and the nodes in between. A
    // popup is small while it opens: `visibleScale` is the scale to which it grows.
    SlotScales CalculateScales(const Node* screen, float visibleScale, int size = SlotSize()) const;
    void UpdateItem(const SlotScales& scales, InventoryKey key, int amount);  // an amount below 1 isn't shown

    void Start() override;
    Vector2 PreferredSize(float width) const override;
    void Place() override;  // its parts follow its size

private:
    template <class T>
    T* Part(std::string_view name) const {
        return BaseMenuUI::FindComponent<T>(node, name);
    }
    void SetFrame(const Sprite* frame);
    bool IsNamed() const;
    InventoryKey pictured;
    float placedFor = 64;
};
