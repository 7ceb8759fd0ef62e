// Reports of a player or a world: the reason, the player's words, then one more question. They aren't answered.
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/InputField.h"
#include "features/chat/Chat.h"
#include "features/moderation/Moderation.h"
#include "model/config/text/SymbolConverter.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
struct Complaint {
    std::string id, name;  // without an id it is about the world of that name
    std::string reason, place;
    std::string said;
    bool IsAboutWorld() const { return id.empty(); }
};
Complaint next;  // for the screen that opens next

void Submit(const Complaint& complaint, const std::string& written, bool mutes) {
    const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(complaint.id);
    ChatUI::ShowReportedMessage(complaint.name);
    if (mutes && !(record && record->IsPlayerCurrentlyAdmin())) ChatUI::Mute(complaint.id, complaint.name, true);

    const std::string text = PlayerReport::Fitting(SymbolConverter::ConvertSymbolsToSpriteTags(written));
    if (complaint.IsAboutWorld()) return OutgoingMessages::WorldReport(complaint.name, text);
    const bool isQuote = !complaint.said.empty();
    OutgoingMessages::ChatReport({.userId = StaticPlayer::playerData->playerId,
                                  .targetId = complaint.id,
                                  .message = isQuote ? text : "",
                                  .place = complaint.place,
                                  .reason = complaint.reason,
                                  .additionalInfo = isQuote ? Text("CHAT_REPORT") : text});
}

class ReportPopupReasonsUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("NegativeButton", &ReportPopupReasonsUI::Close);
        std::vector<const ReportReason*> reasons;
        for (const ReportReason& each : reportReasons)
            if (each.isChosen) reasons.push_back(&each);
        RowsOf("Reasons/Row").Show(int(reasons.size()), [&](Node& row, int i) {
            const ReportReason* reason = reasons[std::size_t(i)];
            FindComponent<Label>(&row, "Text")->SetText(Text(reason->text));
            Rows::OnPress(row, "", [this, reason] {
                next.reason = reason->code;
                ControllerHelper::rootUI->SwapToMenu(screen, Screen::ReportPopupUI);
            });
        });
    }
    void SetPlayerMenuStatusIcon(bool) override {}
};

class ReportScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        field = FindComponent<InputField>("Message");
        field->severalLines = true;
        field->longest = int(PlayerReport::longestText);
        field->changed.Add(this, [this](const std::string&) { ShowWhetherComplete(); });
        send = OnPress("PositiveButton", &ReportScreen::AskToSend);
        send->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        OnPress("NegativeButton", &ReportScreen::GoBack);
    }
    void SetPlayerMenuStatusIcon(bool) override {}
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        complaint = std::exchange(next, {});
        const bool isWorld = complaint.IsAboutWorld(), isQuote = !complaint.said.empty();
        SetLabel("HeaderText", Text(isWorld ? "REPORT_WORLD" : "REPORT_PLAYER"));
        SetLabel("About", Text(isWorld ? "WORLD_REPORTING" : "PLAYER_REPORTING"));
        SetLabel("Name/Text", complaint.name);
        SetLabel("What", Text(isQuote ? "MESSAGE_REPORTED" : "REPORT_REASON") + ":");
        SetLabel("Quote/Text", complaint.said);
        field->SetText("", false);
        FindGameObject("Quote")->SetActive(isQuote);
        field->node->SetActive(!isQuote);
        FindGameObject("Mute")->SetActive(isQuote);
        mutes = isQuote;
        const auto sayWhether = [this] { SetLabel("Mute/Text", Text(mutes ? "REPORT_MUTE" : "REPORT_DONT_MUTE")); };
        OnSwitch("Mute/Switch", mutes, sayWhether);
        sayWhether();
        ShowWhetherComplete();
    }
    void ShowWhetherComplete() {
        const bool isComplete = !complaint.said.empty() || !field->Text().empty();
        send->interactable = isComplete;
        SetLabel("Required", isComplete ? "" : Text("REPORT_REASON_REQUIRED"));
    }

    void AskToSend() {
        const auto goBack = [isWorld = complaint.IsAboutWorld()] {
            if (isWorld) ControllerHelper::rootUI->Open(Screen::OptionsMenuUI);
        };
        const std::string text = complaint.said.empty() ? field->Text() : complaint.said;
        const auto send = [=, complaint = complaint, mutes = mutes] {
            Submit(complaint, text, mutes);
            goBack();
        };
        Reports::AskIfSure(screen, send, goBack);
    }
    void GoBack() {
        if (complaint.IsAboutWorld()) return ControllerHelper::rootUI->SwapToMenu(screen, Screen::OptionsMenuUI);
        Close();
    }

    Complaint complaint;
    bool mutes = false;
    Ref<InputField> field;
    Ref<Button> send;
};

const ScreenMaker<ReportPopupReasonsUI> ENTRY{Screen::ReportPopupReasonsUI};
const ScreenMaker<ReportScreen> ENTRY{Screen::ReportPopupUI};
}  // namespace

void Reports::AskIfSure(Screen asker, std::function<void()> send, std::function<void()> dropped) {
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("ARE_YOU_SURE_REPORT") + "\n\n<size=26>" + Text("FALSE_REPORT_WARNING"),
         .yes = Text("REPORT"),
         .no = Text("CANCEL"),
         .pays = true,
         .onYes = std::move(send),
         .onNo = std::move(dropped),
         .analyticsKey = "ARE_YOU_SURE",
         .givesWay = asker});
}

void Reports::AboutPlayer(const std::string& id, const std::string& name, const std::string& said,
                          bool wasSaidToAllWorlds) {
    const World* world = SessionState::world;
    next = {.id = id,
            .name = name,
            .place = wasSaidToAllWorlds ? "GLOBAL"
                     : world            ? world->worldName
                                        : "",
            .said = said};
    ControllerHelper::rootUI->Open(Screen::ReportPopupReasonsUI);
}
void Reports::AboutWorld(const std::string& world) { next = {.name = world}; }
