#include "client/view/FreeSpaceController.h"

#include <cmath>
#include <numbers>

#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/hud/ShowWorldItemTextUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/view/SignWorldMessages.h"
#include "client/view/TutorialBotSignWorldMessages.h"
#include "client/world/ToolRules.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Portals.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
const ControllerFinder ENTRY{"FreeSpaceController", ControllerHelper::freeSpaceController};

constexpr SortKey overWires{int(BlockSortingLayerType::BlockWiring), 1000};
constexpr SortKey overFront{int(BlockSortingLayerType::Front), 32767};

bool UsesButtons(SelectedTool tool) {
    return tool == SelectedTool::Fist || tool == SelectedTool::ToolWiring || tool == SelectedTool::Potion ||
           tool == SelectedTool::None;
}

// The selected tool; None once the last piece of the selected item has been placed.
SelectedTool ToolInHand(const WorldController& controller) {
    const SelectedTool tool = controller.selectedTool;
    const bool isItem = !UsesButtons(tool) && tool != SelectedTool::ToolWrench;
    const PlayerData* player = StaticPlayer::playerData;
    const InventoryKey item{controller.currentSelectedBlockType, controller.currentInventoryItemType};
    return isItem && player && !player->IsItemAvailable(item) ? SelectedTool::None : tool;
}

// How close the avatar must be for the block's button to show: right next to a group portal until that is open.
int ButtonReach(const World& world, Vector2i tile) {
    const BlockType block = world.GetBlockType(tile);
    if (ConfigData::IsBlockGroupPortal(block)) {
        const WorldItem item = world.GetWorldItemData(tile);
        const auto* portal = As<GroupPortalData>(item);
        if (!portal || !portal->isActivated) return 1;
    }
    return ConfigData::GetShowButtonWhenPlayerIsNearEnoughDistance(block);
}
}  // namespace

void FreeSpaceController::ForceUpdate() {
    if (FreeSpaceController* marks = ControllerHelper::freeSpaceController) marks->forceUpdate = true;
}

void FreeSpaceController::Init() {
    range = ConfigData::GetPlayerRange(StaticPlayer::playerData.Get());
    isInited = true;
}

void FreeSpaceController::CheckIsRangeBuilderPerk() { ModifyRange(ConfigData::perkBuilderRange); }
void FreeSpaceController::CheckIsRangeDefault() { ModifyRange(ConfigData::defaultRange); }
void FreeSpaceController::ModifyRange(int newRange) {
    if (!isInited || newRange == range) return;
    range = newRange;
    marks.clear();
    buttonTiles.clear();
    forceUpdate = true;
}

void FreeSpaceController::SetPlayerInitMapPoint(Vector2i mapPoint, float newCooldown) {
    playerInitMapPoint = mapPoint;
    isPlayerMovedOutFromInitMapPoint = false;
    cooldown = newCooldown;
    waited = 0;
}

void FreeSpaceController::ActivateForcedTutorialStep(ForcedTutorialStep step) {
    forcedStep = Forced::None;
    for (const Forced known : {Forced::PlaceBlocks, Forced::PlantSeeds, Forced::Fertilize, Forced::PlaceLock})
        if (int(known) == int(step)) forcedStep = known;
    forceUpdate = true;
}

// ------------------------------------------------------------------------------------------------------ every frame

// The wait ends in the frame in which the time is up; after a step to another tile it ends in the next frame.
bool FreeSpaceController::IsWaitingForFirstStep(Vector2i avatar) {
    if (isPlayerMovedOutFromInitMapPoint) return false;
    if (LoadingScreenController::IsLoading()) return true;
    waited += Clock::deltaTime;
    isPlayerMovedOutFromInitMapPoint = waited >= cooldown || avatar != playerInitMapPoint;
    forceUpdate |= isPlayerMovedOutFromInitMapPoint;
    return waited < cooldown;
}

