// A jet race: its finish line, and its gates, which give coins to players who fly through or close by.
#include "client/audio/AudioManager.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Effects.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "engine/draw/ParticleSystem.h"
#include "model/config/rules/Minigames.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/RunRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/SpecialWorldData.h"
#include "model/world/World.h"

void Player::CheckJetRaceFinishLine(Vector2i mapPoint) {
    if (SessionState::world->worldType != WorldType::JetRace || isDead || !myPlayerData) return;
    auto* race = dynamic_cast<JetRaceClientSpecialData*>(myPlayerData->worldClientSpecialData.get());
    if (!race || race->localPlayerFinished || mapPoint.x <= race->finishLineX) return;
    AudioManager::Tell(&AudioManager::StopEventMusic);
    PlaySound(SoundType::JetRaceEnd);
    race->localPlayerFinished = true;
    OutgoingMessages::SendRequestJetRaceFinishedMessage(mapPoint);
}

void Player::CheckJetRaceAwardGate(Vector2i mapPoint) {
    const World& world = *SessionState::world;
    if (world.worldType != WorldType::JetRace || isDead || !myPlayerData) return;
    const float magnet = myPlayerData->GetIsPerkActive(PerksType::JetMagnet) ? PerkData::jetMagnet : 0;
    constexpr float half = tileSize / 2, reachAside = 0.02f, reachUp = 0.11f;
    const Vector2 feet = node->Position().XY();
    // How far the avatar may be from a gate on a neighbouring tile, measured from the gate's middle.
    constexpr float any = std::numeric_limits<float>::infinity();
    struct {
        Vector2i offset;
        float aside, below, above;
    } const around[] = {{{0, 0}, any, any, any},
                        {{0, 1}, any, tileSize + reachUp, any},
                        {{1, 0}, half + reachAside, any, any},
                        {{-1, 0}, half + reachAside, any, any},
                        {{1, 1}, half + reachAside, tileSize, any},
                        {{-1, 1}, half + reachAside, tileSize, any},
                        {{0, -1}, any, any, half}};
    for (const auto& each : around) {
        const Vector2i gate = mapPoint + each.offset;
        const Vector2 way = feet - WorldController::ConvertMapPointToWorldPoint(gate);
        const float aside = each.offset.x > 0 ? -way.x : way.x;
        if (aside > each.aside + magnet || -way.y > each.below + magnet || way.y > each.above + magnet) continue;
        const BlockType block = world.GetBlockType(gate);
        const WorldItem item = world.GetWorldItemData(gate);
        if (!ConfigData::IsBlockJetRaceAwardGate(block) || !item || !item->isAnimationOn) continue;
        return CollectAwardGate(gate, block);
    }
}

void Player::CollectAwardGate(Vector2i gate, BlockType block) {
    const InventoryKey reward(ConfigData::GetJetRaceRewardBlockTypeByAwardGateBlockType(block));
    const PickUpResult result = myPlayerData->CanPlayerPick(reward, ConfigData::GetCoinsByAwardGateBlockType(block));
    if (result == PickUpResult::NotAllowed) return;
    if (result == PickUpResult::StackFull || result == PickUpResult::NoSpace) {
        MessageReading::Notify(*NoticeOf(result), gate);
        return;
    }
    OutgoingMessages::SendJetRaceAwardGateHit(gate);
    ControllerHelper::worldController->DeactivateSpriteAnimation(gate);
    PlaySound(SoundType::PlayerActivatedJetRaceAwardGate, block);
    // Many small pictures of the reward burst out of the gate.
    if (GenericStorage* pictures = ControllerHelper::genericStorage)
        EffectOf(AvatarEffect::AwardGate).look.sprites = {pictures->GetSpriteForUI(reward)};
    PlayEffectAt(AvatarEffect::AwardGate, WorldController::ConvertMapPointToWorldPoint(gate));
}
