// Quests and achievements: rewards are given once, and only for what was really done.
#include <set>

#include "localserver/answers/Deeds.h"
#include "model/config/rules/Rarity.h"
#include "model/data/DailyQuest.h"
#include "model/data/ItemPacks.h"
#include "model/data/QuestGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
class QuestServer : public testing::Test {
protected:
    Account& Mine() { return *server.server->OpenAccount("anna"); }
    PlayerData& Me() { return Mine().record; }
    BSONObject Claim(const std::string& id) { return anna.Ask(Message("CdQ").Add(NetStrings::QuestIDKey, id), "CdQ"); }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"};
};
}  // namespace

TEST_F(QuestServer, AFinishedQuestIsRewardedOnceAndLeavesItsSlot) {
    Me().AddDailyQuest(DailyQuestGiver::questList.FindQuest("bringwood"), 1);
    Me().inventory.Set(InventoryKey(WoodBlock), 26);
    const Message claim = Message("CdQ").Add(NetStrings::QuestIDKey, "bringwood");
    EXPECT_EQ(
        anna.Changes(claim, {.counters = true, .words = true}),
        "anna: XP 0 > 25, statistics[9] 0 > 1, gems 4000 > 4200, WoodBlock 26 > 1, achievementCurrentValues[16] 0 > 1, "
        "dailyQuestNextAvailListKey 0 0 0 > 0 0, dailyQuestIdListKey - bringwood - > - - -, "
        "bringwoodtrackQuestStepProgress 25 > -, Tutorial10trackQuestStepProgress 0 > 25, "
        "Tutorial11trackQuestStepProgress 0 > 1; anna hears CdQ(QuestIDKey=1 qPT=5 qPA=200 XP=25 DT=in 4 hours) "
        "UdQ(QuestIDKey=10 qPS=1 Tstate=true) A(APu=[16 1]) UdQ(QuestIDKey=9 qPS=25 Tstate=true)");
    EXPECT_EQ(anna.Changes(claim), "");
    EXPECT_TRUE(Claim("bringwood").ContainsKey(NetStrings::ErrorReason));

    const auto answers = anna.Ask({Message("SdQ").Add(NetStrings::QuestIDKey, 1)});
    EXPECT_THAT(answers, testing::Each(
                             testing::Truly([](const BSONObject& each) { return each["ID"].stringValue() != "SdQ"; })));
}

TEST_F(QuestServer, EachStepIsRewardedAndTheLastOneFreesTheSlot) {
    Me().AddDailyQuest(DailyQuestGiver::questList.FindQuest("chat"), 1);
    DailyQuest& quest = *Me().dailyQuests[1].currentQuest;
    quest.steps.push_back(DailyQuestGiver::questList.FindQuest("bringwood")->steps[0]);
    Me().inventory.Set(InventoryKey(WoodBlock), 25);
    const Message claim = Message("CdQ").Add(NetStrings::QuestIDKey, "chat");
    EXPECT_EQ(anna.Changes(claim), "") << "the first step isn't finished";
    anna.Ask(Message("WCM").Add("msg", "Hello"), "UdQ");
    const std::string first = anna.Changes(claim, {.words = true}), second = anna.Changes(claim, {.words = true});
    EXPECT_THAT(first, testing::AllOf(testing::HasSubstr("gems 4000 > 4050"), testing::Not(testing::HasSubstr("DT="))));
    EXPECT_THAT(second, testing::AllOf(testing::HasSubstr("gems 4050 > 4250, WoodBlock 25 > 0"),
                                       testing::HasSubstr("DT=in 4 hours")));
    EXPECT_EQ(anna.Changes(claim), "");
}

TEST_F(QuestServer, NewcomersOnlyGetQuestsForTheirLevel) {
    Me().xpLevel = 1;
    for (int i = 0; i < 20; i++) {
        Me().dailyQuests = {};
        std::set<std::string> asked;
        for (int slot = 0; slot < 3; slot++) {
            anna.Ask(Message("SdQ").Add(NetStrings::QuestIDKey, slot), "SdQ");
            const DailyQuest& quest = *Me().dailyQuests[std::size_t(slot)].currentQuest;
            ASSERT_LE(quest.lowestLevel, 1) << quest.ID;
            asked.insert(quest.ID);
        }
        ASSERT_EQ(asked.size(), 3u) << "all three must be different";
    }
}

