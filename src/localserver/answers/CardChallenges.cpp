// How two players in the same world agree on a card match. The challenger chooses the game and the stake in byte coins;
// both pay when the match begins.
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/CardMatches.h"
#include "model/requests/Message.h"
#include "model/requests/SocialRequests.h"

using Action = MultiplayerMinigameAction;
using Reason = MultiplayerMinigameExitReason;
using Type = MultiplayerMinigameType;

namespace {
constexpr int stakes[] = {10, 50, 100, 500, 1000, 5000};

struct Challenge {
    std::string from, to;
    bool isAccepted = false;                    // both see what is to be played
    std::optional<std::pair<Type, int>> offer;  // the challenger is ready for that
    const std::string& Other(const std::string& id) const { return id == from ? to : from; }
    bool IsBetween(const std::string& first, const std::string& second) const {
        return (from == first && to == second) || (from == second && to == first);
    }
};
struct Challenges {
    std::vector<Challenge> all;
    Challenge* Between(const std::string& first, const std::string& second) {
        const auto found =
            std::ranges::find_if(all, [&](const Challenge& each) { return each.IsBetween(first, second); });
        return found == all.end() ? nullptr : &*found;
    }
    bool IsBusy(const std::string& id) const {
        return std::ranges::any_of(
            all, [&](const Challenge& each) { return each.isAccepted && (each.from == id || each.to == id); });
    }
    void Forget(const std::string& first, const std::string& second) {
        std::erase_if(all, [&](const Challenge& each) { return each.IsBetween(first, second); });
    }
};

Message Step(const char* id, Action action) { return Message(id).Add(NetStrings::multiplayerMiniGameAction, action); }

Session* Neighbour(const Session& session, const std::string& id) {
    Session* other = session.server.FindSession(id);
    return other && other != &session && other->isInside && other->room == session.room ? other : nullptr;
}
Type PlayedType(const BSONObject& request) {
    const auto type = Type(request[NetStrings::multiplayerMiniGameType].int32Value());
    if (type != Type::CardGameBasic && type != Type::CardGameAdvanced)
        throw BSONError("players can't be challenged to this kind of match");
    return type;
}
int StakeIn(const BSONObject& request) {
    const BSONValue* stake = request.Find(NetStrings::wager);
    return stake ? stake->int32Value() : 0;
}
std::vector<std::int32_t> StakesOf(const PlayerData& player) {
    std::vector<std::int32_t> payable;
    for (const int stake : stakes)
        if (stake <= player.bc) payable.push_back(stake);
    return payable;
}
bool HasSomeDeck(const PlayerData& player) {
    return CardMatches::HasDeckFor(player, Type::CardGameBasic) ||
           CardMatches::HasDeckFor(player, Type::CardGameAdvanced);
}
bool IsStake(int stake) { return stake == 0 || std::ranges::find(stakes, stake) != std::end(stakes); }

// Players who are typing or only have a menu open are free: they will see the bubble soon.
bool IsFree(const Session& session) {
    const auto sign = StatusIconType(session.statusIcon);
    return session.IsAwake() && sign != StatusIconType::Trading && sign != StatusIconType::CardGame;
}

void CancelChallengesOf(Server& server, const std::string& id, const std::string& kept = "") {  // except with this one
    Challenges& challenges = server.Of<Challenges>();
    for (const Challenge& each : std::vector(challenges.all)) {
        if ((each.from != id && each.to != id) || each.Other(id) == kept) continue;
        challenges.Forget(each.from, each.to);
        if (Session* other = server.FindSession(each.Other(id)))
            other->Send(Step("MpChR", Action::CancelChallenge).Add("U", id));
    }
}

void Begin(Session& session, const BSONObject& request, const std::string& to) {
    Challenges& challenges = session.server.Of<Challenges>();
    const std::string& me = session.account->id;
    Session* other = Neighbour(session, to);
    // Both have asked at the same time: this client will accept as soon as it gets the other's challenge.
    if (const Challenge* theirs = challenges.Between(me, to); theirs && theirs->from == to && !theirs->isAccepted)
        return;
    const bool isFree = other && IsFree(*other) && !challenges.IsBusy(to) && !challenges.IsBusy(me) &&
                        !CardMatches::IsPlaying(session.server, to) && HasSomeDeck(other->account->record);
    PlayedType(request);
    if (!isFree || !HasSomeDeck(session.account->record) || !session.account->wishes.Use())
        return session.Send(Step("MpChR", Action::ChallengeRequestReply).Add("TuID", to));
    CancelChallengesOf(session.server, me);  // one at a time
    challenges.all.push_back({me, to});
    other->Send(Step("MpChR", Action::ChallengeRequest).Add("U", me));
}

void Accept(Session& session, const std::string& from) {
    const std::string& me = session.account->id;
    Challenge* challenge = session.server.Of<Challenges>().Between(me, from);
    Session* challenger = Neighbour(session, from);
    if (!challenge || challenge->from != from || !challenger)
        return session.Send(Step("MpChR", Action::CancelChallenge).Add("U", from));
    challenge->isAccepted = true;
    CancelChallengesOf(session.server, me, from);
    CancelChallengesOf(session.server, from, me);
    const Type type = CardMatches::HasDeckFor(challenger->account->record, Type::CardGameBasic) &&
                              CardMatches::HasDeckFor(session.account->record, Type::CardGameBasic)
                          ? Type::CardGameBasic
                          : Type::CardGameAdvanced;
    challenger->Send(Step("MpChR", Action::ChallengeRequestReply)
                         .Add(NetStrings::Success, true)
                         .Add("TuID", me)
                         .Add(NetStrings::multiplayerMiniGameType, type)
                         .Add(NetStrings::intList1, StakesOf(challenger->account->record))
                         .Add(NetStrings::intList2, StakesOf(session.account->record))
                         .Add(NetStrings::commission, CardMatches::houseCut));
    challenger->Send(Step("MpChR", Action::AcceptChallengeRequest).Add(NetStrings::Success, true).Add("TuID", me));
    session.Send(Step("MpChR", Action::AcceptChallengeRequest)
                     .Add(NetStrings::Success, true)
                     .Add("TuID", me)
                     .Add(NetStrings::multiplayerMiniGameType, type)
                     .Add(NetStrings::commission, CardMatches::houseCut));
}

void AnswerChallenge(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    Challenges& challenges = session.server.Of<Challenges>();
    const std::string me = session.account->id, other = request["TuID"].stringValue();
    Challenge* challenge = challenges.Between(me, other);
    Session* neighbour = Neighbour(session, other);
    switch (Action(request[NetStrings::multiplayerMiniGameAction].int32Value())) {
        case Action::ChallengeRequest: return Begin(session, request, other);
        case Action::AcceptChallengeRequest: return Accept(session, other);
        case Action::UpdateChallenge:
            if (!challenge || challenge->from != me || !neighbour) return;
            challenge->offer.reset();  // the challenger has to confirm it again
            return neighbour->Send(Step("MpChR", Action::UpdateChallenge)
                                       .Add(NetStrings::multiplayerMiniGameType, PlayedType(request))
                                       .Add(NetStrings::wager, StakeIn(request)));
        case Action::CancelChallenge:  // clients answer it with another one, so it is passed on only once
            if (!challenge) return;
            challenges.Forget(me, other);
            if (neighbour) neighbour->Send(Step("MpChR", Action::CancelChallenge).Add("U", me));
            return;
        default: throw BSONError("unknown step of a challenge");
    }
}

void AnswerMatchRequest(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    Challenges& challenges = session.server.Of<Challenges>();
    const std::string me = session.account->id, other = request["TuID"].stringValue();
    const Type type = PlayedType(request);
    const int stake = StakeIn(request);
    Challenge* challenge = challenges.Between(me, other);
    // A player who has started another match since would lose that one.
    Session* neighbour = CardMatches::IsPlaying(session.server, other) ? nullptr : Neighbour(session, other);
    const bool isOpen = challenge && challenge->isAccepted && neighbour && IsStake(stake) &&
                        CardMatches::CanPlay(session.account->record, type, stake) &&
                        CardMatches::CanPlay(neighbour->account->record, type, stake);
    const auto action = Action(request[NetStrings::multiplayerMiniGameAction].int32Value());
    if (action == Action::GameRequest) {
        const bool isDone = isOpen && challenge->from == me;
        if (isDone) {
            challenge->offer = {type, stake};
            neighbour->Send(Step("MpMR", Action::GameRequest)
                                .Add("U", me)
                                .Add(NetStrings::multiplayerMiniGameType, type)
                                .Add(NetStrings::wager, stake));
        }
        return session.Send(Step("MpMR", Action::GameRequestReply)
                                .Add(NetStrings::Success, isDone)
                                .Add(NetStrings::multiplayerMiniGameType, type)
                                .Add("TuID", other));
    }
    if (action != Action::AcceptGameRequest) throw BSONError("unknown step of a match");
    const bool isAgreed = isOpen && challenge->to == me && challenge->offer == std::pair(type, stake);
    const bool wasOpen = challenge && challenge->isAccepted;
    challenges.Forget(me, other);
    if (isAgreed) return CardMatches::Arrange(session.server, other, me, type, stake);
    const BSONObject refusal = Step("MpMR", Action::AcceptGameRequest)
                                   .Add(NetStrings::Success, false)
                                   .Add(NetStrings::multiplayerMiniGameExitReason, Reason::InvalidGameSetup);
    session.Send(refusal);
    if (wasOpen && neighbour) neighbour->Send(refusal);
}

const RequestTable ENTRY{{"MpChR", AnswerChallenge}, {"MpMR", AnswerMatchRequest}};
const Happenings ENTRY{.left = [](Session& session) { CancelChallengesOf(session.server, session.account->id); }};
}  // namespace
