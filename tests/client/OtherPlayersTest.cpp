// Other players come, do things and go, as the server reports.
#include "client/looks/AnimatorBrindle.h"
#include "model/config/rules/WornItems.h"
#include "model/requests/Message.h"
#include "tests/client/AvatarScene.h"

using enum BlockType;

namespace {
class OtherPlayers : public AvatarScene {
protected:
    static constexpr Vector2i there = {here.x + 3, here.y};

    static BSONObject Portrait(const std::string& id) {
        const Vector2 place = WorldController::ConvertPlayerMapPointToWorldPoint(there);
        std::vector<std::int32_t> worn;
        for (const BlockType type : PlayerData::DefaultLook()) worn.push_back(std::int32_t(type));
        Message message("AnP");
        message.Add("U", id).Add("UN", id).Add("x", double(place.x)).Add("y", double(place.y)).Add("spots", worn);
        return message.Add("Gnd", 0).Add("Ctry", 0).Add("IsVIP", false).Add("SIc", 0).Document();
    }
    static Player* AvatarOf(const std::string& id) {
        const NetworkPlayer* other = NetworkPlayers::Find(id);
        return other ? other->playerScript.Get() : nullptr;
    }
};
}  // namespace

TEST_F(OtherPlayers, ReusedAvatarsKeepNothingOfTheirLastPlayer) {
    for (const char* id : {"ann", "ben", "ann", "me"}) Hear(Portrait(id));
    EXPECT_EQ(NetworkPlayers::GetNetworkPlayersCount(), 2);
    Player* first = AvatarOf("ann");
    Hear(Message("mP").Add("U", "ann").Add("x", 0.0).Add("y", 0.0).Add("a", AnimationNames::Jump));  // elsewhere
    Hear(Message("UD").Add("U", "ann").Add("DBl", FrostTrap));
    Run(0.5f);
    EXPECT_TRUE(first->shouldDoSpecialDying);
    const int skin = first->myPlayerData->skinColorIndex;
    first->myPlayerData->skinColorIndex = skin + 1;
    first->ActivateSkinColorByWeapon(skin + 2);
    first->healthBar.share = 0.3f;
    Hear(Message("PL").Add("U", "ann"));
    EXPECT_FALSE(first->node->IsActive());

    Hear(Portrait("cid"));
    Run(0.5f);
    ASSERT_EQ(AvatarOf("cid"), first);
    EXPECT_EQ(first->GetCurrentAnimation(), AnimationNames::Idle);
    EXPECT_EQ(first->myPlayerData->skinColorIndex, skin);
    EXPECT_EQ(first->healthBar.share, 1);
    EXPECT_EQ(first->GetTorsoAnimator()->node->Layer(), first->node->Layer());
    EXPECT_EQ(NetworkPlayers::GetOtherPlayerMapPoint("cid"), there);
}

TEST_F(OtherPlayers, AvatarsOnOneSpotAreDrawnSideBySide) {
    for (const char* id : {"ann", "ben", "cid"}) Hear(Portrait(id));
    const auto asideOf = [](const char* id) { return AvatarOf(id)->wrapper->LocalPosition().x; };
    const float place = AvatarOf("ben")->node->Position().x;
    Run(1);
    EXPECT_EQ(asideOf("ann"), 0);
    EXPECT_GE(std::abs(asideOf("ben") - asideOf("cid")), 0.1f);
    EXPECT_NE(asideOf("ben"), 0);
    EXPECT_EQ(AvatarOf("ben")->node->Position().x, place);
    const double height = AvatarOf("ann")->node->Position().y;
    Hear(Message("mP").Add("U", "ann").Add("x", double(place)).Add("y", height).Add("a", AnimationNames::Invisible));
    NetworkPlayers::HandlePositions();
    Run(1);
    EXPECT_EQ(asideOf("ben"), 0) << "gives away that somebody is hiding there";
    Hear(Message("PL").Add("U", "ann"));
    Run(1);
    EXPECT_EQ(asideOf("ben"), 0);
}

