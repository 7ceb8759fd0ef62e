/*
 * Runs the heads-up display: finds its parts by path, shows the player's counters, level and
 * current buff, and answers the back key. FindOwnComponents has to come first, because the other
 * methods use the parts without looking them up. SetupMenu fills the counters once from the
 * player's record; after that the listeners pass on new amounts. Update polls what has no event
 * here: the buff, the friend list's countdown and the keys.
 */
#include "ui/hud/GameplayUI.h"

#include <algorithm>
#include <cmath>

#include "config/Device.h"
#include "config/Limits.h"
#include "config/rules/Consumables.h"
#include "config/rules/PlayerRules.h"
#include "config/text/ItemTexts.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "data/Recipes.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/transport/BrindleTime.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/BrindleInputField.h"
#include "ui/framework/FloatingUIElementUtility.h"
#include "ui/framework/RootUI.h"
#include "ui/inventory/BeltControl.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/sprites/UISpriteStorage.h"
#include "ui/widgets/Progressbar.h"
#include "world/controller/WorldController.h"

namespace {
const ScreenMaker<GameplayUI> maker{Screen::GameplayUI};
constexpr double buffTooltipDurationInSeconds = 3.5;
constexpr float friendListRequestDelay = 14;

// Gives red, green, blue and alpha as two digits apiece, for a colour tag. Adding 0.5 rounds to
// the nearest: a part of 0.5 gives 127.5 + 0.5 = 128, which is 80.
std::string Hexadecimal(Color color) {
    const auto byte = [](float part) { return int(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}
}  // namespace

void GameplayUI::FindOwnComponents() {
    // The type of the member decides which component is looked for, so changing a member's type in
    // the header changes the search too.
    const auto find = [this]<class T>(Ref<T>& part, std::string_view path) { part = FindComponent<T>(path); };
    // Uses what it finds at once, so a path given to place has to exist in the layout.
    const auto place = [this](Ref<Rectangle>& part, std::string_view path) { part = FindGameObject(path)->rectangle; };
    // The layout may bring the control along or leave it out; either way there is one afterwards.
    inventoryControl = FindGameObject("-- Inventory Drawer --/InventoryDrawer")->GetOrAddComponent<InventoryControl>();

    const std::string left = "-- Left Buttons --/", right = "-- Right Buttons --/";
    find(settingsButton, left + "SettingsButtonContainer/SettingsButtonX");
    find(settingsIcon, left + "SettingsButtonContainer/SettingsButtonX/Icon");
    find(battleHourIcon, left + "SettingsButtonContainer/SettingsButtonX/CardNotification");
    find(playerListsButton, left + "PlayerListsButtonX");
    find(playerListsIcon, left + "PlayerListsButtonX/Icon");
    find(friendsNotificationIcon, left + "PlayerListsButtonX/Notification");
    find(journalContainer, left + "JournalContainer/JournalButton");
    find(questsButton, left + "JournalContainer/JournalButton");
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

    place(rightButtonsParent, "-- Right Buttons --");
    find(specialMenuButton, right + "SpecialMenuButtonContainer/SpecialMenuButtonX");
    find(chatButton, right + "ChatButtonContainer/ChatButtonX");
    find(chatIcon, right + "ChatButtonContainer/ChatButtonX/Icon");
    find(expressionsButton, right + "ExpressionsButtonX");
    find(expressionsIcon, right + "ExpressionsButtonX/Icon");
    find(expressionNotifyIcon, right + "ExpressionsButtonX/Notification");
    find(zoomButton, right + "ZoomButtonX");
    find(buffIconButton, right + "BuffIcon");
    find(buffDurationRingBG, right + "BuffIcon/BuffDurationBG");
    find(buffDurationRing, right + "BuffIcon/BuffDuration");
    find(buffTooltip, right + "BuffIcon/BuffTooltip");
    find(buffTooltipLabel, right + "BuffIcon/BuffTooltip/Label");
    find(xpProgressBar, "-- Top Items --/XPBar");

    const std::string controls = "MoveAndActionButtonsParent/";
    moveAndActionButtonsParent = FindGameObject("MoveAndActionButtonsParent");
    find(exitButton, controls + "-- Movement Buttons --/ExitButton");
    find(exitButtonIcon, controls + "-- Movement Buttons --/ExitButton/Icon");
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
    // Comes last, since the buttons have to be found before they can be bound.
    BindButtons();
}

void GameplayUI::SetLocalizedTexts() { exitButtonLabel->SetText(TextManager::GetLocalizedText("EXIT")); }

// The handlers work with the amounts that the events carry. The display is given as the owner of
// the listeners.
void GameplayUI::RegisterListeners() {
    PlayerData::gemAmountChangedNew.Add(this, [this](int amount) { UpdateGemAmount(amount); });
    PlayerData::rediDoreAmountChanged.Add(this, [this](int amount) { UpdateBCAmount(amount); });
    PlayerData::inventoryItemAmountChanged.Add(this, [this](InventoryKey key, int newAmount, int difference) {
        UpdateUIOnItemAmountChanged(key, std::int16_t(newAmount), difference);
    });
    PlayerData::inventoryItemAddedOrRemoved.Add(this, [this](InventoryKey key) { UpdateUIOnItemAddedOrRemoved(key); });
}

void GameplayUI::RemoveListeners() {
    // The callbacks go first: Close would otherwise call onClose while the display is being taken
    // down.
    if (BrindleInputField::IsOpen()) {
        BrindleInputField::ClearCallbacks();
        BrindleInputField::Close();
    }
    if (inventoryControl) inventoryControl->SavePosition();
    FloatingUIElementUtility::ClearZoomLevelChangedEvents();
}

// --- Set-up

void GameplayUI::ScaleUIParents() {
    // Two scales: the top items and the drawer follow the general one, the four groups of buttons
    // their own. The width of the experience bar counts on this general scale.
    const float global = globalScaleFactor(), buttons = globalScaleFactorForButtons();
    node->rectangle->Fill();
    for (const char* group : {"-- Top Items --", "-- Inventory Drawer --"})
        FindGameObject(group)->SetLocalScale({global, global});
    for (const Ref<Rectangle>& group : {leftRectTransform, rightRectTransform, moveRectTransform, actionRectTransform})
        group->node->SetLocalScale({buttons, buttons});
}

namespace {
// The experience bar is about as wide as the belt.
float WidthOfExperienceBar(int height) {
    constexpr std::array<float, 4> factors{0.56f, 0.8f, 1.15f, 1.43f};  // by slot size
    // A setting outside 0 to 3 leaves the choice to the screen's height. The cast makes a negative
    // setting huge, so it takes the same way.
    std::size_t size = std::size_t(ConfigData::slotSizeSetting);
    if (size >= factors.size()) {
        const std::vector<int> allowed = ScreenScale::GetAllowedSlotSizes(height);
        const auto usual = std::find_if(allowed.begin(), allowed.end(), [&](int index) {
            return ScreenScale::slotSizes[std::size_t(index)] == ScreenScale::GetDefaultSizeOfSlotInPixels(height);
        });
        // The factor goes by the place in the allowed list, not by the size's own index. With 1, 2
        // and 3 allowed and 2 as the usual one, the place is 1 and the factor 0.8. A usual size
        // that isn't allowed falls back to the first factor.
        size = usual == allowed.end() ? 0 : std::size_t(usual - allowed.begin());
    }
    // The bar's group is already scaled by the same factor, so dividing here cancels it. At a
    // global scale of 2, 1.15 becomes 0.575 and is shown as 1.15.
    return factors[size] / ScreenScale::globalScaleFactor();
}
}  // namespace

// Brings the parts to a neutral state first, with badges, timer and exit button hidden, and then
// shows what the player's record calls for.
void GameplayUI::SetupMenu(int width, int height) {
    ScaleUIParents();
    SetupControlButtons();
    UIDrawer::SetupDrawers(width, height, this);
    inventoryControl->SetupMenu();
    SetXPProgressBarWidth(WidthOfExperienceBar(height));
    ForceUpdateGemAmount();
    ForceUpdateBCAmount();
    // The layout's own opacity is noted as the upper limit before the veil is made invisible.
    fullInventoryMaxAlpha = fullInventoryVeil->color.a;
    SetFullInventoryAlpha(0);
    for (const Ref<Image>& badge : {battleHourIcon, friendsNotificationIcon, journalNotificationIcon,
                                    journalBotNotification, expressionNotifyIcon, buffTooltip})
        badge->node->SetActive(false);
    for (const Ref<Label>& label : {raceTimerLabel}) label->node->SetActive(false);
    buffIconButton->node->SetActive(false);
    exitButton->node->SetActive(false);

    const PlayerData* player = StaticPlayer::playerData;
    // Without a record the neutral state stays, and nothing below may run.
    if (!player) return;
    if (!player->HasCompletedIntroTutorial()) HideButtonsForTutorial();
    ShowQuestNotification(player->IsQuestNotificationNeeded());
    UpdateXPProgressBar(false);
    // A level that is reached but not claimed changes the picture: with 4 claimed and level 5
    // reached, the button shows the level-up.
    UpdateOptionsButtonImage(player->lastLevelClaim < player->xpLevel);
}

void GameplayUI::Start() {
    // Decided once, at the start; the picture doesn't follow the day's count by itself.
    freeGemsAdImage->node->SetActive(CanWatchAnAd());
    ControllerHelper::gameplayUI = this;
}

// Whatever the caller wants, the base class is told false, so this display doesn't give the player
// the status of being in a menu.
void GameplayUI::SetPlayerMenuStatusIcon(bool) { BaseMenuUI::SetPlayerMenuStatusIcon(false); }

namespace {
// The robot beside the journal swells every three seconds and a quarter.
float SizeOfBotBadge(double time) {
    constexpr double interval = 3, duration = 0.25;
    // Runs from -3 to 0.25 in each round, and up to 0 the size stays 1. At 3.0625 seconds it is
    // 0.0625, halfway to the peak, so the size is 1.075; at 3.125 it reaches 1.15 and falls again.
    const double since = std::fmod(time, interval + duration) - interval;
    return since <= 0 ? 1 : Lerp(1.15f, 1, float(std::abs(duration / 2 - since) / (duration / 2)));
}
}  // namespace

void GameplayUI::Update() {
    if (journalBotNotification->node->IsActive()) {
        // Unscaled time keeps the badge moving at its own pace when the game's clock is slowed or
        // stopped.
        const float size = SizeOfBotBadge(Clock::unscaledTime);
        journalBotNotificationBot->node->SetLocalScale({size, size});
    }
    // Stops at exactly 0, the value at which RequestFriendListDelayed can start the countdown
    // again.
    if (friendListRequestTimer > 0) friendListRequestTimer = std::max(0.0f, friendListRequestTimer - Clock::deltaTime);
    UpdateBuffIcon();
    HandleKeys();
}

// --- Counters

void GameplayUI::UpdateGemAmount(int amount) {
    gemAmountText->SetText(TextManager::SeparateThousandsWithSpaces(amount));
}
void GameplayUI::UpdateBCAmount(int amount) { bcAmountText->SetText(TextManager::SeparateThousandsWithSpaces(amount)); }
// For the moments when no event has come, such as the set-up. Without a record the old text stays.
void GameplayUI::ForceUpdateGemAmount() {
    if (StaticPlayer::playerData) UpdateGemAmount(StaticPlayer::playerData->gems);
}
void GameplayUI::ForceUpdateBCAmount() {
    if (StaticPlayer::playerData) UpdateBCAmount(StaticPlayer::playerData->bc);
}

void GameplayUI::UpdateXPProgressBar(bool) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player || !xpProgressBar) return;
    const float inLevel = float(ConfigData::GetXPAmountInCurrentLevel(player->xpLevel, player->xpAmount));
    const float wholeLevel = float(ConfigData::GetXPAmountFromCurrentLevelToNextLevel(player->xpLevel));
    // At the highest level there is no next one to measure against, so the bar is shown full once
    // nothing is left over in the level.
    const bool isHighest = player->xpLevel >= ConfigData::xpMaxLevel && inLevel <= 0;
    // 250 points of 1000 give 0.25. A level with no length gives 0 instead of a division by zero,
    // and a negative amount counts as 0.
    xpProgressBar->SetProgress(isHighest ? 1 : wholeLevel > 0 ? std::max(0.0f, inLevel / wholeLevel) : 0);
    SetLabel("-- Top Items --/XPLevel", std::to_string(player->xpLevel));
}
void GameplayUI::ForceSetXPProgressBarValue(float value) { xpProgressBar->SetProgress(value); }
void GameplayUI::DoXPProgressBarLevelUp() { xpProgressBar->SetProgress(0); }
// The star stays at its left end.
void GameplayUI::SetXPProgressBarWidth(float xScale) {
    Node* bar = xpProgressBar->node;
    bar->SetLocalScale({xScale, bar->LocalScale().y});
    // Counts on a bar that is placed by its centre. At x 0, with a width of 400 and a scale of
    // 0.8, the left end is -160. The parent's scale doesn't matter, as the pieces hang in the same
    // group.
    const float leftEnd = bar->LocalPosition().x - bar->rectangle->Width() * xScale / 2;
    for (const char* piece : {"-- Top Items --/XPStar", "-- Top Items --/XPLevel"}) {
        Node* part = FindGameObject(piece);
        part->SetLocalPosition({leftEnd, part->LocalPosition().y});
    }
}

