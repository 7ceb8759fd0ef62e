// What was said, apart from the screen that shows it: that one is made anew with each world, and after each change of
// the window's size.
#pragma once
#include <deque>

#include "features/chat/ChatMessage.h"

namespace ChatHistory {
// Keeps a message, and shows it when there is a chat to show it in.
void Take(ChatMessage message);

// What a new chat begins with, the oldest first: what this world has heard, or what came along from the last one.
const std::deque<ChatMessage>& OfThisWorld();
const std::deque<ChatMessage>& OfClan();
void MarkSeen();  // all that this world has heard

// Who is muted isn't heard, nor kept, until the player leaves this world.
bool IsMuted(const std::string& playerId);
void Mute(const std::string& playerId, bool mute);

void ForgetClan();
void ForgetFriends();
void ForgetPlayer(const std::string& playerId, ChannelTypes channel);
}  // namespace ChatHistory
