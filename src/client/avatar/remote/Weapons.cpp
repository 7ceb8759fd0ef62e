#include "client/avatar/remote/Weapons.h"

#include "client/audio/SoundType.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/WornItems.h"
#include "model/player/Condition.h"
#include "model/player/StaticPlayer.h"

bool Weapons::IsBroken(BlockType weapon) {
    const PlayerData* me = StaticPlayer::playerData;
    return me && ::IsBroken(*me, weapon);
}

void Weapons::ShowBroken(BlockType weapon, Vector2i mapPoint) {
    MessageReading::Notify(NotificationType::WeaponBroken, mapPoint, {std::to_string(int(weapon))});
    if (const Player* mine = LocalAvatar()) mine->PlaySound(SoundType::BlockTakeHitWeaponBroken, weapon);
}

int Weapons::Speak(BlockType weapon, Vector2i mapPoint) {
    if (!ConfigData::ShouldCauseRandomHitText(weapon)) return -1;
    const int index = ConfigData::GetRandomHitTextIndex(weapon);
    const std::string text = ConfigData::GetRandomHitText(weapon, index);
    NotificationController* notes = ControllerHelper::notificationController;
    return !text.empty() && notes && notes->MakeRandomHitTextNotification(mapPoint, text, weapon) ? index : -1;
}
