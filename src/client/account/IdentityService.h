// Gives each device an anonymous identity. The live game asks a cloud service; here the device makes one itself.
#pragma once
#include <memory>
#include <stdexcept>
#include <string>

class IdentityService {
public:
    struct NoConnection : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // This device cannot keep an identity: the next start would bring another player. The text is its folder.
    struct NotKept : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    virtual ~IdentityService() = default;
    // The caller waits. Throws NoConnection when the service cannot be reached, NotKept, or another exception when it
    // refuses.
    virtual std::string GetIdentityId() = 0;
    virtual void Forget() {}  // the player has logged out: the next game begins with a new identity

    static std::unique_ptr<IdentityService> Create();
    // Tests put their own in its place.
    inline static std::unique_ptr<IdentityService> (*create)() = nullptr;
};
