// Gifts, donations, mannequins and the bank: whatever clients ask for, no item is created or lost.
#include <random>

#include "localserver/Limits.h"
#include "localserver/answers/Containers.h"
#include "localserver/answers/Items.h"
#include "model/bson/SimpleBSON.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/player/BankItemData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/world/PositionConversions.h"
#include "tests/server/Deals.h"
#include "tests/support/Items.h"
#include "tests/support/Lowered.h"

using enum BlockType;

namespace {
// Anna's land, with Ben as a visitor.
class Sharing : public testing::Test {
protected:
    Sharing() {
        for (TestClient* client : {&anna, &ben}) {
            client->LogIn();
            client->Enter("MEADOW");
        }
        anna.Ask({});
        p = World().playerStartPosition + Vector2i(1, 1);
        World().SetBlock(LockWorld, p + Vector2i(0, 3), LayerType::Block, {anna.playerId, "ANNA"});
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    template <class Record>
    Record& Put(BlockType type) {
        World().SetBlock(None, p);
        World().SetBlock(type, p);
        return *As<Record>(World().GetWorldItemData(p));
    }
    Message About(const char* id) const { return Message(id).Add(p); }
    Message Edited(const char* id, const std::function<void(WorldItemBase&)>& edit) const {
        const WorldItem copy = DataFactory::SpawnFromBSON(World().GetWorldItemData(p)->GetAsBSON());
        edit(*copy);
        return About(id).Add(*copy);
    }
    bool Secure(TestClient& client) { return client.Ask(About("TTSWi"), "TTSWi")["S"].boolValue(); }

    TestServer server;
    TestClient anna{server, "anna"}, ben{server, "ben"};
    Vector2i p;
};
}  // namespace

TEST_F(Sharing, VisitorsGetOneGiftAndNoneWhileTheBoxIsOpen) {
    auto& box = Put<IGiftBox>(GiftBox);
    box.AddItemToGiftBox(bricks, 10, nullptr);
    box.SetTakeAmount(3);
    const int before = Record(ben).GetCount(bricks);
    ASSERT_TRUE(Secure(anna));
    EXPECT_FALSE(ben.Ask(About("GGBI"), "GGBI").ContainsKey("IK"));
    anna.Ask({Message("RWI")});
    EXPECT_EQ(ben.Ask(About("GGBI"), "GGBI")["Amt"].int32Value(), 3);
    EXPECT_FALSE(ben.Ask(About("GGBI"), "GGBI").ContainsKey("IK"));
    EXPECT_EQ(Record(ben).GetCount(bricks), before + 3);
    EXPECT_EQ(box.itemAmount, 7);
    ben.Enter("HILL");
    ben.Enter("MEADOW");
    ben.Ask();
    EXPECT_EQ(ben.Ask(About("GGBI"), "GGBI")["Amt"].int32Value(), 3) << "he gets another gift on his next visit";
}

TEST_F(Sharing, TheLastGiftIsTheRestAndARefilledBoxGivesAsBefore) {
    Put<IGiftBox>(GiftBox);
    const auto fill = [&](int amount) {
        ASSERT_TRUE(Secure(anna));
        anna.Ask({Edited("AGI", [&](WorldItemBase& item) {
            dynamic_cast<IGiftBox&>(item).AddItemToGiftBox(bricks, amount, nullptr);
        })});
    };
    fill(5);
    As<IGiftBox>(World().GetWorldItemData(p))->SetTakeAmount(3);
    const auto take = [&] {
        anna.Ask({Message("RWI")});
        Record(ben).giftBoxesAccessed.clear();  // the next visit
        return ben.Changes(About("GGBI"));
    };
    EXPECT_EQ(take(), "ben: GreyBrick 200 > 203; MEADOW: (1,1).itemAmount 5 > 2");
    EXPECT_EQ(take(), "ben: GreyBrick 203 > 205; MEADOW: (1,1).itemInventoryKeyAsInt 19 > 0, (1,1).itemAmount 2 > 0");
    fill(5);
    EXPECT_EQ(take(), "ben: GreyBrick 205 > 208; MEADOW: (1,1).itemAmount 5 > 2");
}

TEST_F(Sharing, AChestTakesOnlyWhatFits) {
    Put<IStorage>(TinyChest);
    const int before = Record(anna).GetCount(bricks);
    const auto fill = [&](int slots) {
        return Edited("ASI", [&](WorldItemBase& item) {
            auto& chest = dynamic_cast<IStorage&>(item);
            chest.maxStorageItems = 100;
            chest.slots.assign(std::size_t(slots), {bricks, 1});
        });
    };
    anna.Ask(fill(1), "SInvWib");  // she hasn't opened it
    ASSERT_TRUE(Secure(anna));
    EXPECT_FALSE(Secure(ben));
    anna.Ask(fill(4), "SInvWib");
    EXPECT_EQ(Record(anna).GetCount(bricks), before);
    anna.Ask({fill(3)});
    EXPECT_EQ(Record(anna).GetCount(bricks), before - 3);
    EXPECT_EQ(As<IStorage>(World().GetWorldItemData(p))->maxStorageItems, 3);
}

TEST_F(Sharing, AWardrobeTakesClothesAndADisplayReturnsItsItem) {
    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    const auto put = [&](const char* id, InventoryKey key) {
        return anna.Changes(Edited(id, [&](WorldItemBase& item) {
            if (auto* storage = dynamic_cast<IStorage*>(&item)) storage->slots = {{key, 1}};
            if (auto* display = dynamic_cast<IDisplay*>(&item)) display->item = key;
        }));
    };
    Put<IStorage>(Wardrobe);
    ASSERT_TRUE(Secure(anna));
    EXPECT_EQ(put("ASI", bricks), "");
    Put<IDisplay>(DisplayBlock);
    ASSERT_TRUE(Secure(anna));
    Record(anna).RemoveItemsFromInventory(pickaxe, 99);
    const InventoryRecord worn = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
    As<PickaxeInventoryData>(worn)->durability = 3;
    Record(anna).AddItemToInventory(pickaxe, 1, worn);
    for (const InventoryKey key : {pickaxe, InventoryKey()}) EXPECT_NE(put("ADI", key), "");
    EXPECT_EQ(As<PickaxeInventoryData>(Record(anna).GetInventoryData(pickaxe))->durability, 3);
}

TEST_F(Sharing, AWornPickaxeStaysWornInAChest) {
    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    const auto worn = [&](int durability) {
        const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
        As<PickaxeInventoryData>(record)->durability = durability;
        return record;
    };
    const auto durability = [](const InventoryRecord& record) { return As<PickaxeInventoryData>(record)->durability; };
    Put<IStorage>(SmallChest).slots.push_back({pickaxe, 1, worn(5)});
    Record(anna).AddItemToInventory(pickaxe, 1, worn(3));
    ASSERT_TRUE(Secure(anna));
    const auto hold = [&](const std::vector<int>& durabilities) {
        anna.Ask({Edited("ASI", [&](WorldItemBase& item) {
            auto& slots = dynamic_cast<IStorage&>(item).slots;
            slots.clear();
            for (const int each : durabilities) slots.push_back({pickaxe, 1, worn(each)});
        })});
        return As<IStorage>(World().GetWorldItemData(p))->slots;
    };
    const std::vector<ItemSlot> both = hold({5, 5000});
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ(durability(both[1].record), 3);
    hold({3});  // she takes out the other one
    EXPECT_EQ(durability(Record(anna).GetInventoryData(pickaxe)), 5);
}

TEST_F(Sharing, VisitorsDonateAndOnlyTheOwnerTakes) {
    auto& box = Put<IDonationBox>(DonationBox);
    const int hers = Record(anna).GetCount(bricks), his = Record(ben).GetCount(bricks);
    const auto give = [&](int amount) { return About("AddDon").Add(bricks).Add("Amt", amount); };
    const auto take = [&](int amount) { return About("TakeDon").Add(bricks).Add("Amt", amount).Add("Idx", 0); };
    const auto isDone = [](TestClient& client, const Message& request) {
        return client.Ask(request, request.Document()["ID"].stringValue())["S"].boolValue();
    };
    ASSERT_TRUE(Secure(ben));
    EXPECT_FALSE(isDone(ben, give(his + 1)));
    for (const bool isOneOfThree : {true, true, true, false}) EXPECT_EQ(isDone(ben, give(5)), isOneOfThree);
    EXPECT_FALSE(isDone(ben, take(5)));
    ben.Ask({Message("RWI")});
    ASSERT_TRUE(Secure(anna));
    EXPECT_FALSE(isDone(anna, give(5)));
    EXPECT_EQ(anna.Ask(About("DInfos"), "DInfos")["fIDs"].stringListValue(), std::vector{ben.playerId});
    EXPECT_FALSE(isDone(anna, take(4)));
    EXPECT_FALSE(isDone(anna, About("TakeDon").Add(soil).Add("Amt", 5).Add("Idx", 0))) << "there is a different item";
    EXPECT_TRUE(isDone(anna, take(5)));
    EXPECT_EQ(box.slots.size(), 2u);
    EXPECT_EQ(Record(anna).GetCount(bricks), hers + 5);
    EXPECT_EQ(Record(ben).GetCount(bricks), his - 15);
}

TEST_F(Sharing, ADonationKeepsItsRecord) {
    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    const InventoryRecord worn = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
    As<PickaxeInventoryData>(worn)->durability = 3;
    Put<IDonationBox>(DonationBox).maxItems = 1;
    Record(anna).RemoveItemsFromInventory(pickaxe, 99);
    Record(ben).RemoveItemsFromInventory(pickaxe, 99);
    Record(ben).AddItemToInventory(pickaxe, 1, worn);
    const Message give = About("AddDon").Add(pickaxe).Add("Amt", 1);
    EXPECT_TRUE(ben.Ask(give, "AddDon")["S"].boolValue());
    EXPECT_FALSE(ben.Ask(About("AddDon").Add(bricks).Add("Amt", 1), "AddDon")["S"].boolValue()) << "it is full";
    ASSERT_TRUE(Secure(anna));
    anna.Ask(About("TakeDon").Add(pickaxe).Add("Amt", 1).Add("Idx", 0), "TakeDon");
    EXPECT_EQ(As<PickaxeInventoryData>(Record(anna).GetInventoryData(pickaxe))->durability, 3);
}

TEST_F(Sharing, AMannequinAndAPlayerSwapClothes) {
    auto& mannequin = Put<IMannequin>(Mannequin);
    mannequin.items = {{hat, 1}};
    const InventoryKey pickaxe(WeaponPickaxeFlimsy);
    Account& account = *server.server->OpenAccount("anna");
    account.Add(pickaxe, 1);
    account.Wear(pickaxe.blockType);
    As<PickaxeInventoryData>(account.record.GetInventoryData(pickaxe))->durability = 3;
    const std::vector<InventoryKey> worn = Record(anna).GetPlayerWearWearablesAndWeapon();
    account.Add(worn[0], 1);  // now she has two of these
    const int hats = Record(anna).GetCount(hat);
    ASSERT_FALSE(worn.empty());
    const auto turn = [](WorldItemBase& item) {
        dynamic_cast<IMannequin&>(item).gender = Gender::Female;
        item.blockDirection = BlockDirection::Left;
    };
    EXPECT_EQ(anna.Changes(Edited("AMI", turn).Add("swap", false)), "MEADOW: (1,1).direction 0 > 5, (1,1).gender 0 > 1")
        << "it keeps its clothes";
    const auto swap = [&] { return anna.Ask(Edited("AMI", [](WorldItemBase&) {}).Add("swap", true), "AMI"); };
    EXPECT_EQ(swap()["rI"].int32ListValue().size(), worn.size());
    EXPECT_EQ(Record(anna).GetPlayerWearWearablesAndWeapon(), std::vector{hat});
    EXPECT_EQ(Record(anna).GetCount(hat), hats + 1);
    EXPECT_EQ(mannequin.items.size(), worn.size());
    EXPECT_EQ(Record(anna).GetCount(worn[0]), 1);
    swap();
    EXPECT_EQ(Record(anna).GetPlayerWearWearablesAndWeapon(), worn) << "the second swap reverses the first";
    EXPECT_EQ(As<PickaxeInventoryData>(account.record.GetInventoryData(pickaxe))->durability, 3);
}

// Clothes forbidden in this world go into the bag, on the owner's client as well as in what others see.
TEST_F(Sharing, AMannequinDoesNotDressPlayersInForbiddenClothes) {
    Put<IMannequin>(Mannequin).items = {{hat, 1}, {InventoryKey(WingsPixie), 1}};
    World().SetBlock(RuleBot, p + Vector2i(1, 0));
    anna.Ask(Edited("AMI", [](WorldItemBase&) {}).Add("swap", true), "AMI");
    EXPECT_EQ(Record(anna).GetCount(InventoryKey(WingsPixie)), 1);
    EXPECT_EQ(Record(anna).GetPlayerWearWearablesAndWeapon(), std::vector{hat});
}

TEST_F(Sharing, BankSlotsCostGemsAndSurviveARestart) {
    World().SetBlock(SafeBox, p);
    server.server->FindRoom("MEADOW")->isChanged = true;
    PlayerData& player = Record(anna);
    const int before = player.GetCount(bricks);
    const auto ask = [&](const char* id, int amount, int index = 0) {
        return anna.Ask(About(id).Add(bricks).Add("Amt", amount).Add("Idx", index), id);
    };
    player.gems = 8249;
    EXPECT_FALSE(ask("BBank", 5)["S"].boolValue());
    EXPECT_FALSE(ask("ABank", 10)["S"].boolValue()) << "she has no slots yet";
    player.gems = 8250;
    EXPECT_EQ(ask("BBank", 5)["GAmt"].int32Value(), 8250);
    EXPECT_EQ(player.gems, 0);
    player.gems = 100'000;
    EXPECT_FALSE(ask("BBank", 5)["S"].boolValue()) << "she has already bought them";
    EXPECT_TRUE(ask("ABank", 10)["S"].boolValue());
    EXPECT_EQ(ask("MBank", 30)["Amt"].int32Value(), before - 30);
    EXPECT_FALSE(ask("MBank", before + 1)["S"].boolValue());
    EXPECT_FALSE(ask("TBank", 10)["S"].boolValue()) << "there are 30 in it";
    const int held = player.GetCount(bricks);
    player.AddItemToInventory(bricks, 999 - held);
    EXPECT_FALSE(ask("MBank", 20)["S"].boolValue()) << "there is no room for ten of them";
    player.RemoveItemsFromInventory(bricks, 999 - held);

    server.Restart();
    TestClient again(server, "anna", "MEADOW");
    const BSONObject contents = SimpleBSON::Load(again.Ask(About("GBank"), "GBank")["BR"].binaryValue());
    bool success = false;
    const auto items = BankItemData::ParseRawValueArrayFromBSON(contents, success);
    ASSERT_TRUE(items && items->size() == 1);
    EXPECT_EQ((*items)[0].ik, bricks);
    EXPECT_EQ((*items)[0].amount, 30);
    EXPECT_EQ(Record(again).GetCount(bricks), before - 30);
    const auto move = [&](const char* id, int amount) {
        return again.Changes(About(id).Add(bricks).Add("Amt", amount).Add("Idx", 0));
    };
    EXPECT_EQ(move("MBank", 20), "anna: GreyBrick 170 > 180; banks/anna: BankI 19 30 0 > 19 20 0");
    EXPECT_EQ(move("TBank", 20), "anna: GreyBrick 180 > 200; banks/anna: BankI 19 20 0 > -");
    EXPECT_EQ(move("TBank", 20), "") << "it is empty";
}

TEST_F(Sharing, AFamiliarWithoutARecordDoesNotLockTheBank) {
    World().SetBlock(SafeBox, p);
    const InventoryKey familiar(FamiliarGremlin1A);
    server.server->Document("banks", anna.playerId).content =
        BankItemData::Written({{familiar, 1, nullptr}, {bricks, 10, nullptr}});
    const auto take = [&](InventoryKey item, int amount) {
        return anna.Ask(About("TBank").Add(item).Add("Amt", amount).Add("Idx", 0), "TBank")["S"].boolValue();
    };
    EXPECT_TRUE(take(familiar, 1));
    EXPECT_TRUE(take(bricks, 10));
    EXPECT_TRUE(Record(anna).GetFamiliarData(familiar.blockType));
}

// Clients take items out of chests by themselves, with the record that they find there.
TEST_F(Sharing, FamiliarsWithoutARecordGetOneInOldWorlds) {
    const InventoryKey familiar(FamiliarGremlin1A);
    Put<IStorage>(SmallChest).slots = {{familiar, 1}};
    const Vector2i donations = p + Vector2i{0, 1};
    World().SetBlock(DonationBox, donations);
    As<IDonationBox>(World().GetWorldItemData(donations))->slots = {{familiar, 1}};
    World().AddCollectable({familiar.blockType, 2, familiar.itemType}, World().playerStartPosition);
    server.server->FindRoom("MEADOW")->isChanged = true;
    server.Restart();
    TestClient again(server, "anna", "MEADOW");
    again.Ask({Message("RtP")});
    for (const Vector2i container : {p, donations})
        EXPECT_TRUE(ContentsOf(World().GetWorldItemData(container)).at(0).record);
    const Message take = Message("C").Add(CollectableData::idKey, World().collectables.at(0).id);
    EXPECT_TRUE(CollectableData(again.Ask(take, "C")).inventoryData);
}

TEST_F(Sharing, ABankHoldsOneStackPerSlotAndKeepsItemRecords) {
    World().SetBlock(SafeBox, p);
    const InventoryKey pickaxe(WeaponPickaxeFlimsy), torches(Torch);
    const InventoryRecord worn = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
    As<PickaxeInventoryData>(worn)->durability = 7;
    Account& account = *server.server->OpenAccount("anna");
    account.record.inventory.Remove(pickaxe);
    account.Add(pickaxe, 1, worn);
    account.record.inventory.Set(soil, 999);
    account.record.bankSlots = 5;
    const auto does = [&](const char* id, InventoryKey item, int amount, int index = 0) {
        return anna.Changes(About(id).Add(item).Add("Amt", amount).Add("Idx", index));
    };
    EXPECT_EQ(does("ABank", pickaxe, 1),
              "anna: WeaponPickaxeFlimsy 1 > 0; banks/anna: BankI - > 83890168 1 98, BankD new");
    EXPECT_EQ(does("ABank", soil, 999),
              "anna: SoilBlock 999 > 0; banks/anna: BankI 83890168 1 98 > 83890168 1 98 1 999 0");
    for (int i = 0; i < 3; i++) EXPECT_NE(does("ABank", bricks, 1), "");
    EXPECT_EQ(does("ABank", bricks, 1), "") << "all five slots are full";
    EXPECT_EQ(does("TBank", torches, 1), "") << "there is something else";
    const auto fromAfar = [&] {
        Session& session = *server.server->FindSession(anna.playerId);
        const Vector2 here = std::exchange(session.position, session.position + Vector2{20 * tileSize, 0});
        const std::string changes = does("TBank", pickaxe, 1);
        session.position = here;
        return changes;
    };
    EXPECT_EQ(fromAfar(), "");
    EXPECT_THAT(does("TBank", soil, 999, 1), testing::StartsWith("anna: SoilBlock 0 > 999; "));
    EXPECT_EQ(does("TBank", pickaxe, 1),
              "anna: WeaponPickaxeFlimsy 0 > 1, WeaponPickaxeFlimsy.durability 5500 > 7; banks/anna: BankI 83890168 1 "
              "98 19 1 0 19 1 0 19 1 0 > 19 1 0 19 1 0 19 1 0, BankD gone");
}

TEST_F(Sharing, ChangesOfAChestAreSavedAndAnnounced) {
    Put<IStorage>(SmallChest);
    server.server->OpenAccount("anna")->Add(soil, 5);
    ASSERT_TRUE(Secure(anna));
    const auto hold = [&](TestClient& who, const std::vector<ItemSlot>& slots) {
        const Message move = Edited("ASI", [&](WorldItemBase& item) { dynamic_cast<IStorage&>(item).slots = slots; });
        return who.Changes(move, {.told = true});
    };
    EXPECT_EQ(
        hold(anna, {{bricks, 5}, {soil, 3}}),
        "anna: GreyBrick 200 > 195, SoilBlock 205 > 202; MEADOW: (1,1).storageItemsAsInventoryKeys - > 19 1, "
        "(1,1).storageItemsAmounts - > 5 3, (1,1).inventoryDatas.DatasCount 0 > 2; anna hears WIU; ben hears WIU");
    EXPECT_EQ(hold(ben, {}), "ben hears SInvWib SInv") << "Anna has it open";
    EXPECT_EQ(
        hold(anna, {{soil, 3}}),
        "anna: GreyBrick 195 > 200; MEADOW: (1,1).storageItemsAsInventoryKeys 19 1 > 1, (1,1).storageItemsAmounts 5 3 "
        "> 3, (1,1).inventoryDatas.DatasCount 2 > 1; anna hears WIU; ben hears WIU");
    EXPECT_EQ(hold(anna, {}),
              "anna: SoilBlock 202 > 205; MEADOW: (1,1).storageItemsAsInventoryKeys 1 > -, (1,1).storageItemsAmounts 3 "
              "> -, (1,1).inventoryDatas.DatasCount 1 > 0; anna hears WIU; ben hears WIU");
}

TEST_F(Sharing, OnlyTheOwnerChangesADisplayOrAGiftBox) {
    const auto change = [&](TestClient& client, const char* id, const std::function<void(WorldItemBase&)>& edit) {
        return client.Changes(Edited(id, edit));
    };
    Put<IDisplay>(DisplayBlock);
    const auto show = [](WorldItemBase& item) { dynamic_cast<IDisplay&>(item).item = hat; };
    const auto clear = [](WorldItemBase& item) { dynamic_cast<IDisplay&>(item).item = {}; };
    const auto write = [](WorldItemBase& item) { dynamic_cast<IDisplay&>(item).text = "Mine"; };
    server.server->OpenAccount("anna")->Add(hat, 1);
    ASSERT_TRUE(Secure(anna));
    EXPECT_EQ(change(anna, "ADI", show),
              "anna: HatCapBlue 1 > 0; MEADOW: (1,1).storageItemAsInventoryKey 0 > 67109038");
    EXPECT_EQ(change(anna, "ADM", write), "MEADOW: (1,1).text - > Mine");
    EXPECT_EQ(change(anna, "ADM", [](WorldItemBase& item) { dynamic_cast<IDisplay&>(item).text.clear(); }),
              "MEADOW: (1,1).text Mine > -");
    EXPECT_EQ(change(ben, "ADI", clear), "") << "it isn't his";
    EXPECT_EQ(change(anna, "ADI", clear),
              "anna: HatCapBlue 0 > 1; MEADOW: (1,1).storageItemAsInventoryKey 67109038 > 0");

    Put<IGiftBox>(GiftBox);
    ASSERT_TRUE(Secure(anna));
    EXPECT_EQ(change(anna, "AGI",
                     [](WorldItemBase& item) { dynamic_cast<IGiftBox&>(item).AddItemToGiftBox(bricks, 10, nullptr); }),
              "anna: GreyBrick 200 > 190; MEADOW: (1,1).itemInventoryKeyAsInt 0 > 19, (1,1).itemAmount 0 > 10");
    const auto take = [](WorldItemBase& item) { dynamic_cast<IGiftBox&>(item).SetTakeAmount(4); };
    EXPECT_EQ(change(ben, "SetTakeAmount", take), "");
    EXPECT_EQ(change(anna, "SetTakeAmount", take), "MEADOW: (1,1).takeAmount 1 > 4");
    anna.Ask({Message("RWI")});
    EXPECT_EQ(ben.Changes(About("GGBI")), "ben: GreyBrick 200 > 204; MEADOW: (1,1).itemAmount 10 > 6");
    ASSERT_TRUE(Secure(anna));
    EXPECT_EQ(change(anna, "AGI", [](WorldItemBase& item) { dynamic_cast<IGiftBox&>(item).itemAmount = 3; }),
              "anna: GreyBrick 190 > 193; MEADOW: (1,1).itemAmount 6 > 3, (1,1).takeAmount 4 > 3");
}

TEST_F(Sharing, AnOwnerCanSetTheLowestRarityOfDonations) {
    Put<IDonationBox>(DonationBox);
    const Message raise = Edited("SetMinR", [](WorldItemBase& item) {
        dynamic_cast<IDonationBox&>(item).minRarity = ItemRollValuation::Legendary;
    });
    EXPECT_EQ(ben.Changes(raise), "") << "it isn't his";
    EXPECT_EQ(anna.Changes(raise), "MEADOW: (1,1).minRarity 0 > 5");
    ASSERT_TRUE(Secure(ben));
    EXPECT_FALSE(ben.Ask(About("AddDon").Add(bricks).Add("Amt", 5), "AddDon")["S"].boolValue());
}

// Two players move items into and out of a chest, while the server may be killed at any moment.
TEST(SharedChest, KillingTheServerNeitherCreatesNorLosesItems) {
    TestServer server;
    std::mt19937 random(1);
    Vector2i p;
    const auto total = [&] {
        ::World& world = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world;
        int sum = 0;
        for (const char* name : {"anna", "ben"}) sum += server.server->OpenAccount(name)->record.GetCount(bricks);
        for (const ItemSlot& slot : As<IStorage>(world.GetWorldItemData(p))->slots) sum += slot.amount;
        return sum;
    };
    Room& room = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest);
    p = room.world.playerStartPosition + Vector2i(1, 1);
    room.world.SetBlock(None, p);
    room.world.SetBlock(SmallChest, p);
    room.isChanged = true;
    const WorldItem record = DataFactory::SpawnFromBSON(room.world.GetWorldItemData(p)->GetAsBSON());
    for (const char* name : {"anna", "ben"}) server.server->OpenAccount(name)->Add(bricks, 50);
    const int before = total();
    server.server->Save();
    int moves = 0;
    for (int kill = 0; kill < 20; kill++) {
        server.RunAlone();
        TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
        for (unsigned move = 0; move < 5 + random() % 10; move++) {
            TestClient& player = random() % 2 ? anna : ben;
            moves += player.Ask(Message("TTSWi").Add(p), "TTSWi")["S"].boolValue();
            As<IStorage>(record)->slots = {{bricks, std::int16_t(1 + random() % 40)}};
            player.Ask({Message("ASI").Add(p).Add(*record)});
            player.Ask({Message("RWI")});
        }
        server.Kill();
        server.Restart();
        ASSERT_EQ(total(), before) << "after kill " << kill;
    }
    EXPECT_GT(moves, 100);
}

