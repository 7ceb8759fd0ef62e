// The server decides what is in a tile: blocks and seeds placed, placements refused, hits by other players, blocks
// broken and healed. What the local player has placed is shown as a placeholder until one of these messages arrives.
#include "base/Numbers.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/WaitingBlockController.h"
#include "client/world/WorldController.h"
#include "features/quests/Quests.h"
#include "features/recipes/Recipes.h"
#include "features/shop/Shop.h"
#include "model/config/Avatar.h"
#include "model/config/Limits.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/SettingsRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
// ---------------------------------------------------------------------------------------------------------- blocks

// The first lock completes the tutorial. In the client, the first quest still follows.
void CompleteTutorial() {
    OutgoingMessages::SendTutorialStateMessage(TutorialState::TutorialCompleted);
    Me().favoriteWorldList.push_back(NetworkClient::currentWorld);
    OutgoingMessages::SetFavoriteWorld();
    TutorialAnalytics::RecordCompleted();
    Tutorial::Advance();
}

void FollowOwnBlock(BlockType type) {
    Player* avatar = LocalAvatar();
    if (type == BlockType::LockWorldNoob && !Me().HasCompletedIntroTutorial()) CompleteTutorial();
    if (ConfigData::IsBlockLockWorld(type) && Me().HasCompletedIntroTutorial() &&
        Me().CanPlayerBuyFTUESoldItemID(FTUESoldItemID::HomeKit))
        Shop::OfferFreeHomeKit();
    if (type != BlockType::None || !avatar) return;
    const AnimationNames pose = avatar->GetCurrentAnimation();
    if (pose != AnimationNames::Sit && pose != AnimationNames::SleepInBed && pose != AnimationNames::Invisible) return;
    avatar->PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
    avatar->PlayMainAnimation(AnimationNames::Idle);
}

template <LayerType layer, SelectedTool tool>
void HandleSetBlock(const BSONObject& message) {
    const BlockType type = Block(message);
    const Vector2i mapPoint = MapPoint(message);
    const std::string builder = IdIfAny(message);
    Controller().RemoteSetBlock(type, mapPoint, layer);
    FreeSpaceController::ForceUpdate();
    NetworkPlayers::ThrowBlock(builder, tool, type, mapPoint);
    if (layer == LayerType::Block && IsLocal(builder)) FollowOwnBlock(type);
}

// ----------------------------------------------------------------------------------------------------------- seeds

// A seed that the local player has bred for the first time becomes a recipe, and may bring experience.
void LearnRecipe(const BSONObject& message, BlockType type) {
    if (!Me().TryUnlockRecipe(type)) return;
    const float clanBonus =
        Me().IsInClan() ? ConfigData::GetClanXPMultiplierFromMemberLevel(Me().GetClanMemberLevel()) : 1;
    const auto experience = Truncated<std::int32_t>(float(Get(message, "XP", 0)) * clanBonus + 0.5f);
    if (experience != 0) Me().GiveExperience(experience);
    AchievementUtility::ShowNewRecipe(type, experience);
    RecipeBookUI::AddUnseenItem(type);
    const InventoryKey key(type);
    MetriskAnalytics::TrackRecipeUnlocked(key, ConfigData::GetBlockTier(type), ConfigData::GetGenericItemRarity(key),
                                          ConfigData::GetBlockComplexity(type), experience);
}

void HandleSetSeed(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    const SeedData seed(message);
    const bool wasFertilized = Get(message, "SFe", false);
    const std::string gardener = IdIfAny(message);
    WorldController& controller = Controller();
    controller.RemoteSetBlock(BlockType::Tree, mapPoint);
    controller.world->ForceSetPlantedSeed(mapPoint, seed);
    controller.SetupOrResetupVisualTree(mapPoint, seed, true, wasFertilized);
    if (!gardener.empty()) {
        const SoundType sound = wasFertilized             ? SoundType::Fertilized
                                : seed.isAlreadyCrossBred ? SoundType::CrossbreedSeed
                                                          : SoundType::PlantSeed;
        AudioManager::Play(sound, IsLocal(gardener) ? 0 : controller.DistanceFromPlayer(mapPoint));
        if (sound == SoundType::CrossbreedSeed && IsLocal(gardener)) LearnRecipe(message, seed.blockType);
    }
    FreeSpaceController::ForceUpdate();
    NetworkPlayers::ThrowBlock(gardener, SelectedTool::SetSeed, seed.blockType, mapPoint);
}

