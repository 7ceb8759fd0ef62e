// Scrolls lead into the nether, from wherever they are read. The server takes them on arrival.
#include "client/audio/AudioManager.h"
#include "client/avatar/Effects.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/popups/Ask.h"
#include "features/runs/Runs.h"
#include "model/config/NotificationType.h"
#include "model/config/rules/Consumables.h"
#include "model/config/text/TextManager.h"

namespace {
std::optional<NotificationType> WhyNot(BlockType scroll) {
    const bool isThere = StaticPlayer::playerData->currentWorldType == ConfigData::GetConsumableScrollWorldType(scroll);
    return isThere ? std::optional(NotificationType::CantBeUsedHere) : std::nullopt;
}

void Travel(BlockType scroll) {
    const WorldType target = ConfigData::GetConsumableScrollWorldType(scroll);
    AudioManager::Play(SoundType::UseSrollEffect);
    if (Player* avatar = LocalAvatar()) avatar->PlayEffect(AvatarEffect::Arrival);
    if (target == WorldType::NetherWorld) StaticPlayer::netherWorldEntryPoint = NetherWorldEntryPoint::Scroll;
    if (StaticPlayer::playerData->currentWorldType == WorldType::VantoraStation)
        NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper(
            target == WorldType::DeepNether ? "DeepNether" : "Nether");
    Runs::Join(target);
}

void Read(BlockType scroll) {
    const bool isDeep = ConfigData::GetConsumableScrollWorldType(scroll) == WorldType::DeepNether;
    const std::string topic = isDeep ? "ENTER_DEEPNETHER" : "ENTER_NETHERWORLD";
    Ask({.topic = Text(topic),
         .body = Text(topic + "_LONG"),
         .yes = Text("YEAH"),
         .pays = true,
         .onYes = [scroll] { Travel(scroll); },
         .useRedRibbon = true,
         .analyticsKey = topic});
}

const ItemUse ENTRY{.fits = ConfigData::IsConsumableScroll, .refuse = WhyNot, .act = Read, .asksFirst = false};
}  // namespace
