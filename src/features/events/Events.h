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

    inline static Ref<Spirit> current;  // there is one at most

    // Where one of that event flies already, the new place counts.
    static void Appear(const EventCreature& creature);
    // A spirit's path. It comes if there is none, and has been on its way for so long.
    static void Follow(const std::vector<Vector2i>& points, float seconds);
    static void Vanish(WorldRandomEventType event, bool isCaught);  // only its own

    Vector2i GetCurrentMapPoint() const {
        return PositionConversions::ConvertWorldPointToMapPoint(node->Position().XY());
    }
    void DoTakeHitEffect(BlockType weapon);

    void Update() override;

private:
    void Show();
    EventCreature creature;
    DateTime seen;  // when it was where `creature` has it
    std::vector<const Sprite*> frames;
    Ref<SpriteRenderer> picture;
    std::array<Ref<HitEffectAnimation>, 2> bursts;
    std::size_t nextBurst = 0;
    float age = 0, sway = 0.5f;
};

// What the server tells of an event in the player's world ("WREU"). Each kind enters itself:
//     const WorldEventKind ENTRY{.event = WorldRandomEventType::RiftEvent, .started = OpenRift, .ended = CloseRift};
struct WorldEventKind {
    WorldRandomEventType event;
    void (*started)(const BSONObject& message) = nullptr;
    void (*ended)(const BSONObject& message) = nullptr;
    void (*changed)(const BSONObject& message) = nullptr;    // "WREVU": it moves, or goes on to its next part
    void (*hasRecord)(const BSONObject& message) = nullptr;  // "WCSD": what concerns this player alone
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
