#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "player/record/InventoryItemBase.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/PopupMenuUI.h"
#include "ui/framework/UIDrawer.h"
#include "world/model/BlockType.h"

class Player;
class TextBubble;
enum class OfflineMessageType : std::int32_t;
enum class SpeechBubbleVisualLookType : std::int32_t;

// The chat's drawer at the upper edge of a world's screen, and its text. It shares the screen with the inventory's
// drawer: each pushes the other away. A heads-up display whose layout has none works without it.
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
    static bool IsMuted(const std::string& playerID);  // until the player leaves this world
    static void Mute(const std::string& playerID, const std::string& playerName, bool mute);
    static void MarkFriendMessagesAsSeen();
    // The line in which the player writes to one other.
    static void WritePrivately(const std::string& playerId, const std::string& playerName);
};

// Tells the player what happened while they were away.
class OfflineMessagePopupUI : public PopupMenuUI {
public:
    static void SetOfflineMessagePopupUIValues(OfflineMessageType type, const std::vector<std::string>& parameters);
    static bool ShowPopupIfQueuedAndPossible();
};

// What players say, over their heads. There are fifteen bubbles, which those who speak use in turn.
class SpeechBubble : public Component {
public:
    SpeechBubble();
    SpeechBubble(const SpeechBubble&) = delete;
    ~SpeechBubble() override;

    void Show(Player& owner, const std::string& text, SpeechBubbleVisualLookType look);
    void Hide(bool forced = false);  // its owner then forgets it
    bool IsHidden() const;
    void LateUpdate() override;  // follows its owner

private:
    friend struct SpeechBubbleManager;
    void HideCompleted();
    std::unique_ptr<TextBubble> bubble;
    Ref<Player> player;
};

struct SpeechBubbleManager {
    static SpeechBubble* GetAvailableSpeechBubble();  // null without a screen to show it on
    static void Clear();
};

struct MessageItemUI {
    inline static InventoryRecord messageData;
};

class BSONObject;

namespace Chat {
void TakeClanHistory(const BSONObject& history);  // of the server, at the login
void ForgetClanMessages();
void ForgetFriendMessages();
bool SetThrownMessageWithTool(BlockType bottle, Vector2i mapPoint);
}  // namespace Chat
