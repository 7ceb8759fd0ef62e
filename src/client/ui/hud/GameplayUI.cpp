#include "client/ui/hud/GameplayUI.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "features/chat/Chat.h"
#include "features/clans/Clans.h"
#include "features/friends/Friends.h"
#include "features/quests/Quests.h"
#include "features/trade/Trade.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Avatar.h"
#include "model/config/Device.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/MinigameRequests.h"

namespace {
const ScreenMaker<GameplayUI> ENTRY{Screen::GameplayUI};
}  // namespace

void GameplayUI::FindOwnComponents() {
    const auto find = [this]<class T>(Ref<T>& part, std::string_view path) {
        part = FindComponent<T>(path);
        if (!part) throw std::runtime_error(fmt::format("\"{}\" lacks a component that the display needs", path));
    };
    const auto place = [this](Ref<Rectangle>& part, std::string_view path) { part = FindGameObject(path)->rectangle; };
    inventoryControl = FindGameObject("-- Inventory Drawer --/InventoryDrawer")->GetOrAddComponent<InventoryControl>();
    drawInventoryButton = FindGameObject(inventoryControl->node, "UIDrawerButtonX");
    chatControl = FindGameObject("-- Chat Drawer --/ChatDrawer")->GetOrAddComponent<ChatControl>();
    place(battleBorder, "BattleModeBorder");
    battleOnOffNotification =
        FindGameObject("-- Top Items --/BattleNotificationContainer")->GetOrAddComponent<BattleOnOffNotification>();

    const std::string left = "-- Left Buttons --/", right = "-- Right Buttons --/";
    find(settingsButton, left + "SettingsButtonContainer/SettingsButtonX");
    find(settingsIcon, left + "SettingsButtonContainer/SettingsButtonX/Icon");
    find(battleHourIcon, left + "SettingsButtonContainer/SettingsButtonX/CardNotification");
    achievementNotification = FindGameObject(left + "SettingsButtonContainer/AchievementUnlockedNotification")
                                  ->GetOrAddComponent<AchievementUnlockedNotification>();
    find(playerListsButton, left + "PlayerListsButtonX");
    find(friendsNotificationIcon, left + "PlayerListsButtonX/Notification");
    find(journalButton, left + "JournalContainer/JournalButton");
    find(questsIcon, left + "JournalContainer/JournalButton/Icon");
    find(journalNotificationIcon, left + "JournalContainer/JournalButton/Notification");
    find(journalBotNotification, left + "JournalContainer/BotNotification");
    find(journalBotNotificationBot, left + "JournalContainer/BotNotification/BotIcon");
    find(shopAndGemsButton, left + "ShopAndGemsButtonX");
    find(freeGemsAdImage, left + "ShopAndGemsButtonX/FreeGems");
    find(gemAmountText, left + "GemsAmount");
    find(bcButton, left + "RediDoresButton");
    find(bcAmountText, left + "BCAmount");
    find(raceTimerLabel, left + "RaceTimer");

    find(specialMenuButton, right + "SpecialMenuButtonContainer/SpecialMenuButtonX");
    specialNotification = FindGameObject(right + "SpecialMenuButtonContainer/SpecialNotification");
    find(chatButton, right + "ChatButtonContainer/ChatButtonX");
    find(chatIcon, right + "ChatButtonContainer/ChatButtonX/Icon");
    channelSettingsGroup = FindGameObject(right + "ChatButtonContainer/ChannelSettings")->rectangle->layout;
    find(channelSettingsGroupArrow, right + "ChatButtonContainer/ChannelSettings/Arrow");
    originalChannelSettingsGroupY = channelSettingsGroupArrow->node->Parent()->LocalPosition().y;
    find(expressionsButton, right + "ExpressionsButtonX");
    find(expressionsIcon, right + "ExpressionsButtonX/Icon");
    find(expressionNotifyIcon, right + "ExpressionsButtonX/Notification");
    find(zoomButton, right + "ZoomButtonX");
    find(buffIconButton, right + "BuffIcon");
    find(buffDurationRing, right + "BuffIcon/BuffDuration");
    find(buffTooltip, right + "BuffIcon/BuffTooltip");
    find(buffTooltipLabel, right + "BuffIcon/BuffTooltip/Label");
    find(xpProgressBar, "-- Top Items --/XPBar");
    find(xpProgressBarHighlight, "-- Top Items --/XPBar/Highlight");

    const std::string controls = "MoveAndActionButtonsParent/";
    moveAndActionButtonsParent = FindGameObject("MoveAndActionButtonsParent");
    find(exitButton, controls + "-- Movement Buttons --/ExitButton");
    find(exitButtonLabel, controls + "-- Movement Buttons --/ExitButton/Label");
    find(leftMoveButton, controls + "-- Movement Buttons --/LeftMoveButtonX");
    find(leftMoveIcon, controls + "-- Movement Buttons --/LeftMoveButtonX/Icon");
    find(rightMoveButton, controls + "-- Movement Buttons --/RightMoveButtonX");
    find(rightMoveIcon, controls + "-- Movement Buttons --/RightMoveButtonX/Icon");
    find(jumpButton, controls + "-- Action Buttons --/JumpButtonX");
    find(jumpIcon, controls + "-- Action Buttons --/JumpButtonX/Icon");
    find(actionButton, controls + "-- Action Buttons --/ActionButtonX");
    find(actionIcon, controls + "-- Action Buttons --/ActionButtonX/Icon");
    find(fullInventoryVeil, "FullInventoryVeil");

    place(leftRectTransform, "-- Left Buttons --");
    place(rightRectTransform, "-- Right Buttons --");
    place(moveRectTransform, controls + "-- Movement Buttons --");
    place(actionRectTransform, controls + "-- Action Buttons --");
    BindButtons();
}

