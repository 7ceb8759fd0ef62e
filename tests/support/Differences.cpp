#include "tests/support/Differences.h"

#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/items/DataFactory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "model/world/MapPoints.h"

namespace {
using Kind = BSONValue::ValueType;

// Readable names for short keys.
const std::map<std::string, std::string> words{{"bcs", "coins"},
                                               {"xpAmount", "XP"},
                                               {"bs", "bank slots"},
                                               {"fam", "familiar"},
                                               {"VIPendTime", "VIP"},
                                               {"Dust", "dust"},
                                               {"ll", "last level claimed"},
                                               {"bf", "buff"},
                                               {"ad", "videos"},
                                               {"aPk2", "perks"},
                                               {"Bv", "votes"},
                                               {"JR", "races today"},
                                               {"BackgroundLayer", "background "},
                                               {"WaterLayer", "water "},
                                               {"WiringLayer", "wire "},
                                               {"BlockLayer", ""},
                                               {"tutorialState", "tutorial"},
                                               {"cMR", "rank"},
                                               {"cF", "faction"},
                                               {"cN", "clan"},
                                               {"cT", "tag"},
                                               {"cID", "clan's number"},
                                               {"cL", "clan's level"},
                                               {"cmL", "member level"},
                                               {"cXP", "member XP"},
                                               {"ct", "member XP in all"},
                                               {"cG", "gems for clan"},
                                               {"JRk", "races"},
                                               {"sl", "card skill"},
                                               {"cc", "cards"},
                                               {"cdA", "second deck"},
                                               {"cBU", "card backs"},
                                               {"sCB", "card back"},
                                               {"boughtExpressionsListKey", "faces"},
                                               {"faceExpressionListIDKey", "chosen faces"},
                                               {"cJ", "joined"},
                                               {"pE", "pet is away"},
                                               {"itemBeingCraftedAsBlockType", "makes"},
                                               {"familiarBeingEvolvedAsBlockType", "makes"},
                                               {"craftingStartTimeInTicks", "since"},
                                               {"evolveStartTimeInTicks", "since"}};
// Keys whose values change all the time, or repeat what another key says.
const std::set<std::string> noise{"WorldItemId",    "InventoryId",        "WorldStartPoint", "itemId", "class",
                                  "inventoryClass", "inventoryBlockType", "blockType",       "made",   "rubbish"};
const std::set<std::string> counters{"statistics", "achievementCurrentValues", "achievementsCompletedStates"};

std::string NameOfItem(InventoryKey key) {
    return std::string(NameOf(key.blockType)) + (key.itemType == InventoryItemType::Seed ? " seed" : "");
}
std::string NameOfItem(int key) { return NameOfItem(InventoryKey::IntToInventoryKey(key)); }

std::string WordFor(const std::string& key) {
    const auto word = words.find(key);
    return word == words.end() ? key : word->second;
}

// --- Times are shown relative to now, so that a test may take some seconds ---

std::string Span(std::int64_t ticks) {
    constexpr std::pair<std::int64_t, const char*> units[] = {{TimeSpan::ticksPerDay, "days"},
                                                              {TimeSpan::ticksPerHour, "hours"},
                                                              {TimeSpan::ticksPerMinute, "minutes"},
                                                              {TimeSpan::ticksPerSecond, "seconds"}};
    for (const auto& [unit, name] : units)
        if (const std::int64_t count = (ticks + unit / 4) / unit; count > (unit == TimeSpan::ticksPerSecond ? 20 : 1))
            return fmt::format("{} {}", count, name);
    return "";
}

// Ticks if they are near today or "never"; a 32-bit number can also be seconds, if that gives a date within five years.
// Otherwise 0.
std::int64_t TicksOf(const BSONValue& value) {
    if (value.valueType() == Kind::UTCDateTime) return value.dateTimeValue().ticks;
    if (value.valueType() != Kind::Int64 && value.valueType() != Kind::Int32) return 0;
    const std::int64_t number = value.int64Value(), now = BrindleTime::Get().ticks;
    constexpr std::int64_t year = 365 * TimeSpan::ticksPerDay;
    if (value.valueType() == Kind::Int32) {
        const std::int64_t asSeconds = number * TimeSpan::ticksPerSecond + DateTime::unixEpochTicks;
        return std::abs(asSeconds - now) < 5 * year ? asSeconds : 0;
    }
    return number == DateTime::maxTicks || std::abs(number - now) < 50 * year ? number : 0;
}
bool IsTime(const BSONValue& value) { return value.valueType() == Kind::UTCDateTime || TicksOf(value) != 0; }
std::string Moment(const BSONValue& value) {
    const std::int64_t ticks = TicksOf(value), fromNow = ticks - BrindleTime::Get().ticks;
    if (!ticks) return "-";
    if (ticks == DateTime::maxTicks) return "never";
    const std::string span = Span(std::abs(fromNow));
    return span.empty() ? "now" : fromNow > 0 ? "in " + span : span + " ago";
}

std::string TextOf(const std::string& key, const BSONValue& value, Kind kind, Vector2i from = {}) {
    if (value.isNone())
        return kind == Kind::Boolean ? "false" : kind == Kind::String || kind == Kind::Array ? "-" : "0";
    if (kind == Kind::Object) return "(" + InWords(BSONObject(value), from) + ")";
    if (kind == Kind::Binary) return "...";
    if (kind == Kind::Double) return fmt::format("{:.3g}", value.doubleValue());
    if (kind == Kind::Array) {
        std::vector<std::string> each;
        const BSONArray list(value);
        for (int i = 0; i < list.Count(); i++)
            if (!IsTime(list[i])) each.push_back(TextOf("", list[i], list[i].valueType()));
        return each.empty() ? "-" : Join(each, " ");
    }
    if (key == NetStrings::InventoryKey) return NameOfItem(value.int32Value());
    if (key == NetStrings::BlockType || key.ends_with("BlockType"))
        return std::string(NameOf(BlockType(value.int32Value())));
    if (key == NetStrings::PosX) return std::to_string(value.int32Value() - from.x);
    if (key == NetStrings::PosY) return std::to_string(value.int32Value() - from.y);
    return value.stringValue().empty() ? "-" : value.stringValue();
}

class Comparison {
public:
    explicit Comparison(ChangesShown shown) : shown(shown) {}

