// Familiars, their food and their machines: everything is paid for once and made once, whatever a client says.
#include <random>

#include "model/config/Limits.h"
#include "model/data/Familiars.h"
#include "model/data/Recipes.h"
#include "model/items/Machines.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/requests/CraftRequests.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class FamiliarMachines : public testing::Test {
protected:
    FamiliarMachines() {
        for (TestClient* each : {&anna, &ben}) each->Ask({});
        place = Room().playerStartPosition + Vector2i(1, 1);
        Room().SetBlock(LockWorld, place + Vector2i(0, 3), LayerType::Block, {anna.playerId, "ANNA"});
        Player().inventory = {};
        Player().gems = 10000;
    }
    World& Room() const { return server.server->FindRoom("MEADOW")->world; }
    Account& Owner() const { return *server.server->OpenAccount("anna"); }
    PlayerData& Player() const { return Owner().record; }
    MachineData& Machine() const { return *As<MachineData>(Room().GetWorldItemData(place)); }
    void Open(BlockType type) {
        Room().SetBlock(None, place);
        Room().SetBlock(type, place, LayerType::Block, {anna.playerId, "ANNA"});
        anna.Ask(Message("TTSWi").Add(place), "TTSWi");
    }
    bool Succeeds(TestClient& client, const char* id, BlockType item) const {
        return client.Ask(Message(id).Add(place).Add(InventoryKey(item)), id)["S"].boolValue();
    }
    bool Does(const char* id, BlockType item) { return Succeeds(anna, id, item); }
    bool Evolves(BlockType before, BlockType after) {
        const auto pair = InventoryKey::GetInventoryKeysAsIntList({InventoryKey(before), InventoryKey(after)});
        return anna.Ask(Message("StartEvolveFamiliar").Add(place).Add("IDKP", pair), "StartEvolveFamiliar")["S"]
            .boolValue();
    }
    FamiliarInventoryData& Give(BlockType familiar, int level) {
        Owner().Add(InventoryKey(familiar), 1);
        FamiliarInventoryData& record = *Player().GetFamiliarData(familiar);
        record.level = level;
        return record;
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Vector2i place;
};
}  // namespace

TEST_F(FamiliarMachines, CookAndBrewOnceForTheirIngredients) {
    const struct {
        BlockType machine, wanted, notMadeThere;
        const std::vector<RequiredItem>* ingredients;
        const char* collected;
    } cases[] = {
        {FAMFoodMachine, FAMFoodCookieRed, PotionHealing,
         &FamiliarFoodDatas::GetFamiliarFoodData(FAMFoodCookieRed)->itemRequirements,
         "anna: FAMFoodCookieRed 0 > 1, achievementCurrentValues[18] 0 > 1; MEADOW: (1,1).makes "
         "FAMFoodCookieRed > None"},
        {MagicCauldron, PotionHealing, FAMFoodCookieRed, &PotionDatas::GetPotionData(PotionHealing)->itemRequirements,
         "anna: PotionHealing 0 > 1, achievementCurrentValues[34] 0 > 1; MEADOW: (1,1).makes "
         "PotionHealing > None"}};
    for (const auto& [machine, wanted, notMadeThere, ingredients, collected] : cases) {
        SCOPED_TRACE(NameOf(machine));
        Open(machine);
        EXPECT_FALSE(Does("CraftFAMFood", wanted)) << "without ingredients";
        for (const RequiredItem& each : *ingredients) Owner().Add(each.itemType, each.requiredAmount);
        EXPECT_FALSE(Does("CraftFAMFood", notMadeThere));
        EXPECT_FALSE(Succeeds(ben, "CraftFAMFood", wanted)) << "somebody else has it open";
        EXPECT_TRUE(Does("CraftFAMFood", wanted));
        for (const RequiredItem& each : *ingredients) EXPECT_EQ(Player().GetCount(each.itemType), 0);
        for (const RequiredItem& each : *ingredients) Owner().Add(each.itemType, each.requiredAmount);
        EXPECT_FALSE(Does("CraftFAMFood", wanted)) << "only one item at a time";
        for (const RequiredItem& each : *ingredients) Owner().Remove(each.itemType, each.requiredAmount);

        EXPECT_FALSE(Does("CollectFAMFood", wanted)) << "too early";
        WorldItem forged = Room().GetWorldItemData(place);
        const BSONObject before = forged->GetAsBSON();
        BSONObject done = before;
        done.Set("craftingStartTimeInTicks", std::int64_t{0});
        anna.Ask(Message("WIU").Add(place).Add("WiB", done), "WIU");
        EXPECT_FALSE(Machine().HasFinished()) << "clients can't finish it by changing its record";

        const int gems = Player().gems, price = Machine().GetHurryPrice();
        EXPECT_GT(price, 0);
        EXPECT_TRUE(Does("BuySkipCraftTime", wanted));
        EXPECT_EQ(Player().gems, gems - price);
        const InventoryKey made(wanted);
        Player().inventory.Set(made, ConfigData::maxItemsPerSlot);
        EXPECT_FALSE(Does("CollectFAMFood", wanted)) << "there is no room";
        Player().inventory.Set(made, 0);
        EXPECT_EQ(anna.Changes(Message("CollectFAMFood").Add(place).Add(made), {.counters = true}), collected);
        EXPECT_FALSE(Does("CollectFAMFood", wanted)) << "it was already collected";
    }
}

