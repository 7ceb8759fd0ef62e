#include "model/bson/SimpleBSON.h"

#include <charconv>

#include "base/Log.h"
#include "base/Text.h"
#include "model/bson/BSONDocument.h"
#include "model/bson/Splicing.h"
#include "model/bson/Streaming.h"

namespace {
enum Element : std::uint8_t {
    Double = 0x01,
    String = 0x02,
    Object = 0x03,
    Array = 0x04,
    Binary = 0x05,
    Boolean = 0x08,
    Date = 0x09,
    None = 0x0A,
    Int32 = 0x10,
    Int64 = 0x12
};

// An array's keys: "0", "1" and so on.
class IndexKey {
public:
    operator std::string_view() const { return {digits + first, most - first}; }
    void Next() {
        std::size_t digit = most - 1;
        while (digits[digit] == '9') digits[digit--] = '0';
        digits[digit]++;
        first = std::min(first, digit);
    }

private:
    static constexpr std::size_t most = 10;
    char digits[most + 1] = "0000000000";
    std::size_t first = most - 1;
};
}  // namespace

struct BSONCodec {
    using Packed = std::vector<std::int32_t>;
    using Document = BSONValue::Document;
    using List = BSONValue::List;
    using Text = BSONValue::Text;

    // ------------------------------------------------------------------------------------------------- reading
    // Reads each value straight into its place.
    class Reader {
    public:
        explicit Reader(std::span<const std::uint8_t> all, std::span<const std::string_view> unreadKeys = {})
            : all(all), in(all), unreadKeys(unreadKeys) {}

        void ReadDocument(BSONValue& into, int depth) {
            const std::size_t end = ReadStart(depth);
            Document& document = *into.value.emplace<std::shared_ptr<Document>>(Document::Make());
            if (end - in.Position() > 100) document.entries.reserve(14);  // most placed items have no more
            ReadEntries(document, end, depth);
        }

        std::vector<std::span<const std::uint8_t>> TakeDocuments() {
            std::vector<std::span<const std::uint8_t>> found;
            const std::size_t end = ReadStart(0);
            while (in.Position() < end) {
                const auto kind = in.Read<std::uint8_t>();
                ReadKey();
                if (kind == Object) {
                    found.push_back(TakeDocument());
                } else {
                    BSONValue other;
                    ReadValue(other, kind, 0);
                }
            }
            ReadEnd(end);
            return found;
        }

        // Like ReadDocument, but passes each entry to `visit` instead of storing it.
        template <class F>
        void VisitEntries(F visit) {
            const std::size_t end = ReadStart(0);
            while (in.Position() < end) {
                const auto kind = in.Read<std::uint8_t>();
                const std::string key(ReadKey());
                BSONValue value;
                ReadValue(value, kind, 0);
                visit(key, value);
            }
            ReadEnd(end);
        }

    private:
        std::size_t ReadLength() {
            const auto length = in.Read<std::int32_t>();
            if (length < 0) throw BSONError("a length is negative");
            return std::size_t(length);
        }

        // Where the document's elements end
        std::size_t ReadStart(int depth) {
            if (depth > SimpleBSON::deepestNesting) throw BSONError("a document is nested too deeply");
            const std::size_t start = in.Position(), length = ReadLength();
            if (length < 5 || length > all.size() - start) throw BSONError("a document's length is wrong");
            return start + length - 1;
        }
        void ReadEntries(Document& document, std::size_t end, int depth) {
            while (in.Position() < end) {
                const auto kind = in.Read<std::uint8_t>();
                const std::string_view key = ReadKey();
                BSONValue& value = document.AppendNew(key);
                if (depth == 0 && kind == Object && std::ranges::count(unreadKeys, key))
                    KeepUnread(value);
                else
                    ReadValue(value, kind, depth);
            }
            ReadEnd(end);
        }
        void KeepUnread(BSONValue& into) {
            const auto bytes = TakeDocument();
            into.value = std::make_shared<const ByteArray>(bytes.begin(), bytes.end());
        }
        std::span<const std::uint8_t> TakeDocument() {
            const std::size_t start = in.Position(), length = ReadStart(1) + 1 - start;
            in.Take(length - 4);  // the length itself has been read
            return all.subspan(start, length);
        }
        void ReadEnd(std::size_t end) {
            if (in.Position() != end) throw BSONError("an element reaches beyond its document");
            in.Read<std::uint8_t>();
        }

        // Keys are short: one pass finds the end and whether all letters are ASCII, as they nearly always are.
        std::string_view ReadKey() {
            const std::string_view rest = Rest();
            std::size_t length = 0;
            char allBits = 0;
            while (length < rest.size() && rest[length]) allBits |= rest[length++];
            if (length == rest.size()) throw BSONError("a key has no end");
            in.Take(length + 1);
            const std::string_view key = rest.substr(0, length);
            return allBits & 0x80 ? mended = ToValidUtf8(key) : key;
        }

