// How often something may be done within a while, for each who does it:
//     static Allowance mails{5, 3600};
//     if (!mails.Use(address)) return Refuse();
#pragma once
#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "base/Time.h"

class Allowance {
public:
    Allowance(int most, double seconds) : most(most), seconds(seconds) {}

    bool Use(const std::string& who) {
        ForgetOld();
        std::vector<double>& mine = times[who];
        if (int(mine.size()) >= most) return false;
        mine.push_back(MonotonicSeconds());
        return true;
    }
    void GiveBack(const std::string& who) { times.erase(who); }

private:
    void ForgetOld() {
        const double oldest = MonotonicSeconds() - seconds;
        for (auto each = times.begin(); each != times.end();) {
            std::erase_if(each->second, [&](double time) { return time < oldest; });
            each = each->second.empty() ? times.erase(each) : std::next(each);
        }
    }

    const int most;
    const double seconds;
    std::map<std::string, std::vector<double>> times;
};
