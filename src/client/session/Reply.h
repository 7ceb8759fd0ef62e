// An answer that somebody waits for: whoever asks sets the field just before. It stays set until he clears it, or is
// gone; what nobody waits for is dropped.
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
