// The buttons for special events on the worlds page: one to their list, and shortcuts into the worlds of some.
#include <algorithm>

#include "base/Callback.h"
#include "client/session/MessageReading.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "features/events/EventNews.h"
#include "features/events/Events.h"
#include "model/config/Functions.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventWorlds.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
using Event = WorldRandomEventType;

Callback<const std::vector<Event>&, const std::vector<DateTime>&, const std::vector<WorldFakeRandomEventType>&>
    whenTold;

bool HasWorld(Event event) { return EventWorlds::Of(event) != WorldType::Default; }
}  // namespace

void Events::TakeNews(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::WorldRandomEventGetAllActive)) return;
    std::vector<Event> events;
    std::vector<DateTime> ends;
    std::vector<WorldFakeRandomEventType> occasions;
    const auto types =
        MessageReading::Get(message, NetStrings::WorldRandomEventGetAllActive, std::vector<std::int32_t>());
    const auto times = MessageReading::Get(message, NetStrings::Timestamp, std::vector<std::int64_t>());
    if (types.size() == times.size())
        for (std::size_t i = 0; i < types.size(); i++)
            if (types[i] > 0 && types[i] < int(Event::END_OF_THE_ENUM)) {
                events.push_back(Event(types[i]));
                ends.push_back(DateTime::FromTicks(times[i]));
            }
    for (int i = 0; i < int(WorldFakeRandomEventType::END_OF_THE_ENUM); i++) {
        const BSONValue* occasion = message.Find(NetStrings::FakeEventActiveList + std::to_string(i));
        if (!occasion) break;
        occasions.push_back(WorldFakeRandomEventType(occasion->int32Value()));
    }
    StaticPlayer::currentWorldRandomEvents = events;
    StaticPlayer::currentWorldRandomEventEndTimes = ends;
    whenTold(events, ends, occasions);
}

// --- The data

void MainMenuSpecialEventData::QueryForCurrentEvents() {
    whenTold = {this, [this](const std::vector<Event>& events, const std::vector<DateTime>& ends,
                             const std::vector<WorldFakeRandomEventType>& occasions) {
                    EventNews::ForgetOccasionsThatAreOver();
                    if (!mainMenuWorldsLogic) return;
                    if (!HasSeenAllEvents()) mainMenuWorldsLogic->HighlightSpecialEventInfoButtonForNewEvent();
                    mainMenuWorldsLogic->MainMenuFakeEventDataUpdated(occasions.empty() ? nullptr : &occasions);
                    SpecialEventMainMenuPopupUI::MainMenuSpecialEventDataUpdated();
                    mainMenuWorldsLogic->SetupEventButtons(events, ends);
                }};
    OutgoingMessages::QueryAllActiveWorldRandomEvents();
}

bool MainMenuSpecialEventData::HasSeenAllEvents() const {
    return std::ranges::all_of(EventNews::ListedEvents(),
                               [](const ListedEvent& event) { return event.isComing || EventNews::HasSeen(event); });
}

// --- The button into an event's world

void MainMenuSpecialEventButton::SetupBasedOnEvent(const Events& currentEvents, const std::vector<DateTime>& endTimes,
                                                   Events& ignoredEvents) {
    buttonEvent = Event::None;
    for (std::size_t i = 0; i < currentEvents.size() && buttonEvent == Event::None; i++) {
        const Event event = currentEvents[i];
        if (!HasWorld(event) || std::ranges::count(ignoredEvents, event) > 0) continue;
        buttonEvent = event;
        eventEndTime = i < endTimes.size() ? endTimes[i] : DateTime::MinValue();
        ignoredEvents.push_back(event);
        node->Find("Icon")->GetComponent<Image>()->sprite = EventNews::PictureOf({.event = event});
    }
    const auto* page = node->GetComponentInParent<MainMenuWorlds>();
    node->SetActive(buttonEvent != Event::None && page && page->tweenState == MenuTweenState::Visible);
}

bool MainMenuSpecialEventButton::CanBeEnabled(const Events& currentEvents) const {
    return HasWorld(buttonEvent) && std::ranges::count(currentEvents, buttonEvent) > 0;
}

std::function<void()> MainMenuSpecialEventButton::GetActionBasedOnCurrentEvent(const Events& currentEvents) const {
    if (!CanBeEnabled(currentEvents)) return {};
    return [type = EventWorlds::Of(buttonEvent)] {
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance())
            menu->ClickJoinWorldFromMainMenu(ConfigData::GetWorldNameFromWorldType(type));
    };
}

Routine MainMenuSpecialEventButton::KeepTime() {
    const Ref<Label> timer = node->Find("Timer")->GetComponent<Label>();
    while (true) {
        const TimeSpan left = eventEndTime - BrindleTime::Get();
        timer->node->SetActive(left.ticks > 0);
        if (left.ticks > 0) timer->SetText(Functions::GetStringFromTimeSpan(left, 2));
        co_await Wait::RealSeconds(1);
    }
}

// --- The button to the list of all

void MainMenuSpecialEventInfoButton::SetupBasedOnEvent() {
    const std::vector<ListedEvent> events = EventNews::ListedEvents();
    if (std::ranges::any_of(events, [](const ListedEvent& event) { return !event.isComing; })) Highlight(true, false);
}

void MainMenuSpecialEventInfoButton::Highlight(bool highlight, bool hasNewEvent) {
    node->GetComponent<Image>()->color = highlight ? Color{1, 0.9f, 0.45f} : Color();
    if (hasNewEvent || !highlight) SetNotificationIcon(hasNewEvent);
}

void MainMenuSpecialEventInfoButton::SetNotificationIcon(bool on) {
    auto* icon = node->Find("New")->GetComponent<Image>();
    on ? badge.Show(icon) : badge.Hide(icon);
}
