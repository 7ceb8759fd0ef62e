#include "model/config/rules/Npcs.h"

#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/config/rules/Pick.h"
#include "model/config/text/RandomTexts.h"

// --- Information characters

std::vector<InfoType> ConfigData::GetInfoNPCInfoTypeArrayForVantoraStationInfoArea() {
    using enum InfoType;
    return {SuperHero,           Summer,         StPatricks,         Igor,          ValentinesDaySelfie, EasterEggHunt,
            FridayTheThirteenth, PetOwnersDay,   CincoDeMayo,        FourthOfJuly,  FlowersOfSummer,     ThanksGiving,
            Fireworks,           XmasSnowflakes, VantoraAnniversary, ValentinesDay, ChineseNewYear};
}

// Most topics have a look of the same name, and many also an event.
template <class E>
static E OfSameName(InfoType topic, E otherwise) {
    return Named<E>(NameOf(topic)).value_or(otherwise);
}

InfoNPCVisualType ConfigData::GetInfoNPCVisualTypeFromInfoType(InfoType topic) {
    switch (topic) {
        case InfoType::DailyBonus: return InfoNPCVisualType::DailyBonusBot;
        case InfoType::WOTW: return InfoNPCVisualType::WOTWBot;
        case InfoType::ValentinesDaySelfie: return InfoNPCVisualType::MrValentine;
        case InfoType::StPatricks: return InfoNPCVisualType::Leprechaun;
        case InfoType::END_OF_THE_ENUM: return InfoNPCVisualType::HelpBot;
        default: return OfSameName(topic, InfoNPCVisualType::HelpBot);
    }
}

WorldRandomEventType ConfigData::GetWorldRandomEventTypeFromInfoType(InfoType topic) {
    if (topic == InfoType::Igor) return WorldRandomEventType::HalloweenTower;
    if (topic == InfoType::END_OF_THE_ENUM) return WorldRandomEventType::None;
    return OfSameName(topic, WorldRandomEventType::None);
}

WorldFakeRandomEventType ConfigData::GetWorldFakeRandomEventTypeFromInfoType(InfoType topic) {
    if (topic == InfoType::END_OF_THE_ENUM) return WorldFakeRandomEventType::None;
    return OfSameName(topic, WorldFakeRandomEventType::None);
}

std::string ConfigData::GetInfoNPCRandomText(InfoNPCVisualType look, const std::string& playerName, bool hasVIP) {
    if (look != InfoNPCVisualType::VIP) return "";
    const std::string line = TextManager::GetRandomText(hasVIP ? "RANDOM_TEXT_VIPINFONPC_HASVIP_"
                                                               : "RANDOM_TEXT_VIPINFONPC_DOESNOTHAVEVIP_");
    return FillIn(line, {playerName});
}

// --- Vendors and altars

std::vector<std::string> ConfigData::GetVendorNPCVisualTypesStringList() {
    std::vector<std::string> names;
    for (int i = 0; i < int(VendorNPCVisualLookType::END_OF_THE_ENUM); i++)
        names.emplace_back(NameOf(VendorNPCVisualLookType(i)));
    return names;
}
std::vector<std::string> ConfigData::GetVendorNPCDirectionsStringList() { return {"Right", "Left"}; }

std::string ConfigData::GetVendorNPCRandomText(VendorNPCVisualLookType look) {
    if (look == VendorNPCVisualLookType::NetherWorldVendor)
        return TextManager::GetRandomText("RANDOM_TEXT_NETHERVENDOR_");
    if (look == VendorNPCVisualLookType::VantoraStationNetherVendor)
        return TextManager::GetRandomText("RANDOM_TEXT_VANTORASTATIONNETHER_");
    return "";
}

VendorNPCVisualLookType ConfigData::GetAltarVisualLookType(BlockType altar) {
    return Pick(altar,
                {{BlockType::OldAltar, VendorNPCVisualLookType::OldAltar},
                 {BlockType::SuperHeroAltar, VendorNPCVisualLookType::SuperHeroAltar}},
                VendorNPCVisualLookType::DemonAltar);
}
std::vector<VendorNPCCatalog> ConfigData::GetAltarCatalogs(BlockType altar) {
    return {VendorNPCCatalog(GetAltarVisualLookType(altar))};
}

// --- Music

static constexpr std::int32_t musicOrder[] = {0, 1, 2, 3, 4, 5, 6, 7, 16, 18, 10, 11, 13, 8, 9, 24, 25, 26, 27};

static std::int32_t StepThroughMusic(std::int32_t from, std::size_t step) {
    const auto place = std::find(std::begin(musicOrder), std::end(musicOrder), from);
    if (place == std::end(musicOrder)) return 0;
    return musicOrder[(std::size_t(place - musicOrder) + step) % std::size(musicOrder)];
}
std::int32_t ConfigData::GetNextMusicIndexForPlayerMusicPlayer(std::int32_t currentIndex) {
    return StepThroughMusic(currentIndex, 1);
}
std::int32_t ConfigData::GetPreviousMusicIndexForPlayerMusicPlayer(std::int32_t currentIndex) {
    return StepThroughMusic(currentIndex, std::size(musicOrder) - 1);
}

std::int32_t ConfigData::GetMusicRealIndex(std::int32_t savedIndex) {
    if (savedIndex == 7) return 13;
    if (savedIndex == 13) return 7;
    return savedIndex >= 1 && savedIndex <= 27 ? savedIndex : 0;
}

std::int32_t ConfigData::GetMusicIndexFromWorldRandomEventType(WorldRandomEventType event) {
    switch (event) {
        case WorldRandomEventType::StPatricks: return 14;
        case WorldRandomEventType::Summer: return 15;
        case WorldRandomEventType::HalloweenTower: return 19;
        default: return 0;
    }
}
