// What players are told during a run, about themselves and others, and what remains for the next run.
#include <filesystem>
#include <unistd.h>

#include "client/session/SceneLoader.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/widgets/Banner.h"
#include "client/view/TileView.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "features/enemies/Enemies.h"
#include "features/runs/Pursuer.h"
#include "features/runs/Runs.h"
#include "model/config/EnemyTypes.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/RoulettePrizes.h"
#include "model/items/Containers.h"
#include "model/items/Portals.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SpecialWorldData.h"
#include "tests/client/Hear.h"
#include "tests/client/Played.h"

using enum BlockType;

namespace {
class RunNews : public Played {
protected:
    ~RunNews() override { ForgetWay(); }

    std::string Begin(WorldType type, int number, std::vector<std::int32_t> figures) {
        me->currentWorldType = world->worldType = type;
        kind = number;
        return Tell(1, {{"WCSD", figures}});
    }
    std::string Tell(int event, std::initializer_list<std::pair<const char*, BSONValue>> facts = {}) {
        Message news("SWD");
        news.Add("SWDt", kind).Add("SWDe", event);
        for (const auto& [key, value] : facts) news.Add(key, value);
        ::Hear(news);  // not an answer to a request
        return Happened();
    }
    static BSONValue Prize(BlockType type, int amount) {
        return CollectableData(type, std::int16_t(amount), InventoryKey(type).itemType).GetAsBSON();
    }
    int kind = 0;
};
const int soilNumber = InventoryKey::InventoryKeyToInt(InventoryKey(SoilBlock));
}  // namespace

TEST_F(RunNews, TheRunEndsOnceWithThePlayersOwnEnd) {
    const struct {
        WorldType type;
        int number;
        std::vector<std::int32_t> figures;
        const char *won, *home;
    } cases[] = {
        {WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200}, "XP 0 > 60, opens NetherWorldResultsUI", "TEST"},
        {WorldType::DeepNether,
         2,
         {0, 1, soilNumber, 4, 50},
         "XP 0 > 60, SoilBlock 0 > 4, opens DeepNetherResultsUI",
         "TEST"},
        {WorldType::GeneratedMine,
         4,
         {2, 0, 0, 0, 9, 4, 3, soilNumber, 1, soilNumber, 5, 250},
         "XP 0 > 60, SoilBlock 0 > 4, opens GeneratedMineResultsUI",
         "VANTORAMINES"},
        {WorldType::JetRace,
         5,
         {0, 0, 60, int(JetRaceCrestSilver), int(JetRaceCrestGold), 1},
         "SoilBlock 0 > 4, opens JetRaceResultsUI",
         "TEST"},
    };
    for (const auto& [type, number, figures, won, home] : cases) {
        SCOPED_TRACE(int(type));
        StaticPlayer::SetLastWorldBeforeTeleport();
        Begin(type, number, figures);
        const std::int64_t time = 600'000'000;
        EXPECT_EQ(Tell(3, {{"TID", "ben"}, {"T", time}}), "") << "another player is out";
        if (type != WorldType::JetRace) {
            LoadingScreenController::ShowLoading("", {.fullScreen = false});  // the exit was touched
            Happened();
        }
        EXPECT_EQ(Tell(4, {{"TID", "me"}, {"S", false}}),
                  type == WorldType::JetRace ? "" : "notes: Something went wrong, waits no more");
        EXPECT_EQ(Tell(4, {{"TID", "me"}, {"S", true}, {"T", time}, {"XP", 60}, {"CDat", Prize(SoilBlock, 4)}}), won);
        EXPECT_EQ(Tell(3, {{"TID", "me"}, {"T", time}}), "") << "the run is over already";
        EXPECT_EQ(Back(), fmt::format("sends TTjW W={}, waits", home));
        Runs::GoHome();
        EXPECT_EQ(Happened(), "") << "only once";
        me->RemoveItemsFromInventory(InventoryKey(SoilBlock), 4);
        me->xpAmount = 0;
        Leave();
        me->worldClientSpecialData = nullptr;
        ForgetWay();
        EnterRoom();
        Happened();
    }
}

