#include "localserver/answers/CardMatches.h"

#include <algorithm>
#include <list>

#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/Options.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/CardSeasons.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Looks.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardDealer.h"
#include "model/data/CardSeasonData.h"
#include "model/requests/Message.h"

using namespace MultiplayerMinigameUtility;
using Action = MultiplayerMinigameAction;
using Reason = MultiplayerMinigameExitReason;
using Type = MultiplayerMinigameType;

namespace {
constexpr double longestTurn = 75;  // seconds; clients end theirs after 40 and the time that a banner takes
constexpr int pointsForVictory = 30, pointsForDefeat = -20, bonusForStreak = 5, mostBonus = 25;

struct Match {
    Type type;
    std::array<std::string, 2> players;  // their ids, or the computer's
    int wager = 0;
    std::array<bool, 2> isReady{};
    std::optional<CardDealer> game{};
    double turnAge = 0;  // seconds
    int wantsRematch = -1;
    int lastStarter = -1;

    int IndexOf(const std::string& id) const { return players[0] == id ? 0 : players[1] == id ? 1 : -1; }
    bool IsRunning() const { return game && !game->status.IsOver(); }
    bool HasEnded() const { return game && game->status.IsOver(); }
};
struct Matches {
    struct Waiting {
        std::string playerId;
        Type type;
    };
    std::vector<Waiting> waiting;
    std::list<Match> matches;

