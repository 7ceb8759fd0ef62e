#include "client/ui/mainmenu/DisplayMetricsUtil.h"

#include "client/ui/framework/ScreenScale.h"
#include "engine/device/Window.h"
#include "model/config/Device.h"

float DisplayMetricsUtil::GetScale(UIElement element) {
    if (!ScreenScale::IsSmallScreen()) return 1;
    return element == UIElement::EnterWorldButton ? 1.35f : 1.2f;
}

float DisplayMetricsUtil::NotchWidth() {
    return ConfigData::useGameplayUIOffset ? ConfigData::notchOffsetFactor * Window::Size().x : 0;
}
