#include "client/ui/inventory/InventoryControl.h"

#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/TapAndHoldGesture.h"
#include "engine/device/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "features/chat/Chat.h"
#include "features/quests/Quests.h"
#include "features/trade/Trade.h"
#include "model/config/Device.h"
#include "model/config/text/TextManager.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/player/InventoryOrder.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
struct KnownThings {
    std::unordered_map<InventoryKey, DateTime> since;
};
}  // namespace

void InventoryControl::FindComponents() {
    drawerParent = std::make_unique<UIDrawerLayoutElement>(node->rectangle, Vector2{0, 1});
    drawerParent->onTweenCompleteCallback = [this] { CheckElementPositions(); };
    inventoryTransform = BaseMenuUI::FindGameObject(node, "FullInventory")->rectangle;
    inventoryBG = BaseMenuUI::FindComponent<Image>(node, "FullInventory/FullInventoryBG");
    inventoryScroll = BaseMenuUI::FindComponent<ScrollView>(node, "FullInventory/Scroll View");
    inventoryScroll->wheel.Add(this, [](float) { ShowOverUI::Hide(); });  // the name would be over another item
    slotContainer = BaseMenuUI::FindGameObject(node, "FullInventory/Scroll View/Viewport/Content")->rectangle;
    inventoryGridLayoutGroup = slotContainer->node->GetOrAddComponent<GridLayout>();
    Button* handle = BaseMenuUI::FindComponent<Button>(node, "UIDrawerButtonX/ButtonHitbox");
    // While the invitation is shown, a tap below it shows the items as well.
    handle->clicked.Add(this,
                        [this] { invitation->IsActive() ? MoveToKeyboardShortcutPosition() : DrawerButtonClicked(); });
    MakeHandle(handle);

    invitation = BaseMenuUI::FindGameObject(node, "UIDrawerButtonX/Invitation");
    BaseMenuUI::FindComponent<Label>(invitation, "Text")->SetText(Text("DRAG_UP_FOR_INVENTORY"));
    invitation->GetComponent<Button>()->clicked.Add(this, [this] { MoveToKeyboardShortcutPosition(); });
    MakeHandle(invitation->GetComponent<Button>());
}

// The panel below the belt is measured in screen pixels, so that its slots stay sharp.
void InventoryControl::Setup() {
    inventoryScale = ScreenScale::globalScaleFactor();
    inventoryPointerGesture = ControllerHelper::rootUI ? ControllerHelper::rootUI->GetTapAndHoldObject() : nullptr;
    drawerParent->SetLocalPos({drawerParent->GetLocalPos().x, -screenHeight / 2 / inventoryScale});
    drawerParent->SetHiddenStateToCurrent();

    slotSizeInPixels = ScreenScale::GetSizeOfSlotInPixels(int(screenHeight));
    Node* belt = RootUI::MakeBelt(slotSizeInPixels, node);
    belt->SetSiblingIndex(drawButton->element->node->SiblingIndex() + 1);
    beltControl = belt->GetOrAddComponent<BeltControl>();
    beltControl->SetupBelt(this, slotSizeInPixels);
    drawerParent->toggledObjects = {belt};
    beltShownY = belt->LocalPosition().y;
    buttonShownY = drawButton->GetLocalPos().y;

    inventoryTransform->node->SetLocalScale({1 / inventoryScale, 1 / inventoryScale});
    inventoryTransform->node->SetLocalPosition({0, -float(GetBeltHeight()) / inventoryScale});
    FillWidth(screenWidth);

    AchievementUtility::InventorySlotsRefreshed();
    unseenItemsAndSeenTimeStamps = std::exchange(Lasting<KnownThings>().since, {});
    RefreshInventoryCache();
    CountSlots();

    PlayerData::inventoryItemAddedOrRemoved.Add(this,
                                                [this](InventoryKey key) { InventoryItemAddedOrRemovedCallback(key); });
    PlayerData::inventoryItemAmountChanged.Add(
        this, [this](InventoryKey key, int newAmount, int) { InventoryItemAmountChanged(key, newAmount); });
    StaticPlayer::dataChanged.Add(this, [this] { ForceRefreshInventory(); });
}