TEST_F(RunNews, CountOnlyForTheirOwnRun) {
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200});
    const auto counted = [] {
        const auto* run = Runs::RecordOf<NetherWorldClientSpecialData>();
        return fmt::format("{} gems {} XP {} kills {} deaths", run->gemsCollected, run->xpCollected,
                           run->GetStats("me").kills, run->GetStats("me").deaths);
    };
    const auto kill = [&](const char* who, bool counts) {
        return Tell(8, {{"TID", who},
                        {"AIid", 1},
                        {"GAmt", 5},
                        {"XP", 10},
                        {NetStrings::GemAmountTotal, 30},
                        {NetStrings::ExperienceTotal, 20},
                        {NetStrings::Count, counts}});
    };
    Tell(2, {{"fIDs", std::vector<std::string>{"ben"}}});
    kill("me", true), kill("me", false);
    EXPECT_EQ(counted(), "30 gems 20 XP 1 kills 0 deaths");
    Tell(10, {{"TID", "me"}, {NetStrings::BlockType, NetherTreasure}, {"GAmt", 7}, {NetStrings::GemAmountTotal, 37}});
    Tell(11, {{"TID", "me"}});
    EXPECT_EQ(counted(), "37 gems 20 XP 1 kills 1 deaths");
    kind = 2;
    kill("me", true);
    EXPECT_EQ(counted(), "37 gems 20 XP 1 kills 1 deaths") << "late news of the deep nether";
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200});
    EXPECT_EQ(counted(), "0 gems 0 XP 0 kills 0 deaths") << "the next run";
}

// As to a player who had lost the connection.
TEST_F(RunNews, RepeatedNewsCountsButGivesNothing) {
    Begin(WorldType::SecretBaseLaboratory, 3, {4, 90, 90, 10, 10, 300});
    me->activePerks = {PerksType::Vampire};
    me->health = 10;
    const Vector2i p = Put(GiftBox);
    const WorldItem box = world->GetWorldItemData(p);
    As<IGiftBox>(box)->AddItemToGiftBox(InventoryKey(LabBolt), 5, nullptr);
    Happened();
    EXPECT_EQ(Tell(8, {{"TID", "me"}, {"AIid", 1}, {"XP", 10}, {NetStrings::HealthBarValue, 5}, {"Again", true}}), "");
    EXPECT_EQ(Tell(4, {{"T", 65 * TimeSpan::ticksPerSecond}, {"Again", true}}), "");
    ::Hear(Message("GGBI").Add(InventoryKey(LabBolt)).Add(NetStrings::Amount, 5).Add(*box).Add(p).Add("Again", true));
    EXPECT_EQ(Happened(), "");
    const auto* run = Runs::RecordOf<SecretBaseLaboratoryClientSpecialData>();
    EXPECT_EQ(std::tuple(run->enemiesKilled, run->xpCollected, run->completionTimeInSeconds, run->accessedBoxes.size()),
              std::tuple(1, 10, 65, 1u));
    EXPECT_EQ(me->health, 10);
    EXPECT_EQ(me->giftBoxesAccessed, std::vector{box->itemId}) << "the player has had this one";
}

TEST_F(RunNews, OnlyOwnKillsHealVampires) {
    me->activePerks = {PerksType::Vampire};
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200});
    for (const char* who : {"ben", "me"}) {
        me->health = 10;
        Happened();
        Tell(8, {{"TID", who}, {"AIid", 1}, {"GAmt", 0}, {"XP", 0}, {NetStrings::HealthBarValue, 5}});
        EXPECT_EQ(me->health > 10, who == std::string("me"));
    }
}

TEST_F(RunNews, TheChestTakesACrestForEachPrize) {
    Give(JetRaceCrestGold, 4);
    const auto answer = [&](int gems) {
        Message news("SJetRaceR");
        news.Add("S", gems > 0);
        if (gems > 0) news.Add("rL", 1).Add("rT", int(RewardType::Gem)).Add("Amt", gems);
        return Hear(news);
    };
    Show(Screen::JetRaceRouletteUI);
    EXPECT_EQ(Yes(), "sends SJetRaceR, JetRaceCrestGold 4 > 3");
    answer(20);
    Run(1);
    EXPECT_EQ(SaysAll("Stage"), "20");
    Back();
    Show(Screen::JetRaceRouletteUI);
    EXPECT_EQ(SaysAll("Stage"), "") << "it is closed again";
    EXPECT_EQ(Yes(), "sends SJetRaceR, JetRaceCrestGold 3 > 2");
    EXPECT_EQ(Yes(), "") << "it is shaking";
    EXPECT_EQ(answer(50), "gems 270 > 320");
    Run(1);
    EXPECT_EQ(SaysAll("Stage"), "50");
    EXPECT_EQ(Yes(), "") << "the prize is taken";
    EXPECT_EQ(SaysAll("Stage"), "");
    EXPECT_EQ(Yes(), "sends SJetRaceR, JetRaceCrestGold 2 > 1");
    Run(22);
    EXPECT_EQ(Happened(), "opens BluePopupUI: Something went wrong") << "there was no answer";
    EXPECT_EQ(answer(0), "JetRaceCrestGold 1 > 2, an error is logged");
    EXPECT_EQ(answer(0), "");
    Yes();
    me->inventorySlots = int(me->inventory.Slots().size());
    Happened();
    Show(Screen::JetRaceRouletteUI);
    EXPECT_EQ(Yes(), "opens BluePopupUI: Bag full") << "there is no room for the prize";
}

