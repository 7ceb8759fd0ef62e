#include "localserver/Account.h"

#include "localserver/Newcomers.h"
#include "localserver/answers/Lessons.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/DailyQuest.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

using enum BlockType;

Account::Account(const std::string& playerId, const std::optional<ByteArray>& document) : Kept(kind, playerId) {
    record.playerId = playerId;
    if (!document) return;
    record.InitFromBBSONBinary(*document, false);
    HoldAsToday();
    const BSONObject own = SimpleBSON::Load(*document);
    name = own[NetStrings::Username].stringValue();
    if (const BSONValue* names = own.Find("recentWorlds")) recentWorlds = names->stringListValue();
    if (const BSONValue* names = own.Find("favoriteWorlds")) record.favoriteWorldList = names->stringListValue();
    if (const BSONValue* ticks = own.Find("raceDay")) lastDay = DateTime::FromTicks(ticks->int64Value());
    if (const BSONValue* products = own.Find("boughtToday")) boughtToday = products->stringListValue();
    if (const BSONValue* found = own.Find("number")) number = found->int32Value();
    if (const BSONValue* ticks = own.Find("made")) made = DateTime::FromTicks(ticks->int64Value());
    getsHints = own.Find("getsHints") != nullptr;
    if (const BSONValue* found = own.Find("lessonsHelp")) lessonsHelp = found->int32Value();
}

void Account::BeginNewPlayer(const Beginning& beginning, int playersBefore) {
    constexpr int freeSlots = 50, gemsOfExperts = 4000;
    name = "Player" + record.playerId.substr(0, 4);
    const bool isBeginner = beginning.tutorialState != TutorialState::TutorialCompleted;
    record.gems = beginning.gems.value_or(isBeginner ? ConfigData::newPlayerGemsAmount : gemsOfExperts);
    record.bc = beginning.byteCoins;
    record.xpAmount = ConfigData::GetTotalXPAmountToLevel(beginning.level);
    record.xpLevel = ConfigData::GetXPLevel(record.xpAmount);
    record.lastLevelClaim = record.xpLevel;
    record.nameChangeCounter = beginning.isNamed ? 1 : 0;
    record.accountAge = made = BrindleTime::Get();
    record.nextWelcomeGiftClaimTime = BrindleTime::Get();
    if (!beginning.hasOffers) record.PlayerBoughtFTUESoldItemID(FTUESoldItemID::HomeKit);  // or the first lock adds it
    record.tutorialState = TutorialState::TutorialCompleted;
    for (const auto& pattern : DailyQuestGiver::tutorialQuestList.quests) {
        record.tutorialQuests.push_back(std::make_shared<DailyQuest>(*pattern));
        record.tutorialQuests.back()->targetPlayerData = &record;
    }
    record.cameraZoomLevel = CameraZoomLevel::Normal;
    record.cameraZoomValue = 0.3f;
    if (isBeginner) return Lessons::Begin(*this, beginning.tutorialState);
    GiveGifts();
    const NewcomerLook look = LookOfNewcomer(playersBefore);
    record.gender = look.gender;
    record.skinColorIndex = record.skinColorIndexBeforeOverride = look.skinColorIndex;
    for (const BlockType worn : look.clothes) {
        Add(InventoryKey(worn), 1);
        Wear(worn);
    }
    GiveCompanion(*this, look.familiar);
    Call(look.familiar);
    record.inventorySlots = std::int16_t(record.inventory.Count() + freeSlots);
}

void Account::GiveGifts() {
    for (const auto* gifts : {&Gifts::All(), &Gifts::AskedFor()})
        for (const Gifts::Gift& gift : *gifts) Add(gift.Key(), gift.amount);
    for (const NewcomerGift* gift : Entered<NewcomerGift>::All()) gift->give(record);
}

void Account::HoldAsToday() {
    for (const Inventory::Slot& slot : record.inventory.Slots()) {
        const InventoryKey today(slot.key.blockType);
        if (slot.key.itemType == InventoryItemType::Seed) continue;
        const bool isRecordMissing =
            InventoryDataFactory::DoesEnumNeedDataClass(today.blockType) && !record.GetInventoryData(slot.key);
        if (isRecordMissing) {  // familiars once hatched without one, and couldn't eat
            record.ReplaceInventoryItemBaseInInventory(slot.key,
                                                       InventoryDataFactory::SpawnDataClassForEnum(today.blockType));
            isChanged = true;
        }
        if (slot.key == today) continue;
        const InventoryRecord own = record.GetInventoryData(slot.key), read = record.GetInventoryData(today);
        record.RemoveItemsFromInventory(slot.key, slot.amount);
        record.AddItemToInventory(today, slot.amount, read ? read : own);
        isChanged = true;
    }
}

