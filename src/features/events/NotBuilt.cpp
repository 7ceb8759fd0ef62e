#include "base/NotBuilt.h"

#include "features/events/Events.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Events::DestroyEventCreature(bool playDyingAudio) { NotBuilt("Events::DestroyEventCreature"); }
void Events::InstantiateRiftWorldParticles() { NotBuilt("Events::InstantiateRiftWorldParticles"); }
bool MainMenuSpecialEventButton::CanBeEnabled(const Events&) const { NotBuilt("MainMenuSpecialEventButton::CanBeEnabled"); return {}; }
std::function<void()> MainMenuSpecialEventButton::GetActionBasedOnCurrentEvent(const Events&) const { NotBuilt("MainMenuSpecialEventButton::GetActionBasedOnCurrentEvent"); return {}; }
void MainMenuSpecialEventButton::SetupBasedOnEvent(const Events&, const std::vector<DateTime>&, Events&) { NotBuilt("MainMenuSpecialEventButton::SetupBasedOnEvent"); }
bool MainMenuSpecialEventData::HasSeenAllEvents() const { NotBuilt("MainMenuSpecialEventData::HasSeenAllEvents"); return {}; }
void MainMenuSpecialEventData::QueryForCurrentEvents() { NotBuilt("MainMenuSpecialEventData::QueryForCurrentEvents"); }
void MainMenuSpecialEventInfoButton::Highlight(bool, bool) { NotBuilt("MainMenuSpecialEventInfoButton::Highlight"); }
void MainMenuSpecialEventInfoButton::SetNotificationIcon(bool) { NotBuilt("MainMenuSpecialEventInfoButton::SetNotificationIcon"); }
void MainMenuSpecialEventInfoButton::SetupBasedOnEvent(const std::vector<WorldRandomEventType>&) { NotBuilt("MainMenuSpecialEventInfoButton::SetupBasedOnEvent"); }
void SpecialEventMainMenuPopupUI::SetSpecialEventData(MainMenuSpecialEventData*) { NotBuilt("SpecialEventMainMenuPopupUI::SetSpecialEventData"); }