    Match* Of(const std::string& playerId) {
        const auto found = std::ranges::find_if(matches, [&](Match& match) { return match.IndexOf(playerId) >= 0; });
        return found == matches.end() ? nullptr : &*found;
    }
    void Forget(const Match& match) {
        matches.remove_if([&](const Match& each) { return &each == &match; });
    }
};

Message About(const char* id, Action action) { return Message(id).Add(NetStrings::multiplayerMiniGameAction, action); }

void Tell(const Server& server, const std::string& playerId, const Message& message) {
    if (Session* session = server.FindSession(playerId)) session->Send(message.Document());
}
void TellBoth(const Server& server, const Match& match, const Message& message) {
    for (const std::string& player : match.players) Tell(server, player, message);
}

// ---------------------------------------------------------------------------------------------------------- its course

std::vector<std::int32_t> Packed(const std::vector<CollectionCardData>& cards) {
    std::vector<std::int32_t> packed;
    for (const CollectionCardData& card : cards) packed.push_back(CardConfigData::CollectionCardDataToInt(card));
    return packed;
}

// Who draws sees the cards, the other how many there are.
void TellEvent(const Server& server, const Match& match, const CardEvent& event) {
    constexpr const char* ids[] = {"MpMCD", "MpMDisc", "MpMDiscEff", "MpMCD"};
    for (std::size_t i = 0; i < match.players.size(); i++) {
        Message message(ids[event.what]);
        message.Add(NetStrings::Success, true).Add("U", match.players[std::size_t(event.player)]);
        if (event.what == CardEvent::OutOfCards) {
            message.Add("Win", match.players[std::size_t(1 - event.player)]);
        } else if (event.what == CardEvent::DiscardEffect) {
            message.Add(NetStrings::cardType, Packed(event.cards).front());
        } else if (event.what == CardEvent::DiscardFromHand || int(i) == event.player) {
            message.Add(NetStrings::cardList, Packed(event.cards));
        } else {
            message.Add(NetStrings::Amount, int(event.cards.size()));
        }
        if (event.what == CardEvent::Draw) {
            message.AddIf(!event.spilled.empty(), NetStrings::InventoryFULL, Packed(event.spilled));
            if (event.causedBy >= 0)
                message.Add(NetStrings::specialCardType, CardConfigData::CollectionCardDataToInt(event.cause))
                    .Add(NetStrings::specialCardUserID, event.causedBy);
        }
        Tell(server, match.players[i], message);
    }
}

void Begin(Server& server, Match& match) {
    const auto deckOf = [&](const std::string& id) {
        const auto account = server.FindAccount(id == aiOpponent ? match.players[0] : id);  // the computer has the same
        return IsBasicCardGame(match.type) ? account->record.basicDeck : account->record.advancedDeck;
    };
    const int starter = match.lastStarter < 0 ? Random::Range(0, 2) : 1 - match.lastStarter;
    match.game.emplace(match.type, match.players, starter,
                       std::array{deckOf(match.players[0]), deckOf(match.players[1])});
    match.lastStarter = starter;
    match.wantsRematch = -1;
    match.turnAge = 0;
    const std::vector<std::string> players(match.players.begin(), match.players.end());
    for (std::size_t i = 0; i < 2; i++) {
        const auto other = server.FindAccount(match.players[1 - i]);
        Tell(server, match.players[i],
             About("MpMG", Action::ReadyToPlay)
                 .Add(NetStrings::multiplayerMiniGameType, match.type)
                 .Add(NetStrings::multiplayerMiniGamePlayers, players)
                 .Add(NetStrings::multiplayerMiniGameTurnID, match.players[std::size_t(starter)])
                 .Add(NetStrings::cardBackType, other ? other->record.selectedCardBack : CardBacks::Basic));
    }
    for (const CardEvent& event : match.game->DealFirstHands()) TellEvent(server, match, event);
    TellBoth(server, match,
             About("MpMG", Action::StartGame)
                 .Add(NetStrings::multiplayerMiniGameType, match.type)
                 .Add(NetStrings::multiplayerMiniGamePlayers, players));
}

void TellResultToWorlds(Server& server, const Match& match, int winner) {
    const CardDeckType deck = IsBasicCardGame(match.type) ? CardDeckType::Basic : CardDeckType::Advanced;
    Message result("LcGER");
    result.Add(NetStrings::cardGameMode, match.type);
    constexpr const char* keys[2][3] = {{"Win", NetStrings::winnerName, NetStrings::deckPower1},
                                        {"Lose", NetStrings::loserName, NetStrings::deckPower2}};
    for (int place = 0; place < 2; place++) {
        const std::string& id = match.players[std::size_t(place == 0 ? winner : 1 - winner)];
        const auto account = server.FindAccount(id);
        result.Add(keys[place][0], id);
        if (account)
            result.Add(keys[place][1], account->name).Add(keys[place][2], account->record.GetCardDeckValue(deck));
    }
    std::set<const Room*> rooms;
    for (const std::string& id : match.players)
        if (const Session* session = server.FindSession(id); session && session->room) rooms.insert(session->room);
    for (const Room* room : rooms) room->SendToAll(result.Document());
}

void PayStakes(Server& server, const Match& match, int winner) {
    std::array<std::shared_ptr<Account>, 2> accounts;
    for (std::size_t i = 0; i < 2; i++) accounts[i] = server.FindAccount(match.players[i]);
    if (match.wager <= 0 || !accounts[0] || !accounts[1]) return;
    const int stake =
        std::min(match.wager, int(accounts[std::size_t(1 - winner)]->record.bc));  // no more than is there
    if (stake <= 0) return;
    const int gained = CardConfigData::GetCardGameWinnerRediDoresForWager(stake, CardMatches::houseCut) - stake;
    for (int i = 0; i < 2; i++) {
        Account& account = *accounts[std::size_t(i)];
        const int change = i == winner ? gained : -stake;
        account.record.bc += change;
        account.isChanged = true;
        Tell(server, match.players[std::size_t(i)],
             Message(change < 0 ? "RBC" : "GBC").Add(NetStrings::Amount, std::abs(change)));
        Tell(server, match.players[std::size_t(i)], Message("CGES").Add(NetStrings::RediDoreAmount, change));
    }
}

// The client books the same by the record's own rules.
void RateForSeason(Server& server, const Match& match, int winner) {
    for (int i = 0; i < 2; i++) {
        const auto account = server.FindAccount(match.players[std::size_t(i)]);
        if (!account) continue;
        PlayerData& record = account->record;
        const int streak = i == winner ? record.cardSeasonWinStreak + 1 : 0;
        const int base = i == winner ? pointsForVictory : pointsForDefeat,
                  bonus = streak < 3 ? 0 : std::min((streak - 2) * bonusForStreak, mostBonus);
        Tell(server, match.players[std::size_t(i)],
             Message("CGER")
                 .Add(NetStrings::cardSeasonRating, base)
                 .AddIf(bonus > 0, NetStrings::cardSeasonWinStreak, bonus));
        record.AdjustCardSeasonRating(base + bonus);
        if (i == winner)
            record.CardSeasonGameWon();
        else
            record.ClearCardSeasonWinStreak();
        account->isChanged = true;
        CardStandings::Note(server, record);
    }
}

void Conclude(Server& server, Match& match, int winner) {
    PayStakes(server, match, winner);
    if (IsTournamentGame(match.type)) RateForSeason(server, match, winner);
    TellResultToWorlds(server, match, winner);
    for (const std::string& id : match.players)
        if (Session* session = server.FindSession(id)) CountDeed(*session, {ExtraArgsType::PlayAnyCardGame});
}

void EndTurn(Server& server, Match& match);

// Its moves come one after the other; the clients show them in their own time.
void LetComputerPlay(Server& server, Match& match);

bool Move(Server& server, Match& match, const MultiplayerCardGameStatus::Move& move) {
    const auto events = match.game->Play(move);
    if (!events) return false;
    const auto& status = match.game->status;
    Message confirmed("MpMm");
    confirmed.Add(NetStrings::Success, true)
        .Add("U", match.players[std::size_t(move.player)])
        .Add(NetStrings::multiplayerMiniGameMoveData, status.WriteMove(move));
    if (status.IsOver()) confirmed.Add("Win", match.players[std::size_t(status.winner)]);
    TellBoth(server, match, confirmed);
    for (const CardEvent& event : *events) TellEvent(server, match, event);
    if (status.IsOver()) Conclude(server, match, status.winner);
    return true;
}

void EndTurn(Server& server, Match& match) {
    const std::string mover = match.players[std::size_t(match.game->status.mover)];
    const auto events = match.game->EndTurn();
    match.turnAge = 0;
    TellBoth(server, match, Message("MpMt").Add(NetStrings::Success, true).Add("U", mover));
    for (const CardEvent& event : events) TellEvent(server, match, event);
    if (match.game->status.IsOver()) return Conclude(server, match, match.game->status.winner);
    LetComputerPlay(server, match);
}

void LetComputerPlay(Server& server, Match& match) {
    const auto& status = match.game->status;
    if (match.players[std::size_t(status.mover)] != aiOpponent) return;
    while (!status.IsOver() && Move(server, match, ChooseCardMove(status)))
        if (status.IsBasic()) break;
    if (!status.IsOver()) EndTurn(server, match);
}

// ---------------------------------------------------------------------------------------------------------- who leaves

void Leave(Server& server, const std::string& id, Reason reason) {
    Matches& all = server.Of<Matches>();
    std::erase_if(all.waiting, [&](const Matches::Waiting& each) { return each.playerId == id; });
    Match* match = all.Of(id);
    if (!match) return;
    const int own = match->IndexOf(id), other = 1 - own;
    const bool isRunning = match->IsRunning();
    // What hasn't begun is called off. Afterwards it only means that there will be no other match.
    Tell(server, match->players[std::size_t(other)],
         About("MpMG", Action::Cancel)
             .Add("U", id)
             .Add(NetStrings::multiplayerMiniGameExitReason, isRunning           ? reason
                                                             : match->HasEnded() ? Reason::OpponentLeft
                                                                                 : Reason::RequestCancelled));
    if (isRunning) {
        match->game->status.winner = other;
        Conclude(server, *match, other);
    }
    all.Forget(*match);
}
void NoteWhoLeft(Session& session) {
    Leave(session.server, session.account->record.playerId,
          session.IsClosed() ? Reason::Disconnected : Reason::OpponentLeft);
}

// A turn grows old in the world of the player whose it is: the two may be in different ones.
void EndOldTurns(Room& room, double seconds) {
    Server& server = room.players.front()->server;
    for (Match& match : server.Of<Matches>().matches) {
        if (!match.IsRunning()) continue;
        const Session* mover = server.FindSession(match.players[std::size_t(match.game->status.mover)]);
        if (!mover || mover->room != &room) continue;
        match.turnAge += seconds;
        if (match.turnAge > longestTurn) EndTurn(server, match);
    }
}

// ------------------------------------------------------------------------------------------------------------- answers

void RefuseMatch(Session& session, const char* reason) {
    session.Send(Message("MpMMR").Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, reason).Document());
}

