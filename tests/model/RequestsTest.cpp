// The contents of every request: id, keys, types and their order.
#include <gtest/gtest.h>
#include <regex>

#include "base/Settings.h"
#include "base/Text.h"
#include "model/bson/SimpleBSON.h"
#include "model/data/RediDoreShopItem.h"
#include "model/items/DataFactory.h"
#include "model/player/AchievementState.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerEnums.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/CardRequests.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/HarmRequests.h"
#include "model/requests/ItemUseRequests.h"
#include "model/requests/Message.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/OutgoingMessages.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/requests/QuestRequests.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/SettingsRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/requests/SocialRequests.h"
#include "model/requests/StaffRequests.h"
#include "model/requests/TradeRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "tests/support/Describe.h"

using namespace OutgoingMessages;

namespace {
constexpr Vector2i p{3, 4};
const WorldItem record = DataFactory::SpawnDataClassForEnum(BlockType::Sign);
const WorldItemBase& sign = *record;

// Takes the next batch. Messages are shown as "SB x=3", with their id in front.
std::vector<std::string> TakeBatch() {
    const BSONObject batch = SimpleBSON::Load(TurnMessagesToBytesAndConsumeThem());
    std::vector<std::string> messages;
    for (int i = 0; i < batch["mc"].int32Value(); i++) {
        const BSONObject message = batch["m" + std::to_string(i)].objectValue();
        const std::string id = message["ID"].stringValue(), text = Describe(message), start = "ID='" + id + "'";
        messages.push_back(text.starts_with(start) ? id + text.substr(start.size()) : text);
    }
    return messages;
}

struct RequestCase {
    std::string expected;  // empty if nothing may be sent
    std::function<void()> call;
};

class Requests : public testing::Test {
protected:
    Requests() {
        Open();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        SessionState::specialFlag = false;
        SessionState::serverConnectAttempts = 2;
    }
    ~Requests() override {
        Open(false);
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
        SessionState::specialFlag = false;
        SessionState::serverConnectAttempts = 0;
    }
    static void Check(const std::vector<RequestCase>& cases) {
        for (const RequestCase& each : cases) {
            each.call();
            const auto batch = TakeBatch();
            EXPECT_EQ(Join(batch, ", "), each.expected);
        }
    }
};
}  // namespace

TEST_F(Requests, OfTheSession) {
    Settings::Device().DeleteKey("validBuild");
    Check({
        {"VChk OS='Linux' OSt=2", [] { SendGetGameVersionMessage(); }},
        {"GPd CoID='me' Tk='token' cgy=883",
         [] {
             SendGetPlayerDataMessage({"me", "token"});
         }},
        {"", [] { SendIAPErrorInfoMessage(""); }},
        {"TTjW W='HOME' WB=0 Amt=2", [] { SendTryToJoinMessage("home"); }},
        {"TTjW Is=true W='HUB' WB=2 Amt=2", [] { SendTryToJoinMessage("hub", true, BasicWorldBiome::Winter); }},
        {"TTJWC Is=true W='HOME' CwID='DOOR' Amt=2", [] { SendCustomEndPointItemTryToJoinMessage("home", "door"); }},
        {"TTJWR Amt=2", [] { SendTryToJoinRandomMessage(); }},
        {"Gw eID='7' W='HOME' WB=0", [] { SendGetWorldMessage("Home", "7", BasicWorldBiome::Forest); }},
        {"wlA WCSD=[1 2]",
         [] {
             SendWorldLoadArgs({1, 2});
         }},
        {"GVN VT=1 VV=3", [] { GenericVersionNotified(1, 3); }},
    });
    Settings::Device().SetInt("validBuild", 1);
    Check({{"GPd CoID='' Tk='' cgy=883 VV=1", [] { SendGetPlayerDataMessage({}); }}});
    Settings::Device().DeleteKey("validBuild");
}

TEST_F(Requests, OfBlocks) {
    Check({
        {"SB x=3 y=4 BlockType=1", [] { SendSetBlockMessage(p, BlockType::SoilBlock); }},
        {"SBWi x=3 y=4 BlockType=1", [] { SendSetBlockMessage(p, BlockType::SoilBlock, LayerType::Wiring); }},
        {"HB x=3 y=4", [] { SendHitBlockMessage(p); }},
        {"HB x=3 y=4 DnDe=true", [] { SendHitBlockMessage(p, LayerType::Block, true); }},
        {"HAI x=3 y=4 AIid=9", [] { SendHitAIEnemyMessage(p, 9); }},
        {"HAI x=3 y=4 AIid=9 RHTI=0", [] { SendHitAIEnemyMessage(p, 9, 0); }},
        {"uP BlockType=2303 HBv=70", [] { SendUsePotionMessage(BlockType::PotionHealing, 70); }},
        {"uP BlockType=1", [] { SendUsePotionMessage(BlockType::SoilBlock, 70); }},
        {"ThwnMsg x=3 y=4 Topic='a' Message='b' WN=true", [] { SendThrownMessage(p, "a", "b", false, true); }},
    });
}

