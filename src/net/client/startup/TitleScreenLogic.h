// The scene in which every session begins, also after a hard reconnect: it connects, waits for the player's record and
// chooses the first scene. Meanwhile it watches for trouble and says so in a window with one button.
//
// Bodies: TitleScreenLogic.cpp (connecting, the scene's choice), TitleWindows.cpp (trouble), TitleProgress.cpp (the
// bar and the tip), AgeQuestion.cpp.
#pragma once
#include <string>

#include "base/Callback.h"
#include "engine/scene/Component.h"
#include "net/transport/SessionState.h"

class TitleScreenLogic : public Component {
public:
    // --- For other scenes
    // A scene that was loaded on top of the title scene starts this on itself to take over from it.
    static Routine AllowSceneChange(std::string newSceneName, std::string newCameraName);
    static void SetupForNewAccount() { useBlackLoadingScreen = true; }  // the next title scene says so on black
    static void SetGameReloaded() { gameReloaded = true; }              // the next connection waits a moment
    static void GotPacketError();
    static bool IsSceneMerging() { return sceneIsMerging; }
    static bool IsBlackLoadingScreenRequired() { return useBlackLoadingScreen; }
    static TitleScreenLogic* GetInstance();

    void RetryConnection();

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    inline static bool sceneIsMerging = false, sceneIsLoading = false, packetError = false, gameReloaded = false;
    inline static bool useBlackLoadingScreen = false;
};
