// The help robot, and the pages that explain the game.
#include "engine/ui/ScrollView.h"
#include "features/characters/OverHead.h"
#include "features/help/Help.h"
#include "model/config/NpcTypes.h"
#include "model/config/text/HelpTopics.h"
#include "model/items/NPCs.h"
#include "tests/client/Played.h"

TEST_F(Played, HelpIsNewUntilItIsOpenedAndExplainsWhatIsTapped) {
    const Vector2i robot = here + Vector2i{6, 0};
    world->SetBlock(BlockType::None, robot);
    world->SetBlock(BlockType::InfoNPC, robot);
    As<IInfoNPC>(world->GetWorldItemData(robot))->infoType = int(InfoType::Help);
    controller->ChangeBlock(robot);
    Happened();
    EXPECT_TRUE(Characters::HasNewSign(robot));
    EXPECT_EQ(Show(Screen::HelpBotUI), "sends GVN VT=2 VV=1, gV - > -1 -1 1, opens HelpBotUI: Help");
    EXPECT_FALSE(Characters::HasNewSign(robot));
    for (const int topic : {4, 2}) {
        const HelpTopics::HelpTopic& wanted = HelpTopics::All()[std::size_t(topic - 1)];
        EXPECT_EQ(Press(fmt::format("Topics/Topic {}", topic)), "opens HelpPopupUI: " + HelpTopics::GetTopic(wanted));
        EXPECT_EQ(Piece("Description/Text")->GetComponent<Label>()->Text(), HelpTopics::GetDescriptionText(wanted));
        auto* text = Piece("Description")->GetComponent<ScrollView>();
        EXPECT_EQ(text->NormalizedPosition().y, 1) << "each page starts at the top";
        text->SetNormalizedPosition({0, 0});
        EXPECT_EQ(Back(), "back to HelpBotUI");
    }
    EXPECT_EQ(Back(), "closes");
    EXPECT_EQ(Show(Screen::HelpBotUI), "opens HelpBotUI: Help") << "it is no longer new";
    Back();
    for (const char* picture : {"", "ui/menu/Help"}) {
        HelpPopupUI::Show("Topic", "Words", picture);
        Happened();
        EXPECT_EQ(IsSeen("Picture"), *picture != 0);
        Back();
    }
}
