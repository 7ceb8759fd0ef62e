// The local avatar dies, waits for the server, and comes back; it sits down, and it races.
#include "client/looks/PlayerLooks.h"
#include "client/ui/hud/DestroyTextAnimation.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "engine/device/Focus.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "model/config/Layers.h"
#include "model/items/Doors.h"
#include "model/items/Seats.h"
#include "model/requests/Message.h"
#include "model/world/SpecialWorldData.h"
#include "tests/client/AvatarScene.h"

using enum BlockType;

namespace {
class LifeAndDeath : public AvatarScene {
protected:
    static void HearOfOwnDeath(Vector2i back) { Hear(Message("UD").Add("U", "me").Add(back)); }
    bool IsBodySeen() const { return player->GetTorsoAnimator()->node->Layer() != Layers::Invisible; }
    bool IsFigureSeen() const {
        return player->specialDyingSpriteRenderer && player->specialDyingSpriteRenderer->node->IsActive() &&
               player->specialDyingSpriteRenderer->sprite;
    }
};
}  // namespace

TEST_F(LifeAndDeath, AvatarsLookAsBeforeAfterADeath) {
    const struct {
        BlockType cause;
        bool explodes, showsBody, showsFigure;
    } cases[] = {{Lava, false, true, false},          {FireTrap, false, false, true},
                 {FrostTrap, false, false, true},     {TeslaSphere, false, false, true},
                 {ElectricChair, false, false, true}, {FireTrap, true, false, false}};
    const AvatarColors alive = player->looks->colors;
    for (const auto& each : cases) {
        SCOPED_TRACE(NameOf(each.cause));
        record->activePerks.assign(each.explodes, PerksType::ExplodingGuts);
        player->KillPlayer(each.cause);
        Run(0.6f);
        EXPECT_EQ(IsBodySeen(), each.showsBody);
        EXPECT_EQ(IsFigureSeen(), each.showsFigure);
        EXPECT_EQ(player->looks->colors.skin.saturation, alive.skin.saturation - 50);
        Run(3);
        EXPECT_TRUE(player->IsPlayerDead());  // until the server says where to return
        HearOfOwnDeath(here + Vector2i{2, 0});
        Run(0.2f);
        EXPECT_FALSE(player->IsPlayerDead());
        EXPECT_EQ(player->GetPlayerMapPoint(), (here + Vector2i{2, 0}));
        EXPECT_EQ(Sent("Rez"), 1);
        EXPECT_TRUE(IsBodySeen() && !IsFigureSeen());
        EXPECT_TRUE(player->looks->colors == alive);
    }
}

// Waiting for a slow server must cut short neither this death nor the next.
TEST_F(LifeAndDeath, EveryDeathLastsItsFullTime) {
    player->WaitRespawn();
    Run(3);
    for (int death = 0; death < 2; death++) {
        HearOfOwnDeath(here);
        Run(0.5f);
        EXPECT_TRUE(player->IsPlayerDead()) << death;
        Run(2);
        EXPECT_FALSE(player->IsPlayerDead()) << death;
    }
}

// The server takes players for dead until their client reports that they are back.
TEST_F(LifeAndDeath, PlayersWhoDieInAPortalComeBackToLife) {
    Put(Portal, here);
    player->GoFromPortal(here);
    Run(0.1f);
    HearOfOwnDeath(here);
    Run(4);
    EXPECT_FALSE(player->IsPlayerDead());
    EXPECT_EQ(Sent("Rez"), 1);
}

TEST_F(LifeAndDeath, TwoSpikesKillOnce) {
    Put(SpikeBall, here);
    Put(SpikeBall, here + Vector2i{1, 0});
    player->node->SetPosition(player->node->Position() + Vector3{0.16f, 0});
    Run(0.2f);
    EXPECT_TRUE(player->IsPlayerDead());
    EXPECT_EQ(Sent("FKPBl"), 1);
}

TEST_F(LifeAndDeath, ASecondInsideABlockCrushes) {
    Put(SoilBlock, here);
    Run(0.9f);
    Put(None, here);
    Run(0.1f);
    Put(SoilBlock, here);
    Run(0.9f);
    EXPECT_FALSE(player->IsPlayerDead());
    Run(1.5f);
    EXPECT_TRUE(player->IsPlayerDead());
    EXPECT_EQ(Sent("PDC"), 1);
}

