// The server's answers about the wishing well and the sword in the stone.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextFormats.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/world/CollectableData.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr float fallSeconds = 2;  // until the coin has reached the water
constexpr SoundType prizeSounds[] = {SoundType::WishingWellPrize1, SoundType::WishingWellPrize2,
                                     SoundType::WishingWellPrize3, SoundType::WishingWellPrize4,
                                     SoundType::WishingWellPrize5, SoundType::WishingWellPrize6,
                                     SoundType::WishingWellPrize7};

void ShowPrize(Vector2i well, bool isOurs, int coins, int effect) {
    if (isOurs && coins == 0) Notify(NotificationType::YouDidNotWinAnything, well);
    if (isOurs && coins > 0) {
        Notify(NotificationType::YouWonRediDores, well, {TextManager::SeparateThousandsWithSpaces(coins)});
        Me().ConsumePendingRediDores(coins);
    }
    if (isOurs) FreeSpaceController::ForceUpdate();
    constexpr const char* splashes[] = {"WellSplash", "WellCoins",   "WellCoins",  "WellCoins",
                                        "WellCoins",  "WellFortune", "WellFortune"};
    if (coins < 1 || effect < 1 || effect > int(std::size(prizeSounds))) return;
    ParticleManager::Play(splashes[effect - 1], WorldController::ConvertMapPointToWorldPoint(well));
    AudioManager::Play(prizeSounds[effect - 1], Controller().DistanceFromPlayer(well));
}

void HandleWell(const BSONObject& message) {
    if (Item(message).blockType != BlockType::FantasyWell) return;
    const bool isOurs = IsLocal(Id(message));
    const int coins = Get(message, NetStrings::RediDoreAmount, 0), effect = Get(message, NetStrings::Count, 1);
    if (!Get(message, NetStrings::Success, false)) {
        if (!isOurs) return;
        Me().AddRediDores(coins);
        if (message.ContainsKey(NetStrings::PosX))  // somebody else has just thrown one
            Notify(NotificationType::ItemInUse, MapPoint(message));
        return FreeSpaceController::ForceUpdate();
    }
    if (isOurs) NimbusAnalyticsHelper::TrackWishingWellRoll(effect);
    if (isOurs && coins > 0) Me().AddPendingRediDores(coins);
    if (coins < 0 || !message.ContainsKey(NetStrings::PosX)) return;
    const Vector2i well = MapPoint(message);
    Controller().CallLater(fallSeconds, [=] { ShowPrize(well, isOurs, coins, effect); });
}

// Everybody sees the result; the rest is for the player who has pulled.
void HandleSword(const BSONObject& message) {
    const bool isOurs = IsLocal(Id(message)), isPulled = Get(message, NetStrings::Success, false),
               hasPlace = message.ContainsKey(NetStrings::PosX);
    if (isPulled && !message.ContainsKey(NetStrings::CollectableData)) return;
    if (isOurs && hasPlace)
        Notify(isPulled ? NotificationType::SwordInStoneSuccess : NotificationType::SwordInStoneFail,
               MapPoint(message));
    if (!isPulled) {
        if (isOurs) FreeSpaceController::ForceUpdate();
        return;
    }
    const CollectableData sword(message[NetStrings::CollectableData].objectValue());
    if (hasPlace && sword.blockType == BlockType::WeaponSwordCalibur)
        ParticleManager::Play("SwordPulled", WorldController::ConvertMapPointToWorldPoint(MapPoint(message)));
    AudioManager::Play(SoundType::SwordInStoneSuccess, sword.blockType,
                       hasPlace && !isOurs ? Controller().DistanceFromPlayer(MapPoint(message)) : 0);
    if (!isOurs) return;
    Me().GiveExperience(Get(message, "XP", 0));
    Me().AddItemToInventory(sword.GetInventoryKey(), sword.amount, sword.inventoryData);
}

const MessageTable ENTRY{{"DBC", Needs::World, HandleWell}, {"PullSwordInStone", Needs::World, HandleSword}};
}  // namespace
