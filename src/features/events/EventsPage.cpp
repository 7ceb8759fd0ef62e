// The menu's page of special events: a list of running and coming ones, and the description of the chosen one.
#include <algorithm>

#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "features/events/EventNews.h"
#include "features/events/Events.h"
#include "model/config/Functions.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/transport/BrindleTime.h"

namespace {
// Kept for the next visit.
ListedEvent chosen;

TimeSpan TimeTo(const ListedEvent& event) { return event.time - BrindleTime::Get(); }

// For a running event, the time left. Empty if no end is known.
std::string TimeTextOf(const ListedEvent& event, bool inFull) {
    if (event.time == DateTime::MinValue()) return "";
    const std::string time =
        inFull ? Functions::GetStringFromTimeSpan(TimeTo(event), 2) : TextManager::ParseTimespan(TimeTo(event), 1);
    return event.isComing ? Text("STARTS_IN", {time}) : inFull ? Text("TIME_LEFT", {time}) : time;
}

class EventsPage : public MainMenuSubPage {
public:
    void SetLocalizedTexts() override { SetLabel("Title", Text("GAME_NAME") + " - " + Text("EVENTS")); }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        ShowEvents();
    }
    void OnEnable() override { StartRoutine(KeepTime()); }
    void ShowEvents();

private:
    Routine KeepTime();
    void ShowTimes();
    void Choose(const ListedEvent& event);
    void Fill(Node& row, const ListedEvent& event, HoppingBadge& badge);
    std::vector<ListedEvent> events;
    std::vector<HoppingBadge> badges;  // of the rows
};
const ScreenMaker<EventsPage> ENTRY{Screen::MainMenuWorldsSubMenuEvents};

void EventsPage::ShowEvents() {
    events = EventNews::ListedEvents();
    FindGameObject("NoEvent")->SetActive(events.empty());
    SetLabel("NoEvent", Text("VA_EVENTS_INFO") + "\n\n" + Text("VA_EVENTS_NOT_ACTIVE"));
    FindGameObject("Detail")->SetActive(!events.empty());
    const auto isChosen = [](const ListedEvent& event) { return event.IsSame(chosen); };
    const auto last = std::ranges::find_if(events, isChosen);
    if (!events.empty()) Choose(last == events.end() ? events[0] : *last);
    badges.resize(std::max(badges.size(), events.size()));
    RowsOf("List/Row").Show(int(events.size()), [this](Node& row, int i) {
        Rows::Shade(row, i);
        Fill(row, events[std::size_t(i)], badges[std::size_t(i)]);
    });
    ShowTimes();
}

void EventsPage::Fill(Node& row, const ListedEvent& event, HoppingBadge& badge) {
    FindComponent<Image>(&row, "Icon")->sprite = EventNews::PictureOf(event);
    row.rectangle->alpha = event.isComing ? 0.75f : 1;
    FindComponent<Label>(&row, "Name")->SetText(EventNews::TitleOf(event));
    FindGameObject(&row, "Chosen")->SetActive(event.IsSame(chosen));
    Image* newSign = FindComponent<Image>(&row, "New");
    event.isComing || EventNews::HasSeen(event) ? badge.Hide(newSign) : badge.Show(newSign);
    Rows::OnPress(row, "", [this, event] {
        Choose(event);
        ShowEvents();
    });
}

void EventsPage::Choose(const ListedEvent& event) {
    chosen = event;
    EventNews::MarkAsSeen(event);
    FindComponent<Image>("Detail/Picture")->sprite =
        event.isComing ? Sprites::Find("ui/quests/Waiting") : EventNews::PictureOf(event);
    SetLabel("Detail/Name", EventNews::TitleOf(event));
    SetLabel("Detail/Text", EventNews::DescriptionOf(event));
}

void EventsPage::ShowTimes() {
    const Rows& rows = RowsOf("List/Row");
    for (int i = 0; i < rows.Count(); i++)
        FindComponent<Label>(rows[i], "Time")->SetText(TimeTextOf(events[std::size_t(i)], false));
    if (!events.empty()) SetLabel("Detail/Time", TimeTextOf(chosen, true));
}

// Updates the times, and removes events that are over.
Routine EventsPage::KeepTime() {
    const auto isOver = [](const ListedEvent& event) {
        return event.time != DateTime::MinValue() && TimeTo(event).ticks <= 0;
    };
    while (true) {
        co_await Wait::RealSeconds(1);
        std::ranges::any_of(events, isOver) ? ShowEvents() : ShowTimes();
    }
}
}  // namespace

void SpecialEventMainMenuPopupUI::MainMenuSpecialEventDataUpdated() {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    auto* page = menu ? menu->GetUIElementOfType<EventsPage>() : nullptr;
    if (page && page->tweenState == MenuTweenState::Visible) page->ShowEvents();
}
