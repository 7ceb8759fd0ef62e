// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/chat/ChatControl.h"
#include "ui/chat/OfflineMessagePopupUI.h"
#include "ui/chat/RequestBubbles.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void OfflineMessagePopupUI::SetOfflineMessagePopupUIValues(OfflineMessageType, const std::vector<std::string>&) { NotBuilt("OfflineMessagePopupUI::SetOfflineMessagePopupUIValues"); }
// The empty braces give false, which reads as no popup having come up.
bool OfflineMessagePopupUI::ShowPopupIfQueuedAndPossible() { NotBuilt("OfflineMessagePopupUI::ShowPopupIfQueuedAndPossible"); return {}; }
// A caller has to test this pointer before it calls Show, as with the trade bubble below.
MultiplayerMinigameBubble* MultiplayerMinigameBubble::GetAvailable() { NotBuilt("MultiplayerMinigameBubble::GetAvailable"); return nullptr; }
// The default for forced stands in the header. A definition must not repeat it, or the compiler
// takes it as a second default and stops.
void MultiplayerMinigameBubble::Hide(bool forced) { NotBuilt("MultiplayerMinigameBubble::Hide"); }
void MultiplayerMinigameBubble::Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId) { NotBuilt("MultiplayerMinigameBubble::Show"); }
void MultiplayerMinigameBubble::TimeIsUp() { NotBuilt("MultiplayerMinigameBubble::TimeIsUp"); }
TradeBubble* TradeBubble::GetAvailable() { NotBuilt("TradeBubble::GetAvailable"); return nullptr; }
void TradeBubble::Hide(bool forced) { NotBuilt("TradeBubble::Hide"); }
void TradeBubble::Show(Player& asking, const std::string& playerId) { NotBuilt("TradeBubble::Show"); }
void TradeBubble::TimeIsUp() { NotBuilt("TradeBubble::TimeIsUp"); }
void ChatControl::AlignDrawButtonToInventory() { NotBuilt("ChatControl::AlignDrawButtonToInventory"); }
void ChatControl::CleanUp() { NotBuilt("ChatControl::CleanUp"); }
void ChatControl::ClosePetScrollUI() { NotBuilt("ChatControl::ClosePetScrollUI"); }
// The braces give 0, so whoever adds this height to a position moves nothing. The const belongs to
// the signature: without it the line would match no declaration in the class.
float ChatControl::GetEventCountdownBGHeight() const { NotBuilt("ChatControl::GetEventCountdownBGHeight"); return {}; }
void ChatControl::InventoryItemAddedOrRemoved(InventoryKey) { NotBuilt("ChatControl::InventoryItemAddedOrRemoved"); }
void ChatControl::KeepGapAbove(float) { NotBuilt("ChatControl::KeepGapAbove"); }
void ChatControl::LinkToInventory() { NotBuilt("ChatControl::LinkToInventory"); }
void ChatControl::MoveToSavedPosition() { NotBuilt("ChatControl::MoveToSavedPosition"); }
// False means that the menu is closed, as the header defines the answer.
bool ChatControl::OnExpressionsMenuButtonClicked() { NotBuilt("ChatControl::OnExpressionsMenuButtonClicked"); return {}; }
void ChatControl::ResizeExpressionsMenu(BlockType) { NotBuilt("ChatControl::ResizeExpressionsMenu"); }
void ChatControl::SavePosition() { NotBuilt("ChatControl::SavePosition"); }
void ChatControl::SetStatsContainerItemsVisible(bool) { NotBuilt("ChatControl::SetStatsContainerItemsVisible"); }
void ChatControl::ShowEventCountdownBG(bool) { NotBuilt("ChatControl::ShowEventCountdownBG"); }
void ChatControl::UpdateEventCountdownBG() { NotBuilt("ChatControl::UpdateEventCountdownBG"); }
void ChatUI::ClearHighlight() { NotBuilt("ChatUI::ClearHighlight"); }
// False tells the caller that the text entry isn't open, so it shouldn't wait for typed text.
bool ChatUI::TextFieldClicked(bool) { NotBuilt("ChatUI::TextFieldClicked"); return {}; }