void GameplayUI::SetLocalizedTexts() { exitButtonLabel->SetText(Text("EXIT")); }

void GameplayUI::RegisterListeners() {
    PlayerData::gemAmountChangedNew.Add(this, [this](int amount) { UpdateGemAmount(amount); });
    PlayerData::rediDoreAmountChanged.Add(this, [this](int) { ForceUpdateBCAmount(); });
    PlayerData::inventoryItemAmountChanged.Add(this, [this](InventoryKey, int, int) { RefreshQuestBadge(); });
    PlayerData::inventoryItemAddedOrRemoved.Add(this, [this](InventoryKey) { RefreshQuestBadge(); });
}

// The badges, notices and most listeners end with the display itself.
void GameplayUI::RemoveListeners() {
    if (!isMenuSetupDone) return;  // its layout lacks a part
    if (BrindleInputField::IsOpen()) {
        BrindleInputField::ClearCallbacks();
        BrindleInputField::Close();
    }
    for (std::size_t i = 0; i < heldControls.size(); i++)  // otherwise they would stay pressed
        if (heldControls[i]) OnButtonUpNew(int(i) + 1);
    if (inventoryControl) inventoryControl->SavePosition();
    if (chatControl) chatControl->SavePosition();
    FloatingUIElementUtility::ClearZoomLevelChangedEvents();
}

// --- Set-up

void GameplayUI::ScaleUIParents() {
    const float global = globalScaleFactor(), buttons = globalScaleFactorForButtons();
    node->rectangle->Fill();
    for (const char* group : {"-- Top Items --", "-- Chat Drawer --", "-- Inventory Drawer --"})
        FindGameObject(group)->SetLocalScale({global, global});
    for (const Ref<Rectangle>& group : {leftRectTransform, rightRectTransform, moveRectTransform, actionRectTransform})
        group->node->SetLocalScale({buttons, buttons});
    rightButtonsBattleOffset = specialMenuButton->node->rectangle->Height() * buttons * -1.21f;
}

