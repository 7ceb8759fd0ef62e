// Races, lives and battles in players' worlds: the server's news is shown and counted, and owners confirm what they
// change.
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/PlayerRow.h"
#include "features/races/Races.h"
#include "model/config/text/TextManager.h"
#include "model/items/Doors.h"
#include "model/items/Rules.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::AllOf;
using testing::HasSubstr;

namespace {
class RacesAndBattles : public RoomStage {
protected:
    // The texts of a row's pieces, one after the other.
    static std::string Row(const std::string& path, const std::vector<const char*>& pieces) {
        std::string text;
        for (const char* piece : pieces) text += (text.empty() ? "" : " | ") + Says(path + "/" + piece);
        return text;
    }
    static int RowCount(const std::string& path) {
        int count = 0;
        while (Layouts::Find(Shown().node, fmt::format("{}/Row {}", path, count + 1)) &&
               IsSeen(fmt::format("{}/Row {}", path, count + 1)))
            count++;
        return count;
    }
    static void Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(0.6f);
    }
    static void Kill(const char* victim, const char* killer, int gems) {
        Hear(Message("PK")
                 .Add("U", victim)
                 .Add(NetStrings::DmgDealerID, killer)
                 .Add(NetStrings::PvpKills, 1)
                 .Add(NetStrings::PvpDeaths, 1)
                 .Add("XP", 20)
                 .Add(NetStrings::GemAmount, gems));
    }
    void OpenSettings(Screen screen) const {
        PlacedItemUI::Open(screen, p);
        Run(0.6f);
        Sent();
    }
    static void Leave() {
        CloseAll();
        HudStage::Leave();
    }
};
}  // namespace

TEST_F(RacesAndBattles, TheFirstOfSeveralMountRobotsCounts) {
    EnterRoom();
    const auto isLentAfterSetting = [&](Vector2i place, bool lends) {
        world->SetBlock(RuleBotMount, place);
        auto* robot = As<IRuleMount>(world->GetWorldItemData(place));
        robot->isFlyingMountAllowed = robot->isTemporaryMountOn = lends;
        Hear(Message("WIU").Add(place).Add(*robot));
        return me->IsFlyingMountActive();
    };
    const auto isLentAfterDigging = [&](Vector2i place) {
        Hear(Message("DB").Add(place).Add("DBBT", RuleBotMount));
        return me->IsFlyingMountActive();
    };
    const Vector2i first = here + Vector2i{1, 0}, second = here + Vector2i{2, 0};
    EXPECT_TRUE(isLentAfterSetting(first, true));
    EXPECT_TRUE(isLentAfterSetting(second, false));
    EXPECT_TRUE(isLentAfterDigging(second));
    EXPECT_FALSE(isLentAfterDigging(first));
}

TEST_F(RacesAndBattles, LivesAreCountedUntilNoneIsLeft) {
    EnterRoom();
    Arrive("ben");
    Hear(Message("UDc").Add("WDc", 3));
    EXPECT_EQ(world->playerMaxDeathsCount, 3);
    for (const char* who : {"me", "me", "ben"}) Hear(Message("IDc").Add("U", who));
    EXPECT_EQ(me->deathCounter, 2);
    EXPECT_EQ(NetworkPlayers::GetNetworkPlayerData("ben")->deathCounter, 1);
    world->playerSpawnPoint = here + Vector2i{3, 0};  // the last respawn point
    me->StartRaceTimer(DateTime::UtcNow().ticks);
    Hear(Message("RDc").Add("U", "ben"));
    EXPECT_EQ(me->deathCounter, 2);
    Hear(Message("RDc").Add("U", "me"));
    EXPECT_EQ(me->deathCounter, 0);
    EXPECT_EQ(world->playerSpawnPoint, world->playerStartPosition);
    EXPECT_EQ(me->raceStartTime.ticks, 0);
}

