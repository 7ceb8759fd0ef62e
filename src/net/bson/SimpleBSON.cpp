#include "net/bson/SimpleBSON.h"

#include <charconv>

#include "base/Log.h"
#include "base/Text.h"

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

// An array's keys are "0", "1" and so on.
class IndexKey {
public:
    std::string_view operator()(std::size_t index) {
        const char* end = std::to_chars(text, text + sizeof text, index).ptr;
        return {text, std::size_t(end - text)};
    }

private:
    char text[20];
};

// The text itself when it is plain, as nearly all are; otherwise what `mended` then holds.
std::string_view Mended(std::string_view text, std::string& mended) {
    const bool isPlain = std::none_of(text.begin(), text.end(), [](char letter) { return letter & 0x80; });
    return isPlain ? text : mended = ToValidUtf8(text);
}
}  // namespace

struct BSONCodec {
    using Packed = std::vector<std::int32_t>;

    // ------------------------------------------------------------------------------------------------- reading
    static std::string_view ReadKey(ByteReader& in, std::span<const std::uint8_t> all) {
        const std::string_view rest(reinterpret_cast<const char*>(all.data()) + in.Position(), in.Left());
        const std::size_t length = rest.find('\0');
        if (length == rest.npos) throw BSONError("a key has no end");
        in.Take(length + 1);
        return rest.substr(0, length);
    }

    static std::size_t ReadLength(ByteReader& in) {
        const auto length = in.Read<std::int32_t>();
        if (length < 0) throw BSONError("a length is negative");
        return std::size_t(length);
    }

    // Calls `take` with the kind and key of each element; it must read the value.
    template <class F>
    static void ReadElements(ByteReader& in, std::span<const std::uint8_t> all, int depth, F take) {
        if (depth > SimpleBSON::deepestNesting) throw BSONError("a document is nested too deeply");
        const std::size_t start = in.Position(), length = ReadLength(in);
        if (length < 5 || length > all.size() - start) throw BSONError("a document's length is wrong");
        const std::size_t end = start + length - 1;
        while (in.Position() < end) {
            const auto kind = in.Read<std::uint8_t>();
            switch (kind) {
                case Double:
                case String:
                case Object:
                case Array:
                case Binary:
                case Boolean:
                case Date:
                case None:
                case Int32:
                case Int64: break;
                default: throw BSONError(fmt::format("Don't know elementType={}", kind));
            }
            const std::string_view key = ReadKey(in, all);
            take(Element(kind), key);
        }
        if (in.Position() != end) throw BSONError("an element reaches beyond its document");
        in.Read<std::uint8_t>();
    }

    static BSONValue ReadValue(ByteReader& in, std::span<const std::uint8_t> all, Element kind, int depth) {
        switch (kind) {
            case Double: return in.Read<double>();
            case String: {
                const auto bytes = in.Take(ReadLength(in));
                if (bytes.empty() || bytes.back() != 0) throw BSONError("a text has no end");
                std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
                while (text.ends_with('\0')) text.remove_suffix(1);
                std::string mended;
                return Mended(text, mended);
            }
            case Object: return ReadDocument(in, all, depth + 1);
            case Array: return ReadArray(in, all, depth + 1);
            case Binary: {
                const std::size_t length = ReadLength(in);
                in.Read<std::uint8_t>();  // the subtype says nothing here
                const auto bytes = in.Take(length);
                return ByteArray(bytes.begin(), bytes.end());
            }
            case Boolean: return in.Read<std::uint8_t>() != 0;
            case Date: return ReadDate(in.Read<std::int64_t>());
            case None: return {};
            case Int32: return in.Read<std::int32_t>();
            case Int64: return in.Read<std::int64_t>();
        }
        return {};
    }

    static DateTime ReadDate(std::int64_t milliseconds) {
        constexpr std::int64_t perMillisecond = TimeSpan::ticksPerMillisecond;
        if (milliseconds < -DateTime::unixEpochTicks / perMillisecond) throw BSONError("a date lies before year 1");
        if (milliseconds > (DateTime::maxTicks - DateTime::unixEpochTicks) / perMillisecond)
            return DateTime::MaxValue();
        return {DateTime::unixEpochTicks + milliseconds * perMillisecond};
    }

    static BSONObject ReadDocument(ByteReader& in, std::span<const std::uint8_t> all, int depth) {
        BSONObject document;
        std::string mended;
        ReadElements(in, all, depth, [&](Element kind, std::string_view key) {
            document.Add(Mended(key, mended), ReadValue(in, all, kind, depth));
        });
        return document;
    }

    static BSONArray ReadArray(ByteReader& in, std::span<const std::uint8_t> all, int depth) {
        // Nearly every array has its keys in order, and most of the long ones hold only whole numbers.
        BSONArray array;
        Packed numbers;
        IndexKey expected;
        std::size_t count = 0;
        bool onlyNumbers = true;
        std::optional<BSONObject> unordered;  // holds everything as soon as a key isn't the expected one
        ReadElements(in, all, depth, [&](Element kind, std::string_view key) {
            if (!unordered && key != expected(count++))
                unordered = WithKeys(onlyNumbers ? BSONArray(BSONValue(numbers)) : array);
            if (unordered) return unordered->Add(ToValidUtf8(key), ReadValue(in, all, kind, depth));
            if (onlyNumbers && kind == Int32) return numbers.push_back(in.Read<std::int32_t>());
            if (onlyNumbers) {
                onlyNumbers = false;
                for (const std::int32_t number : numbers) array.Add(number);
            }
            array.Add(ReadValue(in, all, kind, depth));
        });
        if (unordered) return InOrder(*unordered);
        if (onlyNumbers && count > 0) return BSONArray(BSONValue(numbers));
        return array;
    }

    static BSONObject WithKeys(const BSONArray& array) {
        BSONObject document;
        IndexKey key;
        for (int i = 0; i < array.Count(); i++) document.Add(key(std::size_t(i)), array[i]);
        return document;
    }
    static BSONArray InOrder(const BSONObject& document) {
        BSONArray array;
        IndexKey key;
        for (std::size_t i = 0; const BSONValue* found = document.Find(key(i)); i++) array.Add(*found);
        return array;
    }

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

    static void WriteArray(ByteArray& out, const BSONArray& array, int depth) {
        WriteDocument(out, depth, [&] {
            IndexKey key;
            if (const Packed* numbers = array.PackedInt32()) {
                for (std::size_t i = 0; i < numbers->size(); i++) {
                    WriteKey(out, Int32, key(i));
                    Append(out, (*numbers)[i]);
                }
                return;
            }
            for (int i = 0; i < array.Count(); i++) WriteValue(out, key(std::size_t(i)), array[i], depth);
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

BSONObject SimpleBSON::Load(std::span<const std::uint8_t> bytes) {
    ByteReader in(bytes);
    try {
        return BSONCodec::ReadDocument(in, bytes, 0);
    } catch (const std::out_of_range& error) {
        throw BSONError(error.what());
    }
}

std::optional<ByteArray> SimpleBSON::Dump(const BSONObject& document) {
    try {
        ByteArray bytes;
        BSONCodec::WriteObject(bytes, document, 0);
        return bytes;
    } catch (const std::exception& error) {
        LogError("SimpleBSON.Dump encodeDocument failed. Exception: {}", error.what());
        return std::nullopt;
    }
}
