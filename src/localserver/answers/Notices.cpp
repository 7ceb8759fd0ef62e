#include "localserver/answers/Notices.h"

#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"

namespace {
constexpr const char* unread = "unread";
void SendNews(Session& session, const std::string& news) {
    session.Send(Message("OMsg").Add(NetStrings::message, news));
}
std::vector<std::string> UnreadIn(const KeptDocument& notices) {
    const BSONValue* known = notices.content.Find(unread);
    return known ? known->stringListValue() : std::vector<std::string>();
}
void KeepNews(KeptDocument& notices, const std::vector<std::string>& news) {
    notices.content.Set(unread, news);
    notices.isChanged = true;
}
}  // namespace

void Notices::Tell(Server& server, const std::string& playerId, const std::string& news) {
    Session* session = server.FindSession(playerId);
    if (session && session->IsAwake()) return SendNews(*session, news);
    KeptDocument& notices = server.Document("notices", playerId);
    std::vector<std::string> all = UnreadIn(notices);
    all.push_back(news);
    KeepNews(notices, all);
}

void Notices::Deliver(Session& session) {
    KeptDocument& notices = session.server.Document("notices", session.account->id);
    const std::vector<std::string> all = UnreadIn(notices);
    if (all.empty()) return;
    for (const std::string& news : all) SendNews(session, news);
    KeepNews(notices, {});
}

namespace {
const Happenings ENTRY{.arrived = Notices::Deliver};  // the device may have slept without losing its connection
}
