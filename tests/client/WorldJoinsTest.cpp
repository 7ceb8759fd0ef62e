// Journeys to other worlds that the server refuses.
#include "client/audio/AudioManager.h"
#include "engine/sound/Mixer.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "tests/client/AvatarScene.h"

namespace {
class WorldJoins : public AvatarScene {
protected:
    WorldJoins() {
        Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        Run(0.1f);
        world->worldName = "MEADOW";
        Put(BlockType::Portal, here);
        As<IPortal>(world->GetWorldItemData(here))->targetWorldID = "TOWN";
        player->CheckMapPointChange();
    }
    static void Refuse(WorldJoinResult why = WorldJoinResult::TooManyPlayersInWorld) {
        Hear(Message("TTjW").Add("JR", int(why)));
        Run(0.5f);
    }
    const std::map<std::string, std::function<void()>> ways{
        {"a portal", [this] { player->GoFromPortal(here); }},
        {"a warp", [this] { controller->WarpToWorld("TOWN", "friend"); }},
        {"a way whose owner is gone", [] { SceneLoader::CheckIfWeCanGoFromWorldToWorld("TOWN", ""); }},
    };
};
}  // namespace

TEST_F(WorldJoins, LeaveThePlayerInPlace) {
    using enum WorldJoinResult;
    ControllerHelper::audioManager = controller->node->AddComponent<AudioManager>();
    std::vector<float> second(2 * Mixer::rate);
    for (const auto& [name, go] : ways)
        for (const WorldJoinResult why : {TooManyPlayersInWorld, AdminLockedWorld, NotAllowed}) {
            go();
            ASSERT_EQ(Sent("TTjW"), 1) << name << " " << int(why);
            Refuse(why);
            EXPECT_EQ(Scenes::ActiveName(), SceneLoader::worldSceneName) << name << " " << int(why);
            EXPECT_EQ(SessionState::connectionStatus, PlayerConnectionStatus::InRoom) << name << " " << int(why);
            EXPECT_EQ(Sent("LW") + Sent("TTjW"), 0) << name << " " << int(why);
            Mixer::Mix(second.data(), Mixer::rate);
            EXPECT_EQ(Mixer::Volume(SoundGroup::Music), 0) << name << ": the music goes on";
        }
}

TEST_F(WorldJoins, PlayersWhoVanishedInAPortalReappearThere) {
    const auto size = [&] { return player->wrapperDirectionScale->LocalScale().y; };
    Put(BlockType::VortexPortal, here);
    As<IPortal>(world->GetWorldItemData(here))->targetWorldID = "TOWN";
    Run(0.5f);
    ASSERT_EQ(Sent("TTjW"), 1) << "it takes any player inside";
    EXPECT_EQ(size(), 0);
    Refuse();
    Run(1);
    EXPECT_EQ(size(), 1) << "the avatar is visible again";
    EXPECT_TRUE(player->CanUseButtons());
    EXPECT_EQ(player->GetPlayerMapPoint(), here);
    EXPECT_EQ(Sent("TTjW"), 0) << "and isn't taken again until it has left";
}

TEST_F(WorldJoins, SendThePlayersPositionFirst) {
    for (const auto& [name, go] : ways) {
        OutgoingMessages::SendPlayerPosition(Message("mP").Document());
        go();
        EXPECT_EQ(Sent("mP"), 1) << name << ": the server refuses players who seem to be elsewhere";
        Refuse();
    }
    OutgoingMessages::SendPlayerPosition(Message("mP").Document());
    SceneLoader::GoFromWorldToMainMenu();
    EXPECT_EQ(Sent("mP"), 1) << "even the latest one";
}

TEST_F(WorldJoins, LeadToTheMenuFromAnotherServer) {
    for (const char* name : {"a portal", "a warp"}) {
        ways.at(name)();
        StaticPlayer::ServerChanged();
        Sent("");
        Refuse();
        EXPECT_EQ(Sent("TTjW"), 1) << name;  // back to the meadow
        Refuse();
        EXPECT_EQ(Sent("LW"), 1) << name;
        EXPECT_EQ(Scenes::ActiveName(), SceneLoader::worldSceneName) << name;  // until the server lets the player go
    }
}

TEST_F(WorldJoins, EndWhenThePlayerLeavesForTheMenu) {
    const std::string hub = ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation);
    controller->WarpToWorld(hub, "friend");
    SceneLoader::GoFromWorldToMainMenu();
    Hear(Message("LW"));
    Sent("");
    SceneLoader::JoinDynamicWorld(hub, "", true);
    EXPECT_EQ(Sent("TTjW"), 1) << "they can start again from there";
    SceneLoader::WorldJoinSuccess();
}

TEST_F(WorldJoins, ObeyTheRulesOfWarps) {
    controller->WarpToWorld(ConfigData::GetWorldNameFromWorldType(WorldType::NetherWorld), "friend");
    record->currentWorldType = WorldType::JetRace;
    controller->WarpToWorld("TOWN", "friend");
    EXPECT_EQ(Sent("TTjW"), 0);
}
