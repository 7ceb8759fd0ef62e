// Presents and pouches that the player has opened.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/popups/Ask.h"
#include "features/rewards/Rewards.h"
#include "features/rewards/TreasureChest.h"
#include "features/shop/Shop.h"
#include "model/config/rules/Consumables.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/world/CollectableData.h"

using namespace MessageReading;

namespace {
void SayThatItFailed() {
    Ask({.topic = Text("ERROR"), .body = Text("OOPS_ERROR"), .mode = PopupMode::JustClose});
    AudioManager::Play(SoundType::PurchaseFail);
}

void HandleOpenPresent(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false) || !message.ContainsKey(NetStrings::CollectableData))
        return SayThatItFailed();
    const InventoryKey present = Item(message);
    const CollectableData content(message[NetStrings::CollectableData].objectValue());
    if (Get(message, NetStrings::InventoryStackFULL, false)) LogInfo("Lost items due to full stack!");
    Me().RemoveItemsFromInventory(present);
    Me().AddItemToInventory(content.GetInventoryKey(), content.amount, content.inventoryData);
    AudioManager::Play(SoundType::PurchaseSuccess);
    Shop::ShowWon({{content.GetInventoryKey(), content.amount}});
}

void HandleOpenTreasure(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) {
        TreasureChest::OfferAgain();
        return SayThatItFailed();
    }
    const InventoryKey pouch = Item(message);
    if (ConfigData::IsConsumableTreasureChest(pouch.blockType)) return TreasureChest::Book(message);
    const int gems = ConfigData::GetTreasurePouchRewardAmount(pouch.blockType);
    if (gems == 0) return;
    Me().RemoveItemsFromInventory(pouch);
    Me().AddGems(gems);
    MetriskAnalytics::TrackGemClaim(NameOf(pouch.blockType), gems);
    GenericClaimPopupUI::Show({.reward = RewardClaimType::Gems,
                               .amount = gems,
                               .topic = TextManager::GetBlockTypeOrSeedName(pouch),
                               .positiveText = Text("CLAIM"),
                               .hasFanfare = true});
}

const MessageTable ENTRY{{"OpenPresent", Needs::World, HandleOpenPresent},
                         {"OpenTreasure", Needs::World, HandleOpenTreasure}};
}  // namespace
