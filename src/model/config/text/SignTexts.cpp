#include "model/config/text/SignTexts.h"

#include "base/Text.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/items/Containers.h"
#include "model/items/Machines.h"
#include "model/items/SmallRecords.h"
#include "model/items/Trophies.h"
#include "model/player/AchievementState.h"

using enum BlockType;

namespace {
constexpr std::size_t longestStoredName = 20, shortenedStoredName = 17;

// A golden title and smaller lines below.
std::string Award(const std::string& title, const std::string& text) {
    return "<b><#F6B900>" + title + "</color></b>\n<size=70>" + text;
}

const char* CupKey(BlockType trophy) {
    switch (trophy) {
        case TrophyFishingTournamentFirstBaby:
        case TrophyFishingTournamentSecondBaby:
        case TrophyFishingTournamentThirdBaby: return "TOURNAMENT_BABY_CUP";
        case TrophyFishingTournamentFirstFisherman:
        case TrophyFishingTournamentSecondFisherman:
        case TrophyFishingTournamentThirdFisherman: return "TOURNAMENT_FISHERMANS_CUP";
        case CardSeasonsTrophyFirst:
        case CardSeasonsTrophySecond:
        case CardSeasonsTrophyThird: return "BATTLE_CARDS_TOURNAMENT";
        default: return "TOURNAMENT_PRO_CUP";
    }
}

std::string Shortened(const std::string& name) {
    const std::u32string characters = ToCharacters(name);
    return characters.size() <= longestStoredName
               ? name
               : FromCharacters(std::u32string_view(characters).substr(0, shortenedStoredName)) + "...";
}
}  // namespace

std::string TextManager::GetButterflySignText(BlockType butterfly) {
    return GetBlockTypeName(butterfly) + "\n<size=80%><#FFEE32>~ " + GetGenericItemRarityText(butterfly) + " ~";
}
std::string TextManager::GetPeoplesChoiceAwardText() { return Award("People's Choice", "The game that players love"); }
std::string TextManager::GetPocketGamerAwardText() { return Award("Game of the Year", "For the best pocket worlds"); }
std::string TextManager::GetYoutubeAwardText() { return Award("Golden Play Button", "For films that made us laugh"); }
std::string TextManager::GetScreenshotForbiddenText() {
    return Text("CAMERA_PROHIBITED_SIGN", {GetBlockTypeName(ConsumableCameraWorld)});
}

std::string TextManager::GetWotwSignText(const ITrophy& trophy) {
    return Award(trophy.worldname, trophy.winnername + "\n" + trophy.GetFormattedTime());
}
std::string TextManager::GetAwardTrophySignText(const AwardTrophyData& trophy) {
    return Award(Text(CupKey(trophy.blockType)), trophy.GetFormattedWinnerName() + "\n" + trophy.GetFormattedTime());
}
std::string TextManager::GetTrophyFishSignText(const ITrophyFish& trophy) {
    const std::string species = GetFishSpeciesName(ConfigData::GetFishSpeciesTypeByTrophyBlockType(trophy.blockType));
    if (trophy.weight <= 0 || trophy.caughtTimeTicks <= 0)
        return "<size=70>" +
               Text("BAD_AT_CATCHING", {trophy.GetFormattedPlayerName(), "<#F6B900>" + species + "</color>"});
    return "<b><#F6B900>" + species + "</color>\n" + trophy.GetFormattedWeight() + " lb</b>\n<size=70>" +
           trophy.GetFormattedPlayerName() + "\n" + trophy.GetFormattedTime();
}

std::string TextManager::GetRecyclerSignText(const IRecycler& recycler) {
    return "<b>" + SeparateThousandsWithSpaces(recycler.recycledPoints) + " / " +
           SeparateThousandsWithSpaces(ConfigData::GetRecyclerFullPoints(recycler.blockType));
}

std::string TextManager::GetStorageSignText(const IStorage& storage) {
    std::vector<std::string> lines;
    for (const ItemSlot& slot : storage.slots)
        lines.push_back(GetSignColorInventoryItemType(slot.key) + "• " + Shortened(GetBlockTypeOrSeedName(slot.key)));
    return "<align=left>" + Join(lines, "\n");
}

std::string TextManager::GetDisplayBlockText(const IDisplay& display) {
    if (!display.GetIsSomethingIn()) return display.text;
    return GetSignColorInventoryItemType(display.item) + GetBlockTypeOrSeedName(display.item) + "</color>\n" +
           display.text;
}

std::string TextManager::GetDiplomaText(const DiplomaData* diploma) {
    if (!diploma || diploma->achievementType < 1) return "";
    std::string stars;
    for (int star = 0; star < std::min(diploma->stars, 10); star++) stars += "<sprite=\"emj\" name=\"2b50\">";
    return "<#FFEC70FF>" + GetAchievementTitle(Achievement(diploma->achievementType), false) + "</color>\n" + stars +
           "\n<size=-10>\n by " + diploma->playerName;
}

std::string TextManager::GetSignColorInventoryItemType(const InventoryKey& key) {
    if (key.blockType == LockPart) return "<#82C8FF>";
    if (key.blockType == PotionInstantGrowth) return "<#FFF669>";
    switch (key.itemType) {
        case InventoryItemType::Block:
        case InventoryItemType::BlockWater:
        case InventoryItemType::BlockWiring: return "<#82C8FF>";
        case InventoryItemType::Seed: return "<#B6FF7C>";
        case InventoryItemType::WearableItem: return "<#B77BFF>";
        case InventoryItemType::Weapon: return "<#FF5D59>";
        case InventoryItemType::BlockBackground: return "<#37A1B9>";
        case InventoryItemType::Blueprint: return "<#5BBAEC>";
        case InventoryItemType::Familiar: return "<#DB67FF>";
        case InventoryItemType::Throwable:
        case InventoryItemType::Consumable:
        case InventoryItemType::Shard:
        case InventoryItemType::FAMFood: return "<#FFF669>";
        default: return "<#FFFFFF>";
    }
}
