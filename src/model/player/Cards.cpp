// The player's cards: two collections, plain and golden, the two decks built from them, the dust that cards are made
// of, and their backs. The server decides; these functions apply its answers.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "model/bson/BSONFields.h"
#include "model/config/Limits.h"
#include "model/data/CardCrafting.h"
#include "model/player/CardUse.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/RecordValues.h"
#include "model/world/CollectableData.h"

namespace {
using CardUse::mostCopies, CardUse::mostCopiesInDeck;
constexpr int mostCopiesAtOnce = 98;

struct DeckRules {
    bool onlyCharacters;
    int copies, value;
};
constexpr DeckRules RulesOf(CardDeckType deck) {
    const bool isAdvanced = deck == CardDeckType::Advanced;
    const auto [cards, power] = isAdvanced ? ConfigData::advancedDeck : ConfigData::basicDeck;
    return {!isAdvanced, cards, power};
}
bool Allows(const DeckRules& rules, Card card) {
    return !rules.onlyCharacters || CardConfigData::GetCardConfig(card).cardType == CardType::Character;
}

// The player's plain or golden cards, whichever the card belongs to.
template <class Player>
auto& CollectionOf(Player& player, const CollectionCardData& card) {
    return card.variant == CardVariant::Golden ? player.goldenCardCollection : player.cardCollection;
}
int HeldOf(const PlayerData& player, const CollectionCardData& card) {
    const auto& collection = CollectionOf(player, card);
    const auto held = collection.find(card.cardType);
    return held == collection.end() ? 0 : held->second.count;
}

template <class Player>
auto& DeckOf(Player& player, CardDeckType deck) {
    return deck == CardDeckType::Advanced ? player.advancedDeck : player.basicDeck;
}
int CopiesIn(const std::vector<CollectionCardData>& deck) {
    int copies = 0;
    for (const CollectionCardData& entry : deck) copies += entry.count;
    return copies;
}
int CopiesIn(const std::vector<CollectionCardData>& deck, Card card) {
    int copies = 0;
    for (const CollectionCardData& entry : deck) copies += entry.cardType == card ? entry.count : 0;
    return copies;
}
auto EntryOf(std::vector<CollectionCardData>& deck, const CollectionCardData& card) {
    return std::find_if(deck.begin(), deck.end(), [&](const CollectionCardData& entry) {
        return entry.cardType == card.cardType && entry.variant == card.variant;
    });
}

std::string Words(const CollectionCardData& card) {
    return fmt::format("{} {} x{}", int(card.cardType), NameOf(card.variant), card.count);
}

std::string Words(CardDeckError error, const CollectionCardData& card) {
    switch (error) {
        case CardDeckError::WrongType: return "card not suitable for rules: " + Words(card);
        case CardDeckError::TooPowerful: return "max cost value exceeded.";
        case CardDeckError::DeckFull: return "too many cards in deck.";
        case CardDeckError::TooManyCopies: return "too many copies in deck.";
        default: return "card not found " + Words(card);
    }
}

// Whether the card can be made from dust or turned into it.
bool HasPrice(const PlayerData& player, const CollectionCardData& card, int amount, int price, const char* operation) {
    const char* reason = !CardConfigData::GetIsCraftable(card) ? "Card not craftable."
                         : amount < 1 || price < 1             ? "Invalid card."
                                                               : nullptr;
    if (reason) LogInfo("{} {} failed: {}", player.playerId, operation, reason);
    return !reason;
}

// Removes copies from a collection. Returns false if there were fewer than the server has removed; then none are left.
bool TakeCopies(PlayerData& player, const CollectionCardData& card, int amount, const char* operation) {
    auto& collection = CollectionOf(player, card);
    const auto held = collection.find(card.cardType);
    if (held == collection.end()) {
        LogInfo("{} {} failed: Card not in collection", player.playerId, operation);
        return false;
    }
    const int before = held->second.count;
    if (amount < before) {
        held->second.count = std::uint8_t(before - amount);
        return true;
    }
    collection.erase(held);
    if (amount > before) LogInfo("{} {} failed: Count in collection 0", player.playerId, operation);
    return amount == before;
}
}  // namespace

// ---------------------------------------------------------------------------------------------------------------- dust

void PlayerData::AddCardDust(int amount) {
    cardDustAmount = std::clamp(Plus(cardDustAmount, amount), 0, mostCurrency);
    PlayerPresenter::Current().ShowCardDustGained(amount);
}
void PlayerData::RemoveCardDust(int amount) {
    cardDustAmount = std::clamp(Plus(cardDustAmount, -std::int64_t(amount)), 0, mostCurrency);
}

