// The mines: a run and its loot, and the wheel in their hall, whose prize belongs to the player as soon as the server
// has named it.
#include "client/ui/hud/BattleNotices.h"
#include "engine/ui/Canvas.h"
#include "features/mining/Mining.h"
#include "features/runs/Runs.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/RoulettePrizes.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::HasSubstr;
using namespace RollRoulettePrize;

namespace {
constexpr InventoryKey coin{ConsumableMiningToken, InventoryItemType::Consumable};

class WheelOfTheMines : public RoomStage {
protected:
    WheelOfTheMines() {
        EnterRoom();
        me->AddItemToInventory(coin, 2);
        me->gems = 10'000;
        Changes();
    }
    ~WheelOfTheMines() override { CloseAll(); }
    static void Open() {
        ControllerHelper::rootUI->Open(Screen::MiningRouletteUI);
        Run(1.5f);
    }
    static void Answer(const std::optional<WheelPrize>& prize) {
        Message answer("SMiningR");
        BSONObject drawn;
        prize ? prize->AddTo(drawn) : drawn.Set(NetStrings::Success, false);
        for (const std::string& key : drawn.Keys()) answer.Add(key, drawn[key]);
        Hear(answer);
    }
};

class MineRun : public RoomStage {
protected:
    MineRun() {
        EnterRoom();
        me->currentWorldType = world->worldType = WorldType::GeneratedMine;
        me->experienceLevel = 5;
        const int emerald = InventoryKey::InventoryKeyToInt(soil), nugget = InventoryKey::InventoryKeyToInt(bricks);
        Tell(1, [&](Message& news) {
            news.Add("WCSD", std::vector<std::int32_t>{2, 0, 0, 0, 9, 4, 3, emerald, 1, nugget, 5, 250});
        });
        Changes();
    }
    ~MineRun() override { Leave(); }
    static void Tell(int event, const std::function<void(Message&)>& add = {}) {
        Message news("SWD");
        news.Add("SWDt", 4).Add("SWDe", event);
        if (add) add(news);
        Hear(news);
    }
    static BSONObject Bundle(InventoryKey key, int amount) {
        return CollectableData(key.blockType, std::int16_t(amount), key.itemType).GetAsBSON();
    }
    static BSONObject Loot() {
        BSONObject list;
        list.Set(NetStrings::Count, 2);
        list.Set("C0", Bundle(seeds, 3));
        list.Set("C1", Bundle(hat, 1));
        return list;
    }
};
}  // namespace

TEST_F(WheelOfTheMines, TakesACoinAndGivesItBackWhenRefused) {
    Open();
    EXPECT_EQ(Says("BottomGroup/Coins/Amount"), "x 2");
    TapOn("BottomGroup/SpinButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='SMiningR'"));
    EXPECT_EQ(Changes(), "ConsumableMiningToken 2 > 1");
    EXPECT_EQ(Says("BottomGroup/Coins/Amount"), "x 1");
    for (const char* button : {"BottomGroup/SpinButton", "BottomGroup/BackButton", "BottomGroup/BuyCoins"})
        TapOn(button);
    Press(Key::Escape);
    EXPECT_EQ(Top(), Screen::MiningRouletteUI) << "it is turning";
    EXPECT_EQ(Sent(), "");
    Answer({});
    EXPECT_EQ(Changes(), "ConsumableMiningToken 1 > 2");
    Answer({});
    EXPECT_EQ(Changes(), "") << "only once";
    Run(0.5f);
    EXPECT_NE(Top(), Screen::MiningRouletteUI);
    Press(Key::Escape);
    EXPECT_EQ(Top(), Screen::GameplayUI) << "the wheel has closed with its error";

    // The next turn, and what it brings.
    Open();
    TapOn("BottomGroup/SpinButton");
    Answer(WheelPrize{RewardLevel::TwoStar, RewardType::Gem, 50});
    EXPECT_EQ(Changes(), "gems 10000 > 10050, ConsumableMiningToken 2 > 1") << "before it has stopped";
    for (int i = 0; i < 20 && Top() == Screen::MiningRouletteUI; i++) Run(1);
    ASSERT_EQ(Top(), Screen::GenericClaimPopupUI);
    TapOn("ActionButton");
    EXPECT_EQ(Top(), Screen::MiningRouletteUI);
    EXPECT_EQ(Says("BottomGroup/Coins/Amount"), "x 1");
    EXPECT_EQ(Changes(), "");
    TapOn("BottomGroup/SpinButton");
    EXPECT_EQ(Changes(), "ConsumableMiningToken 1 > 0") << "it turns again";
    Answer({});
}

