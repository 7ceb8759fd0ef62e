// One item, or a reward that is none: in the inventory, in containers, in a screen's rows. It fits into whatever box
// its layout gives it; the item's picture covers whole pixels there. In a layout: `use GenericUIItemSlot | box 0 0 120
// 120`.
//     slot->Show(key, 3);
//     slot->tapped.Add(this, [this] { Take(); });
// Without a listener a tap names the item on screens that cover the world, unless what it stands in listens; else it
// goes to what stands behind it.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "model/data/RewardType.h"
#include "model/player/InventoryKey.h"

// Found once, they serve all slots that stand side by side.
struct SlotScales {
    int size = 0;    // one of the slot sizes, in pixels
    float side = 0;  // of the frame, in the measure of what it stands in
};

class GenericUIItemSlot : public Layout {
public:
    Signal<> tapped;
    bool takesTaps = true;

    void Show(InventoryKey key, int amount = 1);  // an amount of 1 or less isn't written
    void Show(RewardType reward, int amount);
    void ShowEmpty();
    void ShowPicture(InventoryKey key);      // alone, with its shadow
    void ShowAmount(int amount, int least);  // what is less isn't written

    // The player's own slot size; `useDefaultSlotSize` takes the screen's usual one, `useDefaultIfSmaller` the smaller
    // of both. `maxSize` counts when it is a size that the screen allows.
    static int SlotSize(bool useDefaultSlotSize = false, bool useDefaultIfSmaller = false, int maxSize = 0);
    // For slots that are as large as the player likes them, whatever the scales of the screen and of all between. A
    // popup is small while it opens: `visibleScale` is the one that it grows to.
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
