// The local player strikes another one: who is meant, whether the two may fight, and what is seen at once. The server
// decides what it does.
#include "client/audio/SoundType.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/avatar/remote/Weapons.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/world/WorldController.h"
#include "features/events/Events.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/StaffRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
// Everybody may strike everybody, but where factions battle only enemies.
bool MayFight(const Player& other) {
    const Player* mine = LocalAvatar();
    if (other.isPortalAnimationActive || other.GetCurrentAnimation() == AnimationNames::Dying ||
        !other.node->IsActive())
        return false;
    const World* world = SessionState::world;
    if (!mine || !world || !other.myPlayerData || !mine->myPlayerData) return true;
    BlockType myLock = BlockType::None, theirLock = BlockType::None;
    if (world->GetBattleState(mine->currentPlayerMapPoint, &myLock) == BattleState::Off ||
        world->GetBattleState(other.currentPlayerMapPoint, &theirLock) == BattleState::Off)
        return true;
    const ClanFaction ours = mine->myPlayerData->clanFaction, theirs = other.myPlayerData->clanFaction;
    if (!ConfigData::CanFactionUseBlock(myLock, ours) || !ConfigData::CanFactionUseBlock(theirLock, theirs))
        return false;
    if (!ConfigData::IsBlockFactionLock(myLock)) return true;
    return theirs != ClanFaction::None && ours != ClanFaction::None && ours != theirs &&
           ConfigData::IsBlockFactionLock(theirLock);
}

// The one nearest to the finger, of those around the tile.
const NetworkPlayer* NearestTo(Vector2 touch, Vector2i aimed, bool isHitting) {
    const NetworkPlayer* nearest = nullptr;
    float least = ConfigData::playerMaxTouchDistance;
    for (const NetworkPlayer& each : NetworkPlayers::otherPlayers) {
        if (!each.playerScript) continue;
        const Player& avatar = *each.playerScript;
        const Vector2i tiles = avatar.currentPlayerMapPoint - aimed;
        if (std::abs(tiles.x) > 1 || std::abs(tiles.y) > 1) continue;
        const Vector2 way = touch - avatar.GetPlayerCenterPoint() - Vector2{0, 0.02f};
        const float distance = way.Length();
        if (distance > least || (nearest && distance == least) ||
            std::abs(way.x) > ConfigData::playerMaxTouchXAxelDistance || (isHitting && !MayFight(avatar)))
            continue;
        least = distance;
        nearest = &each;
    }
    return nearest;
}

// The first one on the tile as seen from the avatar; on its own tile nobody behind its back.
const NetworkPlayer* FirstAhead(PlayerDirection facing, Vector2 hitter, Vector2i hitterMapPoint, Vector2i aimed) {
    const float sign = facing == PlayerDirection::Right ? 1.0f : -1.0f;
    const NetworkPlayer* first = nullptr;
    float least = 0;
    for (const NetworkPlayer& each : NetworkPlayers::otherPlayers) {
        if (!each.playerScript || each.playerScript->currentPlayerMapPoint != aimed) continue;
        const float way = (each.playerScript->GetPlayerCenterPoint().x - hitter.x) * sign;
        if ((hitterMapPoint == aimed && way <= 0) || (first && way >= least) || !MayFight(*each.playerScript)) continue;
        least = way;
        first = &each;
    }
    return first;
}

bool Strike(const NetworkPlayer* target, Vector2i aimed, BlockType weapon) {
    if (!target) return false;
    Player& avatar = *target->playerScript;
    avatar.DoTakeHitEffect(weapon);
    if (Weapons::IsBroken(weapon)) {
        Weapons::ShowBroken(weapon, aimed);
        avatar.SetPlayerAllHueSatBright(ConfigData::playerTakeHitHueSatBright);
        avatar.PlaySound(SoundType::BlockTakeHitExtraAudio, weapon);
        avatar.PlaySound(SoundType::GotHitFromOtherPlayer);
        OutgoingMessages::SendHitAirMessage(aimed);
        return true;
    }
    OutgoingMessages::SendHitOtherPlayerMessage(aimed, target->clientId, Weapons::Speak(weapon, aimed));
    const InventoryControl* drawer = MessageReading::Drawer();
    const PlayerData* me = StaticPlayer::playerData;
    if (weapon == BlockType::WeaponAdminBanHammer && me && me->IsPlayerCurrentlyAdmin() && drawer)
        OutgoingMessages::BanAndKickPlayerFromGameByHammer(target->clientId, drawer->GetBanDuration());
    return true;
}

// --- The creature of the world's event

bool StrikeSpirit(Vector2i aimed, BlockType weapon, WorldRandomEventType type) {
    using enum WorldRandomEventType;
    constexpr std::pair<WorldRandomEventType, void (*)(Vector2i)> requests[] = {
        {EasterEggHunt, OutgoingMessages::SendHitEventEasterEggMessage},
        {HalloweenSpirits, OutgoingMessages::SendHitSpiritMessage},
        {XmasSnowflakes, OutgoingMessages::SendHitXmasSnowflakeMessage},
        {ValentinesDay, OutgoingMessages::SendHitValentinesFloatingHeartMessage},
        {SuperHero, OutgoingMessages::SendHitSuperHeroBlueParticleMessage},
        {ChineseNewYear, OutgoingMessages::SendHitChineseNewYearLanternMessage}};
    ControllerHelper::worldController->spirit->DoTakeHitEffect(weapon);
    for (const auto& [event, send] : requests)
        if (event == type) send(aimed);
    return true;
}
}  // namespace

std::string NetworkPlayers::GetNearEnoughPlayerIdFromTouchPosition(Vector2 touch, Vector2i aimed) {
    const NetworkPlayer* nearest = NearestTo(touch, aimed, false);
    return nearest ? nearest->clientId : "";
}
bool NetworkPlayers::HitOtherPlayer(Vector2 touch, Vector2i aimed, BlockType weapon) {
    return Strike(NearestTo(touch, aimed, true), aimed, weapon);
}
bool NetworkPlayers::HitOtherPlayerByButton(PlayerDirection facing, Vector2 hitter, Vector2i hitterMapPoint,
                                            Vector2i aimed, BlockType weapon) {
    return Strike(FirstAhead(facing, hitter, hitterMapPoint, aimed), aimed, weapon);
}

bool NetworkPlayers::HitSpirit(Vector2 touch, Vector2i aimed, BlockType weapon, WorldRandomEventType type) {
    const Vector2 place = ControllerHelper::worldController->spirit->node->Position().XY();
    return (place - touch).Length() <= ConfigData::playerMaxTouchDistance && StrikeSpirit(aimed, weapon, type);
}
bool NetworkPlayers::HitSpiritByButton(PlayerDirection facing, Vector2 hitter, Vector2i hitterMapPoint, Vector2i aimed,
                                       BlockType weapon, WorldRandomEventType type) {
    const Spirit& spirit = *ControllerHelper::worldController->spirit;
    const float way = spirit.node->Position().x - hitter.x;
    const bool isAhead = facing == PlayerDirection::Right ? way > 0 : way < 0;
    return spirit.GetCurrentMapPoint() == aimed && (hitterMapPoint != aimed || isAhead) &&
           StrikeSpirit(aimed, weapon, type);
}
