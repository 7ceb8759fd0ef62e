// Hints after the tutorial: each is shown once, the first time that it matters.
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/mainmenu/GiftButtons.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/world/WorldController.h"
#include "engine/scene/Scene.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/requests/QuestRequests.h"
#include "model/world/World.h"

using Here::Me;
using Hint = InstructionEventsCompleted;
using enum InstructionEventsCompleted;

namespace {
const WorldScreensListener ENTRY{InstructionEventListener::EnteredWorld, InstructionEventListener::ExitedWorld};
Ref<Node> listener;  // from the first login to the end of the run

struct Card {
    Hint hint;
    const char *name, *picture;  // the texts are INSTRUCTION_<name>_TITLE and _DESC
    bool isAboutBag = false;     // the inventory opens after the card
};
constexpr Card cards[] = {
    {GotCrossBreedSeeds, "CROSSBREED", "ui/quests/CrossBreed", true},
    {InventoryFullForFirstTime, "INVENTORY", "ui/hud/Bag", true},
    {SelectedFirstLure, "LURE", "blocks/LureWorm"},
    {FishingRodEquipped, "FISHING", "ui/quests/Fishing"},
    {SelectedFirstWrenchItem, "WRENCH", "ui/tools/Wrench"},
    {ClaimedFirstWelcomeGift, "WELCOMEGIFT", "ui/quests/Gift"},
    {VisitedMainMenuThrice, "ACCOUNT", "ui/hud/Friends"},
};

// True the first time, which the server is told.
bool IsNew(Hint hint) {
    if (!listener || !Tutorial::IsCompleted() || !Me().instructionState.CompleteEvent(hint)) return false;
    OutgoingMessages::SendInstructionStateCompleted(hint);
    return true;
}

void Show(Hint hint, Node* pointsAt = nullptr) {
    const Card& card = *std::ranges::find(cards, hint, &Card::hint);
    const std::string key = std::string("INSTRUCTION_") + card.name;
    InstructionPopupUI::Show({.analyticsKey = key + "_TITLE",
                              .topic = Text(key + "_TITLE"),
                              .body = Text(key + "_DESC"),
                              .picture = card.picture,
                              .pointsAt = pointsAt,
                              .onClosed = [isAboutBag = card.isAboutBag] {
                                  const GameplayUI* display = ControllerHelper::gameplayUI;
                                  if (isAboutBag && display) display->GetInventoryControl()->ShowItems();
                              }});
}
bool ShowIfNew(Hint hint) {
    if (!IsNew(hint)) return false;
    Show(hint);
    return true;
}

bool IsLookingAtWorld() {
    return RootUI::IsWorldOnTop() && !InventoryControl::IsTradeOpen() && !InventoryControl::IsStorageOpenStatic();
}

// These two seeds can be crossed.
void LookForPair(InventoryKey key) {
    const bool isSoil = key.blockType == BlockType::SoilBlock;
    if (key.itemType != InventoryItemType::Seed || (!isSoil && key.blockType != BlockType::CaveWall)) return;
    const InventoryKey other{isSoil ? BlockType::CaveWall : BlockType::SoilBlock, InventoryItemType::Seed};
    if (Me().IsItemAvailable(key) && Me().IsItemAvailable(other)) ShowIfNew(GotCrossBreedSeeds);
}

void NoteItem(InventoryKey key) {
    if (!Tutorial::IsCompleted() || !ControllerHelper::rootUI) return;
    const bool isFull = !Me().HasFreeSlots(1);
    const bool isNewItem = IsLookingAtWorld() && Me().IsItemAvailable(key);
    if (isNewItem && key.itemType == InventoryItemType::Seed) return LookForPair(key);
    if (!isFull) return;
    if (const GameplayUI* display = ControllerHelper::gameplayUI)
        display->GetInventoryControl()->GlowDragButtonFTUE(true);
    if (isNewItem) ShowIfNew(InventoryFullForFirstTime);
}
void NoteAmount(InventoryKey key, int, int difference) {
    if (difference > 0 && Tutorial::IsCompleted() && IsLookingAtWorld()) LookForPair(key);
}
}  // namespace

void InstructionEventListener::CreateIfNeeded() {
    if (listener || !Me().instructionState.AreInstructionsNeeded()) return;
    listener = Node::Create("InstructionEventListener");
    Scenes::Keep(listener);
}

// ---------------------------------------------------------------------------------------------------------- in worlds

