#include "client/ui/inventory/BeltControl.h"

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/NameTags.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "features/pets/Pets.h"
#include "features/trade/Trade.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SettingsRequests.h"

namespace {
void ShowWrenches(bool show) {
    Pets::CloseMenu();
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager)
        show ? names->ShowAllWrenches() : names->HideAllWrenches();
}
void SelectInWorld(SelectedTool tool) {
    if (WorldController* world = ControllerHelper::worldController) world->SelectTool(tool);
}
void SelectInWorld(InventoryKey item) {
    WorldController* world = ControllerHelper::worldController;
    if (!world) return;
    world->SelectActiveBlock(item);
    PlayerNamesManager* names = ControllerHelper::playerNamesManager;
    if (names && world->selectedTool != SelectedTool::ToolWrench) names->HideAllWrenches();
}
InventoryKey HandItem() {
    const PlayerData* player = StaticPlayer::playerData;
    return {player ? player->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] : BlockType::None,
            InventoryItemType::Weapon};
}
}  // namespace

int BeltControl::SetupBelt(InventoryControl* inventory, int slotSizeInPixels) {
    parentScript = inventory;
    const float scale = ScreenScale::globalScaleFactor();
    node->SetLocalScale({1 / scale, 1 / scale});  // so that its slots are measured in screen pixels
    slotWidth = slotSizeInPixels + slotSizeInPixels / 16;
    beltHeight = slotSizeInPixels + slotSizeInPixels / 4;
    node->SetLocalPosition({0, -float(beltHeight) / 2 / scale});
    plate = BaseMenuUI::FindGameObject(node, "Plate")->rectangle;
    inventory->MakeHandle(plate->node->GetOrAddComponent<TouchArea>());
    for (int i = 0; i < slotCount; i++) beltSlots[std::size_t(i)] = MakeSlot(BeltToolSelection(i), slotSizeInPixels);
    for (const BeltToolSelection tool : {BeltToolSelection::Fist, BeltToolSelection::Wrench}) {
        Image* icon = BaseMenuUI::FindComponent<Image>(GetBeltSlot(int(tool)), "Sprite");
        icon->sprite = UISpriteStorage::GetToolSlotIcon(tool == BeltToolSelection::Fist ? SelectedTool::Fist
                                                                                        : SelectedTool::ToolWrench);
        icon->node->SetActive(true);
    }
    SetExtraSlot(true);
    RefreshBeltItems();
    if (StaticPlayer::playerData) SetLastBeltSelection(StaticPlayer::playerData->beltItem1);
    // After a change of the window's size the belt is new, but the player still holds the same tool.
    const WorldController* world = ControllerHelper::worldController;
    const SelectedTool tool =
        world && world->selectedTool != SelectedTool::None ? world->selectedTool : SelectedTool::Fist;
    currentBeltSelectionNumber = int(GetBeltToolSelectionFromToolType(tool));
    SwapBeltHighlightSelection(GetBeltSlot(currentBeltSelectionNumber));
    ControllerHelper::beltControl = this;
    return beltHeight;
}

Node* BeltControl::MakeSlot(BeltToolSelection which, int slotSizeInPixels) {
    const bool isTool = which <= BeltToolSelection::Wrench;
    Node* slot = RootUI::MakeItemSlot(slotSizeInPixels, node);
    slot->name = isTool ? "BeltMain" : "Belt" + std::to_string(int(which) + 1);
    BaseMenuUI::DisableFollowingChildren(slot, {"UsageSymbol", "NewItem", "Selected", "Rarity"});
    if (!isTool) {  // a thumb on the belt hides its lower edge
        Rectangle* amount = BaseMenuUI::FindGameObject(slot, "AmountText")->rectangle;
        const Vector2 corner = amount->AnchoredPosition();
        amount->SetAnchoredPosition({corner.x, float(slotSizeInPixels) - amount->Height() - 3 * corner.y});
    }

    Button* button = BaseMenuUI::FindComponent<Button>(slot, "Button");
    Signal<>& tapped = slot->GetComponent<GenericUIItemSlot>()->tapped;
    if (which == BeltToolSelection::Block) {
        const auto hold = [this, slot](const PointerEvent& event, bool down) {
            parentScript->OnBeltHoldClick(event, down, slot->Position().XY());
        };
        tapped.Add(this, [this] { BeltSlotButtonPressed(); });
        button->down.Add(this, [hold](const PointerEvent& event) { hold(event, true); });
        button->up.Add(this, [hold](const PointerEvent& event) { hold(event, false); });
    } else {
        tapped.Add(this, [this, which] { ToolSlotButtonPressed(which); });
    }
    parentScript->MakeHandle(button);
    return slot;
}