void TellFound(const Server& server, const std::string& to, const std::string& other, const Account* opponent,
               Type type) {
    Message found("MpMMR");
    found.Add(NetStrings::Success, true).Add(NetStrings::multiplayerMiniGameType, type).Add("TuID", other);
    if (opponent)
        found.Add(NetStrings::RealUsernameKey, opponent->name)
            .Add(NetStrings::PlayerDataKey, PublicRecordOf(opponent->record))
            .Add(NetStrings::multiplayerMiniGameStatistics, opponent->record.GetMultiplayerMinigameStatistics());
    Tell(server, to, found);
}

void AnswerSearch(Session& session, const BSONObject& request) {
    constexpr int usualWait = 30;  // seconds
    Server& server = session.server;
    Matches& all = server.Of<Matches>();
    const PlayerData& record = session.account->record;
    const std::string& id = record.playerId;
    const auto type = Type(request[NetStrings::multiplayerMiniGameType].int32Value());
    std::erase_if(all.waiting, [&](const Matches::Waiting& each) { return each.playerId == id; });
    if (type == Type::None) return;
    if (!IsCardGame(type) || !session.isReady) return RefuseMatch(session, "MATCHMAKING_FAILED_RETRY");
    if (!CardMatches::HasDeckFor(record, type)) return RefuseMatch(session, "MATCHMAKING_FAILED_NO_DECK");
    if (IsTournamentGame(type) && !CardSeasonData::IsBattleHourActive())
        return RefuseMatch(session, "MATCHMAKING_FAILED_NO_BATTLE_HOUR");
    if (IsTournamentGame(type) && CardStandings::HasPrizes(record))
        return RefuseMatch(session, "MATCHMAKING_FAILED_PRIZES_WAIT");
    if (const Match* last = all.Of(id)) {
        if (!last->HasEnded()) return RefuseMatch(session, "MATCHMAKING_FAILED_RETRY");
        Leave(server, id, Reason::OpponentLeft);
    }
    if (IsAIGame(type)) {
        all.matches.push_back({.type = type, .players = {id, aiOpponent}, .isReady = {false, true}});
        return TellFound(server, id, aiOpponent, nullptr, type);
    }
    const auto other = std::ranges::find(all.waiting, type, &Matches::Waiting::type);
    const auto opponent = other == all.waiting.end() ? nullptr : server.FindAccount(other->playerId);
    if (!opponent) {
        all.waiting.push_back({id, type});
        return session.Send(
            Message("MpMMR").Add(NetStrings::Success, true).Add(NetStrings::TimeInSeconds, usualWait).Document());
    }
    all.waiting.erase(other);
    const std::string& otherId = opponent->record.playerId;
    all.matches.push_back({.type = type, .players = {otherId, id}});
    TellFound(server, id, otherId, opponent.get(), type);
    TellFound(server, otherId, id, session.account.get(), type);
}

