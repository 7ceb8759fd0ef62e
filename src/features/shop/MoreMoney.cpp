// The player can't pay: the popup that says so, and leads to where gems and byte coins are sold.
#include <cmath>

#include "client/audio/AudioManager.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/shop/MainMenuShop.h"
#include "features/shop/Purchases.h"
#include "model/config/text/TextManager.h"

namespace {
struct MoreMoney {
    Currency currency = Currency::Gem;
    std::string why, product;  // that it is for
    InventoryKey item;         // if set, this is lacking, not money
};

class PopupBuyMoreGems : public QueuedPopupUI<MoreMoney> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            Close();
            MainMenuShop::OpenFor(request->product, ShopTree::gems, IsAboutGems() ? "" : "byte_coin_01");
        });
        OnPress("NegativeButton", &PopupBuyMoreGems::Close);
        picture = FindGameObject("Picture/Icon")->rectangle;
        shadow = FindGameObject("Picture/Shadow");
    }
    void SetLocalizedTexts() override { SetLabel("PositiveButton/PositiveText", Text("GET_MORE")); }
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        const bool gems = IsAboutGems(), isItem = !request->item.IsNone();
        SetLabel("HeaderText", Text(isItem ? "OOPS" : gems ? "NOT_ENOUGH_GEMS" : "NOT_ENOUGH_REDIDORES"));
        ShowIfAny("UpperText", request->why);
        SetLabel("LowerText",
                 isItem ? Text("DO_YOU_WANT_TO_GET_MORE_X", {TextManager::GetBlockTypeOrSeedName(request->item)})
                        : Text(gems ? "DO_YOU_WANT_TO_GET_MORE_GEMS" : "DO_YOU_WANT_TO_GET_MORE_REDIDORES"));
        Image* icon = FindComponent<Image>("Picture/Icon");
        ItemPictures::Set(icon, request->item);
        if (!isItem) icon->SetSprite(gems ? "ui/store/Gem" : "ui/store/RediDores");
        AudioManager::Play(SoundType::PurchaseFail);
    }
    void Update() override {
        QueuedPopupUI::Update();
        const float lift = request->item.IsNone() ? float(std::sin(Clock::unscaledTime / 0.75)) : 0;  // money hovers
        picture->SetAnchoredPosition({0, 10 + 16 * lift});
        shadow->SetLocalScale({0.88f - 0.12f * lift, 0.88f - 0.12f * lift});
    }

private:
    bool IsAboutGems() const { return request->currency != Currency::RediDore; }
    Ref<Rectangle> picture;
    Ref<Node> shadow;
};
const ScreenMaker<PopupBuyMoreGems> ENTRY{Screen::PopupBuyMoreGems};
}  // namespace

void Shop::OfferMoreGems(Currency currency, const std::string& why) { Purchases::OfferMoney(currency, why, ""); }
void Shop::OfferMore(InventoryKey item, const std::string& why) {
    PopupBuyMoreGems::Queue(Screen::PopupBuyMoreGems, {.why = why, .item = item});
}
void Purchases::OfferMoney(Currency currency, const std::string& why, const std::string& product) {
    const bool gems = currency != Currency::RediDore;
    PopupBuyMoreGems::Queue(Screen::PopupBuyMoreGems, {currency,
                                                       !why.empty() ? why
                                                       : gems       ? Text("NOT_ENOUGH_GEMS_LONG")
                                                                    : "",
                                                       product});
}
