// New records, and the documents that fill them.
#include "player/record/PlayerData.h"

#include "config/Avatar.h"
#include "config/CommonValues.h"
#include "config/Economy.h"
#include "config/Geometry.h"
#include "config/Limits.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/AvatarLook.h"
#include "config/rules/PlayerRules.h"
#include "data/InventorySlotUpgrades.h"
#include "net/bson/BSONFields.h"
#include "net/bson/SimpleBSON.h"
#include "net/transport/BrindleTime.h"
#include "player/record/InventoryDataFactory.h"
#include "player/record/PlayerFaceData.h"
#include "player/record/PlayerPresenter.h"
#include "player/record/RecordValues.h"

namespace {
// Stands in until a client sets its own presenter, so callers can call Current() without asking
// first.
PlayerPresenter nobody;
// A bare pointer that owns nothing: whoever sets a presenter keeps it alive until another one
// takes its place.
PlayerPresenter* current = &nobody;

using Kind = BSONValue::ValueType;
// Some keys count only with a value of the right kind.
template <class T>
void ReadIf(Kind kind, const BSONObject& document, const char* key, T& field) {
    // An absent key and a value of another kind are treated alike: the field keeps what it had.
    const BSONValue* value = document.Find(key);
    if (value && value->valueType() == kind) BSONFields::Reading(document)(key, field);
}
// Asks for the ticks whatever kind the value has; only an absent key leaves the field as it was.
void ReadTime(const BSONObject& document, const char* key, DateTime& field) {
    if (const BSONValue* ticks = document.Find(key)) field = TimeOfTicks(ticks->int64Value());
}
// Stricter than ReadTime: ticks stored as another kind count as absent, and the old time stays.
void ReadTimeIfInt64(const BSONObject& document, const char* key, DateTime& field) {
    const BSONValue* ticks = document.Find(key);
    if (ticks && ticks->valueType() == Kind::Int64) field = TimeOfTicks(ticks->int64Value());
}

// These choose pictures and rows of tables. What this client doesn't know, it doesn't show.
void FitLookToTables(PlayerData& player) {
    // Female is the one value that is kept as such; each other number, known or not, ends as Male.
    if (player.gender != Gender::Female) player.gender = Gender::Male;
    if (player.playerCostumeType != PlayerCostumeType::Werewolf) player.playerCostumeType = PlayerCostumeType::None;
    if (!IsBlockType(int(player.familiarBlockType))) player.familiarBlockType = BlockType::None;
    if (!IsBlockType(player.playerBuffType)) player.SetPlayerBuffType(nullptr, 0);
    player.defaultFaceAnimationIndex = FitFaceIndex(player.defaultFaceAnimationIndex);
    // Judged against the items worn, so the spots must be filled in before this function runs.
    player.skinColorIndex = FitSkinColorIndex(player.skinColorIndex, player.hotSpotsBlockTypes);
}
}  // namespace

PlayerPresenter& PlayerPresenter::Current() { return *current; }
void PlayerPresenter::SetCurrent(PlayerPresenter* presenter) { current = presenter ? presenter : &nobody; }

// A record with no document behind it. The clock is read once, so that the four times start
// exactly equal, and the additional ad bonus counts as taken already.
PlayerData::PlayerData() {
    InitValues();
    const DateTime now = BrindleTime::Get();
    nextNormalDailyBonusClaimTime = nextVIPDailyBonusClaimTime = now;
    nextDailyAdsRefreshTime = nextDailyPvpRewardsRefreshTime = now;
    hasClaimedAdditionalAdBasedDailyBonus = true;
}

// An empty document leaves the starting values alone. Unlike the constructor above, this one sets
// no claim time to the present moment.
PlayerData::PlayerData(std::span<const std::uint8_t> playerDocument, bool remote) {
    InitValues();
    if (!playerDocument.empty()) InitFromBBSONBinary(playerDocument, remote);
}

PlayerData::~PlayerData() = default;

// What the designers' tables may have changed.
void PlayerData::InitValues() {
    // Has to run before a document is read; afterwards it would overwrite the gems, slots, zoom
    // and colours that came with it.
    cameraZoomValue = ConfigData::defaultCameraZoomPercentage;
    gems = ConfigData::newPlayerGemsAmount;
    inventorySlots = InventorySlotUpgrades::GetSlotCountAtStart();
    health = ConfigData::playerHitPoints;
    skinColorIndex = skinColorIndexBeforeOverride = ConfigData::defaultSkinColorIndex;
    hotSpotsBlockTypes = DefaultLook();
}

