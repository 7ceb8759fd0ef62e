// While a container's screen is open, taps on items go to it.
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"

void InventoryControl::StorageUIOpened() {
    storageUIOpen = true;
    drawerParent->toggledObjects.clear();  // the belt stays hidden when the drawer returns after a question
    ResetStorageVariables();
}
void InventoryControl::StorageUIClosed() {
    storageUIOpen = false;
    if (beltControl) drawerParent->toggledObjects = {beltControl->node};
    ResetStorageVariables();
    UpdateInventoryContainerSize();
    ShowBeltAndButton(true);
}
void InventoryControl::ResetStorageVariables() {
    storageWaitingForItem = false;
    storageActionAfterSelection = nullptr;
}
void InventoryControl::PrepareForStorageItemSelection(bool storageSlotSelected,
                                                      std::function<void(InventoryKey)> action) {
    storageWaitingForItem = storageSlotSelected;
    storageActionAfterSelection = std::move(action);
    if (!storageSlotSelected) ResetInventorySelection();
}
bool InventoryControl::IsStorageOpenStatic() {
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    return hud && hud->inventoryControl && hud->inventoryControl->IsStorageOpen();
}
