// What players report about each other to the staff. The answer to a query is one text: each report ends with "~", and
// its fields are separated by ";".
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

// Why somebody is reported, warned or banned. The codes are sent and stored.
struct ReportReason {
    const char *code, *text;
    bool isChosen = true;  // by players; the others depend on where the report was made
};
inline constexpr std::array<ReportReason, 15> reportReasons{{
    {"Scamming", "REASON_SCAMMING"},
    {"Offensive Language", "REASON_OFFENSIVELANGUAGE"},
    {"Harassment/Bullying", "REASON_HARRASMENT"},
    {"Spamming", "REASON_SPAMMING"},
    {"Trading non-game Items", "REASON_ILLEGALTRADE"},
    {"Gambling", "REASON_GAMBLING"},
    {"Sexual Content", "REASON_SEXUALCONTENT"},
    {"Breaking the Game Rules", "REASON_BREAKINGRULES"},
    {"Hacking Suspicion", "REASON_HACKING"},
    {"False Reporting", "REASON_FALSEREPORT"},
    {"Message Item", "REASON_MESSAGEITEM", false},
    {"Using Bots/Macros", "REASON_BOT"},
    {"Guestbook", "REASON_GUESTBOOK", false},
    {"World", "REASON_WORLD", false},
    {"Kicked From World", "REASON_KICKED", false},
}};

struct PlayerReport {
    static constexpr std::size_t longestText = 500;  // letters

    std::string place;  // a world, or "#none"
    std::string reason;
    std::string message, note;  // what was said, and what the reporter adds
    std::string reporterId, reporterName;
    std::string time, day;   // when it was made, in ticks, and the day by which the server finds it
    std::string resolution;  // empty while nobody has dealt with it
    std::string targetId, targetName;

    std::string Written() const;
    static std::vector<PlayerReport> Read(std::string_view text);  // leaves out incomplete reports

    // Prepares a text for a field: removes separators, and cuts it off if it is too long.
    static std::string Fitting(std::string_view text);
};
