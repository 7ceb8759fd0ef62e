// The state of the local player's session. The network client changes it; the model only reads it. On a server it is
// always NotConnected.
#pragma once
#include <cstdint>

#include "base/Ref.h"

class World;

enum class PlayerConnectionStatus : std::uint8_t {
    NotConnected,
    ConnectionFailed,
    TcpConnectionOpened,
    CheckingGameVersion,
    Encryption,
    CheckingCsvVersions,
    Authentication,
    InMenus,
    JoiningRoom,
    InRoom,
    InLimbo
};

// The server's answer to a request to enter a world.
enum class WorldJoinResult : std::uint8_t {
    Ok,
    TooManyPlayersInServer,
    TooManyPlayersInWorld,
    MaintenanceStarting,
    NotValidWorldName,
    UserIsBanned,
    AdminLockedWorld,
    UserHasWarning,
    WorldUnavailable,
    ServerTimeOut,
    IncorrectServerAddress,
    ServerException,
    CustomJoinFail,
    AlreadyHere,
    NotAllowed,
};

namespace SessionState {
inline PlayerConnectionStatus connectionStatus = PlayerConnectionStatus::NotConnected;
inline Ref<World> world;                        // that the player is in
inline std::int32_t serverConnectAttempts = 0;  // redirects to a free server since the title scene; sent with joins
inline bool specialFlag = false;                // a special world is being joined; later joins are marked, too
}  // namespace SessionState
