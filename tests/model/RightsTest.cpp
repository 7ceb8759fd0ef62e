#include <gmock/gmock.h>

#include "model/config/blocks/BlockTable.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/Portals.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
class Rights : public testing::Test {
protected:
    Rights() {
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
        owner.playerId = "owner";
        friendly.playerId = "friend";
        stranger.playerId = "stranger";
        for (const Vector2i p : {inSmall, elsewhere}) world.SetBlock(Granite, p);
    }
    // All locks belong to the same owner, whose friend may build.
    template <class Lock>
    Lock* Place(BlockType type, Vector2i p, bool isOpen) {
        world.SetBlock(type, p, LayerType::Block, {"owner", "OWNER"});
        auto* lock = As<Lock>(world.GetWorldItemData(p));
        lock->isOpen = isOpen;
        lock->playersWhoHaveAccessToLock = {"friend;FRIEND"};
        return lock;
    }
    std::string WhoMay(Vector2i p, LayerType layer, BlockType type) {
        std::string names;
        for (const auto& [letter, player] : {std::pair{'o', &owner}, {'f', &friendly}, {'s', &stranger}})
            if (world.DoesPlayerHaveRightToModifyMapPoint(p, player, layer, type)) names += letter;
        return names;
    }

    World world;
    PlayerData owner, friendly, stranger;
    const Vector2i inSmall{10, 10}, smallLock{11, 10}, elsewhere{30, 10}, worldLock{32, 10};
};
}  // namespace

TEST_F(Rights, FollowTheLockThatCoversTheTile) {
    struct Case {
        const char *situation, *hit, *hitBackground, *place, *placeSmallLock, *placeWorldLock;
        Vector2i p;
    };
    const auto expect = [&](const Case& c) {
        EXPECT_EQ(WhoMay(c.p, LayerType::Block, None), c.hit) << c.situation;
        EXPECT_EQ(WhoMay(c.p, LayerType::Background, None), c.hitBackground) << c.situation;
        EXPECT_EQ(WhoMay(c.p, LayerType::Block, Marble), c.place) << c.situation;
        EXPECT_EQ(WhoMay(c.p, LayerType::Block, LockSmall), c.placeSmallLock) << c.situation;
        EXPECT_EQ(WhoMay(c.p, LayerType::Block, LockWorld), c.placeWorldLock) << c.situation;
    };
    expect({"no lock", "ofs", "ofs", "ofs", "ofs", "ofs", elsewhere});
    auto* small = Place<ILockSmall>(LockSmall, smallLock, false);
    expect({"small lock, closed", "of", "of", "of", "", "o", inSmall});
    expect({"outside of the small lock", "ofs", "ofs", "ofs", "ofs", "o", elsewhere});
    small->isOpen = true;
    expect({"small lock, open", "ofs", "ofs", "ofs", "", "o", inSmall});
    expect({"the open lock itself", "o", "ofs", "o", "", "o", smallLock});
    small->isOpen = false;
    auto* big = Place<ILockWorld>(LockWorld, worldLock, false);
    expect({"world lock, closed", "of", "of", "of", "o", "", elsewhere});
    expect({"small lock in a locked world", "of", "of", "of", "", "", inSmall});
    big->isOpen = true;
    expect({"world lock, open", "ofs", "ofs", "ofs", "o", "", elsewhere});
    world.SetBlock(None, worldLock);
    world.SetBlock(None, smallLock);
    expect({"locks removed", "ofs", "ofs", "ofs", "ofs", "ofs", inSmall});
}

TEST_F(Rights, ALockProtectsEvenIfItsRecordIsIncomplete) {
    const ILockSmall lock = *Place<ILockSmall>(LockSmall, smallLock, false);
    BSONArray friends;
    friends.Add(BSONValue());
    friends.Add("friend;FRIEND");
    const std::vector<Vector2i> backwards(lock.lockMapPoints.rbegin(), lock.lockMapPoints.rend());
    const std::tuple<const char*, BSONValue, const char*> cases[] = {
        {"playerWhoOwnsLockId", BSONValue(), "f"},
        {"playersWhoHaveAccessToLock", friends, "of"},
        {"playersWhoHaveAccessToLock", BSONValue(), "o"},
        {"isOpen", "yes", "of"},
        {"lockMapPoints", backwards, "of"},
    };
    for (const auto& [key, value, mayBuild] : cases) {
        BSONObject document = lock.GetAsBSON();
        document.Set(key, value);
        world.SetWorldItemData(smallLock, DataFactory::SpawnFromBSON(document));
        for (const Vector2i p : backwards) {
            if (p == smallLock) continue;  // only the owner may touch the lock itself
            EXPECT_EQ(WhoMay(p, LayerType::Block, Marble), mayBuild) << key << p.ToString();
        }
    }
}

TEST_F(Rights, AnAreaOnlyGrowsOverFreeLand) {
    const auto* first = Place<ILockSmall>(LockSmall, {10, 10}, false);
    EXPECT_THAT(first->lockMapPoints,
                testing::ElementsAreArray(
                    {Vector2i(10, 10), {10, 9}, {9, 10}, {10, 11}, {11, 10}, {9, 9}, {11, 9}, {9, 11}, {11, 11}}));
    const auto* second = Place<ILockSmall>(LockMedium, {13, 10}, false);
    EXPECT_EQ(second->lockMapPoints.size(), 49u - 6u);  // the first holds two columns of three tiles
    EXPECT_EQ(world.GetLockSmallWhichLockAreaContainsMapPoint({11, 10})->itemId, first->itemId);
    // Built tiles only, in any shape.
    for (int x = 40; x < 60; x++) world.SetBlock(Granite, {x, 20});
    EXPECT_EQ(world.GetNewLockMapPoints(LockSmall, {40, 20}, true).size(), 9u);
    EXPECT_EQ(world.GetNewLockMapPoints(LockSmall, {40, 20}, true).back(), Vector2i(48, 20));
}

TEST_F(Rights, LockedPortalsServeTheirBuilders) {
    Place<ILockWorld>(LockWorld, worldLock, false);
    for (const Vector2i p : {Vector2i(5, 5), Vector2i(6, 5)}) world.SetBlock(Portal, p);
    auto* from = As<IPortal>(world.GetWorldItemData({5, 5}));
    auto* to = As<IPortal>(world.GetWorldItemData({6, 5}));
    from->targetWorldID = "a";  // this world, in lower case
    from->targetEntryPointID = "Cellar";
    to->entryPointID = "cellar";
    EXPECT_TRUE(world.DoesPlayerHaveRightToGoPortal(&stranger, {5, 5}));
    to->isLocked = true;
    EXPECT_FALSE(world.DoesPlayerHaveRightToGoPortal(&stranger, {5, 5}));
    EXPECT_TRUE(world.DoesPlayerHaveRightToGoPortal(&owner, {5, 5}));
    from->targetWorldID = "B";
    EXPECT_TRUE(world.DoesPlayerHaveRightToGoPortal(&stranger, {5, 5}));
    EXPECT_TRUE(world.DoesPlayerHaveRightToGoPortal(&stranger, {40, 30}));  // the world's entrance
}
