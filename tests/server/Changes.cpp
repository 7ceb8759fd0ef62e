#include "tests/server/Changes.h"

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Text.h"
#include "model/bson/SimpleBSON.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "model/world/MapPoints.h"

// An instantiation may name what is private; GCC lets no other source call its friend.
std::vector<Kept*> BorrowedList(const Server& server);
template <auto list>
struct Lender {
    friend std::vector<Kept*> BorrowedList(const Server& server) { return (server.*list)(); }
};
template struct Lender<&Server::AllKept>;
std::vector<Kept*> AllKeptOf(const Server& server) { return BorrowedList(server); }

namespace {
using Kind = BSONValue::ValueType;

// Keys that say little, as words.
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
                                               {"faceExpressionListIDKey", "chosen faces"}};
// What changes all the time, or says once more what stands elsewhere.
const std::set<std::string> noise{"WorldItemId", "InventoryId", "WorldStartPoint", "itemId", "class", "blockType"};
const std::set<std::string> counters{"statistics", "achievementCurrentValues", "achievementsCompletedStates"};

std::string NameOfItem(InventoryKey key) {
    return std::string(NameOf(key.blockType)) + (key.itemType == InventoryItemType::Seed ? " seed" : "");
}
std::string NameOfItem(int key) { return NameOfItem(InventoryKey::IntToInventoryKey(key)); }

std::string Span(std::int64_t ticks) {
    constexpr std::pair<std::int64_t, const char*> units[] = {{TimeSpan::ticksPerDay, "days"},
                                                              {TimeSpan::ticksPerHour, "hours"},
                                                              {TimeSpan::ticksPerMinute, "minutes"},
                                                              {TimeSpan::ticksPerSecond, "seconds"}};
    for (const auto& [unit, name] : units)  // a test may take some seconds
        if (const std::int64_t count = (ticks + unit / 4) / unit; count > 1) return fmt::format("{} {}", count, name);
    return "";
}

class Comparison {
public:
    explicit Comparison(ChangesShown shown) : shown(shown) {}

    void CompareDocuments(const BSONValue& before, const BSONValue& after, const std::string& path = "") {
        for (const std::string& key : KeysOf(before, after)) {
            const bool isEarlierLine =
                key.size() > 1 && key[0] == 'm' && key != "m0" && std::isdigit(key[1]);  // of a chat
            if (noise.contains(key) || key.ends_with("Hits") || key.ends_with("HitBuffers") || isEarlierLine) continue;
            if ((counters.contains(key) || key.ends_with("QuestStepProgress")) && !shown.counters) continue;
            const BSONValue &old = In(before, key), &now = In(after, key);
            const auto word = words.find(key);
            const std::string name = path + (word == words.end() ? key : word->second);
            if (key == "inv")
                CompareAmounts(Stacks(old), Stacks(now), "");
            else if (key == "Collectables")
                CompareAmounts(Lying(old), Lying(now), "lying ");
            else if (key.ends_with("Layer"))
                CompareTiles(name, old, now);
            else if (key == "WorldItems" || key == "WirI" || key == "PlantedSeeds" || key == "invData")
                CompareRecords(old, now);
            else if (key == "spots")
                CompareWorn(old, now);
            else if (key == "fam" || key == "bf")
                Add(name, TypeIn(old), TypeIn(now));
            else
                Compare(name, old, now);
        }
    }
    std::vector<std::string> found;
    Vector2i entrance;  // of the world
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

