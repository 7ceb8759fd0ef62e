#include "features/shop/Purchases.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/Purse.h"
#include "engine/device/Window.h"
#include "features/characters/Characters.h"
#include "features/shop/MainMenuShop.h"
#include "model/config/Economy.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/AchievementState.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/requests/ShopNews.h"
#include "model/requests/ShopRequests.h"

using namespace MessageReading;
using Sales::Refusal;

namespace {
void AwaitAnswer() { LoadingScreenController::ShowLoading(Text("LOADING_REQUESTING_PACK"), {.fullScreen = false}); }

// The product that was requested last, as a refusal doesn't name it.
std::string requested;

const ShopNode* FindProduct(ShopNode& tree, const std::string& id) {
    tree = ShopTree::Build();
    const ShopNode* product = id.empty() ? nullptr : ShopTree::Find(tree, id);
    return product && !product->IsCategory() ? product : nullptr;
}
}  // namespace

void Purchases::Offer(const std::string& productId) {
    ShopNode tree;
    if (const ShopNode* product = FindProduct(tree, productId)) Offer(*product);
}
void Purchases::Buy(const std::string& productId) {
    ShopNode tree;
    if (const ShopNode* product = FindProduct(tree, productId)) Buy(*product);
}

// --- What prevents a purchase

void Purchases::Refuse(const Sales::Answer& answer, const ShopNode& product) {
    const std::string name = "<#bcf910>" + product.name + "</color>";
    switch (answer.refusal) {
        case Refusal::None: return;
        case Refusal::NotOnSale: return TellWhyNot("NOT_AVAILABLE_ANYMORE", Text("NOT_AVAILABLE_ANYMORE_DESC"));
        case Refusal::AlreadyBought: return TellWhyNot("ALREADY_BOUGHT", Text("ONLY_BUY_ONCE"));
        case Refusal::OtherPlatform: return TellWhyNot("OOPS", Text("NOT_AVAILABLE_PLATFORM"));
        case Refusal::OtherClan: return TellWhyNot("OOPS", product.ClanRequirement());
        case Refusal::OnlyForVIPs:
            return Ask({.topic = Text("VIP_ONLY_EXCLAMATION"),
                        .body = Text("VIP_ONLY_ITEMPACK_LONG"),
                        .onYes = [id = product.id] { MainMenuShop::OpenFor(id, ShopTree::vip); },
                        .analyticsKey = "VIP_ONLY_EXCLAMATION"});
        case Refusal::TooFewGems:
            return OfferMoney(Currency::Gem, Text("NOT_ENOUGH_GEMS_TO_BUY_X", {name}), product.id);
        case Refusal::TooFewSlots: return OfferSlots(answer.slots, product.id);
        case Refusal::StackIsFull: {
            int added = 0;
            for (const ItemWon& each : product.items)
                if (each.item == answer.item) added = each.amount;
            return TellWhyNot("NOT_ENOUGH_ROOM",
                              Text("STACK_X_HAS_NO_SPACE", {TextManager::GetBlockTypeOrSeedName(answer.item)}) +
                                  fmt::format(" ({}/{})", Me().GetCount(answer.item) + added,
                                              ConfigData::GetMaxItemsPerSlot(answer.item)));
        }
    }
}

// --- Asking the server, which checks everything again

namespace {
void BuyPack(const ShopNode& product) {
    const Sales::Answer answer = Sales::Check(ItemPacks::GetItemPack(product.id), Me());
    if (answer.refusal != Refusal::None) return Purchases::Refuse(answer, product);
    AwaitAnswer();
    OutgoingMessages::BuyItemPack(product.id);
}
void BuyByteCoins(const ShopNode& product) {
    if (!Me().DoesPlayerHaveEnoughFor(product.price))
        return Purchases::OfferMoney(Currency::Gem, Text("NOT_ENOUGH_GEMS_TO_BUY_REDIDORES"), product.id);
    AwaitAnswer();
    OutgoingMessages::BuyItemPack(product.id);
}
void BuyForByteCoins(const ShopNode& product) {
    const RediDoreShopItem& offer = *product.coinOffer;
    const Sales::Answer room = offer.IsItemPack() ? Sales::CheckRoom(ItemPacks::GetItemPack(offer.itemPackID), Me())
                                                  : Sales::CheckRoom(InventoryKey(offer.item), offer.itemAmount, Me());
    if (room.refusal != Refusal::None) return Purchases::Refuse(room, product);
    if (!Me().CanPlayerAffordRediDorePrice(offer.rediDorePrice))
        return Purchases::OfferMoney(Currency::RediDore, Text("NOT_ENOUGH_REDIDORES_TO_BUY", {product.name}),
                                     product.id);
    AwaitAnswer();
    OutgoingMessages::BuyRediDoreShopItem(offer);
}
}  // namespace

