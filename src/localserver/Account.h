// A player as the server knows one, kept in a file.
#pragma once
#include <filesystem>

#include "net/bson/BSONValue.h"
#include "player/record/HotSpots.h"
#include "player/record/Inventory.h"

class Account {
public:
    const std::string playerId;  // public; the identity that opens the account is not
    std::string name;
    HotSpots look;
    std::int32_t gems = 0;
    std::vector<Inventory::Slot> inventory;
    bool isChanged = false;

    // Reads the file, or begins a new player.
    Account(const std::string& playerId, const std::filesystem::path& file);
    void Save();

    // What the client reads at its start.
    BSONObject PlayerDocument() const;

private:
    void BeginNewPlayer();
    void Read(const BSONObject& document);

    const std::filesystem::path file;
};
