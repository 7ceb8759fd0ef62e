// Lists of players, as somebody with many friends sees them.
#include "features/people/People.h"

#include "app/script/ScreenSample.h"
#include "client/session/MessageTable.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"

namespace {
// Two of them are requests, and every tenth friend is offline.
template <int all = 100>  // the most that there can be
void HearOfFriends() {
    constexpr int asking = all > 2 ? 2 : 0, count = all - asking;
    const PlayerData shown;
    const ByteArray look = SimpleBSON::Dump(shown.GetAsBSON()).value();
    BSONObject list;
    std::vector<std::string> ids, names, places, askingIds;
    for (int i = 0; i < count; i++) {
        ids.push_back("friend" + std::to_string(i));
        names.push_back("Friend " + std::to_string(i + 1));
        places.push_back(i % 10 == 9 ? "#none" : i % 7 == 6 ? "#menu" : "MEADOW" + std::to_string(i));
        list.Set(NetStrings::friendPlayerDatas + std::to_string(i), look);
    }
    for (int i = 0; i < asking; i++) {
        askingIds.push_back("Newcomer" + std::to_string(i + 1));
        list.Set(NetStrings::friendRequestPlayerDatas + std::to_string(i), look);
    }
    list.Set(NetStrings::friendIDs, ids);
    list.Set(NetStrings::friends, names);
    list.Set(NetStrings::FriendLocations, places);
    list.Set(NetStrings::FriendRequests, askingIds);
    list.Set(NetStrings::FriendRequestNames, askingIds);
    MessageTable::Find("GFLi")->handle(list);
}

const ScreenSample ENTRY[] = {
    {Screen::PlayerInfoLiteUI, [] { People::ShowInfo(StaticPlayer::playerData->playerId, "Ann"); }},
    {Screen::SelectPlayerFromWorldUI, [] { People::SelectForClanInvite([](const std::string&) {}); }},
    {Screen::PlayerListsUI, HearOfFriends<>, "many"},
    {Screen::PlayerListsUI, HearOfFriends<12>, "twelve"},
    {Screen::PrivateMessageFriendListUI, HearOfFriends<>},
};
}  // namespace
