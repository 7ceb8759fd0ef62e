// The events of the engine's service, except those of runs in special worlds.
#include "base/Settings.h"
#include "base/Text.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/PartnerServices.h"
#include "client/services/analytics/Ranges.h"
#include "client/session/HardReconnectReason.h"
#include "engine/device/Facts.h"
#include "model/config/Device.h"
#include "model/config/NpcTypes.h"
#include "model/config/PetTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/data/Recipes.h"
#include "model/data/RollDailyBonus.h"
#include "model/player/AchievementState.h"
#include "model/player/CollectionCardData.h"
#include "model/player/PlayerEnums.h"
#include "model/world/WorldEnums.h"

using Analytics::Amounts;
using Analytics::Send;

namespace {
constexpr const char *gem = "Gem", *items = "Items";

// Whether this is the first call with that key on this device.
bool IsFirstTime(const char* key) {
    Settings& settings = Settings::Device();
    if (settings.GetInt(key) != 0) return false;
    settings.SetInt(key, 1);
    settings.Save();
    return true;
}
bool IsNewInstall() { return Settings::Device().GetInt(ConfigData::newUserSaveKey) == 5; }
}  // namespace

namespace NimbusAnalyticsHelper {
// ------------------------------------------------------------------------------------------------ start and account

void TrackAppLaunch() { Send("appLaunch"); }
void TrackPlayerData() { Send("playerData"); }

void TrackLifeCycle(int days) {
    static constexpr Range ranges[] = {
        {1, "0"},           {4, "1-3"},         {8, "4-7"},          {15, "8-14"},        {31, "15-30"},
        {61, "31-60"},      {91, "61-90"},      {121, "91-120"},     {181, "121-180"},    {241, "181-240"},
        {301, "241-300"},   {361, "301-360"},   {421, "361-420"},    {481, "421-480"},    {541, "481-540"},
        {601, "541-600"},   {661, "601-660"},   {721, "661-720"},    {811, "721-810"},    {901, "811-900"},
        {991, "901-990"},   {1261, "991-1260"}, {1441, "1261-1440"}, {1621, "1441-1620"}, {1801, "1621-1800"},
        {2161, "1801-2160"}};
    Send("lifeCycle", {{days <= 180 ? "First" : days <= 720 ? "Second" : "Third", In(ranges, days, "2160+")}});
}
void TrackLanguageSetting(int languageSelection, bool showLoungeWorldInMainMenu) {
    Send("languageSetting", {{"LanguageSelection", TextManager::LanguageSelection(languageSelection)},
                             {"ShowLoungeWorldInMainMenu", showLoungeWorldInMainMenu}});
}
void TrackNewInstall(int memory) { Send("newInstall", {{"Memory", MemoryRange(memory)}}); }
void TrackOldUser() {
    if (IsNewInstall() && IsFirstTime(ConfigData::oldUserSaveKey))
        Send("oldUser", {{"Memory", MemoryRange(Device::MemoryInMegabytes())}});
}
void TrackVantoraStationFirstTime() {
    if (IsNewInstall() && IsFirstTime(ConfigData::firstTimeVantoraStationSaveKey)) Send("vantoraStationFirstTime");
}
void TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string& target) {
    if (IsNewInstall() && IsFirstTime(ConfigData::firstTimeAfterVantoraStationSaveKey))
        Send("goSomewhereFromVantoraStationFirstTime", {{"Target", target}});
    MetriskAnalytics::TrackLeaveVantoraStation();
}

void TrackGoIntoDynamicWorld(WorldType type) { Send("goIntoDynamicWorld", {{"WorldType", type}}); }
void TrackGoIntoWorldLockNormalWorld() { Send("goIntoWorldLockNormalWorld"); }
void TrackGoIntoSmallLockNormalWorld() { Send("goIntoSmallLockNormalWorld"); }
void TrackGoIntoEmptyNormalWorld() { Send("goIntoEmptyNormalWorld"); }

// ------------------------------------------------------------------------------------------------ broken sessions

namespace {
std::string KickErrorKey(int number) {
    static constexpr Range ranges[] = {{0, ""},       {10, "0-9"},   {20, "10-19"},
                                       {30, "20-29"}, {40, "30-39"}, {50, "40-49"}};
    return std::string("KickError") + In(ranges, number, "50-xx");
}
}  // namespace

void TrackAutoKickReason(HardReconnectReason reason, int reasonParam) {
    static constexpr Range ranges[] = {{0, ""}, {10, "0-9"}, {20, "10-19"}};
    Analytics::Parameters parameters{{std::string("Reason") + In(ranges, int(reason), "20-xx"), reason}};
    if (reasonParam >= 0) parameters.emplace_back(KickErrorKey(reasonParam), "R" + std::to_string(reasonParam));
    Send("autoKickReason", parameters);
}
void TrackAutoKickWorldKickReason(int reasonParam) {
    Send("autoKickWorldKickReason", {{KickErrorKey(reasonParam), "R" + std::to_string(reasonParam)}});
}
void TrackPacketError(const std::string& error) {
    const char* direction = Contains(error, "RECEIVE") ? "RECEIVE" : Contains(error, "SEND") ? "SEND" : "";
    Send("packetError", {{std::string("Reason") + direction, error}});
}

