// What the staff's screens have in common.
#pragma once
#include <array>
#include <functional>
#include <string>

#include "client/ui/framework/Screen.h"

class Form;
struct Penalty;
struct ReportReason;

// Asks why somebody is warned or banned. No reason is selected at first.
void AskReason(const std::string& topic, std::function<void(const ReportReason& reason)> chosen);

// How long, on a slider that counts in the smaller or the larger of two units.
struct TimeQuestion {
    struct Unit {
        const char* name;  // a text's key
        int seconds, most;
    };
    std::string topic, about, hint;
    std::array<Unit, 2> units{{{"BAN_HOURS", 3600, 24}, {"BAN_DAYS", 86400, 30}}};
    int seconds = 0;  // the proposed time
    int least = 1;
    int anew = 0;  // value after a change of unit; 0: the nearest to the proposed time
    std::function<void(int seconds)> chosen;
};
void AskTime(Screen screen, TimeQuestion question);

// `people` is shown in place of the recommendation.
void AskBanTime(const ReportReason& reason, std::function<void(int seconds)> chosen, const std::string& people = "");
void BanOwners();  // of this world, and those who share their rights

// Bans or warnings that a player has received, or given.
void ShowPenalties(const std::string& topic, std::vector<Penalty> penalties, bool areReceived);

void CloseStaffTools();  // the menu or the list, after the questions on top of it

void ShowStaffModes(Form& form);  // a switch for each
