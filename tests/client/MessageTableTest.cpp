#include <gmock/gmock.h>

#include "net/client/MessageTable.h"

TEST(MessageTable, NoMessageHasTwoHandlers) { EXPECT_THAT(MessageTable::Duplicates(), testing::IsEmpty()); }
