// What avatars wear, and which of them is drawn in front.
#include <gmock/gmock.h>

#include "client/looks/AnimatorBrindle.h"
#include "client/looks/CharacterRenderOrderController.h"
#include "client/looks/Eyes.h"
#include "engine/scene/Clock.h"
#include "model/config/rules/AvatarColors.h"
#include "model/player/PlayerData.h"
#include "tests/client/AvatarStage.h"

using enum BlockType;
using Slot = AnimationHotSpots;

namespace {
class AvatarClothes : public AvatarStage {
protected:
    AvatarClothes() { Build({"     ", "  @  ", "#####"}); }
    BlockType Worn(Slot slot) const { return player->myPlayerData->hotSpotsBlockTypes[slot]; }
    Player* AddPlayer(float x) {
        Player* other = MakeAvatar()->GetComponent<Player>();
        other->SetPlayerData(std::make_shared<PlayerData>());
        other->ResetForPlayerPool();
        other->node->SetPosition({x, 5});
        return other;
    }
};
}  // namespace

TEST_F(AvatarClothes, ANewItemTakesOffEverythingInItsWay) {
    player->ChangeWearable(HatCapRed, false);
    player->ChangeWearable(HairAfroPink, false);
    EXPECT_THAT(player->ChangeWearable(HatSlouchyBeanieGrey, false), testing::ElementsAre(HatCapRed, HairAfroPink));
    EXPECT_EQ(Worn(Slot::Hair), HatSlouchyBeanieGrey);
    // The hat takes one slot, and the hair is freed as well.
    EXPECT_THAT(player->ChangeWearable(HatCapRed, false), testing::ElementsAre(HatSlouchyBeanieGrey));
    EXPECT_EQ(Worn(Slot::Hair), None);
    player->ChangeWearableToDefault(HatCapRed, false);
    EXPECT_EQ(Worn(Slot::Hat), None);
    EXPECT_EQ(Worn(Slot::Face), BasicFace);
}

// For a race players can borrow a mount. The server doesn't know of it, and believes that the wings are still worn.
TEST_F(AvatarClothes, WingsComeBackAfterARaceUnlessTheyWereTakenOff) {
    controller->world->worldType = WorldType::JetRace;
    for (const BlockType owned : {WingsPixie, MountFlyingJetRed})
        player->myPlayerData->AddItemToInventory(InventoryKey(owned), 1);
    player->ChangeWearable(WingsPixie, false);
    player->WearFlyingMountIfNeeded();
    EXPECT_EQ(Worn(Slot::Mount), MountFlyingPropellerWooden);
    player->UndressFlyingMountIfNeeded();
    EXPECT_EQ(Worn(Slot::Back), WingsPixie);

    player->WearFlyingMountIfNeeded();
    player->ChangeWearable(MountFlyingJetRed, false);  // the player's own mount replaces the wings
    player->ChangeWearableToDefault(MountFlyingJetRed, false);
    player->WearFlyingMountIfNeeded();
    player->UndressFlyingMountIfNeeded();
    EXPECT_EQ(Worn(Slot::Back), None);
}

TEST_F(AvatarClothes, AfterPaintTheCurrentSkinIsShown) {
    constexpr int own = 5, green = 21;
    PlayerData& record = *player->myPlayerData;
    const auto skinAfter = [&](BlockType weapon, const std::function<void()>& change) {
        player->ActivateSkinColorByWeapon(ConfigData::GetSkinColorIndexByWeaponHit(weapon));
        change();
        player->DeactivateSkinColorByWeapon();
        return record.skinColorIndex;
    };
    EXPECT_EQ(skinAfter(WeaponGunSnowball, [&] { record.skinColorIndexBeforeOverride = own; }), own) << "it is new";
    EXPECT_EQ(skinAfter(WeaponPaintbrushGreen, [&] { player->ChangeWearable(SuitMorphsuitGreen, false); }), green);
    EXPECT_EQ(skinAfter(WeaponGunSnowball, [&] { player->ChangeWearableToDefault(SuitMorphsuitGreen, false); }), own);
}

// Clothes that are no longer in the inventory stay in the record's slots until the server changes them.
TEST_F(AvatarClothes, ANewWorldShowsOnlyOwnedClothes) {
    const AnimatorBrindle& torso = *player->GetTorsoAnimator();
    player->myPlayerData->AddItemToInventory(InventoryKey(ShirtHeart), 1);
    player->ChangeWearable(ShirtHeart, false);
    player->ResetForPlayerPool();
    EXPECT_EQ(torso.BlockAt(Slot::Shirt), ShirtHeart);
    player->myPlayerData->RemoveItemsFromInventory(InventoryKey(ShirtHeart));
    player->ResetForPlayerPool();
    EXPECT_EQ(torso.BlockAt(Slot::Shirt), Underwear);
    EXPECT_EQ(player->playerLegsAnimator->BlockAt(Slot::Tights), Underwear);  // underwear is never in the inventory
}

