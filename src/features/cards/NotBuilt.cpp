#include "base/NotBuilt.h"

#include "features/cards/Cards.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void CardCollectionUI::SetCardCollectionUIValues(CollectionView, int) { NotBuilt("CardCollectionUI::SetCardCollectionUIValues"); }
void CardCollectionUI::DustGained(int amount) { NotBuilt("CardCollectionUI::DustGained"); }
bool CardCollectionUI::IsMatchmaking() { NotBuilt("CardCollectionUI::IsMatchmaking"); return {}; }
MultiplayerMinigameBubble* MultiplayerMinigameBubble::GetAvailable() { NotBuilt("MultiplayerMinigameBubble::GetAvailable"); return nullptr; }
void MultiplayerMinigameBubble::Hide(bool forced) { NotBuilt("MultiplayerMinigameBubble::Hide"); }
void MultiplayerMinigameBubble::Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId) { NotBuilt("MultiplayerMinigameBubble::Show"); }
void MultiplayerMinigameBubble::TimeIsUp() { NotBuilt("MultiplayerMinigameBubble::TimeIsUp"); }
void MultiplayerMinigameUtility::ClearMultiplayerMinigameUIVariables(bool) { NotBuilt("MultiplayerMinigameUtility::ClearMultiplayerMinigameUIVariables"); }