TEST_F(Requests, OfDamageSayWhenAndByWhom) {
    HitFromAIEnemy({}, 9);
    HitDamagePlayerDyingExplosion(p, "you");
    EXPECT_EQ(std::regex_replace(Join(TakeBatch(), ", "), std::regex("T=\\d+L"), "T"),
              "TDmgAI AIt=0 AIid=9 T, TDmgEP Mp1X=3 Mp1Y=4 T DDID='you'");
}

TEST_F(Requests, OfPlacedItems) {
    Check({
        {"RpUo WiB={" + Describe(sign.GetAsBSON()) + "} x=3 y=4", [] { SendReservedPositionUpdateMessage(p, sign); }},
        {"MeBA x=3 y=4 BewF=true", [] { SendModifyBlockAnimationMessage(p, true); }},
        {"MeBA x=3 y=4 BewF=false dir=5", [] { SendModifyBlockAnimationMessage(p, false, BlockDirection::Left); }},
        {"WirU x=3 y=4 w1=2.0", [] { SendWiringTimerItemValueUpdateMessage(p, 2, 1, false); }},
        {"WiC 0x=3 0y=4 1x=3 1y=9",
         [] {
             SendWiringConnectMessage({p, {3, 9}});
         }},
        {"TABL IIdL=[]", [] { SendToggleAllBattleLocksMessage({}); }},
        {"GLRLPD GLRLPDU=['a'] x=3 y=4", [] { GetLockRightsPlayerDatas(p, {"a"}); }},
    });
}

TEST_F(Requests, OfContainersAndMachines) {
    const InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block};
    const InventoryRecord pickaxe = InventoryDataFactory::SpawnDataClassForEnum(BlockType::WeaponPickaxeBasic);
    const std::string box = " WiB={" + Describe(sign.GetAsBSON()) + "} x=3 y=4";
    const std::string data = " IDK={" + Describe(pickaxe->GetAsBSON()) + "}";
    Check({
        {"ADI" + box + " PT=1", [] { SendAdjustDisplayStorageMessage(p, sign); }},
        {"AddDon" + box + " IK=1 Amt=2", [&] { SendAddItemToDonationBox(p, sign, soil, 2, nullptr); }},
        {"AddDon" + box + " IK=1 Amt=2" + data, [&] { SendAddItemToDonationBox(p, sign, soil, 2, pickaxe); }},
        {"", [] { SendAddGuestBookEntry(p, sign, ""); }},
        {"AddGB" + box + " msg='hi'", [] { SendAddGuestBookEntry(p, sign, "hi"); }},
        {"ABank IK=1" + data + " Amt=2 x=3 y=4", [&] { SendAddItemToBankMessage(p, soil, pickaxe, 2); }},
        {"StartEvolveFamiliar" + box + " IDKP=[1 2]" + data,
         [&] {
             SendStartFamiliarEvolveMessage(p, sign, soil, pickaxe, {BlockType::CaveWall, soil.itemType});
         }},
        {"RecycleBlock IK=1 Amt=300 x=3 y=4", [&] { RecycleBlock(soil, 300, p); }},
    });
}

TEST_F(Requests, OfPlayersAndStaff) {
    const auto complain = [](const std::string& target, const std::string& message) {
        ChatReport({.userId = "me", .targetId = target, .message = message});
    };
    lastFriendListAutoUpdateTime = BrindleTime::Get().AddSeconds(-10);
    Check({
        {"", [] { GetFriendsList(); }},
        {"ChatReport", [&] { complain("", "text"); }},
        {"ChatReport U='me' TuID='you' WN='NO_WORLD' ReportReason='NO_REASON' ReportAdditionalInfo='NO_INFO'",
         [&] { complain("you", ""); }},
        {"U='you' ID='WP'", [] { SummonPlayerToLocation("you"); }},
        {"SetEditWorldByAdmin  SetEditWorldByAdminValue=true", [] { SetEditWorldByAdmin(true); }},
        {"", [] { BanAndKickPlayerFromGameByHammer("you", 0); }},
        {"DdQ QuestIDKey=3", [] { DiscardDailyQuest(3); }},
        {"A AchievementRewardClaimed=[7 3]", [] { SendClaimAchievementReward(Achievement::TrustedFriend, 3); }},
        {"CPmt TuID='you' CmR=4", [] { SendClanMemberPromote("you", ClanMemberRank::Elder); }},
        {"TermsOpt BewF=false", [] { SendTermsOptOutMessage(); }},
    });
    lastFriendListAutoUpdateTime = BrindleTime::Get().AddSeconds(-26);
    Check({{"GFLi", [] { GetFriendsList(); }}});
}

