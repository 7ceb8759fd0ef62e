// The player's actions in a match: choosing cards, playing them, ending turns and leaving, and the faces that both
// players can show each other.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "features/cards/CardGameUI.h"
#include "features/cards/RankNames.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardConfigData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

using namespace MultiplayerMinigameUtility;

void CardGameUI::FindOwnComponents() {
    table = FindComponent<CardTable>("Table");
    table->handPressed.Add(this, [this](int index) { Choose(index); });
    table->placeTapped.Add(this, [this](int slot) { Play(CardType::Character, slot); });
    table->slotReleased.Add(this, [this](CardType kind) { Play(kind); });
    for (const bool isOpponents : {false, true}) {
        const std::string panel = isOpponents ? "Opponent" : "Own";
        panels[isOpponents] = {FindGameObject(panel + "/Glow"), FindComponent<Label>(panel + "/Seconds"),
                               FindComponent<Progressbar>(panel + "/Time")};
    }
    OnPress("EndTurn", &CardGameUI::EndTurn);
    OnPress("Exit", &CardGameUI::AskToLeave);
    OnPress("Own/Emotes", [this] { ShowEmotes(!FindGameObject("EmoteBar")->IsActiveSelf()); });
    OnPress("EmoteBar/Switch", &CardGameUI::SwitchEmotes);
    const auto& emotes = CardConfigData::playerBodyExpressionsAtCardGameUI;
    for (int i = 0; i < int(emotes.size()); i++)
        OnPress(fmt::format("EmoteBar/Emote{}", i + 1), [this, i] { PlayEmote(i); });
    OnPress("Result/Exit", &CardGameUI::LeaveResult);
    OnPress("Result/Rematch", &CardGameUI::Rematch);
    for (const bool isNext : {false, true}) {
        const char* badge = isNext ? "Result/Season/Leagues/NextLeague" : "Result/Season/Leagues/League";
        OnPress(badge,
                [this, isNext, badge] { NameLeague(*FindGameObject(badge), CardLeagues(int(shownLeague) + isNext)); });
    }
}

// --------------------------------------------------------------------------------------------------------------- cards

// Only once everything that has happened has been shown, as it may have changed the player's hand.
bool CardGameUI::MayPlay() const {
    return shown && shown->status && table->isOwnTurn && !table->underWay && !isTurnEnded && !shown->hasEnded &&
           shown->steps.empty() && !Routines::IsRunning(step);
}

// A card can be chosen at any time, even during the opponent's turn.
void CardGameUI::Choose(int handIndex) {
    if (!shown || !shown->status || shown->hasEnded || table->underWay || table->selected == handIndex) return;
    ShowEmotes(false);  // they cover a part of the table
    table->selected = handIndex;
    table->Refresh();
    AudioManager::Play(SoundType::CardGameSelectCard);
}

void CardGameUI::Play(CardType wanted, int slot) {
    if (!MayPlay() || table->selected < 0) return;
    const MultiplayerCardGameStatus& status = *shown->status;
    const auto& hand = status.sides[std::size_t(status.viewer)].hand;
    if (table->selected >= int(hand.size())) return;
    const CollectionCardData card = hand[std::size_t(table->selected)];
    const MultiplayerCardGameStatus::Move move{status.viewer, CardConfigData::GetCardConfig(card.cardType).cardType,
                                               card, slot};
    if (move.type != wanted || !status.CanPlay(move)) return;
    OutgoingMessages::SendMultiplayerMinigameMove(status.WriteMove(move));
    table->underWay = CardTable::UnderWay{move, table->selected};
    const CardPlace from{CardPlace::Hand, false, std::exchange(table->selected, -1)};
    table->Fly(table->FaceOf(card, false), from, CardPlace::Of(move), CardMotions::play);
    AudioManager::Play(SoundType::CardGameMoveCard);
    if (status.IsBasic()) EndTurn();  // one card per turn
}

// When a match is replayed after a lost connection, the turn on the screen may have ended long ago.
void CardGameUI::EndTurn() {
    if (!shown || !shown->status || shown->hasEnded || !table->isOwnTurn) return;
    const bool isOver =
        std::ranges::any_of(shown->steps, [](const Step& each) { return each->what == CardStep::EndTurn; });
    if (isOver || std::exchange(isTurnEnded, true)) return;
    OutgoingMessages::SendMultiplayerMinigameEndTurn();
    table->Refresh();
}

// ------------------------------------------------------------------------------------------------------------- leaving

void CardGameUI::HardwareBackButtonPressed() {
    Press([this] { AskToLeave(); });
}

void CardGameUI::AskToLeave() {
    if (isResultShown) return LeaveResult();
    if (!shown || !shown->status) return CardMatches::Leave();  // the match hasn't begun, so nothing is lost
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("CARD_GAME_EXIT_CONFIRMATION"),
         .yes = Text("ACCEPT"),
         .no = Text("CANCEL"),
         .destroys = true,
         .onYes =
             [this] {
                 if (!shown || shown->hasEnded) return;  // decided in the meantime
                 constexpr const char* reason = "LocalPlayerLeft";
                 const int streak = StaticPlayer::playerData->cardSeasonWinStreak;
                 if (IsTournamentGame(shown->type))
                     NimbusAnalyticsHelper::TrackCardGameTournamentLeft(shown->type, streak);
                 else
                     NimbusAnalyticsHelper::TrackCardGamePVPEnd(shown->type, reason, false);
                 CardMatches::Leave();
             },
         .analyticsKey = "ARE_YOU_SURE"});
}

// --------------------------------------------------------------------------------------------------------------- faces

void CardGameUI::ShowEmotes(bool open) {
    const bool areOn = StaticPlayer::playerData && StaticPlayer::playerData->cardGameBodyExpressionsEnabled;
    FindGameObject("EmoteBar")->SetActive(open);
    FindComponent<Image>("EmoteBar/Switch/Icon")->sprite = UISpriteStorage::GetToggleIcon(areOn);
    SetLabel("EmoteBar/Switch/Text", Text(areOn ? "CARD_GAME_EMOTES_ON" : "CARD_GAME_EMOTES_OFF"));
    const auto& emotes = CardConfigData::playerBodyExpressionsAtCardGameUI;
    for (std::size_t i = 0; i < emotes.size(); i++)
        FindComponent<Image>(fmt::format("EmoteBar/Emote{}/Icon", i + 1))->sprite =
            UISpriteStorage::GetExpression(emotes[i], !areOn);
}
void CardGameUI::PlayEmote(int index) {
    if (!StaticPlayer::playerData->cardGameBodyExpressionsEnabled) return;
    ShowEmotes(false);
    ShowEmote(false, index);
    OutgoingMessages::SendCardActivateBodyExpressionMessage(index);
}
void CardGameUI::SwitchEmotes() {
    bool& areOn = StaticPlayer::playerData->cardGameBodyExpressionsEnabled;
    areOn = !areOn;
    OutgoingMessages::SendCardHideOrShowBodyExpressionsMessage(areOn);
    ShowEmotes(true);
}
