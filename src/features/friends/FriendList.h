// The list of friends, and what the player can do with them.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

class PlayerData;

struct FriendData {
    std::string id, name;
    std::string worldName;  // or "#menu", "#shop", "#none" if offline, "#u" if hidden; empty for a request
    bool isRequest = false;
    std::shared_ptr<const PlayerData> record;  // may be missing

    bool IsOnline() const;                    // as the list shows it; a request always is
    bool IsAway() const;                      // in no world and no menu
    std::string Location() const;             // as text; a world's name
    std::function<void()> WayToThem() const;  // into their world; empty if that isn't possible
};

namespace FriendList {
const std::vector<FriendData>& Friends();  // requests, then friends online, then the others; each by name
const FriendData* Find(const std::string& id);
void AskAnew();  // requests a new list at once, where current places matter
int FriendCount();
std::vector<FriendData> GetCurrentListForPrivateMessages();
void Accept(const std::string& id);
void Decline(const std::string& id);
}  // namespace FriendList
