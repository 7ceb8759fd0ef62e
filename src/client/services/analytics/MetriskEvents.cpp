// The second service's events.
#include <bit>

#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/MetriskReport.h"
#include "client/services/analytics/PartnerServices.h"
#include "client/services/analytics/Ranges.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/data/DailyQuest.h"
#include "model/data/RollDailyBonus.h"
#include "model/player/AchievementState.h"
#include "model/player/CollectionCardData.h"
#include "model/player/LimitedOffer.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/CollectableData.h"

using Analytics::Parameters;

namespace {
// Leaves out a number that equals `nothing`. Which numbers are left out differs between events.
void AddUnless(Parameters& parameters, int nothing, const char* name, int number) {
    if (number != nothing) parameters.emplace_back(name, number);
}
int StatisticOf(StatisticsKey key) {
    return StaticPlayer::playerData ? StaticPlayer::playerData->GetStatistic(key) : 0;
}
int KnownRecipes() {
    int count = 0;
    if (StaticPlayer::playerData)
        for (const std::int32_t word : StaticPlayer::playerData->itemsUnlocked)
            count += std::popcount(std::uint32_t(word));
    return count;
}
std::string TopArmItem() {
    return StaticPlayer::playerData
               ? std::string(NameOf(StaticPlayer::playerData->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]))
               : "";
}
}  // namespace

// ------------------------------------------------------------------------------------------------ rewards

void MetriskAnalytics::TrackGemClaim(std::string_view source, int amount) {
    MetriskReport("gemClaim", {{"type", source}, {"gemsClaimed", amount}});
}
void MetriskAnalytics::TrackXmasCalendarClaimed(int gems) {
    Parameters parameters;
    AddUnless(parameters, 0, "gems", gems);
    MetriskReport("xmasCalendarClaimed", std::move(parameters));
}
void MetriskAnalytics::TrackRecyclerNPC(std::string_view kind, int gemsClaimed) {
    MetriskReport("recyclerNPC", {{"type", kind}, {"gemsClaimed", gemsClaimed}});
}
void MetriskAnalytics::TrackWishingWellRoll(int prize) { MetriskReport("wishingWellRoll", {{"prize", prize}}); }
void MetriskAnalytics::TrackDailyRoll(std::string_view wheel, std::string_view type, DailyBonusRollId reward,
                                      int amount) {
    MetriskReport("dailyRoll", {{"rollName", wheel}, {"type", type}, {"reward", reward}, {"amount", amount}});
}
void MetriskAnalytics::TrackLimitedOfferShown(LimitedOfferType offer) {
    MetriskReport("limitedOfferShown", {{"limitedOfferType", offer}});
}

// ------------------------------------------------------------------------------------------------ items

void MetriskAnalytics::TrackTrade(std::string_view action, const std::vector<InventoryKey>& newItems,
                                  const std::vector<InventoryKey>& tradedItems, int addedRedidores,
                                  int givenRedidores) {
    Parameters parameters{{"action", action}};
    const auto addItems = [&](const char* name, const std::vector<InventoryKey>& keys) {
        for (std::size_t i = 0; i < keys.size(); i++)
            parameters.emplace_back(name + std::to_string(i),
                                    keys[i].IsNone() ? std::string_view("null") : NameOf(keys[i].blockType));
    };
    if (action == "finished") {
        addItems("newItem", newItems);
        addItems("tradedItem", tradedItems);
        parameters.emplace_back("addedRedidores", addedRedidores);
        parameters.emplace_back("givenRedidores", givenRedidores);
    }
    MetriskReport("trade", std::move(parameters));
}
void MetriskAnalytics::TrackItemsCombined(InventoryKey combined, InventoryKey result) {
    MetriskReport("itemsCombined", {{"combinedBlockType", combined.blockType}, {"resultBlockType", result.blockType}});
}
void MetriskAnalytics::TrackLockCompress(std::string_view action, InventoryKey source, InventoryKey result) {
    MetriskReport("lockCompress",
                  {{"action", action}, {"sourceBlockType", source.blockType}, {"resultBlockType", result.blockType}});
}
void MetriskAnalytics::TrackAltarCraft(std::string_view altar, BlockType item) {
    MetriskReport("altarCraft", {{"altarName", altar}, {"craftItem", item}});
}
void MetriskAnalytics::TrackRecipeUnlocked(InventoryKey recipe, std::string_view tier, ItemRollValuation rarity,
                                           int complexity, int xpGained) {
    MetriskReport("recipeUnlocked", {{"recipeName", recipe.blockType},
                                     {"tier", tier},
                                     {"rarity", rarity},
                                     {"itemCategory", recipe.itemType},
                                     {"complexity", complexity},
                                     {"xpGained", xpGained}});
    if (KnownRecipes() == 1) TrackMilestone(Milestone::FirstRecipeFound);
}
void MetriskAnalytics::TrackTreasureChest(BlockType chest, std::string_view method, BlockType reward) {
    MetriskReport("treasureChest", {{"chestBlockType", chest}, {"method", method}, {"rewardBlockType", reward}});
}

