// How staff punish players who break the rules, wherever they are: by a warning, a death, or a ban from the game.
#include <algorithm>

#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Battles.h"
#include "localserver/answers/Staff.h"
#include "model/data/PlayerHistory.h"
#include "model/data/PlayerReport.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"

namespace {
const char* PenaltyList(Penalty::Kind kind, bool isReceived) {
    if (kind == Penalty::Ban) return isReceived ? "bans" : "bansgiven";
    return isReceived ? "warnings" : "warningsgiven";
}
std::vector<std::string> TextsIn(const BSONObject& document, const char* list) {
    const BSONValue* texts = document.Find(list);
    return texts ? texts->stringListValue() : std::vector<std::string>();
}

constexpr BlockType hammer = BlockType::WeaponAdminBanHammer;
constexpr const char *endOfBan = "end", *reasonOfBan = "reason", *warnings = "warnings";

// Staff can't punish themselves, or anybody above them.
std::shared_ptr<Account> CulpritIn(Session& session, const BSONObject& request) {
    const auto culprit = session.server.FindAccount(request["U"].stringValue());
    if (!culprit || culprit == session.account) return nullptr;
    if (PowersOver(session.account->record, &culprit->record, nullptr, 0).canRemove) return culprit;
    session.Send(Message("TryingToMessWithAnAdmin"));
    return nullptr;
}

// --- What is known of it afterwards

void Note(Session& session, const Account& culprit, Penalty::Kind kind, const std::string& reason) {
    constexpr std::size_t mostTexts = 200;  // two for each; the oldest go
    const auto add = [&](const Account& whose, bool isReceived, const std::string& otherName) {
        KeptDocument& history = session.server.Document("penalties", whose.id);
        const char* list = PenaltyList(kind, isReceived);
        std::vector<std::string> texts;  // the newest first
        Penalty{BrindleTime::Get(), reason, otherName}.AddTo(texts, kind);
        for (std::string& text : TextsIn(history.content, list)) texts.push_back(std::move(text));
        if (texts.size() > mostTexts) texts.resize(mostTexts);
        history.content.Set(list, texts);
        history.isChanged = true;
    };
    add(culprit, true, session.account->name);
    add(*session.account, false, culprit.name);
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
    if (!MayBanOneMore(session)) return session.Send(Message("BanLimitExceeded"));
    const int longest = session.account->record.IsPlayerCurrentlyAdmin() ? 365 * day : 30 * day;
    const int seconds = std::clamp(request[NetStrings::BanFromGameDurationValue].int32Value(), 1, longest);
    const GameBan ban{BrindleTime::Get().AddSeconds(seconds), PlayerReport::Fitting(reason)};
    KeptDocument& kept = session.server.Document("gamebans", culprit->id);
    kept.content.Set(endOfBan, ban.end.ticks);
    kept.content.Set(reasonOfBan, ban.reason);
    kept.isChanged = true;
    Note(session, *culprit, Penalty::Ban, ban.reason);

    // A player in the menus is told on trying to enter a world.
    Session* other = session.server.FindSession(culprit->id);
    if (!other || !other->room) return;
    const std::string world = other->room->world.worldName;
    other->LeaveRoom(DepartureNews::BannedFromGame);
    other->Send(Message("KPl")
                    .Add("BPl", 1)
                    .Add(NetStrings::BanState, std::string("Universal"))
                    .Add(NetStrings::BanFromGameReasonValue, ban.reason)
                    .Add(NetStrings::Timestamp, ban.end.ticks)
                    .Add(NetStrings::WorldNameKey, world));
}
void AnswerBan(Session& session, const BSONObject& request) {
    Ban(session, request, request[NetStrings::BanFromGameReasonValue].stringValue());
}
void AnswerHammer(Session& session, const BSONObject& request) {
    constexpr int reach = 3;
    const Session* other = session.server.FindSession(request["U"].stringValue());
    if (request[NetStrings::BanFromGameDurationValue].int32Value() <= 0) return;  // no time has been set
    const bool isThere = other && session.isInside && other->isInside && other->room == session.room;
    const bool hasHammer = session.account->record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] == hammer;
    if (isThere && hasHammer && session.Reaches(other->MapPoint(), reach)) Ban(session, request, "");
}

