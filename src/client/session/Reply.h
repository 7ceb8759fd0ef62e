// A callback for an answer, to be set just before the request is sent. It stays set until it is cleared, or its owner
// is gone. Answers for which none is set are dropped.
//     Reply converted;
//     const MessageTable ENTRY{{"CI", Needs::Nothing, PassOn<converted>}};
//     ... converted = {this, [this](const BSONObject& reply) { Finish(reply); }};
//         OutgoingMessages::ConvertItems(source);
#pragma once
#include "base/Callback.h"
#include "client/session/MessageTable.h"

using Reply = Callback<const BSONObject&>;

template <Reply& reply>
void PassOn(const BSONObject& message) {
    reply(message);
}
