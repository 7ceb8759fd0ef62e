// Three more services, which get only a few events: one that knows which advert a player came from, a social network,
// and a platform for measuring apps.
#pragma once
#include <string_view>

namespace AttriqHelper {
void TrackClanJoin();
void TrackPetCreate();
void TrackRevenue(std::string_view contentID, std::string_view contentType, std::string_view currency,
                  std::string_view revenue);
}  // namespace AttriqHelper

namespace ChatterlyHelper {
void Init();  // earlier events are dropped
void TrackPetCreate();
}  // namespace ChatterlyHelper

namespace EmberlyManager {
void Init();
void SetPlayerDataProperties();  // level, gems and byte coins of the local player, in ranges
}  // namespace EmberlyManager

// Things that a player does for the first time. Reported to the last two services, once for each installation.
enum class Milestone {
    FirstRecipeFound,
    FirstPerkSet,
    BuySeedsQuestDone,
    Finished5DailyQuests,
    CreateFirstWorld,
    PlayerChangesName,
    EmailConfirmed
};
void TrackMilestone(Milestone milestone);