Node* BeltControl::GetBeltSlot(int index) const {
    return index >= 0 && index < slotCount ? beltSlots[std::size_t(index)].Get() : nullptr;
}

// --- The tool's slot opens between fist and wrench

void BeltControl::SetExtraSlot(bool instant) {
    extraSlotActive = ConfigData::IsBeltEquipTool(HandItem().blockType);
    const float width = float(slotWidth);
    targetX = extraSlotActive ? std::array<float, slotCount>{-1.5f * width, 0.5f * width, 1.5f * width, -0.5f * width}
                              : std::array<float, slotCount>{-width, 0, width, -0.5f * width};
    Node* extra = GetBeltSlot(int(BeltToolSelection::EquipTool));
    extra->SetLocalPosition({targetX[std::size_t(BeltToolSelection::EquipTool)], 0});
    if (extraSlotActive) {
        extra->SetActive(true);
        AdjustBeltSlot(extra, HandItem());
    }
    slides = !instant;
    plate->SetSize({float(GetBeltWidthInPixels() + slotWidth / 4), float(beltHeight)});
    if (instant) PlaceSlots();
    LeaveRoomForControls();
}

// On an upright screen the controls shrink until they fit beside the belt.
void BeltControl::LeaveRoomForControls() const {
    const GameplayUI* display = node->GetComponentInParent<GameplayUI>();
    if (!display) return;
    constexpr float widthOfControls = 524;
    const float room = (Window::Size().x - plate->Width()) / 2,
                scale = std::min(ScreenScale::globalScaleFactorForButtons(), room / widthOfControls);
    for (const Ref<Rectangle>& group : {display->moveRectTransform, display->actionRectTransform})
        group->node->SetLocalScale({scale, scale});
}

void BeltControl::PlaceSlots() {
    for (int i = 0; i < slotCount; i++) GetBeltSlot(i)->SetLocalPosition({targetX[std::size_t(i)], 0});
    GetBeltSlot(int(BeltToolSelection::EquipTool))->SetActive(extraSlotActive);
}

void BeltControl::Update() {
    if (!slides) return;
    const float step = slideSpeed * Clock::deltaTime;
    bool arrived = false;
    for (int i = 0; i < int(BeltToolSelection::EquipTool); i++) {
        const float x = GetBeltSlot(i)->LocalPosition().x, way = targetX[std::size_t(i)] - x;
        arrived |= std::abs(way) <= step;
        GetBeltSlot(i)->SetLocalPosition({x + (way < 0 ? -step : step), 0});
    }
    if (!arrived) return;
    slides = false;
    PlaceSlots();
}

void BeltControl::CheckPlayerWeaponChange() {
    const bool opens = ConfigData::IsBeltEquipTool(HandItem().blockType);
    if (opens == extraSlotActive) return;
    SetExtraSlot(false);
    const WorldController* world = ControllerHelper::worldController;
    if (opens && IsToolSlotButtonPressAllowed(BeltToolSelection::EquipTool))
        SelectBeltTool(BeltToolSelection::EquipTool);
    else if (!opens && world && world->selectedTool == SelectedTool::ToolWiring)
        SelectBeltTool(BeltToolSelection::Fist);
}

// --- Choosing a tool

bool BeltControl::IsToolSlotButtonPressAllowed(BeltToolSelection tool) const {
    if (tool == BeltToolSelection::EquipTool && !extraSlotActive) return false;
    if (!Tutorial::IsUnderWay()) return true;
    const Tutorial::Step step = Tutorial::currentStep;
    if (tool == BeltToolSelection::Fist)
        return step == Tutorial::Step::SelectFist1 || step == Tutorial::Step::SelectFist2;
    return tool != BeltToolSelection::Wrench;
}

void BeltControl::ToolSlotButtonPressed(BeltToolSelection tool) {
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    if (!hud || !hud->ShouldWeHandleButtonPress() || !IsToolSlotButtonPressAllowed(tool)) return;
    AudioManager::Play(SoundType::SelectionClick);
    SelectBeltTool(tool);
}

