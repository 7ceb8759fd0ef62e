#include "Palette.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <string>

namespace {
constexpr Color Hex(std::uint32_t rgb) {
    return {std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), 255};
}
constexpr Ramp Make(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d, std::uint32_t e,
                    std::uint32_t f) {
    return {{Hex(a), Hex(b), Hex(c), Hex(d), Hex(e), Hex(f)}};
}

const std::map<std::string, Ramp, std::less<>> ramps = {
    {"black", Make(0x14121c, 0x1d1b29, 0x2a2937, 0x3a3a4b, 0x565a6e, 0x7e8496)},
    {"grey", Make(0x2a2937, 0x3a3a4b, 0x565a6e, 0x7e8496, 0xa7aeb9, 0xd3d8da)},
    {"white", Make(0x565a6e, 0x7e8496, 0xa7aeb9, 0xd3d8da, 0xf4f3ea, 0xffffff)},
    {"steel", Make(0x1d1b29, 0x3a3a4b, 0x565a6e, 0x8d9db0, 0xbfd0d8, 0xf4f3ea)},
    {"stone", Make(0x2b2630, 0x4a434b, 0x6b6266, 0x8f8580, 0xb4aa9c, 0xd8cfbb)},
    {"bone", Make(0x6b6266, 0x8f8580, 0xb4aa9c, 0xe3d9bf, 0xf4f3ea, 0xffffff)},
    {"soil", Make(0x2a1820, 0x42262a, 0x5f3a33, 0x80513c, 0xa06c49, 0xc08c5c)},
    // With little contrast, for ground that covers half of the screen.
    {"earth", Make(0x3d2427, 0x633f31, 0x7a4e38, 0x86583d, 0x926343, 0xb08458)},
    {"dune", Make(0x8f6240, 0xcba566, 0xdbb975, 0xe2c27f, 0xe8ca8a, 0xf4e0aa)},
    {"drift", Make(0x6f84a8, 0xb4c8e0, 0xd2e0ee, 0xe2ecf4, 0xf0f6fa, 0xffffff)},
    {"frost", Make(0x50506c, 0x7d809e, 0x9094b0, 0x9ca0ba, 0xaaaec8, 0xd0d6e8)},
    {"glacier", Make(0x4a6a90, 0x7aa4c4, 0x8db6d2, 0x9cc4dc, 0xb2d6e8, 0xe6f6fb)},
    {"clay", Make(0x85583c, 0xb08054, 0xc29362, 0xcea06d, 0xd8ac79, 0xebca9c)},
    {"amethyst", Make(0x2b1a48, 0x4a2f74, 0x593a88, 0x644493, 0x70509f, 0x9b7cc6)},
    {"slate", Make(0x1b1a29, 0x272739, 0x323449, 0x3c4058, 0x4a506a, 0x687090)},
    {"wood", Make(0x2f1b22, 0x59322c, 0x824b34, 0xab6c3e, 0xcf9450, 0xecc27c)},
    {"sand", Make(0x824b34, 0xa87847, 0xcda05c, 0xe8c985, 0xf6e2a8, 0xfff6d4)},
    {"skin", Make(0x5f3a33, 0x9a5a44, 0xc98562, 0xeab08a, 0xfad0ac, 0xffe9cf)},
    {"blush", Make(0x5f3a33, 0x9a5a44, 0xd07a68, 0xee9a84, 0xfab8a0, 0xffdcc8)},
    {"red", Make(0x3a1226, 0x6e1a31, 0xa42a38, 0xd3453f, 0xee7558, 0xfbb08a)},
    {"orange", Make(0x59322c, 0x9a3d28, 0xcc5f26, 0xee8a2f, 0xfab74f, 0xfde28a)},
    {"yellow", Make(0x6f4029, 0xab6c1f, 0xd99a23, 0xf5c63a, 0xfde26a, 0xfff6b8)},
    {"gold", Make(0x59322c, 0x8f5a20, 0xc58a22, 0xf0bd3a, 0xfde26a, 0xfffbd9)},
    {"leaf", Make(0x1b2b2c, 0x28493a, 0x3a7040, 0x58994a, 0x8cc255, 0xc8e375)},
    {"green", Make(0x132f35, 0x1c5441, 0x2c7d48, 0x45ab50, 0x84d467, 0xcdf29b)},
    {"teal", Make(0x12283c, 0x174b5c, 0x1f7578, 0x34a694, 0x6fd3b0, 0xbdf3d2)},
    {"cyan", Make(0x1b3558, 0x27608c, 0x348fb8, 0x56c3dc, 0x9ae7ec, 0xdcfbf6)},
    {"blue", Make(0x191a42, 0x26307a, 0x3150ad, 0x4179d9, 0x6aabf0, 0xaedcfb)},
    {"purple", Make(0x221340, 0x40226b, 0x643596, 0x8c52c0, 0xb681df, 0xe0b8f4)},
    {"pink", Make(0x571b4c, 0x93306c, 0xc94c88, 0xed7ba6, 0xfbabc2, 0xfedbe0)},
    {"coat", Make(0x565656, 0x8c8c8c, 0xc0c0c0, 0xe8e8e8, 0xfafafa, 0xffffff)},  // the game gives it its colour
    {"ink", Make(0x14121c, 0x14121c, 0x14121c, 0x1d1b29, 0x2a2937, 0x3a3a4b)},
};
}  // namespace

const Ramp* FindRamp(std::string_view name) {
    const auto found = ramps.find(name);
    return found == ramps.end() ? nullptr : &found->second;
}

Color Mix(Color a, Color b, float part) {
    const auto mix = [&](int from, int to) {
        return std::uint8_t(std::clamp(float(from) + float(to - from) * part, 0.f, 255.f));
    };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

const Ramp* MakeRamp(Color base) {
    static std::mutex mutex;
    static std::map<std::uint32_t, Ramp> made;  // never removed, as pixels point to them
    constexpr Color night = Hex(0x1a1434), sun = Hex(0xfff6d4);
    const std::lock_guard lock(mutex);
    return &made.try_emplace(std::uint32_t(base.r << 16 | base.g << 8 | base.b),
                             Ramp{{Mix(base, night, 0.72f), Mix(base, night, 0.5f), Mix(base, night, 0.24f), base,
                                   Mix(base, sun, 0.26f), Mix(base, sun, 0.55f)}})
                .first->second;
}
