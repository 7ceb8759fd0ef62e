// The contest for the best outfit: entries and votes only count once the server has accepted them, and prizes are given
// once.
#include "base/EnumNames.h"
#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarCopy.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/Canvas.h"
#include "features/contest/Cards.h"
#include "features/contest/Contest.h"
#include "features/contest/Views.h"
#include "model/config/Expressions.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/items/DataFactory.h"
#include "model/items/Trophies.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/ExpressionRights.h"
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

    // Opens the screen in the second week of 2026: entries until Tuesday, votes until Saturday.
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

TEST_F(OutfitContestStage, AVoteCountsOnceAndTheirNumberIsLimited) {
    me->UpdateMyBestSetEntry(std::make_shared<BestSetEntryData>(EntryOf("me")));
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
    EXPECT_THAT(Sent(), Not(HasSubstr("'BSe'"))) << "the last pair hasn't been decided yet";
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
        for (const char* card : {"Cards/1", "Cards/2"}) EXPECT_EQ(Piece(card)->rectangle->alpha, 1) << "it is back";
    }
    EXPECT_THAT(Sent(), Not(HasSubstr("'BSe'")));
    EXPECT_EQ(Piece("Cards/1")->rectangle->alpha, 1) << "the player's own entry replaces the pair";
    EXPECT_EQ(Reads(),
              "No votes left today | Exit | ? | Theme: Warm and woolly | You take part | More in 11h 59min | Votes "
              "that you have cast in this contest: 2");
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 8, 0, 1), 0, 0);
    Run(0.3f);
    EXPECT_EQ(me->bestSetDailyVotesCount, 0);
    EXPECT_THAT(Sent(), HasSubstr("'BSe'")) << "there are new votes each day";
}

TEST_F(OutfitContestStage, AnEntryIsPaidOnceAndCanBeChangedForFree) {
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

    me->skinColorIndex = 4;
    TapOn(Shown().RowsOf("Cards/Editor/Faces/Cell")[1]);
    enter(price.c_str());
    Hear(Message("BSuE").Add(NetStrings::Success, true).Add(NetStrings::GemAmount, 1000), 0.6f);
    EXPECT_EQ(me->gems, 500);
    ASSERT_TRUE(me->myBestSetEntry);
    const BestSetEntryData first = *me->myBestSetEntry;
    EXPECT_EQ(first.skinTone, 4);
    EXPECT_EQ(first.bodyExpression, AnimationNames::Idle);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), Text("BUTTON_CHANGE"));
    TapOn("PositiveButton");
    CloseAll();
    Open(4);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), Text("BUTTON_CHANGE")) << "unsaved changes are discarded";
    TapOn("PositiveButton");
    const Rows& gestures = Shown().RowsOf("Cards/Editor/Gestures/Cell");
    TapOn(gestures[gestures.Count() - 1]);  // a locked gesture
    TapOn(Shown().RowsOf("Cards/Editor/Faces/Cell")[0]);
    enter(Text("CONFIRM").c_str());
    Hear(Message("BSuE").Add(NetStrings::Success, true), 0.6f);
    EXPECT_EQ(me->gems, 500);
    EXPECT_EQ(me->myBestSetEntry->bodyExpression, AnimationNames::Idle);
    EXPECT_NE(me->myBestSetEntry->faceExpression, first.faceExpression);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), Text("BUTTON_CHANGE"));

    me->ClearBestSetData();
    me->gems = 999;
    CloseAll();
    Open(4);
    TapOn("PositiveButton");
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), Not(HasSubstr("'BSuE'"))) << "one gem is missing";
}

TEST_F(OutfitContestStage, ChangingAnEntryStartsFromTheSavedOne) {
    const auto mine = std::make_shared<BestSetEntryData>(EntryOf("me"));
    for (const auto& [expression, config] : ConfigData::GetFacialExpressionList())  // the last ones available
        if (HasExpression(*me, expression))
            (NameOf(expression).starts_with("Face") ? mine->faceExpression : mine->bodyExpression) = expression;
    me->UpdateMyBestSetEntry(mine);
    Open(4);
    for (int taps = 0; taps < 3; taps++) TapOn("PositiveButton");  // change, submit, confirm
    EXPECT_EQ(ContestEntry::Sent().faceExpression, mine->faceExpression);
    EXPECT_EQ(ContestEntry::Sent().bodyExpression, mine->bodyExpression);
}

