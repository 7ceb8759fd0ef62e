#include "model/config/Device.h"

#include <algorithm>

void ConfigData::SetNotchOffsetFactorBySafeAreaX(float safeAreaX, float screenSizeX) {
    notchOffsetFactor = screenSizeX > 0 ? std::clamp(safeAreaX / screenSizeX, 0.05f, 0.15f) : 0.05f;
}
