// What staff do to those who break the rules, wherever these are: a warning, a death, no more game for a while.
#include <algorithm>

#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/Staff.h"
#include "model/data/PlayerReport.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"

namespace {
constexpr const char *endOfBan = "end", *reasonOfBan = "reason", *warnings = "warnings";

// Nobody punishes himself, nor those who are above him.
std::shared_ptr<Account> CulpritIn(Session& session, const BSONObject& request) {
    const auto culprit = session.server.FindAccount(request["U"].stringValue());
    if (!culprit || culprit == session.account) return nullptr;
    if (PowersOver(session.account->record, &culprit->record, nullptr, 0).canRemove) return culprit;
    session.Send(Message("TryingToMessWithAnAdmin").Document());
    return nullptr;
}

// --- Out of the game

bool MayBanOneMore(Session& session) {
    constexpr int mostInADay = 20;
    if (session.account->record.IsPlayerCurrentlyAdmin()) return true;
    KeptDocument& given = session.server.Document("bansgiven", session.account->id);
    const std::int64_t today = BrindleTime::Get().Date().ticks;
    const BSONValue *day = given.content.Find("day"), *count = given.content.Find("count");
    const int before = day && count && day->int64Value() == today ? count->int32Value() : 0;
    if (before >= mostInADay) return false;
    given.content.Set("day", today);
    given.content.Set("count", before + 1);
    return given.isChanged = true;
}

void Ban(Session& session, const BSONObject& request, const std::string& reason) {
    constexpr int day = 86400;
    const auto culprit = CulpritIn(session, request);
    if (!culprit) return;
    if (!MayBanOneMore(session)) return session.Send(Message("BanLimitExceeded").Document());
    const int longest = session.account->record.IsPlayerCurrentlyAdmin() ? 365 * day : 30 * day;
    const int seconds = std::clamp(request[NetStrings::BanFromGameDurationValue].int32Value(), 1, longest);
    const GameBan ban{BrindleTime::Get().AddSeconds(seconds), PlayerReport::Fitting(reason)};
    KeptDocument& kept = session.server.Document("gamebans", culprit->id);
    kept.content.Set(endOfBan, ban.end.ticks);
    kept.content.Set(reasonOfBan, ban.reason);
    kept.isChanged = true;

    // In the menus he learns it as soon as he wants to enter a world.
    Session* other = session.server.FindSession(culprit->id);
    if (!other || !other->room) return;
    const std::string world = other->room->world.worldName;
    other->LeaveRoom(Session::BannedFromGame);
    other->Send(Message("KPl")
                    .Add("BPl", 1)
                    .Add(NetStrings::BanState, std::string("Universal"))
                    .Add(NetStrings::BanFromGameReasonValue, ban.reason)
                    .Add(NetStrings::Timestamp, ban.end.ticks)
                    .Add(NetStrings::WorldNameKey, world)
                    .Document());
}
void AnswerBan(Session& session, const BSONObject& request) {
    Ban(session, request, request[NetStrings::BanFromGameReasonValue].stringValue());
}
void AnswerHammer(Session& session, const BSONObject& request) {
    constexpr int reach = 3;
    const Session* other = session.server.FindSession(request["U"].stringValue());
    const bool isThere = other && session.isInside && other->isInside && other->room == session.room;
    const bool hasHammer = session.account->record.IsItemAvailable(InventoryKey(BlockType::WeaponAdminBanHammer));
    if (isThere && hasHammer && session.Reaches(other->MapPoint(), reach)) Ban(session, request, "");
}

// --- In the game

void Warn(Session& session) {
    KeptDocument& waiting = session.server.Document(warnings, session.account->id);
    const BSONValue* reasons = waiting.content.Find(warnings);
    if (!reasons) return;
    for (const std::string& reason : reasons->stringListValue())
        session.Send(Message("WarnPlayer").Add(NetStrings::ReasonForWarning, reason).Document());
    waiting.content = {};
    waiting.isChanged = true;
}
// Whoever is away reads it when he next comes into a world.
void AnswerWarning(Session& session, const BSONObject& request) {
    const auto culprit = CulpritIn(session, request);
    if (!culprit) return;
    KeptDocument& waiting = session.server.Document(warnings, culprit->id);
    const BSONValue* before = waiting.content.Find(warnings);
    std::vector<std::string> reasons = before ? before->stringListValue() : std::vector<std::string>();
    reasons.push_back(PlayerReport::Fitting(request[NetStrings::ReasonForWarning].stringValue()));
    waiting.content.Set(warnings, reasons);
    waiting.isChanged = true;
    Session* other = session.server.FindSession(culprit->id);
    if (other && other->isReady) Warn(*other);
}

void AnswerKill(Session& session, const BSONObject& request) {
    const auto culprit = CulpritIn(session, request);
    Session* other = culprit ? session.server.FindSession(culprit->id) : nullptr;
    if (other && session.isInside && other->isInside && other->room == session.room)
        TellDeath(*other, BlockType::None, other->MapPoint());
}

const StaffRequest ENTRY[] = {{"BanPlayerFromGame", AdminStatus::Moderator, AnswerBan},
                              {"BanPlayerFromGameByHammer", AdminStatus::Moderator, AnswerHammer},
                              {"WarnPlayer", AdminStatus::Moderator, AnswerWarning},
                              {"AdminKillPlayer", AdminStatus::Moderator, AnswerKill}};
const Happenings ENTRY{.arrived = Warn};
}  // namespace

std::optional<GameBan> GameBanOf(Server& server, const std::string& playerId) {
    const KeptDocument& kept = server.Document("gamebans", playerId);
    const BSONValue *end = kept.content.Find(endOfBan), *reason = kept.content.Find(reasonOfBan);
    if (!end || end->int64Value() <= BrindleTime::Get().ticks) return {};
    return GameBan{DateTime::FromTicks(end->int64Value()), reason ? reason->stringValue() : ""};
}

BSONObject RefusalOfBanned(const GameBan& ban) {
    return Message("TTjW")
        .Add(NetStrings::JoinResponse, WorldJoinResult::UserIsBanned)
        .Add("BPl", 1)
        .Add(NetStrings::BanState, std::string("Universal"))
        .Add(NetStrings::Timestamp, ban.end.ticks)
        .Add("BPUR", ban.reason)
        .Document();
}