    void CompareDocuments(const BSONValue& before, const BSONValue& after, const std::string& path = "") {
        for (const std::string& key : KeysOf(before, after)) {
            const bool isEarlierLine =
                key.size() > 1 && key[0] == 'm' && key != "m0" && std::isdigit(key[1]);  // an earlier line of a chat
            if (noise.contains(key) || key.ends_with("Hits") || key.ends_with("HitBuffers") || isEarlierLine) continue;
            if ((counters.contains(key) || key.ends_with("QuestStepProgress")) && !shown.counters) continue;
            const BSONValue &old = In(before, key), &now = In(after, key);
            const std::string name = path + WordFor(key);
            if (key == "inv")
                CompareAmounts(Stacks(old), Stacks(now), "");
            else if (key == "Collectables")
                CompareAmounts(Lying(old), Lying(now), "lying ");
            else if (key.ends_with("Layer"))
                CompareTiles(name, old, now);
            else if (key == "WorldItems" || key == "WirI" || key == "PlantedSeeds" || key == "invData")
                CompareRecords(old, now, key == "WirI");
            else if (key == "spots")
                CompareWorn(old, now);
            else if (key == "fam" || key == "bf")
                Add(name, TypeIn(old), TypeIn(now));
            else
                Compare(key, name, old, now);
        }
    }
    std::vector<std::string> found;
    Vector2i entrance;  // the world's
    int width = 1;

private:
    static const BSONValue& In(const BSONValue& document, const std::string& key) {
        static const BSONValue none;
        if (document.valueType() != Kind::Object) return none;
        const BSONValue* found = document.objectValue().Find(key);
        return found ? *found : none;
    }
    static std::vector<std::string> KeysOf(const BSONValue& before, const BSONValue& after) {
        std::vector<std::string> keys;
        for (const BSONValue* each : {&before, &after})
            if (each->valueType() == Kind::Object)
                for (const std::string& key : each->objectValue().Keys())
                    if (std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
        return keys;
    }
    void Add(const std::string& name, const std::string& before, const std::string& after) {
        if (before != after) found.push_back(name + " " + before + " > " + after);
    }

    void Compare(const std::string& key, const std::string& name, const BSONValue& before, const BSONValue& after) {
        const Kind kind = after.isNone() ? before.valueType() : after.valueType();
        if (name == "videos") return Add(name, BytesOf(before), BytesOf(after));
        if (kind == Kind::Object || kind == Kind::Binary) {  // other tests check what is in it
            if (before.isNone() || after.isNone()) return found.push_back(name + (after.isNone() ? " gone" : " new"));
            if (kind == Kind::Object) return CompareDocuments(before, after, name + ".");
            if (before.binaryValue() != after.binaryValue()) found.push_back(name + " differs");
            return;
        }
        if (kind == Kind::Array) {
            const BSONArray old = before.isNone() ? BSONArray() : BSONArray(before),
                            now = after.isNone() ? BSONArray() : BSONArray(after);
            const int most = std::max(old.Count(), now.Count());
            const BSONValue first = most > 0 ? (now.Count() ? now : old)[0] : BSONValue();
            if (most > 12 || first.valueType() == Kind::Object || IsTime(first)) {
                const auto at = [](const BSONArray& list, int i) { return i < list.Count() ? list[i] : BSONValue(); };
                for (int i = 0; i < most; i++) Compare("", fmt::format("{}[{}]", name, i), at(old, i), at(now, i));
                return;
            }
        }
        if (IsTime(before) || IsTime(after)) {
            if (shown.times) Add(name, Moment(before), Moment(after));
        } else {
            Add(name, TextOf(key, before, kind), TextOf(key, after, kind));
        }
    }

    // Amounts by name, so that their order doesn't matter.
    using Amounts = std::map<std::string, int>;
    void CompareAmounts(const Amounts& before, const Amounts& after, const std::string& prefix) {
        Amounts all = before;
        all.insert(after.begin(), after.end());
        const auto in = [](const Amounts& amounts, const std::string& name) {
            const auto found = amounts.find(name);
            return std::to_string(found == amounts.end() ? 0 : found->second);
        };
        for (const auto& [name, amount] : all) Add(prefix + name, in(before, name), in(after, name));
    }
    static Amounts Stacks(const BSONValue& bytes) {
        Amounts amounts;
        if (bytes.isNone()) return amounts;
        PlayerData player;
        player.InitInventoryFromBinary(bytes.binaryValue());
        for (const Inventory::Slot& slot : player.inventory.Slots()) amounts[NameOfItem(slot.key)] += slot.amount;
        return amounts;
    }
    static Amounts Lying(const BSONValue& list) {
        Amounts amounts;
        for (const std::string& key : KeysOf(list, {})) {
            if (key == "Count") continue;
            const CollectableData each(list[key].objectValue());
            amounts[each.isGem ? "gems" : NameOfItem(each.GetInventoryKey())] += each.amount;
        }
        return amounts;
    }

    std::string Place(Vector2i p) const { return fmt::format("({},{})", p.x - entrance.x, p.y - entrance.y); }
    void CompareTiles(const std::string& layer, const BSONValue& before, const BSONValue& after) {
        if (before.isNone() || after.isNone()) return;
        const ByteArray &old = before.binaryValue(), &now = after.binaryValue();
        if (old.size() != now.size()) return found.push_back(layer + "another size");
        const auto type = [](const ByteArray& tiles, std::size_t i) { return BlockType(tiles[i] | tiles[i + 1] << 8); };
        for (std::size_t i = 0; i + 1 < old.size(); i += 2)
            if (type(old, i) != type(now, i))
                Add(layer + Place({int(i / 2) % width, int(i / 2) / width}), std::string(NameOf(type(old, i))),
                    std::string(NameOf(type(now, i))));
    }
    // The tiles already name new blocks, so for a new record only the differences from a fresh one are shown. Wires are
    // different: they come and go while their blocks stay.
    void CompareRecords(const BSONValue& before, const BSONValue& after, bool areWires) {
        for (const std::string& key : KeysOf(before, after)) {
            const BSONValue &old = In(before, key), &now = In(after, key);
            Vector2i p;
            const bool isPlace = std::sscanf(key.c_str(), "%*c %d %d", &p.x, &p.y) == 2;
            if (now.isNone() && areWires) found.push_back(Place(p) + " has no wires");
            if (now.isNone()) continue;
            CompareDocuments(old.isNone() ? NewRecord(BSONObject(now), isPlace) : old, now,
                             (isPlace ? Place(p) : NameOfItem(std::stoi(key))) + ".");
        }
    }
    static BSONValue NewRecord(const BSONObject& like, bool isPlaced) {
        const auto made = [&](const auto& same, auto* make) {  // some types have no record
            const auto fresh = same ? make(same->blockType) : nullptr;
            return fresh ? BSONValue(fresh->GetAsBSON()) : BSONValue();
        };
        const auto placed = [](BlockType type) { return DataFactory::SpawnDataClassForEnum(type); };
        return isPlaced ? made(DataFactory::SpawnFromBSON(like), +placed)
                        : made(InventoryDataFactory::SpawnFromBSON(like), InventoryDataFactory::SpawnDataClassForEnum);
    }
    void CompareWorn(const BSONValue& before, const BSONValue& after) {
        const auto worn = [](const BSONValue& list) {
            return list.isNone() ? std::vector<int>() : list.int32ListValue();
        };
        const std::vector<int> old = worn(before), now = worn(after);
        for (std::size_t i = 0; i < std::min(old.size(), now.size()); i++)
            Add(std::string(NameOf(AnimationHotSpots(i))), std::string(NameOf(BlockType(old[i]))),
                std::string(NameOf(BlockType(now[i]))));
    }
    static std::string TypeIn(const BSONValue& number) {
        return std::string(NameOf(BlockType(number.isNone() ? 0 : number.int32Value())));
    }

    // The five highest bytes, each of them a counter.
    static std::string BytesOf(const BSONValue& word) {
        std::string text;
        for (int i = 0; i < 5; i++)
            text += std::to_string(word.isNone() ? 0 : word.int64Value() >> (56 - 8 * i) & 0xFF) + (i < 4 ? "," : "");
        return text;
    }

    const ChangesShown shown;
};
}  // namespace

std::string Difference(const BSONObject& before, const BSONObject& after, ChangesShown shown) {
    Comparison comparison(shown);
    if (const BSONValue* size = after.Find("WorldSizeSettingsType")) {
        comparison.width = (*size)["WorldSizeX"].int32Value();
        comparison.entrance = *ReadMapPoint(BSONObject(after["WorldStartPoint"]));
    }
    comparison.CompareDocuments(before, after);
    return Join(comparison.found, ", ");
}

std::string InWords(const BSONObject& document, Vector2i from) {
    std::vector<std::string> all;
    for (int i = 0; i < document.Count(); i++) {
        const std::string& key = document.Key(i);
        const BSONValue& value = document.At(i);
        std::string text = IsTime(value) ? Moment(value) : TextOf(key, value, value.valueType(), from);
        if (text.find(' ') != std::string::npos && value.valueType() == Kind::Array) text = "[" + text + "]";
        const bool isSet = text != "0" && text != "false" && text != "-" && text != "None" && text != "()";
        if (isSet && key != "ID" && !noise.contains(key)) all.push_back(WordFor(key) + "=" + text);
    }
    return Join(all, " ");
}
