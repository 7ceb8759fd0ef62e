#include "features/chat/ChatHistory.h"

#include <algorithm>
#include <set>

#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "features/chat/Chat.h"
#include "features/chat/ChatEntry.h"
#include "model/config/Limits.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"

namespace {
std::deque<ChatMessage> travelling;  // global and private ones, kept when the player changes worlds
std::deque<ChatMessage> heard, ofClan;
std::int32_t clan = 0;  // whose talk `ofClan` is
std::set<std::string> muted;
Ref<WorldController> hearing;  // the visit in which `heard` was received

bool Travels(const ChatMessage& message) {
    return message.channelType == ChannelTypes::GLOBAL || message.channelType == ChannelTypes::FRIEND_MESSAGE;
}
void Keep(std::deque<ChatMessage>& messages, const ChatMessage& message, std::size_t most) {
    messages.push_back(message);
    while (messages.size() > most) messages.pop_front();
}
template <class Condition>
void Forget(const Condition& isMeant) {
    for (auto* messages : {&travelling, &heard}) std::erase_if(*messages, isMeant);
}
void BeginVisit() {
    if (hearing && hearing.Get() == ControllerHelper::worldController.Get()) return;
    hearing = ControllerHelper::worldController;
    heard = travelling;
    muted.clear();
}
std::deque<ChatMessage>& TalkOfClan() {
    const PlayerData* own = StaticPlayer::playerData;
    if (own && std::exchange(clan, own->clanId) != own->clanId) ofClan.clear();  // changed on another device
    return ofClan;
}
bool IsSameSecond(DateTime a, DateTime b) {
    return a.ticks / TimeSpan::ticksPerSecond == b.ticks / TimeSpan::ticksPerSecond;
}
}  // namespace

void ChatHistory::Take(ChatMessage message) {
    const PlayerData* own = StaticPlayer::playerData;
    if (!own) return;
    message.message = ChatMessage::ReadyToShow(message.message);
    constexpr int longest = 2 * ConfigData::chatCharacterLimit;  // the server may replace words by longer ones
    const bool isTyped = !message.isClanNews && message.channelType != ChannelTypes::SERVER_MESSAGE;
    if (message.message.empty() || (isTyped && Utf16Length(message.message) > longest)) return;
    ChatMessage::StripTags(message.nick);
    if (IsMuted(message.userID)) return;
    if (message.channelType == ChannelTypes::CLAN) {
        const auto isSame = [&](const ChatMessage& each) {
            return IsSameSecond(each.time, message.time) && each.userID == message.userID &&
                   each.message == message.message;
        };
        if (std::ranges::any_of(TalkOfClan(), isSame)) return;  // the history is sent at each login
        Keep(ofClan, message, ConfigData::maxChatLines);
    } else if (message.channelType != ChannelTypes::PET_COMMAND) {
        const bool isInWorld = SessionState::connectionStatus == PlayerConnectionStatus::InRoom;
        if (Travels(message)) Keep(travelling, message, isInWorld ? 16 : 32);
        Keep(heard, message, ConfigData::maxChatLines);
    }
    if (ChatEntry* chat = ChatEntry::current) chat->NewMessage(message);
}

const std::deque<ChatMessage>& ChatHistory::OfThisWorld() {
    BeginVisit();
    return heard;
}
const std::deque<ChatMessage>& ChatHistory::OfClan() { return TalkOfClan(); }
void ChatHistory::MarkSeen() {
    for (auto* messages : {&travelling, &heard})
        for (ChatMessage& each : *messages) each.wasSeen = true;
}

bool ChatHistory::IsMuted(const std::string& playerId) {
    BeginVisit();
    return muted.contains(playerId);
}
void ChatHistory::Mute(const std::string& playerId, bool mute) {
    BeginVisit();
    mute ? void(muted.insert(playerId)) : void(muted.erase(playerId));
}

void ChatHistory::ForgetClan() { ofClan.clear(); }
void ChatHistory::ForgetFriends() {
    Forget([](const ChatMessage& each) { return each.channelType == ChannelTypes::FRIEND_MESSAGE; });
}
void ChatHistory::ForgetPlayer(const std::string& playerId, ChannelTypes channel) {
    Forget([&](const ChatMessage& each) { return each.userID == playerId && each.channelType == channel; });
}
