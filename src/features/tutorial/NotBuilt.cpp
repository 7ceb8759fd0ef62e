#include "base/NotBuilt.h"

#include "features/tutorial/Tutorial.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Tutorial::InstantiateIntroCinematics() { NotBuilt("Tutorial::InstantiateIntroCinematics"); }
void InstructionEventListener::CreateIfNeeded() { NotBuilt("InstructionEventListener::CreateIfNeeded"); }
void InstructionEventListener::EnteredWorld() { NotBuilt("InstructionEventListener::EnteredWorld"); }
void InstructionEventListener::ExitedWorld() { NotBuilt("InstructionEventListener::ExitedWorld"); }
InstructionEventListener* InstructionEventListener::GetInstance() { NotBuilt("InstructionEventListener::GetInstance"); return {}; }
void InstructionEventListener::InventoryItemButtonClicked(InventoryKey) { NotBuilt("InstructionEventListener::InventoryItemButtonClicked"); }
void InstructionEventListener::TriggerTutorialVantoraStation() { NotBuilt("InstructionEventListener::TriggerTutorialVantoraStation"); }
bool InstructionEventListener::TriggerVisitedMainMenuEvent(bool) { NotBuilt("InstructionEventListener::TriggerVisitedMainMenuEvent"); return {}; }
bool InstructionEventListener::TriggerVisitedMainMenuForFirstTime() { NotBuilt("InstructionEventListener::TriggerVisitedMainMenuForFirstTime"); return {}; }
void TutorialBotInfoUI::Activate(const std::string&, int, bool) { NotBuilt("TutorialBotInfoUI::Activate"); }
TutorialBotInfoUI* TutorialBotInfoUI::Init() { NotBuilt("TutorialBotInfoUI::Init"); return {}; }
void TutorialHelperAnimationsLogic::DoTutorialBotArrows() { NotBuilt("TutorialHelperAnimationsLogic::DoTutorialBotArrows"); }
void TutorialHelperAnimationsLogic::InventoryItemButtonClicked(InventoryKey) { NotBuilt("TutorialHelperAnimationsLogic::InventoryItemButtonClicked"); }
void TutorialHelperAnimationsLogic::SetUpStep() { NotBuilt("TutorialHelperAnimationsLogic::SetUpStep"); }
