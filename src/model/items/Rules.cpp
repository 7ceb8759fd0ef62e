#include "model/items/Rules.h"

bool IRule::IsJumpModeAllowed(PlayerJumpMode mode) const {
    switch (mode) {
        case PlayerJumpMode::Double: return isDoubleJumpAllowed;
        case PlayerJumpMode::LongJump: return isLongJumpAllowed;
        case PlayerJumpMode::Parachute: return isParachuteAllowed;
        case PlayerJumpMode::Rocket: return isRocketAllowed;
        case PlayerJumpMode::ContinuousJumping: return isContinuousJumpingAllowed;
        case PlayerJumpMode::Triple: return isTripleJumpAllowed;
        default: return true;
    }
}

void IRule::Fields(BSONFields& fields) {
    fields("isDoubleJumpAllowed", isDoubleJumpAllowed)("isLongJumpAllowed", isLongJumpAllowed);
    fields("isParachuteAllowed", isParachuteAllowed)("isRocketAllowed", isRocketAllowed);
    fields("isContinuousJumpingAllowed", isContinuousJumpingAllowed)("isTripleJumpAllowed", isTripleJumpAllowed);
}
