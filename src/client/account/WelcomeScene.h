// What a player without an account on this device sees: the choice of a language if it isn't known, the terms, and then
// the choice between a new game and a login.
#pragma once
#include "client/account/ui/MainMenuAccountPopup.h"

class WelcomeSceneLogic : public Component {
public:
    static WelcomeSceneLogic* GetInstance() { return instance; }  // null in other scenes
    void SetVersionCheckOK();                                     // the game's server has our version

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void AskForTerms();
    void ShowChoice(bool isShown);
    void StartNewGame();
    void OpenLogin();
    bool CheckVersion();
    void WaitForVersion();
    void EndWait(const char* problem);
    void GoBack();
    template <class T>
    T* Make(Screen screen);

    inline static Ref<WelcomeSceneLogic> instance;
    Ref<Node> view;
    Ref<MainMenuAccountPopup> login;
    bool versionCheckOK = false;
    double waitsForVersionSince = 0;  // real seconds; 0: it isn't waiting
};
