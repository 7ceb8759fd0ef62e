#include "client/avatar/PotionLogic.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "model/data/Recipes.h"
#include "model/player/PlayerData.h"
#include "model/player/Potions.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;
constexpr BlockSet otherDrinks{PotionHealing,           PotionSpeechBubbleElf,           PotionWarpToExit,
                               PotionWarpToKey,         PotionCureLycanthropy,           PotionSpeechBubbleOrc,
                               PotionSpeechBubbleSanta, PotionSpeechBubbleCrescentTongue};

void Show(BlockType potion, Player& avatar) {
    if (!PotionLogic::HasAura(potion) && !otherDrinks.Contains(potion)) return;
    avatar.DoUsePotionEffect(potion);
    if (potion == PotionHealing) avatar.DoUsePotionExtraEffect();
    if (PotionLogic::HasAura(potion)) avatar.ActivatePotionEffect(potion);
}
}  // namespace

bool PotionLogic::HasAura(BlockType potion) {
    constexpr BlockSet potions{PotionDamageBlocks, PotionDamageFighting, PotionDamageFightingNetherMiniboss1,
                               PotionDamageBlocksElixirOfFlame};
    return potions.Contains(potion);
}

bool PotionLogic::CanUsePotion(const PotionData* potion, NotificationType& refusal) {
    refusal = NotificationType::CannotUsePotion;
    if (!potion || !StaticPlayer::playerData) return false;
    const Player* avatar = LocalAvatar();
    const std::optional<NotificationType> reason =
        !avatar || avatar->isDead
            ? NotificationType::NotAllowedToUseNow
            : ReasonAgainst(*potion, *StaticPlayer::playerData, *ControllerHelper::worldController->world);
    refusal = reason.value_or(refusal);
    return !reason;
}

void PotionLogic::UsePotion(const PotionData& potion, const BSONObject& reply) {
    Player* avatar = LocalAvatar();
    if (avatar) Show(potion.resultBlockType, *avatar);
    const BSONValue* health = reply.Find(NetStrings::HealthBarValue);  // only for healing potions
    if (!health || !StaticPlayer::playerData) return;
    StaticPlayer::playerData->HealPlayer(health->int32Value());
    if (avatar) avatar->ShowHealthBar();
}

void PotionLogic::UsePotionOnRemote(const PotionData& potion, Player& avatar) { Show(potion.resultBlockType, avatar); }

void PotionLogic::ResetPotionEffect(BlockType potion) {
    Player* avatar = LocalAvatar();
    if (!avatar || !HasAura(potion)) return;
    avatar->DeactivatePotionEffect();
    AudioManager::Play(SoundType::PotionEffectEnd, potion);
}