void InventoryControl::FillWidth(float screen) {
    const float notch = ConfigData::useGameplayUIOffset ? ConfigData::notchOffsetFactor : 0;
    const float gap = std::ceil(float(slotSizeInPixels) * 0.025f), pitch = float(slotSizeInPixels) + gap;
    slotsPerRow = std::max(1, int((0.9f - notch) * screen / pitch));
    const float margin = std::ceil(pitch / 8), width = float(slotsPerRow) * pitch - gap;
    inventoryBG->GetRectangle()->SetSize({width + 4 * margin, screenHeight});
    Rectangle* window = inventoryScroll->node->rectangle;
    window->SetWidth(width);
    window->SetAnchoredPosition({0, -margin});
    inventoryGridLayoutGroup->cellSize = {float(slotSizeInPixels), float(slotSizeInPixels)};
    inventoryGridLayoutGroup->spacing = {gap, gap};
    inventoryGridLayoutGroup->columns = slotsPerRow;
}

void InventoryControl::FitToWindow() {
    FillWidth(Window::Size().x);
    UpdateInventoryContainerSize();
    if (storageUIOpen) MakeRoomBelowStorage();
}

ChatControl* InventoryControl::Chat() { return parentUi ? parentUi->GetChatControl() : nullptr; }

void InventoryControl::Update() {
    UpdateDrawerButtonGlowFTUE();
    UpdateInvitation();
}
void InventoryControl::LateUpdate() { FillSeenSlots(); }  // once, however many items have changed in this frame
void InventoryControl::OnDestroy() {
    if (IsTradeOpen()) TradeUIUtility::CancelTrade(true, false);
    Lasting<KnownThings>().since = std::move(unseenItemsAndSeenTimeStamps);
}

// --- Slots

void InventoryControl::RefreshInventoryCache() {
    const PlayerData* player = StaticPlayer::playerData;
    currentInventoryItems = player ? player->GetInventoryAsOrderedByInventoryItemType() : std::vector<InventoryKey>();
}

void InventoryControl::PutIntoPlace(InventoryKey key) {
    std::erase(currentInventoryItems, key);
    if (!StaticPlayer::playerData->IsItemAvailable(key)) return;
    currentInventoryItems.insert(std::ranges::upper_bound(currentInventoryItems, key, InventoryOrder::ComesBefore),
                                 key);
}

// Some prizes are added even to a full inventory. Every item has a slot, and the slot after them offers more.
void InventoryControl::CountSlots() {
    const int room = StaticPlayer::playerData ? StaticPlayer::playerData->inventorySlots : 0,
              needed = std::max(room, int(currentInventoryItems.size()));
    if (std::exchange(playerSlotAmount, needed) == needed) return;
    for (auto i = std::size_t(needed) + 1; i < currentInventorySlots.size(); i++)
        currentInventorySlots[i]->SetActive(false);
    UpdateInventoryContainerSize();
}

void InventoryControl::MakeNextSlot() {
    const int index = int(currentInventorySlots.size());
    Node* slot = RootUI::MakeItemSlot(slotSizeInPixels, slotContainer->node);
    slot->name = fmt::format("Item {:03}", index);
    RootUI::ModifyItemSlot(slot, SlotType::Inventory);
    currentInventorySlots.emplace_back(slot);

    // A drag finds no listener here and scrolls the list.
    Button* button = BaseMenuUI::FindComponent<Button>(slot, "Button");
    slot->GetComponent<GenericUIItemSlot>()->tapped.Add(this, [this, index] {
        InventoryItemButtonClicked(index + 1);
        CheckInstructionEventOnItemClick(index);
        CheckTutorialStepOnItemClick(index);
    });
    button->down.Add(this, [this, index](const PointerEvent& event) { OnHoldClick(event, true, index); });
    button->up.Add(this, [this, index](const PointerEvent& event) { OnHoldClick(event, false, index); });
    staleSlots.push_back(true);
}

void InventoryControl::ModifySlot(Node* slot, int index) {
    const PlayerData* player = StaticPlayer::playerData;
    slot->SetActive(true);
    if (index < int(currentInventoryItems.size())) {
        const InventoryKey key = currentInventoryItems[std::size_t(index)];
        const int held = player ? player->GetCount(key) : 0, offered = TradeUIUtility::Offered(key);
        AdjustSlot(slot, key, held - offered);
        if (IsTradeOpen()) SetAmountTextForInventoryAndBelt(slot, key, held - offered, true);
        const auto seen = unseenItemsAndSeenTimeStamps.find(key);
        SetSlotNewImageHighlight(slot,
                                 seen != unseenItemsAndSeenTimeStamps.end() && seen->second == DateTime::MinValue());
    } else if (index < playerSlotAmount) {
        AdjustEmptySlot(slot);
    } else if (player && InventorySlotUpgrades::IsThereUpgradeLevelAvailable(player->inventorySlots)) {
        TurnSlotToBuyMore(slot);
    } else {
        slot->SetActive(false);
    }
}

