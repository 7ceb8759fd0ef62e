// New records, and the documents that fill them.
#include "model/player/PlayerData.h"

#include "model/bson/BSONFields.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Economy.h"
#include "model/config/Geometry.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerFaceData.h"
#include "model/player/RecordValues.h"
#include "model/player/SilentPlayerPresenter.h"
#include "model/transport/BrindleTime.h"

namespace {
SilentPlayerPresenter nobody;
PlayerPresenter* current = &nobody;

using Kind = BSONValue::ValueType;

// Times are stored as numbers. LongTime ignores those that don't have 64 bits.
void Time(BSONFields& fields, const char* key, DateTime& time) {
    std::int64_t ticks = time.ticks;
    fields(key, ticks);
    time = TimeOfTicks(ticks);
}
void LongTime(BSONFields& fields, const char* key, DateTime& time) {
    std::int64_t ticks = time.ticks;
    fields.OfKind(Kind::Int64, key, ticks);
    time = TimeOfTicks(ticks);
}

template <class List>
std::vector<std::int32_t> NumbersOf(const List& list) {
    std::vector<std::int32_t> numbers;
    for (const auto entry : list) numbers.push_back(std::int32_t(entry));
    return numbers;
}

// These values select pictures and rows of tables. Unknown ones are replaced by defaults.
void FitLookToTables(PlayerData& player) {
    if (player.gender != Gender::Female) player.gender = Gender::Male;
    if (player.playerCostumeType != PlayerCostumeType::Werewolf) player.playerCostumeType = PlayerCostumeType::None;
    if (!IsBlockType(int(player.familiarBlockType))) player.familiarBlockType = BlockType::None;
    if (!IsBlockType(player.playerBuffType)) player.SetPlayerBuffType(nullptr, 0);
    player.defaultFaceAnimationIndex = FitFaceIndex(player.defaultFaceAnimationIndex);
    player.skinColorIndex = FitSkinColorIndex(player.skinColorIndex, player.hotSpotsBlockTypes);
}
}  // namespace

PlayerPresenter& PlayerPresenter::Current() { return *current; }
void PlayerPresenter::SetCurrent(PlayerPresenter* presenter) { current = presenter ? presenter : &nobody; }

PlayerData::PlayerData() {
    InitValues();
    const DateTime now = BrindleTime::Get();
    nextNormalDailyBonusClaimTime = nextVIPDailyBonusClaimTime = now;
    nextDailyAdsRefreshTime = nextDailyPvpRewardsRefreshTime = now;
    hasClaimedAdditionalAdBasedDailyBonus = true;
}

PlayerData::PlayerData(std::span<const std::uint8_t> playerDocument, bool remote) {
    InitValues();
    if (!playerDocument.empty()) InitFromBBSONBinary(playerDocument, remote);
}

PlayerData::~PlayerData() = default;

// Initial values that may come from the designers' tables.
void PlayerData::InitValues() {
    cameraZoomValue = ConfigData::defaultCameraZoomPercentage;
    gems = ConfigData::newPlayerGemsAmount;
    inventorySlots = InventorySlotUpgrades::GetSlotCountAtStart();
    health = ConfigData::playerHitPoints;
    skinColorIndex = skinColorIndexBeforeOverride = ConfigData::defaultSkinColorIndex;
    hotSpotsBlockTypes = DefaultLook();
}

void PlayerData::InitFromBBSONBinary(std::span<const std::uint8_t> playerDocument, bool remote) {
    BSONFields fields = BSONFields::Reading(SimpleBSON::Load(playerDocument));
    LookFields(fields);
    FitLookToTables(*this);
    if (!remote) OwnFields(fields);
}

BSONObject PlayerData::GetAsBSON() const {
    BSONObject document;
    BSONFields fields = BSONFields::Writing(document);
    auto* self = const_cast<PlayerData*>(this);  // writing changes nothing
    self->LookFields(fields);
    self->OwnFields(fields);
    return document;
}

