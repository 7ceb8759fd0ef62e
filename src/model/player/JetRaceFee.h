// The fee for a jet race, which the screen shows and the server charges.
#pragma once
#include <cstdint>

class PlayerData;

std::int32_t JetRaceFee(std::int32_t raceOfTheDay);       // from 1, in gems; less while the event runs
std::int32_t FeeOfNextJetRace(const PlayerData& player);  // a newcomer's first ones are free
bool CanPayNextJetRace(const PlayerData& player);
