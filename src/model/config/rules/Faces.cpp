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
struct FaceFor {
    AnimationNames shown, face;
};
constexpr FaceFor facesOfPoses[] = {{Jump, FaceJump1},           {UseRocket, FaceJump1},
                                    {StartFall, FaceJump2},      {Fall, FaceJump2},
                                    {FallParachute, FaceJump2},  {Hit, FaceVicious},
                                    {Shoot, FaceVicious},        {Swim, FaceHoldBreath},
                                    {RockRock, FaceLaugh},       {Surprised, FaceDevastated},
                                    {Dunno, FaceGrin},           {ThumbsUp, FaceGrin},
                                    {Applause, FaceGrin},        {PetsClean, FaceGrin},
                                    {PointForward, FaceHappy},   {Honk, FaceHappy},
                                    {Wave, FaceHappy},           {Waveone, FaceHappy},
                                    {ThisWay, FaceHappy},        {JollyArms, FaceGoofySmile},
                                    {Depressed, FaceSad},        {DepressedLoop, FaceSad},
                                    {Tired, FaceTired},          {TakeHit, FaceSurprised},
                                    {ThrowBlock, FaceSurprised}, {MountFlyingTakeHit, FaceSurprised},
                                    {Dabb, FaceDabbNFPalm},      {FUUU, FaceFUUU},
                                    {LOL, FaceSleep1},           {Cuteness, FaceCuteness},
                                    {MeGusta, FaceMeGusta},      {PetsPet, FaceJoyfull}};
constexpr FaceFor talkingFaces[] = {{FaceHappy, FaceHappyTalk},     {FaceSurprised, FaceSurprisedTalk},
                                    {FaceTired, FaceTiredTalk},     {FaceHoldBreath, FaceHoldBreathTalk},
                                    {FaceAngry, FaceAngryTalk},     {FaceAngryMutru, FaceAngryMutruTalk},
                                    {FaceSad, FaceSadTalk},         {FaceSuspicious, FaceSuspiciousTalk},
                                    {FaceSerious, FaceSeriousTalk}, {FaceVicious, FaceViciousTalk}};
AnimationNames FaceIn(std::span<const FaceFor> table, AnimationNames shown, AnimationNames otherwise) {
    const auto row = std::ranges::find(table, shown, &FaceFor::shown);
    return row == table.end() ? otherwise : row->face;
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
    if (animation == SleepInBed) return currentFrameNumber >= 1 && currentFrameNumber <= 10 ? FaceSleep1 : FaceSleep2;
    return FaceIn(facesOfPoses, animation, isInvertedControls ? FaceSurprised : defaultFace);
}

bool ConfigData::ShouldPlayAnimationFaceFromTorsoAnimation(AnimationNames animation) {
    return IsOneOf(animation, {Furious, Wink, Sleep, WoopWoop, Love, Cheer, FPalm, Dance, Troll, WerewolfExpression,
                               MountFlyingSleep});
}

bool ConfigData::IsAnimationTalkAnimation(AnimationNames face) {
    return IsBetween(FaceContentTalk, face, FaceViciousTalk) || IsBetween(FaceHappyCTalk, face, FaceSeriousCTalk);
}

AnimationNames ConfigData::GetFacialExpressionTalkAnimation(AnimationNames face) {
    // The lettered faces are in the same order as their talking forms.
    if (IsBetween(FaceHappyC, face, FaceSeriousC))
        return AnimationNames(int(face) + int(FaceHappyCTalk) - int(FaceHappyC));
    return FaceIn(talkingFaces, face, FaceContentTalk);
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