void GameplayUI::UpdateOptionsButtonImage(bool showLevelUp) {
    settingsIcon->SetSprite(showLevelUp ? "ui/hud/LevelUp" : "ui/hud/Options");
}

void GameplayUI::EnableRaceTimer(bool enable) { raceTimerLabel->node->SetActive(enable); }
void GameplayUI::UpdateRaceTimer(double seconds) {
    // Switches the label on itself, so a race needs no separate call at its start; taking it away
    // again is up to EnableRaceTimer.
    EnableRaceTimer(true);
    raceTimerLabel->SetText(TextManager::GetTimerStringFromMilliseconds(int(seconds * 1000)));
}

void GameplayUI::SetChatButtonImage(bool on) {
    if (Image* button = chatButton->GetComponent<Image>())
        button->SetSprite(on ? "ui/hud/ButtonPressed" : "ui/hud/Button");
    // The icon gives way while the button is pressed, whether or not the button has an image to
    // change.
    chatIcon->node->SetActive(!on);
}

// False without a record, during the tutorial, and once the day's count has reached its maximum.
bool GameplayUI::CanWatchAnAd() const {
    const PlayerData* player = StaticPlayer::playerData;
    return player && player->HasCompletedIntroTutorial() && player->dailyGemAdsWatched < ConfigData::maxDailyGemAds;
}
void GameplayUI::RequestFriendListDelayed() {
    // Further calls during the countdown don't lengthen it, so several within 14 seconds share one
    // wait.
    if (friendListRequestTimer <= 0) friendListRequestTimer = friendListRequestDelay;
}

