#include "model/items/Portals.h"

#include "base/Text.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/text/NameValidity.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
// Where other portals can lead by name. The nether's exits are included, the entrance and the rifts aren't.
constexpr BlockSet namedPlaces{VortexPortal,       Portal,
                               NetherExit,         AnniversaryPortal,
                               DeepNetherExit,     PortalWOTW,
                               NetherGroupPortal,  LabEnterPortal,
                               LabExitPortal,      BluePortal,
                               TutorialSleepPod,   TutorialCablePortal,
                               PortalPassword,     PortalFactionDark,
                               PortalFactionLight, PortalCryptic,
                               PortalVantoraMines, PortalMineExit,
                               PortalMiningEntry,  JetRaceGroupPortal};

// Portals that players step into. The nether's exits have their own way to open.
const IPortal* PortalAt(const World& world, Vector2i p) {
    const WorldItem item = world.GetWorldItemData(p);
    return item && ConfigData::IsBlockPortal(item->blockType) ? As<IPortal>(item) : nullptr;
}
}  // namespace

bool World::CheckCanPlayerUsePortal(const PlayerData* player, Vector2i p) const {
    if (!player || !IsMapPointInWorld(p)) return false;
    if (PassesDoorsAsStaff(*player) || DoesPlayerHaveRightToModifyItemData(p, player)) return true;
    const IPortal* portal = PortalAt(*this, p);
    return portal && !portal->isLocked && ConfigData::CanFactionUseBlock(portal->blockType, player->clanFaction);
}

bool World::DoesPlayerHaveRightToGoPortal(const PlayerData* player, Vector2i p) const {
    if (GetBlockType(p) == EntrancePortal) return true;
    if (!CheckCanPlayerUsePortal(player, p)) return false;
    const IPortal* portal = PortalAt(*this, p);
    if (!portal || LeadsToAnotherWorld(*portal) || portal->targetEntryPointID.empty()) return true;
    // Inside a world both ends must let the player through.
    const std::optional<Vector2i> target = FindEntryPoint(portal->targetEntryPointID);
    return !target || CheckCanPlayerUsePortal(player, *target);
}

WorldItem World::GetPortalByEntryPointID(std::string_view entryPointID) const {
    const std::optional<Vector2i> p = FindEntryPoint(entryPointID);
    return p ? GetWorldItemData(*p) : nullptr;
}

std::optional<Vector2i> World::FindEntryPoint(std::string_view entryPointID) const {
    const std::string wanted = ToUpper(entryPointID);
    for (const Vector2i p : GetMapPointsOfBlockTypes(namedPlaces)) {
        const auto* portal = As<IPortal>(GetWorldItemData(p));
        if (portal && ToUpper(portal->entryPointID) == wanted) return p;
    }
    return std::nullopt;
}

// Whether the names of a portal's target are valid. A word may have been banned after it was used as a name.
bool World::ValidatePortalEntry(Vector2i p) const {
    const IPortal* portal = PortalAt(*this, p);
    if (!portal) return true;
    const auto isName = [](NameValidity validity) {
        return validity == NameValidity::Ok || validity == NameValidity::Banned;
    };
    const std::string& entryPoint = portal->targetEntryPointID;
    const bool isNameOrNone = entryPoint.empty() || isName(WorldNameChecker::ValidateEntryPoint(entryPoint));
    if (LeadsToAnotherWorld(*portal)) return isNameOrNone && isName(WorldNameChecker::Validate(portal->targetWorldID));
    return isNameOrNone || !FindEntryPoint(entryPoint);
}

bool World::LeadsToAnotherWorld(const IPortal& portal) const {
    return !portal.targetWorldID.empty() && ToUpper(portal.targetWorldID) != worldName;
}
