// The local player's clan. His rank in it and its name stand in his own record; the rest the server tells from time to
// time, and it is kept until he leaves, or another player logs in.
#pragma once
#include <string>

struct ClanListUI {
    static bool IsClanNotificationRequired();  // an invitation waits, or the player's next level in the clan
    static void ShowNotificationIcon(bool show);
    static std::string GetClanWorld();  // empty without a clan, and until the server has told
    static int GetClanXP();
    static void AddClanXP(int amount);
    static void ClearAllClanValues();
};

namespace Clans {
void AskToTerminate();  // the leader, by the lock of the clan's world
}  // namespace Clans