// What other players can see, too.
void PlayerData::LookFields(BSONFields& fields) {
    std::vector<std::int32_t> worn = NumbersOf(hotSpotsBlockTypes), statistics = NumbersOf(statisticsList),
                              perks = NumbersOf(activePerks);
    fields("spots", worn)("fam", familiarBlockType)("pCosT", playerCostumeType);
    SetHotSpotsViaIntList(worn);
    Time(fields, "pCosET", playerCostumeEndTime);
    fields("famName", familiarName)("isFamMaxLvl", isFamiliarMaxLevel)("faceAnim", defaultFaceAnimationIndex);
    fields("skin", skinColorIndex)("gender", gender)("countryCode", countryCode);
    Time(fields, "accountAge", accountAge);
    Time(fields, "VIPendTime", vipEndTime);
    fields.OfKind(Kind::Int32, "playerAdminStatusKey", playerAdminStatus);
    fields.OfKind(Kind::Boolean, "pT", isTrustedPlayer);
    fields.OfKind(Kind::Boolean, "showOnlineStatus", showOnlineStatus);
    fields.OfKind(Kind::Boolean, "showLocation", showLocation);
    fields("experienceAmount", experienceAmount)("xpAmount", xpAmount)("statistics", statistics);
    const bool reads = fields.IsReading();  // writing changes nothing
    if (reads && fields.Have({"experienceAmount"})) experienceLevel = ConfigData::GetExperienceLevel(experienceAmount);
    if (reads && fields.Have({"xpAmount"})) xpLevel = ConfigData::GetXPLevel(xpAmount);
    std::copy_n(statistics.begin(), std::min(statistics.size(), statisticsList.size()), statisticsList.begin());
    fields("pEffs", passiveEffects)("ll", lastLevelClaim);
    fields.OfKind(Kind::Array, "aPk2", perks);
    activePerks.clear();
    for (const std::int32_t perk : perks) activePerks.push_back(PerksType(perk));
    const bool mayHaveBuff = playerCostumeType == PlayerCostumeType::None || !reads;
    if (mayHaveBuff && fields.Have({"bf", "bfE"})) {
        fields("bf", playerBuffType);
        Time(fields, "bfE", playerBuffEndTime);
    }
    ClanFields(fields);
}

void PlayerData::OwnFields(BSONFields& fields) {
    fields("tutorialState", tutorialState)("cameraZoomLevel", cameraZoomLevel)("cZV", cameraZoomValue);
    if (cameraZoomLevel < CameraZoomLevel::ExtraFar || cameraZoomLevel > CameraZoomLevel::Near)
        cameraZoomLevel = CameraZoomLevel::Far;
    if (!std::isfinite(cameraZoomValue)) cameraZoomValue = ConfigData::defaultCameraZoomPercentage;
    HoldingFields(fields);
    BonusTimeFields(fields);
    fields("nameChangeCounter", nameChangeCounter)("terms", optedToTerms);
    ActivityFields(fields);
    SeenVersionFields(fields);
    StaffModeFields(fields);
    instructionState.Fields(fields);
    achievementState.Fields(fields);
    QuestFields(fields);
    ExpressionFields(fields);
    fields("tutorialQuestCompleteState", isTutorialQuestsCompleted);
    if (!isTutorialQuestsCompleted) TutorialQuestFields(fields);
    OfferFields(fields);
    fields("skinBO", skinColorIndexBeforeOverride);
    if (fields.IsReading()) {
        CheckSkinColors();
        ValidateWornItems();
        ValidatePlayerCostumeType();
    }
    CardFields(fields);
}

// Reading fails without the first three.
void PlayerData::HoldingFields(BSONFields& fields) {
    if (!fields.Have({"gems", "slots", "inv"})) throw BSONError("the player has no inventory");
    ByteArray stacks = GetInventoryAsBinary();
    std::int32_t belt = InventoryKey::InventoryKeyToInt(beltItem1);
    fields("gems", gems)("slots", inventorySlots)("inv", stacks)("bcs", bc)("bs", bankSlots)("belt1", belt);
    beltItem1 = InventoryKey::IntToInventoryKey(belt);
    if (!fields.IsReading()) {
        BSONObject records;
        for (const auto& [key, record] : inventoryData)
            records.Set(std::to_string(InventoryKey::InventoryKeyToInt(key)), record->GetAsBSON());
        fields.Document().Set("invData", records);
        return;
    }
    InitInventoryFromBinary(stacks);
    const BSONValue* records = fields.Document().Find("invData");
    if (records && records->valueType() == Kind::Object) InitInventoryDataFromBson(records->objectValue());
}

void PlayerData::BonusTimeFields(BSONFields& fields) {
    Time(fields, "normalClaimTime", lastNormalDailyBonusClaimTime);
    Time(fields, "vipClaimTime", lastVIPDailyBonusClaimTime);
    fields("hasClaimedAdditional", hasClaimedAdditionalAdBasedDailyBonus);
    LongTime(fields, "nextdailyBonusGiveAwayKey", nextDailyBonusGiveAwayClaimTime);
    LongTime(fields, "nCG", nextClanGemBonusGiveAwayClaimTime);
    LongTime(fields, "nextNormalDailyBonusClaimKey", nextNormalDailyBonusClaimTime);
    LongTime(fields, "nextVIPDailyBonusClaimKey", nextVIPDailyBonusClaimTime);
    LongTime(fields, "nextDailyAdsRefreshTimeKey", nextDailyAdsRefreshTime);
    LongTime(fields, "nextDailyPvpRewardsRefreshTimeKey", nextDailyPvpRewardsRefreshTime);
    LongTime(fields, "FPCKey", lastFreePrizeClaimTime);
    LongTime(fields, "WGtKey", nextWelcomeGiftClaimTime);
    fields.OfKind(Kind::Int32, "dPvP", dailyPvpRewards);
    fields.OfKind(Kind::Array, "wlA", worldLoadArgs);
    DateTime timeLimit = worldTimeLimitEndTimestamp;
    LongTime(fields, "LW", timeLimit);
    if (timeLimit > BrindleTime::Get()) worldTimeLimitEndTimestamp = timeLimit;
}

