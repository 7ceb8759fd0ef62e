// What players see in the main menu after they were removed from a world, and how they can report that.
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/InputField.h"
#include "features/moderation/Moderation.h"
#include "model/config/text/ProfanityFilter.h"
#include "model/config/text/SymbolConverter.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/requests/SocialRequests.h"

namespace {
struct Notice {
    std::string world, topic, body;
} removal, report;  // for the popups that open next

// The menu shows one popup after the other.
Routine ReportWhenFree(std::string world) {
    while (true) {
        MainMenuLogic* menu = MainMenuLogic::GetInstance();
        if (!menu || menu->ShowMainMenuReportPopup(world)) co_return;
        co_await Wait::NextFrame();
    }
}

class RemovalPopup : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &RemovalPopup::Close);
        OnPress("Report", [this] {
            Close();
            if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->StartRoutine(ReportWhenFree(world));
        });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        world = removal.world;
        SetLabel("HeaderText", removal.topic);
        SetLabel("Body", removal.body);
        FindGameObject("Report")->SetActive(!world.empty());
    }
    void OnMisclick() override {}  // a stray tap mustn't close it unread

    std::string world;
};

class WorldReportPopup : public PopupMenuUI {
    void FindOwnComponents() override {
        field = FindComponent<InputField>("Message");
        field->severalLines = true;
        field->longest = int(PlayerReport::longestText);
        field->changed.Add(this, [this](const std::string&) { ShowWhetherComplete(); });
        send = OnPress("PositiveButton", &WorldReportPopup::AskToSend);
        send->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        OnPress("NegativeButton", &WorldReportPopup::Close);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        world = report.world;
        SetLabel("HeaderText", report.topic);
        SetLabel("Name/Text", world);
        field->SetText("", false);
        ShowWhetherComplete();
    }
    void ShowWhetherComplete() {
        const bool isComplete = !field->Text().empty();
        send->interactable = isComplete;
        SetLabel("Required", isComplete ? "" : Text("REPORT_REASON_REQUIRED"));
    }
    void AskToSend() {
        Reports::AskIfSure(screen, [world = world, typed = field->Text()] {
            const std::string text = SymbolConverter::ConvertSymbolsToSpriteTags(typed);
            OutgoingMessages::KickReport(world, ProfanityFilter::Censor(text));
            Ask({.topic = Text("SUCCESS"),
                 .body = Text("REPORT_SENT"),
                 .yes = Text("CLOSE"),
                 .mode = PopupMode::JustAction,
                 .analyticsKey = "SUCCESS"});
        });
    }

    std::string world;
    Ref<InputField> field;
    Ref<Button> send;
};

const ScreenMaker<RemovalPopup> ENTRY{Screen::KickedFromWorldPopupUI};
const ScreenMaker<WorldReportPopup> ENTRY{Screen::MainMenuReportPopupUI};
}  // namespace

void KickedFromWorldPopupUI::SetKickedFromWorldPopupUIValues(const std::string& world, const std::string& topicText,
                                                             const std::string& bodyText) {
    removal = {world, topicText, bodyText};
}
void MainMenuReportPopupUI::SetMainMenuReportPopupUIValues(const std::string& title, const std::string& world) {
    report = {world, title, ""};
}
