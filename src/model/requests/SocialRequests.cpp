#include "model/requests/SocialRequests.h"

#include <sodium.h>

#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
void QueueAbout(const char* id, const std::string& playerId) { Message(id).Add("U", playerId).Queue(); }
void QueueText(const char* id, const std::string& text) { Message(id).Add(NetStrings::message, text).Queue(); }

std::string ToBase64(const ByteArray& bytes) {
    constexpr int form = sodium_base64_VARIANT_ORIGINAL;
    std::string text(sodium_base64_encoded_len(bytes.size(), form), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), form);
    text.pop_back();  // the terminating zero
    return text;
}
std::string OrElse(const std::string& text, const char* otherwise) { return text.empty() ? otherwise : text; }
}  // namespace

// --------------------------------------------------------------------------------------------------------- friends

bool OutgoingMessages::GetFriendsList() {
    constexpr double pause = 25;
    if ((BrindleTime::Get() - lastFriendListAutoUpdateTime).TotalSeconds() <= pause) return false;
    Message("GFLi").Queue();
    return true;
}
void OutgoingMessages::AddFriend(const std::string& playerId) { QueueAbout("Af", playerId); }
void OutgoingMessages::ConfirmFriendRequest(const std::string& playerId) {
    QueueAbout("ConfirmFriendRequest", playerId);
}
void OutgoingMessages::CancelFriendRequest(const std::string& playerId) { QueueAbout("CFR", playerId); }
void OutgoingMessages::RemoveFriend(const std::string& playerId) { QueueAbout("RemoveFriend", playerId); }

// ------------------------------------------------------------------------------------------------------------ chat

void OutgoingMessages::SubmitGlobalChatMessage(const BSONObject& chatMessage) {
    if (const auto bytes = SimpleBSON::Dump(chatMessage)) QueueText("GM", ToBase64(*bytes));
}
void OutgoingMessages::SubmitWorldChatMessage(const std::string& message) { QueueText("WCM", message); }
void OutgoingMessages::SubmitPetCommandChatMessage(int petID, const std::string& message) {
    Message("PCCM").Add(NetStrings::AIPetID, petID).Add(NetStrings::message, message).Queue();
}
void OutgoingMessages::SubmitPrivateChatMessage(const std::string& playerId, const std::string& message) {
    Message("PCM").Add("TID", playerId).Add(NetStrings::message, message).Queue();
}
void OutgoingMessages::SubmitMessageAtFrequency(Vector2i radio, int frequency, const std::string& message) {
    Message("FRQM").Add("FRQ", frequency).Add(NetStrings::message, message).Add(radio).Queue();
}
void OutgoingMessages::SubmitClanChatMessage(const std::string& message) { QueueText("CcM", message); }

// --------------------------------------------------------------------------------------------------------- reports

void OutgoingMessages::ChatReport(const ChatComplaint& complaint) {
    Message report("ChatReport");
    if (!complaint.userId.empty() && !complaint.targetId.empty())
        report.Add("U", complaint.userId)
            .Add("TuID", complaint.targetId)
            .AddIf(!complaint.message.empty(), NetStrings::message, complaint.message)
            .Add(NetStrings::WorldNameKey, OrElse(complaint.place, "NO_WORLD"))
            .Add("ReportReason", OrElse(complaint.reason, "NO_REASON"))
            .Add("ReportAdditionalInfo", OrElse(complaint.additionalInfo, "NO_INFO"));
    report.Queue();
}
void OutgoingMessages::MessageItemReport(const std::string& userId, BlockType messageItem) {
    Message("MsgItemReport").Add("U", userId).Add("BlockType", messageItem).Queue();
}
void OutgoingMessages::KickReport(const std::string& targetWorld, const std::string& additionalInfo) {
    Message("KickReport")
        .Add(NetStrings::WorldNameKey, targetWorld)
        .Add("ReportAdditionalInfo", additionalInfo)
        .Queue();
}
void OutgoingMessages::WorldReport(const std::string& targetWorld, const std::string& additionalInfo) {
    Message("WorldReport")
        .Add(NetStrings::WorldNameKey, targetWorld)
        .Add("ReportAdditionalInfo", additionalInfo)
        .Queue();
}

// --------------------------------------------------------------------------------------------------- names and facts

void OutgoingMessages::RenamePlayer(const std::string& newName) {
    Message("RenamePlayer").Add(NetStrings::Username, newName).Queue();
}
void OutgoingMessages::SendUpdatePlayerName() { Message("PlayerNameUpdate").Queue(); }
void OutgoingMessages::SetStatusIcon(StatusIconType statusIcon) {
    Message("PSicU").Add(NetStrings::StatusIcon, statusIcon).Queue();
}
void OutgoingMessages::QueryPlayerInfo(const std::string& userId) { QueueAbout("QPi", userId); }
void OutgoingMessages::QueryPlayerLevel(const std::string& userId) { QueueAbout("QPl", userId); }
void OutgoingMessages::GetBattleScoreBoardData() { Message("GPvPSb").Queue(); }
void OutgoingMessages::GetFactionBattleScoreBoardData() { Message("GPvPFSb").Queue(); }