// ------------------------------------------------------------------------------------------------ runs and minigames

void MetriskAnalytics::TrackSpiritCollected(WorldRandomEventType event) {
    MetriskReport("spiritCollected", {{"eventType", event}});
}
void MetriskAnalytics::TrackHalloweenTowerStart(std::string_view accessMethod) {
    MetriskReport("halloweenTowerStart", {{"accessMethod", accessMethod}});
}
void MetriskAnalytics::TrackHalloweenTowerEnd(bool survivedToEnd, int percentage, int giftBoxes) {
    MetriskReport("halloweenTowerEnd",
                  {{"survivedToEnd", survivedToEnd}, {"percentage", percentage}, {"giftBoxes", giftBoxes}});
}
void MetriskAnalytics::TrackJetRaceStart(bool wasPractice, bool rental, int raceNumber) {
    MetriskReport("jetRaceStart", {{"wasPractice", wasPractice}, {"rental", rental}, {"raceNumber", raceNumber}});
}
void MetriskAnalytics::TrackJetRaceEnd(bool wasPractice, bool rental, int raceNumber, bool survivedToEnd,
                                       int percentage, int crests) {
    MetriskReport("jetRaceEnd", {{"wasPractice", wasPractice},
                                 {"rental", rental},
                                 {"raceNumber", raceNumber},
                                 {"survivedToEnd", survivedToEnd},
                                 {"percentage", percentage},
                                 {"crestCount", crests}});
}

namespace {
void ReportPrize(const char* event, std::string_view rewardLevel, RewardType reward, int amount,
                 const CollectableData* item) {
    Parameters parameters{{"rewardLevel", rewardLevel}, {"rewardType", reward}, {"amount", amount}};
    if (item) parameters.emplace_back("blockType", item->blockType);
    MetriskReport(event, std::move(parameters));
}
}  // namespace

void MetriskAnalytics::TrackJetRaceMysteryChest(std::string_view rewardLevel, RewardType reward, int amount,
                                                const CollectableData* item) {
    ReportPrize("jetRaceMysteryChest", rewardLevel, reward, amount, item);
}
void MetriskAnalytics::TrackWheelOfFortune(std::string_view rewardLevel, RewardType reward, int amount,
                                           const CollectableData* item) {
    ReportPrize("wheelOfFortune", rewardLevel, reward, amount, item);
}

