// A world with the players in it.
#pragma once
#include <filesystem>
#include <set>
#include <tuple>
#include <vector>

#include "world/model/World.h"

class Session;

class Room {
public:
    World world;
    std::vector<Session*> players;  // those who see it
    bool isChanged = false;
    std::set<std::tuple<int, int, LayerType>> breaking;  // tiles whose last hit is on its way

    // Reads the world's file, or makes a new world.
    Room(const std::string& worldName, BasicWorldBiome biome, const std::filesystem::path& file);
    static bool IsHub(const std::string& worldName);  // where all meet, and which nobody may own
    void Save();

    void SendToAll(const BSONObject& message, const Session* except = nullptr) const;
    // The same for what changes the world: it is kept in the file, too.
    void Tell(const BSONObject& message, const Session* except = nullptr);
    void TellItem(Vector2i p, const std::string& playerId = "");  // the record that stands there
    void Drop(CollectableData collectable, Vector2i p);           // lies there from now on
    void DropGems(int amount, Vector2i p);

private:
    const std::filesystem::path file;
};