TEST_F(OtherPlayers, AFallingAvatarDoesNotRiseWithoutNews) {
    Hear(Portrait("ann"));
    const Vector2 ground = AvatarOf("ann")->node->Position().XY();
    for (const double height : {1.2, 1.1}) {
        Message place("mP");
        place.Add("U", "ann").Add("x", double(ground.x)).Add("y", double(ground.y) + height);
        Hear(place.Add("a", AnimationNames::StartFall).Add("tp", height > 1.1));
        Run(0.05f);
    }
    float before = ground.y + 1.2f;
    for (int i = 0; i < 40; i++) {
        NetworkPlayers::HandlePositions();
        Run(0.05f);
        const float now = AvatarOf("ann")->node->Position().y;
        EXPECT_LE(now, before + 0.001f) << i;
        before = now;
    }
    EXPECT_NEAR(before, ground.y, 0.01f);
}

TEST_F(OtherPlayers, AreSeenAsleepUntilTheyWake) {
    Hear(Portrait("ann"));
    const Vector3 place = AvatarOf("ann")->node->Position();
    for (const AnimationNames pose : {AnimationNames::Sleep, AnimationNames::Idle}) {
        Hear(Message("mP").Add("U", "ann").Add("x", double(place.x)).Add("y", double(place.y)).Add("a", pose));
        NetworkPlayers::HandlePositions();
        Run(1);
        EXPECT_EQ(AvatarOf("ann")->GetCurrentAnimation(), pose);
    }
}

// On a slow network only the last of several poses may arrive.
TEST_F(OtherPlayers, StandInFrontOfTheFurnitureAfterAnyTwoPoses) {
    using enum AnimationNames;
    Hear(Portrait("ann"));
    const Player& avatar = *AvatarOf("ann");
    const Vector3 place = avatar.node->Position();
    const auto show = [&](AnimationNames pose) {
        Hear(Message("mP").Add("U", "ann").Add("x", double(place.x)).Add("y", double(place.y)).Add("a", pose));
        NetworkPlayers::HandlePositions();
        Run(0.2f);
    };
    constexpr AnimationNames poses[] = {Sit, SitInBath, SleepInBed, Invisible, Sleep, Dance, TakeHit};
    for (const AnimationNames first : poses)
        for (const AnimationNames second : poses) {
            for (const AnimationNames pose : {first, second, Move, Idle}) show(pose);
            EXPECT_TRUE(avatar.currentPlayerSortingLayerType == BlockSortingLayerType::Player &&
                        avatar.wrapper->IsActive())
                << int(first) << ", then " << int(second);
        }
}

TEST_F(OtherPlayers, AnUnreadableRecordCreatesNoAvatar) {
    const std::pair<const char*, BSONValue> flaws[] = {{"x", std::nan("")}, {"y", 1e30},      {"spots", "none"},
                                                       {"Gnd", "x"},        {"IsVIP", "yes"}, {"MpMGst", "many"}};
    for (const auto& [key, value] : flaws) {
        BSONObject portrait = Portrait("ann");
        portrait.Set(key, value);
        Hear(portrait, Faults::Pass);
        EXPECT_EQ(NetworkPlayers::GetNetworkPlayersCount(), 0) << key;
    }
    int avatars = 0;
    Scenes::ForEachRoot([&](Node& root) { avatars += root.GetComponent<Player>() != nullptr; });
    EXPECT_EQ(avatars, 1);
}

TEST_F(OtherPlayers, ValuesOutOfRangeAreIgnored) {
    BSONObject portrait = Portrait("ann");
    for (const char* key : {"a", "d", "skin", "skinBO", "faceAnim", "familiar", "pAS", "playerCostumeType"})
        portrait.Set(key, 99999);
    portrait.Set("spots", std::vector<std::int32_t>(200, -7));
    Hear(portrait);
    ASSERT_TRUE(AvatarOf("ann"));
    const PlayerData& data = *AvatarOf("ann")->myPlayerData;
    EXPECT_EQ(data.skinColorIndex, 7);
    EXPECT_EQ(data.familiarBlockType, None);
    EXPECT_EQ(data.playerCostumeType, PlayerCostumeType::None);
    for (const double x : {std::nan(""), 1e30, -1e30}) {
        Hear(Message("mP").Add("U", "ann").Add("x", x).Add("y", 1.0).Add("tp", true));
        Run(0.1f);
        EXPECT_EQ(NetworkPlayers::GetOtherPlayerMapPoint("ann"), there) << x;
    }
}

