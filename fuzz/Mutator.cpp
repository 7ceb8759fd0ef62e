#include "fuzz/Mutator.h"

#include <random>

#include "model/bson/SimpleBSON.h"

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t largest);

namespace {
std::minstd_rand dice;
int Roll(int below) { return below > 0 ? int(dice() % unsigned(below)) : 0; }

std::int32_t AnyNumber() {
    constexpr std::int32_t edges[] = {0, 1, -1, 2, 255, 4906, 65536, INT32_MAX, INT32_MIN};
    return Roll(2) ? edges[Roll(std::size(edges))] : std::int32_t(dice()) >> Roll(31);
}

BSONValue AnyValue() {
    switch (Roll(8)) {
        case 0: return AnyNumber();
        case 1: return double(AnyNumber()) / 3;
        case 2: return std::int64_t(AnyNumber()) * AnyNumber();
        case 3: return Roll(2) == 0;
        case 4: return std::string(std::size_t(Roll(20)), char(Roll(256)));
        case 5: return ByteArray(std::size_t(Roll(40)), std::uint8_t(Roll(256)));
        case 6: return std::vector<std::int32_t>(std::size_t(Roll(20)), AnyNumber());
        default: return BSONObject();
    }
}

BSONObject Changed(const BSONObject& document);

BSONValue Changed(const BSONValue& value) {
    using Kind = BSONValue::ValueType;
    if (value.valueType() == Kind::Object && Roll(8)) return Changed(BSONObject(value));
    if (value.valueType() == Kind::Int32 && Roll(4)) return AnyNumber();
    if (value.valueType() == Kind::Binary && Roll(4)) {
        ByteArray bytes = value.binaryValue();
        bytes.resize(bytes.size() + 16);
        bytes.resize(LLVMFuzzerMutate(bytes.data(), bytes.size() - 16, bytes.size()));
        return bytes;
    }
    return AnyValue();
}

BSONObject Changed(const BSONObject& document) {
    const int changed = Roll(document.Count()), what = Roll(10);
    BSONObject copy;
    for (int i = 0; i < document.Count(); i++) {
        const bool isIt = i == changed;
        if (isIt && what == 0) continue;
        copy.Set(document.Key(i), isIt && what > 1 ? Changed(document.At(i)) : document.At(i));
        if (isIt && what == 1) copy.Set(document.Key(i) + "0", document.At(i));
    }
    return copy;
}
}  // namespace

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t largest,
                                               unsigned int seed) {
    dice.seed(seed);
    if (Roll(20) == 0) return LLVMFuzzerMutate(data, size, largest);
    BSONObject document;
    try {
        if (Roll(20)) document = SimpleBSON::Load({data, size});
    } catch (const BSONError&) {
    }
    if (document.Count() == 0) document = FirstDocument();
    for (int i = Roll(4); i >= 0; i--) document = Changed(document);
    const std::optional<ByteArray> bytes = SimpleBSON::Dump(document);
    static bool hasFitted = false;
    if (bytes && bytes->size() > largest && !hasFitted) {
        std::fprintf(stderr, "No document fits into %zu bytes: -max_len=%zu does\n", largest, bytes->size() * 2);
        std::_Exit(1);
    }
    if (!bytes || bytes->size() > largest) return LLVMFuzzerMutate(data, size, largest);
    hasFitted = true;
    std::copy(bytes->begin(), bytes->end(), data);
    return bytes->size();
}
