// Special events: their buttons in the main menu, creatures that players chase, rifts, puzzles.
#pragma once
#include <array>
#include <functional>
#include <vector>

#include "base/Entry.h"
#include "base/Time.h"
#include "base/Vectors.h"
#include "client/ui/widgets/HoppingBadge.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "model/player/InventoryKey.h"
#include "model/world/PositionConversions.h"
#include "model/world/WorldEnums.h"
#include "model/world/creatures/EventCreature.h"

class BSONObject;
class HitEffectAnimation;
class MainMenuWorlds;
class SpriteRenderer;
struct Sprite;

// Special events in the main menu. Asks the server which ones are running, and tells the worlds page about changes.
class MainMenuSpecialEventData : public Component {
public:
    Ref<MainMenuWorlds> mainMenuWorldsLogic;
    void QueryForCurrentEvents();
    bool HasSeenAllEvents() const;
};

// A button on the worlds page, into the world of a running event.
class MainMenuSpecialEventButton : public Component {
public:
    using Events = std::vector<WorldRandomEventType>;
    // Takes the first event that isn't in `ignoredEvents`, and adds it there.
    void SetupBasedOnEvent(const Events& currentEvents, const std::vector<DateTime>& endTimes, Events& ignoredEvents);
    bool CanBeEnabled(const Events& currentEvents) const;
    std::function<void()> GetActionBasedOnCurrentEvent(const Events& currentEvents) const;  // may be empty
    void OnEnable() override { StartRoutine(KeepTime()); }

private:
    Routine KeepTime();
    WorldRandomEventType buttonEvent = WorldRandomEventType::None;
    DateTime eventEndTime;
};

// The button to the page that lists them all.
class MainMenuSpecialEventInfoButton : public Component {
public:
    void SetupBasedOnEvent();  // it glows while any event is running
    void Highlight(bool highlight, bool hasNewEvent);
    void SetNotificationIcon(bool on);

private:
    HoppingBadge badge;
};

// The page itself.
namespace SpecialEventMainMenuPopupUI {
void MainMenuSpecialEventDataUpdated();
}

// The creature of a world's event, which players chase and strike.
class Spirit : public Component {
public:
    WorldRandomEventType worldRandomEventType = WorldRandomEventType::None;

    inline static Ref<Spirit> current;  // there is one at most

    // If there already is one of that event, it moves to the new place.
    static void Appear(const EventCreature& creature);
    // Lets a spirit follow a path on which it started `seconds` ago. Creates the spirit if there is none.
    static void Follow(const std::vector<Vector2i>& points, float seconds);
    static void Vanish(WorldRandomEventType event, bool isCaught);  // only that event's creature

    Vector2i GetCurrentMapPoint() const {
        return PositionConversions::ConvertWorldPointToMapPoint(node->Position().XY());
    }
    void DoTakeHitEffect(BlockType weapon);

    void Update() override;

private:
    void Show();
    EventCreature creature;
    DateTime seen;  // the time of `creature`'s position
    std::vector<const Sprite*> frames;
    Ref<SpriteRenderer> picture;
    std::array<Ref<HitEffectAnimation>, 2> bursts;
    std::size_t nextBurst = 0;
    float age = 0, sway = 0.5f;
};

// Handles the server's messages about an event in the player's world ("WREU"). Each kind registers itself:
//     const WorldEventKind ENTRY{.event = WorldRandomEventType::RiftEvent, .started = OpenRift, .ended = CloseRift};
struct WorldEventKind {
    WorldRandomEventType event;
    void (*started)(const BSONObject& message) = nullptr;
    void (*ended)(const BSONObject& message) = nullptr;
    void (*changed)(const BSONObject& message) = nullptr;    // "WREVU": it moves, or enters its next part
    void (*hasRecord)(const BSONObject& message) = nullptr;  // "WCSD": what only concerns this player
    Entered<WorldEventKind> entered{this};
};

struct ArchaeologyGameUI {
    inline static InventoryKey fossilIk;
};

namespace Events {
void TakeNews(const BSONObject& message);  // which events run anywhere
void DestroyEventCreature(bool playDyingAudio);
void InstantiateRiftWorldParticles();
}  // namespace Events
