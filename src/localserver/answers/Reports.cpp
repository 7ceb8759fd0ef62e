// The server itself adds the reporter, the time and the place to a report, whatever the client says about them. Reports
// get no answer.
#include "localserver/answers/Reports.h"

#include <algorithm>
#include <charconv>

#include "base/Text.h"
#include "localserver/Allowance.h"
#include "localserver/Server.h"
#include "localserver/answers/Notices.h"
#include "localserver/answers/Staff.h"
#include "model/items/Locks.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr const char *reportsOfDay = "reports", *nowhere = NetStrings::LocationNone;

std::int64_t TicksOf(const std::string& text) {
    std::int64_t ticks = 0;
    std::from_chars(text.data(), text.data() + text.size(), ticks);
    return ticks;
}
std::string IdOf(DateTime day) { return fmt::format("{:04}{:02}{:02}", day.Year(), day.Month(), day.Day()); }
std::vector<PlayerReport> ReportsOf(const KeptDocument& day) {
    const BSONValue* text = day.content.Find(reportsOfDay);
    return text ? PlayerReport::Read(text->stringView()) : std::vector<PlayerReport>();
}
void Keep(KeptDocument& day, const std::vector<PlayerReport>& reports) {
    std::string text;
    for (const PlayerReport& each : reports) text += each.Written();
    day.content.Set(reportsOfDay, text);
    day.isChanged = true;
}
std::string TextIn(const BSONObject& request, const char* key) {
    const BSONValue* value = request.Find(key);
    return value ? value->stringValue() : "";
}

void ReportWorld(Session& session, PlayerReport report, const std::string& world) {
    const Room* room = session.server.FindRoom(world);
    if (room && room->world.lockWorldDataHelper) report.targetId = room->world.lockWorldDataHelper->playerWhoOwnsLockId;
    report.place = report.targetName = world;
    FileReport(session, std::move(report));
}

void AnswerChatReport(Session& session, const BSONObject& request) {
    const auto target = session.server.FindAccount(TextIn(request, "TuID"));
    const std::string reason = TextIn(request, "ReportReason"), &own = session.account->id;
    const bool isReason = std::ranges::any_of(
        reportReasons, [&](const ReportReason& each) { return each.isChosen && each.code == reason; });
    if (!target || target->id == own || !isReason) return;
    FileReport(session, {.place = TextIn(request, NetStrings::WorldNameKey) == "GLOBAL" ? nowhere : "",
                         .reason = reason,
                         .message = TextIn(request, NetStrings::message),
                         .note = TextIn(request, "ReportAdditionalInfo"),
                         .targetId = target->id,
                         .targetName = target->name});
}
void AnswerWorldReport(Session& session, const BSONObject& request) {
    if (session.room)
        ReportWorld(session, {.reason = "World", .note = TextIn(request, "ReportAdditionalInfo")},
                    session.room->world.worldName);
}
// The player has already left that world.
void AnswerKickReport(Session& session, const BSONObject& request) {
    const std::string world = TextIn(request, NetStrings::WorldNameKey);
    if (session.server.IsWorldKnown(world))
        ReportWorld(session, {.reason = "Kicked From World", .note = TextIn(request, "ReportAdditionalInfo")}, world);
}

// --- For the staff

void AnswerQuery(Session& session, const BSONObject& request) {
    constexpr std::size_t mostReports = 200;
    constexpr int longestTime = 1440;  // minutes
    const int minutes = std::clamp(request["QueryReportsByAdminTimeValue"].int32Value(), 1, longestTime);
    const std::vector<std::string> reasons = Split(TextIn(request, "QueryReportsByAdminReasonsValue"), ';');
    const bool wantsAll = std::ranges::all_of(reasons, &std::string::empty);
    const DateTime now = BrindleTime::Get(), first = now - TimeSpan::FromMinutes(minutes);

    std::vector<PlayerReport> found;
    for (DateTime day = first.Date(); day <= now; day = day.AddDays(1))
        for (PlayerReport& each : ReportsOf(session.server.Document(reportsOfDay, IdOf(day))))
            if (TicksOf(each.time) >= first.ticks &&
                (wantsAll || std::ranges::find(reasons, each.reason) != reasons.end()))
                found.push_back(std::move(each));
    if (found.size() > mostReports) found.erase(found.begin(), found.end() - mostReports);
    std::string text;
    for (const PlayerReport& each : found) text += each.Written();
    session.Send(Message("QueryReportsByAdmin").Add(NetStrings::QueryReportResult, text));
}

void AnswerResolution(Session& session, const BSONObject& request) {
    const std::string time = TextIn(request, "MarkReportAsResolvedByAdminTimestampValue");
    const DateTime day = DateTime::FromTicks(TicksOf(time));
    KeptDocument& document = session.server.Document(reportsOfDay, IdOf(day));
    std::vector<PlayerReport> reports = ReportsOf(document);
    const auto report = std::ranges::find(reports, time, &PlayerReport::time);
    if (report == reports.end() || !report->resolution.empty()) return;
    const DateTime now = BrindleTime::Get();
    report->resolution = fmt::format("{}*{:04}/{:02}/{:02} {:02}:{:02}", session.account->name, now.Year(), now.Month(),
                                     now.Day(), now.Hour(), now.Minute());
    Keep(document, reports);
}

const RequestTable ENTRY{
    {"ChatReport", AnswerChatReport}, {"WorldReport", AnswerWorldReport}, {"KickReport", AnswerKickReport}};
const StaffRequest ENTRY[] = {{"QueryReportsByAdmin", AdminStatus::Moderator, AnswerQuery},
                              {"MarkReportAsResolvedByAdmin", AdminStatus::Moderator, AnswerResolution}};
}  // namespace

// Limits addresses as well, as players are easily made.
struct ReportsByAddress {
    Allowance ofEach{500, 24 * 60 * 60};
};

void FileReport(Session& session, PlayerReport report) {
    constexpr int mostInADay = 20;
    const PlayerData& reporter = session.account->record;
    const DateTime now = BrindleTime::Get();
    KeptDocument& day = session.server.Document(reportsOfDay, IdOf(now));
    std::vector<PlayerReport> reports = ReportsOf(day);
    if (std::ranges::count(reports, reporter.playerId, &PlayerReport::reporterId) >= mostInADay ||
        !session.server.Of<ReportsByAddress>().ofEach.Use(session.line.address))
        return Notices::Tell(session.server, reporter.playerId, "4;REPORTS;REPORTS_ENOUGH");

    // Staff refer to a report by its time, so no two may have the same.
    const std::int64_t last = reports.empty() ? 0 : TicksOf(reports.back().time);
    report.time = std::to_string(std::max(now.ticks, last + 1));
    report.day = IdOf(now);
    if (report.place.empty()) report.place = session.room ? session.room->world.worldName : nowhere;
    report.reporterId = reporter.playerId;
    report.reporterName = session.account->name;
    reports.push_back(std::move(report));
    Keep(day, reports);
}
