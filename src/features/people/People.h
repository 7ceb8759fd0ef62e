// Other players: lists of them, what one may know about each, and what one may do with them.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "base/Entry.h"
#include "base/Vectors.h"
#include "engine/scene/Node.h"

class PlayerData;

// A tab of the players' lists: who is in this world, the friends, the clan. It enters itself, with a layout of the same
// name that fills the frame:
//     const PlayerListTabMaker<FriendsTab> ENTRY{{.layout = "FriendsTab", .place = 1, .analyticsKey =
//     "Friends"}};
class PlayerListTab : public Component {
public:
    virtual std::string Title() const = 0;
    virtual void Refresh() = 0;                     // when it is shown, and again and again while it is
    virtual float SecondsToRefresh() const = 0;     // until the next time
    virtual bool HasNews() const { return false; }  // a badge on its header, unless it is shown
};

struct PlayerListTabKind {
    const char* layout;
    int place;  // from the left
    PlayerListTab* (*make)(Node& tab) = nullptr;
};
void EnterPlayerListTab(const PlayerListTabKind& kind);

template <class T>
struct PlayerListTabMaker {
    explicit PlayerListTabMaker(PlayerListTabKind kind) {
        kind.make = [](Node& tab) -> PlayerListTab* { return tab.AddComponent<T>(); };
        EnterPlayerListTab(kind);
    }
};

namespace People {
// The menu of all that one may do with another player, beside the finger that asked for it. The record is what is known
// of them, null when they aren't here. Of oneself there is none. About what was said staff have more to say than
// others, and a report quotes it.
void ShowActions(const std::string& id, const std::string& name, const PlayerData* record,
                 const std::string& said = {});

// What others may know about a player, also about oneself.
void ShowInfo(const std::string& id, const std::string& name);

// The same as the server has it, in several lists; staff get more of them. Only the last who asks is told.
using Facts = std::vector<std::vector<std::string>>;
void AskAbout(const std::string& id, Callback<const Facts&> told);
std::string AgeText(const std::string& fact);  // "30 days"

void RefreshPerks();  // the local player's have changed

void OpenLists(const char* layout);  // at that tab
void RefreshLists();                 // what the open lists show has changed

// Lets the player choose another one in this world. The id is told once the list closes.
void SelectForWorldTrade(Vector2i worldLock, std::function<void(const std::string& id)> chosen);
void SelectForClanInvite(std::function<void(const std::string& id)> chosen);
}  // namespace People
