// Players' reports, for the staff: a list with the newest on top, and one of them in full.
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/NetworkClient.h"
#include "client/session/Reply.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "features/chat/Chat.h"
#include "features/moderation/StaffTools.h"
#include "features/worlds/Worlds.h"
#include "model/config/NotificationType.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/StaffRequests.h"

using namespace MessageReading;

namespace {
PlayerReport opened;
std::string nextWorld;  // the world that the kept report leads to

std::string ReasonText(const std::string& code) {
    const auto reason =
        std::ranges::find_if(reportReasons, [&](const ReportReason& each) { return each.code == code; });
    return reason == reportReasons.end() ? code : Text(reason->text);
}
std::string Readable(const std::string& text, const char* otherwise) {
    const std::string shown = Chat::ReadyToShow(text);
    return shown.empty() ? Text(otherwise) : shown;
}
std::string Beginning(const std::string& text) {
    constexpr std::size_t mostLetters = 44;
    const std::u32string letters = ToCharacters(text);
    return letters.size() > mostLetters ? FromCharacters(letters.substr(0, mostLetters)) + "…" : text;
}

Reply reportsTold, placeTold;

class ReportsScreen : public PopupMenuUI {
public:
    void AskServer() {
        ShowTime();
        RowsOf("Halves/Reports/Row").Wait();
        FindGameObject("Nothing")->SetActive(false);
        reportsTold = {this, [this](const BSONObject& reply) {
                           ShowReports(Get(reply, NetStrings::QueryReportResult, std::string()));
                       }};
        std::string reasons;  // empty: all
        for (std::size_t i = 0; i < wanted.size(); i++)
            if (wanted[i]) reasons += std::string(reportReasons[i].code) + ";";
        OutgoingMessages::QueryReportsByAdmin(minutes, reasons);
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &ReportsScreen::GoBack);
        OnPress("Time", [this] {
            constexpr int minute = 60, hour = 60 * minute;
            AskTime(Screen::SliderUIForReportTime,
                    {.topic = Text("REPORT_TIME"),
                     .hint = Text("REPORT_TIME_HINT"),
                     .units = {{{"REPORT_MINUTES", minute, 60}, {"BAN_HOURS", hour, 24}}},
                     .seconds = minutes * minute,
                     .anew = 5,
                     .chosen = [this](int seconds) {
                         minutes = seconds / minute;
                         AskServer();
                     }});
        });
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void GoBack() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::AdminToolsUI); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        wanted.fill(false);
        Form& reasons = FindComponent<Form>("Halves/Reasons")->Clear();
        for (std::size_t i = 0; i < wanted.size(); i++) reasons.Switch(reportReasons[i].text, wanted[i]);
        reasons.Changed([this] { AskServer(); });
        // A report that led here from another world is shown first.
        const std::string kept = std::exchange(StaticPlayer::reportToKeep, {});
        if (kept.empty() || NetworkClient::currentWorld != nextWorld) return AskServer();
        ShowTime();
        ShowReports(kept);
    }
    void HideMenu(bool doInstant) override {
        reportsTold = {};
        PopupMenuUI::HideMenu(doInstant);
    }

    void ShowTime() {
        SetLabel("Time/Text", minutes % 60 == 0 ? Text("LAST_X_HOURS", {std::to_string(minutes / 60)})
                                                : Text("LAST_X_MINUTES", {std::to_string(minutes)}));
    }
    void ShowReports(const std::string& text) {
        reports = PlayerReport::Read(text);
        std::ranges::reverse(reports);
        FindGameObject("Nothing")->SetActive(reports.empty());
        RowsOf("Halves/Reports/Row").Show(int(reports.size()), [this](Node& row, int i) {
            const PlayerReport& each = reports[std::size_t(i)];
            Rows::Shade(row, i);
            const auto label = [&](const char* path) { return FindComponent<Label>(&row, path); };
            label("Name")->SetText(each.targetName.empty() ? Text("NOBODY") : each.targetName);
            label("Reason")->SetText(ReasonText(each.reason));
            label("Message")->SetText(
                Beginning(Readable(each.message.empty() ? each.note : each.message, "NO_MESSAGE")));
            FindGameObject(&row, "Resolved")->SetActive(!each.resolution.empty());
            Rows::OnPress(row, "", [this, i] {
                opened = reports[std::size_t(i)];
                ControllerHelper::rootUI->Open(Screen::AdminToolsReportExtraInfoUI);
            });
        });
    }

    std::vector<PlayerReport> reports;
    std::array<bool, reportReasons.size()> wanted{};
    int minutes = 5;
};

