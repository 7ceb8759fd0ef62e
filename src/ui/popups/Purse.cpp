/*
 * Describes a flight of gems or coins to the counter on screen: picture, count, sound and landing
 * place.
 */
#include "ui/popups/Purse.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "ui/sprites/UISpriteStorage.h"

PrizeFlight Purse::Flight(Currency currency, int count) {
    const bool isGems = currency == Currency::Gem;
    PrizeFlight flight{.picture = UISpriteStorage::GetStoreImages(isGems ? StoreSprites::Gem : StoreSprites::RediDores),
                       .count = std::max(0, count),
                       .sound = SoundType::PrizeAcquired};
    // The last one lies on top.
    for (Node* counter : Scenes::FindAllByTag(isGems ? "GemCounter" : "ByteCoinCounter"))
        if (counter->IsActive()) flight.target = counter->rectangle;
    // Gems alone pass on their label. When no counter is active, target and label both stay unset.
    if (isGems && flight.target) flight.counter = flight.target->node->GetComponent<Label>();
    return flight;
}
