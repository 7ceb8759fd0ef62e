// Why, and for how long: both are asked before a ban, the first before a warning, too.
#include "base/Numbers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Form.h"
#include "features/moderation/Moderation.h"
#include "features/moderation/StaffTools.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
struct {
    std::string topic;
    std::function<void(const ReportReason&)> chosen;
} reasonQuestion;
struct {
    BanTime time;
    std::function<void(int)> chosen;
} timeQuestion;

class ReasonScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        for (const ReportReason& each : reportReasons)
            if (each.isChosen) reasons.push_back(&each);
        confirm = OnPress("PositiveButton", [this] {
            const auto answer = std::exchange(reasonQuestion.chosen, nullptr);
            Close();
            if (answer) answer(*reasons[std::size_t(marked)]);
        });
        confirm->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        OnPress("NegativeButton", &ReasonScreen::Close);
    }
    void SetPlayerMenuStatusIcon(bool) override {}
    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", reasonQuestion.topic);
        Mark(-1);
    }
    void Mark(int index) {
        marked = index;
        confirm->interactable = marked >= 0;
        RowsOf("Reasons/Row").Show(int(reasons.size()), [&](Node& row, int i) {
            FindComponent<Label>(&row, "Text")->SetText(Text(reasons[std::size_t(i)]->text));
            FindGameObject(&row, "Mark")->SetActive(i == marked);
            Rows::OnPress(row, "", [this, i] { Mark(i); });
        });
    }
    std::vector<const ReportReason*> reasons;
    int marked = -1;
    Ref<Button> confirm;
};

std::string LengthText(int hours) {
    return hours % 24 == 0 && hours > 24 ? Text("BAN_DAYS_X", {std::to_string(hours / 24)})
                                         : Text("BAN_HOURS_X", {std::to_string(hours)});
}

class TimeScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        confirm = OnPress("PositiveButton", [this] {
            const auto answer = std::exchange(timeQuestion.chosen, nullptr);
            const int total = Hours();
            Close();
            if (answer) answer(total * 3600);
        });
        confirm->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        OnPress("NegativeButton", &TimeScreen::Close);
    }
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}
    int Hours() const { return std::min(days * 24 + hours, timeQuestion.time.mostDays * 24); }

    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        const BanTime& time = timeQuestion.time;
        const bool isRange = time.leastHours != time.mostHours;
        days = time.leastHours / 24;
        hours = time.leastHours % 24;
        SetLabel("Reason", time.reason);
        SetLabel("Recommended", Text("BAN_TIME_RECOMMENDED", {LengthText(time.leastHours) +
                                                              (isRange ? " – " + LengthText(time.mostHours) : "")}));
        FindComponent<Form>("Time")
            ->Clear()
            .Number("BAN_DAYS", days, 0, time.mostDays)
            .Number("BAN_HOURS", hours, 0, 23)
            .Changed([this] { confirm->interactable = Hours() > 0; });
        confirm->interactable = Hours() > 0;
    }
    int days = 0, hours = 1;
    Ref<Button> confirm;
};

const ScreenMaker<ReasonScreen> ENTRY{Screen::AdminToolsReasonForWarningsAndBansUI};
const ScreenMaker<TimeScreen> ENTRY{Screen::SliderUIForBanDuration};
}  // namespace

void AskReason(const std::string& topic, std::function<void(const ReportReason&)> chosen) {
    reasonQuestion = {topic, std::move(chosen)};
    ControllerHelper::rootUI->Open(Screen::AdminToolsReasonForWarningsAndBansUI);
}
void AskBanTime(BanTime time, std::function<void(int seconds)> chosen) {
    timeQuestion = {std::move(time), std::move(chosen)};
    ControllerHelper::rootUI->Open(Screen::SliderUIForBanDuration);
}

BanTime RecommendedBanTime(const ReportReason& reason) {
    constexpr int day = 24;
    const bool isMod = StaticPlayer::playerData && StaticPlayer::playerData->IsPlayerCurrentlyMod();
    const int longest = isMod ? 30 : 365;
    const struct {
        const char* text;
        int least, most;
    } times[] = {{"REASON_SCAMMING", day, 14 * day},
                 {"REASON_OFFENSIVELANGUAGE", 1, 24},
                 {"REASON_HARRASMENT", 3, 24},
                 {"REASON_SPAMMING", 1, 1},
                 {"REASON_ILLEGALTRADE", 14 * day, 30 * day},
                 {"REASON_GAMBLING", 6, 14 * day},
                 {"REASON_SEXUALCONTENT", 3, 24 * day},
                 {"REASON_BREAKINGRULES", 1, 24},
                 {"REASON_HACKING", longest * day, longest * day},
                 {"REASON_FALSEREPORT", day, day},
                 {"REASON_BOT", longest * day, longest * day}};
    for (const auto& each : times)
        if (std::string_view(each.text) == reason.text) return {Text(reason.text), each.least, each.most, longest};
    return {Text(reason.text), 1, day, longest};
}

// The hammer keeps its time; nobody is banned yet.
namespace {
bool IsHammer(BlockType type) { return type == BlockType::WeaponAdminBanHammer; }
bool AskForTime(InventoryKey) {
    timeQuestion = {{"Ban Hammer", 1, 24, 30}, [](int hours) { BanHammer::hours = hours; }};
    return true;
}
const ItemAction ENTRY{IsHammer, "BAN_SETTING", ButtonIconSprites::Ban, Screen::SliderUIForBanDuration, AskForTime};
}  // namespace