        void ReadValue(BSONValue& into, std::uint8_t kind, int depth) {
            auto& value = into.value;
            switch (kind) {
                case Double: value = in.Read<double>(); return;
                case String: {
                    const auto bytes = in.Take(ReadLength());
                    if (bytes.empty() || bytes.back() != 0) throw BSONError("a text has no end");
                    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
                    while (text.ends_with('\0')) text.remove_suffix(1);
                    const bool isPlain = std::none_of(text.begin(), text.end(), [](char c) { return c & 0x80; });
                    value.emplace<Text>(isPlain ? text : mended = ToValidUtf8(text));
                    return;
                }
                case Object: return ReadDocument(into, depth + 1);
                case Array: return ReadArray(into, depth + 1);
                case Binary: {
                    const std::size_t length = ReadLength();
                    in.Read<std::uint8_t>();  // the subtype doesn't matter
                    const auto bytes = in.Take(length);
                    value = std::make_shared<const ByteArray>(bytes.begin(), bytes.end());
                    return;
                }
                case Boolean: value = in.Read<std::uint8_t>() != 0; return;
                case Date: value = ReadDate(); return;
                case None: return;
                case Int32: value = in.Read<std::int32_t>(); return;
                case Int64: value = in.Read<std::int64_t>(); return;
                default: throw BSONError(fmt::format("Don't know elementType={}", kind));
            }
        }

        DateTime ReadDate() {
            const auto milliseconds = in.Read<std::int64_t>();
            constexpr std::int64_t perMillisecond = TimeSpan::ticksPerMillisecond;
            if (milliseconds < -DateTime::unixEpochTicks / perMillisecond) throw BSONError("a date lies before year 1");
            if (milliseconds > (DateTime::maxTicks - DateTime::unixEpochTicks) / perMillisecond)
                return DateTime::MaxValue();
            return {DateTime::unixEpochTicks + milliseconds * perMillisecond};
        }

        // Long arrays hold only whole numbers, with their keys in order. From the first element that doesn't fit, the
        // array is read as a document.
        void ReadArray(BSONValue& into, int depth) {
            const std::size_t end = ReadStart(depth);
            Packed numbers;
            IndexKey key;
            for (; in.Position() < end && TakeNumberUnder(key); key.Next()) numbers.push_back(in.Read<std::int32_t>());
            if (in.Position() >= end) {
                into.value = numbers.empty() ? std::make_shared<List>() : std::make_shared<List>(std::move(numbers));
                return ReadEnd(end);
            }

            Document document;
            key = {};
            for (const std::int32_t number : numbers) {
                document.Append(key) = number;
                key.Next();
            }
            ReadEntries(document, end, depth);
            BSONArray array;
            for (key = {}; BSONValue* value = document.Find(key); key.Next()) array.Add(std::move(*value));
            into = array;
        }
        // If the next element is a whole number with this key, skips to its value and returns true.
        bool TakeNumberUnder(std::string_view key) {
            const std::string_view rest = Rest();
            const std::size_t length = key.size() + 2;
            if (rest.size() < length || rest[0] != Int32 || rest[length - 1]) return false;
            // Letter by letter: comparing the whole key at once would have to wait for the digit written last.
            if (std::mismatch(key.begin(), key.end(), rest.begin() + 1).first != key.end()) return false;
            in.Take(length);
            return true;
        }

        std::string_view Rest() const { return {reinterpret_cast<const char*>(all.data()) + in.Position(), in.Left()}; }

        std::span<const std::uint8_t> all;
        ByteReader in;
        std::span<const std::string_view> unreadKeys;
        std::string mended;  // the last key or text that wasn't valid
    };

    // ------------------------------------------------------------------------------------------------- writing
    static void WriteKey(ByteArray& out, Element kind, std::string_view key) {
        out.push_back(kind);
        Append(out, key);
        out.push_back(0);
    }

    template <class F>
    static void WriteDocument(ByteArray& out, int depth, F writeElements) {
        if (depth > SimpleBSON::deepestNesting) throw BSONError("a document is nested too deeply");
        const std::size_t start = out.size();
        Append(out, std::int32_t(0));
        writeElements();
        out.push_back(0);
        const auto length = std::int32_t(out.size() - start);
        std::memcpy(out.data() + start, &length, 4);
    }

    static void WriteObject(ByteArray& out, const BSONObject& document, int depth) {
        WriteDocument(out, depth, [&] {
            for (int i = 0; i < document.Count(); i++) WriteValue(out, document.Key(i), document.At(i), depth);
        });
    }

    // Must be fast: each world has tens of thousands of numbers, and the server saves a hundred worlds at once.
    static void WriteNumbers(ByteArray& out, const Packed& numbers) {
        const std::size_t start = out.size(), longestKey = std::to_string(numbers.size()).size();
        out.resize(start + numbers.size() * (2 + longestKey + sizeof(std::int32_t)));
        std::uint8_t* at = out.data() + start;
        IndexKey key;
        for (const std::int32_t number : numbers) {
            *at++ = Int32;
            for (const char digit : std::string_view(key)) *at++ = std::uint8_t(digit);
            *at++ = 0;
            std::memcpy(at, &number, sizeof number);
            at += sizeof number;
            key.Next();
        }
        out.resize(std::size_t(at - out.data()));
    }

