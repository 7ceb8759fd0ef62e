#include "ui/widgets/GenericUIItemSlot.h"

#include <algorithm>

#include "base/Text.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "ui/framework/RootUI.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/sprites/UISpriteStorage.h"

namespace {
const LayoutWord word{"itemslot", [](Node& piece, const Words&) { piece.GetOrAddComponent<GenericUIItemSlot>(); }};

const char* PictureOf(RewardType reward) {
    switch (reward) {
        case RewardType::Gem: return "ui/hud/Gem";
        case RewardType::RediDore: return "ui/hud/ByteCoin";
        case RewardType::XP: return "ui/hud/Level";
        case RewardType::VIP: return "ui/achievements/RewardIconVIP";
        default: return "";
    }
}
}  // namespace

int GenericUIItemSlot::SlotSize(bool useDefaultSlotSize, bool useDefaultIfSmaller, int maxSize) {
    const int width = int(Window::Size().x), height = int(Window::Size().y);
    const int usual = ScreenScale::GetDefaultSizeOfSlotInPixels(height);
    int size = useDefaultSlotSize ? usual : ScreenScale::GetSizeOfSlotInPixels(width, height);
    if (useDefaultIfSmaller) size = std::min(size, usual);
    if (maxSize <= 0 || maxSize >= size) return size;
    const std::vector<int> allowed = ScreenScale::GetAllowedSlotSizes(height);
    const bool isAllowed = std::any_of(allowed.begin(), allowed.end(), [&](int index) {
        return ScreenScale::slotSizes[std::size_t(index)] == maxSize;
    });
    return isAllowed ? maxSize : size;
}

void GenericUIItemSlot::MakeSlot(int slotSizeInPixels) {
    if (madeFor != slotSizeInPixels) {
        if (slot) DestroyNow(slot);
        slot = RootUI::MakeItemSlot(slotSizeInPixels, node);
        RootUI::ModifyItemSlot(slot, SlotType::Storage);
        madeFor = slotSizeInPixels;
    }
    // A popup is small while it opens; what counts is the size that it grows to.
    Vector2 scale{1, 1};
    for (const Node* outer = node; outer && !outer->GetComponent<BaseMenuUI>(); outer = outer->Parent())
        scale = scale * outer->LocalScale();
    const float screen = ScreenScale::globalScaleFactor();
    slot->SetLocalScale({1 / (scale.x * screen), 1 / (scale.y * screen)});
}

void GenericUIItemSlot::UpdateItem(InventoryKey key, int amount, int slotSizeInPixels) {
    MakeSlot(slotSizeInPixels);
    itemType = key;
    key.IsNone() ? InventoryControl::AdjustEmptySlot(slot) : InventoryControl::AdjustSlot(slot, key, amount);
}

void GenericUIItemSlot::UpdateNonItem(RewardType reward, int amount, int slotSizeInPixels) {
    MakeSlot(slotSizeInPixels);
    itemType = {};
    InventoryControl::AdjustEmptySlot(slot);
    Image* picture = BaseMenuUI::FindComponent<Image>(slot, "Sprite");
    picture->sprite = Sprites::Find(PictureOf(reward));
    picture->shift = {};
    picture->node->SetActive(picture->sprite != nullptr);
    if (amount < 1) return;
    BaseMenuUI::FindComponent<Label>(slot, "AmountText")
        ->SetText(reward == RewardType::VIP ? FillIn(TextManager::GetLocalizedText("X_DAYS"), {std::to_string(amount)})
                                            : TextManager::SeparateThousandsWithSpaces(amount));
}

void GenericUIItemSlot::ShowPlusIcon(bool show) {
    if (show && !plusIcon && slot) {
        Image* plus = CreatePiece("PlusIcon", slot)->AddComponent<Image>();
        plus->SetSprite("ui/slots/BuyMore");
        plus->mode = ImageMode::Fitted;
        plus->isTouchTarget = false;
        plus->GetRectangle()->Fill();
        plusIcon = plus->node;
    }
    if (plusIcon) plusIcon->SetActive(show);
}
