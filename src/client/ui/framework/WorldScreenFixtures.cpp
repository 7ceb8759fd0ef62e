// The parts of a world's interface that aren't screens: bubbles and texts below the display, the ring around a holding
// finger, the borders beside a notch. Also the slots that every screen copies.
#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/BotPopupUI.h"
#include "client/ui/widgets/TapAndHoldGesture.h"
#include "client/ui/widgets/TapAndHoldGestureTutorial.h"
#include "client/view/BrindleCamera.h"
#include "client/view/NotchBlackBorders.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Layouts.h"
#include "model/config/Device.h"
#include "model/config/Process.h"

void RootUI::MakeTapAndHold() {
    Node* ring = Layouts::Load("TapAndHold", parentForMenus);
    if (!ring) ring = CreatePiece("TapAndHold", parentForMenus);
    tapAndHoldGesture = ring->AddComponent<TapAndHoldGesture>();
    tapAndHoldGesture->Init();
}

void RootUI::MakeFixtures() {
    Screens::Create(Screen::AccountInfoLabel, node, 0, 0);
    InitNotchBlackBorders();
}

TapAndHoldGestureTutorial* RootUI::GetTapAndHoldObjectTutorial() {
    Node* ring = Layouts::Load("TapAndHold", parentForMenus);
    if (!ring) return nullptr;
    auto* made = ring->AddComponent<TapAndHoldGestureTutorial>();
    made->Init();
    return made;
}

void RootUI::ShowBotPopup(Vector2 localScale, Vector2 localPos, const std::string& textToShow) {
    if (!ourBotPopup) {
        Node* made = Layouts::Load("BotPopupUI", parentForMenus);
        ourBotPopup = (made ? made : CreatePiece("BotPopupUI", parentForMenus))->AddComponent<BotPopupUI>();
    }
    ourBotPopup->Show(localScale, localPos, textToShow);
    ourBotPopup->node->SetSiblingIndex(parentForMenus->ChildCount() - 1);
}
void RootUI::HideBotPopup() {
    if (ourBotPopup) ourBotPopup->Hide();
}

// --- Beside a notch

void RootUI::InitNotchBlackBorders() {
    if (notchBlackBorders || !ConfigData::useNotchBlackBorders || !ConfigData::useGameplayUIOffset) return;
    notchBlackBorders = NotchBlackBorders::Create();
    notchBlackBorders->Init();
    if (BrindleCamera* camera = ControllerHelper::brindleCamera) camera->SetCameraBlackBordersOffset();
}
void RootUI::DestroyNotchBlackBorders() {
    if (notchBlackBorders) notchBlackBorders->MyDestroy();
    notchBlackBorders = nullptr;
}

// --- Slots

namespace {
int Allowed(int slotSizeInPixels) {
    return std::clamp(slotSizeInPixels / 32 * 32, ScreenScale::slotSizes.front(), ScreenScale::slotSizes.back());
}
Node* MakeOfSize(const char* layout, int slotSizeInPixels, Node* parent) {
    Node* made = Layouts::Load(layout, parent);
    if (!made) made = CreatePiece(layout, parent);
    const auto size = float(Allowed(slotSizeInPixels));
    made->rectangle->SetSize({size, size});
    ForceLayout(made->rectangle);
    return made;
}
}  // namespace
Node* RootUI::MakeBelt(int slotSizeInPixels, Node* parent) {
    return MakeOfSize("InventoryBelt", slotSizeInPixels, parent);
}
Node* RootUI::MakeItemSlot(int slotSizeInPixels, Node* parent) {
    return MakeOfSize("GenericUIItemSlot", slotSizeInPixels, parent);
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
