// A player as the server knows one. The document is what the client reads at its start; it is kept in a file.
#pragma once
#include <filesystem>

#include "net/bson/BSONValue.h"

class Account {
public:
    const std::string playerId;  // public; the identity that opens the account is not
    std::string name;
    bool isChanged = false;

    // Reads the file, or begins a new player.
    Account(std::string playerId, const std::filesystem::path& file);
    void Save();

    ByteArray PlayerDocument() const;
    const BSONObject& Look() const { return document; }

private:
    const std::filesystem::path file;
    BSONObject document;
};