// ------------------------------------------------------------------------------------------------ quests, clans, pets

void TrackAchievementClaimed(Achievement achievement, int level) {
    Send("achievementClaimed", {{"NameAndLevel", std::string(NameOf(achievement)) + "_" + std::to_string(level)}});
}
void TrackTutorialQuestCompleted(std::string_view id) { Send("tutorialQuestCompleted", {{"ID", id}}); }
void TrackQuestCompleted(std::string_view questGiver) { Send("questCompleted", {{"Name", questGiver}}); }
void TrackDailyQuestCompleted(std::string_view name) { Send("dailyQuestCompleted", {{"Name", name}}); }
void TrackDailyQuestDiscarded(std::string_view name) { Send("dailyQuestDiscarded", {{"Name", name}}); }
void TrackClanQuestPersonalCompleted(std::string_view name) { Send("clanQuestPersonalCompleted", {{"Name", name}}); }
void TrackClanQuestPersonalDiscarded(std::string_view name) { Send("clanQuestPersonalDiscarded", {{"Name", name}}); }
void TrackClanCreate(ClanFaction faction) { Send("clanCreate", {{"ClanFaction", faction}}); }
void TrackClanTerminate() { Send("clanTerminate"); }
void TrackClanJoin(int clanLevel) {
    Send("clanJoin");
    MetriskAnalytics::TrackClanJoin(clanLevel);
    AttriqHelper::TrackClanJoin();
}
void TrackPetCreate(AIPetType type, Gender gender) {
    Send("petCreate", {{"PetType", type}, {"Gender", gender}});
    AttriqHelper::TrackPetCreate();
    ChatterlyHelper::TrackPetCreate();
}

// ------------------------------------------------------------------------------------------------ trading

void TrackTrade(std::string_view action, const std::vector<InventoryKey>& newItems,
                const std::vector<InventoryKey>& tradedItems, int addedRedidores, int givenRedidores) {
    Send("trade", {{"ActionType", action}});
    MetriskAnalytics::TrackTrade(action, newItems, tradedItems, addedRedidores, givenRedidores);
}
void TrackAuctionHouse(std::string_view action) { Send("auctionHouse", {{"ActionType", action}}); }
void TrackRecycler(std::string_view action) { Send("recycler", {{"ActionType", action}}); }

// ------------------------------------------------------------------------------------------------ shop and vendors

void TrackItemPackBought(std::string_view category, std::string_view pack, int price) {
    Send("itemPackBought", {{"ID", pack}, {std::string(category), pack}});
    MetriskAnalytics::TrackInAppPurchase(pack, category, 1, price, gem);
}
void TrackRediDorePackBought(std::string_view pack, int price) {
    Send("rediDorePackBought", {{"ID", pack}});
    MetriskAnalytics::TrackInAppPurchase(pack, "RediDoreAtShop", 1, price, gem);
}

namespace {
void TrackVendorPurchase(std::string_view id, VendorNPCCatalog catalog, int amount, const VendorPrice& price) {
    if (price.secondCurrency.empty())
        MetriskAnalytics::TrackInAppPurchase(id, NameOf(catalog), amount, price.price, price.currency);
    else
        MetriskAnalytics::TrackInAppPurchase(
            id, NameOf(catalog), amount,
            Amounts{{price.currency, price.price}, {price.secondCurrency, price.secondPrice}});
}
std::string SoldItem(VendorNPCCatalog catalog, InventoryKey item) {
    return Join({std::string(NameOf(catalog)), std::string(NameOf(item.blockType)), std::string(NameOf(item.itemType))},
                "_");
}
}  // namespace

void TrackVendorSoldItemBought(VendorNPCCatalog catalog, InventoryKey item, int amount, const VendorPrice& price) {
    Send("vendorSoldItemBought", {{"SoldItem", SoldItem(catalog, item)}});
    TrackVendorPurchase(NameOf(item.blockType), catalog, amount, price);
}
void TrackAltarItemCraft(VendorNPCCatalog catalog, InventoryKey item, int amount, const VendorPrice& price) {
    Send("altarItemCraft", {{"CraftItem", SoldItem(catalog, item)}});
    TrackVendorPurchase(NameOf(item.blockType), catalog, amount, price);
    MetriskAnalytics::TrackAltarCraft(NameOf(catalog), item.blockType);
}
void TrackVendorSoldCurrencyBought(VendorNPCCatalog catalog, Currency currency, int amount, const VendorPrice& price) {
    Send("vendorSoldCurrencyBought",
         {{"SoldCurrency",
           std::string(NameOf(catalog)) + "_" + std::string(NameOf(currency)) + " x " + std::to_string(amount)}});
    TrackVendorPurchase(NameOf(currency), catalog, amount, price);
}
void TrackWishingWellRoll(int prize) {
    Send("wishingWellRoll", {{"Prize", prize}});
    MetriskAnalytics::TrackWishingWellRoll(prize);
}

