// For an operation that is declared, called, and not built yet: logs its name once.
//     void Player::Dance() { NotBuilt("Player::Dance"); }
#pragma once
#include <set>

#include "base/Log.h"

inline void NotBuilt(const char* name) {
    static std::set<const char*> known;
    if (known.insert(name).second) LogWarning("not built yet: {}", name);
}
