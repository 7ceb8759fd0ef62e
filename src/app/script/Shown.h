// What the verbs for worlds work on. These functions throw a ScriptFailure if it doesn't exist.
#pragma once
#include "app/script/Script.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"

inline WorldController& ShownWorld() {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || !controller->player) throw ScriptFailure("no world is shown");
    return *controller;
}
inline Player& ShownAvatar() { return *ShownWorld().player; }

inline BlockType BlockNamed(const std::string& name) {
    const auto type = BlockTypeNamed(name);
    if (!type) throw ScriptFailure("there is no block \"" + name + "\"");
    return *type;
}

// Must be called when a script changes the world only in this client: it can't be compared with the server's any more.
void NoteStagedWorld();
void Staging(const std::function<void()>& act);  // does that for whatever `act` changes: the world, the player's record
inline WorldController& StagedWorld() {
    NoteStagedWorld();
    return ShownWorld();
}

// Saves the finished frame as a PNG; it must have been drawn (Renderer::isSeen). "{}" in the name becomes
// "1280x720-en".
void SavePicture(const std::string& name);
