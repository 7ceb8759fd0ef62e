#pragma once
#include "base/Vectors.h"

struct ClanListUI {
    static bool IsClanNotificationRequired();
    static void ShowNotificationIcon(bool show);
    static int GetClanXP();
    static void AddClanXP(int amount);
    static void ClearAllClanValues();  // the player has left the clan
};

namespace Clans {
void AskToTerminate();  // the leader, by the lock of the clan's world
void DoClanLevelUp(Vector2i mapPoint);
void HideClanQuestBotNewIcon();
bool IsClanQuestBotNewIconActive();
void ShowClanQuestBotNewIcon();
void UpdateClanQuestBotShowNewIconFlag(bool showNewIcon);
}  // namespace Clans
