// The server's messages about matches. Each becomes a step for the screen to show; those out of place are dropped.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/world/WorldController.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardGameUI.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Cards.h"
#include "features/cards/Challenges.h"
#include "features/chat/Chat.h"
#include "model/config/Times.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;
using namespace MultiplayerMinigameUtility;
using Action = MultiplayerMinigameAction;
using Reason = MultiplayerMinigameExitReason;
using Type = MultiplayerMinigameType;

namespace {
bool Succeeded(const BSONObject& message) { return Get(message, NetStrings::Success, false); }
Type GameOf(const BSONObject& message) {
    const auto type = Get(message, NetStrings::multiplayerMiniGameType, Type::None);
    return IsCardGame(type) ? type : Type::None;
}
CardBacks BackOf(const BSONObject& message) {
    const auto back = Get(message, NetStrings::cardBackType, CardBacks::Basic);
    return NameOf(back).empty() ? CardBacks::Basic : back;
}
std::vector<CollectionCardData> CardsOf(const BSONObject& message, const char* key) {
    std::vector<CollectionCardData> cards;
    const BSONValue* list = message.Find(key);
    if (!list || list->valueType() != BSONValue::ValueType::Array) return cards;
    for (const std::int32_t number : list->int32ListValue()) {
        const CollectionCardData card = CardConfigData::IntToCollectionCardData(number);
        if (card.cardType != Card::None) cards.push_back(card);
    }
    return cards;
}

// For messages of a running match. Some may still arrive after the player has left it.
template <void (*handle)(CardMatch&, const BSONObject&)>
void InMatch(const BSONObject& message) {
    const auto match = CardMatches::Current();  // keeps the match alive until it is handled
    if (!match || !match->status)
        return LogInfo("{} arrived too late: no match is running", message["ID"].stringView());
    handle(*match, message);
}
int PlayerOf(const CardMatch& match, const BSONObject& message, const char* key = "U") {
    const int player = match.status->IndexOf(message[key].stringValue());
    if (player < 0) throw BSONError("the player isn't in this match");
    return player;
}

void End(CardMatch& match, int winner, Reason reason) {
    if (std::exchange(match.hasEnded, true)) return;
    CardStep end(CardStep::End, winner);
    end.reason = reason;
    match.Add(end);
}

// --------------------------------------------------------------------------------------------- how a match comes about

void HandleSearch(const BSONObject& message) {
    if (!Succeeded(message)) {
        const std::string reason = Get(message, NetStrings::ErrorReason, std::string("MATCHMAKING_FAILED_RETRY"));
        LogInfo("there is no opponent: {}", reason);
        CardMatches::NoteSearch(false);
        return CardMatchmaking::Failed(reason);
    }
    if (!message.ContainsKey("TuID")) return CardMatchmaking::Started(Get(message, NetStrings::TimeInSeconds, 0));
    CardOpponent opponent{.id = message["TuID"].stringValue()};
    opponent.name =
        opponent.IsComputer() ? Text("CARD_GAME_COMPUTER") : Get(message, NetStrings::RealUsernameKey, std::string());
    if (const BSONValue* document = message.Find(NetStrings::PlayerDataKey)) {
        PlayerData record;
        record.InitFromBBSONBinary(document->binaryValue(), true);
        opponent.looks = LooksOf(record);
        if (const BSONValue* statistics = message.Find(NetStrings::multiplayerMiniGameStatistics)) {
            record.SetMultiplayerMinigameStatistics(statistics->int32ListValue());
            opponent.skillLevel = record.cardGameSkillLevel;
        }
    }
    CardMatchmaking::Ended();
    constexpr double longestAnswer = ConfigData::clientDisconnectForcedTimeoutInSeconds;
    if (CardMatches::WasSearchCancelled(longestAnswer)) return OutgoingMessages::CancelAnyMultiplayerMinigame();
    CardMatches::Prepare(GameOf(message), opponent);
}

void HandleCancel(const BSONObject& message) {
    const std::string id = Get(message, "U", std::string());
    const auto reason = Get(message, NetStrings::multiplayerMiniGameExitReason, Reason::Unknown);
    const auto match = CardMatches::Current();
    if (!match || (id != match->opponent.id && !IsLocal(id))) return CardChallenges::Cancelled(id);
    const bool isOpponent = id == match->opponent.id;
    if (!isOpponent && match->hasEnded) return CardMatches::Leave();
    if (match->hasEnded) {
        match->whyNoRematch = "YOUR_OPPONENT_REFUSED_REMATCH";
        return;
    }
    const bool isWon = reason == Reason::OpponentLeft || reason == Reason::Disconnected || reason == Reason::Forfeit;
    if (isOpponent && isWon && match->status) return End(*match, match->Me(), reason);
    CardMatches::Fail(NameOf(reason).empty() || isWon ? Reason::RequestCancelled : reason);
}

CardChallenges::Terms TermsOf(const BSONObject& message) {
    return {.type = GameOf(message),
            .wager = Get(message, NetStrings::wager, -1),
            .houseCut = Get(message, NetStrings::commission, -1),
            .wagers = Get(message, NetStrings::intList1, std::vector<std::int32_t>()),
            .opponentsWagers = Get(message, NetStrings::intList2, std::vector<std::int32_t>())};
}
void HandleChallenge(const BSONObject& message) {
    const auto other = Get(message, "TuID", std::string()), from = Get(message, "U", std::string());
    switch (Action(message[NetStrings::multiplayerMiniGameAction].int32Value())) {
        case Action::ChallengeRequest: return CardChallenges::Received(from);
        case Action::ChallengeRequestReply:
            return CardChallenges::Answered(other, Succeeded(message), TermsOf(message));
        case Action::AcceptChallengeRequest:
            return CardChallenges::Accepted(other, Succeeded(message), TermsOf(message));
        case Action::CancelChallenge: return CardChallenges::Cancelled(from);
        case Action::UpdateChallenge: return CardChallenges::Changed(TermsOf(message));
        default: throw BSONError("unknown step of a challenge");
    }
}

void HandleGameRequest(const BSONObject& message) {
    const std::string from = Get(message, "U", std::string());
    const auto match = CardMatches::Current();
    if (match && match->hasEnded && from == match->opponent.id)
        match->wantsOpponentRematch = true;
    else
        CardChallenges::GameRequested(from, TermsOf(message));
}

void HandleGameReply(const BSONObject& message) {
    const std::string other = Get(message, "TuID", std::string());
    const auto match = CardMatches::Current();
    if (!match || !match->hasEnded || other != match->opponent.id)
        CardChallenges::GameRequestAnswered(other, Succeeded(message));
    else if (!Succeeded(message))  // players who can't pay themselves can't ask, so it is the opponent who can't
        match->whyNoRematch = "CARD_GAME_WAGER_CANT_AFFORD_OPPONENT";
}

// The server confirms a match that both players want, after a challenge or as a rematch. The stake is already known.
void HandleAgreement(const BSONObject& message) {
    const auto players = message[NetStrings::multiplayerMiniGamePlayers].stringListValue();
    const auto other = std::ranges::find_if(players, [](const std::string& id) { return !IsLocal(id); });
    if (other == players.end()) return CardMatches::Fail(Reason::InvalidGameSetup);
    const auto last = CardMatches::Current();
    const int wager = last ? last->wager : CardChallenges::Stake();
    CardChallenges::Forget();
    const CardOpponent opponent =
        last && last->opponent.id == *other ? last->opponent : CardMatches::OpponentNamed(*other);
    CardMatches::Prepare(GameOf(message), opponent, wager);
}

void HandleTableReady(const BSONObject& message) {
    // The server may tell only the player who asked for the match that the other has agreed.
    const auto last = CardMatches::Current();
    if (CardChallenges::HasAgreed() || (last && last->hasEnded && last->wantsOpponentRematch)) HandleAgreement(message);
    const auto match = CardMatches::Current();
    if (!match || match->status) throw BSONError("the client isn't waiting for a match");
    auto players = message[NetStrings::multiplayerMiniGamePlayers].stringListValue();
    if (match->opponent.IsComputer() && players.size() == 1) players.push_back(match->opponent.id);
    const auto indexOf = [&](const std::string& id) {
        const auto found = std::ranges::find(players, id);
        return found == players.end() ? -1 : int(found - players.begin());
    };
    const int me = indexOf(StaticPlayer::playerData->playerId),
              starter = indexOf(message[NetStrings::multiplayerMiniGameTurnID].stringValue());
    if (players.size() != 2 || me < 0 || starter < 0 || indexOf(match->opponent.id) < 0)
        return CardMatches::Fail(Reason::InvalidGameSetup);
    match->opponent.back = BackOf(message);
    match->wager = Get(message, NetStrings::wager, match->wager);  // players who return to the match learn it here
    match->status.emplace(match->type, std::array{players[0], players[1]}, starter, me);
    match->Add(CardStep(CardStep::LayTable));
}
void HandleStart(const BSONObject& message) {
    const auto match = CardMatches::Current();
    if (!match) throw BSONError("no match is running");
    if (!match->status) return CardMatches::Leave();  // the table was never laid
    const auto players = message[NetStrings::multiplayerMiniGamePlayers].stringListValue();
    const auto isThere = [&](const std::string& id) { return std::ranges::find(players, id) != players.end(); };
    const bool isOurs =
        isThere(StaticPlayer::playerData->playerId) && (match->opponent.IsComputer() || isThere(match->opponent.id));
    if (!isOurs) return CardMatches::Fail(Reason::InvalidGameSetup);
    match->Add(CardStep(CardStep::FirstTurn));
}

void HandleCommand(const BSONObject& message) {
    const auto action = Action(message[NetStrings::multiplayerMiniGameAction].int32Value());
    const bool isCommand = message["ID"].stringView() == "MpMG";
    switch (action) {
        case Action::GameRequest: return HandleGameRequest(message);
        case Action::GameRequestReply: return HandleGameReply(message);
        case Action::AcceptGameRequest:
            if (Succeeded(message)) throw BSONError("an accepted match is announced by another step");
            CardChallenges::Forget();
            return CardMatches::Fail(Get(message, NetStrings::multiplayerMiniGameExitReason, Reason::RequestCancelled));
        case Action::ReadyToPlay: return isCommand ? HandleTableReady(message) : HandleAgreement(message);
        case Action::Cancel: return HandleCancel(message);
        case Action::CancelAll:
        case Action::CancelAllNull: return CardMatches::Fail(Reason::RequestCancelled);
        case Action::StartGame: return HandleStart(message);
        default: throw BSONError("unknown step of a match");
    }
}

// ------------------------------------------------------------------------------------------------------- while it runs

template <bool isFromOwnDeck>
void HandleDraw(CardMatch& match, const BSONObject& message) {
    if (!Succeeded(message)) return;  // nobody waits for it
    const int player = PlayerOf(match, message);
    if (const std::string winner = Get(message, "Win", std::string()); !winner.empty())
        return End(match, PlayerOf(match, message, "Win"), Reason::GameOver);
    CardStep draw(CardStep::Draw, player);
    constexpr int most = 30;
    if (isFromOwnDeck && player == match.Me())
        draw.cards = CardsOf(message, NetStrings::cardList);
    else if (isFromOwnDeck)  // only their number is known
        draw.cards.resize(std::size_t(std::clamp(Get(message, NetStrings::Amount, 0), 0, most)));
    draw.spilled = CardsOf(message, NetStrings::InventoryFULL);
    draw.cause = CardConfigData::IntToCollectionCardData(Get(message, NetStrings::specialCardType, 0));
    const int causedBy = Get(message, NetStrings::specialCardUserID, -1);
    draw.causedBy = causedBy == 0 || causedBy == 1 ? causedBy : -1;
    if (!draw.cards.empty() || !draw.spilled.empty()) match.Add(draw);
}
void HandleReveal(const BSONObject&) {}  // no rule reveals cards

void HandleDiscard(CardMatch& match, const BSONObject& message) {
    CardStep discard(CardStep::Discard, PlayerOf(match, message));
    discard.cards = CardsOf(message, NetStrings::cardList);
    if (Succeeded(message) && !discard.cards.empty()) match.Add(discard);
}
void HandleEffectDiscard(CardMatch& match, const BSONObject& message) {
    CardStep discard(CardStep::DiscardEffect, PlayerOf(match, message));
    discard.cards = {CardConfigData::IntToCollectionCardData(Get(message, NetStrings::cardType, 0))};
    if (Succeeded(message)) match.Add(discard);
}

void HandleMove(CardMatch& match, const BSONObject& message) {
    if (!Succeeded(message)) return match.Add(CardStep(CardStep::Refusal, match.Me()));
    CardStep step(CardStep::Move, PlayerOf(match, message));
    step.move = match.status->ReadMove(message[NetStrings::multiplayerMiniGameMoveData], step.player);
    if (step.move.type == CardType::None || step.move.card.cardType == Card::None) throw BSONError("not a valid move");
    match.Add(step);
    if (message.ContainsKey("Win")) End(match, PlayerOf(match, message, "Win"), Reason::GameOver);
}
void HandleEndOfTurn(CardMatch& match, const BSONObject& message) {
    if (Succeeded(message)) match.Add(CardStep(CardStep::EndTurn, PlayerOf(match, message)));
}

// --------------------------------------------------------------------------------------------------------- its results

void HandleStakes(const BSONObject& message) {
    const auto match = CardMatches::Current();
    if (match) match->stakes = message[NetStrings::RediDoreAmount].int32Value();
}

void HandleRating(const BSONObject& message) {
    PlayerData& me = Me();
    const int base = message[NetStrings::cardSeasonRating].int32Value(),
              bonus = Get(message, NetStrings::cardSeasonWinStreak, 0);
    const CardLeagues league = me.GetCardLeague();
    CardSeasonResult result{.ratingBefore = me.cardSeasonRating,
                            .streakBefore = me.cardSeasonWinStreak,
                            .skillBefore = me.cardGameSkillLevel,
                            .bonus = bonus};
    const int dust = me.cardDustAmount;
    me.AdjustCardSeasonRating(Clamped<std::int32_t>(std::int64_t(base) + bonus));
    result.dustOfLeague = me.cardDustAmount - dust;
    if (base > 0)
        me.CardSeasonGameWon();
    else
        me.ClearCardSeasonWinStreak();
    result.ratingAfter = me.cardSeasonRating;
    result.skillAfter = me.cardGameSkillLevel;
    result.dust = me.cardDustAmount - dust - result.dustOfLeague;
    if (me.GetCardLeague() != league) MetriskAnalytics::TrackCardGameTournamentLeagueChange(league, me.GetCardLeague());
    if (const auto match = CardMatches::Current()) match->season = result;
    CardAlbum::changed.Call({});
}

// Sent to everybody in the world of a player who has played.
void HandleResultInWorld(const BSONObject& message) {
    const std::string winner = message["Win"].stringValue(), loser = message["Lose"].stringValue();
    const auto type = Type(message[NetStrings::cardGameMode].int32Value());
    if (winner == loser || !IsCardGame(type)) throw BSONError("not a valid result");
    Player* avatar = Controller().player;
    if (IsLocal(winner)) {
        avatar->DoCardGameWinEffects();
        avatar->DoBodyExpression(AnimationNames::Dance);
    } else {
        NetworkPlayers::DoCardGameWinEffect(winner);
        if (IsLocal(loser)) avatar->DoBodyExpression(AnimationNames::Depressed);
    }
    struct Named {
        std::string name;
        int power;
    };
    const auto named = [&](const std::string& id, const char* nameKey, const char* powerKey) -> Named {
        const PlayerData* record = IsLocal(id) ? &Me() : NetworkPlayers::GetNetworkPlayerData(id);
        Named found{Get(message, nameKey, std::string()), Get(message, powerKey, 0)};
        if (found.name.empty() && record)
            found.name = IsLocal(id) ? StaticPlayer::theRealPlayername : NetworkPlayers::GetNameWithId(id, false);
        if (found.power == 0 && record) found.power = record->cardGameBasicDeckValue;
        return found;
    };
    const Named first = named(winner, NetStrings::winnerName, NetStrings::deckPower1),
                second = named(loser, NetStrings::loserName, NetStrings::deckPower2);
    if (first.name.empty() || second.name.empty() || first.power == 0 || second.power == 0) return;
    ChatUI::SendMinigameMessage(
        Text(IsBasicCardGame(type) ? "CARD_GAME_CHAT_RESULT_BASIC" : "CARD_GAME_CHAT_RESULT_ADVANCED",
             {first.name, std::to_string(first.power), second.name, std::to_string(second.power)}));
}

void HandleEmote(CardMatch& match, const BSONObject& message) {
    if (Succeeded(message) && message["U"].stringValue() == match.opponent.id)
        CardGameUI::ShowOpponentsEmote(message[NetStrings::IndexKey].int32Value());
}
void HandleEmoteSwitch(const BSONObject& message) {
    if (Succeeded(message) && IsLocal(message["U"].stringValue()))
        Me().cardGameBodyExpressionsEnabled = message["BewF"].boolValue();
}

const MessageTable ENTRY{
    {"MpChR", Needs::World, HandleChallenge},
    {"MpMR", Needs::World, HandleCommand},
    {"MpMG", Needs::World, HandleCommand},
    {"MpMMR", Needs::World, HandleSearch},
    {"MpMCD", Needs::World, InMatch<HandleDraw<true>>},
    {"MpMCDfoD", Needs::World, InMatch<HandleDraw<false>>},
    {"MpMCDfdC", Needs::World, InMatch<HandleDraw<false>>},
    {"MpMDCRev", Needs::World, HandleReveal},
    {"MpMDisc", Needs::World, InMatch<HandleDiscard>},
    {"MpMDiscEff", Needs::World, InMatch<HandleEffectDiscard>},
    {"MpMm", Needs::World, InMatch<HandleMove>},
    {"MpMt", Needs::World, InMatch<HandleEndOfTurn>},
    {"LcGER", Needs::World, HandleResultInWorld},
    {"CGES", Needs::World, HandleStakes},
    {"CGER", Needs::Nothing, HandleRating},  // a player may still be reconnecting
    {"cGaBe", Needs::World, InMatch<HandleEmote>},
    {"CgHoSbe", Needs::World, HandleEmoteSwitch},
};
}  // namespace