void Purchases::Buy(const ShopNode& product) {
    requested = product.id;
    switch (product.kind) {
        case ShopNode::Kind::Pack: return BuyPack(product);
        case ShopNode::Kind::ByteCoins: return BuyByteCoins(product);
        case ShopNode::Kind::CoinOffer: return BuyForByteCoins(product);
        case ShopNode::Kind::Offer: return BuyForMoney(IapItems::GetItemWithProductId(product.id));
        default: return;
    }
}

// --- Its answers

void Purchases::ShowBought(Reveal reveal) {
    Show(std::move(reveal));
    const int fashionable = Me().achievementState.GetAchievementAmount(Achievement::Fashionista);
    if (ControllerHelper::rootUI && Me().inventorySlots >= fashionable)
        OutgoingMessages::SendEvaluateAchievementState(Achievement::Fashionista);
}

namespace {
// Adds only what there is room for, though the boxes show the whole amount. Items that the player can't have twice are
// left out if they are already there.
std::vector<ItemWon> Receive(const std::vector<PackDrop>& drops) {
    std::vector<ItemWon> items;
    for (const PackDrop& drop : drops) {
        const int amount = std::min<int>(Me().HowMuchCanPlayerPick(drop.item), drop.amount);
        if (amount <= 0) continue;
        items.push_back({drop.item, drop.amount, drop.valuation});
        const InventoryRecord record = InventoryDataFactory::SpawnFor(drop.item);
        Me().AddItemToInventory(drop.item, amount, record);
        if (record) OutgoingMessages::SendGetInventoryDataMessage(drop.item);
    }
    return items;
}

std::vector<PackDrop> DropsIn(const BSONObject& message, const ItemPack& pack) {
    const auto rolls = [&](const char* key) {
        const BSONValue* places = message.Find(key);
        return places ? places->int32ListValue() : std::vector<std::int32_t>();
    };
    return Sales::Unpack(pack, {rolls(NetStrings::ItemPackRolls), rolls(NetStrings::ItemPackRolls2)});
}

void OpenPack(const BSONObject& message, const ItemPack& pack) {
    Reveal reveal{Receive(DropsIn(message, pack))};
    reveal.look.isOpen = !pack.sureDrops.empty();
    if (ConfigData::IsRebuyItemPack(pack)) reveal.packToBuyAgain = pack.id;
    reveal.price = pack.priceInGems;
    NimbusAnalyticsHelper::TrackItemPackBought(pack.categoryId, pack.id, Sales::PriceFor(pack, Me()));
    Sales::Book(pack, Me());
    Purchases::ShowBought(std::move(reveal));
}

void TakeByteCoins(const IapItem& product) {
    const int coins = product.otherAmount, flying = coins < 100 ? 10 : coins < 300 ? 20 : coins < 2000 ? 30 : 40;
    Me().AddRediDores(coins);
    NimbusAnalyticsHelper::TrackRediDorePackBought(product.storeID, product.steamCentPrice);
    AudioManager::Play(SoundType::ClaimPrizeShow);
    Fly({Purse::Flight(Currency::RediDore, flying)}, Window::Size() / 2);
    MainMenuShop::Celebrate();
    MainMenuShop::ComeBack();
}

void HandlePackBought(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const BSONValue* id = message.Find(NetStrings::ItemPackId);
    if (message.ContainsKey(NetStrings::Success) && id) {
        AudioManager::Play(SoundType::PurchaseSuccess);
        const IapItem product = IapItems::GetIAPFromCategory(iapType::Other, id->stringValue());
        if (product.id != iapId::Error)
            TakeByteCoins(product);
        else
            OpenPack(message, ItemPacks::GetItemPack(id->stringValue()));
        Characters::RefreshNews();  // a character may have announced it
        return MainMenuShop::Refresh();
    }
    const std::string reason = Get(message, NetStrings::ErrorReason, std::string());
    if (reason == "InFULL") return Purchases::OfferSlots(Get(message, NetStrings::Count, 1), requested);
    if (reason == "NA") return TellWhyNot("NOT_AVAILABLE_ANYMORE", Text("NOT_AVAILABLE_ANYMORE_DESC"));
    TellWhyNot("OOPS", Text("PURCHASE_FAILED_RETRY"));
}

// --- For byte coins

void HandleCoinPurchase(const CoinPurchaseAnswer& answer, const BSONObject& message) {
    using enum CoinPurchaseAnswer::Result;
    LoadingScreenController::HideLoading();
    switch (answer.result) {
        case Success: break;
        case InvalidID:
        case NotFound:
        case NotAvailable:
            OutgoingMessages::QueryRediDoreShop();
            return TellWhyNot("NOT_AVAILABLE_ANYMORE", Text("NOT_AVAILABLE_ANYMORE_DESC"));
        case Timeout: return TellWhyNot("OOPS", Text("PURCHASE_FAILED_RETRY"));
        case VIPOnly:
            PlayerData::vipAmountChangedNew.Call(Me().playerId);
            return TellWhyNot("VIP_ONLY_EXCLAMATION", Text("VIP_ONLY_ITEMPACK_LONG"));
        case OneTimeOnly:
            OutgoingMessages::QueryRediDoreShop();
            return TellWhyNot("ALREADY_BOUGHT", Text("ONLY_BUY_ONCE"));
        case InventoryFull:
        case StackFull:
        case CantAfford: return AudioManager::Play(SoundType::PurchaseFail);
        default: return TellWhyNot("OOPS", Text("OOPS_ERROR"));
    }
    if (!message.ContainsKey(NetStrings::ItemPackId) && !message.ContainsKey(NetStrings::Item)) {
        LogError("a purchase with byte coins names no item");
        return TellWhyNot("OOPS", Text("OOPS_ERROR"));
    }
    AudioManager::Play(SoundType::PurchaseSuccess);
    if (const BSONValue* id = message.Find(NetStrings::ItemPackId)) {
        const ItemPack pack = ItemPacks::GetItemPack(id->stringValue());
        Purchases::ShowBought({.items = Receive(DropsIn(message, pack)), .look = {.isOpen = true}});
        if (pack.isOneTimeOnly && Get(message, NetStrings::IsOneTime, false)) Me().AddAlreadyBoughtOneTimeItem(pack.id);
    } else {
        const auto offer = RediDoreShopItem::FromBSON(message[NetStrings::Item].objectValue());
        Purchases::ShowBought({.items = Receive({{InventoryKey(offer.item), Clamped<std::int16_t>(offer.itemAmount)}}),
                               .look = {.isOpen = true}});
    }
    MainMenuShop::Refresh();
}

// The offers for byte coins, "0", "1" and so on.
void HandleCoinOffers(const BSONObject& message) {
    constexpr int most = 1000;
    ItemPacks::rediDoreShopItems.clear();
    const int count = std::min(Get(message, NetStrings::Count, 0), most);  // if missing, nothing is sold today
    for (int i = 0; i < count; i++)
        ItemPacks::rediDoreShopItems.push_back(RediDoreShopItem::FromBSON(message[std::to_string(i)].objectValue()));
    MainMenuShop::Refresh();
}

const MessageTable ENTRY{{"BIPack", Needs::Nothing, HandlePackBought},
                         {"RequestFreeItemPackAfterAd", Needs::Nothing, HandlePackBought},
                         MessageTable::Hears<HandleCoinPurchase>(Needs::Nothing),
                         {"BcsU", Needs::Nothing, HandleCoinOffers}};
}  // namespace
