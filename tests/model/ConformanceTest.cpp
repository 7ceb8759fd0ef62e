// Public test cases for the formats that aren't our own.
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "Folders.h"
#include "base/Files.h"
#include "model/bson/SimpleBSON.h"
#include "model/transport/Lzma.h"

namespace {
ByteArray FromHex(const std::string& hex) {
    ByteArray bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 2)
        bytes.push_back(std::uint8_t(std::stoi(hex.substr(i, 2), nullptr, 16)));
    return bytes;
}
std::string ToHex(const ByteArray& bytes) {
    std::string hex;
    for (const std::uint8_t byte : bytes) hex += fmt::format("{:02X}", byte);
    return hex;
}

// Reads a document and writes it again. Returns nothing if it is refused.
std::optional<std::string> Again(const std::string& hex) {
    try {
        return ToHex(SimpleBSON::Dump(SimpleBSON::Load(FromHex(hex))).value());
    } catch (const BSONError&) {
        return std::nullopt;
    }
}

void ForEachCase(const char* kind,
                 const std::function<void(const std::string& name, const nlohmann::json& each)>& check) {
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(TEST_DATA "/bson_corpus")) {
        const auto cases = nlohmann::json::parse(ReadTextFile(file.path()).value());
        if (!cases.contains(kind)) continue;
        for (const auto& each : cases[kind]) {
            check(cases["description"].get<std::string>() + ": " + each["description"].get<std::string>(), each);
            count++;
        }
    }
    EXPECT_GT(count, 20);
}
}  // namespace

TEST(Conformance, ValidDocumentsStayAsTheyAre) {
    ForEachCase("valid", [](const std::string& name, const nlohmann::json& each) {
        const std::string hex = each["canonical_bson"];
        std::optional<std::string> expected = ToHex(FromHex(hex));                     // in capital letters
        if (name.starts_with("Binary type: subtype")) expected->replace(22, 2, "00");  // we only write subtype 0
        if (name == "DateTime: Y10K") expected->replace(14, 16, "FFDB1FD277E60000");   // the latest possible time
        if (name.starts_with("Multiple types")) expected = std::nullopt;  // includes types that we don't support
        EXPECT_EQ(Again(hex), expected) << name;
    });
}

TEST(Conformance, BrokenDocumentsAreRefused) {
    // Other programs write these, and reading them does no harm.
    const char* const tolerated[] = {"subtype 0x02 length", "invalid UTF-8", "with a spot for an EOO",
                                     "garbage after envelope", "Invalid boolean value of"};
    ForEachCase("decodeErrors", [&](const std::string& name, const nlohmann::json& each) {
        const bool isTolerated =
            std::ranges::any_of(tolerated, [&](const char* part) { return name.find(part) != std::string::npos; });
        EXPECT_EQ(Again(each["bson"]).has_value(), isTolerated) << name;
    });
}

TEST(Conformance, PackedData) {
    for (const auto& file : std::filesystem::directory_iterator(TEST_DATA "/lzma_alone")) {
        const std::string name = file.path().filename();
        const ByteArray packed = ReadBinaryFile(file.path()).value();
        if (!name.starts_with("good")) {
            EXPECT_THROW(DecodeLzmaAlone(packed), std::runtime_error) << name;
            continue;
        }
        const ByteArray text = DecodeLzmaAlone(packed);
        EXPECT_EQ(std::string(text.begin(), text.end()), "Hello\nWorld!\n") << name;
        EXPECT_THROW(DecodeLzmaAlone(std::span(packed).first(packed.size() - 8)), std::runtime_error) << name;
    }
}