namespace {
// The experience bar is about as wide as the belt.
float WidthOfExperienceBar(int height) {
    constexpr std::array<float, 4> factors{
        ConfigData::playerXPBarWidthScaleTiny, ConfigData::playerXPBarWidthScaleSmall,
        ConfigData::playerXPBarWidthScaleMedium, ConfigData::playerXPBarWidthScaleLarge};  // by slot size
    std::size_t size = std::size_t(ConfigData::slotSizeSetting);
    if (size >= factors.size()) {
        const std::vector<int> allowed = ScreenScale::GetAllowedSlotSizes(height);
        const auto usual = std::find_if(allowed.begin(), allowed.end(), [&](int index) {
            return ScreenScale::slotSizes[std::size_t(index)] == ScreenScale::GetDefaultSizeOfSlotInPixels(height);
        });
        size = usual == allowed.end() ? 0 : std::size_t(usual - allowed.begin());
    }
    return factors[size] / ScreenScale::globalScaleFactor();
}
}  // namespace

void GameplayUI::SetupMenu(int width, int height) {
    ScaleUIParents();
    SetupControlButtons();
    UIDrawer::SetupDrawers(width, height, this);
    if (chatControl) chatControl->SetupMenu();
    inventoryControl->SetupMenu();
    if (Tutorial::IsUnderWay() && ControllerHelper::networkClient) {
        Tutorial::Begin();
        HideButtonsForTutorial();
    }
    SetXPProgressBarWidth(WidthOfExperienceBar(height));
    fullInventoryMaxAlpha = fullInventoryVeil->color.a;
    SetFullInventoryAlpha(0);

    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    const bool competes = player->IsPlayerCompetingInAFishingTournament();
    if (competes)
        OutgoingMessages::SendGetFishingTournamentPrizesAndWinners(
            {.rules = true, .entryFees = true, .entryDurations = true});
    if (chatControl) chatControl->ShowEventCountdownBG(competes);
    ForceUpdateGemAmount();
    ForceUpdateBCAmount();
    if (!player->achievementState.HasClaimedAllRewards()) AchievementsUI::MarkAchievementsUnclaimed();
    battleOnOffNotification->Setup();
    achievementNotification->Setup();
    SetupSpecialButtonAndNotification();
    RefreshBadges();
    UpdateXPProgressBar(false);
    UpdateOptionsButtonImage(player->lastLevelClaim < player->xpLevel);
}

void GameplayUI::Start() {
    ShowFreeGemsBadge();
    ControllerHelper::gameplayUI = this;
    if (ClanListUI::IsClanNotificationRequired()) ClanListUI::ShowNotificationIcon(true);
    SetupZoomSlider();
}

void GameplayUI::SetPlayerMenuStatusIcon(bool) { BaseMenuUI::SetPlayerMenuStatusIcon(false); }

void GameplayUI::Update() {
    if (chatControl) chatControl->UpdateEventCountdownBG();
    if (friendListRequestTimer > 0) {
        friendListRequestTimer = std::max(0.0f, friendListRequestTimer - Clock::deltaTime);
        if (friendListRequestTimer == 0) FriendsUI::RequestFriendList();
    }
    UpdateBattleHour();
    UpdateBuffIcon();
    PulseBadges();
    FollowFingersOnControls();
    HandleKeys();
}

// --- Counters

void GameplayUI::UpdateGemAmount(int amount) {
    gemAmountText->SetText(TextManager::SeparateThousandsWithSpaces(amount));
}
void GameplayUI::UpdateBCAmount(int amount) { bcAmountText->SetText(TextManager::SeparateThousandsWithSpaces(amount)); }
void GameplayUI::ForceUpdateGemAmount() {
    if (StaticPlayer::playerData) UpdateGemAmount(StaticPlayer::playerData->gems);
}
void GameplayUI::ForceUpdateBCAmount() {
    if (StaticPlayer::playerData) UpdateBCAmount(StaticPlayer::playerData->bc - TradeUIUtility::OfferedCoins());
}

