// The scene in which every session begins, even after a hard reconnect: it connects, waits for the player's record and
// chooses the first scene. If there is trouble, it says so in a window with one button.
//
// Its functions are in TitleScreenLogic.cpp, TitleWindows.cpp (trouble), TitleScene.cpp (the scene, its bar and its
// tip) and AgeQuestion.cpp. The next scene replaces this one, and takes nothing over from it.
#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "model/transport/SessionState.h"

class NetworkClient;

class TitleScreenLogic : public Component {
public:
    // --- For other scenes
    static void SetupForNewAccount() { useBlackLoadingScreen = true; }  // the next title scene says so, on black
    static void SetGameReloaded() { gameReloaded = true; }              // the next connection waits a moment
    static void SetConnectionLost() { connectionLost = true; }          // the next title scene says so
    static bool IsBlackLoadingScreenRequired() { return useBlackLoadingScreen; }
    static void GotPacketError();            // the server has sent an invalid packet: the connection ends
    void SayPlayerCannotBeRead();            // by the server, which doesn't start a new player instead
    static TitleScreenLogic* GetInstance();  // null in other scenes

    void RetryConnection();

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    enum class Stage { None, Start, GotNetworkClient, GotTCPConnection, GotPlayerData, NextSceneLoaded };
    enum class Connection { NotConnected, TCPConnection, GotPlayerData, TimedOut };

    void ResetForConnection();
    Routine WaitForConnection();
    bool IsConnectionLost(const NetworkClient& client) const;
    void ChooseScene();
    void JoinWorld(const std::string& worldName);
    Routine LoadScene(std::string sceneName);
    static void CountStartup();

    void CheckForTrouble();
    void SayWhyServerRefuses(NetworkClient& client);
    void ShowWindow(const std::string& topic, const std::string& text, const std::string& button,
                    std::function<void()> effect);

    void ShowTip(bool isReturning);  // a random one, or that a lost connection will soon be back
    void ShowProgress();

    void CheckAgeView();
    void CheckRegion(const std::string& ip);
    void DecideAgeView(bool ask, bool save);

    RoutineHandle connecting;
    Connection connection = Connection::NotConnected;
    bool waitingAgeViewAnswer = false;

    Ref<Node> window;
    float connectionIssueTimeoutDurationInSeconds = 5;
    double lastConnectionIssueComplainTime = 0, lastVersionComplainTime = 0;  // no windows before that; real seconds

    Ref<Image> progressBar;
    Ref<Label> tipsText;
    Stage stage = Stage::None;  // never goes back
    float progress = 0;

    static constexpr float minWaitTime = 2;  // how long the first title of a run stays at least
    inline static float waitTimeTimer = 0;
    inline static bool packetError = false, gameReloaded = false, connectionLost = false, useBlackLoadingScreen = false;
};
