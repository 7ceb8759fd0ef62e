#include "client/account/IdentityService.h"

#include <sodium.h>

#include "client/account/ServerSecrets.h"

namespace {
// A random UUID, kept in the protected store.
class LocalIdentityService : public IdentityService {
public:
    std::string GetIdentityId() override {
        ProtectedStore& store = ProtectedStore::Device();
        const std::string name = OfThisServer(plainName);
        const std::string known = store.Get(name);
        if (!known.empty()) return known;
        unsigned char bytes[16];
        randombytes_buf(bytes, sizeof bytes);
        bytes[6] = (bytes[6] & 0x0F) | 0x40;  // version 4
        bytes[8] = (bytes[8] & 0x3F) | 0x80;
        std::string id;
        for (int i = 0; i < 16; i++)
            id += fmt::format("{}{:02x}", i == 4 || i == 6 || i == 8 || i == 10 ? "-" : "", bytes[i]);
        if (!store.Set(name, id)) {
            store.Delete(name);  // otherwise the next attempt would find it in memory
            throw NotKept(std::filesystem::absolute(store.Folder()).string());
        }
        return id;
    }
    void Forget() override { ProtectedStore::Device().Delete(OfThisServer(plainName)); }

private:
    static constexpr const char* plainName = "AnonymousIdentity";
};
}  // namespace

std::unique_ptr<IdentityService> IdentityService::Create() {
    return create ? create() : std::make_unique<LocalIdentityService>();
}