TEST_F(OutfitContestStage, PrizesAreGivenAndShownOnce) {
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
        EXPECT_TRUE(me->myBestSetEntry) << "the prize is kept";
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
        EXPECT_EQ(me->gems, gems) << "the prizes were already added";
        EXPECT_EQ(Says("HeaderText"), Text("BEST_SET_ENTRY"));
        CloseAll();
    }
}

TEST_F(OutfitContestStage, OnlyParticipantsSeeTheResult) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 7, 12), 0, 0);
    const std::string ann = me->playerId;
    me->UpdateMyBestSetEntry(std::make_shared<BestSetEntryData>(EntryOf("me")));
    Open(11);
    Hear(Message("BSPe")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::bestSetRawData, EntryOf("ben"))
             .Add(NetStrings::ClearPending, true),
         1);
    EXPECT_TRUE(IsSeen("Cards/1/Name")) << "the winner is named within a second";
    EXPECT_GT(Piece("Cards/1/Name")->LocalScale().x, 0.9f);
    EXPECT_GT(Piece("Cards/1")->SiblingIndex(), Piece("Cards/2")->SiblingIndex()) << "in front of the player's own";
    CloseAll();
    me->playerId = "somebody-else";  // on the same device
    Open(11);
    EXPECT_EQ(Says("HeaderText"), Text("BEST_SET_ENTRY"));
    CloseAll();
    me->playerId = ann;
}

TEST_F(OutfitContestStage, AnExpiredResultIsNotAwaited) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 7, 12), 0, 0);
    me->UpdateMyBestSetEntry(std::make_shared<BestSetEntryData>(EntryOf("me")));
    Open(11);
    Hear(Message("BSPe").Add(NetStrings::Success, false).Add(NetStrings::ClearPending, true), 0.6f);
    EXPECT_FALSE(me->myBestSetEntry);
    CloseAll();
    Open(11);
    EXPECT_EQ(Says("HeaderText"), Text("BEST_SET_ENTRY"));
}

TEST_F(OutfitContestStage, BetweenContestsTheLastWinnerIsShown) {
    Open(10);
    EXPECT_THAT(Sent(), HasSubstr("'BSW'"));
    Hear(Message("BSW").Add(NetStrings::bestSetRawData, EntryOf("ann")), 0.6f);
    EXPECT_EQ(Says("HeaderText"), Text("THE_BEST_SET"));
    EXPECT_THAT(Reads("Cards/1"), HasSubstr("ann"));
}

TEST_F(OutfitContestStage, ANewDayBringsNewVotesAndANewWinner) {
    me->SetLastKnownBestSetWinner(std::make_shared<BestSetEntryData>(EntryOf("ann")));
    me->bestSetDailyVotesCount = 25;
    Open(7);
    EXPECT_EQ(Says("HeaderText"), Text("OUT_OF_VOTES"));
    CloseAll();
    Open(8);
    EXPECT_EQ(Says("HeaderText"), Text("BEST_SET_WHICH"));
    CloseAll();
    Sent();
    Open(10);
    EXPECT_THAT(Sent(), HasSubstr("'BSW'")) << "Ann won the previous contest";
}

