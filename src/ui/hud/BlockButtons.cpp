// The blocks that can be used without a screen of their own, and those that only open one.
#include <map>

#include "audio/AudioManager.h"
#include "base/Text.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/PlacedBlocks.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "net/requests/ContainerRequests.h"
#include "net/transport/BrindleTime.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/BlockButton.h"
#include "ui/hud/BlockUse.h"
#include "ui/popups/BluePopupUI.h"
#include "world/items/Containers.h"
#include "world/items/Machines.h"
#include "world/items/Portals.h"

using namespace BlockUse;

namespace {
// The map is made on the first call. BlockButton constants register themselves during static
// initialisation, whose order between source files isn't fixed, so a plain global map might not
// exist yet.
std::map<BlockType, BlockButtonKind>& Kinds() {
    static std::map<BlockType, BlockButtonKind> kinds;
    return kinds;
}

// --- Gift boxes: one gift a visit

bool HasGift(Vector2i mapPoint) {
    // Needs a loaded player record. The box counts while something is in it and its itemId isn't
    // among those that the player has opened.
    const auto box = ItemAt<IGiftBox>(mapPoint);
    const auto& opened = StaticPlayer::playerData->giftBoxesAccessed;
    return box && box->GetIsSomethingIn() && std::find(opened.begin(), opened.end(), box->itemId) == opened.end();
}
// Checks run from the box to the player: gift, room, duty. A refusal shows its reason and gives
// false; true means that the request went out or that no box is there.
bool TakeGift(Vector2i mapPoint) {
    const PlayerData& player = *StaticPlayer::playerData;
    const auto box = ItemAt<IGiftBox>(mapPoint);
    if (!box) return true;
    // HasGift fails for two reasons. The box exists here, so if something is in it, the player
    // must have had it already.
    if (!HasGift(mapPoint))
        return Refuse(box->GetIsSomethingIn() ? NotificationType::GiftBoxItemTaken : NotificationType::GiftBoxEmpty,
                      mapPoint);
    // The whole amount has to fit. If 3 of 5 pieces would go in, that is Partial and is refused
    // like a full stack.
    switch (player.CanPlayerPick(box->item, box->GetTakeAmount())) {
        case PickUpResult::StackFull:
        case PickUpResult::Partial: return Refuse(NotificationType::StackFull, mapPoint);
        case PickUpResult::NoSpace:
        case PickUpResult::NotAllowed: return Refuse(NotificationType::InventoryFull, mapPoint);
        case PickUpResult::All: break;
    }
    // Being a moderator isn't enough: one of the two, walking through doors or having teleported
    // in this session, must hold too.
    const bool isOnDuty =
        player.IsPlayerCurrentlyMod() && (player.modWantsToGoThroughDoors || player.DidModUseTeleportDuringSession());
    if (isOnDuty) return Refuse(NotificationType::CanNotAccessNow, mapPoint);
    // This asks for the item; neither the inventory nor the list of opened boxes is changed here.
    OutgoingMessages::SendRequestItemFromGiftBoxMessage(mapPoint);
    return true;
}
const BlockButton gifts{{BlockType::GiftBox, BlockType::NetherGiftBox, BlockType::LabGiftBox},
                        {.picture = "Gift", .isShown = HasGift, .tap = TakeGift}};

// --- The wishing well takes a byte coin, and rests after each

std::string AskForCoin(const WorldItemBase&) {
    return FillIn(TextManager::GetLocalizedText("DROP_A_THING"), {TextManager::GetLocalizedText("REDIDORE")});
}
// The animation and the resting time are separate conditions, and the button waits for both to be
// over.
bool IsWellFree(Vector2i mapPoint) {
    const auto well = ItemAt<IChange>(mapPoint);
    return well && !well->isAnimationOn && well->IsFree(Now());
}
// The well's rest is checked again, since it may have begun after the button was shown. It comes
// before the payment, so that a busy well costs nothing.
bool ThrowCoin(Vector2i mapPoint) {
    const auto well = ItemAt<IChange>(mapPoint);
    if (!well) return true;
    if (!well->IsFree(Now())) return Refuse(NotificationType::ItemInUse, mapPoint);
    // This call both checks and pays, so it has to be the last test. When the coin is lacking, the
    // notice appears but the tap still gives true, unlike at a busy well.
    if (StaticPlayer::playerData->UseRediDoresIfPossible(1) != UseResult::Success) {
        Refuse(NotificationType::YouNeedRediDore, mapPoint);
        return true;
    }
    // The well starts on this side before the message goes out, and from then on IsFree is what
    // holds back a second coin.
    well->Activate(Now());
    if (AudioManager* audio = ControllerHelper::audioManager) audio->PlaySFX(SoundType::WishingWellThrowCoin);
    OutgoingMessages::SendDonateRediDoresMessage({well->blockType, InventoryItemType::Block}, mapPoint, 1);
    return true;
}
const BlockButton well{{BlockType::FantasyWell},
                       {.picture = "Coin", .caption = AskForCoin, .isShown = IsWellFree, .tap = ThrowCoin}};

// --- The sword in the stone lets itself be pulled once in a while

std::string TimeUntilPull(const WorldItemBase& item) {
    // The cast is unchecked: this caption may be given just to blocks whose item is an IChange, as
    // the sword's is. Less than one tick left means that the sword can be pulled.
    const std::int64_t left = static_cast<const IChange&>(item).GetTimeLeftInTicks(Now());
    return left < 1 ? TextManager::GetLocalizedText("PULL_THE_SWORD")
                    : TextManager::ParseTimespan(TimeSpan{left}, 2, true, true, true, true);
}
// Here a running animation shows the button, while at the well it hides it. The resting time plays
// no part, so the caption can count it down.
bool IsSwordInStone(Vector2i mapPoint) {
    const auto stone = ItemAt<IChange>(mapPoint);
    return stone && stone->isAnimationOn;
}
bool PullSword(Vector2i mapPoint) {
    const auto stone = ItemAt<IChange>(mapPoint);
    if (!stone) return true;
    const PlayerData& player = *StaticPlayer::playerData;
    // A free slot is asked for first, even if the sword might go onto a stack.
    if (player.GetCurrentFreeSlotsCount() < 1) return Refuse(NotificationType::InventoryFull, mapPoint);
    // The prize follows from the kind of stone, and its inventory type from the prize, so another
    // stone needs an entry in the configuration and no change here.
    const BlockType sword = ConfigData::GetPrizeBlockTypeByChangeBlock(stone->blockType);
    switch (player.CanPlayerPick({sword, ConfigData::GetBlockTypeInventoryItemType(sword)}, 1)) {
        case PickUpResult::NotAllowed: return Refuse(NotificationType::CannotUseNow, mapPoint);
        case PickUpResult::NoSpace: return Refuse(NotificationType::InventoryFull, mapPoint);
        case PickUpResult::StackFull:
        case PickUpResult::Partial: return Refuse(NotificationType::StackFull, mapPoint);
        case PickUpResult::All: break;
    }
    // Tested last, so a player with a full inventory learns of that even while the stone rests. A
    // tap that comes too early shows a notice but still gives true.
    if (stone->IsFree(Now()))
        OutgoingMessages::SendPullSwordInStone(mapPoint);
    else
        Refuse(NotificationType::ComeBackLater, mapPoint);
    return true;
}
const BlockButton sword{{BlockType::FantasySwordInStone},
                        {.picture = "Sword",
                         .caption = TimeUntilPull,
                         .isShown = IsSwordInStone,
                         .tap = PullSword,
                         .isOnlyForOwners = true}};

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
                                 // Being in a clan is tested before the ids are compared, so that
                                 // a player without a clan can't match a world without one.
                                 const PlayerData& player = *StaticPlayer::playerData;
                                 return player.IsInClan() && player.clanId == CurrentWorld().clanID;
                             },
                         .screen = Screen::ClanTotemUI}};
