// The local player's clan. Its name and the player's rank are in the player's record. The server sends the rest from
// time to time; it is kept until the player leaves the clan, or another player logs in.
#pragma once
#include <string>

struct ClanListUI {
    static bool IsClanNotificationRequired();  // for an invitation, or a level in the clan that the player can buy
    static void ShowNotificationIcon(bool show);
    static std::string GetClanWorld();  // empty without a clan, and until the server has sent it
    static int GetClanXP();
    static void AddClanXP(int amount);
    static void ClearAllClanValues();
};

namespace Clans {
void AskToTerminate();  // for the leader, at the lock of the clan's world
}  // namespace Clans
