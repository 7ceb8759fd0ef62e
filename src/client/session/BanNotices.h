// What a player is told who was sent out of a world or may not play. The main menu shows it, once it is there.
#pragma once
#include "model/bson/BSONValue.h"

namespace BanNotices {
void ShowKickOrBanInMainMenu(const BSONObject& message);  // "KPl": from a world
void ShowGameBanInMainMenu();                             // found out at log-in

// After a refused join, in the main menu.
void ShowUniversalBanMessage();
void ShowWorldBanMessageAfterTryingToJoinWorld();
}  // namespace BanNotices