TEST_F(AvatarClothes, AChosenFaceIsKeptDuringOtherAnimations) {
    player->SetFacialExpression(AnimationNames::FaceAngry, 4);
    player->PlayMainAnimation(AnimationNames::Jump);
    player->PlayMainAnimation(AnimationNames::Move);
    EXPECT_EQ(player->GetCurrentHeadAnimation(), AnimationNames::FaceAngry);
    player->ResetAnimationsToIdle();
    player->PlayMainAnimation(AnimationNames::Jump);
    EXPECT_EQ(player->GetCurrentHeadAnimation(), AnimationNames::FaceJump1);
}

TEST_F(AvatarClothes, PupilsStayWithinTheEyes) {
    struct Case {
        AnimationNames face;
        BlockType hat;
        PlayerDirection look;
        Vector2 left, right;
    };
    using enum PlayerDirection;
    const Case cases[] = {{AnimationNames::FaceHappy, None, Left, {-0.02f, 0}, {-0.01f, 0}},
                          {AnimationNames::FaceHappy, None, UpRight, {0.01f, 0.01f}, {0.01f, 0.01f}},
                          {AnimationNames::FaceTired, None, UpRight, {0.01f, 0}, {0.01f, 0}},
                          {AnimationNames::FaceFurious, None, Down, {0, 0}, {0, 0}},
                          {AnimationNames::FaceHappy, HatAlienController, Up, {-0.01f, 0}, {0.5f, 0.5f}},
                          {AnimationNames::FaceHappy, HatAlienController, Center, {-0.01f, 0}, {0.01f, 0}}};
    for (const Case& each : cases) {
        Vector2 left{0.5f, 0.5f}, right{0.5f, 0.5f};
        SetPupilOffset(each.face, each.hat, None, each.look, each.look, left, right);
        EXPECT_EQ(left, each.left) << int(each.face) << " " << int(each.look);
        EXPECT_EQ(right, each.right) << int(each.face) << " " << int(each.look);
    }
}

// As in a group photo: next to each other, with a back row above the front one.
TEST_F(AvatarClothes, FriendsInTheSamePlaceAllShowTheirFaces) {
    std::vector<Player*> players{player};
    player->node->SetPosition({5, 5});
    for (int i = 0; i < 4; i++) players.push_back(AddPlayer(5 + 0.02f * float(i)));
    const auto stand = [] {
        Clock::deltaTime = 1;
        for (int frame = 0; frame < 3; frame++) ControllerHelper::characterRenderOrderController->LateUpdate();
    };
    const auto seen = [](const Player* each) { return CharacterRenderOrderController::SeenPlaceOf(*each); };
    stand();
    EXPECT_EQ(seen(player), (Vector2{5, 5}));
    for (const Player* each : players)
        for (const Player* other : players) {
            const Vector2 way = seen(each) - seen(other);
            if (each == other) continue;
            EXPECT_TRUE(std::abs(way.x) >= 0.2f || std::abs(way.y) >= 0.26f);
            if (way.y > 0.1f) {
                EXPECT_LT(each->playerRenderOrderLevel, other->playerRenderOrderLevel) << "this one is behind it";
            }
        }

    // Two walk away: they are drawn where they are, and the others come down.
    for (int i : {1, 2}) players[std::size_t(i)]->node->SetPosition({8 + float(i), 5});
    stand();
    for (const Player* each : players) EXPECT_EQ(seen(each).y, 5);
    EXPECT_EQ(seen(players[1]), (Vector2{9, 5}));
}

TEST_F(AvatarClothes, NearbyAvatarsHaveDifferentRenderLevels) {
    std::vector<Player*> players{player};
    player->node->SetPosition({0, 5});
    for (int i = 1; i < 5; i++) players.push_back(AddPlayer(0.02f * float(i)));
    const auto levels = [&] {
        ControllerHelper::characterRenderOrderController->LateUpdate();
        std::vector<int> found;
        for (const Player* each : players) found.push_back(each->playerRenderOrderLevel);
        return found;
    };
    EXPECT_THAT(levels(), testing::ElementsAre(51, 0, 2, 3, 4));
    for (int i = 1; i < 5; i++) players[std::size_t(i)]->node->SetPosition({float(i), 5});
    EXPECT_THAT(levels(), testing::ElementsAre(51, 0, 0, 0, 0));
}
