#include "client/account/ProtectedStore.h"

#include <sodium.h>

#include "base/Files.h"
#include "base/Log.h"
#include "model/bson/SimpleBSON.h"

// The file: a nonce, then a document of texts in a secret box.
namespace {
constexpr const char *storeName = "secrets", *storeCopy = "secrets.copy";
constexpr const char *keyName = "secrets.key", *keyCopy = "secrets.key.copy";
constexpr std::size_t nonceSize = crypto_secretbox_NONCEBYTES, keySize = crypto_secretbox_KEYBYTES;

std::map<std::string, std::string> Decrypt(const ByteArray& file, const ByteArray& key) {
    if (key.size() != keySize || file.size() < nonceSize + crypto_secretbox_MACBYTES)
        throw std::runtime_error("the file or its key is damaged");
    ByteArray document(file.size() - nonceSize - crypto_secretbox_MACBYTES);
    if (crypto_secretbox_open_easy(document.data(), file.data() + nonceSize, file.size() - nonceSize, file.data(),
                                   key.data()) != 0)
        throw std::runtime_error("the file can't be decrypted with this key");
    const BSONObject read = SimpleBSON::Load(document);
    std::map<std::string, std::string> secrets;
    for (const std::string& name : read.Keys()) secrets[name] = read[name].stringValue();
    return secrets;
}
}  // namespace

ProtectedStore& ProtectedStore::Device() {
    static ProtectedStore device;
    return device;
}

void ProtectedStore::Open(const std::filesystem::path& newFolder) {
    if (sodium_init() < 0) throw std::runtime_error("the encryption library failed to start");
    folder = newFolder;
    secrets.clear();
    const std::optional<ByteArray> stores[] = {ReadKeptFile(folder / storeName), ReadKeptFile(folder / storeCopy)},
                                   keys[] = {ReadKeptFile(folder / keyName), ReadKeptFile(folder / keyCopy)};
    if (!stores[0] && !stores[1]) return;
    for (const auto& store : stores)
        for (const auto& key : keys) {
            if (!store || !key) continue;
            try {
                secrets = Decrypt(*store, *key);
            } catch (const std::exception& error) {
                LogWarning("a protected file or its copy is damaged: {}", error.what());
                continue;
            }
            for (const int i : {0, 1}) {
                if (stores[i] != store) WriteFile(folder / (i == 0 ? storeName : storeCopy), *store, true);
                if (keys[i] != key) WriteFile(folder / (i == 0 ? keyName : keyCopy), *key, true);
            }
            return;
        }
    LogError("the protected store can't be read, and starts again empty");
    std::error_code ignored;
    std::filesystem::rename(folder / storeName, folder / "secrets.unreadable", ignored);
    std::filesystem::remove(folder / storeCopy, ignored);
}

std::string ProtectedStore::Get(const std::string& name) const {
    const auto found = secrets.find(name);
    return found == secrets.end() ? "" : found->second;
}

bool ProtectedStore::Set(const std::string& name, const std::string& secret) {
    secrets[name] = secret;
    return Save();
}

bool ProtectedStore::Delete(const std::string& name) { return secrets.erase(name) == 0 || Save(); }

// The key is made with the first secret.
ByteArray ProtectedStore::Key() const {
    ByteArray key = ReadKeptFile(folder / keyName).value_or(ByteArray());
    if (key.size() == keySize) return key;
    key.resize(keySize);
    randombytes_buf(key.data(), key.size());
    return WriteFile(folder / keyName, key, true) && WriteFile(folder / keyCopy, key, true) ? key : ByteArray();
}

bool ProtectedStore::Save() const {
    if (folder.empty()) return true;
    const ByteArray key = Key();
    if (key.empty()) return false;
    BSONObject document;
    for (const auto& [name, secret] : secrets) document.Set(name, secret);
    const ByteArray plain = SimpleBSON::Dump(document).value();
    ByteArray file(nonceSize + crypto_secretbox_MACBYTES + plain.size());
    randombytes_buf(file.data(), nonceSize);
    crypto_secretbox_easy(file.data() + nonceSize, plain.data(), plain.size(), file.data(), key.data());
    return WriteFile(folder / storeName, file, true) && WriteFile(folder / storeCopy, file, true);
}
