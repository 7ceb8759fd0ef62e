#include "features/containers/ContainerUI.h"

#include <cmath>
#include <numbers>

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/ExperienceBar.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/view/FreeSpaceController.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "features/containers/Moves.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"

using namespace MessageReading;

// --- In and out

void ContainerUI::FindOwnComponents() { OnPress("NegativeButton", &ContainerUI::Close); }

void ContainerUI::Show() {
    AudioManager::Play(SoundType::OpenWrenchMenu, opening->item->blockType);
    SetLabel("HeaderText", TextManager::GetBlockTypeName(opening->item->blockType));
    StopWaiting();  // an item chosen earlier wasn't meant for this container
    Fill();
    ShowFreeSlot();
    ShowExperienceBar(false);
    if (InventoryControl* drawer = Drawer()) {
        drawer->StorageUIOpened();
        Place();
        drawer->TweenBeltAndButton(false);
    }
}

void ContainerUI::Ended() {
    AudioManager::Play(SoundType::CloseWrenchMenu, opening->item->blockType);
    isWaiting = false;
    if (const Ref<Node> place = std::exchange(placeOfDisplay, nullptr)) {
        if (GameplayUI* display = ControllerHelper::gameplayUI) display->node->SetSiblingIndex(place->SiblingIndex());
        Destroy(place);
    }
    ShowExperienceBar(true);
    if (InventoryControl* drawer = Drawer()) {
        drawer->PrepareForStorageItemSelection(false, nullptr);
        drawer->StorageUIClosed();
        drawer->TweenBeltAndButton(true);
        drawer->ResetInventorySelectionAndSelectBelt(BeltToolSelection::Wrench);  // which opened it
    }
    FreeSpaceController::ForceUpdate();  // there may be a gift now
}

// --- Its position: at the top, with the inventory right below

void ContainerUI::OnWindowResized() {
    PlacedItemUI::OnWindowResized();
    if (!opening) return;
    if (InventoryControl* drawer = Drawer()) drawer->FitToWindow();
    Place();
    placedHeight = 0;  // the inventory follows once no popup is in front
}

void ContainerUI::Place() {
    constexpr float header = 60, gap = 12;  // the header extends beyond the frame
    ForceLayout(node->rectangle);
    const float scale = FittingScale(), height = node->rectangle->Height() * scale, above = (header + gap) * scale;
    const Vector2 screen = Window::Size();
    node->SetLocalPosition({0, (screen.y - height) / 2 - above});
    placedHeight = node->rectangle->Height();
    Arrange();
    InventoryControl* drawer = Drawer();
    if (!drawer) return;
    // The belt above the items is hidden, which leaves room for them.
    const float highest = screen.y - above - height - gap * scale + float(drawer->GetBeltHeight());
    drawer->SetCustomVisibilityStateValue(
        std::min(drawer->node->Parent()->ToScene().PointBack({0, highest}).y, drawer->GetMaxInventoryY()));
}

// The HUD, with the inventory, has to be above the veil and below this screen. Other popups move the veil.
void ContainerUI::KeepInventoryInReach() {
    const GameplayUI* display = ControllerHelper::gameplayUI;
    if (!display || display->node->SiblingIndex() == node->SiblingIndex() - 1) return;
    if (!placeOfDisplay) {
        placeOfDisplay = Node::Create("PlaceOfDisplay", display->node->Parent());
        placeOfDisplay->SetSiblingIndex(display->node->SiblingIndex());
    }
    const int place = node->SiblingIndex();
    display->node->SetSiblingIndex(display->node->SiblingIndex() < place ? place - 1 : place);
}

void ContainerUI::Update() {
    PlacedItemUI::Update();
    if (!opening) return;
    const bool isOnTop = ControllerHelper::rootUI->IsAnyStorageOpen();
    if (isOnTop && node->rectangle->Height() != placedHeight) {  // its height is only known from the first frame on
        Place();
        if (InventoryControl* drawer = Drawer()) drawer->MoveByFullScreen(false);
    }
    KeepInventoryInReach();
    Glow();
}

// --- What it shows

Node* ContainerUI::SlotAt(int index) const { return RowsOf("Slots/Slot")[index]; }

void ContainerUI::Fill() {
    const std::vector<ItemSlot> slots = Slots();
    const int count = int(slots.size()), shown = std::min(std::max(count, Capacity()), mostSlots);
    freeSlotFrame = nullptr;
    RowsOf("Slots/Slot").Show(shown, [&](Node& row, int i) {
        auto* slot = row.GetComponent<GenericUIItemSlot>();
        i < count ? slot->Show(slots[std::size_t(i)].key, slots[std::size_t(i)].amount) : slot->ShowEmpty();
        auto* hint = FindComponent<Label>(&row, "TapToAddText");
        hint->SetText(Text("TAP_TO_ADD_ITEMS"));
        hint->node->SetActive(i == count);
        auto* frame = FindComponent<Image>(&row, "Selected");
        frame->node->SetActive(false);
        if (i == count) freeSlotFrame = frame;
        slot->tapped.Add(this, [this, i] { Press([this, i] { Tap(i); }); });
    });
    Arrange();
}

