#include "model/data/CardValues.h"

#include <algorithm>
#include <cmath>

#include "model/data/CardConfigData.h"

using enum ActionCardRules;

namespace {
using Side = CardCharacterSide;

// How an action card changes numbers: whose, which of them, and whether this lasts for the next turn, too.
enum class Whose { Own, Others };
enum class Which { Fire, Air, Water, Earth, All, Highest };
struct Change {
    ActionCardRules rule;
    Whose whose;
    Which which;
    bool stays = false;
    Side side = Side::None;  // only heroes, only villains
};
constexpr Change changes[] = {
    {ThisTurnYourAlliesGetXToAllStats, Whose::Own, Which::All},
    {ThisTurnYourAlliesGetX1ToAllStatsYouMayNotPlayAnyActionOrEffectCardsOnYourNextTurn, Whose::Own, Which::All},
    {ThisTurnYourAlliesGetX1AirDrawX2Cards, Whose::Own, Which::Air},
    {ThisTurnYourAlliesGetX1WaterDrawX2Cards, Whose::Own, Which::Water},
    {ThisTurnYourAlliesGetX1FireDrawX2Cards, Whose::Own, Which::Fire},
    {ThisTurnYourAlliesGetX1EarthDrawX2Cards, Whose::Own, Which::Earth},
    {ThisTurnOpponentAlliesGetX1ToAllStats, Whose::Others, Which::All},
    {ThisTurnOpponentAlliesGetX1ToTheirHighestBaseValue, Whose::Others, Which::Highest},
    {ThisTurnOpponentAlliesGetX1FireOpponentMustDiscardX2CardsFromHand, Whose::Others, Which::Fire},
    {ThisTurnOpponentAlliesGetX1AirOpponentMustDiscardX2CardsFromHand, Whose::Others, Which::Air},
    {ThisTurnOpponentAlliesGetX1EarthOpponentMustDiscardX2CardsFromHand, Whose::Others, Which::Earth},
    {UntilYourNextTurnYourAlliedHeroesGetX1ToAllStats, Whose::Own, Which::All, true, Side::Hero},
    {UntilYourNextTurnYourAlliedVillainsGetX1OnAllValues, Whose::Own, Which::All, true, Side::Villain},
    {UntilYourNextTurnOpponentAlliesGetX1OnAllStats, Whose::Others, Which::All, true},
};

const CardConfig& Of(Card card) { return CardConfigData::GetCardConfig(card); }
ActionCardRules RuleOf(Card card) {
    return Of(card).cardType == CardType::Action ? Of(card).actionCardRules : ActionCardRules::None;
}

bool Concerns(Which which, const CardElements& printed, std::size_t element) {
    if (which == Which::All) return true;
    if (which != Which::Highest) return std::size_t(which) == element;
    return std::ranges::count_if(printed, [&](int other) { return other >= printed[element]; }) == 1;
}

void Apply(CardElements& values, const CardElements& printed, Card card, Card action, bool isOwn, bool isTurnAfter) {
    const ActionCardRules rule = RuleOf(action);
    const auto change = std::ranges::find(changes, rule, &Change::rule);
    if (change == std::end(changes) || (change->whose == Whose::Own) != isOwn || (isTurnAfter && !change->stays) ||
        (change->side != Side::None && change->side != Of(card).cardCharacterSide))
        return;
    for (std::size_t i = 0; i < values.size(); i++)
        if (Concerns(change->which, printed, i)) values[i] += Of(action).effectOrActionCardX1Value;
}

bool DoesBonusCount(EffectCardRules rule, bool isOwnTurn, Side side) {
    switch (rule) {
        case EffectCardRules::BonusIsOnlyValidOnYourOwnTurn: return isOwnTurn;
        case EffectCardRules::BonusIsOnlyValidInOpponentTurn: return !isOwnTurn;
        case EffectCardRules::BonusAppliesToAlliedVillainsOnly: return side == Side::Villain;
        case EffectCardRules::BonusAppliesToAlliedHeroesOnly: return side == Side::Hero;
        default: return true;
    }
}
}  // namespace

CardElements CardConfigData::GetCardElements(Card card) {
    const CardConfig& config = Of(card);
    return {config.cardFire, config.cardAir, config.cardWater, config.cardEarth};
}

bool CardConfigData::IsEffectSilenced(int owner, const CardsInPlay& inPlay) {
    const ActionCardRules others = RuleOf(owner == inPlay.mover ? inPlay.lastAction : inPlay.action);
    return others == UntilYourNextTurnOpponentEffectCardHasNoAdditionalEffect ||
           (others == ThisTurnOpponentEffectCardHasNoBonusOrAdditionalEffectDrawX1Cards && owner != inPlay.mover);
}

CardElements CardConfigData::GetCardElements(Card card, int owner, const CardsInPlay& inPlay) {
    const bool isOwnTurn = owner == inPlay.mover;
    const CardElements printed = GetCardElements(card);
    CardElements values = printed;
    Apply(values, printed, card, inPlay.action, isOwnTurn, false);
    Apply(values, printed, card, inPlay.lastAction, !isOwnTurn, true);

    const Card effect = inPlay.effects[std::size_t(owner)];
    const EffectCardRules rule = Of(effect).effectCardRules;
    const bool hasNoBonus =
        !isOwnTurn && RuleOf(inPlay.action) == ThisTurnOpponentEffectCardHasNoBonusOrAdditionalEffectDrawX1Cards;
    const bool isSilenced = rule != EffectCardRules::None && IsEffectSilenced(owner, inPlay);
    if (Of(effect).cardType == CardType::Effect && !hasNoBonus && !isSilenced &&
        DoesBonusCount(rule, isOwnTurn, Of(card).cardCharacterSide)) {
        const CardElements bonus = GetCardElements(effect);
        for (std::size_t i = 0; i < values.size(); i++) values[i] += bonus[i];
    }
    for (int& value : values) value = std::max(value, 0);
    return values;
}

int CardConfigData::GetCardGameWinnerRediDoresForWager(int wager, int cutPercentage) {
    const int pot = 2 * wager;
    const int fee = int(std::nearbyint(float(pot) * (float(cutPercentage) / 100)));  // halves are rounded to even
    return pot - std::max(fee, 1);
}
