#include "client/ui/popups/Purse.h"

#include <algorithm>

#include "client/ui/mainmenu/AccountInfoLabel.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"

PrizeFlight Purse::Flight(Currency currency, int count) {
    const bool isGems = currency == Currency::Gem;
    PrizeFlight flight{.picture = UISpriteStorage::GetStoreImages(isGems ? StoreSprites::Gem : StoreSprites::RediDores),
                       .count = std::max(0, count),
                       .sound = SoundType::PrizeAcquired};
    const char* tag = isGems ? "GemCounter" : "ByteCoinCounter";
    const auto isSeen = [](const Node* counter) {
        const Rect screen{0, 0, Window::Size().x, Window::Size().y};
        return counter->IsActive() && screen.Contains(counter->rectangle->OnScreen().Center());
    };
    for (Node* counter : Scenes::FindAllByTag(tag))  // the last one lies on top
        if (isSeen(counter)) flight.target = counter->rectangle;
    // Elsewhere the strip with all that the player owns comes for it.
    AccountInfoLabel* strip = flight.target ? nullptr : AccountInfoLabel::Instance();
    if (strip) {
        strip->DoShowAnimation();
        strip->StartHide();
        flight.target =
            BaseMenuUI::FindGameObject(strip->node, isGems ? "Background/Gems" : "Background/ByteCoins")->rectangle;
    }
    if (isGems && flight.target) flight.counter = flight.target->node->GetComponent<Label>();
    return flight;
}
