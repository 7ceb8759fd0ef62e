#include "features/cards/CardView.h"

#include <algorithm>
#include <numbers>

#include "base/Turn.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"
#include "features/cards/CardPictures.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardCrafting.h"

namespace {
const LayoutWord ENTRY{"card", [](Node& piece, const Words&) { piece.GetOrAddComponent<CardView>(); }};

// x and y are the centre of the place, measured from the card's centre.
constexpr Rect At(float x, float y, float width, float height) {
    return {x - width / 2, y - height / 2, width, height};
}
constexpr Rect whole = At(0, 0, 344, 488);

// Around the card, from the top clockwise: where two cards touch, the same elements meet.
constexpr Rect elementPlaces[] = {At(0, 196, 96, 88), At(124, 0, 96, 88), At(0, -196, 96, 88), At(-124, 0, 96, 88)};
constexpr Rect bonusPlaces[] = {At(-112, 40, 96, 88), At(112, 40, 96, 88)};  // of an effect card

constexpr Rect avatarPlace = At(0, -6, 180, 290), thingPlace = At(0, 72, 192, 192);
constexpr Rect headerPlace = At(0, 198, 264, 64), rulesPlace = At(0, -112, 300, 216), sidePlace = At(-130, 198, 64, 64);
constexpr Rect rarityPlace = At(-130, -198, 64, 64), editionPlace = At(130, -198, 64, 64),
               numberPlace = At(132, 148, 60, 36);
constexpr Rect namePlace = At(0, 288, 320, 76), costPlace = At(0, -278, 250, 52), copiesPlace = At(132, 222, 96, 72),
               newPlace = At(0, -278, 150, 70), notePlace = At(0, -282, 364, 68);
constexpr float nameEnd = 32, pipWidth = 44;
constexpr float pileStep = 10;
constexpr float popTime = 0.35f, popSize = 1, betweenPops = 0.25f;
constexpr float shineSpeed = -5;

constexpr Color ownColor{0.52f, 0.78f, 1}, opponentsColor{1, 0.55f, 0.5f};
constexpr ColorShift gray{0, -1, -0.12f};

std::string Bonus(int value, bool isGray) {
    const std::string text = (value > 0 ? "+" : "") + std::to_string(value);
    return isGray ? text : (value > 0 ? "<#5DF060>" : "<#FF0000>") + text + "</color>";
}

Affine Moved(Vector2 by, float degrees = 0, float scale = 1) {
    const Vector2 right = Toward(degrees) * scale;
    return {right.x, right.y, -right.y, right.x, by.x, by.y, 0};
}

void AddSprite(DrawList& list, SortKey key, const Affine& place, const Rect& where, const Sprite& sprite, Color tint,
               ColorShift shift, int clip, bool isMirrored = false, Blend blend = Blend::Alpha) {
    const float from = isMirrored ? where.Right() : where.x, width = isMirrored ? -where.width : where.width;
    list.Add({.corner = place.Point({from, where.y}),
              .right = place.Direction({width, 0}),
              .up = place.Direction({0, where.height}),
              .part = sprite.place,
              .page = sprite.page,
              .tint = tint,
              .shift = shift,
              .blend = blend,
              .clip = clip},
             key);
}
}  // namespace

std::string NameOfCardBack(CardBacks back) {
    const BlockType item = CardConfigData::GetBlockTypeByCardBackType(back);
    return item == BlockType::None ? Text("CARD_BACK_NAME_BASIC") : TextManager::GetBlockTypeName(item);
}

// -------------------------------------------------------------------------------------------------------------- layout

void CardView::Put(const Sprite* sprite, const Rect& place, Color tint, Lies lies, bool isMirrored) {
    if (sprite) before.push_back({sprite, place, tint, lies, isMirrored});
}
void CardView::Write(const std::string& text, const Rect& place, float height, int element, Lies lies, bool wraps) {
    Writing& writing = writings.emplace_back(Writing{{}, place, element, lies});
    writing.text.SetStyle({.size = height,
                           .outline = wraps ? Color::clear : Color{0.1f, 0.08f, 0.16f},
                           .wrap = wraps,
                           .align = TextAlign::Center,
                           .rows = TextRows::Middle,
                           .smallestSize = height / 3});
    writing.text.SetText(text);
    writing.text.SetBox({place.width, place.height});
}

