// The stations that make one item out of several: the replicator, and the sellers of gear and mounts. Blueprints are
// recipes, too: the blueprint itself becomes the new item, and shards are the materials.
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/Reply.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "engine/ui/Image.h"
#include "features/machines/Making.h"
#include "features/machines/StationUI.h"
#include "features/shop/Shop.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemPackCalendar.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Blueprints.h"
#include "model/data/EventDates.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
Reply blueprintCrafted, fishingGearCrafted, miningGearCrafted, mountCrafted;
const MessageTable ENTRY{{"CraftBlueprint", Needs::Nothing, PassOn<blueprintCrafted>},
                         {"CraftFishingGear", Needs::Nothing, PassOn<fishingGearCrafted>},
                         {"CraftMiningGear", Needs::Nothing, PassOn<miningGearCrafted>},
                         {"CraftFlyingMount", Needs::Nothing, PassOn<mountCrafted>}};

struct Station {
    Screen screen;
    const char *header, *made;   // the text's key, and the reply's key for the new item
    const RecipeTable* recipes;  // none for blueprints
    Reply& reply;
    void (*ask)(InventoryKey);
    void (*track)(BlockType made, int amount, const std::vector<RequiredIngredient>& materials, int gems);  // or none
};
const Station stations[] = {
    {Screen::ItemReplicatorUI, "", "Blueprint", nullptr, blueprintCrafted, OutgoingMessages::CraftBlueprint, nullptr},
    {Screen::ItemFishingGearUI, "FISHING_GEAR", "FishingGear", &FishingGears::fishingGears, fishingGearCrafted,
     OutgoingMessages::CraftFishingGear, NimbusAnalyticsHelper::TrackFishingGearCraft},
    {Screen::ItemMiningGearUI, "MINING_GEAR", "MiningGear", &MiningGears::miningGears, miningGearCrafted,
     OutgoingMessages::CraftMiningGear, NimbusAnalyticsHelper::TrackMiningGearCraft},
    {Screen::ItemFlyingMountUI, "FLYING_MOUNTS", "FlyingMount", &FlyingMounts::flyingMounts, mountCrafted,
     OutgoingMessages::CraftFlyingMount, NimbusAnalyticsHelper::TrackFlyingMountCraft},
};

std::optional<WorldRandomEventType> EventOf(const Recipe& recipe) {
    const auto events = ConfigData::GetWorldRandomEventTypesForFlyingMount(recipe.resultBlockType);
    return events.empty() ? std::nullopt : std::optional(events.front());
}
bool IsOffered(const Recipe& recipe) {
    const auto isReleased = [](BlockType type) {
        return type == BlockType::None || ConfigData::IsBlockAvailableYet(type);
    };
    const auto event = EventOf(recipe);
    return isReleased(recipe.resultBlockType) && isReleased(recipe.upgradableBlockType) &&
           std::ranges::all_of(recipe.requiredIngredients, isReleased, &RequiredIngredient::blockType) &&
           (!event || EventDates::IsEventActive(*event));
}

// Those that can be made come first, then those whose blueprint the player has.
std::vector<Recipe> RecipesOfBlueprints() {
    std::vector<Recipe> recipes;
    for (const auto& [type, blueprint] : Blueprints::blueprints) recipes.push_back(blueprint.AsRecipe());
    const auto rank = [](const Recipe& recipe) {
        const auto usedUp = recipe.UsedUp();
        const int stage = Making::HasAll(usedUp) ? 0 : Making::HasAll({usedUp.front()}) ? 1 : 2;
        return std::pair(stage, -int(recipe.upgradableBlockType));
    };
    std::ranges::sort(recipes, {}, rank);
    return recipes;
}