TEST_F(Sharing, LeavingAWorldReleasesTheItemInUse) {
    Put<IStorage>(SmallChest);
    ASSERT_TRUE(Secure(anna));
    for (TestClient* client : {&anna, &ben}) client->Enter("HILL");
    anna.Ask({});
    ::World& hill = server.server->FindRoom("HILL")->world;
    hill.SetBlock(None, p);
    hill.SetBlock(SmallChest, p);
    EXPECT_TRUE(Secure(ben));
}

TEST_F(Sharing, ItemsForAChestThatIsGoneAreReturned) {
    Put<IStorage>(SmallChest);
    const int before = Record(anna).GetCount(bricks);
    ASSERT_TRUE(Secure(anna));
    const Message move = Edited("ASI", [](WorldItemBase& item) {
        dynamic_cast<IStorage&>(item).slots = {{bricks, 5}};
    });
    World().SetBlock(None, p);
    // Blocks placed in the same packet are also taken into account.
    const int soil = Record(anna).GetCount(InventoryKey(SoilBlock));
    const auto answers = anna.Ask({move, About("SB").Add("BlockType", SoilBlock)});
    EXPECT_EQ(Record(anna).GetCount(InventoryKey(SoilBlock)), soil - 1);
    const auto last =
        std::ranges::find(answers, "SInv", [](const BSONObject& each) { return each["ID"].stringValue(); });
    ASSERT_NE(last, answers.end());
    EXPECT_EQ((*last)["IK"].binaryValue(), Record(anna).GetInventoryAsBinary());
    World().SetBlock(None, p);
    World().SetBlock(SmallChest, p);  // a chest of somebody else
    EXPECT_TRUE(anna.Ask(move, "SInvWib").ContainsKey("IK"));
    EXPECT_EQ(Record(anna).GetCount(bricks), before);
    EXPECT_TRUE(ContentsOf(World().GetWorldItemData(p)).empty());
}

