// Handles a message as if it had come from the server, in a state in which it is allowed:
//     Hear(Message("PL").Add("U", "ann"));
#pragma once
#include <gmock/gmock.h>

#include "base/Log.h"
#include "client/session/NetworkClient.h"
#include "model/requests/Message.h"

enum class Faults { Fail, Pass };  // whether the test fails if the message is invalid

inline void Hear(const BSONObject& message, Faults faults = Faults::Fail) {
    const int before = LoggedErrorCount();
    BSONObject batch;
    batch.Set("m0", message);
    batch.Set("mc", 1);
    NetworkClient::HandleMessages(batch);
    const std::vector<std::string> errors = LoggedErrors();
    const std::size_t added = std::min(std::size_t(LoggedErrorCount() - before), errors.size());
    for (std::size_t i = errors.size() - added; i < errors.size() && faults == Faults::Fail; i++)
        EXPECT_THAT(errors[i], testing::Not(testing::HasSubstr("the server's message")));
}
