// What a jet race costs. Both sides ask: the screen shows it, and the server takes it.
#pragma once
#include <cstdint>

class PlayerData;

std::int32_t JetRaceFee(std::int32_t raceOfTheDay);       // from 1, in gems; less while the event runs
std::int32_t FeeOfNextJetRace(const PlayerData& player);  // a newcomer's first ones are free
bool CanPayNextJetRace(const PlayerData& player);
