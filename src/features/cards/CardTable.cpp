#include "features/cards/CardTable.h"

#include <algorithm>
#include <numbers>

#include "client/audio/AudioManager.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardConfigData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
constexpr float cardScale = 0.6f, gap = 10, frame = 40, boardMiddle = 132;
constexpr float stepX = 344 * cardScale + gap, stepY = 487 * cardScale + gap;
constexpr float ownHandY = 178, smallestInHand = 0.7f, deckX = 132, zoomScale = 2, lift = 46, selectedGrowth = 0.12f;
constexpr float shadow = 20, hopOfDrawn = 0.1f, hopOfPlayed = 0.3f;
constexpr float nowhere = 1e6f;  // for cards that haven't been shown yet
constexpr float longPress = 0.5f, handSpeed = 12;
constexpr int highestDeck = 3;  // visible cards of a deck
constexpr Color targetColor{1, 0.92f, 0.45f}, chosenColor{0.55f, 1, 0.6f};

const LayoutWord ENTRY{"card-table", [](Node& piece, const Words&) { piece.GetOrAddComponent<CardTable>(); }};

float Pulse() { return 0.6f + 0.4f * float(std::sin(Clock::time * 6)); }
const CardConfig& ConfigOf(const CollectionCardData& card) { return CardConfigData::GetCardConfig(card.cardType); }
}  // namespace

void CardTable::Awake() {
    for (auto [part, name] : {std::pair{&places, "Places"}, {&cards, "Cards"}, {&above, "Above"}}) {
        *part = CreatePiece(name, node, {});
        (*part)->rectangle->Fill();
    }
}

// ----------------------------------------------------------------------------------------------------------- positions

CardPlace CardPlace::Of(const MultiplayerCardGameStatus::Move& move, bool isOpponents) {
    if (move.type == CardType::Character) return {Board, false, move.slot};
    return {move.type == CardType::Effect ? Effect : Pile, isOpponents};
}

CardTable::Spot CardTable::SpotOf(CardPlace place) const {
    const auto& status = *match->status;
    const Vector2 half = Half();
    const int columns = status.Columns();
    const float right = float(columns) * stepX / 2, turn = place.isOpponents ? 180 : 0;
    const float row = place.isOpponents ? boardMiddle + stepY : boardMiddle - stepY;
    switch (place.kind) {
        case CardPlace::Board:
            return {{(float(place.index % columns) - float(columns - 1) / 2) * stepX,
                     boardMiddle + (1 - float(place.index / columns)) * stepY},
                    cardScale,
                    0};
        case CardPlace::Hand: {
            const int count = int(shownHands[place.isOpponents].size());
            const float room = 2 * (half.x - deckX - stepX), step = std::min(stepX, room / float(std::max(count, 1)));
            const float x = (float(place.index) - float(count - 1) / 2) * step;
            // Cards shrink rather than overlap, as their numbers are at the edges.
            const float scale = cardScale * std::max(step / stepX, smallestInHand);
            return {{place.isOpponents ? -x : x, place.isOpponents ? half.y : ownHandY - half.y}, scale, turn};
        }
        case CardPlace::Deck:
            return {{half.x - deckX, place.isOpponents ? half.y - 30 : ownHandY - half.y}, cardScale, turn};
        case CardPlace::Effect: return {{right + frame + stepX / 2, row}, cardScale, 0};
        case CardPlace::Pile: return {{right + frame + stepX * 1.5f, row}, cardScale, 0};
        default: return {{right + stepX, 40 - half.y / 4}, 1.1f, 0};  // shows a drawn card for a moment
    }
}

CardTable::Seat* CardTable::Find(CardPlace place) const {
    const auto found = std::ranges::find_if(seats, [&](const auto& seat) { return seat->place == place; });
    return found == seats.end() ? nullptr : found->get();
}
Node* CardTable::NodeAt(CardPlace place) const {
    const Seat* seat = Find(place);
    return seat ? seat->view->node : nullptr;
}

