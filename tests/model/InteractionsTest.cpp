// Hitting a block that can't be broken uses it. The server gets its record as it is afterwards.
#include <gmock/gmock.h>

#include "base/Random.h"
#include "base/Text.h"
#include "model/config/blocks/BlockTable.h"
#include "model/items/SmallRecords.h"
#include "model/items/Wiring.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/SilentWorldPresenter.h"
#include "model/world/World.h"
#include "tests/support/Sent.h"

using enum BlockType;

namespace {
struct Ears : SilentWorldPresenter {
    std::string heard;
    void PlayActivateBlock(Vector2i, BlockType) override { heard += "on"; }
    void PlayDeactivateBlock(Vector2i, BlockType) override { heard += "off"; }
    void PlayBlockTakeHit(BlockType, BlockType) override { heard += "blow"; }
    bool DoesPlayerFaceRight() override { return false; }
};

class Interactions : public testing::Test {
protected:
    Interactions() {
        Random::Seed(1);
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
        player->playerId = "me";
        StaticPlayer::SetPlayerData(player);
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        OutgoingMessages::Open();
        OutgoingMessages::ClearMessages();
    }
    ~Interactions() override {
        OutgoingMessages::Open(false);
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
        StaticPlayer::ClearStaticPlayer();
        ConfigData::blocksAreInited = wereBlocksInited;
    }
    WorldItem Place(BlockType type) {
        ConfigData::hitBuffer.rows[std::size_t(type)] = 100;
        world.SetBlock(type, p);
        return world.GetWorldItemData(p);
    }
    // The sounds played, then the messages sent.
    std::string Hit() {
        screen.heard.clear();
        world.HitBlock(p, LayerType::Block, None, player.get());
        return Join({screen.heard, Sent()}, screen.heard.empty() ? "" : " ");
    }

    const bool wereBlocksInited = std::exchange(ConfigData::blocksAreInited, true);
    Ears screen;
    World world{screen};
    std::shared_ptr<PlayerData> player = std::make_shared<PlayerData>();
    const Vector2i p{0, 10};
};
}  // namespace

TEST_F(Interactions, SendTheServerEverythingThatAHitChanges) {
    struct Case {
        BlockType type;
        const char *first, *second;  // some of the words after each hit; all of them if nothing may be sent
    };
    const Case cases[] = {
        {Coffin, "off WIU animOn=false anotherSprite=false isClosed=true",
         "on WIU animOn=true anotherSprite=true isClosed=false"},
        {ATM, "off WIU animOn=false isCollectableStateOn=false", "mc=0"},
        {Chicken, "mc=0", "mc=0"},
        {SellOMat, "mc=0", "mc=0"},
        {FireTrap, "blow mc=0", "blow mc=0"},  // it faces the edge of the world
        {PunchingBag, "on MeBA BewF=true dir=5", "on MeBA BewF=true dir=5"},
        {WiringTriggerSwitch, "on WiT animOn=true", "off WiT animOn=false"},
        {WiringTriggerPuzzleLoreDark, "on WiT direction=1", "on WiT direction=2"},
    };
    for (const Case& each : cases) {
        const WorldItem item = Place(each.type);
        if (As<ITrap>(item)) item->blockDirection = BlockDirection::Left;
        auto* giver = As<ICollectableState>(item);
        if (giver) giver->isCollectableStateOn = giver->isAnimationOn = true;
        for (const std::string expected : {each.first, each.second}) {
            const std::string seen = Hit();
            if (expected.ends_with("mc=0")) {
                EXPECT_EQ(seen, expected) << NameOf(each.type);
            }
            for (const std::string& word : Split(expected, ' '))
                EXPECT_THAT(seen, testing::HasSubstr(word)) << NameOf(each.type);
        }
        EXPECT_FALSE(giver && giver->isCollectableStateOn) << NameOf(each.type);
    }
}

TEST_F(Interactions, ADiceGetsItsFaceBeforeItRolls) {
    const WorldItem dice = Place(Dice);
    std::set<int> faces;
    for (int i = 0; i < 60; i++) {
        Hit();
        faces.insert(As<DiceData>(dice)->randomDiceNumber);
    }
    EXPECT_THAT(faces, testing::ElementsAre(0, 1, 2, 3, 4, 5));
}

TEST_F(Interactions, APuzzleTurnsOnFromAnyDirection) {
    const WorldItem puzzle = Place(WiringTriggerPuzzleLoreDark);
    puzzle->blockDirection = BlockDirection(std::numeric_limits<std::int32_t>::max());
    Hit();
    EXPECT_EQ(int(puzzle->blockDirection), 2);
}