// ------------------------------------------------------------------------------------------------ machines

namespace {
template <class Requirement>
Amounts AmountsOf(const std::vector<Requirement>& requirements, Amounts amounts = {}) {
    for (const Requirement& each : requirements) {
        BlockType type;
        if constexpr (std::same_as<Requirement, RequiredItem>)
            type = each.itemType.blockType;
        else
            type = each.blockType;
        if (type != BlockType::None) amounts.emplace_back(NameOf(type), each.requiredAmount);
    }
    return amounts;
}

void TrackGear(const char* event, const char* parameter, BlockType gear, int amount,
               const std::vector<RequiredIngredient>& ingredients, int gems) {
    Send(event, {{parameter, gear}});
    if (ingredients.empty())
        MetriskAnalytics::TrackInAppPurchase(NameOf(gear), event, amount, gems, gem);
    else
        MetriskAnalytics::TrackInAppPurchase(NameOf(gear), event, amount, AmountsOf(ingredients, {{gem, gems}}));
}
}  // namespace

void TrackFishingGearCraft(BlockType gear, int amount, const std::vector<RequiredIngredient>& ingredients, int gems) {
    TrackGear("fishingGearCraft", "gearBlockType", gear, amount, ingredients, gems);
}
void TrackMiningGearCraft(BlockType gear, int amount, const std::vector<RequiredIngredient>& ingredients, int gems) {
    TrackGear("miningGearCraft", "gearBlockType", gear, amount, ingredients, gems);
}
void TrackFlyingMountCraft(BlockType mount, int amount, const std::vector<RequiredIngredient>& ingredients, int gems) {
    TrackGear("flyingMountCraft", "blockType", mount, amount, ingredients, gems);
}

void TrackPotionCraft(BlockType potion, const std::vector<RequiredItem>& requirements) {
    Send("potionCraft", {{"PotionType", potion}});
    MetriskAnalytics::TrackInAppPurchase(NameOf(potion), "potionCraft", 1, AmountsOf(requirements));
    MetriskAnalytics::TrackPotion("craft", potion, 0);
}
void TrackFAMFoodCraft(BlockType food, const std::vector<RequiredItem>& requirements) {
    Send("famFoodCraft", {{"FAMFoodType", food}});
    MetriskAnalytics::TrackInAppPurchase(NameOf(food), "famFoodCraft", 1, AmountsOf(requirements));
    MetriskAnalytics::TrackFAMFood("craft", food, 0);
}
void TrackFAMFoodBuy(BlockType food, int gemsCharged) {
    Send("famFoodBuy", {{"FAMFoodType", food}});
    MetriskAnalytics::TrackInAppPurchase(NameOf(food), "famFoodBuy", 1, gemsCharged, gem);
    MetriskAnalytics::TrackFAMFood("buy", food, gemsCharged);
}
void TrackColorOMatCraft(BlockType item, int amount, int gemsCharged) {
    Send("colorOMatCraft", {{"BlockType", item}});
    MetriskAnalytics::TrackInAppPurchase(NameOf(item), "colorOMatCraft", amount, gemsCharged, gem);
    MetriskAnalytics::TrackColorOMat("craft", item, gemsCharged);
}
void TrackColorOMatSkip(BlockType item, int amount, int gemsCharged) {
    Send("colorOMatSkip", {{"BlockType", item}});
    MetriskAnalytics::TrackInAppPurchase(NameOf(item), "colorOMatSkip", amount, gemsCharged, gem);
    MetriskAnalytics::TrackColorOMat("skip", item, gemsCharged);
}

// ------------------------------------------------------------------------------------------------ daily bonus

void TrackStartDailyBonusRegularRoll() { Send("startDailyBonusRegularRoll"); }
void TrackStartDailyBonusVIPRoll() { Send("startDailyBonusVIPRoll"); }
void TrackDailyBonusRegularRoll(DailyBonusRollId roll, int amount, bool isBonus) {
    Send("dailyBonusRegularRoll", {{"ID", roll}});
    MetriskAnalytics::TrackDailyRoll("regular", isBonus ? "bonus" : "daily", roll, amount);
}
void TrackDailyBonusVIPRoll(DailyBonusRollId roll, int amount) {
    Send("dailyBonusVIPRoll", {{"ID", roll}});
    MetriskAnalytics::TrackDailyRoll("VIP", "daily", roll, amount);
}

