// What others see of a player: seats, perks, faces and profiles.
#include "localserver/Portrait.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PerkData.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class People : public testing::Test {
protected:
    People() {
        anna.Ask(), ben.Ask();
        place = World().playerStartPosition + Vector2i(1, 1);
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Vector2i place;
};
}  // namespace

TEST_F(People, PerksNeedALevelAndASlotAndRemovingThemCostsCoins) {
    PlayerData& record = Record(anna);
    record.xpLevel = 20;  // enough for two slots
    record.bc = 150;
    record.activePerks.clear();
    const auto ask = [&](const char* id, PerksType perk, int slot = 0) {
        return anna.Changes(Message(id).Add("PfeT", perk).Add(NetStrings::IndexKey, slot));
    };
    EXPECT_EQ(ask("APerk", PerksType::Healthy), "anna: perks - > 1");
    const BSONObject heard = ben.Await("ADP");
    EXPECT_EQ(heard["U"].stringValue(), anna.playerId);
    EXPECT_EQ(heard["PfeT"].int32Value(), int(PerksType::Healthy));
    for (const auto& [why, perk, slot] : {std::tuple{"the slot is taken", PerksType::CarefulWreck, 0},
                                          {"there is no such slot yet", PerksType::CarefulWreck, 2},
                                          {"it needs a higher level", PerksType::HereComesThePain, 1},
                                          {"it is active", PerksType::Healthy, 1}}) {
        EXPECT_EQ(ask("APerk", perk, slot), "") << why;
        EXPECT_FALSE(anna.Await("ADP")["S"].boolValue()) << why;
    }
    EXPECT_EQ(ask("APerk", PerksType::CarefulWreck, 1), "anna: perks 1 > 1 4");
    const std::vector<PerksType> chosen = std::exchange(record.activePerks, {});
    for (const int missing : {1, 0}) {
        record.xpLevel = PerkData::GetPerkXPLevelRequirement(PerksType::HereComesThePain) - missing;
        EXPECT_EQ(ask("APerk", PerksType::HereComesThePain).empty(), missing == 1);
    }
    record.activePerks = chosen;

    EXPECT_EQ(ask("DPerk", PerksType::Healthy), "anna: perks 1 4 > 0 4, coins 150 > 50");
    EXPECT_EQ(ben.Await("DPerk")["PfeT"].int32Value(), int(PerksType::Healthy));
    EXPECT_EQ(ask("DPerk", PerksType::Healthy), "") << "it was already removed";
    EXPECT_EQ(ask("DPerk", PerksType::CarefulWreck), "") << "she can't pay for it";
    record.clanId = 1, record.clanMemberRank = ClanMemberRank::Member;
    record.currentClanLevel = record.clanMemberLevel = 10;
    EXPECT_EQ(ask("DPerk", PerksType::CarefulWreck), "anna: perks 0 4 > 0 0") << "free in a high-level clan";
}

TEST_F(People, OnlyOwnedClothesCanBeWornAndOthersSeeThem) {
    const InventoryKey cap(HatCapBlue);
    const Message dress = Message("WeOwC").Add("hBlock", HatCapBlue).Add("U", ben.playerId),  // a false player id
        undress = Message("WeOwU").Add("hBlock", HatCapBlue);
    Record(anna).hotSpotsBlockTypes[AnimationHotSpots::Hat] = None;
    Record(anna).inventory.Remove(cap);
    EXPECT_EQ(anna.Changes(dress), "");
    EXPECT_EQ(anna.Await("CWeOwC")[NetStrings::ResetHotSpots].int32ListValue(),
              std::vector({int(AnimationHotSpots::Hat)}));
    server.server->OpenAccount("anna")->Add(cap, 1);
    EXPECT_EQ(anna.Changes(dress), "anna: Hat None > HatCapBlue");
    EXPECT_EQ(ben.Await("WeOwC")["U"].stringValue(), anna.playerId);
    EXPECT_EQ(anna.Changes(undress), "anna: Hat HatCapBlue > None");
    EXPECT_EQ(ben.Await("WeOwU")["hBlock"].int32Value(), int(HatCapBlue));
    const int item = InventoryKey::InventoryKeyToInt(cap);
    EXPECT_EQ(anna.Changes(Message("BUp").Add(NetStrings::BeltItem, item)), fmt::format("anna: belt1 1 > {}", item));
}

