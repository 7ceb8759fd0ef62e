// The heads-up display: the screen at the bottom of the stack while the player is in a world. Its functions are split
// by topic: GameplayUI.cpp (set-up, frame, counters), HudButtons.cpp, HudControls.cpp (movement and action controls,
// notch), HudFading.cpp, HudBuff.cpp, HudBattle.cpp, HudBadges.cpp.
#pragma once
#include "base/Time.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/widgets/HoppingBadge.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "model/world/BlockType.h"

class AchievementUnlockedNotification;
class BattleOnOffNotification;
class ChatControl;
class GameplayUISpecialTimer;
class InventoryControl;
class Progressbar;
class ZoomSlider;
enum class TutorialState : std::int32_t;

enum class UIActionButtonName : std::int32_t { MoveRightButton = 1, MoveLeftButton, JumpButton, UseButton };

// What the controls are for at the moment.
enum class MovementAndActionButtonState : std::uint8_t {
    Default,                  // walking
    Fishing,                  // the line is out
    FishingWithFishOn,        // a fish bites
    FishingMinigame,          // the player fights it
    FishingMinigameLandState  // it can be landed
};

struct HudParts {
    Ref<InventoryControl> inventoryControl;
    Ref<ChatControl> chatControl;

    Ref<Button> settingsButton, playerListsButton, journalButton, shopAndGemsButton, bcButton;
    Ref<Image> settingsIcon, battleHourIcon, friendsNotificationIcon;
    Ref<Image> questsIcon, journalNotificationIcon, journalBotNotification, journalBotNotificationBot;
    Ref<Label> gemAmountText, bcAmountText, raceTimerLabel;
    Ref<Image> freeGemsAdImage;
    Ref<AchievementUnlockedNotification> achievementNotification;

    Ref<Button> chatButton, expressionsButton, zoomButton, buffIconButton;
    Ref<Image> chatIcon, expressionsIcon, expressionNotifyIcon;
    Ref<Layout> channelSettingsGroup;
    Ref<Image> channelSettingsGroupArrow;
    Ref<Image> buffDurationRing, buffTooltip;
    Ref<Label> buffTooltipLabel;
    Ref<ZoomSlider> zoomSlider;

    Ref<Progressbar> xpProgressBar;
    Ref<Image> xpProgressBarHighlight;

    Ref<Node> moveAndActionButtonsParent;
    Ref<Image> exitButton, leftMoveButton, leftMoveIcon, rightMoveButton, rightMoveIcon;
    Ref<Image> jumpButton, jumpIcon, actionButton, actionIcon;
    Ref<Label> exitButtonLabel;

    Ref<Node> drawInventoryButton;
    Ref<Image> fullInventoryVeil;

    // The four groups of controls that keep clear of a screen's notch.
    Ref<Rectangle> leftRectTransform, rightRectTransform, moveRectTransform, actionRectTransform;
};

struct HudBattleParts {
    Ref<Rectangle> battleBorder;
    Ref<BattleOnOffNotification> battleOnOffNotification;
    Ref<Button> specialMenuButton;
    Ref<Node> specialNotification;  // carries a GameplayUISpecialNotification of the world's kind
    Ref<GameplayUISpecialTimer> specialMenuTimer;
    Tween specialMenuButtonTween;
    float rightButtonsBattleOffset = 0;  // how far the right column moves down for the special button
};

// The buttons at the top form five rows, which fade where the inventory drawer covers them.
struct HudFades {
    static constexpr int rowCount = 5;
    std::array<Tween, rowCount> topHudButtonsTweens;
    Tween actionButtonsTweens, exitButtonTweens;
    Tween controlScaleOutTweens, controlScaleInTweens;
    float movementButtonsFullAlpha = 1, actionButtonsFullAlpha = 1;  // the most that the control mode allows
    float fullInventoryMaxAlpha = 0;
};

class GameplayUI : public BaseMenuUI, public HudParts, public HudBattleParts, public HudFades {
public:
    MovementAndActionButtonState movementAndActionButtonState = MovementAndActionButtonState::Default;

    void RegisterListeners() override;
    void RemoveListeners() override;
    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void SetupMenu(int width, int height) override;
    void SetPlayerMenuStatusIcon(bool iconOn) override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    void Start() override;
    void Update() override;

    // --- Counters, experience, buttons' looks (GameplayUI.cpp)
    void UpdateGemAmount(int amount);
    void UpdateBCAmount(int amount);
    void ForceUpdateGemAmount();
    void ForceUpdateBCAmount();
    void UpdateXPProgressBar(bool doHighlight);
    void ForceSetXPProgressBarValue(float value);
    void DoXPProgressBarLevelUp();
    void SetXPProgressBarWidth(float xScale);
    void UpdateOptionsButtonImage(bool showLevelUp);
    void EnableRaceTimer(bool enable);
    void UpdateRaceTimer(double seconds);
    void SetChatButtonImage(bool on);
    void SetupZoomSlider();

