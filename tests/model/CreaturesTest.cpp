#include <gtest/gtest.h>

#include "model/world/creatures/Packets.h"
#include "model/world/creatures/Way.h"

TEST(CreaturePackets, AreReadAsTheyWereWritten) {
    using enum CreatureCommand;
    for (const CreatureKind kind : {CreatureKind::Enemy, CreatureKind::Pet})
        for (int command = int(Spawn); command <= int(UpdateTarget); command++) {
            const CreaturePacket packet{.time = 5,
                                        .id = 42,
                                        .command = CreatureCommand(command),
                                        .behavior = 7,
                                        .parameters = {1.5f, -0.25f, 3},
                                        .place = {2.5f, 4},
                                        .target = "AB"};
            ByteArray bytes = WritePacket(packet, kind);
            const auto read = ReadPacket(bytes, kind);
            ASSERT_TRUE(read) << command;
            EXPECT_EQ(WritePacket(*read, kind), bytes);
            bytes.pop_back();
            EXPECT_FALSE(ReadPacket(bytes, kind)) << command;
        }
    const ByteArray pet = {0, 0, 0,    0, 0, 0, 0, 0,   42,  0,   0, 0, 4, 0, 1,
                           0, 1, 0x80, 1, 0, 0, 0, 255, 255, 255, 0, 2, 0, 0};
    const auto sync = ReadPacket(pet, CreatureKind::Pet);
    ASSERT_TRUE(sync);
    EXPECT_EQ(sync->place.x, 1.5f);
    EXPECT_EQ(sync->place.y, -1);
    EXPECT_EQ(sync->parameters, std::vector<float>{2});
    const ByteArray bytes = WritePacket({.command = Sync, .parameters = {1, -2}}, CreatureKind::Enemy);
    EXPECT_EQ(ReadPacket(bytes, CreatureKind::Enemy)->velocity, (Vector2{1, -2}));
}

TEST(Creatures, StopAtTheLastOpenTile) {
    const auto isOpen = [](Vector2i p) { return p.x >= 0 && p.x < 20; };
    struct Case {
        float from, velocity, seconds;
        int lastOpen;
        bool isStopped;
    };
    for (const Case& each : {Case{5, 1.2f, 0.5f, 6, false},
                             {18.5f, 2, 1, 19, true},
                             {3, -1, 10, 0, true},
                             {5, 8e6f, 10, 19, true},
                             {5, 0, 10, 5, false}}) {
        const Swept swept = Sweep(Way{.place = {each.from, 3}, .velocity = {each.velocity, 0}}, each.seconds, isOpen);
        EXPECT_EQ(swept.lastOpen.x, each.lastOpen) << each.from;
        EXPECT_EQ(bool(swept.closed), each.isStopped) << each.from;
    }
}
