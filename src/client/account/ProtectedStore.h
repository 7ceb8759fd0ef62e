// Small secrets of the device, such as the login token: an encrypted file, whose key stands in a second one. Neither
// can be read by other users of the machine. Of both there is a copy, in case the disk damages one: whoever loses them
// loses the player.
#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "base/Bytes.h"

class ProtectedStore {
public:
    // The store of the running program; it stays in memory until Open names its folder.
    static ProtectedStore& Device();

    // Files that cannot be decrypted are set aside, and the store begins empty. Throws std::runtime_error when one
    // cannot even be read.
    void Open(const std::filesystem::path& folder);

    std::string Get(const std::string& name) const;  // empty when there is none
    bool Set(const std::string& name, const std::string& secret);
    bool Delete(const std::string& name);
    const std::filesystem::path& Folder() const { return folder; }

private:
    ByteArray Key() const;
    bool Save() const;

    std::filesystem::path folder;
    std::map<std::string, std::string> secrets;
};
