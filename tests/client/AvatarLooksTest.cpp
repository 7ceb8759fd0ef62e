// How an avatar looks with the game's own pictures and animations.
#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Log.h"
#include "client/looks/EffectAnimatorBrindle.h"
#include "client/looks/PlayerLooks.h"
#include "client/looks/WearableAnimatorBrindle.h"
#include "client/looks/WearableMeter.h"
#include "client/view/Bullets.h"
#include "client/view/GenericStorage.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "model/config/CommonValues.h"
#include "model/config/Expressions.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "tests/client/AvatarStage.h"

using enum BlockType;
using Animation = AnimationNames;
using Slot = AnimationHotSpots;

namespace {
class AvatarLooks : public AvatarStage {
protected:
    AvatarLooks() {
        GenericStorage::MakeOnce();
        // A separate list, as an earlier test may have read the game's before the pictures were loaded.
        worn.Read(ReadTextFile(AssetPath("looks/worn.txt")).value(), "worn.txt");
        ControllerHelper::wearableAnimationStorage = &worn;
        StaticPlayer::ClearStaticPlayer();
        Build({"     ", "  @  ", "#####"});
        body = player->looks->body;
    }
    ~AvatarLooks() override { StaticPlayer::ClearStaticPlayer(); }

    void Wear(BlockType item) { player->ChangeWearable(item, false); }
    static void Animate(const AvatarBody& avatar, float seconds) {
        for (float time = 0; time < seconds; time += Clock::deltaTime)
            for (AnimatorBrindle* part : avatar.All()) part->Update();
    }
    void Animate(float seconds) { Animate(body, seconds); }
    static std::string NameIn(const PartSprite& picture) {
        return picture.sprite && picture.visible ? picture.sprite->name : "";
    }
    const PartSprite& Held() const { return body.topArm->FindSlot(Slot::TopArmItem)->picture; }

    static constexpr float oneFrame = 0.001f;  // at most
    WearableAnimationStorage worn;
    AvatarBody body;
};
}  // namespace

TEST_F(AvatarLooks, APunchReachesPastTheFace) {
    player->PlayMainAnimation(Animation::Hit);
    float farthest = 0, highest = 0;
    for (int i = 0; i < 18; i++) {
        const Vector2 fist = player->topArmItem->Position().XY() - Place();
        farthest = std::max(farthest, fist.x), highest = std::max(highest, fist.y);
        Animate(oneFrame);
    }
    EXPECT_GT(farthest, 0.13f);
    EXPECT_LT(highest, 0.17f);  // the chin; only tools are swung from above it
}

TEST_F(AvatarLooks, TheArmAimsUpwardOnBothSides) {
    for (const int side : {1, -1}) {
        const Vector2i target = player->GetPlayerMapPoint() + Vector2i{side, 1};
        player->CheckIfShouldFlipPlayer(target);
        player->PlayMainAnimation(Animation::Hit, {}, player->CountRotatingTopArmAngle(target));
        Animate(0.09f);
        const Vector2 reach = player->topArmItem->Position().XY() - player->rotatingTopArm->Position().XY();
        EXPECT_GT(reach.x * float(side), 0.05f) << side;
        EXPECT_GT(reach.y, 0.05f) << side;
    }
}

TEST_F(AvatarLooks, GesturesAndThrowsHideTheHeldItem) {
    Wear(WeaponShortSword);
    for (const Animation animation : {Animation::Wave, Animation::Dance, Animation::ThrowBlock}) {
        player->PlayMainAnimation(animation);
        EXPECT_EQ(NameIn(Held()), "") << NameOf(animation);
        player->ResetAnimationsToIdle();
        EXPECT_EQ(NameIn(Held()), "avatar/WeaponShortSword.TopArmItem") << NameOf(animation);
    }
}

TEST_F(AvatarLooks, TheArmGoesOnRunningAfterAHit) {
    player->velocity.x = 1;
    player->PlayMainAnimation(Animation::Hit);
    ASSERT_EQ(player->GetCurrentAnimation(), Animation::HitMove);
    for (int i = 0; i < 30; i++) {
        Animate(oneFrame);
        player->PlayMainAnimation(Animation::Move);
    }
    for (const AnimatorBrindle* part : {body.torso, body.topArm, body.bottomArm, body.legs})
        EXPECT_EQ(part->GetCurrentAnimation(), Animation::Move) << part->node->name;
}

TEST_F(AvatarLooks, EachAvatarOpensOnlyItsOwnParachute) {
    Player* other = MakeAvatar()->GetComponent<Player>();
    other->SetPlayerData(std::make_shared<PlayerData>());
    other->ResetForPlayerPool();
    other->ChangeWearableOrWeaponRemote(BackParachute, 0);
    Wear(BackParachute);
    player->jumpButton = true;
    for (Player* each : {player.Get(), other}) {
        each->PlayMainAnimation(Animation::StartFall);
        Animate(each->looks->body, 0.5f);
    }
    EXPECT_EQ(player->GetCurrentAnimation(), Animation::FallParachute);
    EXPECT_EQ(other->GetCurrentAnimation(), Animation::Fall);
}

