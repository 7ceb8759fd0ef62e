#include "model/world/HitRules.h"

#include "model/config/NotificationType.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/Puzzles.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Containers.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Pets.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/world/LockAccess.h"
#include "model/world/World.h"

namespace {
using enum NotificationType;

constexpr HitVerdict goOn{};
HitVerdict Refuse(std::optional<NotificationType> notice = {}) { return {true, notice}; }
HitVerdict Refuse(NotificationType notice, bool isTold) {
    return Refuse(isTold ? std::optional(notice) : std::nullopt);
}

// Only its owner can take a pet away, or an administrator who is editing the world. `hindrance` is the reason why it
// doesn't fit into the inventory.
HitVerdict JudgePet(const World& world, Vector2i mapPoint, const IPet& pet, const PlayerData& player,
                    std::optional<NotificationType> hindrance) {
    const bool mayTouchPets = world.DoesPlayerHaveRightInteractPet(&player);
    const HitVerdict fits = hindrance ? Refuse(*hindrance, mayTouchPets) : goOn;
    if (ConfigData::IsAdminEditing(player)) return fits;
    // Where a beginner's lock has decayed, guests can dig, too.
    if (!world.DoesPlayerHaveRightToModifyItemData(mapPoint, &player) &&
        !world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, &player))
        return goOn;
    if (pet.ownerPlayerID != player.playerId) return Refuse(NoRights);
    return pet.isAtAdventure && mayTouchPets ? Refuse(WaitPetAdventureEnd) : fits;
}

// For blocks that return to the inventory when they break.
HitVerdict JudgeReturningItem(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player) {
    const WorldItem item = world.GetWorldItemData(mapPoint);
    if (ConfigData::IsBlockLock(blockType) && world.IsLockDecayedWhenPlayerHitsIt(item, player.playerId)) return goOn;
    if (ConfigData::IsBlockLockWorld(blockType) && world.DoesWorldContainUntradeableBlocks() &&
        world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, &player, LayerType::Background))
        return Refuse(RemoveUntradeableItems);
    const auto hindrance = NoticeOf(player.CanPlayerPick(InventoryKey(blockType), 1));
    if (const IPet* pet = As<IPet>(item)) return JudgePet(world, mapPoint, *pet, player, hindrance);
    return hindrance ? Refuse(*hindrance, world.DoesPlayerHaveRightToModifyItemData(mapPoint, &player)) : goOn;
}

bool HasPoints(const World& world, Vector2i mapPoint) {
    const auto* recycler = As<IRecycler>(world.GetWorldItemData(mapPoint));
    return recycler && recycler->recycledPoints > 0;
}

// What is lost with the block, even if the block itself is returned, and can't be taken out first.
std::optional<NotificationType> WarningOfLoss(const World& world, Vector2i mapPoint, BlockType blockType) {
    if (ConfigData::IsBlockOnlyRatingBoard(blockType)) return RatingBoardWarning;
    if (ConfigData::IsBlockPuzzlePiece(blockType) && world.DoesBreakingDestroyPuzzle(mapPoint, blockType))
        return FossilWarning;
    return HasPoints(world, mapPoint) ? std::optional(RecyclerWarning) : std::nullopt;
}

// Where a lock is open to everybody, guests can build, too. But they can't destroy what its owner has collected.
bool IsGuestsLoss(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player) {
    const auto* book = As<IGuestBook>(world.GetWorldItemData(mapPoint));
    const bool holdsRatings = blockType == BlockType::RatingBoard && world.amountOfRatingBoardsInWorld == 1 &&
                              !world.worldRatings.empty(),
               holdsWords = book && book->GetEntryCount() > 0;
    if (!holdsRatings && !holdsWords && !HasPoints(world, mapPoint)) return false;
    std::shared_ptr<const LockData> lock = world.GetLockSmallWhichLockAreaContainsMapPoint(mapPoint);
    if (!lock) lock = world.lockWorldDataHelper;
    return lock && !HasSomeAccess(world, *lock, player) && !ConfigData::IsAdminEditing(player);
}

