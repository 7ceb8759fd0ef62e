// Send events to the second service, once it has started.
#pragma once
#include "client/services/analytics/Analytics.h"

void MetriskSend(std::string name, Analytics::Parameters parameters = {});
void MetriskReport(std::string name, Analytics::Parameters parameters = {});  // adds the game's version
