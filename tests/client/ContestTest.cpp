// The contest for the best outfit: entries and votes count once, and only with the server's yes; what was won is given
// once.
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/RoomStage.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
class OutfitContestStage : public RoomStage {
protected:
    OutfitContestStage() {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 7, 12), 0, 0);
        EnterRoom();
    }
    ~OutfitContestStage() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }

    // The second week of 2026: entries until Tuesday, votes until Saturday.
    static void Open(int day) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, day, 12), 0, 0);
        ControllerHelper::rootUI->Open(Screen::TheBestSetUI);
        Run(0.6f);
        ASSERT_EQ(Top(), Screen::TheBestSetUI);
    }
    static BSONObject EntryOf(const char* id) {
        BestSetEntryData entry;
        entry.id = entry.name = id;
        entry.entryTicks = EventDates::GetTheBestSetStartTime(false).ticks;
        return entry.GetAsBSON();
    }
    static Message Pair(const char* first, const char* second) {
        BSONObject list;
        list.Set("D0", EntryOf(first));
        list.Set("D1", EntryOf(second));
        return Message("BSe").Add(NetStrings::Success, true).Add(NetStrings::bestSetRawDataArray, list);
    }
};
}  // namespace

TEST_F(OutfitContestStage, AVoteCountsOnceAndTheLastOneOfTheDayEndsIt) {
    me->bestSetDailyVotesCount = 23;
    Open(7);
    EXPECT_THAT(Sent(), HasSubstr("'BSe'"));
    Hear(Pair("ann", "ben"), 1);
    EXPECT_EQ(Says("Counter/Bar/Text"), "23/25");
    TapOn("Cards/2/Vote");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'BCV'"), HasSubstr("TuID='ben'")));
    Hear(Message("BCV").Add(NetStrings::Success, false), 0.6f);
    EXPECT_EQ(me->bestSetDailyVotesCount, 23);
    CloseAll();

    Open(7);
    EXPECT_THAT(Sent(), Not(HasSubstr("'BSe'"))) << "the last two are still to be judged";
    for (const int votes : {24, 25}) {
        TapOn("Cards/1/Vote");
        EXPECT_THAT(Sent(), HasSubstr("TuID='ann'"));
        TapOn("Cards/1/Vote");
        Hear(Message("BCV").Add(NetStrings::Success, true), 0.6f);
        EXPECT_EQ(me->bestSetDailyVotesCount, votes);
        EXPECT_EQ(me->bestSetTotalVotesCount, votes - 23);
        if (votes == 25) break;
        EXPECT_THAT(Sent(), HasSubstr("'BSe'"));
        Hear(Pair("ann", "cid"), 1.5f);
        EXPECT_EQ(Says("Counter/Bar/Text"), "24/25");
    }
    EXPECT_THAT(Sent(), Not(HasSubstr("'BSe'")));
    EXPECT_EQ(Reads(),
              "No votes left today | Exit | ? | More in 11h 59min | Votes that you have cast in this contest: 2");
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 8, 0, 1), 0, 0);
    Run(0.3f);
    EXPECT_EQ(me->bestSetDailyVotesCount, 0);
    EXPECT_THAT(Sent(), HasSubstr("'BSe'")) << "a new day";
}

TEST_F(OutfitContestStage, AnEntryIsPaidOnceAndChangedForFree) {
    me->gems = 1500;
    Open(4);
    Changes();
    const auto enter = [](const char* price) {
        TapOn("PositiveButton");
        ASSERT_EQ(Top(), Screen::TheBestSetConfirmUI);
        EXPECT_EQ(Says("PositiveButton/PositiveText"), price);
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("'BSuE'"));
    };
    const std::string price = TextManager::SeparateThousandsWithSpaces(1000);
    enter(price.c_str());
    Hear(Message("BSuE").Add(NetStrings::Success, false), 0.6f);
    EXPECT_EQ(Changes(), "");
    EXPECT_FALSE(me->myBestSetEntry);
    TapOn("PositiveButton");
    ASSERT_EQ(Top(), Screen::TheBestSetUI);

    enter(price.c_str());
    Hear(Message("BSuE").Add(NetStrings::Success, true).Add(NetStrings::GemAmount, 1000), 0.6f);
    EXPECT_EQ(me->gems, 500);
    EXPECT_TRUE(me->myBestSetEntry);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), Text("BUTTON_CHANGE"));
    TapOn("PositiveButton");
    enter(Text("CONFIRM").c_str());
    Hear(Message("BSuE").Add(NetStrings::Success, true), 0.6f);
    EXPECT_EQ(me->gems, 500);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), Text("BUTTON_CHANGE"));

    me->ClearBestSetData();
    me->gems = 999;
    CloseAll();
    Open(4);
    TapOn("PositiveButton");
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), Not(HasSubstr("'BSuE'"))) << "a gem too few";
}

