// What the options menu shows about this world, and what the player can do there: add it to the favourites, rate it,
// tag it, end battles in it.
#include <algorithm>

#include "base/Log.h"
#include "base/Text.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/FindWorld.h"
#include "features/worlds/Worlds.h"
#include "model/config/Limits.h"
#include "model/config/Process.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/world/LockAccess.h"
#include "model/world/World.h"

namespace {
constexpr Color colorOn = Color::FromBytes(226, 72, 72), colorOff = Color::FromBytes(196, 164, 112),
                onError = Color::FromBytes(74, 42, 42);
constexpr const char* rateColor = "FF8020FF";
constexpr float notificationXOffset = 440, noticeSeconds = 2;

bool IsAnyOwnBattleOn(const World& world) {
    const PlayerData* player = StaticPlayer::playerData;
    const auto mayEnd = [&](const auto& lock) {
        return lock && lock->isBattleOn && (player->IsStaff() || HasSomeAccess(world, *lock, *player));
    };
    return player && (mayEnd(world.lockWorldDataHelper) || std::ranges::any_of(world.lockSmallDataHelper, mayEnd));
}

bool IsOwnWorld(const World& world) {
    const PlayerData* player = StaticPlayer::playerData;
    return player && world.lockWorldDataHelper && world.lockWorldDataHelper->playerWhoOwnsLockId == player->playerId;
}

bool IsFavorite(const World* world) {
    if (!world || !StaticPlayer::playerData) return false;
    const auto& list = StaticPlayer::playerData->favoriteWorldList;
    return std::find(list.begin(), list.end(), world->worldName) != list.end();
}

float X(const Node* piece) { return piece->LocalPosition().x; }
void SetX(Node* piece, float x) { piece->SetLocalPosition({x, piece->LocalPosition().y}); }
}  // namespace

void OptionsMenuUI::FindWorldInformation() {
    worldInformation = FindGameObject("TopGroup/ScaleGroup");
    floatNotification = FindGameObject(worldInformation, "FloatNotification")->rectangle;
    rateButtonXWithTag = X(FindGameObject(worldInformation, "RateButton"));
    rateTextXWithTag = X(FindGameObject(worldInformation, "RateText"));
    MakeRing(FindGameObject(worldInformation, "FavButtonBG"));
    MakeRing(FindGameObject("BottomGroup/ScaleGroup/Battle/PvPButtonBG"));
    OnPress("TopGroup/ScaleGroup/FavoriteButton", [this] { SetWorldAsFavorite(); });
    OnPress("TopGroup/ScaleGroup/RateButton", [this] { RateButtonClicked(); });
    OnPress("TopGroup/ScaleGroup/TagButton", [this] { TagButtonClicked(); });
    OnPress("BottomGroup/ScaleGroup/Battle/DisableBattleButton", [this] { DisableBattlesClicked(); });
}

void OptionsMenuUI::ShowWorldInformation() {
    const World* world = FindWorld();
    const PlayerData* player = StaticPlayer::playerData;
    FindGameObject("BottomGroup/ScaleGroup/Battle")->SetActive(world && IsAnyOwnBattleOn(*world));
    const bool isLesson = world && world->worldType == WorldType::Tutorial2;
    SetLabel("TopGroup/ScaleGroup/WorldNameText", isLesson ? Text("FIRST_STEPS") : world ? world->worldName : "");
    SetLabel("TopGroup/ScaleGroup/WorldPlayerAmountText", std::to_string(NetworkPlayers::GetNetworkPlayersCount() + 1));
    floatNotification->alpha = 0;
    if (player && !ConfigData::IsOptionsMenuWorldInfoVisibleForWorldType(player->currentWorldType))
        return DisableFollowingChildren(worldInformation, {"CurrentWorldText", "RateButton", "RateText", "TagButton",
                                                           "FavoriteButton", "FavButtonBG", "TapToAddText"});
    SetFavoriteButtonStatus();
    SetCurrentWorldText();
    SetRatingText();
    UpdateWorldTag();
}

void OptionsMenuUI::ShowNotice(const std::string& text, float x) {
    FindComponent<Label>(floatNotification->node, "Text")->SetText(text);
    SetX(floatNotification->node, x);
    noticeFade.Drop();
    floatNotification->alpha = 1;
    noticeFade = Tweens::Alpha(floatNotification.Get(), 0, noticeSeconds);
}

// --- Owner, tag and rating

void OptionsMenuUI::SetCurrentWorldText() {
    const World* world = FindWorld();
    const bool isHub = world && world->worldType == WorldType::VantoraStation;
    std::string line = Text(isHub ? "EVERYBODYS_WORLD" : "NO_WORLD_LOCK");
    if (const ILockWorld* lock = world ? world->lockWorldDataHelper.get() : nullptr) {
        const bool isOurs = lock->playerWhoOwnsLockId == ConfigData::lockMasterUserOwnerID;
        line = Text("OWNER") + ": " + (isOurs ? ConfigData::masterUserName : lock->playerWhoOwnsLockName);
    }
    SetLabel("TopGroup/ScaleGroup/CurrentWorldText", line);
}