void FreeSpaceController::Update() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!isInited || !controller || !controller->world || !controller->player) {
        forceUpdate = false;
        return;
    }
    const Vector2i avatar = controller->player->GetPlayerMapPointForServer();
    if (IsWaitingForFirstStep(avatar)) {  // sign texts from before the respawn stay where they are
        SignWorldMessages::UpdateMessagePositions();
        return TutorialBotSignWorldMessages::UpdateMessagePositions();
    }
    const SelectedTool tool = ToolInHand(*controller);
    if (forceUpdate || tool != lastSelectedTool || controller->currentSelectedBlockType != lastSelectedBlockType ||
        avatar != lastPlayerMapPoint ||
        ConfigData::ShouldForceUpdateFreeSpaceControllerByBlockType(controller->world->GetBlockType(avatar))) {
        lastSelectedTool = tool;
        lastSelectedBlockType = controller->currentSelectedBlockType;
        SignWorldMessages::QueryForSignsAtPlayerMapPoint(avatar);
        if (ControllerHelper::showWorldItemTextUI)
            ControllerHelper::showWorldItemTextUI->QueryForEligibleItemsAtPlayerMapPoint(avatar);
        TutorialBotSignWorldMessages::QueryForSignsAtPlayerMapPoint(avatar);
        FindMarks(*controller, avatar);
    }
    SignWorldMessages::UpdateMessagePositions();
    TutorialBotSignWorldMessages::UpdateMessagePositions();
    lastPlayerMapPoint = avatar;
    forceUpdate = false;
}

bool FreeSpaceController::AreTilesMarkedFor(SelectedTool tool) { return !UsesButtons(tool); }

void FreeSpaceController::FindMarks(const WorldController& controller, Vector2i avatar) {
    marks.clear();
    const bool hadButtons = !buttonTiles.empty(), usesButtons = UsesButtons(lastSelectedTool);
    buttonTiles.clear();
    if (!controller.player->IsPlayerDead() && StaticPlayer::playerData) {
        const World& world = *controller.world;
        for (Vector2i tile{avatar.x - range, 0}; tile.x <= avatar.x + range; tile.x++)
            for (tile.y = avatar.y - range; tile.y <= avatar.y + range; tile.y++) {
                if (!world.IsMapPointInWorld(tile)) continue;
                if (usesButtons) {
                    if (ConfigData::GetShowButtonWhenPlayerIsNearEnough(world.GetBlockType(tile)) &&
                        World::IsMapPointNearEnough(tile, avatar, ButtonReach(world, tile)))
                        buttonTiles.push_back(tile);
                } else if (Mark mark = MarkOf(controller, avatar, tile); mark.frame) {
                    mark.tile = tile;
                    marks.push_back(mark);
                }
            }
    }
    if ((usesButtons || hadButtons) && ControllerHelper::worldButtonsUI)
        ControllerHelper::worldButtonsUI->ForceUpdate();
}

// ------------------------------------------------------------------------------------------------- what can be done

FreeSpaceController::Mark FreeSpaceController::MarkOf(const WorldController& controller, Vector2i avatar,
                                                      Vector2i tile) const {
    const World& world = *controller.world;
    const PlayerData& player = *StaticPlayer::playerData;
    const BlockType item = lastSelectedBlockType;
    const auto act = [](bool isPossible, const char* icon) {
        return isPossible ? Mark{Sprites::Find("marks/front"), Sprites::Find(icon), overWires} : Mark{};
    };
    switch (lastSelectedTool) {
        case SelectedTool::SetBlockBackgroundLayer: return MarkOfBlock(controller, avatar, tile, LayerType::Background);
        case SelectedTool::SetBlockLayer: return MarkOfBlock(controller, avatar, tile, LayerType::Block);
        case SelectedTool::SetBlockWaterLayer: return MarkOfBlock(controller, avatar, tile, LayerType::Water);
        case SelectedTool::SetBlockWiringLayer: return MarkOfBlock(controller, avatar, tile, LayerType::Wiring);
        case SelectedTool::SetSeed: return MarkOfSeed(controller, avatar, tile);
        case SelectedTool::ToolWrench: {
            const auto layer = ToolRules::FindForWrench(world, player, tile);
            if (!layer) return {};
            Mark mark{Sprites::Find("marks/wrench"), Sprites::Find("marks/wrench-icon")};
            const BlockSortingLayerType place = ConfigData::GetBlockSortingLayerType(world.GetBlockType(tile));
            if (*layer == LayerType::Wiring)
                mark.place = overWires;
            else if (place == BlockSortingLayerType::Front)
                mark.place = overFront;
            return mark;
        }
        case SelectedTool::Recall:
            return act(ConfigData::IsBlockRecallItem(item) && ToolRules::FindForRecall(world, player, tile),
                       "marks/recall");
        case SelectedTool::Bait:
            return act(ConfigData::IsFishingLure(item) && ToolRules::CanFish(world, *controller.player, tile),
                       "marks/bait");
        case SelectedTool::ThrownMessage:
            return act(
                item == BlockType::ConsumableMessageBottleEmpty && ToolRules::CanFish(world, *controller.player, tile),
                "marks/bottle");
        default: return {};
    }
}