// Both may build here. One moves items while the other breaks the chest, recalls it or places a new one.
TEST_F(Sharing, ReplacingAChestNeitherCreatesNorLosesItems) {
    World().SetBlock(None, p + Vector2i(0, 3));  // removes the lock
    Put<IStorage>(SmallChest);
    const WorldItem moved = DataFactory::SpawnFromBSON(World().GetWorldItemData(p)->GetAsBSON());
    const InventoryKey chest(SmallChest), recall(Recall, InventoryItemType::Consumable);
    for (TestClient* client : {&anna, &ben}) {
        PlayerData& player = Record(*client);
        player.AddItemToInventory(chest, 100);
        player.AddItemToInventory(recall, 100);
    }
    const auto total = [&] {
        int sum = Record(anna).GetCount(bricks) + Record(ben).GetCount(bricks);
        for (const ItemSlot& slot : ContentsOf(World().GetWorldItemData(p))) sum += slot.amount;
        for (const CollectableData& item : World().collectables)
            if (item.GetInventoryKey() == bricks) sum += item.amount;
        return sum;
    };
    const int before = total();
    std::mt19937 random(2);
    int full = 0, gone = 0;
    for (int round = 0; round < 50; round++) {
        TestClient &one = random() % 2 ? anna : ben, &other = &one == &anna ? ben : anna;
        if (World().GetBlockType(p) == None) one.Ask({About("SB").Add("BlockType", SmallChest)});
        auto& slots = dynamic_cast<IStorage&>(*moved).slots;
        slots.clear();  // a full chest can't be broken
        if (random() % 3 == 0) slots = {{bricks, std::int16_t(1 + random() % 20)}};
        one.Ask({About("TTSWi"), About("ASI").Add(*moved)});
        if (random() % 2) {
            other.Ask({About("Recall").Add("BlockType", Recall).Add(NetStrings::RecallBlockType, SmallChest)});
        } else {
            for (unsigned hits = random() % 12; hits > 0; hits--) other.Ask({About("HB")});
        }
        one.Ask({Message("RWI")});
        full += !ContentsOf(World().GetWorldItemData(p)).empty();
        gone += World().GetBlockType(p) == None;
        ASSERT_EQ(total(), before) << "after round " << round;
    }
    EXPECT_GT(full, 0);
    EXPECT_GT(gone, 10);
}

