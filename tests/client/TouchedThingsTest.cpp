// Items that are hit or walked over move, open or make a sound for a moment. When they have come to rest, client and
// server agree: what the server keeps is what the next visitor finds.
#include <set>

#include "model/config/rules/PlacedItemRights.h"
#include "tests/client/ServedStage.h"
#include "tests/support/Describe.h"
#include "tests/support/Differences.h"

namespace {
class TouchedThings : public ServedStage {
protected:
    void PutAvatar(Vector2i tile) const {
        controller->player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(tile));
        Run(0.4f);
    }
    void Strike(Vector2i p) {
        BlockHit hit;
        hit.mapPoint = p;
        controller->MineBlockWithTool(hit, LayerType::Block);
        Run(0.3f);
        Exchange();
    }
    void Cross(Vector2i p) {
        for (const Vector2i tile : {p + Vector2i{0, 1}, p, here}) {  // it gives way, opens, and shuts
            PutAvatar(tile);
            Exchange();
        }
    }
    // Clients time the traps and work out other looks themselves, and servers have clocks of their own.
    static BSONObject RecordOf(const World& side, Vector2i p) {
        static const std::set<std::string> leftOut{"damageNow", "anotherSprite", "activatedTicks",
                                                   "lastUpdateTimeTicks"};
        BSONObject record;
        if (const WorldItem item = side.GetWorldItemData(p))
            for (const BSONObject all = item->GetAsBSON(); const std::string& key : all.Keys())
                if (!leftOut.contains(key)) record.Set(key, all[key]);
        return record;
    }
};
}  // namespace

TEST_F(TouchedThings, AreTheSameOnBothSidesOnceAtRest) {
    Enter(480, 270);
    Connect();
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    const Vector2i p = here + Vector2i{1, 0};
    int tried = 0;
    for (int number = 1; number < int(BlockType::END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        if (ConfigData::IsBlockCheckPoint(type)) continue;  // it moves whenever a player comes back to life there
        world->SetBlock(BlockType::None, p);
        world->SetBlock(type, p, LayerType::Block, {me->playerId, StaticPlayer::theRealPlayername});
        if (!world->GetWorldItemData(p)) continue;
        controller->ChangeBlock(p);
        tried++;
        TellServer();
        Strike(p);
        Cross(p);
        Run(4);
        Exchange();
        EXPECT_EQ(Difference(RecordOf(*world, p), RecordOf(WorldAtServer(), p)), "") << NameOf(type);
    }
    EXPECT_GT(tried, 100);
}
