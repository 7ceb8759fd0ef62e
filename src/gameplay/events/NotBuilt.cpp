// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/events/LimitedOfferMainMenuPopupUI.h"
#include "gameplay/events/MainMenuSpecialEvents.h"

// clang-format off
void LimitedOfferMainMenuPopupUI::SetPopupValue(const IapItem&, const std::string&, PopupEvent, PopupEvent) { NotBuilt("LimitedOfferMainMenuPopupUI::SetPopupValue"); }
bool MainMenuSpecialEventButton::CanBeEnabled(const Events&) const { NotBuilt("MainMenuSpecialEventButton::CanBeEnabled"); return {}; }
std::function<void()> MainMenuSpecialEventButton::GetActionBasedOnCurrentEvent(const Events&) const { NotBuilt("MainMenuSpecialEventButton::GetActionBasedOnCurrentEvent"); return {}; }
void MainMenuSpecialEventButton::SetupBasedOnEvent(const Events&, const std::vector<DateTime>&, Events&) { NotBuilt("MainMenuSpecialEventButton::SetupBasedOnEvent"); }
bool MainMenuSpecialEventData::HasSeenAllEvents() const { NotBuilt("MainMenuSpecialEventData::HasSeenAllEvents"); return {}; }
void MainMenuSpecialEventData::QueryForCurrentEvents() { NotBuilt("MainMenuSpecialEventData::QueryForCurrentEvents"); }
void MainMenuSpecialEventInfoButton::Highlight(bool, bool) { NotBuilt("MainMenuSpecialEventInfoButton::Highlight"); }
void MainMenuSpecialEventInfoButton::SetNotificationIcon(bool) { NotBuilt("MainMenuSpecialEventInfoButton::SetNotificationIcon"); }
void MainMenuSpecialEventInfoButton::SetupBasedOnEvent(const std::vector<WorldRandomEventType>&) { NotBuilt("MainMenuSpecialEventInfoButton::SetupBasedOnEvent"); }
void SpecialEventMainMenuPopupUI::SetSpecialEventData(MainMenuSpecialEventData*) { NotBuilt("SpecialEventMainMenuPopupUI::SetSpecialEventData"); }
