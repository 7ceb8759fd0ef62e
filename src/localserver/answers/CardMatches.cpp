#include "localserver/answers/CardMatches.h"

#include <algorithm>
#include <list>

#include "base/Random.h"
#include "base/Time.h"
#include "localserver/Allowance.h"
#include "localserver/Deposits.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/Options.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/ServerClock.h"
#include "localserver/answers/CardSeasons.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Looks.h"
#include "localserver/answers/Ways.h"
#include "model/config/rules/WorldTypes.h"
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
// Clients end their turns after 40 s and the time that a banner takes.
constexpr double longestTurn = 75, longestAbsence = 75, timeToWatchAMove = 3;  // seconds
constexpr int longestSearch = 15;                                              // seconds, then the computer plays
constexpr double longestStart = 10;  // seconds for a found opponent; clients report by themselves that they are ready
constexpr int pointsForVictory = 30, pointsForDefeat = -20, bonusForStreak = 5, mostBonus = 25;
// The world for players who can't return to where they were.
std::string Elsewhere() { return ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation); }

// One of the two players, with all messages about the match: they are sent again after a lost connection.
struct Seat {
    std::string id;            // a player's, or the computer's
    bool isThere = false;      // ready or back, and is told what happens
    bool hasLeft = false;      // for good
    double away = 0;           // seconds, all absences together
    double searched = 0;       // seconds, before the match was found
    double hasToWatch = 0;     // seconds to see the repeated moves
    bool hadMoreTime = false;  // in this turn
    std::vector<BSONObject> told{};
    std::string world{};  // where the player was when the connection broke
};

struct Match {
    Type type;
    std::array<Seat, 2> seats;
    int wager = 0;
    std::string purpose{};  // of the deposits: players who leave may start another match before this one is over
    std::optional<CardDealer> game{};
    bool isOver = false;
    double endTime = 0;  // by the server's clock
    double turnAge = 0;  // seconds
    int wantsRematch = -1;
    int lastStarter = -1;
    bool isSearched = false;    // if one player drops out before it begins, the other goes on searching
    bool isFirstAsked = false;  // the second doesn't know of it yet

    int IndexOf(const std::string& id) const {
        const auto found =
            std::ranges::find_if(seats, [&](const Seat& seat) { return seat.id == id && !seat.hasLeft; });
        return found == seats.end() ? -1 : int(found - seats.begin());
    }
    Seat& Of(const std::string& id) { return seats[std::size_t(IndexOf(id))]; }
    std::vector<std::string> Players() const { return {seats[0].id, seats[1].id}; }
    bool IsRunning() const { return game && !isOver; }
    bool AreBothThere() const { return seats[0].isThere && seats[1].isThere; }
};
struct Matches {
    struct Waiting {
        std::string playerId;
        Type type;
        double searched = 0;  // seconds, before earlier opponents dropped out
        double seconds = 0;   // since then
    };
    std::vector<Waiting> waiting;  // the longest first
    std::list<Match> matches;
    std::int64_t paidMatches = 0;
    std::map<std::string, Reason> endedByAbsence;  // what players haven't been told yet
    // How many victories count for the season. Real matches don't bring more, but friends could give up at once.
    Allowance victories{10, 1800};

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
    if (Session* session = server.FindSession(playerId)) session->Send(message);
}
void Tell(const Server& server, Seat& seat, const Message& message) {
    seat.told.push_back(message);
    if (seat.isThere) Tell(server, seat.id, message);
}
void TellBoth(const Server& server, Match& match, const Message& message) {
    for (Seat& seat : match.seats) Tell(server, seat, message);
}
Message RefusalOfMatch(Reason reason) {
    return About("MpMG", Action::AcceptGameRequest)
        .Add(NetStrings::Success, false)
        .Add(NetStrings::multiplayerMiniGameExitReason, reason);
}

// ---------------------------------------------------------------------------------------------------------- its course

std::vector<std::int32_t> Packed(const std::vector<CollectionCardData>& cards) {
    std::vector<std::int32_t> packed;
    for (const CollectionCardData& card : cards) packed.push_back(CardConfigData::CollectionCardDataToInt(card));
    return packed;
}

