// The server sends a placed item's whole record after each change. It replaces the old one, and everything that depends
// on it is updated: areas of locks, doors and barriers, animations, what the item shows.
#include "base/Log.h"
#include "base/Numbers.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/MessageReading.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/SignWorldMessages.h"
#include "client/view/TileFigure.h"
#include "client/world/WorldController.h"
#include "features/containers/Containers.h"
#include "features/signs/Signs.h"
#include "model/config/NotificationType.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/text/CleanText.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Pets.h"
#include "model/items/Rules.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/items/Wiring.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/world/LockAccess.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"

namespace {
using Here::Controller;

// ----------------------------------------------------------------------------------------------------------- locks

void AnnounceBattle(const LockData& lock) {
    if (!ConfigData::IsBlockLockBattle(lock.blockType)) return;
    if (Player* avatar = Controller().player)
        lock.isBattleOn ? avatar->CheckShouldDoBattleOnNotification() : avatar->CheckShouldDoBattleOffNotification();
    lock.isBattleOn ? NetworkPlayers::BattleStarted() : NetworkPlayers::BattleEnded();
}

// Being trusted with somebody's world is an achievement.
void NoticeTrust(const ILockWorld& lock, int clanOfWorld) {
    const PlayerData* me = StaticPlayer::playerData;
    if (!me || me->achievementState.HasCompletedAchievement(Achievement::TrustedFriend)) return;
    const bool isClanWorld = me->clanId == clanOfWorld;
    if (lock.DoesPlayerHaveAccessToLock(me->playerId, isClanWorld, me->clanMemberRank) ||
        lock.DoesPlayerHaveMinorAccessToLock(me->playerId, isClanWorld, me->clanMemberRank))
        OutgoingMessages::SendEvaluateAchievementState(Achievement::TrustedFriend);
}

// Tells players whether they have gained or lost rights. A new lock needs no notice.
void TellRights(const World& world, const LockData& lock, const WorldItem& before) {
    using enum NotificationType;
    const PlayerData* me = StaticPlayer::playerData;
    const auto* last = As<LockData>(before);
    if (!me || !last || last->playerWhoOwnsLockId.empty()) return;
    const bool may = HasSomeAccess(world, lock, *me), isOfWorld = dynamic_cast<const ILockWorld*>(&lock);
    if (may == HasSomeAccess(world, *last, *me)) return;
    if (isOfWorld)
        MessageReading::Notify(may ? LockWorldPlayerGotRights : LockWorldPlayerLoseRights);
    else
        MessageReading::Notify(may ? LockSmallPlayerGotRights : LockSmallPlayerLoseRights);
}

void FollowLock(const World& world, Vector2i p, const LockData& lock) {
    if (const auto* large = dynamic_cast<const ILockWorld*>(&lock)) {
        NoticeTrust(*large, world.clanID);
        Controller().UpdateRightsIcons();
    }
    AnnounceBattle(lock);
    lock.isOpen ? Controller().DeactivateSpriteAnimation(p) : Controller().ActivateSpriteAnimation(p);
    const PlayerData* me = StaticPlayer::playerData;
    if (me && me->IsWiringToolEquipped()) Controller().ActivateWiringLayer();
    Signs::UpdateGuestBooksAnimations();
    Controller().CheckDoorsByLock(p);
}

// ------------------------------------------------------------------------------------------------ what others show

void ShowContent(Vector2i p, const WorldItem& item) {
    const BlockType type = item->blockType;
    if (type == BlockType::NetherExit || type == BlockType::DeepNetherExit) Controller().ActivateSpriteAnimation(p);
    if (ConfigData::IsBlockBattleBarrier(type)) Controller().CheckBattleBarrierCollider(p, true);
    if (ConfigData::IsBlockDisappearingBlock(type)) Controller().CheckDisappearingBlockCollider(p, false);
    if (As<IRuleMount>(item)) Controller().FollowMountRule();
    if (auto* figure = TileFigures::At<TileActor>(p)) figure->RecordChanged();
    if (As<IDisplay>(item)) Controller().DoDisplayBlock(p);
    if (As<IGuestBook>(item)) Signs::UpdateGuestBooksAnimations();
    if (As<IAdUnit>(item)) FreeSpaceController::ForceUpdate();
}

void ShowAnimation(Vector2i p, const WorldItem& old, const WorldItem& item) {
    const BlockType type = item->blockType;
    const bool wasOn =
        old && old->isAnimationOn && !ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(old->blockType);
    if (item->isAnimationOn && wasOn) {
        const auto *trapBefore = As<ITrap>(old), *trap = As<ITrap>(item);
        if (trap && (trapBefore ? trapBefore->trapSyncIndex : 0) != trap->trapSyncIndex) {
            Controller().DeactivateSpriteAnimation(p);
            Controller().ActivateSpriteAnimation(p);
        } else if (type == BlockType::WiringTriggerPressurePadCustom) {
            Controller().ActivateSpriteAnimation(p);
        }
    } else if (item->isAnimationOn) {
        Controller().ActivateSpriteAnimation(p);
        Controller().PlayAt(p, SoundType::ActivateBlock, type);
    } else if (wasOn) {
        Controller().DeactivateSpriteAnimation(p);
        Controller().PlayAt(p, SoundType::DeactivateBlock, type);
    }
}

// The local player has set a punching bag or a bell in motion: that was shown already, and it stops on its own.
bool IsOwnTouch(const BSONObject& message, BlockType type) {
    const BSONValue* user = message.Find("U");
    return user && StaticPlayer::playerData && user->stringValue() == StaticPlayer::playerData->playerId &&
           ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type);
}

