// Characters that a world's owner places. Values from documents may be outside their enumerations.
#pragma once
#include "model/items/WorldItemBase.h"

struct IQuestNPC : WorldItemBase {
    std::string questLineType;
    std::int32_t questNPCVisualLookType = 0;

protected:
    void Fields(BSONFields& fields) override {
        fields("questLineType", questLineType)("questNPCVisualLookType", questNPCVisualLookType);
    }
};

struct IVendorNPC : WorldItemBase {
    std::int32_t vendorNPCVisualLookType = 0;
    std::vector<std::int32_t> vendorNPCCatalogs;

protected:
    void Fields(BSONFields& fields) override {
        fields("vendorNPCVisualLookType", vendorNPCVisualLookType)("vendorNPCCatalogs", vendorNPCCatalogs);
    }
};

struct IInfoNPC : WorldItemBase {
    std::int32_t infoType = 0, infoNPCVisualLookType = 0;
    std::int32_t indexNumber = 0;  // its place in the hub's info area; 0 for none

protected:
    void Fields(BSONFields& fields) override {
        fields("infoType", infoType)("infoNPCVisualLookType", infoNPCVisualLookType)("indexNumber", indexNumber);
    }
};
