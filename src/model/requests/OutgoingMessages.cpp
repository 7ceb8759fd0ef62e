#include "model/requests/OutgoingMessages.h"

#include <atomic>
#include <mutex>

#include "base/Log.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"

namespace {
// Locks are taken in this order: messagesLock, then mapPointsLock.
std::recursive_mutex messagesLock;
std::mutex mapPointsLock;

std::atomic<bool> isOpen = false;
std::vector<BSONObject> messagesToSend, wiringUpdateMessages;
std::optional<BSONObject> resurrectMessage, priorityDamageMessage, priorityKillMessage, myPosMessage;
std::vector<Vector2i> recentMapPoints;

void Append(const BSONObject& message) {
    if (isOpen) messagesToSend.push_back(message);
}

void FillOrAppend(std::optional<BSONObject>& slot, const BSONObject& message) {
    const std::scoped_lock lock(messagesLock);
    if (slot)
        Append(message);
    else if (isOpen)
        slot = message;
}

void Take(std::vector<BSONObject>& batch, std::optional<BSONObject>& slot) {
    if (slot) batch.push_back(*std::exchange(slot, std::nullopt));
}

// Messages that only make sense inside a world, in a fixed order.
void TakeWorldMessages(std::vector<BSONObject>& batch) {
    Take(batch, resurrectMessage);
    batch.insert(batch.end(), wiringUpdateMessages.begin(), wiringUpdateMessages.end());
    wiringUpdateMessages.clear();
    {
        const std::scoped_lock lock(mapPointsLock);
        if (!recentMapPoints.empty()) {
            batch.push_back(Message("mp").Add("pM", recentMapPoints).Document());
            OutgoingMessages::SendPlayerPosition();
            Take(batch, myPosMessage);
            recentMapPoints.clear();
        }
    }
    Take(batch, priorityDamageMessage);
    Take(batch, priorityKillMessage);
    Take(batch, myPosMessage);
}

BSONObject Batch(const std::vector<BSONObject>& messages) {
    BSONObject batch;
    for (std::size_t i = 0; i < messages.size(); i++) batch.Add("m" + std::to_string(i), messages[i]);
    batch.Add(NetStrings::messageCount, std::int32_t(messages.size()));
    return batch;
}

std::string IdOf(const BSONObject& message) { return message.ContainsKey("ID") ? message["ID"].stringValue() : ""; }
}  // namespace

void OutgoingMessages::Open(bool open) { isOpen = open; }

void OutgoingMessages::AddOneMessageToList(const BSONObject& message) {
    const std::scoped_lock lock(messagesLock);
    Append(message);
}

void OutgoingMessages::AddIfDoesNotContain(const BSONObject& message) {
    const std::scoped_lock lock(messagesLock);
    const std::string id = IdOf(message);
    if (std::none_of(messagesToSend.begin(), messagesToSend.end(),
                     [&](const BSONObject& each) { return IdOf(each) == id; }))
        Append(message);
}

void OutgoingMessages::ClearMessages() {
    const std::scoped_lock lock(messagesLock);
    messagesToSend.clear();
    wiringUpdateMessages.clear();  // or the next world would receive this one's triggers
}

void OutgoingMessages::SendPlayerPosition(const BSONObject& message) {
    const std::scoped_lock lock(messagesLock);
    if (!isOpen) return;
    // A teleport stays marked as one until it is sent, however far the avatar has moved since.
    const bool isJump = myPosMessage && myPosMessage->ContainsKey("tp");
    myPosMessage = message;
    if (isJump) myPosMessage->Set("tp", true);
}

void OutgoingMessages::SendPlayerPosition() {
    const std::scoped_lock lock(messagesLock);
    if (isOpen && !myPosMessage) myPosMessage = Message("mP").Document();
}

void OutgoingMessages::SetResurrect(const BSONObject& message) {
    const std::scoped_lock lock(messagesLock);
    if (isOpen) resurrectMessage = message;
}

void OutgoingMessages::AddKill(const BSONObject& message) { FillOrAppend(priorityKillMessage, message); }
void OutgoingMessages::AddDamage(const BSONObject& message) { FillOrAppend(priorityDamageMessage, message); }

void OutgoingMessages::AddWiringUpdate(const BSONObject& message, bool highPriority) {
    const std::scoped_lock lock(messagesLock);
    if (!highPriority) return Append(message);
    if (isOpen) wiringUpdateMessages.push_back(message);
}

void OutgoingMessages::AddMapPointIfNotLastAlready(Vector2i point) {
    const std::scoped_lock lock(mapPointsLock);
    if (isOpen && (recentMapPoints.empty() || recentMapPoints.back() != point)) recentMapPoints.push_back(point);
}

void OutgoingMessages::ClearPriorityMessagesIfThereAreAny() {
    const std::scoped_lock lock(messagesLock);
    const std::scoped_lock pointsLock(mapPointsLock);
    recentMapPoints.clear();
    resurrectMessage = priorityDamageMessage = priorityKillMessage = myPosMessage = std::nullopt;
}

void OutgoingMessages::QueueWorldMessages() {
    if (SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;
    const std::scoped_lock lock(messagesLock);
    std::vector<BSONObject> waiting;
    TakeWorldMessages(waiting);
    messagesToSend.insert(messagesToSend.begin(), waiting.begin(), waiting.end());
}

void OutgoingMessages::SendPing() { Message("p").QueueUnlessThere(); }
void OutgoingMessages::RequestServerTime() {
    Message("ST").Add(NetStrings::Timestamp, DateTime::UtcNow().ticks).QueueUnlessThere();
}
void OutgoingMessages::SendBuyInventorySlots() { Message("BuyInventorySlots").QueueUnlessThere(); }

bool OutgoingMessages::AreThereAnyMessages() {
    const std::scoped_lock lock(messagesLock);
    if (!messagesToSend.empty() || resurrectMessage || myPosMessage) return true;
    const std::scoped_lock pointsLock(mapPointsLock);
    return recentMapPoints.empty();
}

ByteArray OutgoingMessages::TurnMessagesToBytesAndConsumeThem() {
    std::vector<BSONObject> messages;
    {
        const std::scoped_lock lock(messagesLock);
        if (SessionState::connectionStatus == PlayerConnectionStatus::InRoom)
            TakeWorldMessages(messages);
        else
            ClearPriorityMessagesIfThereAreAny();
        messages.insert(messages.end(), messagesToSend.begin(), messagesToSend.end());
        messagesToSend.clear();
    }
    if (auto bytes = SimpleBSON::Dump(Batch(messages))) return std::move(*bytes);
    // One message that cannot be written must not take the others with it.
    std::erase_if(messages, [](const BSONObject& message) {
        const bool lost = !SimpleBSON::Dump(message);
        if (lost) LogError("the message \"{}\" cannot be encoded and is dropped", IdOf(message));
        return lost;
    });
    return SimpleBSON::Dump(Batch(messages)).value_or(ByteArray());
}
