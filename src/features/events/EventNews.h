// Which special events run or begin soon, and which of them the player has already looked at. The server says which
// events run; occasions are known by the calendar alone.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/world/WorldEnums.h"

struct Sprite;

// One of both is set.
struct ListedEvent {
    WorldRandomEventType event = WorldRandomEventType::None;
    WorldFakeRandomEventType occasion = WorldFakeRandomEventType::None;
    bool isComing = false;
    DateTime time;  // its end, if that is known, or the start of one that is coming

    bool IsSame(const ListedEvent& other) const { return event == other.event && occasion == other.occasion; }
};

namespace EventNews {
bool IsListed(WorldRandomEventType event);  // some are met in worlds only
std::vector<ListedEvent> ListedEvents();    // what runs comes first; then the earlier time

bool HasSeen(const ListedEvent& event);
void MarkAsSeen(const ListedEvent& event);
void ForgetOccasionsThatAreOver();  // the next one is news again

std::string_view NameOf(const ListedEvent& event);
std::string TitleOf(const ListedEvent& event);
std::string DescriptionOf(const ListedEvent& event);
const Sprite* PictureOf(const ListedEvent& event);
}  // namespace EventNews
