// What players tell the staff about each other. All that a question brings is one text: its reports each end with "~",
// their fields stand between ";".
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

// Why somebody is reported, warned or banned. The codes travel and are kept.
struct ReportReason {
    const char *code, *text;
    bool isChosen = true;  // by players; the others follow from where the report was made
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
    std::string time, day;   // when it came, in ticks, and the day by which the server finds it again
    std::string resolution;  // empty while nobody has dealt with it
    std::string targetId, targetName;

    std::string Written() const;
    static std::vector<PlayerReport> Read(std::string_view text);  // what is too short is left out

    // What may stand in a field: no separators, and not too much.
    static std::string Fitting(std::string_view text);
};
