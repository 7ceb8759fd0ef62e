// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/chat/OfflineMessagePopupUI.h"
#include "ui/chat/RequestBubbles.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void OfflineMessagePopupUI::SetOfflineMessagePopupUIValues(OfflineMessageType, const std::vector<std::string>&) { NotBuilt("OfflineMessagePopupUI::SetOfflineMessagePopupUIValues"); }
bool OfflineMessagePopupUI::ShowPopupIfQueuedAndPossible() { NotBuilt("OfflineMessagePopupUI::ShowPopupIfQueuedAndPossible"); return {}; }
MultiplayerMinigameBubble* MultiplayerMinigameBubble::GetAvailable() { NotBuilt("MultiplayerMinigameBubble::GetAvailable"); return nullptr; }
void MultiplayerMinigameBubble::Hide(bool forced) { NotBuilt("MultiplayerMinigameBubble::Hide"); }
void MultiplayerMinigameBubble::Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId) { NotBuilt("MultiplayerMinigameBubble::Show"); }
void MultiplayerMinigameBubble::TimeIsUp() { NotBuilt("MultiplayerMinigameBubble::TimeIsUp"); }
TradeBubble* TradeBubble::GetAvailable() { NotBuilt("TradeBubble::GetAvailable"); return nullptr; }
void TradeBubble::Hide(bool forced) { NotBuilt("TradeBubble::Hide"); }
void TradeBubble::Show(Player& asking, const std::string& playerId) { NotBuilt("TradeBubble::Show"); }
void TradeBubble::TimeIsUp() { NotBuilt("TradeBubble::TimeIsUp"); }
