// Loads the game's own tables before each test of the model, whatever the previous one has read.
#include <gtest/gtest.h>

#include "model/config/csv/Tables.h"

namespace {
class FreshTables : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        ConfigData::fullInitDone = false;
        ConfigData::InitConfigData();
    }
};

[[maybe_unused]] const bool isRegistered = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshTables);
    return true;
}();
}  // namespace