// ---------------------------------------------------------------------------------------------------------- collection

bool PlayerData::AddCardToCollection(CollectionCardData card, int amount) {
    const std::int64_t added = std::int64_t(card.count) * amount;
    const int held = HeldOf(*this, card);
    if (!CardConfigData::IsCard(card.cardType) || added < 1 || added > mostCopiesAtOnce || held + added > mostCopies)
        return false;
    card.count = std::uint8_t(held + added);
    CollectionOf(*this, card)[card.cardType] = card;
    return true;
}

bool PlayerData::RemoveCardFromCollection(CollectionCardData card) {
    auto& collection = CollectionOf(*this, card);
    const auto held = collection.find(card.cardType);
    if (held == collection.end()) return false;
    if (card.count < held->second.count)
        held->second.count = std::uint8_t(held->second.count - card.count);
    else
        collection.erase(held);
    return true;
}

int PlayerData::CreateCollectionCard(CollectionCardData card, int amount) {
    const int price = CardConfigData::GetVantoraDustCraftingCostForCard(card);
    if (!HasPrice(*this, card, amount, price, "CreateCollectionCard")) return 0;
    const std::int64_t cost = std::int64_t(price) * amount;
    if (cardDustAmount < cost) {
        LogInfo("{} CreateCollectionCard tried to create {} {} but did not have enough dust {} VS {}", playerId, amount,
                Words(card), cardDustAmount, cost);
        return 0;
    }
    if (!AddCardToCollection(card, amount)) {
        LogInfo("{} CreateCollectionCard failed to add {} {} to collection", playerId, amount, Words(card));
        return 0;
    }
    RemoveCardDust(int(cost));
    LogInfo("{} CreateCollectionCard created {} {} from {} dust", playerId, amount, Words(card), cost);
    return int(cost);
}

int PlayerData::DustCollectionCard(CollectionCardData card, int amount) {
    const int price = CardConfigData::GetVantoraDustAmountFromCard(card);
    if (!HasPrice(*this, card, amount, price, "DustCollectionCard") ||
        !TakeCopies(*this, card, amount, "DustCollectionCard"))
        return 0;
    const int gained = price * amount;
    RemoveCardDust(-gained);  // not AddCardDust, as the screen shows the gain on its own
    LogInfo("{} DustCollectionCard turned {} {}{} into {} dust", playerId, amount, Words(card),
            HeldOf(*this, card) == 0 ? " (all)" : "", gained);
    return gained;
}

InventoryKey PlayerData::ExtractCollectionCard(CollectionCardData card, int amount) {
    const InventoryKey item{CardConfigData::GetCardInventoryBlockType(card), InventoryItemType::Consumable};
    if (item.blockType == BlockType::None || amount < 1) {
        LogInfo("{} ExtractCollectionCard failed: invalid card.", playerId);
        return {};
    }
    if (CanPlayerPick(item, amount, true) != PickUpResult::All) {
        LogInfo("{} ExtractCollectionCard failed: No inventory space for {}", playerId, item.ToString());
        return {};
    }
    if (!TakeCopies(*this, card, amount, "ExtractCollectionCard")) return {};
    AddItemToInventory(item, amount);
    LogInfo("{} ExtractCollectionCard turned {} {}{} into {}", playerId, amount, Words(card),
            HeldOf(*this, card) == 0 ? " (all)" : "", item.ToString());
    return item;
}

int PlayerData::GetPlayerCardAmount(CollectionCardData card) const {
    return card.variant > CardVariant::Golden ? 0 : HeldOf(*this, card);
}

bool PlayerData::DoesCardCollectionHaveRoomForPack(CardPackType pack, CollectionCardData& problem) const {
    problem = {};
    if (pack == CardPackType::Starter) return true;
    for (const CollectionCardData& card : CardConfigData::GetPossibleCardsInPack(pack)) {
        const int held = HeldOf(*this, card);
        if (held == 0 || card.count == 0 || held + card.count <= mostCopies) continue;
        problem = {card.variant, std::uint8_t(held), card.cardType};
        return false;
    }
    return true;
}

// --------------------------------------------------------------------------------------------------------------- decks

static CardDeckError ErrorOfAdding(const PlayerData& player, CollectionCardData card, CardDeckType deck) {
    using enum CardDeckError;
    const DeckRules rules = RulesOf(deck);
    const auto& entries = DeckOf(player, deck);
    int sameVariant = card.count;
    for (const CollectionCardData& entry : entries)
        if (entry.cardType == card.cardType && entry.variant == card.variant) sameVariant += entry.count;
    if (!Allows(rules, card.cardType)) return WrongType;
    if (CopiesIn(entries) + card.count > rules.copies) return DeckFull;
    if (!player.DoesDeckHaveRoomForCardCopies(card, deck)) return TooManyCopies;
    if (HeldOf(player, card) < std::max(sameVariant, 1)) return NotInCollection;
    const int value = player.CalculateCardDeckValue(deck) + CardConfigData::GetCardCostValue(card.cardType);
    return value > rules.value ? TooPowerful : None;
}

