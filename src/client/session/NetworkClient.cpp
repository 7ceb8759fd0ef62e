#include "client/session/NetworkClient.h"

#include "base/Log.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ConnectionEnd.h"
#include "client/session/ControllerFinder.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/session/ShowNetworkIssues.h"
#include "client/session/UnsentChanges.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "client/session/startup/Updater.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Times.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr float maxSecondsInLimbo = 90, pingInterval = 5;

// Whether the connection was closed, and everything received before has been handled. The title scene has windows of
// its own for that.
bool HasServerGone(const AsynchronousClient& connection, bool isItsTurn) {
    const bool isClosed = isItsTurn ? !connection.CheckSocketConnection() : connection.HasEnded();
    return isClosed && Scenes::ActiveName() != SceneLoader::titleScreenSceneName;
}
}  // namespace

NetworkClient::NetworkClient() = default;
NetworkClient::~NetworkClient() = default;

void NetworkClient::Start() {
    ControllerHelper::networkClient = this;
    restartGameIfNetworkClientIsRemoved = true;
    networkIssue = GetComponent<ShowNetworkIssues>();
    if (networkIssue) networkIssue->SetEnabled(false);
    OutgoingMessages::Open();
}

// ------------------------------------------------------------------------------------------------------ the frame

void NetworkClient::Update() {
    if (packetErrorQueue)
        if (const auto error = packetErrorQueue->Take()) NimbusAnalyticsHelper::TrackPacketError(*error);
    if (!acClient) {
        if (!tcpConnectionOpenedCorrectly || clientIsNewerThanServer || clientUpdateIsRequired) return;
        StaticPlayer::Disconnected();
        return DoHardReconnect(HardReconnectReason::ConnectionTimeout);
    }
    if (isConnecting) return FinishConnecting();
    if (!tcpConnectionOpenedCorrectly) return;  // nobody answered
    if (acClient->TakePacketError()) return TitleScreenLogic::GotPacketError();

    pingTimer += Clock::deltaTime;
    if (pingTimer > pingInterval) {
        pingTimer = 0;
        OutgoingMessages::SendPing();
        DetectNetworkChange();  // such as from Wi-Fi to mobile data: the old connection would stay silent forever
    }
    const DateTime now = BrindleTime::Get();
    if (nextTimeForServerTimeSync != DateTime::MaxValue() && now > nextTimeForServerTimeSync) {
        nextTimeForServerTimeSync = now.AddSeconds(timeBetweenTimeSyncsInSeconds);
        OutgoingMessages::RequestServerTime();
    }

    if (areWeSending)
        SendBatch();
    else
        TakeAnswer();
    if (acClient && !isConnecting && HasServerGone(*acClient, areWeSending)) {
        StaticPlayer::Disconnected();
        return DoHardReconnect(HardReconnectReason::ConnectionTimeout);
    }
    JoinWaitingWorld();
    CheckLimbo();
}

void NetworkClient::SendBatch() {
    if (!acClient->SendMessages()) return;
    areWeSending = false;
    UnsentChanges::PacketWentOut();
    lastSendTimeTimeStamp = Clock::unscaledTime;
    lastPacketsSendTime = BrindleTime::Get();
}

void NetworkClient::TakeAnswer() {
    if (acClient->TakeProgress()) lastSendTimeTimeStamp = Clock::unscaledTime;  // the connection is slow, but not lost
    if (acClient->CheckIfThereArePacketsForClient()) {
        const ByteArray packet = acClient->GetAndConsumeFirstPacketForClient();
        // It is our turn now, whatever the answer contains. Its handlers may even replace the connection.
        lastSendTimeTimeStamp = noAnswerAwaited;
        areWeSending = true;
        UnsentChanges::AnswerCame();
        try {
            HandleMessages(SimpleBSON::Load(packet));
        } catch (const std::exception&) {
            LogException("reading a packet from the server");
        }
    }
    CheckThatAnswersCome();
}

