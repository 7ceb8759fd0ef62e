// The slots of an avatar and all its animations. The numbers are stored in player records and sent.
#pragma once
#include <cstdint>

// Each slot shows one block type: a bare body part or a worn item.
// clang-format off
enum class AnimationHotSpots : std::int32_t {
    None, Face, Eyebrows, Eyeballs, PupilLeft, Mouth, Torso, TopArm, BottomArm, Legs, Hat, Hair, Glasses,
    ContactLensLeft, TopEarRing, Magic, Beard, Mask, Pants, Shoes, Neck, Shirt, TopArmSleeve, TopArmGlove, TopArmItem,
    BottomArmSleeve, BottomArmGlove, BottomArmItem, Back, PupilRight, ContactLensRight, Eyelashes, Tights, Tail,
    Mount, END_OF_THE_ENUM
};
// clang-format on

// Names that begin with "Face" are animations of the head; those that also end in "Talk" are for talking with the same
// expression. The others move the body.
// clang-format off
enum class AnimationNames : std::int32_t {
    None, Idle, Move, Jump, StartFall, Fall, Hit, HitMove, Swim, FaceContent, FaceHappy, FaceSurprised,
    FaceDevastated, FaceTired, FaceHoldBreath, FaceFurious, FaceAngry, FaceAngryMutru, FaceDying, FaceSad, FaceLaugh,
    FaceWink, FaceGrin, FaceSuspicious, FaceGoofySmile, FaceJump1, FaceJump2, FaceJoyfull, FaceSleep1, FaceSleep2,
    FaceSerious, FaceVicious, FaceContentTalk, FaceHappyTalk, FaceSurprisedTalk, FaceTiredTalk, FaceHoldBreathTalk,
    FaceAngryTalk, FaceAngryMutruTalk, FaceSadTalk, FaceSuspiciousTalk, FaceSeriousTalk, FaceViciousTalk, HoldGun,
    Shoot, ShootMove, Dying, RockRock, Surprised, Dunno, Furious, PointForward, ThumbsUp, JollyArms, Depressed,
    DepressedLoop, Honk, Applause, Wave, Waveone, Wink, Tired, Sleep, JumpWings, Sit, SitDown, GetUp, TakeHit,
    ThrowBlock, Invisible, SleepInBed, SitInBath, FallParachute, Dabb, FaceDabbNFPalm, WoopWoop, ThisWay, Love, FUUU,
    Cheer, FPalm, Dance, LOL, Cuteness, Troll, FaceWoopWoop, FaceLove1, FaceLove2, FaceFUUU, FaceDance1, FaceDance2,
    FaceCuteness, FaceTroll1, FaceTroll2, MeGusta, FaceMeGusta, FaceHappyC, FaceHappyE, FaceHappyF, FaceHappyK,
    FaceHappyL, FaceHappyM, FaceMutruA, FaceMutruB, FaceGrinA, FaceGrinC, FaceGrinE, FaceGrinF, FaceGrinK, FaceGrinL,
    FaceGrinM, FaceLaughC, FaceLaughE, FaceLaughF, FaceLaughK, FaceLaughL, FaceSadL, FaceSuspiciousA, FaceSuspiciousF,
    FaceSuspiciousM, FaceSeriousC, FaceHappyCTalk, FaceHappyETalk, FaceHappyFTalk, FaceHappyKTalk, FaceHappyLTalk,
    FaceHappyMTalk, FaceMutruATalk, FaceMutruBTalk, FaceGrinATalk, FaceGrinCTalk, FaceGrinETalk, FaceGrinFTalk,
    FaceGrinKTalk, FaceGrinLTalk, FaceGrinMTalk, FaceLaughCTalk, FaceLaughETalk, FaceLaughFTalk, FaceLaughKTalk,
    FaceLaughLTalk, FaceSadLTalk, FaceSuspiciousATalk, FaceSuspiciousFTalk, FaceSuspiciousMTalk, FaceSeriousCTalk,
    UseRocket, FaceFPalm, WerewolfExpression, FaceWerewolfExpression1, FaceWerewolfExpression2,
    FaceWerewolfExpression3, FaceWerewolfExpression4, FaceWerewolfExpression5, FaceWerewolfDying1, FaceWerewolfDying2,
    FaceWerewolfDying3, FacePacifier, FishStrikes, HookFish, FightWithFish, FishCaught, FishingIdle, IdleReset,
    PetsTrain, PetsClean, PetsPet, MountFlyingIdle, MountFlying, MountFlyingTakeHit, MountFlyingWithInput,
    MountFlyingSleep, HoldMeleeHeavy, HoldMeleeArcane, IdleCamouflage, END_OF_THE_ENUM
};
// clang-format on

enum class FamiliarAnimationNames : std::int32_t { None, Idle, Expression, Dying, END_OF_THE_ENUM };
