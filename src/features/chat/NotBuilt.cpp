#include "base/NotBuilt.h"

#include "features/chat/Chat.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Chat::ForgetClanMessages() { NotBuilt("Chat::ForgetClanMessages"); }
void Chat::ForgetFriendMessages() { NotBuilt("Chat::ForgetFriendMessages"); }
void Chat::TakeClanHistory(const BSONObject&) { NotBuilt("Chat::TakeClanHistory"); }
bool Chat::SetThrownMessageWithTool(BlockType bottle, Vector2i mapPoint) { NotBuilt("Chat::SetThrownMessageWithTool"); return {}; }
void OfflineMessagePopupUI::SetOfflineMessagePopupUIValues(OfflineMessageType, const std::vector<std::string>&) { NotBuilt("OfflineMessagePopupUI::SetOfflineMessagePopupUIValues"); }
bool OfflineMessagePopupUI::ShowPopupIfQueuedAndPossible() { NotBuilt("OfflineMessagePopupUI::ShowPopupIfQueuedAndPossible"); return {}; }
void ChatControl::AlignDrawButtonToInventory() { NotBuilt("ChatControl::AlignDrawButtonToInventory"); }
void ChatControl::CleanUp() { NotBuilt("ChatControl::CleanUp"); }
void ChatControl::ClosePetScrollUI() { NotBuilt("ChatControl::ClosePetScrollUI"); }
float ChatControl::GetEventCountdownBGHeight() const { NotBuilt("ChatControl::GetEventCountdownBGHeight"); return {}; }
void ChatControl::InventoryItemAddedOrRemoved(InventoryKey) { NotBuilt("ChatControl::InventoryItemAddedOrRemoved"); }
void ChatControl::KeepGapAbove(float) { NotBuilt("ChatControl::KeepGapAbove"); }
void ChatControl::LinkToInventory() { NotBuilt("ChatControl::LinkToInventory"); }
void ChatControl::MoveToSavedPosition() { NotBuilt("ChatControl::MoveToSavedPosition"); }
bool ChatControl::OnExpressionsMenuButtonClicked() { NotBuilt("ChatControl::OnExpressionsMenuButtonClicked"); return {}; }
void ChatControl::ResizeExpressionsMenu(BlockType) { NotBuilt("ChatControl::ResizeExpressionsMenu"); }
void ChatControl::SavePosition() { NotBuilt("ChatControl::SavePosition"); }
void ChatControl::SetStatsContainerItemsVisible(bool) { NotBuilt("ChatControl::SetStatsContainerItemsVisible"); }
void ChatControl::ShowEventCountdownBG(bool) { NotBuilt("ChatControl::ShowEventCountdownBG"); }
void ChatControl::UpdateEventCountdownBG() { NotBuilt("ChatControl::UpdateEventCountdownBG"); }
void ChatUI::ClearHighlight() { NotBuilt("ChatUI::ClearHighlight"); }
bool ChatUI::TextFieldClicked(bool) { NotBuilt("ChatUI::TextFieldClicked"); return {}; }
void ChatUI::MarkFriendMessagesAsSeen() { NotBuilt("ChatUI::MarkFriendMessagesAsSeen"); }
bool ChatUI::IsMuted(const std::string&) { NotBuilt("ChatUI::IsMuted"); return {}; }
void ChatUI::Mute(const std::string&, const std::string&, bool) { NotBuilt("ChatUI::Mute"); }
void ChatUI::WritePrivately(const std::string&, const std::string&) { NotBuilt("ChatUI::WritePrivately"); }
