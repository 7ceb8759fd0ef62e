/*
 * Fits the picture of an item or a reward into a slot so that its pixels stay whole on the screen.
 * SlotSize picks a size, CalculateScales turns it into SlotScales, and UpdateItem or UpdateNonItem
 * takes these. Both go through Fill for the frame, the badge and the amount, then choose the
 * picture and end in PlacePicture. That one copies the picture to the shadow, so the item's sprite
 * has to be set before it runs.
 */
#include "ui/widgets/GenericUIItemSlot.h"

#include <algorithm>

#include "base/Text.h"
#include "config/Device.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "engine/device/Window.h"
#include "ui/sprites/ItemPictures.h"
#include "ui/sprites/UISpriteStorage.h"

namespace {
const LayoutWord word{"itemslot", [](Node& piece, const Words&) { piece.GetOrAddComponent<GenericUIItemSlot>(); }};

constexpr int tilePixels = 32;
constexpr float largestPicture = 36;  // of its own pixels: larger ones shrink to stay in the frame

// Kinds without a case here, such as XP, get `otherwise`, which for UpdateNonItem is the picture
// that the image already holds.
const Sprite* PictureOf(RewardType reward, const Sprite* otherwise) {
    switch (reward) {
        case RewardType::Gem: return UISpriteStorage::GetMiscSprite(MiscSprites::DailyBonusGem);
        case RewardType::RediDore:
            return UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconRediDoreBig);
        case RewardType::VIP: return UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconVIP);
        default: return otherwise;
    }
}
}  // namespace

int GenericUIItemSlot::SlotSize(bool useDefaultSlotSize, bool useDefaultIfSmaller, int maxSize) {
    const int width = int(Window::Size().x), height = int(Window::Size().y);
    const int usual = ScreenScale::GetDefaultSizeOfSlotInPixels(height);
    int size = useDefaultSlotSize ? usual : ScreenScale::GetSizeOfSlotInPixels(width, height);
    if (useDefaultIfSmaller) size = std::min(size, usual);
    // A `maxSize` of 0 or less sets no limit, and one that isn't below the size found changes
    // nothing.
    if (maxSize <= 0 || maxSize >= size) return size;
    const std::vector<int> allowed = ScreenScale::GetAllowedSlotSizes(height);
    // The allowed values are indexes into slotSizes, not pixels, so they are looked up before the
    // comparison. A limit that isn't among them is ignored, not rounded: the larger size stays.
    const bool isAllowed = std::any_of(allowed.begin(), allowed.end(), [&](int index) {
        return ScreenScale::slotSizes[std::size_t(index)] == maxSize;
    });
    return isAllowed ? maxSize : size;
}

SlotScales GenericUIItemSlot::CalculateScales(const Node* screen, float visibleScale, int size) const {
    // Sizes of 32, 64 and 96 take the factors 0, 1 and 2. A size below 32 would give an index out
    // of range.
    const float factor = ScreenScale::menuScaleFactorsBasedOnSpriteMultipliers.at(std::size_t(size / tilePixels - 1));
    // Dividing by the scales on the way up cancels them. With a factor of 2, a visible scale of 1
    // and one parent at 0.5, the slot gets 4, and 4 * 0.5 is 2 again. The screen's own scale is
    // left out, as `visibleScale` stands in for it; a scale of 0 in between would divide by zero.
    Vector2 slot{factor / visibleScale, factor / visibleScale};
    for (const Node* outer = node; outer && outer != screen; outer = outer->Parent())
        slot = {slot.x / outer->LocalScale().x, slot.y / outer->LocalScale().y};
    // The picture lies inside the slot, so its scale is the inverse of the factor: the sizes given
    // to PlacePicture then count in the screen's pixels.
    return {size, slot, {1 / factor, 1 / factor}};
}

void GenericUIItemSlot::UpdateItem(const SlotScales& scales, InventoryKey key, int amount) {
    const bool isPresent = key.blockType != BlockType::None;
    Fill(scales, key, UISpriteStorage::GetInventoryButtonSpriteBasedOnBlockUsageType(key),
         isPresent && amount > 0 ? std::to_string(amount) : "");
    Image* item = Part("Slot/Item");
    ItemPictures::Set(item, key);
    const Vector2 own = item->sprite ? item->sprite->size : Vector2{};
    const Vector2 size{std::min(own.x, largestPicture), std::min(own.y, largestPicture)};
    // The integer division keeps the multiple whole: at a slot size of 64 a picture of 16 by 20
    // covers 32 by 40. One of 48 by 48 counts as 36 by 36 and covers 72 by 72.
    PlacePicture(size * float(scales.size / tilePixels), scales.itemScale);
}

void GenericUIItemSlot::UpdateNonItem(const SlotScales& scales, RewardType reward, int amount) {
    const std::string text = reward == RewardType::VIP ? Text("X_DAYS", {std::to_string(amount)})
                                                       : TextManager::SeparateThousandsWithSpaces(amount);
    Fill(scales, {}, UISpriteStorage::Find("slots", "Throwable"), amount > 0 ? text : "");
    Image* item = Part("Slot/Item");
    item->sprite = PictureOf(reward, item->sprite);
    // The same image may have shown an item before, so a shift left on it is taken back.
    item->shift = {};
    PlacePicture({nonItemSize, nonItemSize}, {nonItemScale, nonItemScale});
}

void GenericUIItemSlot::SetTextAlignment(TextAlign align) {
    Label* label = BaseMenuUI::FindComponent<Label>(node, "Slot/AmountText");
    TextStyle style = label->Style();
    style.align = align;
    label->SetStyle(style);
}

// All but the picture. Towards a layout the slot is as large as its frame.
void GenericUIItemSlot::Fill(const SlotScales& scales, InventoryKey key, const Sprite* background,
                             const std::string& amount) {
    Image* slot = Part("Slot");
    slot->sprite = background;
    slot->node->SetLocalScale(scales.slotScale);
    node->rectangle->SetSize(slot->GetRectangle()->Size() * scales.slotScale);
    Part("Slot/Icon")->node->SetActive(key.itemType == InventoryItemType::Blueprint);
    ItemPictures::SetRarityBadge(Part("Slot/RarityBadge"), key);
    BaseMenuUI::FindComponent<Label>(node, "Slot/AmountText")->SetText(amount);
}

void GenericUIItemSlot::PlacePicture(Vector2 size, Vector2 scale) {
    Image *item = Part("Slot/Item"), *shadow = Part("Slot/Shadow");
    shadow->sprite = item->sprite;
    item->node->SetActive(item->sprite != nullptr);
    shadow->node->SetActive(item->sprite && ConfigData::useShadows);
    for (const Image* each : {item, shadow}) {
        each->GetRectangle()->SetSize(size);
        each->node->SetLocalScale(scale);
    }
}