// The portal at the other end may be gone by the time the player arrives.
TEST_F(OtherPlayers, AvatarsReappearWhereverTheyLeaveAPortal) {
    Put(Portal, there);
    Hear(Portrait("ann"));
    Hear(Message("PAoP").Add("U", "ann").Add(there));
    Run(1);
    EXPECT_EQ(AvatarOf("ann")->wrapperDirectionScale->LocalScale().y, 0);
    Hear(Message("PAiP").Add("U", "ann").Add(here));
    Run(1);
    EXPECT_EQ(AvatarOf("ann")->wrapperDirectionScale->LocalScale().y, 1);
    EXPECT_EQ(NetworkPlayers::GetOtherPlayerMapPoint("ann"), here);
}

TEST_F(OtherPlayers, OpenVIPDoorsOnlyAsVIPs) {
    world->SetBlock(LockWorld, here + Vector2i{0, 4}, LayerType::Block, {"owner", "OWNER"});
    Put(DoorLevelVIP, there);
    for (const bool isVIP : {false, true}) {
        BSONObject portrait = Portrait("ann");
        portrait.Set("IsVIP", isVIP);
        Hear(portrait);
        Run(0.3f);
        EXPECT_EQ(world->GetWorldItemData(there)->isAnimationOn, isVIP);
        Hear(Message("PL").Add("U", "ann"));
    }
}

TEST_F(OtherPlayers, KeepADoorOpenUntilTheLastOneHasLeft) {
    Put(BonusDoorVIP, there);
    for (const char* id : {"ann", "ben"}) Hear(Portrait(id));
    Run(0.3f);
    for (const char* id : {"ann", "ben"}) {
        EXPECT_TRUE(world->GetWorldItemData(there)->isAnimationOn);
        Hear(Message("PL").Add("U", id));
        Run(0.5f);
    }
    EXPECT_FALSE(world->GetWorldItemData(there)->isAnimationOn);
}

TEST_F(OtherPlayers, UndercoverStaffLookLikeAnybodyElse) {
    BSONObject portrait = Portrait("ann");
    portrait.Set("pAS", int(AdminStatus::Admin));
    portrait.Set("AdminSetUndercoverModeValue", true);
    portrait.Set("AdminsNameOnUndercoverModeValue", "Nobody");
    Hear(portrait);
    NetworkPlayers::AdminUnderCoverModeChanged("ann", true);
    EXPECT_EQ(NetworkPlayers::GetNameWithId("ann", false), "Nobody");
    EXPECT_FALSE(AvatarOf("ann")->myPlayerData->IsAdminOnUndercoverMode());

    const auto hearOf = [](const char* name, bool isDisguise) {
        Hear(Message("AdminSetUndercoverMode")
                 .Add("U", "ann")
                 .Add("AdminsRealName", name)
                 .Add("AdminsRealNameCountryCode", 246)
                 .Add("AdminSetUndercoverModeValue", isDisguise)
                 .Add("AdminOrMod", !isDisguise)
                 .Add("CG", "ANNAL"));
    };
    const PlayerData& record = *AvatarOf("ann")->myPlayerData;
    hearOf("Ann", false);
    EXPECT_EQ(NetworkPlayers::GetNameWithId("ann", true), "Ann");
    EXPECT_EQ(std::tuple(record.playerAdminStatus, record.clanTag), std::tuple(AdminStatus::Admin, "ANNAL"));
    hearOf("Somebody", true);
    EXPECT_EQ(NetworkPlayers::GetNameWithId("ann", true), "Somebody");
    EXPECT_EQ(std::tuple(record.playerAdminStatus, record.clanTag), std::tuple(AdminStatus::None, ""));
}

TEST_F(OtherPlayers, AnInsultingBatSaysNothingForAnUnknownNumber) {
    EXPECT_NE(ConfigData::GetRandomHitText(WeaponInsultingBat, 0), "");
    EXPECT_EQ(ConfigData::GetRandomHitText(WeaponInsultingBat, 999), "");
    EXPECT_EQ(ConfigData::GetRandomHitText(WeaponInsultingBat, -1), "");
}