ReportsScreen* Browser() { return ControllerHelper::rootUI->GetUIElementOfType<ReportsScreen>(); }

class FactsScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            OutgoingMessages::MarkReportAsResolvedByAdmin(std::strtoll(opened.time.c_str(), nullptr, 10), opened.day);
            Close();
            if (ReportsScreen* list = Browser()) list->AskServer();  // marks it as resolved there, too
        });
        OnPress("NegativeButton", &FactsScreen::Close);
        OnPress("Ways/Place", [this] { GoTo(opened.place, NotificationType::ReportLocationIsInSameWorld); });
        OnPress("Ways/Reporter", [this] { Follow(opened.reporterId); });
        OnPress("Ways/Target", [this] { Follow(opened.targetId); });
    }
    void HideMenu(bool doInstant) override {
        placeTold = {};
        PopupMenuUI::HideMenu(doInstant);
    }

    // --- Going to the place of a report, or to a player. The report is kept for that world.

    void Follow(const std::string& id) {
        placeTold = {this, [this](const BSONObject& reply) {
                         const std::string place = Get(reply, NetStrings::QueryLocationResult, std::string());
                         if (place == NetStrings::LocationMenu || place == NetStrings::LocationShop)
                             return Refuse(NotificationType::ReportedPlayerIsInMenus);
                         if (place.empty() || place == NetStrings::LocationNone)
                             return Refuse(NotificationType::ReportedPlayerIsOffline);
                         GoTo(place, NotificationType::ReportedPlayerIsInSameWorld);
                     }};
        OutgoingMessages::QueryPlayerLocationByAdmin(id);
    }
    void GoTo(const std::string& place, NotificationType alreadyHere) {
        if (place == NetworkClient::currentWorld) return Refuse(alreadyHere);
        if (!ConfigData::CanWarpToWorld(place)) return Refuse(NotificationType::CannotWarp);
        StaticPlayer::reportToKeep = opened.Written();
        nextWorld = place;
        Close();
        if (ReportsScreen* list = Browser()) list->Close();
        WarpToWorld(place);
    }
    void Refuse(NotificationType why) { ControllerHelper::notificationController->MakeUINotification(why, node); }

    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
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
        OfferButtons(isOpen);
        FindGameObject("Ways/Place")->SetActive(hasPlace);
        FindGameObject("Ways/Target")->SetActive(!opened.targetId.empty());
    }
};

const ScreenMaker<ReportsScreen> ENTRY{Screen::AdminToolsReportsDisplaySystemUI};
const ScreenMaker<FactsScreen> ENTRY{Screen::AdminToolsReportExtraInfoUI};

// --- What the server says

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
void HandleProtected(const BSONObject&) {  // a list of players may cover the world
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    NotificationController* notices = ControllerHelper::notificationController;
    if (hud && notices) notices->MakeUINotification(NotificationType::TryingToMessWithAnAdmin, hud->node);
}

const MessageTable ENTRY{{"QueryReportsByAdmin", Needs::Nothing, PassOn<reportsTold>},
                         {"QueryPlayerLocationByAdmin", Needs::Nothing, PassOn<placeTold>},
                         {"WarnPlayer", Needs::Nothing, HandleWarning},
                         {"BanLimitExceeded", Needs::Nothing, HandleBanLimit},
                         {"TryingToMessWithAnAdmin", Needs::World, HandleProtected}};
}  // namespace
