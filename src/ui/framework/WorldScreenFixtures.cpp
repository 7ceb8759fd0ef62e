// The parts of a world's interface that are no screens: bubbles and texts below the display, the holding finger's ring,
// the borders beside a notch; and the slots that every screen copies.
#include <algorithm>

#include "config/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "ui/framework/RootUI.h"
#include "ui/widgets/TapAndHoldGesture.h"

void RootUI::MakeTapAndHold() {
    Node* ring = Layouts::Load("TapAndHold", parentForMenus);
    if (!ring) ring = CreatePiece("TapAndHold", parentForMenus);
    tapAndHoldGesture = ring->AddComponent<TapAndHoldGesture>();
    tapAndHoldGesture->Init();
}

// --- Slots. Their layouts are drawn for 64 pixels and stretch.

namespace {
Node* MakeOfSize(const char* layout, int slotSizeInPixels, Node* parent) {
    Node* made = Layouts::Load(layout, parent);
    if (!made) made = CreatePiece(layout, parent);
    made->rectangle->SetSize({float(slotSizeInPixels), float(slotSizeInPixels)});
    for (Label* label : made->GetComponentsInChildren<Label>(true))
        label->SetFontSize(std::max(16.0f, float(slotSizeInPixels) / 4));
    return made;
}
}  // namespace
Node* RootUI::MakeBelt(int slotSizeInPixels, Node* parent) {
    return MakeOfSize("InventoryBelt", slotSizeInPixels, parent);
}
Node* RootUI::MakeMainSlot(int slotSizeInPixels, Node* parent) {
    return MakeOfSize("MainSlot", slotSizeInPixels, parent);
}
Node* RootUI::MakeItemSlot(int slotSizeInPixels, Node* parent) {
    return MakeOfSize("ItemSlot", slotSizeInPixels, parent);
}

void RootUI::ModifyItemSlot(Node* slot, SlotType wantedType) {
    static const std::vector<std::string_view> kept[] = {
        {"Button", "Selected", "SpriteShadow", "Sprite", "UsageSymbol", "AmountText", "NewItem", "Rarity"},
        {"Button", "SpriteShadow", "Sprite", "UsageSymbol", "AmountText", "TapToAddText", "Rarity"},
        {"Button", "SpriteShadow", "Sprite", "AmountText", "TapToAddText", "Rarity"},
    };
    const auto& names = kept[std::size_t(wantedType)];
    for (const auto& child : slot->Children())
        if (std::find(names.begin(), names.end(), child->name) == names.end()) Destroy(child.get());
}
