// Offers for a limited time, purchases that are possible once, and known recipes.
#include "base/Log.h"
#include "model/bson/BSONFields.h"
#include "model/config/Times.h"
#include "model/data/IapItems.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/transport/BrindleTime.h"

namespace {
template <class Offers>
auto FindOffer(Offers& offers, LimitedOfferType type, bool onlyRunning) -> decltype(offers.data()) {
    const auto found = std::find_if(offers.begin(), offers.end(), [&](const LimitedOffer& offer) {
        return offer.type == type && (!onlyRunning || offer.status == LimitedOfferStatus::Available);
    });
    return found == offers.end() ? nullptr : &*found;
}

// "Count", and "L0", "L1" and so on, some of which may be missing.
template <class T>
void CountedList(BSONFields& fields, const char* key, std::vector<T>& list) {
    const auto nameOf = [](int index) { return "L" + std::to_string(index); };
    if (!fields.IsReading()) {
        BSONObject written;
        written.Set("Count", std::int32_t(list.size()));
        for (int i = 0; i < std::ssize(list); i++) BSONFields::Writing(written)(nameOf(i), list[std::size_t(i)]);
        fields.Document().Set(key, written);
        return;
    }
    const BSONValue* value = fields.Document().Find(key);
    if (!value || !value->ContainsKey("Count")) return;
    const BSONObject read = value->objectValue();
    constexpr int most = 1000;
    const int count = std::min(read["Count"].int32Value(), most);
    list.clear();  // the record may be read again
    for (int i = 0; i < count; i++)
        if (read.ContainsKey(nameOf(i))) BSONFields::Reading(read)(nameOf(i), list.emplace_back());
}
}  // namespace

void LimitedOffer::Fields(BSONFields& fields) {
    fields("LimitedOfferTypeKey", type)("LimitedOfferStatusKey", status);
    fields("ReminderTimeKey", reminderTime)("EndTimeKey", endTime);
}

std::span<const int> LimitedOffer::GetReminderTimes(LimitedOfferType type) {
    using enum LimitedOfferType;
    static constexpr int short_[] = {24, 1}, medium[] = {24, 12}, long_[] = {168, 72, 24, 12, 2};
    switch (type) {
        case StarterWingsBundle:
        case TriggeredVIP:
        case PlagueSwordItem:
        case StarterVIP: return short_;
        case BlackFridayPack1:
        case SummerPack1:
        case SummerPack2: return medium;
        default: break;
    }
    const bool isSeasonal = type == SantasSleighBundle || (type >= EasterIngredientPack && type <= MaceFrostGiantsPack);
    return isSeasonal ? std::span<const int>(long_) : std::span<const int>();
}

bool PlayerData::IsLimitedTimeOfferAvailable(LimitedOfferType type) const {
    const LimitedOffer* offer = FindOffer(limitedOffersAvailable, type, true);
    return offer && offer->endTime >= BrindleTime::Get();
}
TimeSpan PlayerData::GetTimeLeftForLimitedOffer(LimitedOfferType type) const {
    const LimitedOffer* offer = FindOffer(limitedOffersAvailable, type, true);
    return offer ? offer->endTime - BrindleTime::Get() : TimeSpan{std::numeric_limits<std::int64_t>::min()};
}

// Also moves the reminder to its next point before the end, so that nobody is reminded of the same one twice.
bool PlayerData::ShouldRemindOfLimitedOffer(LimitedOfferType type) {
    LimitedOffer* offer = FindOffer(limitedOffersAvailable, type, true);
    if (!IsLimitedTimeOfferAvailable(type) || offer->reminderTime >= BrindleTime::Get()) return false;
    const auto points = LimitedOffer::GetReminderTimes(type);
    const double hoursLeft = (offer->endTime - BrindleTime::Get()).TotalHours();
    const auto next = std::find_if(points.begin(), points.end(), [&](int hours) { return hoursLeft > hours; });
    offer->reminderTime = next == points.end() ? DateTime::MaxValue() : offer->endTime - TimeSpan::FromHours(*next);
    return !points.empty();
}

LimitedOfferType PlayerData::GetLimitedOfferReminder() {
    LimitedOfferType last = LimitedOfferType::None;
    for (const LimitedOffer& offer : limitedOffersAvailable) {
        if (offer.status != LimitedOfferStatus::Available || !ShouldRemindOfLimitedOffer(offer.type)) continue;
        last = offer.type;
        if (IapItems::GetItemWithLimitedOfferType(last).IsStarterIAP()) break;
    }
    return last;
}

