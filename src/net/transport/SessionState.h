// The local player's session: where it stands, whose it is, and the world that it is in. The client moves it on; the
// model only reads it. In a server it stays empty.
#pragma once
#include <cstdint>

#include "base/Ref.h"

class PlayerData;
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

namespace SessionState {
inline PlayerConnectionStatus connectionStatus = PlayerConnectionStatus::NotConnected;
inline Ref<PlayerData> player;
inline Ref<World> world;
}  // namespace SessionState