TEST_F(Sharing, WalkingAwayReleasesTheItemInUse) {
    World().SetBlock(None, p + Vector2i(0, 3));  // both may build here
    Put<IStorage>(SmallChest).slots = {{bricks, 5}};
    ASSERT_TRUE(Secure(anna));
    EXPECT_FALSE(Secure(ben));
    Session& session = *server.server->FindSession(anna.playerId);
    const Vector2 here = session.position;
    session.position.x += 14 * tileSize;
    EXPECT_TRUE(Secure(ben));
    EXPECT_TRUE(Secure(ben)) << "he still may";
    session.position = here;
    const int before = Record(anna).GetCount(bricks);
    anna.Ask(Edited("ASI", [](WorldItemBase& item) { dynamic_cast<IStorage&>(item).slots.clear(); }), "SInvWib");
    EXPECT_EQ(Record(anna).GetCount(bricks), before);
}

TEST_F(Sharing, SilenceReleasesTheItemInUse) {
    World().SetBlock(None, p + Vector2i(0, 3));
    Put<IStorage>(SmallChest);
    ASSERT_TRUE(Secure(anna));
    EXPECT_FALSE(Secure(ben));
    const Lowered patience{Limits::longestSilenceInUse, 0.0};
    EXPECT_TRUE(Secure(ben));
}