void InstructionEventListener::EnteredWorld() {
    if (!listener) return;
    ExitedWorld();  // a new window size recreates the screens without an end
    PlayerData::inventoryItemAddedOrRemoved.Add(listener, NoteItem);
    PlayerData::inventoryItemAmountChanged.Add(listener, NoteAmount);
}
void InstructionEventListener::ExitedWorld() {
    PlayerData::inventoryItemAddedOrRemoved.Remove(listener);
    PlayerData::inventoryItemAmountChanged.Remove(listener);
}

void InstructionEventListener::InventoryItemButtonClicked(InventoryKey key) {
    if (!listener || !IsLookingAtWorld()) return;  // not while choosing for a box or a trade
    const WorldController* controller = ControllerHelper::worldController;
    if (key.itemType == InventoryItemType::Seed) return;
    if (ConfigData::IsBlockLock(key.blockType)) {
        // Players who have placed one in the tutorial don't need the card.
        if (controller && controller->world && !ConfigData::IsDynamicWorld(controller->world->worldName))
            IsNew(SelectedFirstLock);
        return;
    }
    if (ConfigData::IsFishingLure(key.blockType) && ShowIfNew(SelectedFirstLure)) return;
    if (!ConfigData::GetFishingRodHandling(key.blockType).empty() && ShowIfNew(FishingRodEquipped)) return;
    if (ConfigData::GetToolUsableForBlock(key.blockType) == PlayerTool::WrenchTool) ShowIfNew(SelectedFirstWrenchItem);
}

void InstructionEventListener::TriggerWonFirstFishingMinigame() { IsNew(WonFirstFishingMinigame); }

// ------------------------------------------------------------------------------------------------- in the main menu

// Only after the short tutorial, as the menu itself shows the hub.
void InstructionEventListener::TriggerTutorialVantoraStation() {
    InstructionPopupUI::Show({.analyticsKey = "INSTRUCTION_WELCOME_TITLE",
                              .topic = Text("INSTRUCTION_WELCOME_TITLE"),
                              .body = Text("INSTRUCTION_WELCOME_DESC")});
}

// For newcomers everything is new, so badges would only distract them.
bool InstructionEventListener::TriggerVisitedMainMenuForFirstTime() {
    using enum MainMenuBottomBar::Badge;
    if (!IsNew(FirstTimeInMainMenu)) return false;
    if (MainMenuBottomBar* bar = MainMenuBottomBar::GetInstance())
        for (const auto badge : {News, Account, Social, LiveStream, FreeGems}) bar->HideBadge(badge);
    if (StaticPlayer::IsNewsNotificationRequired())
        Me().UpdateGenericVersion(GenericVersionType::News, Me().currentNewsVersion);
    return true;
}

bool InstructionEventListener::TriggerVisitedMainMenuEvent(bool firstTimeMainMenuTriggered) {
    using enum InstructionEventAmountChanged;
    InstructionEventState& state = Me().instructionState;
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (!listener || !menu || !Tutorial::IsCompleted()) return false;
    if (state.HasTriggeredInstruction(ClaimedFirstWelcomeGift)) {
        const int visits = state.GetEventCurrentAmount(MainMenuVisitRequirement) + 1;
        Node* account = menu->mainMenuBottomBar->node->Find("Personal");
        if (firstTimeMainMenuTriggered || !account || Me().nameChangeCounter > 0 ||
            !state.SetEventAmount(VisitedMainMenuThrice, MainMenuVisitRequirement, visits))
            return false;
        OutgoingMessages::SendInstructionStateCompleted(VisitedMainMenuThrice);
        Show(VisitedMainMenuThrice, account);
        return true;
    }
    if (Me().nextWelcomeGiftClaimTime == DateTime()) return IsNew(ClaimedFirstWelcomeGift) && false;
    const bool isNameDue = firstTimeMainMenuTriggered && Me().nameChangeCounter == 0;  // the name is asked for first
    const auto* page = menu->GetUIElementOfType<MainMenuWorlds>();                     // the gift appears in a moment
    const auto* gift = page ? page->node->GetComponentInChildren<WelcomeGiftButton>(true) : nullptr;
    if (isNameDue || !gift || !Me().HasFreeSlots(1)) return false;
    IsNew(ClaimedFirstWelcomeGift);
    Show(ClaimedFirstWelcomeGift, gift->node);
    return true;
}
