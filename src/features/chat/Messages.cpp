// What the server sends for the chat.
#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "features/chat/Chat.h"
#include "features/chat/ChatEntry.h"
#include "features/chat/ChatHistory.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
void Take(const BSONObject& message, std::initializer_list<ChannelTypes> mayBe) {
    ChatMessage line = ChatMessage::FromBSON(message["CmB"].objectValue());
    if (std::find(mayBe.begin(), mayBe.end(), line.channelType) == mayBe.end())
        throw BSONError("the line belongs to another channel");
    ChatHistory::Take(std::move(line));
}
bool IsOwn(const BSONObject& message) { return IsLocal(message["CmB"]["userID"].stringValue()); }

void HandleWorldMessage(const BSONObject& message) {
    Take(message, {ChannelTypes::LOCAL, ChannelTypes::PET_COMMAND, ChannelTypes::SERVER_MESSAGE});
}
void HandlePrivateMessage(const BSONObject& message) {
    if (!Get(message, NetStrings::Success, true))
        return ChatEntry::PrivateMessageFailed(Get(message, "TID", std::string()));
    Take(message, {ChannelTypes::FRIEND_MESSAGE});
}
// The sender's own client has already shown these two kinds.
void HandleGlobalMessage(const BSONObject& message) {
    if (!IsOwn(message)) Take(message, {ChannelTypes::GLOBAL, ChannelTypes::SERVER_MESSAGE});
}
void HandleRadioMessage(const BSONObject& message) {
    if (!IsOwn(message)) Take(message, {ChannelTypes::FRQ_MESSAGE});
}
void HandleClanMessage(const BSONObject& message) {
    if (Me().IsInClan()) Take(message, {ChannelTypes::CLAN});
}
void HandleClanNews(const BSONObject& message) {
    const BSONObject news = message["CmB"].objectValue();
    if (!Me().IsInClan()) return;
    if (auto line = ChatMessage::FromClanNews(news, std::to_string(Get(news, "i", 0))))
        ChatHistory::Take(std::move(*line));
}

template <ChannelTypes channel>
void HandleDeletedMessages(const BSONObject& message) {
    const std::string id = message["TID"].stringValue();
    if (!Get(message, NetStrings::Success, false))
        return LogError("the server couldn't delete the chat messages of {}", id);
    ChatEntry::DeleteMessagesOf(id, channel);
}

void HandleThrownMessage(const BSONObject& message) {
    const std::string id = Id(message);
    const Vector2i target = MapPoint(message);
    if (!IsLocal(id)) return NetworkPlayers::DoThrownMessage(id, target, Item(message));
    if (Player* avatar = LocalAvatar()) avatar->DoThrownMessage(target, Item(message));
}

const MessageTable ENTRY{{"WCM", Needs::World, HandleWorldMessage},
                         {"PCM", Needs::Nothing, HandlePrivateMessage},
                         {"BGM", Needs::Nothing, HandleGlobalMessage},
                         {"FRQM", Needs::World, HandleRadioMessage},
                         {"CcM", Needs::Nothing, HandleClanMessage},
                         {"CcSM", Needs::Nothing, HandleClanNews},
                         {"ThwnMsg", Needs::World, HandleThrownMessage},
                         {"MGMbP", Needs::Nothing, HandleDeletedMessages<ChannelTypes::GLOBAL>},
                         {"MFMbP", Needs::Nothing, HandleDeletedMessages<ChannelTypes::FRQ_MESSAGE>}};
}  // namespace

// Messages from before the player joined the clan aren't shown.
void Chat::TakeClanHistory(const BSONObject& history) {
    const DateTime joined = Me().GetPlayerAgeInClanDateTime();
    std::vector<ChatMessage> messages = ChatMessage::FromClanHistory(history);
    for (ChatMessage& message : messages)
        if (message.time >= joined) ChatHistory::Take(std::move(message));
}
void Chat::ForgetClanMessages() { ChatHistory::ForgetClan(); }
void Chat::ForgetFriendMessages() { ChatHistory::ForgetFriends(); }
