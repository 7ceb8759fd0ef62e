// The faces that an avatar shows: chosen by the player, or caused by the body's animation or a mask. Faces and body
// expressions are also identified by their index in the two lists.
#pragma once
#include <array>

#include "model/config/AvatarTypes.h"
#include "model/config/rules/BlockSets.h"

enum class PlayerCostumeType : std::int32_t;

namespace ConfigData {
#include "model/config/rules/Faces.def"

// --- The lists that players choose from
extern const std::array<AnimationNames, 45> faceAnimations;
extern const std::array<AnimationNames, 27> bodyExpressions;
inline constexpr auto defaultFaceAnimation = AnimationNames::FaceHappy,
                      defaultBodyExpression = AnimationNames::RockRock;
AnimationNames GetFaceAnimation(std::int32_t index);        // the default for an index outside
std::int32_t GetIndexOfFaceAnimation(AnimationNames face);  // -1 if it isn't in the list
inline bool IsFaceAnimation(AnimationNames animation) { return GetIndexOfFaceAnimation(animation) >= 0; }
AnimationNames GetBodyExpression(std::int32_t index);
std::int32_t GetIndexOfBodyExpression(AnimationNames animation);
inline bool IsBodyExpression(AnimationNames animation) { return GetIndexOfBodyExpression(animation) >= 0; }
AnimationNames GetPlayerCostumeBodyExpressionAnimation(PlayerCostumeType costume);
constexpr bool IsPlayerCostumeBodyExpressionAnimation(AnimationNames animation) {
    return animation == AnimationNames::WerewolfExpression;
}

// --- The face that goes with the body, and its talking form
AnimationNames GetAnimationDefaultFacialExpression(AnimationNames animation, AnimationNames defaultFace,
                                                   bool isInvertedControls, std::int32_t currentFrameNumber);
bool ShouldPlayAnimationFaceFromTorsoAnimation(AnimationNames animation);  // the body's animation includes the face
bool IsAnimationTalkAnimation(AnimationNames face);
AnimationNames GetFacialExpressionTalkAnimation(AnimationNames face);
constexpr AnimationNames GetLaserFromEyesFaceAnimation() { return AnimationNames::FaceFurious; }

// --- Eyes: when they blink, and where the pupils cannot go
bool ShouldStartBlinkByHeadAnimation(AnimationNames face);
bool PreventPupilsToGoRight(AnimationNames face, BlockType contactLenses);
bool PreventPupilsToGoUp(AnimationNames face, BlockType contactLenses);
bool PreventPupilsToGoDown(AnimationNames face, BlockType contactLenses);

// --- Masks and worn faces
AnimationNames GetSpecialAnimationByMask(BlockType mask, AnimationNames wanted);
AnimationNames GetSpecialAnimationByFace(BlockType face, AnimationNames wanted);
AnimationNames GetSpecialAnimationByFaceAndMask(BlockType face, BlockType mask, AnimationNames wanted);

AnimationNames GetWalkByAnimationToPlayerFaceAnimation(BlockType type);
}  // namespace ConfigData
