#include <gmock/gmock.h>

#include "model/bson/SimpleBSON.h"

namespace {
ByteArray FromHex(std::string_view hex) {
    ByteArray bytes;
    std::string digits;
    for (const char c : hex)
        if (c != ' ') digits += c;
    for (std::size_t i = 0; i + 1 < digits.size(); i += 2)
        bytes.push_back(std::uint8_t(std::stoi(digits.substr(i, 2), nullptr, 16)));
    return bytes;
}
// Empty documents nested in each other, each under the key "a".
ByteArray Nested(char kind, int levels) {
    ByteArray nested = FromHex("0500000000");
    for (int i = 0; i < levels; i++) {
        ByteArray outer;
        Append(outer, std::int32_t(nested.size() + 8));
        outer.push_back(std::uint8_t(kind));
        Append(outer, std::string_view("a\0", 2));
        Append(outer, std::span(nested));
        outer.push_back(0);
        nested = outer;
    }
    return nested;
}
BSONObject Document(std::string_view key, BSONValue value) {
    BSONObject document;
    document.Set(key, std::move(value));
    return document;
}
}  // namespace

TEST(BSON, ValuesHaveTheirPublishedForm) {
    BSONArray mixed;
    mixed.Add(7);
    mixed.Add("a");
    const std::pair<BSONObject, const char*> cases[] = {
        {BSONObject(), "05000000 00"},
        {Document("a", 1), "0C000000 10 6100 01000000 00"},
        {Document("s", "abc"), "10000000 02 7300 04000000 61626300 00"},
        {Document("p", std::vector<Vector2i>{{1, 2}, {-1, 3}}),
         "1D000000 05 7000 10000000 00 01000000 02000000 FFFFFFFF 03000000 00"},
        {Document("t", DateTime::FromDate(1970, 1, 1, 0, 0, 1)), "10000000 09 7400 E803000000000000 00"},
        {Document("l", std::vector<std::int32_t>{7}), "14000000 04 6C00 0C000000 10 3000 07000000 00 00"},
        {Document("l", mixed), "1D000000 04 6C00 15000000 10 3000 07000000 02 3100 02000000 6100 00 00"},
    };
    for (const auto& [document, hex] : cases) {
        EXPECT_EQ(SimpleBSON::Dump(document), FromHex(hex)) << hex;
        EXPECT_EQ(SimpleBSON::Dump(SimpleBSON::Load(FromHex(hex))), FromHex(hex));
    }
}

TEST(BSON, MalformedDocumentsAreRefused) {
    for (const char* hex : {"", "0400000000", "FFFFFF7F00", "0C000000 07 6100 01000000 00", "0C000000 10 6100 0100",
                            "10000000 02 7300 FF000000 61626300 00", "13000000 10 6100 01000000 10 6100 02000000 00",
                            "10000000 02 7300 FFFFFFFF 61626300 00"})
        EXPECT_THROW(SimpleBSON::Load(FromHex(hex)), BSONError) << hex;
    EXPECT_THROW(SimpleBSON::Load(Nested(3, 200)), BSONError);
}

TEST(BSON, ArraysMayHaveTheirKeysInAnyOrder) {
    const auto list = [](const char* elements) { return SimpleBSON::Load(FromHex(elements))["l"].int32ListValue(); };
    using testing::ElementsAre;
    EXPECT_THAT(list("1B000000 04 6C00 13000000 10 3100 08000000 10 3000 07000000 00 00"), ElementsAre(7, 8));
    EXPECT_THAT(list("1B000000 04 6C00 13000000 10 3000 07000000 10 3200 08000000 00 00"), ElementsAre(7));
    // Each level is read only once: reading them twice would take years here.
    EXPECT_EQ(SimpleBSON::Load(Nested(4, 60))["a"].arrayValue().Count(), 0);
}

TEST(BSON, LongArraysHaveKeysOfSeveralDigits) {
    const ByteArray bytes = SimpleBSON::Dump(Document("l", std::vector<std::int32_t>(101, 7))).value();
    EXPECT_EQ(bytes.size(), 13u + 10 * 7 + 90 * 8 + 9);  // keys of one, two and three digits
    EXPECT_EQ(ByteArray(bytes.end() - 11, bytes.end()), FromHex("10 31303000 07000000 0000"));
    EXPECT_EQ(SimpleBSON::Load(bytes)["l"].int32ListValue().size(), 101u);
}

TEST(BSON, LargeDocumentsFindTheirKeysAndKeepTheirOrder) {
    BSONObject document;
    for (int i = 0; i < 1000; i++) document.Add(std::to_string(i), i);
    document.Set("500", "other");
    EXPECT_EQ(document["999"].int32Value(), 999);
    EXPECT_EQ(document.Key(500), "500");
    EXPECT_EQ(document["500"].stringValue(), "other");
    EXPECT_THROW(document.Add("3", 3), BSONError);
    EXPECT_THROW(document["none"], BSONError);
}
