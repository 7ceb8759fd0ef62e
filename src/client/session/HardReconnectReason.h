// Why the client dropped a session and went back to the title scene. Only analytics and the log read it.
#pragma once
#include <cstdint>

enum class HardReconnectReason : std::int32_t {
    Unknown,
    None,
    Kick,
    DisconnectMessage,
    ConnectionTimeout,
    ReconnectFailAmount,
    MaintenanceBreak,
    WorldLocked,
    FailedToLoadAI,
    HomeButtonTimeout,
    DesktopSettingsReset,
    WorldLoadFail,
    WorldLoadFailHard,
    WorldLoadFailMainMenu,
    GetWorldFailHard,
    GetWorldFailServerConnection,
    DynamicWorldLoadFail,
    DynamicWorldLoadFailHard,
    ReturnToPreviousWorldFail,
    PlayerDataNullMainMenu,
    AccountCreationFailHard,
    AlreadyConnected,
    InfiniteLoading,
    PlayerDataLoadFail,
};