void GameplayUI::UpdateXPProgressBar(bool doHighlight) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player || !xpProgressBar) return;
    const float inLevel = float(ConfigData::GetXPAmountInCurrentLevel(player->xpLevel, player->xpAmount));
    const float wholeLevel = float(ConfigData::GetXPAmountFromCurrentLevelToNextLevel(player->xpLevel));
    const bool isHighest = player->xpLevel >= ConfigData::xpMaxLevel && inLevel <= 0;
    xpProgressBar->SetProgress(isHighest ? 1 : wholeLevel > 0 ? std::max(0.0f, inLevel / wholeLevel) : 0);
    SetLabel("-- Top Items --/XPLevel", std::to_string(player->xpLevel));
    if (doHighlight) FlashXPProgressBar(0.4f);
}
void GameplayUI::ForceSetXPProgressBarValue(float value) { xpProgressBar->SetProgress(value); }
void GameplayUI::DoXPProgressBarLevelUp() {
    UpdateXPProgressBar(false);  // the star's number
    xpProgressBar->SetProgress(0);
    constexpr float beat = 0.5f, beats = 2.75f, beatsToNotice = 1.5f;  // in seconds
    const auto glow = [this](float beatsSoFar) {
        constexpr float turn = 2 * std::numbers::pi_v<float>;
        xpProgressBarHighlight->SetAlpha((std::sin(turn * beatsSoFar) + 1) / 2);
    };
    xpFlash.Drop();  // it would disturb the glow
    Tweens::Number(this, 0, beats, beats * beat, glow).With(Ease::Linear).WhenDone(this, [this] {
        UpdateXPProgressBar(false);
    });
    Tweens::Pause(this, beatsToNotice * beat).WhenDone(this, [this] {
        const bool canClaim = StaticPlayer::playerData->lastLevelClaim < StaticPlayer::playerData->xpLevel;
        UpdateOptionsButtonImage(canClaim);
        if (canClaim) achievementNotification->ShowLevelUp();
    });
}
void GameplayUI::FlashXPProgressBar(float seconds) {
    xpFlash.Drop();
    xpProgressBarHighlight->SetAlpha(0.8f);
    xpFlash = Tweens::Alpha(xpProgressBarHighlight.Get(), 0, seconds).With(Ease::Linear);
}
// Keeps the star at the bar's left end.
void GameplayUI::SetXPProgressBarWidth(float xScale) {
    Node* bar = xpProgressBar->node;
    bar->SetLocalScale({xScale, bar->LocalScale().y});
    const float leftEnd = bar->LocalPosition().x - bar->rectangle->Width() * xScale / 2;
    for (const char* piece : {"-- Top Items --/XPStar", "-- Top Items --/XPLevel"}) {
        Node* part = FindGameObject(piece);
        part->SetLocalPosition({leftEnd, part->LocalPosition().y});
    }
}

void GameplayUI::UpdateOptionsButtonImage(bool showLevelUp) {
    settingsButton->GetComponent<Image>()->SetSprite(showLevelUp ? "ui/hud/ButtonPressed" : "ui/hud/Button");
    settingsIcon->SetSprite(showLevelUp ? "ui/hud/LevelUp" : "ui/hud/Options");
}

void GameplayUI::EnableRaceTimer(bool enable) { raceTimerLabel->node->SetActive(enable); }
void GameplayUI::UpdateRaceTimer(double seconds) {
    EnableRaceTimer(true);
    raceTimerLabel->SetText(TextManager::GetTimerStringFromMilliseconds(int(seconds * 1000)));
}

void GameplayUI::SetChatButtonImage(bool on) {
    chatButton->GetComponent<Image>()->SetSprite(on ? "ui/hud/ButtonPressed" : "ui/hud/Button");
    chatIcon->SetAlpha(on ? 0.6f : 1);
    Node *arrow = channelSettingsGroupArrow->node, *channels = arrow->Parent();
    channels->SetActive(on);
    if (!on) return;
    const float down = specialMenuButton->node->Parent()->IsActiveSelf() ? rightButtonsBattleOffset : 0;
    channels->SetLocalPosition({channels->LocalPosition().x, originalChannelSettingsGroupY - down});
    arrow->SetPosition({arrow->Position().x, chatButton->node->rectangle->OnScreen().Center().y});
}

Node* GameplayUI::GetOptionsButtonIconTransform() const { return settingsIcon ? settingsIcon->node : nullptr; }
Node* GameplayUI::GetJournalButtonIconTransform() const { return questsIcon ? questsIcon->node : nullptr; }
