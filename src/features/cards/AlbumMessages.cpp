// The server's answers about cards, decks, packs and seasons. The player's record changes only here, so it matches the
// server's even if no screen is open.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/popups/Ask.h"
#include "features/cards/CardAlbum.h"
#include "features/shop/Shop.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardSeasonData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/world/CollectableData.h"

using namespace MessageReading;

namespace {
bool IsDone(const BSONObject& message) { return Get(message, NetStrings::Success, false); }
CollectionCardData CardIn(const BSONObject& message) {
    const CollectionCardData card =
        CardConfigData::IntToCollectionCardData(message[NetStrings::collectionCardData].int32Value());
    if (card.cardType == Card::None) throw BSONError("there is no such card");
    return card;
}
int AmountIn(const BSONObject& message) {
    const int amount = message[NetStrings::Amount].int32Value();
    if (amount < 1 || amount > 99) throw BSONError("invalid number of cards");
    return amount;
}

void Tell(CardNews news) { CardAlbum::changed.Call(news); }

// `booked`: the same change could be made in the player's record.
void Conclude(const char* what, const CardNews& news, bool booked) {
    if (!news.isDone) {
        LogInfo("{} failed for card {}", what, int(news.card.cardType));
        TellWhyNot("OOPS", Text("CARD_REFUSED"));
    } else if (!booked) {
        LogError("{} out of sync for card {}", what, int(news.card.cardType));
    }
    if (!news.isDone || !booked || news.what != CardNews::Deck) Me().ValidateAllDecks();
    Tell(news);
}

void HandleNewCard(const BSONObject& message) {
    if (!Me().AddCardToCollection(CardIn(message), 1)) LogError("AddCard failed");
    Tell({});
}
void HandleLostCard(const BSONObject& message) {
    if (!Me().RemoveCardFromCollection(CardIn(message))) LogError("RemoveCard failed");
    Me().ValidateAllDecks();
    Tell({});
}

template <bool (PlayerData::*Change)(CollectionCardData, CardDeckType)>
void HandleDeck(const BSONObject& message) {
    const CardNews news{CardNews::Deck, IsDone(message), CardIn(message)};
    const auto deck = Known<CardDeckType>(message, NetStrings::cardDeckType);
    Conclude("A change of a deck", news, !news.isDone || (Me().*Change)(news.card, deck));
}

void HandleCrafted(const BSONObject& message) {
    const CardNews news{CardNews::Crafted, IsDone(message), CardIn(message)};
    const int dust = news.isDone ? Me().CreateCollectionCard(news.card, AmountIn(message)) : 0;
    if (dust > 0) NimbusAnalyticsHelper::TrackCardGameCraftCard(news.card, dust);
    Conclude("CreateCard", news, dust > 0);
}
void HandleDusted(const BSONObject& message) {
    const CardNews news{CardNews::Dusted, IsDone(message), CardIn(message)};
    const int dust = news.isDone ? Me().DustCollectionCard(news.card, AmountIn(message)) : 0;
    if (dust > 0) NimbusAnalyticsHelper::TrackCardGameDustCard(news.card, dust);
    Conclude("DustCard", news, dust > 0);
}
void HandleExtracted(const BSONObject& message) {
    const CardNews news{CardNews::Extracted, IsDone(message) && message.ContainsKey(NetStrings::CollectableData),
                        CardIn(message)};
    const InventoryKey item = news.isDone ? Me().ExtractCollectionCard(news.card, AmountIn(message)) : InventoryKey();
    const bool isSame =
        news.isDone && CollectableData(BSONObject(message[NetStrings::CollectableData])).GetInventoryKey() == item;
    Conclude("ExtractCard", news, isSame);
}
void HandleMovedIn(const BSONObject& message) {
    const InventoryKey item = Item(message);
    const CardNews news{CardNews::MovedIn, IsDone(message),
                        message.ContainsKey(NetStrings::collectionCardData)
                            ? CardIn(message)
                            : CardConfigData::GetCollectionCardDataFromInventoryBlockType(item.blockType)};
    bool isBooked = false;
    if (news.isDone) {
        const int amount = AmountIn(message);
        Me().RemoveItemsFromInventory(item, std::int16_t(amount));
        isBooked = Me().AddCardToCollection(news.card, amount);
    }
    Conclude("CardFromInventoryToCollection", news, isBooked);
}

void HandleDustGained(const BSONObject& message) {
    Me().AddCardDust(message[NetStrings::Amount].int32Value());
    Tell({});
}
void HandleDustSpent(const BSONObject& message) {
    Me().RemoveCardDust(message[NetStrings::Amount].int32Value());
    Tell({});
}

void HandleBack(const BSONObject& message) {
    if (IsDone(message)) return;
    const auto back = Get(message, NetStrings::cardBackType, CardBacks::Basic);
    LogInfo("HandleSelectCardBack failed, reverting to back: {}", int(back));
    Me().SelectCardBack(back);
    Tell({CardNews::Back, false, {}});
}

// ------------------------------------------------------------------------------------------------------------- packs

void HandlePack(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    PackContent content;
    const CardPackType pack = CardConfigData::GetCardPackTypeByBlockType(
        message.ContainsKey(NetStrings::InventoryKey) ? Item(message).blockType : CardPacks::Opened());
    if (const BSONValue* cards = IsDone(message) ? message.Find(NetStrings::cardList) : nullptr)
        for (const std::int32_t code : cards->int32ListValue()) {
            const CollectionCardData card = CardConfigData::IntToCollectionCardData(code);
            if (card.cardType == Card::None) continue;
            if (!Me().AddCardToCollection(card, 1))
                LogError("there is no room for card {} of a pack", int(card.cardType));
            content.cards.push_back(card);
        }
    if (!content.IsEmpty()) {
        if (pack == CardPackType::Starter) Me().AddStarterCardsToBasicDeck();
        NimbusAnalyticsHelper::TrackCardGameOpenCardPack(pack);
    }
    const auto error = Get(message, NetStrings::ErrorReason, std::string());
    if (content.IsEmpty() || !error.empty()) {
        LogInfo("HandleOpenCardPack failed: {}", error);
        const bool isFull = error == NetStrings::InventoryStackFULL;
        TellWhyNot(isFull ? "NO_ROOM" : "OOPS", Text(isFull ? "CARD_PACK_NO_ROOM_GENERIC" : "CARD_REFUSED"));
    }
    CardPacks::Answered(content);
    Tell({});
}

void HandleNewBack(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    PackContent content;
    if (IsDone(message)) content.back = Known<CardBacks>(message, NetStrings::cardBackType);
    if (content.back) {
        Me().TryUnlockCardBack(*content.back);
        NimbusAnalyticsHelper::TrackCardGameUnlockCardBack(*content.back);
    } else {
        LogInfo("HandleConsumeCardBackItem failed");
        TellWhyNot("OOPS", Text("CARD_REFUSED"));
    }
    CardPacks::Answered(content);
    Tell({});
}

// Staff can have the server simulate many players who open packs.
void HandleSimulation(const BSONObject& message) {
    const auto packs = message[NetStrings::Amount2].int32ListValue(), dust = message["DCard"].int32ListValue();
    if (packs.size() < 2 || dust.size() < 2) return;
    LogInfo(
        "Simulated {} players opening {}-boosters.\n"
        "On average, {} packs were opened to receive all cards once\n"
        "On average, {} packs were opened to receive all cards twice\n"
        "On average, {} dust was accumulated from the rest of the cards, while keeping one set.\n"
        "On average, {} dust was accumulated from the rest of the cards, while keeping two sets.",
        message[NetStrings::Amount].int32Value(),
        int(CardConfigData::GetCardPackTypeByBlockType(Item(message).blockType)), packs[0], packs[1], dust[0], dust[1]);
}

// ----------------------------------------------------------------------------------------------------------- seasons

CardStanding StandingOf(std::string name, int place, int rating) {
    return {std::move(name), place, rating,
            std::max(CardSeasonData::GetCardLeagueFromRating(rating), CardLeagues::Wood)};
}
void HandleStandings(const BSONObject& message) {
    if (!IsDone(message))
        return LogInfo("HandleCardSeasonGetLeaderboard failed: {}",
                       Get(message, NetStrings::ErrorReason, std::string("unknown reasons")));
    const auto names = Get(message, NetStrings::cardSeasonStandingsStringValues, std::vector<std::string>());
    const auto ratings = Get(message, NetStrings::cardSeasonStandingsIntValues, std::vector<std::int32_t>());
    std::vector<CardStanding> places;
    if (names.size() == ratings.size())
        for (std::size_t i = 0; i < names.size(); i++) places.push_back(StandingOf(names[i], int(i), ratings[i]));
    else
        LogError("the season's leaderboard has {} names but {} ratings", names.size(), ratings.size());
    std::optional<CardStanding> own;
    if (message.ContainsKey(NetStrings::cardSeasonRating) && message.ContainsKey(NetStrings::cardSeasonStanding))
        own = StandingOf(StaticPlayer::theRealPlayername, message[NetStrings::cardSeasonStanding].int32Value(),
                         message[NetStrings::cardSeasonRating].int32Value());
    CardAlbum::standingsCame.Call(places, own);
}

void HandlePrizes(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!IsDone(message)) {
        const bool isFull = Get(message, NetStrings::InventoryFULL, false),
                   isStackFull = !isFull && Get(message, NetStrings::InventoryStackFULL, false);
        if (isStackFull && message.ContainsKey(NetStrings::CollectableData)) {
            const CollectableData item{BSONObject(message[NetStrings::CollectableData])};
            return TellWhyNot("STACK_FULL", Text("STACK_OF_ITEM_FULL",
                                                 {TextManager::GetBlockTypeOrSeedName(item.GetInventoryKey())}));
        }
        const bool hasNoRoom = isFull || isStackFull;
        if (!hasNoRoom) LogInfo("HandleCardSeasonClaimRewards");
        return TellWhyNot(hasNoRoom ? "NO_ROOM" : "ERROR", Text(hasNoRoom ? "INVENTORY_FULL_LONG" : "OOPS_ERROR"));
    }
    std::vector<CollectableData> prizes;
    if (const BSONValue* list = message.Find(NetStrings::CollectableDataList)) {
        const BSONObject items(*list);
        for (int i = 0, count = std::min(Get(items, NetStrings::Count, 0), 100); i < count; i++)
            if (const BSONValue* item = items.Find("C" + std::to_string(i))) prizes.emplace_back(BSONObject(*item));
    }
    const CardLeagues league = std::max(Me().GetCardLeague(), CardLeagues::Wood);
    std::vector<ItemWon> won;
    for (const CollectableData& prize : prizes) {
        Me().AddFromCollectable(prize);
        won.push_back({prize.GetInventoryKey(), prize.amount});
    }
    if (!won.empty()) {
        MetriskAnalytics::TrackCardGameTournamentClaimPrizes(prizes);
        AudioManager::Play(SoundType::PurchaseSuccess);
        const int place =
            Me().cardSeasonRating < 1 ? -1 : Get(message, NetStrings::cardSeasonStanding, TextManager::countedPlaces);
        const std::string standing = TextManager::GetPlaceText(place, TextManager::GetOrderSuffix(place + 1));
        Shop::ShowWon(won, {.isOpen = true,
                            .title = Text("TOURNAMENT_REWARDS"),
                            .subtitle = Text("CARD_SEASON_LEAGUE_AND_STANDING_INFO",
                                             {TextManager::GetCardLeagueName(league), standing})});
    }
    Me().ClearCardSeasonData();
    LogInfo("HandleCardSeasonClaim OK");
    Tell({});
}

const MessageTable ENTRY{{"ACard", Needs::Nothing, HandleNewCard},
                         {"RCard", Needs::Nothing, HandleLostCard},
                         {"AdCard", Needs::Nothing, HandleDeck<&PlayerData::AddCardToDeck>},
                         {"RdCard", Needs::Nothing, HandleDeck<&PlayerData::RemoveCardFromDeck>},
                         {"CCard", Needs::Nothing, HandleCrafted},
                         {"DCard", Needs::Nothing, HandleDusted},
                         {"ECard", Needs::Nothing, HandleExtracted},
                         {"CardFIC", Needs::Nothing, HandleMovedIn},
                         {"GcDust", Needs::Nothing, HandleDustGained},
                         {"RcDust", Needs::Nothing, HandleDustSpent},
                         {"SCardB", Needs::Nothing, HandleBack},
                         {"OCPack", Needs::Nothing, HandlePack},
                         {"CCBack", Needs::Nothing, HandleNewBack},
                         {"DebugCardOpening", Needs::Nothing, HandleSimulation},
                         {"CSGL", Needs::Nothing, HandleStandings},
                         {"CSCR", Needs::Nothing, HandlePrizes}};
}  // namespace