// Without a tag, the rating is placed opposite the favourite button; with one, it makes room.
void OptionsMenuUI::UpdateWorldTag() {
    const World* world = FindWorld();
    const auto part = [this](const char* name) { return FindGameObject(worldInformation, name); };
    const bool isOwner = world && IsOwnWorld(*world);
    const bool counts = isOwner || (world && world->lockWorldDataHelper && world->currentWorldTag != WorldTag::None);
    Button* tag = part("TagButton")->GetComponent<Button>();
    tag->node->SetActive(counts);
    tag->SetEnabled(isOwner);  // for others it is only a picture
    SetX(part("RateButton"), counts ? rateButtonXWithTag : -X(part("FavoriteButton")));
    SetX(part("RateText"), counts ? rateTextXWithTag : -X(part("TapToAddText")));
    if (world) FindComponent<Image>(tag->node, "Icon")->sprite = UISpriteStorage::GetTagSprite(world->currentWorldTag);
}

void OptionsMenuUI::TagButtonClicked() {
    const World* world = FindWorld();
    if (world && IsOwnWorld(*world) && world->lockWorldDataHelper->blockType != BlockType::LockClan)
        ControllerHelper::rootUI->Open(Screen::WorldTagsUI);
}

void OptionsMenuUI::SetRatingText() {
    const World* world = FindWorld();
    const bool isRated = world && world->amountOfRatingBoardsInWorld > 0;
    const std::string average = isRated
                                    ? fmt::format("<size=64><#{}>{:.1f}", rateColor, world->GetWorldRatingsAverage())
                                    : "(" + ToLower(Text("NOT_RATED")) + ")";
    SetLabel("TopGroup/ScaleGroup/RateText", Text("WORLD_RATING_X", {average}));
}

void OptionsMenuUI::RateButtonClicked() {
    constexpr int level = ConfigData::worldRatingExperienceLevelLimit;
    const World* world = FindWorld();
    const PlayerData* player = StaticPlayer::playerData;
    if (!world || !player || world->amountOfRatingBoardsInWorld < 1)
        return ShowNotice(Text("NO_RATING_BOARD"), -notificationXOffset);
    if (!ConfigData::HasReachedLevel(*player, level))
        return ShowNotice(Text("LEVEL_X_REQUIRED", {std::to_string(level)}), -notificationXOffset);
    ItemRatingBoardUI::SetRatingBoardValues(1);
    ControllerHelper::rootUI->Open(Screen::ItemRatingBoardUI);
}

void OptionsMenuUI::DisableBattlesClicked() {
    if (const World* world = FindWorld()) world->ToggleAllPlayerBattleLockBattles(*StaticPlayer::playerData);
    Close();
}

// --- Favourite worlds. The list changes at once; a refusal takes the name out again.

void OptionsMenuUI::ShowFavorite(const char* picture, Color ring) {
    FindComponent<Image>(worldInformation, "FavoriteButton")->SetSprite(picture);
    for (Image* dot : FindGameObject(worldInformation, "FavButtonBG")->GetComponentsInChildren<Image>(true))
        dot->color = ring;
}

void OptionsMenuUI::SetFavoriteButtonStatus() {
    const bool isFavorite = IsFavorite(FindWorld());
    ShowFavorite(isFavorite ? "ui/misc/FavoriteOn" : "ui/misc/FavoriteOff", isFavorite ? colorOn : colorOff);
    SetLabel("TopGroup/ScaleGroup/TapToAddText", isFavorite
                                                     ? Text("WORLD_ADDED_TO_FAVORITES") + "\n" + Text("TAP_TO_REMOVE")
                                                     : Text("TAP_TO_ADD_TO_FAVORITES"));
}

void OptionsMenuUI::SetWorldAsFavorite() {
    const World* world = FindWorld();
    if (!world || !StaticPlayer::playerData) return;
    auto& list = StaticPlayer::playerData->favoriteWorldList;
    StopRoutine(inventoryFullNotificationRoutine);
    if (IsFavorite(world)) {
        MetriskAnalytics::TrackWorldFavorite("remove");
        std::erase(list, world->worldName);
        OutgoingMessages::RemoveFromFavoriteWorld();
    } else if (ConfigData::IsWorldSpecialWorld(world->worldType)) {
        return ShowNotice(Text("FAVORITE_IS_NO_RUN"), notificationXOffset);
    } else if (int(list.size()) >= ConfigData::favoriteWorldListMaxCount) {
        inventoryFullNotificationRoutine = StartRoutine(ShowInventoryFullNotification());
        return;
    } else {
        MetriskAnalytics::TrackWorldFavorite("add");
        list.push_back(world->worldName);
        OutgoingMessages::SetFavoriteWorld();
    }
    SetFavoriteButtonStatus();
}

Routine OptionsMenuUI::ShowInventoryFullNotification() {
    ShowNotice(Text("FAVORITE_WORLDS_FULL"), notificationXOffset);
    ShowFavorite("ui/misc/FavoriteError", onError);
    co_await Wait::Seconds(noticeSeconds);
    SetFavoriteButtonStatus();
}

namespace {
void HandleFavoriteWorldAdded(const BSONObject& message) {
    const RootUI* root = ControllerHelper::rootUI;
    auto* menu = root ? root->GetUIElementOfType<OptionsMenuUI>() : nullptr;
    if (menu && !MessageReading::Get(message, NetStrings::Success, true)) menu->AddFavoriteWorldFailed();
}
const MessageTable ENTRY{{"SetFavoriteWorld", Needs::Nothing, HandleFavoriteWorldAdded}};
}  // namespace

void OptionsMenuUI::AddFavoriteWorldFailed() {
    const World* world = FindWorld();
    LogWarning("Failed to set the world as favorite!");
    if (!IsFavorite(world)) return;
    std::erase(StaticPlayer::playerData->favoriteWorldList, world->worldName);
    OutgoingMessages::RemoveFromFavoriteWorld();
    SetFavoriteButtonStatus();
}
