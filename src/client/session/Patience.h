// How long the client waits for an answer that may never come, in seconds.
#pragma once

namespace Patience {
inline constexpr float usual = 15;     // then a list, a screen or the loading screen says that there is none
inline constexpr float spinning = 20;  // while a wheel turns, or a chest shakes, until the prize is known
}  // namespace Patience
