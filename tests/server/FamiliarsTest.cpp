#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/requests/NetStrings.h"
#include "tests/server/TestClient.h"

TEST(FamiliarsOnTheServer, FollowTheirOwnerAndOthersAreToldTheirNames) {
    using enum BlockType;
    TestServer server;
    TestClient owner(server, "owner", "ZOO"), friendly(server, "friend", "ZOO");
    Account& account = *server.server->OpenAccount("owner");
    account.Add(InventoryKey(FamiliarCrow2A), 1);
    account.record.GetFamiliarData(FamiliarCrow2A)->name = "Kra";
    account.record.GetFamiliarData(FamiliarCrow2A)->level = 5;

    owner.Ask({Message("FCh").Add("hBlock", FamiliarCrow2A)});
    const BSONObject heard = friendly.Await("FCh");
    EXPECT_EQ(heard["U"].stringValue(), owner.playerId);
    EXPECT_EQ(heard["hBlock"].int32Value(), int(FamiliarCrow2A));
    EXPECT_EQ(heard[NetStrings::FamiliarName].stringValue(), "Kra");
    EXPECT_TRUE(heard[NetStrings::IsFamiliarMaxLevel].boolValue());

    owner.Ask({Message("FCh").Add("hBlock", FamiliarPhoenix1A)});  // she doesn't have it
    EXPECT_EQ(account.record.familiarBlockType, FamiliarCrow2A);
    owner.Ask({Message("FCh").Add("hBlock", None)});
    EXPECT_EQ(account.record.familiarBlockType, None);
}

// The client requests the records of familiars that were won or bought.
TEST(FamiliarsOnTheServer, TheirRecordsAreSentToTheOwner) {
    TestServer server;
    TestClient owner(server, "owner");
    owner.LogIn();
    const InventoryKey crow(BlockType::FamiliarCrow2A);
    Account& account = *server.server->OpenAccount("owner");
    account.Add(crow, 1);
    account.record.GetFamiliarData(crow.blockType)->name = "Kra";
    const BSONObject answer = owner.Ask(Message("CiD").Add(crow), "CiD");
    EXPECT_EQ(answer["U"].stringValue(), owner.playerId);
    const InventoryRecord told = InventoryDataFactory::ReadFrom(answer[NetStrings::InventoryDataKey]);
    EXPECT_EQ(static_cast<const FamiliarInventoryData&>(*told).name, "Kra");
}
