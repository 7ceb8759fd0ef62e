// One line of any chat, as the client keeps it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "model/requests/ChatNews.h"

struct ChatMessage : ChatLine {
    bool isClanNews = false;  // what happened, told by the clan itself; the sender is whom it is about
    bool wasSeen = false;     // a new display doesn't count it again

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
