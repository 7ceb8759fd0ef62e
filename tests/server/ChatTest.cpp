#include <sodium.h>

#include "localserver/Limits.h"
#include "localserver/answers/Notices.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Expressions.h"
#include "model/config/Limits.h"
#include "model/data/PlayerReport.h"
#include "model/player/InventoryRecords.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

class ChatOnTheServer : public testing::Test {
protected:
    ChatOnTheServer() {
        for (TestClient* each : {&ann, &ben}) each->LogIn();
        ann.Enter("HERE");
        ben.Enter("FAR");
        ann.Ask({Message("Af").Add("U", ben.playerId)});
        ben.Ask({Message("ConfirmFriendRequest").Add("U", ann.playerId)});
    }
    static std::string Packed(const Message& words) {
        const ByteArray bytes = *SimpleBSON::Dump(words.Document());
        std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
        sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
        return text.c_str();  // without the terminating zero
    }

    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"};
};

TEST_F(ChatOnTheServer, PrivateMessagesShowBothPlayersNamesAndWorlds) {
    const BSONObject own =
        ann.Ask(Message("PCM").Add("TID", ben.playerId).Add("msg", "psst"), "PCM")["CmB"].objectValue();
    const BSONObject heard = ben.Await("PCM")["CmB"].objectValue();
    EXPECT_EQ(own["userID"].stringValue(), ben.playerId);
    EXPECT_EQ(own["channel"].stringValue(), "FAR");
    EXPECT_EQ(heard["userID"].stringValue(), ann.playerId);
    EXPECT_EQ(heard["channel"].stringValue(), "HERE");
    EXPECT_EQ(heard["nick"].stringValue(), own["nick"].stringValue());
    EXPECT_EQ(heard["message"].stringValue(), "psst");
    PlayerData& bens = server.server->OpenAccount("ben")->record;
    const auto placeOfBen = [&] {
        ben.Ask({Message("PCM").Add("TID", ann.playerId).Add("msg", "psst")});
        return ann.Await("PCM")["CmB"]["channel"].stringValue();
    };
    for (bool* isShown : {&bens.showLocation, &bens.showOnlineStatus}) {
        *isShown = false;
        EXPECT_EQ(placeOfBen()[0], '#') << "nobody can follow him there";
        *isShown = true;
    }
    EXPECT_EQ(placeOfBen(), "FAR");
    bens.playerAdminStatus = AdminStatus::Moderator;
    bens.adminWantsToGoGhostMode = true;
    EXPECT_EQ(placeOfBen()[0], '#') << "nobody knows that he is watching";
    bens.playerAdminStatus = AdminStatus::None;
    const BSONObject lost = ann.Ask(Message("PCM").Add("TID", "cid").Add("msg", "psst"), "PCM");
    EXPECT_FALSE(lost["S"].boolValue()) << "there is no such player, and she may write it again";
    ben.Ask({Message("RemoveFriend").Add("U", ann.playerId)});
    const BSONObject again = ann.Ask(Message("PCM").Add("TID", ben.playerId).Add("msg", "psst"), "PCM");
    EXPECT_FALSE(again["S"].boolValue()) << "he doesn't want to hear from her any more";
}

// The device may stay asleep until the connection is closed, or until its player continues on another one.
TEST_F(ChatOnTheServer, MessagesWaitForASleepingDevice) {
    {
        const Lowered patience{Limits::longestSilenceOfDevice, 0.0};  // as if Ben's device had been silent for a while
        const BSONObject answer = ann.Ask(Message("PCM").Add("TID", ben.playerId).Add("msg", "psst"), "PCM");
        EXPECT_FALSE(answer.ContainsKey("CmB")) << "she may write it again";
        for (const TestClient* each : {&ann, &ben})
            Notices::Tell(*server.server, each->playerId, "4;REPORTS;REPORTS_ENOUGH");
    }
    TestClient tablet(server, ben);
    EXPECT_EQ(tablet.Await("OMsg")[NetStrings::message].stringValue(), "4;REPORTS;REPORTS_ENOUGH");
    ann.Enter("NEXT");  // her device has woken up
    ann.Ask({Message("RtP")});
    EXPECT_EQ(ann.Await("OMsg")[NetStrings::message].stringValue(), "4;REPORTS;REPORTS_ENOUGH");
}

TEST_F(ChatOnTheServer, AGlobalMessageCostsGemsAndShowsItsRealSender) {
    Account& account = *server.server->OpenAccount("ann");
    account.record.gems = 2600;
    const std::string packed = Packed(Message("").Add("message", "hi").Add("userID", ben.playerId));  // she isn't Ben

    EXPECT_EQ(ann.Ask(Message("GM").Add("msg", packed), "GM")["GMsgR"].int32Value(), 0) << "she has just begun to play";
    account.record.xpLevel = 25;
    EXPECT_EQ(ann.Ask(Message("GM").Add("msg", packed), "GM")["GMsgR"].int32Value(), 7);
    EXPECT_EQ(account.record.gems, 100);
    EXPECT_EQ(ben.Await("BGM")["CmB"]["userID"].stringValue(), ann.playerId);
    EXPECT_EQ(ann.Ask(Message("GM").Add("msg", packed), "GM")["GMsgR"].int32Value(), 6);
    EXPECT_EQ(account.record.gems, 100);
}

