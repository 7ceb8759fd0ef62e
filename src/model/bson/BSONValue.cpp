#include "base/Numbers.h"
#include "base/Text.h"
#include "model/bson/BSONDocument.h"

namespace {
constexpr const char* kindNames[] = {"Double",      "String", "Array", "Binary", "Boolean",
                                     "UTCDateTime", "None",   "Int32", "Int64",  "Object"};

[[noreturn]] void Refuse(const BSONValue& value, const char* wanted) {
    const char* kind = kindNames[int(value.valueType())];
    throw BSONError(fmt::format("Original type is {}. Cannot convert from {} to {}", kind, kind, wanted));
}

std::string_view WithoutTrailingZeros(std::string_view text) { return text.substr(0, text.find_last_not_of('\0') + 1); }
}  // namespace

// Not in the header, which nearly every source includes: a variant of ten types takes long to compile.
BSONValue::BSONValue() = default;
BSONValue::BSONValue(const BSONValue&) = default;
BSONValue::BSONValue(BSONValue&&) noexcept = default;
BSONValue& BSONValue::operator=(const BSONValue&) = default;
BSONValue& BSONValue::operator=(BSONValue&&) noexcept = default;
BSONValue::~BSONValue() = default;

BSONValue::BSONValue(double value) : value(value) {}
BSONValue::BSONValue(std::int32_t value) : value(value) {}
BSONValue::BSONValue(std::int64_t value) : value(value) {}
BSONValue::BSONValue(bool value) : value(value) {}
BSONValue::BSONValue(DateTime value) : value(value) {}
BSONValue::BSONValue(const std::string& text) : value(Text(text)) {}
BSONValue::BSONValue(std::string_view text) : value(Text(text)) {}
BSONValue::BSONValue(const char* text) : value(Text(text)) {}
BSONValue::BSONValue(ByteArray bytes) : value(std::make_shared<const ByteArray>(std::move(bytes))) {}
BSONValue::BSONValue(const std::vector<std::int32_t>& list) : value(std::make_shared<List>(list)) {}
BSONValue::BSONValue(const std::vector<std::int64_t>& list) : value(std::make_shared<List>(list)) {}
BSONValue::BSONValue(const std::vector<std::string>& list)
    : value(std::make_shared<List>(std::vector<BSONValue>(list.begin(), list.end()))) {}

BSONValue::BSONValue(const std::vector<Vector2i>& points) {
    ByteArray bytes;
    bytes.reserve(points.size() * 8);
    for (const Vector2i point : points) {
        Append(bytes, point.x);
        Append(bytes, point.y);
    }
    value = std::make_shared<const ByteArray>(std::move(bytes));
}

BSONValue::ValueType BSONValue::valueType() const {
    constexpr ValueType kinds[] = {ValueType::None,    ValueType::Double,      ValueType::String, ValueType::Binary,
                                   ValueType::Boolean, ValueType::UTCDateTime, ValueType::Int32,  ValueType::Int64,
                                   ValueType::Object,  ValueType::Array};
    return kinds[value.index()];
}

double BSONValue::doubleValue() const {
    if (const auto* number = std::get_if<double>(&value)) return *number;
    if (const auto* number = std::get_if<std::int32_t>(&value)) return *number;
    if (const auto* number = std::get_if<std::int64_t>(&value)) return double(*number);
    if (isNone()) return std::numeric_limits<double>::quiet_NaN();
    Refuse(*this, "double");
}

std::int32_t BSONValue::int32Value() const {
    if (const auto* number = std::get_if<std::int32_t>(&value)) return *number;
    if (const auto* number = std::get_if<std::int64_t>(&value)) return std::int32_t(std::uint32_t(*number));
    if (const auto* number = std::get_if<double>(&value)) return Truncated<std::int32_t>(*number);
    Refuse(*this, "Int32");
}

std::int64_t BSONValue::int64Value() const {
    if (const auto* number = std::get_if<std::int64_t>(&value)) return *number;
    if (const auto* number = std::get_if<std::int32_t>(&value)) return *number;
    if (const auto* number = std::get_if<double>(&value)) return Truncated<std::int64_t>(*number);
    Refuse(*this, "Int64");
}

const ByteArray& BSONValue::binaryValue() const {
    if (const auto* bytes = std::get_if<std::shared_ptr<const ByteArray>>(&value)) return **bytes;
    Refuse(*this, "binary");
}

DateTime BSONValue::dateTimeValue() const {
    if (const auto* time = std::get_if<DateTime>(&value)) return *time;
    Refuse(*this, "DateTime");
}

bool BSONValue::boolValue() const {
    if (const auto* flag = std::get_if<bool>(&value)) return *flag;
    Refuse(*this, "bool");
}

std::string BSONValue::stringValue() const {
    if (std::holds_alternative<Text>(value)) return std::string(stringView());
    if (const auto* bytes = std::get_if<std::shared_ptr<const ByteArray>>(&value))
        return std::string(
            WithoutTrailingZeros(ToValidUtf8({reinterpret_cast<const char*>((*bytes)->data()), (*bytes)->size()})));
    if (const auto* flag = std::get_if<bool>(&value)) return *flag ? "true" : "false";
    if (const auto* number = std::get_if<std::int32_t>(&value)) return std::to_string(*number);
    if (const auto* number = std::get_if<std::int64_t>(&value)) return std::to_string(*number);
    if (const auto* number = std::get_if<double>(&value)) return fmt::format("{:.15G}", *number);
    Refuse(*this, "string");
}

std::string_view BSONValue::stringView() const {
    if (const auto* text = std::get_if<Text>(&value)) return WithoutTrailingZeros(*text);
    Refuse(*this, "text");
}