bool PlayerData::CanCardBeAddedToDeck(CollectionCardData card, CardDeckType deck, CardDeckError& error) const {
    error = ErrorOfAdding(*this, card, deck);
    return error == CardDeckError::None;
}

// Decks are sorted by card number, with plain copies before golden ones.
bool PlayerData::AddCardToDeck(CollectionCardData card, CardDeckType deck) {
    if (CardDeckError error; !CanCardBeAddedToDeck(card, deck, error)) {
        LogInfo("{} AddCardToDeck failed, {}", playerId, Words(error, card));
        return false;
    }
    auto& entries = DeckOf(*this, deck);
    const auto same = EntryOf(entries, card);
    if (same != entries.end()) {
        same->count = std::uint8_t(same->count + card.count);
    } else {
        const auto next = std::find_if(entries.begin(), entries.end(), [&](const CollectionCardData& entry) {
            return std::pair(entry.cardType, entry.variant) > std::pair(card.cardType, card.variant);
        });
        entries.insert(next, card);
    }
    GenerateMultiplayerMinigameStatistics();
    return true;
}

bool PlayerData::RemoveCardFromDeck(CollectionCardData card, CardDeckType deck) {
    auto& entries = DeckOf(*this, deck);
    const auto entry = EntryOf(entries, card);
    if (entry == entries.end()) {
        LogInfo("{} RemoveCardFromDeck failed, card not in deck {}", playerId, Words(card));
        return false;
    }
    const int had = entry->count;
    if (card.count < had)
        entry->count--;  // requests are for one copy
    else
        entries.erase(entry);
    GenerateMultiplayerMinigameStatistics();
    if (card.count > had)
        LogInfo("{} RemoveCardFromDeck error (removing all): Tried to remove more than had of {}, had {}", playerId,
                Words(card), had);
    return card.count <= had;
}

bool PlayerData::DoesDeckHaveRoomForCardCopies(CollectionCardData card, CardDeckType deck) const {
    return card.count + CopiesIn(DeckOf(*this, deck), card.cardType) <= mostCopiesInDeck;
}

bool PlayerData::CanPlayerAddAnotherCardCopyToDeck(CollectionCardData card, CardDeckType deck) const {
    for (const CollectionCardData& entry : DeckOf(*this, deck)) {
        const int held = HeldOf(*this, entry);
        if (entry.cardType == card.cardType && entry.variant == card.variant && held > 0 &&
            held < entry.count + card.count)
            return false;
    }
    return DoesDeckHaveRoomForCardCopies(card, deck);
}

// Removes cards that the collection no longer has or that the rules no longer allow. A deck that is too powerful stays
// as it is: the player chooses which cards to remove.
bool PlayerData::ValidateDeck(CardDeckType deck) {
    const DeckRules rules = RulesOf(deck);
    auto& entries = DeckOf(*this, deck);
    if (int(entries.size()) > rules.copies) {
        LogInfo("{} ValidateDeck failed, too many cards in deck: {} vs {}", playerId, entries.size(), rules.copies);
        return false;
    }
    bool isValid = CalculateCardDeckValue(deck) <= rules.value;
    for (std::size_t i = entries.size(); i-- > 0;) {
        CollectionCardData& entry = entries[i];
        const int held = HeldOf(*this, entry);
        const char* reason = !Allows(rules, entry.cardType) ? "card not suitable for rules:"
                             : held == 0                    ? "card not found"
                                                            : nullptr;
        if (!reason && entry.count > held) {
            LogInfo("{} ValidateDeck failed, too many copies of card {} setting to {}", playerId, Words(entry), held);
            entry.count = std::uint8_t(held);
            isValid = false;
        }
        if (reason)
            LogInfo("{} ValidateDeck failed, {} {}", playerId, reason, Words(entry));
        else if (CopiesIn(entries, entry.cardType) > mostCopiesInDeck)
            LogInfo("{} ValidateDeck failed, too many copies of the same card in deck: {} removing entry", playerId,
                    Words(entry));
        else
            continue;
        entries.erase(entries.begin() + std::ptrdiff_t(i));
        isValid = false;
    }
    if (const int excess = CalculateCardDeckValue(deck) - rules.value; excess > 0)
        LogInfo("{} ValidateDeck failed. Excess value: {}", playerId, excess);
    if (!isValid) GenerateMultiplayerMinigameStatistics();
    return isValid;
}
bool PlayerData::ValidateAllDecks() {
    const bool isBasicValid = ValidateDeck(CardDeckType::Basic);
    return ValidateDeck(CardDeckType::Advanced) && isBasicValid;
}