// ------------------------------------------------------------------------------------------------ real money

void TrackPurchaseFailed(const StoreProduct* product, std::string_view reason) {
    if (reason == "UserCancelled") return;
    const auto known = [&](std::string StoreProduct::*field, const char* missing) -> std::string {
        if (!product) return "ProductNull";
        return (product->*field).empty() ? missing : product->*field;
    };
    Send("purchaseFailed", {{"Reason", reason},
                            {"ProductType", known(&StoreProduct::type, "ProductDefinitionNull")},
                            {"PayoutDefinition", known(&StoreProduct::payout, "ProductDefinitionPayoutNull")},
                            {"ID", known(&StoreProduct::id, "ProductDefinitionNull")},
                            {"LocalizedPrice", known(&StoreProduct::localizedPrice, "ProductMetadataNull")},
                            {"StoreSpecificID", known(&StoreProduct::storeSpecificId, "ProductDefinitionNull")}});
}
void TrackPurchaseFailedByServer(std::string_view failType) {
    Send("purchaseFailedByServer", {{"FailType", failType}});
}

// ------------------------------------------------------------------------------------------------ card game

void TrackCardGameOpenCardPack(CardPackType pack) {
    Send("cardGameOpenCardPack", {{"cardPackType", pack}});
    MetriskAnalytics::TrackCardGameOpenCardPack(pack);
}
void TrackCardGameUnlockCardBack(CardBacks back) {
    Send("cardGameUnlockCardBack", {{"cardBack", back}});
    MetriskAnalytics::TrackCardGameUnlockCardBack(back);
}
void TrackCardGameDustCard(const CollectionCardData& card, int dust) {
    Send("cardGameDustCard", {{"card", CardName(card.cardType)}, {"cardVariant", card.variant}, {"dust", dust}});
    MetriskAnalytics::TrackCardGameDustCard(card, dust);
}
void TrackCardGameCraftCard(const CollectionCardData& card, int dust) {
    Send("cardGameCraftCard", {{"card", CardName(card.cardType)}, {"cardVariant", card.variant}, {"dust", dust}});
    MetriskAnalytics::TrackCardGameCraftCard(card, dust);
}
void TrackCardGamePVPStart(MultiplayerMinigameType game, bool playerStarts) {
    Send("cardGamePVPStart", {{"gameType", game}, {"playerStarts", playerStarts}});
    MetriskAnalytics::TrackCardGamePVPStart(game, playerStarts);
}
void TrackCardGamePVPEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon) {
    Send("cardGamePVPEnd", {{"gameType", game}, {"exitReason", exitReason}, {"playerWon", playerWon}});
    MetriskAnalytics::TrackCardGamePVPEnd(game, exitReason, playerWon);
}
// The service gets it under the name of a start, with the additional value "rematch".
void TrackCardGamePVPRematch(MultiplayerMinigameType game, std::string_view rematch) {
    Send("cardGamePVPStart", {{"gameType", game}, {"rematch", rematch}});
    MetriskAnalytics::TrackCardGamePVPRematch(game, rematch);
}
void TrackCardGameTournamentStart(MultiplayerMinigameType game, bool playerStarts, CardLeagues league, PlayerRanks rank,
                                  int streak) {
    Send("cardGameTournamentStart", {{"gameType", game}, {"playerStarts", playerStarts}});
    MetriskAnalytics::TrackCardGameTournamentStart(game, playerStarts, league, rank, streak);
}
void TrackCardGameTournamentEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon,
                                CardLeagues league, PlayerRanks rank, int gamePoints, int streak) {
    Send("cardGameTournamentEnd", {{"gameType", game}, {"exitReason", exitReason}, {"playerWon", playerWon}});
    MetriskAnalytics::TrackCardGameTournamentEnd(game, exitReason, playerWon, league, rank, gamePoints, streak);
}
void TrackCardGameTournamentLeft(MultiplayerMinigameType game, int streak) {
    Send("cardGameTournamentEnd", {{"gameType", game}, {"exitReason", "LocalPlayerLeft"}, {"playerWon", false}});
    MetriskAnalytics::TrackCardGameTournamentLeft(game, streak);
}

// ------------------------------------------------------------------------------------------------ rewarded videos

void TrackShowRewardedAdsRequest(AdType type, bool isReady) {
    Send("showRewardedAdsRequest", {{"AdType", type}, {"IsReady", isReady}});
    MetriskAnalytics::TrackShowRewardedAdsRequest(type, isReady);
}
void TrackAdsShowResult(std::string_view result) {
    Send("adsShowResult", {{"Result", result}});
    MetriskAnalytics::TrackAdsShowResult(result);
}
}  // namespace NimbusAnalyticsHelper
