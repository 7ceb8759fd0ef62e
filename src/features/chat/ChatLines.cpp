// How a line of each channel looks.
#include <ctime>

#include "base/HexColor.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "features/chat/ChatTextWindow.h"
#include "model/config/text/TextManager.h"
#include "model/player/StaticPlayer.h"

namespace {
struct Look {
    const char *nameColor, *textColor;
    bool hasBullet = false, hasTime = false;
};
Look LookOf(const ChatMessage& message) {
    switch (message.channelType) {
        case ChannelTypes::GLOBAL: return {"#FFD75E", "#FFF3C4", true};
        case ChannelTypes::FRIEND_MESSAGE: return {"#FF9EDB", "#FFE3F4"};
        case ChannelTypes::FRQ_MESSAGE: return {"#8CE0FF", "#DDF6FF", true};
        case ChannelTypes::CLAN:
            if (message.nick.empty() || message.isClanNews) return {"#B7E08A", "#B7E08A", false, true};
            return {"#A5F07A", "#F0FFE4", true, true};
        default: return {"#FFB45E", "#FFFFFF"};
    }
}

// Some of the clan's news name a colour in place of a player.
bool IsColor(std::string_view text) { return text.starts_with('#') && ReadHexColor(text.substr(1)); }

// From the server's universal time to the player's local time.
std::string TimeOfDay(DateTime time) {
    const std::time_t seconds = (time.ticks - DateTime::unixEpochTicks) / TimeSpan::ticksPerSecond;
    std::tm local{};
    tzset();  // the phone may have moved to another time zone since the start
    if (!localtime_r(&seconds, &local)) return "";
    return fmt::format("{:02}:{:02} ", local.tm_hour, local.tm_min);
}

// The digits 1015 are 101.5 MHz.
std::string Frequency(std::string digits) {
    if (digits.size() > 1) digits.insert(digits.size() - 1, ".");
    return digits + " MHz";
}

std::map<std::string, std::string> storedPlayerNames;  // by player id

bool IsOwn(const ChatMessage& message) { return message.nick == StaticPlayer::theRealPlayername; }

std::string NameOn(const ChatMessage& message) {
    if (message.isClanNews) return "";  // the text already names everybody
    if (message.channelType == ChannelTypes::FRQ_MESSAGE) return Frequency(message.channel);
    if (message.channelType == ChannelTypes::FRIEND_MESSAGE)
        return (IsOwn(message) ? "<sprite=\"emj\" name=\"arrow_up\"> " : "<sprite=\"emj\" name=\"arrow\"> ") +
               ChatLines::NameOfOther(message);
    return message.nick;
}
}  // namespace

void ChatLines::StorePlayerName(const std::string& playerId, const std::string& name) {
    if (!name.empty()) storedPlayerNames[playerId] = name;
}
std::string ChatLines::NameOfOther(const ChatMessage& message) {
    if (message.channelType != ChannelTypes::FRIEND_MESSAGE || !IsOwn(message)) return message.nick;
    const auto known = storedPlayerNames.find(message.userID);
    return known != storedPlayerNames.end() ? known->second : NetworkPlayers::GetNameWithId(message.userID, false);
}

std::string ChatLines::Format(const ChatMessage& message) {
    if (message.channelType == ChannelTypes::SERVER_MESSAGE)
        return fmt::format("<{}>{}", message.userID, Text(message.message));
    if (message.channelType == ChannelTypes::CLAN && message.nick.empty() && IsColor(message.userID))
        return fmt::format("<{}>{}", message.userID, message.message);
    const Look look = LookOf(message);
    const std::string time = look.hasTime ? TimeOfDay(message.time) : "", name = NameOn(message);
    const std::string who = name.empty() ? "" : fmt::format("<b>{}{}</b>: ", look.hasBullet ? "• " : "", name);
    return fmt::format("<{}>{}{}</color><{}>{}", look.nameColor, time, who, look.textColor, message.message);
}
