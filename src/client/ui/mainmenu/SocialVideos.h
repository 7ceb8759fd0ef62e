// The videos about the game. The two lists are requested once a day and kept in the device's settings.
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

    static bool IsOffered();  // whether the addresses for them are configured
    static void Load(Object* owner, std::function<void(const SocialVideos&)> whenDone);

    // The ids of a playlist, or nothing if it can't be read.
    static std::optional<std::vector<std::string>> ReadPlaylist(const std::string& json);
};