TEST_F(OutfitContestStage, TheHallOfFameHasPages) {
    const auto page = [](int number, int winners) {
        BSONObject list;
        for (int i = 0; i < winners; i++) list.Set(fmt::format("D{}", i), EntryOf(i == 0 ? "ann" : "ben"));
        return Message("BSHoFC")
            .Add(NetStrings::Success, winners > 0)
            .Add(NetStrings::bestSetRawDataArray, list)
            .Add("PageN", number)
            .Add("BSNoW", "11");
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

TEST_F(OutfitContestStage, ACardShowsTheChosenFaceAndGesture) {
    using enum AnimationNames;
    const struct {
        AnimationNames body, face;
        bool moves;
    } cases[] = {{Idle, FaceAngry, false}, {None, FaceAngry, false}, {FUUU, None, true}, {FUUU, FaceAngry, true}};
    Node* page = CreatePiece("Page", ControllerHelper::rootUI->node, {300, 300});
    for (const auto& [body, face, moves] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", NameOf(body), NameOf(face)));
        auto* figure = CreatePiece("Figure", page, {200, 200})->AddComponent<Figure>();
        BestSetEntryData entry;
        entry.bodyExpression = body;
        entry.faceExpression = face;
        ShowOutfit(figure->Avatar(), entry);
        const AvatarBody& avatar = figure->Avatar().Body();
        bool hasMoved = false;
        for (int i = 0; i < 16; i++) {
            Run(0.3f);
            const bool isMoving = avatar.torso->IsSameAnimation(FUUU);  // which has its own face
            hasMoved |= isMoving;
            EXPECT_TRUE(face == None || isMoving || avatar.head->IsSameAnimation(FaceAngry)) << i;
        }
        EXPECT_EQ(hasMoved, moves);
    }
}

// By the calendar, the contest of the first week of 2026 has ended, and the next one begins on a Sunday.
TEST_F(OutfitContestStage, TheScreenDependsOnEntriesAndVotes) {
    using enum ContestView;
    const std::int64_t now = EventDates::GetTheBestSetStartTime(false).ticks, before = now - 7 * TimeSpan::ticksPerDay;
    const struct {
        int day;
        std::int64_t entered, voted;
        int votesToday;
        ContestView view;
    } cases[] = {{4, 0, 0, 0, Edit},
                 {4, now, 0, 0, Entered},
                 {4, before, 0, 0, ResultWanted},
                 {4, 0, before, 0, ResultWanted},
                 {7, 0, 0, 0, Vote},
                 {7, now, now, 24, Vote},
                 {7, now, now, 25, OutOfVotes},
                 {7, before, now, 0, ResultWanted}};
    for (const auto& [day, entered, voted, votesToday, view] : cases) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, day, 12), 0, 0);
        PlayerData player;
        if (entered) {
            player.myBestSetEntry = std::make_shared<BestSetEntryData>();
            player.myBestSetEntry->entryTicks = entered;
        }
        player.bestSetLastVoteTimeTicks = voted;
        player.bestSetDailyVotesCount = votesToday;
        EXPECT_EQ(ChooseContestView(player), view) << day << " " << entered << " " << voted << " " << votesToday;
    }
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 7, 12), 0, 0);
    EXPECT_EQ(EndOfContestView(OutOfVotes), DateTime::FromDate(2026, 1, 8));
}

TEST_F(OutfitContestStage, ATrophyAndThePlatformShowTheWinner) {
    const auto trophyOf = [](std::int64_t ticks) {
        const WorldItem trophy = DataFactory::SpawnDataClassForEnum(BlockType::BestSetTrophy);
        As<AwardTrophyData>(trophy)->awardedTicks = ticks;
        return trophy;
    };
    const std::int64_t now = EventDates::GetTheBestSetStartTime(false).ticks;
    for (const std::int64_t ticks : {now - 1, now}) {
        TheBestSetTrophyUI::trophyData = trophyOf(ticks);
        ControllerHelper::rootUI->Open(Screen::TheBestSetTrophyUI);
        Run(0.6f);
        EXPECT_FALSE(IsSeen("Stage/Figure"));
        Hear(Message("BSs").Add(NetStrings::bestSetRawData, EntryOf("ann")));
        EXPECT_EQ(IsSeen("Stage/Figure"), ticks == now) << "a late answer about another contest is ignored";
        CloseAll();
    }

    me->currentWorldType = WorldType::VantoraStation;
    world->SetBlock(BlockType::None, here + Vector2i{2, 0});
    world->SetBlock(BlockType::BestSetPlatform, here + Vector2i{2, 0});
    for (const char* winner : {"ann", "ben"}) {
        Hear(Message("BSW").Add(NetStrings::bestSetRawData, EntryOf(winner)));
        std::vector<std::string> names;
        for (const auto& root : controller->node->GetScene()->Roots())
            if (root->name == "BestDressed")
                for (const auto* label : root->GetComponentsInChildren<TextLabel>())
                    names.push_back(label->text.Text());
        EXPECT_THAT(names, testing::ElementsAre(winner));
    }
}