// The look comes first because ReadOwnPlayer builds on it: CheckSkinColors there tests the colours
// against the spots that ReadLook has put on. A remote player's record stops after the look, so
// its holdings, quests and settings keep their starting values.
void PlayerData::InitFromBBSONBinary(std::span<const std::uint8_t> playerDocument, bool remote) {
    const BSONObject document = SimpleBSON::Load(playerDocument);
    ReadLook(document);
    if (!remote) ReadOwnPlayer(document);
}

// What everybody may know of a player.
void PlayerData::ReadLook(const BSONObject& document) {
    BSONFields read = BSONFields::Reading(document);
    // These three arrive as plain numbers and go through local lists, since their fields have
    // another shape: spots, an array of fixed size, and a list of PerksType.
    std::vector<std::int32_t> worn, statistics, perks;
    read("spots", worn)("fam", familiarBlockType)("pCosT", playerCostumeType);
    SetHotSpotsViaIntList(worn);
    ReadTime(document, "pCosET", playerCostumeEndTime);
    read("famName", familiarName)("isFamMaxLvl", isFamiliarMaxLevel)("faceAnim", defaultFaceAnimationIndex);
    read("skin", skinColorIndex)("gender", gender)("countryCode", countryCode);
    ReadTime(document, "accountAge", accountAge);
    ReadTime(document, "VIPendTime", vipEndTime);
    ReadIf(Kind::Int32, document, "playerAdminStatusKey", playerAdminStatus);
    ReadIf(Kind::Boolean, document, "pT", isTrustedPlayer);
    ReadIf(Kind::Boolean, document, "showOnlineStatus", showOnlineStatus);
    ReadIf(Kind::Boolean, document, "showLocation", showLocation);
    read("experienceAmount", experienceAmount)("xpAmount", xpAmount)("statistics", statistics);
    // Levels are not taken from the document but worked out from the amounts. Without the amount's
    // key the level is left as it was, not worked out again.
    if (document.ContainsKey("experienceAmount")) experienceLevel = ConfigData::GetExperienceLevel(experienceAmount);
    if (document.ContainsKey("xpAmount")) xpLevel = ConfigData::GetXPLevel(xpAmount);
    // The lengths may differ. Surplus numbers are ignored, and a short list replaces just the
    // front: three numbers change entries 0 to 2 and leave the others.
    std::copy_n(statistics.begin(), std::min(statistics.size(), statisticsList.size()), statisticsList.begin());
    read("pEffs", passiveEffects)("ll", lastLevelClaim);
    ReadIf(Kind::Array, document, "aPk2", perks);
    // Emptied even if the document has no perks or holds them as another kind, so none remain from
    // before.
    activePerks.clear();
    for (const std::int32_t perk : perks) activePerks.push_back(PerksType(perk));
    // A buff counts only without a costume, and only if both its type and its end are there. The
    // costume is still the number as read: FitLookToTables has not yet turned unknown ones into
    // None.
    if (playerCostumeType == PlayerCostumeType::None && document.ContainsKey("bf") && document.ContainsKey("bfE")) {
        read("bf", playerBuffType);
        ReadTime(document, "bfE", playerBuffEndTime);
    }
    ReadClanDataFromBson(document);
    // Stays last, as it corrects the raw numbers that the lines above have put into the enum and
    // index fields.
    FitLookToTables(*this);
}

void PlayerData::ReadOwnPlayer(const BSONObject& document) {
    BSONFields read = BSONFields::Reading(document);
    read("tutorialState", tutorialState)("cameraZoomLevel", cameraZoomLevel)("cZV", cameraZoomValue);
    // Rests on ExtraFar being the lowest value and Near the highest. A level added outside that
    // pair would be turned into Far here.
    if (cameraZoomLevel < CameraZoomLevel::ExtraFar || cameraZoomLevel > CameraZoomLevel::Near)
        cameraZoomLevel = CameraZoomLevel::Far;
    // Replaces NaN and the infinities only; a finite zoom is taken as it is, however large.
    if (!std::isfinite(cameraZoomValue)) cameraZoomValue = ConfigData::defaultCameraZoomPercentage;
    ReadHoldings(document);
    ReadBonusTimes(document);
    read("nameChangeCounter", nameChangeCounter)("terms", optedToTerms);
    ReadActivities(document);
    ReadSeenVersions(document);
    ReadStaffModes(document);
    instructionState.ReadFromBSON(document);
    achievementState.ReadFromBSON(document);
    ReadQuests(document);
    ReadExpressions(document);
    read("tutorialQuestCompleteState", isTutorialQuestsCompleted);
    // The flag must have been read by now. LoadTutorialQuests may still set it itself, when it
    // finds no quest to go on with.
    if (!isTutorialQuestsCompleted) LoadTutorialQuests(document);
    ReadOffers(document);
    read("skinBO", skinColorIndexBeforeOverride);
    // Needs the colour read just above and the spots from ReadLook, so it can't move up.
    CheckSkinColors();
    ValidateWornItems();
    ValidatePlayerCostumeType();
    ReadCardCollectionDataFromBson(document);
}