// --- In the game

void Warn(Session& session) {
    KeptDocument& waiting = session.server.Document(warnings, session.account->id);
    const BSONValue* reasons = waiting.content.Find(warnings);
    if (!reasons) return;
    for (const std::string& reason : reasons->stringListValue())
        session.Send(Message("WarnPlayer").Add(NetStrings::ReasonForWarning, reason));
    waiting.content = {};
    waiting.isChanged = true;
}
// A player who is away reads it on entering the next world.
void AnswerWarning(Session& session, const BSONObject& request) {
    const auto culprit = CulpritIn(session, request);
    if (!culprit) return;
    KeptDocument& waiting = session.server.Document(warnings, culprit->id);
    std::vector<std::string> reasons = TextsIn(waiting.content, warnings);
    reasons.push_back(PlayerReport::Fitting(request[NetStrings::ReasonForWarning].stringValue()));
    Note(session, *culprit, Penalty::Warning, reasons.back());
    waiting.content.Set(warnings, reasons);
    waiting.isChanged = true;
    Session* other = session.server.FindSession(culprit->id);
    if (other && other->isReady && other->IsAwake()) Warn(*other);
}

void AnswerKill(Session& session, const BSONObject& request) {
    const auto culprit = CulpritIn(session, request);
    Session* other = culprit ? session.server.FindSession(culprit->id) : nullptr;
    if (other && session.isInside && other->isInside && other->room == session.room)
        TellDeath(*other, BlockType::None, other->MapPoint());
}

const StaffRequest ENTRY[] = {{"BanPlayerFromGame", AdminStatus::Moderator, AnswerBan},
                              {"BanPlayerFromGameByHammer", AdminStatus::Admin, AnswerHammer},
                              {"WarnPlayer", AdminStatus::Moderator, AnswerWarning},
                              {"AdminKillPlayer", AdminStatus::Moderator, AnswerKill}};
const Happenings ENTRY{.arrived = Warn};
}  // namespace

std::vector<std::vector<std::string>> PenaltiesOf(Server& server, const std::string& playerId) {
    const BSONObject& history = server.Document("penalties", playerId).content;
    return {TextsIn(history, PenaltyList(Penalty::Ban, true)), TextsIn(history, PenaltyList(Penalty::Warning, true)),
            TextsIn(history, PenaltyList(Penalty::Ban, false)), TextsIn(history, PenaltyList(Penalty::Warning, false))};
}

void EquipStaff(Account& account) {
    const InventoryKey key(hammer);
    const int count = account.record.GetCount(key), due = account.record.IsPlayerCurrentlyAdmin() ? 1 : 0;
    if (count < due) account.Add(key, 1);
    if (count > due) account.Remove(key, count - due);
}

std::optional<GameBan> GameBanOf(Server& server, const std::string& playerId) {
    const KeptDocument* kept = server.FindDocument("gamebans", playerId);
    const BSONValue *end = kept ? kept->content.Find(endOfBan) : nullptr,
                    *reason = kept ? kept->content.Find(reasonOfBan) : nullptr;
    if (!end || end->int64Value() <= BrindleTime::Get().ticks) return {};
    return GameBan{DateTime::FromTicks(end->int64Value()), reason ? reason->stringValue() : ""};
}

BSONObject RefusalOfBanned(const GameBan& ban) {
    return Message("TTjW")
        .Add(NetStrings::JoinResponse, WorldJoinResult::UserIsBanned)
        .Add("BPl", 1)
        .Add(NetStrings::BanState, std::string("Universal"))
        .Add(NetStrings::Timestamp, ban.end.ticks)
        .Add("BPUR", ban.reason);
}