Rectangle* GameplayUI::GetFriendsButtonTransform() const { return playerListsButton->node->rectangle; }
// Null until FindOwnComponents has found the icon, so callers have to test it; the friends' button
// above has no such check.
Node* GameplayUI::GetOptionsButtonIconTransform() const { return settingsIcon ? settingsIcon->node : nullptr; }
Node* GameplayUI::GetJournalButtonIconTransform() const { return questsIcon ? questsIcon->node : nullptr; }

// --- The potion or costume that is at work

namespace {
// Brings potion and costume into one shape, so that UpdateBuffIcon needn't know which of them is
// at work.
struct Buff {
    const Sprite* icon;
    Color color;
    DateTime end;
    double seconds;  // that it lasts in all
    // A plain function pointer, so the lambdas below can't capture anything: they read the
    // player's record afresh when called, and it has to exist then.
    std::string (*tooltip)();
};
// A potion goes before a costume.
std::optional<Buff> CurrentBuff() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return std::nullopt;
    if (const auto potion = BlockType(player->playerBuffType); potion != BlockType::None) {
        const PotionData* data = PotionDatas::GetPotionData(potion);
        // A potion without data counts as lasting 0 seconds, which UpdateBuffIcon raises to 1
        // before it divides.
        return Buff{UISpriteStorage::GetBuffIcon(potion), UISpriteStorage::GetBuffColor(potion),
                    player->playerBuffEndTime, data ? data->buffDurationInSeconds : 0.0,
                    [] { return TextManager::GetBuffTooltip(BlockType(StaticPlayer::playerData->playerBuffType)); }};
    }
    if (const PlayerCostumeType costume = player->playerCostumeType; costume != PlayerCostumeType::None)
        return Buff{UISpriteStorage::GetCostumeIcon(costume), UISpriteStorage::GetCostumeColor(costume),
                    player->playerCostumeEndTime, double(ConfigData::GetPlayerCostumeOnTime(costume)),
                    [] { return TextManager::GetCostumeTooltip(StaticPlayer::playerData->playerCostumeType); }};
    return std::nullopt;
}
}  // namespace

