#include "client/world/InfoTopics.h"

#include "model/config/rules/Npcs.h"
#include "model/data/EventDates.h"
#include "model/data/InfoGivers.h"
#include "model/items/NPCs.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
bool HasEvent(InfoType topic) {
    return ConfigData::GetWorldRandomEventTypeFromInfoType(topic) != WorldRandomEventType::None ||
           ConfigData::GetWorldFakeRandomEventTypeFromInfoType(topic) != WorldFakeRandomEventType::None;
}
bool IsCurrent(InfoType topic) {
    const WorldRandomEventType event = ConfigData::GetWorldRandomEventTypeFromInfoType(topic);
    if (event != WorldRandomEventType::None) return PlayerPresenter::Current().IsWorldRandomEventActive(event);
    return !HasEvent(topic) || EventDates::IsEventActive(ConfigData::GetWorldFakeRandomEventTypeFromInfoType(topic));
}

// Distributes the current topics among the hub's numbered characters.
void ShareOutInHub(World& world) {
    std::vector<IInfoNPC*> characters;
    for (const Vector2i p : world.GetMapPointsOfBlockType(BlockType::InfoNPC))
        if (auto* character = As<IInfoNPC>(world.GetWorldItemData(p)); character && character->indexNumber > 0)
            characters.push_back(character);
    std::ranges::stable_sort(characters, {}, &IInfoNPC::indexNumber);
    auto next = characters.begin();
    for (const InfoType topic : ConfigData::GetInfoNPCInfoTypeArrayForVantoraStationInfoArea()) {
        if (next == characters.end()) return;
        if (!InfoGivers::GetInfoGiver(topic) || !HasEvent(topic) || !IsCurrent(topic)) continue;
        (*next)->infoType = int(topic);
        (*next++)->infoNPCVisualLookType = int(ConfigData::GetInfoNPCVisualTypeFromInfoType(topic));
    }
    for (; next != characters.end(); ++next) (*next)->infoType = int(InfoType::END_OF_THE_ENUM);
}
}  // namespace

void InfoTopics::Update(World& world) {
    const PlayerData* record = StaticPlayer::playerData;
    if (record && record->currentWorldType == WorldType::VantoraStation) ShareOutInHub(world);
    const std::vector<Vector2i> places = world.GetMapPointsOfBlockType(BlockType::InfoNPC);
    for (const Vector2i p : places) {
        const auto* character = As<IInfoNPC>(world.GetWorldItemData(p));
        if (!character) continue;
        const auto topic = InfoType(character->infoType);
        const bool isOver =
            topic == InfoType::END_OF_THE_ENUM || (InfoGivers::GetInfoGiver(topic) && !IsCurrent(topic));
        if (isOver) world.SetBlock(BlockType::None, p);  // on this client only
    }
}

bool InfoTopics::HasSomethingToSay(const World& world, Vector2i character) {
    const auto* record = As<IInfoNPC>(world.GetWorldItemData(character));
    return record && InfoGivers::GetInfoGiver(InfoType(record->infoType));
}