void CardView::LayOutName(const std::string& name) {
    const Rect& all = namePlace;
    Put(CardSprites::GetCardGameCardNameRibbonMiddle(face.isLarge), all, {}, Lies::Apart);
    const Sprite* end = CardSprites::GetCardGameCardNameRibbonLeftAndRight(face.isLarge);
    Put(end, {all.x - nameEnd + 2, all.y - 8, nameEnd, all.height}, {}, Lies::Apart);
    Put(end, {all.Right() - 2, all.y - 8, nameEnd, all.height}, {}, Lies::Apart, true);
    Write(name, {all.x + 8, all.y, all.width - 16, all.height}, 48, -1, Lies::Apart);
}

void CardView::LayOutFront() {
    const CardConfig& config = CardConfigData::GetCardConfig(face.card.cardType);
    const bool isCharacter = config.cardType == CardType::Character;
    behind.push_back({CardSprites::GetCardGameCardBackground(config.cardType), whole,
                      !isCharacter || face.isGray ? Color()
                      : face.isOpponents          ? opponentsColor
                                                  : ownColor,
                      Lies::AsCard, false});
    Put(CardSprites::GetCardGameCardBorder(config.cardType, config.cardRarity,
                                           face.card.variant == CardVariant::Golden),
        whole);
    isCharacter ? LayOutCharacter(config) : LayOutRule(config);
    if (face.isLarge) {
        Put(CardSprites::GetCardGameCardRarityBadge(config.cardRarity), rarityPlace);
        Put(CardSprites::GetCardGameCardEditionBadge(config.cardEdition), editionPlace, {}, Lies::Upright);
        Write(std::to_string(int(face.card.cardType)), numberPlace, 28);
    }
    if (face.isLarge || face.isNamed) LayOutName(config.cardName);
    LayOutMarks();
}

// A character's numbers, coloured if they differ from the printed ones, and its side.
void CardView::LayOutCharacter(const CardConfig& config) {
    const CardElements printed = CardConfigData::GetCardElements(face.card.cardType),
                       now = face.elements.value_or(printed);
    for (std::size_t i = 0; i < now.size(); i++) {
        Put(CardSprites::GetCardGameCardElementalBadge(CardElement(i)), elementPlaces[i], {}, Lies::Upright);
        const char* color = face.isGray || now[i] == printed[i] ? nullptr
                            : now[i] > printed[i]               ? "<#5DF060>"
                                                                : "<#FF0000>";
        const std::string number = std::to_string(now[i]);
        Write(color ? color + number + "</color>" : number, elementPlaces[i], 80, int(i));
    }
    if (config.cardCharacterSide != CardCharacterSide::None)
        Put(CardSprites::GetCardGameCardCharacterSideBadge(config.cardCharacterSide), sidePlace);
}

// What an action or an effect does, and which elements an effect changes.
void CardView::LayOutRule(const CardConfig& config) {
    const Card card = face.card.cardType;
    const bool isEffect = config.cardType == CardType::Effect;
    Put(CardSprites::GetCardGameCardHeaderImage(config.cardType), headerPlace);
    Put(CardSprites::GetCardGameCardRulesTextArea(config.cardType), rulesPlace);
    Write(Text(isEffect ? "CARD_EFFECT" : "CARD_ACTION"), headerPlace, 48);
    const float badges = face.isLarge ? 52 : 0;  // they are in the lower corners
    Write(TextManager::GetCardRule(card, face.isGray),
          {rulesPlace.x + 14, rulesPlace.y + 8 + badges, 272, 200 - badges}, face.isLarge ? 36 : 44, -1, Lies::AsCard,
          true);
    if (!isEffect) return;
    int shown = 0;
    const CardElements bonus = CardConfigData::GetCardElements(card);
    for (std::size_t i = 0; i < bonus.size(); i++) {
        if (bonus[i] == 0 || shown == int(std::size(bonusPlaces))) continue;
        const Rect& place = bonusPlaces[shown++];
        Put(CardSprites::GetCardGameCardElementalBadge(CardElement(i)), place, {}, Lies::Upright);
        Write(Bonus(bonus[i], face.isGray), place, 56, int(i));
    }
}

