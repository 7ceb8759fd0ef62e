#include <gmock/gmock.h>

#include "Folders.h"
#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "tests/support/Sources.h"

namespace {
// What the server can send, by topic.
std::map<std::string, std::vector<std::string>> Catalogue() {
    std::map<std::string, std::vector<std::string>> topics;
    for (const std::string& line : Split(ReadTextFile(TEST_DATA "/messages.txt").value(), '\n'))
        if (const auto colon = line.find(": "); colon != std::string::npos && line[0] != '#')
            topics[line.substr(0, colon)] = Split(line.substr(colon + 2), ' ');
    return topics;
}

std::string handled;
void Note(const BSONObject& message) { handled += message["text"].stringValue(); }
const MessageTable rows{
    {"test", Needs::Nothing, Note},
    {"test world", Needs::World, Note},
    {"test error", Needs::Nothing, [](const BSONObject&) { throw BSONError("a handler's error"); }},
    {"test end", Needs::Nothing, [](const BSONObject&) { throw EndOfBatch(); }},
};

BSONObject Saying(const char* id, const char* text) {
    BSONObject message;
    message.Set("ID", id);
    message.Set("text", text);
    return message;
}
std::string Handle(const std::vector<std::pair<std::string, BSONValue>>& batch, int count) {
    BSONObject document;
    for (const auto& [key, value] : batch) document.Set(key, value);
    document.Set("mc", count);
    handled.clear();
    NetworkClient::HandleMessages(document);
    return handled;
}
}  // namespace

TEST(MessageTable, NoMessageHasTwoHandlers) { EXPECT_THAT(MessageTable::Duplicates(), testing::IsEmpty()); }

TEST(MessageTable, HandlesWhatTheServerSends) {
    std::set<std::string> known;
    for (const std::string& id : MessageTable::KnownIds())
        if (!id.starts_with("test")) known.insert(id);
    std::vector<std::string> unheard;
    for (const auto& [topic, ids] : Catalogue())
        for (const std::string& id : ids)
            if (known.erase(id) == 0) unheard.push_back(id);
    EXPECT_THAT(known, testing::IsEmpty()) << "the server never sends these";
    // No screen waits for the first two, nobody draws from the opponent's discarded cards, and no client asks for more
    // of a pack.
    EXPECT_THAT(unheard, testing::UnorderedElementsAre("YT", "IFW", "MpMCDfodC", "GiveItemPackExtraItems"));
}

// Whatever clients wait for must be sent by somebody.
TEST(MessageTable, TheLocalServerSendsWhatClientsListenTo) {
    const std::pair<const char*, const char*> neverSent[] = {
        {"it is one server, and no other has the player's world", "OoIP OoIPC DR"},
        {"it never fails in this way, says what is wrong another way, or just closes the connection",
         "FastLoginFail GErr KErr MBS PlayerCreationFail PlayerDataLoadFail LoginTokenUpdate"},
        {"other names for what it says by RIi, AG, the cards' answers and the rollbacks of each request",
         "ARm ARmBi US ACard RCard GcDust RcDust RbCC RbSB RbSS RdBAo RollbackMsg VIPET"},
        {"the answers say it at once", "CLoad IInUse"},
        {"clients see it in HOP, mP and UD", "GHOP SHb FP OPELU pStatusUp GFP"},
        {"portals and tiles change by themselves", "AcP DcP MRdmg"},
        {"no card of the table does it", "MpMCDfdC MpMCDfoD MpMDCRev DebugCardOpening"},
    };
    std::set<std::string> waiting;
    for (const std::string& id : MessageTable::KnownIds())
        if (!id.starts_with("test")) waiting.insert(id);
    ForEachSource([&](const std::string& file, const std::string& text) {
        if (!file.starts_with("localserver/") && !file.starts_with("model/requests/")) return;
        if (file.ends_with("Requests.cpp")) return;  // what clients send
        std::erase_if(waiting, [&](const std::string& id) { return text.find('"' + id + '"') != std::string::npos; });
    });
    std::set<std::string> explained;
    for (const auto& [reason, ids] : neverSent)
        for (const std::string& id : Split(ids, ' ')) explained.insert(id);
    EXPECT_THAT(waiting, testing::IsSubsetOf(explained));
}

TEST(MessageTable, OneBadMessageDoesNotAffectTheOthers) {
    const BSONObject a = Saying("test", "a"), b = Saying("test", "b");
    EXPECT_EQ(Handle({{"m0", a}, {"m1", b}, {"m2", b}}, 2), "ab");
    EXPECT_EQ(Handle({{"m0", a}, {"m2", b}}, 3), "ab");
    EXPECT_EQ(Handle({{"m0", a}, {"m1", 5}, {"m2", b}}, 3), "ab");
    EXPECT_EQ(Handle({{"m0", a}, {"m1", BSONObject()}, {"m2", b}}, 3), "ab");
    EXPECT_EQ(Handle({{"m0", a}, {"m1", Saying("test error", "")}, {"m2", b}}, 3), "ab");
    EXPECT_EQ(Handle({{"m0", a}, {"m1", Saying("Test", "x")}, {"m2", Saying("test world", "x")}, {"m3", b}}, 4), "ab");
    EXPECT_EQ(Handle({{"m0", a}, {"m1", Saying("test end", "")}, {"m2", b}}, 3), "a");
    EXPECT_EQ(Handle({{"m0", a}}, 2'000'000'000), "a");
}
