// The bar that runs out in worlds where players may stay for a while only.
#pragma once
#include <string>

#include "base/Time.h"

struct WorldTimeLeftBarUI {
    static void SetWorldTimeLeftBarValues(const std::string& title, DateTime start, DateTime end);
    static void AddFreezeTimeSeconds(double addition);  // it stands still, and ends so much later
};
