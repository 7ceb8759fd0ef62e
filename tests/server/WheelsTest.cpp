#include "model/data/RoulettePrizes.h"
#include "tests/server/TestClient.h"

using enum BlockType;

// The client updates its record from the answers: after any number of spins both records must be the same.
TEST(Wheels, ClientAndServerRecordTheSamePrizes) {
    TestServer server;
    TestClient ann{server, "ann"};
    ann.LogIn();
    Account& account = *server.server->OpenAccount("ann");
    const InventoryKey token(ConsumableMiningToken);
    account.Add(token, 300);
    account.record.inventorySlots = 400;
    PlayerData mine;
    mine.inventorySlots = 400;
    mine.gems = account.record.gems;
    mine.bc = account.record.bc;
    std::unordered_map<InventoryKey, int> before;
    for (const InventoryKey& key : account.record.GetInventoryAsOrderedByInventoryItemType())
        before[key] = account.record.GetCount(key);
    std::set<RewardLevel> levels;
    const int spins = account.record.GetCount(token);
    for (int i = 0; i < spins; i++) {
        const auto prize = WheelPrize::Read(ann.Ask(Message("SMiningR"), "SMiningR"));
        ASSERT_TRUE(prize);
        levels.insert(prize->level);
        prize->GiveTo(mine);
    }
    EXPECT_GE(levels.size(), 4u);
    EXPECT_EQ(mine.gems, account.record.gems);
    EXPECT_EQ(mine.bc, account.record.bc);
    for (const InventoryKey& key : mine.GetInventoryAsOrderedByInventoryItemType())
        EXPECT_EQ(mine.GetCount(key), account.record.GetCount(key) - before[key]) << key.ToString();
    EXPECT_FALSE(WheelPrize::Read(ann.Ask(Message("SMiningR"), "SMiningR"))) << "she has no tokens";
}

TEST(Wheels, TokensCostGems) {
    TestServer server;
    TestClient ann{server, "ann"};
    ann.LogIn();
    Account& account = *server.server->OpenAccount("ann");
    const InventoryKey token(ConsumableMiningToken);
    const int before = account.record.GetCount(token);
    account.record.gems = MiningTokens::price;
    EXPECT_TRUE(ann.Ask(Message("BuyRouletteTokens"), "BuyRouletteTokens")["S"].boolValue());
    EXPECT_FALSE(ann.Ask(Message("BuyRouletteTokens"), "BuyRouletteTokens")["S"].boolValue());
    EXPECT_EQ(account.record.gems, 0);
    EXPECT_EQ(account.record.GetCount(token), before + MiningTokens::amount);
}

TEST(Wheels, TheGrandPrizeIsWonOnlyOnce) {
    TestServer server;
    TestClient ann{server, "ann"};
    ann.LogIn();
    Account& account = *server.server->OpenAccount("ann");
    account.record.inventorySlots = 400;
    const auto grandPrize = RollRoulettePrize::GetCurrentMainPrize(RollRoulettePrize::PrizePoolType::Mining).prize;
    account.Add(InventoryKey(grandPrize), 1);
    for (int i = 0; i < 3000; i++) {
        account.Add(InventoryKey(ConsumableMiningToken), 1);
        const auto prize = WheelPrize::Read(ann.Ask(Message("SMiningR"), "SMiningR"));
        ASSERT_TRUE(prize && !prize->isStackFull) << i;
    }
}
