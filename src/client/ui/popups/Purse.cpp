#include "client/ui/popups/Purse.h"

#include <algorithm>

#include "client/ui/mainmenu/AccountInfoLabel.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/text/TextFormats.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
// Shows how much the player has, while it is visible.
class Counter : public Component {
    Signal<int>& Changed() const {
        return IsOfGems() ? PlayerData::gemAmountChangedNew : PlayerData::rediDoreAmountChanged;
    }
    bool IsOfGems() const { return node->tag == "GemCounter"; }
    void Show(int amount) { GetComponent<Label>()->SetText(TextManager::SeparateThousandsWithSpaces(amount)); }
    void OnEnable() override {
        Changed().Add(this, [this](int amount) { Show(amount); });
        if (const PlayerData* player = StaticPlayer::playerData) Show(IsOfGems() ? player->gems : player->bc);
    }
    void OnDisable() override { Changed().Remove(this); }
};
const LayoutWord ENTRY{"counts", [](Node& piece, const Words&) { piece.GetOrAddComponent<Counter>(); }};

// Shows the strip with the player's name and money for it.
Rectangle* InStrip(const char* path) {
    AccountInfoLabel* strip = AccountInfoLabel::Instance();
    if (!strip) return nullptr;
    strip->DoShowAnimation();
    strip->StartHide();
    return BaseMenuUI::FindGameObject(strip->node, path)->rectangle;
}
}  // namespace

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
    for (Node* counter : Scenes::FindAllByTag(tag))  // the last one is on top
        if (isSeen(counter)) flight.target = counter->rectangle;
    if (!flight.target) flight.target = InStrip(isGems ? "Background/Gems" : "Background/ByteCoins");
    if (isGems && flight.target) flight.counter = flight.target->node->GetComponent<Label>();
    return flight;
}

PrizeFlight Purse::FlightToAccount(const Sprite* badge) {
    return {.picture = badge,
            .sound = SoundType::PrizeAcquired,
            .target = InStrip("Background/Name"),
            .growth = 0.5f,
            .secondsOfGrowth = 0.05f};
}
