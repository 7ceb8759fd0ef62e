// Which versions of news, catalogues and information the player has seen. "Update" also tells the server.
#include "model/bson/BSONFields.h"
#include "model/config/rules/Npcs.h"
#include "model/data/EventDates.h"
#include "model/data/InfoGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/requests/SessionRequests.h"

namespace {
template <class Type>
int SeenVersion(const std::map<Type, std::int32_t>& versions, Type type) {
    const auto seen = versions.find(type);
    return seen == versions.end() ? -1 : seen->second;
}
// One list in the document: a type, its version, the next type.
template <class Type>
std::vector<std::int32_t> Pairs(BSONFields& fields, const char* key, const std::map<Type, std::int32_t>& versions) {
    std::vector<std::int32_t> pairs;
    for (const auto& [type, version] : versions) pairs.insert(pairs.end(), {std::int32_t(type), version});
    fields(key, pairs);
    return pairs;
}
}  // namespace

// ------------------------------------------------------------------------------------------------- news, help and such

int PlayerData::GetCurrentGenericVersion(GenericVersionType type) const {
    return std::size_t(type) < genericVersioning.size() ? genericVersioning[std::size_t(type)] : -1;
}
bool PlayerData::SetGenericVersion(GenericVersionType type, int newVersion) {
    if (std::size_t(type) >= std::size_t(GenericVersionType::END_OF_ENUM) ||
        GetCurrentGenericVersion(type) == newVersion)
        return false;
    if (std::size_t(type) >= genericVersioning.size()) genericVersioning.resize(std::size_t(type) + 1, -1);
    genericVersioning[std::size_t(type)] = newVersion;
    return true;
}
void PlayerData::UpdateGenericVersion(GenericVersionType type, int newVersion) {
    if (SetGenericVersion(type, newVersion)) OutgoingMessages::GenericVersionNotified(int(type), newVersion);
}

// ---------------------------------------------------------------------------------------------------------- catalogues

int PlayerData::GetCurrentVendorCatalogVersion(VendorNPCCatalog type) const {
    return SeenVersion(vendorVersions, type);
}
bool PlayerData::IsVendorCatalogVersionNotificationRequired(VendorNPCCatalog type) const {
    const VendorCatalogData* catalog = VendorCatalogs::GetVendorCatalogData(type);
    return catalog && catalog->version >= 0 && GetCurrentVendorCatalogVersion(type) < catalog->version;
}
bool PlayerData::IsAnyVendorCatalogVersionNotificationRequired() const {
    for (int i = 0; i < int(VendorNPCCatalog::END_OF_THE_ENUM); i++)
        if (IsVendorCatalogVersionNotificationRequired(VendorNPCCatalog(i))) return true;
    return false;
}
bool PlayerData::SetVendorCatalogVersion(VendorNPCCatalog type, int newVersion) {
    const VendorCatalogData* catalog = VendorCatalogs::GetVendorCatalogData(type);
    if (!catalog || catalog->version < 0 || newVersion < 0) return false;
    vendorVersions[type] = newVersion;
    return true;
}
void PlayerData::UpdateVendorCatalogVersion(VendorNPCCatalog type, int newVersion) {
    if (SetVendorCatalogVersion(type, newVersion))
        OutgoingMessages::VendorCatalogVersionNotified(int(type), newVersion);
}

// --------------------------------------------------------------------------------------------------------- information

int PlayerData::GetCurrentInfoNPCVersion(InfoType type) const { return SeenVersion(infoNPCVersions, type); }

bool PlayerData::IsInfoNPCVersionNotificationRequired(InfoType type) const {
    using enum InfoType;
    const InfoGiver* giver = InfoGivers::GetInfoGiver(type);
    if (!giver || giver->versionNumber < -1 || GetCurrentInfoNPCVersion(type) >= giver->GetVersionNumber())
        return false;
    switch (type) {
        case FishingGearSeller:
        case FishMonger:
        case MiningGearSeller:
        case MiningGemStone:
        case MiningPickaxeUpgradeStation:
        case JetRaceMountSeller: return false;
        case ValentinesDaySelfie:
        case PetOwnersDay:
        case FourthOfJuly:
        case Fireworks: return EventDates::IsEventActive(ConfigData::GetWorldFakeRandomEventTypeFromInfoType(type));
        default: break;
    }
    const WorldRandomEventType event = ConfigData::GetWorldRandomEventTypeFromInfoType(type);
    return event == WorldRandomEventType::None || PlayerPresenter::Current().IsWorldRandomEventActive(event);
}
bool PlayerData::IsAnyInfoNPCVersionNotificationRequired() const {
    for (int i = 0; i < int(InfoType::END_OF_THE_ENUM); i++)
        if (IsInfoNPCVersionNotificationRequired(InfoType(i))) return true;
    return false;
}
bool PlayerData::SetInfoNPCVersion(InfoType type, int newVersion) {
    const InfoGiver* giver = InfoGivers::GetInfoGiver(type);
    if (!giver || giver->versionNumber < -1 || newVersion < 0) return false;
    infoNPCVersions[type] = newVersion;
    return true;
}
void PlayerData::UpdateInfoNPCVersion(InfoType type, int newVersion) {
    if (SetInfoNPCVersion(type, newVersion)) OutgoingMessages::InfoNPCVersionNotified(int(type), newVersion);
}

void PlayerData::SeenVersionFields(BSONFields& fields) {
    fields("gV", genericVersioning);
    const std::vector<std::int32_t> catalogs = Pairs(fields, "vV", vendorVersions),
                                    topics = Pairs(fields, "iV", infoNPCVersions);
    if (!fields.IsReading()) return;
    for (std::size_t i = 0; i + 1 < catalogs.size(); i += 2)
        SetVendorCatalogVersion(VendorNPCCatalog(catalogs[i]), catalogs[i + 1]);
    for (std::size_t i = 0; i + 1 < topics.size(); i += 2) SetInfoNPCVersion(InfoType(topics[i]), topics[i + 1]);
}
