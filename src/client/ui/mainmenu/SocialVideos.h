// Which videos there are of the game. The two lists are asked for once a day and kept in the device's settings.
#pragma once
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/Object.h"

struct SocialVideos {
    std::vector<std::string> featured, official;  // ids
    std::set<std::string> unseen;                 // those that the last lists didn't have
    bool areFeaturedAvailable = true, areOfficialAvailable = true;

    static bool IsOffered();  // whoever runs the game has some
    static void Load(Object* owner, std::function<void(const SocialVideos&)> whenDone);

    // The ids of a playlist, or nothing when it can't be had.
    static std::optional<std::vector<std::string>> ReadPlaylist(const std::string& json);
};
