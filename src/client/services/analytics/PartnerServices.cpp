#include "client/services/analytics/PartnerServices.h"

#include "base/Settings.h"
#include "client/services/analytics/Analytics.h"
#include "client/services/analytics/Ranges.h"
#include "model/config/Device.h"
#include "model/config/Limits.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using Analytics::Parameters;
using Analytics::Receiver;

// ------------------------------------------------------------------------------------------------ attribution

void AttriqHelper::TrackClanJoin() { Analytics::Send(Receiver::Attriq, "clan_join", {{"content", "join"}}); }
void AttriqHelper::TrackPetCreate() { Analytics::Send(Receiver::Attriq, "pet_create", {{"content", "create"}}); }
void AttriqHelper::TrackRevenue(std::string_view contentID, std::string_view contentType, std::string_view currency,
                                std::string_view revenue) {
    Analytics::Send(
        Receiver::Attriq, "purchase",
        {{"content_id", contentID}, {"content_type", contentType}, {"revenue", revenue}, {"currency", currency}});
}

// ------------------------------------------------------------------------------------------------ the social network

namespace {
bool isNetworkInitialised = false;

void TellNetwork(const char* event, Parameters parameters = {}) {
    if (isNetworkInitialised) Analytics::Send(Receiver::Chatterly, event, std::move(parameters));
}
}  // namespace

void ChatterlyHelper::Init() { isNetworkInitialised = true; }
void ChatterlyHelper::TrackPetCreate() { TellNetwork("PetCreate"); }

// ------------------------------------------------------------------------------------------------ the app platform

void EmberlyManager::Init() { Analytics::Send(Receiver::Emberly, "login"); }

namespace {
std::string LevelRange(int level) {
    if (level < 2) return "1";
    if (level < 10) return "2-9";
    if (level >= ConfigData::xpMaxLevel) return "Max level";
    const int decade = level / 10 * 10;
    return std::to_string(decade) + "-" + std::to_string(decade + 9);
}

constexpr Range gemRanges[] = {
    {1000, "0-999"},         {10000, "1000-9999"},      {25000, "10000-24999"},     {50000, "25000-49999"},
    {100000, "50000-99999"}, {500000, "100000-500000"}, {1000000, "500000-1000000"}};
constexpr Range byteCoinRanges[] = {{100, "0-99"},
                                    {1000, "100-999"},
                                    {2500, "1000-2499"},
                                    {5000, "2500-4999"},
                                    {10000, "5000-9999"},
                                    {50000, "10000-50000"},
                                    {100000, "50000-100000"},
                                    {500000, "100000-500000"},
                                    {1000000, "500000-1000000"}};
}  // namespace

void EmberlyManager::SetPlayerDataProperties() {
    const PlayerData* player = StaticPlayer::playerData.Get();
    if (!player) return;
    Analytics::Send(Receiver::Emberly, "properties",
                    {{"xp_level", LevelRange(player->xpLevel)},
                     {"gem_amount", In(gemRanges, player->gems, "1000000+")},
                     {"redidore_amount", In(byteCoinRanges, player->bc, "1000000+")}});
}

// ------------------------------------------------------------------------------------------------ milestones

void TrackMilestone(Milestone milestone) {
    const struct {
        const char *key, *standardEvent = nullptr;  // one that the network defines
        Parameters parameters;
    } milestones[] = {
        {ConfigData::analyticsFirstRecipeFoundSaveKey},
        {ConfigData::analyticsFirstPerkSetSaveKey, "achievement_unlocked", {{"description", "FirstPerkSet"}}},
        {ConfigData::analyticsBuySeedsQuestDoneSaveKey},
        {ConfigData::analyticsFinished5DailyQuestSaveKey},
        {ConfigData::analyticsCreateFirstWorldSaveKey,
         "search",
         {{"content_type", "CreateFirstWorld"}, {"search_string", "CustomEvent"}, {"success", true}}},
        {ConfigData::analyticsPlayerChangesNameSaveKey, "tutorial_completion", {{"success", true}, {"content_id", 0}}},
        {ConfigData::analyticsEmailConfirmedSaveKey,
         "complete_registration",
         {{"registration_method", "EmailConfirmed"}}},
    };
    const auto& told = milestones[std::size_t(milestone)];
    Settings& settings = Settings::Device();
    if (settings.GetInt(told.key) == 1) return;
    const std::string name(NameOf(milestone));
    TellNetwork(name.c_str());
    if (told.standardEvent) TellNetwork(told.standardEvent, told.parameters);
    Analytics::Send(Receiver::Emberly, name);
    settings.SetInt(told.key, 1);
    settings.Save();
}
