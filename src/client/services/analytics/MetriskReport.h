// How the second service is told: nothing before it has begun.
#pragma once
#include "client/services/analytics/Analytics.h"

void MetriskSend(std::string name, Analytics::Parameters parameters = {});
void MetriskReport(std::string name, Analytics::Parameters parameters = {});  // an event: with the game's version