CardTable::Seat& CardTable::Make(CardPlace place) {
    if (Seat* made = Find(place)) return *made;
    const bool isInHand = place.kind == CardPlace::Hand;
    Node* piece = CreatePiece("Card", isInHand ? cards : places, CardView::size);
    Seat& seat = *seats.emplace_back(std::make_unique<Seat>());
    seat.view = piece->AddComponent<CardView>();
    seat.place = place;
    seat.x = nowhere;
    if (place.kind == CardPlace::Board) seat.view->Show({.isPlace = true});
    auto* touch = piece->AddComponent<TouchArea>();
    touch->down.Add(this, [this, place](const PointerEvent&) { Press(place); });
    touch->up.Add(this, [this, place](const PointerEvent&) { Release(place); });
    touch->click.Add(this, [this, place](const PointerEvent& event) {
        if (place.kind == CardPlace::Board && event.heldFor < longPress) placeTapped.Call(place.index);
    });
    return seat;
}

void CardTable::Put(const Seat& seat, const Spot& spot) const {
    Node& piece = *seat.view->node;
    if (piece.rectangle->AnchoredPosition() != spot.center) piece.rectangle->SetAnchoredPosition(spot.center);
    if (piece.LocalScale().x != spot.scale) piece.SetLocalScale({spot.scale, spot.scale});
}

// ------------------------------------------------------------------------------------------------- what is shown there

CardFace CardTable::FaceOf(const CollectionCardData& card, bool isOpponents) const {
    const auto& status = *match->status;
    CardFace face{.card = card, .isOpponents = isOpponents};
    face.card.count = card.cardType == Card::None ? 0 : 1;
    face.back = isOpponents ? match->opponent.back : StaticPlayer::playerData->selectedCardBack;
    if (ConfigOf(card).cardType == CardType::Character)
        face.elements = status.ElementsOf(card.cardType, isOpponents ? 1 - status.viewer : status.viewer);
    return face;
}

std::vector<CollectionCardData> CardTable::HandOf(bool isOpponents) const {
    const auto& status = *match->status;
    auto hand = status.sides[std::size_t(isOpponents ? 1 - status.viewer : status.viewer)].hand;
    if (!isOpponents && underWay && underWay->handIndex >= 0 && underWay->handIndex < int(hand.size()))
        hand.erase(hand.begin() + underWay->handIndex);
    return hand;
}

int CardTable::InFlightTo(CardPlace::Kind kind, bool isOpponents) const {
    return int(std::ranges::count_if(
        flights, [&](const Flight& flight) { return flight.to.kind == kind && flight.to.isOpponents == isOpponents; }));
}

// When a card comes or goes, those after it start from their old positions and slide to the new ones.
void CardTable::Shift(bool isOpponents, int index, int by) {
    const int count = int(shownHands[isOpponents].size());
    const auto seatAt = [&](int i) -> Seat& { return Make({CardPlace::Hand, isOpponents, i}); };
    if (by < 0)
        for (int i = index; i + 1 < count; i++) seatAt(i).x = seatAt(i + 1).x;
    else
        for (int i = count; i > index; i--) seatAt(i).x = seatAt(i - 1).x;
    if (by > 0) seatAt(index).x = nowhere;
}

void CardTable::RefreshHand(bool isOpponents) {
    const std::vector<CollectionCardData> hand = HandOf(isOpponents);
    std::vector<CollectionCardData>& before = shownHands[isOpponents];
    while (before.size() != hand.size()) {
        const auto change = std::mismatch(before.begin(), before.end(), hand.begin(), hand.end()).first;
        const int index = int(change - before.begin());
        if (before.size() > hand.size()) {
            Shift(isOpponents, index, -1);
            before.erase(change);
        } else {
            Shift(isOpponents, index, 1);
            before.insert(change, hand[std::size_t(index)]);
        }
    }
    before = hand;
    const int arriving = InFlightTo(CardPlace::Hand, isOpponents), seen = int(hand.size()) - arriving;
    for (const auto& seat : seats) {
        if (seat->place.kind != CardPlace::Hand || seat->place.isOpponents != isOpponents) continue;
        const int i = seat->place.index;
        seat->view->node->SetActive(i < seen);
        if (i >= seen) continue;
        CardFace face = FaceOf(hand[std::size_t(i)], isOpponents);
        face.isNamed = !isOpponents && i == selected;
        face.isGray = !isOpponents && isPlaying &&
                      (!isOwnTurn || underWay || !match->status->CanPlay(hand[std::size_t(i)].cardType));
        seat->view->Show(face);
    }
}

