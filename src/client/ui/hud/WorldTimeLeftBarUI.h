// The bar that runs out in worlds where players may stay for a while only.
#pragma once
#include <string>

#include "base/Time.h"

struct WorldTimeLeftBarUI {
    static void SetWorldTimeLeftBarValues(const std::string& title, DateTime start, DateTime end);
};
