/*
 * Lets the player change the camera's zoom with a vertical slider, which a drag of the zoom button
 * opens and a touch elsewhere closes. Moving it calls ChangeZoomLevel, and each zoomLevelChanged
 * event copies the camera's range and level back into it. SetupZoomSlider has to run first with a
 * camera present; until then ZoomButtonDragged finds no slider and does nothing.
 */
#include "ui/hud/ZoomSlider.h"

#include "engine/device/Input.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/BaseMenuUI.h"
#include "ui/framework/FloatingUIElementUtility.h"
#include "ui/hud/GameplayUI.h"
#include "world/view/BrindleCamera.h"

void ZoomSlider::Setup() {
    slider = BaseMenuUI::FindComponent<Slider>(node, "HitArea");
    slider->vertical = true;
    slider->handle = BaseMenuUI::FindGameObject(node, "HitArea/Arrow")->rectangle;
    slider->changed.Add(this, [](float level) {
        if (BrindleCamera* camera = ControllerHelper::brindleCamera) camera->ChangeZoomLevel(int(level));
    });
    FloatingUIElementUtility::zoomLevelChanged.Add(this, [this] { FollowCamera(); });
    FollowCamera();
    Hide();
}

void ZoomSlider::FollowCamera() {
    const BrindleCamera* camera = ControllerHelper::brindleCamera;
    if (!camera) return;
    slider->SetRange(float(camera->GetMinZoom()), float(camera->GetMaxZoom()), true);
    slider->SetValue(float(camera->GetPixelPerfectZoomLevel()), false);
}

void ZoomSlider::Show() {
    FollowCamera();
    node->SetActive(true);
}
void ZoomSlider::Hide() { node->SetActive(false); }

void ZoomSlider::Update() {
    const Input::Touch* touch = Input::FindTouch(0);
    if (!touch || touch->phase != Input::Phase::Began) return;
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    // The zoom button counts as part of the slider, because the drag that opens it starts there.
    const bool isOnButton = hud && hud->zoomButton->node->rectangle->Contains(touch->position);
    if (!node->rectangle->Contains(touch->position) && !isOnButton) Hide();
}

void GameplayUI::SetupZoomSlider() {
    const BrindleCamera* camera = ControllerHelper::brindleCamera;
    // A second call returns here, so Setup adds its listeners only once.
    if (!camera || zoomSlider) return;
    zoomSlider = FindGameObject("-- Right Buttons --/ZoomSlider")->GetOrAddComponent<ZoomSlider>();
    zoomSlider->Setup();
}
void GameplayUI::ZoomButtonDragged() {
    if (zoomSlider && !zoomSlider->IsShown() && ShouldWeHandleButtonPress()) zoomSlider->Show();
}
