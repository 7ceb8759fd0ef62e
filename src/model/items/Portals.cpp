#include "model/items/Portals.h"

const char* GroupPortalData::OpenedWorldKey() const {
    switch (blockType) {
        case BlockType::BluePortal: return "secretBaseLaboratoryID";
        case BlockType::JetRaceGroupPortal: return "jetRaceWorldID";
        default: return "netherworldID";
    }
}
