// Blocks that lead elsewhere: the entrance, portals, the doors of special worlds.
#include "base/Log.h"
#include "base/Numbers.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/NotificationType.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/EventDates.h"
#include "model/items/Portals.h"
#include "model/items/SmallRecords.h"
#include "model/player/PickUpNotices.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/requests/RunRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/CollectableData.h"
#include "model/world/SpecialWorldData.h"

using namespace BlockUse;

namespace {
// --- Out of the world, by the way that the player came in

// Hidden in a battle, as it would get in the way of blows. The menu leads out, too.
bool IsEntranceShown(Vector2i mapPoint) {
    const PlayerData& player = Me();
    if (SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return false;  // already leaving
    return player.HasCompletedIntroTutorial() && !CurrentWorld().IsBattleOn(mapPoint) &&
           ConfigData::ShouldShowEntrancePortalButtonByWorldType(player.currentWorldType);
}
bool LeaveByEntrance(Vector2i mapPoint) {
    AudioManager::Tell(&AudioManager::FadeOutMusic);
    Avatar().node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(mapPoint));
    Avatar().ActivatePortalOutAnimation(BlockType::EntrancePortal);
    ControllerHelper::worldController->ActivateEntrancePortalAnimation(mapPoint);
    ControllerHelper::worldButtonsUI->GoToMainMenu(2);
    return true;
}
const BlockButton entrance{
    {BlockType::EntrancePortal},
    {.picture = "Exit", .text = "EXITWORLD", .isShown = IsEntranceShown, .tap = LeaveByEntrance}};

// --- Portals

void AskForPassword(Vector2i mapPoint) {
    AskText({.topic = Text("ENTER_PASSWORD"),
             .bodyTop = Text("PORTAL_REQUIRES_PASSWORD"),
             .onYes = [mapPoint](const std::string& password) {
                 OutgoingMessages::SendPortalPasswordAttemptMessage(mapPoint, password);
             }});
}
bool GoThroughPortal(Vector2i mapPoint) {
    const PlayerData* player = StaticPlayer::playerData;
    const World& world = CurrentWorld();
    if (!world.DoesPlayerHaveRightToGoPortal(player, mapPoint)) return Refuse(NotificationType::NoRights, mapPoint);
    if (!CurrentWorld().ValidatePortalEntry(mapPoint)) return Refuse(NotificationType::ValidateError, mapPoint);
    if (Avatar().IsWaitingRespawn()) return false;
    const auto guarded = ItemAt<PortalPasswordData>(mapPoint);
    if (guarded && guarded->hasPassword && !world.DoesPlayerHaveRightToModifyItemData(mapPoint, player))
        AskForPassword(mapPoint);
    else
        Avatar().GoFromPortal(mapPoint);
    return true;
}
// After fishing, the player still holds a lure, and there is no bubble: in the hub it is enough to tap the portal at
// one's feet. In players' worlds, such a tap may be meant for building.
bool IsStoodIn(Vector2i mapPoint) {
    const WorldType here = Me().currentWorldType;
    return (here == WorldType::VantoraStation || here == WorldType::VantoraMines) &&
           Avatar().GetPlayerMapPoint() == mapPoint;
}
const BlockButton portals{{BlockType::Portal, BlockType::PortalWOTW, BlockType::PortalPassword,
                           BlockType::PortalFactionDark, BlockType::PortalFactionLight},
                          {.picture = "Portal", .caption = NameOfPortal, .tap = GoThroughPortal, .hears = IsStoodIn}};

// --- Portals that have to be opened for a group first, with an item from the player's inventory

const char* PictureOfGroupPortal(Vector2i mapPoint) {
    const auto portal = ItemAt<IActivatedPortal>(mapPoint);
    return portal && portal->isActivated ? "Portal" : "Activate";
}

bool UseNetherPortal(Vector2i mapPoint) {
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    constexpr InventoryKey scroll{BlockType::ConsumableRedScroll, InventoryItemType::Consumable};
    if (!Me().IsItemAvailable(scroll)) {
        Refuse(NotificationType::YouNeedRedScroll, mapPoint);
    } else if (portal->isActivated) {
        StaticPlayer::netherWorldEntryPoint = NetherWorldEntryPoint::Portal;
        Avatar().GoFromPortal(mapPoint);
    } else {
        const std::string name = Highlighted(TextManager::GetBlockTypeName(scroll.blockType));
        AskToActivate(BlockType::NetherGroupPortal, Text("INFO_RED_PORTAL_ACTIVATE", {name}), Ribbon::Red,
                      [mapPoint] { OutgoingMessages::SendRequestActivateNetherGroupPortalMessage(mapPoint); });
    }
    return true;
}
const BlockButton netherPortal{{BlockType::NetherGroupPortal},
                               {.pictureOf = PictureOfGroupPortal, .caption = NameOfPortal, .tap = UseNetherPortal}};

bool UseBluePortal(Vector2i mapPoint) {
    if (!EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::SuperHero)) {
        Ask({.topic = Text("SUPERHERO_INACTIVE"),
             .body = Text("SUPERHERO_PAUSED"),
             .mode = PopupMode::JustAction,
             .useRedRibbon = true,
             .analyticsKey = "SUPERHERO_INACTIVE"});
        return true;
    }
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    constexpr InventoryKey particle{BlockType::ConsumableBlueParticle, InventoryItemType::Consumable};
    if (Me().GetCount(particle) < ConfigData::secretBaseLaboratoryEntryPrice)
        return Refuse(NotificationType::YouNeedBlueParticle, mapPoint);
    if (portal->isActivated) {
        Avatar().GoFromPortal(mapPoint);
        return true;
    }
    const std::string price = std::to_string(ConfigData::secretBaseLaboratoryEntryPrice);
    AskToActivate(BlockType::BluePortal,
                  Text("INFO_BLUE_PORTAL_ACTIVATE",
                       {Highlighted(price), Highlighted(TextManager::GetBlockTypeName(particle.blockType))}),
                  Ribbon::Red, [mapPoint] { OutgoingMessages::SendRequestActivateBluePortalMessage(mapPoint); });
    return true;
}
const BlockButton bluePortal{{BlockType::BluePortal},
                             {.pictureOf = PictureOfGroupPortal, .caption = NameOfPortal, .tap = UseBluePortal}};

