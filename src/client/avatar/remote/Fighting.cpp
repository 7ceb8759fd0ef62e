// Strikes of the local player at others: finds the target, checks whether the two may fight, and shows the hit at once.
// The server decides about the damage.
#include "client/audio/SoundType.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Strike.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/avatar/remote/Weapons.h"
#include "client/looks/CharacterRenderOrderController.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/world/WorldController.h"
#include "features/moderation/Moderation.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/StaffRequests.h"
#include "model/world/World.h"

namespace {
bool MayBeStruck(const Player& other) {
    const Player* mine = LocalAvatar();
    return !other.isPortalAnimationActive && other.GetCurrentAnimation() != AnimationNames::Dying &&
           other.node->IsActive() && (!mine || MayFight(*mine, other));
}

// The player nearest to the finger, among those around the tile. Avatars that are drawn beside their true place, to
// keep them apart, are touched where they are drawn.
const NetworkPlayer* NearestTo(Vector2 touch, Vector2i aimed, bool isHitting) {
    const NetworkPlayer* nearest = nullptr;
    float least = ConfigData::playerMaxTouchDistance;
    for (const NetworkPlayer& each : NetworkPlayers::otherPlayers) {
        if (!each.playerScript) continue;
        const Player& avatar = *each.playerScript;
        const Vector2i tiles = avatar.currentPlayerMapPoint - aimed;
        if (std::abs(tiles.x) > 1 || std::abs(tiles.y) > 1) continue;
        const Vector2 middle{0, CharacterController2D::bodySize.y / 2 + 0.02f};
        const Vector2 way = touch - CharacterRenderOrderController::SeenPlaceOf(avatar) - middle;
        const float distance = way.Length();
        if (distance > least || (nearest && distance == least) ||
            std::abs(way.x) > ConfigData::playerMaxTouchXAxelDistance || (isHitting && !MayBeStruck(avatar)))
            continue;
        least = distance;
        nearest = &each;
    }
    return nearest;
}

// The nearest player on the tile, as seen from the avatar. On its own tile, nobody behind its back.
const NetworkPlayer* FirstAhead(const Strike& strike) {
    const NetworkPlayer* first = nullptr;
    float least = 0;
    for (const NetworkPlayer& each : NetworkPlayers::otherPlayers) {
        if (!each.playerScript || each.playerScript->currentPlayerMapPoint != strike.aimed) continue;
        const float way = strike.WayAheadTo(each.playerScript->GetPlayerCenterPoint());
        if ((strike.fromTile == strike.aimed && way <= 0) || (first && way >= least) ||
            !MayBeStruck(*each.playerScript))
            continue;
        least = way;
        first = &each;
    }
    return first;
}

StrikeTarget::Answer StrikePlayer(const Strike& strike) {
    using enum StrikeTarget::Answer;
    const auto& [aimed, weapon, touch, from, fromTile, facing] = strike;
    if (!MayStrikePlayerAt(aimed, weapon)) return Passes;
    const NetworkPlayer* target = touch ? NearestTo(*touch, aimed, true) : FirstAhead(strike);
    if (!target) return Passes;
    Player& avatar = *target->playerScript;
    avatar.DoTakeHitEffect(weapon);
    if (Weapons::IsBroken(weapon)) {
        Weapons::ShowBroken(weapon, aimed);
        avatar.SetPlayerAllHueSatBright(ConfigData::playerTakeHitHueSatBright);
        avatar.PlaySound(SoundType::BlockTakeHitExtraAudio, weapon);
        avatar.PlaySound(SoundType::GotHitFromOtherPlayer);
        OutgoingMessages::SendHitAirMessage(aimed);
        return Struck;
    }
    OutgoingMessages::SendHitOtherPlayerMessage(aimed, target->clientId, Weapons::Speak(weapon, aimed));
    const PlayerData* me = StaticPlayer::playerData;
    if (weapon == BlockType::WeaponAdminBanHammer && me && me->IsPlayerCurrentlyAdmin())
        OutgoingMessages::BanAndKickPlayerFromGameByHammer(target->clientId, BanHammer::seconds);
    return Struck;
}
const StrikeTarget ENTRY{StrikeTarget::Rank::Player, StrikePlayer};
}  // namespace

std::string NetworkPlayers::GetNearEnoughPlayerIdFromTouchPosition(Vector2 touch, Vector2i aimed) {
    const NetworkPlayer* nearest = NearestTo(touch, aimed, false);
    return nearest ? nearest->clientId : "";
}
