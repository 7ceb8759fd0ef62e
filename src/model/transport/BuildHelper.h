// What the server learns of this build.
#pragma once

namespace BuildHelper {
inline constexpr int versionNumber = 93;  // of the protocol; must be the server's own

constexpr const char* GetOsName() {
#if defined(__ANDROID__)
    return "Android";
#elif defined(__APPLE__)
    return "iOS";
#else
    return "Linux";
#endif
}
}  // namespace BuildHelper