TEST_F(WheelOfTheMines, GivesUpWaitingForASilentServer) {
    for (const bool isLeft : {true, false}) {
        Open();
        TapOn("BottomGroup/SpinButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='SMiningR'"));
        if (isLeft)  // as after a death
            ControllerHelper::rootUI->Close(Screen::MiningRouletteUI), Run(1);
        else
            Run(22);
        EXPECT_EQ(Top(), isLeft ? Screen::GameplayUI : Screen::BluePopupUI);
        CloseAll();
        Changes();
        Answer(WheelPrize{RewardLevel::OneStar, RewardType::Gem, 5});
        EXPECT_EQ(Changes(), isLeft ? "gems 10000 > 10005" : "gems 10005 > 10010") << "better late than never";
        CloseAll();
    }
    me->AddItemToInventory(coin, 1);
    me->inventorySlots = int(me->inventory.Slots().size());
    Open();
    TapOn("BottomGroup/SpinButton");
    EXPECT_EQ(Sent(), "") << "there would be no room for the prize";
}

TEST_F(WheelOfTheMines, SellsCoinsToPlayersWithoutAny) {
    me->RemoveItemsFromInventory(coin, 2);
    Changes();
    for (const bool isDone : {false, true}) {
        Open();
        TapOn("BottomGroup/SpinButton");
        EXPECT_NE(Top(), Screen::MiningRouletteUI);
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='BuyRouletteTokens'"));
        EXPECT_EQ(Changes(), "") << "not before the answer";
        Hear(Message("BuyRouletteTokens").Add(NetStrings::Success, isDone));
        EXPECT_EQ(Changes(), isDone ? fmt::format("gems 10000 > {}, ConsumableMiningToken 0 > {}",
                                                  10'000 - MiningTokens::price, MiningTokens::amount)
                                    : "");
        if (isDone) {
            EXPECT_EQ(Says("BottomGroup/Coins/Amount"), fmt::format("x {}", MiningTokens::amount));
        }
        CloseAll();
    }
    // With too few gems, or without room for the coins, nothing is requested.
    for (const bool isPoor : {true, false}) {
        me->inventory.Set(coin, isPoor ? 0 : 999);
        me->gems = isPoor ? MiningTokens::price - 1 : 10'000;
        Open();
        TapOn("BottomGroup/BuyCoins");
        if (isPoor) TapOn("PositiveButton");
        EXPECT_EQ(Sent().find("BuyRouletteTokens"), std::string::npos);
        CloseAll();
    }
}

TEST_F(WheelOfTheMines, ListsItsPrizesByStars) {
    Open();
    TapOn("PrizeInfo/Levels/Level 3");
    ASSERT_EQ(Top(), Screen::MiningRoulettePrizeListUI);
    std::vector<std::string> pages;
    for (int i = 0; i < 5; i++) {
        pages.push_back(Says("DescriptionLabel"));
        TapOn("Right");
    }
    EXPECT_THAT(pages[0], HasSubstr("3"));
    EXPECT_THAT(pages[2], HasSubstr("1"));
    EXPECT_EQ(pages[4], pages[0]);
    for (const int page : {0, 3, 2, 1, 0}) {
        TapOn("Left");
        EXPECT_EQ(Says("DescriptionLabel"), pages[std::size_t(page)]);
    }
    Press(Key::Escape);
    EXPECT_EQ(Top(), Screen::MiningRouletteUI);
    Run(1);
    TapOn("PrizeInfo/Levels/Level 1");
    EXPECT_EQ(Says("DescriptionLabel"), pages[2]);
}

TEST_F(MineRun, ItsExitPaysAndShowsWhatWasFound) {
    for (int i = 0; i < 2; i++)
        Tell(8, [&](Message& news) { news.Add("XP", 40).Add("TID", "me").Add(NetStrings::AIEnemyID, i); });
    Tell(9), Tell(10);
    const auto* mine = Runs::RecordOf<GeneratedMineClientSpecialData>();
    ASSERT_TRUE(mine);
    EXPECT_EQ(std::vector({mine->xpCollected, mine->enemiesKilled, mine->nuggetsCollected, mine->gemstonesBroken}),
              std::vector({80, 2, 1, 1}));
    const auto leave = [](const char* who, bool isDone) {
        if (who == std::string_view("me")) LoadingScreenController::ShowLoading();  // the way out has begun
        Tell(4, [&](Message& news) {
            news.Add("TID", who).Add(NetStrings::Success, isDone);
            if (isDone)
                news.Add("XP", 250)
                    .Add("CDat", Bundle(soil, 1))
                    .Add(NetStrings::CollectableDataAlt, Bundle(bricks, 5))
                    .Add(NetStrings::CollectableDataList, Loot());
        });
    };
    Changes();
    leave("ben", true);
    leave("me", false);
    EXPECT_EQ(Changes(), "");
    EXPECT_FALSE(Runs::IsShowingResults());
    leave("me", true);
    EXPECT_EQ(Changes(), "XP 0 > 250, GreyBrick 0 > 5, SoilBlock 0 > 1");
    for (int i = 0; i < 10 && Top() != Screen::GeneratedMineResultsUI; i++) Run(1);
    ASSERT_EQ(Top(), Screen::GeneratedMineResultsUI);
    EXPECT_THAT(Says("Middle/Experience"), HasSubstr(">80<"));
    EXPECT_TRUE(IsSeen("Middle/Loot/Prize 2"));
    EXPECT_TRUE(IsSeen("Middle/Exit/Prizes/Prize 2"));
    EXPECT_THAT(Says("Middle/Exit/Experience/Amount"), HasSubstr("+250"));
}

TEST_F(MineRun, PlayersWhoDieKeepTheLootWithoutTheExitsReward) {
    Tell(3, [](Message& news) { news.Add("TID", "ben"); });
    Run(1);
    EXPECT_FALSE(Runs::IsShowingResults());
    Tell(3, [](Message& news) { news.Add("TID", "me").Add(NetStrings::CollectableDataList, Loot()); });
    for (int i = 0; i < 10 && Top() != Screen::GeneratedMineResultsUI; i++) Run(1);
    ASSERT_EQ(Top(), Screen::GeneratedMineResultsUI);
    EXPECT_EQ(Changes(), "");
    EXPECT_TRUE(Runs::LastEnd().failure);
    EXPECT_TRUE(IsSeen("Middle/Loot/Prize 2"));
    EXPECT_FALSE(IsSeen("Middle/Exit"));
    EXPECT_FALSE(IsSeen("Middle/Fallen"));
}

TEST_F(MineRun, ABurntOutLightStaysOutOnANewDisplay) {
    world->worldName = ConfigData::GetWorldNameFromWorldType(WorldType::GeneratedMine);
    controller->ChangeLighting(LightingType::Mining);
    ControllerHelper::rootUI->InitLightCrystalTimeStartCooldown();
    Run(50);
    RootUI::GetParentForMenus()->GetComponent<Canvas>()->resized.Call(Window::Size());
    Run(1);
    const Node* timer = ControllerHelper::gameplayUI->specialMenuTimer->node;
    EXPECT_LT(timer->Find("Ring")->GetComponent<Image>()->fillAmount, 0.1f);
}
