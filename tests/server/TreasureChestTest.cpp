// Treasure chests, presents and pouches cost their key or price only once, and only if they open.
#include "model/config/rules/Consumables.h"
#include "model/world/CollectableData.h"
#include "tests/server/TestClient.h"

TEST(TreasureChests, OpenWithTheirKeyOrForGems) {
    using enum BlockType;
    TestServer server;
    TestClient anna(server, "anna");
    anna.LogIn();
    PlayerData& player = server.server->OpenAccount("anna")->record;
    const InventoryKey chest(ConsumableTreasureChestSilver), key(ConsumableTreasureKeySilver);
    const int price = ConfigData::GetOpenTreasureGemPrice(chest.blockType);
    const struct {
        const char* name;
        int chests, keys, gems;
        bool withKey, opens;
    } cases[] = {{"no chest", 0, 1, price, true, false},
                 {"another chest's key", 1, 0, price, true, false},
                 {"too few gems", 1, 1, price - 1, false, false},
                 {"with its key", 1, 1, 0, true, true},
                 {"for gems", 1, 1, price, false, true}};
    for (const auto& [name, chests, keys, gems, withKey, opens] : cases) {
        SCOPED_TRACE(name);
        player.inventory = {};
        player.inventorySlots = 20;
        player.gems = gems;
        player.AddItemToInventory(InventoryKey(ConsumableTreasureKeyBronze), 1);
        if (chests > 0) player.AddItemToInventory(chest, chests);
        if (keys > 0) player.AddItemToInventory(key, keys);
        const int kinds = player.inventory.Count();
        const BSONObject answer =
            anna.Ask(Message("OpenTreasure").Add(chest).AddIf(withKey, "rI", true), "OpenTreasure");
        EXPECT_EQ(answer["S"].boolValue(), opens);
        EXPECT_EQ(answer.ContainsKey("CDat"), opens);
        EXPECT_EQ(player.GetCount(chest), opens ? 0 : chests);
        EXPECT_EQ(player.GetCount(key), keys - (opens && withKey));
        EXPECT_EQ(player.gems, opens && !withKey ? gems - price : gems);
        if (!opens) {
            EXPECT_EQ(player.inventory.Count(), kinds);
        }
    }
}

TEST(Presents, AreUsedUpWhenTheirContentsAreGiven) {
    using enum BlockType;
    TestServer server;
    TestClient anna(server, "anna");
    anna.LogIn();
    PlayerData& player = server.server->OpenAccount("anna")->record;
    const InventoryKey present(ConsumableXmasPresent), pouch(ConsumableGemPouchSilver);
    const auto open = [&](const char* id, InventoryKey key) { return anna.Ask(Message(id).Add(key), id); };
    for (int i = 0; i < 20; i++) {
        player.inventory = {};
        player.inventorySlots = 1;
        player.AddItemToInventory(present, 2);
        EXPECT_FALSE(open("OpenPresent", present)["S"].boolValue()) << "the other present keeps the only slot";
        EXPECT_EQ(player.GetCount(present), 2);
        player.RemoveItemsFromInventory(present, 1);
        const BSONObject answer = open("OpenPresent", present);
        ASSERT_TRUE(answer["S"].boolValue());
        const CollectableData content(answer["CDat"].objectValue());
        EXPECT_EQ(player.inventory.Count(), 1);
        EXPECT_EQ(player.GetCount(content.GetInventoryKey()), content.amount);
        EXPECT_GT(content.amount, 0);
        EXPECT_FALSE(open("OpenPresent", present)["S"].boolValue()) << "there are none left";
    }
    player.inventory = {};
    player.AddItemToInventory(pouch, 1);
    const int gems = player.gems;
    EXPECT_TRUE(open("OpenTreasure", pouch)["S"].boolValue());
    const int won = player.gems - gems;
    EXPECT_EQ(won, ConfigData::GetTreasurePouchRewardAmount(pouch.blockType));
    EXPECT_FALSE(open("OpenTreasure", pouch)["S"].boolValue());
    EXPECT_EQ(player.gems, gems + won);
}