TEST_F(RunNews, ARaceNeedsRoomForItsPossiblePrizes) {
    me->currentWorldType = WorldType::Hangar;
    me->gems = 10'000;
    Give(JetRaceCrestSilver, 990);
    Show(Screen::EntryFeeNPCUI);
    EXPECT_EQ(Yes(), "opens BluePopupUI: Bag full") << "the stack is full";
    Yes();
    me->RemoveItemsFromInventory(InventoryKey(JetRaceCrestSilver), 900);
    const auto slots = std::exchange(me->inventorySlots, int(me->inventory.Slots().size()));
    Happened();
    EXPECT_EQ(Yes(), "opens BluePopupUI: Bag full") << "no slot is free";
    Yes();
    me->inventorySlots = slots;
    // The daily races are reset at midnight, even while the counter's screen is open.
    me->jetRaceDailyRunsCount = 10;
    Back();
    Show(Screen::EntryFeeNPCUI);
    EXPECT_EQ(Says("PositiveButton/PositiveText"), "Become a VIP");
    const Rows& races = Shown().RowsOf("Slots/Slot");
    int locked = 0;
    for (int i = 0; i < races.Count(); i++) locked += races[i]->Find("Lock")->IsActive();
    EXPECT_EQ(races.Count() - locked, 10) << "the others are for VIPs";
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1), 0, 0);
    EXPECT_THAT(Happened(), testing::HasSubstr("races today 10 > 0"));
    EXPECT_EQ(Says("PositiveButton/PositiveText"), "300");
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(RunNews, AScrollCannotBeUsedWhereItLeads) {
    for (const auto& [type, isUsed] :
         {std::pair(WorldType::Default, true), {WorldType::NetherWorld, false}, {WorldType::DeepNether, true}}) {
        me->currentWorldType = type;
        EXPECT_EQ(!ItemUse::Of(ConsumableRedScroll)->refuse(ConsumableRedScroll), isUsed) << int(type);
    }
}

TEST_F(RunNews, TheTowersFireRisesKillsOnceAndGoesOut) {
    me->currentWorldType = world->worldType = WorldType::HalloweenTower;
    Runs::InstantiateHalloweenTowerFire();
    const auto* fire = Scenes::FindComponent<Pursuer>();
    ASSERT_TRUE(fire);
    const auto hear = [&](const char* what, const BSONValue& value) {
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        Sent();
        Runs::HandleTower(Message("WREU").Add(what, value).Document());
        Run(0.7f);
        const std::string sent = Sent();
        int deaths = 0;
        for (std::size_t at = 0; (at = sent.find("ID='PDC'", at)) != std::string::npos; at++) deaths++;
        return fmt::format("{}{} deaths", fire->IsMoving() ? "it rises, " : "", deaths);
    };
    const auto rise = [&](double secondsAgo, std::int64_t speed) {
        const std::int64_t start = BrindleTime::Get().AddSeconds(-secondsAgo).ticks;
        return hear(NetStrings::WorldRandomEventValueUpdate, std::vector<std::int64_t>{2, start, 0, 0, 0, speed});
    };
    controller->player->ResetFunctionalityLocal(here - Vector2i{0, 12}, false);
    EXPECT_EQ(rise(1, 10), "it rises, 0 deaths");
    EXPECT_EQ(rise(50, 45), "it rises, 1 deaths");
    controller->player->ResetFunctionalityLocal(here, false);
    EXPECT_EQ(rise(1, 10), "it rises, 0 deaths");
    EXPECT_EQ(hear(NetStrings::WorldRandomEventValueUpdate, std::vector<std::int64_t>{4}), "0 deaths") << "it is out";
    hear("WCSD", std::vector<std::int32_t>{30, 500, 10, 5});
    hear(NetStrings::WorldRandomEventStartStop, true);
    EXPECT_EQ(Top(), Screen::GameplayUI) << "it begins";
    me->currentWorldType = WorldType::NetherWorld;
    hear(NetStrings::WorldRandomEventStartStop, false);
    EXPECT_EQ(Top(), Screen::GameplayUI) << "late news, in another run";
    me->currentWorldType = WorldType::HalloweenTower;
    hear(NetStrings::WorldRandomEventStartStop, false);
    EXPECT_EQ(Top(), Screen::ChallengeResultsUI);
}

