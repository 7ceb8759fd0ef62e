// The questions before a ban: why, and for how long. Before a warning, only the first is asked.
#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Form.h"
#include "engine/device/Input.h"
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
TimeQuestion timeQuestion;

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
            Rows::Shade(row, i);
            FindComponent<Label>(&row, "Text")->SetText(Text(reasons[std::size_t(i)]->text));
            FindGameObject(&row, "Mark")->SetActive(i == marked);
            Rows::OnPress(row, "", [this, i] { Mark(i); });
        });
    }
    std::vector<const ReportReason*> reasons;
    int marked = -1;
    Ref<Button> confirm;
};

// One slider, which counts in the unit chosen above it.
class TimeScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            const auto answer = std::exchange(timeQuestion.chosen, nullptr);
            const int seconds = amount * Unit().seconds;
            Close();
            if (answer) answer(seconds);
        });
        OnPress("NegativeButton", &TimeScreen::Close);
    }
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}
    const TimeQuestion::Unit& Unit() const { return timeQuestion.units[std::size_t(unit)]; }

    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", timeQuestion.topic);
        ShowIfAny("About", timeQuestion.about);
        ShowIfAny("Hint", timeQuestion.hint);
        const int larger = timeQuestion.units[1].seconds;
        unit = timeQuestion.seconds > 0 && timeQuestion.seconds % larger == 0 ? 1 : 0;
        ShowUnit(timeQuestion.seconds / Unit().seconds);
    }
    void ShowUnit(int proposed) {
        shownUnit = unit;
        amount = std::clamp(proposed, timeQuestion.least, Unit().most);
        FindComponent<Form>("Time")
            ->Clear()
            .Tabs({Text(timeQuestion.units[0].name), Text(timeQuestion.units[1].name)}, unit)
            .Slide("TIME", amount, timeQuestion.least, Unit().most)
            .Changed([this] {
                if (unit == shownUnit) return;
                ShowUnit(timeQuestion.anew > 0 ? timeQuestion.anew : timeQuestion.seconds / Unit().seconds);
            });
    }
    // The wheel and the arrow keys go step by step.
    void Update() override {
        PopupMenuUI::Update();
        const bool isBack = Input::WasReleased(Key::Left) || Input::WasReleased(Key::Down),
                   isOn = Input::WasReleased(Key::Right) || Input::WasReleased(Key::Up);
        const float wheel = Input::Wheel();
        const int by = wheel != 0 ? (wheel > 0 ? 1 : -1) : isBack ? -1 : isOn ? 1 : 0;
        const int now = std::clamp(amount + by, timeQuestion.least, Unit().most);
        if (std::exchange(amount, now) != now) FindComponent<Form>("Time")->ShowAgain();
    }

    int unit = 0, shownUnit = 0, amount = 1;
};

const ScreenMaker<ReasonScreen> ENTRY{Screen::AdminToolsReasonForWarningsAndBansUI};
const ScreenMaker<TimeScreen> ENTRY[] = {ScreenMaker<TimeScreen>{Screen::SliderUIForBanDuration},
                                         ScreenMaker<TimeScreen>{Screen::SliderUIForReportTime}};

constexpr int hour = 3600, day = 24 * hour;

// What staff have agreed on. Those who may ban for longer do so in the worst cases.
struct Recommendation {
    const char* reason;  // a text's key
    int least, most;     // seconds; 0: as long as allowed
};
constexpr Recommendation recommendations[] = {{"REASON_SCAMMING", day, 14 * day},
                                              {"REASON_OFFENSIVELANGUAGE", hour, 24 * hour},
                                              {"REASON_HARRASMENT", 3 * hour, 24 * hour},
                                              {"REASON_SPAMMING", hour, hour},
                                              {"REASON_ILLEGALTRADE", 14 * day, 30 * day},
                                              {"REASON_GAMBLING", 6 * hour, 14 * day},
                                              {"REASON_SEXUALCONTENT", 3 * hour, 24 * day},
                                              {"REASON_BREAKINGRULES", hour, 24 * hour},
                                              {"REASON_HACKING", 0, 0},
                                              {"REASON_FALSEREPORT", day, day},
                                              {"REASON_BOT", 0, 0}};

std::string LengthText(int seconds) {
    return seconds % day == 0 && seconds > day ? Text("BAN_DAYS_X", {std::to_string(seconds / day)})
                                               : Text("BAN_HOURS_X", {std::to_string(seconds / hour)});
}
std::array<TimeQuestion::Unit, 2> HoursOrDays(int mostDays) {
    return {{{"BAN_HOURS", hour, 24}, {"BAN_DAYS", day, mostDays}}};
}
}  // namespace

void AskReason(const std::string& topic, std::function<void(const ReportReason&)> chosen) {
    reasonQuestion = {topic, std::move(chosen)};
    ControllerHelper::rootUI->Open(Screen::AdminToolsReasonForWarningsAndBansUI);
}
void AskTime(Screen screen, TimeQuestion question) {
    timeQuestion = std::move(question);
    ControllerHelper::rootUI->Open(screen);
}

void AskBanTime(const ReportReason& reason, std::function<void(int seconds)> chosen, const std::string& people) {
    const bool isMod = StaticPlayer::playerData && StaticPlayer::playerData->IsPlayerCurrentlyMod();
    const int mostDays = isMod ? 30 : 365;
    const auto found = std::ranges::find(recommendations, std::string_view(reason.text), &Recommendation::reason);
    Recommendation time = found == std::end(recommendations) ? Recommendation{"", hour, day} : *found;
    if (time.most == 0) time.least = time.most = mostDays * day;
    const std::string length = LengthText(time.least) + (time.least == time.most ? "" : " – " + LengthText(time.most));
    AskTime(Screen::SliderUIForBanDuration, {.topic = Text("BAN_SETTING"),
                                             .about = Text(reason.text),
                                             .hint = people.empty() ? Text("BAN_TIME_RECOMMENDED", {length}) : people,
                                             .units = HoursOrDays(mostDays),
                                             .seconds = time.least,
                                             .chosen = std::move(chosen)});
}

// Sets the length of the hammer's bans, but bans nobody yet. Without a length it is harmless.
namespace {
bool IsHammer(BlockType type) { return type == BlockType::WeaponAdminBanHammer; }
bool AskForTime(InventoryKey) {
    timeQuestion = {.topic = Text("BAN_SETTING"),
                    .about = TextManager::GetBlockTypeName(BlockType::WeaponAdminBanHammer),
                    .units = HoursOrDays(30),
                    .seconds = BanHammer::seconds,
                    .least = 0,
                    .chosen = [](int seconds) { BanHammer::seconds = seconds; }};
    return true;
}
const ItemAction ENTRY{IsHammer, "BAN_SETTING", ButtonIconSprites::Ban, Screen::SliderUIForBanDuration, AskForTime};
}  // namespace
