// Blocks that lead elsewhere: the entrance, portals, the doors of special worlds.
#include <algorithm>

#include "audio/AudioManager.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "config/Limits.h"
#include "config/rules/Minigames.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "net/client/LoadingScreenController.h"
#include "net/requests/Message.h"
#include "net/requests/PlacedItemRequests.h"
#include "net/requests/WorldListRequests.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/BlockUse.h"
#include "ui/hud/GameplayUI.h"
#include "ui/hud/WorldButtonsUI.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/popups/SimpleInputUI.h"
#include "world/items/Portals.h"
#include "world/items/SmallRecords.h"

using namespace BlockUse;

namespace {
std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }

// --- Out of the world, by the way that the player came in

bool IsEntranceShown(Vector2i) {
    // Dereferenced without a test, because WorldButtonsUI::ForceUpdate calls isShown only after it
    // has found the player's record.
    const PlayerData& player = *StaticPlayer::playerData;
    return player.HasCompletedIntroTutorial() &&
           ConfigData::ShouldShowEntrancePortalButtonByWorldType(player.currentWorldType);
}
// Puts the avatar on the portal's tile first, so that its own animation and that of the portal
// play in the same place. The 2 passed to GoToMainMenu is a delay in seconds that leaves them time
// to be seen.
bool LeaveByEntrance(Vector2i mapPoint) {
    if (AudioManager* audio = ControllerHelper::audioManager) audio->FadeOutMusic();
    Avatar().node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(mapPoint));
    Avatar().ActivatePortalOutAnimation(BlockType::EntrancePortal);
    ControllerHelper::worldController->ActivateEntrancePortalAnimation(mapPoint);
    ControllerHelper::worldButtonsUI->GoToMainMenu(2);
    return true;
}
// What a tap returns travels back through WorldButtonsUI::Process: true hides the bubble, false
// leaves it standing for another tap.
const BlockButton entrance{
    {BlockType::EntrancePortal},
    {.picture = "Exit", .text = "EXITWORLD", .isShown = IsEntranceShown, .tap = LeaveByEntrance}};

// --- Portals

void AskForPassword(Vector2i mapPoint) {
    SimpleInputUI::SetSimpleInputUIValues({.header = Text("ENTER_PASSWORD"),
                                           .bodyTop = Text("PORTAL_REQUIRES_PASSWORD"),
                                           .positiveAction = [mapPoint](const std::string& password) {
                                               // The popup answers after AskForPassword has
                                               // returned, so the position is captured by value.
                                               // Nobody moves here: the password is only sent,
                                               // together with the portal that it is meant for.
                                               OutgoingMessages::SendPortalPasswordAttemptMessage(mapPoint, password);
                                           }});
    ControllerHelper::rootUI->OnOrOffMenu(Screen::SimpleInputUI);
}
bool GoThroughPortal(Vector2i mapPoint) {
    const PlayerData* player = StaticPlayer::playerData;
    const World& world = CurrentWorld();
    if (!world.DoesPlayerHaveRightToGoPortal(player, mapPoint)) return Refuse(NotificationType::NoRights, mapPoint);
    if (!CurrentWorld().ValidatePortalEntry(mapPoint)) return Refuse(NotificationType::ValidateError, mapPoint);
    // The avatar cannot travel while it waits to respawn. False keeps the bubble, so the player
    // can tap again afterwards.
    if (Avatar().IsWaitingRespawn()) return false;
    const auto guarded = ItemAt<PortalPasswordData>(mapPoint);
    // Only players who may not edit the portal's record are asked. Those who may edit it go
    // straight through, as does everyone where there is no password record or hasPassword is off.
    if (guarded && guarded->hasPassword && !world.DoesPlayerHaveRightToModifyItemData(mapPoint, player))
        AskForPassword(mapPoint);
    else
        Avatar().GoFromPortal(mapPoint);
    return true;
}
const BlockButton portals{{BlockType::Portal, BlockType::PortalWOTW, BlockType::PortalPassword,
                           BlockType::PortalFactionDark, BlockType::PortalFactionLight, BlockType::PortalMiningEntry},
                          {.picture = "Portal", .caption = NameOfPortal, .tap = GoThroughPortal}};

// --- Portals that have to be opened for a group first, with an item from the player's pocket

const char* PictureOfGroupPortal(Vector2i mapPoint) {
    // A tile without a record counts as not activated, so it shows the Activate picture.
    const auto portal = ItemAt<LabExitPortalData>(mapPoint);
    return portal && portal->isActivated ? "Portal" : "Activate";
}