bool UseRacePortal(Vector2i mapPoint) {
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    if (Me().playerCostumeType != PlayerCostumeType::None)
        Refuse(NotificationType::UnableToChangeFlyingMounts, mapPoint);
    else if (portal->isActivated)
        Avatar().GoFromPortal(mapPoint);
    else
        AskToActivate(BlockType::JetRaceGroupPortal, Text("INFO_JETRACE_PORTAL_ACTIVATE", {"10"}), Ribbon::Blue,
                      [mapPoint] { OutgoingMessages::SendRequestActivateJetRaceGroupPortalMessage(mapPoint); });
    return true;
}
const BlockButton racePortal{{BlockType::JetRaceGroupPortal},
                             {.pictureOf = PictureOfGroupPortal, .text = "JETRACE", .tap = UseRacePortal}};

// --- Down into the mines, which takes a pickaxe and, for the deeper ones, a payment

std::string NameOfShaft(const WorldItemBase& shaft) {
    const std::string name = NameOfPortal(shaft);
    return name.empty() ? Text("INFO_MINING_TITLE") : name;
}
const BlockButton shaft{{BlockType::PortalMiningEntry},
                        {.picture = "Portal", .caption = NameOfShaft, .tap = GoThroughPortal, .hears = IsStoodIn}};

