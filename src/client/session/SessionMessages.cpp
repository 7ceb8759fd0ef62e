// Messages with which the server controls the session itself.
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Settings.h"
#include "client/account/UserIdent.h"
#include "client/session/BanNotices.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/scene/Scene.h"
#include "model/config/Device.h"
#include "model/config/Times.h"
#include "model/requests/NetStrings.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
void HandleServerTime(const BSONObject& message) {
    const double roundTrip = (BrindleTime::Get() - Client().lastPacketsSendTime).TotalMilliseconds();
    const DateTime serverTime = BrindleTime::ParseServerTimeFromBSON(message);
    // A slow reply is too inexact for the clock, unless the clock is plainly wrong.
    if (roundTrip >= ConfigData::clientServerLeewayTimeInMilliseconds && BrindleTime::Fits(serverTime, roundTrip))
        return OutgoingMessages::RequestServerTime();
    const bool isSteady = BrindleTime::SetTimeOffset(serverTime, Truncated<std::int32_t>(roundTrip),
                                                     BrindleTime::ParseServerSleepFromBSON(message));
    Client().nextTimeForServerTimeSync =
        BrindleTime::Get().AddSeconds(isSteady ? NetworkClient::timeBetweenTimeSyncsInSeconds : 0);
}

void HandleGenericError(const BSONObject& message) {
    const BSONValue* reason = message.Find(NetStrings::ErrorReason);
    if (reason)
        LogWarning("Generic error from server: {}", reason->stringValue());
    else
        LogError("Generic error from server without message");
}

// ------------------------------------------------------------------------------------------------- ends of a session

template <HardReconnectReason reason>
void Reconnect(const BSONObject&) {
    Client().DoHardReconnect(reason);
}

void HandleKick(const BSONObject& message) {
    const BSONValue* reason = message.Find(NetStrings::ErrorReason);
    Client().DoHardReconnect(HardReconnectReason::Kick, reason ? reason->int32Value() : 0);
}

void HandlePlayerCreationFail(const BSONObject&) {
    if (Scenes::ActiveName() != SceneLoader::titleScreenSceneName)
        return Client().DoHardReconnect(HardReconnectReason::AccountCreationFailHard);
    Client().accountCreationFailed = true;  // the title scene says so
    Client().CloseConnection();
    Client().tcpConnectionOpenedCorrectly = false;  // or the missing connection would end that scene, with its window
    throw EndOfBatch();
}

void Welcome() {
    UserIdent::LogOut();
    LoadingScreenController::HideLoading();
    SceneLoader::GoToWelcomeScene();
}
// A registration may have been cut short just before its login token arrived.
void HandleIncorrectUser(const BSONObject&) {
    const auto goOn = [](AccountOutcome outcome) {
        outcome == AccountOutcome::Done ? Client().RequestPlayerData() : Welcome();
    };
    if (!UserIdent::LogInWithPendingPassword({&Client(), goOn})) Welcome();
}

void HandleCloseConnection(const BSONObject&) { Client().CloseConnection(); }

void HandleMaintenanceOnConnect(const BSONObject&) {
    if (Client().actionShowMaintenanceBreak)
        Client().actionShowMaintenanceBreak();
    else
        Client().DoHardReconnect(HardReconnectReason::MaintenanceBreak);
}

void HandleAlreadyConnected(const BSONObject&) {
    if (Client().actionAlreadyConnected)
        Client().actionAlreadyConnected();
    else
        Client().DoHardReconnect(HardReconnectReason::AlreadyConnected);
}

// --------------------------------------------------------------------------------------------------------- the others

void HandleMaintenanceStart(const BSONObject& message) {
    AsynchronousClient::maintenanceStartTime = DateTime::FromTicks(message[NetStrings::Timestamp].int64Value());
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Open(Screen::MaintenanceBreakUI);
}

void HandleKickOrBanFromWorld(const BSONObject& message) {
    MainMenuLogic::DisableInfoPopupsThisTime();
    SceneLoader::GoFromWorldToMainMenu();
    BanNotices::ShowKickOrBanInMainMenu(message);
}

void HandleLoginTokenUpdate(const BSONObject& message) {
    if (const BSONValue* token = message.Find("Tk")) UserIdent::UpdateLastLogin(token->stringValue());
}
void HandleHideLoading(const BSONObject&) { LoadingScreenController::HideLoading(); }
void HandleEcho(const BSONObject& message) { OutgoingMessages::AddOneMessageToList(message); }
void Ignore(const BSONObject&) {}

const MessageTable ENTRY{
    {"ST", Needs::Nothing, HandleServerTime},
    {"GErr", Needs::Nothing, HandleGenericError},
    {"KErr", Needs::Nothing, HandleKick},
    {"DR", Needs::Nothing, Reconnect<HardReconnectReason::DisconnectMessage>},
    {"MB", Needs::Nothing, Reconnect<HardReconnectReason::MaintenanceBreak>},
    {"PlayerCreationFail", Needs::Nothing, HandlePlayerCreationFail},
    {"DD", Needs::Nothing, HandleCloseConnection},
    {"FastLoginFail", Needs::Nothing, HandleCloseConnection},
    {"IncorrectUser", Needs::Nothing, HandleIncorrectUser},
    {"MBoC", Needs::Nothing, HandleMaintenanceOnConnect},
    {"AC", Needs::Nothing, HandleAlreadyConnected},
    {"MBS", Needs::Nothing, HandleMaintenanceStart},
    {"KPl", Needs::Nothing, HandleKickOrBanFromWorld},
    {"LoginTokenUpdate", Needs::Nothing, HandleLoginTokenUpdate},
    {"CLoad", Needs::Nothing, HandleHideLoading},
    {"ARmBi", Needs::Nothing, HandleEcho},
    {"p", Needs::Nothing, Ignore},
    {"U", Needs::Nothing, Ignore},
    {"FP", Needs::Nothing, Ignore},
    {"OPELU", Needs::Nothing, Ignore},
};
}  // namespace