TEST_F(Requests, GlobalChatCarriesTheWholeRecord) {
    BSONObject record;
    record.Set("nick", "Anna");
    SubmitGlobalChatMessage(record);
    EXPECT_EQ(Join(TakeBatch(), ", "), "GM msg='FAAAAAJuaWNrAAUAAABBbm5hAAA='");
}

TEST_F(Requests, OfTradesShopsAndGames) {
    const InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block};
    const AuctionHouseCategory category{InventoryMainCategoryType(1), ItemRollValuation(2)};
    Check({
        {"Trade TradeCommand='UT' MTBC=0 MTy=[] Amt=[] iWT=false woID=false", [] { UpdateMyTradeItems({}); }},
        {"AHGetCCgy AHIv=[1 2 1 1 1 1 1 1 1 1 1 1]",
         [&] { SendGetAuctionHouseCustomCategoryListing(category, std::vector(15, soil)); }},
        {"AHSellMsg IK=1 Amt=5 BCAmt=100 TM=1440 x=3 y=4",
         [&] {
             SendSetAuctionHouseItemForSale(p, {soil, 5, 100, 1440});
         }},
        {"BBCItem Item={IPId='pack' BCAmt=7}", [] { BuyRediDoreShopItem({.itemPackID = "pack", .rediDorePrice = 7}); }},
        {"BBCItem Item={BT=1 Amt=2 BCAmt=7 Idx=3 T=4L T2=5L}",
         [] {
             BuyRediDoreShopItem({3, BlockType::SoilBlock, "", 2, 7, 4, 5});
         }},
        {"OpenTreasure rI=true IK=1", [&] { SendOpenTreasureMessage(soil, true); }},
        {"", [] { SendGetFishingTournamentPrizesAndWinners({}); }},
        {"FtGP FtD=true", [] { SendGetFishingTournamentPrizesAndWinners({.entryDurations = true}); }},
        {"MGSp MGT=1", [] { SendStopMiniGameMessage(MiniGameType::Archaeology, MiniGameActionResult::None); }},
        {"MpChR MpMGa=4 MpMGT=1 wager=0",
         [] { SendMultiplayerChallengeUpdate(MultiplayerMinigameType::CardGameBasic, 0, ""); }},
        {"MpMRe MpMGa=23 MpMGT=1 wager=50 TuID='you'",
         [] { AcceptMultiplayerMinigameRequest(MultiplayerMinigameType::CardGameBasic, 50, "you", true); }},
    });
}

TEST_F(Requests, WorldMessagesGoFirstOrAreDropped) {
    const auto fill = [] {
        Message("A").Queue();
        SendPing();
        SendPing();
        AddKill(Message("Kill").Document());
        AddKill(Message("Kill2").Document());
        AddDamage(Message("Damage").Document());
        AddMapPointIfNotLastAlready(p);
        AddMapPointIfNotLastAlready(p);
        AddMapPointIfNotLastAlready({3, 5});
        SendWiringTriggerItemItemUpdateMessage(p, sign, true);
        SetResurrect(Message("Rez").Document());
        SendPlayerPosition(Message("mP").Add("t", 1).Add("tp", true).Document());
        SendPlayerPosition(Message("mP").Add("t", 2).Document());
        SendPlayerPosition();
    };
    fill();
    const std::string wiring = "WiT WiB={" + Describe(sign.GetAsBSON()) + "} x=3 y=4";
    EXPECT_EQ(Join(TakeBatch(), ", "),
              "Rez, " + wiring + ", mp pM=<16 bytes>, mP t=2 tp=true, Damage, Kill, A, p, Kill2");
    fill();
    SessionState::connectionStatus = PlayerConnectionStatus::InMenus;
    EXPECT_EQ(Join(TakeBatch(), ", "), "A, p, Kill2");
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    EXPECT_EQ(Join(TakeBatch(), ", "), wiring);
    SendWiringTriggerItemItemUpdateMessage(p, sign, true);
    ClearMessages();
    EXPECT_EQ(Join(TakeBatch(), ", "), "") << "the connection is lost";
    EXPECT_TRUE(AreThereAnyMessages());  // an empty batch is sent, so that the server's answers keep arriving
    AddMapPointIfNotLastAlready(p);
    EXPECT_FALSE(AreThereAnyMessages());
    SendPing();
    EXPECT_TRUE(AreThereAnyMessages());
    EXPECT_EQ(Join(TakeBatch(), ", "), "mp pM=<8 bytes>, mP, p");
}

TEST_F(Requests, OneThatCannotBeWrittenDoesNotHoldBackTheOthers) {
    BSONObject nested;
    for (int i = 0; i < 200; i++) {
        BSONObject outer;
        outer.Set("in", nested);
        nested = outer;
    }
    Message("A").Queue();
    Message("Deep").Add("in", nested).Queue();
    Message("B").Queue();
    EXPECT_EQ(Join(TakeBatch(), ", "), "A, B");
}
