// Where the local player's session stands. The network client moves it on; the model only reads it. A server never
// leaves NotConnected.
#pragma once
#include <cstdint>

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
}
