// Other players: lists of them, what is known about them, and the actions for them.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "base/Entry.h"
#include "base/Vectors.h"
#include "engine/scene/Node.h"

class PlayerData;

// A tab of the players' lists: this world, friends, the clan. It registers itself, with a layout of the same name that
// fills the frame:
//     const PlayerListTabMaker<FriendsTab> ENTRY{{.layout = "FriendsTab", .place = 1, .analyticsKey =
//     "Friends"}};
class PlayerListTab : public Component {
public:
    virtual std::string Title() const = 0;
    virtual void Refresh() = 0;                     // when it is shown, and repeatedly while it is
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
// The menu of actions for another player, next to the finger that has opened it. `record` is null if that player isn't
// in this world. The local player has no such menu. `said` is a line that was tapped in the chat: a report quotes it,
// and staff have other actions for it.
void ShowActions(const std::string& id, const std::string& name, const PlayerData* record,
                 const std::string& said = {});

// What others can see about a player, who may be the local one.
void ShowInfo(const std::string& id, const std::string& name);

// The same as the server sends it, in several lists, of which staff get more. Only the latest request is answered.
using Facts = std::vector<std::vector<std::string>>;
void AskAbout(const std::string& id, Callback<const Facts&> told);
std::string AgeText(const std::string& fact);  // "30 days"

void RefreshPerks();  // the local player's have changed

void OpenLists(const char* layout);  // at that tab
void RefreshLists();                 // what the open lists show has changed

// Lets the player choose another one in this world. `chosen` is called once the list has closed.
void SelectForWorldTrade(Vector2i worldLock, std::function<void(const std::string& id)> chosen);
void SelectForClanInvite(std::function<void(const std::string& id)> chosen);
}  // namespace People
