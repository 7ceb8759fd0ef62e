// Notices for players who were kicked out of a world, or are banned. The main menu shows them, once it is there.
#pragma once
#include "model/bson/BSONValue.h"

namespace BanNotices {
void ShowKickOrBanInMainMenu(const BSONObject& message);  // "KPl": from a world
void ShowGameBanInMainMenu();                             // found out at log-in

// After a refused join, in the main menu.
void ShowUniversalBanMessage();
void ShowWorldBanMessageAfterTryingToJoinWorld();
}  // namespace BanNotices
