// How a new player learns the game: the film, the pods, the lessons, and hints later on.
#pragma once
#include <string>

#include "client/session/TutorialSteps.h"
#include "client/ui/popups/PopupEvents.h"
#include "engine/scene/Node.h"

struct InventoryKey;

// Leads a new player through the intro tutorial, one forced step after the other. Buttons and tiles check which step is
// running (TutorialSteps.h), and report when it is done.
namespace Tutorial {
void InstantiateIntroCinematics();
void Begin();                // in a world, as soon as there is a HUD
void GoTo(Step step);        // does nothing outside the tutorial
void DoTutorialBotArrows();  // from now on the player can choose a pod
// Whether the current step needs this item of the inventory. If so, the tutorial goes on.
bool TakesItem(InventoryKey key, int slot, bool isSelected);
// Points the hand at a piece while it is visible: for screens that rebuild their pieces, and for players who hesitate.
void PointAt(Node* piece, float delay = 0.5f);
// The same bot in the main menu. `progress`: how many marks are lit.
void SayInMenu(const std::string& text, int progress, bool useNormalHighlightTextColor);
}  // namespace Tutorial

// Hints when the player does something for the first time.
namespace InstructionEventListener {
void CreateIfNeeded();  // after a login, while the player still has hints to see
void EnteredWorld();
void ExitedWorld();
void InventoryItemButtonClicked(InventoryKey key);
void TriggerWonFirstFishingMinigame();
void TriggerTutorialVantoraStation();  // points the way to the hub world
// These return whether a hint was shown.
bool TriggerVisitedMainMenuForFirstTime();
bool TriggerVisitedMainMenuEvent(bool firstTimeMainMenuTriggered);
}  // namespace InstructionEventListener

// A card that explains something, in worlds and in the main menu. After a moment a tap anywhere closes it.
struct Instruction {
    std::string analyticsKey, topic, body;
    std::string picture;     // by name
    Ref<Node> pointsAt;      // an arrow hops next to it
    bool allowClose = true;  // otherwise it stays until InstructionPopupUI::ClosePopup
    PopupEvent onClosed;
};
namespace InstructionPopupUI {
void Show(Instruction instruction);  // as soon as the one before it has gone
void ClosePopup();
}  // namespace InstructionPopupUI