TEST_F(Sharing, AVisitorDoesNotBlockTheDonationBoxForItsOwner) {
    Put<IDonationBox>(DonationBox);
    ASSERT_TRUE(Secure(ben));
    ASSERT_TRUE(Secure(anna));
    EXPECT_TRUE(ben.Ask(About("AddDon").Add(bricks).Add("Amt", 5), "AddDon")["S"].boolValue());
    EXPECT_TRUE(anna.Ask(About("TakeDon").Add(bricks).Add("Amt", 5).Add("Idx", 0), "TakeDon")["S"].boolValue());
}

TEST_F(Sharing, LocksOnlyListKnownPlayersAndWorldsHaveALimitedSize) {
    auto& lock = Put<ILockSmall>(LockSmall);
    lock.playerWhoOwnsLockId = anna.playerId;
    World().SetBlock(None, p + Vector2i(0, 3));
    const auto befriend = [&](const std::vector<std::string>& friends) {
        anna.Ask({Edited("WIU", [&](WorldItemBase& item) {
            dynamic_cast<ILockSmall&>(item).playersWhoHaveAccessToLock = friends;
        })});
        return As<ILockSmall>(World().GetWorldItemData(p))->playersWhoHaveAccessToLock;
    };
    std::vector<std::string> invented;
    for (int i = 0; i < 99; i++) invented.push_back("NOBODY" + std::to_string(i) + ";NOBODY");
    invented.push_back(ben.playerId + ";SOMEBODY ELSE");
    const std::string known = ben.playerId + ";" + server.server->OpenAccount("ben")->name;
    EXPECT_THAT(befriend(invented), testing::ElementsAre(known));
    EXPECT_THAT(befriend({known, known}), testing::ElementsAre(known));
    std::vector<std::string> friends;
    for (int i = 0; i < 51; i++) friends.push_back("FRIEND" + std::to_string(i) + ";FRIEND");
    As<ILockSmall>(World().GetWorldItemData(p))->playersWhoHaveAccessToLock = friends;
    EXPECT_EQ(befriend(friends).size(), 50u);

    Room& room = *server.server->FindRoom("MEADOW");
    std::size_t taken = 0;
    while (TakesMore(room, 0, 100'000)) taken++;
    EXPECT_THAT(taken, testing::AllOf(testing::Ge(10u), testing::Le(30u)));
    EXPECT_TRUE(TakesMore(room, 200, 100)) << "getting shorter is always allowed";

    const auto& display = Put<IDisplay>(DisplayBlock);
    ASSERT_TRUE(Secure(anna));
    anna.Ask({Edited("ADI", [&](WorldItemBase& item) {
        dynamic_cast<IDisplay&>(item).AddItemToDisplay(bricks, nullptr);
        dynamic_cast<IDisplay&>(item).text = std::string(100'000, 'a');
    })});
    EXPECT_EQ(display.item, bricks) << "a rejected text doesn't count for the size";
}

// Otherwise a friend would get a new puzzle for it, with the full time.
TEST_F(Sharing, AStartedLumpCannotBeGivenAway) {
    const InventoryKey lump(FossilPuzzle);
    const auto stack = [&](const char* id) {
        return About(id).Add("dI", CollectableData(lump.blockType, 1, lump.itemType).GetAsBSON());
    };
    const struct {
        const char* way;
        std::function<Message()> give;
        BlockType place = None;
    } ways[] = {
        {"dropped", [&] { return stack("Di"); }},
        {"thrown away", [&] { return stack("RIi"); }},
        {"put into a chest",
         [&] { return Edited("ASI", [&](WorldItemBase& item) {
                   dynamic_cast<IStorage&>(item).slots = {{lump, 1}};
               }); },
         SmallChest},
        {"given", [&] { return About("AddDon").Add(lump).Add("Amt", 1); }, DonationBox},
        {"sold", [&] { return Deals::Deal("AHSellMsg", lump, 1, 100); }}};
    Record(anna).bc = 1000;
    const auto giveAway = [&](TestClient& client, const auto& each) {
        Record(client).inventory.Set(lump, 1);
        World().SetBlock(None, p);
        if (each.place != None) World().SetBlock(each.place, p);
        World().lockWorldDataHelper->playerWhoOwnsLockId = (each.place == DonationBox ? ben : anna).playerId;
        client.Ask({About("TTSWi")});
        return client.Changes(each.give());
    };
    for (const auto& each : ways)
        EXPECT_THAT(giveAway(anna, each), testing::HasSubstr("FossilPuzzle 1 > 0")) << each.way;

    Record(anna).inventory.Set(lump, 1);
    const Message open = Message("MGSt").Add(NetStrings::MiniGameType, 1).Add(lump);
    const auto picture = anna.Ask(open, "MGSt")["MGD"].int32ListValue();
    TestClient again(server, anna);
    again.Enter("MEADOW");
    for (const auto& each : ways) {
        EXPECT_EQ(giveAway(again, each), "") << each.way;
        EXPECT_THAT(again.Heard(), testing::HasSubstr("OMsg")) << each.way << ", and she is told why";
    }
    again.Ask({Deals::With(NetStrings::AskTrade, ben)});
    ben.Ask({Deals::With(NetStrings::AcceptTradeRequest, again)});
    ben.Heard();
    again.Ask({Deals::Offer(lump, 1, 0)});
    ben.Ask({});
    EXPECT_THAT(ben.Heard(), testing::Not(testing::HasSubstr("Trade"))) << "it isn't offered to him";

    const auto rest = again.Ask(open, "MGSt")["MGD"].int32ListValue();
    EXPECT_TRUE(std::equal(rest.begin(), rest.end() - 1, picture.begin()));
}