void MetriskAnalytics::TrackNetherStart(NetherWorldEntryPoint entry) {
    MetriskReport("netherStart", {{"method", entry}});
}
void MetriskAnalytics::TrackNetherEnd(std::string_view method, const NetherRun& run) {
    MetriskReport("netherEnd", {{"method", method},
                                {"deaths", run.deaths},
                                {"kills", run.kills},
                                {"keysFoundByPlayer", run.keysFoundByPlayer},
                                {"netherCrystalsCollected", run.netherCrystalsCollected},
                                {"xpGained", run.xpGained},
                                {"gemsGained", run.gemsGained},
                                {"teamSize", run.teamSize}});
}
void MetriskAnalytics::TrackDeepNetherStart() { MetriskReport("deepNetherStart"); }
void MetriskAnalytics::TrackDeepNetherEnd(std::string_view method, int kills, int xpGained) {
    MetriskReport("deepNetherEnd", {{"method", method}, {"kills", kills}, {"xpGained", xpGained}});
}
void MetriskAnalytics::TrackSecretBaseLaboratoryStart(std::string_view worldLeft, bool wasDynamic) {
    MetriskReport("secretBaseLaboratoryStart",
                  {{"bluePortalWorldName", worldLeft}, {"dynamicWorld", wasDynamic ? "True" : "False"}});
}
void MetriskAnalytics::TrackSecretBaseLaboratoryEnd(std::string_view method, const LaboratoryRun& run) {
    MetriskReport("secretBaseLaboratoryEnd", {{"method", method},
                                              {"deaths", run.deaths},
                                              {"kills", run.kills},
                                              {"teamSize", run.teamSize},
                                              {"roomReached", run.roomReached},
                                              {"xpGained", run.xpGained}});
}
void MetriskAnalytics::TrackMiningStart(int level) {
    MetriskReport("miningStart" + std::to_string(level + 1), {{"pickaxeName", TopArmItem()}});
}
void MetriskAnalytics::TrackMiningEnd(const PlayerPresenter::MineRun& run) {
    MetriskReport("miningEnd" + std::to_string(run.level + 1), {{"method", run.died ? "death" : "exit"},
                                                                {"nuggetsCollected", run.nuggets},
                                                                {"xpGained", run.experience},
                                                                {"gemstoneBlocksBroken", run.gemstonesBroken},
                                                                {"kills", run.kills},
                                                                {"collectedIngredients", run.ingredients},
                                                                {"collectedGemstonesTiny", run.gemstones[0]},
                                                                {"collectedGemstonesSmall", run.gemstones[1]},
                                                                {"collectedGemstonesMedium", run.gemstones[2]},
                                                                {"collectedGemstonesLarge", run.gemstones[3]},
                                                                {"collectedGemstonesHuge", run.gemstones[4]},
                                                                {"pickaxeName", TopArmItem()}});
}
void MetriskAnalytics::TrackFishingTournamentEntry(FishingTournamentType cup) {
    MetriskReport("fishingTournamentEntry", {{"cup", cup}});
}
void MetriskAnalytics::TrackFishingTournamentReEntry(FishingTournamentType cup) {
    MetriskReport("fishingTournamentReEntry", {{"cup", cup}});
}
void MetriskAnalytics::TrackFishCaughtInCup(FishingTournamentType cup, bool validForTournament) {
    MetriskReport("fishCaughtInCup", {{"cup", cup}, {"validForTournament", validForTournament}});
}
void MetriskAnalytics::TrackPetAdventureClaimPrizes(const std::vector<std::pair<BlockType, int>>& prizes,
                                                    int extraItems) {
    Parameters parameters;
    for (const auto& [type, amount] : prizes) parameters.emplace_back(std::string(NameOf(type)), amount);
    if (extraItems > 0) parameters.emplace_back("extraItems", extraItems);
    MetriskReport("petAdventureClaimPrizes", std::move(parameters));
}
void MetriskAnalytics::TrackButterfly(std::string_view action, BlockType butterfly, ItemRollValuation rarity,
                                      int phase) {
    Parameters parameters{{"action", action}};
    AddUnless(parameters, -1, "phaseIndex", phase);
    parameters.emplace_back("butterflyName", butterfly);
    parameters.emplace_back("rarity", rarity);
    MetriskReport("butterfly", std::move(parameters));
}

