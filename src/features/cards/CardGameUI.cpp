#include "features/cards/CardGameUI.h"

#include "base/Random.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/world/WorldSounds.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardSeasonData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
const ScreenMaker<CardGameUI> ENTRY{Screen::CardGameUI};

constexpr const char* deckCounts[] = {"OwnDeck", "OpponentsDeck"};
constexpr float beforeOpening = 3, opening = 1 / 3.0f, counting = 0.3f, bannerTime = 1.2f, betweenFirstCards = 0.16f,
                betweenDraws = 0.5f, afterMove = 0.75f, beforeResult = 1;

// The world falls silent while a match is shown.
void SilenceWorld() {
    AudioManager::isCardGameShown = true;
    AudioManager::Tell(&AudioManager::StopMusic);
    AudioManager::Tell(&AudioManager::StopAmbient);
}

std::string WithLargeInitials(const std::string& text) {
    std::string large;
    for (const std::string& word : Split(text, ' ')) {
        std::size_t first = 1;
        while (first < word.size() && (word[first] & 0xC0) == 0x80) first++;  // the remaining bytes of a letter
        if (!large.empty()) large += ' ';
        large += "<size=120%>" + word.substr(0, first) + "</size>" + word.substr(std::min(first, word.size()));
    }
    return large;
}
}  // namespace

// --------------------------------------------------------------------------------------------------- opened and closed

void CardGameUI::DoVisualRefresh() {
    SilenceWorld();
    AudioManager::Play(SoundType::CardGameOpenUI);
    table->Clear();
    shown.reset();
    node->rectangle->alpha = 0;
    ShowEmotes(false);
    ShowPlayers();
}
Routine CardGameUI::DoShowAnimation(bool) {
    menuTween = Tweens::Alpha(node->rectangle, 1, defaultScaleSpeed).With(Ease::Linear);
    co_await Wait::Seconds(defaultScaleSpeed);
    tweenState = MenuTweenState::Visible;
}
Routine CardGameUI::DoHideAnimation(bool) {
    menuTween = Tweens::Alpha(node->rectangle, 0, defaultScaleSpeed).With(Ease::Linear);
    co_await Wait::Seconds(defaultScaleSpeed);
    tweenState = MenuTweenState::Hidden;
    node->SetActive(false);
}
// However it is closed, even because the world is left.
void CardGameUI::OnDisable() {
    if (table) table->Clear();
    shown.reset();
    if (std::exchange(AudioManager::isCardGameShown, false)) BringWorldsSoundsBack();
}

// --------------------------------------------------------------------------------------------------------------- steps

bool CardGameUI::IsOpponent(int player) const { return player != shown->Me(); }

void CardGameUI::Update() {
    BaseMenuUI::Update();
    const auto match = CardMatches::Current();
    if (tweenState != MenuTweenState::Visible) return;
    if (match != shown) {  // the first match, or a new one
        StopRoutine(step);
        StopRoutine(seasonCount);
        table->Clear();
        shown = match;
        isBannerShown = isTurnEnded = isResultShown = hasAskedForRematch = false;
        drawsUntil = {};
        turnBegan = 0;
        ShowPlayers();
    }
    if (!match) return;
    if (!match->steps.empty() && !Routines::IsRunning(step)) {
        // In the order of CardStep::What.
        static constexpr Routine (CardGameUI::*shows[])(Step) = {
            &CardGameUI::LayTable, &CardGameUI::Begin,   &CardGameUI::Draw,
            &CardGameUI::Discard,  &CardGameUI::Discard, &CardGameUI::PlayMove,
            &CardGameUI::PassTurn, &CardGameUI::Refuse,  &CardGameUI::End};
        const Step next = match->steps.front();
        match->steps.pop_front();
        if (match->status && !match->status->IsOver()) step = StartRoutine((this->*shows[next->what])(next));
    }
    ShowTimer();
    ShowNews();
}

// First both players see each other. Then the table opens, the decks drop into place, and their cards are counted.
Routine CardGameUI::LayTable(Step) {
    ShowPlayers();
    Rectangle* board = FindGameObject("Board")->rectangle;
    const Vector2 size = board->Size();
    board->SetWidth(closedTable);
    FindGameObject("EndTurn")->SetActive(false);
    for (const char* count : deckCounts) FindGameObject(count)->SetActive(false);
    // Players who return to a match have already seen their opponent.
    const bool hasBegun = shown->status->turn > 1 || std::ranges::any_of(shown->steps, [](const Step& each) {
                              return each->what == CardStep::Move;
                          });
    if (!hasBegun) {
        co_await Wait::Seconds(beforeOpening);
    }
    AudioManager::Play(SoundType::CardGameOpenBoard);
    Tweens::Size(board, size, opening).With(Ease::BackOut);
    FindGameObject("EndTurn")->SetActive(!shown->status->IsBasic());
    table->LayOut(*shown);
    ShowCounts();
    co_await Wait::Seconds(opening);
    co_await table->DropDecks();
    for (const char* path : deckCounts) {
        Node* count = FindGameObject(path);
        count->SetActive(true);
        count->rectangle->alpha = 0;
        count->SetLocalScale({0.01f, 0.01f});
        Tweens::Alpha(count->rectangle, 1, counting / 2).With(Ease::Linear);
        Tweens::Scale(count, {1, 1}, counting).With(Ease::BackOut);
    }
    co_await Wait::Seconds(counting);
}

