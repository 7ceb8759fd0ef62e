#include "model/config/rules/Faces.h"

#include <algorithm>

#include "model/config/rules/Pick.h"
#include "model/player/PlayerEnums.h"

using enum AnimationNames;

// clang-format off
constexpr std::array<AnimationNames, 45> ConfigData::faceAnimations{
    FaceContent, FaceHappy, FaceSurprised, FaceDevastated, FaceTired, FaceHoldBreath, FaceFurious, FaceAngry,
    FaceAngryMutru, FaceDying, FaceSad, FaceLaugh, FaceGrin, FaceSuspicious, FaceGoofySmile, FaceJoyfull,
    FaceSerious, FaceVicious, FaceFurious, FaceJoyfull, FaceHappyC, FaceHappyE, FaceHappyF, FaceHappyK, FaceHappyL,
    FaceHappyM, FaceMutruA, FaceMutruB, FaceGrinA, FaceGrinC, FaceGrinE, FaceGrinF, FaceGrinK, FaceGrinL, FaceGrinM,
    FaceLaughC, FaceLaughE, FaceLaughF, FaceLaughK, FaceLaughL, FaceSadL, FaceSuspiciousA, FaceSuspiciousF,
    FaceSuspiciousM, FaceSeriousC
};
constexpr std::array<AnimationNames, 27> ConfigData::bodyExpressions{
    RockRock, Surprised, Dunno, Furious, PointForward, ThumbsUp, JollyArms, Depressed, Honk, Applause, Wave,
    Waveone, Wink, Tired, Sleep, Dabb, WoopWoop, ThisWay, Love, FUUU, Cheer, FPalm, Dance, LOL, Cuteness, Troll,
    MeGusta
};
// clang-format on

namespace {
template <class List>
std::int32_t IndexIn(const List& list, AnimationNames animation) {
    const auto found = std::find(list.begin(), list.end(), animation);
    return found == list.end() ? -1 : std::int32_t(found - list.begin());
}
bool IsBetween(AnimationNames first, AnimationNames animation, AnimationNames last) {
    return first <= animation && animation <= last;
}
}  // namespace

// --- The lists that players choose from

AnimationNames ConfigData::GetFaceAnimation(std::int32_t index) {
    return std::uint32_t(index) < faceAnimations.size() ? faceAnimations[std::size_t(index)] : defaultFaceAnimation;
}
std::int32_t ConfigData::GetIndexOfFaceAnimation(AnimationNames face) { return IndexIn(faceAnimations, face); }
AnimationNames ConfigData::GetBodyExpression(std::int32_t index) {
    return std::uint32_t(index) < bodyExpressions.size() ? bodyExpressions[std::size_t(index)] : defaultBodyExpression;
}
std::int32_t ConfigData::GetIndexOfBodyExpression(AnimationNames animation) {
    return IndexIn(bodyExpressions, animation);
}

AnimationNames ConfigData::GetPlayerCostumeBodyExpressionAnimation(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? WerewolfExpression : RockRock;
}

// --- The face that goes with the body, and its talking form

AnimationNames ConfigData::GetAnimationDefaultFacialExpression(AnimationNames animation, AnimationNames defaultFace,
                                                               bool isInvertedControls,
                                                               std::int32_t currentFrameNumber) {
    switch (animation) {
        case SleepInBed: return currentFrameNumber >= 1 && currentFrameNumber <= 10 ? FaceSleep1 : FaceSleep2;
        case Jump:
        case UseRocket: return FaceJump1;
        case StartFall:
        case Fall:
        case FallParachute: return FaceJump2;
        case Hit:
        case Shoot: return FaceVicious;
        case Swim: return FaceHoldBreath;
        case RockRock: return FaceLaugh;
        case Surprised: return FaceDevastated;
        case Dunno:
        case ThumbsUp:
        case Applause:
        case PetsClean: return FaceGrin;
        case PointForward:
        case Honk:
        case Wave:
        case Waveone:
        case ThisWay: return FaceHappy;
        case JollyArms: return FaceGoofySmile;
        case Depressed:
        case DepressedLoop: return FaceSad;
        case Tired: return FaceTired;
        case TakeHit:
        case ThrowBlock:
        case MountFlyingTakeHit: return FaceSurprised;
        case Dabb: return FaceDabbNFPalm;
        case FUUU: return FaceFUUU;
        case LOL: return FaceSleep1;
        case Cuteness: return FaceCuteness;
        case MeGusta: return FaceMeGusta;
        case PetsPet: return FaceJoyfull;
        default: return isInvertedControls ? FaceSurprised : defaultFace;
    }
}

