// A world with the players in it.
#pragma once
#include <filesystem>
#include <vector>

#include "world/model/World.h"

class Session;

class Room {
public:
    World world;
    std::vector<Session*> players;  // those who see it
    bool isChanged = false;

    // Reads the world's file, or makes a new world.
    Room(const std::string& worldName, BasicWorldBiome biome, const std::filesystem::path& file);
    void Save();

    void SendToAll(const BSONObject& message, const Session* except = nullptr) const;

private:
    const std::filesystem::path file;
};
