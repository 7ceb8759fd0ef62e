#include "ui/options/OptionsMenuUI.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "base/Log.h"
#include "base/Text.h"
#include "config/Limits.h"
#include "config/Process.h"
#include "config/rules/PlayerRules.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/NetworkClient.h"
#include "net/client/SceneLoader.h"
#include "net/requests/SessionRequests.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/popups/BluePopupUI.h"
#include "world/controller/WorldController.h"
#include "world/items/Locks.h"
#include "world/model/World.h"

namespace {
const ScreenMaker<OptionsMenuUI> maker{Screen::OptionsMenuUI};

std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }

World* CurrentWorld() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->world.get() : nullptr;
}

// The ways to other screens; those that nobody has built yet are not offered.
struct Way {
    const char* name;
    Screen screen;
    const char* text;
};
constexpr Way ways[] = {
    {"PlayerInfo", Screen::PlayerInfoUI, "POPUP_PLAYER_INFO"},
    {"Shop", Screen::MainMenuShop, "SHOP"},
    {"RecipeBook", Screen::RecipeBookUI, "RECIPES"},
    {"CardCollection", Screen::CardCollectionUI, "CARDS"},
    {"Settings", Screen::SettingsUI, "SETTINGS"},
    {"Respawn", Screen::RespawnPopupUI, "RESPAWN"},
    {"AdminTools", Screen::AdminToolsUI, "ADMIN_TOOLS"},
    {"ReportWorld", Screen::ReportPopupUI, "REPORT_WORLD"},
};
bool IsOffered(const Way& way) {
    const PlayerData* player = StaticPlayer::playerData;
    const World* world = CurrentWorld();
    if (!Screens::IsBuilt(way.screen) || !player) return false;
    if (way.screen == Screen::AdminToolsUI) return player->IsStaff();
    if (way.screen == Screen::MainMenuShop) return ConfigData::IsShopAllowedByWorldType(player->currentWorldType);
    if (way.screen != Screen::ReportPopupUI || !world || !world->lockWorldDataHelper) return true;
    const std::string& owner = world->lockWorldDataHelper->playerWhoOwnsLockId;
    return owner != player->playerId && owner != ConfigData::lockMasterUserOwnerID;
}

// Leaving these loses what was won there.
struct Run {
    WorldType type;
    const char* question;
};
constexpr Run runs[] = {
    {WorldType::NetherWorld, "PROGRESS_LOST_EXIT_PROMPT_NETHER"},
    {WorldType::DeepNether, "PROGRESS_LOST_EXIT_PROMPT_DEEPNETHER"},
    {WorldType::SecretBaseLaboratory, "PROGRESS_LOST_EXIT_PROMPT"},
    {WorldType::GeneratedMine, "PROGRESS_LOST_EXIT_PROMPT"},
    {WorldType::JetRace, "PROGRESS_LOST_EXIT_PROMPT"},
};
const char* QuestionBeforeLeaving(WorldType type) {
    for (const Run& run : runs)
        if (run.type == type) return run.question;
    return nullptr;
}

bool MayEndBattle(const LockData& lock, bool hasAccess) {
    const PlayerData* player = StaticPlayer::playerData;
    return lock.isBattleOn && (player->playerId == lock.playerWhoOwnsLockId || player->IsStaff() || hasAccess);
}
bool IsAnyOwnBattleOn(const World& world) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return false;
    if (const auto& lock = world.lockWorldDataHelper) {
        const bool isOwnClan = player->clanId == world.clanID;
        const bool hasAccess =
            lock->DoesPlayerHaveAccessToLock(player->playerId, isOwnClan, player->clanMemberRank) ||
            lock->DoesPlayerHaveMinorAccessToLock(player->playerId, isOwnClan, player->clanMemberRank);
        if (MayEndBattle(*lock, hasAccess)) return true;
    }
    return std::any_of(world.lockSmallDataHelper.begin(), world.lockSmallDataHelper.end(), [&](const auto& lock) {
        return MayEndBattle(*lock, lock->DoesPlayerHaveAccessToLock(player->playerId) ||
                                       lock->DoesPlayerHaveMinorAccessToLock(player->playerId));
    });
}
}  // namespace

void OptionsMenuUI::FindOwnComponents() {
    for (const Way& way : ways)
        OnClick(std::string("Buttons/") + way.name, [this, screen = way.screen] { GoTo(screen); });
    OnClick("Bottom/ExitWorld", &OptionsMenuUI::ExitWorldButtonClicked);
    OnClick("Bottom/ButtonBack", [this] {
        if (!ShouldWeHandleButtonPress()) return;
        PlayButtonClick();
        ClosePopup();
    });
    OnClick("World/Favorite", &OptionsMenuUI::FavoriteButtonClicked);
    OnClick("World/Rate", &OptionsMenuUI::RateButtonClicked);
    OnClick("World/Tag", &OptionsMenuUI::TagButtonClicked);
    OnClick("DisableBattle", &OptionsMenuUI::DisableBattlesClicked);
    note = FindComponent<Label>("Note");
    note->node->SetActive(false);
}

