// Requests that open and keep a session, and take the player into and out of worlds.
#pragma once
#include <string>
#include <vector>

#include "model/items/WorldItemBase.h"
#include "model/world/WorldEnums.h"

namespace OutgoingMessages {
struct LoginInfo {
    std::string identity, loginToken;
    std::string run;  // identifies this run of the program, which can resume its session after a lost connection
    bool endsOthers = false;  // the player wants to play here, and no longer on another device
};
void SendGetGameVersionMessage();  // the first of every connection
void SendGetPlayerDataMessage(const LoginInfo& info);
void SendListOfUsedPlayerNames(const std::string& list);
void SendDisconnectRequestMessage();
void SendIAPErrorInfoMessage(const std::string& error);  // a failed purchase; does nothing without a text
void GetLiveStreamInfo();

// The player has seen this version of something.
void GenericVersionNotified(std::int32_t type, std::int32_t version);
void VendorCatalogVersionNotified(std::int32_t type, std::int32_t version);
void InfoNPCVersionNotified(std::int32_t type, std::int32_t version);

// Joins. After a request for a special world, later ones are marked as special, too, until the player is in a world.
void SendTryToJoinMessage(const std::string& worldName, bool isSpecialWorld = false,
                          BasicWorldBiome biome = BasicWorldBiome::Forest);
void SendTryToJoinRandomMessage();
void MenuWorldLoadInfo(const std::string& worldName);  // whether it exists, and how many are there
void SendCustomEndPointItemTryToJoinMessage(const std::string& worldName, const std::string& entryPoint,
                                            bool isSpecialWorld = false);
void SendCustomEndPointItemTryToJoinMessage(const WorldItemBase& portal, Vector2i mapPoint);

// In the order of entering a world
void SendGetWorldMessage(const std::string& worldName, const std::string& entrancePortalId, BasicWorldBiome biome);
void SendWorldLoadArgs(const std::vector<std::int32_t>& arguments);
void RequestOtherPlayersFromWorld();
void RequestAIPetsFromWorld();
void RequestAIEnemiesFromWorld();
void ReadyToPlay();
void LeaveWorld();
void SendLocationStatusUpdate(const std::string& location);  // a world's name, "#menu" or "#shop": for friends
void SetFavoriteWorld();
void RemoveFromFavoriteWorld();
}  // namespace OutgoingMessages