TEST_F(FamiliarMachines, PotionsNeedALevel) {
    Open(MagicCauldron);
    const PotionData& potion = *PotionDatas::GetPotionData(PotionDamageBlocks);
    ASSERT_GT(potion.levelRequirement, 1);
    for (const RequiredItem& each : potion.itemRequirements) Owner().Add(each.itemType, each.requiredAmount);
    Player().xpLevel = potion.levelRequirement - 1;
    EXPECT_FALSE(Does("CraftFAMFood", PotionDamageBlocks));
    Player().xpLevel++;
    EXPECT_TRUE(Does("CraftFAMFood", PotionDamageBlocks));
}

TEST_F(FamiliarMachines, FoodCanBeBoughtForItsFullPrice) {
    Open(FAMFoodMachine);
    const int price = FamiliarFoodDatas::GetFamiliarFoodData(FAMFoodCookieRed)->GetInstantBuyPriceWithTimeAdded();
    Player().gems = price - 1;
    EXPECT_FALSE(Does("BuyFAMFood", FAMFoodCookieRed));
    Player().gems = price;
    EXPECT_TRUE(Does("BuyFAMFood", FAMFoodCookieRed));
    EXPECT_EQ(Player().gems, 0);
    EXPECT_EQ(Player().GetCount(InventoryKey(FAMFoodCookieRed)), 1);
}