class CraftingUI : public StationUI<PopupMenuUI> {
    const Station& Own() const { return *std::ranges::find(stations, screen, &Station::screen); }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &CraftingUI::Leave);
        FollowBag(*this, [this] { ShowRecipes(); });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const Station& station = Own();
        SetLabel("HeaderText",
                 station.recipes ? Text(station.header) : TextManager::GetBlockTypeName(BlockType::Replicator));
        recipes.clear();
        if (station.recipes)
            for (const auto& [result, recipe] : *station.recipes) recipes.push_back(recipe);
        else
            recipes = RecipesOfBlueprints();
        std::erase_if(recipes, [](const Recipe& recipe) { return !IsOffered(recipe); });
        ShowRecipes();
    }

    void ShowRecipes() {
        RowsOf("List/Recipe").ShowInTurn(int(recipes.size()), [this](Node& row, int i) {
            const Recipe& recipe = recipes[std::size_t(i)];
            Rows::Shade(row, i);
            const auto materials = recipe.UsedUp();
            const bool hasAll = Making::HasAll(materials);
            const int price = recipe.GetGemsAmount(StaticPlayer::playerData);
            const auto event = EventOf(recipe);
            // A blueprint is shown as itself until it can be used; a tap tells what it will become.
            const bool isPlan = !Own().recipes && !hasAll;
            Making::ShowItem(FindGameObject(&row, "Item"),
                             InventoryKey(isPlan ? recipe.upgradableBlockType : recipe.resultBlockType),
                             InventoryKey(recipe.resultBlockType));

            std::string name = TextManager::GetBlockTypeName(recipe.resultBlockType);
            if (!recipe.title.empty() && recipe.title != Text("NONE")) name += " - " + recipe.title;
            auto* label = FindComponent<Label>(&row, "Name");
            label->SetText(name);
            label->SetAlpha(hasAll && StaticPlayer::playerData && Me().DoesPlayerHaveEnoughFor(price) ? 1 : 0.6f);

            Making::ShowMaterials(FindGameObject(&row, "Materials/Material"), materials);

            FindComponent<Label>(&row, "TimeLeft")
                ->SetText(
                    event ? Text("TIME_LEFT", {TextManager::ParseTimespan(
                                                  EventDates::GetNextEventEndDateTime(*event) - BrindleTime::Get(), 1)})
                          : "");
            // The replicator costs no gems, so its button has a word in place of a price.
            const bool isFree = price == 0, canPress = hasAll || event;
            Button* craft = Rows::OnPress(row, "Craft", [this, i] { Craft(recipes[std::size_t(i)]); });
            craft->interactable = canPress;
            craft->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
                canPress ? ButtonSprites::GreenButton : ButtonSprites::InactiveButtonFloat);
            const bool hasButton = canPress || Own().recipes;
            craft->node->SetActive(hasButton);
            FindGameObject(&row, "Missing")->SetActive(!hasButton);
            FindComponent<Label>(&row, "Missing")->SetText(Text("MISSING_INGREDIENTS_GENERIC"));
            FindComponent<Label>(&row, "Craft/Text")->SetText(!isFree ? "" : Text(Own().recipes ? "FREE" : "CREATE"));
            FindGameObject(&row, "Craft/Price")->SetActive(!isFree);
            FindComponent<Label>(&row, "Craft/Price")->SetText(TextManager::SeparateThousandsWithSpaces(price));
        });
    }
    // --- Making it

    void Craft(const Recipe& recipe) {
        ShowOverUI::Hide();
        const std::string name = TextManager::GetBlockTypeName(recipe.resultBlockType);
        const int price = recipe.GetGemsAmount(&Me());
        if (!Making::FindsRoom(recipe)) return;
        if (!Making::HasAll(recipe.UsedUp())) {  // an event's mount: the shop sells what it needs
            const InventoryKey first(recipe.requiredIngredients.front().blockType);
            return Shop::OfferMore(
                first, Text("NOT_ENOUGH_X_TO_CRAFT", {TextManager::GetBlockTypeName(first.blockType), name}));
        }
        if (!Me().DoesPlayerHaveEnoughFor(price))
            return Shop::OfferMoreGems(Currency::Gem, Text("NOT_ENOUGH_GEMS_TO_CRAFT", {name}));

        const std::string cost = TextManager::SeparateThousandsWithSpaces(price);
        Ask({.topic = Text("CONFIRM_CRAFTING"),
             .body = !Own().recipes ? Text("REPLICATOR_CRAFT_CONFIRM_LONG", {name})
                     : price == 0   ? Text("ARE_YOU_SURE_YOU_WANT_TO_CREATE", {name}) + " " + Text("FIRST_ONE_IS_FREE")
                     : recipe.UsedUp().empty()
                         ? Text("ARE_YOU_SURE_YOU_WANT_TO_CREATE", {name}) + " " + Text("GEMS_WILL_BE_CONSUMED", {cost})
                         : Text("FISHINGGEAR_CRAFT_CONFIRM_LONG", {name, cost}),
             .yes = Text("CREATE"),
             .pays = true,
             .onYes =
                 [this, recipe] {
                     LoadingScreenController::ShowLoading(Text("CRAFTING"), {.fullScreen = false});
                     Own().reply = {this, [this](const BSONObject& reply) { Finish(reply); }};
                     Own().ask(InventoryKey(Own().recipes ? recipe.resultBlockType : recipe.upgradableBlockType));
                 },
             .analyticsKey = "CONFIRM_CRAFTING"});
    }

    // The server has made the item. This updates the player's record in the same way.
    void Finish(const BSONObject& reply) {
        LoadingScreenController::HideLoading();
        if (!Get(reply, NetStrings::Success, false) || !reply.ContainsKey(Own().made)) return;
        const BlockType made = Item(reply, Own().made).blockType;
        const auto recipe =
            std::ranges::find(recipes, made, Own().recipes ? &Recipe::resultBlockType : &Recipe::upgradableBlockType);
        if (recipe == recipes.end()) throw BSONError("there is no such recipe");

        const int price = recipe->GetGemsAmount(&Me());
        Claim claim = Making::Book(*recipe, reply);
        if (Own().track) Own().track(recipe->resultBlockType, 1, recipe->requiredIngredients, price);
        ShowCrafted(std::move(claim));
        ShowRecipes();
    }

    std::vector<Recipe> recipes;  // as they were offered when the screen opened
};
const ScreenMaker<CraftingUI> replicator{Screen::ItemReplicatorUI}, fishing{Screen::ItemFishingGearUI},
    mining{Screen::ItemMiningGearUI}, mounts{Screen::ItemFlyingMountUI};
const BlockButton ENTRY{{BlockType::Replicator}, {.picture = "Machine", .screen = Screen::ItemReplicatorUI}};
const BlockButton ENTRY{{BlockType::FishingGearStation}, {.picture = "Machine", .screen = Screen::ItemFishingGearUI}};
}  // namespace
