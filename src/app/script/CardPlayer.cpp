// Plays battle cards as a player would, by taps.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "base/Random.h"
#include "engine/device/Input.h"
#include "features/cards/Cards.h"
#include "model/data/CardCrafting.h"
#include "model/player/CardUse.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

namespace {
bool AskForMatch(ScriptStep& step) {
    using enum MultiplayerMinigameType;
    static const std::map<std::string, MultiplayerMinigameType> kinds{{"basic", CardGameBasic},
                                                                      {"advanced", CardGameAdvanced},
                                                                      {"season", CardGameTournament},
                                                                      {"computer", CardGameAIBasic},
                                                                      {"strong-computer", CardGameAIAdvanced}};
    const auto kind = kinds.find(step.Word(1));
    if (kind == kinds.end()) throw ScriptFailure("there is no card match called \"" + step.Word(1) + "\"");
    OutgoingMessages::SendMultiplayerMinigameMatchmakingRequest(kind->second);
    return true;
}

// "play-cards" to the end, "play-cards 2" for only two taps
bool PlayCards(ScriptStep& step) {
    constexpr double pause = 0.2, patience = 20;
    static std::optional<Vector2> place;  // where the finger is down
    static double nextTap;
    static int taps;
    if (step.frame == 0) place.reset(), nextTap = 0, taps = 0;
    if (place) {
        Input::PutTouch(finger, Input::Phase::Ended, *place);
        place.reset();
        nextTap = step.Elapsed() + pause;
        return step.words.size() > 1 && ++taps >= int(step.Number(1));
    }
    const std::string state = CardRehearsal::State();
    if (state == "won" || state == "lost") return true;
    if (state == "none" && step.Waited() > patience) throw ScriptFailure("no card match is running");
    if (step.Elapsed() < nextTap) return false;
    place = CardRehearsal::NextTap();
    if (place) Input::PutTouch(finger, Input::Phase::Began, *place);
    return false;
}

// "juggle-cards 50": crafts cards, turns them into dust, extracts them, and changes decks, without waiting for answers.
// Each request is allowed at the time when it is sent.
bool JuggleCards(ScriptStep& step) {
    constexpr double pause = 0.08;
    static int left;
    static double next;
    if (step.frame == 0) left = int(step.Number(1)), next = 0;
    if (!StaticPlayer::playerData) return true;  // the session has ended
    if (left == 0 || step.Elapsed() < next) return left == 0;
    next = step.Elapsed() + pause;
    left--;
    const PlayerData& me = *StaticPlayer::playerData;
    const auto deck = Random::Range(0, 2) == 0 ? CardDeckType::Basic : CardDeckType::Advanced;
    const auto& cardsInDeck = deck == CardDeckType::Basic ? me.basicDeck : me.advancedDeck;
    const auto any = [](const std::vector<CollectionCardData>& cards) {
        CollectionCardData card =
            cards.empty() ? CollectionCardData() : cards[std::size_t(Random::Range(0, int(cards.size())))];
        card.count = 1;
        return card;
    };
    std::vector<CollectionCardData> collection;
    for (const auto* part : {&me.cardCollection, &me.goldenCardCollection})
        for (const auto& [type, card] : *part) collection.push_back(card);
    const CollectionCardData made{Random::Range(0, 4) == 0 ? CardVariant::Golden : CardVariant::None, 1,
                                  Card(Random::Range(1, int(Card::END_OF_ENUM)))},
        held = any(collection), placed = any(cardsInDeck);
    CardDeckError error;
    switch (Random::Range(0, 5)) {
        case 0:
            if (const int cost = CardConfigData::GetVantoraDustCraftingCostForCard(made);
                cost > 0 && cost <= me.cardDustAmount)
                OutgoingMessages::SendCardCreateMessage(made, 1);
            break;
        case 1:
            if (CardUse::CanSpare(me, held) && CardConfigData::GetIsCraftable(held))
                OutgoingMessages::SendCardDustMessage(held, 1);
            break;
        case 2:
            if (CardUse::CanSpare(me, held) && CardConfigData::GetCardInventoryBlockType(held) != BlockType::None)
                OutgoingMessages::SendCardExtractMessage(held, 1);
            break;
        case 3:
            if (held.cardType != Card::None && me.CanCardBeAddedToDeck(held, deck, error))
                OutgoingMessages::SendCardAddToDeckMessage(held, deck);
            break;
        default:
            if (placed.cardType != Card::None) OutgoingMessages::SendCardRemoveFromDeckMessage(placed, deck);
    }
    return left == 0;
}

ScriptSight LookAtMatch(const ScriptStep&, const std::vector<std::string>& expected) {
    const std::string seen = CardRehearsal::State(), wanted = expected.empty() ? seen : expected.front();
    const bool isOver = seen == "won" || seen == "lost";
    return {seen == wanted || (wanted == "over" && isOver) || (wanted == "running" && seen == "turn"), seen};
}

bool ShowCardValues(ScriptStep&) {
    CardRehearsal::ShowValues();
    return true;
}

bool ShowDeck(ScriptStep& step) {
    CardRehearsal::ShowDeck(step.Word(1) == "advanced" ? CardDeckType::Advanced : CardDeckType::Basic);
    return true;
}

const ScriptVerb ENTRY[] = {
    {"card-deck",
     "card-deck basic | shows the player's basic or advanced deck as a list; another card-deck changes that list",
     ShowDeck},
    {"card-values",
     "card-values | opens a form for designers, which shows how any cards in play change each other's numbers",
     ShowCardValues},
    {"juggle-cards",
     "juggle-cards 50 | makes that many random changes to cards and decks, faster than they are answered", JuggleCards},
    {"match", "match basic | asks for a card match: basic, advanced, season, computer or strong-computer", AskForMatch},
    {"play-cards", "play-cards, play-cards 2 | plays the match by taps until it ends; or makes only that many taps",
     PlayCards}};
const ScriptCondition CONDITION{
    "match", "match turn | the state of the card match: none, waiting, running, turn (the player's), over, won or lost",
    LookAtMatch};
}  // namespace