bool UseNetherPortal(Vector2i mapPoint) {
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    constexpr InventoryKey scroll{BlockType::ConsumableRedScroll, InventoryItemType::Consumable};
    // The scroll is looked for before the portal's state, so even a portal that is already
    // activated turns away a player without one.
    if (!StaticPlayer::playerData->IsItemAvailable(scroll)) {
        Refuse(NotificationType::YouNeedRedScroll, mapPoint);
    } else if (portal->isActivated) {
        // Set before GoFromPortal, so that the way in is on record when the trip begins.
        StaticPlayer::netherWorldEntryPoint = NetherWorldEntryPoint::Portal;
        Avatar().GoFromPortal(mapPoint);
    } else {
        const std::string name = Highlighted(TextManager::GetBlockTypeName(scroll.blockType));
        // Agreeing only sends the request. Going through takes a later tap that finds isActivated
        // set in the portal's record.
        AskToActivate(BlockType::NetherGroupPortal, FillIn(Text("INFO_RED_PORTAL_ACTIVATE"), {name}), Ribbon::Red,
                      [mapPoint] { OutgoingMessages::SendRequestActivateNetherGroupPortalMessage(mapPoint); });
    }
    // The result of Refuse is dropped above, so the bubble is hidden after a refusal too.
    return true;
}
const BlockButton netherPortal{
    {BlockType::NetherGroupPortal},
    {.pictureOf = PictureOfGroupPortal, .caption = NameOfPortal, .tap = UseNetherPortal, .isDark = true}};

bool UseBluePortal(Vector2i mapPoint) {
    const auto& events = StaticPlayer::currentWorldRandomEvents;
    // The event is tested before anything else, so while it is not running neither the portal's
    // record nor the player's particles matter.
    if (std::find(events.begin(), events.end(), WorldRandomEventType::SuperHero) == events.end()) {
        Ask({.key = "SUPERHERO_INACTIVE", .body = Text("SUPERHERO_PAUSED"), .ribbon = Ribbon::Red});
        return true;
    }
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    constexpr InventoryKey particle{BlockType::ConsumableBlueParticle, InventoryItemType::Consumable};
    // Holding exactly the price is enough. The test comes before isActivated, so it applies to an
    // opened portal as well as to one that is still to be opened.
    if (StaticPlayer::playerData->GetCount(particle) < ConfigData::secretBaseLaboratoryEntryPrice)
        return Refuse(NotificationType::YouNeedBlueParticle, mapPoint);
    if (portal->isActivated) {
        Avatar().GoFromPortal(mapPoint);
        return true;
    }
    const std::string price = std::to_string(ConfigData::secretBaseLaboratoryEntryPrice);
    AskToActivate(BlockType::BluePortal,
                  FillIn(Text("INFO_BLUE_PORTAL_ACTIVATE"),
                         {Highlighted(price), Highlighted(TextManager::GetBlockTypeName(particle.blockType))}),
                  Ribbon::Red, [mapPoint] { OutgoingMessages::SendRequestActivateBluePortalMessage(mapPoint); });
    return true;
}
const BlockButton bluePortal{{BlockType::BluePortal},
                             {.pictureOf = PictureOfGroupPortal, .caption = NameOfPortal, .tap = UseBluePortal}};

bool UseRacePortal(Vector2i mapPoint) {
    const auto portal = ItemAt<GroupPortalData>(mapPoint);
    if (!portal) return true;
    // Any costume bars the way, whether the portal is activated or not, so this comes before the
    // portal's state.
    if (StaticPlayer::playerData->playerCostumeType != PlayerCostumeType::None)
        Refuse(NotificationType::UnableToChangeFlyingMounts, mapPoint);
    else if (portal->isActivated)
        Avatar().GoFromPortal(mapPoint);
    else
        AskToActivate(BlockType::JetRaceGroupPortal, FillIn(Text("INFO_JETRACE_PORTAL_ACTIVATE"), {"10"}), Ribbon::Blue,
                      [mapPoint] { OutgoingMessages::SendRequestActivateJetRaceGroupPortalMessage(mapPoint); });
    return true;
}
const BlockButton racePortal{{BlockType::JetRaceGroupPortal},
                             {.pictureOf = PictureOfGroupPortal, .text = "JETRACE", .tap = UseRacePortal}};

// --- Down into the mines, by a pickaxe and, deeper, something to pay with

