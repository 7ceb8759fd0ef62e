// What the title scene says when the session doesn't begin.
#include "base/Log.h"
#include "client/account/UserIdent.h"
#include "client/services/store/Store.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/text/TextManager.h"

// Opens one window at a time.
void TitleScreenLogic::CheckForTrouble() {
    const double now = Clock::unscaledTime;
    NetworkClient* client = ControllerHelper::networkClient;
    // A slow server's refusal counts, even if a window already says that there is no answer.
    const bool isRefused =
        client && (client->clientUpdateIsRequired || client->clientIsNewerThanServer || client->accountCreationFailed);
    if (window && isRefused && connection == Connection::TimedOut) {
        DestroyNow(window);
        connection = Connection::NotConnected;
    }
    if (window) {
        if (Input::WasPressed(Key::Enter)) window->Find("Panel/Button")->GetComponent<Button>()->clicked.Call();
        return;
    }
    if (packetError) {
        LogError("PACKET ERROR!");
        return RetryConnection();
    }
    if (UserIdent::IsIdReady() == UserIdentState::NotKept)
        return ShowWindow(Text("NOTHING_CAN_BE_SAVED"), Text("FOLDER_REFUSES_X", {UserIdent::FolderThatRefuses()}),
                          "RETRY", [this] {
                              Scenes::FindByTag("UserIdent")->GetComponent<UserIdent>()->RetryConnection();
                              RetryConnection();
                          });
    const bool isLost = client && SessionState::connectionStatus < PlayerConnectionStatus::TcpConnectionOpened;
    const bool isLate = connection == Connection::NotConnected || connection == Connection::TimedOut;
    const auto retry = [this] { RetryConnection(); };

    if (!isRefused && (isLost || isLate) && lastConnectionIssueComplainTime > 0 &&
        now > lastConnectionIssueComplainTime) {
        connectionIssueTimeoutDurationInSeconds++;
        lastConnectionIssueComplainTime = now + connectionIssueTimeoutDurationInSeconds;
        if (connection != Connection::GotPlayerData) connection = Connection::TimedOut;
        if (const int reason = RemoteTuningVariables::startErrorMessage)
            return ShowWindow("Hey this is a new error",
                              fmt::format("Why is the server down? Must be because of {}", reason), "RETRY", retry);
        ShowWindow(Text("NO_CONNECTION"), Text("COULD_NOT_CONNECT_TO_SERVER"), "RETRY", retry);
    } else if (!client || SessionState::connectionStatus != PlayerConnectionStatus::NotConnected) {
        return;
    } else if (client->accountCreationFailed) {
        client->accountCreationFailed = false;
        ShowWindow(Text("OOPS"), Text("ACCOUNT_CREATION_FAILED"), "RETRY", retry);
    } else if (now > lastVersionComplainTime && client->clientUpdateIsRequired) {
        lastVersionComplainTime = now + 5;
        ShowWindow(Text("NEW_UPDATE_AVAILABLE"), Text("UPDATE_NOTE_ANDROID"), "BUTTON_UPDATE", Store::OpenOwnPage);
    } else if (now > lastVersionComplainTime && client->clientIsNewerThanServer) {
        lastVersionComplainTime = now + 5;
        ShowWindow("Too new client", "Your client has higher version number than server!", "RETRY", retry);
    }
}

void TitleScreenLogic::SayWhyServerRefuses(NetworkClient& client) {
    client.actionShowMaintenanceBreak = {this, [this] {
                                             if (!window)
                                                 ShowWindow(Text("MAINTENANCE_BREAK"), Text("TRY_AGAIN_LATER"), "RETRY",
                                                            [this] { RetryConnection(); });
                                         }};
    client.actionAlreadyConnected = {this, [this] {
                                         if (!window)
                                             ShowWindow(Text("LOGIN_ERROR"), Text("TRY_AGAIN_IN_FEW"), "PLAY_HERE",
                                                        [this] {
                                                            UserIdent::endsOthers = true;
                                                            RetryConnection();
                                                        });
                                     }};
}

void TitleScreenLogic::SayPlayerCannotBeRead() {
    if (!window) ShowWindow(Text("OOPS"), Text("PLAYER_CANNOT_BE_READ"), "RETRY", [this] { RetryConnection(); });
}

void TitleScreenLogic::ShowWindow(const std::string& topic, const std::string& text, const std::string& button,
                                  std::function<void()> effect) {
    LoadingScreenController::HideLoading();  // it would cover the window
    ShowTip(false);                          // the connection won't be back soon
    window = Layouts::Load("TitleWindow", Scenes::FindByName("TitleCanvas"));
    window->Find("Panel/Topic")->GetComponent<Label>()->SetText(topic);
    window->Find("Panel/Text")->GetComponent<Label>()->SetText(text);
    window->Find("Panel/Button/Text")->GetComponent<Label>()->SetText(Text(button));
    window->Find("Panel/Button")->GetComponent<Button>()->clicked.Add(this, [this, effect = std::move(effect)] {
        Destroy(window);
        effect();
    });
}
