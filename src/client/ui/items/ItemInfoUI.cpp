// All about one item: what it does, where it comes from, and what others paid for it.
#include "client/ui/items/ItemInfoUI.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Selecting.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/BattleStatsUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/SalesHistoryContainerUI.h"
#include "features/recipes/Recipes.h"
#include "features/worlds/Worlds.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Farming.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/Blueprints.h"
#include "model/requests/NetStrings.h"
#include "model/requests/TradeRequests.h"
#include "model/world/Seeds.h"

namespace {
struct Shown {
    InventoryKey item;
    bool isLimited = false;  // not the player's own
    int blackVeilLayer = 0;
} shown;

enum Tab { Basic, Trade };

class ItemInfo : public PopupMenuUI {
public:
    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void DoVisualRefresh() override;
    void SetPlayerMenuStatusIcon(bool iconOn) override {
        if (iconOn || !InventoryControl::IsTradeOpen()) PopupMenuUI::SetPlayerMenuStatusIcon(iconOn);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { ClosePopup(); });
    }
    void ShowPrices(InventoryKey item, const std::vector<double>& prices);

private:
    void ClosePopup();
    void ShowItem();
    void ShowStats();
    void ShowTrade();
    void Step(int by);
    void WarpToHub();
    void OpenRecipe();
    Ref<Button> recipeButton;
    Tab tab = Basic;
};
const ScreenMaker<ItemInfo> ENTRY{Screen::ItemInfoUI};

bool IsTutorialTalking() { return Tutorial::IsIn(TutorialState::TutorialPhase3); }

std::string Farming(BlockType type) {
    if (ConfigData::IsBlockFarmable(type)) return Text("FARMABLE") + ": " + Text("FARMABLE_TOOLTIP");
    const bool withPerk = StaticPlayer::playerData &&
                          StaticPlayer::playerData->GetIsPerkActive(PerksType::CarefulWreck) &&
                          ConfigData::IsBlockFarmableWithPerk(type, PerksType::CarefulWreck);
    return withPerk ? Text("FARMABLE") + ": " + Text("FARMABLE_TOOLTIP") + " (" + Text("PERK_EFFECT") + ")" : "";
}

// What it is made of, or the seeds that it grows from.
std::string Origin(const Shown& what) {
    const BlockType type = what.item.blockType;
    if (what.item.itemType == InventoryItemType::Blueprint) {
        std::vector<std::string> shards;
        if (const Blueprint* blueprint = Blueprints::GetBlueprint(type))
            for (const RequiredIngredient& shard : blueprint->requiredShards)
                shards.push_back(TextManager::GetBlockTypeName(shard.blockType) + " × " +
                                 std::to_string(shard.requiredAmount));
        return shards.empty() ? "" : Text("REPLICATED_FROM_THESE_SHARDS") + ":\n" + Join(shards, ", ");
    }
    const auto parents = Seeds::GetBlockTuple(type);
    using ConfigData::IsBlockAvailableYet;
    if (!parents || !IsBlockAvailableYet(type) || !IsBlockAvailableYet(parents->first) ||
        !IsBlockAvailableYet(parents->second))
        return Text("NON_CROSSBREEDABLE");
    if (what.isLimited && !StaticPlayer::playerData->HasUnlockedRecipe(type)) return Text("UNDISCOVERED");
    return Text("CROSSBRED_FROM_THESE_SEEDS") + ":\n" + TextManager::GetBlockTypeName(parents->first) + " + " +
           TextManager::GetBlockTypeName(parents->second);
}

// The recipe book tells what it is made of, or what it goes into.
bool HasRecipe(BlockType type) {
    using ConfigData::IsBlockAvailableYet;
    if (!IsBlockAvailableYet(type)) return false;
    const auto parents = Seeds::GetBlockTuple(type);
    return parents ? IsBlockAvailableYet(parents->first) && IsBlockAvailableYet(parents->second)
                   : !Seeds::GetCrossBreedsInto(type).empty();
}

void HandlePriceHistory(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::InventoryKey)) return;
    const InventoryKey item = InventoryKey::IntToInventoryKey(message[NetStrings::InventoryKey].int32Value());
    if (ItemInfo* info = MadeScreen<ItemInfo>()) info->ShowPrices(item, SalesHistoryContainerUI::PricesIn(message));
}
const MessageTable ENTRY{{"AHh", Needs::World, HandlePriceHistory}};
}  // namespace

void ItemInfoUI::SetItemInfoValues(InventoryKey key, bool isPreview, int blackVeilLayer) {
    shown = {key, isPreview, blackVeilLayer};
}

void ItemInfo::FindOwnComponents() {
    OnPress("NegativeButton", &ItemInfo::ClosePopup);
    OnClick("PreviousItemButton", [this] { Select(*this, [this] { Step(-1); }); });
    OnClick("NextItemButton", [this] { Select(*this, [this] { Step(1); }); });
    OnPress("StationButton", &ItemInfo::WarpToHub);
    recipeButton = OnClick("RecipeBookButton", [this] { Select(*this, [this] { OpenRecipe(); }); });
    OnTab({"Tabs/BasicTab", "Tabs/TradeTab"}, [this](int chosen) {
        if (IsTutorialTalking()) return;
        tab = Tab(chosen);
        if (tweenState != MenuTweenState::Hidden) ShowItem();
    });
}

void ItemInfo::SetLocalizedTexts() {
    SetLabel("Tabs/BasicTab/Text", Text("ITEM_STATS"));
    SetLabel("Tabs/TradeTab/Text", Text("TRADE_VALUE"));
    SetLabel("NegativeButton/NegativeText", Text("CLOSE"));
}