namespace {
template <class T, class F>
std::vector<T> ReadList(const BSONValue& value, const char* wanted, F read) {
    if (value.valueType() != BSONValue::ValueType::Array) Refuse(value, wanted);
    const BSONArray array(value);
    std::vector<T> list;
    list.reserve(std::size_t(array.Count()));
    for (int i = 0; i < array.Count(); i++) list.push_back(read(array[i]));
    return list;
}
}  // namespace

std::vector<std::int32_t> BSONValue::int32ListValue() const {
    if (const auto* list = std::get_if<std::shared_ptr<List>>(&value))
        if (const auto* packed = std::get_if<std::vector<std::int32_t>>(list->get())) return *packed;
    return ReadList<std::int32_t>(*this, "int32 array", [](const BSONValue& each) { return each.int32Value(); });
}
std::vector<std::int64_t> BSONValue::int64ListValue() const {
    return ReadList<std::int64_t>(*this, "int64 array", [](const BSONValue& each) { return each.int64Value(); });
}
std::vector<std::string> BSONValue::stringListValue() const {
    return ReadList<std::string>(*this, "string array", [](const BSONValue& each) { return each.stringValue(); });
}

std::vector<Vector2i> BSONValue::vector2iListValue() const {
    if (valueType() != ValueType::Binary) Refuse(*this, "Vector2i list");
    ByteReader bytes(binaryValue());
    std::vector<Vector2i> points;
    points.reserve(bytes.Left() / 8);
    while (bytes.Left() > 0) {
        const auto x = bytes.Read<std::int32_t>();
        points.push_back({x, bytes.Read<std::int32_t>()});
    }
    return points;
}

BSONObject BSONValue::objectValue() const { return BSONObject(*this); }
BSONArray BSONValue::arrayValue() const { return BSONArray(*this); }

const BSONValue& BSONValue::operator[](std::string_view key) const {
    const auto* document = std::get_if<std::shared_ptr<Document>>(&value);
    if (!document) Refuse(*this, "document");
    const BSONValue* found = (*document)->Find(key);
    if (!found) throw BSONError(fmt::format("The key \"{}\" is missing", key));
    return *found;
}
bool BSONValue::ContainsKey(std::string_view key) const {
    const auto* document = std::get_if<std::shared_ptr<Document>>(&value);
    return document && (*document)->Find(key);
}

// ---------------------------------------------------------------------------------------------------- BSONObject

namespace {
template <class T, class V>
T& Content(V& value) {
    return *std::get<std::shared_ptr<T>>(value);
}
}  // namespace

std::shared_ptr<BSONValue::Document> BSONValue::Document::Make() {
    return std::allocate_shared<Document>(Recycled<Document>());
}

BSONObject::BSONObject() { value = Document::Make(); }
BSONObject::BSONObject(const BSONValue& from) : BSONValue(from) {
    if (valueType() != ValueType::Object) Refuse(from, "document");
}
int BSONObject::Count() const { return int(Content<Document>(value).entries.size()); }
const std::string& BSONObject::Key(int index) const {
    return Content<Document>(value).entries.at(std::size_t(index)).key;
}
const BSONValue& BSONObject::At(int index) const {
    return Content<Document>(value).entries.at(std::size_t(index)).value;
}

std::vector<std::string> BSONObject::Keys() const {
    std::vector<std::string> keys;
    for (const auto& entry : Content<Document>(value).entries) keys.push_back(entry.key);
    return keys;
}

const BSONValue& BSONObject::operator[](std::string_view key) const { return BSONValue::operator[](key); }
const BSONValue* BSONObject::Find(std::string_view key) const { return Content<Document>(value).Find(key); }

void BSONObject::Set(std::string_view key, BSONValue newValue) {
    Document& document = Content<Document>(value);
    if (BSONValue* found = document.Find(key))
        *found = std::move(newValue);
    else
        document.Append(key) = std::move(newValue);
}

void BSONObject::Add(std::string_view key, BSONValue newValue) {
    Content<Document>(value).AppendNew(key) = std::move(newValue);
}

// ----------------------------------------------------------------------------------------------------- BSONArray

BSONArray::BSONArray() { value = std::make_shared<List>(); }
BSONArray::BSONArray(const BSONValue& from) : BSONValue(from) {
    if (valueType() != ValueType::Array) Refuse(from, "array");
}

int BSONArray::Count() const {
    return std::visit([](const auto& list) { return int(list.size()); }, Content<List>(value));
}

BSONValue BSONArray::operator[](int index) const {
    return std::visit(
        [&](const auto& list) -> BSONValue {
            if (index < 0 || std::size_t(index) >= list.size())
                throw BSONError(fmt::format("There is no element {} in an array of {}", index, list.size()));
            return list[std::size_t(index)];
        },
        Content<List>(value));
}

void BSONArray::Add(BSONValue newValue) {
    List& list = Content<List>(value);
    const auto append = [&]<class T>(std::vector<T>* packed) {
        const T* number = packed ? std::get_if<T>(&newValue.value) : nullptr;
        if (number) packed->push_back(*number);
        return number != nullptr;
    };
    if (append(std::get_if<std::vector<std::int32_t>>(&list)) || append(std::get_if<std::vector<std::int64_t>>(&list)))
        return;
    if (!std::holds_alternative<std::vector<BSONValue>>(list))
        list =
            std::visit([](const auto& packed) { return std::vector<BSONValue>(packed.begin(), packed.end()); }, list);
    std::get<std::vector<BSONValue>>(list).push_back(std::move(newValue));
}

const std::vector<std::int32_t>* BSONArray::PackedInt32() const {
    return std::get_if<std::vector<std::int32_t>>(&Content<List>(value));
}
