// The end of a session: back to the title scene, from which a new one begins.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "engine/scene/Scene.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/NetworkClient.h"
#include "net/client/SceneLoader.h"
#include "net/requests/OutgoingMessages.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/analytics/NimbusAnalyticsHelper.h"
#include "ui/framework/RootUI.h"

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
