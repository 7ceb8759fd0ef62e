// Both sides ask before a world's key changes hands.
#pragma once

class PlayerData;
class World;

bool IsOldEnoughForWorldTrade(const PlayerData& player);
// What its owner has to put in order first: the key of a text, which may name the level that he needs. Null when
// nothing is left.
const char* ReasonAgainstWorldTrade(const World& world, const PlayerData& owner);
