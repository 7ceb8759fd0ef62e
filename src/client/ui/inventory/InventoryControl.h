// The inventory drawer: a slot for every kind of item that the player holds, the free ones, and one that offers more.
// Its functions are split by topic: InventoryControl.cpp (set-up, slots, changes), SlotLooks.cpp, DrawerPositions.cpp,
// ItemTaps.cpp, ItemActions.cpp, StorageSelection.cpp.
#pragma once
#include <unordered_map>

#include "base/Time.h"
#include "client/ui/framework/UIDrawer.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "model/player/InventoryKey.h"

class BeltControl;
class ChatControl;
class GridLayout;
class ScrollView;
class TapAndHoldGesture;
struct ItemAction;
enum class BeltToolSelection : std::int32_t;
enum class NotificationType : std::int32_t;

class InventoryControl : public UIDrawer {
public:
    static constexpr float beltTweensDuration = 0.3f, tapAndHoldMovementThreshold = 75;
    static constexpr int minutesUntilItemIsNewAgain = 3;

    Ref<BeltControl> beltControl;
    int slotSizeInPixels = 64;
    int slotNumberForTutorialShirt = -1;  // the only one that the tutorial lets the player hold
    bool isFading = false;                // it covers the display's buttons

    // --- What the player holds, in the order of the slots
    const std::vector<InventoryKey>& GetInventoryItems() const { return currentInventoryItems; }
    InventoryKey GetCurrentSelection() const;       // the none key without one
    int FindFromInventory(InventoryKey key) const;  // -1 when it isn't held
    Node* FindSlot(int zeroBasedIndex) const;       // null for none
    Node* FindSlot(InventoryKey key) const { return FindSlot(FindFromInventory(key)); }
    // Also null if the slot hasn't been made or is out of date: it will show the latest state once it is filled.
    Node* FindShownSlot(InventoryKey key) const;
    Node* GetTransformWithInventoryKey(InventoryKey key) const;  // the first slot when it isn't held
    void ForceRefreshInventory();
    void StartCreateNewSlots();  // the player has bought room
    void FitToWindow();          // for a new size while a trade or a container keeps the display from being rebuilt
    void ResetInventorySelection();
    void ResetInventorySelectionAndSelectBelt(BeltToolSelection mode);
    void SelectFromInventory(InventoryKey key, bool selectFromBelt);

    void FindComponents() override;
    Node* ProvideDrawButtonParent() override { return node; }
    void Setup() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // --- Slot looks, the same for every slot of the game (SlotLooks.cpp)
    static void AdjustSlot(Node* slot, InventoryKey key, int amount);
    static void AdjustEmptySlot(Node* slot);
    void TurnSlotToBuyMore(Node* slot);
    static void AdjustUsageSymbol(Node* symbol, InventoryKey key);
    void AdjustUsageSymbolByHotSpotReset(BlockType type);
    void SetGotPotionUseResult(BlockType potion);  // the server has answered: the next one can be drunk
    static void SetAmountText(Node* slot, int amount, bool isTradingSituation);
    void SetAmountTextForInventoryAndBelt(Node* slot, InventoryKey key, int amount, bool isTradingSituation);
    static void SetSlotNewImageHighlight(Node* slot, bool on);
    static void AdjustScaleSlot(Node* slot);  // an empty one of a trade
    static void AdjustKeySlot(Node* slot);    // the one of a trade that stands for the world

    // --- Places and fading (DrawerPositions.cpp)
    void SetVisibilityStates() override;
    void UpdateFadeVisibilityButtonStates();
    void CheckElementPositions() override;
    void DoTweenBasedOnInventoryDrawerPos();
    void ForceCurrentFadeState();
    void DrawerButtonClicked() override;
    void MoveToKeyboardShortcutPosition();
    void ShowItems();  // called when a hint refers to an item there
    void OnDrawerBeginDrag(const PointerEvent& event) override;
    void OnInventoryDrag(const PointerEvent& event);
    void OnDrawerEndDrag(const PointerEvent& event) override;
    void MakeHandle(TouchArea* area);  // dragging it moves the drawer
    void SavePosition();
    void SetAndSavePosition(UIDrawerVisibilityState state);
    void MoveToSavedPosition();
    void HideWithAnimationIfVisible(bool instant) override;
    void MoveByFullScreen(bool show) override;
    void TweenBeltAndButton(bool show);
    void ShowBeltAndButton(bool show);
    bool IsBeltTweening() const { return beltTween.IsRunning() || beltButtonTween.IsRunning(); }
    void MoveActionButtons(bool forceZero);
    int GetBeltHeight() const;
    float GetMaxInventoryY() const;  // the highest position, in the drawer's units
    void CalculateYLimit();          // how far up the list may go
    float GetDrawerYLerpValue() override;

    // --- Taps and clothes (ItemTaps.cpp)
    void InventoryItemButtonClicked(int slotNumber);  // slots count from 1 here
    void InventorySlotActualAction(int slotNumber, Node* slot, bool selectFromBelt);
    void ToggleWearable(InventoryKey key, bool allowStrip);
    bool IsBeltButtonPressAllowed() const;  // not after a hold or a scroll
    void ForgetLastTouch();                 // for presses that follow no touch of an item
    void UseConsumable(InventoryKey key);   // at once
    void OfferToUse(InventoryKey key);      // the same, but asks first if necessary