TEST_F(LifeAndDeath, TheHealthBarStandsOverTheHeadAndIsNoWiderThanATile) {
    player->HitPlayerFromBlock(record->health / 2, Lava, here);
    const auto widthOf = [](const Node* strip) {
        return strip->GetComponent<SpriteRenderer>()->sprite->SizeInUnits().x * strip->LocalScale().x;
    };
    const PlayerBar& bar = player->healthBar;
    EXPECT_TRUE(bar.parent->IsActive());
    EXPECT_LT(widthOf(bar.background), 0.32f);
    EXPECT_NEAR(bar.background->Position().x + widthOf(bar.background) / 2, player->node->Position().x, 1e-4f);
    EXPECT_NEAR(widthOf(bar.fill) / widthOf(bar.background), 0.5f, 0.05f);
}

TEST_F(LifeAndDeath, HealthIsKeptOnReturnToARun) {
    Hear(Message("SHb").Add("U", "me").Add(NetStrings::HealthBarValue, 0.25));
    EXPECT_EQ(record->health, record->GetMaxHitPoints() / 4);
    EXPECT_TRUE(player->healthBar.parent->IsActive());
}

// For the server the player left the sensor by dying.
TEST_F(LifeAndDeath, ASensorNoticesPlayersWhoComeBackToLifeNextToIt) {
    const Vector2i beside = here + Vector2i{1, 0};
    Put(WiringTriggerProximitySensor, beside + Vector2i{1, 0});
    player->ResetFunctionalityLocal(beside, true);
    for (const char* time : {"first", "second"}) {
        Run(0.3f);
        EXPECT_EQ(Sent("WiT"), 1) << time;
        player->KillPlayer(Lava);
        Run(3);
        Sent("WiT");
        HearOfOwnDeath(beside);
    }
}

TEST_F(LifeAndDeath, PlayersSitDownAfterStandingStillForASecond) {
    Put(WoodenChair, here + Vector2i{2, 0});
    player->ResetFunctionalityLocal(here + Vector2i{2, 0}, true);
    player->cooldownCounterToActivateBlockInteraction = 0;
    Run(0.9f);
    EXPECT_EQ(Sent("RpUo"), 0);
    Run(1.5f);
    EXPECT_EQ(player->GetCurrentAnimation(), AnimationNames::Sit);
    EXPECT_EQ(Sent("RpUo"), 1);
    player->OnButtonDown(UIActionButtonName::UseButton);
    Run(0.1f);
    EXPECT_EQ(Sent("RpUo"), 1);
    EXPECT_EQ(player->GetCurrentPlayerSortingLayerType(), BlockSortingLayerType::Player);  // in front of the seat again
}

// A mask changes the face, and elsewhere that is shown with a jump.
TEST_F(LifeAndDeath, PlayersWhoDressInTheBathStayThere) {
    const Vector2i bath = here + Vector2i{2, 0};
    Put(Bathtub, bath);
    player->ResetFunctionalityLocal(bath, true);
    Run(3);
    Sent("");
    player->ChangeWearable(MaskSnorkelBlue, false);
    Run(0.1f);
    EXPECT_EQ(player->GetCurrentHeadAnimation(), AnimationNames::FaceHoldBreath);
    EXPECT_EQ(player->GetCurrentAnimation(), AnimationNames::SitInBath);
    EXPECT_EQ(player->GetCurrentPlayerSortingLayerType(), BlockSortingLayerType::PropsShadow);
    EXPECT_TRUE(As<IReservedPosition>(world->GetWorldItemData(bath))->isPlayerIn);
    EXPECT_EQ(Sent("RpUo"), 0);
}

// The server reports that somebody else sits there only after the avatar has sat down.
TEST_F(LifeAndDeath, TheSecondOnADeadlyChairGetsUpAndLives) {
    const Vector2i chair = here + Vector2i{2, 0};
    Put(ElectricChair, chair);
    player->ResetFunctionalityLocal(chair, true);
    Run(3);
    EXPECT_EQ(player->GetCurrentAnimation(), AnimationNames::Sit);
    EXPECT_TRUE(player->isWaitingDeath);
    IReservedPosition seat = *As<IReservedPosition>(world->GetWorldItemData(chair));
    seat.playerId = "ann";
    Hear(Message("CPRPa").Add(chair).Add(seat));
    Run(0.1f);
    EXPECT_NE(player->GetCurrentAnimation(), AnimationNames::Sit);
    EXPECT_FALSE(player->isWaitingDeath);
    EXPECT_EQ(Sent("RpUo"), 1) << "no seat is freed";
}

TEST_F(LifeAndDeath, ADeadlyChairThatBreaksInTimeReleasesThePlayer) {
    const Vector2i chair = here + Vector2i{2, 0};
    Put(ElectricChair, chair);
    player->ResetFunctionalityLocal(chair, true);
    Run(3);
    EXPECT_FALSE(player->CanUseButtons());
    Put(None, chair);
    player->InteractionBlockDestroyed(chair);
    Run(0.1f);
    EXPECT_TRUE(player->CanUseButtons());
}