// ------------------------------------------------------------------------------------------------ card game

void MetriskAnalytics::TrackCardGameOpenCardPack(CardPackType pack) {
    MetriskReport("cardGameOpenCardPack", {{"cardPackType", pack}});
}
void MetriskAnalytics::TrackCardGameUnlockCardBack(CardBacks back) {
    MetriskReport("cardGameUnlockCardBack", {{"cardBack", back}});
}
void MetriskAnalytics::TrackCardGameDustCard(const CollectionCardData& card, int dust) {
    MetriskReport("cardGameDustCard",
                  {{"card", CardName(card.cardType)}, {"cardVariant", card.variant}, {"dust", dust}});
}
void MetriskAnalytics::TrackCardGameCraftCard(const CollectionCardData& card, int dust) {
    MetriskReport("cardGameCraftCard",
                  {{"card", CardName(card.cardType)}, {"cardVariant", card.variant}, {"dust", dust}});
}
void MetriskAnalytics::TrackCardGamePVPStart(MultiplayerMinigameType game, bool playerStarts) {
    MetriskReport("cardGamePVPStart", {{"gameType", game}, {"playerStarts", playerStarts}});
}
void MetriskAnalytics::TrackCardGamePVPEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon) {
    MetriskReport("cardGamePVPEnd", {{"gameType", game}, {"exitReason", exitReason}, {"playerWon", playerWon}});
}
void MetriskAnalytics::TrackCardGamePVPRematch(MultiplayerMinigameType game, std::string_view rematch) {
    MetriskReport("cardGamePVPRematch", {{"gameType", game}, {"rematch", rematch}});
}
void MetriskAnalytics::TrackCardGameTournamentStart(MultiplayerMinigameType game, bool playerStarts, CardLeagues league,
                                                    PlayerRanks rank, int streak) {
    MetriskReport(
        "cardGameTournamentStart",
        {{"gameType", game}, {"playerStarts", playerStarts}, {"league", league}, {"rank", rank}, {"streak", streak}});
}
void MetriskAnalytics::TrackCardGameTournamentEnd(MultiplayerMinigameType game, std::string_view exitReason,
                                                  bool playerWon, CardLeagues league, PlayerRanks rank, int gamePoints,
                                                  int streak) {
    MetriskReport("cardGameTournamentEnd", {{"gameType", game},
                                            {"exitReason", exitReason},
                                            {"playerWon", playerWon},
                                            {"league", league},
                                            {"rank", rank},
                                            {"gamePoints", gamePoints},
                                            {"streak", streak}});
}
void MetriskAnalytics::TrackCardGameTournamentLeft(MultiplayerMinigameType game, int streak) {
    MetriskReport("cardGameTournamentEnd",
                  {{"gameType", game}, {"exitReason", "LocalPlayerLeft"}, {"playerWon", false}, {"streak", streak}});
}
void MetriskAnalytics::TrackCardGameDeckEdit(std::string_view deckType) {
    MetriskReport("cardGameDeckEdit", {{"deckType", deckType}});
}
void MetriskAnalytics::TrackCardGameSearchingOpponent(CardLeagues league) {
    MetriskReport("cardGameSearchingOpponent", {{"league", league}});
}
void MetriskAnalytics::TrackCardGameCancelSearchingOpponent(CardLeagues league) {
    MetriskReport("cardGameCancelSearchingOpponent", {{"league", league}});
}
void MetriskAnalytics::TrackCardGameTournamentClaimPrizes(const std::vector<CollectableData>& rewards) {
    Parameters parameters;
    for (const CollectableData& each : rewards)
        parameters.emplace_back(std::string(NameOf(each.blockType)), std::int32_t(each.amount));
    MetriskReport("cardGameTournamentClaimPrizes", std::move(parameters));
}
void MetriskAnalytics::TrackCardGameTournamentLeagueChange(CardLeagues from, CardLeagues to) {
    MetriskReport("cardGameTournamentLeagueChange", {{"change", to > from ? "promotion" : "demotion"}, {"league", to}});
}

