#include "client/ui/sprites/CardSprites.h"

#include "base/EnumNames.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/draw/OptionalSprite.h"

namespace {
const Sprite* Part(std::string_view name, int number) { return UISpriteStorage::Find("cards", name, number); }
const Sprite* OrFirst(std::string_view name, int number) {
    const Sprite* own = Sprites::FindOptional(fmt::format("ui/cards/{}{}", name, number));
    return own ? own : Part(name, 0);
}
}  // namespace

namespace CardSprites {
const Sprite* GetCardGameCardBackground(CardType type) { return OrFirst("Background", int(type) - 1); }
const Sprite* GetCardGameCardRulesTextArea(CardType type) { return Part("RulesTextArea", int(type) - 1); }
const Sprite* GetCardGameCardHeaderImage(CardType type) { return Part("Header", int(type) - 1); }
const Sprite* GetCardGameCardCharacterSideBadge(CardCharacterSide side) { return Part("Side", int(side) - 1); }
const Sprite* GetCardGameCardRarityBadge(CardRarity rarity) { return OrFirst("Rarity", int(rarity)); }
const Sprite* GetCardGameCardEditionBadge(CardEdition edition) { return OrFirst("Edition", int(edition)); }
const Sprite* GetCardGameCardElementalBadge(CardElement element) { return OrFirst("Element", int(element)); }
const Sprite* GetCardGameCardBack(CardBacks back) { return OrFirst("Back", int(back)); }
const Sprite* GetCardGameCardAmountBadge(bool isAtCollection) { return OrFirst("Amount", !isAtCollection); }
const Sprite* GetCardGameCardNameRibbonMiddle(bool isAtGame) { return OrFirst("RibbonMiddle", !isAtGame); }
const Sprite* GetCardGameCardNameRibbonLeftAndRight(bool isAtGame) { return OrFirst("RibbonEnd", !isAtGame); }
const Sprite* GetCardGameDeckCardBorder(bool isGold) { return OrFirst("DeckBorder", isGold); }
const Sprite* GetCardGameDeckCardBackground(bool isGold) { return OrFirst("DeckBackground", isGold); }
const Sprite* GetLeagueSprite(CardLeagues league) { return OrFirst("League", int(league)); }
const Sprite* GetPlayerRankSprite(PlayerRanks rank) { return Part("Rank", int(rank)); }

const Sprite* GetCardGameCardBorder(CardType type, CardRarity rarity, bool isGold) {
    const Sprite* own = Sprites::FindOptional(
        fmt::format("ui/cards/{}{}{}", NameOf(type), isGold ? "GoldBorder" : "Border", int(rarity)));
    return own ? own : Part("CharacterBorder", 0);
}
}  // namespace CardSprites
