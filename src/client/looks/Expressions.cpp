// Faces and gestures that players choose.
#include "model/config/Expressions.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "model/config/Avatar.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

void Player::ChangeDefaultFaceAnimation(int index) {
    if (!myPlayerData) return;
    myPlayerData->defaultFaceAnimationIndex = index;
    SetFacialExpression(ConfigData::GetFaceAnimation(index), 0);
}

void Player::DoFaceExpression(int index) { DoFaceExpression(ConfigData::GetFaceAnimation(index)); }
void Player::DoFaceExpression(AnimationNames animation) {
    SetFacialExpression(animation, ConfigData::keepFaceExpressionOnTime);
}

void Player::DoBodyExpression(int index) { DoBodyExpression(ConfigData::GetBodyExpression(index)); }
void Player::DoBodyExpression(AnimationNames animation) {
    const PlayerData* own = StaticPlayer::playerData;
    if (!own || !myPlayerData) return;
    if (ConfigData::IsPlayerCostumeBodyExpressionAnimation(animation)) {
        if (animation != ConfigData::GetPlayerCostumeBodyExpressionAnimation(own->playerCostumeType)) return;
        PlayMainAnimation(animation);
        if (own->playerCostumeType == PlayerCostumeType::Werewolf)
            TellAndPlaySound(SoundType::PlayerCostumeWerewolfBodyExpression, BlockType::None);
        return;
    }
    if (IsExpressionAllowed(animation)) PlayMainAnimation(animation);
}

// By level, by purchase, for staff, or because everybody may use it.
bool Player::IsExpressionAllowed(AnimationNames animation) const {
    using enum AnimationNames;
    const ConfigData::ExpressionConfig* expression = ConfigData::FindFacialExpression(animation);
    if (!expression) return false;
    const PlayerData& own = *StaticPlayer::playerData;
    const int needed = expression->experienceNeeded;
    return ConfigData::HasReachedLevel(*myPlayerData, needed) || own.playerAdminStatus > AdminStatus::None ||
           animation == Depressed || animation == Dance ||
           (animation == FUUU && fishingState == FishingState::FishMiniGame) || own.IsExpressionBought(animation);
}