TEST_F(AvatarLooks, AnAnglerKeepsTheChosenFace) {
    player->SetFacialExpression(Animation::FaceAngry, 4);
    player->PlayMainAnimation(Animation::FishingIdle);
    player->fishingState = FishingState::WaitingFish;
    player->PlayMainAnimation(Animation::Idle);
    EXPECT_EQ(player->GetCurrentHeadAnimation(), Animation::FaceAngry);
    EXPECT_EQ(body.topArm->GetCurrentAnimation(), Animation::FishingIdle);
}

TEST_F(AvatarLooks, ALockedGestureNeedsItsLevel) {
    const auto& all = ConfigData::GetFacialExpressionList();
    const auto locked = std::find_if(all.begin(), all.end(), [](const auto& each) {
        return each.second.experienceNeeded > 1 && !NameOf(each.first).starts_with("Face") &&
               each.first != Animation::Dance && each.first != Animation::Depressed;
    });
    ASSERT_NE(locked, all.end());
    for (const Animation refused : {locked->first, Animation::WerewolfExpression, Animation::Jump}) {
        player->DoBodyExpression(refused);
        EXPECT_EQ(player->GetCurrentAnimation(), Animation::Idle) << NameOf(refused);
    }
    player->myPlayerData->xpLevel = locked->second.experienceNeeded;
    player->DoBodyExpression(locked->first);
    EXPECT_EQ(player->GetCurrentAnimation(), locked->first);
}

TEST_F(AvatarLooks, WomenHaveTheirOwnTorsosAndEyelashes) {
    Wear(ShirtTBlack);
    const auto shirt = [&] { return Sprites::PictureOf(*body.torso->FindSlot(Slot::Shirt)->picture.sprite).rgba; };
    const PartSprite& lashes = body.head->FindSlot(Slot::Eyelashes)->picture;
    const auto mans = shirt();
    EXPECT_EQ(NameIn(lashes), "");
    player->myPlayerData->gender = Gender::Female;
    player->SetGender(true);
    EXPECT_NE(shirt(), mans);
    EXPECT_NE(NameIn(lashes), "");
    player->UpdateEyeLids();  // the first blink happens at once
    EXPECT_EQ(NameIn(lashes), "");
    EXPECT_EQ(NameIn(body.head->eyes->eyeLids), "avatar/lids-women");
}

TEST_F(AvatarLooks, ASuitKeepsItsColourDuringAFlash) {
    const PartSprite &arm = body.topArm->FindSlot(Slot::TopArm)->picture,
                     &brows = body.head->FindSlot(Slot::Eyebrows)->picture;
    Wear(SuitMorphsuitGreen);
    const PartSprite suitsArm = arm, suitsBrows = brows;
    EXPECT_NE(arm.shift, ColorShift{});
    player->SetPlayerAllHueSatBright(ConfigData::playerTakeHitHueSatBright);
    EXPECT_EQ(arm.color, suitsArm.color);
    EXPECT_EQ(brows.color, suitsBrows.color);
    player->ChangeWearableToDefault(SuitMorphsuitGreen, false);
    player->SetPlayerAllHueSatBright(ConfigData::playerTakeHitHueSatBright);
    Wear(ShirtTBlack);  // during the flash
    const PartSprite& shirt = body.torso->FindSlot(Slot::Shirt)->picture;
    EXPECT_LT(shirt.color.g, 0.5f);
    player->SetPlayerAllHueSatBrightToNormal();
    EXPECT_EQ(shirt.color, Color::white);
}

TEST_F(AvatarLooks, PartsDoNotShowThroughEachOtherWhileFading) {
    auto* camera = Node::Create("Camera")->AddComponent<Camera>();
    camera->node->SetPosition(Place());
    player->SetPlayerAlpha(0.5f);
    DrawList list;
    for (AnimatorBrindle* part : body.All()) part->Draw(list, *camera);
    list.Sort();
    ASSERT_GT(list.Count(), 8);
    for (int i = 0; i < list.Count(); i++) {
        EXPECT_EQ(list[i].tint.a, 1);
        EXPECT_EQ(list[i].clip, 1);  // they share one mask, and so one draw call
    }
}

TEST_F(AvatarLooks, EffectsFollowTheAvatarsLevelAndLayer) {
    Wear(NecklaceGlimmer);
    player->SetPlayerRenderOrder(3);
    player->SetPlayerRenderOrder(2);
    player->SetPlayerSortingOrderName(BlockSortingLayerType::PlayerUnderWater);
    ASSERT_TRUE(player->looks->neckSparkles);
    EXPECT_EQ(player->looks->neckSparkles->sortingOrder, 518);
    EXPECT_EQ(player->looks->neckSparkles->sortingLayer, int(BlockSortingLayerType::PlayerUnderWater));
}