TEST_F(OutfitContestStage, WhatWasWonIsGivenAndShownOnce) {
    const InventoryKey trophy(BlockType::BestSetTrophy);
    const struct {
        bool hasTrophy;
        int gems;
        int claims;
    } cases[] = {{true, 700, 2}, {false, 300, 1}, {false, 0, 0}};
    for (const auto& [hasTrophy, gems, claims] : cases) {
        SCOPED_TRACE(gems);
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 7, 12), 0, 0);
        const BSONObject winner = EntryOf("ann");
        me->UpdateMyBestSetEntry(std::make_shared<BestSetEntryData>(EntryOf("me")));
        me->bestSetTotalVotesCount = 3;
        me->gems = 0;
        me->inventory.Clear();
        Open(11);
        Hear(Message("BSPe").Add(NetStrings::Success, false).Add(NetStrings::InventoryFULL, true), 0.6f);
        EXPECT_TRUE(me->myBestSetEntry) << "the prize waits";
        TapOn("PositiveButton");
        Sent();
        Open(11);
        EXPECT_THAT(Sent(), HasSubstr("'BSPe'"));
        Hear(Message("BSPe")
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::bestSetRawData, winner)
                 .Add(NetStrings::GemAmount, gems)
                 .Add(NetStrings::ClearPending, true)
                 .AddIf(hasTrophy, NetStrings::CollectableData,
                        CollectableData(trophy.blockType, 1, trophy.itemType,
                                        InventoryDataFactory::SpawnDataClassForEnum(trophy.blockType))
                            .GetAsBSON()),
             5);
        EXPECT_EQ(me->gems, gems);
        EXPECT_EQ(me->GetCount(trophy), hasTrophy);
        EXPECT_FALSE(me->myBestSetEntry);
        EXPECT_EQ(me->bestSetTotalVotesCount, 0);
        EXPECT_EQ(Says("HeaderText"), Text("BEST_SET_WINNER"));
        TapOn("PositiveButton");
        Run(0.6f);
        int shown = 0;
        for (; shown < 3 && Top() == Screen::GenericClaimPopupUI; shown++) TapOn("ActionButton"), Run(1.5f);
        EXPECT_EQ(shown, claims);
        EXPECT_EQ(me->gems, gems) << "what is shown was given already";
        EXPECT_EQ(Says("HeaderText"), Text("BEST_SET_ENTRY"));
        CloseAll();
    }
}

TEST_F(OutfitContestStage, TheHallOfFameIsLeafedThrough) {
    const auto page = [](int number, int winners) {
        BSONObject list;
        for (int i = 0; i < winners; i++) list.Set(fmt::format("D{}", i), EntryOf(i == 0 ? "ann" : "ben"));
        return Message("BSHoFC")
            .Add(NetStrings::Success, winners > 0)
            .Add(NetStrings::bestSetRawDataArray, list)
            .Add("PageN", number)
            .Add("BSNoW", 11);
    };
    ControllerHelper::rootUI->Open(Screen::TheBestSetHallOfFameUI);
    Run(0.6f);
    Hear(page(1, 10));
    EXPECT_EQ(Says("Body/Page"), "1/2");
    EXPECT_THAT(Says("Body/Stage/About"), HasSubstr("ann"));
    TapOn(Shown().RowsOf("Body/List/Winner")[1]);
    EXPECT_THAT(Says("Body/Stage/About"), HasSubstr("ben"));
    Sent();
    TapOn("Body/Previous");
    EXPECT_EQ(Sent(), "");
    TapOn("Body/Next");
    EXPECT_THAT(Sent(), HasSubstr("PageN=2"));
    Hear(page(2, 1));
    EXPECT_EQ(Says("Body/Page"), "2/2");
    EXPECT_EQ(Shown().RowsOf("Body/List/Winner").Count(), 1);
    EXPECT_THAT(Says("Body/Stage/About"), HasSubstr("ann"));
    TapOn("Body/Next");
    EXPECT_EQ(Sent(), "");
    TapOn("Body/Previous");
    Hear(page(1, 0), 0.6f);  // a refusal
    TapOn("PositiveButton");
    EXPECT_EQ(Top(), Screen::GameplayUI);
}
