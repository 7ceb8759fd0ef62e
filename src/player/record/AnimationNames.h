// What an avatar, a copy of one or a familiar can play: body animations, facial expressions ("Face...") and their
// talking forms ("...Talk"). The numbers are stored and sent, and some rules test ranges of them.
#pragma once
#include <cstdint>

enum class AnimationNames : std::int32_t {
    // clang-format off
    None,
    // Basic movement
    Idle, Move, Jump, StartFall, Fall, Hit, HitMove, Swim,
    // Facial expressions
    FaceContent, FaceHappy, FaceSurprised, FaceDevastated, FaceTired, FaceHoldBreath, FaceFurious, FaceAngry,
    FaceAngryMutru, FaceDying, FaceSad, FaceLaugh, FaceWink, FaceGrin, FaceSuspicious, FaceGoofySmile, FaceJump1,
    FaceJump2, FaceJoyfull, FaceSleep1, FaceSleep2, FaceSerious, FaceVicious,
    // Talking forms of facial expressions
    FaceContentTalk, FaceHappyTalk, FaceSurprisedTalk, FaceTiredTalk, FaceHoldBreathTalk, FaceAngryTalk,
    FaceAngryMutruTalk, FaceSadTalk, FaceSuspiciousTalk, FaceSeriousTalk, FaceViciousTalk,
    // Weapon and death
    HoldGun, Shoot, ShootMove, Dying,
    // Body expressions
    RockRock, Surprised, Dunno, Furious, PointForward, ThumbsUp, JollyArms, Depressed, DepressedLoop, Honk,
    Applause, Wave, Waveone, Wink, Tired, Sleep,
    // Situations of the body
    JumpWings, Sit, SitDown, GetUp, TakeHit, ThrowBlock, Invisible, SleepInBed, SitInBath, FallParachute,
    // Further body expressions and their faces
    Dabb, FaceDabbNFPalm, WoopWoop, ThisWay, Love, FUUU, Cheer, FPalm, Dance, LOL, Cuteness, Troll, FaceWoopWoop,
    FaceLove1, FaceLove2, FaceFUUU, FaceDance1, FaceDance2, FaceCuteness, FaceTroll1, FaceTroll2, MeGusta,
    FaceMeGusta,
    // Lettered variants of facial expressions
    FaceHappyC, FaceHappyE, FaceHappyF, FaceHappyK, FaceHappyL, FaceHappyM, FaceMutruA, FaceMutruB, FaceGrinA,
    FaceGrinC, FaceGrinE, FaceGrinF, FaceGrinK, FaceGrinL, FaceGrinM, FaceLaughC, FaceLaughE, FaceLaughF,
    FaceLaughK, FaceLaughL, FaceSadL, FaceSuspiciousA, FaceSuspiciousF, FaceSuspiciousM, FaceSeriousC,
    // Talking forms of the lettered variants, in the same order
    FaceHappyCTalk, FaceHappyETalk, FaceHappyFTalk, FaceHappyKTalk, FaceHappyLTalk, FaceHappyMTalk, FaceMutruATalk,
    FaceMutruBTalk, FaceGrinATalk, FaceGrinCTalk, FaceGrinETalk, FaceGrinFTalk, FaceGrinKTalk, FaceGrinLTalk,
    FaceGrinMTalk, FaceLaughCTalk, FaceLaughETalk, FaceLaughFTalk, FaceLaughKTalk, FaceLaughLTalk, FaceSadLTalk,
    FaceSuspiciousATalk, FaceSuspiciousFTalk, FaceSuspiciousMTalk, FaceSeriousCTalk,
    // Rocket and face-palm face
    UseRocket, FaceFPalm,
    // Werewolf costume
    WerewolfExpression, FaceWerewolfExpression1, FaceWerewolfExpression2, FaceWerewolfExpression3,
    FaceWerewolfExpression4, FaceWerewolfExpression5, FaceWerewolfDying1, FaceWerewolfDying2, FaceWerewolfDying3,
    // Pacifier face
    FacePacifier,
    // Fishing
    FishStrikes, HookFish, FightWithFish, FishCaught, FishingIdle,
    // Reset before idle
    IdleReset,
    // Pet care
    PetsTrain, PetsClean, PetsPet,
    // Flying mount
    MountFlyingIdle, MountFlying, MountFlyingTakeHit, MountFlyingWithInput, MountFlyingSleep,
    // Melee holds
    HoldMeleeHeavy, HoldMeleeArcane,
    // Camouflage idle
    IdleCamouflage,
    END_OF_THE_ENUM
    // clang-format on
};