// ------------------------------------------------------------------------------------------------ clans and quests

void MetriskAnalytics::TrackClanDonate(int gems, int clanLevel) {
    MetriskReport("clanDonate", {{"gemsUsed", gems}, {"clanLevel", clanLevel}});
}
void MetriskAnalytics::TrackClanReputationLevelUP(int gems, int reputationLevel) {
    MetriskReport("clanReputationLevelUP", {{"gemsUsed", gems}, {"reputationLevel", reputationLevel}});
}
void MetriskAnalytics::TrackClanJoin(int clanLevel) { MetriskReport("clanJoin", {{"clanLevel", clanLevel}}); }
void MetriskAnalytics::TrackClanLeave(std::string_view method) { MetriskReport("clanLeave", {{"method", method}}); }
void MetriskAnalytics::TrackBestSetSubmit(std::string_view method, std::string_view theme) {
    MetriskReport("bestSetSubmit", {{"method", method}, {"theme", theme}});
}
void MetriskAnalytics::TrackBestSetVote() { MetriskReport("bestSetVote"); }

namespace {
void AddPrizes(Parameters& parameters, const DailyQuest& quest, bool withVip) {
    const DailyQuestStep* step = quest.Step() ? quest.Step() : quest.steps.empty() ? nullptr : &quest.steps.back();
    if (!step) return;
    const int amount = step->prizeAmounts.empty() ? 0 : step->prizeAmounts.front();
    if (step->prizeItemType == PrizeType::GEM) parameters.emplace_back("gemsGained", amount);
    parameters.emplace_back("xpGained", step->xpGiven);
    if (step->prizeItemType == PrizeType::REDIDORE) parameters.emplace_back("rediDoresGained", amount);
    if (step->prizeItemType == PrizeType::VIP && withVip) parameters.emplace_back("vipDaysGained", amount);
}
}  // namespace

void MetriskAnalytics::TrackTutorialQuestCompleted(const DailyQuest& quest) {
    Parameters parameters{{"id", quest.ID}};
    AddPrizes(parameters, quest, false);
    MetriskReport("tutorialQuestCompleted", std::move(parameters));
    if (quest.ID == "Tutorial6") TrackMilestone(Milestone::BuySeedsQuestDone);
}
void MetriskAnalytics::TrackDailyQuests(std::string_view action, const DailyQuest& quest) {
    Parameters parameters{{"action", action}, {"id", quest.ID}};
    if (action == "completed") AddPrizes(parameters, quest, true);
    MetriskReport("dailyQuests", std::move(parameters));
    if (StatisticOf(StatisticsKey::QuestsCompleted) == 5) TrackMilestone(Milestone::Finished5DailyQuests);
}
void MetriskAnalytics::TrackClanQuests(std::string_view action, const DailyQuest& quest) {
    Parameters parameters{{"action", action}, {"id", quest.ID}};
    if (action == "completed") AddPrizes(parameters, quest, false);
    MetriskReport("clanQuests", std::move(parameters));
}
void MetriskAnalytics::TrackQuest(std::string_view questGiver, int phase, std::string_view action, int xpGained,
                                  int gemsGained) {
    Parameters parameters{{"action", action}, {"id", questGiver}, {"phaseIndex", phase}, {"xpGained", xpGained}};
    AddUnless(parameters, 0, "gemsGained", gemsGained);
    MetriskReport("quest", std::move(parameters));
}
void MetriskAnalytics::TrackAchievement(std::string_view action, Achievement achievement, int stars,
                                        const AchievementReward& reward) {
    Parameters parameters{{"action", action}, {"name", achievement}, {"stars", stars}, {"xpGained", reward.xpGiven}};
    switch (reward.itemRewardType.IsNone() ? reward.type : AchievementRewardType::Item) {
        case AchievementRewardType::Gem: parameters.emplace_back("gemsGained", reward.amount); break;
        case AchievementRewardType::VIP: parameters.emplace_back("VIPDaysGained", reward.amount); break;
        case AchievementRewardType::Item: parameters.emplace_back("itemGained", reward.itemRewardType.blockType); break;
        case AchievementRewardType::RediDore: parameters.emplace_back("bytecoinsGained", reward.amount); break;
        case AchievementRewardType::XP: break;
    }
    MetriskReport("achievement", std::move(parameters));
}

