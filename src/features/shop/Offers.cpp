// Popups that the shop opens by itself: an offer that ends soon, and the kit for a new home.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/looks/AvatarCopy.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/store/Purchaser.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/Figure.h"
#include "features/shop/ShopTree.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/requests/ShopRequests.h"

namespace {
std::string TimeLeftOf(LimitedOfferType offer) {
    const TimeSpan left = StaticPlayer::playerData->GetTimeLeftForLimitedOffer(offer);
    return Text("OFFER_ENDS_IN_X", {TextManager::ParseTimespan(left)});
}

// --- The two badges: what the product contains, or why it is worth its price

std::string GemsBadge(const IapItem& product) {
    return Text("X_GEMS", {TextManager::SeparateThousandsWithSpaces(product.gemAmount)});
}
std::string VIPBadge(const IapItem& product) {
    return Text("VIP") + "\n" + Text("FOR_X_DAYS", {std::to_string(product.vipAmount)});
}
std::string ItemBadge(const IapItem& product) {
    return "<size=75%>" + Text("SPECIAL_ITEM") + ":</size>\n" + TextManager::GetBlockTypeName(product.itemType);
}

std::pair<std::string, std::string> BadgesOf(const IapItem& product) {
    if (product.id == iapId::VipStarter) return {VIPBadge(product), Text("X_PERCENT_VALUE", {"500"})};
    if (product.id == iapId::VipTriggered) return {VIPBadge(product), Text("HALF_PRICE")};
    const bool isWeapon = InventoryKey(product.itemType).itemType == InventoryItemType::Weapon;
    switch (product.type) {
        case iapType::Gems: return {GemsBadge(product), Text("SPECIAL_OFFER")};
        case iapType::VIP: return {Text("IAP_VIP_OFFER"), ""};
        case iapType::GemsAndVIP: return {GemsBadge(product), VIPBadge(product)};
        case iapType::GemsAndItems: return {GemsBadge(product), ItemBadge(product)};
        case iapType::VIPAndItems: return {VIPBadge(product), ItemBadge(product)};
        case iapType::Items: return {Text(isWeapon ? "IAP_WEAPON_OFFER" : "IAP_ITEM_OFFER"), ItemBadge(product)};
        default: return {};
    }
}

// Shows the player with the contents of the offer.
class LimitedOfferMainMenuPopupUI : public QueuedPopupUI<IapItem> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            const IapItem product = *request;
            Close();
            Shop::Open(ShopTree::CategoryOf(product), product.storeID);
        });
        OnPress("NegativeButton", &LimitedOfferMainMenuPopupUI::Close);
    }
    void OnMisclick() override {}
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", Text(request->localizationKey));
        SetLabel("TimeLeftText", TimeLeftOf(request->limitedOfferType));
        const auto [left, right] = BadgesOf(*request);
        for (const auto& [badge, text] : {std::pair("Stage/Left", left), std::pair("Stage/Right", right)}) {
            SetLabel(std::string(badge) + "/Text", text);
            FindGameObject(badge)->SetActive(!text.empty());
        }
        const bool isBundle = request->itemAmount > 0;
        SetLabel("PositiveButton/PositiveText", Text(isBundle ? "GET_SPECIAL_BUNDLE" : "GET_VALUE_PACK") + "\n" +
                                                    Purchaser::GetLocalizedPrice(*request));
        SetLabel("NegativeButton/NegativeText", Text("NO_THANKS"));
        ShowPicture();
        AudioManager::Play(SoundType::ClaimPrizeShow);
    }

private:
    void ShowPicture() {
        PlayerFaceData looks = LooksOf(*StaticPlayer::playerData);
        const auto slots = WearableHotSpotsValidity::GetWearableHotSpots(request->itemType);
        for (const AnimationHotSpots slot : slots) looks.hotSpotsBlockTypes[slot] = request->itemType;
        FindComponent<Figure>("Stage/Figure")->Avatar().Wear(looks);
        Image* item = FindComponent<Image>("Stage/Item");
        ItemPictures::Set(item, slots.empty() ? InventoryKey(request->itemType) : InventoryKey());
        if (request->vipAmount > 0) item->SetSprite("ui/store/VIP_GOLD");
        item->node->SetActive(item->sprite != nullptr);
    }
};
const ScreenMaker<LimitedOfferMainMenuPopupUI> ENTRY{Screen::LimitedOfferMainMenuPopupUI};
}  // namespace

bool Shop::RemindOfOffer(LimitedOfferType offer) {
    const IapItem product = IapItems::GetItemWithLimitedOfferType(offer);
    if (product.id == iapId::Error) {
        LogError("Could not find IAP for the offer type {}", NameOf(offer));
        return false;
    }
    LimitedOfferMainMenuPopupUI::Queue(Screen::LimitedOfferMainMenuPopupUI, product);
    MetriskAnalytics::TrackLimitedOfferShown(offer);
    OutgoingMessages::SendLimitedTimeReminderSeen(offer);
    return true;
}

// --- A home for a new world

void Shop::OfferFreeHomeKit() {
    constexpr const char* popup = "homeKitPopup";
    const std::string kit = TextManager::GetItemPackTitle("HomeKit");
    MetriskAnalytics::TrackFTUEButtonChoice(popup, "open");
    CustomIconPurchaseUI::Show({.icon = Sprites::Find("ui/shop/Present"),
                                .header = Text("GET_FREE_X", {kit}),
                                .body = TextManager::GetItemPackDesc("HomeKit"),
                                .positiveText = Text("CLAIM"),
                                .positiveAction =
                                    [popup] {
                                        MetriskAnalytics::TrackFTUEButtonChoice(popup, "openShop");
                                        Shop::Open("Kits", "HomeKit");
                                    },
                                .negativeAction = [popup] { MetriskAnalytics::TrackFTUEButtonChoice(popup, "close"); },
                                .info = Text("DO_YOU_WANT_TO_GET_FREE_X_NOW", {"<#5DF060>" + kit + "</color>"})});
}