TEST_F(QuestServer, PlayersAreOnlyAskedToMakeFriendsIfTheyCan) {
    Me().xpLevel = 8;
    const auto areAsked = [&] {
        for (int i = 0; i < 400; i++) {
            Me().dailyQuests = {};
            anna.Ask(Message("SdQ").Add(NetStrings::QuestIDKey, 0), "SdQ");
            if (Me().dailyQuests[0].currentQuest->ID == "friends") return true;
        }
        return false;
    };
    EXPECT_FALSE(areAsked()) << "she is alone";
    TestClient ben{server, "ben", "HILL"};
    EXPECT_TRUE(areAsked());
    ben.Ask(Message("Af").Add("U", anna.playerId), "Af");
    anna.Ask(Message("ConfirmFriendRequest").Add("U", ben.playerId), "ConfirmFriendRequest");
    EXPECT_FALSE(areAsked()) << "the only other player is her friend already";
}

TEST_F(QuestServer, SomeQuestsHaveConditions) {
    const auto isFor = [&](auto field, auto value) {
        DailyQuest quest;
        quest.*field = value;
        return quest.IsFor(Me());
    };
    const auto isForNobodyElse = [&] {
        return std::vector{isFor(&DailyQuest::lowestLevel, 5),
                           isFor(&DailyQuest::highestLevel, 4),
                           isFor(&DailyQuest::lowestClanLevel, 2),
                           isFor(&DailyQuest::isForVIPs, true),
                           isFor(&DailyQuest::faction, ClanFaction::Dark),
                           isFor(&DailyQuest::event, WorldRandomEventType::StPatricks)};
    };
    EXPECT_THAT(isForNobodyElse(), testing::ElementsAre(false, true, false, false, false, false));
    Me().xpLevel = 5, Me().clanMemberLevel = 2, Me().clanFaction = ClanFaction::Dark;
    Me().IncreaseVipTime(1);
    EXPECT_THAT(isForNobodyElse(), testing::ElementsAre(true, false, true, true, true, false));
}

TEST_F(QuestServer, AnUnfinishedQuestHasNoReward) {
    const BSONObject taken = anna.Ask(Message("SdQ").Add(NetStrings::QuestIDKey, 0), "SdQ");
    const auto quest = DailyQuestGiver::questList.GetQuest(taken[NetStrings::QuestIDKey].int32Value());
    ASSERT_TRUE(quest && Me().dailyQuests[0].currentQuest);
    EXPECT_EQ(Me().dailyQuests[0].currentQuest->ID, quest->ID);
    Me().dailyQuests[0].currentQuest = DailyQuestGiver::questList.FindQuest("breaksoil");
    const int gems = Me().gems;
    EXPECT_TRUE(Claim("breaksoil").ContainsKey(NetStrings::ErrorReason));
    EXPECT_EQ(Me().gems, gems);
}

// A chat message counts for one of the first quests, and the client is told.
TEST_F(QuestServer, DeedsAreCountedAndReported) {
    const BSONObject progress = anna.Ask(Message("WCM").Add("msg", "Hello"), "UdQ");
    EXPECT_TRUE(progress[NetStrings::tutorialState].boolValue());
    const auto& quest = Me().tutorialQuests[std::size_t(progress[NetStrings::QuestIDKey].int32Value())];
    EXPECT_EQ(quest->ID, "Tutorial7");
    const Message claim = Message("CtQ").Add(NetStrings::QuestIDKey, "Tutorial7");
    EXPECT_THAT(anna.Changes(claim, {.counters = true}),
                testing::StartsWith("anna: XP 0 > 40, statistics[9] 0 > 1, gems 4000 > 4050,"));
    EXPECT_EQ(anna.Changes(claim, {.counters = true}), "") << "it was already claimed";
}

