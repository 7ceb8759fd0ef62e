#include "features/cards/DeckList.h"

#include <algorithm>
#include <utility>

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Layouts.h"
#include "features/cards/CardPictures.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardCrafting.h"

namespace {
const LayoutWord rowWord{"deck-row", [](Node& piece, const Words&) { piece.GetOrAddComponent<DeckRow>(); }};
const LayoutWord listWord{"deck-list", [](Node& piece, const Words&) { piece.GetOrAddComponent<DeckList>(); }};

constexpr float moveTime = 0.4f;
constexpr Rect nameBox{112, 34, 326, 60}, countBox{444, 16, 104, 72}, pictureBox{16, 8, 88, 86};
constexpr float pipsLeft = 118, pipsBottom = 10, pipSize = 22;

bool IsBefore(const CollectionCardData& a, const CollectionCardData& b) {
    return std::pair(a.cardType, a.variant) < std::pair(b.cardType, b.variant);
}
}  // namespace

// ------------------------------------------------------------------------------------------------------------- one row

void DeckRow::Show(const CollectionCardData& card) {
    shown = card;
    const bool isGold = card.variant == CardVariant::Golden;
    background = CardSprites::GetCardGameDeckCardBackground(isGold);
    border = CardSprites::GetCardGameDeckCardBorder(isGold);
    pip = UISpriteStorage::Find("cards", "CostPip");
    const Color edge{0.1f, 0.08f, 0.16f};
    name.SetStyle({.size = 44, .outline = edge, .wrap = false, .rows = TextRows::Middle, .smallestSize = 24});
    name.SetBox({nameBox.width, nameBox.height});
    name.SetText(CardConfigData::GetCardConfig(card.cardType).cardName);
    count.SetStyle({.size = 52, .outline = edge, .wrap = false, .align = TextAlign::Center, .rows = TextRows::Middle});
    count.SetBox({countBox.width, countBox.height});
    count.SetText("x" + std::to_string(card.count));
}

void DeckRow::Draw(DrawList& list, const Paint& paint) {
    const Rect box = GetRectangle()->Box();
    if (shown.cardType == Card::None || box.width <= 0 || box.height <= 0) return;
    const float scale = box.width / size.x;
    const Affine row = node->ToScene() * Affine{scale, 0, 0, box.height / size.y, box.x, box.y, 0};
    const Color tint = color * paint.tint;
    const auto add = [&](const Sprite* sprite, const Rect& where, Color own = {}) {
        if (!sprite) return;
        list.Add({.corner = row.Point({where.x, where.y}),
                  .right = row.Direction({where.width, 0}),
                  .up = row.Direction({0, where.height}),
                  .part = sprite->place,
                  .page = sprite->page,
                  .tint = own * tint,
                  .clip = paint.clip},
                 paint.key);
    };
    const CardConfig& config = CardConfigData::GetCardConfig(shown.cardType);
    const bool isGold = shown.variant == CardVariant::Golden;
    constexpr Color colors[] = {{0.42f, 0.62f, 0.9f}, {0.9f, 0.45f, 0.4f}, {0.4f, 0.75f, 0.5f}};
    const Color own = isGold ? Color{} : colors[std::clamp(int(config.cardType) - 1, 0, 2)];
    add(background, {0, 0, size.x, size.y}, own);

    const CardPicture& picture = CardPictures::Of(shown.cardType);
    if (picture.sprite) {
        const Vector2 art = picture.sprite->size;
        const float fit = std::min(pictureBox.width / art.x, pictureBox.height / art.y);
        const Vector2 middle = pictureBox.Center();
        add(picture.sprite, {middle.x - art.x * fit / 2, middle.y - art.y * fit / 2, art.x * fit, art.y * fit});
    } else {
        constexpr float artPixel = 2;  // for a whole figure
        const Affine ground = row * Affine{artPixel * 100, 0, 0, artPixel * 100, pictureBox.Center().x, 16, 0};
        picture.avatar.Draw(list, ground, paint.key, tint, paint.clip);
    }
    add(border, {0, 0, size.x, size.y});
    for (int i = 0; i < CardConfigData::GetCardCostValue(shown.cardType); i++)
        add(pip, {pipsLeft + float(i) * (pipSize + 4), pipsBottom, pipSize, pipSize});
    name.Draw(list, row * Affine{1, 0, 0, 1, nameBox.x, nameBox.y, 0}, paint.key, tint, paint.clip);
    if (shown.count < 2) return;
    const Vector2 middle = countBox.Center();
    const Affine badge =
        row * Affine{countScale, 0, 0, countScale, middle.x, middle.y, 0} * Affine{1, 0, 0, 1, -middle.x, -middle.y, 0};
    count.Draw(list, badge * Affine{1, 0, 0, 1, countBox.x, countBox.y, 0}, paint.key,
               tint.WithAlpha(tint.a * countAlpha), paint.clip);
}