// What a collection, a deck or a pack notes about the card: below it, and in its corner.
void CardView::LayOutMarks() {
    if (!face.note.empty()) {
        Put(UISpriteStorage::Find("cards", "Note"), notePlace);
        Write(face.note, {notePlace.x + 10, notePlace.y, notePlace.width - 20, notePlace.height}, 46);
    } else if (face.showsCost) {
        const int cost = CardConfigData::GetCardCostValue(face.card.cardType);
        Put(UISpriteStorage::Find("cards", "CostBar"), costPlace);
        for (int i = 0; i < cost; i++)
            Put(UISpriteStorage::Find("cards", "CostPip"), At((float(i) - 2) * pipWidth, costPlace.Center().y, 36, 36));
    }
    if (face.isNew) {
        Put(UISpriteStorage::Find("cards", "New"), newPlace);
        Write(Exclaimed(Text("NEW")), newPlace, 40);
    }
    if (face.copies > 1) {
        Put(CardSprites::GetCardGameCardAmountBadge(!face.isLarge), copiesPlace);
        Write("x" + std::to_string(face.copies), copiesPlace, 48);
    }
}

void CardView::Show(const CardFace& newFace) {
    if (newFace == face && !before.empty()) return;
    const bool isSame = newFace.card == face.card && newFace.isLarge == face.isLarge && newFace.elements &&
                        face.elements;  // even if it has just changed sides
    const auto last = face.elements;
    face = newFace;
    float delay = 0;
    for (std::size_t i = 0; i < changes.size(); i++) {
        if (!isSame) changes[i].time = 0;
        if (!isSame || (*face.elements)[i] == (*last)[i] || !node->IsActive()) continue;
        if (i > 0) delay += betweenPops;
        changes[i].time = popTime + delay;
        changes[i].isHigher = (*face.elements)[i] > (*last)[i];
        for (Writing& writing : writings)
            if (writing.element == int(i)) changes[i].before = std::move(writing.text);
    }
    behind.clear();
    before.clear();
    writings.clear();
    if (face.isPlace) {
        Put(UISpriteStorage::Find("cards", "Place"), whole);
        if (!face.note.empty()) Write("<#FFFFFF60>" + face.note + "</color>", whole, 64);
    } else if (face.card.cardType != Card::None) {
        LayOutFront();
    } else {
        for (int below = std::max(face.copies, 1) - 1; below >= 0; below--)
            Put(CardSprites::GetCardGameCardBack(face.back),
                {whole.x + pileStep * float(below), whole.y - pileStep * float(below), whole.width, whole.height});
        if (face.isNamed) LayOutName(NameOfCardBack(face.back));
    }
}

// ------------------------------------------------------------------------------------------------------------- drawing

// Sparks from the number's place: upwards if it has risen, downwards if it has fallen.
void CardView::Spark(CardElement element) {
    constexpr std::string_view sparks[][2] = {{"CardFireDown", "CardFireUp"},
                                              {"CardAirDown", "CardAirUp"},
                                              {"CardWaterDown", "CardWaterUp"},
                                              {"CardEarthDown", "CardEarthUp"}};
    const Vector2 place = elementPlaces[std::size_t(element)].Center();
    ScreenParticles* particles =
        ScreenParticles::Play(node, sparks[std::size_t(element)][changes[std::size_t(element)].isHigher]);
    particles->GetRectangle()->SetAnchoredPosition(std::abs(turn) > 90 ? place * -1 : place);
}

void CardView::Update() {
    for (std::size_t i = 0; i < changes.size(); i++) {
        const float before = changes[i].time;
        changes[i].time = std::max(before - Clock::deltaTime, 0.0f);
        if (before >= popTime && changes[i].time < popTime) Spark(CardElement(i));
    }
    if (face.card.variant == CardVariant::Golden) shine = std::fmod(shine + shineSpeed * Clock::deltaTime, 360);
}