void BeltControl::SelectBeltTool(BeltToolSelection tool) {
    if (!StaticPlayer::playerData) return;
    ShowWrenches(tool == BeltToolSelection::Wrench);
    const auto take = [this](SelectedTool actual) { SelectInWorld(lastSelectedActualTool = actual); };
    switch (tool) {
        case BeltToolSelection::Fist:
            take(SelectedTool::Fist);
            if (Tutorial::IsIn(TutorialState::TutorialPhase3)) Tutorial::Advance();
            break;
        case BeltToolSelection::Wrench: take(SelectedTool::ToolWrench); break;
        case BeltToolSelection::EquipTool: {
            const InventoryKey key = HandItem();
            if (!ConfigData::IsBeltEquipTool(key.blockType)) {
                LogError("Invalid tool selection: {} is not a belt tool", NameOf(key.blockType));
                break;
            }
            take(ConfigData::GetSelectedToolByInventoryItemType(InventoryItemType::Weapon, key.blockType));
            if (parentScript->GetCurrentSelection() != key) parentScript->SelectFromInventory(key, false);
            break;
        }
        default: LogError("Invalid tool selection!"); break;
    }
    SwapBeltHighlightSelection(GetBeltSlot(int(tool)));
    currentBeltSelectionNumber = int(tool);
    if (tool != BeltToolSelection::EquipTool) ForgetItem();
    ShowOverUI::Hide();
}

// Makes the next tap on the item select it again instead of using it.
void BeltControl::ForgetItem() {
    parentScript->ResetInventorySelection();
    TradeUIUtility::ForgetSelection();
}

void BeltControl::DeselectAllTools() {
    currentBeltSelectionNumber = -1;
    lastSelectedActualTool = SelectedTool::None;
    SelectInWorld(SelectedTool::None);
    ForgetItem();
    ShowWrenches(false);
    SwapBeltHighlightSelection(nullptr);
}

void BeltControl::EquipAndSelectWiringTool() {
    const PlayerData* player = StaticPlayer::playerData;
    const InventoryKey key(BlockType::WeaponWiringTool, InventoryItemType::Weapon);
    if (player && player->IsWiringToolEquipped())
        ToolSlotButtonPressed(BeltToolSelection::EquipTool);
    else if (player && player->IsItemAvailable(key))
        parentScript->ToggleWearable(key, true);
}

BeltToolSelection BeltControl::GetBeltToolSelectionFromToolType(SelectedTool tool) {
    return tool == SelectedTool::Fist         ? BeltToolSelection::Fist
           : tool == SelectedTool::ToolWrench ? BeltToolSelection::Wrench
           : tool == SelectedTool::ToolWiring ? BeltToolSelection::EquipTool
                                              : BeltToolSelection::Block;
}

void BeltControl::SwapBeltHighlightSelection(Node* slot) {
    if (currentBeltSelectionHighlight) currentBeltSelectionHighlight->SetActive(false);
    currentBeltSelectionHighlight = slot ? slot->Find("Selected") : nullptr;
    if (currentBeltSelectionHighlight) currentBeltSelectionHighlight->SetActive(true);
}

// --- The block's slot

void BeltControl::BeltSlotButtonPressed() {
    if (!parentScript->ShouldWeHandleButtonPress()) return;
    AudioManager::Play(SoundType::SelectionClick);
    ShowWrenches(false);
    if (parentScript->IsBeltButtonPressAllowed()) BeltSlotActualAction(true, false);
}

void BeltControl::BeltSlotActualAction(bool selectFromInventory, bool itemChanged) {
    const RootUI* root = ControllerHelper::rootUI;
    if (!StaticPlayer::playerData || (root && root->GetTopMostMenuItem() == Screen::ActionPopupUI)) return;
    const InventoryKey item = StaticPlayer::playerData->GetBeltItem();
    // In a trade, each question resets the selection, so that the next tap asks again.
    const bool wasTakenBack = InventoryControl::IsTradeOpen() && parentScript->GetCurrentSelection().IsNone();
    const bool isSelected = currentBeltSelectionNumber == int(BeltToolSelection::Block) && !wasTakenBack;
    if (!itemChanged && (isSelected || item.IsNone())) {
        const bool isDrink =
            ConfigData::IsConsumablePotion(item.blockType) || item.blockType == BlockType::PotionWerewolf;
        if (isDrink && item.itemType == InventoryItemType::Consumable)
            parentScript->SelectFromInventory(item, false);  // which offers to drink it
        return;
    }
    currentBeltSelectionNumber = int(BeltToolSelection::Block);
    if (!InventoryControl::IsTradeOpen()) {
        lastKnownPlayerBlockSelection = item;
        SelectInWorld(item);
        OutgoingMessages::UpdateBeltItem(item);
    } else if (ConfigData::IsBlockUntradeable(item.blockType)) {
        if (NotificationController* notifications = ControllerHelper::notificationController)
            notifications->MakeUINotification(NotificationType::ItemCantBeTraded, GetBeltSlot(2));
        return;
    }
    SwapBeltHighlightSelection(GetBeltSlot(int(BeltToolSelection::Block)));
    if (selectFromInventory && !item.IsNone()) parentScript->SelectFromInventory(item, false);
}