void AnswerGame(Session& session, const BSONObject& request) {
    const std::string& id = session.account->record.playerId;
    const auto action = Action(request[NetStrings::multiplayerMiniGameAction].int32Value());
    // No answer: it would cancel again, for ever.
    if (action == Action::CancelAll) return Leave(session.server, id, Reason::Forfeit);
    if (action != Action::ReadyToPlay) throw BSONError("there is no such step");
    Match* match = session.server.Of<Matches>().Of(id);
    if (!match || match->IsRunning() || match->isReady[std::size_t(match->IndexOf(id))]) return;
    match->isReady[std::size_t(match->IndexOf(id))] = true;
    if (match->isReady != std::array{true, true}) return;
    match->isReady = {};
    Begin(session.server, *match);
    LetComputerPlay(session.server, *match);
}

void AnswerMove(Session& session, const BSONObject& request) {
    const std::string& id = session.account->record.playerId;
    Match* match = session.server.Of<Matches>().Of(id);
    const BSONValue* move = request.Find(NetStrings::multiplayerMiniGameMoveData);
    const bool isDone = match && match->IsRunning() && move &&
                        Move(session.server, *match, match->game->status.ReadMove(*move, match->IndexOf(id)));
    if (!isDone) session.Send(Message("MpMm").Add(NetStrings::Success, false).Document());
}

void AnswerEndOfTurn(Session& session, const BSONObject&) {
    const std::string& id = session.account->record.playerId;
    Match* match = session.server.Of<Matches>().Of(id);
    if (match && match->IsRunning() && match->game->status.mover == match->IndexOf(id))
        return EndTurn(session.server, *match);
    session.Send(Message("MpMt").Add(NetStrings::Success, false).Add("U", id).Document());
}