TEST_F(RacesAndBattles, APlayersBestTimeIsShownBelowTheBoard) {
    Stand(ScoreBoard, "me");
    StaticPlayer::theRealPlayername = "ANN";
    const auto finish = [&](double milliseconds) {
        me->StartRaceTimer(DateTime::UtcNow().ticks);
        Hear(Message("PCFL").Add(p).Add(NetStrings::TimeSpan, milliseconds));
        EXPECT_EQ(me->raceStartTime.ticks, 0) << "the race is over";
    };
    ScoreBoardResultsUI::mapPoint = p;
    Open(Screen::ScoreBoardResultsUI);
    EXPECT_TRUE(IsSeen("Nothing"));
    EXPECT_FALSE(IsSeen("Own"));
    CloseAll();
    finish(65'000);
    finish(61'500);
    finish(70'000);

    BSONObject scores;
    const std::pair<const char*, double> times[] = {{"ben", 50'000}, {"cleo", 55'250}};
    for (int i = 0; i < 2; i++) {
        ScorePair score;
        score.userId = times[i].first, score.raceTimeInMilliseconds = times[i].second, score.deaths = i;
        scores.Set("R" + std::to_string(i), score.GetAsBSON());
    }
    const auto tell = [&](int count) {
        scores.Set("Count", count);
        Hear(Message("SBu").Add("SBd", scores));
        EXPECT_THAT(Sent(), HasSubstr("ID='GSb'")) << "it asks whose times these are";
        const ByteArray looks = *SimpleBSON::Dump(me->GetAsBSON());
        Hear(Message("GSb")
                 .Add(NetStrings::friendIDs, std::vector<std::string>{"ben", "cleo"})
                 .Add(NetStrings::FriendRequestNames, std::vector<std::string>{"BEN", "CLEO"})
                 .Add(NetStrings::friendPlayerDatas + std::string("0"), looks));  // those of the other are unknown
    };
    tell(2);
    Open(Screen::ScoreBoardResultsUI);
    EXPECT_FALSE(IsSeen("Nothing"));
    const std::vector<const char*> pieces{"Place", "Name", "Time", "Deaths"};
    EXPECT_EQ(Row("Scores/Row 1", pieces), "1. | BEN | 00:50.0 | 0");
    EXPECT_EQ(Row("Scores/Row 2", pieces), "2. | CLEO | 00:55.2 | 1");
    EXPECT_EQ(Row("Own", pieces), "ANN | 01:01.5 | -");

    Sent();
    for (const bool isSure : {false, true}) {
        TapOn("Scores/Row 2/Remove");
        EXPECT_EQ(Sent().find("RemoveScoreBoardScore"), std::string::npos) << "it asks first";
        TapOn(isSure ? "PositiveButton" : "NegativeButton");
        EXPECT_EQ(Sent().find("ID='RemoveScoreBoardScore' TID='cleo'") != std::string::npos, isSure);
    }
    tell(1);
    EXPECT_EQ(RowCount("Scores"), 1);
    CloseAll();

    // In another world, with lives and another owner.
    ScoreBoardResultsUI::ResetLocalTime();
    As<LockData>(world->lockWorldDataHelper)->playerWhoOwnsLockId = "ben";
    world->SetBlock(None, p + Vector2i{1, 0});
    world->SetBlock(DeathCounter, p + Vector2i{1, 0});
    me->deathCounter = 2;
    Open(Screen::ScoreBoardResultsUI);
    EXPECT_FALSE(IsSeen("Own"));
    EXPECT_FALSE(IsSeen("Scores/Row 1/Remove")) << "only the owner may do that";
    finish(45'000);
    tell(1);
    EXPECT_EQ(Row("Own", pieces), "ANN | 00:45.0 | 2");
    for (const char* ownId : {"ben", "me"}) {
        me->playerId = ownId;
        tell(1);
        EXPECT_EQ(IsSeen("Own"), ownId == std::string("me")) << "listed players don't appear twice";
    }
    Leave();
}

TEST_F(RacesAndBattles, OnlyTheOwnerSetsTheWorldsLives) {
    Stand(DeathCounter, "me");
    const auto set = [&](const char* number, const char* button) {
        OpenSettings(Screen::ItemDeathCounterUI);
        const std::string before = Reads("Form/DEATH_COUNT/Value");
        Type("Form/DEATH_COUNT/Value/Field", number);
        TapOn(button);
        return before + " > " + Sent();
    };
    EXPECT_EQ(set("7", "NegativeButton"), "3 > ");
    EXPECT_THAT(set("7", "PositiveButton"), testing::StartsWith("3 > {ID='UDc' WDc=7"));
    EXPECT_THAT(set("0", "PositiveButton"), testing::StartsWith("7 > {ID='UDc' WDc=1")) << "one is the least";
    EXPECT_EQ(set("1", "PositiveButton"), "1 > ");
    world->lockWorldDataHelper->playerWhoOwnsLockId = "ben";
    EXPECT_EQ(set("5", "PositiveButton"), "1 > ") << "visitors can't";
    Leave();
}

TEST_F(RacesAndBattles, AScoreBoardIsResetOnlyAfterConfirmation) {
    const std::pair<BlockType, const char*> boards[] = {{ScoreBoard, "ID='ResetScoreBoard'"},
                                                        {BattleScoreBoard, "ID='ResetPvpScoreBoard'"},
                                                        {BattleScoreBoardFaction, "ID='ResetFactionPvpScoreBoard'"}};
    Stand(ScoreBoard, "me");
    for (const auto& [type, request] : boards) {
        SCOPED_TRACE(request);
        world->SetBlock(None, p);
        world->SetBlock(type, p);
        OpenSettings(Screen::ItemScoreBoardUI);
        for (const bool isSure : {false, true}) {
            TapOn("PositiveButton");
            EXPECT_EQ(Sent().find("Reset"), std::string::npos);
            TapOn(isSure ? "PositiveButton" : "NegativeButton");
            EXPECT_EQ(Sent().find(request) != std::string::npos, isSure);
        }
        EXPECT_EQ(Top(), Screen::GameplayUI);
    }
    Leave();
}

TEST_F(RacesAndBattles, FightersAreListedInTheServersOrderAndByFaction) {
    EnterRoom();
    StaticPlayer::theRealPlayername = "ANN";
    me->clanFaction = ClanFaction::Light, me->clanTag = "CAT";
    Arrive("ben"), Arrive("cleo");
    auto& ben = *const_cast<PlayerData*>(NetworkPlayers::GetNetworkPlayerData("ben"));
    ben.clanFaction = ClanFaction::Dark, ben.clanTag = "DOG", ben.clanName = "Wolves";
    const auto tell = [](const char* id, std::vector<std::int32_t> kills) {
        Hear(Message(id)
                 .Add(NetStrings::friendIDs, std::vector<std::string>{"ben", "me", "gone"})
                 .Add(NetStrings::PvpKills, kills)
                 .Add(NetStrings::PvpDeaths, std::vector<std::int32_t>{2, 0, 1}));
    };
    Open(Screen::BattleScoreBoardResultsUI);
    EXPECT_THAT(Sent(), HasSubstr("GPvPSb"));
    Hear(Message("GPvPSb"));
    EXPECT_TRUE(IsSeen("Nothing"));
    tell("GPvPSb", {5, 3, 9});
    EXPECT_FALSE(IsSeen("Nothing"));
    const std::vector<const char*> pieces{"Place", "Name", "Kills", "Deaths", "Ratio"};
    EXPECT_EQ(Row("Scores/Row 1", pieces), "1. | " + NameOverClan("ben", "Wolves [DOG]") + " | 5 | 2 | 2.5");
    EXPECT_EQ(Row("Scores/Row 2", pieces), "2. | ANN | 3 | 0 | 3.0");
    EXPECT_EQ(RowCount("Scores"), 2) << "players who have left are omitted";
    Run(5.2f);
    EXPECT_THAT(Sent(), HasSubstr("GPvPSb")) << "it goes on asking";
    tell("GPvPSb", {6, 3, 9});
    EXPECT_EQ(Says("Scores/Row 1/Kills"), "6");
    CloseAll();
    Sent();
    Run(6);
    EXPECT_EQ(Sent().find("GPvPSb"), std::string::npos);

    Open(Screen::BattleScoreBoardFactionResultsUI);
    tell("GPvPFSb", {5, 3, 9});
    EXPECT_EQ(Row("Sides/Light/Scores/Row 1", pieces), "1. | ANN [CAT] | 3 | 0 | 3.0");
    EXPECT_EQ(Row("Sides/Dark/Scores/Row 1", pieces), "1. | ben [DOG] | 5 | 2 | 2.5");
    EXPECT_EQ(Row("Sides/Dark/Total", {"Kills", "Deaths", "Ratio"}), "5 | 2 | 2.5");
    Leave();
}

TEST_F(RacesAndBattles, PlayersWithRightsCanStartAndEndABattle) {
    Stand(LockWorldBattle, "ben");
    auto& lock = *As<LockData>(world->GetWorldItemData(p));
    lock.playersWhoHaveAccessToLock = {"me;ANN"};
    for (const bool isOn : {false, true}) {
        lock.isBattleOn = isOn;
        OpenSettings(Screen::RightsStartBattleUI);
        EXPECT_EQ(Says("PositiveButton/PositiveText"), isOn ? Text("END_BATTLE") : Text("START_BATTLE") + "!");
        // Somebody else was faster, and then undoes it.
        lock.isBattleOn = !isOn;
        Run(0.1f);
        EXPECT_EQ(Says("PositiveButton/PositiveText"), isOn ? Text("START_BATTLE") + "!" : Text("END_BATTLE"));
        lock.isBattleOn = isOn;
        Run(0.1f);
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr(isOn ? "=false" : "=true"));
        EXPECT_EQ(Top(), Screen::GameplayUI);
    }
    lock.playersWhoHaveAccessToLock.clear();
    OpenSettings(Screen::RightsStartBattleUI);
    TapOn("PositiveButton");
    EXPECT_EQ(Sent(), "") << "the rights are gone";
    Leave();
}

// The record says how it is now; the switch says how it will be in a battle.
TEST_F(RacesAndBattles, ABarrierIsSetForBattles) {
    Stand(BattleBarrierBasic, "me");
    auto& barrier = *As<IBattleBarrier>(world->GetWorldItemData(p));
    const Vector2i place = here + Vector2i{-3, 0};
    world->SetBlock(None, place);
    world->SetBlock(LockWorldBattle, place, LayerType::Block, {"me", "ANN"});
    auto& lock = *As<LockData>(world->GetWorldItemData(place));
    for (const bool isBattleOn : {false, true})
        for (const bool isOpen : {false, true}) {
            lock.isBattleOn = isBattleOn;
            barrier.isOpen = isOpen;
            OpenSettings(Screen::ItemBattleBarrierUI);
            EXPECT_EQ(Piece("Form/OPEN_DURING_BATTLE/Value")->GetComponent<Image>()->sprite,
                      UISpriteStorage::GetToggleIcon(isOpen == isBattleOn));
            EXPECT_EQ(Reads("Form"), Text(isOpen == isBattleOn ? "OPEN_DURING_BATTLE" : "CLOSED_DURING_BATTLE"));
            TapOn("Form/OPEN_DURING_BATTLE/Value");
            TapOn("PositiveButton");
            EXPECT_THAT(Sent(), AllOf(HasSubstr(isOpen ? "isOpen=false" : "isOpen=true"),
                                      HasSubstr(isOpen ? "animOn=true" : "animOn=false")))
                << "its animation fits the new state";
        }
    Leave();
}

TEST_F(RacesAndBattles, AWinnerIsPaidEvenIfTheLoserHasLeft) {
    EnterRoom();
    Arrive("ben");
    me->gems = 0;
    Changes();
    Kill("ben", "me", 7);
    EXPECT_EQ(Changes(), "XP 0 > 20, gems 0 > 7");
    Kill("gone", "me", 7);
    EXPECT_EQ(Changes(), "XP 20 > 40, gems 7 > 14");
    Kill("ben", "me", 0);
    EXPECT_EQ(Changes(), "XP 40 > 60");
    Kill("me", "ben", 7);
    EXPECT_EQ(Changes(), "") << "the loser gets nothing";
    Leave();
}

// Each is shown for some seconds, and none in the next battle.
TEST_F(RacesAndBattles, VictoriesAndDefeatsAreShownOneAfterTheOther) {
    EnterRoom();
    for (const char* id : {"ben", "cid"}) Arrive(id);
    hud->ActivateBattleMode();
    const auto notice = [this] {
        const Node* place = hud->specialNotification.Get();
        const Node* shown = place->Find("KillNotice");
        return shown && place->rectangle->Width() > 1 ? Reads(*shown) : "";
    };
    Kill("gone", "me", 7);
    Run(1);
    EXPECT_EQ(notice(), "") << "a player who has left has no face to show";
    Kill("ben", "me", 7);
    Kill("me", "cid", 7);
    Run(1);
    EXPECT_EQ(notice(), "You beat | ben | +7 gems   +20 XP");
    Run(3);
    EXPECT_EQ(notice(), "You were beaten by | cid");
    Run(4);
    EXPECT_EQ(notice(), "");
    for (const char* id : {"ben", "cid"}) Kill(id, "me", 7);
    Run(1);
    hud->DeactivateBattleMode();
    Run(1);
    hud->ActivateBattleMode();
    Kill("ben", "me", 7);
    Run(4);
    EXPECT_EQ(notice(), "");
    Leave();
}
