// The chat's drawer at the upper edge of a world's screen, and its text. It shares the screen with the inventory's
// drawer: each pushes the other away. A heads-up display whose layout has none works without it.
#pragma once
#include "player/record/InventoryKey.h"
#include "ui/framework/UIDrawer.h"

class ChatControl : public UIDrawer {
public:
    bool isFading = false;        // it covers the display's buttons
    bool allowGapUpdate = false;  // the inventory may push it

    void LinkToInventory();
    void AlignDrawButtonToInventory();
    void KeepGapAbove(float inventoryY);  // in screen pixels
    void SavePosition();
    void MoveToSavedPosition();
    void CleanUp();

    // --- Its strips and menus
    void ShowEventCountdownBG(bool show);
    void UpdateEventCountdownBG();
    float GetEventCountdownBGHeight() const;
    void SetStatsContainerItemsVisible(bool visible);
    bool OnExpressionsMenuButtonClicked();  // whether the menu is open now
    void ResizeExpressionsMenu(BlockType familiar);
    void InventoryItemAddedOrRemoved(InventoryKey key);  // for the lists of food and medicine
    void ClosePetScrollUI();
};

class ChatUI : public Component {
public:
    bool TextFieldClicked(bool wasChannelButton);  // whether the text entry is open now
    void ClearHighlight();
};
