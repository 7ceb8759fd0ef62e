// Small secrets of the device, such as the login token: an encrypted file, with its key in a second one. Neither can be
// read by other users of the machine. There is a copy of both, in case one gets damaged: without them, the player is
// lost.
#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "base/Bytes.h"

class ProtectedStore {
public:
    // The store of the running program. It is only in memory until Open sets its folder.
    static ProtectedStore& Device();

    // Files that can't be decrypted are set aside, and the store starts empty. Throws std::runtime_error if one can't
    // even be read.
    void Open(const std::filesystem::path& folder);

    std::string Get(const std::string& name) const;  // empty if there is none
    bool Set(const std::string& name, const std::string& secret);
    bool Delete(const std::string& name);
    const std::filesystem::path& Folder() const { return folder; }

private:
    ByteArray Key() const;
    bool Save() const;

    std::filesystem::path folder;
    std::map<std::string, std::string> secrets;
};