void EnterMine(Vector2i mapPoint, int level) {
    // Stored and sent ahead of GoFromPortal, so that the chosen level is known before the trip
    // starts.
    StaticPlayer::playerData->SetAndSendWorldLoadArgs({level});
    GameplayUI* hud = ControllerHelper::gameplayUI;
    // Every state that comes after Hidden in the enum counts as open, so this test depends on the
    // order of its values.
    if (hud && hud->inventoryControl->GetVisibilityState() > UIDrawerVisibilityState::Hidden)
        hud->inventoryControl->HideWithAnimationIfVisible(false);
    Avatar().GoFromPortal(mapPoint);
}
// Checks in turn the level, the pickaxe, the gems and the item, and stops at the first that fails,
// so the player hears of one obstacle at a time. Only when all hold does it ask, and EnterMine
// runs on agreement.
bool UseMineEntrance(Vector2i mapPoint) {
    const auto portal = ItemAt<IPortal>(mapPoint);
    if (!portal) return true;
    constexpr int deepest = 4;
    // The entry point's text is the mine's level. "3" gives level 3, while text that is no number
    // becomes -1 and is refused below, just as a 5 is for lying beyond the deepest level.
    const int level = ParseInt32(portal->targetEntryPointID).value_or(-1);
    const PlayerData& player = *StaticPlayer::playerData;
    if (level < 0 || level > deepest) {
        Refuse(NotificationType::ValidateError, mapPoint);
    } else if (!player.HasValidMiningPickaxe()) {
        Ask({.key = "PICKAXE_NEEDED_HEADER", .body = Text("PICKAXE_NEEDED_DESC"), .positive = "CLOSE"});
    } else if (player.gems < ConfigData::GetMineEntryPaymentGems(level)) {
        Refuse(NotificationType::CantAffordOrder, mapPoint);
    } else {
        // A price of none means that this level asks for no item. Then the pocket is not searched
        // and the question has no line about the cost.
        const InventoryKey price = ConfigData::GetMineEntryPaymentItem(level);
        const std::string priceName = price.IsNone() ? "" : TextManager::GetBlockTypeOrSeedName(price);
        if (!price.IsNone() && !player.IsItemAvailable(price)) {
            Refuse(NotificationType::GenericItemRequired, mapPoint, {priceName});
            return true;
        }
        // Levels count from 0 in the data and from 1 on the screen, so level 0 is shown as 1 and
        // the deepest, 4, as 5. EnterMine still gets the number from the data.
        const std::string number = std::to_string(level + 1);
        std::string body = FillIn(Text("INFO_MINE_ENTRANCE_ACTIVATE"), {number});
        if (!price.IsNone()) body += "\n\n" + FillIn(Text("INFO_MINE_ENTRANCE_COST"), {priceName});
        Ask({.key = "MINE_LEVEL_X_TITLE",
             .topic = FillIn(Text("MINE_LEVEL_X_TITLE"), {number}),
             .body = std::move(body),
             .positive = "BUTTON_ENTER",
             .ribbon = Ribbon::Red,
             .action = [mapPoint, level] { EnterMine(mapPoint, level); }});
    }
    return true;
}
const BlockButton mines{{BlockType::PortalVantoraMines},
                        {.picture = "Portal", .caption = NameOfPortal, .tap = UseMineEntrance}};

// --- Out of special worlds, when their task is done

void AskToLeave(const char* body, const char* message, Vector2i mapPoint) {
    Ask({.key = "ARE_YOU_SURE",
         .body = Text(body),
         .positive = "EXIT",
         .negative = "STAY",
         .action = [message, mapPoint] {
             // The pointer itself is captured and used after AskToLeave has returned, so message
             // has to outlive the popup. The callers pass string literals, which do; the text of a
             // temporary string would not.
             Message(message).Add(mapPoint).Queue();
             LoadingScreenController::ShowLoading();
         }});
}

bool UseNetherExit(Vector2i mapPoint) {
    const auto exit = ItemAt<DeepNetherExitData>(mapPoint);  // the upper one's record is a kind of it
    if (!exit) return true;
    // Both exits share this record type, so the block type tells them apart. It picks the reason
    // for a refusal as well as the question and the message for leaving.
    const bool isDeep = exit->blockType == BlockType::DeepNetherExit;
    // An exit that is not open names the task that is left: the enemies in the deep world, the
    // keys in the upper one.
    if (!exit->isOpen)
        Refuse(isDeep ? NotificationType::KillAllEnemies : NotificationType::FindAllKeys, mapPoint);
    else if (isDeep)
        AskToLeave("DEEPNETHER_COMPLETE_EXIT", "DNE", mapPoint);
    else
        AskToLeave("NETHERWORLD_COMPLETE_EXIT", "NWE", mapPoint);
    return true;
}
const BlockButton netherExits{{BlockType::NetherExit, BlockType::DeepNetherExit},
                              {.picture = "Exit", .text = "EXITWORLD", .tap = UseNetherExit, .isDark = true}};

bool UseMineExit(Vector2i mapPoint) {
    const auto exit = ItemAt<IPortal>(mapPoint);
    // A locked exit is refused, an unlocked one asks first, and a tile without a record does
    // nothing but let its bubble be hidden.
    if (exit && exit->isLocked)
        Refuse(NotificationType::Error, mapPoint);
    else if (exit)
        AskToLeave("MINE_COMPLETE_EXIT", "GMExit", mapPoint);
    return true;
}
const BlockButton mineExit{{BlockType::PortalMineExit}, {.picture = "Exit", .text = "EXITWORLD", .tap = UseMineExit}};

bool UseLaboratoryExit(Vector2i mapPoint) {
    const auto exit = ItemAt<LabExitPortalData>(mapPoint);
    if (!exit) return true;
    if (!exit->isActivated) return Refuse(NotificationType::CanNotAccessNow, mapPoint);
    const AudioManager* audio = ControllerHelper::audioManager;
    // If the ambient sound has stopped, it is started again from this world's own index before the
    // avatar leaves.
    if (audio && !audio->IsAmbientPlaying())
        ControllerHelper::worldController->PlayAmbient(CurrentWorld().ambientIndex);
    Avatar().GoFromPortal(mapPoint);
    return true;
}
const BlockButton laboratoryExit{{BlockType::LabExitPortal},
                                 {.picture = "Exit", .caption = NameOfPortal, .tap = UseLaboratoryExit}};
}  // namespace
