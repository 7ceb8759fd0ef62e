// What the player holds, and the buttons that act with it.
#include "config/Device.h"
#include "config/rules/ItemKinds.h"
#include "data/DailyQuest.h"
#include "net/client/ControllerHelper.h"
#include "net/requests/ItemRequests.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"
#include "world/view/BackgroundController.h"
#include "world/view/TileAnimations.h"
#include "world/view/TileView.h"

void WorldController::SelectTool(SelectedTool selection) { selectedTool = selection; }

void WorldController::SelectActiveBlock(InventoryKey key) {
    currentSelectedBlockType = key.blockType;
    currentInventoryItemType = key.itemType;
    const SelectedTool tool = ConfigData::GetSelectedToolByInventoryItemType(key.itemType, key.blockType);
    const PlayerData* record = StaticPlayer::playerData.Get();
    const bool isIdle =
        tool == SelectedTool::Fist || (tool == SelectedTool::ToolWiring && !(record && record->IsWiringToolEquipped()));
    const bool keepsHand = selectedTool == SelectedTool::Fist || selectedTool == SelectedTool::ToolWrench;
    if (!(isIdle && keepsHand)) SelectTool(tool);
}

void WorldController::OnButtonDown(UIActionButtonName button) {
    if (player) player->OnButtonDown(button);
}
void WorldController::OnButtonUp(UIActionButtonName button) {
    if (player) player->OnButtonUp(button);
}

void WorldController::DropStuffFromInventory(Vector2i mapPoint, InventoryKey key, std::int16_t amount,
                                             const std::shared_ptr<InventoryItemBase>& inventoryData) {
    OutgoingMessages::SendDropItemMessage(mapPoint, key, amount, inventoryData);
}

bool WorldController::ChangeBackground(LayerBackgroundType type) {
    if (type == world->worldBackground) return false;
    world->worldBackground = type;
    SetBackground(type);
    return true;
}

void WorldController::SetBackground(LayerBackgroundType type) {
    BackgroundController& background = *ControllerHelper::backgroundController;
    background.ChangeCameraColor(type);
    if (world->worldType == WorldType::GeneratedMine) return;
    if (ConfigData::useBackground) background.ActivateBackground(type);
    DailyQuest::EvaluateQuests(ExtraArgsType::Explore);
}

// The model takes it away right after this, and what depends on that follows.
void WorldController::RemoveEntrancePortal(Vector2i mapPoint) {
    if (world->GetBlockType(mapPoint) != BlockType::EntrancePortal) return;
    ControllerHelper::tileAnimations->End(mapPoint);
    ControllerHelper::tileView->ClearBlock(mapPoint);
    CallLater(0, [this, mapPoint] { ChangeBlock(mapPoint); });
}
