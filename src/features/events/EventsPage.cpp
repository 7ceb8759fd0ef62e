// The menu's page of special events: a list of what runs and what comes soon, and what the chosen one is about.
#include "config/Functions.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "features/events/EventNews.h"
#include "features/events/Events.h"
#include "net/transport/BrindleTime.h"
#include "services/analytics/MetriskAnalytics.h"
#include "ui/framework/Rows.h"
#include "ui/mainmenu/MainMenuBottomBar.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/MainMenuPage.h"

namespace {
// Kept for the next visit.
ListedEvent chosen;

TimeSpan TimeTo(const ListedEvent& event) { return event.time - BrindleTime::Get(); }

class EventsPage : public MainMenuPage {
public:
    void SetLocalizedTexts() override { SetLabel("Title", Text("GAME_NAME") + " - " + Text("EVENTS")); }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        ShowEvents();
    }
    void HardwareBackButtonPressed() override { MainMenuBottomBar::GetInstance()->WorldsButtonClicked(); }
    void Update() override;
    void ShowEvents();

protected:
    Vector2 SmallestSize() const override { return {1700, 1000}; }
    void ShowCompleted() override {
        MainMenuPage::ShowCompleted();
        MainMenuLogic::GetInstance()->ShowBackButton();
    }

private:
    void Choose(const ListedEvent& event);
    void Fill(Node& row, const ListedEvent& event);
    std::vector<ListedEvent> events;
    HoppingBadge badge;
};
const ScreenMaker<EventsPage> maker{Screen::MainMenuWorldsSubMenuEvents};

void EventsPage::ShowEvents() {
    events = EventNews::ListedEvents();
    FindGameObject("NoEvent")->SetActive(events.empty());
    SetLabel("NoEvent", Text("VA_EVENTS_INFO") + "\n\n" + Text("VA_EVENTS_NOT_ACTIVE"));
    FindGameObject("Detail")->SetActive(!events.empty());
    const auto isChosen = [](const ListedEvent& event) { return event.IsSame(chosen); };
    const auto last = std::ranges::find_if(events, isChosen);
    if (!events.empty()) Choose(last == events.end() ? events[0] : *last);
    RowsOf("List/Row").Show(int(events.size()), [this](Node& row, int i) { Fill(row, events[std::size_t(i)]); });
}

void EventsPage::Fill(Node& row, const ListedEvent& event) {
    Image* icon = FindComponent<Image>(&row, "Icon");
    icon->sprite = EventNews::PictureOf(event);
    row.rectangle->alpha = event.isComing ? 0.75f : 1;
    FindComponent<Label>(&row, "Name")->SetText(EventNews::TitleOf(event));
    FindGameObject(&row, "Chosen")->SetActive(event.IsSame(chosen));
    FindGameObject(&row, "New")->SetActive(!event.isComing && !EventNews::HasSeen(event));
    Rows::OnPress(row, "", [this, event] {
        MetriskAnalytics::TrackUIInteraction(EventNews::NameOf(event), "Events");
        Choose(event);
        ShowEvents();
    });
}

void EventsPage::Choose(const ListedEvent& event) {
    chosen = event;
    EventNews::MarkAsSeen(event);
    FindComponent<Image>("Detail/Picture")->sprite = EventNews::PictureOf(event);
    SetLabel("Detail/Name", EventNews::TitleOf(event));
    SetLabel("Detail/Text", EventNews::DescriptionOf(event));
}

// The times run on; an event that is over leaves the list.
void EventsPage::Update() {
    MainMenuPage::Update();
    if (events.empty()) return;
    const Rows& rows = RowsOf("List/Row");
    for (int i = 0; i < rows.Count(); i++) {
        const ListedEvent& event = events[std::size_t(i)];
        if (TimeTo(event).ticks <= 0) return ShowEvents();
        const std::string left = TextManager::ParseTimespan(TimeTo(event), 1, true, true, true, true);
        FindComponent<Label>(rows[i], "Time")->SetText(event.isComing ? Text("STARTS_IN", {left}) : left);
    }
    SetLabel("Detail/Time",
             Text(chosen.isComing ? "STARTS_IN" : "TIME_LEFT", {Functions::GetStringFromTimeSpan(TimeTo(chosen), 2)}));
}
}  // namespace

void SpecialEventMainMenuPopupUI::SetSpecialEventData(MainMenuSpecialEventData*) {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    auto* page = menu ? menu->GetUIElementOfType<EventsPage>() : nullptr;
    if (page && page->tweenState == MenuTweenState::Visible) page->ShowEvents();
}