Routine CardGameUI::Begin(Step) {
    const bool isMine = shown->status->starter == shown->Me();
    const PlayerData& me = *StaticPlayer::playerData;
    if (MultiplayerMinigameUtility::IsTournamentGame(shown->type))
        NimbusAnalyticsHelper::TrackCardGameTournamentStart(
            shown->type, isMine, me.GetCardLeague(),
            CardSeasonData::GetCardPlayerRankFromScore(me.cardGameSkillLevel).rank, me.cardSeasonWinStreak);
    else
        NimbusAnalyticsHelper::TrackCardGamePVPStart(shown->type, isMine);
    co_await ShowTurn(!isMine);
}

Routine CardGameUI::PassTurn(Step next) {
    if (next->player != shown->status->mover) co_return;
    shown->status->EndTurn();
    if (shown->hasEnded) co_return;  // that turn won't be played
    co_await ShowTurn(IsOpponent(shown->status->mover));
}

Routine CardGameUI::End(Step next) {
    table->isOwnTurn = false;
    table->selected = -1;
    co_await Wait::Seconds(beforeResult);
    shown->status->winner = next->player;
    table->Refresh();
    ShowResult(*next);
}

// A match opens with a banner. After that, only the player's own turns have one.
Routine CardGameUI::ShowTurn(bool isOpponents) {
    table->isPlaying = true;
    table->isOwnTurn = false;
    table->selected = -1;
    table->Refresh();
    isBannerShown = true;
    AudioManager::Play(isOpponents ? SoundType::CardGameEndPlayerTurn : SoundType::CardGameStartPlayerTurn);
    PointTo(isOpponents);
    Node* banner = FindGameObject("Banner");
    if (!isOpponents || shown->status->turn == 1) {
        SetLabel("Banner/Text",
                 WithLargeInitials(Text(isOpponents ? "CARD_GAME_OPPONENT_TURN" : "CARD_GAME_PLAYER_TURN")));
        banner->SetActive(true);
        banner->SetLocalScale({1, 0.05f});
        banner->rectangle->alpha = 1;
        Tweens::Scale(banner, {1, 1}, 0.2f).With(Ease::BackOut);
        Tweens::Alpha(banner->rectangle, 0, 0.2f).Delay(bannerTime - 0.2f).With(Ease::Linear);
    }
    co_await Wait::Seconds(bannerTime);
    banner->SetActive(false);
    isBannerShown = isTurnEnded = false;
    turnBegan = Clock::time;
    lastSecond = int(turnTime);
    table->isOwnTurn = !isOpponents;
    table->Refresh();
}

// --- Cards that the rules move

// Highlights the card in play that made a player draw.
void CardGameUI::ShowCause(const CardStep& draw) const {
    if (!shown || draw.cause.cardType == Card::None || draw.causedBy < 0) return;
    const bool isEffect = CardConfigData::GetCardConfig(draw.cause.cardType).cardType == CardType::Effect;
    Node* from = table->NodeAt({isEffect ? CardPlace::Effect : CardPlace::Pile, IsOpponent(draw.causedBy)});
    if (from) ScreenParticles::Play(from, isEffect ? "CardEffect" : "CardAction");
    AudioManager::Play(SoundType::CardGameEffectOrActionImpact);
}

Routine CardGameUI::Draw(Step next) {
    MultiplayerCardGameStatus& status = *shown->status;
    const bool isOpponents = IsOpponent(next->player);
    double& landed = drawsUntil[std::size_t(isOpponents)];
    const double wait = std::max(landed - Clock::time, 0.0);
    co_await Wait::Seconds(wait);
    const bool isFirstHand = status.turn == 1 && status.Moves().empty();
    const float gap = isFirstHand ? betweenFirstCards : betweenDraws;
    const bool isShown = !isOpponents && !isFirstHand && next->cards.size() == 1 && next->spilled.empty();
    float delay = 0;
    const auto hear = [&](SoundType sound) {  // and show the cause, even if the hand is full
        CallLater(delay, [this, next, sound] {
            AudioManager::Play(sound);
            ShowCause(*next);
        });
        delay += gap;
    };
    for (const CollectionCardData& card : next->cards) {
        status.Draw(next->player, {card});
        const CardFace face = table->FaceOf(card, isOpponents);
        table->Fly(face, {CardPlace::Deck, isOpponents}, {CardPlace::Hand, isOpponents},
                   isShown ? CardMotions::show : CardMotions::deal, delay);
        hear(SoundType::CardGameDealFromDeck);
    }
    for (const CollectionCardData& card : next->spilled) {
        status.DiscardFromDeck(next->player, card);
        const CardFace face = table->FaceOf(card, isOpponents);
        table->Fly(face, {CardPlace::Deck, isOpponents}, {CardPlace::Pile, isOpponents}, CardMotions::discard, delay);
        hear(SoundType::CardGameDiscardFromDeck);
    }
    const float flight = isShown ? CardMotions::show.seconds : CardMotions::deal.seconds;
    landed = Clock::time + delay - gap + flight + CardMotions::landing;
    ShowCounts();
}