bool PlayerData::AddStarterCardsToBasicDeck() {
    if (!basicDeck.empty()) return false;
    for (int card = 1; CardConfigData::IsStarterCard(Card(card)); card++)
        if (!AddCardToDeck({CardVariant::None, 2, Card(card)}, CardDeckType::Basic)) {
            basicDeck.clear();
            GenerateMultiplayerMinigameStatistics();
            return false;
        }
    return true;
}

int PlayerData::CalculateCardDeckValue(CardDeckType deck) const {
    int value = 0;
    for (const CollectionCardData& entry : DeckOf(*this, deck))
        value += CardConfigData::GetCardCostValue(entry.cardType) * entry.count;
    return value;
}
int PlayerData::GetCardDeckValue(CardDeckType deck) const {
    return deck == CardDeckType::Advanced ? cardGameAdvancedDeckValue : cardGameBasicDeckValue;
}
bool PlayerData::IsCardDeckComplete(CardDeckType deck) const {
    return GetCardDeckValue(deck) > 0 && CopiesIn(DeckOf(*this, deck)) == RulesOf(deck).copies;
}

// --------------------------------------------------------------------------------------------------------------- backs

bool PlayerData::HasUnlockedCardBack(CardBacks back) const {
    if (back == CardBacks::Basic) return true;
    return back > CardBacks::Basic && back <= CardBacks::Special02 && !cardBacksUnlocked.empty() &&
           (cardBacksUnlocked[0] >> int(back) & 1);
}
bool PlayerData::SelectCardBack(CardBacks back) {
    if (!HasUnlockedCardBack(back)) return false;
    selectedCardBack = back;
    return true;
}
bool PlayerData::TryUnlockCardBack(CardBacks back) {
    if (back <= CardBacks::Basic || back > CardBacks::Special02 || HasUnlockedCardBack(back)) return false;
    if (cardBacksUnlocked.empty()) cardBacksUnlocked.push_back(0);
    cardBacksUnlocked[0] |= 1 << int(back);
    LogInfo("{} Unlocked card back: {}", playerId, NameOf(back));
    return true;
}

// ------------------------------------------------------------------------------------------------------------ document

void PlayerData::CardFields(BSONFields& fields) {
    const auto cards = [&](const char* key, const char* place, std::vector<CollectionCardData> list) {
        std::vector<std::int32_t> packed;
        for (const CollectionCardData& card : list) packed.push_back(CardConfigData::CollectionCardDataToInt(card));
        fields(key, packed);
        list.clear();
        for (const std::int32_t number : packed) {
            const CollectionCardData card = CardConfigData::IntToCollectionCardData(number);
            if (card.cardType != Card::None)
                list.push_back(card);
            else
                LogError("Error: Could not load {} to {}, faulty card data", number, place);
        }
        return list;
    };
    std::vector<CollectionCardData> collection;
    for (const auto* part : {&cardCollection, &goldenCardCollection})
        for (const auto& [type, card] : *part) collection.push_back(card);
    for (const CollectionCardData& card : cards("cc", "collection", collection))
        (card.variant == CardVariant::None ? cardCollection : goldenCardCollection)[card.cardType] = card;
    basicDeck = cards("cdB", "basic deck", basicDeck);
    advancedDeck = cards("cdA", "advanced deck", advancedDeck);

    fields("cGFee", cardGameFaceExpressionsEnabled)("cGBee", cardGameBodyExpressionsEnabled);
    fields("Dust", cardDustAmount)("cBU", cardBacksUnlocked)("sCB", selectedCardBack)("sl", cardGameSkillLevel);
    if (fields.Have({"c"})) {
        std::vector<std::int32_t> standing{cardSeasonRating, cardSeasonWinStreak,
                                           std::int32_t(cardSeasonBestLeagueThisSeason)};
        if (fields.IsReading()) standing.clear();
        fields("c", cardSeasonStartTimestamp)("i", standing);
        standing.resize(3);
        cardSeasonRating = standing[0];
        cardSeasonWinStreak = standing[1];
        cardSeasonBestLeagueThisSeason = CardLeagues(standing[2]);
    }
    if (fields.IsReading()) GenerateMultiplayerMinigameStatistics();
}