void BeltControl::SelectFromBelt(InventoryKey key) {
    if (!StaticPlayer::playerData) return;
    if (key == StaticPlayer::playerData->beltItem1) return BeltSlotActualAction(false, false);
    if (SetBlockItem(key)) return BeltSlotActualAction(false, true);
    if (currentBeltSelectionNumber == int(BeltToolSelection::Block)) {
        SwapBeltHighlightSelection(GetBeltSlot(int(BeltToolSelection::Fist)));
        currentBeltSelectionNumber = int(lastSelectedActualTool);
    }
    SelectInWorld(key);
}

bool BeltControl::SetBlockItem(InventoryKey key) {
    PlayerData* player = StaticPlayer::playerData;
    if (!player || (!key.IsNone() && (!ConfigData::ShouldAddToInventoryBelt(key) || !player->IsItemAvailable(key))))
        return false;
    player->beltItem1 = key;  // not by SetBeltItem, which accepts no item during the tutorial
    lastKnownPlayerBlockSelection = key;
    RefreshBeltItems();
    return true;
}

void BeltControl::TradeHasClosed() {
    RefreshBeltItems();
    if (!StaticPlayer::playerData || currentBeltSelectionNumber != int(BeltToolSelection::Block)) return;
    if (StaticPlayer::playerData->GetBeltItem().IsNone()) return SelectBeltTool(BeltToolSelection::Fist);
    BeltSlotActualAction(false, true);
}

void BeltControl::SetLastBeltSelection(InventoryKey key) {
    if (ConfigData::ShouldAddToInventoryBelt(key)) lastKnownPlayerBlockSelection = key;
}

// The player has used up the last of an item, or has it again.
void BeltControl::InventoryItemAddedOrRemovedCallback(InventoryKey key) {
    PlayerData* player = StaticPlayer::playerData;
    const bool isSelected = currentBeltSelectionNumber == int(BeltToolSelection::Block);
    if (key == player->beltItem1) {
        player->SetBeltItem({});
        OutgoingMessages::UpdateBeltItem({});
        RefreshBeltItems();
        if (isSelected) SwapBeltHighlightSelection(GetBeltSlot(int(BeltToolSelection::Block)));
    } else if (player->beltItem1.IsNone() && key == lastKnownPlayerBlockSelection && player->IsItemAvailable(key)) {
        SetBlockItem(key);
        if (isSelected) {
            SelectFromBelt(key);
            beltItemNeedsToBeReselected = true;
            SwapBeltHighlightSelection(GetBeltSlot(int(BeltToolSelection::Block)));
        }
        OutgoingMessages::UpdateBeltItem(key);
    }
}

void BeltControl::UpdateBeltItemAmountIfNeeded(InventoryKey key, int newAmount, bool isTradingSituation) {
    const PlayerData* player = StaticPlayer::playerData;
    if (player && key == player->beltItem1 && !ConfigData::IsBeltEquipTool(key.blockType))
        InventoryControl::SetAmountText(GetBeltSlot(int(BeltToolSelection::Block)), newAmount, isTradingSituation);
}

void BeltControl::RefreshBeltItems() {
    PlayerData* player = StaticPlayer::playerData;
    if (!player) return;
    AdjustBeltSlot(GetBeltSlot(int(BeltToolSelection::Block)), player->GetBeltItem());
    if (extraSlotActive) AdjustBeltSlot(GetBeltSlot(int(BeltToolSelection::EquipTool)), HandItem());
}

void BeltControl::AdjustBeltSlot(Node* slot, InventoryKey key) {
    BaseMenuUI::FindComponent<Image>(slot, "Button")->sprite =
        UISpriteStorage::GetInventoryButtonSpriteBasedOnBlockUsageType(key);
    slot->GetComponent<GenericUIItemSlot>()->ShowPicture(key);
    const bool isCounted = !key.IsNone() && !ConfigData::IsBeltEquipTool(key.blockType);
    const int amount = isCounted ? StaticPlayer::playerData->GetCount(key) - TradeUIUtility::Offered(key) : 0;
    InventoryControl::SetAmountText(slot, amount, isCounted && InventoryControl::IsTradeOpen());
}
