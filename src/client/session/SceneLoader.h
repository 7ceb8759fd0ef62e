// Changes between the client's scenes, and joins into and out of worlds. The server decides about every join;
// WorldJoins.cpp deals with its refusals.
#pragma once
#include <string>

#include "base/Callback.h"
#include "client/session/HardReconnectReason.h"
#include "model/items/WorldItemBase.h"
#include "model/transport/SessionState.h"

namespace SceneLoader {
inline constexpr const char* worldSceneName = "World";
inline constexpr const char* characterCreationSceneName = "CharacterCreation";
inline constexpr const char* titleScreenSceneName = "TitleScreen";
inline constexpr const char* mainMenuSceneName = "MainMenu";
inline constexpr const char* welcomeSceneName = "WelcomeScene";

using JoinAction = Callback<WorldJoinResult>;

// --- Scenes
void GoFromMainMenuToWorld(std::string newWorld, const std::string& entryPointID);  // the server has accepted it
void GoFromWorldToMainMenu();                                                       // asks the server to leave
void PlayerLeftWorldForMainMenu();                                                  // the server has let the player go
void LoadTitleScene(HardReconnectReason reason, int reasonParam = -1);
void GoToWelcomeScene();
void ReloadGame();       // restarts the session
void SettleByteCoins();  // before a world is left: adds those that were won, but not shown yet

// --- From world to world
// Asks the server whether the player may go there, and if so, goes. `doOnFail` deals with a refusal, if its owner still
// exists. Otherwise the player stays, or returns to a known world.
void CheckIfWeCanGoFromWorldToWorld(const std::string& newWorld, const std::string& entryPointID,
                                    JoinAction doOnFail = {}, bool isSpecialWorld = false, JoinAction doOnSuccess = {});
void CheckCustomEndPointItemWorldTransition(const WorldItem& portal, const std::string& entryPointID,
                                            JoinAction doOnFail = {});
void ClearPotentialNewTargetValues();                                            // forgets the target
void GoFromWorldToWorld(std::string newWorld, const std::string& entryPointID);  // the server has accepted it
void ReloadWorld();
// For such callbacks, if the join has already led to another server: returns to where the player came from, or to the
// main menu.
void ReturnFromOtherServer(const std::string& entryPoint = "");
void WorldJoinSuccess();  // called when the avatar is ready, and when the player gives up the join

// Worlds with fixed names, such as the hub, are tried several times.
void JoinDynamicWorld(const std::string& worldName, const std::string& entryPoint, bool fromMainMenu);
// For a join that was accepted, although the server doesn't send the world: returns to where the player came from, or
// tries again.
void HandleGetWorldError(WorldJoinResult result);
}  // namespace SceneLoader
