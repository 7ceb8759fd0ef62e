// The selected tool, and the buttons that use it.
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/BackgroundController.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileView.h"
#include "client/world/WorldController.h"
#include "model/config/Device.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/DailyQuest.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ItemRequests.h"
#include "model/world/World.h"

void WorldController::SelectTool(SelectedTool selection) { selectedTool = selection; }

void WorldController::SelectActiveBlock(InventoryKey key) {
    currentSelectedBlockType = key.blockType;
    currentInventoryItemType = key.itemType;
    const SelectedTool tool = ConfigData::GetSelectedToolByInventoryItemType(key.itemType, key.blockType);
    const PlayerData* record = StaticPlayer::playerData.Get();
    const bool isIdle =
        tool == SelectedTool::Fist || (tool == SelectedTool::ToolWiring && !(record && record->IsWiringToolEquipped()));
    const bool keepsHand = selectedTool == SelectedTool::Fist || selectedTool == SelectedTool::ToolWrench;
    if (!isIdle)
        SelectTool(tool);
    else if (!keepsHand)
        SelectTool(SelectedTool::Fist);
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

// The model removes it right after this, and then the tiles that depend on it are updated.
void WorldController::RemoveEntrancePortal(Vector2i mapPoint) {
    if (world->GetBlockType(mapPoint) != BlockType::EntrancePortal) return;
    ControllerHelper::tileAnimations->End(mapPoint);
    ControllerHelper::tileView->ClearBlock(mapPoint);
    CallLater(0, [this, mapPoint] { ChangeBlock(mapPoint); });
}
