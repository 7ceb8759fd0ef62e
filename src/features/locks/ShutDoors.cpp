// Doors that let only some players pass say so to those who walk into them, or land on them.
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/world/WorldController.h"
#include "engine/ui/Canvas.h"
#include "model/config/NotificationType.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/items/Doors.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
std::string WhyShut(const WorldItem& door, const PlayerData& player) {
    const BlockType type = door->blockType;
    if (ConfigData::IsVIPDoor(type)) return Text("VIP_ONLY");
    if (ConfigData::IsClanDoor(type)) return Text("DOOR_OF_CLAN");
    if (ConfigData::IsClanFactionDarkDoor(type) || ConfigData::IsClanFactionLightDoor(type))
        return Text("CLAN_FACTION_REQUIRED",
                    {TextManager::GetFactionText(ConfigData::IsClanFactionDarkDoor(type) ? ClanFaction::Dark
                                                                                         : ClanFaction::Light)});
    const auto* rule = As<IDoorLevelVIP>(door);
    if (!rule) return "";  // anybody's lock
    if (rule->isVIPOnly && !player.IsPlayerCurrentlyVIP()) return Text("VIP_ONLY");
    const bool isTooLow = player.xpLevel < rule->minLevel;
    return Text(isTooLow ? "LEVEL_X_REQUIRED" : "DOOR_UP_TO_LEVEL",
                {std::to_string(isTooLow ? rule->minLevel : rule->maxLevel)});
}

class ShutDoors : public Component {
    void Update() override {
        const std::optional<Vector2i> door = FindInTheWay();
        if (door == std::exchange(last, door) || !door) return;
        const std::string reason =
            WhyShut(ControllerHelper::worldController->world->GetWorldItemData(*door), *StaticPlayer::playerData);
        if (!reason.empty()) MessageReading::Notify(NotificationType::Custom, *door, {reason});
    }

    static std::optional<Vector2i> FindInTheWay() {
        const WorldController* controller = ControllerHelper::worldController;
        const Player* avatar = controller && controller->world ? controller->player.Get() : nullptr;
        if (!avatar || !avatar->playerCharacterController2D || !StaticPlayer::playerData) return std::nullopt;
        const CharacterCollisionState2D& meets = avatar->playerCharacterController2D->collisionState;
        const auto isShut = [&](Vector2i p, bool isHatch) {
            return controller->world->GetWorldItemData(p) && controller->IsDoorColliderOn(p) &&
                   ConfigData::IsBlockHatch(controller->world->GetBlockType(p)) == isHatch;
        };
        if (meets.left && avatar->leftButton && isShut(avatar->currentPlayerLeftMapPoint, false))
            return avatar->currentPlayerLeftMapPoint;
        if (meets.right && avatar->rightButton && isShut(avatar->currentPlayerRightMapPoint, false))
            return avatar->currentPlayerRightMapPoint;
        if (meets.below && isShut(avatar->currentPlayerBelowMapPoint, true)) return avatar->currentPlayerBelowMapPoint;
        return std::nullopt;
    }

    std::optional<Vector2i> last;
};

void Watch() { CreatePiece("ShutDoors", RootUI::GetParentForMenus())->AddComponent<ShutDoors>(); }
const WorldScreensListener ENTRY{Watch, nullptr};
}  // namespace
