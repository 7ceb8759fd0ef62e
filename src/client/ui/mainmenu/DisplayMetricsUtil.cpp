#include "client/ui/mainmenu/DisplayMetricsUtil.h"

#include "client/ui/framework/ScreenScale.h"
#include "engine/device/Window.h"
#include "model/config/Device.h"

float DisplayMetricsUtil::GetScale(UIElement element) {
    const bool isOfShop = element >= UIElement::ShopMainCategory;
    if (!(isOfShop ? ScreenScale::IsSmallScreenForShop() : ScreenScale::IsSmallScreen())) return 1;
    switch (element) {
        case UIElement::Popup: return 1.4f;
        case UIElement::ButtonOrange: return 1.35f;
        case UIElement::LoginContents: return 1.3f;
        case UIElement::ShopMainCategory: return 1.15f;
        case UIElement::ShopItem:
        case UIElement::ShopSubItem: return 1.5f;
        default: return 1.2f;
    }
}

float DisplayMetricsUtil::NotchWidth() {
    return ConfigData::useGameplayUIOffset ? ConfigData::notchOffsetFactor * Window::Size().x : 0;
}
