// Limits how often each user may do something within a period. Uses come back one by one, not all at its end: one
// client that uses up the allowance of its address doesn't lock out everybody else there for the rest of a day.
//     static Allowance mails{5, 3600};
//     if (!mails.Use(address)) return Refuse();
#pragma once
#include <map>
#include <string>

#include "localserver/Pace.h"

class Allowance {
public:
    Allowance(int most, double seconds) : whole{.seconds = seconds / most, .longestDelay = seconds - seconds / most} {}

    bool Use(const std::string& who) {
        std::erase_if(paces, [this](const auto& each) { return each.second.SecondsSaved() >= whole.longestDelay; });
        return paces.try_emplace(who, whole).first->second.Use();
    }
    void GiveBack(const std::string& who) { paces.erase(who); }

private:
    const Pace whole;
    std::map<std::string, Pace> paces;  // of those who have used some of it
};