void ContainerUI::ShowFreeSlot() const {
    auto* list = FindComponent<ScrollView>("Slots");
    if (!list || !freeSlotFrame) return;
    ForceLayout(node->rectangle);
    list->ScrollTo(freeSlotFrame->node->Parent()->rectangle);
}

// The first free slot glows after a tap on it, or while an item is selected.
void ContainerUI::Glow() {
    if (!freeSlotFrame) return;
    constexpr float pi = std::numbers::pi_v<float>, fade = 1.4f;  // seconds one way
    const InventoryControl* drawer = Drawer();
    const bool glows = isWaiting || (drawer && !drawer->GetCurrentSelection().IsNone());
    glowTime = glows ? glowTime + Clock::unscaledDeltaTime : 0;
    freeSlotFrame->node->SetActive(glows);
    freeSlotFrame->SetAlpha(0.75f + 0.25f * std::cos(pi * glowTime / fade));
}

// --- Taps

void ContainerUI::Tap(int slot) {
    if (!opening) return;
    if (!MayChange()) {  // the lock that let the player in may be gone
        Notify(NotificationType::NoRights);
        return Close();
    }
    slot < int(Slots().size()) ? AskToTake(slot) : ChooseItem();
}

void ContainerUI::StopWaiting() {
    isWaiting = false;
    if (InventoryControl* drawer = Drawer()) drawer->PrepareForStorageItemSelection(false, nullptr);
}

void ContainerUI::ChooseItem() {
    InventoryControl* drawer = Drawer();
    if (!drawer) return;
    if (const InventoryKey chosen = drawer->GetCurrentSelection(); !chosen.IsNone()) return AskToStore(chosen);
    isWaiting = true;
    drawer->PrepareForStorageItemSelection(true, [this](InventoryKey key) { AskToStore(key); });
}

// --- In

void ContainerUI::AskToStore(InventoryKey key) {
    if (!opening) return;
    const int slot = int(Slots().size()), held = Me().GetCount(key);
    if (!Accepts(key)) {
        const bool isUntradeable = ConfigData::IsBlockUntradeable(key.blockType);
        if (isUntradeable || opening->item->blockType != BlockType::StorageForUntradeables)
            Say(isUntradeable ? NotificationType::NoUntradeables : NotificationType::WearablesOnly, SlotAt(slot));
        return;
    }
    StopWaiting();
    if (held == 1 || !TakesStacks()) return Store(key, 1, slot);
    AskAmount({.item = key,
               .least = 0,
               .most = held,
               .onYes = [=, this](int amount) { Store(key, amount, slot); },
               .verb = ItemActionVerb::Store,
               .container = opening->item});
}

void ContainerUI::Store(InventoryKey key, int amount, int slot) {
    if (!opening || !MayChange() || !Me().CanTransfer(key, amount)) return;
    const std::vector<ItemSlot> slots = Slots();
    const bool isMore = slot < int(slots.size());
    if (isMore ? slots[std::size_t(slot)].key != key : int(slots.size()) >= Capacity()) return;
    Put(slot, {key, std::int16_t(amount), Me().GetInventoryData(key)});
    HandOver(key, amount);
    HaveMoved(SoundType::MoveItemToContainer);
    ShowFreeSlot();
}

// --- Out

void ContainerUI::AskToTake(int slot) {
    StopWaiting();
    const ItemSlot held = Slots()[std::size_t(slot)];
    const InventoryKey key = held.key;
    const int all = held.amount + Me().GetCount(key);
    if (Me().CanPlayerPick(key, held.amount) == PickUpResult::NoSpace) {
        Say(NotificationType::InventoryFull, SlotAt(slot));
        return;
    }
    if (all == 1 || !TakesStacks() || ConfigData::GetMaxItemsPerSlot(key) == 1) return Take(key, slot, 0);
    AskAmount({.item = key,
               .least = 0,
               .most = all,
               .initial = held.amount,
               .onYes = [=, this](int left) { Take(key, slot, left); },
               .verb = ItemActionVerb::Move,
               .container = opening->item});
}

// `left` is what stays here. It may be more than before.
void ContainerUI::Take(InventoryKey key, int slot, int left) {
    const std::vector<ItemSlot> slots = opening ? Slots() : std::vector<ItemSlot>();
    if (slot >= int(slots.size()) || slots[std::size_t(slot)].key != key || !MayChange()) return;
    const ItemSlot& held = slots[std::size_t(slot)];
    const int taken = held.amount - left;
    if (taken == 0) return;
    if (taken < 0) return Store(key, -taken, slot);
    if (left > 0 && ConfigData::IsBlockUntradeable(key.blockType)) {
        Notify(NotificationType::MustTakeAll);
        return Close();
    }
    if (!Moves::HasRoomFor(key, taken, SlotAt(slot))) return;
    Leave(slot, left);
    Me().AddItemToInventory(key, taken, held.record);
    HaveMoved(SoundType::TakeItemFromContainer);
}

void ContainerUI::HaveMoved(SoundType sound) {
    AudioManager::Play(sound);
    SendMove();
    Fill();
}
