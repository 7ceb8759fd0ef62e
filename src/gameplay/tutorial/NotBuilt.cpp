// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/tutorial/InstructionEventListener.h"
#include "gameplay/tutorial/TutorialAnalytics.h"
#include "gameplay/tutorial/TutorialBotInfoUI.h"
#include "gameplay/tutorial/TutorialHelperAnimationsLogic.h"
#include "player/record/InventoryKey.h"

// clang-format off
InstructionEventListener* InstructionEventListener::GetInstance() { NotBuilt("InstructionEventListener::GetInstance"); return {}; }
void InstructionEventListener::TriggerTutorialVantoraStation() { NotBuilt("InstructionEventListener::TriggerTutorialVantoraStation"); }
bool InstructionEventListener::TriggerVisitedMainMenuEvent(bool) { NotBuilt("InstructionEventListener::TriggerVisitedMainMenuEvent"); return {}; }
bool InstructionEventListener::TriggerVisitedMainMenuForFirstTime() { NotBuilt("InstructionEventListener::TriggerVisitedMainMenuForFirstTime"); return {}; }
void TutorialAnalytics::Record(Step) { NotBuilt("TutorialAnalytics::Record"); }
void TutorialBotInfoUI::Activate(const std::string&, int, bool) { NotBuilt("TutorialBotInfoUI::Activate"); }
TutorialBotInfoUI* TutorialBotInfoUI::Init() { NotBuilt("TutorialBotInfoUI::Init"); return {}; }
void TutorialHelperAnimationsLogic::InventoryItemButtonClicked(InventoryKey) { NotBuilt("TutorialHelperAnimationsLogic::InventoryItemButtonClicked"); }
void TutorialHelperAnimationsLogic::SetUpStep() { NotBuilt("TutorialHelperAnimationsLogic::SetUpStep"); }
