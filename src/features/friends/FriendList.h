// Who stands on the list of friends, and what one may do with them there.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

class PlayerData;

struct FriendData {
    std::string id, name;
    std::string worldName;  // or "#menu", "#shop", "#none" for who is away, "#u" for who hides it; empty for a request
    bool isRequest = false;
    std::shared_ptr<const PlayerData> record;  // may be missing

    bool IsOnline() const;                    // as the list shows it; a request always is
    bool IsAway() const;                      // in no world and no menu
    std::string Location() const;             // in words; a world by its name
    std::function<void()> WayToThem() const;  // into their world; none when that isn't possible
};

namespace FriendList {
const std::vector<FriendData>& Friends();  // requests, then who is online, then the others; each by name
const FriendData* Find(const std::string& id);
void AskAnew();  // at once, where places matter; they come with the next list
int FriendCount();
std::vector<FriendData> GetCurrentListForPrivateMessages();
void Accept(const std::string& id);
void Decline(const std::string& id);
}  // namespace FriendList
