// What the staff's screens ask each other.
#pragma once
#include <array>
#include <functional>
#include <string>

#include "client/ui/framework/Screen.h"

class Form;
struct Penalty;
struct ReportReason;

// Why somebody is warned or banned: nothing is chosen at first.
void AskReason(const std::string& topic, std::function<void(const ReportReason& reason)> chosen);

// How long, on a slider that counts in the smaller or the larger of two units.
struct TimeQuestion {
    struct Unit {
        const char* name;  // a text's key
        int seconds, most;
    };
    std::string topic, about, hint;
    std::array<Unit, 2> units{{{"BAN_HOURS", 3600, 24}, {"BAN_DAYS", 86400, 30}}};
    int seconds = 0;  // what is proposed
    int least = 1;
    int anew = 0;  // where another unit begins; 0: as near as it comes to what is proposed
    std::function<void(int seconds)> chosen;
};
void AskTime(Screen screen, TimeQuestion question);

// `people` stands in the place of what is recommended.
void AskBanTime(const ReportReason& reason, std::function<void(int seconds)> chosen, const std::string& people = "");
void BanOwners();  // of this world, and those who share their rights

// Bans or warnings: those that somebody got, or gave.
void ShowPenalties(const std::string& topic, std::vector<Penalty> penalties, bool areReceived);

void CloseStaffTools();  // the menu or the list, over which was asked what is done now

void ShowStaffModes(Form& form);  // a switch for each
