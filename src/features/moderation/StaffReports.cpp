// What players have reported, for the staff: the newest on top, and one of them in full.
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "features/chat/Chat.h"
#include "features/worlds/Worlds.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/requests/NetStrings.h"
#include "model/requests/StaffRequests.h"

using namespace MessageReading;

namespace {
constexpr int minutesBack[] = {15, 60, 360, 1440};
PlayerReport opened;

std::string ReasonText(const std::string& code) {
    const auto reason =
        std::ranges::find_if(reportReasons, [&](const ReportReason& each) { return each.code == code; });
    return reason == reportReasons.end() ? code : Text(reason->text);
}
std::string Readable(const std::string& text, const char* otherwise) {
    const std::string shown = Chat::ReadyToShow(text);
    return shown.empty() ? Text(otherwise) : shown;
}

class ReportsScreen : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("NegativeButton", &ReportsScreen::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        std::vector<std::string> times, reasons{Text("ALL_REASONS")};
        for (const int minutes : minutesBack)
            times.push_back(minutes < 60 ? Text("LAST_X_MINUTES", {std::to_string(minutes)})
                                         : Text("LAST_X_HOURS", {std::to_string(minutes / 60)}));
        for (const ReportReason& each : reportReasons) reasons.push_back(Text(each.text));
        OnChoice("Filter/Time", times, time, [this](int picked) { time = picked, AskServer(); });
        OnChoice("Filter/Reason", reasons, reason, [this](int picked) { reason = picked, AskServer(); });
        AskServer();
    }
    void HideMenu(bool doInstant) override {
        if (ControllerHelper::networkClient) Client().playerReportsUpdate = {};
        PopupMenuUI::HideMenu(doInstant);
    }

    void AskServer() {
        RowsOf("Reports/Row").Wait();
        FindGameObject("Nothing")->SetActive(false);
        if (!ControllerHelper::networkClient) return;
        Client().playerReportsUpdate = {this, [this](const std::string& text) { ShowReports(text); }};
        OutgoingMessages::QueryReportsByAdmin(
            minutesBack[time], reason == 0 ? "" : std::string(reportReasons[std::size_t(reason - 1)].code) + ";");
    }
    void ShowReports(const std::string& text) {
        reports = PlayerReport::Read(text);
        std::ranges::reverse(reports);
        FindGameObject("Nothing")->SetActive(reports.empty());
        RowsOf("Reports/Row").Show(int(reports.size()), [this](Node& row, int i) {
            const PlayerReport& each = reports[std::size_t(i)];
            const auto label = [&](const char* path) { return FindComponent<Label>(&row, path); };
            label("Name")->SetText(each.targetName.empty() ? Text("NOBODY") : each.targetName);
            label("Reason")->SetText(ReasonText(each.reason));
            label("Message")->SetText(Readable(each.message.empty() ? each.note : each.message, "NO_MESSAGE"));
            FindGameObject(&row, "Resolved")->SetActive(!each.resolution.empty());
            Rows::OnPress(row, "", [this, i] {
                opened = reports[std::size_t(i)];
                ControllerHelper::rootUI->SwapToMenu(screen, Screen::AdminToolsReportExtraInfoUI);
            });
        });
    }

    std::vector<PlayerReport> reports;
    int time = 1, reason = 0;
};

class FactsScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            OutgoingMessages::MarkReportAsResolvedByAdmin(std::strtoll(opened.time.c_str(), nullptr, 10), opened.day);
            GoBack();
        });
        OnPress("NegativeButton", &FactsScreen::GoBack);
        OnPress("Visit", [this] {
            Close();
            WarpToWorld(opened.place, "", "report");
        });
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void GoBack() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::AdminToolsReportsDisplaySystemUI); }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const bool isOpen = opened.resolution.empty(), hasPlace = !opened.place.empty() && opened.place[0] != '#';
        std::string state = opened.resolution;
        std::ranges::replace(state, '*', ' ');
        SetLabel("HeaderText", ReasonText(opened.reason));
        std::vector<std::pair<const char*, std::string>> facts{
            {"REPORT_ABOUT", opened.targetName.empty() ? Text("NOBODY") : opened.targetName}};
        if (!opened.message.empty()) facts.emplace_back("MESSAGE_REPORTED", Readable(opened.message, "NO_MESSAGE"));
        if (!opened.note.empty()) facts.emplace_back("REPORT_REASON", Readable(opened.note, "NO_MESSAGE"));
        facts.emplace_back("REPORT_FROM", opened.reporterName);
        facts.emplace_back("REPORT_PLACE", hasPlace ? opened.place : Text("NOWHERE"));
        facts.emplace_back("REPORT_STATE", isOpen ? Text("REPORT_OPEN") : state);
        RowsOf("Facts/Row").Show(int(facts.size()), [&](Node& row, int i) {
            FindComponent<Label>(&row, "Name")->SetText(Text(facts[std::size_t(i)].first));
            FindComponent<Label>(&row, "Value")->SetText(facts[std::size_t(i)].second);
        });
        FindGameObject("PositiveButton")->SetActive(isOpen);
        FindGameObject("Visit")->SetActive(hasPlace);
    }
};

const ScreenMaker<ReportsScreen> ENTRY{Screen::AdminToolsReportsDisplaySystemUI};
const ScreenMaker<FactsScreen> ENTRY{Screen::AdminToolsReportExtraInfoUI};

// --- What the server says

void HandleReports(const BSONObject& message) {
    if (const auto show = Client().playerReportsUpdate)
        show(Get(message, NetStrings::QueryReportResult, std::string()));
}
void HandleWarning(const BSONObject& message) {
    MainMenuLogic::ShowGeneralPopupForWarnings(Get(message, NetStrings::ReasonForWarning, std::string()));
}
void HandleBanLimit(const BSONObject&) {
    constexpr const char* mostInADay = "20";
    Ask({.topic = Text("HOLD_ON_SHERIFF", {mostInADay}),
         .body = Text("MAX_BANS_INFO", {mostInADay}),
         .yes = Text("OK"),
         .mode = PopupMode::JustAction,
         .look = Question::Look::Warning});
}
void HandleProtected(const BSONObject&) { Notify(NotificationType::TryingToMessWithAnAdmin); }

const MessageTable ENTRY{{"QueryReportsByAdmin", Needs::Nothing, HandleReports},
                         {"WarnPlayer", Needs::Nothing, HandleWarning},
                         {"BanLimitExceeded", Needs::Nothing, HandleBanLimit},
                         {"TryingToMessWithAnAdmin", Needs::World, HandleProtected}};
}  // namespace