TEST_F(RunNews, PortalsSparkleWhileOpenAndForgetTheirTargetWhenClosed) {
    const struct {
        BlockType type;
        const char *open, *shut;
    } cases[] = {{NetherGroupPortal, "ANGP", "DNGP"},
                 {JetRaceGroupPortal, "JANGP", "JDNGP"},
                 {BluePortal, "ABP", "DBP"},
                 {PortalCryptic, "AcP", "DcP"}};
    for (const auto& [type, open, shut] : cases) {
        SCOPED_TRACE(NameOf(type));
        const Vector2i p = Put(type);
        controller->ChangeBlock(p);
        const auto sparkles = [&] {
            Run(0.1f);
            const Node* tile = ControllerHelper::tileView->FindAttachment(p);
            return tile && tile->Find("OpenPortal");
        };
        EXPECT_FALSE(sparkles());
        for (int i = 0; i < 2; i++) {
            Hear(Message(open).Add(p));
            EXPECT_TRUE(sparkles());
            controller->ChangeBlock(p);
            EXPECT_TRUE(sparkles()) << "redrawn";
            auto* group = As<GroupPortalData>(world->GetWorldItemData(p));
            if (group) group->openedWorldID = "RUN1";
            Hear(Message(shut).Add(p));
            EXPECT_FALSE(sparkles());
            EXPECT_TRUE(!group || group->openedWorldID.empty());
        }
    }
}

TEST_F(RunNews, TheLaboratoryEndsWithItsBoxes) {
    Begin(WorldType::SecretBaseLaboratory, 3, {4, 0, 0, 10, 10, 300});
    EXPECT_EQ(Tell(3, {{"TID", "ben"}}), "");
    Tell(10, {{NetStrings::HealthBarValue, 50}});
    BossHealthBar::Show(AIEnemyType::LaboratoryBoss, 50);
    Run(1);
    const BaseMenuUI& bar = *ControllerHelper::rootUI->GetMenufromCache(Screen::BossHealthBarUI);
    EXPECT_TRUE(bar.node->IsActive());
    EXPECT_EQ(Tell(4), "XP 0 > 300");
    EXPECT_FALSE(bar.node->IsActive()) << "the boss is beaten";
    Runs::RecordOf<SecretBaseLaboratoryClientSpecialData>()->accessedBoxes.emplace_back(SoilBlock, std::int16_t(3),
                                                                                        InventoryItemType::Block);
    EXPECT_EQ(Tell(3, {{"TID", "me"}}), "opens ChallengeResultsUI");
    EXPECT_FALSE(Runs::LastEnd().failure) << "the boxes were opened";
    EXPECT_THAT(SaysAll("Middle"), testing::StartsWith("You got this far: | 0% | 3 | Soil"));
}

