#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FindScreen.h"
#include "engine/ui/Canvas.h"
#include "features/cards/CardGameUI.h"
#include "features/cards/Cards.h"
#include "features/cards/DeckList.h"
#include "model/data/CardDealer.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

std::string CardRehearsal::State() {
    const auto match = CardMatches::Current();
    if (!match) return "none";
    if (!match->status) return "waiting";
    if (match->status->IsOver()) return match->status->winner == match->Me() ? "won" : "lost";
    const CardGameUI* screen = MadeScreen<CardGameUI>();
    return screen && screen->MayPlay() ? "turn" : "running";
}

// First on the card that the computer would play, then on its place.
std::optional<Vector2> CardRehearsal::NextTap() {
    static MultiplayerCardGameStatus::Move chosen;
    const CardGameUI* screen = MadeScreen<CardGameUI>();
    if (!screen || !screen->MayPlay()) return std::nullopt;
    const MultiplayerCardGameStatus& status = *CardMatches::Current()->status;
    const CardTable& table = *screen->Table();
    const auto& hand = status.sides[std::size_t(status.viewer)].hand;
    const bool isChosen = table.selected >= 0 && table.selected < int(hand.size()) && status.CanPlay(chosen) &&
                          hand[std::size_t(table.selected)] == chosen.card;
    if (!isChosen) chosen = ChooseCardMove(status);
    const Node* target =
        chosen.type == CardType::None ? screen->FindGameObject("EndTurn")
        : !isChosen ? table.NodeAt({CardPlace::Hand, false, int(std::ranges::find(hand, chosen.card) - hand.begin())})
                    : table.NodeAt(CardPlace::Of(chosen));
    return target ? std::optional(target->rectangle->OnScreen().Center()) : std::nullopt;
}

void CardRehearsal::Show(MultiplayerMinigameType type, int characters, Winner winner) {
    CardDealer::Deck deck;
    for (int card = 1; card < int(Card::END_OF_ENUM); card += 5)
        deck.push_back({card % 3 == 0 ? CardVariant::Golden : CardVariant::None, 1, Card(card)});
    CardDealer dealer(type, {StaticPlayer::playerData->playerId, "BEN"}, 0, {deck, deck});
    dealer.DealFirstHands();
    const auto lying = [&] { return dealer.status.Count(0) + dealer.status.Count(1); };
    for (int turn = 0; turn < 60 && lying() < characters; turn++) {
        while (lying() < characters && dealer.Play(ChooseCardMove(dealer.status))) {
        }
        if (lying() < characters) dealer.EndTurn();
    }
    const auto match = std::make_shared<CardMatch>();
    match->type = type;
    match->opponent = {.id = "BEN", .name = "Ben", .looks = FirstOutfit(Gender::Male), .skillLevel = 160};
    match->status = dealer.status;
    match->status->winner = -1;
    match->status->mover = 0;
    match->status->turn += 2;  // a new one
    auto& sides = match->status->sides;
    while (int(sides[0].hand.size()) < match->status->HandSize()) match->status->Draw(0, {deck[sides[0].hand.size()]});
    sides[1].hand.assign(std::size_t(match->status->HandSize()), {});
    match->Add(CardStep(CardStep::LayTable));
    if (winner == Winner::Nobody) {
        match->Add(CardStep(CardStep::FirstTurn));
    } else {
        match->Add(CardStep(CardStep::End, winner == Winner::Player ? 0 : 1));
        match->hasEnded = true;
        const bool isSeason = MultiplayerMinigameUtility::IsTournamentGame(type);
        if (isSeason) match->season = CardSeasonResult{190, 225, 2, 49, 50, 5, 1, 5};
        if (!isSeason) match->stakes = winner == Winner::Player ? 1500 : -20;
    }
    CardMatches::Show(match);
}

void CardRehearsal::ShowDeck(CardDeckType deck) {
    static Ref<DeckList> list;
    const PlayerData& me = *StaticPlayer::playerData;
    const auto& cards = deck == CardDeckType::Advanced ? me.advancedDeck : me.basicDeck;
    if (list) return list->MoveTo(cards);
    Node* home = CreatePiece("Deck", ControllerHelper::rootUI->node, {600, 1300});
    home->SetLocalScale({0.5f, 0.5f});
    list = Layouts::Load("DeckList", home)->GetComponent<DeckList>();
    list->node->rectangle->Fill();
    list->Show(cards);
}
