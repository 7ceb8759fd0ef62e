// Hits on tiles. A block first absorbs some hits, then loses hit points; after a while without hits it heals. The
// server removes broken blocks.
#include "model/config/Times.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/player/Potions.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using enum BlockType;

namespace {
// These shake even if they are hit without rights.
bool IsBouncy(BlockType type) {
    return ConfigData::IsBlockSpring(type) || type == GuestBook || type == GuestBookAnniversary;
}

// Some potions make the player break blocks faster.
float StrengthOf(const PlayerData& player) {
    return PotionLogic::GetBlockDamageMultiplierForBuffType(PotionAtWork(player));
}

bool IsUsable(BlockType inHand, const PlayerData& player) {
    return !ConfigData::GetIsBlockDurabilityItem(inHand) ||
           player.GetItemDurability({inHand, InventoryItemType::Weapon}) != 0;
}

// The effects of a hit on a tile that can be hit, before any of them happens.
struct Blow {
    TileState left;             // the tile's new state
    bool isUsable = false;      // the item in the hand
    bool takesDamage = false;   // otherwise the block absorbs the hit
    bool switchesItem = false;  // the one on the tile
};
Blow JudgeBlow(const World& world, Vector2i p, LayerType layer, BlockType inHand, const PlayerData& player,
               bool doNotDestroy, DateTime now) {
    const BlockType type = world.GetBlockType(p, layer);
    const auto* vanishing = layer == LayerType::Block ? As<IDisappearingBlock>(world.GetWorldItemData(p)) : nullptr;
    Blow blow{.left = world.GetTileState(p, layer), .isUsable = IsUsable(inHand, player)};
    const bool hasHealed = now > blow.left.lastHitTime.AddSeconds(ConfigData::reviveBlockTime);
    if (blow.isUsable) {
        if (hasHealed) blow.left.hitBuffer = ConfigData::GetHitBuffer(type);
        if (!doNotDestroy) blow.left.hitBuffer--;
        blow.left.lastHitTime = now;
    }
    blow.takesDamage = blow.left.hitBuffer < 0 || (vanishing && !vanishing->controlByFist);
    blow.switchesItem = !blow.takesDamage && (blow.isUsable || ConfigData::GetHitBuffer(type) > 0);
    if (blow.takesDamage && blow.isUsable) {
        if (hasHealed) blow.left.hitsRequired = ConfigData::GetHitsRequired(type);
        blow.left.hitsRequired -= ConfigData::GetHitForceFromWeaponAndBlockClass(type, inHand, StrengthOf(player));
    }
    return blow;
}
}  // namespace

bool World::CanHitBlock(Vector2i p, LayerType layer, const PlayerData* player) const {
    if (!player || !IsMapPointInWorld(p)) return false;
    const BlockType type = GetBlockType(p, layer);
    if (ConfigData::IsBlockBreakableByAnyone(type)) return true;
    const bool hidesBehindLock = layer == LayerType::Block || layer == LayerType::Water;
    if (hidesBehindLock && IsLockDecayedWhenPlayerHitsIt(GetWorldItemData(p), player->playerId)) return true;
    // A negative number means that it can't be broken.
    return ConfigData::GetHitsRequired(type) >= 0 && DoesPlayerHaveRightToModifyMapPoint(p, player, layer);
}

bool World::HitBlock(Vector2i p, LayerType layer, BlockType topArmBlockType, const PlayerData* player,
                     bool isTouchingBlock, bool doNotDestroy) {
    if (!player || !IsMapPointInWorld(p)) return false;
    const BlockType type = GetBlockType(p, layer);
    const bool isBlockLayer = layer == LayerType::Block;
    const bool mayUseItem = isBlockLayer && player == StaticPlayer::playerData;
    if (!CanHitBlock(p, layer, player)) {
        const bool isSwitched = ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type) ||
                                WiringConfigData::IsAnyWiringTrigger(type);
        if (!isBlockLayer || IsBouncy(type) || !isSwitched) presenter.ShakeWithoutDamage(p, layer, isTouchingBlock);
        if (mayUseItem) UseItem(p, topArmBlockType, *player, false);
        return false;
    }

    const DateTime now = BrindleTime::Get();
    const Blow blow = JudgeBlow(*this, p, layer, topArmBlockType, *player, doNotDestroy, now);
    if (!blow.isUsable && !isBlockLayer) return false;
    Layer(layer).states[p] = blow.left;
    if (blow.isUsable && blow.takesDamage) presenter.MakeDamage(p, layer, isTouchingBlock);
    if (blow.isUsable && (blow.takesDamage || !isBlockLayer))
        Layer(layer).healTimes[p] = now.AddSeconds(ConfigData::reviveBlockTime);
    if (blow.switchesItem && mayUseItem) UseItem(p, topArmBlockType, *player, true);

    if (blow.left.hitsRequired < 1) {
        Layer(layer).healTimes.erase(p);
        return true;
    }
    const SeedData* seed = GetSeedDataAt(p);
    return isBlockLayer && type == Tree && blow.isUsable && seed && seed->growthEndTime < now;
}

// --- Healing ---

bool World::IsBlockReviving(Vector2i p, LayerType layer) const { return Layer(layer).healTimes.contains(p); }

bool World::ReviveObjects() {
    const DateTime now = BrindleTime::Get();
    std::size_t healed = 0;
    for (const LayerType layer : {LayerType::Water, LayerType::Block, LayerType::Background, LayerType::Wiring})
        healed += std::erase_if(Layer(layer).healTimes, [&](const auto& entry) {
            const auto& [p, healTime] = entry;
            if (healTime >= now) return false;
            TileState& state = Layer(layer).states[p];
            state.hitsRequired = ConfigData::GetHitsRequired(GetBlockType(p, layer));
            state.hitBuffer = ConfigData::GetHitBuffer(GetBlockType(p, layer));
            state.lastHitTime = now;
            presenter.MakeReviveDamage(p, layer);
            return true;
        });
    return healed > 0;
}