// ------------------------------------------------------------------------------------------------------------ the list

void DeckList::Show(std::vector<CollectionCardData> newDeck) {
    deck = std::move(newDeck);
    entries.clear();
    for (const CollectionCardData& card : deck) entries.push_back({card, card.count, card.count});
    time = 1;
    isMoving = false;
    Fill();
}

void DeckList::MoveTo(std::vector<CollectionCardData> newDeck) {
    entries.clear();
    for (const CollectionCardData& card : deck) entries.push_back({card, card.count, 0});
    for (const CollectionCardData& card : newDeck) {
        const auto place = std::ranges::lower_bound(entries, card, IsBefore, &Entry::card);
        const bool isThere = place != entries.end() && !IsBefore(card, place->card);
        const auto entry = isThere ? place : entries.insert(place, {card, 0, 0});
        entry->after = card.count;
    }
    deck = std::move(newDeck);
    isMoving = true;
    Wait(0.3f);  // the card's panel still covers it
    Fill();
}

Vector2 DeckList::PlaceOf(const CollectionCardData& card) const {
    ForceLayout(node->rectangle);
    const Rect window = node->rectangle->OnScreen();
    const auto isIt = [&](const Entry& each) { return !IsBefore(each.card, card) && !IsBefore(card, each.card); };
    const auto entry = std::ranges::find_if(entries, isIt);
    const Node* row = Rows::Of(BaseMenuUI::FindGameObject(node, "Row"))[int(entry - entries.begin())];
    if (!row) return window.Center();
    return {window.Center().x, std::clamp(row->rectangle->OnScreen().Center().y, window.y, window.Top())};
}

void DeckList::Fill() {
    Rows::Of(BaseMenuUI::FindGameObject(node, "Row")).Show(int(entries.size()), [this](Node& row, int i) {
        const Entry& entry = entries[std::size_t(i)];
        CollectionCardData card = entry.card;
        card.count = std::uint8_t(std::max(entry.after, entry.before));
        row.GetComponent<DeckRow>()->Show(card);
        card.count = 1;
        Rows::OnPress(row, "", [this, card] { tapped.Call(card); });
    });
    ShowTime();
}

void DeckList::ShowTime() {
    Rows& rows = Rows::Of(BaseMenuUI::FindGameObject(node, "Row"));
    const float part = std::max(time, 0.0f);
    for (int i = 0; i < rows.Count(); i++) {
        const Entry& entry = entries[std::size_t(i)];
        const float height = entry.before == 0 ? part : entry.after == 0 ? 1 - part : 1;
        const bool changes = entry.before != entry.after && entry.before > 0 && entry.after > 0;
        const float away = !changes ? 0 : entry.after > entry.before ? 1 - part : part;
        auto* row = rows[i]->GetComponent<DeckRow>();
        row->node->SetLocalScale({1, std::max(height, 0.001f)});
        row->color.a = height;
        row->countScale = 1 + 2 * away;
        row->countAlpha = 1 - away;
    }
}

void DeckList::Wait(float seconds) {
    if (isMoving) time = -seconds / moveTime;
}

void DeckList::Spark() {
    Rows& rows = Rows::Of(BaseMenuUI::FindGameObject(node, "Row"));
    for (int i = 0; i < rows.Count(); i++) {
        const Entry& entry = entries[std::size_t(i)];
        if (entry.before == entry.after || entry.before == 0 || entry.after == 0) continue;
        const float scale = rows[i]->rectangle->Width() / DeckRow::size.x;
        ScreenParticles::Play(rows[i], "CardStreak")
            ->GetRectangle()
            ->SetAnchoredPosition((countBox.Center() - DeckRow::size / 2) * scale);
    }
}

void DeckList::Update() {
    if (!isMoving) return;
    const float before = std::exchange(time, std::min(time + Clock::deltaTime / moveTime, 1.0f));
    if (before <= 0 && time > 0) Spark();
    if (time < 1) return ShowTime();
    Show(std::vector(deck));
}
