// A player as the server knows one, kept in a file.
#pragma once
#include <filesystem>

#include "player/record/PlayerData.h"

class Account {
public:
    std::string name;
    PlayerData record;
    std::vector<std::string> recentWorlds;  // the last one first
    bool isChanged = false;

    // Reads the file, or begins a new player. The id is public; the identity that opens the account is not.
    Account(const std::string& playerId, const std::filesystem::path& file, int playersBefore = 0);
    void Save();
    BSONObject PlayerDocument() const;  // what the client reads at its start
    ByteArray PackedInventory() const;

    void Add(InventoryKey key, int amount, InventoryRecord record = nullptr);
    void Remove(InventoryKey key, int amount = 1);  // what is gone can't be worn either
    int Take(const CollectableData& found);         // how many of them there is room for
    bool Wear(BlockType type);                      // false when the player doesn't hold it, or it can't be worn
    void TakeOff(BlockType type);
    bool Call(BlockType familiar);  // it follows from now on; false when the player has no such one. None sends it away
    void NoteVisit(const std::string& worldName);

private:
    void BeginNewPlayer(int playersBefore);

    const std::filesystem::path file;
};
