// Reminds the player of an offer that ends soon.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "features/shop/ShopTree.h"
#include "net/requests/ShopRequests.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/popups/Announce.h"

bool Shop::RemindOfOffer(LimitedOfferType offer) {
    const IapItem product = IapItems::GetItemWithLimitedOfferType(offer);
    if (product.id == iapId::Error) {
        LogError("Could not find IAP for the offer type {}", NameOf(offer));
        return false;
    }
    const TimeSpan left = StaticPlayer::playerData->GetTimeLeftForLimitedOffer(offer);
    Announce({.topic = Text(product.localizationKey),
              .body = Text("OFFER_ENDS_IN_X", {TextManager::ParseTimespan(left, 2, true, true, true, true)}),
              .pictures = {"ui/store/Gem"},
              .yes = Text("SHOW_ME"),
              .no = Text("CLOSE"),
              .onYes = [product] { Shop::Open(ShopTree::CategoryOf(product), product.storeID); }});
    OutgoingMessages::SendLimitedTimeReminderSeen(offer);
    return true;
}