TEST_F(FamiliarMachines, OnlyAGrownFamiliarEvolvesIntoItsNextForm) {
    Open(FAMEvolverator);
    FamiliarInventoryData& gremlin = Give(FamiliarGremlin1A, 4);
    gremlin.name = "Zed";
    gremlin.isNameChanged = true;
    gremlin.dateOfBirthTicks = 12345;
    EXPECT_FALSE(Evolves(FamiliarGremlin1A, FamiliarGremlin2A)) << "still growing";
    gremlin.level = 5;
    EXPECT_FALSE(Evolves(FamiliarGremlin1A, FamiliarCrow2A)) << "not its next form";
    EXPECT_FALSE(Evolves(FamiliarCrow1A, FamiliarCrow2A)) << "she doesn't have one";
    const FamiliarData& form = *Familiars::GetFamiliarData(FamiliarGremlin2A);
    ASSERT_GT(form.evolvePrice, 0);
    Player().gems = form.evolvePrice - 1;
    EXPECT_FALSE(Evolves(FamiliarGremlin1A, FamiliarGremlin2A)) << "she can't pay for it";
    Player().gems = form.evolvePrice;
    EXPECT_TRUE(Evolves(FamiliarGremlin1A, FamiliarGremlin2A));
    EXPECT_EQ(Player().gems, 0);
    EXPECT_FALSE(Player().IsItemAvailable(InventoryKey(FamiliarGremlin1A)));
    EXPECT_FALSE(Does("CollectFamiliarFromEvolverator", FamiliarGremlin2A)) << "too early";

    server.Restart();
    TestClient again(server, "anna", "MEADOW");
    again.Ask(Message("TTSWi").Add(place), "TTSWi");
    EXPECT_EQ(Machine().itemInWork, FamiliarGremlin2A);
    EXPECT_FALSE(Machine().HasFinished());
    Machine().SkipTime();
    const int slots = std::exchange(Player().inventorySlots, std::int16_t(Player().inventory.Count()));
    EXPECT_FALSE(Succeeds(again, "CollectFamiliarFromEvolverator", FamiliarGremlin2A)) << "there is no room";
    Player().inventorySlots = std::int16_t(slots);
    EXPECT_TRUE(Succeeds(again, "CollectFamiliarFromEvolverator", FamiliarGremlin2A));
    EXPECT_EQ(Player().achievementState.GetAchievementAmount(Achievement::FAMEvolver), 1);
    EXPECT_FALSE(Machine().GetIsSomethingIn());
    EXPECT_FALSE(Succeeds(again, "CollectFamiliarFromEvolverator", FamiliarGremlin2A)) << "it was already collected";
    const FamiliarInventoryData* evolved = Player().GetFamiliarData(FamiliarGremlin2A);
    ASSERT_TRUE(evolved);
    EXPECT_EQ(evolved->name, "Zed");
    EXPECT_TRUE(evolved->isNameChanged) << "it can be renamed only once";
    EXPECT_EQ(evolved->dateOfBirthTicks, 12345);
    EXPECT_EQ(evolved->level, 1);
}

TEST_F(FamiliarMachines, OwnersFeedAndNameFamiliarsWithoutAMachine) {
    const InventoryKey gremlin(FamiliarGremlin1A), cookie(FAMFoodCookieRed), wrong(FAMFoodCookieBlue);
    Give(gremlin.blockType, 1);
    Owner().Call(gremlin.blockType);
    const auto feed = [&](InventoryKey food) {
        const auto pair = InventoryKey::GetInventoryKeysAsIntList({food, gremlin});
        return anna.Ask(Message("FamiliarFeed").Add("IDKP", pair), "FamiliarFeed");
    };
    const auto name = [&](const char* wanted) {
        return anna.Ask(Message("FamiliarRename").Add(gremlin).Add("RenameValue", wanted), "FamiliarRename")["S"]
            .boolValue();
    };
    EXPECT_FALSE(feed(cookie)["S"].boolValue()) << "without food";
    Owner().Add(wrong, 1);
    EXPECT_FALSE(feed(wrong)["S"].boolValue());
    Owner().Add(cookie, 12);
    for (int meal = 1; meal <= 11; meal++) EXPECT_TRUE(feed(cookie)["S"].boolValue()) << meal;
    EXPECT_FALSE(feed(cookie)["S"].boolValue()) << "it is fully grown";
    EXPECT_EQ(Player().GetCount(cookie), 1);
    EXPECT_EQ(Player().GetFamiliarData(gremlin.blockType)->level, 5);
    EXPECT_TRUE(ben.Await("OPFC")["iFML"].boolValue());

    EXPECT_FALSE(name("Z"));
    EXPECT_TRUE(name("  Zed "));
    EXPECT_FALSE(name("Zack")) << "it already has a name";
    const BSONObject heard = ben.Await("OPFN");
    EXPECT_EQ(heard["FN"].stringValue(), "Zed");
    EXPECT_TRUE(heard["iFML"].boolValue());
    EXPECT_EQ(Player().GetFamiliarData(gremlin.blockType)->name, "Zed");
    EXPECT_EQ(Player().familiarName, "Zed");

    // A familiar that isn't out with its owner.
    const InventoryKey crow(FamiliarCrow1A);
    Give(crow.blockType, 1);
    EXPECT_EQ(anna.Changes(Message("FamiliarRename").Add(crow).Add("RenameValue", "Kra")),
              "anna: FamiliarCrow1A.name - > Kra, FamiliarCrow1A.isNameChanged false > true");
    EXPECT_EQ(Player().familiarName, "Zed");
}

