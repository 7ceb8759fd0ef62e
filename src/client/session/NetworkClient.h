// The one owner of the connection to the game server. Its node survives every scene change. Client and server take
// strict turns: once a frame it sends what is queued, or takes the answer and hands its messages to their handlers
// (MessageTable.h). It also watches that answers come, and ends the session in a hard reconnect when they don't.
//
// Bodies: NetworkClient.cpp (frame step, opening, closing), HardReconnect.cpp, MessageDispatch.cpp.
#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "base/Signal.h"
#include "base/Time.h"
#include "client/session/HardReconnectReason.h"
#include "engine/scene/Component.h"
#include "model/transport/SessionState.h"
#include "model/world/WorldEnums.h"

class AsynchronousClient;
class BSONObject;
class ChatClient;
class PacketErrors;
class PlayerData;
class ShowNetworkIssues;
enum class GlobalMessageResult : std::int32_t;
enum class Screen : std::uint16_t;
enum class WorldFakeRandomEventType : std::int32_t;

class NetworkClient : public Component {
public:
    // --- Opening and closing
    void Reconnect();                                   // drops the connection and opens a new one, in the background
    bool IsConnecting() const { return isConnecting; }  // until tcpConnectionOpenedCorrectly says how it went
    void ForceDisconnect();  // the next frame makes a hard reconnect of it, unless this object is destroyed before
    void CloseConnection();
    bool IsConnected() const;
    void DetectNetworkChange();  // closes a connection whose local address the device has lost
    void ResetTimeout();         // nobody waits for an answer until the next batch goes out
    void RequestPlayerData();

    // Ends the session: back to the title scene, which connects again. `reasonParam` is -1 except for Kick.
    void DoHardReconnect(HardReconnectReason reason, int reasonParam = -1);
    // The same after `seconds`, in which an open loading screen shows `text`.
    void HardReconnectLater(HardReconnectReason reason, const std::string& text, float seconds);

    void ClearTryToJoinActions();
    void ClearMainMenuNetworkHandlers();

    // Opens a screen after a while, as soon as the head-up display is on top. Survives a scene change.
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
    Ref<ChatClient> currentChatClient;  // receives the clan's chat history

    // --- Answers that somebody waits for. A screen sets the field just before it sends its request. Unless a line
    // says otherwise the field stays set until its screen clears it, and an answer that nobody waits for is dropped.
    using Reply = Callback<const BSONObject&>;
    using Strings = std::vector<std::string>;
    using Records = std::vector<std::shared_ptr<PlayerData>>;  // in the order of the ids; none when one is missing

    Callback<> actionShowMaintenanceBreak, actionAlreadyConnected;
    Callback<WorldJoinResult> tryToJoinSuccess, tryToJoinFailed;
    Signal<> actionOnReadyToPlay;  // once, then cleared

    // Main menu; ClearMainMenuNetworkHandlers empties them, but not the video list.
    Reply onLiveStreamInfoRetrieved, actionMainMenuActiveWorlds, actionMainMenuFavoritedWorlds;
    Reply actionMainMenuRecentlyVisitedWorlds, actionMainMenuUpdateLoadWorldInfo;
    Callback<const std::vector<WorldRandomEventType>&, const std::vector<DateTime>&,  // events and their ends
             const std::vector<WorldFakeRandomEventType>&>
        actionGotActiveWorldRandomEvents;
    Callback<const Strings&, const Strings&> actionYoutubeListReceived;  // official, featured

    // Worlds and score boards
    Callback<bool, bool> actionOptionsMenuGetWorldFavoriteStatus;  // is one, the list is full
    Callback<> actionAddFavoriteWorldFailed;
    Callback<const Strings&, const Strings&, const Records&> actionGetScoreBoardPlayerDatas;  // ids, names
    Callback<const Strings&, const std::vector<std::int32_t>&, const std::vector<std::int32_t>&>
        actionGetBattleScoreBoardPlayerDatas;                                  // ids, kills, deaths
    Callback<const Strings&, const Records&> actionGetOfflineLockPlayerDatas;  // ids

    // Placed items, crafting, fishing, mining
    Callback<bool> actionManagedToLockWorldItemForEditing;
    Reply OnWorldLockCompressMessage, OnWorldLockDeCompressMessage, actionVendorItemBought, actionShardsConverted;
    Reply actionBlueprintItemCrafted, actionFlyingMountItemCrafted;
    Reply actionFishingGearItemCrafted, actionMiningGearItemCrafted;

    // Players and chat
    Callback<const std::vector<Strings>&, const std::string&> playerInfoUpdate;  // answers, player id
    Callback<const std::string&, int> playerLevelReply;                          // player id, level; once
    Callback<const std::string&> playerLocationUpdate, playerReportsUpdate;
    Callback<GlobalMessageResult> actionGlobalMessageSent;
    Reply OnExpressionBuy;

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
    float pingTimer = 0;
    DateTime inLimboStartTime = DateTime::MaxValue();
};