void EnterMine(Vector2i mapPoint, int level) {
    Me().SetAndSendWorldLoadArgs({level});
    GameplayUI* hud = ControllerHelper::gameplayUI;
    if (hud && hud->inventoryControl->GetVisibilityState() > UIDrawerVisibilityState::Hidden)
        hud->inventoryControl->HideWithAnimationIfVisible(false);
    Avatar().GoFromPortal(mapPoint);
}
bool UseMineEntrance(Vector2i mapPoint) {
    const auto portal = ItemAt<IPortal>(mapPoint);
    if (!portal) return true;
    constexpr int deepest = 4;
    const int level = ParseInt32(portal->targetEntryPointID).value_or(-1);
    const PlayerData& player = Me();
    if (level < 0 || level > deepest) {
        Refuse(NotificationType::ValidateError, mapPoint);
    } else if (!player.HasValidMiningPickaxe()) {
        Ask({.topic = Text("PICKAXE_NEEDED_HEADER"),
             .body = Text("PICKAXE_NEEDED_DESC"),
             .yes = Text("CLOSE"),
             .mode = PopupMode::JustAction,
             .analyticsKey = "PICKAXE_NEEDED_HEADER"});
    } else if (player.gems < ConfigData::GetMineEntryPaymentGems(level)) {
        Refuse(NotificationType::CantAffordOrder, mapPoint);
    } else {
        const InventoryKey price = ConfigData::GetMineEntryPaymentItem(level);
        const std::string priceName = price.IsNone() ? "" : TextManager::GetBlockTypeOrSeedName(price);
        if (!price.IsNone() && !player.IsItemAvailable(price)) {
            Refuse(NotificationType::GenericItemRequired, mapPoint, {priceName});
            return true;
        }
        const std::string number = std::to_string(level + 1);
        std::string body = Text("INFO_MINE_ENTRANCE_ACTIVATE", {number});
        if (!price.IsNone()) body += "\n\n" + Text("INFO_MINE_ENTRANCE_COST", {priceName});
        Ask({.topic = Text("MINE_LEVEL_X_TITLE", {number}),
             .body = std::move(body),
             .yes = Text("BUTTON_ENTER"),
             .pays = !price.IsNone(),
             .onYes = [mapPoint, level] { EnterMine(mapPoint, level); },
             .useRedRibbon = true,
             .analyticsKey = "MINE_LEVEL_X_TITLE"});
    }
    return true;
}
// Its own name is only a number.
std::string NameOfMine(const WorldItemBase& entrance) { return Text("MINE_LEVEL_X_TITLE", {NameOfPortal(entrance)}); }
const BlockButton mines{{BlockType::PortalVantoraMines},
                        {.picture = "Portal", .caption = NameOfMine, .tap = UseMineEntrance, .hears = IsStoodIn}};

// --- Out of special worlds, when their task is done

template <class T>
const T* RunOfKind() {
    return dynamic_cast<const T*>(Me().worldClientSpecialData.get());
}

// A prize that doesn't fit into the inventory would be lost, so this tells the player how to make room. With
// `takesAll`, a prize that the player isn't allowed to have counts as not fitting, too.
bool HasRoomFor(const std::vector<CollectableData>& prize, const char* lackOfSlots, bool takesAll = false) {
    int newKinds = 0;
    for (const CollectableData& part : prize) {
        const InventoryKey key = part.GetInventoryKey();
        newKinds += !Me().IsItemAvailable(key);
        const PickUpResult fit = Me().CanPlayerPick(part, true);
        if (fit == PickUpResult::NotAllowed && takesAll) {
            TellWhyNot("INVENTORY_FULL", Text(lackOfSlots, {std::to_string(std::max(1, newKinds))}));
            return false;
        }
        if (NoticeOf(fit) != NotificationType::StackFull) continue;
        TellWhyNot("INVENTORY_FULL", HowToMakeRoom(Me(), key, part.amount));
        return false;
    }
    if (Me().HasFreeSlots(newKinds)) return true;
    TellWhyNot("INVENTORY_FULL", Text(lackOfSlots, {std::to_string(newKinds)}));
    return false;
}

