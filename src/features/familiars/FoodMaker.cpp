// One machine cooks food for familiars, another brews potions: a row of recipes, and below it what the chosen one
// needs, or its progress. A machine makes one thing at a time.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/TimedMachineUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/IngredientFlight.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/TopLevelSlotWithProgress.h"
#include "client/view/GenericStorage.h"
#include "engine/tween/Tween.h"
#include "features/rewards/Rewards.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/items/Machines.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
struct Dish {
    BlockType result;
    const std::vector<RequiredItem>* ingredients;
    int hours;
    int price = 0;              // to get one at once; 0 if that isn't possible
    int level = 0, effect = 0;  // for potions: the required level, and how many seconds they last
};
template <class Recipe>
void AddIfReleased(std::vector<Dish>& dishes, const Recipe& recipe, Dish dish) {
    const bool isComplete = std::ranges::all_of(recipe.itemRequirements, [](const RequiredItem& each) {
        return ConfigData::IsBlockAvailableYet(each.itemType.blockType);
    });
    if (isComplete && ConfigData::IsBlockAvailableYet(recipe.resultBlockType)) dishes.push_back(dish);
}
std::vector<Dish> Foods() {
    std::vector<Dish> dishes;
    for (const auto& [type, food] : FamiliarFoodDatas::familiarFoods)
        AddIfReleased(dishes, food,
                      {type, &food.itemRequirements, food.craftTimeInHours, food.GetInstantBuyPriceWithTimeAdded()});
    return dishes;
}
std::vector<Dish> Potions() {
    std::vector<Dish> dishes;
    for (const auto& [type, potion] : PotionDatas::potions)
        if (potion.isCraftable)
            AddIfReleased(dishes, potion,
                          {type, &potion.itemRequirements, potion.craftTimeInHours, 0, potion.levelRequirement,
                           potion.buffDurationInSeconds});
    return dishes;
}

struct Kitchen {
    BlockType machine;
    std::vector<Dish> (*dishes)();
    BlockType chosen = BlockType::None;  // remembered until the next time
};
Kitchen kitchens[] = {{BlockType::FAMFoodMachine, Foods}, {BlockType::MagicCauldron, Potions}};