Routine CardGameUI::Discard(Step next) {
    MultiplayerCardGameStatus& status = *shown->status;
    const bool isOpponents = IsOpponent(next->player);
    if (!isOpponents) table->selected = -1, table->CloseZoom();
    for (const CollectionCardData& card : next->cards) {
        CardFace face = table->FaceOf(card, isOpponents);
        face.isGray = true;
        const CardPlace pile{CardPlace::Pile, isOpponents};
        if (next->what == CardStep::Discard) {
            const auto& hand = status.sides[std::size_t(next->player)].hand;
            const auto held = std::ranges::find(hand, card.cardType, &CollectionCardData::cardType);
            const int index =  // any, if the opponent's card is unknown
                held == hand.end() ? Random::Range(0, int(hand.size())) : int(held - hand.begin());
            status.DiscardFromHand(next->player, card);
            table->Fly(face, {CardPlace::Hand, isOpponents, index}, pile, CardMotions::discard);
            AudioManager::Play(SoundType::CardGameMoveCard);
        } else if (status.DiscardEffect(next->player, card)) {  // otherwise the causing card has discarded it
            table->Fly(face, {CardPlace::Effect, isOpponents}, pile, CardMotions::discard);
        } else {
            co_return;
        }
        co_await Wait::Seconds(CardMotions::discard.seconds);
    }
}

// --- Moves

Routine CardGameUI::PlayMove(Step next) {
    MultiplayerCardGameStatus& status = *shown->status;
    const auto& move = next->move;
    const bool isOpponents = IsOpponent(next->player);
    const std::size_t own = std::size_t(next->player), other = 1 - own;
    const CollectionCardData effects[] = {status.sides[0].effect, status.sides[1].effect};
    const auto& hand = status.sides[own].hand;
    const int from = isOpponents ? Random::Range(0, int(hand.size())) : 0;
    const auto others = table->HandOf(false);
    const auto captured = status.Add(move);
    if (!captured) {
        TakeBack();
        co_return;
    }
    const CardPlace to = CardPlace::Of(move, isOpponents);
    const bool hasFlown = !isOpponents && table->underWay;
    // Of two identical cards the chosen one is played, unless the hand has changed since.
    if (hasFlown && std::ranges::is_permutation(hand, others)) status.sides[own].hand = others;
    const CardMotions::Motion& motion =
        isOpponents && move.type != CardType::Character ? CardMotions::announce : CardMotions::play;
    if (!isOpponents) table->underWay.reset();
    if (!hasFlown) {
        table->Fly(table->FaceOf(move.card, isOpponents), {CardPlace::Hand, isOpponents, from}, to, motion);
        AudioManager::Play(SoundType::CardGameMoveCard);
    }
    // Effects that end fly to the pile together with the card that ends them.
    for (const std::size_t side : {own, other})
        if (effects[side].cardType != Card::None && status.sides[side].effect != effects[side]) {
            const bool isTheirs = IsOpponent(int(side));
            table->Fly(table->FaceOf(effects[side], isTheirs), {CardPlace::Effect, isTheirs},
                       {CardPlace::Pile, isTheirs}, CardMotions::discard);
        }
    const float flight = hasFlown ? 0 : motion.seconds;
    co_await Wait::Seconds(flight);
    table->Refresh();
    AudioManager::Play(SoundType::CardGameCardToBoard, move.type);
    if (Node* landed = table->NodeAt(to))
        ScreenParticles::Play(landed, move.type == CardType::Character ? "CardLanding"
                                      : move.type == CardType::Effect  ? "CardEffect"
                                                                       : "CardAction");
    co_await Wait::Seconds(CardMotions::landing);
    for (const int slot : *captured) {
        table->ShowDuel(move.slot, slot);
        table->Turn(slot, CardMotions::duel);
    }
    const float fights = captured->empty() ? 0 : CardMotions::duel + CardMotions::turning;
    co_await Wait::Seconds(fights);
    ShowCounts();
    table->Refresh();
    co_await Wait::Seconds(afterMove);
}

Routine CardGameUI::Refuse(Step) {
    TakeBack();
    co_await Wait::NextFrame();
}

// The server has refused the card on its way to the table, so it returns to its place in the hand.
void CardGameUI::TakeBack() {
    if (!table->underWay) return;
    const auto [move, index] = *table->underWay;
    table->underWay.reset();
    isTurnEnded = false;
    AudioManager::Play(SoundType::TradeWarning);
    table->TakeBack(index, CardPlace::Of(move));
}