// Beginners can only build where the tutorial says.
FreeSpaceController::Mark FreeSpaceController::MarkOfBlock(const WorldController& controller, Vector2i avatar,
                                                           Vector2i tile, LayerType layer) const {
    const BlockType item = lastSelectedBlockType;
    const World& world = *controller.world;
    const PlayerData* player = StaticPlayer::playerData;
    const bool standsAmongBlocks = layer == LayerType::Block || layer == LayerType::Wiring;
    if (!ConfigData::CanPlaceBlockByWorldType(world.worldType, item) || world.IsWaitingForBlock(tile, layer) ||
        !controller.DoesTileTake(item, tile, layer) ||
        !world.DoesPlayerHaveRightToModifyMapPoint(tile, player, standsAmongBlocks ? LayerType::Block : layer, item,
                                                   false) ||
        (layer == LayerType::Wiring && !world.CanPlayerSetBlockByPlayerPointAndTargetPoint(avatar, tile, item, player)))
        return {};
    if (layer == LayerType::Background) return {Sprites::Find("marks/back")};
    const bool isForced = IsForcedTutorialStepPlaceBlocks() || IsForcedTutorialStepPlaceLock();
    const bool isAllowed = layer != LayerType::Block || (isForced ? ToolRules::DoesTutorialAllowBlock(tile - avatar)
                                                                  : player->HasCompletedIntroTutorial());
    return isAllowed ? Mark{Sprites::Find("marks/front")} : Mark{};
}

FreeSpaceController::Mark FreeSpaceController::MarkOfSeed(const WorldController& controller, Vector2i avatar,
                                                          Vector2i tile) const {
    const World& world = *controller.world;
    const PlayerData& player = *StaticPlayer::playerData;
    const BlockType item = lastSelectedBlockType, block = world.GetBlockType(tile);
    const BlockType grown = ToolRules::WhatGrows(world, item, tile);
    if ((tile.y > 0 && !ConfigData::CanPlaceSeedTopOf(world.GetBlockType({tile.x, tile.y - 1}))) ||
        world.IsWaitingForBlock(tile) ||
        !world.DoesPlayerHaveRightToModifyMapPoint(tile, &player, LayerType::Background))
        return {};

    const auto allows = [&](bool isThisStep) {
        return forcedStep == Forced::None ? player.HasCompletedIntroTutorial()
                                          : isThisStep && ToolRules::DoesTutorialAllowSeed(tile - avatar);
    };
    if (block == BlockType::None)
        return grown != BlockType::None && allows(IsForcedTutorialStepPlantSeeds()) ? Mark{Sprites::Find("marks/front")}
                                                                                    : Mark{};

    const SeedData* seed = block == BlockType::Tree ? world.GetSeedDataAt(tile) : nullptr;
    const DateTime now = BrindleTime::Get();
    if (!seed || seed->growthEndTime <= now || seed->GetLastPossibleCrossbreedTime() <= now ||
        !allows(IsForcedTutorialStepFertilize()))
        return {};
    if (grown == BlockType::None) return {};
    if (ConfigData::IsBlockFertilizer(item)) return {Sprites::Find("marks/front"), Sprites::Find("marks/fertilizer")};
    return {Sprites::Find("marks/front"),
            Sprites::Find(player.HasUnlockedRecipe(grown) ? "marks/cross" : "marks/cross-new")};
}

// --------------------------------------------------------------------------------------------------------- drawing

float FreeSpaceController::Pulse() {
    constexpr double pulsesPerSecond = 0.8;
    const double phase = 2 * std::numbers::pi * pulsesPerSecond * Clock::time;
    return Lerp(0.45f, 1, float(std::sin(phase) + 1) / 2);
}

void FreeSpaceController::Draw(DrawList& list, const Camera&) {
    for (const Mark& mark : marks) {
        const Vector2 middle{tileSize * float(mark.tile.x), tileSize * float(mark.tile.y)};
        list.Add(*mark.frame, middle - mark.frame->SizeInUnits() / 2, mark.place);
        if (mark.icon)
            list.Add(*mark.icon, middle - mark.icon->SizeInUnits() / 2, mark.place,
                     {.tint = Color::white.WithAlpha(Pulse())});
    }
}
