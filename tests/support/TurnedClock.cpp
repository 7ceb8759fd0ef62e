// A system clock that keeps being changed: an hour back, twenty minutes forward, and right again. Programs that preload
// this library have to cope with that.
#include <ctime>
#include <dlfcn.h>

extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    static const auto tell = reinterpret_cast<int (*)(clockid_t, timespec*)>(dlsym(RTLD_NEXT, "clock_gettime"));
    constexpr std::time_t turns[] = {0, -60 * 60, 20 * 60}, secondsBetween = 5;
    const int result = tell(clock, time);
    timespec sinceStart{};
    if (clock == CLOCK_REALTIME && tell(CLOCK_MONOTONIC, &sinceStart) == 0)
        time->tv_sec += turns[sinceStart.tv_sec / secondsBetween % 3];
    return result;
}