void Account::LookAtTheDate() {
    const DateTime today = BrindleTime::Get().Date();
    if (std::exchange(lastDay, today) == today) return;
    record.jetRaceDailyRunsCount = record.bestSetDailyVotesCount = 0;
    boughtToday.clear();
    isChanged = true;
}

BSONObject Account::Written() const {
    BSONObject document = record.GetAsBSON();
    document.Set(NetStrings::Username, name);
    document.Set("recentWorlds", recentWorlds);
    document.Set("favoriteWorlds", record.favoriteWorldList);
    document.Set("raceDay", lastDay.ticks);
    if (!boughtToday.empty()) document.Set("boughtToday", boughtToday);
    if (number) document.Set("number", number);
    if (made != DateTime()) document.Set("made", made.ticks);
    if (getsHints) document.Set("getsHints", true);
    if (lessonsHelp) document.Set("lessonsHelp", lessonsHelp);
    return document;
}

void Account::Add(InventoryKey key, int amount, InventoryRecord itemRecord) {
    if (!itemRecord) itemRecord = InventoryDataFactory::SpawnFor(key);
    record.AddItemToInventory(key, amount, std::move(itemRecord));
    isChanged = true;
}

void Account::Remove(InventoryKey key, int amount) {
    record.RemoveItemsFromInventory(key, amount);
    if (!record.IsItemAvailable(key)) TakeOff(key.blockType);
    if (!record.IsItemAvailable(key) && record.familiarBlockType == key.blockType) Call(None);
    isChanged = true;
}

int Account::Take(const CollectableData& found) {
    const PickUpResult result = record.CanPlayerPick(found);
    if (result != PickUpResult::All && result != PickUpResult::Partial) return 0;
    CollectableData part = found;
    if (result == PickUpResult::Partial)
        part.amount = std::int16_t(record.HowMuchCanPlayerPick(found.GetInventoryKey()));
    // Older versions dropped familiars without their record.
    if (!part.inventoryData) part.inventoryData = InventoryDataFactory::SpawnFor(part.GetInventoryKey());
    record.AddFromCollectable(part);
    isChanged = true;
    return part.amount;
}

int Account::TakeHome(const CollectableData& prize) {
    const InventoryKey key = prize.GetInventoryKey();
    const int amount = std::min(int(prize.amount), ConfigData::GetMaxItemsPerSlot(key) - record.GetCount(key));
    if (amount > 0) Add(key, amount);
    return std::max(0, amount);
}

// The costume that a potion gives isn't in the inventory.
bool Account::Wear(BlockType type) {
    const std::vector<AnimationHotSpots> slots = WearableHotSpotsValidity::GetWearableHotSpots(type);
    const PlayerCostumeType costume = ConfigData::GetPlayerCostumeTypeByBlockType(type);
    const bool isCostume = costume != PlayerCostumeType::None && costume == record.playerCostumeType;
    if (slots.empty() || !(isCostume || record.IsItemAvailable(InventoryKey(type)))) return false;
    for (const AnimationHotSpots slot : slots) {
        TakeOff(record.hotSpotsBlockTypes[slot]);
        record.hotSpotsBlockTypes[slot] = type;
    }
    record.FitSkinToClothes();
    return isChanged = true;
}

// An emptied slot shows the default body part again, so bare skin can't be taken off.
void Account::TakeOff(BlockType type) {
    if (type == None) return;
    for (int i = 0; i < HotSpots::count; i++)
        if (record.hotSpotsBlockTypes[i] == type) record.hotSpotsBlockTypes[i] = PlayerData::DefaultLook()[i];
    record.FitSkinToClothes();
    isChanged = true;
}

bool Account::Call(BlockType familiar) {
    const FamiliarInventoryData* data = nullptr;
    if (familiar != None) {
        if (!ConfigData::IsBlockFamiliar(familiar) || !record.IsItemAvailable(InventoryKey(familiar))) return false;
        data = record.GetFamiliarData(familiar);
    }
    record.SetPlayerFamiliar(familiar, data ? data->name : "", data && data->level >= ConfigData::familiarMaxLevel);
    return isChanged = true;
}

void Account::NoteVisit(const std::string& worldName) {
    constexpr std::size_t mostRecentWorlds = 20;
    std::erase(recentWorlds, worldName);
    recentWorlds.insert(recentWorlds.begin(), worldName);
    recentWorlds.resize(std::min(recentWorlds.size(), mostRecentWorlds));
    isChanged = true;
}
