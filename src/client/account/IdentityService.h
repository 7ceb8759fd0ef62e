// Gives each device an anonymous identity. The device makes one itself; a cloud service could do so instead.
#pragma once
#include <memory>
#include <stdexcept>
#include <string>

class IdentityService {
public:
    struct NoConnection : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // The device can't store an identity, so the next start would create another player. The text names the folder.
    struct NotKept : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    virtual ~IdentityService() = default;
    // Blocks. Throws NoConnection if the service can't be reached, NotKept, or another exception if the service
    // refuses.
    virtual std::string GetIdentityId() = 0;
    virtual void Forget() {}  // the player has logged out: the next game begins with a new identity

    static std::unique_ptr<IdentityService> Create();
    // Set by tests, to replace the service.
    inline static std::unique_ptr<IdentityService> (*create)() = nullptr;
};