class FFMUI : public TimedMachineUI {
public:
    void ShowMachine() override {
        ShowWork("PRODUCTION_IN_PROGRESS", "PRODUCTION_COMPLETE");
        ShowDishes();
        ShowChosen();
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &FFMUI::Close);
        OnPress("Body/Recipe/Produce", [this] { IsFree() ? Produce() : TellOfOtherWork(); });
        OnPress("Body/Product/BuyNow", [this] { IsFree() ? BuyNow() : TellOfOtherWork(); });
        OnPress("Body/Work/Finish", [this] { hasFinished ? Collect() : AskToHurry("PRODUCE_IMMEDIATE_GEMS_CONFIRM"); });
        flight = FindGameObject("Flight")->AddComponent<IngredientFlight>();
        flight->arrived.Add(this, [this] {
            if (!pump.IsRunning())
                pump = Tweens::Scale(FindGameObject("Body/Product/Item"), {1.075f, 1.075f}, 0.2f)
                           .With(Ease::ExpoOut)
                           .PingPong();
        });
    }

    void Show() override {
        AudioManager::Play(SoundType::OpenWrenchMenu, BlockType::FAMFoodMachine);
        const BlockType machine = opening->item->blockType;
        kitchen = std::ranges::find(kitchens, machine, &Kitchen::machine);
        SetLabel("HeaderText", TextManager::GetBlockTypeName(machine));
        dishes = kitchen->dishes();
        if (!dishes.empty() && !std::ranges::count(dishes, kitchen->chosen, &Dish::result))
            kitchen->chosen = dishes.front().result;
        if (const MachineData* now = Machine(); now && now->GetIsSomethingIn()) kitchen->chosen = now->itemInWork;
        ShowMachine();
        const auto place = std::ranges::find(dishes, kitchen->chosen, &Dish::result) - dishes.begin();
        if (const Node* row = RowsOf("Dishes/Dish")[int(place)])
            FindComponent<ScrollView>("Dishes")->ScrollTo(row->rectangle);
    }
    void Update() override {
        TimedMachineUI::Update();
        if (isAtWork && opening) ShowProgressOfDishes();
    }

    const Dish* Chosen() const {
        const auto dish = std::ranges::find(dishes, kitchen->chosen, &Dish::result);
        return dish == dishes.end() ? nullptr : &*dish;
    }
    bool IsInWork(BlockType dish) const { return isAtWork && Machine() && Machine()->itemInWork == dish; }
    bool IsFree() const { return !isAtWork; }

    // --- What it shows
    void ShowDishes() {
        constexpr SlotScales size{64, 150};
        RowsOf("Dishes/Dish").Show(int(dishes.size()), [this, size](Node& row, int i) {
            const BlockType result = dishes[std::size_t(i)].result;
            row.GetComponent<TopLevelSlotWithProgress>()->UpdateItem(size, InventoryKey(result), false);
            FindGameObject(&row, "Item/Selected")->SetActive(result == kitchen->chosen);
            FindComponent<GenericUIItemSlot>(&row, "Item")->tapped.Add(this, [this, result] {
                Press([this, result] {
                    kitchen->chosen = result;
                    ShowMachine();
                });
            });
        });
        ShowProgressOfDishes();
    }
    void ShowProgressOfDishes() {
        ShowProgressIn(RowsOf("Dishes/Dish"), [this](int i) { return IsInWork(dishes[std::size_t(i)].result); });
    }

    void ShowChosen() {
        const Dish* dish = Chosen();
        FindGameObject("Body")->SetActive(dish != nullptr);
        if (!dish) return flight->End();
        const bool isInWork = IsInWork(dish->result), isPotion = kitchen->machine == BlockType::MagicCauldron;
        FindGameObject("Body/Work")->SetActive(isInWork);
        FindGameObject("Body/Recipe")->SetActive(!isInWork);
        auto* slot = FindComponent<GenericUIItemSlot>("Body/Product/Item");
        slot->Show(InventoryKey(dish->result));
        slot->tapped.Clear();
        slot->tapped.Add(this, [this, slot, item = InventoryKey(dish->result)] {
            Press([=] { ShowOverUI::Show(slot->node->rectangle->OnScreen().Center(), item); });
        });
        SetLabel("Body/Product/Name", TextManager::GetBlockTypeName(dish->result));
        SetLabel("Body/Product/About", isPotion ? AboutPotion(*dish) : "");
        FindGameObject("Body/Product/BuyNow")->SetActive(!isInWork && dish->price > 0);
        SetLabel("Body/Product/BuyNow/Price", Exclaimed(Text("BUY_NOW")) + " " + Gems(dish->price));
        ShowFlight(*dish, isInWork && !hasFinished);
        if (!isInWork) ShowRecipe(*dish);
    }
    static std::string Span(TimeSpan span, bool isExact) {
        return TextManager::ParseTimespan(span, 2, true, true, isExact, isExact);
    }
    static std::string AboutPotion(const Dish& potion) {
        const std::string lasts =
            potion.effect < 1
                ? Text("INSTANT")
                : Text("DURATION") + ": " + Span(TimeSpan{potion.effect * TimeSpan::ticksPerSecond}, true);
        return TextManager::GetPotionDescription(potion.result) + "\n" + lasts;
    }
    static bool HasLevelFor(const Dish& dish) { return ConfigData::HasReachedLevel(Me(), dish.level); }
    static bool CanMake(const Dish& dish) {
        return HasLevelFor(dish) && std::ranges::all_of(*dish.ingredients, [](const RequiredItem& each) {
                   return Me().GetCount(each.itemType) >= each.requiredAmount;
               });
    }
    void ShowRecipe(const Dish& dish) {
        SetLabel("Body/Recipe/Needed", Text("NEEDED_INGREDIENTS") + ":");
        RowsOf("Body/Recipe/Materials/Material").Show(int(dish.ingredients->size()), [&, this](Node& row, int i) {
            const auto& [item, needed] = (*dish.ingredients)[std::size_t(i)];
            const int held = Me().GetCount(item);
            auto* slot = FindComponent<GenericUIItemSlot>(&row, "Item");
            slot->Show(item);
            slot->tapped.Add(this, [this, slot, item = item] {
                Press([=] { ShowOverUI::Show(slot->node->rectangle->OnScreen().Center(), item); });
            });
            FindComponent<Label>(&row, "Amount")->SetText(fmt::format("{} / {}", held, needed));
            FindComponent<Progressbar>(&row, "Progress")
                ->SetProgress(std::min(1.0f, float(held) / float(std::max(needed, 1))));
        });
        SetLabel("Body/Recipe/Facts/Time", Span(TimeSpan::FromHours(dish.hours), false));
        auto* level =
            SetLabel("Body/Recipe/Facts/Level", Text("LEVEL_REQUIREMENT") + ": " + std::to_string(dish.level));
        level->node->SetActive(dish.level > 0);
        level->color = HasLevelFor(dish) ? Color::FromBytes(58, 122, 30) : Color::FromBytes(190, 40, 40);
        FindComponent<Image>("Body/Recipe/Facts/Level/Mark")
            ->SetSprite(HasLevelFor(dish) ? "ui/misc/Available" : "ui/misc/Unavailable");
        auto* produce = FindComponent<Button>("Body/Recipe/Produce");
        produce->interactable = CanMake(dish);
        produce->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            produce->interactable ? ButtonSprites::GreenButton : ButtonSprites::InactiveButtonFloat);
    }
    // The ingredients fly into what is made of them.
    void ShowFlight(const Dish& dish, bool isCooking) {
        FindGameObject("Body/Product/Pieces")->SetActive(isCooking);
        if (!isCooking) return flight->End();
        GenericStorage* storage = ControllerHelper::genericStorage;
        std::array<Image*, 3> pieces{};
        for (std::size_t i = 0; i < pieces.size(); i++) {
            pieces[i] = FindComponent<Image>("Body/Product/Pieces/" + std::to_string(i + 1));
            const bool isThere = storage && i < dish.ingredients->size();
            pieces[i]->node->SetActive(isThere);
            pieces[i]->sprite = isThere ? storage->GetSpriteForUI((*dish.ingredients)[i].itemType) : nullptr;
        }
        flight->BeginInTurn(pieces, FindGameObject("Body/Product/Item"));
    }

    // --- What the player does
    void Produce() {
        const Dish* dish = Chosen();
        const MachineData* machine = Machine();
        if (!dish || !machine || !CanMake(*dish)) return;
        Make({.topic = "CONFIRM_PRODUCTION",
              .body = Text("PRODUCE_RESOURCES_CONFIRM", {InColor(dish->result)}),
              .yes = "PRODUCE",
              .no = "CANCEL",
              .wait = "PRODUCING",
              .request = Request(OutgoingMessages::SendCraftFAMFoodMessage, dish->result)});
    }
    void BuyNow() {
        const Dish* dish = Chosen();
        if (!dish || !FindsRoom(InventoryKey(dish->result))) return;
        Make({.price = dish->price,
              .tooDear = Text("NOT_ENOUGH_GEMS_TO_BUY_X", {InColor(dish->result)}),
              .body = Text("PRODUCE_BUY_GEMS_CONFIRM", {InColor(dish->result), Gems(dish->price)}),
              .wait = "PRODUCING",
              .request = Request(OutgoingMessages::SendInstantBuyFAMFoodMessage, dish->result)});
    }
    void Collect() {
        const MachineData* machine = Machine();
        if (!machine || !FindsRoom(InventoryKey(machine->itemInWork))) return;
        Wait("PRODUCING");
        Request(OutgoingMessages::SendCollectFAMFoodMessage, machine->itemInWork)();
    }
    void TellOfOtherWork() {
        TellThatItIsBusy({"PRODUCTION_RUNNING", "ONLY_ONE_PRODUCTION", "FINISH_PREVIOUS_PRODUCTION_WITH_GEMS",
                          "PRODUCTION_COMPLETE", "ONLY_ONE_AT_A_TIME_PRODUCE", HurryRequest()});
    }

    template <class Send>
    std::function<void()> Request(Send send, BlockType item) const {
        return [send, item, p = opening->mapPoint] {
            if (const auto* machine = As<MachineData>(CurrentWorld().GetWorldItemData(p)))
                send(p, *machine, InventoryKey(item));
        };
    }
    Kitchen* kitchen = kitchens;
    std::vector<Dish> dishes;
    Ref<IngredientFlight> flight;
    Tween pump;
};
const ScreenMaker<FFMUI> ENTRY{Screen::FFMUI};

