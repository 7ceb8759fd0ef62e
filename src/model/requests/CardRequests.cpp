#include "model/requests/CardRequests.h"

#include "model/data/CardCrafting.h"
#include "model/requests/Message.h"

namespace {
Message AboutCard(const char* id, CollectionCardData card) {
    return Message(id).Add(NetStrings::collectionCardData, CardConfigData::CollectionCardDataToInt(card));
}
}  // namespace

void OutgoingMessages::SendCardAddToDeckMessage(CollectionCardData card, CardDeckType deckType) {
    AboutCard("AdCard", card).Add(NetStrings::cardDeckType, deckType).Queue();
}
void OutgoingMessages::SendCardRemoveFromDeckMessage(CollectionCardData card, CardDeckType deckType) {
    AboutCard("RdCard", card).Add(NetStrings::cardDeckType, deckType).Queue();
}
void OutgoingMessages::SendCardDustMessage(CollectionCardData card, int amount) {
    AboutCard("DCard", card).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::SendCardCreateMessage(CollectionCardData card, int amount) {
    AboutCard("CCard", card).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::SendCardExtractMessage(CollectionCardData card, int amount) {
    AboutCard("ECard", card).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::SendCardFromInventoryToCollectionMessage(InventoryKey item, int amount) {
    Message("CardFIC").Add(item).Add(NetStrings::Amount, amount).Queue();
}
void OutgoingMessages::SendCardBackSelectMessage(CardBacks newSelection) {
    Message("SCardB").Add(NetStrings::cardBackType, newSelection).Queue();
}
void OutgoingMessages::OpenCardPack(InventoryKey pack) { Message("OCPack").Add(pack).Queue(); }
void OutgoingMessages::ConsumeCardBackItem(InventoryKey cardBack) { Message("CCBack").Add(cardBack).Queue(); }
void OutgoingMessages::SendGetCardSeasonStandings(std::int64_t seasonStartTicks) {
    Message("CSGL").Add(NetStrings::Timestamp, seasonStartTicks).Queue();
}
void OutgoingMessages::SendClaimCardSeasonRewards(std::int64_t seasonStartTicks) {
    Message("CSCR").Add(NetStrings::Timestamp, seasonStartTicks).Queue();
}

// --------------------------------------------------------------------------------------------------------- matches

namespace {
using Action = MultiplayerMinigameAction;
Message Match(const char* id, Action action) { return Message(id).Add(NetStrings::multiplayerMiniGameAction, action); }
Message Match(const char* id, Action action, MultiplayerMinigameType gameType) {
    return Match(id, action).Add(NetStrings::multiplayerMiniGameType, gameType);
}
}  // namespace

void OutgoingMessages::SendCardHideOrShowBodyExpressionsMessage(bool areEnabled) {
    Message("CgHoSbe").Add("BewF", areEnabled).Queue();
}
void OutgoingMessages::SendCardActivateBodyExpressionMessage(int index) {
    Message("cGaBe").Add(NetStrings::IndexKey, index).Queue();
}
void OutgoingMessages::SendMultiplayerMinigameMove(const BSONObject& moveData) {
    Message("MpMm").Add(NetStrings::multiplayerMiniGameMoveData, moveData).Queue();
}
void OutgoingMessages::SendMultiplayerMinigameEndTurn() { Message("MpMt").Queue(); }
void OutgoingMessages::SendMultiplayerMinigameReadyToPlay(MultiplayerMinigameType gameType) {
    Match("MpMG", Action::ReadyToPlay, gameType).Queue();
}
void OutgoingMessages::CancelAnyMultiplayerMinigame() { Match("MpMG", Action::CancelAll).Queue(); }

void OutgoingMessages::SendMultiplayerChallengeRequest(MultiplayerMinigameType gameType,
                                                       const std::string& otherPlayerID) {
    Match("MpChR", Action::ChallengeRequest, gameType).AddIf(!otherPlayerID.empty(), "TuID", otherPlayerID).Queue();
}
void OutgoingMessages::AcceptMultiplayerChallengeRequest(const std::string& requesterId) {
    Match("MpChR", Action::AcceptChallengeRequest).Add("TuID", requesterId).Queue();
}
void OutgoingMessages::CancelMultiplayerChallenge(const std::string& requesterId) {
    Match("MpChR", Action::CancelChallenge).Add("TuID", requesterId).Queue();
}
void OutgoingMessages::SendMultiplayerChallengeUpdate(MultiplayerMinigameType gameType, int wager,
                                                      const std::string& otherPlayerID) {
    Match("MpChR", Action::UpdateChallenge, gameType)
        .Add(NetStrings::wager, wager)
        .AddIf(!otherPlayerID.empty(), "TuID", otherPlayerID)
        .Queue();
}
void OutgoingMessages::SendMultiplayerMinigameRequest(MultiplayerMinigameType gameType, int wager,
                                                      const std::string& otherPlayerID) {
    Match("MpMR", Action::GameRequest, gameType)
        .AddIf(wager > 0, NetStrings::wager, wager)
        .AddIf(!otherPlayerID.empty(), "TuID", otherPlayerID)
        .Queue();
}
void OutgoingMessages::AcceptMultiplayerMinigameRequest(MultiplayerMinigameType gameType, int wager,
                                                        const std::string& requesterId, bool rematch) {
    Match(rematch ? "MpMRe" : "MpMR", rematch ? Action::AcceptRematch : Action::AcceptGameRequest, gameType)
        .AddIf(wager > 0, NetStrings::wager, wager)
        .Add("TuID", requesterId)
        .Queue();
}
void OutgoingMessages::SendMultiplayerMinigameRematchRequest(MultiplayerMinigameType gameType, int wager,
                                                             const std::string& otherPlayerID) {
    Match("MpMRe", Action::RematchRequest, gameType)
        .AddIf(wager > 0, NetStrings::wager, wager)
        .Add("TuID", otherPlayerID)
        .Queue();
}
void OutgoingMessages::SendMultiplayerMinigameMatchmakingRequest(MultiplayerMinigameType gameType) {
    Message("MpMMR").Add(NetStrings::multiplayerMiniGameType, gameType).Queue();
}
void OutgoingMessages::SendMultiplayerMinigameMatchmakingCancel() {
    SendMultiplayerMinigameMatchmakingRequest(MultiplayerMinigameType::None);
}