void OptionsMenuUI::SetLocalizedTexts() {
    for (const Way& way : ways) SetLabel(std::string("Buttons/") + way.name + "/Text", Text(way.text));
    SetLabel("Bottom/ButtonBack/Text", Text("BUTTON_BACK"));
    SetLabel("DisableBattle/Text", Text("END_YOUR_BATTLES_IN_THIS_WORLD"));
}

void OptionsMenuUI::RegisterListeners() {
    if (NetworkClient* network = ControllerHelper::networkClient)
        network->actionAddFavoriteWorldFailed = {this, [this] { AddFavoriteWorldFailed(); }};
}
void OptionsMenuUI::RemoveListeners() {
    if (NetworkClient* network = ControllerHelper::networkClient) network->actionAddFavoriteWorldFailed = {};
}

void OptionsMenuUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const PlayerData* player = StaticPlayer::playerData;
    const World* world = CurrentWorld();
    for (const Way& way : ways) FindGameObject(std::string("Buttons/") + way.name)->SetActive(IsOffered(way));
    if (player) SetLabel("Buttons/AdminTools/Text", Text(player->IsPlayerCurrentlyMod() ? "MOD_TOOLS" : "ADMIN_TOOLS"));
    const WorldType type = player ? player->currentWorldType : WorldType::Default;
    SetLabel("Bottom/ExitWorld/Text", Text(QuestionBeforeLeaving(type) ? "EXITWORLD" : "MAINMENU"));
    FindGameObject("DisableBattle")->SetActive(world && IsAnyOwnBattleOn(*world));
    SetLabel("World/Name", world ? world->worldName : "");
    SetLabel("World/Players", std::to_string(NetworkPlayers::GetNetworkPlayersCount() + 1));
    const bool isInformative = ConfigData::IsOptionsMenuWorldInfoVisibleForWorldType(type);
    for (const char* part : {"Owner", "Favorite", "Rate", "Tag"})
        FindGameObject(std::string("World/") + part)->SetActive(isInformative);
    if (!isInformative) return;
    SetCurrentWorldText();
    SetFavoriteButtonStatus();
    SetRatingText();
    UpdateWorldTag();
}

void OptionsMenuUI::ClosePopup() {
    RootUI* root = ControllerHelper::rootUI;
    if (root && root->GetTopMostMenuItem() == Screen::OptionsMenuUI) root->OnOrOffMenu(Screen::OptionsMenuUI);
}
void OptionsMenuUI::GoTo(Screen next) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    if (RootUI* root = ControllerHelper::rootUI) root->SwapToMenu(Screen::OptionsMenuUI, next);
}

void OptionsMenuUI::ShowNote(const std::string& text) {
    note->SetText(text);
    note->node->SetActive(true);
    note->SetAlpha(1);
    noteTween.Drop();
    noteTween =
        Tweens::Alpha(note.Get(), 0, 2).With(Ease::QuartIn).WhenDone(this, [this] { note->node->SetActive(false); });
}

// --- The world

void OptionsMenuUI::SetCurrentWorldText() {
    const World* world = CurrentWorld();
    const ILockWorld* lock = world ? world->lockWorldDataHelper.get() : nullptr;
    if (!lock) {
        SetLabel("World/Owner", Text("NO_WORLD_LOCK"));
        return;
    }
    const bool isOurs = lock->playerWhoOwnsLockId == ConfigData::lockMasterUserOwnerID;
    SetLabel("World/Owner", Text("OWNER") + ": " + (isOurs ? ConfigData::masterUserName : lock->playerWhoOwnsLockName));
}

void OptionsMenuUI::UpdateWorldTag() {
    const World* world = CurrentWorld();
    const PlayerData* player = StaticPlayer::playerData;
    const ILockWorld* lock = world ? world->lockWorldDataHelper.get() : nullptr;
    const bool isOwner = lock && player && lock->playerWhoOwnsLockId == player->playerId;
    const bool canChoose = isOwner && Screens::IsBuilt(Screen::WorldTagsUI);
    FindGameObject("World/Tag")->SetActive(lock && (canChoose || world->currentWorldTag != WorldTag::None));
    FindComponent<Button>("World/Tag")->interactable = canChoose;
    if (lock)
        FindComponent<Image>("World/Tag/Icon")->SetSprite("ui/tags/" + std::to_string(int(world->currentWorldTag)));
}
void OptionsMenuUI::TagButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    ControllerHelper::rootUI->OnOrOffMenu(Screen::WorldTagsUI);
}

