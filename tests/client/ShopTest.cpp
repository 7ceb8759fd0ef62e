#include "client/session/MessageTable.h"
#include "model/data/ItemPacks.h"
#include "model/data/Sales.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/client/HudStage.h"

TEST_F(HudStage, WhatIsSoldOnceIsGoneAfterwards) {
    Enter();
    const InventoryKey torch(BlockType::Torch);
    ItemPack pack{.id = "Once", .categoryId = "Shelf"};
    pack.isOneTimeOnly = true;
    pack.sureDrops = {{torch, 1, 1, ItemRollValuation::Common}};
    ItemPacks::AddNewItemPack(pack);
    MessageTable::Find("BIPack")->handle(
        Message("").Add(NetStrings::Success, true).Add(NetStrings::ItemPackId, "Once").Document());
    EXPECT_EQ(me->GetCount(torch), 1);
    EXPECT_TRUE(Sales::IsGone(ItemPacks::GetItemPack("Once"), *me));
}