// ------------------------------------------------------------------------------------------------ machines and perks

void MetriskAnalytics::TrackPotion(std::string_view action, BlockType potion, int gems) {
    Parameters parameters{{"action", action}, {"potionType", potion}};
    AddUnless(parameters, 0, "gemsUsed", gems);
    MetriskReport("potion", std::move(parameters));
}
void MetriskAnalytics::TrackColorOMat(std::string_view action, BlockType item, int gems) {
    MetriskReport("colorOMat", {{"action", action}, {"blockType", item}, {"gemsUsed", gems}});
}
void MetriskAnalytics::TrackFAMFood(std::string_view action, BlockType food, int gems) {
    Parameters parameters{{"action", action}, {"famFoodType", food}};
    AddUnless(parameters, 0, "gemsUsed", gems);
    MetriskReport("famFood", std::move(parameters));
}
void MetriskAnalytics::TrackFAMEvolve(std::string_view action, BlockType familiar, int gems) {
    MetriskReport("famEvolve", {{"action", action}, {"famType", familiar}, {"gemsUsed", gems}});
}
void MetriskAnalytics::TrackPlayerPerks(std::string_view action, int slot, int slots, PerksType perk) {
    MetriskReport("playerPerks",
                  {{"action", action}, {"perkPlacement", slot}, {"availablePerkSpots", slots}, {"perkName", perk}});
    if (action == "add") TrackMilestone(Milestone::FirstPerkSet);
}

// ------------------------------------------------------------------------------------------------ worlds and people

void MetriskAnalytics::TrackLeaveVantoraStation() { MetriskReport("leaveVantoraStation"); }
void MetriskAnalytics::TrackWorldWarp(std::string_view method) { MetriskReport("worldWarp", {{"method", method}}); }
void MetriskAnalytics::TrackWorldFavorite(std::string_view action) {
    MetriskReport("worldFavorite", {{"action", action}});
}
void MetriskAnalytics::TrackRateWorld(std::string_view worldName) {
    MetriskReport("rateWorld", {{"worldName", worldName}});
}
void MetriskAnalytics::TrackFriends(std::string_view action) { MetriskReport("friends", {{"action", action}}); }
void MetriskAnalytics::TrackSettingsChange(std::string_view name, std::string_view value) {
    MetriskReport("settingsChange", {{"name", name}, {"value", value}});
}
void MetriskAnalytics::TrackLanguageChange(int languageSelection, bool atWelcomeScene) {
    MetriskReport("languageChange", {{"language", TextManager::LanguageSelection(languageSelection)},
                                     {"atWelcomeScene", atWelcomeScene ? "True" : "False"}});
}
void MetriskAnalytics::TrackFTUEButtonChoice(std::string_view screen, std::string_view choice) {
    MetriskReport("ftueButtonChoice", {{"name", screen}, {"buttonChoice", choice}});
}
void MetriskAnalytics::TrackNewPlayer(bool isNewInstall) { MetriskReport("newPlayer", {{"newUser", isNewInstall}}); }
void MetriskAnalytics::TrackShowRewardedAdsRequest(AdType type, bool isReady) {
    MetriskReport("showRewardedAdsRequest", {{"isReady", isReady}, {"adType", type}});
}
void MetriskAnalytics::TrackAdsShowResult(std::string_view result) {
    MetriskReport("adsShowResult", {{"result", result}});
}
