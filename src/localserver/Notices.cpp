#include "localserver/Notices.h"

#include "localserver/Server.h"
#include "net/requests/Message.h"
#include "net/requests/NetStrings.h"

namespace {
constexpr const char* waiting = "waiting";
void Send(Session& session, const std::string& news) {
    session.Send(Message("OMsg").Add(NetStrings::message, news).Document());
}
std::vector<std::string> WaitingIn(const KeptDocument& notices) {
    const BSONValue* known = notices.content.Find(waiting);
    return known ? known->stringListValue() : std::vector<std::string>();
}
void Keep(KeptDocument& notices, const std::vector<std::string>& news) {
    notices.content.Set(waiting, news);
    notices.isChanged = true;
}
}  // namespace

void Notices::Tell(Server& server, const std::string& playerId, const std::string& news) {
    if (Session* session = server.FindSession(playerId)) return Send(*session, news);
    KeptDocument& notices = server.Document("notices", playerId);
    std::vector<std::string> all = WaitingIn(notices);
    all.push_back(news);
    Keep(notices, all);
}

void Notices::Deliver(Session& session) {
    KeptDocument& notices = session.server.Document("notices", session.account->record.playerId);
    const std::vector<std::string> all = WaitingIn(notices);
    if (all.empty()) return;
    for (const std::string& news : all) Send(session, news);
    Keep(notices, {});
}
