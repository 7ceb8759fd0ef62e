// The stations that upgrade a tool to the next better one, for gems and materials.
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/ItemStrip.h"
#include "features/machines/Making.h"
#include "features/machines/StationUI.h"
#include "features/shop/Shop.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
enum class Change { None, Better, Worse };  // as the rules of tools number it

// What a tool is good for, in words.
struct Quality {
    const char* name;  // its text's key
    std::string (*of)(BlockType tool);
    std::int32_t (*change)(BlockType before, BlockType after) = nullptr;  // if null, any difference is better
};
struct UpgradeStation {
    Screen screen;
    const char *id, *upgraded;  // the answer's id, and its key for the upgraded tool
    const RecipeTable* recipes;
    BlockType excluded[2];  // these stay as they are, whatever the recipes say
    std::string (*header)();
    const char *nothing, *nothingLong;  // the keys of their texts
    const char* shop;                   // the category that sells the first ones; or none
    Quality qualities[3];
    void (*ask)(InventoryKey tool);
    const char* purchase;  // as analytics call it
    void (*track)(BlockType result);
};
const UpgradeStation upgradeStations[] = {
    {Screen::FishingRodUpgradeStationUI,
     "CraftFishingRodUpgrade",
     "FishingRodUpgrade",
     &FishingRodUpgrades::fishingRodUpgrades,
     {BlockType::FishingRodCarbonFiberDark},
     [] { return TextManager::GetBlockTypeName(BlockType::FishingRodUpgradeStation); },
     "NO_RODS_TO_UPGRADE",
     "ROD_UPGRADE_DESCRIPTION",
     "Fishing",
     {{"ROD_BEST_FOR_CATCHING", ConfigData::GetFishingRodBestForCatching},
      {"ROD_HANDLING", ConfigData::GetFishingRodHandling},
      {"ROD_DRAG_POWER", ConfigData::GetFishingRodDragPower}},
     OutgoingMessages::CraftFishingRodUpgrade,
     "fishingRodUpgrade",
     NimbusAnalyticsHelper::TrackFishingRodUpgrade},
    {Screen::MiningPickaxeUpgradeStationUI,
     "CraftMiningPickaxeUpgrade",
     "MiningRodUpgrade",
     &MiningPickaxeUpgrades::miningPickaxeUpgrades,
     {BlockType::WeaponPickAxe, BlockType::WeaponPickaxeDark},
     [] { return Text("MINING_PICKAXE_UPGRADE_STATION"); },
     "NO_PICKAXES_TO_UPGRADE",
     "PICKAXES_UPGRADE_DESCRIPTION",
     nullptr,
     {{"MININIG_PICKAXE_EFFICIENCY_AGAINST_ROCKS",
       [](BlockType pickaxe) {
           return ConfigData::GetMiningPickaxeEfficiencyAgainstRocksText(ConfigData::GetBlockClass(pickaxe));
       },
       ConfigData::CompareMiningPickaxeEfficiencyAgainstRocks},
      {"DURABILITY", ConfigData::GetMiningPickaxeDurabilityText, ConfigData::CompareMiningPickaxeDurability},
      {"GEMSTONES_DROPS", ConfigData::GetMiningPickaxeGemstonesDropsText,
       ConfigData::CompareMiningPickaxeGemstonesDrops}},
     OutgoingMessages::CraftMiningPickaxeUpgrade,
     "miningPickaxeUpgrade",
     NimbusAnalyticsHelper::TrackMiningPickaxeUpgrade},
};

const Recipe* FindUpgrade(const UpgradeStation& station, BlockType tool) {
    const bool isExcluded = tool == BlockType::None || std::ranges::count(station.excluded, tool) > 0;
    return isExcluded ? nullptr : station.recipes->Find(tool);
}

