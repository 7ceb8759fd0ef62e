#include "base/NotBuilt.h"

#include "net/client/BanNotices.h"

void BanNotices::ShowKickOrBanInMainMenu(const BSONObject&) { NotBuilt("BanNotices::ShowKickOrBanInMainMenu"); }
void BanNotices::ShowGameBanInMainMenu() { NotBuilt("BanNotices::ShowGameBanInMainMenu"); }
