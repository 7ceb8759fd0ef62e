// Players' ratings of worlds.
#include "base/Log.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/world/WorldController.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
void HandleRatings(const BSONObject& message) {
    CurrentWorld().GenerateRatingListFromBson(message["RL"].objectValue());
    Controller().UpdateRatingsAverageBlocks();
    const RootUI* screens = ControllerHelper::rootUI;
    if (screens && screens->GetTopMostMenuItem() == Screen::OptionsMenuUI)
        screens->GetUIElementOfType<OptionsMenuUI>()->SetRatingText();
}
void HandleRatingBoardCount(const BSONObject& message) {
    World& world = CurrentWorld();
    world.amountOfRatingBoardsInWorld = message[NetStrings::Count].int32Value();
    if (world.amountOfRatingBoardsInWorld < 1) world.worldRatings.clear();
}
void HandleWorldRated(const BSONObject& message) {
    const bool isDone = Get(message, NetStrings::Success, false);
    LogInfo("{}", isDone ? "Rated the world successfully!" : "Couldn't rate the world!");
    if (isDone && SessionState::world) MetriskAnalytics::TrackRateWorld(SessionState::world->worldName);
}

const MessageTable ENTRY{{"RLU", Needs::World, HandleRatings},
                         {"RatingBoardCountChanged", Needs::World, HandleRatingBoardCount},
                         {"GRtW", Needs::Nothing, HandleWorldRated}};
}  // namespace
