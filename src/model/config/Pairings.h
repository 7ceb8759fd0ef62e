// The costume that a potion gives, and the background, weather or lighting that an orb sets.
#pragma once
#include <utility>

#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
inline constexpr std::pair<BlockType, BlockType> consumableBlockTypeToCostumeBlockTypePairings[] = {
    {BlockType::PotionWerewolf, BlockType::CostumeWerewolf}};
inline constexpr std::pair<BlockType, LayerBackgroundType> blockTypeToBackgroundTypePairings[] = {
    {BlockType::OrbDesertBackground, LayerBackgroundType::DesertBackground},
    {BlockType::OrbForestBackground, LayerBackgroundType::ForestBackground},
    {BlockType::OrbIceBackground, LayerBackgroundType::IceBackground},
    {BlockType::OrbNightBackground, LayerBackgroundType::NightBackground},
    {BlockType::OrbSpaceBackground, LayerBackgroundType::SpaceBackground},
    {BlockType::OrbStarBackground, LayerBackgroundType::StarBackground},
    {BlockType::OrbCandyBackground, LayerBackgroundType::CandyBackground},
    {BlockType::OrbHalloweenTowerBackground, LayerBackgroundType::HalloweenTowerBackground},
    {BlockType::OrbCemeteryBackground, LayerBackgroundType::CemeteryBackground},
    {BlockType::OrbNetherBackground, LayerBackgroundType::NetherBackground},
    {BlockType::OrbCityBackground, LayerBackgroundType::CityBackground},
    {BlockType::OrbBlueSkyBackground, LayerBackgroundType::BlueSkyBackground},
    {BlockType::OrbJetRaceBackground, LayerBackgroundType::JetRaceBackground}};
inline constexpr std::pair<BlockType, WeatherType> blockTypeToWeatherTypePairings[] = {
    {BlockType::OrbWeatherNone, WeatherType::None},
    {BlockType::OrbWeatherHeavyRain, WeatherType::HeavyRain},
    {BlockType::OrbWeatherPixelTrail, WeatherType::PixelTrail},
    {BlockType::OrbWeatherSandStorm, WeatherType::SandStorm},
    {BlockType::OrbWeatherLightRain, WeatherType::LightRain},
    {BlockType::OrbWeatherLightSnow, WeatherType::LightSnow},
    {BlockType::OrbWeatherSnowStorm, WeatherType::SnowStorm},
    {BlockType::OrbWeatherDeepNether, WeatherType::DeepNether},
    {BlockType::OrbWeatherHalloween, WeatherType::Halloween},
    {BlockType::OrbWeatherHalloweenTower, WeatherType::HalloweenTower},
    {BlockType::OrbWeatherHearts, WeatherType::Hearts},
    {BlockType::OrbWeatherMining, WeatherType::Mining},
    {BlockType::OrbWeatherAuroraBorealis, WeatherType::AuroraBorealis},
    {BlockType::OrbWeatherArmageddon, WeatherType::Armageddon}};
inline constexpr std::pair<BlockType, LightingType> blockTypeToLightingTypePairings[] = {
    {BlockType::OrbLightingNone, LightingType::None},
    {BlockType::OrbLightingDark, LightingType::Dark},
    {BlockType::OrbLightingMining, LightingType::Mining},
    {BlockType::OrbLightingLesserDark, LightingType::LesserDark},
    {BlockType::OrbLightingGreatDark, LightingType::GreatDark}};
}  // namespace ConfigData