    ChatControl* GetChatControl() const { return chatControl; }
    InventoryControl* GetInventoryControl() const { return inventoryControl; }
    AchievementUnlockedNotification* GetAchievementNotification() const { return achievementNotification; }
    Layout* GetChannelSettingsGroup() const { return channelSettingsGroup; }
    Button* GetChatButton() const { return chatButton; }
    Node* GetOptionsButtonIconTransform() const;
    Node* GetJournalButtonIconTransform() const;

    // --- Buttons (HudButtons.cpp)
    void OnButtonDownNew(int button);
    void OnButtonUpNew(int button);
    void SettingsButtonClicked();
    void PlayerListsButtonClicked();
    void QuestsButtonClicked();
    void ShopAndGemsButtonClicked();
    void ShopAndRediDoresButtonClicked();
    void SpecialButtonClicked();
    void ChatButtonClicked();
    void ExpressionsButtonClicked();
    void ZoomButtonClicked();
    void ZoomButtonDragged(int finger);
    void BuffIconClicked();

    // --- Where the controls are (HudControls.cpp)
    void SetupControlButtons();
    void UpdateControlButtonLayout();
    void UpdateButtonXOffsets();
    float GetButtonXOffsets(const Rectangle* group) const;
    void ActivateControlButtons(bool activate);
    void SetYForMovementAndActionButtons(float yPos);
    float GetMovementButtonsHeight() const;
    float GetUIElementPointYPosition(int row) const;  // the lower edge of a row of buttons, 0 the topmost
    Rectangle* GetActionButtonTransform() const;
    void SetLeftMoveAlpha(float alpha);
    void SetRightMoveAlpha(float alpha);
    void SetJumpAlpha(float alpha);
    void SetActionAlpha(float alpha);
    void HideButtonsForTutorial();
    void ShowButtonsForTutorial(TutorialState tutorialState);

    // --- How visible they are (HudFading.cpp). `enabled` buttons take input again once the fade ends. A fade that is
    // still running is completed first.
    void SetFadeLevelForTopHudButtonsTween(int row, float alpha, bool enabled);
    void SetFadeLevelForActionButtonsTween(float alpha, bool enabled);
    void SetFadeLevelForExitButtonTween(float alpha, bool enabled);
    void FadeMainUIButtons(float alpha);
    void MoveUIDrawers(bool show);
    void SetFullInventoryAlpha(float delta);  // of the veil behind an inventory that fills the screen
    bool IsMovementAndActionButtonTweenRunning() const;

    // --- Battles and special worlds (HudBattle.cpp)
    void SetupSpecialButtonAndNotification();
    void ActivateBattleMode();
    void DeactivateBattleMode();
    void SetSpecialTimerProgress(float value);
    void PlayerSpecialTimerEffect();

    // --- Badges (HudBadges.cpp)
    void ShowFriendsNotification(bool show);
    void ShowQuestNotification(bool show);
    void ShowAchievementsNotificationIcon(bool show);

private:
    void ScaleUIParents();
    void UpdateBuffIcon();
    void FlashXPProgressBar(float seconds);

    void BindButtons();
    bool TakePress() const;  // whether buttons may act; if so, it plays a click
    void OpenOptionsOrLevelUp();
    void OpenGemShop(const std::string& product);
    void HandleKeys();
    void FollowFingersOnControls();

    std::vector<Node*> RowOf(int row) const;
    Tween Fade(const std::vector<Tween>& fades, const std::vector<Node*>& pieces, bool enabled);
    void SlideRightButtons(bool down, std::function<void()> afterwards = {});
    void ShowBattleLook();

    void RefreshBadges();  // according to what needs the player's attention
    void RefreshQuestBadge();
    void ShowJournalBadge();
    void ShowFreeGemsBadge();
    void UpdateBattleHour();
    void PulseBadges();

    HoppingBadge friendsBadge, journalBadge, expressionsBadge;
    bool questNotificationNeeded = false, achievementNotificationNeeded = false;
    DateTime buffClickTime;
    BlockType shownBuff{};         // the potion that caused it
    double shownBuffsSeconds = 0;  // its total duration, which is longer than usual on some weekends
    Tween xpFlash;
    float originalChannelSettingsGroupY = 0;
    float friendListRequestTimer = 14;
    float leftControlLocalX = 0, rightControlLocalX = 0;
    std::array<int, 10> controlsOfFingers{};  // counted from 1; 0: none; -1: the next one that the finger touches
    std::array<bool, 4> heldControls{};       // right, left, jump, action
};
