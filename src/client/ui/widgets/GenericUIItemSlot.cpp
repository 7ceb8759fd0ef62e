#include "client/ui/widgets/GenericUIItemSlot.h"

#include <algorithm>

#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Window.h"
#include "model/config/Device.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

namespace {
const LayoutWord ENTRY{"itemslot", [](Node& piece, const Words&) { piece.GetOrAddComponent<GenericUIItemSlot>(); }};

constexpr float frameByPicture = 1.25f;  // the frame's size, relative to the item's picture

const Sprite* PictureOf(RewardType reward) {
    switch (reward) {
        case RewardType::Gem: return UISpriteStorage::GetMiscSprite(MiscSprites::DailyBonusGem);
        case RewardType::RediDore:
            return UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconRediDoreBig);
        case RewardType::VIP: return UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconVIP);
        case RewardType::XP: return UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconXP);
        default: return nullptr;
    }
}
}  // namespace

// --- What it shows

void GenericUIItemSlot::Show(InventoryKey key, int amount) {
    SetFrame(UISpriteStorage::GetInventoryButtonSpriteBasedOnBlockUsageType(key));
    ShowPicture(key);
    if (Node* symbol = node->Find("UsageSymbol")) {  // in a trade there is none
        symbol->GetComponent<Image>()->SetSprite("ui/usage/Blueprint");
        symbol->SetActive(key.itemType == InventoryItemType::Blueprint);
    }
    ItemPictures::SetRarityBadge(Part<Image>("Rarity"), key);
    ShowAmount(key.blockType == BlockType::None ? 0 : amount, 2);
}

void GenericUIItemSlot::Show(RewardType reward, int amount) {
    ShowEmpty();
    SetFrame(UISpriteStorage::Find("slots", "Throwable"));
    Image* item = Part<Image>("Sprite");
    item->sprite = PictureOf(reward);
    item->node->SetActive(item->sprite != nullptr);
    const std::string text =
        reward == RewardType::VIP ? TextManager::GetDaysText(amount) : TextManager::SeparateThousandsWithSpaces(amount);
    if (amount > 0) Part<Label>("AmountText")->SetText(text);
}

void GenericUIItemSlot::ShowEmpty() {
    Show(InventoryKey{}, 0);
    SetFrame(UISpriteStorage::GetEmptySlotGraphic());
}

void GenericUIItemSlot::ShowPicture(InventoryKey key) {
    pictured = key;
    Image *item = Part<Image>("Sprite"), *shadow = Part<Image>("SpriteShadow");
    ItemPictures::Set(item, key);
    item->node->SetActive(item->sprite != nullptr);
    shadow->sprite = item->sprite;
    shadow->node->SetActive(item->sprite && ConfigData::useShadows);
}

void GenericUIItemSlot::ShowAmount(int amount, int least) {
    Part<Label>("AmountText")->SetText(amount >= least ? std::to_string(amount) : "");
}

void GenericUIItemSlot::SetFrame(const Sprite* frame) { Part<Image>("Button")->sprite = frame; }

// --- Its size

int GenericUIItemSlot::SlotSize(bool useDefaultSlotSize, bool useDefaultIfSmaller, int maxSize) {
    const int height = int(Window::Size().y);
    const int usual = ScreenScale::GetDefaultSizeOfSlotInPixels(height);
    int size = useDefaultSlotSize ? usual : ScreenScale::GetSizeOfSlotInPixels(height);
    if (useDefaultIfSmaller) size = std::min(size, usual);
    if (maxSize <= 0 || maxSize >= size) return size;
    const std::vector<int> allowed = ScreenScale::GetAllowedSlotSizes(height);
    const bool isAllowed = std::any_of(allowed.begin(), allowed.end(), [&](int index) {
        return ScreenScale::slotSizes[std::size_t(index)] == maxSize;
    });
    return isAllowed ? maxSize : size;
}

SlotScales GenericUIItemSlot::CalculateScales(const Node* screen, float visibleScale, int size) const {
    float side = float(size) * frameByPicture / visibleScale;
    for (const Node* outer = node; outer && outer != screen; outer = outer->Parent()) side /= outer->LocalScale().x;
    return {size, side};
}

void GenericUIItemSlot::UpdateItem(const SlotScales& scales, InventoryKey key, int amount) {
    node->rectangle->SetSize({scales.side, scales.side});
    Show(key, amount);
    ShowAmount(key.blockType == BlockType::None ? 0 : amount, 1);
}

Vector2 GenericUIItemSlot::PreferredSize(float) const { return node->rectangle->Size(); }

void GenericUIItemSlot::Place() {
    Part<Button>("Button")->SetEnabled(takesTaps && (tapped.HasListeners() || IsNamed()));
    const float size = node->rectangle->Width();
    if (size == placedFor || size <= 0) return;
    const float factor = size / std::exchange(placedFor, size);
    for (const auto& child : node->Children()) {
        if (!child->rectangle) continue;
        const Vector2 place = child->rectangle->AnchoredPosition();
        child->rectangle->SetSizeDelta(child->rectangle->SizeDelta() * factor);
        child->rectangle->SetAnchoredPosition(place * factor);
        if (auto* label = child->GetComponent<Label>()) {
            TextStyle style = label->Style();
            style.size *= factor;
            style.smallestSize *= factor;
            label->SetStyle(style);
        }
    }
}

// --- Taps. Its frame is a button, so that it darkens under the finger.

void GenericUIItemSlot::Start() {
    Button* button = Part<Button>("Button");
    button->click.Add(this, [this, button](const PointerEvent&) {
        if (!button->interactable) return;
        if (tapped.HasListeners()) return tapped.Call();
        const auto* screen = node->GetComponentInParent<BaseMenuUI>();
        if (IsNamed()) screen->Press([this] { ShowOverUI::Show(node->rectangle->OnScreen().Center(), pictured); });
    });
}

bool GenericUIItemSlot::IsNamed() const {
    const auto* screen = node->GetComponentInParent<BaseMenuUI>();
    if (pictured.IsNone() || !screen || !screen->DoesMenuNeedBlackVeil()) return false;
    for (const Node* outer = node; outer != screen->node; outer = outer->Parent())
        if (const auto* area = outer->GetComponent<TouchArea>(); area && area->click.HasListeners()) return false;
    return true;
}