// Everything that a quest may ask for, in every slot for daily and clan quests.
TEST_F(QuestServer, EachDeedCountsForThePlayerWhoDidIt) {
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i place = world.playerStartPosition + Vector2i{1, 1};
    world.SetBlock(RatingBoard, place + Vector2i{0, 2});
    anna.Await("RatingBoardCountChanged");
    Me().xpLevel = 20;
    Me().gems = 100'000;
    const Message death("PDC"), rating = Message("GRtW").Add("WRt", 4),
                                pack = Message("BIPack").Add(NetStrings::ItemPackId, "SmallLock");
    const struct {
        ExtraArgsType deed;
        std::function<void()> act;
        int times;
    } cases[] = {{ExtraArgsType::Die, [&] { anna.Ask({death}); }, 1},
                 {ExtraArgsType::Rate, [&] { anna.Ask({rating}); }, 1},
                 {ExtraArgsType::Explore, [&] { anna.Enter("HILL"), anna.Enter("MEADOW"), anna.Enter("HILL"); }, 1}};
    for (const auto& [deed, act, times] : cases) {
        SCOPED_TRACE(int(deed));
        std::vector<std::shared_ptr<DailyQuest>> quests;
        for (auto* slots : {&Me().dailyQuests, &Me().clanQuestsPersonal})
            for (DailyQuestHolder& slot : *slots) {
                const auto quest = quests.emplace_back(std::make_shared<DailyQuest>());
                quest->steps = {{.extraArgs = deed, .requirementAmount = 9}};
                slot.currentQuest = quest;
            }
        act();
        for (const auto& quest : quests) EXPECT_EQ(quest->steps[0].currentAmount, times);
    }
}

// This quest asks the player to take a daily quest, not to finish it.
TEST_F(QuestServer, TheLastTutorialQuestIsDoneWhenADailyOneIsTaken) {
    const int gems = Me().gems;
    const auto claim = [&] { return anna.Ask(Message("CtQ").Add(NetStrings::QuestIDKey, "Tutorial11"), "CtQ"); };
    EXPECT_TRUE(claim().ContainsKey(NetStrings::ErrorReason));
    anna.Ask(Message("SdQ").Add(NetStrings::QuestIDKey, 0), "SdQ");
    EXPECT_FALSE(claim().ContainsKey(NetStrings::ErrorReason));
    EXPECT_EQ(Me().gems, gems + 100);
}

TEST_F(QuestServer, ACharacterTakesTheItemsAndOffersTheNextPhase) {
    const auto ask = [&](int phase) {
        return anna.Ask(Message("CQp").Add(NetStrings::QuestIDKey, "Butterfly").Add(NetStrings::QuestPhaseKey, phase),
                        "CQp");
    };
    anna.Ask({Message("QSt").Add(NetStrings::QuestIDKey, "Butterfly")});
    const QuestGiverPhase& first = *QuestGivers::GetQuestGiver("Butterfly")->GetPhaseInfo(1);
    const InventoryKey butterfly = first.completeRequirements.at(0).Key();
    EXPECT_FALSE(ask(1).ContainsKey(NetStrings::QuestPhaseKey));
    Mine().Add(butterfly, 1);
    EXPECT_TRUE(ask(1).ContainsKey(NetStrings::QuestPhaseKey));
    EXPECT_EQ(Me().GetCount(butterfly), 0);
    EXPECT_EQ(Me().GetCurrentQuestPhase("Butterfly"), 2);
    EXPECT_FALSE(ask(1).ContainsKey(NetStrings::QuestPhaseKey)) << "the same butterfly doesn't count again";
    // Pressing twice must not cost the items for the next phase.
    for (const QuestItem& next : QuestGivers::GetQuestGiver("Butterfly")->GetPhaseInfo(2)->completeRequirements)
        if (!next.Key().IsNone()) Mine().Add(next.Key(), next.amount);
    EXPECT_FALSE(ask(1).ContainsKey(NetStrings::QuestPhaseKey));
    EXPECT_TRUE(ask(2).ContainsKey(NetStrings::QuestPhaseKey));
}