// Four players cook, evolve and collect at random, while the server may be killed at any moment.
TEST(SharedFamiliarMachines, KillingTheServerNeitherCreatesNorLosesItems) {
    TestServer server;
    std::mt19937 random(3);
    constexpr const char* names[] = {"anna", "ben", "cleo", "dan"};
    const InventoryKey cookie(FAMFoodCookieRed), before(FamiliarGremlin1A), after(FamiliarGremlin2A);
    const auto& ingredients = FamiliarFoodDatas::GetFamiliarFoodData(cookie.blockType)->itemRequirements;
    const int price = Familiars::GetFamiliarData(after.blockType)->evolvePrice;
    Vector2i kitchen, evolver;
    const auto open = [&]() -> Room& { return server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest); };
    const auto machine = [&](Vector2i p) { return As<MachineData>(open().world.GetWorldItemData(p)); };
    // Finished items count as their ingredients.
    const auto total = [&] {
        std::vector<int> sums(ingredients.size() + 2);
        int cookies = machine(kitchen)->GetIsSomethingIn(), evolved = machine(evolver)->GetIsSomethingIn();
        sums.back() = evolved;
        for (const char* name : names) {
            const PlayerData& player = server.server->OpenAccount(name)->record;
            cookies += player.GetCount(cookie);
            evolved += player.GetCount(after);
            sums.back() += player.GetCount(before) + player.GetCount(after);
            sums[ingredients.size()] += player.gems;
            for (std::size_t i = 0; i < ingredients.size(); i++) sums[i] += player.GetCount(ingredients[i].itemType);
        }
        for (std::size_t i = 0; i < ingredients.size(); i++) sums[i] += cookies * ingredients[i].requiredAmount;
        sums[ingredients.size()] += evolved * price;
        return sums;
    };

    kitchen = open().world.playerStartPosition + Vector2i(1, 1);
    evolver = kitchen + Vector2i(1, 0);
    for (const auto& [p, type] : {std::pair{kitchen, FAMFoodMachine}, std::pair{evolver, FAMEvolverator}}) {
        open().world.SetBlock(None, p);
        open().world.SetBlock(type, p);
    }
    open().isChanged = true;
    for (const char* name : names) {
        Account& account = *server.server->OpenAccount(name);
        account.record.inventory = {};
        for (const RequiredItem& each : ingredients) account.Add(each.itemType, 5 * each.requiredAmount);
        account.Add(before, 1);
        account.record.GetFamiliarData(before.blockType)->level = 5;
    }
    const auto atFirst = total();
    server.server->Save();
    int done = 0;
    for (int kill = 0; kill < 7; kill++) {
        server.RunAlone();
        std::vector<std::unique_ptr<TestClient>> players;
        for (const char* name : names) {
            players.push_back(std::make_unique<TestClient>(server, name));
            players.back()->LogIn();
            players.back()->Enter("MEADOW");
        }
        for (unsigned move = 0; move < 8 + random() % 8; move++) {
            TestClient& player = *players[random() % players.size()];
            const bool cooks = random() % 2, collects = random() % 2;
            const Vector2i p = cooks ? kitchen : evolver;
            player.Ask(Message("TTSWi").Add(p), "TTSWi");
            const char* request = cooks      ? collects ? "CollectFAMFood" : "CraftFAMFood"
                                  : collects ? "CollectFamiliarFromEvolverator"
                                             : "StartEvolveFamiliar";
            const auto pair = InventoryKey::GetInventoryKeysAsIntList({before, after});
            done += player.Ask(Message(request).Add(p).Add(cookie).Add("IDKP", pair), request)["S"].boolValue();
            player.Ask({Message("RWI")});
        }
        server.Kill();
        server.Restart();
        ASSERT_EQ(total(), atFirst) << "after kill " << kill;
        for (const Vector2i p : {kitchen, evolver})  // hours pass
            if (machine(p)->GetIsSomethingIn()) machine(p)->SkipTime(), open().isChanged = true;
        server.server->Save();
    }
    EXPECT_GT(done, 10);
}
