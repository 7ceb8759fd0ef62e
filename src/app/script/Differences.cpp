#include "app/script/Differences.h"

#include <algorithm>

#include "base/Bytes.h"
#include "base/Text.h"
#include "model/player/InventoryKey.h"

namespace {
using Kind = BSONValue::ValueType;

std::string Shown(const BSONValue& value) {
    switch (value.valueType()) {
        case Kind::Double: return fmt::format("{:.3f}", value.doubleValue());
        case Kind::String: return '"' + value.stringValue() + '"';
        case Kind::Binary: return fmt::format("{} bytes", value.binaryValue().size());
        case Kind::Boolean: return value.boolValue() ? "yes" : "no";
        case Kind::UTCDateTime: return fmt::format("the time {}", value.dateTimeValue().ticks);
        case Kind::Int32:
        case Kind::Int64: return std::to_string(value.int64Value());
        case Kind::None: return "nothing";
        case Kind::Array: return fmt::format("{} entries", BSONArray(value).Count());
        case Kind::Object: break;
    }
    std::string all;
    const BSONObject object(value);
    for (const std::string& key : object.Keys()) all += (all.empty() ? "" : ", ") + key + " " + Shown(object[key]);
    return "{" + all + "}";
}

// Stacks and layers are packed numbers: an item and its amount in six bytes, a tile's block in two.
BSONValue Unpacked(std::string_view key, const BSONValue& value, int width) {
    if (value.valueType() != Kind::Binary) return value;
    ByteReader bytes(value.binaryValue());
    BSONObject all;
    if (key == "inv")
        while (bytes.Left() >= 6) {
            const auto item = InventoryKey::IntToInventoryKey(bytes.Read<std::int32_t>());
            all.Set(item.ToString(), std::int32_t(bytes.Read<std::int16_t>()));
        }
    else if (key.ends_with("Layer"))
        for (int i = 0; bytes.Left() >= 2; i++)
            if (const int type = bytes.Read<std::uint16_t>())
                all.Set(fmt::format("{} {}", i % width, i / width), NameOf(BlockType(type)));
    return all;
}

// Each side uses its own clock when something begins, and stores ticks or, as a 32-bit number, seconds.
bool IsSameTime(const BSONValue& here, const BSONValue& there) {
    const bool isInSeconds = here.valueType() == Kind::Int32;
    const std::int64_t least = isInSeconds ? 1'500'000'000 : 300'000 * TimeSpan::ticksPerDay,
                       mostApart = isInSeconds ? 60 : TimeSpan::ticksPerMinute;
    const auto isTime = [&](const BSONValue& value) {
        return value.valueType() == (isInSeconds ? Kind::Int32 : Kind::Int64) && value.int64Value() > least;
    };
    return isTime(here) && isTime(there) && std::abs(here.int64Value() - there.int64Value()) < mostApart;
}

// "W 40 31" is the tile of a placed item. The item's type is added, as it says more.
std::string NameOfEntry(const std::string& key, const BSONValue* value) {
    const BSONValue* type =
        value && value->valueType() == Kind::Object ? BSONObject(*value).Find("blockType") : nullptr;
    return type ? fmt::format("{} {}", key, NameOf(BlockType(type->int32Value()))) : key;
}

struct Comparison {
    const std::span<const MeantDifference> meant;
    std::vector<std::string> lines;
    int width = 1;  // of the world

    void Compare(const std::string& path, const BSONValue& here, const BSONValue& there) {
        if (std::ranges::any_of(meant, [&](const MeantDifference& each) { return Contains(path, each.path); })) return;
        if (here.valueType() == Kind::Object && there.valueType() == Kind::Object)
            return CompareAll(path, BSONObject(here), BSONObject(there));
        if (here.valueType() == Kind::Array && there.valueType() == Kind::Array)
            return CompareAll(path, BSONArray(here), BSONArray(there));
        if (IsSameTime(here, there)) return;
        if (Shown(here) != Shown(there) ||
            (here.valueType() == Kind::Binary && here.binaryValue() != there.binaryValue()))
            lines.push_back(fmt::format("{}: {} instead of {}", path, Shown(here), Shown(there)));
    }
    void CompareAll(const std::string& path, const BSONObject& here, const BSONObject& there) {
        if (const BSONValue* size = here.Find("WorldSizeSettingsType")) width = (*size)["WorldSizeX"].int32Value();
        std::vector<std::string> keys = here.Keys();
        for (const std::string& key : there.Keys())
            if (!here.ContainsKey(key)) keys.push_back(key);
        for (const std::string& key : keys) {
            const BSONValue *own = here.Find(key), *other = there.Find(key);
            if (own && other && own->valueType() == Kind::Binary && other->valueType() == Kind::Binary &&
                own->binaryValue() == other->binaryValue())
                continue;
            const std::string name = NameOfEntry(key, own ? own : other);
            Compare(path.empty() ? name : path + "/" + name, own ? Unpacked(key, *own, width) : BSONValue(),
                    other ? Unpacked(key, *other, width) : BSONValue());
        }
    }
    void CompareAll(const std::string& path, const BSONArray& here, const BSONArray& there) {
        const auto *numbers = here.PackedInt32(), *others = there.PackedInt32();
        if (numbers && others && *numbers == *others) return;
        for (int i = 0; i < std::max(here.Count(), there.Count()); i++)
            Compare(fmt::format("{}/{}", path, i), i < here.Count() ? here[i] : BSONValue(),
                    i < there.Count() ? there[i] : BSONValue());
    }
};
}  // namespace

std::vector<std::string> Differences(const BSONObject& here, const BSONObject& there,
                                     std::span<const MeantDifference> meant) {
    Comparison comparison{meant};
    comparison.Compare("", here, there);
    return comparison.lines;
}