void InventoryControl::FillSlot(int index) {
    const auto slot = std::size_t(index);
    while (currentInventorySlots.size() <= slot) MakeNextSlot();
    if (!staleSlots[slot]) return;
    staleSlots[slot] = false;
    ModifySlot(currentInventorySlots[slot], index);
}

void InventoryControl::FillSeenSlots() {
    if (playerSlotAmount < 0) return;  // before the set-up
    const PlayerData* player = StaticPlayer::playerData;
    const Rect list = slotContainer->OnScreen(), window = inventoryScroll->node->rectangle->OnScreen();
    const float pitch = float(slotSizeInPixels) + inventoryGridLayoutGroup->spacing.y;
    const auto rowAt = [&](float y) { return int(std::floor((list.Top() - y) / pitch)); };
    // With one more row above and below, for scrolling.
    const int first = std::clamp((rowAt(window.Top()) - 1) * slotsPerRow, 0, playerSlotAmount + 1);
    const int end = std::clamp((rowAt(window.y) + 2) * slotsPerRow, first, playerSlotAmount + 1);
    for (int i = first; i < end; i++) FillSlot(i);
    // Two other slots are filled for their effect elsewhere: on the amount of the belt's block during a trade, and on
    // the glow that tells newcomers to get more room.
    if (player && IsTradeOpen()) FindSlot(player->beltItem1);
    if (player && player->inventorySlots == InventorySlotUpgrades::GetSlotCountAtStart()) FindSlot(playerSlotAmount);
}

void InventoryControl::ForceRefreshInventory() {
    const InventoryKey selected = GetCurrentSelection();
    RefreshInventoryCache();
    ShowInventoryCache(selected);
}

// The selection follows its item to the item's new slot.
void InventoryControl::ShowInventoryCache(InventoryKey selected) {
    CountSlots();
    staleSlots.assign(currentInventorySlots.size(), true);
    Select(FindFromInventory(selected));
    if (!parentUi) return;
    parentUi->ForceUpdateGemAmount();
    parentUi->ForceUpdateBCAmount();
}

void InventoryControl::StartCreateNewSlots() {
    AchievementUtility::InventorySlotsRefreshed();
    ForceRefreshInventory();
}

void InventoryControl::UpdateInventoryContainerSize() {
    const int rows = (playerSlotAmount + slotsPerRow) / slotsPerRow;  // with the one that offers more
    const float gap = inventoryGridLayoutGroup->spacing.y;
    slotContainer->SetHeight(float(rows) * (float(slotSizeInPixels) + gap) + gap);
    CalculateYLimit();
}

// --- What changes

void InventoryControl::InventoryItemAmountChanged(InventoryKey key, int newAmount) {
    const int left = newAmount - TradeUIUtility::Offered(key);
    if (beltControl) beltControl->UpdateBeltItemAmountIfNeeded(key, left, IsTradeOpen());
    if (Node* slot = FindShownSlot(key)) SetAmountText(slot, left, IsTradeOpen());
}

void InventoryControl::InventoryItemAddedOrRemovedCallback(InventoryKey key) {
    PlayerData* player = StaticPlayer::playerData;
    if (!player || !beltControl) return;
    beltControl->InventoryItemAddedOrRemovedCallback(key);
    const InventoryKey selected = GetCurrentSelection();
    PutIntoPlace(key);
    ShowInventoryCache(selected);
    if (std::exchange(beltControl->beltItemNeedsToBeReselected, false))
        Select(FindFromInventory(player->GetBeltItem()));
    if (storageUIOpen) Select(-1);
    if (currentInventorySelectionNumber == 0 && key == player->beltItem1) {
        beltControl->SetLastBeltSelection(key);
        ResetInventorySelection();
    }
    if (!player->IsItemAvailable(key)) return ShowOverUI::Hide();

    // An item counts as new if the player never had it, or gets it back after a while.
    const auto seen = unseenItemsAndSeenTimeStamps.find(key);
    const bool isNew = seen == unseenItemsAndSeenTimeStamps.end() ||
                       (seen->second != DateTime::MinValue() &&
                        (BrindleTime::Get() - seen->second).TotalMinutes() > minutesUntilItemIsNewAgain);
    if (isNew) unseenItemsAndSeenTimeStamps[key] = DateTime::MinValue();
    AchievementUtility::InventoryItemAddedOrRemoved(key);
}