const BlockButton wheel{{BlockType::MiningWheelOfFortune}, {.screen = Screen::MiningRouletteUI}};
const BlockButton chest{{BlockType::JetRaceMysteryChest}, {.picture = "Gift", .screen = Screen::JetRaceRouletteUI}};
}  // namespace

// The blocks get a copy of the kind apiece. Registering a block a second time replaces its earlier
// kind.
BlockButton::BlockButton(std::initializer_list<BlockType> blocks, const BlockButtonKind& kind) {
    for (const BlockType block : blocks) Kinds()[block] = kind;
}
// Null stands for a block without a button. The pointer stays good when more blocks are
// registered, because a map doesn't move its entries.
const BlockButtonKind* BlockButton::Find(BlockType block) {
    const auto found = Kinds().find(block);
    return found == Kinds().end() ? nullptr : &found->second;
}

// --- What they share

std::int64_t BlockUse::Now() { return BrindleTime::Get().ticks; }

// The result is false on purpose, so that a tap handler can show the reason and leave in one
// statement. Without a controller the notice is dropped and the refusal still holds.
bool BlockUse::Refuse(NotificationType why, Vector2i mapPoint, const NotificationController::Parameters& parameters) {
    if (NotificationController* notes = ControllerHelper::notificationController)
        notes->MakeNotification(why, mapPoint, parameters);
    return false;
}

// The cast gives null for an item that is no portal, and the name is then empty.
std::string BlockUse::NameOfPortal(const WorldItemBase& item) {
    const auto* portal = dynamic_cast<const IPortal*>(&item);
    return portal ? portal->name : "";
}
std::string BlockUse::Highlighted(const std::string& text) { return "<#FFB533>" + text + "</color>"; }

// Takes the question by value, because it fills in a missing topic from the key and moves the
// action out.
void BlockUse::Ask(Question question) {
    const auto text = [](const char* key) { return TextManager::GetLocalizedText(key); };
    if (question.topic.empty()) question.topic = text(question.key);
    // Chosen before the action is moved away below. A question with nothing to do gets no choice
    // between OK and cancel.
    const PopupMode mode = question.action ? PopupMode::OkAndCancelAndClose : PopupMode::JustAction;
    BluePopupUI::SetPopupValue(
        mode, question.key, question.topic, question.body, text(question.positive), text(question.negative),
        std::move(question.action), {},
        {.useBlueRibbon = question.ribbon == Ribbon::Blue, .useRedRibbon = question.ribbon == Ribbon::Red});
    // The values are set before the popup is brought up, so that it opens with this question. The
    // root must exist by now.
    ControllerHelper::rootUI->OnOrOffMenu(Screen::BluePopupUI);
}

// The question mark is added before the name is filled in, so it ends the sentence wherever the
// name stands. No negative text is given, which leaves the default of Question.
void BlockUse::AskToActivate(BlockType portal, const std::string& body, Ribbon ribbon, PopupEvent activate) {
    const std::string topic = TextManager::GetLocalizedText("ACTIVATE_THE_X") + "?";
    Ask({.key = "ACTIVATE_THE_X",
         .topic = FillIn(topic, {TextManager::GetBlockTypeName(portal)}),
         .body = body,
         .positive = "ACTIVATE",
         .ribbon = ribbon,
         .action = std::move(activate)});
}
