// The player's clan, as the server tells of it.
#include "client/session/MessageTable.h"
#include "features/clans/Clans.h"
#include "features/clans/MyClan.h"
#include "model/player/PlayerFaceData.h"
#include "tests/client/HudStage.h"

namespace {
class OwnClan : public HudStage {
protected:
    OwnClan() { ClanListUI::ClearAllClanValues(); }

    using Fields = std::initializer_list<std::pair<const char*, BSONValue>>;
    static void Hear(const char* id, const Fields& fields) {
        BSONObject message;
        for (const auto& [key, value] : fields) message.Set(key, value);
        MessageTable::Find(id)->handle(message);
    }
    static void HearInvitation(int members) {
        Hear("CMInv", {{"CD", 7}, {"CN", "Stone Owls"}, {"CG", "OWL"}, {"Cl", 1}, {"CmC", members}});
    }
    static void Join() {
        Hear("ClanJoin", {{"S", true},
                          {"QueryResult", 4},
                          {"CD", 7},
                          {"CG", "OWL"},
                          {"CN", "Stone Owls"},
                          {"CmR", 1},
                          {"CF", 2},
                          {"Cl", 3}});
    }
    static void HearMembers(int lastFaceLength) {
        const ByteArray face = PlayerFaceData().Bytes();
        ByteArray both = face;
        Append(both, face);
        Hear("CML", {{"S", true},
                     {"Cr", std::vector<std::int32_t>{1, 2, 1, 6, 1, 0}},
                     {"Cn", std::vector<std::string>{"ben", "Ben", "ann", "Ann"}},
                     {"Cm", std::vector<std::int32_t>{int(face.size()), lastFaceLength}},
                     {"Cf", both}});
    }
};
}  // namespace

TEST_F(OwnClan, AnInvitationWaitsUntilThePlayerIsAMember) {
    Enter();
    EXPECT_FALSE(ClanListUI::IsClanNotificationRequired());
    HearInvitation(1);
    HearInvitation(2);  // the same one, renewed
    EXPECT_TRUE(ClanListUI::IsClanNotificationRequired());

    Hear("ClanJoin", {{"S", true}, {"QueryResult", 3}});  // full
    EXPECT_FALSE(me->IsInClan());
    Join();
    EXPECT_TRUE(me->IsInClan());
    EXPECT_EQ(me->clanTag, "OWL");
    EXPECT_EQ(me->GetCurrentClanLevel(), 3);
    EXPECT_FALSE(ClanListUI::IsClanNotificationRequired());

    Hear("CPIU", {{"TuID", "me"}, {"CD", 0}, {"CmR", 0}});  // dismissed
    EXPECT_FALSE(me->IsInClan());
    EXPECT_FALSE(ClanListUI::IsClanNotificationRequired()) << "the invitation was used";
}

TEST_F(OwnClan, AFaultyListOfMembersChangesNothing) {
    Enter();
    Join();
    EXPECT_EQ(MyClan::Get().MemberCount(), 1) << "the player counts himself";
    const int length = int(PlayerFaceData().Bytes().size());
    EXPECT_THROW(HearMembers(length + 1), BSONError);
    EXPECT_EQ(MyClan::Get().MemberCount(), 1);
    HearMembers(length);
    EXPECT_EQ(MyClan::Get().MemberCount(), 2);
}

TEST_F(OwnClan, ARefusedLevelIsPaidBack) {
    Enter();
    Join();
    MyClan::Get().pricePaid = 500;
    const int gems = me->gems;
    for (int answer = 0; answer < 2; answer++) Hear("ClanMLevelUp", {{"S", false}});
    EXPECT_EQ(me->gems, gems + 500);
}

TEST_F(OwnClan, WhatThePlayerHasJustEarnedOutlivesOlderNews) {
    Enter();
    Join();
    Hear("CMDR", {{"WN", "NEST"}, {"Cx", 250}});
    ClanListUI::AddClanXP(50);
    Hear("CMDR", {{"Cx", 100}});
    EXPECT_EQ(ClanListUI::GetClanXP(), 300);
    EXPECT_EQ(ClanListUI::GetClanWorld(), "NEST");
}