    // --- The menu of a held item (ItemActions.cpp); `index` is that of GetInventoryItems
    bool IsPopupForItemAllowed(int index) const;
    void OnHoldClick(const PointerEvent& event, bool pointerDown, int index);
    void OnBeltHoldClick(const PointerEvent& event, bool pointerDown, Vector2 slotPosition);
    void TapAndHoldAction(int index, Vector2 slotPosition);
    void InventoryTrashOrRecycleButtonClicked();
    void ActualTrashOrRecycleAction(InventoryKey key, int trashAmount);
    void InventoryDropButtonClicked();
    void ActualDropButtonAction(InventoryKey key, int dropAmount);
    void InventoryInfoButtonClicked();

    // --- A container's screen takes items from here (StorageSelection.cpp)
    void StorageUIOpened();
    void StorageUIClosed();
    void ResetStorageVariables();
    void PrepareForStorageItemSelection(bool storageSlotSelected, std::function<void(InventoryKey)> action);
    bool IsStorageOpen() const { return storageUIOpen; }
    static bool IsStorageOpenStatic();

    // --- Trading with another player (features/trade)
    static bool IsTradeOpen();
    void TradeHasOpened();  // brings the items into view, and disables the controls
    void TradeHasClosed();
    Routine OpenForTrade();

private:
    using End = UIDrawerLayoutElement::End;

    void RefreshInventoryCache();
    void PutIntoPlace(InventoryKey key);             // adds or removes one item, keeping the order
    void ShowInventoryCache(InventoryKey selected);  // in the slots
    void CountSlots();
    void MakeNextSlot();
    void ModifySlot(Node* slot, int index);
    void FillSlot(int index);
    void FillSeenSlots();
    void UpdateInventoryContainerSize();
    void FillWidth(float screen);  // with as many slots in a row as there is room for
    void InventoryItemAmountChanged(InventoryKey key, int newAmount);
    void InventoryItemAddedOrRemovedCallback(InventoryKey key);
    void Select(int index);  // -1 for none
    void SwapInventoryHighlightSelection(Node* newHighlight);
    void MarkSeen(InventoryKey key, Node* slot);

    int RowsToShow(float y) const;
    float PlaceForItems() const;
    void FadeOrShowButtons(int rows, bool showAction, bool forced);
    void SetScrollHeight(float y);
    void MakeRoomBelowStorage();
    void Snap();
    bool IsHeldByTutorial();
    void UpdateDrawerGap(bool movingDown);
    void UpdateInvitation();
    void StorePosition(float y);
    static ChatControl* Chat();  // null without one

    void OfferMoreSlots();
    void CheckInstructionEventOnItemClick(int index);
    void CheckTutorialStepOnItemClick(int index);
    void WearOrStrip(InventoryKey key, bool allowStrip);
    void ChangeFamiliar(InventoryKey key, bool allowStrip);
    void NotifyOverSlot(InventoryKey key, NotificationType type) const;

    void FeedHold(const PointerEvent& event, bool pointerDown, int index, Vector2 slotPosition);
    Routine ShowActionPopupForItemIfAllowed(Vector2 slotPosition);
    void SetupFloatMenuBasedOnInventoryKey(InventoryKey key, Vector2 slotPosition);
    std::optional<InventoryKey> ItemOfMenu() const;  // nothing once it is gone
    void Act(const ItemAction& action);
    bool CanDropHere() const;  // if not, tells the player why
    void ItemWasTakenOut(InventoryKey key, int left);

    Ref<Rectangle> inventoryTransform, slotContainer;
    Ref<Image> inventoryBG;
    Ref<ScrollView> inventoryScroll;
    Ref<GridLayout> inventoryGridLayoutGroup;
    Ref<TapAndHoldGesture> inventoryPointerGesture;

    std::vector<InventoryKey> currentInventoryItems;
    // Slots are made and filled only when they are visible or requested, as there may be hundreds.
    std::vector<Ref<Node>> currentInventorySlots;
    std::vector<bool> staleSlots;
    int playerSlotAmount = -1, slotsPerRow = 1;  // without the one that offers more
    Ref<Node> currentInventorySelectionHighlight;
    int currentInventorySelectionNumber = 0;  // from 1; 0 for none
    std::optional<InventoryKey> heldItem;     // whose menu is open; not its slot, as slots may shift
    std::unordered_map<InventoryKey, DateTime> unseenItemsAndSeenTimeStamps;  // MinValue: not seen yet

    float inventoryScale = 1, maxInventoryY = -1, beltShownY = 0, buttonShownY = 0;
    std::array<float, 3> rowPoints{};  // from which height it covers the fourth, third and second row of buttons
    std::array<bool, 5> topButtonsShown{true, true, true, true, true};
    bool actionButtonsShown = true, forceButtonAlphaState = false;
    Tween beltTween, beltButtonTween;
    Ref<Node> invitation;  // tells newcomers that the drawer can be pulled up
    bool wasEverOpened = false;
    RoutineHandle actionPopupRoutine;

    bool storageUIOpen = false, storageWaitingForItem = false;
    std::function<void(InventoryKey)> storageActionAfterSelection;
};
