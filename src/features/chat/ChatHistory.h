// The messages, kept apart from the screen that shows them: it is recreated for each world, and after each change of
// the window's size.
#pragma once
#include <deque>

#include "features/chat/ChatMessage.h"

namespace ChatHistory {
// Keeps a message, and shows it when there is a chat to show it in.
void Take(ChatMessage message);

// What a new chat starts with, the oldest first: this world's messages, or those kept from the last one.
const std::deque<ChatMessage>& OfThisWorld();
const std::deque<ChatMessage>& OfClan();
void MarkSeen();  // all of this world's messages

// Messages of muted players are neither shown nor kept, until this player leaves the world.
bool IsMuted(const std::string& playerId);
void Mute(const std::string& playerId, bool mute);

void ForgetClan();
void ForgetFriends();
void ForgetPlayer(const std::string& playerId, ChannelTypes channel);
}  // namespace ChatHistory
