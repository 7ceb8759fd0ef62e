#include "client/world/Wrench.h"

#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/world/WorldController.h"
#include "features/containers/Containers.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/BlockSet.h"
#include "model/world/LockAccess.h"
#include "model/world/WiringConfigData.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
using enum BlockType;
using enum Use;

template <BlockType... types>
bool Is(BlockType type) {
    static constexpr BlockSet set{types...};
    return set.Contains(type);
}

constexpr BlockSet turnable{
#define DIRECTIONS(buttons, ...) __VA_ARGS__,
#include "model/config/rules/Directions.def"
#undef DIRECTIONS
};
bool IsTurnable(BlockType type) { return turnable.Contains(type); }

bool IsTimerGate(BlockType type) {
    return Is<WiringLogicGateDELAYTIMER, WiringLogicGateSIGNALHOLDER, WiringLogicGateTIMER>(type);
}

// --- What follows when a screen has changed the record
void CheckDoor(Vector2i mapPoint) { Controller().CheckDoorCollider(mapPoint); }
void CheckBarrier(Vector2i mapPoint) { Controller().CheckBattleBarrierCollider(mapPoint, true); }
void CheckDisappearingBlock(Vector2i mapPoint) { Controller().CheckDisappearingBlockCollider(mapPoint, false); }
void Redraw(Vector2i mapPoint) { Controller().ChangeBlock(mapPoint); }

struct Row {
    bool (*isFor)(BlockType);
    Screen screen;
    Use use = Shared;
    void (*changed)(Vector2i) = nullptr;
};
// The first row that fits decides.
const Row rows[] = {
    {ConfigData::IsEditableLevelVIPDoorOrHatch, Screen::ItemDoorLevelVIPUI, Shared, CheckDoor},
    {ConfigData::IsAnyDoor, Screen::ItemDoorUI, Shared, CheckDoor},
    {ConfigData::IsBlockDisappearingBlock, Screen::ItemDisappearingBlockUI, Shared, CheckDisappearingBlock},
    {ConfigData::IsBlockBattleBarrier, Screen::ItemBattleBarrierUI, Shared, CheckBarrier},
    {IsTurnable, Screen::ItemArrowSignUI, Shared, Redraw},
    {Is<GravityModifier>, Screen::ItemGravityModifierUI},
    {Is<Sign, SignLocalized, NoteBoard, Whiteboard, LEDSign, TombStone, Gravestone, BookPodium, CelticCross, Headstone,
        GraveSlant, GingerbreadSign, NetherSign, TombStoneMarble, HeartSign, AlienSign, MessagingComputer, LoreSign,
        WoodenSignPlanks, RoadMarkerStone, ForSaleSign>,
     Screen::ItemSignUI, Shared, Redraw},
    {Is<SignSwitchableTextWooden>, Screen::ItemSignSwitchableUI, Shared, Redraw},
    {Is<HelloBot, HelloBotSkeleton, GreenParrot, LoreBot, LoreBotLeft>, Screen::ItemRandomSignUI, Shared, Redraw},
    {WiringConfigData::IsWiringTriggerPuzzle, Screen::ItemWiringTriggerPuzzleUI},
    {WiringConfigData::IsWiringTriggerCustom, Screen::ItemWiringTriggerCustomUI},
    {WiringConfigData::IsAnyWiringTrigger, Screen::ItemWiringTriggerUI},
    {ConfigData::IsBlockTrap, Screen::ItemTrapUI, Shared, Redraw},
    {Is<Portal, VortexPortal, AnniversaryPortal, PortalWOTW, TutorialSleepPod, TutorialCablePortal, PortalPassword,
        PortalFactionDark, PortalFactionLight, PortalVantoraMines, PortalMiningEntry>,
     Screen::PortalMenuUI, Alone},
    {Is<HugeMetalFan, HugeMetalFanRed>, Screen::ItemMetalFanUI, Shared, Redraw},
    {ConfigData::IsBlockMusicPlayer, Screen::ItemMusicUI},
    {ConfigData::IsBlockLockWorld, Screen::ItemLockWorldUI},
    {ConfigData::IsBlockLockSmall, Screen::ItemLockSmallUI},
    {Is<Mannequin>, Screen::ItemMannequinUI, Alone},
    {Is<SmallChest, SmallChestBlackGold, Safe, Wardrobe, MirrorWardrobe, QuantumSafe, GiantClam, StorageForUntradeables,
        BloodyChest, AlienChest, ColaFridge, TinyChest>,
     Screen::ItemStorageUI, Alone},
    {ConfigData::IsBlockGiftBox, Screen::ItemGiftBoxUI, Alone},
    {Is<DisplayBlock, AnniversaryDisplayBlock>, Screen::ItemDisplayBlockUI, Alone},
    {Is<DeathCounter, NetherDeathCounter>, Screen::ItemDeathCounterUI},
    {Is<ScoreBoard, BattleScoreBoard, BattleScoreBoardFaction>, Screen::ItemScoreBoardUI},
    {ConfigData::IsBlockFrequencyRadioItem, Screen::ItemAmateurRadioUI},
    {ConfigData::IsBlockRuleBot, Screen::ItemRuleUI},
    {Is<RecyclerBasic>, Screen::ItemRecyclerUI, Alone},
    {Is<TutorialBot>, Screen::TutorialBotMenuUI, Alone},
    {Is<AIEnemySpawnerBasic>, Screen::AIEnemySpawnerUI},
    {Is<TreasureSpawner, CheckPointSpawner>, Screen::BlockSpawnerUI},
    {Is<QuestNPC>, Screen::ItemQuestNPCUI, Shared, Redraw},
    {Is<InfoNPC>, Screen::ItemInfoNPCUI, Shared, Redraw},
    {Is<VendorNPC>, Screen::ItemVendorNPCUI, Shared, Redraw},
    {Is<FAMFoodMachine, MagicCauldron>, Screen::FFMUI, Alone},
    {Is<ColorOMat>, Screen::ColorOMatUI, Alone},
    {Is<FAMEvolverator>, Screen::FAMEvolveratorUI, Alone},
    {Is<Diploma>, Screen::ItemDiplomaUI},
    {Is<GuestBook, GuestBookAnniversary>, Screen::ItemGuestBookLockUI, Alone},
    {IsTimerGate, Screen::ItemTimerUI},
};

