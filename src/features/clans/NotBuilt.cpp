#include "base/NotBuilt.h"

#include "features/clans/Clans.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Clans::AskToTerminate() { NotBuilt("Clans::AskToTerminate"); }
void Clans::DoClanLevelUp(Vector2i mapPoint) { NotBuilt("Clans::DoClanLevelUp"); }
void Clans::HideClanQuestBotNewIcon() { NotBuilt("Clans::HideClanQuestBotNewIcon"); }
bool Clans::IsClanQuestBotNewIconActive() { NotBuilt("Clans::IsClanQuestBotNewIconActive"); return {}; }
void Clans::ShowClanQuestBotNewIcon() { NotBuilt("Clans::ShowClanQuestBotNewIcon"); }
void Clans::UpdateClanQuestBotShowNewIconFlag(bool showNewIcon) { NotBuilt("Clans::UpdateClanQuestBotShowNewIconFlag"); }
int ClanListUI::GetClanXP() { NotBuilt("ClanListUI::GetClanXP"); return {}; }
void ClanListUI::AddClanXP(int amount) { NotBuilt("ClanListUI::AddClanXP"); }
void ClanListUI::ClearAllClanValues() { NotBuilt("ClanListUI::ClearAllClanValues"); }
bool ClanListUI::IsClanNotificationRequired() { NotBuilt("ClanListUI::IsClanNotificationRequired"); return {}; }
void ClanListUI::ShowNotificationIcon(bool) { NotBuilt("ClanListUI::ShowNotificationIcon"); }
