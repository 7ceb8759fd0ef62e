// The scene in which every session begins, also after a hard reconnect: it connects, waits for the player's record and
// chooses the first scene. Meanwhile it watches for trouble and says so in a window with one button.
//
// Bodies: TitleScreenLogic.cpp; TitleWindows.cpp (trouble); TitleScene.cpp (the scene, its bar and its tip);
// AgeQuestion.cpp. Scenes load alone here, so that none has to take over from this one.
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
    static void SetupForNewAccount() { useBlackLoadingScreen = true; }  // the next title scene says so on black
    static void SetGameReloaded() { gameReloaded = true; }              // the next connection waits a moment
    static void SetConnectionLost() { connectionLost = true; }          // the next title scene says so
    static bool IsBlackLoadingScreenRequired() { return useBlackLoadingScreen; }
    static void GotPacketError();            // the server sent what is no packet: the connection ends
    void SayPlayerCannotBeRead();            // by the server; nothing new begins in its place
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

    void ShowTip(bool isReturning);  // a random one, or that he will be back
    void ShowProgress();

    void CheckAgeView();
    void CheckRegion(const std::string& ip);
    void DecideAgeView(bool ask, bool save);

    RoutineHandle connecting;
    Connection connection = Connection::NotConnected;
    bool waitingAgeViewAnswer = false;

    Ref<Node> window;
    float connectionIssueTimeoutDurationInSeconds = 5;
    double lastConnectionIssueComplainTime = 0, lastVersionComplainTime = 0;  // none before; real seconds

    Ref<Image> progressBar;
    Ref<Label> tipsText;
    Stage stage = Stage::None;  // only goes on
    float progress = 0;

    static constexpr float minWaitTime = 2;  // the first title of a run stays for so long
    inline static float waitTimeTimer = 0;
    inline static bool packetError = false, gameReloaded = false, connectionLost = false, useBlackLoadingScreen = false;
};