const Row* FindRow(BlockType type) {
    const auto* row = std::ranges::find_if(rows, [type](const Row& each) { return each.isFor(type); });
    return row == std::end(rows) ? nullptr : row;
}

bool MayOpen(const World& world, Vector2i avatar, Vector2i mapPoint, const PlayerData& me) {
    const BlockType block = world.GetBlockType(mapPoint);
    const auto* lock = As<LockData>(world.GetWorldItemData(mapPoint));
    if (lock && ConfigData::IsBlockLockBattle(block) && HasSomeAccess(world, *lock, me)) return true;
    return world.DoesPlayerHaveRightToModifyItemData(mapPoint, &me, ConfigData::ShouldForceRightsCheck(block)) &&
           (ConfigData::IsBlockPortal(block) ||
            world.CanPlayerSetBlockByPlayerPointAndTargetPoint(avatar, mapPoint, block, &me));
}

void NameOwner(const World& world, Vector2i mapPoint, const PlayerData& me) {
    const std::string owner = world.GetOwnerOfTheMapPoint(mapPoint);
    if (owner.empty()) return Notify(NotificationType::NoRights, mapPoint);
    const bool isHidden =
        IsTimerGate(world.GetBlockWiringType(mapPoint)) && !Controller().IsWiringBlockActive(mapPoint);
    if (isHidden || !ConfigData::IsOptionsMenuWorldInfoVisibleForWorldType(me.currentWorldType)) return;
    Notify(NotificationType::Owner, mapPoint, {owner});
    AudioManager::Play(SoundType::SelectionClick);
}

// Players with rights under a battle lock may start the battle; only the owner can change its settings.
Screen ScreenOfBattleLock(const World& world, const WorldItem& item, const PlayerData& me, Screen settings) {
    const auto* lock = As<LockData>(item);
    if (!lock) return Screen::None;
    if (lock->playerWhoOwnsLockId == me.playerId || me.IsPlayerCurrentlyAdmin()) return settings;
    return HasSomeAccess(world, *lock, me) ? Screen::RightsStartBattleUI : Screen::None;
}
}  // namespace

Screen Wrench::ScreenOf(BlockType type) {
    const Row* row = FindRow(type);
    return row ? row->screen : Screen::None;
}

void Wrench::UseOn(Vector2i mapPoint) {
    const PlayerData& me = Me();
    const World& world = CurrentWorld();
    const Player& avatar = *Controller().player;
    const Vector2i here = avatar.GetPlayerMapPointForServer();
    const BlockType block = world.GetBlockType(mapPoint), gate = world.GetBlockWiringType(mapPoint);
    const bool isReached = !avatar.IsFishing() && world.IsMapPointInWorld(mapPoint) &&
                           World::IsMapPointNearEnough(mapPoint, here, ConfigData::GetPlayerRange(&me));
    if (!isReached || (!world.DoesMapPointSupportTool(mapPoint, PlayerTool::WrenchTool) &&
                       !world.DoesWiringMapPointSupportTool(mapPoint, PlayerTool::WrenchTool)))
        return;
    if (ConfigData::IsOnlyAdminCanTouchByWrenchBlock(block) && !me.IsPlayerCurrentlyAdmin()) return;
    if (!MayOpen(world, here, mapPoint, me)) return NameOwner(world, mapPoint, me);
    AudioManager::Play(SoundType::SelectionClick);

    const BlockType opened = me.IsWiringToolEquipped() && IsTimerGate(gate) ? gate : block;
    const Row* row = FindRow(opened);
    if (!row) return;
    const WorldItem item = world.GetWorldItemData(mapPoint);
    if (ConfigData::IsBlockGiftBox(opened) && !(item && ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(item->itemId)))
        return;
    const Screen screen =
        ConfigData::IsBlockLockBattle(opened) ? ScreenOfBattleLock(world, item, me, row->screen) : row->screen;
    if (screen == Screen::None) return;
    PlacedItemUI::Open(screen, mapPoint, row->use, [changed = row->changed, mapPoint] {
        if (changed) changed(mapPoint);
    });
}
