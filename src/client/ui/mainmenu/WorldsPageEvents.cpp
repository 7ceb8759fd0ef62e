// Special events on the worlds page. Their data and their buttons know the events; the page brings them together.
#include <algorithm>

#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "features/events/Events.h"
#include "model/data/EventDates.h"
#include "model/player/StaticPlayer.h"

void MainMenuWorlds::FindEventButtons() {
    specialEventData = node->AddComponent<MainMenuSpecialEventData>();
    specialEventData->mainMenuWorldsLogic = this;
    buttonSpecialEventInfo = FindGameObject("Contents/TopLeft/Events")->AddComponent<MainMenuSpecialEventInfoButton>();
    for (const char* path : {"Contents/TopRight/EventWorld1", "Contents/TopRight/EventWorld2"}) {
        auto* button = FindGameObject(path)->AddComponent<MainMenuSpecialEventButton>();
        OnClick(path, [this, button] { SpecialEventButtonClicked(*button); });
        buttonSpecialEventWorld.emplace_back(button);
    }
}

void MainMenuWorlds::SpecialEventButtonClicked(const MainMenuSpecialEventButton& button) {
    if (!TakeButtonPress()) return;
    if (const auto action = button.GetActionBasedOnCurrentEvent(StaticPlayer::currentWorldRandomEvents)) action();
    GiveUpSearch();
}

void MainMenuWorlds::SetupEventButtons(const std::vector<WorldRandomEventType>& currentEvents,
                                       const std::vector<DateTime>& eventEndTimes) {
    buttonSpecialEventInfo->SetupBasedOnEvent();
    std::vector<WorldRandomEventType> taken;
    for (MainMenuSpecialEventButton* button : buttonSpecialEventWorld)
        button->SetupBasedOnEvent(currentEvents, eventEndTimes, taken);
}

// Without the server's list, the dates known to the client decide.
void MainMenuWorlds::MainMenuFakeEventDataUpdated(const std::vector<WorldFakeRandomEventType>* serverFakeEvents) {
    constexpr auto calendar = WorldFakeRandomEventType::XmasCalendar;
    if (serverFakeEvents ? std::ranges::count(*serverFakeEvents, calendar) > 0
                         : EventDates::GetCountdownToEventStartInHours(calendar) > 0)
        SetupXmasCalendar();
}

void MainMenuWorlds::HighlightSpecialEventInfoButtonForNewEvent() { buttonSpecialEventInfo->Highlight(true, true); }

bool MainMenuWorlds::IsWorldRandomEventActive(WorldRandomEventType event) const {
    return std::ranges::count(StaticPlayer::currentWorldRandomEvents, event) > 0;
}
