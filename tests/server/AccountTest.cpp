// What an account sees to whatever feature gives or takes: nothing that is gone is worn, and bags have an end.
#include "localserver/Gains.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
struct Accounts : testing::Test {
    Accounts() {
        ann.LogIn();
        ann.Enter("MEADOW");
        me = server.server->OpenAccount("ann");
    }
    std::string Does(const std::function<void()>& deed) { return server.Changes(deed, {.told = true}); }

    TestServer server;
    TestClient ann{server, "ann"};
    std::shared_ptr<Account> me;
};
}  // namespace

TEST_F(Accounts, WhatIsGoneIsNeitherWornNorFollows) {
    EXPECT_FALSE(me->Wear(HatCapBlue)) << "she has none";
    me->Add(hat, 2);
    EXPECT_TRUE(me->Wear(HatCapBlue));
    EXPECT_EQ(Does([&] { me->Remove(hat); }), "ann: HatCapBlue 2 > 1") << "one is left";
    EXPECT_EQ(Does([&] { me->Remove(hat); }), "ann: Hat HatCapBlue > None, HatCapBlue 1 > 0");
    const BlockType companion = me->record.familiarBlockType;
    EXPECT_EQ(Does([&] { me->Call(None); }), "ann: familiar FamiliarBunny1A > None");
    EXPECT_TRUE(me->Call(companion));
    EXPECT_EQ(Does([&] { me->Remove(InventoryKey(companion)); }),
              "ann: familiar FamiliarBunny1A > None, FamiliarBunny1A 1 > 0");
    EXPECT_FALSE(me->Call(companion));
}

TEST_F(Accounts, WhatABagHasNoRoomForLiesBeforeItsOwner) {
    Session& session = *server.server->FindSession(ann.playerId);
    me->Add(soil, 995 - me->record.GetCount(soil));
    EXPECT_EQ(Does([&] { GiveItem(session, soil, 10); }),
              "ann: SoilBlock 995 > 999; MEADOW: lying SoilBlock 0 > 6; ann hears AG nCo");
    EXPECT_EQ(Does([&] { GiveItem(session, soil, 10); }), "MEADOW: lying SoilBlock 6 > 16; ann hears nCo");
    EXPECT_EQ(Does([&] { EXPECT_TRUE(UseUp(session, SoilBlock, 999)); }), "ann: SoilBlock 999 > 0; ann hears RIi");
    EXPECT_EQ(Does([&] { EXPECT_FALSE(UseUp(session, SoilBlock)); }), "");
}

TEST_F(Accounts, RememberTheLastTwentyWorldsTheNewestFirst) {
    me->recentWorlds.clear();
    for (int i = 0; i < 25; i++) me->NoteVisit("W" + std::to_string(i));
    me->NoteVisit("W20");
    ASSERT_EQ(me->recentWorlds.size(), 20u);
    EXPECT_EQ(me->recentWorlds[0], "W20");
    EXPECT_EQ(me->recentWorlds[1], "W24");
    EXPECT_EQ(std::ranges::count(me->recentWorlds, "W20"), 1);
    EXPECT_EQ(me->recentWorlds.back(), "W5");
}