void NetworkClient::CheckThatAnswersCome() {
    const double waited = Clock::unscaledTime - lastSendTimeTimeStamp;
    if (waited > ConfigData::clientDisconnectForcedTimeoutInSeconds) {
        if (NimbusAdsManager::isWatchingAd) return;
        StaticPlayer::Disconnected();
        return DoHardReconnect(HardReconnectReason::ConnectionTimeout);
    }
    const bool late = waited > ConfigData::clientDisconnectAlertTimeoutInSeconds;
    if (late && LoadingScreenController::IsLoading()) return;
    StaticPlayer::IsNetworkConnectionOK = !late;
    if (networkIssue && networkIssue->IsEnabled() != late) networkIssue->SetEnabled(late);
}

void NetworkClient::JoinWaitingWorld() {
    if (playerConnectionStatus != PlayerConnectionStatus::InMenus || joinWorldOnConnect1.empty()) return;
    if (joinWorldOnConnect2.empty())
        OutgoingMessages::SendTryToJoinMessage(joinWorldOnConnect1);
    else
        OutgoingMessages::SendCustomEndPointItemTryToJoinMessage(joinWorldOnConnect1, joinWorldOnConnect2);
    joinWorldOnConnect1.clear();
    joinWorldOnConnect2.clear();
}

void NetworkClient::CheckLimbo() {
    const bool canOnlyWait =
        playerConnectionStatus == PlayerConnectionStatus::InLimbo || LoadingScreenController::IsFullScreen();
    secondsInLimbo = canOnlyWait ? secondsInLimbo + Clock::deltaTime : 0;
    if (secondsInLimbo <= maxSecondsInLimbo) return;
    StaticPlayer::Disconnected();
    DoHardReconnect(HardReconnectReason::InfiniteLoading);
}

void NetworkClient::ResetTimeout() { lastSendTimeTimeStamp = Clock::unscaledTime; }

// ---------------------------------------------------------------------------------------------- opening and closing

void NetworkClient::Reconnect() {
    tcpConnectionOpenedCorrectly = false;
    ForceDisconnect();
    clientUpdateIsRequired = clientIsNewerThanServer = false;  // if it is still so, the server will say it again
    packetErrorQueue = std::make_shared<PacketErrors>();
    acClient = std::make_unique<AsynchronousClient>(packetErrorQueue);
    acClient->StartClient();
    isConnecting = true;
}

void NetworkClient::FinishConnecting() {
    const AsynchronousClient::Opening state = acClient->FinishOpening();
    isConnecting = state == AsynchronousClient::Opening::GoesOn;
    if (state == AsynchronousClient::Opening::Failed) playerConnectionStatus = PlayerConnectionStatus::ConnectionFailed;
    if (state != AsynchronousClient::Opening::Done) return;
    tcpConnectionOpenedCorrectly = StaticPlayer::IsNetworkConnectionOK = areWeSending = true;
    secondsInLimbo = 0;
    OutgoingMessages::SendGetGameVersionMessage();
    playerConnectionStatus = PlayerConnectionStatus::CheckingGameVersion;
}

void NetworkClient::ForceDisconnect() {
    CloseConnection();
    NetworkPlayers::ResetOtherPlayers();
    OutgoingMessages::ClearMessages();
}

void NetworkClient::CloseConnection() {
    isConnecting = false;
    playerConnectionStatus = PlayerConnectionStatus::NotConnected;
    acClient.reset();
    for (const ConnectionEnd* each : Entered<ConnectionEnd>::All()) each->forget();
}

bool NetworkClient::IsConnected() const { return acClient && acClient->CheckSocketConnection(); }
void NetworkClient::DetectNetworkChange() {
    if (acClient) acClient->DetectNetworkChange();
}

void NetworkClient::ClearTryToJoinActions() { tryToJoinSuccess = tryToJoinFailed = nullptr; }

void NetworkClient::OnPause(bool paused) {
    if (paused) return;
    pingTimer = pingInterval;  // the device may have changed its network
    if (acClient && !isConnecting && !acClient->CheckSocketConnection())
        DoHardReconnect(HardReconnectReason::HomeButtonTimeout);
}

void NetworkClient::OnDestroy() {
    CloseConnection();
    if (InputField* open = InputField::Current()) open->ReleaseKeyboard();  // its text has nowhere to go
}

namespace {
const ControllerFinder ENTRY{"NetworkClient", ControllerHelper::networkClient};
const KeptObject ENTRY{"NetworkClient", [](Node& node) {
                           node.AddComponent<ShowNetworkIssues>();
                           node.AddComponent<NetworkClient>();
                       }};
}  // namespace
