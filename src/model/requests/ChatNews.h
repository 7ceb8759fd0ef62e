// A line of any chat, as it is sent, and the answer to a line for everybody.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/requests/NetStrings.h"

enum class ChannelTypes : std::int32_t {
    LOCAL,           // of the world
    GLOBAL,          // to everybody, for gems
    FRIEND_MESSAGE,  // between two players
    FRQ_MESSAGE,     // on a radio's frequency
    CLAN,
    CHANNEL_COUNT,   // not used in messages
    SERVER_MESSAGE,  // of the game itself; never from a player
    PET_COMMAND      // only over the speaker's head
};

struct ChatLine {
    static constexpr const char* id = "";  // sent inside other messages, as "CmB"
    ChannelTypes channelType = ChannelTypes::LOCAL;
    std::string nick;
    std::string userID;   // the sender; for a player's own private lines the receiver; for lines of the game the colour
    std::string channel;  // "#" and the world; where a private or global line was sent from; the frequency in 0.1 MHz
    std::string message;
    DateTime time;  // by the server's clock

    void Fields(BSONFields& fields) {
        fields("nick", nick)("userID", userID)("channel", channel)("channelIndex", channelType);
        fields("message", message)("time", time);
    }
};

// What has happened to a player while they were away: the number before the first ";" of the news.
enum class OfflineMessageType : std::int32_t {
    None,
    KickedFromClan,
    InactiveLeaderPromote,
    InactiveLeaderDemote,
    Custom
};

enum class GlobalMessageResult : std::int32_t {
    Unknown,
    Timeout,
    ConnectionFailed,
    AuthenticationFailed,
    NoMessage,
    NoSender,
    NoGems,
    Success
};

struct GlobalMessageAnswer {
    static constexpr const char* id = "GM";
    GlobalMessageResult result{};
    void Fields(BSONFields& fields) { fields(NetStrings::GlobalMessageSendResult, result); }
};