TEST_F(ChatOnTheServer, ANoteInABottleReachesSomebodyElse) {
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
    EXPECT_EQ(note->worldname, "");  // she didn't tell it
    EXPECT_EQ(note->senderId, "");
}

TEST_F(ChatOnTheServer, MessagesReachTheRightPlayers) {
    TestClient cid{server, "cid", "HERE"};
    Account& account = *server.server->OpenAccount("ann");
    const auto says = [&](const char* id, const std::string& text) {
        return ann.Changes(Message(id).Add("msg", text).Add("TID", ben.playerId), {.told = true});
    };
    EXPECT_EQ(says("WCM", "Hello"), "ann hears UdQ; cid hears WCM");
    EXPECT_EQ(says("WCM", std::string(10'000, 'x')), "");
    std::string laughter;
    for (int i = 0; i < ConfigData::chatCharacterLimit / 2; i++) laughter += "<sprite=\"emj\" name=\"1f600\">";
    EXPECT_EQ(says("WCM", laughter), "cid hears WCM") << "as many characters as players can type";
    EXPECT_EQ(says("PCM", "Hello"), "ann hears PCM; ben hears PCM");
    EXPECT_EQ(says("PCCM", "Sit!"), "");
    World& world = server.server->FindRoom("HERE")->world;
    world.SetBlock(BlockType::LockWorld, world.playerStartPosition + Vector2i(1, 4), LayerType::Block,
                   {"ID", "SOMEBODY"});
    EXPECT_EQ(says("PCCM", "Sit!"), "") << "pets only listen to their owners";
    account.record.gems = 5000;
    account.record.xpLevel = 25;
    EXPECT_EQ(says("GM", Packed(Message("").Add("message", "hi"))),
              "ann: gems 5000 > 2500; ann hears GM RG; ben hears BGM; cid hears BGM");
    EXPECT_EQ(says("GM", Packed(Message("").Add("message", ""))), "ann hears GM") << "she gets an answer anyway";
    EXPECT_EQ(says("MGMbP", ""), "") << "only staff can delete it";
    account.record.playerAdminStatus = AdminStatus::Moderator;
    EXPECT_EQ(says("MGMbP", ""), "ann hears MGMbP; ben hears MGMbP; cid hears MGMbP");
    account.record.playerAdminStatus = AdminStatus::None;
    PlayerData& hidden = server.server->OpenAccount("ben")->record;
    hidden.playerAdminStatus = AdminStatus::Admin;
    hidden.adminWantsToGoGhostMode = true;
    EXPECT_EQ(says("PCM", "Hello"), "ann hears PCM") << "he is hidden";
    ann.Ask({Message("LW")});
    EXPECT_EQ(says("WCM", "Hello"), "") << "she isn't in a world";
}

TEST_F(ChatOnTheServer, ChatLimitsStillCountAfterReentering) {
    TestClient cid{server, "cid", "HERE"};
    std::ptrdiff_t heard = 0;
    for (int visit = 0; visit < 3; visit++) {
        ann.Ask(std::vector(30, Message(Message("WCM").Add("msg", "Hello"))));
        ann.Enter("FAR");
        ann.Enter("HERE");
        heard += std::ranges::count(cid.Ask(), "WCM", [](const BSONObject& news) { return news["ID"].stringValue(); });
    }
    EXPECT_THAT(heard, testing::AllOf(testing::Gt(15), testing::Lt(30)));
}

TEST_F(ChatOnTheServer, ABottleIsUsedUpAndItsNoteKeepsTheText) {
    const auto bottle = [&](bool isSigned) {
        return Message("ThwnMsg")
            .Add(Vector2i{40, 30})
            .Add("Topic", "Help")
            .Add("Message", "I am here")
            .AddIf(isSigned, "U", true)
            .AddIf(isSigned, NetStrings::WorldNameKey, true);
    };
    EXPECT_THAT(ann.Changes(bottle(true)), testing::StartsWith("ann: ConsumableMessageBottleEmpty 3 > 2"));
    const auto& lying = server.server->FindRoom("FAR")->world.collectables;
    for (int i = 0; i < 50 && lying.empty(); i++) ben.Ask();
    ASSERT_EQ(lying.size(), 1u);
    BSONObject note = lying[0].GetAsBSON();
    EXPECT_EQ(InWords(note["InventoryDataKey"].objectValue()),
              "creationTicks=now sendername=PlayerD896 worldname=HERE topic=Help message=I am here");
    server.server->OpenAccount("ann")->Remove(InventoryKey(BlockType::ConsumableMessageBottleEmpty), 2);
    EXPECT_EQ(ann.Changes(bottle(false), {.told = true}), "ann hears SInv") << "she has no other";
}

TEST_F(ChatOnTheServer, NotesReachOthersInOtherWorlds) {
    const auto found = [&](const char* world) {
        server.Pass(world, 1);
        return server.server->FindRoom(world)->world.collectables.size();
    };
    TestClient cid{server, "cid", "HERE"};
    ben.Ask({Message("LW")});
    ann.Ask({Message("ThwnMsg").Add(Vector2i{40, 30}).Add("Topic", "Help").Add("Message", "Who finds this?")});
    EXPECT_EQ(found("HERE"), 0u);
    ann.Enter("SHORE");
    EXPECT_EQ(found("SHORE"), 0u) << "she wrote it herself";
    server.server->Save();
    server.Restart();
    TestClient dora{server, "dora", "BAY"};
    for (int i = 0; i < 2; i++) EXPECT_EQ(found("BAY"), 1u) << "once only";
    const auto* note =
        As<MessageBottleInventoryData>(server.server->FindRoom("BAY")->world.collectables[0].inventoryData);
    EXPECT_EQ(note->sendername + note->worldname, "") << "she didn't tell them";

    Account& finder = *server.server->OpenAccount("dora");
    finder.Add(InventoryKey(note->blockType), 1, server.server->FindRoom("BAY")->world.collectables[0].inventoryData);
    dora.Ask({Message("MsgItemReport")});
    finder.record.playerAdminStatus = AdminStatus::Moderator;
    const BSONObject answer = dora.Ask(Message("QueryReportsByAdmin")
                                           .Add("QueryReportsByAdminTimeValue", 5)
                                           .Add("QueryReportsByAdminReasonsValue", ""),
                                       "QueryReportsByAdmin");
    const auto reports = PlayerReport::Read(answer["QueryReportResult"].stringValue());
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].message, "Help: Who finds this?");
    EXPECT_EQ(reports[0].targetId, ann.playerId) << "staff can find the writer";
}

TEST_F(ChatOnTheServer, NotesArriveOneAtATime) {
    const Message bottle = Message("ThwnMsg").Add(Vector2i{40, 30}).Add("Topic", "Help").Add("Message", "Again");
    ann.Ask({bottle, bottle});
    Room& shore = *server.server->FindRoom("FAR");
    for (int i = 0; i < 2; i++) {
        server.Pass("FAR", 1);
        ASSERT_EQ(shore.world.collectables.size(), 1u);
        shore.TakeAway(shore.world.collectables[0].id);
    }
    server.Pass("FAR", 1);
    EXPECT_EQ(shore.world.collectables.size(), 0u);
}

TEST_F(ChatOnTheServer, TheOldestOfThousandsOfNotesAreDeleted) {
    ben.Ask(Message("LW"), "LW");  // otherwise the new note would reach him
    KeptDocument& sea = server.server->Document("bottles", "sea");
    BSONObject drifting;
    for (const char* key : {"senderId", "from"}) drifting.Set(key, "HERE");
    for (int i = 0; i < 3000; i++) sea.content.Set(std::to_string(i), drifting);
    ann.Ask({Message("ThwnMsg").Add(Vector2i{40, 30}).Add("Topic", "Help").Add("Message", "The last")});
    ASSERT_EQ(sea.content.Count(), 1000);
    EXPECT_EQ(sea.content.At(999)["message"].stringValue(), "The last");
}

TEST_F(ChatOnTheServer, FacesAreBoughtOnceAndChosenFromThoseAvailable) {
    const auto buy = [&](AnimationNames face) {
        return ann.Changes(Message("BuyExpression").Add(NetStrings::animationNames, face), {.told = true});
    };
    PlayerData& record = server.server->OpenAccount("ann")->record;
    record.gems = 0;
    EXPECT_EQ(buy(AnimationNames::Dance), "ann hears BuyExpression") << "she can't pay for it";
    record.gems = 100'000;
    EXPECT_EQ(buy(AnimationNames::Dance), "ann: gems 100000 > 97700, faces - > 81; ann hears BuyExpression");
    EXPECT_EQ(buy(AnimationNames::Dance), "ann hears BuyExpression") << "she already has it";
    std::vector<std::int32_t> chosen(ConfigData::maxFaceExpressionCount + ConfigData::maxBodyExpressionCount,
                                     int(AnimationNames::Dance));
    EXPECT_EQ(ann.Changes(Message("ELs").Add(NetStrings::ExpressionList, chosen)),
              "ann: chosen faces - > 81 81 81 81 81 81 81 81 81 81");
    chosen.front() = 100'000;
    EXPECT_EQ(ann.Changes(Message("ELs").Add(NetStrings::ExpressionList, chosen)), "");
}
