// The one owner of the connection to the game server. Its node survives every scene change. Client and server take
// strict turns: once a frame it sends what is queued, or takes the answer and hands its messages to their handlers
// (MessageTable.h). If no answers arrive, it ends the session in a hard reconnect.
//
// Its functions are in NetworkClient.cpp (frame step, opening, closing), HardReconnect.cpp and MessageDispatch.cpp.
#pragma once
#include <limits>
#include <memory>
#include <string>

#include "base/Callback.h"
#include "base/Signal.h"
#include "base/Time.h"
#include "client/session/HardReconnectReason.h"
#include "engine/scene/Component.h"
#include "model/transport/SessionState.h"
#include "model/world/WorldEnums.h"

class AsynchronousClient;
class BSONObject;
class PacketErrors;
class ShowNetworkIssues;
enum class Screen : std::uint16_t;

class NetworkClient : public Component {
public:
    // --- Opening and closing
    void Reconnect();                                   // drops the connection and opens a new one, in the background
    bool IsConnecting() const { return isConnecting; }  // until tcpConnectionOpenedCorrectly says how it went
    void ForceDisconnect();  // leads to a hard reconnect in the next frame, unless this object is destroyed first
    void CloseConnection();
    bool IsConnected() const;
    void DetectNetworkChange();  // closes a connection whose local address the device has lost
    void ResetTimeout();         // restarts the wait for an answer
    void RequestPlayerData();

    // Ends the session: back to the title scene, which connects again. `reasonParam` is -1 except for Kick.
    void DoHardReconnect(HardReconnectReason reason, int reasonParam = -1);
    // The same after `seconds`, in which an open loading screen shows `text`.
    void HardReconnectLater(HardReconnectReason reason, const std::string& text, float seconds);

    void ClearTryToJoinActions();

    // Opens a screen after a while, as soon as the heads-up display is on top. Survives a scene change.
    void ShowMenuAfterDelay(Screen screen, float seconds);

    // Runs every message of a batch in order.
    static void HandleMessages(const BSONObject& batch);

    // --- The world that the player is in or on the way to
    inline static std::string currentWorld, currentWorldEntryPointID;
    inline static BasicWorldBiome currentWorldBiome = BasicWorldBiome::Forest;
    // Joined as soon as the next session reaches the menus; the second is an entry point of the first, or empty.
    inline static std::string joinWorldOnConnect1, joinWorldOnConnect2;
    // When false, a hard reconnect destroys this object instead of loading the title scene.
    inline static bool restartGameIfNetworkClientIsRemoved = true;

    // --- The session
    PlayerConnectionStatus& playerConnectionStatus = SessionState::connectionStatus;
    bool tcpConnectionOpenedCorrectly = false;  // a lost connection counts as an error only after a good one
    bool clientUpdateIsRequired = false, clientIsNewerThanServer = false, accountCreationFailed = false;
    DateTime lastPacketsSendTime = DateTime::MinValue();        // server time
    DateTime nextTimeForServerTimeSync = DateTime::MaxValue();  // MaxValue: no sync is planned
    static constexpr int timeBetweenTimeSyncsInSeconds = 10;

    // --- On the way into the game and into a world
    Callback<> actionShowMaintenanceBreak, actionAlreadyConnected;
    Callback<WorldJoinResult> tryToJoinSuccess, tryToJoinFailed;
    Signal<> actionOnReadyToPlay;  // once, then cleared

    void Start() override;
    void Update() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

    NetworkClient();
    ~NetworkClient() override;

private:
    static constexpr double noAnswerAwaited = std::numeric_limits<double>::max();

    void FinishConnecting();
    void TakeAnswer();
    void CheckThatAnswersCome();
    void SendBatch();
    void JoinWaitingWorld();
    void CheckLimbo();

    bool isConnecting = false;
    std::unique_ptr<AsynchronousClient> acClient;
    std::shared_ptr<PacketErrors> packetErrorQueue;  // filled by the socket's thread
    Ref<ShowNetworkIssues> networkIssue;
    bool areWeSending = true;
    double lastSendTimeTimeStamp = 0;  // seconds of real time
    float pingTimer = 0, secondsInLimbo = 0;
};
