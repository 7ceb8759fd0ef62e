// The blocks that can be used without a screen of their own: ways out, portals, gift boxes.
#include <map>

#include "audio/AudioManager.h"
#include "base/Text.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "net/requests/Message.h"
#include "net/requests/PlacedItemRequests.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/BlockButton.h"
#include "ui/hud/NotificationController.h"
#include "ui/hud/WorldButtonsUI.h"
#include "ui/popups/BluePopupUI.h"
#include "world/controller/WorldController.h"
#include "world/items/Containers.h"
#include "world/items/Portals.h"
#include "world/model/World.h"

namespace {
std::map<BlockType, BlockButtonKind>& Kinds() {
    static std::map<BlockType, BlockButtonKind> kinds;
    return kinds;
}

Player& Avatar() { return *ControllerHelper::worldController->player; }
World& CurrentWorld() { return *ControllerHelper::worldController->world; }
template <class T>
std::shared_ptr<T> ItemAt(Vector2i mapPoint) {
    return std::dynamic_pointer_cast<T>(CurrentWorld().GetWorldItemData(mapPoint));
}
// The bubble stays, and a note says why.
bool Refuse(NotificationType why, Vector2i mapPoint) {
    if (NotificationController* notes = ControllerHelper::notificationController)
        notes->MakeNotification(why, mapPoint);
    return false;
}

// --- Out of the world, by the way that the player came in

bool IsEntranceShown(Vector2i) {
    const PlayerData& player = *StaticPlayer::playerData;
    return player.HasCompletedIntroTutorial() &&
           ConfigData::ShouldShowEntrancePortalButtonByWorldType(player.currentWorldType);
}
bool LeaveByEntrance(Vector2i mapPoint) {
    if (AudioManager* audio = ControllerHelper::audioManager) audio->FadeOutMusic();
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

std::string NameOfPortal(const WorldItemBase& item) {
    const auto* portal = dynamic_cast<const IPortal*>(&item);
    return portal ? portal->name : "";
}
bool GoThroughPortal(Vector2i mapPoint) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!CurrentWorld().DoesPlayerHaveRightToGoPortal(player, mapPoint))
        return Refuse(NotificationType::NoRights, mapPoint);
    if (!CurrentWorld().ValidatePortalEntry(mapPoint)) return Refuse(NotificationType::ValidateError, mapPoint);
    if (Avatar().IsWaitingRespawn()) return false;
    Avatar().GoFromPortal(mapPoint);
    return true;
}
const BlockButton portals{{BlockType::Portal, BlockType::PortalWOTW, BlockType::PortalPassword,
                           BlockType::PortalFactionDark, BlockType::PortalFactionLight, BlockType::PortalMiningEntry},
                          {.picture = "Portal", .caption = NameOfPortal, .tap = GoThroughPortal}};

// --- Portals that have to be opened for a group first, with an item from the player's pocket

void AskToActivate(BlockType portal, const std::string& body, bool isRed, PopupEvent activate) {
    const std::string name = TextManager::GetBlockTypeName(portal);
    BluePopupUI::SetPopupValue(PopupMode::OkAndCancelAndClose, "ACTIVATE_THE_X",
                               FillIn(TextManager::GetLocalizedText("ACTIVATE_THE_X") + "?", {name}), body,
                               TextManager::GetLocalizedText("ACTIVATE"), "", std::move(activate), {},
                               {.useBlueRibbon = !isRed, .useRedRibbon = isRed});
    ControllerHelper::rootUI->OnOrOffMenu(Screen::BluePopupUI);
}
std::string Highlighted(const std::string& text) { return "<#FFB533>" + text + "</color>"; }

bool UseNetherPortal(Vector2i mapPoint) {
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    constexpr InventoryKey scroll{BlockType::ConsumableRedScroll, InventoryItemType::Consumable};
    if (!StaticPlayer::playerData->IsItemAvailable(scroll)) {
        Refuse(NotificationType::YouNeedRedScroll, mapPoint);
    } else if (portal->isActivated) {
        StaticPlayer::netherWorldEntryPoint = NetherWorldEntryPoint::Portal;
        Avatar().GoFromPortal(mapPoint);
    } else {
        const std::string name = Highlighted(TextManager::GetBlockTypeName(scroll.blockType));
        AskToActivate(BlockType::NetherGroupPortal,
                      FillIn(TextManager::GetLocalizedText("INFO_RED_PORTAL_ACTIVATE"), {name}), true,
                      [mapPoint] { Message("ANGP").Add(mapPoint).Queue(); });
    }
    return true;
}
const BlockButton netherPortal{{BlockType::NetherGroupPortal},
                               {.picture = "Portal", .caption = NameOfPortal, .tap = UseNetherPortal, .isDark = true}};

