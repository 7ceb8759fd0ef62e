// Client and server check this before a world's key is traded.
#pragma once

class PlayerData;
class World;

bool IsOldEnoughForWorldTrade(const PlayerData& player);
// What the owner has to put in order first: the key of a text, which may contain the level needed. Null if there is
// nothing.
const char* ReasonAgainstWorldTrade(const World& world, const PlayerData& owner);