    void Compare(const std::string& name, const BSONValue& before, const BSONValue& after) {
        const Kind kind = after.isNone() ? before.valueType() : after.valueType();
        if (name == "videos") return Add(name, BytesOf(before), BytesOf(after));
        if (kind == Kind::Object || kind == Kind::Binary) {  // what is in it, other tests ask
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
                for (int i = 0; i < most; i++) Compare(fmt::format("{}[{}]", name, i), at(old, i), at(now, i));
                return;
            }
        }
        if (IsTime(before) || IsTime(after)) {
            if (shown.times) Add(name, Moment(before), Moment(after));
        } else {
            Add(name, TextOf(before, kind), TextOf(after, kind));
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
        const ByteArray &old = before.binaryValue(), &now = after.binaryValue();
        if (old.size() != now.size()) return found.push_back(layer + "another size");
        const auto type = [](const ByteArray& tiles, std::size_t i) { return BlockType(tiles[i] | tiles[i + 1] << 8); };
        for (std::size_t i = 0; i + 1 < old.size(); i += 2)
            if (type(old, i) != type(now, i))
                Add(layer + Place({int(i / 2) % width, int(i / 2) / width}), std::string(NameOf(type(old, i))),
                    std::string(NameOf(type(now, i))));
    }
    // Records come and go with their things, which are named already.
    void CompareRecords(const BSONValue& before, const BSONValue& after) {
        for (const std::string& key : KeysOf(before, after)) {
            const BSONValue &old = In(before, key), &now = In(after, key);
            if (old.isNone() || now.isNone()) continue;
            Vector2i p;
            const bool isPlace = std::sscanf(key.c_str(), "%*c %d %d", &p.x, &p.y) == 2;
            CompareDocuments(old, now, (isPlace ? Place(p) : NameOfItem(std::stoi(key))) + ".");
        }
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

public:
    static std::string Words(const BSONObject& document, bool isPart = false) {
        std::string text;
        for (int i = 0; i < document.Count(); i++) {
            const BSONValue& value = document.At(i);
            const std::string& key = document.Key(i);
            if (key == "ID" || IsTime(value)) continue;
            const std::string word = value.valueType() == Kind::Double ? fmt::format("{:.3g}", value.doubleValue())
                                                                       : TextOf(value, value.valueType());
            if (isPart && (word == "0" || word == "false" || word == "-")) continue;  // records have many such
            text += (text.empty() ? "" : ", ") + key + " " + word;
        }
        return text;
    }

private:
    static bool IsTime(const BSONValue& value) { return value.valueType() == Kind::UTCDateTime || TicksOf(value) != 0; }
    // Of this century, or what no clock reaches; or in seconds, and a few years from now.
    static std::int64_t TicksOf(const BSONValue& value) {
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
    static std::string Moment(const BSONValue& value) {
        const std::int64_t ticks = TicksOf(value), fromNow = ticks - BrindleTime::Get().ticks;
        if (!ticks) return "-";
        if (ticks == DateTime::maxTicks) return "never";
        const std::string span = Span(std::abs(fromNow));
        return span.empty() ? "now" : fromNow > 0 ? "in " + span : span + " ago";
    }

    // Five counters, from the top.
    static std::string BytesOf(const BSONValue& word) {
        std::string text;
        for (int i = 0; i < 5; i++)
            text += std::to_string(word.isNone() ? 0 : word.int64Value() >> (56 - 8 * i) & 0xFF) + (i < 4 ? "," : "");
        return text;
    }
    static std::string TextOf(const BSONValue& value, Kind kind) {
        if (value.isNone() && kind == Kind::Boolean) return "false";
        if (value.isNone()) return kind == Kind::String || kind == Kind::Array ? "-" : "0";
        if (kind == Kind::Object) return "(" + Words(BSONObject(value), true) + ")";
        if (kind == Kind::Binary) return "...";
        if (kind != Kind::Array) return value.stringValue().empty() ? "-" : value.stringValue();
        std::string text;
        const BSONArray list(value);
        for (int i = 0; i < list.Count(); i++)
            if (!IsTime(list[i])) text += (text.empty() ? "" : " ") + TextOf(list[i], list[i].valueType());
        return text.empty() ? "-" : text;
    }

    const ChangesShown shown;
};
}  // namespace

std::string Difference(const BSONObject& before, const BSONObject& after) {
    Comparison comparison({});
    comparison.CompareDocuments(before, after);
    return fmt::format("{}", fmt::join(comparison.found, ", "));
}

std::string InWords(const BSONObject& message) {
    const BSONValue* id = message.Find("ID");
    return (id ? id->stringValue() : "") + "(" + Comparison::Words(message) + ")";
}

KeptState::KeptState(const Server& server) {
    const auto WrittenBy = [](const Kept& kept) { return kept.Written(); };
    for (const Kept* each : AllKeptOf(server)) {
        BSONObject& document = documents[{each->kind, each->id}] = each->Written();
        // It may be the very one that is going to change.
        if (dynamic_cast<const KeptDocument*>(each)) document = SimpleBSON::Load(*SimpleBSON::Dump(document));
    }
    // Who is read only meanwhile was there before. The server may be writing just now, which a Store would disturb.
    for (const auto& file : std::filesystem::recursive_directory_iterator(server.Folder())) {
        const std::string kind = file.path().parent_path().filename(), id = file.path().stem();
        if (file.path().extension() != ".bson" || kind == server.Folder().filename() || documents.contains({kind, id}))
            continue;
        ByteArray bytes = ReadKeptFile(file.path()).value();
        std::int32_t length = 0;
        std::memcpy(&length, bytes.data(), sizeof length);
        bytes.resize(std::size_t(length));            // without the check sum
        const bool isPlayer = kind == Account::kind;  // reading fills in what a record lacks
        documents[{kind, id}] = isPlayer ? WrittenBy(Account(id, bytes)) : SimpleBSON::Load(bytes);
    }
}

std::string KeptState::ChangesTo(const KeptState& later, const std::map<std::string, std::string>& namesById,
                                 ChangesShown shown) const {
    const auto named = [&](std::string text) {
        for (const auto& [id, name] : namesById) text = ReplaceAll(std::move(text), id, name);
        return text;
    };
    std::map<std::pair<int, std::string>, std::string> lines;  // in their order
    for (const auto& [key, now] : later.documents) {
        const auto& [kind, id] = key;
        if (kind == "register") continue;  // it only notes what the worlds say
        const auto before = documents.find(key);
        const bool isPlayer = kind == Account::kind, isWorld = kind == Room::kind, isNew = before == documents.end();
        Comparison comparison(shown);
        if (isWorld) {
            comparison.width = now["WorldSizeSettingsType"]["WorldSizeX"].int32Value();
            comparison.entrance = *ReadMapPoint(BSONObject(now["WorldStartPoint"]));
        }
        if (isNew && (isPlayer || isWorld))
            comparison.found = {"new"};
        else
            comparison.CompareDocuments(isNew ? BSONObject() : before->second, now);
        if (comparison.found.empty()) continue;
        const std::string owner = named(isPlayer || isWorld ? id : kind + "/" + id);
        const int rank = isPlayer ? 0 : isWorld ? 1 : 2;
        lines[{rank, owner}] = owner + ": " + named(fmt::format("{}", fmt::join(comparison.found, ", ")));
    }
    std::string text;
    for (const auto& [order, line] : lines) text += (text.empty() ? "" : "; ") + line;
    return text;
}