void OptionsMenuUI::SetRatingText() {
    const World* world = CurrentWorld();
    const bool isRated = world && world->amountOfRatingBoardsInWorld > 0;
    const std::string average = isRated ? fmt::format("<#F5C63A>{:.1f}", world->GetWorldRatingsAverage())
                                        : "(" + ToLower(Text("NOT_RATED")) + ")";
    SetLabel("World/Rate/Text", FillIn(Text("WORLD_RATING_X"), {average}));
}
void OptionsMenuUI::RateButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    constexpr int level = ConfigData::worldRatingExperienceLevelLimit;
    const World* world = CurrentWorld();
    const PlayerData* player = StaticPlayer::playerData;
    if (!world || !player || world->amountOfRatingBoardsInWorld == 0) return ShowNote(Text("NO_RATING_BOARD"));
    if (!ConfigData::IsPlayerExperienceAndXPLevelHighEnough(player->experienceLevel, player->xpLevel, level, level))
        return ShowNote(FillIn(Text("LEVEL_X_REQUIRED"), {std::to_string(level)}));
    ControllerHelper::rootUI->OnOrOffMenu(Screen::ItemRatingBoardUI);
}

void OptionsMenuUI::DisableBattlesClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    if (const World* world = CurrentWorld()) world->ToggleAllPlayerBattleLockBattles(*StaticPlayer::playerData);
    ClosePopup();
}

// --- Favourite worlds. The list changes at once; a refusal takes the name out again.

namespace {
bool IsFavorite(const std::string& name) {
    const auto& list = StaticPlayer::playerData->favoriteWorldList;
    return std::find(list.begin(), list.end(), name) != list.end();
}
}  // namespace

void OptionsMenuUI::SetFavoriteButtonStatus() {
    const World* world = CurrentWorld();
    const bool isFavorite = world && StaticPlayer::playerData && IsFavorite(world->worldName);
    FindComponent<Image>("World/Favorite/Icon")->SetSprite(isFavorite ? "ui/misc/FavoriteOn" : "ui/misc/FavoriteOff");
}

void OptionsMenuUI::FavoriteButtonClicked() {
    const World* world = CurrentWorld();
    if (!ShouldWeHandleButtonPress() || !world || !StaticPlayer::playerData) return;
    PlayButtonClick();
    auto& list = StaticPlayer::playerData->favoriteWorldList;
    if (IsFavorite(world->worldName)) {
        std::erase(list, world->worldName);
        OutgoingMessages::RemoveFromFavoriteWorld();
        ShowNote(Text("TAP_TO_ADD_TO_FAVORITES"));
    } else if (int(list.size()) >= ConfigData::favoriteWorldListMaxCount) {
        ShowNote(Text("FAVORITE_WORLDS_FULL"));
    } else {
        list.push_back(world->worldName);
        OutgoingMessages::SetFavoriteWorld();
        ShowNote(Text("WORLD_ADDED_TO_FAVORITES"));
    }
    SetFavoriteButtonStatus();
}

void OptionsMenuUI::AddFavoriteWorldFailed() {
    const World* world = CurrentWorld();
    LogWarning("Failed to set the world as favorite!");
    if (!world || !StaticPlayer::playerData || !IsFavorite(world->worldName)) return;
    std::erase(StaticPlayer::playerData->favoriteWorldList, world->worldName);
    OutgoingMessages::RemoveFromFavoriteWorld();
    SetFavoriteButtonStatus();
}

// --- The way out

void OptionsMenuUI::ExitWorldButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    const World* world = CurrentWorld();
    const char* question =
        world ? QuestionBeforeLeaving(ConfigData::GetWorldTypeByWorldName(world->worldName)) : nullptr;
    if (!question) return ExitWorld("");
    BluePopupUI::SetPopupValue(PopupMode::OkAndCancelAndClose, "REALLY_EXIT", Text("REALLY_EXIT"), Text(question), "",
                               "", [] { ExitWorld(StaticPlayer::GetAndResetLastWorldBeforeTeleport()); }, {},
                               {.blackVeilLayer = 1});
    ControllerHelper::rootUI->OnOrOffMenu(Screen::BluePopupUI);
}

void OptionsMenuUI::ExitWorld(const std::string& newWorldName) {
    if (newWorldName.empty()) {
        if (AudioManager* audio = ControllerHelper::audioManager) audio->FadeOutMusic();
        LoadingScreenController::ShowLoading();
        return SceneLoader::GoFromWorldToMainMenu();
    }
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(newWorldName, "", {ControllerHelper::rootUI, [](WorldJoinResult) {
                                                                       SceneLoader::ClearPotentialNewTargetValues();
                                                                       ExitWorld("");
                                                                   }});
}
