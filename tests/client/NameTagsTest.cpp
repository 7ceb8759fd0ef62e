// The tags over the avatars' heads.
#include "client/avatar/NameTags.h"
#include "engine/text/TextLabel.h"
#include "model/items/Locks.h"
#include "model/requests/Message.h"
#include "tests/client/AvatarScene.h"

namespace {
class NameTags : public AvatarScene {
protected:
    static void Meet(const char* id, int country = 999) {
        const Vector2 place = WorldController::ConvertPlayerMapPointToWorldPoint({here.x + 3, here.y});
        std::vector<std::int32_t> worn;
        for (const BlockType type : PlayerData::DefaultLook()) worn.push_back(std::int32_t(type));
        Message message("AnP");
        message.Add("U", id).Add("UN", id).Add("x", double(place.x)).Add("y", double(place.y)).Add("spots", worn);
        Hear(message.Add("Gnd", 0).Add("Ctry", country).Add("IsVIP", false).Add("SIc", 0).Document());
    }
    static const TextLabel& LabelOver(const Node* avatar) {
        return *avatar->Find("UIWrapper/PlayerName")->GetComponent<TextLabel>();
    }
    static const TextLabel& LabelOf(const char* id) { return LabelOver(NetworkPlayers::GetOtherPlayerSceneObject(id)); }
    static std::string TagOf(const char* id) { return LabelOf(id).text.Text(); }
    static void Say(const Message& message) { Hear(message.Document()); }

    // The world's lock, with the rights that it grants.
    void Lock(const std::string& owner, std::vector<std::string> full, std::vector<std::string> minor) {
        auto lock = std::make_shared<ILockWorld>();
        lock->playerWhoOwnsLockId = owner;
        lock->playersWhoHaveAccessToLock = std::move(full);
        lock->playersWhoHaveMinorAccessToLock = std::move(minor);
        ControllerHelper::playerNamesManager->UpdateRightsIconsOnWorldLockUpdate(lock.get());
    }
};
}  // namespace

TEST_F(NameTags, ShowRightsFlagNameClanAndStatus) {
    Meet("ann", 246);
    EXPECT_EQ(TagOf("ann"), R"(<sprite="FlagAtlas" name="246">ann)");
    ControllerHelper::playerNamesManager->UpdatePlayerEntryClanValues(
        "ann",
        Message("CPIU").Add("CD", 7).Add("CmR", 1).Add("CF", 1).Add("CN", "Xylophones").Add("CG", "XY").Document());
    Lock("ann", {}, {});
    Say(Message("PSicU").Add("U", "ann").Add("SIc", 2));
    EXPECT_EQ(TagOf("ann"),
              "<sprite=\"FlagAtlas\" name=\"rown\"><sprite=\"FlagAtlas\" name=\"246\">ann<#56C6F4> [XY]\n"
              "<sprite=\"FlagAtlas\" anim=\"typing_1,typing_4,3\">");
    Say(Message("PSicU").Add("U", "ann").Add("SIc", 5));  // there is no such status
    Say(Message("PSicU").Add("U", "ann").Add("SIc", 0));
    ControllerHelper::playerNamesManager->UpdatePlayerEntryClanValues("ann", Message("CPIU").Add("CmR", 0).Document());
    EXPECT_EQ(TagOf("ann"), R"(<sprite="FlagAtlas" name="246">ann)");
    EXPECT_EQ(NetworkPlayers::GetNetworkPlayerData("ann")->clanName, "");
}

TEST_F(NameTags, FollowTheWorldsLock) {
    for (const char* id : {"ann", "ben", "cid"}) Meet(id);
    Lock("ann", {"ben;BEN"}, {"cid;CID"});
    EXPECT_EQ(TagOf("ann"), R"(<sprite="FlagAtlas" name="rown">ann)");
    EXPECT_EQ(TagOf("ben"), R"(<sprite="FlagAtlas" name="rmaj">ben)");
    EXPECT_EQ(TagOf("cid"), R"(<sprite="FlagAtlas" name="rmin">cid)");
    ControllerHelper::playerNamesManager->UpdateRightsIconsOnWorldLockUpdate(nullptr);
    for (const char* id : {"ann", "ben", "cid"}) EXPECT_EQ(TagOf(id), id);
}

TEST_F(NameTags, AreEmptyOverInvisiblePlayers) {
    Meet("ann");
    const auto putOn = [](const char* id, BlockType shoes) { Say(Message("WeOwC").Add("U", id).Add("hBlock", shoes)); };
    putOn("ann", BlockType::SuitInvisibility);
    EXPECT_EQ(TagOf("ann"), "");
    putOn("ann", BlockType::ShoesBrown);
    EXPECT_EQ(TagOf("ann"), "ann");
}

TEST_F(NameTags, OnlyTheNewVIPTellsTheOthers) {
    Meet("ann");
    EXPECT_EQ(LabelOf("ann").color, Color::white);
    Say(Message("VIPEndTimeChanged").Add("U", "ann"));
    EXPECT_NE(LabelOf("ann").color, Color::white);
    EXPECT_EQ(Sent("PlayerNameUpdate"), 0);
    Say(Message("VIPEndTimeChanged").Add("U", "me"));
    EXPECT_EQ(Sent("PlayerNameUpdate"), 1);
}