void GameplayUI::UpdateBuffIcon() {
    const std::optional<Buff> buff = CurrentBuff();
    buffIconButton->node->SetActive(buff.has_value());
    // The tooltip is closed along with the badge; otherwise it would be open again as soon as the
    // next buff begins.
    if (!buff) return buffTooltip->node->SetActive(false);
    const TimeSpan left = buff->end - BrindleTime::Get();
    buffIconButton->GetComponent<Image>()->sprite = buff->icon;
    // Takes the buff's colour but keeps the ring's own opacity from the layout.
    buffDurationRing->color = buff->color.WithAlpha(buffDurationRing->color.a);
    // 30 seconds left of 120 fill a quarter. The lower bound keeps the divisor from being 0, and
    // the clamp covers a buff that has run out or has more left than its usual time.
    buffDurationRing->fillAmount = float(std::clamp(left.TotalSeconds() / std::max(1.0, buff->seconds), 0.0, 1.0));
    // The text is made just for an open tooltip. It asks for the tooltip's own switch, which a
    // hidden parent doesn't change.
    if (!buffTooltip->node->IsActiveSelf()) return;
    // The tooltip closes by itself 3.5 seconds after the click; until then the remaining time is
    // written anew at every update.
    if ((BrindleTime::Get() - buffClickTime).TotalSeconds() > buffTooltipDurationInSeconds)
        return buffTooltip->node->SetActive(false);
    buffTooltipLabel->SetText(fmt::format("{}\n<size=24><#{}>{}</color>", buff->tooltip(), Hexadecimal(buff->color),
                                          TextManager::ParseTimespan(left, 2, true, true, true, true)));
}

