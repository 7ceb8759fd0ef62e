#include <set>

#include "tests/server/TestClient.h"

TEST(Newcomers, AreDressedAndUnlikeEachOther) {
    using enum AnimationHotSpots;
    TestServer server;
    std::set<BlockType> hair;
    std::set<Gender> genders;
    for (int i = 0; i < 12; i++) {
        const PlayerData& record = server.server->OpenAccount("player " + std::to_string(i))->record;
        for (const AnimationHotSpots slot : {Hair, Shirt, Pants, Shoes})
            EXPECT_NE(record.hotSpotsBlockTypes[slot], PlayerData::DefaultLook()[slot]) << i << " " << int(slot);
        hair.insert(record.hotSpotsBlockTypes[Hair]);
        genders.insert(record.gender);
    }
    EXPECT_EQ(hair.size(), 12);
    EXPECT_EQ(genders.size(), 2);
}
