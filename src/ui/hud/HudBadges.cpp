// The small badges that hop on the display's buttons, and what the world's random events are.
#include <algorithm>

#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/hud/GameplayUI.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

// Switches notification marks on and off and answers which world events run and until when. Quests
// and achievements share one journal badge: each setter stores its own flag and ShowJournalBadge
// then decides from both, so clearing one does not hide a badge the other still needs. Item
// changes enter through UpdateUIOnItemAmountChanged, which asks the player record again, updates
// the badge if the answer differs and, while a quest needs attention, lets the world controller
// flag the quest givers.
void GameplayUI::ModifyNotificationIconFor(Button* button, bool newState) {
    if (Node* badge = button ? button->node->Find("Notification") : nullptr) badge->SetActive(newState);
}

namespace {
void ShowOrHide(HoppingBadge& badge, Image* icon, bool show) { show ? badge.Show(icon) : badge.Hide(icon); }
}  // namespace
void GameplayUI::ShowFriendsNotification(bool show) { ShowOrHide(friendsBadge, friendsNotificationIcon, show); }
void GameplayUI::ShowExpressionsNotification(bool show) { ShowOrHide(expressionsBadge, expressionNotifyIcon, show); }

void GameplayUI::ShowQuestNotification(bool show) {
    questNotificationNeeded = show;
    ShowJournalBadge();
}
void GameplayUI::ShowAchievementsNotificationIcon(bool show) {
    achievementNotificationNeeded = show;
    ShowJournalBadge();
}
// Until the intro tutorial is completed the badge stays hidden, but both flags are kept, so a
// later call can still bring it up.
void GameplayUI::ShowJournalBadge() {
    const PlayerData* player = StaticPlayer::playerData;
    const bool shows =
        player && player->HasCompletedIntroTutorial() && (questNotificationNeeded || achievementNotificationNeeded);
    ShowOrHide(journalBadge, journalNotificationIcon, shows);
    // The player is read here without its own null check because shows can be true only when
    // player is not null.
    EnableOrDisable(journalBotNotification, shows && player->IsTutorialQuestNotificationNeeded());
}

void GameplayUI::UpdateUIOnItemAmountChanged(InventoryKey, std::int16_t, int) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    const bool needed = player->IsQuestNotificationNeeded();
    if (needed != questNotificationNeeded) ShowQuestNotification(needed);  // an unchanged badge goes on hopping
    if (!needed) return;
    UpdateDailyQuestNPCShowNewIconFlag();
    UpdateClanQuestBotShowNewIconFlag();
}
void GameplayUI::UpdateUIOnItemAddedOrRemoved(InventoryKey key) { UpdateUIOnItemAmountChanged(key, 0, 0); }

// Only ever raises the flag: when a condition fails, the controller is left as it was rather than
// told false.
void GameplayUI::UpdateDailyQuestNPCShowNewIconFlag() {
    WorldController* world = ControllerHelper::worldController;
    const PlayerData* player = StaticPlayer::playerData;
    if (world && player && player->currentWorldType == WorldType::VantoraStation &&
        player->IsDailyQuestNotificationNeeded(true))
        world->UpdateDailyQuestNPCShowNewIconFlag(true);
}
void GameplayUI::UpdateClanQuestBotShowNewIconFlag() {
    WorldController* controller = ControllerHelper::worldController;
    const PlayerData* player = StaticPlayer::playerData;
    // The world is checked before its clanID is read. A member of clan 7 standing in the world of
    // clan 9 raises nothing.
    if (controller && controller->world && player && player->IsClanQuestPersonalNotificationNeeded() &&
        player->clanId == controller->world->clanID)
        controller->UpdateClanQuestBotShowNewIconFlag(true);
}

bool GameplayUI::IsWorldRandomEventActive(WorldRandomEventType event) const {
    const auto& running = StaticPlayer::currentWorldRandomEvents;
    return std::find(running.begin(), running.end(), event) != running.end();
}
DateTime GameplayUI::GetWorldRandomEventEndTime(WorldRandomEventType event) const {
    const auto& running = StaticPlayer::currentWorldRandomEvents;
    const auto& ends = StaticPlayer::currentWorldRandomEventEndTimes;
    // The two lists run in parallel, so an event's position in one finds its end time in the
    // other. An event that is not running gives an index equal to running.size() and so MinValue,
    // as does index 2 when only two end times are held.
    const auto index = std::size_t(std::find(running.begin(), running.end(), event) - running.begin());
    return index < running.size() && index < ends.size() ? ends[index] : DateTime::MinValue();
}
