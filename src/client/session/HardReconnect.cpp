// The end of a session: back to the title scene, from which a new one begins.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"

void NetworkClient::DoHardReconnect(HardReconnectReason reason, int reasonParam) {
    LogWarning("the session ends: {}", NameOf(reason));
    if (StaticPlayer::playerData && StaticPlayer::playerData->currentWorldType == WorldType::VantoraStation)
        NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("HardReconnect");
    CloseConnection();
    tcpConnectionOpenedCorrectly = false;  // or the missing connection would end the next session, too
    NetworkPlayers::ResetOtherPlayers();
    OutgoingMessages::ClearMessages();
    SessionState::specialFlag = false;
    ClearTryToJoinActions();
    if (restartGameIfNetworkClientIsRemoved)
        SceneLoader::LoadTitleScene(reason, reasonParam);
    else
        Destroy(node);
}

namespace {
Routine ReconnectAfter(NetworkClient& client, HardReconnectReason reason, float seconds) {
    co_await Wait::Seconds(seconds);
    client.DoHardReconnect(reason);
}

Routine OpenAfter(Screen screen, float seconds) {
    co_await Wait::Seconds(seconds);
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->OnOrOffMenuWhenPossible(screen);
}
}  // namespace

void NetworkClient::HardReconnectLater(HardReconnectReason reason, const std::string& text, float seconds) {
    if (LoadingScreenController::IsLoading()) LoadingScreenController::SetText(text);
    StartRoutine(ReconnectAfter(*this, reason, seconds));
}

void NetworkClient::ShowMenuAfterDelay(Screen screen, float seconds) { StartRoutine(OpenAfter(screen, seconds)); }
