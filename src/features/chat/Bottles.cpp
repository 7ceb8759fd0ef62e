// Notes that travel in bottles: one screen to write them, one to read them.
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "client/ui/widgets/TypeInTurn.h"
#include "client/world/ToolRules.h"
#include "engine/ui/InputField.h"
#include "features/chat/Chat.h"
#include "features/moderation/Moderation.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/SessionState.h"

namespace {
struct Note {
    std::string topic, message;
    bool showsSender = true, showsWorld = true;  // as last chosen
} note;
std::function<void()> send;

class SendMessageUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &SendMessageUI::Send);
        OnPress("NegativeButton", &SendMessageUI::Close);
        const auto field = [this](const char* path, int longest) {
            InputField* found = FindComponent<InputField>(path);
            found->longest = longest;
            return found;
        };
        FindComponent<InputField>("Message")->severalLines = true;
        topic = field("Topic", MessageBottleInventoryData::maxTopicLength);
        message = field("Message", MessageBottleInventoryData::maxMessageLength);
        TypeInTurn({topic, message});
        SetLabel("Topic/Placeholder", Text("TOPIC") + "...");
        SetLabel("Message/Placeholder", Text("YOUR_MESSAGE") + "...");
        SetLabel("Limit", Text("MAX_X_CHARACTERS_MESSAGE", {std::to_string(message->longest)}));
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        topic->SetText("");
        message->SetText("");
        FindComponent<Form>("Switches")
            ->Clear()
            .Switch("SHOW_SENDER", note.showsSender)
            .Switch("SHOW_WORLD", note.showsWorld);
    }
    void Send() {
        note.topic = CleanText(TextUse::Bottle, topic->Text());
        note.message = CleanText(TextUse::Bottle, message->Text());
        if (const auto once = std::exchange(send, nullptr)) once();
        Close();
    }
    Ref<InputField> topic, message;
};

class ReadMessageUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ReadMessageUI::Close);
        OnPress("NegativeButton", &ReadMessageUI::Report);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const auto* read = dynamic_cast<const MessageBottleInventoryData*>(MessageItemUI::messageData.get());
        if (!read) return;
        const auto slanted = [](const std::string& text) { return "<i>" + text + "</i>"; };
        const auto orElse = [](const std::string& written, const std::string& otherwise) {
            const std::string shown = CleanToShow(TextUse::Bottle, written);
            return shown.empty() ? otherwise : shown;
        };
        SetLabel("HeaderText", orElse(read->topic, Text("UNTITLED_MESSAGE")));
        SetLabel("Note/Message", orElse(read->message, slanted(Text("EMPTY_MESSAGE"))));
        SetLabel("Sender",
                 slanted(read->HasSender() ? Text("MESSAGE_BY_X", {read->sendername}) : Text("MESSAGE_BY_ANONYMOUS")));
        SetLabel("World", slanted(orElse(read->worldname, Text("UNKNOWN_LOCATION")) + ": " + read->GetFormattedTime()));
    }
    void Report() {
        const auto send = [] {
            constexpr BlockType item = BlockType::ConsumableMessageBottleNote;
            ChatUI::ShowReportedMessage(TextManager::GetBlockTypeName(item));
            OutgoingMessages::MessageItemReport(StaticPlayer::playerData->playerId, item);
        };
        Reports::AskIfSure(screen, send, [] { ControllerHelper::rootUI->Open(Screen::MessageItemUI); });
    }
};

const ScreenMaker<SendMessageUI> ENTRY{Screen::SendMessageUI};
const ScreenMaker<ReadMessageUI> ENTRY{Screen::MessageItemUI};

bool IsNote(BlockType type) { return type == BlockType::ConsumableMessageBottleNote; }
bool ChooseNote(InventoryKey key) {
    MessageItemUI::messageData = StaticPlayer::playerData->GetInventoryData(key);
    return dynamic_cast<const MessageBottleInventoryData*>(MessageItemUI::messageData.get());
}
const ItemAction ENTRY{IsNote, "BUTTON_READ", ButtonIconSprites::Inspect, Screen::MessageItemUI, ChooseNote};
}  // namespace

bool Chat::SetThrownMessageWithTool(BlockType bottle, Vector2i mapPoint) {
    RootUI* root = ControllerHelper::rootUI;
    const Player* avatar = LocalAvatar();
    if (!root || !avatar || !SessionState::world || !avatar->IsGrounded() || root->IsAnyBlackVeilTweening() ||
        bottle != BlockType::ConsumableMessageBottleEmpty ||
        !ToolRules::CanFish(*SessionState::world, *avatar, mapPoint))
        return false;
    send = [bottle, mapPoint] {
        const InventoryKey key(bottle);
        StaticPlayer::playerData->RemoveItemsFromInventory(key);
        if (StaticPlayer::playerData->GetCount(key) < 1)
            ControllerHelper::gameplayUI->inventoryControl->ResetInventorySelectionAndSelectBelt(
                BeltToolSelection::Fist);
        OutgoingMessages::SendThrownMessage(mapPoint, note.topic, note.message, note.showsSender, note.showsWorld);
    };
    root->Open(Screen::SendMessageUI);
    return true;
}
