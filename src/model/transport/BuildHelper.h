// What the server is told about this build.
#pragma once

namespace BuildHelper {
inline constexpr int versionNumber = 93;  // of the protocol; must match the server's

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
