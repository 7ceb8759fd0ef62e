// A treasure chest takes its key or its price, once, and only when it opens.
#include "model/config/rules/Consumables.h"
#include "tests/server/TestClient.h"

TEST(TreasureChests, OpenByTheirKeyOrForGems) {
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