bool UseRacePortal(Vector2i mapPoint) {
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    if (StaticPlayer::playerData->playerCostumeType != PlayerCostumeType::None)
        Refuse(NotificationType::UnableToChangeFlyingMounts, mapPoint);
    else if (portal->isActivated)
        Avatar().GoFromPortal(mapPoint);
    else
        AskToActivate(BlockType::JetRaceGroupPortal,
                      FillIn(TextManager::GetLocalizedText("INFO_JETRACE_PORTAL_ACTIVATE"), {"10"}), false,
                      [mapPoint] { Message("JANGP").Add(mapPoint).Queue(); });
    return true;
}
const BlockButton racePortal{{BlockType::JetRaceGroupPortal},
                             {.picture = "Portal", .text = "JETRACE", .tap = UseRacePortal}};

// --- Gift boxes: one gift a visit

bool HasGift(Vector2i mapPoint) {
    const auto box = ItemAt<IGiftBox>(mapPoint);
    const auto& opened = StaticPlayer::playerData->giftBoxesAccessed;
    return box && box->GetIsSomethingIn() && std::find(opened.begin(), opened.end(), box->itemId) == opened.end();
}
bool TakeGift(Vector2i mapPoint) {
    const PlayerData& player = *StaticPlayer::playerData;
    const auto box = ItemAt<IGiftBox>(mapPoint);
    if (!box) return true;
    if (!HasGift(mapPoint))
        return Refuse(box->GetIsSomethingIn() ? NotificationType::GiftBoxItemTaken : NotificationType::GiftBoxEmpty,
                      mapPoint);
    switch (player.CanPlayerPick(box->item, box->GetTakeAmount())) {
        case PickUpResult::StackFull:
        case PickUpResult::Partial: return Refuse(NotificationType::StackFull, mapPoint);
        case PickUpResult::NoSpace:
        case PickUpResult::NotAllowed: return Refuse(NotificationType::InventoryFull, mapPoint);
        case PickUpResult::All: break;
    }
    const bool isOnDuty =
        player.IsPlayerCurrentlyMod() && (player.modWantsToGoThroughDoors || player.DidModUseTeleportDuringSession());
    if (isOnDuty) return Refuse(NotificationType::CanNotAccessNow, mapPoint);
    Message("GGBI").Add(mapPoint).Queue();
    return true;
}
const BlockButton gifts{{BlockType::GiftBox, BlockType::NetherGiftBox, BlockType::LabGiftBox},
                        {.picture = "Gift", .isShown = HasGift, .tap = TakeGift}};

// --- Machines and boards that open a screen as they are

const BlockButton replicator{{BlockType::Replicator}, {.screen = Screen::ItemReplicatorUI}};
const BlockButton fishRecycler{{BlockType::FishingRecycler}, {.screen = Screen::FishingRecyclerUI}};
const BlockButton fishingGear{{BlockType::FishingGearStation}, {.screen = Screen::ItemFishingGearUI}};
const BlockButton rods{{BlockType::FishingRodUpgradeStation}, {.screen = Screen::FishingRodUpgradeStationUI}};
const BlockButton cup{{BlockType::FishingScoreBoard}, {.picture = "Board", .screen = Screen::FishingTournamentUI}};
const BlockButton battle{{BlockType::BattleScoreBoard},
                         {.picture = "Board", .screen = Screen::BattleScoreBoardResultsUI}};
const BlockButton factions{{BlockType::BattleScoreBoardFaction},
                           {.picture = "Board", .screen = Screen::BattleScoreBoardFactionResultsUI}};
const BlockButton totem{{BlockType::ClanTotem},
                        {.isShown =
                             [](Vector2i) {
                                 const PlayerData& player = *StaticPlayer::playerData;
                                 return player.IsInClan() && player.clanId == CurrentWorld().clanID;
                             },
                         .screen = Screen::ClanTotemUI}};
const BlockButton wheel{{BlockType::MiningWheelOfFortune}, {.screen = Screen::MiningRouletteUI}};
const BlockButton chest{{BlockType::JetRaceMysteryChest}, {.picture = "Gift", .screen = Screen::JetRaceRouletteUI}};
}  // namespace

BlockButton::BlockButton(std::initializer_list<BlockType> blocks, const BlockButtonKind& kind) {
    for (const BlockType block : blocks) Kinds()[block] = kind;
}
const BlockButtonKind* BlockButton::Find(BlockType block) {
    const auto found = Kinds().find(block);
    return found == Kinds().end() ? nullptr : &found->second;
}
