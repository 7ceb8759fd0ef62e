// The players' cards outside of matches: packs and backs, dust, decks. Each request is about one copy, whatever it
// says.
#include "localserver/Gains.h"
#include "localserver/Newcomers.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "model/data/CardCrafting.h"
#include "model/player/CardUse.h"
#include "model/requests/Message.h"
#include "model/world/CollectableData.h"

namespace {
CollectionCardData CardIn(const BSONObject& request) {
    CollectionCardData card =
        CardConfigData::IntToCollectionCardData(request[NetStrings::collectionCardData].int32Value());
    if (card.cardType == Card::None || card.variant > CardVariant::Golden) throw BSONError("there is no such card");
    card.count = 1;
    return card;
}
Message AboutCard(const char* id, const CollectionCardData& card, bool isDone) {
    return Message(id)
        .Add(NetStrings::Success, isDone)
        .Add(NetStrings::collectionCardData, CardConfigData::CollectionCardDataToInt(card));
}
InventoryKey CardItemIn(const BSONObject& request) {
    return InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
}

// What others see of a player's decks before they send a challenge.
std::vector<std::int32_t> CardNumbers(const PlayerData& player) {
    return {player.cardGameSkillLevel, player.cardGameBasicDeckValue, player.cardGameAdvancedDeckValue};
}
void TellCardNumbers(Session& session) {
    const PlayerData& player = session.account->record;
    if (session.isInside)
        session.room->SendToAll(Message("OPMPs")
                                    .Add("U", player.playerId)
                                    .Add(NetStrings::multiplayerMiniGameStatistics, CardNumbers(player)),
                                &session);
}
void AddCardNumbers(const Session& session, Message& portrait) {
    portrait.Add(NetStrings::multiplayerMiniGameStatistics, CardNumbers(session.account->record));
}
const PortraitPart ENTRY{AddCardNumbers};

template <bool (PlayerData::*Change)(CollectionCardData, CardDeckType)>
void ChangeDeck(Session& session, const BSONObject& request) {
    const CollectionCardData card = CardIn(request);
    const auto deck = CardDeckType(request[NetStrings::cardDeckType].int32Value());
    if (deck != CardDeckType::Basic && deck != CardDeckType::Advanced) throw BSONError("there is no such deck");
    const bool isDone = (session.account->record.*Change)(card, deck);
    session.Send(AboutCard(request["ID"].stringValue().c_str(), card, isDone).Add(NetStrings::cardDeckType, deck));
    if (!isDone) return;
    session.account->isChanged = true;
    TellCardNumbers(session);
}

void AnswerNewCard(Session& session, const BSONObject& request) {
    const CollectionCardData card = CardIn(request);
    const bool isDone = session.account->record.CreateCollectionCard(card, 1) > 0;
    session.account->isChanged |= isDone;
    session.Send(AboutCard("CCard", card, isDone).Add(NetStrings::Amount, 1));
    LookAtAchievement(session, Achievement::GottaGetEmAll);
}
void AnswerCardDust(Session& session, const BSONObject& request) {
    const CollectionCardData card = CardIn(request);
    PlayerData& player = session.account->record;
    const bool isDone = CardUse::CanSpare(player, card) && player.DustCollectionCard(card, 1) > 0;
    session.account->isChanged |= isDone;
    session.Send(AboutCard("DCard", card, isDone).Add(NetStrings::Amount, 1));
}
void AnswerExtractedCard(Session& session, const BSONObject& request) {
    const CollectionCardData card = CardIn(request);
    PlayerData& player = session.account->record;
    const InventoryKey item = CardUse::CanSpare(player, card) ? player.ExtractCollectionCard(card, 1) : InventoryKey();
    const bool isDone = item.blockType != BlockType::None;
    session.account->isChanged |= isDone;
    Message answer = AboutCard("ECard", card, isDone).Add(NetStrings::Amount, 1);
    if (isDone) answer.Add(NetStrings::CollectableData, CollectableData(item.blockType, 1, item.itemType).GetAsBSON());
    session.Send(answer);
}
void AnswerMovedCard(Session& session, const BSONObject& request) {
    const InventoryKey item = CardItemIn(request);
    const CollectionCardData card = CardConfigData::GetCollectionCardDataFromInventoryBlockType(item.blockType);
    PlayerData& player = session.account->record;
    const bool isDone = card.cardType != Card::None && player.GetCount(item) > 0 && player.AddCardToCollection(card, 1);
    if (isDone) session.account->Remove(item);
    session.Send(AboutCard("CardFIC", card, isDone).Add(item).Add(NetStrings::Amount, 1));
    LookAtAchievement(session, Achievement::GottaGetEmAll);
}

void AnswerCardBack(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const bool isDone = player.SelectCardBack(CardBacks(request[NetStrings::cardBackType].int32Value()));
    session.account->isChanged |= isDone;
    session.Send(
        Message("SCardB").Add(NetStrings::Success, isDone).Add(NetStrings::cardBackType, player.selectedCardBack));
}
void AnswerNewCardBack(Session& session, const BSONObject& request) {
    const InventoryKey item = CardItemIn(request);
    PlayerData& player = session.account->record;
    const CardBacks back = CardConfigData::GetCardBackTypeByBlockType(item.blockType);
    const bool isDone = back != CardBacks::Basic && !player.HasUnlockedCardBack(back) && UseUp(session, item.blockType);
    if (isDone) player.TryUnlockCardBack(back);
    session.Send(
        Message("CCBack").Add(NetStrings::Success, isDone).Add(item).AddIf(isDone, NetStrings::cardBackType, back));
}

void AnswerCardPack(Session& session, const BSONObject& request) {
    const InventoryKey item = CardItemIn(request);
    const CardPackType pack = CardConfigData::GetCardPackTypeByBlockType(item.blockType);
    PlayerData& player = session.account->record;
    const auto refuse = [&](bool isFull) {
        session.Send(Message("OCPack")
                         .Add(NetStrings::Success, false)
                         .Add(item)
                         .AddIf(isFull, NetStrings::ErrorReason, "InStFull"));
    };
    if (pack == CardPackType::None || player.GetCount(item) < 1) return refuse(false);
    const std::vector<CollectionCardData> cards = CardConfigData::RollPack(pack);
    const bool fits = std::ranges::all_of(cards, [&](const CollectionCardData& card) {
        const auto isSame = [&](const CollectionCardData& other) {
            return other.cardType == card.cardType && other.variant == card.variant;
        };
        int copies = player.GetPlayerCardAmount(card);
        for (const CollectionCardData& other : cards) copies += isSame(other) ? other.count : 0;
        return copies <= CardUse::mostCopies;
    });
    if (!fits) return refuse(true);
    if (!UseUp(session, item.blockType)) return refuse(false);
    std::vector<std::int32_t> codes;
    for (const CollectionCardData& card : cards) {
        player.AddCardToCollection(card, 1);
        codes.push_back(CardConfigData::CollectionCardDataToInt(card));
    }
    session.Send(Message("OCPack").Add(NetStrings::Success, true).Add(item).Add(NetStrings::cardList, codes));
    LookAtAchievement(session, Achievement::GottaGetEmAll);
    if (pack == CardPackType::Starter && player.AddStarterCardsToBasicDeck()) TellCardNumbers(session);
}

// Enough for both decks, with the dust of what is left over.
const Gifts ENTRY{{BlockType::CardPackStarter, 1}, {BlockType::CardPackBasic, 3}};

// Each player needs only one starter pack, as it always has the same cards.
void CountStarterPackAsBought(PlayerData& player) {
    if (player.GetCount(InventoryKey(BlockType::CardPackStarter)) > 0)
        player.AddAlreadyBoughtOneTimeItem("CardPackStarter");
}
const NewcomerGift ENTRY{CountStarterPackAsBought};

const RequestTable ENTRY{{"AdCard", ChangeDeck<&PlayerData::AddCardToDeck>},
                         {"RdCard", ChangeDeck<&PlayerData::RemoveCardFromDeck>},
                         {"CCard", AnswerNewCard},
                         {"DCard", AnswerCardDust},
                         {"ECard", AnswerExtractedCard},
                         {"CardFIC", AnswerMovedCard},
                         {"SCardB", AnswerCardBack},
                         {"CCBack", AnswerNewCardBack},
                         {"OCPack", AnswerCardPack}};
}  // namespace