// The loading screen stays until the results of the run are shown.
void AskToLeave(const char* body, void (*request)(Vector2i), Vector2i mapPoint) {
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text(body),
         .yes = Text("EXIT"),
         .no = Text("STAY"),
         .onYes =
             [request, mapPoint] {
                 request(mapPoint);
                 LoadingScreenController::ShowLoading();
             },
         .analyticsKey = "ARE_YOU_SURE"});
}

bool UseNetherExit(Vector2i mapPoint) {
    const auto exit = ItemAt<INetherExit>(mapPoint);
    if (!exit) return true;
    const bool isDeep = exit->blockType == BlockType::DeepNetherExit;
    const auto* run = RunOfKind<DeepNetherClientSpecialData>();
    if (!exit->isOpen) {
        LogInfo("{}", isDeep ? "Deep Nether Exit Closed" : "NetherExit Closed");
        Refuse(isDeep ? NotificationType::KillAllEnemies : NotificationType::FindAllKeys, mapPoint);
    } else if (!isDeep) {
        AskToLeave("NETHERWORLD_COMPLETE_EXIT", OutgoingMessages::SendRequestNetherWorldExitMessage, mapPoint);
    } else if (!run || HasRoomFor(run->GetEndPrize(), "INVENTORY_FULL_LONG", true)) {
        AskToLeave("DEEPNETHER_COMPLETE_EXIT", OutgoingMessages::SendRequestDeepNetherExitMessage, mapPoint);
    }
    return true;
}
constexpr BlockButtonKind NetherExitTo(Screen results) {
    return {.picture = "Exit", .text = "EXITWORLD", .tap = UseNetherExit, .screen = results, .isDark = true};
}
const BlockButton netherExits[] = {{{BlockType::NetherExit}, NetherExitTo(Screen::NetherWorldResultsUI)},
                                   {{BlockType::DeepNetherExit}, NetherExitTo(Screen::DeepNetherResultsUI)}};

bool UseMineExit(Vector2i mapPoint) {
    const auto exit = ItemAt<IPortal>(mapPoint);
    if (!exit) return true;
    const auto* run = RunOfKind<GeneratedMineClientSpecialData>();
    if (exit->isLocked) {
        LogInfo("GeneratedMine Exit Closed");
        Refuse(NotificationType::Error, mapPoint);
    } else if (!run || HasRoomFor(run->GetEndPrize(), "INVENTORY_FULL_LONG_SLOTS")) {
        AskToLeave("MINE_COMPLETE_EXIT", OutgoingMessages::SendRequestGeneratedMineExitMessage, mapPoint);
    }
    return true;
}
const BlockButton mineExit{
    {BlockType::PortalMineExit},
    {.picture = "Exit", .text = "EXITWORLD", .tap = UseMineExit, .screen = Screen::GeneratedMineResultsUI}};

bool UseLaboratoryExit(Vector2i mapPoint) {
    const auto exit = ItemAt<LabExitPortalData>(mapPoint);
    if (!exit) return true;
    if (!exit->isActivated) {
        const bool isOnARun = RunOfKind<SecretBaseLaboratoryClientSpecialData>() != nullptr;
        Refuse(isOnARun ? NotificationType::KillAllEnemies : NotificationType::CanNotAccessNow, mapPoint);
        return isOnARun;
    }
    const AudioManager* audio = ControllerHelper::audioManager;
    if (audio && !audio->IsAmbientPlaying())
        ControllerHelper::worldController->PlayAmbient(CurrentWorld().ambientIndex);
    Avatar().GoFromPortal(mapPoint);
    return true;
}
const BlockButton laboratoryExit{{BlockType::LabExitPortal},
                                 {.picture = "Exit", .caption = NameOfPortal, .tap = UseLaboratoryExit}};
}  // namespace
