// From the first request of a connection to a player in the menus.
#include "base/Time.h"
#include "localserver/Clans.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "net/bson/SimpleBSON.h"
#include "net/requests/Message.h"
#include "net/transport/BuildHelper.h"

namespace {
void AnswerVersionCheck(Session& session, const BSONObject&) {
    session.Send(Message("VChk").Add("VN", BuildHelper::versionNumber).Add("S", true).Document());
}

void AnswerPlayerData(Session& session, const BSONObject& request) {
    const std::string identity = request["CoID"].stringValue();
    if (identity.empty()) throw BSONError("nobody logs in without an identity");
    if (session.server.IsOnBreak()) return session.Send(Message("MBoC").Document());
    const auto wanted = session.server.OpenAccount(identity);
    // Two devices would throw each other out again and again.
    if (session.server.IsPlayingElsewhere(*wanted, session)) return session.Send(Message("AC").Document());
    session.LogIn(wanted);
    const Account& account = *session.account;
    session.Send(Message("GPd")
                     .Add("pD", SimpleBSON::Dump(account.PlayerDocument()).value())
                     .Add("U", account.record.playerId)
                     .Add("UN", account.name)
                     .Add("Email", "")
                     .Add(NetStrings::WorldNameKey, account.record.favoriteWorldList)
                     .Add("CcH", ClanChat::HistoryFor(session.server, account.record))
                     .Document());
}

void AnswerServerTime(Session& session, const BSONObject&) {
    session.Send(Message("ST").Add("STime", DateTime::UtcNow().ticks).Add("SSlp", 0).Document());
}

void AnswerPing(Session&, const BSONObject&) {}  // the reply that every packet gets is enough

void AnswerGoodbye(Session& session, const BSONObject&) { session.Send(Message("DD").Document()); }

const RequestTable table{{"VChk", AnswerVersionCheck},
                         {"GPd", AnswerPlayerData},
                         {"ST", AnswerServerTime},
                         {"p", AnswerPing},
                         {"DD", AnswerGoodbye}};
}  // namespace
