// What the staff's screens ask each other.
#pragma once
#include <functional>
#include <string>

struct ReportReason;

// Why somebody is warned or banned: nothing is chosen at first.
void AskReason(const std::string& topic, std::function<void(const ReportReason& reason)> chosen);
// How long a ban lasts, from an hour on. `recommended` begins with that many hours.
struct BanTime {
    std::string reason;
    int leastHours = 1, mostHours = 24;  // as recommended
    int mostDays = 30;
};
void AskBanTime(BanTime time, std::function<void(int seconds)> chosen);
BanTime RecommendedBanTime(const ReportReason& reason);
