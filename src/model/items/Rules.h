// Bots that announce what a world's owner allows visitors to do.
#pragma once
#include "model/config/ItemTypes.h"
#include "model/items/WorldItemBase.h"

struct IRule : WorldItemBase {
    bool isDoubleJumpAllowed = false, isLongJumpAllowed = false, isParachuteAllowed = false, isRocketAllowed = false;
    bool isContinuousJumpingAllowed = false, isTripleJumpAllowed = false;

    bool IsJumpModeAllowed(PlayerJumpMode mode) const;

protected:
    void Fields(BSONFields& fields) override;
};

struct IRuleWeapon : WorldItemBase {
    bool isWeaponAllowed = false;
    std::int32_t allowedRange = 2;

    bool IsWeaponAllowed(BlockType inHand) const {
        return isWeaponAllowed || inHand == BlockType::None || inHand == BlockType::WeaponWiringTool;
    }

protected:
    void Fields(BSONFields& fields) override {
        fields("isWeaponAllowed", isWeaponAllowed)("allowedRange", allowedRange);
    }
};

struct IRulePotion : WorldItemBase {
    bool isPotionsAllowed = false;

protected:
    void Fields(BSONFields& fields) override { fields("isPotionsAllowed", isPotionsAllowed); }
};

struct IRuleMount : WorldItemBase {
    bool isFlyingMountAllowed = false, isTemporaryMountOn = false;

protected:
    void Fields(BSONFields& fields) override {
        fields("isFlyingMountAllowed", isFlyingMountAllowed)("isTemporaryMountOn", isTemporaryMountOn);
    }
};
