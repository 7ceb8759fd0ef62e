// The bans or warnings of one player, as a list.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "features/moderation/StaffTools.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerHistory.h"
#include "model/transport/BrindleTime.h"

namespace {
struct {
    std::string topic;
    std::vector<Penalty> penalties;
    bool areReceived = true;
} history;

// In the largest unit that fits; empty if the date couldn't be read.
std::string AgeOf(DateTime time) {
    if (time == DateTime()) return "";
    const TimeSpan age = std::max(BrindleTime::Get() - time, TimeSpan::FromSeconds(1));
    return Text("TIME_AGO", {TextManager::ParseTimespan(age, 1)});
}

class AdminToolsBanAndWarningInfoUI : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("NegativeButton", &AdminToolsBanAndWarningInfoUI::Close); }
    void SetPlayerMenuStatusIcon(bool) override {}
    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", history.topic);
        FindGameObject("Nothing")->SetActive(history.penalties.empty());
        RowsOf("Penalties/Row").Show(int(history.penalties.size()), [](Node& row, int i) {
            const Penalty& each = history.penalties[std::size_t(i)];
            Rows::Shade(row, i);
            const auto label = [&](const char* path) { return FindComponent<Label>(&row, path); };
            label("Reason")->SetText(each.reason);
            label("Age")->SetText(AgeOf(each.time));
            label("Who")->SetText(Text(history.areReceived ? "PENALTY_BY" : "PENALTY_TO", {each.name}));
        });
    }
};
const ScreenMaker<AdminToolsBanAndWarningInfoUI> ENTRY{Screen::AdminToolsBanAndWarningInfoUI};
}  // namespace

void ShowPenalties(const std::string& topic, std::vector<Penalty> penalties, bool areReceived) {
    history = {topic, std::move(penalties), areReceived};
    ControllerHelper::rootUI->Open(Screen::AdminToolsBanAndWarningInfoUI);
}
