// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/hud/BattleNotices.h"
#include "ui/hud/GameplayUI.h"
#include "ui/hud/WorldTimeLeftBarUI.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void BattleOnOffNotification::Setup() { NotBuilt("BattleOnOffNotification::Setup"); }
void WorldTimeLeftBarUI::SetWorldTimeLeftBarValues(const std::string&, DateTime, DateTime) { NotBuilt("WorldTimeLeftBarUI::SetWorldTimeLeftBarValues"); }