void CardTable::RefreshPlaces() {
    const auto& status = *match->status;
    for (int i = 0; i < int(status.board.size()); i++) {
        Seat& seat = Make({CardPlace::Board, false, i});
        const auto& slot = status.board[std::size_t(i)];
        const bool isAwaited = underWay && underWay->move.slot == i;
        const bool isOnItsWay =
            std::ranges::any_of(flights, [&](const Flight& flight) { return flight.to == seat.place; });
        if ((slot.IsEmpty() && !isAwaited) || isOnItsWay) {
            seat.view->turn = seat.turnFrom = seat.turnTo = 0;
            seat.view->Show({.isPlace = true});
            continue;
        }
        const bool isOpponents = !isAwaited && slot.owner != status.viewer;
        if (seat.view->Face().isPlace) {  // just placed
            seat.isOpponents = isOpponents;
            seat.view->turn = seat.turnFrom = seat.turnTo = isOpponents ? 180 : 0;
        }
        seat.view->Show(FaceOf(isAwaited ? underWay->move.card : slot.card, seat.isOpponents));
    }
}

void CardTable::RefreshSides(bool isOpponents) {
    const auto& status = *match->status;
    const auto& side = status.sides[std::size_t(isOpponents ? 1 - status.viewer : status.viewer)];
    const auto waiting = [&](CardType kind) {
        return !isOpponents && underWay && underWay->move.type == kind ? std::optional(underWay->move.card)
                                                                       : std::nullopt;
    };
    Seat& deck = Make({CardPlace::Deck, isOpponents});
    CardFace back = FaceOf({}, isOpponents);
    back.isGray = side.deck == 0;
    back.copies = std::min(side.deck, deckHeight);
    deck.view->Show(back);
    deck.view->node->SetActive(deckHeight > 0);
    deck.view->turn = isOpponents ? 180 : 0;
    if (status.IsBasic()) return;

    Seat& effect = Make({CardPlace::Effect, isOpponents});
    const CollectionCardData card = waiting(CardType::Effect).value_or(side.effect);
    const bool isCovered = InFlightTo(CardPlace::Effect, isOpponents) > 0;
    effect.view->Show(card.cardType == Card::None || isCovered ? CardFace{.isPlace = true, .note = Text("CARD_EFFECT")}
                                                               : FaceOf(card, isOpponents));

    Seat& pile = Make({CardPlace::Pile, isOpponents});
    std::vector<CollectionCardData> below = side.pile;
    if (const auto action = waiting(CardType::Action)) below.push_back(*action);
    const int left = int(below.size()) - InFlightTo(CardPlace::Pile, isOpponents);
    CardFace top{.isPlace = true, .note = Text("CARD_ACTION")};
    if (left > 0) {
        top = FaceOf(below[std::size_t(left - 1)], isOpponents);
        top.elements.reset();
        top.isGray = true;
    }
    pile.view->Show(top);
}

void CardTable::Refresh() {
    if (!match) return;
    for (const bool isOpponents : {false, true}) {
        RefreshHand(isOpponents);
        RefreshSides(isOpponents);
    }
    RefreshPlaces();
    ShowTargets();
    // The enlarged card shows the same numbers as the small one.
    const Seat* seat = zoomOpens && enlarged ? Find(*enlarged) : nullptr;
    if (seat && seat->view->Face().card == zoomed->Face().card) zoomed->Show(Enlarged(seat->view->Face()));
}

int CardTable::CountOf(bool isOpponents) const {
    return int(std::ranges::count_if(seats, [&](const auto& seat) {
        return seat->place.kind == CardPlace::Board && !seat->view->Face().isPlace && seat->isOpponents == isOpponents;
    }));
}

void CardTable::LayOut(const CardMatch& newMatch) {
    Clear();
    match = &newMatch;
    Refresh();
    for (const auto& seat : seats) {  // the places appear with the table, the decks later
        if (seat->place.kind == CardPlace::Deck) continue;
        seat->view->node->rectangle->alpha = 0;
        Tweens::Alpha(seat->view->node->rectangle, 1, 0.3f).With(Ease::Linear);
    }
}
Routine CardTable::DropDecks() {
    constexpr float seconds = 0.2f;
    while (deckHeight < highestDeck) {
        for (const bool isOpponents : {false, true}) {
            const Spot place = SpotOf({CardPlace::Deck, isOpponents});
            Node* card = CreatePiece("Dropping", above, CardView::size);
            auto* view = card->AddComponent<CardView>();
            view->isTouchTarget = false;
            view->turn = place.turn;
            view->Show(FaceOf({}, isOpponents));
            card->rectangle->SetAnchoredPosition(place.center);
            card->rectangle->alpha = 0;
            card->SetLocalScale({place.scale * 1.5f, place.scale * 1.5f});
            Tweens::Alpha(card->rectangle, 1, seconds).With(Ease::Linear);
            Tweens::Scale(card, {place.scale, place.scale}, seconds).With(Ease::Linear).WhenDone(view, [card] {
                Destroy(card);
            });
        }
        co_await Wait::Seconds(seconds);
        deckHeight++;
        Refresh();
        AudioManager::Play(SoundType::CardGameStartDeck);
    }
}

