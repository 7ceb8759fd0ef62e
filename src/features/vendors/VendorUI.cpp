#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/PendingPurchases.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/ui/widgets/TypeOut.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "client/view/GenericStorage.h"
#include "features/characters/Characters.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "features/vendors/Vendors.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Npcs.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
struct Opening {
    Vector2i mapPoint;
    std::shared_ptr<IVendorNPC> vendor;  // null at an altar
    BlockType block{};
} opening;

VendorNPCVisualLookType Look() {
    return opening.vendor ? VendorNPCVisualLookType(opening.vendor->vendorNPCVisualLookType)
                          : ConfigData::GetAltarVisualLookType(opening.block);
}

// Everything on offer today. The player has seen these catalogs after that.
std::vector<VendorCatalogItem> OffersNow() {
    std::vector<VendorNPCCatalog> catalogs;
    if (opening.vendor)
        for (const int catalog : opening.vendor->vendorNPCCatalogs) catalogs.push_back(VendorNPCCatalog(catalog));
    else
        catalogs = ConfigData::GetAltarCatalogs(opening.block);
    std::vector<VendorCatalogItem> offers;
    for (const VendorNPCCatalog catalog : catalogs) {
        const VendorCatalogData* data = VendorCatalogs::GetVendorCatalogData(catalog);
        if (!data) continue;
        std::ranges::copy_if(data->availableItems, std::back_inserter(offers), [](const VendorCatalogItem& each) {
            return ConfigData::IsBlockAvailableYet(each.soldItem.blockType) &&
                   ConfigData::IsBlockAvailableYet(each.priceItem.blockType);
        });
        Me().UpdateVendorCatalogVersion(catalog, data->version);
    }
    return offers;
}

// --- An offer in words

bool IsFree(const VendorCatalogItem& offer) { return Me().CanPlayerBuyFTUESoldItemID(offer.ftueSoldItemID); }
bool SellsItem(const VendorCatalogItem& offer) { return offer.soldItemCurrencyType == Currency::None; }
std::string WhatOf(const VendorCatalogItem& offer) {
    const std::string amount = SeparateThousandsWithSpaces(offer.soldItemAmount);
    if (!SellsItem(offer))
        return amount + " " + TextManager::GetCurrencyText(offer.soldItemCurrencyType, offer.soldItemAmount);
    const std::string name = TextManager::GetBlockTypeOrSeedName(offer.soldItem);
    return offer.soldItemAmount == 1 ? name : amount + "x " + name;
}
std::string PriceOf(const VendorCatalogItem& offer) {
    const std::string price = SeparateThousandsWithSpaces(offer.price);
    const auto of = [&](Currency currency) {
        return price + " " + TextManager::GetCurrencyText(currency, offer.price);
    };
    return offer.IsGemBought()  ? of(Currency::Gem)
           : offer.IsBCBought() ? of(Currency::RediDore)
                                : price + "x " + TextManager::GetBlockTypeOrSeedName(offer.priceItem);
}

bool CanAfford(const VendorCatalogItem& offer) {
    const int price = offer.GetPrice(&Me());
    return offer.IsGemBought()  ? Me().gems >= price
           : offer.IsBCBought() ? Me().CanPlayerAffordRediDorePrice(price)
                                : Me().GetCount(offer.priceItem) >= offer.price;
}

// Empty if it fits. Paying with a whole stack frees its slot, but that doesn't help if the new item's stack is full.
std::string ReasonAgainstRoom(const VendorCatalogItem& offer) {
    if (!SellsItem(offer)) return "";
    const PickUpResult result = Me().CanPlayerPick(offer.soldItem, offer.soldItemAmount);
    const bool freesSlot = offer.priceCurrencyType == Currency::None && offer.price == Me().GetCount(offer.priceItem);
    return result == PickUpResult::NoSpace && freesSlot ? "" : WhyItDoesNotFit(result, offer.soldItem);
}

