#include <unistd.h>

#include "client/account/UserIdent.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "engine/device/Web.h"
#include "features/trade/Trade.h"
#include "model/data/ItemPacks.h"
#include "model/data/Sales.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/client/HudStage.h"

using enum BlockType;
using testing::HasSubstr;
namespace {
class Trial : public HudStage {
protected:
    Trial() {
        Enter();
        if (!ControllerHelper::networkClient)
            ControllerHelper::networkClient = Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        p = here + Vector2i{1, 0};
    }
    template <class Record>
    Record& Open(Screen screen, BlockType type, const std::string& owner, const std::function<void(Record&)>& fill) {
        world->SetBlock(None, p);
        world->SetBlock(LockWorld, here + Vector2i{-3, 0}, LayerType::Block, {owner, "ANN"});
        As<LockData>(world->GetWorldItemData(here + Vector2i{-3, 0}))->lastActivatedTime = DateTime::UtcNow();
        world->SetBlock(type, p);
        Record& record = *As<Record>(world->GetWorldItemData(p));
        fill(record);
        PlacedItemUI::Open(screen, p);
        Run(0.8f);
        EXPECT_EQ(Top(), screen);
        Sent();
        return record;
    }
    Vector2i p;
};
}  // namespace

TEST_F(Trial, NobodyConfirmsWhatWasNotShown) {
    const auto hear = [](const Message& message) {
        MessageTable::Find("Trade")->handle(message.Document());
        Run(0.8f);
    };
    const auto step = [](const char* command) { return Message("Trade").Add(NetStrings::TradeCommand, command); };
    const auto status = [&](const char* command, int soils) {
        Message message = step(command);
        for (const std::string who : {"starter", "partner"}) {
            const bool isBen = who == "partner";
            message.Add(who + "Id", isBen ? "ben" : "me").Add(who + "Status", 1).Add(who + "Bc", 0);
            message.Add(who + "Items",
                        std::vector<std::int32_t>{isBen ? InventoryKey::InventoryKeyToInt(InventoryKey(SoilBlock)) : 0,
                                                  0, 0, 0});
            message.Add(who + "Amounts", std::vector<std::int32_t>{isBen ? soils : 0, 0, 0, 0});
        }
        return message.Add("isLockTrade", false);
    };
    for (const int soils : {10, 1}) {
        TradeUIUtility::RequestTrade("ben", false);
        hear(step(NetStrings::TradeRequestReply)
                 .Add(NetStrings::TradePartner, "ben")
                 .Add(NetStrings::TradeRequestReplyValue, true));
        hear(step(NetStrings::StartTrade)
                 .Add("U", "me")
                 .Add(NetStrings::TradePartner, "ben")
                 .Add(NetStrings::isWorldTrade, false));
        hear(status(NetStrings::TradeStatusUpdate, 10));
        hear(status(NetStrings::TradeItemsAccepted, soils));
        EXPECT_EQ(Top() == Screen::TradeConfirmationUI, soils == 10) << soils;
        if (soils == 10)
            TradeUIUtility::CancelTrade(false, false), ControllerHelper::rootUI->Close(Screen::TradeConfirmationUI),
                Run(1);
    }
}

TEST_F(Trial, AVisitorReadsWhatIsApprovedAndHisOwn) {
    Open<IGuestBook>(Screen::ItemGuestBookUI, GuestBook, "owner", [](IGuestBook& book) {
        book.playerIds = {"a", "b", "me"}, book.messages = {"x", "y", "z"}, book.timestamps = {1, 1, 1},
        book.approved = {1, 0, 0};
    });
    EXPECT_EQ(ControllerHelper::rootUI->GetMenufromCache(Screen::ItemGuestBookUI)->RowsOf("Entries/Row").Count(), 2);
}

TEST_F(Trial, TheOwnersWishIsSentWhenTheBoxCloses) {
    Open<IDonationBox>(Screen::ItemDonationBoxUI, DonationBox, "me", [](IDonationBox&) {});
    Tap(ControllerHelper::rootUI->GetMenufromCache(Screen::ItemDonationBoxUI)->FindGameObject("Rarity/More"));
    Press(Key::Escape);
    Run(0.6f);
    EXPECT_THAT(Sent(), HasSubstr("SetMinR"));
}

TEST_F(Trial, WhatIsSoldOnceIsGoneAfterwards) {
    ItemPack pack{.id = "Once", .categoryId = "Shelf"};
    pack.isOneTimeOnly = true;
    pack.sureDrops = {{InventoryKey(Torch), 1, 1, ItemRollValuation::Common}};
    ItemPacks::AddNewItemPack(pack);
    MessageTable::Find("BIPack")->handle(
        Message("").Add(NetStrings::Success, true).Add(NetStrings::ItemPackId, "Once").Document());
    EXPECT_EQ(me->GetCount(InventoryKey(Torch)), 1);
    EXPECT_TRUE(Sales::IsGone(ItemPacks::GetItemPack("Once"), *me));
}

TEST(Registration, OutlivesALostConnection) {
    StaticPlayer::theRealPlayername = "ANN";
    AccountOutcome heard = AccountOutcome::Done;
    struct : Object {
    } listener;
    UserIdent::RegisterUser("ANN", "Blue.Whale7", {&listener, [&](AccountOutcome outcome) { heard = outcome; }});
    for (int i = 0; i < 300 && heard == AccountOutcome::Done; i++) Engine::RunFrame(0.02f), usleep(5000);
    EXPECT_EQ(heard, AccountOutcome::NoConnection);
    EXPECT_TRUE(UserIdent::LogInWithPendingPassword({}));
    UserIdent::ForgetPendingRegistration();
}
