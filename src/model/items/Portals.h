// Placed items that lead to another place, in the same world or in another.
#pragma once
#include <limits>

#include "model/items/WorldItemBase.h"

struct IPortal : WorldItemBase {
    std::string targetWorldID;       // empty: this world
    std::string targetEntryPointID;  // of the portal to arrive at; empty: the world's entrance
    std::string name;
    std::string entryPointID;  // by which other portals find this one
    bool isLocked = false;

protected:
    void Fields(BSONFields& fields) override {
        fields("targetWorldID", targetWorldID)("targetEntryPointID", targetEntryPointID)("name", name);
        fields("entryPointID", entryPointID)("isLocked", isLocked);
    }
};

// Carries a password for the server; the client writes back what it read.
struct PortalData : IPortal {
    std::string password;

protected:
    void Fields(BSONFields& fields) override {
        IPortal::Fields(fields);
        fields("password", password);
    }
};

// Asks strangers for a password, which only the server knows.
struct PortalPasswordData : IPortal {
    bool hasPassword = false;

protected:
    void Fields(BSONFields& fields) override {
        IPortal::Fields(fields);
        fields("hasPassword", hasPassword);
    }
};

struct RiftPortalData : IPortal {
    std::vector<std::string> users;  // ids of the players who went through
    std::int32_t maxUsers = 3;

protected:
    void Fields(BSONFields& fields) override {
        IPortal::Fields(fields);
        fields("users", users)("maxUsers", maxUsers);
    }
};

// Opens only when somebody has activated it.
struct IActivatedPortal : PortalData {
    bool isActivated = false;

protected:
    void Fields(BSONFields& fields) override {
        PortalData::Fields(fields);
        fields("isActivated", isActivated);
    }
};

struct LabExitPortalData : IActivatedPortal {};

struct PortalCrypticData : IPortal {
    bool isActivated = false;
    std::int64_t startTimeInTicks = std::numeric_limits<std::int64_t>::max();
    std::int32_t useCount = 0, timesActivated = 0;

protected:
    void Fields(BSONFields& fields) override {
        IPortal::Fields(fields);
        fields("isActivated", isActivated)("startTimeInTicks", startTimeInTicks)("useCount", useCount);
        fields("timesActivated", timesActivated);
    }
};

// A group starts together into a world that the server opens for it.
struct GroupPortalData : IActivatedPortal {
    std::string openedWorldID;
    std::int32_t idNumber = 0, useCount = 0;  // only for the server
    std::int64_t startTimeInTicks = std::numeric_limits<std::int64_t>::max();

protected:
    void Fields(BSONFields& fields) override {
        IActivatedPortal::Fields(fields);
        fields(OpenedWorldKey(), openedWorldID)("idNumber", idNumber)("startTimeInTicks", startTimeInTicks);
        fields("useCount", useCount);
    }

private:
    const char* OpenedWorldKey() const;
};
