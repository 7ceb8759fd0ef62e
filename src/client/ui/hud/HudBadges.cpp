// The small badges that hop on the display's buttons.
#include <cmath>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "features/characters/Characters.h"
#include "features/chat/Chat.h"
#include "features/clans/Clans.h"
#include "features/friends/Friends.h"
#include "features/quests/Quests.h"
#include "features/shop/Shop.h"
#include "model/config/Device.h"
#include "model/data/CardSeasonData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
void ShowOrHide(HoppingBadge& badge, Image* icon, bool show) { show ? badge.Show(icon) : badge.Hide(icon); }
bool IsBattleHourToBeTold() { return ConfigData::battleHourNotificationSetting == 1; }
}  // namespace
void GameplayUI::ShowFriendsNotification(bool show) { ShowOrHide(friendsBadge, friendsNotificationIcon, show); }

void GameplayUI::ShowQuestNotification(bool show) {
    questNotificationNeeded = show;
    ShowJournalBadge();
}
void GameplayUI::ShowAchievementsNotificationIcon(bool show) {
    achievementNotificationNeeded = show;
    ShowJournalBadge();
}
void GameplayUI::ShowJournalBadge() {
    const PlayerData* player = StaticPlayer::playerData;
    const bool shows =
        player && player->HasCompletedIntroTutorial() && (questNotificationNeeded || achievementNotificationNeeded);
    ShowOrHide(journalBadge, journalNotificationIcon, shows);
    EnableOrDisable(journalBotNotification, shows && player->IsTutorialQuestNotificationNeeded());
}

void GameplayUI::RefreshBadges() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    achievementNotificationNeeded = !AchievementsUI::HaveAchievementsBeenClaimed();
    ShowQuestNotification(player->IsQuestNotificationNeeded());
    ShowFriendsNotification(FriendsUI::HasNews() || ClanListUI::IsClanNotificationRequired());
    EnableOrDisable(battleHourIcon, IsBattleHourToBeTold() && CardSeasonData::IsBattleHourActive());
    if (questNotificationNeeded) Characters::RefreshNews();
}

void GameplayUI::ShowFreeGemsBadge() { EnableOrDisable(freeGemsAdImage, Shop::HasVideoForGems()); }

// Announces the beginning and the end of a battle hour, as soon as no screen covers the display.
void GameplayUI::UpdateBattleHour() {
    const RootUI* root = ControllerHelper::rootUI;
    if (!IsBattleHourToBeTold() || !RootUI::IsWorldOnTop() || root->isGamePlayUIHidden) return;
    const bool runs = CardSeasonData::IsBattleHourActive();
    if (runs == battleHourIcon->node->IsActiveSelf()) return;
    achievementNotification->ShowBattleHour(runs);
    battleHourIcon->node->SetActive(runs);
}

namespace {
// To `peak` times its size and back, while `progress` goes from 0 to 1.
void Swell(const Image* badge, float peak, float progress) {
    const float size = Lerp(peak, 1, std::abs(1 - 2 * std::clamp(progress, 0.0f, 1.0f)));
    badge->node->SetLocalScale({size, size});
}
}  // namespace
void GameplayUI::PulseBadges() {
    const auto* glitter = freeGemsAdImage->GetComponent<UISpriteAnimation>();
    if (const float frames = glitter ? float(glitter->Count()) : 0; frames > 2 && Shop::HasVideoForGems())
        Swell(freeGemsAdImage, 1.2f, (glitter->GetProgress() * frames - 1) / (frames - 1));  // its first picture rests
    constexpr double interval = 3, duration = 0.25;
    if (journalBotNotification->node->IsActive())
        Swell(journalBotNotificationBot, 1.15f,
              float((std::fmod(Clock::unscaledTime, interval + duration) - interval) / duration));
}

void GameplayUI::RefreshQuestBadge() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    const bool needed = player->IsQuestNotificationNeeded();
    if (needed != questNotificationNeeded) ShowQuestNotification(needed);  // an unchanged badge goes on hopping
    if (needed) Characters::RefreshNews();
}