bool ConfigData::ShouldPlayAnimationFaceFromTorsoAnimation(AnimationNames animation) {
    return IsOneOf(animation, {Furious, Wink, Sleep, WoopWoop, Love, Cheer, FPalm, Dance, Troll, WerewolfExpression,
                               MountFlyingSleep});
}

bool ConfigData::IsAnimationTalkAnimation(AnimationNames face) {
    return IsBetween(FaceContentTalk, face, FaceViciousTalk) || IsBetween(FaceHappyCTalk, face, FaceSeriousCTalk);
}

AnimationNames ConfigData::GetFacialExpressionTalkAnimation(AnimationNames face) {
    // The lettered faces stand in the same order as their talking forms.
    if (IsBetween(FaceHappyC, face, FaceSeriousC))
        return AnimationNames(int(face) + int(FaceHappyCTalk) - int(FaceHappyC));
    switch (face) {
        case FaceHappy: return FaceHappyTalk;
        case FaceSurprised: return FaceSurprisedTalk;
        case FaceTired: return FaceTiredTalk;
        case FaceHoldBreath: return FaceHoldBreathTalk;
        case FaceAngry: return FaceAngryTalk;
        case FaceAngryMutru: return FaceAngryMutruTalk;
        case FaceSad: return FaceSadTalk;
        case FaceSuspicious: return FaceSuspiciousTalk;
        case FaceSerious: return FaceSeriousTalk;
        case FaceVicious: return FaceViciousTalk;
        default: return FaceContentTalk;
    }
}

// --- Eyes

bool ConfigData::ShouldStartBlinkByHeadAnimation(AnimationNames face) {
    return IsBetween(FaceContent, face, FaceAngryMutru) || IsBetween(FaceSerious, face, FaceViciousTalk) ||
           IsBetween(FaceHappyC, face, FaceSeriousCTalk) ||
           IsOneOf(face, {FaceSad, FaceLaugh, FaceSuspicious, FaceGoofySmile, FaceJoyfull, FacePacifier});
}

bool ConfigData::PreventPupilsToGoRight(AnimationNames face, BlockType contactLenses) {
    return IsOneOf(contactLenses, {BlockType::NeckRedRubyAdminFerrow, BlockType::SuitAdminDuskrover}) &&
           IsOneOf(face, {FaceJump2, FaceVicious});
}
bool ConfigData::PreventPupilsToGoUp(AnimationNames face, BlockType contactLenses) {
    return contactLenses == BlockType::CostumeWerewolf ||
           IsOneOf(face, {FaceTired, FaceFurious, FaceHappyF, FaceHappyK, FaceHappyL, FaceGrinF, FaceGrinK, FaceGrinL,
                          FaceLaughF, FaceLaughK, FaceLaughL, FaceSadL, FaceSuspiciousF});
}
bool ConfigData::PreventPupilsToGoDown(AnimationNames face, BlockType contactLenses) {
    return contactLenses == BlockType::CostumeWerewolf ||
           IsOneOf(face, {FaceFurious, FaceDying, FaceHappyK, FaceGrinK, FaceLaughK});
}

// --- Masks

AnimationNames ConfigData::GetSpecialAnimationByMask(BlockType mask, AnimationNames wanted) {
    using enum BlockType;
    const bool isPacifier = IsOneOf(mask, {MaskPacifierPink, MaskPacifierBlue});
    const bool isForBreathing =
        IsOneOf(mask, {MaskSnorkelBlue, MaskSnorkelRed, MaskSnorkelGold, MaskBubbleGum, MaskScubagear,
                       HatHelmetOldDiveSuit, MaskFisherWhistle, MaskSnorkelGreen});
    if (!isPacifier && !isForBreathing) return wanted;
    if (IsAnimationTalkAnimation(wanted)) return FaceHoldBreathTalk;
    return isPacifier ? FacePacifier : FaceHoldBreath;
}
AnimationNames ConfigData::GetSpecialAnimationByFace(BlockType face, AnimationNames wanted) {
    return ShouldChangeHeadAnimationByFace(face) ? wanted : FaceContent;
}
AnimationNames ConfigData::GetSpecialAnimationByFaceAndMask(BlockType face, BlockType mask, AnimationNames wanted) {
    return ShouldChangeHeadAnimationByFace(face) ? GetSpecialAnimationByMask(mask, wanted) : FaceContent;
}

AnimationNames ConfigData::GetWalkByAnimationToPlayerFaceAnimation(BlockType type) {
    return ShouldDoWalkByAnimationToPlayer(type) ? FaceMeGusta : FaceContent;
}
