// The loading screen itself: the title's landscape over the whole screen, or a veil with a spinning ring. There is one
// for the whole run of the program, which others use by LoadingScreenController.
#pragma once
#include "client/session/LoadingScreenController.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class PassingLand;

class LoadingScreen : public Component {
public:
    static LoadingScreen* Create();  // hidden

    void ShowLoading(const std::string& text, const LoadingScreenController::Look& look);
    void SetText(const std::string& text, bool addDots);
    void HideLoading();
    void LoadScene(const std::string& sceneName);  // behind the loading screen; one at a time

    bool IsLoading() const { return node->IsActiveSelf(); }
    bool IsFullScreen() const { return IsLoading() && isFullScreen; }
    bool IsSceneLoading() const { return sceneLoading && !sceneLoading->isDone; }

    void Update() override;

private:
    void Appear();
    void ShowProgress();
    bool MustBeBlack() const;

    Ref<Label> label;
    Ref<PassingLand> picture;
    Ref<Image> veil, ring;
    Ref<Rectangle> panel;
    std::string currentText, nextWorldName;
    bool isFullScreen = false, hasPicture = false, hasDots = true;
    float shownTime = 0, awaitedTime = 0;  // with the current text; with any text
    bool isSceneNew = false;               // loaded since the wait began
    std::int64_t lastFrame = 0;            // of the last wait
    std::shared_ptr<SceneLoading> sceneLoading;
};
