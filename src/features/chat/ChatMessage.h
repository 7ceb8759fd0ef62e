// One line of any chat, as it travels and as the client keeps it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/bson/BSONFields.h"

enum class ChannelTypes : std::int32_t {
    LOCAL,           // of the world
    GLOBAL,          // to everybody, for gems
    FRIEND_MESSAGE,  // between two players
    FRQ_MESSAGE,     // on a radio's frequency
    CLAN,
    CHANNEL_COUNT,   // of no message
    SERVER_MESSAGE,  // of the game itself; never from a player
    PET_COMMAND      // only over the speaker's head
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

struct ChatMessage {
    ChannelTypes channelType = ChannelTypes::LOCAL;
    std::string nick;
    std::string userID;   // who sent it; of one's own private line, who gets it; of a line of the game, its colour
    std::string channel;  // "#" and the world; where a private or global line comes from; the frequency in 0.1 MHz
    std::string message;
    DateTime time;            // by the server's clock
    bool isClanNews = false;  // what happened, told by the clan itself; the sender is whom it is about

    void Fields(BSONFields& fields);
    static ChatMessage FromBSON(const BSONObject& document);
    BSONObject GetAsBSON() const;
    // Leaves text and emoji: no other tag of a player's is ever shown. False when nothing remains.
    static bool StripTags(std::string& text);
    // The same on its way to the server, and from there: emoji travel as tags. Empty when nothing remains.
    static std::string ReadyToSend(std::string typed);
    static std::string ReadyToShow(std::string received);
    // The clan's news, and what its members wrote before. Nothing when the document lacks something.
    static std::optional<ChatMessage> FromClanNews(const BSONObject& document, const std::string& clanId);
    static std::vector<ChatMessage> FromClanHistory(const BSONObject& history);  // the oldest last
};