void PlayerData::StaffModeFields(BSONFields& fields) {
    fields("adminGhostModeKey", adminWantsToGoGhostMode)("adminUndercoverModeKey", adminWantsToGoUndercoverMode);
    if (!IsStaff()) return;
    if (adminWantsToGoUndercoverMode) fields("adminUndercoverModeNameKey", adminsNameOnUndercoverMode);
    fields("adminSummonModeKey", adminWantsToBeSummoned)("aIP", adminIsIgnoringPortals);
    fields("aKT", adminIsShowingKickBanInfo)("adminNoobModeKey", adminWantsToGoNoobMode);
}

void PlayerData::ExpressionFields(BSONFields& fields) {
    fields("faceExpressionListIDKey", expressionSelectedList)("boughtExpressionsListKey", boughtExpressions);
    if (!fields.IsReading()) return;
    const auto most = std::size_t(ConfigData::maxFaceExpressionCount + ConfigData::maxBodyExpressionCount);
    if (expressionSelectedList.size() > most) expressionSelectedList.resize(most);
    ValidateExpressionListForClanMemberLevel();
    if (expressionSelectedList.empty()) CreateDefaultExpressionList(false);
}

// Removes skin colours whose items are no longer worn.
void PlayerData::CheckSkinColors() {
    skinColorIndex = FitSkinColorIndex(skinColorIndex, hotSpotsBlockTypes);
    skinColorIndexBeforeOverride = FitSkinColorIndex(skinColorIndexBeforeOverride, {});
}

// ----------------------------------------------------------------------------------------------------------- inventory

// Six bytes per item: its key and its amount.
void PlayerData::InitInventoryFromBinary(std::span<const std::uint8_t> bytes) {
    inventory.Clear();
    constexpr std::size_t recordSize = 6;
    if (bytes.size() < recordSize) return;
    ByteReader in(bytes);
    for (std::size_t i = 0; i < bytes.size() / recordSize; i++) {
        const InventoryKey key = InventoryKey::IntToInventoryKey(in.Read<std::int32_t>());
        inventory.Set(key, in.Read<std::int16_t>());
    }
    if (in.Left() > 0) throw BSONError("the inventory ends in the middle of an item");
}
ByteArray PlayerData::GetInventoryAsBinary() const {
    ByteArray bytes;
    for (const Inventory::Slot& slot : inventory.Slots()) {
        Append(bytes, InventoryKey::InventoryKeyToInt(slot.key));
        Append(bytes, slot.amount);
    }
    return bytes;
}

void PlayerData::InitInventoryDataFromBson(const BSONObject& records) {
    inventoryData.clear();
    for (int i = 0; i < records.Count(); i++)
        if (const InventoryRecord record = InventoryDataFactory::ReadFrom(records.At(i)))
            inventoryData[InventoryKey(record->blockType)] = record;
}

static PlayerData::ItemDocument KeyAndAmountOf(const BSONObject& document) {
    return {InventoryKey::IntToInventoryKey(document["ik"].int32Value()),
            std::int16_t(document["amount"].int32Value())};
}

PlayerData::ItemDocument PlayerData::GetInventoryKeyAndAmountFromBSONBinary(std::span<const std::uint8_t> bytes) {
    const BSONObject document = SimpleBSON::Load(bytes);
    ItemDocument item = KeyAndAmountOf(document);
    const BSONValue* record = document.Find("invData");
    if (!record) return item;
    item.record = InventoryDataFactory::SpawnFor(item.key);
    if (item.record) item.record->SetViaBSON(record->objectValue());
    return item;
}

void PlayerData::AddItemFromBSONBinary(std::span<const std::uint8_t> bytes) {
    ItemDocument item = GetInventoryKeyAndAmountFromBSONBinary(bytes);
    if (!item.record) item.record = InventoryDataFactory::SpawnFor(item.key);
    AddItemToInventory(item.key, item.amount, std::move(item.record));
}
void PlayerData::RemoveItemFromBSONBinary(std::span<const std::uint8_t> bytes) {
    const ItemDocument item = KeyAndAmountOf(SimpleBSON::Load(bytes));  // its record goes with it, whatever it says
    RemoveItemsFromInventory(item.key, item.amount);
}