TEST_F(People, ASuitChangesTheSkinColourWhileItIsWorn) {
    constexpr int own = 3, green = 21, white = 32;
    server.server->OpenAccount("anna")->Add(InventoryKey(SuitMorphsuitGreen), 1);
    Record(anna).skinColorIndex = Record(anna).skinColorIndexBeforeOverride = own;
    const auto heard = [&] { return ben.Await("ScU")[NetStrings::SkinColorIndex].int32Value(); };
    const auto closeProfile = [&](int skin) {
        anna.Ask({Message("PiU").Add("Gnd", 0).Add("Ctry", 0).Add("SCI", skin).Add("SCIbo", own)});
        return Record(anna).skinColorIndex;
    };
    anna.Ask({Message("WeOwC").Add("hBlock", SuitMorphsuitGreen)});
    EXPECT_EQ(heard(), green);
    EXPECT_EQ(closeProfile(green), green);
    EXPECT_EQ(closeProfile(white), green) << "the white is a snowball's, not the suit's";
    anna.Ask({Message("WeOwU").Add("hBlock", SuitMorphsuitGreen)});
    EXPECT_EQ(heard(), own);
    EXPECT_EQ(closeProfile(white), own) << "the white isn't her own colour either";
    server.server->OpenAccount("anna")->Wear(SuitMorphsuitGreen);
    anna.Ask({Message("WeOwC").Add("hBlock", SuitMorphsuitGreen)});
    EXPECT_EQ(heard(), green) << "the suit came from a mannequin before her client reported it";
}

// Clients count each other's hits, and those with a worn-out pickaxe have no effect.
TEST_F(People, TheStateOfPickaxesIsSentToOthers) {
    const InventoryKey pickaxe(WeaponPickAxe);
    Account& account = *server.server->OpenAccount("anna");
    account.Add(pickaxe, 1);
    account.Add(InventoryKey(ConsumableMiningPickaxeRepairKit), 1);
    account.record.GetDurabilityData(WeaponPickAxe)->durability = 2;
    anna.Ask({Message("WeOwC").Add("hBlock", WeaponPickAxe)});
    EXPECT_EQ(ben.Await("WeOwC")["dU"].int32Value(), 2);
    anna.Ask({Message("MiningPickaxeRepairing").Add(pickaxe)});
    EXPECT_EQ(ben.Await("WC")["dU"].int32Value(), ConfigData::GetBlockDurability(WeaponPickAxe));
}

TEST_F(People, StatusIconsAndProgressAreShown) {
    anna.Ask({Message("PSicU").Add(NetStrings::StatusIcon, 4), Message("PSicU").Add(NetStrings::StatusIcon, 5),
              Message("PSicU").Add(NetStrings::StatusIcon, -1)});
    EXPECT_EQ(ben.Await("PSicU")[NetStrings::StatusIcon].int32Value(), 4);
    EXPECT_THAT(ben.Ask(), testing::IsEmpty()) << "invalid icons are ignored";
    ben.Enter("HILL");
    ben.Enter("MEADOW");
    EXPECT_EQ(server.server->FindSession(anna.playerId)->statusIcon, 4) << "newcomers see it, too";

    Record(anna).xpLevel = 20;
    EXPECT_EQ(ben.Ask(Message("QPl").Add("U", anna.playerId), "QPl")[NetStrings::XPLevelIDKey].int32Value(), 20);
    EXPECT_FALSE(ben.Ask(Message("QPl").Add("U", "nobody"), "QPl").ContainsKey("U"));
    PlayerData& record = Record(anna);
    record.accountAge = BrindleTime::Get().AddDays(-30);
    record.IncreaseVipTime(30);
    record.clanId = 1, record.clanMemberRank = ClanMemberRank::Member;
    record.clanName = "Cats", record.clanTag = "CAT";
    server.server->OpenAccount("anna")->Add(InventoryKey(FamiliarCrow2A), 1);
    server.server->OpenAccount("anna")->Call(FamiliarCrow2A);
    record.GetFamiliarData(FamiliarCrow2A)->name = "Kra";
    // Level, clan and familiar. The rest is only for staff.
    EXPECT_THAT(ben.Ask(Message("QPi").Add("U", anna.playerId), "QPi")[NetStrings::QueryResult].stringListValue(),
                testing::ElementsAre("20", "1", "VIP", "30", "0", "0", "Cats", "CAT", "", "0",
                                     std::to_string(int(ClanMemberRank::Member)), "Kra",
                                     std::to_string(int(FamiliarCrow2A)), "0", "1", "", "", "", "", "", ""));
}

