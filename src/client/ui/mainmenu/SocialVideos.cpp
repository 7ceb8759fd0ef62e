#include "client/ui/mainmenu/SocialVideos.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/device/Web.h"
#include "model/config/Deployment.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr const char *idsKey = "SocialMediaData", *featuredCountKey = "SocialMediaFeaturedCount",
                     *dateKey = "SocialMediaDataDate";
constexpr std::size_t mostVideos = 10;

// Checked, as ids become parts of addresses.
bool IsVideoId(const std::string& id) {
    return !id.empty() && id.size() <= 40 && std::ranges::all_of(id, [](unsigned char letter) {
        return std::isalnum(letter) || letter == '-' || letter == '_';
    });
}

std::vector<std::string> StoredIds() {
    std::vector<std::string> ids = Split(Settings::Device().GetString(idsKey), ',');
    std::erase_if(ids, [](const std::string& id) { return !IsVideoId(id); });
    return ids;
}
bool IsStoreFresh() {
    const auto stored = ParseInteger(Settings::Device().GetString(dateKey));
    return stored && std::abs((BrindleTime::Get() - DateTime::FromTicks(*stored)).TotalDays()) < 1;
}

void Keep(const SocialVideos& videos) {
    std::string ids;
    for (const auto* list : {&videos.featured, &videos.official})
        for (const std::string& id : *list) ids += (ids.empty() ? "" : ",") + id;
    Settings& settings = Settings::Device();
    settings.SetString(idsKey, ids);
    settings.SetInt(featuredCountKey, int(videos.featured.size()));
    settings.SetString(dateKey, std::to_string(BrindleTime::Get().ticks));
    settings.Save();
}

std::string AddressOf(const std::string& playlist) {
    return fmt::format("{}/youtube/v3/playlistItems?playlistId={}&maxResults={}&key={}&part=snippet",
                       ConfigData::videoDataAddress, playlist, mostVideos, ConfigData::videoDataKey);
}
}  // namespace

bool SocialVideos::IsOffered() {
    return !ConfigData::videoDataAddress.empty() && !ConfigData::videoPageAddress.empty();
}

std::optional<std::vector<std::string>> SocialVideos::ReadPlaylist(const std::string& json) {
    const nlohmann::json root = nlohmann::json::parse(json, nullptr, false);
    const auto items = root.is_object() ? root.find("items") : root.end();
    if (!root.is_object() || root.contains("error") || items == root.end() || !items->is_array()) {
        const nlohmann::json none = "the answer contains no list";
        LogError("the list of videos couldn't be loaded: {}",
                 root.is_object() ? root.value("/error/message"_json_pointer, none).dump() : none.dump());
        return std::nullopt;
    }
    std::vector<std::string> ids;
    for (const nlohmann::json& item : *items) {
        const nlohmann::json id = item.is_object()
                                      ? item.value("/snippet/resourceId/videoId"_json_pointer, nlohmann::json())
                                      : nlohmann::json();
        if (id.is_string() && IsVideoId(id) && ids.size() < mostVideos) ids.push_back(id);
    }
    return ids;
}

void SocialVideos::Load(Object* owner, std::function<void(const SocialVideos&)> whenDone) {
    const std::vector<std::string> known = StoredIds();
    if (IsStoreFresh()) {
        SocialVideos videos;
        const auto featured =
            std::size_t(std::clamp(Settings::Device().GetInt(featuredCountKey), 0, int(known.size())));
        videos.featured.assign(known.begin(), known.begin() + std::ptrdiff_t(featured));
        videos.official.assign(known.begin() + std::ptrdiff_t(featured), known.end());
        return whenDone(videos);
    }
    Web::Get(AddressOf(ConfigData::featuredVideosPlaylist),
             {owner, [=](const WebAnswer& featured) {
                  Web::Get(AddressOf(ConfigData::officialVideosPlaylist),
                           {owner, [=, body = featured.body](const WebAnswer& official) {
                                const auto first = ReadPlaylist(body), second = ReadPlaylist(official.body);
                                SocialVideos videos;
                                videos.featured = first.value_or(std::vector<std::string>());
                                videos.official = second.value_or(std::vector<std::string>());
                                videos.areFeaturedAvailable = first.has_value();
                                videos.areOfficialAvailable = second.has_value();
                                for (const auto* list : {&videos.featured, &videos.official})
                                    for (const std::string& id : *list)
                                        if (std::ranges::count(known, id) == 0) videos.unseen.insert(id);
                                if (first && second) Keep(videos);  // otherwise the next start asks again
                                whenDone(videos);
                            }});
              }});
}
