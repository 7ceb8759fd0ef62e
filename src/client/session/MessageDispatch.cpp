// The server's messages on their way to their handlers.
#include "base/Log.h"
#include "base/Text.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/RefusalReason.h"
#include "client/ui/hud/DestroyTextAnimation.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"

namespace {
bool IsThereAWorld() { return bool(SessionState::world); }

// Refusals that concern other players are sent as well, but don't count here.
bool IsRefusal(const BSONObject& message) {
    const BSONValue *success = message.Find(NetStrings::Success), *player = message.Find("U");
    return success && success->valueType() == BSONValue::ValueType::Boolean && !success->boolValue() &&
           (!player || player->valueType() != BSONValue::ValueType::String ||
            MessageReading::IsLocal(player->stringValue()));
}

// Tells a player who has been waiting for the answer about the refusal, unless the feature has done so.
void ExplainIfNobodyDoes(const BSONObject& refusal, unsigned textsBefore) {
    const PopupRequests* questions = PopupRequests::OfScene();
    const bool isExplained = DestroyTextAnimation::started != textsBefore || !questions || !questions->IsEmpty();
    if (!isExplained) TellWhyNot("OOPS", RefusalReason(refusal, "OOPS_ERROR"));
}

// An error in one message must not keep the others from their handlers.
void HandleMessage(const BSONValue& value) {
    std::string id = "without an id";
    BSONObject message;
    bool isRefusal = false, isAwaited = false;
    const unsigned textsBefore = DestroyTextAnimation::started;
    const auto complain = [&] { LogException(fmt::format("handling the server's message {}", id)); };
    try {
        message = value.objectValue();
        id = message["ID"].stringValue();
        isRefusal = IsRefusal(message);
        isAwaited = isRefusal && LoadingScreenController::IsLoading() && !LoadingScreenController::IsFullScreen();
        if (isAwaited) LoadingScreenController::HideLoading();
        const MessageTable::Row* row = MessageTable::Find(id, message);
        if (!row)
            LogInfo("Client doesn't support message: {}", id);
        else if (row->needs == Needs::Nothing || IsThereAWorld())
            row->handle(message);
    } catch (const EndOfBatch&) {
        throw;
    } catch (const BSONError&) {
        // Requests that the server can't make sense of are refused without any details.
        isRefusal ? LogInfo("the server refused {}", id) : complain();
    } catch (...) {
        complain();
    }
    if (isAwaited) ExplainIfNobodyDoes(message, textsBefore);
}
}  // namespace

void NetworkClient::HandleMessages(const BSONObject& batch) {
    const BSONValue* count = batch.Find(NetStrings::messageCount);
    if (!count) return LogError("a batch of messages has no count; its keys: {}", Join(batch.Keys(), ", "));
    int missing = 0;  // limits the loop, as the count may be far too high
    try {
        for (int i = 0; i < count->int32Value() && missing < batch.Count(); i++) {
            const std::string key = "m" + std::to_string(i);
            if (const BSONValue* message = batch.Find(key)) {
                HandleMessage(*message);
                continue;
            }
            if (missing++ == 0) LogError("a batch of messages has no {}; its keys: {}", key, Join(batch.Keys(), ", "));
        }
        NetworkPlayers::HandlePositions();
    } catch (const EndOfBatch&) {
    }
}
