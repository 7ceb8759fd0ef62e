// One line of any chat, as the client keeps it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "model/requests/ChatNews.h"

struct ChatMessage : ChatLine {
    bool isClanNews = false;  // told by the clan itself; the sender is the player it is about
    bool wasSeen = false;     // a new HUD doesn't count it again

    static ChatMessage FromBSON(const BSONObject& document);
    BSONObject GetAsBSON() const;
    // Leaves text and emoji, so that no other tag from a player is ever shown. False if nothing remains.
    static bool StripTags(std::string& text);
    // The same for messages to the server and from it, in which emoji are tags. Empty if nothing remains. What is shown
    // has no line breaks, and never more than one blank in a row.
    static std::string ReadyToSend(std::string typed);
    static std::string ReadyToShow(std::string received);
    // The clan's news, and what its members wrote before. Nothing if the document is incomplete.
    static std::optional<ChatMessage> FromClanNews(const BSONObject& document, const std::string& clanId);
    static std::vector<ChatMessage> FromClanHistory(const BSONObject& history);  // the oldest last
};