TEST_F(AvatarLooks, DustCanBeReplacedFromItsFourthFrameAndEndsByItself) {
    PlayerDustAnimation& dust = *player->looks->playerDust;
    player->PlayDust(Place(), SoilBlock);
    Clock::deltaTime = 0.25f;  // longer than several pictures, but it advances by one
    for (const bool givesWay : {false, false, false, true, true, true}) {
        ASSERT_TRUE(dust.IsActive());
        EXPECT_EQ(dust.CanActivate(), givesWay);
        dust.Update();
    }
    EXPECT_FALSE(dust.IsActive());
}

TEST_F(AvatarLooks, WaterSplashesOnlyOverWater) {
    const auto splashesAt = [&](Vector2i p) {
        player->StopSplashEffect();
        player->PlaySplashEffect(Water, WorldController::ConvertMapPointToWorldPoint(p) - Vector2{tileSize / 2, 0});
        return player->looks->playerSplash->IsActive();
    };
    Put(Water, {10, 5});
    Put(Water, {12, 0});
    EXPECT_TRUE(splashesAt({10, 5}));
    EXPECT_TRUE(splashesAt({10, 6}));
    EXPECT_FALSE(splashesAt({10, 7}));
    EXPECT_FALSE(splashesAt({12, 1}));  // the lowest row is out of view
}

TEST_F(AvatarLooks, ACloudOnTheHeadShowsTheMood) {
    Wear(HatBabyCloud);
    const WearableAnimatorBrindle& cloud = *body.head->FindSlot(Slot::Hat)->wearableAnimator;
    const std::pair<Animation, const char*> moods[] = {{Animation::FaceAngry, "worn/bolt"},
                                                       {Animation::FaceSad, "worn/rain"},
                                                       {Animation::FaceHappy, "worn/sunny"},
                                                       {Animation::FaceContent, "worn/calm"}};
    for (const auto& [face, pictures] : moods) {
        body.head->Play(face);
        for (int i = 0; i < 12; i++) {
            Animate(0.15f);
            ASSERT_TRUE(NameIn(cloud.Picture()).starts_with(pictures))
                << NameOf(face) << " " << NameIn(cloud.Picture());
        }
    }
}

TEST_F(AvatarLooks, AJetPackShowsItsFuel) {
    Wear(JetPackSoda);
    const WearableMeter& meter = *body.back->FindSlot(Slot::Back)->wearableMeter;
    const std::pair<float, const char*> levels[] = {
        {0, "worn/fuel"}, {0.1f, "worn/fuel@1"}, {0.5f, "worn/fuel@3"}, {1, "worn/fuel@5"}};
    for (const auto& [share, picture] : levels) {
        player->rocketFuel = share * player->GetRocketFuelMax();
        Animate(0.01f);
        EXPECT_EQ(NameIn(meter.Picture()), picture);
    }
    player->PlayMainAnimation(Animation::SleepInBed);
    EXPECT_EQ(NameIn(meter.Picture()), "");
}

TEST_F(AvatarLooks, EveryGunShootsAndBulletsDisappearWithTheirPlayer) {
    EffectAnimatorBrindle& flash = *body.topArm->effectAnimator;
    for (int i = 1; i < blockTypeCount; i++) {
        const auto gun = BlockType(i);
        if (ConfigData::GetBlockHandItemType(gun) != HandItemType::Gun) continue;
        Wear(gun);
        if (player->GetTopArmBlockType() != gun) continue;  // a part of a gun, or its blueprint
        player->PlayMainAnimation(Animation::Hit);
        player->PlayMainAnimation(Animation::Hit);
        EXPECT_GE(flash.CountWaitingBullets(), 2) << NameOf(gun);
        body.topArm->ResetByPlayerPool();
        EXPECT_EQ(flash.CountWaitingBullets(), 0) << NameOf(gun);
        player->ResetAnimationsToIdle();
    }
}

TEST_F(AvatarLooks, AThrownWeaponReturnsWhenAnotherOneIsTaken) {
    EffectAnimatorBrindle& flash = *body.topArm->effectAnimator;
    const Vector2 target = Place() + Vector2{1, 0};
    Wear(WeaponBoomerang);
    player->PlayMainAnimation(Animation::Hit, target);
    for (int i = 0; i < 100 && !flash.bullets->IsWeaponAway(); i++) Animate(oneFrame);
    ASSERT_TRUE(flash.bullets->IsWeaponAway());
    player->PlayMainAnimation(Animation::Hit, target);  // another throw is waiting
    Wear(WeaponKatana);
    EXPECT_FALSE(flash.bullets->IsWeaponAway());
    EXPECT_EQ(flash.CountWaitingBullets(), 0) << "the sword must not throw it";
}

TEST_F(AvatarLooks, TheListOfAnimatedItemsHasNoMistakes) {
    const int errors = LoggedErrorCount();
    WearableAnimationStorage().Read(ReadTextFile(AssetPath("looks/worn.txt")).value(), "worn.txt");
    EXPECT_EQ(LoggedErrorCount(), errors);
}