TEST_F(LifeAndDeath, AJetRaceEndsOnceAndGivesNoSecondLife) {
    const auto race = std::make_shared<JetRaceClientSpecialData>();
    race->finishLineX = here.x + 1;
    record->worldClientSpecialData = race;
    record->currentWorldType = world->worldType = WorldType::JetRace;
    for (const auto& [ahead, reports] : {std::pair{1, 0}, {2, 1}, {3, 0}}) {
        player->WarpPlayer(here.x + ahead, here.y);
        Run(0.1f);
        EXPECT_EQ(Sent("JRF"), reports) << ahead;
    }
    HearOfOwnDeath(here);
    Run(4);
    EXPECT_TRUE(player->IsPlayerDead());
}

TEST_F(LifeAndDeath, ARiftIsAskedOnlyOnce) {
    Put(RiftPortal, here);
    Run(3);
    EXPECT_EQ(Sent("RiftReq"), 1);
    Hear(Message("RiftReq").Add(here).Add("S", false));
    EXPECT_EQ(Sent("PAiP"), 1) << "the player is back";
    Run(3);
    EXPECT_EQ(Sent("RiftReq"), 0) << "and may stand there";
}

TEST_F(LifeAndDeath, ARiftThatIsGoneReleasesThePlayer) {
    Put(RiftPortal, here);
    Run(3);
    EXPECT_EQ(player->wrapperDirectionScale->LocalScale().y, 0);
    Put(None, here);
    Run(0.1f);
    Hear(Message("RiftReq").Add(here).Add("S", false));
    Run(3);
    EXPECT_EQ(player->wrapperDirectionScale->LocalScale().y, 1);
    EXPECT_TRUE(player->CanUseButtons());
}

TEST_F(LifeAndDeath, ACloudHasOnlyTheColourOfItsOwnHat) {
    player->PlayEffect(AvatarEffect::Cloud);
    const ParticleLook& look = player->effects[std::size_t(AvatarEffect::Cloud)]->look;
    const Color usual = look.color;
    player->PlayEffect(AvatarEffect::Cloud, Color{1, 0, 0});
    player->PlayEffect(AvatarEffect::Cloud);
    EXPECT_EQ(look.color, usual);
}

TEST_F(LifeAndDeath, QuickTextsStayQuickWithAPicture) {
    ControllerHelper::notificationController->MakeCriticalDamageNotification({}, "12");
    Scenes::ForEachRoot([](Node& root) {
        const auto* word = root.GetComponent<DestroyTextAnimation>();
        EXPECT_TRUE(!word || word->animationSpeed > 1);
    });
}

TEST_F(LifeAndDeath, TheDeadGoThroughNoPortal) {
    Put(Portal, here);
    player->KillPlayer(Lava);
    player->GoFromPortal(here);  // the answer to the password comes too late
    Run(1.5f);
    EXPECT_TRUE(player->IsPlayerDead());
}

TEST_F(LifeAndDeath, NobodyIsMovedOutOfTheWorld) {
    Hear(Message("WP").Add("U", "me").Add("PX", 20).Add("PY", 1 << 30).Document(), Faults::Pass);
    EXPECT_EQ(player->GetPlayerMapPoint(), here);
}

TEST_F(LifeAndDeath, AllButtonsAreReleasedWhenTheWindowLosesFocus) {
    player->OnButtonDown(UIActionButtonName::MoveRightButton);
    Input::focusLost.Call();
    EXPECT_FALSE(player->rightButton);
}

TEST_F(LifeAndDeath, NothingMovesOrIsReportedWhileTheWorldIsStillBeingJoined) {
    SessionState::connectionStatus = PlayerConnectionStatus::JoiningRoom;
    player->ResetFunctionalityLocal(here + Vector2i{0, 3}, true);
    Run(0.5f);
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    EXPECT_EQ(player->GetPlayerMapPoint(), (here + Vector2i{0, 3}));
    EXPECT_EQ(Sent("mP"), 0);
    Run(1);
    EXPECT_EQ(player->GetPlayerMapPoint(), here);
    EXPECT_EQ(Sent("mP"), 1);
}

TEST_F(LifeAndDeath, OpenBlocksCrushNobody) {
    for (const BlockType type : {DisappearingBlock, BattleBarrierBasic}) {
        Put(type, here);
        const WorldItem item = world->GetWorldItemData(here);
        if (auto* block = As<IDisappearingBlock>(item)) block->isOpen = true;
        if (auto* barrier = As<IBattleBarrier>(item)) barrier->isOpen = true;
        Run(2);
        EXPECT_FALSE(player->IsPlayerDead()) << NameOf(type);
    }
}
