// The state of the player's session.
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "client/session/LoadingScreenController.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
// "world", or "world MEADOW": the player is in it, and it has been loaded.
ScriptSight SeeWorld(const ScriptStep&, const std::vector<std::string>& expected) {
    const bool isInside = SessionState::connectionStatus == PlayerConnectionStatus::InRoom && SessionState::world;
    if (!isInside) return {false, "no world"};
    const std::string name = SessionState::world->worldName;
    if (LoadingScreenController::IsLoading()) return {false, name + " is being entered"};
    return {expected.empty() || EqualsIgnoringCase(expected[0], name), "the world " + name};
}

// "connection InMenus"
ScriptSight SeeConnection(const ScriptStep& step, const std::vector<std::string>&) {
    const auto wanted = Named<PlayerConnectionStatus>(step.words.back());
    if (!wanted) throw ScriptFailure("there is no connection status \"" + step.words.back() + "\"");
    return {SessionState::connectionStatus == *wanted, std::string(NameOf(SessionState::connectionStatus))};
}

const ScriptCondition ENTRY[] = {
    {"world", "world Meadow | the player is in that world and can move; world: in any world", SeeWorld},
    {"connection", "connection InMenus | the session has that status", SeeConnection}};
}  // namespace