void CardView::DrawPicture(DrawList& list, const Paint& paint, const Affine& card, ColorShift shift) const {
    const CardPicture& picture = CardPictures::Of(face.card.cardType);
    const Color tint = color * paint.tint;
    if (face.card.variant == CardVariant::Golden && !face.isGray)
        if (const Sprite* rays = UISpriteStorage::Find("cards", "Shine"))
            AddSprite(list, paint.key, card * Moved({}, shine), At(0, 0, 330, 330), *rays,
                      tint.WithAlpha(tint.a * 0.45f), {}, paint.clip, false, Blend::Additive);
    const bool isCharacter = CardConfigData::GetCardConfig(face.card.cardType).cardType == CardType::Character;
    if (picture.sprite) {
        const Rect& place = isCharacter ? avatarPlace : thingPlace;
        const Vector2 own = picture.sprite->size;
        const float scale = std::min(place.width / own.x, place.height / own.y);
        AddSprite(list, paint.key, card, At(place.Center().x, place.Center().y, own.x * scale, own.y * scale),
                  *picture.sprite, tint, shift, paint.clip);
        return;
    }
    constexpr float artPixel = 6.5f, feet = -122;  // in the card's units; a scene unit has 100 art pixels
    const Affine ground = card * Moved({0, feet}, 0, artPixel * 100);
    for (Quad quad : picture.avatar.Quads()) {
        quad.corner = ground.Point(quad.corner);
        quad.right = ground.Direction(quad.right);
        quad.up = ground.Direction(quad.up);
        quad.tint = quad.tint * tint;
        quad.shift.saturation += shift.saturation;
        quad.shift.lightness += shift.lightness;
        quad.clip = paint.clip;
        list.Add(quad, paint.key);
    }
}

void CardView::Draw(DrawList& list, const Paint& paint) {
    const Rect box = GetRectangle()->Box();
    if (box.width <= 0 || before.empty()) return;
    const Affine card = node->ToScene() * Moved(box.Center(), turn, box.width / size.x);
    const ColorShift shift = face.isGray ? gray : ColorShift{};
    const Color tint = color * paint.tint;
    const Affine still = node->ToScene() * Moved(box.Center(), 0, box.width / size.x);
    const auto under = [&](const Rect& place, Lies lies) {
        if (std::abs(turn) <= 90 || lies == Lies::AsCard) return card;
        return lies == Lies::Apart ? still : card * Moved(place.Center() * 2, 180);
    };
    if (lift > 0)  // the shadow always falls to the lower right
        AddSprite(list, paint.key, node->ToScene() * Moved(box.Center(), 0, box.width / size.x) * Moved({lift, -lift}),
                  whole, *CardSprites::GetCardGameCardBack(CardBacks::Basic), Color::black.WithAlpha(0.35f * tint.a),
                  {}, paint.clip);
    if (glow.a > 0)
        if (const Sprite* edge = UISpriteStorage::Find("cards", "Glow"))
            AddSprite(list, paint.key, card, At(0, 0, 392, 536), *edge, glow * tint, {}, paint.clip);

    const auto draw = [&](const std::vector<Piece>& pieces) {
        for (const Piece& piece : pieces)
            AddSprite(list, paint.key, under(piece.place, piece.lies), piece.place, *piece.sprite, piece.tint * tint,
                      shift, paint.clip, piece.isMirrored);
    };
    draw(behind);
    if (face.card.cardType != Card::None) DrawPicture(list, paint, card, shift);
    draw(before);
    for (const Writing& writing : writings) {
        const Change* change = writing.element >= 0 ? &changes[std::size_t(writing.element)] : nullptr;
        const float pop = change ? std::min(change->time / popTime, 1.0f) : 0;
        const float scale = 1 + popSize * std::sin(pop * std::numbers::pi_v<float>);
        const Affine middle = under(writing.place, writing.lies) * Moved(writing.place.Center(), 0, scale);
        const RichText& text = pop > 0.5f ? change->before : writing.text;
        text.Draw(list, middle * Moved({-writing.place.width / 2, -writing.place.height / 2}), paint.key, tint,
                  paint.clip);
    }
}
