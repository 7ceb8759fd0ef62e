#include "model/config/rules/WornItems.h"

#include "model/config/Avatar.h"
#include "model/config/text/RandomTexts.h"
#include "model/config/text/TextManager.h"
#include "model/world/BlockSet.h"

using enum BlockType;

float ConfigData::GetSwimSpeedMultiplierIncrease(BlockType worn) {
    switch (worn) {
        case ShoesFlippersBlue:
        case ShoesFlippersRed:
        case ShoesFlippersGold:
        case ShoesFlippersGreen: return 0.2f;
        case BackSharkFin:
        case PantsSnake: return 0.4f;
        case PantsMermaid: return 0.6f;
        default: return 0;
    }
}

float ConfigData::GetOxygenConsumptionSpeedMultiplier(BlockType worn) {
    switch (worn) {
        case HatHelmetOldDiveSuit: return 0.25f;
        case MaskScubagear: return 0.5f;
        case MaskSnorkelBlue:
        case MaskSnorkelRed:
        case MaskSnorkelGold:
        case MaskSnorkelGreen: return 0.8f;
        default: return 1;
    }
}

bool ConfigData::ShouldPlayBlockTakeHitAudio(BlockType weapon, BlockType hitBlock) {
    static constexpr BlockSet waterGuns{WeaponGunWaterSmall, WeaponGunWaterMedium, WeaponGunWaterLarge};
    return hitBlock == SaunaStove || !waterGuns.Contains(weapon);
}

BlockDirection ConfigData::GetBlockDirectionByGravityMode(GravityMode mode) {
    return mode == GravityMode::High  ? BlockDirection::Up
           : mode == GravityMode::Low ? BlockDirection::Down
                                      : BlockDirection::None;
}

float ConfigData::GetPlayerHitOtherPlayerVelocityChangeSpeed(BlockType weapon) {
    return weapon == WeaponShoutGun ? 7.2f : playerHitOtherPlayerVelocityChangeSpeed;
}
float ConfigData::GetPlayerHitOtherPlayerVelocityMax(BlockType weapon) {
    return weapon == WeaponShoutGun ? 1.8f : playerHitOtherPlayerVelocityMax;
}

static const char* HitTextsOf(BlockType weapon) {
    return weapon == WeaponSwordHeartBreaker ? "RANDOM_TEXT_HEARTBREAKER_"
           : weapon == WeaponInsultingBat    ? "RANDOM_TEXT_INSULTING_"
                                             : nullptr;
}
int ConfigData::GetRandomHitTextIndex(BlockType weapon) {
    const char* texts = HitTextsOf(weapon);
    return texts ? TextManager::GetRandomTextIndex(texts) : -1;
}
std::string ConfigData::GetRandomHitText(BlockType weapon, int index) {
    const char* texts = HitTextsOf(weapon);
    const std::string key = texts ? texts + std::to_string(index) : "";
    return TextManager::LocalizationKeyExists(key) ? Text(key) : "";  // chosen by the attacker's client
}