// An inventory without these is no inventory: the read fails.
void PlayerData::ReadHoldings(const BSONObject& document) {
    gems = document["gems"].int32Value();
    // Sent as 32 bits and kept in 16, so the count has to stay within 32767.
    inventorySlots = std::int16_t(document["slots"].int32Value());
    InitInventoryFromBinary(document["inv"].binaryValue());
    // Unlike the three values above, the records are optional. Without them, or with another kind,
    // inventoryData is not touched.
    const BSONValue* records = document.Find("invData");
    if (records && records->valueType() == Kind::Object) InitInventoryDataFromBson(records->objectValue());
    // The document holds the belt item as one number, so the key is turned into an int for the
    // read and back again. The present item is the starting value.
    std::int32_t belt = InventoryKey::InventoryKeyToInt(beltItem1);
    BSONFields::Reading(document)("bcs", bc)("bs", bankSlots)("belt1", belt);
    beltItem1 = InventoryKey::IntToInventoryKey(belt);
}

void PlayerData::ReadBonusTimes(const BSONObject& document) {
    ReadTime(document, "normalClaimTime", lastNormalDailyBonusClaimTime);
    ReadTime(document, "vipClaimTime", lastVIPDailyBonusClaimTime);
    BSONFields::Reading(document)("hasClaimedAdditional", hasClaimedAdditionalAdBasedDailyBonus);
    ReadTimeIfInt64(document, "nextdailyBonusGiveAwayKey", nextDailyBonusGiveAwayClaimTime);
    ReadTimeIfInt64(document, "nCG", nextClanGemBonusGiveAwayClaimTime);
    ReadTimeIfInt64(document, "nextNormalDailyBonusClaimKey", nextNormalDailyBonusClaimTime);
    ReadTimeIfInt64(document, "nextVIPDailyBonusClaimKey", nextVIPDailyBonusClaimTime);
    ReadTimeIfInt64(document, "nextDailyAdsRefreshTimeKey", nextDailyAdsRefreshTime);
    ReadTimeIfInt64(document, "nextDailyPvpRewardsRefreshTimeKey", nextDailyPvpRewardsRefreshTime);
    ReadTimeIfInt64(document, "FPCKey", lastFreePrizeClaimTime);
    ReadTimeIfInt64(document, "WGtKey", nextWelcomeGiftClaimTime);
    ReadIf(Kind::Int32, document, "dPvP", dailyPvpRewards);
    ReadIf(Kind::Array, document, "wlA", worldLoadArgs);
    // Goes through a local variable so that a limit which has already passed never reaches the
    // record. At 12:00 a limit of 12:05 is taken, while one of 11:55 leaves
    // worldTimeLimitEndTimestamp as it was.
    DateTime timeLimit;
    ReadTimeIfInt64(document, "LW", timeLimit);
    if (timeLimit > BrindleTime::Get()) worldTimeLimitEndTimestamp = timeLimit;
}

void PlayerData::ReadStaffModes(const BSONObject& document) {
    BSONFields read = BSONFields::Reading(document);
    read("adminGhostModeKey", adminWantsToGoGhostMode)("adminUndercoverModeKey", adminWantsToGoUndercoverMode);
    // The two wishes above are filled in for everybody. For a player who isn't staff, the modes
    // below keep their values whatever the document says.
    if (!IsStaff()) return;
    // The name matters only while undercover, so it is left unread otherwise.
    if (adminWantsToGoUndercoverMode) read("adminUndercoverModeNameKey", adminsNameOnUndercoverMode);
    read("adminSummonModeKey", adminWantsToBeSummoned)("aIP", adminIsIgnoringPortals);
    read("aKT", adminIsShowingKickBanInfo)("adminNoobModeKey", adminWantsToGoNoobMode);
}

