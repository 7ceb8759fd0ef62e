// Guest books. Requests name an entry by its place and its writer: if the list has changed, they can't hit another one.
#include "localserver/Newcomers.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Items.h"
#include "localserver/answers/Looks.h"
#include "localserver/answers/Reports.h"
#include "model/config/Limits.h"
#include "model/items/Containers.h"
#include "model/requests/Message.h"

namespace {
IGuestBook* BookAt(const Session& session, Vector2i p) {
    return session.Reaches(p, 3) ? As<IGuestBook>(session.room->world.GetWorldItemData(p)) : nullptr;
}

void TellBook(Session& session, const BSONObject& request, Vector2i p, const std::string& reported = "") {
    const BSONObject item = Message("WIU").Add(p).Add(*session.room->world.GetWorldItemData(p));
    session.Send(Message(request["ID"].stringValue())
                     .Add(NetStrings::Success, true)
                     .Add(p)
                     .Add(NetStrings::WorldItemBase, item)
                     .AddIf(!reported.empty(), "rUN", reported));
    session.room->Tell(item, &session);
}

void AnswerWrite(Session& session, const BSONObject& request) {
    constexpr std::size_t longest = ConfigData::maxCharsPerSign * ConfigData::emojiTagLength;
    const Vector2i p = session.TileIn(request);
    IGuestBook* book = BookAt(session, p);
    const std::string text = request[NetStrings::message].stringValue(), &writer = session.account->id;
    if (!book || text.empty() || text.size() > longest || book->locked || !book->HasRoomForEntries() ||
        book->ContainsMessageFromPlayerID(writer) ||
        !session.room->world.CanPlayerAddGuestBookEntry(&session.account->record, p) ||
        !TakesMore(*session.room, 0, text.size()))
        return session.Refuse(request, "REFUSED_ENTRY");
    book->playerIds.push_back(writer);
    book->messages.push_back(text);
    book->timestamps.push_back(DateTime::UtcNow().ticks);
    book->approved.push_back(0);
    TellBook(session, request, p);
}

template <bool isAccepted, bool isRemoved>
void AnswerDecision(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    IGuestBook* book = BookAt(session, p);
    const int index = request[NetStrings::IndexKey].int32Value();
    const std::string writer = request["TuID"].stringValue();
    if (!book || !session.room->world.CanPlayerEditGuestBookEntry(&session.account->record, p))
        return session.Refuse(request, "NO_RIGHTS_TO_DO_THAT");
    const auto count =
        std::min({book->playerIds.size(), book->messages.size(), book->timestamps.size(), book->approved.size()});
    if (index < 0 || std::size_t(index) >= count || book->playerIds[std::size_t(index)] != writer)
        return session.Refuse(request, "REFUSED_GONE");
    if (isAccepted) book->approved[std::size_t(index)] = 1;
    if (isRemoved) {
        book->playerIds.erase(book->playerIds.begin() + index);
        book->messages.erase(book->messages.begin() + index);
        book->timestamps.erase(book->timestamps.begin() + index);
        book->approved.erase(book->approved.begin() + index);
    }
    const bool isReport = !isAccepted && !isRemoved;
    const auto account = isReport ? session.server.FindAccount(writer) : nullptr;
    if (account)
        FileReport(session, {.reason = "Guestbook",
                             .message = book->messages[std::size_t(index)],
                             .targetId = writer,
                             .targetName = account->name});
    TellBook(session, request, p, account ? Portrait::NameInLists(*account) : "");
}

void AnswerWriters(Session& session, const BSONObject& request) {
    const IGuestBook* book = BookAt(session, session.TileIn(request));
    if (book) SendLooks(session, "GBInfos", book->playerIds);
}

const Gifts ENTRY{{BlockType::GuestBook, 1}};

const RequestTable ENTRY{{"AddGB", AnswerWrite},
                         {"AcceptGB", AnswerDecision<true, false>},
                         {"RejectGB", AnswerDecision<false, true>},
                         {"RmGB", AnswerDecision<false, true>},
                         {"RpGB", AnswerDecision<false, false>},
                         {"GBInfos", AnswerWriters}};
}  // namespace
