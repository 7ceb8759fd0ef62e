#include <gmock/gmock.h>

#include "model/data/PlayerHistory.h"

// In the format that servers write.
TEST(PlayerHistory, FieldsAreReadByTheirPositions) {
    const std::vector<std::string> texts{"2026/12/05-12:00:00.000000",
                                         "Ban:Game.By:Ann.Reason:Scamming",
                                         "2026.12.05-12.00.00.123456",
                                         "Ban:World.To:Cid.Why:Gambling:much",
                                         "yesterday",
                                         "Ban",
                                         "2026/12/06-12:00:00.000000"};
    const std::vector<Penalty> read = Penalty::Read(texts, Penalty::Ban);
    ASSERT_EQ(read.size(), 3) << "the last date has no details";
    EXPECT_EQ(std::tuple(read[0].name, read[0].reason), std::tuple("Ann", "Scamming"));
    EXPECT_EQ(std::tuple(read[1].name, read[1].reason), std::tuple("Cid", "Gambling"));
    EXPECT_EQ(read[0].time, DateTime::FromDate(2026, 12, 5, 12));
    EXPECT_EQ(read[1].time, read[0].time);
    EXPECT_EQ(std::tuple(read[2].time, read[2].name), std::tuple(DateTime(), ""));
    EXPECT_EQ(Penalty::Read({texts[0], "Reason:Spamming.By:Ann"}, Penalty::Warning)[0].reason, "Spamming");
}
