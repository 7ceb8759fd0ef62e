#include <sodium.h>

#include "model/bson/SimpleBSON.h"
#include "model/player/InventoryRecords.h"
#include "tests/server/TestClient.h"

class ChatOnTheServer : public testing::Test {
protected:
    ChatOnTheServer() {
        for (TestClient* each : {&ann, &ben}) each->LogIn();
        ann.Enter("HERE");
        ben.Enter("FAR");
    }
    static std::string Packed(const Message& words) {
        const ByteArray bytes = *SimpleBSON::Dump(words.Document());
        std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
        sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
        return text.c_str();  // without the end zero
    }

    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"};
};

TEST_F(ChatOnTheServer, BothSidesOfAPrivateTalkLearnWhoAndWhereTheOtherIs) {
    const BSONObject own =
        ann.Ask(Message("PCM").Add("TID", ben.playerId).Add("msg", "psst"), "PCM")["CmB"].objectValue();
    const BSONObject heard = ben.Await("PCM")["CmB"].objectValue();
    EXPECT_EQ(own["userID"].stringValue(), ben.playerId);
    EXPECT_EQ(own["channel"].stringValue(), "FAR");
    EXPECT_EQ(heard["userID"].stringValue(), ann.playerId);
    EXPECT_EQ(heard["channel"].stringValue(), "HERE");
    EXPECT_EQ(heard["nick"].stringValue(), own["nick"].stringValue());
    EXPECT_EQ(heard["message"].stringValue(), "psst");
    const BSONObject lost = ann.Ask(Message("PCM").Add("TID", "cid").Add("msg", "psst"), "PCM");
    EXPECT_FALSE(lost["S"].boolValue()) << "nobody is there, and she may write it again";
}

TEST_F(ChatOnTheServer, AGlobalMessageCostsGemsAndTellsItsRealSender) {
    Account& account = *server.server->OpenAccount("ann");
    account.record.gems = 2600;
    const std::string packed = Packed(Message("").Add("message", "hi").Add("userID", ben.playerId));  // she isn't Ben

    EXPECT_EQ(ann.Ask(Message("GM").Add("msg", packed), "GM")["GMsgR"].int32Value(), 7);
    EXPECT_EQ(account.record.gems, 100);
    EXPECT_EQ(ben.Await("BGM")["CmB"]["userID"].stringValue(), ann.playerId);
    EXPECT_EQ(ann.Ask(Message("GM").Add("msg", packed), "GM")["GMsgR"].int32Value(), 6);
    EXPECT_EQ(account.record.gems, 100);
}

TEST_F(ChatOnTheServer, ANoteDriftsToSomebodyElse) {
    ann.Ask({Message("ThwnMsg")
                 .Add(Vector2i{40, 30})
                 .Add("Topic", "Help")
                 .Add("Message", "I am on an island")
                 .Add("U", true)});
    const auto& lying = server.server->FindRoom("FAR")->world.collectables;
    for (int i = 0; i < 50 && lying.empty(); i++) ben.Ask();
    ASSERT_EQ(lying.size(), 1u);
    const auto* note = As<MessageBottleInventoryData>(lying[0].inventoryData);
    ASSERT_TRUE(note);
    EXPECT_EQ(note->message, "I am on an island");
    EXPECT_FALSE(note->sendername.empty());
    EXPECT_EQ(note->worldname, "");  // she kept that to herself
    EXPECT_EQ(note->senderId, "");
}
