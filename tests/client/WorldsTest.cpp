// What players do with whole worlds: rate them, say what they are for, and go there; and the help.
#include "client/ui/hud/BlockButton.h"
#include "features/worlds/Worlds.h"
#include "model/config/Limits.h"
#include "model/config/text/HelpTopics.h"
#include "model/config/text/TextManager.h"
#include "model/player/StaticPlayer.h"
#include "tests/client/RoomStage.h"

using testing::HasSubstr;
using testing::Not;

namespace {
class Worlds : public RoomStage {
protected:
    Worlds() { EnterRoom(); }
    static void Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(1);
        ASSERT_EQ(Top(), screen);
        Sent();
    }
    static int GoldenStars() {
        return int(std::ranges::count_if(Piece("RatingGroup")->Children(), [](const auto& star) {
            return star->template GetComponent<Image>()->sprite->name.ends_with("StarGold");
        }));
    }
};
}  // namespace

TEST_F(Worlds, RatingNeedsALevelAndOnlyChangesAreSent) {
    const BlockButtonKind& board = BlockButton::Of(BlockType::RatingBoard);
    me->xpLevel = ConfigData::worldRatingExperienceLevelLimit - 1;
    EXPECT_FALSE(board.tap(here));
    EXPECT_EQ(Notes().size(), 1u);
    me->xpLevel = ConfigData::worldRatingExperienceLevelLimit;
    ASSERT_TRUE(board.tap(here));
    Run(1);
    ASSERT_EQ(Top(), Screen::ItemRatingBoardUI);
    Sent();
    EXPECT_EQ(GoldenStars(), 0);
    for (const auto& [stars, isTold] : {std::pair(4, true), {4, false}, {2, true}}) {
        TapOn("RatingGroup/Star" + std::to_string(stars));
        EXPECT_EQ(Sent().find("WRt=" + std::to_string(stars)) != std::string::npos, isTold);
        EXPECT_EQ(GoldenStars(), stars);
    }
    // The world's own record says how it was rated, here and in the next world.
    const auto rate = [this](const char* who, int stars) {
        RatingPair& rating = world->worldRatings.emplace_back();
        rating.userId = who, rating.rating = stars;
    };
    for (const int stars : {5, 0, 1}) {
        CloseAll();
        world->worldRatings.clear();
        if (stars) rate("me", stars);
        Open(Screen::ItemRatingBoardUI);
        EXPECT_EQ(GoldenStars(), stars);
    }
    rate("ben", 4);
    Run(0.1f);
    EXPECT_THAT(Says("BodyText"), HasSubstr("2")) << "ratings of others appear, too";
}

TEST_F(Worlds, ALongListIsReadPageByPage) {
    WorldHologramUI::SetWorldHologramUIValues(BlockType::WorldHologram);
    ControllerHelper::rootUI->Open(Screen::WorldHologramUI);
    Run(1);
    constexpr int onPage = 20, pages = 3;
    const auto hear = [&](int count) {
        Message list("GWLW");
        for (int i = 0; i < count; i++) {
            BSONObject town;
            town.Set("WorldID", fmt::format("TOWN{}", i));
            town.Set("WorldName", fmt::format("TOWN{}", i));
            list.Add((NetStrings::WorldKey + std::to_string(i)).c_str(), town);
        }
        Hear(list.Add("Count", count).Add("Idx", pages));
        return Shown().RowsOf("Worlds/Row").Count();
    };
    auto* list = Shown().FindComponent<ScrollView>("Worlds");
    for (int page = 0; page < pages; page++) {
        EXPECT_THAT(Sent(), HasSubstr(fmt::format("Idx={}", page)));
        EXPECT_EQ(hear(onPage), onPage);
        EXPECT_EQ(list->NormalizedPosition().y, 1) << "it begins with its first world";
        EXPECT_EQ(IsAwake("Pages/Previous"), page > 0);
        EXPECT_EQ(IsAwake("Pages/Next"), page < pages - 1);
        list->SetNormalizedPosition({0, 0});
        if (page < pages - 1) Piece("Pages/Next")->GetComponent<Button>()->clicked.Call();  // the answer comes at once
        EXPECT_FALSE(IsSeen("EmptyText"));
    }
    TapOn("Pages/Previous");
    EXPECT_THAT(Sent(), HasSubstr("Idx=1"));
    EXPECT_EQ(hear(0), 0);
    EXPECT_TRUE(IsSeen("EmptyText")) << "they have been unlocked meanwhile";
    CloseAll();
    Run(6);
    Open(Screen::WorldHologramUI);
}

