// Players who have exactly what something costs get it, and the screen shows what is left. With one less of anything
// the button doesn't even ask: whatever can be pressed is granted by the server.
#include "client/ui/items/PlacedItemUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "features/machines/Machines.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/Blueprints.h"
#include "model/data/Recipes.h"
#include "model/player/InventoryDataFactory.h"
#include "tests/client/ServedStage.h"
#include "tests/client/Shown.h"

using enum BlockType;

namespace {
struct Wish {
    Screen screen;
    BlockType machine;  // next to the player
    const char *choice, *button;
    std::vector<RequiredItem> items;
    int gems = 0, level = 1;
};

class OneTooFew : public ServedStage {
protected:
    static BaseMenuUI& Menu(Screen screen) { return *ControllerHelper::rootUI->GetMenufromCache(screen); }
    static void PressIfAwake(const char* path) {
        const Node* piece = Layouts::Find(Menu(Top()).node, path);
        const auto* button = piece && piece->IsActive() ? piece->GetComponent<Button>() : nullptr;
        if (!button || button->interactable) Tap(piece);
    }
    void Open(const Wish& wish) {
        me->inventory = {};
        me->hotSpotsBlockTypes = PlayerData::DefaultLook();
        me->familiarBlockType = None;
        for (const auto& [item, amount] : wish.items)
            if (amount > 0)
                me->AddItemToInventory(item, std::int16_t(amount),
                                       InventoryDataFactory::SpawnDataClassForEnum(item.blockType));
        me->gems = wish.gems;
        me->xpAmount = ConfigData::GetTotalXPAmountToLevel(wish.level);
        me->xpLevel = wish.level;
        const Vector2i p = here + Vector2i{1, 0};
        world->SetBlock(None, p);
        if (wish.machine != None) world->SetBlock(wish.machine, p);
        TellServer();
        wish.machine != None ? PlacedItemUI::Open(wish.screen, p) : ControllerHelper::rootUI->Open(wish.screen);
        Run(0.7f);
        Exchange();
    }
    static void CloseAllBut(Screen screen) {
        for (int i = 0; i < 8 && Top() != screen && Top() != Screen::GameplayUI; i++) {
            ControllerHelper::rootUI->Close(Top());
            Run(0.7f);
        }
    }
    std::string Try(const Wish& wish) {
        Open(wish);
        if (wish.choice) Tap(Layouts::Find(Menu(wish.screen).node, wish.choice));
        const std::string before = RecordOf(AtServer());
        PressIfAwake(wish.button);
        if (Top() != wish.screen && Top() != Screen::PopupBuyMoreGems) PressIfAwake("PositiveButton");
        const bool hasAsked = !Exchange().empty(), isGranted = RecordOf(AtServer()) != before;
        EXPECT_EQ(Difference(RecordOf(AtServer()), RecordOf(*me)), "") << "server and client";
        Run(0.7f);
        CloseAllBut(wish.screen);
        if (isGranted && wish.screen != Screen::ItemReplicatorUI) {  // it keeps its order while it is open
            const std::string look = Shown(*Menu(wish.screen).node);
            Menu(wish.screen).DoVisualRefresh();
            Run(0.1f);
            EXPECT_EQ(Difference(look, Shown(*Menu(wish.screen).node)), "") << "after a refresh";
        }
        CloseAllBut(Screen::GameplayUI);
        return isGranted ? "granted" : hasAsked ? "refused" : "not asked for";
    }
};
}  // namespace

TEST_F(OneTooFew, IsRefusedByTheButtonAsByTheServer) {
    Enter();
    Connect();
    const auto& [food, dish] = *FamiliarFoodDatas::familiarFoods.begin();
    const PotionData& potion = *PotionDatas::GetPotionData(PotionDamageFighting);
    const Recipe &rod = *FishingRodUpgrades::fishingRodUpgrades.Find(FishingRodBambooBasic),
                 &pickaxe = *MiningPickaxeUpgrades::miningPickaxeUpgrades.Find(WeaponPickaxeCrappy),
                 &fishing = FishingGears::fishingGears.begin()->second,
                 &mining = MiningGears::miningGears.begin()->second;
    const char* const firstRecipe = "List/Window/Content/Recipe 1/Craft";
    ConvertItemsUI::SetConvertItemsUIValues(InventoryKey(ShardGreen), 10);
    const Wish wishes[] = {
        {Screen::FFMUI, FAMFoodMachine, nullptr, "Body/Recipe/Produce", dish.itemRequirements},
        {Screen::FFMUI, MagicCauldron, "Dishes/Window/Content/Dish 4/Item", "Body/Recipe/Produce",
         potion.itemRequirements, 0, potion.levelRequirement},
        {Screen::FishingRodUpgradeStationUI, None, nullptr, "Needs/Button", rod.UsedUp(), rod.gemsAmount},
        {Screen::MiningPickaxeUpgradeStationUI, None, nullptr, "Needs/Button", pickaxe.UsedUp(), pickaxe.gemsAmount},
        {Screen::ItemFishingGearUI, None, nullptr, firstRecipe, fishing.UsedUp(), fishing.gemsAmount},
        {Screen::ItemMiningGearUI, None, nullptr, firstRecipe, mining.UsedUp(), mining.gemsAmount},
        {Screen::ItemReplicatorUI, None, nullptr, firstRecipe,
         Blueprints::GetBlueprint(BlueprintHatHelmetVisorPWR)->AsRecipe().UsedUp()},
        {Screen::ConvertItemsUI, None, nullptr, "PositiveButton", {{InventoryKey(ShardGreen), 10}}},
    };
    for (const Wish& wish : wishes) {
        SCOPED_TRACE(fmt::format("{} {}", NameOf(wish.screen), NameOf(wish.machine)));
        EXPECT_EQ(Try(wish), "granted");
        for (std::size_t i = 0; i < wish.items.size(); i++) {
            Wish less = wish;
            less.items[i].requiredAmount--;
            EXPECT_EQ(Try(less), "not asked for") << NameOf(wish.items[i].itemType.blockType);
        }
        Wish poorer = wish, younger = wish;
        if (poorer.gems-- > 0) {
            EXPECT_EQ(Try(poorer), "not asked for") << "gems";
        }
        if (younger.level-- > 1) {
            EXPECT_EQ(Try(younger), "not asked for") << "level";
        }
    }
}