TEST_F(QuestServer, ARewardWaitsUntilThereIsRoom) {
    const auto quest = std::make_shared<DailyQuest>();
    quest->ID = "gift";
    quest->steps = {{.prizeItemType = PrizeType::InventoryItem,
                     .prizeNames = {"LuckyHorseshoe"},
                     .prizeAmounts = {1},
                     .prizeWeights = {1}}};
    Me().AddDailyQuest(quest, 0);
    Me().inventorySlots = std::int16_t(Me().inventory.Count());
    EXPECT_TRUE(Claim("gift").ContainsKey(NetStrings::ErrorReason));
    Me().inventorySlots++;
    EXPECT_FALSE(Claim("gift").ContainsKey(NetStrings::ErrorReason));
    EXPECT_EQ(Me().GetCount(InventoryKey(LuckyHorseshoe)), 1);
}

TEST_F(QuestServer, ACharactersRewardWaitsUntilThereIsRoom) {
    anna.Ask({Message("QSt").Add(NetStrings::QuestIDKey, "Leprechaun1")});
    Me().inventory.Set(InventoryKey(CloverLeaf), 11);
    Me().inventorySlots = std::int16_t(Me().inventory.Count());
    const Message done = Message("CQp").Add(NetStrings::QuestIDKey, "Leprechaun1").Add(NetStrings::QuestPhaseKey, 1);
    EXPECT_EQ(anna.Changes(done), "");
    Me().inventorySlots++;
    EXPECT_THAT(anna.Changes(done), testing::HasSubstr("CloverLeaf 11 > 1, LuckyHorseshoe 0 > 1"));
}

// Items are sold, given as rewards of earlier phases, or caught and found in worlds.
TEST(QuestGivers, AskOnlyForAvailableItems) {
    std::set<BlockType> sources = {CollectableQuestSummer, PotOfGold, CollectableLostSoulHalloween};
    for (const auto& [category, packs] : ItemPacks::itemPacks)
        for (const ItemPack& pack : packs)
            for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
                for (const PackDrop& drop : *drops) sources.insert(drop.item.blockType);
    for (const auto& [type, catalog] : VendorCatalogs::catalogs)
        for (const VendorCatalogItem& offer : catalog.availableItems) sources.insert(offer.soldItem.blockType);
    for (const auto& [id, giver] : QuestGivers::questGiverList)
        for (const QuestGiverPhase& phase : giver.questLine) {
            for (const QuestItem& wanted : phase.completeRequirements)
                EXPECT_TRUE(wanted.Key().IsNone() || sources.contains(wanted.blockType) ||
                            ConfigData::GetButterflyRarity(wanted.Key()) != ItemRollValuation::None)
                    << id << " wants " << NameOf(wanted.blockType);
            sources.insert(phase.prize.blockType);
        }
}

TEST_F(QuestServer, AnAchievementIsRewardedLevelByLevel) {
    const auto ask = [&](const char* key, BSONValue value) {
        return anna.Ask(Message("A").Add(key, std::move(value)), "A");
    };
    const auto claim = [&](int level) {
        return ask(NetStrings::AchievementRewardClaimed, std::vector<std::int32_t>{int(Achievement::Hoarder), level});
    };
    EXPECT_TRUE(claim(1).ContainsKey(NetStrings::AchievementFailure));
    ask(NetStrings::AchievementEvaluateState, int(Achievement::Hoarder));  // newcomers have many slots
    anna.Ask({});
    const int experience = Me().xpAmount;
    while (!Me().achievementState.GetLastRewardLevelClaimed(Achievement::Hoarder)) claim(1);
    EXPECT_GT(Me().xpAmount, experience);
    const int once = Me().xpAmount;
    claim(1);
    EXPECT_EQ(Me().xpAmount, once);
}