// Starter offers come first, as long as there are any. Offers without a picture aren't shown.
LimitedOfferType PlayerData::GetLimitedOfferForShopTopArea() const {
    LimitedOfferType first = LimitedOfferType::None;
    for (const LimitedOffer& offer : limitedOffersAvailable) {
        if (!IsLimitedTimeOfferAvailable(offer.type)) continue;
        const bool isStarter = starterOffersPending && IapItems::GetItemWithLimitedOfferType(offer.type).IsStarterIAP();
        if (!PlayerPresenter::Current().HasTitleTextGraphic(offer.type)) continue;
        if (isStarter) return offer.type;
        if (first == LimitedOfferType::None) first = offer.type;
    }
    return first;
}

void PlayerData::SetLimitedOfferItemBought(LimitedOfferType packType) {
    if (packType == LimitedOfferType::None ||
        IapItems::GetItemWithLimitedOfferType(packType).availability == iapAvailabilityType::Unlimited)
        return;
    LimitedOffer bought{packType, LimitedOfferStatus::Bought, DateTime::MaxValue(), {}};
    if (const LimitedOffer* offer = FindOffer(limitedOffersAvailable, packType, false)) {
        bought = *offer;
        bought.status = LimitedOfferStatus::Bought;
        limitedOffersAvailable.erase(limitedOffersAvailable.begin() + (offer - limitedOffersAvailable.data()));
    }
    if (!FindOffer(limitedOffersUsed, packType, false)) limitedOffersUsed.push_back(bought);
}

// -------------------------------------------------------------------------------------------------- one-time purchases

bool PlayerData::HasPlayerAlreadyBoughtOneTimeItem(const std::string& id) const {
    return std::find(alreadyBoughtOneTimeItems.begin(), alreadyBoughtOneTimeItems.end(), id) !=
           alreadyBoughtOneTimeItems.end();
}
void PlayerData::AddAlreadyBoughtOneTimeItem(const std::string& id) {
    if (!HasPlayerAlreadyBoughtOneTimeItem(id)) alreadyBoughtOneTimeItems.push_back(id);
}
bool PlayerData::CanPlayerBuyFTUESoldItemID(FTUESoldItemID id) const {
    return id != FTUESoldItemID::None && accountAge >= ConfigData::ftueJanuary2021StartDateTime &&
           std::find(ftueSoldItemIDs.begin(), ftueSoldItemIDs.end(), id) == ftueSoldItemIDs.end();
}
void PlayerData::PlayerBoughtFTUESoldItemID(FTUESoldItemID id) {
    if (CanPlayerBuyFTUESoldItemID(id)) ftueSoldItemIDs.push_back(id);
}

// ------------------------------------------------------------------------------------------------------------- recipes

bool PlayerData::HasUnlockedRecipe(BlockType type) const {
    const auto number = std::size_t(std::uint32_t(type));
    return number / 32 < itemsUnlocked.size() && (std::uint32_t(itemsUnlocked[number / 32]) >> number % 32 & 1);
}

bool PlayerData::TryUnlockRecipe(BlockType type) {
    if (!IsBlockType(int(type))) {
        LogError("Invalid block index range in TryUnlockRecipe blockIndexArray: {} vs len {}", int(type) / 32,
                 itemsUnlocked.size());
        return false;
    }
    if (HasUnlockedRecipe(type)) return false;
    const auto number = std::size_t(type);
    if (number / 32 >= itemsUnlocked.size()) itemsUnlocked.resize(number / 32 + 1);
    std::int32_t& word = itemsUnlocked[number / 32];
    word = std::int32_t(std::uint32_t(word) | std::uint32_t(1) << number % 32);
    LogInfo("Unlocked recipe for: {} Total: {}", NameOf(type), GetStatistic(StatisticsKey::UniqueItemsCrossBred));
    return true;
}

// ------------------------------------------------------------------------------------------------------------ document

void PlayerData::OfferFields(BSONFields& fields) {
    if (fields.IsReading()) starterOffersPending = false;
    fields("starter", starterOffersPending)("lI", lastRotatingLimitedOfferIndex)("lTi", lastRotatingLimitedOfferTicks);
    fields("alreadyBoughtOneTimeItemsKey", alreadyBoughtOneTimeItems)("rps", itemsUnlocked);
    CountedList(fields, "limitedOffersKey", limitedOffersAvailable);
    CountedList(fields, "limitedOffersUsedKey", limitedOffersUsed);
    CountedList(fields, "fsiI", ftueSoldItemIDs);
}
