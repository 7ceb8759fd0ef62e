#include "model/config/rules/AvatarAnimations.h"

#include "model/config/rules/Pick.h"

using enum AnimationNames;

bool ConfigData::IsMoveAnimation(AnimationNames animation) { return IsOneOf(animation, {Move, HitMove, ShootMove}); }

bool ConfigData::ShouldChangeToHoldGunAnimation(AnimationNames animation) {
    return !IsOneOf(animation,
                    {Hit,      Dying, RockRock, Surprised, Dunno,      JollyArms, Depressed, DepressedLoop, Honk,
                     Applause, Wave,  Waveone,  Sit,       SleepInBed, SitInBath, Dabb,      WoopWoop,      ThisWay,
                     Cheer,    FPalm, Dance,    Cuteness,  PetsTrain,  PetsClean, PetsPet});
}

bool ConfigData::ShouldPlayBackAnimation(BlockType back, AnimationNames animation) {
    return !IsCapeThatRestsDuringGestures(back) ||
           !IsOneOf(animation,
                    {RockRock, Surprised, Dunno,   PointForward, ThumbsUp, JollyArms, Depressed, DepressedLoop, Honk,
                     Applause, Wave,      Waveone, Wink,         Tired,    Sleep,     Dabb,      ThisWay,       Love,
                     FUUU,     FPalm,     LOL,     Cuteness,     Troll,    MeGusta,   PetsPet});
}

std::int32_t ConfigData::GetIndexForMultiLoopWearableAnimation(BlockType wearable, bool isStart, AnimationNames face,
                                                               std::int32_t length) {
    struct Mood {
        std::int32_t start, end;
    };
    Mood mood{0, length};
    if (wearable == BlockType::HatBabyCloud) {
        if (IsOneOf(face, {FaceHappy, FaceLaugh, FaceWink, FaceGrin, FaceGoofySmile, FaceJoyfull, FaceHappyTalk,
                           FaceWoopWoop, FaceLove1, FaceLove2, FaceDance1, FaceDance2, FaceCuteness, FaceGrinA,
                           FaceLaughE, FaceLaughF, FaceGrinATalk, FaceLaughETalk, FaceLaughFTalk}))
            mood = {8, 16};
        else if (IsOneOf(face, {FaceDying, FaceSad, FaceSadTalk, FaceMeGusta, FaceSadL, FaceSuspiciousM, FaceSadLTalk,
                                FaceSuspiciousMTalk}))
            mood = {16, 24};
        else if (IsOneOf(face, {FaceFurious,   FaceAngry,          FaceAngryMutru,     FaceSuspicious,  FaceVicious,
                                FaceAngryTalk, FaceAngryMutruTalk, FaceSuspiciousTalk, FaceViciousTalk, FaceFUUU,
                                FaceHappyC,    FaceHappyK,         FaceGrinC,          FaceGrinK,       FaceLaughC,
                                FaceLaughK,    FaceSeriousC,       FaceHappyCTalk,     FaceHappyKTalk,  FaceGrinCTalk,
                                FaceGrinKTalk, FaceLaughCTalk,     FaceLaughKTalk,     FaceSeriousCTalk}))
            mood = {24, length};
        else if (IsOneOf(face,
                         {FaceContent,     FaceSurprised,     FaceDevastated,      FaceTired,           FaceHoldBreath,
                          FaceJump1,       FaceJump2,         FaceSleep1,          FaceSleep2,          FaceSerious,
                          FaceContentTalk, FaceSurprisedTalk, FaceTiredTalk,       FaceHoldBreathTalk,  FaceSeriousTalk,
                          FaceDabbNFPalm,  FaceTroll1,        FaceTroll2,          FaceHappyE,          FaceHappyF,
                          FaceHappyL,      FaceHappyM,        FaceMutruA,          FaceMutruB,          FaceGrinE,
                          FaceGrinF,       FaceGrinL,         FaceGrinM,           FaceLaughL,          FaceSuspiciousA,
                          FaceSuspiciousF, FaceHappyETalk,    FaceHappyFTalk,      FaceHappyLTalk,      FaceHappyMTalk,
                          FaceMutruATalk,  FaceMutruBTalk,    FaceGrinETalk,       FaceGrinFTalk,       FaceGrinLTalk,
                          FaceGrinMTalk,   FaceLaughLTalk,    FaceSuspiciousATalk, FaceSuspiciousFTalk, FaceFPalm,
                          FacePacifier}))
            mood = {0, 8};
    }
    return isStart ? mood.start : mood.end;
}
