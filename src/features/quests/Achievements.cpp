// Achievements: the server counts them; this updates the player's record, and shows the rewards.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/popups/Ask.h"
#include "features/quests/QuestPieces.h"
#include "features/rewards/Rewards.h"
#include "model/config/text/TextManager.h"
#include "model/data/Prizes.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"

using namespace MessageReading;

namespace {
// An achievement and a number, or nothing.
std::optional<std::pair<Achievement, int>> Pair(const BSONObject& message, const char* key) {
    const auto numbers = message[key].int32ListValue();
    if (numbers.size() != 2 || numbers[0] < 0 || numbers[0] >= AchievementState::count) return std::nullopt;
    return std::pair(Achievement(numbers[0]), numbers[1]);
}

void ShowClaims() {
    questsChanged.Call();
    GameplayUI* hud = ControllerHelper::gameplayUI;
    if (hud && !AchievementsUI::HaveAchievementsBeenClaimed()) hud->ShowAchievementsNotificationIcon(true);
}

void HandleLevel(Achievement achievement, int level) {
    Me().achievementState.SetLocalAchievementLevel(achievement, level);
    if (const auto reward = AchievementState::GetReward(achievement, level))
        MetriskAnalytics::TrackAchievement("completion", achievement, level, *reward);
    AchievementsUI::MarkAchievementsUnclaimed();
    if (GameplayUI* hud = ControllerHelper::gameplayUI)
        hud->GetAchievementNotification()->ShowWhenPossible(achievement);
    ShowClaims();
}

void ShowReward(Achievement achievement, int level, const AchievementReward& reward, int experience) {
    constexpr std::pair<AchievementRewardType, RewardClaimType> kinds[] = {
        {AchievementRewardType::Gem, RewardClaimType::Gems},
        {AchievementRewardType::VIP, RewardClaimType::VIP},
        {AchievementRewardType::XP, RewardClaimType::XP},
        {AchievementRewardType::Item, RewardClaimType::Item},
        {AchievementRewardType::RediDore, RewardClaimType::RediDores}};
    const bool isExperience = reward.type == AchievementRewardType::XP, isTotal = achievement == Achievement::Total;
    const std::string stars = std::to_string(AchievementState::GetAmountRequirementForLevel(achievement, level));
    GenericClaimPopupUI::Show(
        {.reward =
             std::ranges::find(kinds, reward.type, &std::pair<AchievementRewardType, RewardClaimType>::first)->second,
         .item = reward.itemRewardType,
         .amount = isExperience ? experience : reward.amount,
         .topic = Text("GREAT_JOB"),
         .description = isTotal ? Text("ACHIEVEMENT_STARS_CLAIM", {stars}) : Text("ACHIEVEMENT_REWARD_CLAIM"),
         .positiveText = Text("CLAIM"),
         .positiveAction =
             [achievement] {
                 if (achievement != Achievement::Total) LetStarFly(achievement);
             },
         .hasFanfare = true,
         .xp = isExperience ? 0 : experience});
}

void HandleReward(Achievement achievement, int level) {
    Me().achievementState.SetLocalAchievementRewardLevel(achievement, level);
    const auto reward = AchievementState::GetReward(achievement, level);
    if (!reward) return;
    MetriskAnalytics::TrackAchievement("rewardCollected", achievement, level, *reward);
    Prizes::Give(Me(), *reward);
    ShowClaims();
    const RootUI* screens = ControllerHelper::rootUI;
    if (screens && screens->DoesOrderOfMenusContain(Screen::AchievementsUI))
        ShowReward(achievement, level, *reward, Prizes::WithClanBonus(Me(), reward->xpGiven));
}

void HandleFailure(const BSONObject& message) {
    using enum AchievementFailureReason;
    std::string topic, body = Text("INVENTORY_FULL_LONG");
    switch (AchievementFailureReason(message[NetStrings::AchievementFailure].int32Value())) {
        case RewardNoInventorySpace: topic = Text("INVENTORY_FULL"); break;
        case InvalidClaimRequest: topic = Text("ERROR"), body = Text("NOT_ELIGIBLE_TO_CLAIM_REWARD"); break;
        case RewardStackFull: {
            topic = Text("STACK_FULL");
            const auto achievement =
                Achievement(std::clamp(Get(message, NetStrings::AchievementType, 0), 0, AchievementState::count - 1));
            const auto reward = AchievementState::GetReward(achievement, Get(message, NetStrings::levelKey, 0));
            if (reward) body = HowToMakeRoom(Me(), reward->itemRewardType, reward->amount);
            break;
        }
        default: return;
    }
    Ask({.topic = topic, .body = body, .mode = PopupMode::JustAction});
}

void HandleAchievement(const BSONObject& message) {
    if (message.ContainsKey(NetStrings::AchievementProgressUpdate)) {
        const auto progress = Pair(message, NetStrings::AchievementProgressUpdate);
        if (progress) Me().achievementState.SetLocalAchievementProgress(progress->first, progress->second);
        return ShowClaims();
    }
    if (message.ContainsKey(NetStrings::AchievementLevelComplete)) {
        const auto level = Pair(message, NetStrings::AchievementLevelComplete);
        if (level) HandleLevel(level->first, level->second);
        return;
    }
    LoadingScreenController::HideLoading();
    if (message.ContainsKey(NetStrings::AchievementRewardClaimed)) {
        const auto claimed = Pair(message, NetStrings::AchievementRewardClaimed);
        if (claimed) HandleReward(claimed->first, claimed->second);
    } else if (message.ContainsKey(NetStrings::AchievementFailure)) {
        HandleFailure(message);
    }
}
const MessageTable ENTRY{{"A", Needs::Nothing, HandleAchievement}};

void AskAbout(Achievement achievement) { OutgoingMessages::SendEvaluateAchievementState(achievement); }
}  // namespace

// Some achievements depend on the inventory: asks the server to check them if they may have progressed.
void AchievementUtility::InventorySlotsRefreshed() {
    const PlayerData* me = StaticPlayer::playerData;
    if (!me) return;
    const AchievementState& state = me->achievementState;
    for (const Achievement achievement : {Achievement::Hoarder, Achievement::Fashionista})
        if (!state.HasCompletedAchievement(achievement) &&
            me->inventorySlots >= state.GetAchievementAmount(achievement))
            AskAbout(achievement);
    for (const Achievement achievement : {Achievement::ShoppingSpree, Achievement::Veteran})
        if (!state.HasCompletedAchievement(achievement)) AskAbout(achievement);
}

void AchievementUtility::InventoryItemAddedOrRemoved(InventoryKey key) {
    const PlayerData* me = StaticPlayer::playerData;
    if (!me || key.itemType != InventoryItemType::WearableItem ||
        me->achievementState.HasCompletedAchievement(Achievement::Fashionista))
        return;
    const auto clothes = std::ranges::count(me->inventory.Slots(), InventoryItemType::WearableItem,
                                            [](const Inventory::Slot& slot) { return slot.key.itemType; });
    if (me->achievementState.CouldCompleteNextLevel(Achievement::Fashionista, int(clothes)))
        AskAbout(Achievement::Fashionista);
}