// --- The server's answers, which also count after the screen has been closed

void HandleBegun(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    const auto* machine = As<IFAMFoodMachine>(CurrentWorld().GetWorldItemData(MapPoint(message)));
    if (!machine) return;
    const BlockType made = machine->itemInWork;
    const auto take = [made](const auto* recipe, auto report) {
        if (!recipe) return;
        for (const RequiredItem& each : recipe->itemRequirements)
            Me().RemoveItemsFromInventory(each.itemType, each.requiredAmount);
        report(made, recipe->itemRequirements);
    };
    machine->blockType == BlockType::MagicCauldron
        ? take(PotionDatas::GetPotionData(made), NimbusAnalyticsHelper::TrackPotionCraft)
        : take(FamiliarFoodDatas::GetFamiliarFoodData(made), NimbusAnalyticsHelper::TrackFAMFoodCraft);
    TimedMachineUI::Refresh(Screen::FFMUI);
}

void ShowMade(InventoryKey item, int amount) {
    const bool areTwo = amount == 2 && item.itemType == InventoryItemType::Consumable;
    GenericClaimPopupUI::Show({.item = item,
                               .topic = Exclaimed(Text("X_PRODUCED", {TextManager::GetBlockTypeName(item.blockType)})),
                               .positiveText = Text("COLLECT"),
                               .hasFanfare = true,
                               .secondItem = areTwo ? item : InventoryKey()});
}
void HandleCollected(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    const InventoryKey item = Item(message);
    const int amount = Get(message, NetStrings::Amount, 1);
    if (amount > 0) Me().AddItemToInventory(item, amount);
    TimedMachineUI::Refresh(Screen::FFMUI);
    ShowMade(item, amount);
}
void HandleBought(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    const InventoryKey item = Item(message);
    const int price = TimedMachineUI::TakeGems(message);
    Me().AddItemToInventory(item);
    NimbusAnalyticsHelper::TrackFAMFoodBuy(item.blockType, price);
    TimedMachineUI::Refresh(Screen::FFMUI);
    ShowMade(item, 1);
}

