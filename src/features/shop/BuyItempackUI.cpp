// What is in a pack, a bundle or an offer, and what it costs.
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/BattleStatsUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/ui/ScrollView.h"
#include "features/shop/Purchases.h"
#include "features/shop/ShopTile.h"
#include "features/shop/Videos.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Blueprints.h"
#include "model/player/PlayerData.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
class BuyItempackUI : public QueuedPopupUI<ShopNode> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            const ShopNode product = *request;
            Close();
            Purchases::Buy(product);
        });
        OnPress("NegativeButton", &BuyItempackUI::Refuse);
        OnPress("AdButton", [this] {
            const std::string pack = request->id;
            Close();
            Videos::WatchForPack(pack);
        });
        FindComponent<ScrollView>("Items")->scrolled.Add(this, [](Vector2) { ShowOverUI::Hide(); });
    }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { Refuse(); });
    }
    void Update() override {
        QueuedPopupUI::Update();
        ShowTimeLeft();
        if (FindGameObject("AdButton")->IsActiveSelf()) ShowVideoButton();
    }

private:
    void Refuse() {  // not while the tutorial needs the purchase
        if (!Tutorial::IsUnderWay() || Tutorial::currentStep != Tutorial::Step::BuyBasicClothes) Close();
    }
    // The item if it is sold alone, as there is more to tell about it; null if there are others.
    const ItemWon* OnlyItem() const { return request->items.size() == 1 ? &request->items[0] : nullptr; }
    void ShowTimeLeft();
    void ShowItems();
    void ShowStats();
    void ShowShards();
    void ShowVideoButton();
};
const ScreenMaker<BuyItempackUI> ENTRY{Screen::BuyItempackUI};
}  // namespace

void Purchases::Offer(const ShopNode& product) { BuyItempackUI::Queue(Screen::BuyItempackUI, product); }

void BuyItempackUI::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    const bool isFree = request->kind == ShopNode::Kind::Pack && request->IsFreeForPlayer();
    SetLabel("HeaderText", Text(isFree ? "CLAIM_X" : "BUY_X", {request->name}));
    const bool isVIPTime = IapItems::GetItemWithProductId(request->id).type == iapType::VIP;
    ShowIfAny("DescriptionText",
              isVIPTime && request->description.empty() ? Text("VIP_BENEFITS") : request->description);
    const int given = request->given;
    ShowIfAny("ItemsText", request->items.empty() ? ""
                           : given > 0            ? Text("X_OF_THESE", {std::to_string(given)})
                                                  : Text("ITEMS_INCLUDED_IN_THIS_PACK"));
    const bool showsPicture = !request->picture.empty() || request->items.empty();
    FindGameObject("Cover")->SetActive(showsPicture);
    if (showsPicture)
        FindComponent<Image>("Cover")->SetSprite(request->picture.empty() ? "ui/store/Gem" : request->picture);
    ShowItems();
    ShowStats();
    ShowShards();
    ShowTimeLeft();
    const ShopTile::Price price = ShopTile::PriceOf(*request);
    SetLabel("PositiveButton/Price/Text", price.text);
    Image* icon = FindComponent<Image>("PositiveButton/Price/Icon");
    icon->node->SetActive(price.icon != nullptr);
    if (price.icon) icon->SetSprite(price.icon);

    const ItemPack* pack = ItemPacks::FindItemPack(request->id);
    const bool isForVideo = pack && pack->adSupportType == AdSupportType::FREE_WITH_AD;
    FindGameObject("AdButton")->SetActive(isForVideo);
    if (!isForVideo) return;
    OutgoingMessages::UpdateFreeItemPackAdTimer();
    ShowVideoButton();
}

void BuyItempackUI::ShowTimeLeft() {
    const TimeSpan left = request->limitedTime - BrindleTime::Get();
    ShowIfAny("TimeLeftText", request->IsLimitedEdition() ? Text("TIME_LEFT", {TextManager::ParseTimespan(left)}) : "");
}

void BuyItempackUI::ShowItems() {
    const int count = int(request->items.size());
    auto* view = FindComponent<ScrollView>("Items");
    view->node->SetActive(count > 0);
    constexpr float frame = 140;
    ShopTile::Arrange(*view, node->rectangle->Width() - frame, count, 1, {190, 210});
    RowsOf("Items/Item").Show(count, [this](Node& row, int i) {
        const ItemWon& item = request->items[std::size_t(i)];
        auto* slot = FindComponent<GenericUIItemSlot>(&row, "Slot");
        slot->Show(item.item, item.amount);
        Image* badge = FindComponent<Image>(&row, "Slot/Rarity");
        badge->sprite = UISpriteStorage::GetItemRarityBadge(item.rarity, false);
        badge->node->SetActive(badge->sprite != nullptr);
        slot->tapped.Add(
            this, [slot, key = item.item] { ShowOverUI::Show(slot->node->rectangle->OnScreen().Center(), key); });
    });
    view->SetNormalizedPosition({0, 1});
}

void BuyItempackUI::ShowStats() {
    const InventoryKey item = OnlyItem() ? OnlyItem()->item : InventoryKey();
    const bool isWeapon = item.itemType == InventoryItemType::Weapon;
    const bool fights =
        (isWeapon || item.itemType == InventoryItemType::WearableItem) && ConfigData::HasStats(item.blockType);
    ShowIfAny("StatsText", fights ? Text(isWeapon ? "WEAPON_STAT_SUBTITLE" : "CLOTHES_STAT_SUBTITLE") : "");
    FindGameObject("Stats")->SetActive(fights);
    if (fights) FindComponent<BattleStatsUI>("Stats")->UpdateInfo(item);
}

// A blueprint is useless without its shards.
void BuyItempackUI::ShowShards() {
    const bool isBlueprint = OnlyItem() && OnlyItem()->item.itemType == InventoryItemType::Blueprint;
    const Blueprint* blueprint = isBlueprint ? Blueprints::GetBlueprint(OnlyItem()->item.blockType) : nullptr;
    const auto shards = blueprint ? blueprint->requiredShards : std::vector<RequiredIngredient>();
    ShowIfAny("ShardsText", shards.empty() ? "" : Text("SHARD_REQUIREMENTS"));
    FindGameObject("Shards")->SetActive(!shards.empty());
    RowsOf("Shards/Slot").Show(int(shards.size()), [&](Node& slot, int i) {
        const RequiredIngredient& shard = shards[std::size_t(i)];
        slot.GetComponent<GenericUIItemSlot>()->Show(InventoryKey(shard.blockType), shard.requiredAmount);
    });
}

// For packs that can be had for a video. After the day's last one the button counts down to the next.
void BuyItempackUI::ShowVideoButton() {
    const std::string wait = Videos::WaitForNext(Videos::Kind::Pack);
    SetLabel("AdButton/Text", wait.empty() ? Text("FREE_WITH_AD") : Text("AVAILABLE_IN_X", {wait}));
    FindComponent<Button>("AdButton")->interactable = wait.empty();
    FindComponent<Image>("AdButton")->SetSprite(wait.empty() ? "ui/buttons/PurpleButton" : "ui/buttons/InactiveButton");
}