void ItemInfo::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    blackVeilLayer = shown.blackVeilLayer;
    for (const char* button : {"PreviousItemButton", "NextItemButton", "RecipeBookButton"})
        FindGameObject(button)->SetActive(!shown.isLimited);
    node->GetComponent<Image>()->SetSprite(shown.isLimited ? "ui/frame-blue" : "ui/frame");
    ShowItem();
    if (IsTutorialTalking()) Tutorial::Advance(ForcedTutorialStep::OpenItemInfo);
}

void ItemInfo::ShowItem() {
    SetLabel("HeaderText", TextManager::GetBlockTypeOrSeedName(shown.item));
    FindComponent<GenericUIItemSlot>("Description/ItemSlot")->Show(shown.item);
    std::string description = TextManager::GetBlockTypeDescription(shown.item.blockType);
    TextManager::AddAdditionalDescriptionText(shown.item, description);
    SetLabel("Description/InfoText", description);
    recipeButton->interactable = HasRecipe(shown.item.blockType);
    FindGameObject("BasicInfo")->SetActive(tab == Basic);
    FindGameObject("TradeInfo")->SetActive(tab == Trade);
    tab == Basic ? ShowStats() : ShowTrade();
}

void ItemInfo::ShowStats() {
    const BlockType type = shown.item.blockType;
    const int complexity = ConfigData::GetBlockComplexity(type);
    const std::string tier = ConfigData::GetBlockTier(type);
    const std::string rarity = shown.item.itemType == InventoryItemType::Shard
                                   ? TextManager::GetShardRarity(type)
                                   : TextManager::GetGenericItemRarityText(shown.item);
    SetLabel("BasicInfo/Facts", fmt::format("{}: {}    {}: {}    {}: {}", Text("COMPLEXITY"),
                                            complexity == 0 ? "-" : std::to_string(complexity), Text("TIER"),
                                            tier.empty() ? "-" : tier, Text("RARITY"), rarity));
    const bool fights =
        shown.item.itemType == InventoryItemType::Weapon || shown.item.itemType == InventoryItemType::WearableItem;
    FindGameObject("BasicInfo/Battle")->SetActive(fights);
    if (fights) FindComponent<BattleStatsUI>("BasicInfo/Battle")->UpdateInfo(shown.item);
    ShowIfAny("BasicInfo/Use", fights ? "" : Farming(type));
    ShowIfAny("BasicInfo/Origin", Origin(shown));
}

// --- Prices. The ring turns until those of this item have arrived; answers about other items don't count.

void ItemInfo::ShowTrade() {
    const BlockType type = shown.item.blockType;
    const bool isSold = ConfigData::IsValidForAuctionHouse(type) && ConfigData::IsBlockTradeable(type) &&
                        ConfigData::IsBlockAvailableYet(type);
    if (!isSold) return ShowPrices(shown.item, {});
    SetLabel("TradeInfo/Title", Text("LOADING"));
    FindGameObject("TradeInfo/Loading")->SetActive(true);
    FindComponent<SalesHistoryContainerUI>("TradeInfo/Prices")->UpdateValues({});
    ShowIfAny("TradeInfo/Average", "");
    OutgoingMessages::SendGetItemAuctionHousePriceHistory(shown.item);
}

void ItemInfo::ShowPrices(InventoryKey item, const std::vector<double>& prices) {
    if (item != shown.item || tab != Trade) return;
    FindGameObject("TradeInfo/Loading")->SetActive(false);
    FindComponent<SalesHistoryContainerUI>("TradeInfo/Prices")->UpdateValues(prices);
    if (prices.empty()) {
        SetLabel("TradeInfo/Title", Text("NO_SALES_HISTORY"));
        return ShowIfAny("TradeInfo/Average", "");
    }
    double average = 0;
    for (const double price : prices) average += price / double(prices.size());
    SetLabel("TradeInfo/Title", Text("PREVIOUS_SALES", {std::to_string(prices.size())}));
    ShowIfAny("TradeInfo/Average",
              Text("AVERAGE_VAE_VALUE") + ": " +
                  (average < 1 ? fmt::format("{:.2f}", average)
                               : TextManager::SeparateThousandsWithSpaces(Truncated<int>(average + 1e-9))));
}

// --- What its buttons do

void ItemInfo::Step(int by) {
    if (shown.isLimited || IsTutorialTalking()) return;
    ShowOverUI::Hide();
    const std::vector<InventoryKey> keys = StaticPlayer::playerData->GetInventoryAsOrderedByInventoryItemType();
    const auto at = std::ranges::find(keys, shown.item);
    if (at == keys.end()) return;
    const int count = int(keys.size()), next = (int(at - keys.begin()) + by + count) % count;
    if (keys[std::size_t(next)].blockType == BlockType::None) return;
    shown.item = keys[std::size_t(next)];
    ShowItem();
}

void ItemInfo::WarpToHub() { WarpToWorld("VANTORASTATION", "VAE" + std::to_string(Random::Range(0, 2)), "itemInfo"); }

void ItemInfo::OpenRecipe() {
    if (IsTutorialTalking()) return;
    RecipeBookUI::selectedItem = shown.item.blockType;
    ControllerHelper::rootUI->SwapToMenu(screen, Screen::RecipeBookUI);
}

void ItemInfo::ClosePopup() {
    if (IsTutorialTalking()) Tutorial::Advance(ForcedTutorialStep::CloseItemInfo);
    Close();
}