    static void WriteArray(ByteArray& out, const BSONArray& array, int depth) {
        WriteDocument(out, depth, [&] {
            if (const Packed* numbers = array.PackedInt32()) return WriteNumbers(out, *numbers);
            IndexKey key;
            for (int i = 0; i < array.Count(); i++, key.Next()) WriteValue(out, key, array[i], depth);
        });
    }

    static void WriteValue(ByteArray& out, std::string_view key, const BSONValue& value, int depth) {
        using Kind = BSONValue::ValueType;
        switch (value.valueType()) {
            case Kind::Double: WriteKey(out, Double, key); return Append(out, value.doubleValue());
            case Kind::String: {
                const std::string text = value.stringValue();
                WriteKey(out, String, key);
                Append(out, std::int32_t(text.size() + 1));
                Append(out, text);
                return out.push_back(0);
            }
            case Kind::Object: WriteKey(out, Object, key); return WriteObject(out, BSONObject(value), depth + 1);
            case Kind::Array: WriteKey(out, Array, key); return WriteArray(out, BSONArray(value), depth + 1);
            case Kind::Binary: {
                const ByteArray& bytes = value.binaryValue();
                WriteKey(out, Binary, key);
                Append(out, std::int32_t(bytes.size()));
                out.push_back(0);
                return Append(out, std::span(bytes));
            }
            case Kind::Boolean: WriteKey(out, Boolean, key); return out.push_back(value.boolValue());
            case Kind::UTCDateTime:
                WriteKey(out, Date, key);
                return Append(out,
                              (value.dateTimeValue().ticks - DateTime::unixEpochTicks) / TimeSpan::ticksPerMillisecond);
            case Kind::None: return WriteKey(out, None, key);
            case Kind::Int32: WriteKey(out, Int32, key); return Append(out, value.int32Value());
            case Kind::Int64: WriteKey(out, Int64, key); return Append(out, value.int64Value());
        }
    }
};

BSONObject SimpleBSON::Load(std::span<const std::uint8_t> bytes, int depth) { return LoadAround(bytes, {}, depth); }

BSONObject SimpleBSON::LoadAround(std::span<const std::uint8_t> bytes,
                                  std::initializer_list<std::string_view> unreadKeys, int depth) {
    try {
        BSONObject document;
        BSONCodec::Reader(bytes, unreadKeys).ReadDocument(document, depth);
        return document;
    } catch (const std::out_of_range& error) {
        throw BSONError(error.what());
    }
}

void SimpleBSON::ForEachEntry(const BSONValue& value,
                              const std::function<void(const std::string& key, const BSONValue&)>& visit) {
    if (value.valueType() != BSONValue::ValueType::Binary) {
        const BSONObject document(value);
        for (int i = 0; i < document.Count(); i++) visit(document.Key(i), document.At(i));
        return;
    }
    try {
        BSONCodec::Reader(value.binaryValue()).VisitEntries(visit);
    } catch (const std::out_of_range& error) {
        throw BSONError(error.what());
    }
}

std::vector<std::span<const std::uint8_t>> SimpleBSON::DocumentsIn(std::span<const std::uint8_t> bytes) {
    try {
        return BSONCodec::Reader(bytes).TakeDocuments();
    } catch (const std::out_of_range& error) {
        throw BSONError(error.what());
    }
}

std::optional<ByteArray> SimpleBSON::Dump(const BSONObject& document) {
    thread_local ByteArray draft;  // its memory is reused, and the result takes no more than it needs
    try {
        draft.clear();
        BSONCodec::WriteObject(draft, document, 0);
        return ByteArray(draft.begin(), draft.end());
    } catch (const std::exception& error) {
        LogError("SimpleBSON.Dump encodeDocument failed. Exception: {}", error.what());
        return std::nullopt;
    }
}

void SimpleBSON::AppendJoined(ByteArray& bytes, Written document, std::string_view name, int firstNumber,
                              std::span<const Written> others) {
    constexpr std::size_t mostDigits = 10, typeAndZero = 2;
    std::size_t most = document.size();
    for (const Written each : others) most += typeAndZero + name.size() + mostDigits + each.size();
    const std::size_t begin = bytes.size();
    bytes.resize(begin + most);
    char* const start = reinterpret_cast<char*>(bytes.data()) + begin;
    char* at = std::copy(document.begin(), document.end() - 1, start);  // without its final zero
    for (const Written each : others) {
        *at++ = Object;
        at = std::copy(name.begin(), name.end(), at);
        at = std::to_chars(at, at + mostDigits, firstNumber++).ptr;
        *at++ = 0;
        at = std::copy(each.begin(), each.end(), at);
    }
    *at++ = 0;
    const auto length = std::int32_t(at - start);
    std::memcpy(start, &length, sizeof length);
    bytes.resize(begin + std::size_t(length));
}
