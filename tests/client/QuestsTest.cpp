// The board of daily quests, as the server's answers leave it.
#include "client/session/MessageTable.h"
#include "client/ui/framework/Rows.h"
#include "features/quests/Quests.h"
#include "model/data/DailyQuest.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/HudStage.h"

TEST_F(HudStage, AfterAPrizeTheQuestsPlaceIsClosedAsLongAsTheServerSays) {
    Enter();
    me->AddDailyQuest(DailyQuestGiver::questList.GetQuest(0), 1);
    DailyGuestGiverUI::SetupForDailyQuests();
    ControllerHelper::rootUI->Open(Screen::DailyGuestGiverUI);
    Run(1);
    const auto hear = [](bool isGranted) {
        MessageTable::Find("CdQ")->handle(Message("CdQ")
                                              .Add(NetStrings::QuestIDKey, 1)
                                              .AddIf(!isGranted, NetStrings::ErrorReason, "no room")
                                              .Add(NetStrings::QuestPrizeType, PrizeType::GEM)
                                              .Add(NetStrings::QuestPrizeAmount, 70)
                                              .Add("DT", BrindleTime::Get().AddDays(1).ticks)
                                              .Document());
        Run(0.5f);
    };
    const Node* place = ControllerHelper::rootUI->GetMenufromCache(Screen::DailyGuestGiverUI)->RowsOf("Slots/Slot")[1];
    hear(false);
    EXPECT_TRUE(place->Find("Prize")->IsActive());
    hear(true);
    EXPECT_FALSE(place->Find("Prize")->IsActive());
    EXPECT_FALSE(place->Find("Button")->IsActive()) << "nothing to choose yet";
}
