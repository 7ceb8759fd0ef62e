// From the first request of a connection to a player in the menus.
#include "base/Log.h"
#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Allowance.h"
#include "localserver/Deposits.h"
#include "localserver/Happenings.h"
#include "localserver/Limits.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Clans.h"
#include "localserver/answers/Lessons.h"
#include "localserver/answers/Logins.h"
#include "localserver/answers/Notices.h"
#include "localserver/answers/Staff.h"
#include "localserver/answers/WorldRegister.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/BuildHelper.h"

namespace {
constexpr std::int32_t newsVersion = 1;  // goes up with each issue: players see a badge until they have read it

void AnswerVersionCheck(Session& session, const BSONObject&) {
    session.Send(
        Message("VChk").Add(NetStrings::VersionNumberKey, BuildHelper::versionNumber).Add(NetStrings::Success, true));
}

// Null if that isn't possible now; the client has been told why.
std::shared_ptr<Account> Open(Session& session, const std::string& identity) {
    struct NewPlayers {
        Allowance ofMinute{Limits::mostNewPlayersAMinute, 60}, ofDay{5000, 24 * 60 * 60};  // or they fill the disk
    };
    Server& server = session.server;
    auto& [ofMinute, ofDay] = server.Of<NewPlayers>();
    const std::string playerId = Server::PlayerIdOf(identity);
    try {
        const bool isNew = !server.FindAccount(playerId);
        if (isNew && !(ofMinute.Use(session.line.address) && ofDay.Use(session.line.address))) {
            session.Send(Message("MBoC"));
            return nullptr;
        }
        const std::shared_ptr<Account> account = server.OpenAccount(identity);
        if (isNew && server.Newcomers().isNamed)
            Logins::SetAddress(server, playerId, {ToLower(playerId) + "@example.com", true});
        return account;
    } catch (const std::exception&) {
        LogException("opening a player's record");
        session.Send(Message("GPd").Add(NetStrings::ErrorReason, "the player's record can't be read"));
        return nullptr;
    }
}

void SendRecord(Session& session) {
    const Account& account = *session.account;
    const Logins::Address address = Logins::AddressOf(session.server, account.id);
    const auto& honoured = session.server.Of<WorldRegister>().WorldsOfTheWeek();
    Message answer("GPd");
    if (const auto ban = GameBanOf(session.server, account.id))
        answer.Add("BPl", 1).Add(NetStrings::Timestamp, ban->end.ticks).Add("BPUR", ban->reason);
    session.Send(answer.Add(NetStrings::PlayerDataKey, SimpleBSON::Dump(account.record.GetAsBSON()).value())
                     .Add("U", account.id)
                     .Add(NetStrings::EmailKey, address.email)
                     .Add(NetStrings::EmailVerifiedKey, address.isVerified)
                     .Add(NetStrings::Username, account.name)
                     .Add(NetStrings::WorldNameKey, account.record.favoriteWorldList)
                     .Add("CcH", ClanChat::HistoryFor(session.server, account.record))
                     .Add("NV", newsVersion)
                     .Add("WV", honoured.empty() ? 0 : int(honoured[0].monday.ticks / TimeSpan::ticksPerDay / 7))
                     .Add("Wo", honoured.empty() ? "" : honoured[0].world));
}

void AnswerPlayerData(Session& session, const BSONObject& request) {
    const std::string identity = request["CoID"].stringValue();
    if (identity.empty()) throw BSONError("the login has no identity");
    if (session.server.IsOnBreak()) return session.Send(Message("MBoC"));
    if (session.account) throw BSONError("this connection already has a player");
    const BSONValue *token = request.Find("Tk"), *run = request.Find("Run");
    session.run = run ? run->stringValue() : "";
    if (!Logins::MayEnter(session.server, Server::PlayerIdOf(identity), token ? token->stringValue() : ""))
        return session.Send(Message("IncorrectUser"));
    const std::shared_ptr<Account> wanted = Open(session, identity);
    if (!wanted) return;
    // Two devices would keep throwing each other out, unless the player has chosen one of them.
    if (!request.ContainsKey("Here") && session.server.IsPlayingElsewhere(*wanted, session))
        return session.Send(Message("AC"));
    Deposits::GiveBack(session.server, *wanted);
    session.LogIn(wanted);
    session.account->HoldAsToday();
    session.account->LookAtTheDate();
    EquipStaff(*session.account);
    Lessons::Resume(*session.account);
    Happenings::Tell(&Happenings::loggedIn, session);
    SendRecord(session);
    Notices::Deliver(session);
}

void AnswerServerTime(Session& session, const BSONObject&) {
    session.Send(Message("ST").Add("STime", BrindleTime::Get().ticks).Add("SSlp", 0));
}

void AnswerPing(Session&, const BSONObject&) {}  // the reply that every packet gets is enough

void AnswerGoodbye(Session& session, const BSONObject&) { session.Send(Message("DD")); }

const RequestTable ENTRY{{"VChk", AnswerVersionCheck, {}, true},
                         {"GPd", AnswerPlayerData, {}, true},
                         {"ST", AnswerServerTime, {}, true},
                         {"p", AnswerPing, {}, true},
                         {"DD", AnswerGoodbye, {}, true}};
}  // namespace
