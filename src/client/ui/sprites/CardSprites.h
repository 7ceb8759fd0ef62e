// The parts of the card game's cards, and its badges: "ui/cards/Background0" and so on, numbered in the order of their
// values. If a card can't do without a part, an unknown value gets the first one.
#pragma once
#include "engine/draw/Sprite.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"

enum class CardElement : std::int32_t;

namespace CardSprites {
const Sprite* GetCardGameCardBackground(CardType type);
const Sprite* GetCardGameCardRulesTextArea(CardType type);
const Sprite* GetCardGameCardHeaderImage(CardType type);
const Sprite* GetCardGameCardBorder(CardType type, CardRarity rarity, bool isGold);
const Sprite* GetCardGameCardCharacterSideBadge(CardCharacterSide side);
const Sprite* GetCardGameCardRarityBadge(CardRarity rarity);
const Sprite* GetCardGameCardEditionBadge(CardEdition edition);
const Sprite* GetCardGameCardElementalBadge(CardElement element);
const Sprite* GetCardGameCardBack(CardBacks back);
const Sprite* GetCardGameCardAmountBadge(bool isAtCollection);
const Sprite* GetCardGameCardNameRibbonMiddle(bool isAtGame);
const Sprite* GetCardGameCardNameRibbonLeftAndRight(bool isAtGame);
const Sprite* GetCardGameDeckCardBorder(bool isGold);
const Sprite* GetCardGameDeckCardBackground(bool isGold);

const Sprite* GetLeagueSprite(CardLeagues league);
const Sprite* GetPlayerRankSprite(PlayerRanks rank);
}  // namespace CardSprites
