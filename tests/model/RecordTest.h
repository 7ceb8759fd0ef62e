// Player records with the designers' tables, at any time that a test sets.
#pragma once
#include <gmock/gmock.h>

#include "model/config/csv/Tables.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"
#include "tests/support/PlayerDocuments.h"

class RecordTest : public testing::Test {
protected:
    static void SetUpTestSuite() { ConfigData::InitConfigData(); }
    RecordTest() { SetNow(At(0)); }
    ~RecordTest() override { SetNow(DateTime::UtcNow()); }

    static void SetNow(DateTime time) { BrindleTime::SetTimeOffset(time, 0, 0); }
    static DateTime At(int day, double hour = 0) { return DateTime{HandWritten::Day(day)}.AddSeconds(hour * 3600); }
    static PlayerData Read(const HandWritten::Entries& entries, bool remote = false) {
        return PlayerData(HandWritten::Document(entries).bytes, remote);
    }
    static PlayerData NewcomerWith(const HandWritten::Entries& changes) {
        return Read(With(HandWritten::Newcomer(), changes));
    }
};