TEST_F(People, OthersSeeVIPsAndUsedScrolls) {
    Record(anna).IncreaseVipTime(1);
    EXPECT_EQ(ben.Await("VIPEndTimeChanged")["U"].stringValue(), anna.playerId);
    server.server->OpenAccount("anna")->Add(InventoryKey(ConsumableRedScroll), 1);
    anna.Ask(Message("TTjW").Add("W", ConfigData::GetWorldNameFromWorldType(WorldType::NetherWorld)), "TTjW");
    EXPECT_EQ(ben.Await("USe")["U"].stringValue(), anna.playerId);
}

// Newcomers have nothing else to draw a player by.
TEST_F(People, APortraitIsComplete) {
    Session& session = *server.server->FindSession(anna.playerId);
    const BSONObject before = Portrait::Of(session);
    PlayerData& record = session.account->record;
    session.account->name = "Ann";
    record.gender = record.gender == Gender::Male ? Gender::Female : Gender::Male;
    record.skinColorIndex = 12;
    record.defaultFaceAnimationIndex = 2;
    record.countryCode = 42;
    record.xpLevel = 7;
    record.SetPlayerFamiliar(BlockType::FamiliarGhost1A, "Boo", true);
    record.activePerks = {PerksType::Stockbroker};
    record.playerCostumeType = PlayerCostumeType::Werewolf;
    record.playerCostumeEndTime = BrindleTime::Get().AddSeconds(100);
    record.playerBuffType = int(BlockType::PotionDamageBlocks);
    record.playerBuffEndTime = BrindleTime::Get().AddSeconds(200);
    record.IncreaseVipTime(1);
    record.clanId = 3;
    record.clanMemberRank = ClanMemberRank::Veteran;
    record.clanFaction = ClanFaction::Dark;
    record.clanName = "Owls";
    record.clanTag = "OWL";
    session.animation = 4, session.direction = 1, session.statusIcon = 2;
    const BSONObject now = Portrait::Of(session);
    EXPECT_EQ(Difference(before, now),
              "UN Player97FF > Ann, a 0 > 4, d 0 > 1, familiar 1095 > 1312, familiarName - > Boo, isFamiliarMaxLevel "
              "false > true, Gnd 0 > 1, skin 7 > 12, faceAnim 0 > 2, Ctry 999 > 42, xpLvL 1 > 7, IsVIP false > true, "
              "pAPewf - > 30, playerCostumeType 0 > 1, pBf 0 > 2304, pCI 0 > 3, pCmR 0 > 3, F 0 > 2, pCn - > Owls, pCt "
              "- > OWL, SIc 0 > 2");
    EXPECT_EQ(now["playerCostumeEndTime"].int64Value(), record.playerCostumeEndTime.ticks);
    EXPECT_EQ(now["pBfE"].int64Value(), record.playerBuffEndTime.ticks);
    record.playerAdminStatus = AdminStatus::Moderator;
    record.adminWantsToEditWorld = record.adminWantsToGoGhostMode = true;
    EXPECT_EQ(Difference(now, Portrait::Of(session)),
              "UN Ann > Invisible, pAS 0 > 1, PlayerAdminEditMode false > true");
}
