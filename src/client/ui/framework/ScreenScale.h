// How large things are on this screen. Layouts are drawn for a screen 1,536 pixels high at 264 dots an inch; the
// factors here adapt them to the actual one. Item slots have one of four sizes, so that their pixel art stays sharp.
#pragma once
#include <array>
#include <vector>

#include "engine/ui/Rectangle.h"

struct ScreenScale {
    // --- Factors
    static float dpi();
    static float dpiFactorRaw();  // the reference height divided by this screen's height, in inches
    static float dpiFactor();     // its fourth root
    static float globalScaleFactor();
    static float globalScaleFactorForFloatElements() { return globalScaleFactor(); }
    static float globalScaleFactorForButtons();
    static float globalScaleFactorForMenus();
    static bool IsSmallScreen();  // less than 7 inches across
    static float CalculateLinearScaleFactor(int minHeight, int targetHeight, int screenHeight, float minScale,
                                            float targetScale);

    // --- Item slots, in pixels; the player's choice is an index into `slotSizes`, or -1
    static constexpr std::array<int, 4> slotSizes{64, 96, 128, 160};
    static int GetDefaultSizeOfSlotInPixels(int height);
    static int GetSizeOfSlotInPixels(int height);
    static int GetSizeOfSlotInPixelsForTabletUI(int height);
    static bool SlotSizeCanBeSetTo(int originalSize, int newSize);
    static std::vector<int> GetAllowedSlotSizes(int screenHeight);    // indices
    static int VerifySlotSizeSetting(int setting, int screenHeight);  // -1 for one that this screen doesn't allow

    // --- Sizes in whole pixels
    static Vector2 GetSizeInPixels(const Rectangle* rectangle);
    static int GetHeightInPixels(const Rectangle* rectangle);
    static void LocalPositionToRounded(Node* node);
};