// For all machines that familiars need.
void HandleHurried(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    const int price = TimedMachineUI::TakeGems(message);
    const InventoryKey item = Item(message);
    const WorldItem machine = CurrentWorld().GetWorldItemData(MapPoint(message));
    const BlockType type = machine ? machine->blockType : BlockType::None;
    struct Row {
        BlockType machine;
        const char* purchase;
        void (*track)(std::string_view action, BlockType about, int gems);
    };
    static constexpr Row rows[] = {{BlockType::FAMFoodMachine, "famFoodSkip", MetriskAnalytics::TrackFAMFood},
                                   {BlockType::MagicCauldron, "potionSkip", MetriskAnalytics::TrackPotion},
                                   {BlockType::FAMEvolverator, "famEvolveSkip", MetriskAnalytics::TrackFAMEvolve}};
    if (const auto* row = std::ranges::find(rows, type, &Row::machine); row != std::end(rows)) {
        const BlockType about = type == BlockType::FAMEvolverator ? item.blockType : type;
        MetriskAnalytics::TrackInAppPurchase(NameOf(about), row->purchase, Get(message, NetStrings::Amount, 0), price,
                                             "Gem");
        row->track("skip", about, price);
    }
    TimedMachineUI::Refresh(Screen::FFMUI);
    TimedMachineUI::Refresh(Screen::FAMEvolveratorUI);
}
const MessageTable ENTRY{{"CraftFAMFood", Needs::World, HandleBegun},
                         {"CollectFAMFood", Needs::World, HandleCollected},
                         {"BuyFAMFood", Needs::World, HandleBought},
                         {"BuySkipCraftTime", Needs::World, HandleHurried}};
}  // namespace
