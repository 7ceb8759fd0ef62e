// Notices about kicks and bans, which wait for the main menu.
#pragma once
#include "net/bson/BSONValue.h"

namespace BanNotices {
void ShowKickOrBanInMainMenu(const BSONObject& message);  // from a world
void ShowGameBanInMainMenu();                             // found out at log-in
}  // namespace BanNotices
