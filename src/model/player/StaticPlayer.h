// The local player's session: the record, the names, and the worlds to go back to. Everything here is empty on a
// server. Functions that need the running world or the screens are defined in the client
// (client/session/StaticPlayer.cpp).
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "base/Signal.h"
#include "base/Time.h"
#include "model/world/WorldEnums.h"

class PlayerData;
enum class NetherWorldEntryPoint : std::int32_t { None, Scroll, Portal };

namespace StaticPlayer {
inline Ref<PlayerData> playerData;  // to read; only the next function sets it
void SetPlayerData(std::shared_ptr<PlayerData> record);
inline Signal<> dataChanged;  // called for a new record, but not when it is removed
void ClearStaticPlayer();     // without an event

inline std::string playerName = "DEFAULT";  // shown to others
inline std::string theRealPlayername, email;
inline bool emailVerified = false;
inline bool IsNetworkConnectionOK = true;  // the server answers in time

inline std::string currentWotwName = "VANTORASTATION";  // the world of the week
inline std::string reportToKeep;                        // the report whose place a staff member warped to
inline NetherWorldEntryPoint netherWorldEntryPoint = NetherWorldEntryPoint::None;
inline std::vector<WorldRandomEventType> currentWorldRandomEvents;
inline std::vector<DateTime> currentWorldRandomEventEndTimes;  // of the same events

// --- From the record; without one everything is false
bool IsModOrAdmin();
bool IsWotwNotificationRequired();
bool IsNewsNotificationRequired();
bool IsHelpNotificationRequired();

// --- Worlds to return to; an empty name means none
void WorldJoinSuccess(const std::string& worldName);
void Disconnected();    // remembers the current world
bool MayRejoinWorld();  // false after an attempt, until the player is in a world again
std::string GetLastWorld();
void DisableWorldJoinRetryAttempts();
void ClearLastWorlds();
void SetLastWorldBeforeTeleport();
std::string GetLastWorldBeforeTeleportString();
std::string GetAndResetLastWorldBeforeTeleport();
void GoingFromPortalToAnotherWorld();
void ServerChanged();
bool DidServerChangeOnPortalFail();  // true once after ServerChanged

BattleState GetCurrentBattleState();  // where the avatar stands
void OnTournamentTicketExpired();
}  // namespace StaticPlayer
