// What a slot shows of its item. Every slot of the game looks like this: inventory, belt, trade, containers.
#include "base/Log.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/ui/Button.h"
#include "model/config/blocks/BlockTable.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
Image* PictureOf(const Node* slot, std::string_view part) {
    const Node* found = slot->Find(part);
    return found ? found->GetComponent<Image>() : nullptr;
}
void SwitchOff(Node* slot) {
    BaseMenuUI::DisableFollowingChildren(slot,
                                         {"Selected", "Sprite", "SpriteShadow", "UsageSymbol", "Rarity", "NewItem"});
    InventoryControl::SetAmountText(slot, 0, false);
}
GenericUIItemSlot& SlotOf(Node* slot) { return *slot->GetComponent<GenericUIItemSlot>(); }
void SetTaps(Node* slot, bool takesTaps) {  // an empty slot ignores taps, but isn't dimmed
    SlotOf(slot).takesTaps = takesTaps;
    BaseMenuUI::FindComponent<Button>(slot, "Button")->interactable = true;
    BaseMenuUI::FindComponent<Button>(slot, "Button")->shadedToo.clear();
    if (Image* item = PictureOf(slot, "Sprite")) item->GetRectangle()->shade = 1;
}
// For a slot without an item: a symbol says what it is for.
Image* ShowSymbol(Node* slot, const Sprite* symbol) {
    SetTaps(slot, true);
    SlotOf(slot).ShowEmpty();
    SwitchOff(slot);
    Image* picture = PictureOf(slot, "Sprite");
    picture->node->SetActive(true);
    picture->sprite = symbol;
    picture->color = Color::white;
    picture->shift = {};
    return picture;
}
}  // namespace

void InventoryControl::AdjustSlot(Node* slot, InventoryKey key, int amount) {
    if (!slot)
        return LogError("NULL in InventoryControl.AdjustSlot: slot {} : {} : {}", NameOf(key.blockType),
                        int(key.itemType), amount);
    SetTaps(slot, true);
    BaseMenuUI::DisableFollowingChildren(slot, {"Selected"});
    SlotOf(slot).Show(key);
    AdjustUsageSymbol(slot->Find("UsageSymbol"), key);
    SetAmountText(slot, amount, false);
}

void InventoryControl::AdjustEmptySlot(Node* slot) {
    if (!slot) return LogError("NULL in InventoryControl.AdjustEmptySlot: slot");
    SetTaps(slot, false);
    SlotOf(slot).ShowEmpty();
    SwitchOff(slot);
}

void InventoryControl::AdjustScaleSlot(Node* slot) {
    BaseMenuUI::DisableFollowingChildren(slot, {"Refresh"});
    constexpr float faint = 0.25f;  // otherwise it would look like an offered item
    ShowSymbol(slot, UISpriteStorage::GetMiscSprite(MiscSprites::ScaleIcon))->color = Color::white.WithAlpha(faint);
}
void InventoryControl::AdjustKeySlot(Node* slot) {
    AdjustScaleSlot(slot);
    SlotOf(slot).ShowPicture({BlockType::WorldKey, InventoryItemType::Block});
}

void InventoryControl::TurnSlotToBuyMore(Node* slot) {
    Image* plus = ShowSymbol(slot, UISpriteStorage::Find("slots", "BuyMore"));
    Button* button = BaseMenuUI::FindComponent<Button>(slot, "Button");
    button->shadedToo = {plus->GetRectangle()};
    const PlayerData* player = StaticPlayer::playerData;
    if (!player || player->inventorySlots != InventorySlotUpgrades::GetSlotCountAtStart()) return;
    // A new player's attention is drawn to it once the inventory is full.
    if (!moreInventorySpaceHighlightFTUE) {
        Node* highlight = plus->node->Copy(slot);
        highlight->name = "Hightlight";
        highlight->SetActive(false);
        moreInventorySpaceHighlightFTUE = highlight->GetComponent<Image>();
        moreInventorySpaceHighlightFTUE->sprite = UISpriteStorage::Find("slots", "BuyMoreHighlight");
    }
    moreInventorySpaceHighlightFTUE->node->SetParent(slot, false);  // another slot if there are more items than room
    if (!player->HasFreeSlots(1)) GlowDragButtonFTUE(true);
}

void InventoryControl::AdjustUsageSymbol(Node* symbol, InventoryKey key) {
    Image* image = symbol ? symbol->GetComponent<Image>() : nullptr;
    if (!image) return;
    const PlayerData* player = StaticPlayer::playerData;
    const bool isFamiliar = key.itemType == InventoryItemType::Familiar;
    const bool isWorn = player && (isFamiliar ? player->DoPlayerWearFamiliar(key.blockType)
                                              : player->DoPlayerWearWearable(key.blockType));
    image->sprite =
        UISpriteStorage::GetInventoryUsageSymbol(key, isWorn && key.itemType != InventoryItemType::Blueprint);
    symbol->SetActive(image->sprite != nullptr);
}

void InventoryControl::AdjustUsageSymbolByHotSpotReset(BlockType type) {
    const InventoryKey key(type, ConfigData::GetBlockTypeInventoryItemType(type));
    if (Node* slot = FindShownSlot(key)) AdjustUsageSymbol(slot->Find("UsageSymbol"), key);
}

// --- Amounts

void InventoryControl::SetAmountText(Node* slot, int amount, bool isTradingSituation) {
    SlotOf(slot).ShowAmount(amount, isTradingSituation ? 0 : 1);
}
void InventoryControl::SetAmountTextForInventoryAndBelt(Node* slot, InventoryKey key, int amount,
                                                        bool isTradingSituation) {
    SetAmountText(slot, amount, isTradingSituation);
    if (beltControl) beltControl->UpdateBeltItemAmountIfNeeded(key, amount, isTradingSituation);
}
void InventoryControl::SetSlotNewImageHighlight(Node* slot, bool on) {
    Node* mark = slot ? slot->Find("NewItem") : nullptr;
    if (mark) mark->SetActive(on);
}
