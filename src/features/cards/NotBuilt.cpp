#include "base/NotBuilt.h"

#include "features/cards/Cards.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void CardChallenges::Accepted(const std::string&, bool, const Terms&) { NotBuilt("CardChallenges::Accepted"); }
void CardChallenges::Answered(const std::string&, bool, const Terms&) { NotBuilt("CardChallenges::Answered"); }
void CardChallenges::Cancelled(const std::string&) { NotBuilt("CardChallenges::Cancelled"); }
void CardChallenges::Changed(const Terms&) { NotBuilt("CardChallenges::Changed"); }
void CardChallenges::GameRequestAnswered(const std::string&, bool, const Terms&) { NotBuilt("CardChallenges::GameRequestAnswered"); }
void CardChallenges::GameRequested(const std::string&, const Terms&) { NotBuilt("CardChallenges::GameRequested"); }
void CardChallenges::Received(const std::string&) { NotBuilt("CardChallenges::Received"); }
void CardCollectionUI::SetCardCollectionUIValues(CollectionView, int) { NotBuilt("CardCollectionUI::SetCardCollectionUIValues"); }
void CardCollectionUI::DustGained(int amount) { NotBuilt("CardCollectionUI::DustGained"); }
bool CardCollectionUI::IsMatchmaking() { NotBuilt("CardCollectionUI::IsMatchmaking"); return {}; }
void CardCollectionUI::MatchmakingEnded() { NotBuilt("CardCollectionUI::MatchmakingEnded"); }
void CardCollectionUI::MatchmakingFailed(const std::string&) { NotBuilt("CardCollectionUI::MatchmakingFailed"); }
void CardCollectionUI::MatchmakingStarted(int) { NotBuilt("CardCollectionUI::MatchmakingStarted"); }
void CardCollectionUI::RatingChanged() { NotBuilt("CardCollectionUI::RatingChanged"); }
MultiplayerMinigameBubble* MultiplayerMinigameBubble::GetAvailable() { NotBuilt("MultiplayerMinigameBubble::GetAvailable"); return nullptr; }
void MultiplayerMinigameBubble::Hide(bool forced) { NotBuilt("MultiplayerMinigameBubble::Hide"); }
void MultiplayerMinigameBubble::Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId) { NotBuilt("MultiplayerMinigameBubble::Show"); }
void MultiplayerMinigameBubble::TimeIsUp() { NotBuilt("MultiplayerMinigameBubble::TimeIsUp"); }
