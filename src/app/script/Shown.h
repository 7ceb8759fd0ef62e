// What the verbs of a world work on. Each throws a ScriptFailure when it isn't there.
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

// What a script changes here alone isn't compared with what the server holds.
void NoteStagedWorld();
void Staging(const std::function<void()>& act);  // notes itself what it changes: the world, the player's record
inline WorldController& StagedWorld() {
    NoteStagedWorld();
    return ShownWorld();
}

// The finished frame, as a PNG; it has to be drawn (Renderer::isSeen). "{}" in the name becomes "1280x720-en".
void SavePicture(const std::string& name);
