// The chat: with players in the same world, friends, the clan and everybody, and by notes in bottles.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "client/ui/framework/UIDrawer.h"
#include "engine/scene/Component.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"
#include "model/world/BlockType.h"

class BSONObject;
class ChatTextWindow;
class ExpressionsUI;
class InventoryControl;
class Player;
class TextBubble;
enum class SpeechBubbleVisualLookType : std::int32_t;

// The chat's drawer at the top of a world's screen. It shares the screen with the inventory's drawer: each pushes the
// other away. The strip of expressions hangs below it.
class ChatControl : public UIDrawer {
public:
    enum class ChatTab : std::uint8_t { Default, Clan };

    bool isFading = false;  // it covers the HUD's buttons

    void FindComponents() override;
    Node* ProvideDrawButtonParent() override;
    void Setup() override;
    void SetVisibilityStates() override;
    void CheckElementPositions() override;
    void HideWithAnimationIfVisible(bool instant) override;
    float GetDrawerYLerpValue() override;
    void FullHide() override;
    void MoveByFullScreen(bool show) override;
    void GlowDragButton(bool glowOn) override;
    void DrawerButtonClicked() override;
    void MoveToKeyboardShortcutPosition();
    bool OnDrawerDrag(const PointerEvent& event) override;
    void OnDrawerEndDrag(const PointerEvent& event) override;
    void KeepGapAbove(float inventoryY);                // in screen pixels
    void ForgetPush() { inventoryBeforePush.reset(); }  // the player has moved the inventory since
    void SavePosition();
    void MoveToSavedPosition();
    static void CleanUp();  // when the world is left

    // --- The clan's chat has a tab of its own
    void FormatChatTabs();  // after the player has joined or left a clan
    ChatTab GetActiveTab() const { return activeTab; }
    ChatTextWindow& WindowOf(ChatTab tab) const;
    static GameplayUI* Hud() { return parentUi; }

    // --- Its strips and menus
    void ShowEventCountdownBG(bool show);
    void UpdateEventCountdownBG();
    float GetEventCountdownBGHeight() const;
    void SetStatsContainerItemsVisible(bool visible);
    void OnExpressionsMenuButtonClicked();
    bool CloseExpressionsMenu();  // false when it isn't open
    void ResizeExpressionsMenu(BlockType familiar);

    // --- Another menu may use the strip, until a screen covers it. `ended` is called when the strip is taken back.
    Node* GetStrip() const;
    bool LendStrip(Node* guest, std::function<void()> ended);  // false while it slides
    void EndGuest();                                           // and the strip closes

    void LateUpdate() override;

private:
    using End = UIDrawerLayoutElement::End;
    void Snap();
    void ShowTab(ChatTab tab);
    void CloseExpressions(bool instant);
    void ForgetGuest();
    void FillStrip();                    // with the guest, or the expressions
    void ShowExpressionsButton() const;  // pressed while the strip is open
    void PushInventory();
    void RememberInventory(const InventoryControl& inventory);
    float HighestForInventory() const;
    bool HasRoomFor(const InventoryControl& inventory, float y) const;
    void MakeRoomForTyping();
    void UpdateMineStatistics();
    void DoTweenBasedOnInventoryDrawerPos();
    float GetMenuPositionOffsets() const;  // the open strip's height

    std::unique_ptr<UIDrawerLayoutElement> expressionMenu;
    Ref<ExpressionsUI> expressions;
    Ref<Node> guest;
    std::function<void()> guestEnded;
    Ref<Rectangle> windows, strip, tabs, eventCountdown;
    Ref<Node> mineStatistics;
    Ref<ChatTextWindow> general, clan;
    inline static ChatTab activeTab = ChatTab::Default;  // kept when the HUD is recreated
    std::optional<float> heightBeforeTyping;
    std::optional<float> inventoryBeforePush;  // its height
    float chatScale = 1;
    bool actionButtonsShown = true, exitButtonShown = true, wasExpressionMenuOpen = false, showsMineStatistics = true;
};

// What the player says. Without a chat on the screen these do nothing.
struct ChatUI {
    static void SendLogMessage(const std::string& message);  // a line from the game itself, or the key of its text
    static void SendMinigameMessage(const std::string& message);
    static void SubmitPetCommandChatMessage(int petID, const std::string& text);
    static void Broadcast(Vector2i radio, int frequency, const std::string& text);  // in tenths of a megahertz
    static bool IsMuted(const std::string& playerID);  // until the player leaves this world
    static void Mute(const std::string& playerID, const std::string& playerName, bool mute);
    static void ShowReportedMessage(const std::string& reported);
    // Opens the text entry for a private message.
    static void WritePrivately(const std::string& playerId, const std::string& playerName);
    static bool TextFieldClicked(bool wasChannelButton);  // returns whether the text entry is open now
};

// A speech bubble above a player's head. There are fifteen, which are used in turn.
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
    void LeaveSpeaker();
    std::unique_ptr<TextBubble> bubble;
    Ref<Player> player;
};

struct SpeechBubbleManager {
    static void Make();
    static SpeechBubble* GetAvailableSpeechBubble();  // null without a screen to show it on
    static void Clear();
};

struct MessageItemUI {
    inline static InventoryRecord messageData;
};

namespace Chat {
std::string ReadyToShow(const std::string& written);  // a player's words, without tags of their own
void TakeClanHistory(const BSONObject& history);      // from the server, at login
void ForgetClanMessages();
void ForgetFriendMessages();
void ShowOfflineMessages();  // what happened while the player was away, as soon as nothing else is open
void ForgetOfflineMessages();
bool SetThrownMessageWithTool(BlockType bottle, Vector2i mapPoint);
}  // namespace Chat