// Daily quests and clan quests work the same way.
TEST_F(QuestServer, ASlotIsAvailableAgainSomeHoursAfterItsQuest) {
    const struct {
        const char *start, *progress, *claim, *discard;
        std::array<DailyQuestHolder, 3> PlayerQuestState::*slots;
        void (PlayerData::*take)(std::shared_ptr<DailyQuest>, int);
        const DailyQuestList& patterns;
        const char* breakSoil;
    } kinds[] = {{"SdQ", "UdQ", "CdQ", "DdQ", &PlayerQuestState::dailyQuests, &PlayerData::AddDailyQuest,
                  DailyQuestGiver::questList, "breaksoil"},
                 {"ScQp", "UcQp", "CcQp", "DcQp", &PlayerQuestState::clanQuestsPersonal,
                  &PlayerData::AddClanQuestPersonal, ClanQuestPersonalGiver::questList, "1"}};
    Session& session = *server.server->FindSession(anna.playerId);
    Me().clanMemberLevel = 1;
    for (const auto& kind : kinds) {
        SCOPED_TRACE(kind.start);
        auto& place = (Me().*kind.slots)[2];
        const auto starts = [&] {
            const auto before = place.currentQuest;
            anna.Ask({Message(kind.start).Add(NetStrings::QuestIDKey, 2)});
            return place.currentQuest != before;
        };
        const auto breakSoil = [&](int times) { CountDeed(session, {ExtraArgsType::Break, times, soil}); };
        const auto claim = [&] {
            const int gems = Me().gems;
            const BSONObject answer =
                anna.Ask(Message(kind.claim).Add(NetStrings::QuestIDKey, kind.breakSoil), kind.claim);
            const BSONValue* prize = answer.Find(NetStrings::QuestPrizeAmount);
            EXPECT_EQ(Me().gems, gems + (prize ? prize->int32Value() : 0));
            return prize != nullptr;
        };
        const auto waitADay = [] { BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1), 0, 0); };
        EXPECT_TRUE(starts());
        EXPECT_FALSE(starts()) << "only one at a time";
        anna.Ask(Message(kind.discard).Add(NetStrings::QuestIDKey, 2), kind.discard);
        EXPECT_FALSE(place.currentQuest);
        EXPECT_FALSE(starts()) << "the last one was just discarded";
        std::vector<std::string> asked;
        for (int day = 0; day < 12; day++) {
            waitADay();
            EXPECT_TRUE(starts());
            const std::string& id = place.currentQuest->ID;
            EXPECT_EQ(std::ranges::count(std::span(asked).last(std::min<std::size_t>(asked.size(), 4)), id), 0)
                << "it was just requested";
            asked.push_back(id);
            anna.Ask(Message(kind.discard).Add(NetStrings::QuestIDKey, 2), kind.discard);
        }

        place.currentQuest = nullptr;
        (Me().*kind.take)(kind.patterns.FindQuest(kind.breakSoil), 2);
        breakSoil(place.currentQuest->Step()->requirementAmount - 1);
        EXPECT_FALSE(claim());
        breakSoil(1);
        EXPECT_EQ(anna.Await(kind.progress)[NetStrings::QuestPhaseStatus].int32Value(),
                  place.currentQuest->Step()->requirementAmount);
        EXPECT_TRUE(claim());
        EXPECT_FALSE(claim()) << "it was already claimed";
        EXPECT_FALSE(starts()) << "the last one was just finished";
        waitADay();
        EXPECT_TRUE(starts());
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(QuestServer, ACharactersQuestCanBeDroppedAndRestarted) {
    const auto phase = [&](const char* id) {
        anna.Ask({Message(id).Add(NetStrings::QuestIDKey, "Butterfly")});
        return Me().GetCurrentQuestPhase("Butterfly");
    };
    EXPECT_EQ(phase("QSt"), 1);
    Me().StartQuestNextPhase("Butterfly");
    EXPECT_EQ(phase("QSt"), 2) << "it continues";
    phase("QDiscard");
    EXPECT_FALSE(Me().IsQuestStarted("Butterfly"));
    EXPECT_EQ(phase("QSt"), 1);
}
