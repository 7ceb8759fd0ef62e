// The quick bar under the inventory drawer's button: fist, wrench, the block chosen last, and, while the player holds
// a tool that has a place here, that tool.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryKey.h"
#include "model/player/SelectedTool.h"

class InventoryControl;

enum class BeltToolSelection : std::int32_t { Fist, Wrench, Block, EquipTool, SlotCount };

class BeltControl : public Component {
public:
    int currentBeltSelectionNumber = 0;  // a slot, another tool's number (5, 9, 12), or -1 for none
    SelectedTool lastSelectedActualTool = SelectedTool::Fist;
    bool beltItemNeedsToBeReselected = false;  // for the drawer
    int beltHeight = 0;                        // in pixels

    int SetupBelt(InventoryControl* inventory, int slotSizeInPixels);  // returns its height
    void Update() override;

    // --- Choosing
    void SelectBeltTool(BeltToolSelection tool);         // at once
    void ToolSlotButtonPressed(BeltToolSelection tool);  // a tap: with a click, and only if it is allowed now
    void BeltSlotButtonPressed();                        // a tap on the block
    void DeselectAllTools();
    void CheckPlayerWeaponChange();  // opens or closes the tool's slot
    void EquipAndSelectWiringTool();

    // --- The block's slot
    void SelectFromBelt(InventoryKey key);  // the drawer's tap on an item
    bool SetBlockItem(InventoryKey key);    // false if it can't be put there
    void SetLastBeltSelection(InventoryKey key);
    void InventoryItemAddedOrRemovedCallback(InventoryKey key);
    void UpdateBeltItemAmountIfNeeded(InventoryKey key, int newAmount, bool isTradingSituation);
    void RefreshBeltItems();
    void TradeHasClosed();  // the item selected for the trade is now in the hand

    Node* GetBeltSlot(int index) const;  // null for none
    int GetActiveSlotCount() const { return extraSlotActive ? 4 : 3; }
    int GetBeltWidthInPixels() const { return GetActiveSlotCount() * slotWidth; }
    int GetBeltHeightInPixels() const { return beltHeight; }
    static BeltToolSelection GetBeltToolSelectionFromToolType(SelectedTool tool);

private:
    static constexpr int slotCount = int(BeltToolSelection::SlotCount);
    static constexpr float slideSpeed = 500;  // pixels a second

    Node* MakeSlot(BeltToolSelection which, int slotSizeInPixels);
    void SetExtraSlot(bool instant);
    void PlaceSlots();
    void LeaveRoomForControls() const;
    void AdjustBeltSlot(Node* slot, InventoryKey key);
    void SwapBeltHighlightSelection(Node* slot);
    void BeltSlotActualAction(bool selectFromInventory, bool itemChanged);
    void ForgetItem();
    bool IsToolSlotButtonPressAllowed(BeltToolSelection tool) const;

    Ref<InventoryControl> parentScript;
    std::array<Ref<Node>, slotCount> beltSlots;
    std::array<float, slotCount> targetX{};
    Ref<Rectangle> plate;
    Ref<Node> currentBeltSelectionHighlight;
    InventoryKey lastKnownPlayerBlockSelection;
    bool extraSlotActive = false, slides = false;
    int slotWidth = 0;
};
