// What the information characters say, by topic.
#pragma once
#include <string>
#include <vector>

#include "model/config/NpcTypes.h"
#include "model/data/OrderedMap.h"

struct InfoGiver {
    std::int32_t versionNumber = 0;      // news if higher than the last one seen; below -1 never
    std::string headerText;              // a key
    std::vector<std::string> bodyTexts;  // pages in the player's language

    // Version -1 means the current year, so that the topic is news once a year.
    std::int32_t GetVersionNumber() const;
    // Inserts the names of items into the pages of some topics.
    void ModifyBodyTextsByType(InfoType topic);
};

namespace InfoGivers {
inline OrderedMap<InfoType, InfoGiver> infoGiverList;
inline const InfoGiver* GetInfoGiver(InfoType topic) { return infoGiverList.Find(topic); }
std::vector<std::string> GetInfoTypes();  // for lists of choices
std::vector<std::string> GetInfoVisualTypes();
}  // namespace InfoGivers
