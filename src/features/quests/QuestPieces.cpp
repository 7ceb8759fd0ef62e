#include "features/quests/QuestPieces.h"

#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/SceneLoader.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/QuestGivers.h"
#include "model/player/AchievementState.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
const Sprite* Icon(AchievementSprite picture) { return UISpriteStorage::GetAchievementSprite(picture); }
}  // namespace

const Sprite* IconOf(const DailyQuest& quest) {
    const auto icon = Named<DailyQuestIcon>(quest.iconString).value_or(DailyQuestIcon::Default);
    return quest.isClanQuest ? UISpriteStorage::GetClanQuestPersonalSprite(icon)
                             : UISpriteStorage::GetDailyQuestSprite(icon);
}

ShownPrize PrizeOf(const DailyQuest& quest) {
    const DailyQuestStep* step = quest.Step();
    if (!step) return {};
    const int amount = step->prizeAmounts.size() == 1 ? step->prizeAmounts[0] : 0;  // unknown if there are several
    const std::string number = amount > 0 ? SeparateThousandsWithSpaces(amount) : "?";
    switch (step->prizeItemType) {
        case PrizeType::GEM: return {Icon(AchievementSprite::RewardIconGem), number, step->xpGiven};
        case PrizeType::REDIDORE: return {Icon(AchievementSprite::RewardIconRediDore), number, step->xpGiven};
        case PrizeType::VIP:
            return {Icon(AchievementSprite::RewardIconVIP), TextManager::GetDaysText(amount), step->xpGiven};
        case PrizeType::XP:
        case PrizeType::NONE: return {nullptr, "", step->xpGiven};
        default: return {Icon(AchievementSprite::RewardIconItem), "1", step->xpGiven};
    }
}
ShownPrize PrizeOf(const QuestGiverPhase& phase) {
    const QuestItem& prize = phase.prize;
    if (prize.itemType == QuestItemType::NONE) return {nullptr, "", phase.xpGiven};
    const bool isGems = prize.itemType == QuestItemType::GEM;
    return {Icon(isGems ? AchievementSprite::RewardIconGem : AchievementSprite::RewardIconItem),
            SeparateThousandsWithSpaces(prize.amount), phase.xpGiven};
}
ShownPrize PrizeOf(const AchievementReward& reward) {
    const std::string amount = SeparateThousandsWithSpaces(reward.amount);
    switch (reward.type) {
        case AchievementRewardType::Gem: return {Icon(AchievementSprite::RewardIconGem), amount, reward.xpGiven};
        case AchievementRewardType::VIP:
            return {Icon(AchievementSprite::RewardIconVIP), TextManager::GetDaysText(reward.amount), reward.xpGiven};
        case AchievementRewardType::Item: return {Icon(AchievementSprite::RewardIconItem), amount, reward.xpGiven};
        case AchievementRewardType::RediDore:
            return {Icon(AchievementSprite::RewardIconRediDore), amount, reward.xpGiven};
        case AchievementRewardType::XP: break;
    }
    return {nullptr, "", reward.xpGiven};
}

void ShowPrize(Node* piece, const ShownPrize& prize) {
    const auto show = [&](const char* name, const Sprite* picture, const std::string& amount) {
        Node* part = BaseMenuUI::FindGameObject(piece, name);
        part->SetActive(picture);
        BaseMenuUI::FindComponent<Image>(part, "Picture")->sprite = picture;
        BaseMenuUI::FindComponent<Label>(part, "Amount")->SetText(amount);
    };
    show("Experience", prize.experience > 0 ? Icon(AchievementSprite::RewardIconXP) : nullptr,
         SeparateThousandsWithSpaces(prize.experience));
    show("Other", prize.picture, prize.amount);
}

void ShowProgress(Node* bar, int have, int need) {
    const int shown = std::clamp(have, 0, std::max(need, 0));
    bar->GetOrAddComponent<Progressbar>()->SetProgress(need > 0 ? float(shown) / float(need) : 0);
    BaseMenuUI::FindComponent<Label>(bar, "Text")
        ->SetText(SeparateThousandsWithSpaces(shown) + " / " + SeparateThousandsWithSpaces(need));
}

void WarpToWorld(const std::string& world) {
    if (CurrentWorld().worldName == world) return InfoPopupUI::Say(Text("ALREADY_HERE"), Text("ALREADY_IN_WORLD"));
    if (!ConfigData::CanWarpFromThisWorld())
        return InfoPopupUI::Say(Text("CANT_USE_HERE"),
                                Text("CANT_WARP_FROM", {ConfigData::GetWorldNameFromWorldType(Me().currentWorldType)}));
    WorldController* controller = ControllerHelper::worldController;
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(
        world, "", {controller, [controller](WorldJoinResult result) { controller->WarpToWorldFailed(result); }});
}