TEST_F(Worlds, ChoosingATagSendsItAndClosesItsScreen) {
    Open(Screen::WorldTagsUI);
    Press(Key::Escape);
    Run(0.7f);
    EXPECT_THAT(Sent(), Not(HasSubstr("SetWorldTag")));
    Open(Screen::WorldTagsUI);
    Tap(Shown().RowsOf("Tags/TagButton")[2]);
    EXPECT_THAT(Sent(), HasSubstr("ID='SetWorldTag' TagToSet=2"));
    EXPECT_EQ(Top(), Screen::GameplayUI);
}

TEST_F(Worlds, AListAsksBeforeLeavingTheWorld) {
    WorldHologramUI::SetWorldHologramUIValues(BlockType::FavouriteWorldsProp);
    ControllerHelper::rootUI->Open(Screen::WorldHologramUI);
    Run(1);
    EXPECT_THAT(Sent(), HasSubstr("Idx=0"));
    EXPECT_FALSE(IsSeen("EmptyText")) << "the list is on its way";
    Hear(Message("GFHW").Add(NetStrings::Count, 0));
    EXPECT_TRUE(IsSeen("EmptyText"));
    BSONObject town;
    town.Set("WorldID", "TOWN");
    town.Set("WorldName", "TOWN");
    Hear(Message("GFHW").Add("Count", 1).Add(NetStrings::WorldKey + std::string("0"), town).Add("Idx", 1));
    EXPECT_FALSE(IsSeen("EmptyText") || IsSeen("Pages"));
    for (const bool isYes : {false, true}) {
        if (isYes) Open(Screen::WorldHologramUI);
        Sent();
        Tap(Shown().RowsOf("Worlds/Row")[0]->Find("Warp"));
        Run(0.5f);
        TapOn(isYes ? "PositiveButton" : "NegativeButton");
        EXPECT_EQ(Sent().find("ID='TTjW'") != std::string::npos, isYes);
        Run(0.5f);
    }
    ControllerHelper::networkClient->ClearTryToJoinActions();
}

TEST_F(Worlds, NobodyWarpsToTheirOwnWorldOrOutOfARun) {
    for (const auto& [type, target, why] : {std::tuple(WorldType::Default, "test", "ALREADY_HERE"),
                                            {WorldType::JetRace, "TOWN", "CANT_USE_HERE"},
                                            {WorldType::Default, "NETHERWORLD", "CANT_USE_HERE"}}) {
        me->currentWorldType = type;
        Sent();
        WarpToWorld(target, "", nullptr);
        Run(0.7f);
        EXPECT_THAT(Sent(), Not(HasSubstr("TTjW")));
        const BaseMenuUI* notice = ControllerHelper::rootUI->GetMenufromCache(Screen::InfoPopupUI);
        EXPECT_EQ(notice->FindComponent<Label>("MessageBG/TitleText")->Text(), Text(why));
    }
    me->currentWorldType = WorldType::Default;
    Sent();
    WarpToWorld("town", "left", nullptr);
    EXPECT_THAT(Sent(), HasSubstr("ID='TTjW' W='TOWN'"));
    Hear(Message("TTjW").Add("W", "TOWN").Add("JR", 3));  // the server refuses
}

TEST_F(Worlds, TheRobotExplainsTheTappedTopicAndIsNewOnce) {
    EXPECT_TRUE(StaticPlayer::IsHelpNotificationRequired());
    Open(Screen::HelpBotUI);
    EXPECT_FALSE(StaticPlayer::IsHelpNotificationRequired());
    const auto topics = HelpTopics::All();
    for (const int topic : {0, 1}) {
        Tap(Shown().RowsOf("Topics/Topic")[topic]);
        ASSERT_EQ(Top(), Screen::HelpPopupUI);
        EXPECT_EQ(Says("HeaderText"), HelpTopics::GetTopic(topics[std::size_t(topic)]));
        EXPECT_EQ(Says("Description/Text"), HelpTopics::GetDescriptionText(topics[std::size_t(topic)]));
        TapOn("NegativeButton");
        EXPECT_EQ(Top(), Screen::HelpBotUI);
    }
}