// Signs and triggers can change the text that the avatar is reading, wherever they are.
void ShowSignTexts(Vector2i p, const WorldItem& item) {
    const Player* avatar = Controller().player;
    if (!avatar) return;
    const Vector2i here = avatar->GetPlayerMapPointForServer();
    const bool isHeard = As<ISign>(item) || As<ISignSwitchableText>(item) || As<IRandomSign>(item) ||
                         WiringConfigData::IsAnyWiringTrigger(item->blockType);
    if (isHeard || here == p) SignWorldMessages::QueryForUpdatedSignsAtPlayerMapPoint(here);
}

void FollowItem(const ItemChange& change, const BSONObject& message) {
    const auto& [p, old, item] = change;
    const BlockType type = item->blockType;
    if (const BSONValue* text = message.Find(NetStrings::OuijaBoardText); text && type == BlockType::OuijaBoard)
        Controller().SetOuijaBoardText(p, text->int32Value());
    if (IsOwnTouch(message, type)) {
        if (!old || !old->isAnimationOn) item->SetAnimationOff();
        return;
    }
    ShowContent(p, item);
    ShowAnimation(p, old, item);
    if (old && old->blockDirection != item->blockDirection) Controller().ChangeBlock(p);
    if (ConfigData::IsAnyDoor(type)) Controller().CheckDoorCollider(p);
    if (ConfigData::IsBlockBattleBarrier(type) || ConfigData::IsBlockDisappearingBlock(type))
        Controller().ShowShadows(p);
}
}  // namespace

// With several rule bots the first one decides, even when another one is placed or removed.
void WorldController::FollowMountRule() {
    const auto& rule = world->ruleMountDataHelper;
    const bool isLent = rule && rule->isFlyingMountAllowed && rule->isTemporaryMountOn;
    if (player) isLent ? player->WearFlyingMountIfNeeded() : player->UndressFlyingMountIfNeeded();
    isLent ? NetworkPlayers::WearFlyingMountIfNeeded() : NetworkPlayers::UndressFlyingMountIfNeeded();
}

void World::WorldItemUpdate(const BSONObject& message) {
    const auto mapPoint = ReadMapPoint(message);
    const WorldItem item = DataFactory::SpawnFromBSON(message[NetStrings::WorldItemBase].objectValue());
    if (!mapPoint || !IsMapPointInWorld(*mapPoint) || !item)
        return LogWarning("ignored an item's record without a valid type and place");
    const ItemChange change{*mapPoint, GetWorldItemData(*mapPoint), item};
    const Vector2i p = change.mapPoint;
    ProcessWorldItemBaseItem(*item);
    Controller().ClearFakeAnimationOnAtMapPoint(p, item->isAnimationOn);
    SetWorldItemData(p, item);

    if (const auto* lock = As<LockData>(item)) {
        FollowLock(*this, p, *lock);
        TellRights(*this, *lock, change.before);
    } else if (ConfigData::IsBlockGiftBox(item->blockType)) {
        Containers::AdjustGiftBoxAfterUpdate(*item, p);
    } else {
        ShowSignTexts(p, item);
        if (ConfigData::IsBlockStorage(item->blockType))
            Controller().ChangeBlock(p);
        else
            FollowItem(change, message);
    }
    itemChanged.Call(change);
    FreeSpaceController::ForceUpdate();
}

void World::PetDataUpdate(const BSONObject& message) {
    const WorldItem item = DataFactory::SpawnFromBSON(message[NetStrings::WorldItemBase].objectValue());
    auto* pet = As<IPet>(item);
    const auto p = !pet                                    ? std::nullopt
                   : message.ContainsKey(NetStrings::PosX) ? ReadMapPoint(message)
                                                           : GetWorldItemDataMapPoint(item->itemId);
    if (!p || !IsMapPointInWorld(*p)) return;
    const ItemChange change{*p, GetWorldItemData(*p), item};
    SetWorldItemData(*p, item);
    itemChanged.Call(change);
}

void World::ShowRadioSignMessages(const std::string& channel, const std::string& sent) {
    const auto frequency = ParseInt32(channel);
    const std::string text = CleanToShow(TextUse::Radio, sent);
    if (!frequency || *frequency < 1 || text.empty()) return;
    const float seconds = SignWorldMessages::SecondsToRead(text);
    ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        const auto* radio = As<IFrequencyItem>(item);
        if (radio && radio->frequency == *frequency && ConfigData::IsBlockFrequencyRadioItem(GetBlockType(p)))
            Controller().ShowRemoteTimedSignMessage(p, seconds, text);
    });
}