void CardTable::Clear() {
    for (const Flight& flight : flights) Destroy(flight.view->node);
    for (const auto& seat : seats) Destroy(seat->view->node);
    for (CardView* view : spare) Destroy(view->node);
    if (zoomed) Destroy(zoomed->node);
    flights.clear();
    seats.clear();
    spare.clear();
    shownHands = {};
    underWay.reset();
    pressed.reset();
    enlarged.reset();
    match = nullptr;
    zoomed = nullptr;
    zoomTime = 0;
    deckHeight = 0;
    selected = -1;
    isPlaying = isOwnTurn = false;
}

// Highlights the places for the chosen card, with a lock where only this turn's rules forbid it.
void CardTable::ShowTargets() {
    const auto& status = *match->status;
    const auto& hand = shownHands[0];
    const bool canChoose = isOwnTurn && !underWay && selected >= 0 && selected < int(hand.size());
    const CardType kind = canChoose ? ConfigOf(hand[std::size_t(selected)]).cardType : CardType::None;
    const bool mayPlay = canChoose && status.CanPlay(hand[std::size_t(selected)].cardType);
    for (const auto& seat : seats) {
        const CardPlace& place = seat->place;
        const bool isTarget =
            mayPlay && !place.isOpponents &&
            (place.kind == CardPlace::Board    ? kind == CardType::Character && status.CanPlaceCharacter(place.index)
             : place.kind == CardPlace::Effect ? kind == CardType::Effect
             : place.kind == CardPlace::Pile   ? kind == CardType::Action
                                               : false);
        const bool isChosen = place.kind == CardPlace::Hand && !place.isOpponents && place.index == selected;
        seat->view->glow = isTarget ? targetColor : isChosen ? chosenColor : Color::clear;
        if (place.kind != CardPlace::Board) continue;
        const bool isBarred = kind == CardType::Character && status.board[std::size_t(place.index)].IsEmpty() &&
                              status.CanPlayCharacter() && !status.CanPlaceCharacter(place.index);
        Node* lock = seat->view->node->Find("Lock");
        if (isBarred && !lock) {
            lock = CreatePiece("Lock", seat->view->node, {110, 130});
            auto* picture = lock->AddComponent<Image>();
            picture->SetSprite("ui/cards/Lock");
            picture->isTouchTarget = false;
        }
        if (lock) lock->SetActive(isBarred);
    }
}

// ------------------------------------------------------------------------------------------------------------ movement

void CardTable::Fly(const CardFace& face, CardPlace from, CardPlace to, const CardMotions::Motion& motion,
                    float delay) {
    CardView* view =
        spare.empty() ? CreatePiece("Flying", above, CardView::size)->AddComponent<CardView>() : spare.back();
    if (!spare.empty()) spare.pop_back();
    view->isTouchTarget = false;
    view->node->SetActive(delay <= 0);
    view->Show(face);
    const Seat* seat = Find(from);
    Spot start = SpotOf(from);
    if (seat && from.kind == CardPlace::Hand && seat->x != nowhere) start.center.x = seat->x;
    flights.push_back({view, from, to, motion, -delay, start});
    Refresh();
}

CardTable::Spot CardTable::SpotOf(const Flight& flight) const {
    const auto between = [](const Spot& from, const Spot& to, float part) -> Spot {
        const float way = Eased(Ease::SineInOut, std::clamp(part, 0.0f, 1.0f));
        return {from.center + (to.center - from.center) * way, from.scale + (to.scale - from.scale) * way,
                from.turn + (to.turn - from.turn) * way};
    };
    const float part = std::min(flight.time / flight.motion.seconds, 1.0f),
                arc = std::sin(part * std::numbers::pi_v<float>);
    Spot end = SpotOf(flight.to);
    if (flight.to.kind == CardPlace::Board && flight.view->Face().isOpponents) end.turn = 180;
    if (flight.motion.isShown) {  // a third of the time each: there, growing while it is read, and on
        Spot middle = SpotOf({CardPlace::Showcase});
        middle.scale *= 1 + 0.1f * std::clamp((part - 0.33f) / 0.27f, 0.0f, 1.0f);
        return part < 0.6f ? between(flight.start, middle, part * 3) : between(middle, end, (part - 0.6f) / 0.4f);
    }
    Spot spot = between(flight.start, end, part);
    spot.center.y += flight.motion.rise * arc;
    spot.scale *= 1 + flight.motion.growth * arc;
    return spot;
}

