// Requests of the card game: the collection, matches, and finding an opponent.
#pragma once
#include <string>

#include "model/bson/BSONValue.h"
#include "model/config/CardGameTypes.h"
#include "model/player/CollectionCardData.h"
#include "model/player/InventoryKey.h"

namespace OutgoingMessages {
// --- Collection, packs, seasons
void SendCardAddToDeckMessage(CollectionCardData card, CardDeckType deckType);
void SendCardRemoveFromDeckMessage(CollectionCardData card, CardDeckType deckType);
void SendCardDustMessage(CollectionCardData card, int amount);
void SendCardCreateMessage(CollectionCardData card, int amount);
void SendCardExtractMessage(CollectionCardData card, int amount);
void SendCardFromInventoryToCollectionMessage(InventoryKey item, int amount);
void SendCardBackSelectMessage(CardBacks newSelection);
void OpenCardPack(InventoryKey pack);
void ConsumeCardBackItem(InventoryKey cardBack);
void SendGetCardSeasonStandings(std::int64_t seasonStartTicks);
void SendClaimCardSeasonRewards(std::int64_t seasonStartTicks);

// --- In a match
void SendCardHideOrShowBodyExpressionsMessage(bool areEnabled);
void SendCardActivateBodyExpressionMessage(int index);
void SendMultiplayerMinigameMove(const BSONObject& moveData);
void SendMultiplayerMinigameEndTurn();
void SendMultiplayerMinigameReadyToPlay(MultiplayerMinigameType gameType);
void CancelAnyMultiplayerMinigame();

// --- Finding an opponent. An empty id stands for anybody.
void SendMultiplayerChallengeRequest(MultiplayerMinigameType gameType, const std::string& otherPlayerID);
void AcceptMultiplayerChallengeRequest(const std::string& requesterId);
void CancelMultiplayerChallenge(const std::string& requesterId);
void SendMultiplayerChallengeUpdate(MultiplayerMinigameType gameType, int wager, const std::string& otherPlayerID);
void SendMultiplayerMinigameRequest(MultiplayerMinigameType gameType, int wager, const std::string& otherPlayerID);
void AcceptMultiplayerMinigameRequest(MultiplayerMinigameType gameType, int wager, const std::string& requesterId,
                                      bool rematch);
void SendMultiplayerMinigameRematchRequest(MultiplayerMinigameType gameType, int wager,
                                           const std::string& otherPlayerID);
void SendMultiplayerMinigameMatchmakingRequest(MultiplayerMinigameType gameType);
void SendMultiplayerMinigameMatchmakingCancel();
}  // namespace OutgoingMessages
