#include "client/ui/framework/ScreenScale.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/device/Window.h"
#include "model/config/Device.h"

namespace {
constexpr float referenceHeight = 1536, referenceInches = 5.818182f;
constexpr int smallestHeight = 480;
}  // namespace

float ScreenScale::dpi() {
    const float dots = Window::DotsPerInch();
    return dots > 0 ? dots : 264;
}
float ScreenScale::dpiFactorRaw() { return referenceInches / (Window::Size().y / dpi()); }
float ScreenScale::dpiFactor() { return std::pow(dpiFactorRaw(), 0.25f); }

float ScreenScale::CalculateLinearScaleFactor(int minHeight, int targetHeight, int screenHeight, float minScale,
                                              float targetScale) {
    return float(screenHeight - minHeight) / float(targetHeight - minHeight) * (targetScale - minScale) + minScale;
}
float ScreenScale::globalScaleFactor() {
    return CalculateLinearScaleFactor(smallestHeight, int(referenceHeight), int(Window::Size().y), 0.5f, 1);
}
float ScreenScale::globalScaleFactorForButtons() { return globalScaleFactorForMenus() * dpiFactor(); }
float ScreenScale::globalScaleFactorForMenus() { return Window::Size().y / referenceHeight; }
bool ScreenScale::IsSmallScreen() { return Window::Size().Length() / dpi() < 7; }

// --- Item slots

int ScreenScale::GetDefaultSizeOfSlotInPixels(int height) {
    const float slots = (float(height / 10) + 0.1f) * 0.03125f * (dpiFactor() - 0.06f);
    return std::clamp(int(std::floor(slots)) * 32, slotSizes.front(), slotSizes.back());
}

int ScreenScale::GetSizeOfSlotInPixels(int height) {
    const int setting = ConfigData::slotSizeSetting;
    return setting >= 0 && setting < int(slotSizes.size()) ? slotSizes[std::size_t(setting)]
                                                           : GetDefaultSizeOfSlotInPixels(height);
}

int ScreenScale::GetSizeOfSlotInPixelsForTabletUI(int height) {
    const int current = GetSizeOfSlotInPixels(height), next = ConfigData::slotSizeSetting + 1;
    const bool isChosen = next > 0 && next <= int(slotSizes.size());
    if (!isChosen || next == int(slotSizes.size()) || IsSmallScreen() || float(height) / float(current) < 20)
        return current;
    const int larger = slotSizes[std::size_t(next)];
    return SlotSizeCanBeSetTo(current, larger) ? larger : current;
}

bool ScreenScale::SlotSizeCanBeSetTo(int originalSize, int newSize) {
    const float slotsInHeight = Window::Size().y / float(newSize);
    if (newSize == originalSize) return true;
    if (newSize > originalSize) return newSize <= slotSizes.back() && slotsInHeight >= 7.5f;
    return newSize >= slotSizes.front() && (!IsSmallScreen() || slotsInHeight <= 20);
}

std::vector<int> ScreenScale::GetAllowedSlotSizes(int screenHeight) {
    const int original = GetDefaultSizeOfSlotInPixels(screenHeight);
    std::vector<int> allowed;
    for (int i = 0; i < int(slotSizes.size()); i++)
        if (SlotSizeCanBeSetTo(original, slotSizes[std::size_t(i)])) allowed.push_back(i);
    return allowed;  // never empty: the original size itself is allowed
}
int ScreenScale::VerifySlotSizeSetting(int setting, int screenHeight) {
    const auto allowed = GetAllowedSlotSizes(screenHeight);
    return std::find(allowed.begin(), allowed.end(), setting) != allowed.end() ? setting : -1;
}

// --- Sizes in whole pixels

Vector2 ScreenScale::GetSizeInPixels(const Rectangle* rectangle) {
    return rectangle->Size() * rectangle->node->LocalScale();
}
int ScreenScale::GetHeightInPixels(const Rectangle* rectangle) { return Truncated<int>(GetSizeInPixels(rectangle).y); }
void ScreenScale::LocalPositionToRounded(Node* node) {
    const Vector3 place = node->LocalPosition();
    node->SetLocalPosition({RoundHalfToEven(place.x), RoundHalfToEven(place.y), RoundHalfToEven(place.z)});
}
