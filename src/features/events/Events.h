#pragma once
#include <functional>
#include <vector>

#include "base/Time.h"
#include "base/Vectors.h"
#include "client/ui/widgets/HoppingBadge.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "model/player/InventoryKey.h"
#include "model/world/PositionConversions.h"
#include "model/world/WorldEnums.h"

class MainMenuWorlds;

// Special events in the main menu: which ones run, and the buttons of the worlds page that lead to them.
// Asks the server, and tells the worlds page when the answer changes something.
class MainMenuSpecialEventData : public Component {
public:
    Ref<MainMenuWorlds> mainMenuWorldsLogic;
    void QueryForCurrentEvents();
    bool HasSeenAllEvents() const;
};

// Into the world of a running event.
class MainMenuSpecialEventButton : public Component {
public:
    using Events = std::vector<WorldRandomEventType>;
    // It takes an event that no button before it has taken, and adds it to `ignoredEvents`.
    void SetupBasedOnEvent(const Events& currentEvents, const std::vector<DateTime>& endTimes, Events& ignoredEvents);
    bool CanBeEnabled(const Events& currentEvents) const;
    std::function<void()> GetActionBasedOnCurrentEvent(const Events& currentEvents) const;  // may be none
    void OnEnable() override { StartRoutine(KeepTime()); }

private:
    Routine KeepTime();
    WorldRandomEventType buttonEvent = WorldRandomEventType::None;
    DateTime eventEndTime;
};

// To the page that lists them all.
class MainMenuSpecialEventInfoButton : public Component {
public:
    void SetupBasedOnEvent();  // it glows while any runs
    void Highlight(bool highlight, bool hasNewEvent);
    void SetNotificationIcon(bool on);

private:
    HoppingBadge badge;
};

// That page.
namespace SpecialEventMainMenuPopupUI {
void MainMenuSpecialEventDataUpdated();
}

// The creature of a world's event, which players chase and strike.
class Spirit : public Component {
public:
    WorldRandomEventType worldRandomEventType = WorldRandomEventType::None;

    Vector2i GetCurrentMapPoint() const {
        return PositionConversions::ConvertWorldPointToMapPoint(node->Position().XY());
    }
    void DoTakeHitEffect(BlockType weapon);
};

struct ArchaeologyGameUI {
    inline static InventoryKey fossilIk;
};

namespace Events {
void DestroyEventCreature(bool playDyingAudio);
void InstantiateRiftWorldParticles();
}  // namespace Events
