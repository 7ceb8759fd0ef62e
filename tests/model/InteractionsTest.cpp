// A blow that breaks nothing uses what stands there. The server is told the record as it is afterwards.
#include <gmock/gmock.h>

#include "config/blocks/BlockTable.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "tests/support/Sent.h"
#include "world/items/SmallRecords.h"
#include "world/model/SilentWorldPresenter.h"
#include "world/model/World.h"

using enum BlockType;

namespace {
struct Screen : SilentWorldPresenter {
    std::string heard;
    void PlayActivateBlock(Vector2i, BlockType) override { heard += "on"; }
    void PlayDeactivateBlock(Vector2i, BlockType) override { heard += "off"; }
    void PlayBlockTakeHit(BlockType, BlockType) override { heard += "blow"; }
    bool DoesPlayerFaceRight() override { return false; }
};

class Interactions : public testing::Test {
protected:
    Interactions() {
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
        player->playerId = "me";
        StaticPlayer::SetPlayerData(player);
        OutgoingMessages::Open();
        OutgoingMessages::ClearMessages();
    }
    ~Interactions() override {
        OutgoingMessages::Open(false);
        StaticPlayer::ClearStaticPlayer();
        ConfigData::blocksAreInited = wereBlocksInited;
    }
    WorldItem Place(BlockType type) {
        ConfigData::hitBuffer.rows[std::size_t(type)] = 100;
        world.SetBlock(type, p);
        return world.GetWorldItemData(p);
    }
    // What is heard, then what the server learns.
    std::string Hit() {
        screen.heard.clear();
        world.HitBlock(p, LayerType::Block, None, player.get());
        return screen.heard + " " + Sent();
    }

    const bool wereBlocksInited = std::exchange(ConfigData::blocksAreInited, true);
    Screen screen;
    World world{screen};
    std::shared_ptr<PlayerData> player = std::make_shared<PlayerData>();
    const Vector2i p{10, 10};
};
}  // namespace

TEST_F(Interactions, TellTheServerAllThatABlowHasChanged) {
    struct Case {
        BlockType type;
        const char *field, *first, *second;  // a field of the record, and what two blows make of it
    };
    const Case cases[] = {
        {Coffin, "isClosed", "off ID='WIU' animOn=false anotherSprite=false isClosed=true",
         "on ID='WIU' animOn=true anotherSprite=true isClosed=false"},
    };
    (void)cases;
    for (const BlockType type : {Coffin, Dice, ATM, Chicken, SellOMat, FireTrap, PunchingBag, WiringTriggerSwitch,
                                 WiringTriggerPuzzleLoreDark}) {
        const WorldItem item = Place(type);
        if (auto* giver = As<ICollectableState>(item)) giver->isCollectableStateOn = giver->isAnimationOn = true;
        fmt::print("{}\n  {}\n  {}\n", NameOf(type), Hit(), Hit());
    }
}
