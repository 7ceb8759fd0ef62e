// Texts that placed items show above them when a player is near.
#pragma once
#include <string>

#include "model/player/InventoryKey.h"

struct AwardTrophyData;
struct DiplomaData;
struct IDisplay;
struct IRecycler;
struct IStorage;
struct ITrophy;
struct ITrophyFish;

namespace TextManager {
std::string GetButterflySignText(BlockType butterfly);
std::string GetPeoplesChoiceAwardText();
std::string GetPocketGamerAwardText();
std::string GetYoutubeAwardText();
std::string GetScreenshotForbiddenText();
std::string GetWotwSignText(const ITrophy& trophy);
std::string GetTrophyFishSignText(const ITrophyFish& trophy);
std::string GetAwardTrophySignText(const AwardTrophyData& trophy);  // of tournaments and card seasons
std::string GetRecyclerSignText(const IRecycler& recycler);
std::string GetStorageSignText(const IStorage& storage);
std::string GetDisplayBlockText(const IDisplay& display);
std::string GetDiplomaText(const DiplomaData* diploma);
std::string GetSignColorInventoryItemType(const InventoryKey& key);  // "<#82C8FF>"
}  // namespace TextManager
