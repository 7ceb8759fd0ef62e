// A trade as the server tells it: nobody confirms what he hasn't seen, and what is given away is gone.
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/inventory/BeltControl.h"
#include "features/trade/Trade.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/client/HudStage.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
class Trading : public HudStage {
protected:
    Trading() {
        Enter();
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    }
    static void Hear(const Message& message) {
        MessageTable::Find("Trade")->handle(message.Document());
        Run(0.8f);
    }
    static Message Step(const char* command) { return Message("Trade").Add(NetStrings::TradeCommand, command); }
    static void Begin() {
        TradeUIUtility::RequestTrade("ben", false);
        Hear(Step(NetStrings::TradeRequestReply)
                 .Add(NetStrings::TradePartner, "ben")
                 .Add(NetStrings::TradeRequestReplyValue, true));
        Hear(Step(NetStrings::StartTrade)
                 .Add("U", "me")
                 .Add(NetStrings::TradePartner, "ben")
                 .Add(NetStrings::isWorldTrade, false));
    }
    // Ben gives so much soil, and the player one thing or nothing.
    static Message Status(const char* command, int soils, InventoryKey given = {}) {
        Message message = Step(command);
        const auto add = [&](const std::string& who, const char* id, InventoryKey key, int amount) {
            message.Add(who + "Id", id).Add(who + "Status", 1).Add(who + "Bc", 0);
            const std::int32_t number = key.IsNone() ? 0 : InventoryKey::InventoryKeyToInt(key);
            message.Add(who + "Items", std::vector<std::int32_t>{number, 0, 0, 0});
            message.Add(who + "Amounts", std::vector<std::int32_t>{amount, 0, 0, 0});
        };
        add("starter", "me", given, given.IsNone() ? 0 : 1);
        add("partner", "ben", soil, soils);
        return message.Add("isLockTrade", false);
    }
};
}  // namespace

TEST_F(Trading, NobodyConfirmsWhatWasNotShown) {
    for (const int soils : {10, 1}) {
        Begin();
        Hear(Status(NetStrings::TradeStatusUpdate, 10));
        Hear(Status(NetStrings::TradeItemsAccepted, soils));
        EXPECT_EQ(Top() == Screen::TradeConfirmationUI, soils == 10) << soils;
        if (soils != 10) continue;
        TradeUIUtility::CancelTrade(false, false);
        ControllerHelper::rootUI->Close(Screen::TradeConfirmationUI);
        Run(1);
    }
}

TEST_F(Trading, WhatIsGivenAwayIsWornNoMore) {
    const InventoryKey hat(HatCapRed);
    me->AddItemToInventory(hat, 1);
    controller->player->ChangeWearable(HatCapRed, false);
    const int before = me->GetCount(soil);
    Begin();
    Hear(Status(NetStrings::CompletedTrade, 10, hat));
    EXPECT_EQ(me->GetCount(soil), before + 10);
    EXPECT_EQ(me->GetCount(hat), 0);
    EXPECT_FALSE(me->DoPlayerWearWearable(HatCapRed));
    EXPECT_FALSE(TradeUIUtility::IsOpen());
}

TEST_F(Trading, WhatTheBeltShowsAfterwardsLiesInTheHand) {
    me->AddItemToInventory(soil, 5);
    drawer->beltControl->SetBlockItem(soil);
    drawer->beltControl->SelectBeltTool(BeltToolSelection::Fist);
    Begin();
    Tap(drawer->beltControl->GetBeltSlot(int(BeltToolSelection::Block)));
    Run(0.5f);
    TradeUIUtility::CancelTrade(false, false);
    Run(1);
    EXPECT_EQ(drawer->beltControl->currentBeltSelectionNumber, int(BeltToolSelection::Block));
    EXPECT_EQ(BeltControl::GetBeltToolSelectionFromToolType(controller->selectedTool), BeltToolSelection::Block);
}
