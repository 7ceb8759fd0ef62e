#include "model/player/Armor.h"

#include <algorithm>

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/PlayerData.h"

EnemyElements ProtectionOf(const HotSpots& worn) {
    EnemyElements sum;
    for (auto each = worn.begin(); each != worn.end(); ++each) {
        if (ConfigData::GetBlockTypeInventoryItemType(*each) == InventoryItemType::Weapon ||
            std::find(worn.begin(), each, *each) != each)
            continue;
        sum.physical += ConfigData::GetArmor(*each);
        sum.fire += ConfigData::GetFireElement(*each);
        sum.water += ConfigData::GetWaterElement(*each);
        sum.earth += ConfigData::GetEarthElement(*each);
        sum.air += ConfigData::GetAirElement(*each);
        sum.light += ConfigData::GetLightElement(*each);
        sum.dark += ConfigData::GetDarkElement(*each);
    }
    return sum;
}

EnemyElements ProtectionOf(const PlayerData& player) {
    EnemyElements sum = ProtectionOf(player.hotSpotsBlockTypes);
    if (ConfigData::HasPerk(&player, PerksType::Armorer)) sum.physical += PerkData::armorer;
    if (ConfigData::HasPerk(&player, PerksType::ElementalArmor))
        for (std::int32_t* element : {&sum.fire, &sum.water, &sum.earth, &sum.air, &sum.light, &sum.dark})
            *element += PerkData::elementalArmor;
    return sum;
}

int HarmThrough(const EnemyElements& harm, const EnemyElements& protection) {
    const auto left = [&](std::int32_t EnemyElements::*element) {
        return std::max(0, harm.*element - protection.*element);
    };
    return left(&EnemyElements::physical) + left(&EnemyElements::fire) + left(&EnemyElements::water) +
           left(&EnemyElements::earth) + left(&EnemyElements::air) + left(&EnemyElements::light) +
           left(&EnemyElements::dark);
}