void InventoryControl::MarkSeen(InventoryKey key, Node* slot) {
    const auto seen = unseenItemsAndSeenTimeStamps.find(key);
    if (seen != unseenItemsAndSeenTimeStamps.end()) seen->second = BrindleTime::Get();
    SetSlotNewImageHighlight(slot, false);
}

// --- Selection and look-ups

void InventoryControl::SwapInventoryHighlightSelection(Node* newHighlight) {
    if (currentInventorySelectionHighlight) currentInventorySelectionHighlight->SetActive(false);
    currentInventorySelectionHighlight = newHighlight;
    if (newHighlight) newHighlight->SetActive(true);
}
void InventoryControl::Select(int index) {
    const Node* slot = FindSlot(index);
    currentInventorySelectionNumber = slot ? index + 1 : 0;
    SwapInventoryHighlightSelection(slot ? slot->Find("Selected") : nullptr);
}
void InventoryControl::ResetInventorySelection() {
    Select(-1);
    ShowOverUI::Hide();
}
void InventoryControl::ResetInventorySelectionAndSelectBelt(BeltToolSelection mode) {
    ResetInventorySelection();
    if (beltControl) beltControl->SelectBeltTool(mode);
}

InventoryKey InventoryControl::GetCurrentSelection() const {
    const int index = currentInventorySelectionNumber - 1;
    return index >= 0 && index < int(currentInventoryItems.size()) ? currentInventoryItems[std::size_t(index)]
                                                                   : InventoryKey();
}
int InventoryControl::FindFromInventory(InventoryKey key) const {
    const auto found = std::find(currentInventoryItems.begin(), currentInventoryItems.end(), key);
    return found == currentInventoryItems.end() ? -1 : int(found - currentInventoryItems.begin());
}
Node* InventoryControl::FindSlot(int index) const {
    if (index < 0 || index > playerSlotAmount) return nullptr;
    const_cast<InventoryControl*>(this)->FillSlot(index);
    return currentInventorySlots[std::size_t(index)].Get();
}
Node* InventoryControl::FindShownSlot(InventoryKey key) const {
    const auto index = std::size_t(FindFromInventory(key));  // beyond the end if it isn't held
    return index < staleSlots.size() && !staleSlots[index] ? currentInventorySlots[index].Get() : nullptr;
}
Node* InventoryControl::GetTransformWithInventoryKey(InventoryKey key) const {
    return FindSlot(std::max(0, FindFromInventory(key)));
}
void InventoryControl::SelectFromInventory(InventoryKey key, bool selectFromBelt) {
    const int index = FindFromInventory(key);
    if (index >= 0) InventorySlotActualAction(index + 1, FindSlot(index), selectFromBelt);
}

bool InventoryControl::IsTradeOpen() { return TradeUIUtility::IsOpen(); }
void InventoryControl::TradeHasOpened() {
    ResetInventorySelection();
    StartRoutine(OpenForTrade());
    if (parentUi) parentUi->ActivateControlButtons(false);
}
// Screens may cover the drawer: first the list in which the partner was chosen, and at the end the confirmation.
Routine InventoryControl::OpenForTrade() {
    using enum UIDrawerVisibilityState;
    const bool wasClosed = StateWhenShown() <= Quick;
    while (IsTradeOpen() && drawerVisibilityState <= Quick) {
        MoveToKeyboardShortcutPosition();
        co_await Wait::NextFrame();
    }
    while (IsTradeOpen() || drawerHiddenByUI) {
        co_await Wait::NextFrame();
    }
    if (wasClosed && drawerVisibilityState > Quick) GoTo(Quick, End::Callback);
}
void InventoryControl::TradeHasClosed() {
    if (parentUi) parentUi->ActivateControlButtons(true);
    ForceRefreshInventory();
    if (beltControl) beltControl->TradeHasClosed();
}