TEST_F(RunNews, NewsOfOthersWaitsUntilTheDisplayIsVisible) {
    world->worldName = ConfigData::GetWorldNameFromWorldType(WorldType::NetherWorld);
    hud->SetupSpecialButtonAndNotification();
    Arrive("ben");
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200});
    Tell(2, {{"fIDs", std::vector<std::string>{"ben"}}});
    world->SetPlayerMaxDeathsCount(2);
    const auto told = [this] {
        const auto* notice = hud->specialNotification->GetComponent<GameplayUISpecialNotification>();
        return notice && notice->GetTweenState() != MenuTweenState::Hidden ? Reads(*hud->specialNotification) : "";
    };
    const auto kill = [&] {
        Tell(8, {{"TID", "ben"}, {"AIid", 1}, {"GAmt", 5}, {"XP", 10}, {NetStrings::GemAmountTotal, 30}});
    };
    kill();
    EXPECT_EQ(told(), "Enemy beaten by | ben | +5 gems +10 XP");
    Run(4);
    EXPECT_EQ(told(), "") << "only once";
    const auto livesLost = [] {
        int lost = 0;
        for (const Image* each : ControllerHelper::rootUI->node->GetComponentsInChildren<Image>())
            lost += each->sprite && each->sprite->name == "ui/misc/LifeSkullFilled";
        return lost;
    };
    Show(Screen::NetherWorldStatsUI);
    EXPECT_EQ(SaysAll("Players"), "ben | 1");
    EXPECT_EQ(livesLost(), 0);
    kill();
    EXPECT_EQ(told(), "");
    Run(5);
    EXPECT_EQ(SaysAll("Players"), "ben | 2") << "while it is open";
    for (int i = 0; i < 2; i++) Tell(11, {{"TID", "ben"}});
    Back();
    EXPECT_EQ(told(), "Enemy beaten by | ben | +5 gems +10 XP") << "as soon as it can be seen";
    Run(3);
    EXPECT_EQ(told(), "Out of lives | ben");
    Hear(Message("PL").Add("U", "ben"));
    Show(Screen::NetherWorldStatsUI);
    EXPECT_EQ(SaysAll("Players"), "ben | 2") << "players who have left keep their names";
    EXPECT_EQ(livesLost(), 2);
}

TEST_F(RunNews, StartSignsAppearOnceAndNotOverTheResults) {
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200});
    const auto sign = [] {
        const Banner* banner = Banner::Current();
        return banner && banner->IsShown() ? BaseMenuUI::FindComponent<Label>(banner->node, "Plate/Text")->Text() : "";
    };
    const auto countDown = [&](double seconds) {
        Tell(7, {{"T", std::vector<std::int64_t>{2, BrindleTime::Get().AddSeconds(seconds).ticks}}});
        Run(1);
    };
    countDown(2.5);
    EXPECT_EQ(sign(), "Get ready!");
    Run(1.5f);
    EXPECT_EQ(sign(), "Go!");
    Run(5);
    Tell(2, {{"fIDs", std::vector<std::string>{"me"}}});
    Run(0.5f);
    EXPECT_EQ(sign(), "") << "the server says it late";
    Runs::RecordOf<NetherWorldClientSpecialData>()->totalEnemies = 2;
    for (const char* text : {"", "All enemies are beaten"}) {
        Tell(8, {{"TID", "me"}, {"AIid", 1}, {"GAmt", 5}, {"XP", 10}});
        EXPECT_EQ(sign(), text);
    }
    countDown(9);
    Window::Resize(1600, 900);  // all screens are rebuilt
    Run(1);
    EXPECT_EQ(sign(), "Get ready!");
    Run(12);
    Tell(4, {{"TID", "me"}, {"S", true}});
    EXPECT_EQ(Top(), Screen::NetherWorldResultsUI);
    Tell(5);
    Run(0.5f);
    EXPECT_EQ(sign(), "");
}

TEST_F(RunNews, AScrollLeadsToItsRunAndTheRunLeadsBack) {
    for (const auto& [scroll, target] :
         {std::pair(ConsumableRedScroll, WorldType::NetherWorld), {ConsumableBloodScroll, WorldType::DeepNether}}) {
        StaticPlayer::SetLastWorldBeforeTeleport();  // an earlier run's
        world->worldName = "MEADOW";
        ItemUse::Of(scroll)->act(scroll);
        Happened();
        EXPECT_THAT(Yes(), testing::HasSubstr("W=" + ConfigData::GetWorldNameFromWorldType(target)));
        EXPECT_EQ(StaticPlayer::GetAndResetLastWorldBeforeTeleport(), "MEADOW");
        ForgetWay();
        world->worldName = "TEST";
    }
}

// The server leads players back into their run after the game was started again.
TEST_F(RunNews, TheRunLeadsHomeEvenIfTheGameWasEndedInIt) {
    const auto file = std::filesystem::temp_directory_path() / fmt::format("brindle-run-{}", getpid());
    Settings::Device().Open(file);
    StaticPlayer::SetLastWorldBeforeTeleport();
    StaticPlayer::WorldJoinSuccess("NETHERWORLD");
    world->worldName = "ELSEWHERE";
    StaticPlayer::SetLastWorldBeforeTeleport();  // whatever this process remembers is lost
    Settings::Device().Open(file);
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 2, 0, 100, 200});
    Tell(3, {{"TID", "me"}});
    EXPECT_EQ(Back(), "sends TTjW W=TEST, waits");
    Settings::Device() = {};  // writes no more
    std::filesystem::remove(file);
}
