#include <gmock/gmock.h>

#include "model/config/blocks/BlockTable.h"
#include "model/player/PlayerData.h"
#include "model/world/SilentWorldPresenter.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
struct DamageWatch : SilentWorldPresenter {
    int damages = 0, healed = 0;
    void MakeDamage(Vector2i, LayerType, bool) override { damages++; }
    void MakeReviveDamage(Vector2i, LayerType) override { healed++; }
};
}  // namespace

TEST(Hits, ABlockAbsorbsHitsThenBreaksAndHealsWhenLeftAlone) {
    // Granite with 400 hit points that absorbs one hit. An empty hand takes 250, but 50 less from stone.
    const bool wasInited = std::exchange(ConfigData::blocksAreInited, true);
    ConfigData::blockHitPoints.rows[std::size_t(Granite)] = 400;
    ConfigData::hitBuffer.rows[std::size_t(Granite)] = 1;
    ConfigData::hitForce.rows[std::size_t(None)] = 250;

    DamageWatch screen;
    World world(screen);
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
    PlayerData player;
    player.playerId = "a";
    const Vector2i p(3, 3);
    for (const LayerType layer : {LayerType::Block, LayerType::Background}) {
        world.SetBlock(Granite, p, layer);
        const auto hit = [&] { return world.HitBlock(p, layer, None, &player); };
        EXPECT_FALSE(hit());
        EXPECT_EQ(world.GetTileState(p, layer).hitsRequired, 400);
        EXPECT_FALSE(hit());
        EXPECT_EQ(world.GetTileState(p, layer).hitsRequired, 200);
        EXPECT_TRUE(world.IsBlockReviving(p, layer));
        EXPECT_TRUE(hit());
        EXPECT_FALSE(world.IsBlockReviving(p, layer));
    }
    EXPECT_EQ(screen.damages, 4);
    EXPECT_FALSE(world.HitBlock(p, LayerType::Block, None, nullptr));
    ConfigData::blocksAreInited = wasInited;
}
