// Locks become others: the server's word is shown once, and a refusal not at all.
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "features/locks/Locks.h"
#include "model/config/Economy.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/client/HudStage.h"

TEST_F(HudStage, AnExchangeShowsItsResultUntilTheNextOne) {
    Enter();
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    const InventoryKey lock(BlockType::LockWorld), platinum(BlockType::LockPlatinum);
    me->AddItemToInventory(lock, ConfigData::worldLockConversionRate);
    BaseMenuUI* exchange = nullptr;
    const auto isResultShown = [&](std::optional<PickUpResult> answer) {
        CompressWorldLockUI::SetCompressWorldLockUIValues(lock, true);
        ControllerHelper::rootUI->Open(Screen::CompressWorldLockUI);
        Run(0.6f);
        exchange = ControllerHelper::rootUI->GetMenufromCache(Screen::CompressWorldLockUI);
        if (answer) {
            Tap(exchange->FindGameObject("PositiveButton"));
            MessageTable::Find("CLock")->handle(
                Message("CLock").Add(NetStrings::PickResult, *answer).Add(platinum).Document());
        }
        const bool isShown = exchange->FindGameObject("Result")->IsActive();
        for (int i = 0; i < 3 && Top() != Screen::GameplayUI; i++) ControllerHelper::rootUI->Close(Top()), Run(1);
        return isShown;
    };
    EXPECT_FALSE(isResultShown(PickUpResult::NoSpace));
    EXPECT_TRUE(isResultShown(PickUpResult::All));
    EXPECT_FALSE(isResultShown(std::nullopt));
}