class UpgradeStationUI : public StationUI<PopupMenuUI> {
public:
    void ShowTools() {
        auto tools = Me().GetInventoryAsOrderedByInventoryItemType();
        std::erase_if(tools, [this](InventoryKey key) { return !FindUpgrade(Own(), key.blockType); });
        FindGameObject("Upgrade")->SetActive(!tools.empty());
        FindGameObject("Needs")->SetActive(!tools.empty());
        FindGameObject("Nothing")->SetActive(tools.empty());
        strip->Show(std::move(tools));
    }

private:
    const UpgradeStation& Own() const { return *std::ranges::find(upgradeStations, screen, &UpgradeStation::screen); }
    const Recipe* Chosen() const { return FindUpgrade(Own(), strip->Chosen().blockType); }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &UpgradeStationUI::Leave);
        OnPress("Needs/Button", &UpgradeStationUI::Upgrade);
        OnPress("Nothing/Shop", [this] { Shop::Open(Own().shop); });
        strip = FindComponent<ItemStrip>("Items");
        strip->chosen.Add(this, [this] { ShowChosen(); });
        FollowBag(*this, [this] { ShowTools(); });
    }
    void SetLocalizedTexts() override {
        SetLabel("HeaderText", Own().header());
        SetLabel("Nothing/Title", Text(Own().nothing));
        SetLabel("Nothing/Info", Text(Own().nothingLong));
        FindGameObject("Nothing/Shop")->SetActive(Own().shop);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        ShowTools();
    }

    // --- The tool, and what it becomes

    void ShowChosen() {
        ShowOverUI::Hide();
        const Recipe* recipe = Chosen();
        if (!recipe) return;
        const BlockType before = recipe->upgradableBlockType, after = recipe->resultBlockType;
        ShowTool("Upgrade/Before", before, before);
        ShowTool("Upgrade/After", after, before);
        std::vector<RequiredItem> materials = recipe->UsedUp();
        materials.erase(materials.begin());  // the tool itself
        Making::ShowMaterials(FindGameObject("Needs/Materials/Material"), materials);
        const bool hasAll = Making::HasAll(materials);
        auto* button = FindComponent<Button>("Needs/Button");
        button->interactable = hasAll;
        button->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            hasAll ? ButtonSprites::GreenButton : ButtonSprites::InactiveButtonFloat);
        SetLabel("Needs/Button/Price", SeparateThousandsWithSpaces(recipe->gemsAmount));
    }
    void ShowTool(const char* place, BlockType tool, BlockType before) {
        Node* card = FindGameObject(place);
        Making::ShowItem(FindGameObject(card, "Item"), InventoryKey(tool), InventoryKey(tool));
        FindComponent<Label>(card, "Name")->SetText(TextManager::GetBlockTypeName(tool));
        Rows::Of(FindGameObject(card, "Qualities/Quality"))
            .Show(int(std::size(Own().qualities)), [&](Node& row, int i) {
                const Quality& quality = Own().qualities[i];
                const auto improve = [&] {
                    if (quality.change) return Change(quality.change(before, tool));
                    return quality.of(tool) == quality.of(before) ? Change::None : Change::Better;
                };
                const Change change = tool == before ? Change::None : improve();
                const Color color = change == Change::Better  ? Color::FromBytes(62, 140, 46)
                                    : change == Change::Worse ? Color::FromBytes(176, 38, 38)
                                                              : Color::FromBytes(74, 42, 42);
                FindComponent<Label>(&row, "Name")->SetText(Text(quality.name) + ":");
                auto* value = FindComponent<Label>(&row, "Value");
                value->SetText(quality.of(tool));
                value->color = color;
                Node* arrow = FindGameObject(&row, "Arrow");
                arrow->SetActive(change != Change::None);
                arrow->SetLocalScale({1, change == Change::Worse ? -1.0f : 1.0f});
                arrow->GetComponent<Image>()->color = color;
            });
    }

    // --- The upgrade

    void Upgrade() {
        ShowOverUI::Hide();
        const Recipe* recipe = Chosen();
        if (!recipe || !Making::FindsRoom(*recipe)) return;
        const InventoryKey tool(recipe->upgradableBlockType);
        const std::string name = TextManager::GetBlockTypeName(tool.blockType);
        if (!Me().DoesPlayerHaveEnoughFor(recipe->gemsAmount))
            return Shop::OfferMoreGems(Currency::Gem, Text("NOT_ENOUGH_GEMS_TO_UPGRADE_X", {name}));
        Ask({.topic = Text("CONFIRM_UPGRADE"),
             .body = Text("UPGRADE_CONFIRM_LONG", {name, SeparateThousandsWithSpaces(recipe->gemsAmount)}),
             .yes = Text("UPGRADE"),
             .no = Text("CANCEL"),
             .pays = true,
             .onYes =
                 [ask = Own().ask, tool] {
                     LoadingScreenController::ShowLoading(Text("UPGRADING"), {.fullScreen = false});
                     ask(tool);
                 },
             .look = Question::Look::WithClose,
             .analyticsKey = "CONFIRM_UPGRADE"});
    }
};
const ScreenMaker<UpgradeStationUI> rods{Screen::FishingRodUpgradeStationUI},
    pickaxes{Screen::MiningPickaxeUpgradeStationUI};
const BlockButton ENTRY{{BlockType::FishingRodUpgradeStation},
                        {.picture = "Activate", .screen = Screen::FishingRodUpgradeStationUI}};

// The answer also counts if the screen has been closed. It only names the tool; the recipe has the rest.
void HandleUpgrade(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const UpgradeStation& station =
        *std::ranges::find(upgradeStations, message["ID"].stringValue(), &UpgradeStation::id);
    if (Get(message, NetStrings::Success, false)) {
        const Recipe* recipe = FindUpgrade(station, Item(message, station.upgraded).blockType);
        if (!recipe) throw BSONError("there is no such upgrade");
        Analytics::Amounts prices{{"Gem", recipe->gemsAmount}};
        for (const auto& [type, amount] : recipe->requiredIngredients) prices.emplace_back(NameOf(type), amount);
        MetriskAnalytics::TrackInAppPurchase(NameOf(recipe->upgradableBlockType), station.purchase, 1, prices);
        ShowCrafted(Making::Book(*recipe, message));
        station.track(recipe->resultBlockType);
    }
    const RootUI* screens = ControllerHelper::rootUI;
    auto* screen = dynamic_cast<UpgradeStationUI*>(screens ? screens->GetMenufromCache(station.screen) : nullptr);
    if (screen && screen->tweenState != MenuTweenState::Hidden) screen->ShowTools();
}
const MessageTable ENTRY{{"CraftFishingRodUpgrade", Needs::Nothing, HandleUpgrade},
                         {"CraftMiningPickaxeUpgrade", Needs::Nothing, HandleUpgrade}};
}  // namespace