void PlayerData::ReadExpressions(const BSONObject& document) {
    BSONFields read = BSONFields::Reading(document);
    read("faceExpressionListIDKey", expressionSelectedList)("boughtExpressionsListKey", boughtExpressions);
    const auto most = std::size_t(ConfigData::maxFaceExpressionCount + ConfigData::maxBodyExpressionCount);
    // Cut before the check below, so an unknown number beyond the limit is dropped without costing
    // the player the whole list.
    if (expressionSelectedList.size() > most) expressionSelectedList.resize(most);
    // Known names run from 0 up to, but not including, END_OF_THE_ENUM. A single unknown one
    // empties the list instead of being taken out, which leads to the default list below.
    const auto isUnknown = [](std::int32_t name) { return name < 0 || name >= int(AnimationNames::END_OF_THE_ENUM); };
    if (std::ranges::any_of(expressionSelectedList, isUnknown)) expressionSelectedList.clear();
    ValidateExpressionListForClanMemberLevel();
    // Asked last, so that a list left empty by the document or by a step above gets the defaults.
    if (expressionSelectedList.empty()) CreateDefaultExpressionList(false);
}

// Colours that come with items go with them.
void PlayerData::CheckSkinColors() {
    skinColorIndex = FitSkinColorIndex(skinColorIndex, hotSpotsBlockTypes);
    // The colour to go back to must be allowed without the help of an item, hence the empty set of
    // spots.
    skinColorIndexBeforeOverride = FitSkinColorIndex(skinColorIndexBeforeOverride, {});
}

// ----------------------------------------------------------------------------------------------------------- inventory

// Six bytes an item: its key and its amount.
void PlayerData::InitInventoryFromBinary(std::span<const std::uint8_t> bytes) {
    // What was held before goes in each case, even if the bytes then turn out to be too few.
    inventory.Clear();
    constexpr std::size_t recordSize = 6;
    // Fewer than six bytes mean an empty inventory, not an error: the check at the end isn't
    // reached.
    if (bytes.size() < recordSize) return;
    ByteReader in(bytes);
    for (std::size_t i = 0; i < bytes.size() / recordSize; i++) {
        // The key is read in a statement of its own because C++ doesn't fix the order in which
        // arguments are evaluated. With both reads inside the call, the amount could be taken from
        // the key's bytes.
        const InventoryKey key = InventoryKey::IntToInventoryKey(in.Read<std::int32_t>());
        inventory.Set(key, in.Read<std::int16_t>());
    }
    // 12 bytes give two items and pass. 15 bytes give two items with three bytes left, which
    // throws; the two are in the inventory by then.
    if (in.Left() > 0) throw BSONError("the inventory ends within an item");
}

void PlayerData::InitInventoryDataFromBson(const BSONObject& records) {
    inventoryData.clear();
    // A record for which the factory returns nothing is skipped. The key comes from the block type
    // alone, so a later record of the same type takes the earlier one's place.
    for (int i = 0; i < records.Count(); i++)
        if (const InventoryRecord record = InventoryDataFactory::ReadFrom(records.At(i)))
            inventoryData[InventoryKey(record->blockType)] = record;
}

PlayerData::ItemDocument PlayerData::GetInventoryKeyAndAmountFromBSONBinary(std::span<const std::uint8_t> bytes) {
    const BSONObject document = SimpleBSON::Load(bytes);
    ItemDocument item{InventoryKey::IntToInventoryKey(document["ik"].int32Value()),
                      std::int16_t(document["amount"].int32Value())};
    const BSONValue* record = document.Find("invData");
    // Seeds carry no record, so one that came with a seed is ignored.
    if (!record || item.key.itemType == InventoryItemType::Seed) return item;
    // The type decides which class of record is made, and the document then fills it. A type
    // without such a class leaves the item without a record.
    item.record = InventoryDataFactory::SpawnDataClassForEnum(item.key.blockType);
    if (item.record) item.record->SetViaBSON(record->objectValue());
    return item;
}

void PlayerData::AddItemFromBSONBinary(std::span<const std::uint8_t> bytes) {
    ItemDocument item = GetInventoryKeyAndAmountFromBSONBinary(bytes);
    // An item that came without data gets a fresh record of its type, so that it doesn't enter the
    // inventory bare. For types that have none, the result stays empty.
    if (!item.record && item.key.itemType != InventoryItemType::Seed)
        item.record = InventoryDataFactory::SpawnDataClassForEnum(item.key.blockType);
    AddItemToInventory(item.key, item.amount, std::move(item.record));
}
// Only key and amount count here; a record in the document is read and then dropped.
void PlayerData::RemoveItemFromBSONBinary(std::span<const std::uint8_t> bytes) {
    const ItemDocument item = GetInventoryKeyAndAmountFromBSONBinary(bytes);
    RemoveItemsFromInventory(item.key, item.amount);
}
