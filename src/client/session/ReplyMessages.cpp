// Answers that a screen waits for: lists of worlds, score boards, ratings. What nobody waits for is dropped.
#include "base/Log.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/world/WorldController.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
template <auto waiting>
void PassOn(const BSONObject& message) {
    (Client().*waiting)(message);
}

void HandleVideos(const BSONObject& message) {
    Client().actionYoutubeListReceived(message[NetStrings::OfficialVideoList].stringListValue(),
                                       message[NetStrings::FeaturedVideosList].stringListValue());
}
void HandleIsFavoriteWorld(const BSONObject& message) {
    Client().actionOptionsMenuGetWorldFavoriteStatus(message[NetStrings::Success].boolValue(),
                                                     Get(message, NetStrings::InventoryFULL, false));
}
void HandleFavoriteWorldAdded(const BSONObject& message) {
    if (!Get(message, NetStrings::Success, true)) Client().actionAddFavoriteWorldFailed();
}

// --------------------------------------------------------------------------------------------------------- ratings

void HandleRatings(const BSONObject& message) {
    CurrentWorld().GenerateRatingListFromBson(message["RL"].objectValue());
    Controller().UpdateRatingsAvarageBlocks();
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

// ---------------------------------------------------------------------------------------------------- score boards

void HandleScoreBoard(const BSONObject& message) {
    if (!Client().actionGetScoreBoardPlayerDatas) return;
    const auto ids = message[NetStrings::friendIDs].stringListValue();
    Client().actionGetScoreBoardPlayerDatas(ids, message[NetStrings::FriendRequestNames].stringListValue(),
                                            Records(message, ids.size()));
}
void HandleLockRights(const BSONObject& message) {
    if (!Client().actionGetOfflineLockPlayerDatas) return;
    const auto ids = message[NetStrings::friendIDs].stringListValue();
    Client().actionGetOfflineLockPlayerDatas(ids, Records(message, ids.size()));
}
void HandleBattleScoreBoard(const BSONObject& message) {
    const bool isThere = message.ContainsKey(NetStrings::PvpKills) && message.ContainsKey(NetStrings::PvpDeaths);
    if (!isThere) return Client().actionGetBattleScoreBoardPlayerDatas({}, {}, {});
    Client().actionGetBattleScoreBoardPlayerDatas(message[NetStrings::friendIDs].stringListValue(),
                                                  message[NetStrings::PvpKills].int32ListValue(),
                                                  message[NetStrings::PvpDeaths].int32ListValue());
}

const MessageTable ENTRY{
    {"GAW", Needs::Nothing, PassOn<&NetworkClient::actionMainMenuActiveWorlds>},
    {"GFW", Needs::Nothing, PassOn<&NetworkClient::actionMainMenuFavoritedWorlds>},
    {"GRW", Needs::Nothing, PassOn<&NetworkClient::actionMainMenuRecentlyVisitedWorlds>},
    {"MWli", Needs::Nothing, PassOn<&NetworkClient::actionMainMenuUpdateLoadWorldInfo>},
    {"gLSI", Needs::Nothing, PassOn<&NetworkClient::onLiveStreamInfoRetrieved>},
    {"CraftBlueprint", Needs::Nothing, PassOn<&NetworkClient::actionBlueprintItemCrafted>},
    {"CraftFlyingMount", Needs::Nothing, PassOn<&NetworkClient::actionFlyingMountItemCrafted>},
    {"CraftFishingGear", Needs::Nothing, PassOn<&NetworkClient::actionFishingGearItemCrafted>},
    {"CraftMiningGear", Needs::Nothing, PassOn<&NetworkClient::actionMiningGearItemCrafted>},
    {"CI", Needs::Nothing, PassOn<&NetworkClient::actionShardsConverted>},
    {"YT", Needs::Nothing, HandleVideos},
    {"IFW", Needs::Nothing, HandleIsFavoriteWorld},
    {"SetFavoriteWorld", Needs::Nothing, HandleFavoriteWorldAdded},
    {"RLU", Needs::World, HandleRatings},
    {"RatingBoardCountChanged", Needs::World, HandleRatingBoardCount},
    {"GRtW", Needs::Nothing, HandleWorldRated},
    {"GSb", Needs::Nothing, HandleScoreBoard},
    {"GLRLPD", Needs::Nothing, HandleLockRights},
    {"GPvPSb", Needs::Nothing, HandleBattleScoreBoard},
    {"GPvPFSb", Needs::Nothing, HandleBattleScoreBoard},
};
}  // namespace
