// What happened to the player while they were away. The messages wait here, not in their popup, which ends with its
// scene.
#include <deque>

#include "base/Numbers.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "features/chat/Chat.h"
#include "model/config/text/TextManager.h"
#include "model/requests/ChatNews.h"
#include "model/requests/NetStrings.h"

namespace {
struct OfflineMessage {
    std::string header, body;
};
std::deque<OfflineMessage> queuedMessages;
Ref<PopupRequests> asked;  // of the scene that shows the first one

// "1;Clan;Name": the kind, and what its text is about.
std::optional<OfflineMessage> Parse(const std::string& text) {
    std::vector<std::string> parameters = Split(text, ';');
    const auto type = OfflineMessageType(ParseInt32(parameters[0]).value_or(0));
    parameters.erase(parameters.begin());
    if (type == OfflineMessageType::Custom && parameters.size() == 1)
        return OfflineMessage{Text("SERVER_MESSAGE"), parameters[0]};
    if (parameters.size() < 2) return {};
    switch (type) {
        case OfflineMessageType::KickedFromClan:
            return OfflineMessage{Text("KICKED"), Text("MESSAGE_CLAN_KICKED", parameters)};
        case OfflineMessageType::InactiveLeaderPromote:
            return OfflineMessage{Text("PROMOTED_TITLE"), Text("MESSAGE_CLAN_AUTO_PROMOTED", parameters)};
        case OfflineMessageType::InactiveLeaderDemote:
            return OfflineMessage{Text("DEMOTED_TITLE"), Text("MESSAGE_CLAN_AUTO_DEMOTED", parameters)};
        case OfflineMessageType::Custom:  // the game's own texts are sent as keys
            return OfflineMessage{Text(parameters[0]), Text(parameters[1], {parameters.begin() + 2, parameters.end()})};
        default: return {};
    }
}

class OfflineMessagePopupUI : public QueuedPopupUI<OfflineMessage> {
    void FindOwnComponents() override { OnPress("PositiveButton", &OfflineMessagePopupUI::Read); }
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", request->header);
        SetLabel("Body", request->body);
    }
    void Read() {
        if (!queuedMessages.empty()) queuedMessages.pop_front();
        asked = nullptr;
        Close();
        Chat::ShowOfflineMessages();
    }
    void HardwareBackButtonPressed() override {
        Press([this] { Read(); });
    }
};
const ScreenMaker<OfflineMessagePopupUI> ENTRY{Screen::OfflineMessagePopupUI};

void HandleOfflineMessage(const BSONObject& message) {
    auto parsed = Parse(message[NetStrings::message].stringValue());
    if (!parsed) throw BSONError("unknown kind, or missing details");
    queuedMessages.push_back(std::move(*parsed));
    if (queuedMessages.size() == 1) Chat::ShowOfflineMessages();
}
const MessageTable ENTRY{{"OMsg", Needs::Nothing, HandleOfflineMessage}};

// The open screen may be announcing something itself, such as the winner of the contest.
bool IsAnythingOpen() { return ControllerHelper::rootUI && !RootUI::IsWorldOnTop(); }
class LaterNews : public Component {
    void Update() override {
        if (IsAnythingOpen()) return;
        Destroy(this);
        Chat::ShowOfflineMessages();
    }
};
}  // namespace

void Chat::ShowOfflineMessages() {
    PopupRequests* popups = PopupRequests::OfScene();
    if (queuedMessages.empty() || LoadingScreenController::IsLoading() || !popups || asked == popups) return;
    if (IsAnythingOpen()) return void(popups->node->GetOrAddComponent<LaterNews>());
    asked = popups;
    OfflineMessagePopupUI::Queue(Screen::OfflineMessagePopupUI, queuedMessages.front());
}
void Chat::ForgetOfflineMessages() { queuedMessages.clear(); }