// The player who draws sees the cards, the other only how many there are.
void TellEvent(const Server& server, Match& match, const CardEvent& event) {
    constexpr const char* ids[] = {"MpMCD", "MpMDisc", "MpMDiscEff", "MpMCD"};
    for (std::size_t i = 0; i < match.seats.size(); i++) {
        Message message(ids[event.what]);
        message.Add(NetStrings::Success, true).Add("U", match.seats[std::size_t(event.player)].id);
        if (event.what == CardEvent::OutOfCards) {
            message.Add("Win", match.seats[std::size_t(1 - event.player)].id);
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
        Tell(server, match.seats[i], message);
    }
}

void MoveCoins(Server& server, const std::string& id, int amount) {
    const auto account = server.FindAccount(id);
    if (!account || amount == 0) return;
    if (amount > 0)
        account->record.AddRediDores(amount);  // up to the purse's limit
    else
        account->record.bc += amount;
    account->isChanged = true;
    Tell(server, id, Message(amount < 0 ? "RBC" : "GBC").Add(NetStrings::Amount, std::abs(amount)));
}

bool CanBothPlay(Server& server, const Match& match) {
    return std::ranges::all_of(match.seats, [&](const Seat& seat) {
        const auto account = server.FindAccount(seat.id);
        return account && CardMatches::CanPlay(account->record, match.type, match.wager);
    });
}

// False if one of them can't pay any more.
bool TakeStakes(Server& server, Match& match) {
    if (match.wager <= 0) return true;
    if (!CanBothPlay(server, match)) return false;
    match.purpose = "match " + std::to_string(++server.Of<Matches>().paidMatches);
    for (const Seat& seat : match.seats) {
        MoveCoins(server, seat.id, -match.wager);
        Deposits::Keep(server, seat.id, match.purpose, {.byteCoins = match.wager});
    }
    return true;
}

void Begin(Server& server, Match& match) {
    if (!TakeStakes(server, match)) {
        TellBoth(server, match, RefusalOfMatch(Reason::InvalidGameSetup));
        return server.Of<Matches>().Forget(match);
    }
    const auto deckOf = [&](const std::string& id) {
        const auto account =
            server.FindAccount(id == aiOpponent ? match.seats[0].id : id);  // the computer has the same
        return IsBasicCardGame(match.type) ? account->record.basicDeck : account->record.advancedDeck;
    };
    const int starter = match.lastStarter < 0 ? Random::Range(0, 2) : 1 - match.lastStarter;
    const std::vector<std::string> players = match.Players();
    match.game.emplace(match.type, std::array{players[0], players[1]}, starter,
                       std::array{deckOf(players[0]), deckOf(players[1])});
    match.lastStarter = starter;
    match.wantsRematch = -1;
    match.turnAge = 0;
    for (std::size_t i = 0; i < 2; i++) {
        match.seats[i].away = 0;
        const auto other = server.FindAccount(players[1 - i]);
        Tell(server, match.seats[i],
             About("MpMG", Action::ReadyToPlay)
                 .Add(NetStrings::multiplayerMiniGameType, match.type)
                 .Add(NetStrings::multiplayerMiniGamePlayers, players)
                 .Add(NetStrings::multiplayerMiniGameTurnID, players[std::size_t(starter)])
                 .Add(NetStrings::cardBackType, other ? other->record.selectedCardBack : CardBacks::Basic)
                 .AddIf(match.wager > 0, NetStrings::wager, match.wager));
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
        const std::string& id = match.seats[std::size_t(place == 0 ? winner : 1 - winner)].id;
        const auto account = server.FindAccount(id);
        result.Add(keys[place][0], id);
        if (account)
            result.Add(keys[place][1], Portrait::NameInLists(*account))
                .Add(keys[place][2], account->record.GetCardDeckValue(deck));
    }
    std::set<const Room*> rooms;
    for (const Seat& seat : match.seats) {
        const Session* session = server.FindSession(seat.id);
        if (!session || !session->room) continue;
        rooms.insert(session->room);
        session->account->requests.Spend(Limits::requestsOfAnEntrance);  // the result fills the chats just as much
    }
    for (const Room* room : rooms) room->SendToAll(result);
}

void PayStakes(Server& server, Match& match, int winner) {
    if (match.wager <= 0) return;
    const int prize = CardConfigData::GetCardGameWinnerRediDoresForWager(match.wager, CardMatches::houseCut);
    for (int i = 0; i < 2; i++) {
        Seat& seat = match.seats[std::size_t(i)];
        const int back = winner < 0 ? match.wager : i == winner ? prize : 0;
        Deposits::Settle(server, seat.id, match.purpose);
        MoveCoins(server, seat.id, back);
        if (winner >= 0) Tell(server, seat, Message("CGES").Add(NetStrings::RediDoreAmount, back - match.wager));
    }
}

// The client changes its own record by the same rules.
void RateForSeason(Server& server, const Match& match, int winner) {
    for (int i = 0; i < 2; i++) {
        const std::string& id = match.seats[std::size_t(i)].id;
        const auto account = server.FindAccount(id);
        if (!account) continue;
        if (i == winner && !server.Of<Matches>().victories.Use(id)) continue;
        PlayerData& record = account->record;
        const int streak = i == winner ? record.cardSeasonWinStreak + 1 : 0;
        const int base = i == winner ? pointsForVictory : pointsForDefeat,
                  winsWithBonus = std::max(0, streak - CardSeasonData::winsForBonus + 1),
                  bonus = std::min(winsWithBonus * bonusForStreak, mostBonus);
        Tell(server, id,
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

// Without a winner both get their stakes back.
void Conclude(Server& server, Match& match, int winner) {
    match.isOver = true;
    match.endTime = MonotonicSeconds();
    PayStakes(server, match, winner);
    if (winner < 0) return;
    if (IsTournamentGame(match.type)) RateForSeason(server, match, winner);
    TellResultToWorlds(server, match, winner);
    for (const Seat& seat : match.seats)
        if (Session* session = server.FindSession(seat.id)) CountDeed(*session, {ExtraArgsType::PlayAnyCardGame});
}

void EndTurn(Server& server, Match& match);

// All its moves are sent at once; the clients show them one after the other.
void LetComputerPlay(Server& server, Match& match);

bool Move(Server& server, Match& match, const MultiplayerCardGameStatus::Move& move) {
    const auto events = match.game->Play(move);
    if (!events) return false;
    const auto& status = match.game->status;
    Message confirmed("MpMm");
    confirmed.Add(NetStrings::Success, true)
        .Add("U", match.seats[std::size_t(move.player)].id)
        .Add(NetStrings::multiplayerMiniGameMoveData, status.WriteMove(move));
    if (status.IsOver()) confirmed.Add("Win", match.seats[std::size_t(status.winner)].id);
    TellBoth(server, match, confirmed);
    for (const CardEvent& event : *events) TellEvent(server, match, event);
    if (status.IsOver()) Conclude(server, match, status.winner);
    return true;
}

void EndTurn(Server& server, Match& match) {
    const std::string mover = match.seats[std::size_t(match.game->status.mover)].id;
    const auto events = match.game->EndTurn();
    match.turnAge = 0;
    for (Seat& seat : match.seats) seat.hadMoreTime = false;
    TellBoth(server, match, Message("MpMt").Add(NetStrings::Success, true).Add("U", mover));
    for (const CardEvent& event : events) TellEvent(server, match, event);
    if (match.game->status.IsOver()) return Conclude(server, match, match.game->status.winner);
    LetComputerPlay(server, match);
}

void LetComputerPlay(Server& server, Match& match) {
    const auto& status = match.game->status;
    if (match.seats[std::size_t(status.mover)].id != aiOpponent) return;
    while (!status.IsOver() && Move(server, match, ChooseCardMove(status)))
        if (status.IsBasic()) break;
    if (!status.IsOver()) EndTurn(server, match);
}

// ------------------------------------------------------------------------------------------ who leaves, and comes back

void TellFound(const Server& server, const std::string& to, const std::string& other, const Account* opponent,
               Type type) {
    Message found("MpMMR");
    found.Add(NetStrings::Success, true).Add(NetStrings::multiplayerMiniGameType, type).Add("TuID", other);
    if (opponent)
        found.Add(NetStrings::RealUsernameKey, Portrait::NameInLists(*opponent))
            .Add(NetStrings::PlayerDataKey, PublicRecordOf(opponent->record))
            .Add(NetStrings::multiplayerMiniGameStatistics, opponent->record.GetMultiplayerMinigameStatistics());
    Tell(server, to, found);
}

void TellSearch(const Server& server, const std::string& id) {
    constexpr int estimate = longestSearch + 1;  // nobody sees it run out
    Tell(server, id, Message("MpMMR").Add(NetStrings::Success, true).Add(NetStrings::TimeInSeconds, estimate));
}

// The player who has waited longer is asked first, and may have changed their mind. The other one goes on searching
// until the first is ready.
void FindOpponent(Server& server, const Matches::Waiting& seeker) {
    Matches& all = server.Of<Matches>();
    const auto& [id, type, searched, seconds] = seeker;
    const auto waiting = std::ranges::find(all.waiting, type, &Matches::Waiting::type);
    if (waiting == all.waiting.end()) return all.waiting.push_back(seeker);
    const Matches::Waiting first = *waiting;
    all.waiting.erase(waiting);
    all.matches.push_back({.type = type,
                           .seats = {Seat{.id = first.playerId, .searched = first.searched + first.seconds},
                                     Seat{.id = id, .searched = searched}},
                           .isSearched = true,
                           .isFirstAsked = true});
    TellFound(server, first.playerId, id, server.FindAccount(id).get(), type);
}

// Without stakes, and without points.
void MeetComputer(Server& server, const std::string& id, Type type) {
    server.Of<Matches>().matches.push_back(
        {.type = AgainstComputer(type), .seats = {Seat{.id = id}, Seat{.id = aiOpponent, .isThere = true}}});
    TellFound(server, id, aiOpponent, nullptr, AgainstComputer(type));
}
void EndSearches(Server& server, double seconds) {
    std::vector<Matches::Waiting>& waiting = server.Of<Matches>().waiting;
    for (Matches::Waiting& each : waiting) each.seconds += seconds;
    while (!waiting.empty() && waiting.front().seconds >= longestSearch) {
        const Matches::Waiting longest = waiting.front();
        waiting.erase(waiting.begin());
        MeetComputer(server, longest.playerId, longest.type);
    }
}

// The player who leaves loses, even while the other is disconnected. If neither returns in time, nobody wins.
void EndWithout(Server& server, Match& match, int leaver, Reason reason) {
    auto& ended = server.Of<Matches>().endedByAbsence;
    Seat &own = match.seats[std::size_t(leaver)], &other = match.seats[std::size_t(1 - leaver)];
    if (reason == Reason::Disconnected) ended[own.id] = reason;
    if (other.hasLeft) {
        for (const Seat& seat : match.seats)
            if (ended.contains(seat.id)) ended[seat.id] = Reason::RequestCancelled;
        return Conclude(server, match, -1);
    }
    Tell(server, other,
         About("MpMG", Action::Cancel).Add("U", own.id).Add(NetStrings::multiplayerMiniGameExitReason, reason));
    if (other.isThere) Conclude(server, match, 1 - leaver);
}

void Leave(Server& server, const std::string& id, Reason reason) {
    Matches& all = server.Of<Matches>();
    std::erase_if(all.waiting, [&](const Matches::Waiting& each) { return each.playerId == id; });
    Match* match = all.Of(id);
    if (!match) return;
    const int own = match->IndexOf(id);
    Seat &leaver = match->seats[std::size_t(own)], &other = match->seats[std::size_t(1 - own)];
    if (match->isSearched && !match->game) {
        const Matches::Waiting seeker{other.id, match->type, other.searched};
        const bool isTold = own == 1 || !match->isFirstAsked;
        all.Forget(*match);
        if (isTold) TellSearch(server, seeker.playerId);
        return seeker.searched < 2 * longestSearch ? FindOpponent(server, seeker)
                                                   : MeetComputer(server, seeker.playerId, seeker.type);
    }
    if (match->IsRunning()) {
        EndWithout(server, *match, own, reason);
    } else if (!other.hasLeft) {
        // Before the match this cancels it. Afterwards it only means that there won't be a rematch.
        const Message news = About("MpMG", Action::Cancel)
                                 .Add("U", id)
                                 .Add(NetStrings::multiplayerMiniGameExitReason,
                                      match->isOver ? Reason::OpponentLeft : Reason::RequestCancelled);
        match->game ? Tell(server, other, news) : Tell(server, other.id, news);
    }
    leaver.hasLeft = true;
    leaver.isThere = false;
    const bool isOtherAway = match->game && !other.hasLeft && !other.isThere;  // they will see the end when back
    if (!isOtherAway) all.Forget(*match);
}

// A lost connection doesn't end the match, which goes on without waiting. Nor can a player win by kicking the other out
// of their world.
void NoteWhoLeft(Session& session) {
    const std::string& id = session.account->id;
    Match* match = session.server.Of<Matches>().Of(id);
    if (!match || !match->game)
        return Leave(session.server, id, session.IsClosed() ? Reason::Disconnected : Reason::OpponentLeft);
    Seat& seat = match->Of(id);
    if (!seat.isThere) return;    // still on the way back
    constexpr double answer = 1;  // second that a client needs to show the end
    const double silence = session.SecondsSinceRequest();
    const bool knowsTheEnd = match->isOver && MonotonicSeconds() - silence > match->endTime + answer;
    const bool isSentAway =
        match->IsRunning() && (session.leaves == DepartureNews::SentAway || session.leaves == DepartureNews::Banned);
    if (!isSentAway && (!session.IsClosed() || knowsTheEnd)) return Leave(session.server, id, Reason::OpponentLeft);
    seat.isThere = false;
    seat.away += silence;
    seat.world = isSentAway ? Elsewhere() : session.room->world.worldName;
}

void BringBack(Session& session) {
    Server& server = session.server;
    Matches& all = server.Of<Matches>();
    const std::string& id = session.account->id;
    if (const auto ended = all.endedByAbsence.extract(id)) session.Send(RefusalOfMatch(ended.mapped()));
    const Match* match = all.Of(id);
    if (!match || !match->game) return;
    const std::string& other = match->seats[std::size_t(1 - match->IndexOf(id))].id;
    TellFound(server, id, other, server.FindAccount(other).get(), match->type);
}

// A client that can't reconnect within some seconds returns to the menu, and is led back from there. A run fetches its
// players itself, if it still waits for them.
void LeadBack(Session& session) {
    Match* match = session.server.Of<Matches>().Of(session.account->id);
    if (!match || !match->game || session.room || IsAwaitedInRun(session)) return;
    const std::string& world = match->Of(session.account->id).world;
    const bool wasOnRun = RunKind::Of(ConfigData::GetWorldTypeByWorldName(world));
    Ways::LeadInto(session, wasOnRun ? Elsewhere() : world);
}

// The client replays the match move by move; after that there must be time for the next move.
void ShowAgain(Session& session, Match& match, Seat& seat) {
    for (const BSONObject& message : seat.told) session.Send(message);
    const int own = match.IndexOf(seat.id);
    if (match.IsRunning() && match.seats[std::size_t(1 - own)].hasLeft) return Conclude(session.server, match, own);
    if (std::exchange(seat.hadMoreTime, true)) return;
    const auto moves =
        std::ranges::count_if(seat.told, [](const BSONObject& each) { return each["ID"].stringView() == "MpMm"; });
    seat.hasToWatch = timeToWatchAMove * double(moves);
    if (match.IsRunning() && match.game->status.mover == own) match.turnAge = 0;
}

void PassTime(Server& server, Match& match, double seconds) {
    for (Seat& seat : match.seats) {
        seat.hasToWatch = std::max(0.0, seat.hasToWatch - seconds);
        if (!match.game) seat.searched += seconds;
        if (seat.isThere || seat.hasLeft) continue;
        seat.away += seconds;
        if (seat.away <= (match.isSearched && !match.game ? longestStart : longestAbsence)) continue;
        if (!match.game) Tell(server, seat.id, RefusalOfMatch(Reason::RequestCancelled));
        return Leave(server, seat.id, Reason::Disconnected);
    }
    if (!match.IsRunning() || std::ranges::any_of(match.seats, &Seat::hasLeft)) return;
    if (match.seats[std::size_t(match.game->status.mover)].hasToWatch <= 0) match.turnAge += seconds;
    if (match.turnAge > longestTurn) EndTurn(server, match);
}
void RunMatches(Server& server, double seconds) {
    if (server.IsOnBreak()) return;  // nobody can come back
    EndSearches(server, seconds);
    auto& matches = server.Of<Matches>().matches;
    for (auto next = matches.begin(); next != matches.end();) PassTime(server, *next++, seconds);  // it may erase it
}

// ------------------------------------------------------------------------------------------------------------- answers

void RefuseMatch(Session& session, const char* reason) {
    session.Send(Message("MpMMR").Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, reason));
}

void AnswerSearch(Session& session, const BSONObject& request) {
    Server& server = session.server;
    Matches& all = server.Of<Matches>();
    const PlayerData& record = session.account->record;
    const std::string& id = record.playerId;
    const auto type = Type(request[NetStrings::multiplayerMiniGameType].int32Value());
    std::erase_if(all.waiting, [&](const Matches::Waiting& each) { return each.playerId == id; });
    if (const Match* found = all.Of(id); found && found->isSearched && !found->game)
        Leave(server, id, Reason::RequestCancelled);
    if (type == Type::None) return;
    if (!IsCardGame(type) || !session.isReady) return RefuseMatch(session, "MATCHMAKING_FAILED_RETRY");
    if (!CardMatches::HasDeckFor(record, type)) return RefuseMatch(session, "CARD_INVALID_DECK");
    if (IsTournamentGame(type) && !CardSeasonData::IsBattleHourActive())
        return RefuseMatch(session, "MATCHMAKING_FAILED_NO_BATTLE_HOUR");
    if (IsTournamentGame(type) && CardStandings::HasPrizes(record))
        return RefuseMatch(session, "MATCHMAKING_FAILED_PRIZES_WAIT");
    if (const Match* last = all.Of(id)) {
        if (!last->isOver) return RefuseMatch(session, "MATCHMAKING_FAILED_RETRY");
        Leave(server, id, Reason::OpponentLeft);
    }
    if (IsAIGame(type)) return MeetComputer(server, id, type);
    TellSearch(server, id);
    FindOpponent(server, {id, type});
}

void AnswerGame(Session& session, const BSONObject& request) {
    const std::string& id = session.account->id;
    const auto action = Action(request[NetStrings::multiplayerMiniGameAction].int32Value());
    // No answer: the client would cancel again, forever.
    if (action == Action::CancelAll) return Leave(session.server, id, Reason::Forfeit);
    if (action != Action::ReadyToPlay) throw BSONError("unknown step of a match");
    Match* match = session.server.Of<Matches>().Of(id);
    if (!match || std::exchange(match->Of(id).isThere, true)) return;
    if (match->game) return ShowAgain(session, *match, match->Of(id));
    if (std::exchange(match->isFirstAsked, false)) {
        Seat& seeker = match->seats[1];
        seeker.away = 0;
        TellFound(session.server, seeker.id, id, session.account.get(), match->type);
    }
    if (!match->AreBothThere()) return;
    Begin(session.server, *match);
    if (session.server.Of<Matches>().Of(id)) LetComputerPlay(session.server, *match);
}

void AnswerMove(Session& session, const BSONObject& request) {
    const std::string& id = session.account->id;
    Match* match = session.server.Of<Matches>().Of(id);
    const BSONValue* move = request.Find(NetStrings::multiplayerMiniGameMoveData);
    const bool isDone = match && match->IsRunning() && move &&
                        Move(session.server, *match, match->game->status.ReadMove(*move, match->IndexOf(id)));
    if (!isDone) session.Send(Message("MpMm").Add(NetStrings::Success, false));
}

void AnswerEndOfTurn(Session& session, const BSONObject&) {
    const std::string& id = session.account->id;
    Match* match = session.server.Of<Matches>().Of(id);
    if (match && match->IsRunning() && match->game->status.mover == match->IndexOf(id))
        return EndTurn(session.server, *match);
    session.Send(Message("MpMt").Add(NetStrings::Success, false).Add("U", id));
}

// Both have agreed: it begins when their clients are ready.
void Call(const Server& server, Match& match) {
    match.game.reset();
    match.isOver = match.isSearched = false;
    for (Seat& seat : match.seats) {
        seat = {.id = seat.id};
        Tell(server, seat.id,
             About("MpMR", Action::ReadyToPlay)
                 .Add(NetStrings::multiplayerMiniGameType, match.type)
                 .Add(NetStrings::multiplayerMiniGamePlayers, match.Players()));
    }
}

// Two players who ask at the same time agree.
void AnswerRematch(Session& session, const BSONObject&) {
    const std::string& id = session.account->id;
    Match* match = session.server.Of<Matches>().Of(id);
    if (!match || !match->isOver || IsAIGame(match->type) || IsTournamentGame(match->type)) return;
    const int own = match->IndexOf(id);
    const Seat& other = match->seats[std::size_t(1 - own)];
    if (other.hasLeft) return;
    if (!CanBothPlay(session.server, *match)) {
        for (const int asker : {own, std::exchange(match->wantsRematch, -1)})
            if (asker >= 0)
                Tell(session.server, match->seats[std::size_t(asker)].id,
                     About("MpMR", Action::GameRequestReply)
                         .Add(NetStrings::Success, false)
                         .Add(NetStrings::multiplayerMiniGameType, match->type)
                         .Add("TuID", match->seats[std::size_t(1 - asker)].id));
        return;
    }
    if (match->wantsRematch == 1 - own) return Call(session.server, *match);
    match->wantsRematch = own;
    Tell(session.server, other.id,
         About("MpMR", Action::GameRequest)
             .Add("U", id)
             .Add(NetStrings::multiplayerMiniGameType, match->type)
             .AddIf(match->wager > 0, NetStrings::wager, match->wager));
}

void AnswerEmote(Session& session, const BSONObject& request) {
    const std::string& id = session.account->id;
    const int index = request[NetStrings::IndexKey].int32Value();
    const Match* match = session.server.Of<Matches>().Of(id);
    if (!match || index < 0 || index >= int(CardConfigData::playerBodyExpressionsAtCardGameUI.size())) return;
    Tell(session.server, match->seats[std::size_t(1 - match->IndexOf(id))].id,
         Message("cGaBe").Add(NetStrings::Success, true).Add("U", id).Add(NetStrings::IndexKey, index));
}
void AnswerEmoteSwitch(Session& session, const BSONObject& request) {
    PlayerData& record = session.account->record;
    record.cardGameBodyExpressionsEnabled = request["BewF"].boolValue();
    session.account->isChanged = true;
    session.Send(Message("CgHoSbe")
                     .Add(NetStrings::Success, true)
                     .Add("U", record.playerId)
                     .Add("BewF", record.cardGameBodyExpressionsEnabled));
}

const RequestTable ENTRY{{"MpMMR", AnswerSearch},       {"MpMG", AnswerGame},     {"MpMm", AnswerMove},
                         {"MpMt", AnswerEndOfTurn},     {"MpMRe", AnswerRematch}, {"cGaBe", AnswerEmote},
                         {"CgHoSbe", AnswerEmoteSwitch}};
const Happenings ENTRY{.cameToMenu = LeadBack, .arrived = BringBack, .left = NoteWhoLeft};
const ServerClock ENTRY{RunMatches};

// --- Cards for newcomers, until they have opened packs

bool givesCards = false;
const ServerOption cards{"cards yes", "newcomers have every card of the card game, and two decks",
                         [](const std::string& value) { return ServerOption::ReadSwitch(value, givesCards); }};

void GiveCards(PlayerData& player) {
    if (!givesCards) return;
    for (const CardVariant variant : {CardVariant::None, CardVariant::Golden})
        for (int card = 1; card < int(Card::END_OF_ENUM); card++)
            player.AddCardToCollection({variant, 2, Card(card)}, 1);
    // Some of everything; what a deck doesn't accept is skipped.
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
    match.seats = {Seat{.id = first}, Seat{.id = second}};
    match.wager = wager;
    Call(server, match);
}
bool CardMatches::IsPlaying(Server& server, const std::string& playerId) {
    const Match* match = server.Of<Matches>().Of(playerId);
    return match && !match->isOver;
}
bool CardMatches::HasDeckFor(const PlayerData& player, Type type) {
    return player.IsCardDeckComplete(IsBasicCardGame(type) ? CardDeckType::Basic : CardDeckType::Advanced);
}
bool CardMatches::CanPlay(const PlayerData& player, Type type, int wager) {
    return wager <= player.bc && HasDeckFor(player, type);
}