void GameplayUI::BuffIconClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // Read before the switch, so that a second click closes what the first one opened.
    const bool opens = !buffTooltip->node->IsActiveSelf();
    buffTooltip->node->SetActive(opens);
    // Opening starts the 3.5 seconds that UpdateBuffIcon measures. Closing sets the time far back,
    // so no old click can keep a tooltip open.
    buffClickTime = opens ? BrindleTime::Get() : DateTime::MinValue();
}

// --- The back key

void GameplayUI::HardwareBackButtonPressed() {
    RootUI* root = ControllerHelper::rootUI;
    const PlayerData* player = StaticPlayer::playerData;
    const WorldController* world = ControllerHelper::worldController;
    // Goes before the other checks: while the movement buttons are in a special state, the key
    // does what the exit button does, even if the root or the record is missing.
    if (movementAndActionButtonState != MovementAndActionButtonState::Default) return ExitButtonClicked();
    // The key does nothing here during the tutorial, while loading, or when another screen lies on
    // top.
    if (!root || !player || !player->HasCompletedIntroTutorial() || LoadingScreenController::IsLoading() ||
        root->GetTopMostMenuItem() != Screen::GameplayUI)
        return;
    // From here on one press undoes one thing, the most covering first: the full-screen drawer,
    // then a hidden interface, and the options when neither is there.
    if (inventoryControl->GetVisibilityState() == UIDrawerVisibilityState::FullScreen)
        return inventoryControl->DrawerButtonClicked();
    // The key is swallowed while the player fishes, so that a press can't bring the options up
    // over the fishing.
    if (world && world->player && world->player->IsFishing()) return;
    // A hidden interface is brought back before the options can open, and that press does no more.
    if (root->isGamePlayUIHided) return root->ShowGamePlayUI();
    PlayButtonClick();
    OpenOptionsOrLevelUp();
}