void CardTable::TakeBack(int handIndex, CardPlace from) {
    Refresh();
    Seat& seat = Make({CardPlace::Hand, false, handIndex});
    seat.x = SpotOf(from).center.x;
    seat.landing = 1;
}

void CardTable::Turn(int slot, float delay) {
    Seat& seat = Make({CardPlace::Board, false, slot});
    seat.turnFrom = seat.view->turn;
    seat.turnTo = match->status->board[std::size_t(slot)].owner == match->status->viewer ? 0 : 180;
    seat.turnTime = -delay;
}

// Two swords meet where the cards do.
void CardTable::ShowDuel(int attacker, int defender) {
    const Vector2 middle =
        (SpotOf({CardPlace::Board, false, attacker}).center + SpotOf({CardPlace::Board, false, defender}).center) / 2;
    Node* duel = CreatePiece("Duel", above, {200, 200});
    duel->rectangle->SetAnchoredPosition(middle);
    constexpr float strike = CardMotions::duel / 2;
    for (const float side : {-1.0f, 1.0f}) {
        Node* sword = CreatePiece("Sword", duel, {60, 208});
        auto* picture = sword->AddComponent<Image>();
        picture->SetSprite("ui/cards/Sword");
        picture->isTouchTarget = false;
        sword->rectangle->SetPivot({0.5f, 0.2f});
        sword->rectangle->SetAnchoredPosition({side * 70, -60});
        sword->SetLocalRotation(-side * 30);
        Tweens::Rotation(sword, side * 45, strike).With(Ease::QuartIn);
        Tweens::Alpha(picture, 0, strike * 0.8f).Delay(strike * 1.2f).With(Ease::Linear);
    }
    CallLater(strike, [duel = Ref<Node>(duel)] {
        AudioManager::Play(SoundType::CardGameDuel);
        if (duel) ScreenParticles::Play(duel, "CardDuel");
    });
    CallLater(CardMotions::duel * 2, [duel = Ref<Node>(duel)] {
        if (duel) Destroy(duel.Get());
    });
}

void CardTable::Follow(Seat& seat) {
    Spot spot = SpotOf(seat.place);
    seat.view->lift = 0;
    if (seat.place.kind == CardPlace::Hand) {
        if (seat.x == nowhere) seat.x = spot.center.x;
        seat.x += (spot.center.x - seat.x) * std::min(1.0f, Clock::deltaTime * handSpeed);
        if (std::abs(spot.center.x - seat.x) < 0.5f) seat.x = spot.center.x;
        spot.center.x = seat.x;
        seat.view->turn = spot.turn;
        if (!seat.place.isOpponents && seat.place.index == selected) {
            spot.center.y += lift;
            spot.scale *= 1 + selectedGrowth;
            seat.view->lift = shadow;
        }
    }
    if (seat.landing > 0) {
        seat.landing = std::max(seat.landing - Clock::deltaTime / CardMotions::landing, 0.0f);
        const float hop = std::sin(std::min(seat.landing, 1.0f) * std::numbers::pi_v<float>);  // waits while above 1
        spot.scale *= 1 + (seat.place.kind == CardPlace::Hand ? hopOfDrawn : hopOfPlayed) * hop;
        seat.view->lift = shadow * hop;
    }
    if (seat.turnFrom != seat.turnTo) {
        seat.turnTime += Clock::deltaTime;
        const float part = std::clamp(seat.turnTime / CardMotions::turning, 0.0f, 1.0f);
        seat.view->turn = seat.turnFrom + (seat.turnTo - seat.turnFrom) * Eased(Ease::SineInOut, part);
        spot.scale *= 1 + 0.15f * std::sin(part * std::numbers::pi_v<float>);
        const bool isOpponents = seat.view->turn > 90;
        if (isOpponents != seat.isOpponents) {
            seat.isOpponents = isOpponents;
            RefreshPlaces();
        }
        if (part >= 1) seat.turnFrom = seat.turnTo;
    }
    if (seat.view->glow.a > 0) seat.view->glow.a = Pulse();
    seat.view->SetAlpha(zoomTime > 0 && enlarged == seat.place ? 0 : 1);
    Put(seat, spot);
}

