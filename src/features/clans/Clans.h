#pragma once
#include "base/Vectors.h"

struct ClanListUI {
    static bool IsClanNotificationRequired();
    static void ShowNotificationIcon(bool show);
};

namespace Clans {
void DoClanLevelUp(Vector2i mapPoint);
void HideClanQuestBotNewIcon();
bool IsClanQuestBotNewIconActive();
void ShowClanQuestBotNewIcon();
void UpdateClanQuestBotShowNewIconFlag(bool showNewIcon);
}  // namespace Clans