// Whether the hit has done more than use up the hits that the block absorbs.
bool HasDamaged(const World& world, Vector2i mapPoint, LayerType layer, const PlayerData* hitter) {
    if (!world.CanHitBlock(mapPoint, layer, hitter)) return false;
    const WorldItem item = layer == LayerType::Block ? world.GetWorldItemData(mapPoint) : nullptr;
    const auto* vanishing = As<IDisappearingBlock>(item);
    return world.GetTileState(mapPoint, layer).hitBuffer < 0 || (vanishing && !vanishing->controlByFist);
}

// Many placed items react to everybody's hits; the others sound as hard as a wall.
bool IsHardToOthers(BlockType type) {
    return ConfigData::IsBlockSpring(type) || (!ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type) &&
                                               !WiringConfigData::IsAnyWiringTrigger(type));
}
}  // namespace

HitVerdict JudgeHit(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player) {
    if (world.GetBlockType(mapPoint) != blockType) return goOn;
    if (const WorldItem item = world.GetWorldItemData(mapPoint); item && item->GetIsSomethingIn())
        return Refuse(MustBeEmpty, world.DoesPlayerHaveRightToModifyItemData(mapPoint, &player));
    if (ConfigData::GetShouldGiveBlockBackIntoInventory(blockType))
        if (const HitVerdict verdict = JudgeReturningItem(world, mapPoint, blockType, player); verdict.isRefused)
            return verdict;
    const bool mayModify = world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, &player, LayerType::Background);
    if (mayModify && IsGuestsLoss(world, mapPoint, blockType, player)) return Refuse(NoRights);
    return {false, mayModify ? WarningOfLoss(world, mapPoint, blockType) : std::nullopt};
}

HitAppearance AppearanceOfHit(const World& world, Vector2i mapPoint, LayerType layer, BlockType blockType,
                              const PlayerData* hitter, int hitsBefore) {
    const std::string hitterId = hitter ? hitter->playerId : "";
    const bool isLock = ConfigData::IsBlockLock(blockType);
    const WorldItem item = world.GetWorldItemData(mapPoint);
    const auto& worldLock = world.lockWorldDataHelper;
    if (!isLock && ConfigData::GetHitsRequired(blockType) >= 0 &&
        (ConfigData::IsBlockBreakableByAnyone(blockType) || !worldLock || worldLock->playerWhoOwnsLockId == hitterId))
        return {HasDamaged(world, mapPoint, layer, hitter) ? HitLook::Full : HitLook::Nothing};
    if (isLock && world.IsLockDecayedWhenPlayerHitsIt(item, hitterId)) {
        const bool isHurt = layer == LayerType::Block && world.GetTileState(mapPoint).hitsRequired < hitsBefore;
        return {isHurt ? HitLook::Full : HitLook::Nothing};
    }
    const LockData* lock = isLock ? As<LockData>(item) : nullptr;
    const bool isOwnLock = lock && lock->playerWhoOwnsLockId == hitterId && blockType != BlockType::LockClan;
    if (world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, hitter, layer))
        return {isOwnLock ? HitLook::Full : HitLook::Sound};
    const bool isHard = layer != LayerType::Block || IsHardToOthers(blockType);
    return {isHard ? HitLook::Indestructible : HitLook::Sound, true};
}

std::string OwnerToName(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player) {
    if (ConfigData::IsBlockBonusBox(blockType) || ConfigData::IsBlockBonusBoxVIP(blockType) ||
        blockType == BlockType::SaunaStove || ConfigData::ShouldHitActivateLockedBlockAnimation(blockType) ||
        HasDamaged(world, mapPoint, LayerType::Block, &player))
        return "";
    const WorldItem item = world.GetWorldItemData(mapPoint);
    if (item && WiringConfigData::IsAnyWiringTrigger(item->blockType) &&
        WiringConfigData::CanAnyoneUseWiringTrigger(item))
        return "";
    if (const auto area = world.GetLockSmallWhichLockAreaContainsMapPoint(mapPoint)) {
        if (item && world.DoesPlayerHaveRightToModifyItemDataByMinorRightsLockSmall(*area, mapPoint, player)) return "";
    } else if (item && world.DoesPlayerHaveRightToModifyItemDataByMinorRightsLockWorld(mapPoint, player)) {
        return "";
    }
    return world.GetOwnerOfTheMapPoint(mapPoint);
}
