// Special events that are running or begin soon, and which of them the player has already looked at. The server says
// which events are running; occasions only depend on the calendar.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/world/WorldEnums.h"

struct Sprite;

// Either `event` or `occasion` is set.
struct ListedEvent {
    WorldRandomEventType event = WorldRandomEventType::None;
    WorldFakeRandomEventType occasion = WorldFakeRandomEventType::None;
    bool isComing = false;
    DateTime time;  // its end, if known, or the start of a coming one

    bool IsSame(const ListedEvent& other) const { return event == other.event && occasion == other.occasion; }
};

namespace EventNews {
bool IsListed(WorldRandomEventType event);  // some only appear in worlds
std::vector<ListedEvent> ListedEvents();    // running ones first, then by time

bool HasSeen(const ListedEvent& event);
void MarkAsSeen(const ListedEvent& event);
void ForgetOccasionsThatAreOver();  // the next one is news again

std::string_view NameOf(const ListedEvent& event);
std::string TitleOf(const ListedEvent& event);
std::string DescriptionOf(const ListedEvent& event);
const Sprite* PictureOf(const ListedEvent& event);
}  // namespace EventNews