// Two who ask at the same time agree.
void AnswerRematch(Session& session, const BSONObject&) {
    const std::string& id = session.account->record.playerId;
    Match* match = session.server.Of<Matches>().Of(id);
    if (!match || !match->HasEnded() || IsAIGame(match->type) || IsTournamentGame(match->type)) return;
    const int own = match->IndexOf(id);
    const std::string& other = match->players[std::size_t(1 - own)];
    if (match->wantsRematch == 1 - own) {
        match->game.reset();
        match->isReady = {};
        return TellBoth(session.server, *match,
                        About("MpMR", Action::ReadyToPlay)
                            .Add(NetStrings::multiplayerMiniGameType, match->type)
                            .Add(NetStrings::multiplayerMiniGamePlayers,
                                 std::vector<std::string>(match->players.begin(), match->players.end())));
    }
    match->wantsRematch = own;
    Tell(session.server, other,
         About("MpMR", Action::GameRequest)
             .Add("U", id)
             .Add(NetStrings::multiplayerMiniGameType, match->type)
             .AddIf(match->wager > 0, NetStrings::wager, match->wager));
}

void AnswerEmote(Session& session, const BSONObject& request) {
    const std::string& id = session.account->record.playerId;
    const int index = request[NetStrings::IndexKey].int32Value();
    const Match* match = session.server.Of<Matches>().Of(id);
    if (!match || index < 0 || index >= int(CardConfigData::playerBodyExpressionsAtCardGameUI.size())) return;
    Tell(session.server, match->players[std::size_t(1 - match->IndexOf(id))],
         Message("cGaBe").Add(NetStrings::Success, true).Add("U", id).Add(NetStrings::IndexKey, index));
}
void AnswerEmoteSwitch(Session& session, const BSONObject& request) {
    PlayerData& record = session.account->record;
    record.cardGameBodyExpressionsEnabled = request["BewF"].boolValue();
    session.account->isChanged = true;
    session.Send(Message("CgHoSbe")
                     .Add(NetStrings::Success, true)
                     .Add("U", record.playerId)
                     .Add("BewF", record.cardGameBodyExpressionsEnabled)
                     .Document());
}

const RequestTable ENTRY{{"MpMMR", AnswerSearch},       {"MpMG", AnswerGame},     {"MpMm", AnswerMove},
                         {"MpMt", AnswerEndOfTurn},     {"MpMRe", AnswerRematch}, {"cGaBe", AnswerEmote},
                         {"CgHoSbe", AnswerEmoteSwitch}};
const Happenings left{.left = NoteWhoLeft};
const RoomClock clock{EndOldTurns};

// --- Cards for newcomers, until they have opened packs

bool givesCards = false;
bool SetCards(const std::string& value) {
    givesCards = value == "yes";
    return givesCards || value == "no";
}
const ServerOption cards{"cards yes", "newcomers hold every card of the card game, and two decks", SetCards};

void GiveCards(PlayerData& player) {
    if (!givesCards) return;
    for (const CardVariant variant : {CardVariant::None, CardVariant::Golden})
        for (int card = 1; card < int(Card::END_OF_ENUM); card++)
            player.AddCardToCollection({variant, 2, Card(card)}, 1);
    // Some of everything: what doesn't fit isn't taken.
    for (const CardDeckType deck : {CardDeckType::Basic, CardDeckType::Advanced})
        for (int i = 0; i < 10 * int(Card::END_OF_ENUM) && !player.IsCardDeckComplete(deck); i++) {
            const CollectionCardData card{i % 7 == 0 ? CardVariant::Golden : CardVariant::None, 1,
                                          Card(1 + i * 37 % (int(Card::END_OF_ENUM) - 1))};
            if (CardDeckError error; player.CanCardBeAddedToDeck(card, deck, error)) player.AddCardToDeck(card, deck);
        }
}
const NewcomerGift gift{GiveCards};
}  // namespace

// ---------------------------------------------------------------------------------------------------------- for others

void CardMatches::Arrange(Server& server, const std::string& first, const std::string& second, Type type, int wager) {
    Leave(server, first, Reason::RequestCancelled);
    Leave(server, second, Reason::RequestCancelled);
    Match& match = server.Of<Matches>().matches.emplace_back();
    match.type = type;
    match.players = {first, second};
    match.wager = wager;
    TellBoth(server, match,
             About("MpMR", Action::ReadyToPlay)
                 .Add(NetStrings::multiplayerMiniGameType, type)
                 .Add(NetStrings::multiplayerMiniGamePlayers, std::vector<std::string>{first, second}));
}
bool CardMatches::IsPlaying(Server& server, const std::string& playerId) {
    const Match* match = server.Of<Matches>().Of(playerId);
    return match && !match->HasEnded();
}
bool CardMatches::HasDeckFor(const PlayerData& player, Type type) {
    return player.IsCardDeckComplete(IsBasicCardGame(type) ? CardDeckType::Basic : CardDeckType::Advanced);
}
