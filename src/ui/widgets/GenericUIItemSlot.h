// One item, or a reward that is none, in a slot inside a screen. Whatever the scales of the screen and of all between,
// each pixel of the item covers a whole number of the screen's. In a layout: `use GenericUIItemSlot`.
//     slot->Show(key, 3);
//     slot->tapped.Add(this, [this] { Take(); });
#pragma once
#include "engine/ui/Image.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/BaseMenuUI.h"

enum class RewardType : std::int32_t { Unknown, None, Gem, RediDore, Item, XP, VIP };

// Found once, they serve all slots that stand side by side.
struct SlotScales {
    int size = 0;  // one of the slot sizes, in pixels
    Vector2 slotScale, itemScale;
};

class GenericUIItemSlot : public Component {
public:
    Signal<> tapped;

    void Show(InventoryKey key, int amount = 1);  // an amount of 1 or less isn't written
    void Show(RewardType reward, int amount);
    void ShowEmpty();

    static constexpr float nonItemSize = 192, nonItemScale = 0.75f;

    // The player's own slot size; `useDefaultSlotSize` takes the screen's usual one, `useDefaultIfSmaller` the smaller
    // of both. `maxSize` counts when it is a size that the screen allows.
    static int SlotSize(bool useDefaultSlotSize = false, bool useDefaultIfSmaller = false, int maxSize = 0);
    // A popup is small while it opens: `visibleScale` is the one that it grows to.
    SlotScales CalculateScales(const Node* screen, float visibleScale, int size = SlotSize()) const;

    void UpdateItem(const SlotScales& scales, InventoryKey key, int amount);  // an amount below 1 isn't shown
    void UpdateNonItem(const SlotScales& scales, RewardType reward, int amount);
    void SetTextAlignment(TextAlign align);

private:
    Image* Part(std::string_view path) const { return BaseMenuUI::FindComponent<Image>(node, path); }
    void Fill(const SlotScales& scales, InventoryKey key, const Sprite* background, const std::string& amount);
    void PlacePicture(Vector2 size, Vector2 scale);
};
