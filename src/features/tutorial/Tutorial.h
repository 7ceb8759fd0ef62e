// How a new player learns the game: the film, the pods, the lessons, and hints later on.
#pragma once
#include <string>

#include "client/session/TutorialSteps.h"
#include "client/ui/popups/PopupEvents.h"
#include "engine/scene/Node.h"

struct InventoryKey;

// Leads a new player through the intro tutorial, one forced step after the other. Buttons and tiles ask which step runs
// (TutorialSteps.h), and tell it when that is done.
namespace Tutorial {
void InstantiateIntroCinematics();
void Begin();                // in a world, as soon as there is a display
void GoTo(Step step);        // nothing outside the tutorial
void DoTutorialBotArrows();  // now the player may choose a pod
// Whether the running step asks for this item of the bag. It goes on then.
bool TakesItem(InventoryKey key, int slot, bool isSelected);
// With the hand, as long as the piece is seen: for screens that build their pieces anew, and for whoever hesitates.
void PointAt(Node* piece, float delay = 0.5f);
// The bot talks in the main menu, too. So many marks are lit from now on.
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
// These answer whether a hint was shown.
bool TriggerVisitedMainMenuForFirstTime();
bool TriggerVisitedMainMenuEvent(bool firstTimeMainMenuTriggered);
}  // namespace InstructionEventListener

// A card that explains something, in worlds and in the main menu. After a moment a tap anywhere closes it.
struct Instruction {
    std::string analyticsKey, topic, body;
    std::string picture;     // by name
    Ref<Node> pointsAt;      // an arrow hops beside it
    bool allowClose = true;  // without, it stays until InstructionPopupUI::ClosePopup
    PopupEvent onClosed;
};
namespace InstructionPopupUI {
void Show(Instruction instruction);  // as soon as the one before it has gone
void ClosePopup();
}  // namespace InstructionPopupUI