class VendorScreen : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("NegativeButton", &VendorScreen::Leave);
        OnPress("Talk/Bubble", [this] {
            ShowRest(Speech());
            ShowOverUI::Hide();
        });
        FollowBag(*this, [this] { ShowOffers(); });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        selected = -1;
        offers = OffersNow();
        SetLabel("HeaderText", TextManager::GetVendorName(Look()));
        Decorate();
        Say(TextManager::GetDefaultSpeechTextForVendor(Look()));
        ShowOffers();
        ShowPurse();
        Characters::RefreshNews();  // its offers are no longer new
        if (WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) bubbles->ForceUpdate();
    }
    // An altar has its own frame, ribbon and niche, with its own light and bubbles.
    void Decorate() {
        const std::string name(NameOf(Look())), altar = "ui/altars/" + name;
        const bool isAltar = !opening.vendor;
        node->GetComponent<Image>()->SetSprite(isAltar ? altar + ".frame" : "ui/frame");
        FindComponent<Image>("HeaderBG")->SetSprite(isAltar ? altar + ".ribbon" : "ui/sign");
        if (bubbles) Destroy(bubbles->node);
        FindGameObject("Talk/Niche")->SetActive(isAltar);
        if (!isAltar) return;
        FindComponent<Image>("Talk/Niche")->SetSprite(altar + ".niche");
        FindComponent<Image>("Talk/Niche/Glow")->SetSprite(altar + ".glow");
        bubbles = ScreenParticles::Play(FindGameObject("Talk/Niche/Floor"), name + "Bubbles");
    }
    void HardwareBackButtonPressed() override {
        Press([this] { Leave(); });
    }

    void Leave() {
        PendingPurchases::vendorAnswered = {};
        Close();
    }

    void Update() override {
        if (isTalking && !IsTypingOut(Speech())) Animate(false);
        PopupMenuUI::Update();
    }

    // --- The vendor

    Label* Speech() { return FindComponent<Label>("Talk/Bubble/Text"); }
    void Say(const std::string& text) {
        TypeOut(Speech(), text);
        Animate(true);
    }
    void Animate(bool talks) {
        isTalking = talks;
        auto* picture = FindGameObject("Talk/Vendor")->GetOrAddComponent<UISpriteAnimation>();
        talks ? picture->Show(UISpriteStorage::GetVendorTalkFrames(Look()), UISpriteStorage::vendorFrameTime)
              : picture->Show(UISpriteStorage::GetVendorIdleFrames(Look()));
    }

    // --- The offers

    void ShowOffers() {
        RowsOf("Offers/Row").Show(int(offers.size()), [this](Node& row, int i) {
            const VendorCatalogItem& offer = offers[std::size_t(i)];
            Rows::Shade(row, i);
            auto* slot = FindComponent<GenericUIItemSlot>(&row, "Item");
            if (SellsItem(offer))
                slot->Show(offer.soldItem, offer.soldItemAmount);
            else
                slot->Show(offer.soldItemCurrencyType == Currency::Gem ? RewardType::Gem : RewardType::RediDore,
                           offer.soldItemAmount);
            FindComponent<Label>(&row, "Name")
                ->SetText(SellsItem(offer) ? TextManager::GetBlockTypeOrSeedName(offer.soldItem) : WhatOf(offer));
            FindComponent<Label>(&row, "Extra")->SetText(offer.extraInfo);
            FindGameObject(&row, "Selection")->SetActive(i == selected);
            ShowPrice(row, offer, i);
            ShowButton(row, offer, i);
            Rows::OnPress(row, "Choose", [this, i] { Select(i); });
        });
    }

    // Only shows the currencies that are accepted here.
    void ShowPurse() {
        const auto takesGems = [](const VendorCatalogItem& each) {
            return each.IsGemBought() || each.extraGemPrice > 0;
        };
        FindGameObject("Purse/Gems")->SetActive(std::ranges::any_of(offers, takesGems));
        FindGameObject("Purse/ByteCoins")->SetActive(std::ranges::any_of(offers, &VendorCatalogItem::IsBCBought));
    }

    void ShowPrice(Node& row, const VendorCatalogItem& offer, int index) {
        const bool isFree = IsFree(offer), isItem = offer.priceCurrencyType == Currency::None;
        const std::string price = SeparateThousandsWithSpaces(offer.price);
        auto* text = FindComponent<Label>(&row, "Price/Text");
        text->SetText(isFree   ? Text("FREE")
                      : isItem ? Text("NEEDS") + ": " + price + " <voffset=0.1em><size=80%>x</size></voffset>"
                               : price);
        Rows::OnPress(row, "Price", [this, &row, index] { ExplainPrice(row, index); });
        Image* icon = FindComponent<Image>(&row, "Price/Icon");
        icon->node->SetActive(!isFree);
        // A coin is shown in front of its number, an item behind it.
        const float gap = 10, iconWidth = icon->node->rectangle->Size().x;
        text->node->rectangle->SetAnchoredPosition({isFree || isItem ? 0 : iconWidth + gap, 0});
        icon->node->rectangle->SetAnchoredPosition({isItem ? text->PreferredSize().x + gap : 0, 0});
        GenericStorage* storage = ControllerHelper::genericStorage;
        icon->sprite = isItem ? (storage ? storage->GetSpriteForUI(offer.priceItem) : nullptr)
                              : UISpriteStorage::Find("hud", offer.IsGemBought() ? "Gem" : "ByteCoin");
    }

    void ExplainPrice(Node& row, int index) {
        if (index != selected) return Select(index);
        const VendorCatalogItem& offer = offers[std::size_t(index)];
        ShowOverUI::Show(FindGameObject(&row, "Price/Icon")->rectangle->OnScreen().Center(), {}, "",
                         Text("PRICE") + ": " + (IsFree(offer) ? Text("FREE") : PriceOf(offer)));
    }

    // The button shows a word, or an additional price in gems.
    void ShowButton(Node& row, const VendorCatalogItem& offer, int index) {
        Button* button = FindComponent<Button>(&row, "Buy");
        // Missing gems can be bought, missing items can't.
        const bool isAsleep = offer.priceCurrencyType == Currency::None && !CanAfford(offer);
        button->interactable = !isAsleep;
        button->node->SetActive(index == selected);
        FindComponent<Image>(&row, "Buy")->sprite = UISpriteStorage::GetGenericButtonSprite(
            isAsleep ? ButtonSprites::InactiveButtonFloat : ButtonSprites::GreenButton);
        FindGameObject(&row, "Buy/Gem")->SetActive(offer.extraGemPrice > 0);
        FindComponent<Label>(&row, "Buy/Text")
            ->SetText(offer.extraGemPrice > 0 ? SeparateThousandsWithSpaces(offer.extraGemPrice)
                      : IsFree(offer)         ? Text("CLAIM")
                      : !SellsItem(offer)     ? Text("BUTTON_EXCHANGE")
                      : opening.vendor        ? Text("BUY")
                                              : Text("CRAFT"));
        Rows::OnPress(row, "Buy", [this, index] { Buy(offers[std::size_t(index)]); });
    }

    void Select(int index) {
        ShowOverUI::Hide();
        if (std::exchange(selected, index) == index) return ShowRest(Speech());
        Describe(offers[std::size_t(index)]);
        ShowOffers();
    }
    void Describe(const VendorCatalogItem& offer) {
        const bool isItem = offer.priceCurrencyType == Currency::None;  // its picture is small
        Say(offer.GetShopDescription() + (IsFree(offer) ? " " + Text("FIRST_ONE_IS_FREE")
                                          : isItem      ? "\n" + Text("NEEDS") + ": " + PriceOf(offer)
                                                        : ""));
    }

    // --- Buying

    void Buy(const VendorCatalogItem& offer) {
        ShowOverUI::Hide();
        if (const std::string reason = ReasonAgainstRoom(offer); !reason.empty()) {
            return TellWhyNot("INVENTORY_FULL", reason);
        }
        const bool lacksGems = (offer.IsGemBought() && !CanAfford(offer)) || Me().gems < offer.extraGemPrice;
        if (lacksGems || !CanAfford(offer)) {
            return Shop::OfferMoreGems(lacksGems ? Currency::Gem : Currency::RediDore,
                                       Text(!lacksGems       ? "NOT_ENOUGH_REDIDORES_TO_BUY"
                                            : opening.vendor ? "NOT_ENOUGH_GEMS_TO_BUY_X"
                                                             : "NOT_ENOUGH_GEMS_TO_CRAFT",
                                            {WhatOf(offer)}));
        }
        if (IsFree(offer) && opening.vendor) return Order(offer);
        std::vector<std::string> parts{WhatOf(offer), PriceOf(offer)};
        if (offer.extraGemPrice > 0) parts.push_back(SeparateThousandsWithSpaces(offer.extraGemPrice));
        Ask({.topic = Text(opening.vendor ? "CONFIRM_PURCHASE" : "CONFIRM_CRAFTING"),
             .body = Text(opening.vendor            ? "BUY_X_FOR_Y_CONFIRM"
                          : offer.extraGemPrice > 0 ? "CRAFT_X_FOR_Y_GEMS_CONFIRM"
                                                    : "CRAFT_X_FOR_Y_CONFIRM",
                          parts),
             .yes = Text(opening.vendor ? "BUY" : "CRAFT"),
             .pays = true,
             .onYes = [this, offer] { Order(offer); },
             .look = Question::Look::WithClose,
             .analyticsKey = opening.vendor ? "CONFIRM_PURCHASE" : "CONFIRM_CRAFTING"});
    }

    void Order(const VendorCatalogItem& offer) {
        LoadingScreenController::ShowLoading(Text("PURCHASING"), {.fullScreen = false, .showBlackVeil = true});
        PendingPurchases::vendorAnswered = {this, [this, offer, wasFree = IsFree(offer)](const BSONObject& reply) {
                                                HaveBought(offer, wasFree, reply);
                                            }};
        PendingPurchases::BuyFromVendor(opening.mapPoint, offer);
    }

    // The purchase has already been added to the inventory, even if the window was closed.
    void HaveBought(const VendorCatalogItem& offer, bool wasFree, const BSONObject& reply) {
        if (!Get(reply, NetStrings::Success, false) || !reply.ContainsKey(NetStrings::Amount)) {
            Ask({.topic = Text("OOPS"), .body = Text("PURCHASE_REFUSED"), .mode = PopupMode::JustAction});
            return ShowOffers();
        }
        const int amount = reply[NetStrings::Amount].int32Value();
        Report(offer, amount, wasFree ? 0 : offer.price);
        const char* topic = opening.vendor ? amount == 1 ? "ITEM_BOUGHT" : "ITEMS_BOUGHT"
                            : amount == 1  ? "ITEM_CRAFT"
                                           : "ITEMS_CRAFT";
        GenericClaimPopupUI::Show(
            {.reward = SellsItem(offer) ? RewardClaimType::Item : RewardClaimType::RediDores,
             .item = offer.soldItem,
             .amount = amount,
             .topic = SellsItem(offer)
                          ? Text(topic)
                          : Text("X_BOUGHT", {TextManager::GetCurrencyText(offer.soldItemCurrencyType, amount)}),
             .positiveText = Text("CLAIM"),
             .hasFanfare = true});
        if (offer.ftueSoldItemID != FTUESoldItemID::None) Describe(offer);  // the next one isn't free
        ShowOffers();
    }

    static void Report(const VendorCatalogItem& offer, int amount, int price) {
        using namespace NimbusAnalyticsHelper;
        VendorPrice paid{price, offer.IsBCBought() ? "RediDore" : "Gem"};
        if (offer.priceCurrencyType == Currency::None)
            paid = {offer.extraGemPrice, offer.extraGemPrice > 0 ? "Gem" : "", offer.price, "Items"};
        if (!SellsItem(offer))
            TrackVendorSoldCurrencyBought(offer.catalogType, offer.soldItemCurrencyType, amount, paid);
        else
            (opening.vendor ? TrackVendorSoldItemBought : TrackAltarItemCraft)(offer.catalogType, offer.soldItem,
                                                                               amount, paid);
    }
    std::vector<VendorCatalogItem> offers;
    int selected = -1;
    Ref<ScreenParticles> bubbles;
    bool isTalking = false;
};
const ScreenMaker<VendorScreen> ENTRY{Screen::VendorUI};

void PrepareAltar(Vector2i altar) {
    VendorUI::SetVendorUIValues(altar, nullptr, SessionState::world->GetBlockType(altar));
}
const BlockButton ENTRY{{BlockType::DemonAltar, BlockType::OldAltar, BlockType::SuperHeroAltar},
                        {.picture = "Altar", .screen = Screen::VendorUI, .prepare = PrepareAltar}};
}  // namespace

void VendorUI::SetVendorUIValues(Vector2i mapPoint, WorldItem vendor, BlockType block) {
    opening = {mapPoint, std::dynamic_pointer_cast<IVendorNPC>(vendor), block};
}
