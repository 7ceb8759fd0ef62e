#include "client/ui/hud/ShowWorldItemTextUI.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "model/config/Functions.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextManager.h"
#include "model/items/Machines.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SeedData.h"
#include "model/world/World.h"

namespace {
// Below the heads-up display.
void MakeItemTexts() {
    Node* node = CreatePiece("WorldItemTexts", RootUI::GetParentForMenus());
    ControllerHelper::showWorldItemTextUI = node->AddComponent<ShowWorldItemTextUI>();
}
const WorldScreensListener ENTRY{MakeItemTexts, nullptr, 30};

std::string Countdown(TimeSpan left) { return Functions::GetStringFromTimeSpan(left, 2); }

WorldItemTextContent ContentOfTree(const SeedData& seed) {
    const char* name = ConfigData::IsBlockFamiliar(seed.blockType) ? "X_EGG" : "X_TREE";
    const TimeSpan left = seed.growthEndTime - BrindleTime::Get();
    return {Text(name, {TextManager::GetBlockTypeName(seed.blockType)}),
            left.ticks > 0 ? Countdown(left) : Text("PUNCH_TO_HARVEST"), "Tree"};
}
WorldItemTextContent ContentOfMachine(const MachineData& machine) {
    const TimeSpan left{machine.GetTimeLeftInTicks()};
    const char* ready = machine.blockType == BlockType::FAMEvolverator ? "EVOLUTION_COMPLETE" : "READY_TO_COLLECT";
    return {TextManager::GetBlockTypeName(machine.itemInWork), left.TotalSeconds() > 1 ? Countdown(left) : Text(ready),
            machine.blockType == BlockType::MagicCauldron ? "Potion" : "Machine"};
}
}  // namespace

std::optional<WorldItemTextContent> ShowWorldItemTextUI::ContentOf(Vector2i mapPoint) {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || !controller->world->IsMapPointInWorld(mapPoint)) return std::nullopt;
    const World& world = *controller->world;
    switch (world.GetBlockType(mapPoint)) {
        case BlockType::Tree: {
            const SeedData* seed = world.GetSeedDataAt(mapPoint);
            return seed ? std::optional(ContentOfTree(*seed)) : std::nullopt;
        }
        case BlockType::MagicCauldron:
        case BlockType::FAMFoodMachine:
        case BlockType::FAMEvolverator:
        case BlockType::ColorOMat: {
            const auto machine = std::dynamic_pointer_cast<MachineData>(world.GetWorldItemData(mapPoint));
            return machine && machine->GetIsSomethingIn() ? std::optional(ContentOfMachine(*machine)) : std::nullopt;
        }
        default: return std::nullopt;
    }
}

void ShowWorldItemTextUI::Awake() {
    for (int i = 0; i < maxVisibleMessages; i++) {
        Node* box = Layouts::Load("WorldItemText", node);
        box->name = "WorldItemText" + std::to_string(i);
        textItems[std::size_t(i)] = box->AddComponent<WorldItemText>();
        box->SetActive(false);
    }
}

void ShowWorldItemTextUI::Update() {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* player = controller ? controller->player.Get() : nullptr;
    if (!player) return;
    const Vector2i mapPoint = player->GetPlayerMapPoint();
    const BlockType block = controller->world ? controller->world->GetBlockType(mapPoint) : BlockType::None;
    if (std::exchange(lastBlock, block) == block && mapPoint == playerMapPoint && Clock::unscaledTime < nextQuery)
        return;
    nextQuery = Clock::unscaledTime + 1;
    QueryForEligibleItemsAtPlayerMapPoint(mapPoint);
}

void ShowWorldItemTextUI::QueryForEligibleItemsAtPlayerMapPoint(Vector2i mapPoint) {
    playerMapPoint = mapPoint;
    const bool isDead = ControllerHelper::worldController->player->IsPlayerDead();
    const auto content = isDead ? std::nullopt : ContentOf(mapPoint);
    bool isShown = false;
    for (const Ref<WorldItemText>& box : textItems) {
        if (content && !isShown && box->IsShownFor(mapPoint)) {
            box->UpdateText(*content);
            isShown = true;
        } else {
            box->FadeOut();
        }
    }
    if (!content || isShown) return;
    textItems[ringBufferIndex]->Show(mapPoint, *content);
    ringBufferIndex = (ringBufferIndex + 1) % textItems.size();
}

// --- One box

void WorldItemText::Awake() {
    background = BaseMenuUI::FindComponent<Image>(node, "Bg");
    treeText = BaseMenuUI::FindComponent<Label>(node, "Bg/TreeText");
    timeText = BaseMenuUI::FindComponent<Label>(node, "Bg/TimeText");
}

void WorldItemText::Show(Vector2i tile, const WorldItemTextContent& content) {
    mapPoint = tile;
    isHiding = false;
    node->SetActive(true);
    node->SetSiblingIndex(node->Parent()->ChildCount() - 1);
    node->rectangle->alpha = 0;
    background->SetSprite(std::string("ui/bubbles/") + content.look);
    UpdateText(content);
    LateUpdate();
    fade.Drop();
    fade = Tweens::Alpha(node->rectangle, 1, fadeTime).With(Ease::Linear);
}

void WorldItemText::UpdateText(const WorldItemTextContent& content) {
    treeText->SetText(content.normalText);
    timeText->SetText(content.additionalText);
}

void WorldItemText::FadeOut() {
    if (isHiding || !node->IsActiveSelf()) return;
    isHiding = true;
    fade.Drop();
    fade = Tweens::Alpha(node->rectangle, 0, fadeTime).With(Ease::Linear).WhenDone(this, [this] {
        node->SetActive(false);
    });
}

void WorldItemText::LateUpdate() {
    const float scale = FloatingUIElementUtility::GetTextZoomScale(FloatTextTypes::Trees);
    node->SetLocalScale({scale, scale});
    node->SetLocalPosition(
        FloatingUIElementUtility::GetFloatingUILocalPos(WorldController::ConvertMapPointToWorldPoint(mapPoint)) *
        ScreenScale::globalScaleFactorForFloatElements());
    hanging.Place(background->GetRectangle()->OnScreen());
    node->SetPosition(node->Position().XY() + hanging.Shift());
}
