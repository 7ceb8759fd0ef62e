// Digging. A swing is shown and reported to the server at once, and counted in the client's copy of the world when it
// lands; the block disappears when the server says so. Other players' hits arrive as messages and are counted here,
// too, so that all clients agree.
#include "model/config/rules/Hits.h"

#include "client/avatar/Player.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "features/rewards/Rewards.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/world/HitRules.h"
#include "model/world/World.h"

namespace {
// A hit lands a moment after the swing, and a window may have opened in between.
void TellOfHit(NotificationType type, Vector2i mapPoint, const NotificationController::Parameters& parameters = {}) {
    if (RootUI::IsWorldOnTop()) MessageReading::Notify(type, mapPoint, parameters);  // otherwise the next hit tells
}

// Hits go through these blocks to what is behind them; only administrators can hit characters.
bool ShouldHitThrough(BlockType type) {
    using enum BlockType;
    constexpr BlockSet always{BonusGrandPrize, TutorialBot, TutorialQuestNPC, LabBackground1HitThrough,
                              LabBackground4HitThrough};
    constexpr BlockSet characters{QuestNPC, DailyQuestNPC, VendorNPC, InfoNPC};
    const PlayerData* player = StaticPlayer::playerData.Get();
    return always.Contains(type) || (characters.Contains(type) && !(player && player->IsPlayerCurrentlyAdmin()));
}

// Items that can be switched by wires make a sound even if the hit doesn't damage them.
bool AnswersUnharmed(const World& world, Vector2i mapPoint, BlockType type, const PlayerData* hitter) {
    return WiringConfigData::IsWiringWireableItem(type) && world.GetWiringItemData(mapPoint) &&
           world.CanHitBlock(mapPoint, LayerType::Block, hitter);
}

bool IsInReach(const World& world, Vector2i mapPoint, Vector2i avatar, BlockType tool) {
    return world.IsMapPointInWorld(mapPoint) &&
           World::IsMapPointNearEnough(mapPoint, avatar, ConfigData::GetBlockRange(tool, world.ruleWeaponAllowedRange));
}
}  // namespace

// --------------------------------------------------------------------------------------------------- the own player

bool WorldController::MineBlockWithTool(const BlockHit& hit, LayerType layer) {
    const Vector2i mapPoint = hit.mapPoint;
    if (!IsInReach(*world, mapPoint, player->GetPlayerMapPointForServer(), hit.toolBlockType)) return false;
    const BlockType type = world->GetBlockType(mapPoint, layer);
    if (type == BlockType::None || ShouldHitThrough(type)) return false;
    // The wall behind an entrance can be dug, the entrance can't.
    if (type == BlockType::EntrancePortal && world->GetBlockBackgroundType(mapPoint) != BlockType::None) return false;
    PlayerData* record = StaticPlayer::playerData.Get();
    if (layer == LayerType::Wiring && !(record && record->IsWiringToolEquipped())) return false;

    DoGenericBlockHit({hit, layer, type, player->GetTopArmBlockType(), record, true});
    OutgoingMessages::SendHitBlockMessage(mapPoint, layer, hit.doNotDestroy);
    return true;
}

void WorldController::RemoteMineBlock(Vector2i mapPoint, BlockType topArmBlockType, PlayerData* hitter, LayerType layer,
                                      bool doNotDestroy) {
    const BlockType type = world->GetBlockType(mapPoint, layer);
    if (type == BlockType::None || (layer == LayerType::Wiring && !IsWiringBlockActive(mapPoint))) return;
    BlockHit hit;
    hit.mapPoint = mapPoint;
    hit.timeToWait = ConfigData::timeToWaitHitEffectForBlocksServer;
    hit.doNotDestroy = doNotDestroy;
    DoGenericBlockHit({hit, layer, type, topArmBlockType, hitter, false});
}

// ------------------------------------------------------------------------------------------------------- the landing

void WorldController::DoGenericBlockHit(const HitInProgress& hit) {
    if (hit.blockType == BlockType::Tree) ShakeTree(hit.mapPoint, ConfigData::touchBlockShakeTime);
    CallLater(hit.timeToWait, [this, hit] { ShowHitAt(hit, LandHit(hit)); });
}

bool WorldController::LandHit(const HitInProgress& hit) {
    const Vector2i mapPoint = hit.mapPoint;
    PlayerData* hitter = hit.hitter.Get();
    if (hit.isLocalPlayer && hitter && RootUI::IsWorldOnTop()) DailyBonusUI::OpenBox(mapPoint);  // hits open the box
    const int hitsBefore = world->GetTileState(mapPoint, hit.layer).hitsRequired;
    const bool isWornOut = hitter && ConfigData::GetIsBlockDurabilityItem(hit.topArmBlockType) &&
                           hitter->GetItemDurability(InventoryKey(hit.topArmBlockType)) == 0;

    if (hit.isLocalPlayer && isWornOut) {
        TellOfHit(NotificationType::WeaponBroken, mapPoint, {std::to_string(int(hit.topArmBlockType))});
    } else if (hit.isLocalPlayer && hitter) {
        const HitVerdict verdict = JudgeHit(*world, mapPoint, hit.blockType, *hitter);
        if (verdict.notice) TellOfHit(*verdict.notice, mapPoint);
        if (verdict.isRefused) {
            ShakeWithoutDamage(mapPoint, LayerType::Block);
            HitBlockEffect(hit, HitSound::Indestructible, false);
            return false;
        }
    }

    // A broken block stays until the server confirms it.
    if (world->HitBlock(mapPoint, hit.layer, hit.topArmBlockType, hitter, hit.isTouchingBlock, hit.doNotDestroy))
        return true;
    if (isWornOut) {
        ShakeWithoutDamage(mapPoint, LayerType::Block);
        HitBlockEffect(hit, HitSound::BrokenWeapon, false);
        return false;
    }
    const HitAppearance appearance = AppearanceOfHit(*world, mapPoint, hit.layer, hit.blockType, hitter, hitsBefore);
    if (appearance.isForeign && hit.isLocalPlayer && hitter) NameOwner(mapPoint, hit.blockType, *hitter);
    switch (appearance.look) {
        case HitLook::Nothing:
            if (hit.layer == LayerType::Block && AnswersUnharmed(*world, mapPoint, hit.blockType, hitter))
                HitBlockEffect(hit, HitSound::Material, false);
            break;
        case HitLook::Full: HitBlockEffect(hit, HitSound::Material, true); break;
        case HitLook::Sound: HitBlockEffect(hit, HitSound::Material, false); break;
        case HitLook::Indestructible: HitBlockEffect(hit, HitSound::Indestructible, false); break;
    }
    return false;
}

// Tells new players whose land it is.
void WorldController::NameOwner(Vector2i mapPoint, BlockType blockType, const PlayerData& record) {
    if (record.isTutorialQuestsCompleted ||
        !ConfigData::IsOptionsMenuWorldInfoVisibleForWorldType(record.currentWorldType))
        return;
    const std::string owner = OwnerToName(*world, mapPoint, blockType, record);
    if (!owner.empty()) TellOfHit(NotificationType::LockedBy, mapPoint, {owner});
}