// ---------------------------------------------------------------------------------------------- refused placements
// Returns the item first, even if its world is gone by now.

void Refund(const BSONObject& message) { Me().AddItemToInventory(Item(message), 1, RecordIfAny(message)); }
template <InventoryItemType itemType>
void RefundBlock(const BSONObject& message) {
    Me().AddItemToInventory({Block(message), itemType});
}

void StopWaiting(Vector2i mapPoint, LayerType layer) {
    World& world = CurrentWorld();
    const TileState state = world.GetTileState(mapPoint, layer);
    if (state.isWaitingBlockTree)
        ControllerHelper::waitingBlockController->HideWaitingTree(state.waitingBlockIndex);
    else
        ControllerHelper::waitingBlockController->HideWaitingBlock(state.waitingBlockIndex);
    world.SetIsWaitingForBlock(false, mapPoint, -1, layer);
}

void HandleRollbackSetBlock(const BSONObject& message) {
    Refund(message);
    if (!SessionState::world) return;
    if (const auto layer = World::GetLayerOf(Item(message).blockType)) StopWaiting(MapPoint(message), *layer);
}

void HandleItemLimitReached(const BSONObject& message) {
    HandleRollbackSetBlock(message);
    if (!SessionState::world) return;
    const std::string reason = Get(message, NetStrings::ErrorReason, std::string());
    if (reason.empty())
        Notify(NotificationType::ItemLimitReached, MapPoint(message));
    else
        Notify(NotificationType::Custom, MapPoint(message), {Text(reason)});
}

void HandleRollbackSetSeed(const BSONObject& message) {
    RefundBlock<InventoryItemType::Seed>(message);
    if (!SessionState::world) return;
    const Vector2i mapPoint = MapPoint(message);
    StopWaiting(mapPoint, LayerType::Block);
    const SeedData* tree = CurrentWorld().GetSeedDataAt(mapPoint);
    const bool isTooLate = tree && tree->GetLastPossibleCrossbreedTime() < BrindleTime::Get();
    if (isTooLate && !ConfigData::IsBlockFertilizer(Block(message)))
        Notify(NotificationType::Custom, mapPoint, {Text("TREE_IS_GROWN")});
}

// The item of a display block returns to where it was: to the display, or to the player.
void HandleRollbackDisplay(const BSONObject& message) {
    const InventoryKey key = Item(message);
    const bool wasOnShow = message["BewF"].boolValue();
    if (wasOnShow)
        Me().RemoveItemsFromInventory(key);
    else
        Me().AddItemToInventory(key, 1, RecordIfAny(message));
    if (!SessionState::world) return;
    const Vector2i mapPoint = MapPoint(message);
    if (auto* display = As<IDisplay>(CurrentWorld().GetWorldItemData(mapPoint))) {
        wasOnShow ? display->AddItemToDisplay(key, RecordIfAny(message)) : display->RemoveItemFromDisplay();
        Controller().DoDisplayBlock(mapPoint);
    }
    RootUI* screens = ControllerHelper::rootUI;
    if (screens && screens->GetTopMostMenuItem() == Screen::ItemDisplayBlockUI)
        screens->Close(Screen::ItemDisplayBlockUI);
}

// ------------------------------------------------------------------------------------------------------------ hits

void WearTool(const std::string& hitter, BlockType tool, int wear) {
    if (!IsLocal(hitter)) return NetworkPlayers::DecreaseItemDurability(hitter, tool, wear);
    const InventoryKey key(tool);
    if (wear < 1 || Me().GetItemDurability(key) < 1) return;
    Me().DecreaseItemDurability(key, wear);
    if (Me().GetItemDurability(key) <= 0) AudioManager::Play(SoundType::WeaponPickaxeBroken);
}

void HandleHitAir(const BSONObject& message) { HandleOtherPlayerHitMessage(message); }

// The local player's own hits were shown at once; here they only wear out the tool.
template <LayerType layer>
void HandleHitBlock(const BSONObject& message) {
    const std::string hitter = Id(message);
    if (!IsLocal(hitter) && SessionState::world) {
        const Vector2i mapPoint = MapPoint(message);
        Controller().RemoteMineBlock(mapPoint, Block(message, NetStrings::topArmBlockType),
                                     HandleOtherPlayerHitMessage(message), layer,
                                     layer == LayerType::Block && Get(message, "DnDe", false));
    }
    if (message.ContainsKey("dU"))
        WearTool(hitter, Block(message, NetStrings::topArmBlockType), message["dU"].int32Value());
}

