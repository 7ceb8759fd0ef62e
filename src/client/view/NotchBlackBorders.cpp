#include "client/view/NotchBlackBorders.h"

#include "client/session/ControllerHelper.h"
#include "client/view/BrindleCamera.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "model/config/Device.h"

NotchBlackBorders* NotchBlackBorders::Create() {
    constexpr int aboveAll = 100;
    return Canvas::Create("CanvasNotchBlackBorders", aboveAll)->node->AddComponent<NotchBlackBorders>();
}

void NotchBlackBorders::Init() {
    const float width = std::trunc(ConfigData::notchOffsetFactor * Window::Size().x * 100) / 100;
    const auto bar = [&](const char* name, float side) {
        Node* made = CreatePiece(name, node, {width, 0});
        made->rectangle->SetPivot({side, 0.5f});
        made->rectangle->SetAnchors({side, 0}, {side, 1});
        made->rectangle->SetSizeDelta({width, 0});
        made->rectangle->SetAnchoredPosition({0, 0});
        Image* image = made->AddComponent<Image>();
        image->color = Color::black;
        return image;
    };
    if (!leftImage) leftImage = bar("Left", 0);
    if (!rightImage) rightImage = bar("Right", 1);
    isInited = true;
}

void NotchBlackBorders::HideWithColor() {
    if (isInited) leftImage->SetAlpha(0), rightImage->SetAlpha(0);
}
void NotchBlackBorders::ShowWithColor() {
    if (isInited) leftImage->SetAlpha(1), rightImage->SetAlpha(1);
}

void NotchBlackBorders::MyDestroy() {
    if (ControllerHelper::brindleCamera) ControllerHelper::brindleCamera->ResetCameraBlackBordersOffset();
    Destroy(node);
}
