// Joining a world from the menu: ask the server, wait behind the loading screen, then leave the menu or say why not.
#include <algorithm>

#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/session/BanNotices.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SessionRequests.h"

namespace {
const char* ReasonFor(WorldJoinResult result) {
    switch (result) {
        case WorldJoinResult::TooManyPlayersInServer: return "JOINFAIL_SERVERFULL";
        case WorldJoinResult::TooManyPlayersInWorld: return "JOINFAIL_WORLDFULL";
        case WorldJoinResult::MaintenanceStarting: return "JOINFAIL_MAINTENANCE";
        case WorldJoinResult::NotValidWorldName: return "JOINFAIL_INVALIDNAME";
        case WorldJoinResult::AdminLockedWorld: return "JOINFAIL_LOCKED";
        case WorldJoinResult::WorldUnavailable: return "JOINFAIL_UNAVAILABLE";
        case WorldJoinResult::ServerTimeOut: return "JOINFAIL_TIMEOUT";
        case WorldJoinResult::NotAllowed: return "JOINFAIL_NOT_ALLOWED";
        default: return nullptr;
    }
}

void Tell(const char* key, const std::string& message) {
    Ask({.topic = Text(key), .body = message, .mode = PopupMode::JustAction, .analyticsKey = key});
}

std::string LastWorldKey() { return "LastJoinedWorld" + StaticPlayer::playerData->playerId; }
}  // namespace

// Ignores taps during a page change, or on a page that leads to no worlds: they are accidental.
bool MainMenuLogic::MayJoinFrom(std::initializer_list<Screen> allowedPages) {
    if (!allowWorldJoin) return false;
    if (std::find(allowedPages.begin(), allowedPages.end(), ourCurrentUi) == allowedPages.end()) {
        LogWarning("Invalid menu type {}, don't allow world join.", NameOf(ourCurrentUi));
        return false;
    }
    CheckMenusTweeningState();
    if (menuAnimating) LogWarning("Don't allow world join, menus are animating");
    return !menuAnimating;
}

void MainMenuLogic::WaitForJoin() {
    NetworkClient* network = ControllerHelper::networkClient;
    if (!network) return;
    network->tryToJoinSuccess = {this, [this](WorldJoinResult) { ActualEnterWorld(); }};
    network->tryToJoinFailed = {this, [this](WorldJoinResult result) { TryToJoinFail(result); }};
}

void MainMenuLogic::ClickJoinWorldFromMainMenu(const std::string& worldName, BasicWorldBiome biome) {
    if (!MayJoinFrom({Screen::MainMenuWorlds, Screen::MainMenuWorldsSubMenuRecentlyVisited,
                      Screen::MainMenuWorldsSubMenuActiveWorlds, Screen::MainMenuWorldsSubMenuMyWorlds,
                      Screen::MainMenuWorldsSubMenuWorldOfTheWeek}))
        return;
    const std::string name(Trim(worldName));
    if (name.empty()) {
        HideLoading();
        return Tell("NO_WORLD_NAME", Text("ENTER_WORLD_NAME"));
    }
    const NameValidity validity = WorldNameChecker::Validate(name);
    // The worlds in the lists exist already: one of them may have got its name before the word was banned.
    const bool wasNamedBeforeBan = validity == NameValidity::Banned && ourCurrentUi != Screen::MainMenuWorlds;
    if (validity != NameValidity::Ok && !wasNamedBeforeBan) return TryToJoinFail(WorldJoinResult::NotValidWorldName);
    selectedWorldName = name;
    if (ConfigData::IsDynamicWorld(name)) return SceneLoader::JoinDynamicWorld(name, "", true);
    WaitForJoin();
    OutgoingMessages::SendTryToJoinMessage(name, false, biome);
    ShowLoading("", true, ToUpper(name));
}

void MainMenuLogic::JoinRandomWorldFromMainMenu() {
    if (!MayJoinFrom({Screen::MainMenuWorldsSubMenuActiveWorlds})) return;
    WaitForJoin();
    OutgoingMessages::SendTryToJoinRandomMessage();
    LoadingScreenController::ShowLoading(Text("LOADING_RANDOM_WORLD"));
}

void MainMenuLogic::ActualEnterWorld() {
    HideLoading();
    if (StaticPlayer::playerData) Settings::Device().SetString(LastWorldKey(), ToUpper(selectedWorldName));
    Settings::Device().Save();
    GoToPlanet(ToUpper(selectedWorldName));
    if (NetworkClient* network = ControllerHelper::networkClient) network->ClearTryToJoinActions();
}

std::string MainMenuLogic::LastJoinedWorld() { return Settings::Device().GetString(LastWorldKey()); }

void MainMenuLogic::GoToPlanet(const std::string& worldName) {
    if (worldName.empty()) return;
    ShowLoading("", true, worldName);
    SceneLoader::GoFromMainMenuToWorld(worldName, "");
}

void MainMenuLogic::TryToJoinFail(WorldJoinResult result) {
    HideLoading();
    if (NetworkClient* network = ControllerHelper::networkClient) network->ClearTryToJoinActions();
    const PlayerData* player = StaticPlayer::playerData;
    if (player && result == WorldJoinResult::UserHasWarning)
        return ShowGeneralPopupForWarnings(player->reasonForWarning);
    if (player && result == WorldJoinResult::UserIsBanned) {
        if (player->banState == "Universal") BanNotices::ShowUniversalBanMessage();
        if (player->banState == "World") BanNotices::ShowWorldBanMessageAfterTryingToJoinWorld();
        return;
    }
    const char* reason = ReasonFor(result);
    Tell("OOPS", reason ? Text(reason) : Exclaimed(Text("INVALID_WORLD_NAME")));
}