// ---------------------------------------------------------------------------------------------- broken, healed, called

// Ends what depended on the broken block.
void EndPowersOf(BlockType type) {
    if (ConfigData::IsBlockLockBattle(type)) {
        if (Player* avatar = LocalAvatar()) avatar->CheckShouldDoBattleOffNotification();
        NetworkPlayers::BattleEnded();
    } else if (type == BlockType::RuleBotMount) {
        Controller().FollowMountRule();
    }
}

void HandleBlockDestroyed(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    const BlockType type = Block(message, "DBBT");
    const std::string destroyer = IdIfAny(message);
    const bool isLocal = IsLocal(destroyer);
    const BlockType tool = isLocal ? Me().hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]
                                   : NetworkPlayers::GetOtherPlayerHotSpot(destroyer, AnimationHotSpots::TopArmItem);
    if (isLocal) Me().AddStatistics(StatisticsKey::Blocks_Destroyed, 1);
    if (const int wear = Get(message, "dU", 0)) WearTool(destroyer, tool, wear);
    if (!World::GetLayerOf(type)) return;
    Controller().DestroyBlock(mapPoint, type, tool, isLocal);
    EndPowersOf(type);
}

void HandleMakeReviveDamage(const BSONObject& message) {
    if (const auto layer = World::GetLayerOf(Item(message).blockType))
        Controller().MakeReviveDamage(MapPoint(message), *layer);
    const std::string reason = Get(message, NetStrings::ErrorReason, std::string());
    if (!reason.empty() && RootUI::IsWorldOnTop())  // otherwise the next blow tells the player
        Notify(NotificationType::Custom, MapPoint(message), {Text(reason)});
}

void HandleRecall(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    const BlockType recalled = Block(message, NetStrings::RecallBlockType);
    const std::string caller = Id(message);
    Player* avatar = LocalAvatar();
    if (avatar && avatar->currentPlayerMapPoint == mapPoint) avatar->ResetAnimationsToIdle();
    if (avatar && IsLocal(caller))
        Controller().MakeRecallAnimation(recalled, mapPoint, *avatar);
    else if (NetworkPlayer* other = NetworkPlayers::Find(caller))
        other->simpleRemoteInterpolationScript->Recall(recalled, mapPoint);
}

const MessageTable tiles{
    {"SB", Needs::World, HandleSetBlock<LayerType::Block, SelectedTool::SetBlockLayer>},
    {"SBB", Needs::World, HandleSetBlock<LayerType::Background, SelectedTool::SetBlockBackgroundLayer>},
    {"SBW", Needs::World, HandleSetBlock<LayerType::Water, SelectedTool::SetBlockWaterLayer>},
    {"SBWi", Needs::World, HandleSetBlock<LayerType::Wiring, SelectedTool::SetBlockWiringLayer>},
    {"SS", Needs::World, HandleSetSeed},
    {"HA", Needs::World, HandleHitAir},
    {"HB", Needs::Nothing, HandleHitBlock<LayerType::Block>},
    {"HBB", Needs::Nothing, HandleHitBlock<LayerType::Background>},
    {"HBW", Needs::Nothing, HandleHitBlock<LayerType::Water>},
    {"HBWi", Needs::Nothing, HandleHitBlock<LayerType::Wiring>},
    {"DB", Needs::World, HandleBlockDestroyed},
    {"MRdmg", Needs::World, HandleMakeReviveDamage},
    {"Recall", Needs::World, HandleRecall},
};

const MessageTable refusals{
    {"RbSB", Needs::Nothing, Refund},
    {"RbSS", Needs::Nothing, RefundBlock<InventoryItemType::Seed>},
    {"RollbackMsg", Needs::Nothing, RefundBlock<InventoryItemType::Consumable>},
    {"RollbackRecall", Needs::Nothing, RefundBlock<InventoryItemType::Consumable>},
    {"RollbackSetBlockNoRightToModify", Needs::Nothing, HandleRollbackSetBlock},
    {"RollbackSetBlockItemLimitReached", Needs::Nothing, HandleItemLimitReached},
    {"RollbackSetSeedNoRightToModify", Needs::Nothing, HandleRollbackSetSeed},
    {"RdBAo", Needs::Nothing, HandleRollbackDisplay},
};
}  // namespace