void CardTable::LateUpdate() {
    if (!match) return;
    bool hasLanded = false;
    for (Flight& flight : flights) {
        flight.time += Clock::deltaTime;
        if (flight.time < 0) continue;
        if (!flight.view->node->IsActiveSelf()) flight.view->node->SetActive(true);
        const Spot spot = SpotOf(flight);
        flight.view->node->rectangle->SetAnchoredPosition(spot.center);
        flight.view->node->SetLocalScale({spot.scale, spot.scale});
        flight.view->turn = spot.turn;
        flight.view->lift =
            shadow * std::sin(std::min(flight.time / flight.motion.seconds, 1.0f) * std::numbers::pi_v<float>);
        hasLanded |= flight.time >= flight.motion.seconds;
    }
    if (hasLanded) {
        std::vector<CardPlace> landed;
        std::erase_if(flights, [&](const Flight& flight) {
            if (flight.time < flight.motion.seconds) return false;
            flight.view->node->SetActive(false);
            spare.push_back(flight.view);
            landed.push_back(flight.to);
            return true;
        });
        Refresh();
        for (CardPlace place : landed) {
            if (place.kind == CardPlace::Hand)
                place.index =
                    int(shownHands[place.isOpponents].size()) - InFlightTo(CardPlace::Hand, place.isOpponents) - 1;
            if (Seat* seat = Find(place)) seat->landing = 1;
        }
    }
    for (const auto& seat : seats) Follow(*seat);
    StepZoom();
}

// ------------------------------------------------------------------------------------------------------------- touches

void CardTable::Press(CardPlace place) {
    pressed = place;
    pressedSince = Clock::unscaledTime;
    if (place.kind == CardPlace::Hand && !place.isOpponents) handPressed.Call(place.index);
}
void CardTable::Release(CardPlace place) {
    pressed.reset();
    if (zoomTime > 0) return CloseZoom();
    if (place.isOpponents) return;
    if (place.kind == CardPlace::Effect) slotReleased.Call(CardType::Effect);
    if (place.kind == CardPlace::Pile) slotReleased.Call(CardType::Action);
}

void CardTable::CloseZoom() { zoomOpens = false; }

CardFace CardTable::Enlarged(CardFace face) {
    face.isLarge = true;
    face.isGray = false;
    return face;
}

// Enlarges a card for as long as a finger holds it.
void CardTable::StepZoom() {
    if (Input::Touches().empty()) pressed.reset(), zoomOpens = false;
    if (pressed && zoomTime <= 0 && Clock::unscaledTime - pressedSince > longPress) {
        const Seat* seat = Find(*pressed);
        const CardFace face = seat ? seat->view->Face() : CardFace{};
        if (face.card.cardType != Card::None) {
            if (!zoomed) {
                veil = CreatePiece("Veil", node, {});
                veil->rectangle->Fill();
                auto* dark = veil->AddComponent<Image>();
                dark->color = Color::black;
                dark->isTouchTarget = false;
                zoomed = CreatePiece("Zoomed", node, CardView::size)->AddComponent<CardView>();
                zoomed->isTouchTarget = false;
            }
            zoomed->Show(Enlarged(face));
            zoomed->turn = seat->view->turn;
            zoomFrom = {seat->view->node->rectangle->AnchoredPosition(), cardScale, 0};
            zoomOpens = true;
            enlarged = pressed;
        }
        pressed.reset();
    }
    if (!zoomed || (!zoomOpens && zoomTime <= 0)) return;
    zoomTime = std::clamp(zoomTime + (zoomOpens ? 1 : -1) * Clock::deltaTime / CardMotions::zoom, 0.0f, 1.0f);
    const float way = Eased(Ease::QuadOut, zoomTime), scale = zoomFrom.scale + (zoomScale - zoomFrom.scale) * way;
    zoomed->node->rectangle->SetAnchoredPosition(zoomFrom.center * (1 - way));
    zoomed->node->SetLocalScale({scale, scale});
    zoomed->node->SetActive(zoomTime > 0);
    veil->SetActive(zoomTime > 0);
    veil->GetComponent<Image>()->SetAlpha(0.55f * zoomTime);
}
