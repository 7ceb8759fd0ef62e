// Outfits like those of real players: clothes, hair, something on the back and in the hand, and shifted skin colours.
// Few of them are alike.
#pragma once
#include <memory>

#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"

inline std::shared_ptr<PlayerData> Dressed(int number) {
    using enum BlockType;
    constexpr BlockType hats[] = {HatCapRed, HatWizard, HatSombrero}, backs[] = {CapeGreen, WingsPixie, JetPackSoda},
                        weapons[] = {WeaponShortSword, WeaponGunAK47, WeaponScythe};
    auto record = std::make_shared<PlayerData>();
    const auto kind = std::size_t(number % 3);
    for (const BlockType item : {HairLongBlonde, ShirtHeart, PantsJeansRed, ShoesSneakersRed, GlovesWhite,
                                 GlassesSunBasic, hats[kind], backs[kind], weapons[kind]})
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item))
            record->hotSpotsBlockTypes[slot] = item;
    record->gender = Gender(number % 2);
    record->skinColorIndex = number % 15;
    return record;
}
