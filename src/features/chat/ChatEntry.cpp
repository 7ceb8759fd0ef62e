// Sends what the player types, by channel, and shows messages in the drawer and above the speakers' heads.
#include "features/chat/ChatEntry.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ConnectionEnd.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/Ask.h"
#include "client/world/FindWorld.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layouts.h"
#include "features/chat/Chat.h"
#include "features/chat/ChatHistory.h"
#include "features/chat/ChatTextWindow.h"
#include "features/friends/Friends.h"
#include "features/moderation/Moderation.h"
#include "features/people/People.h"
#include "features/shop/Shop.h"
#include "model/config/Device.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/SymbolConverter.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SocialRequests.h"
#include "model/requests/StaffRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

namespace {
constexpr const char *logColor = "#FFE762FF", *minigameColor = "#ABFF75FF";
constexpr std::array channelButtons{"Local", "Global", "Private"};
constexpr const char* listenerTexts[] = {"TO_WORLD", "TO_ALL_WORLDS", "TO_CLAN"};  // also the keys for unsent texts
constexpr const char* everybody = listenerTexts[1];
struct {
    std::string id, name, text;
} lastPrivateMessage;
DateTime lastSeenFriendMessageTimeStamp;
struct HeardCall {
    DateTime time;
};

ChatMessage OwnMessage(ChannelTypes type, const std::string& channel, const std::string& text) {
    const PlayerData* own = StaticPlayer::playerData;
    return {type, StaticPlayer::theRealPlayername, own ? own->playerId : "", channel, text, BrindleTime::Get()};
}

int SecondsOf(DateTime time) { return int((time.ticks - DateTime::unixEpochTicks) / TimeSpan::ticksPerSecond); }

void ShowLine(const std::string& text, const char* color) {
    if (ChatEntry::current) ChatHistory::Take({ChannelTypes::SERVER_MESSAGE, "", color, "", text, BrindleTime::Get()});
}

bool HasLineBreak(const std::string& text) {
    if (text.find_first_of(std::string_view("\n\r\v\f\0", 5)) == std::string::npos) return false;
    ChatUI::SendLogMessage("MESSAGE_LINE_BREAK_ERROR");
    return true;
}
// The text as it is sent; empty if nothing of it is allowed.
std::string ReadyToSend(const std::string& typed) { return HasLineBreak(typed) ? "" : ChatMessage::ReadyToSend(typed); }

// The text is restored when the player writes to the same addressee again.
void KeepUnsent(const std::string& to, const std::string& text) {
    BrindleInputField::KeepFor(to, SymbolConverter::ConvertSpriteTagsToSymbols(text));
}

struct {
    std::string to, text;
    DateTime time;
} lastSaid;

// Text that the player was typing when the connection was lost, restored when they write again.
struct {
    std::string writer;
    std::map<std::string, std::string> texts;
} cutOff;
void BringBackUnsent() {
    const auto [writer, texts] = std::exchange(cutOff, {});
    const PlayerData* own = StaticPlayer::playerData;
    if (!own || own->playerId != writer) return;
    for (const auto& [to, text] : texts) BrindleInputField::KeepFor(to, text);
}
const ConnectionEnd ENTRY{[] {
    const PlayerData* own = StaticPlayer::playerData;
    if (!ChatEntry::current || !own) return;
    BringBackUnsent();  // left from last time
    cutOff = {own->playerId, BrindleInputField::GetUnfinished()};
    // What the player said after the last packet hasn't reached the server.
    const NetworkClient* client = ControllerHelper::networkClient;
    std::string& unfinished = cutOff.texts[lastSaid.to];
    if (client && lastSaid.time > client->lastPacketsSendTime && unfinished.empty()) unfinished = lastSaid.text;
}};

void EndTyping() {
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager)
        names->UpdateMyStatusIcon(StatusIconType::None);
    if (GameplayUI* hud = ControllerHelper::gameplayUI) hud->SetChatButtonImage(false);
}
// The empty entry shows the player who will read the message.
void BeginTyping(const std::string& to, const std::string& hint, std::function<void(const std::string&)> send) {
    BringBackUnsent();
    BrindleInputField::SetAddressee(to, hint);
    BrindleInputField::ClearCallbacks();
    BrindleInputField::onComplete = [to, send = std::move(send)](const std::string& text) {
        EndTyping();
        if (!text.empty()) lastSaid = {to, text, BrindleTime::Get()};
        send(text);
    };
    BrindleInputField::onCancel = BrindleInputField::onClose = [](const std::string&) { EndTyping(); };
    BrindleInputField::SetCharacterLimit(ConfigData::chatCharacterLimit);
    BrindleInputField::Open();
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager)
        names->UpdateMyStatusIcon(StatusIconType::Typing);
}
}  // namespace

void ChatEntry::Start() {
    current = this;
    drawer = GetComponent<ChatControl>();
    for (std::size_t i = 0; i < channelButtons.size(); i++) {
        Node* channels = drawer->Hud()->GetChannelSettingsGroup()->node;
        Button* button = BaseMenuUI::FindComponent<Button>(channels, channelButtons[i]);
        button->clicked.Add(this, [this, i] {
            BaseMenuUI::PlayButtonClick();
            SelectChannel(Channel(i));
        });
    }
    ShowChannels();
    for (const auto tab : {ChatControl::ChatTab::Default, ChatControl::ChatTab::Clan})
        drawer->WindowOf(tab).lineTapped.Add(
            this, [this](const ChatMessage& line, Vector2 place) { PlayerSelected(line, place); });
    drawer->WindowOf(ChatControl::ChatTab::Clan).allSeen.Add(this, [] {
        Settings::Device().SetInt(ConfigData::lastSeenMessageKey, SecondsOf(BrindleTime::Get()));
        Settings::Device().Save();
    });
    drawer->WindowOf(ChatControl::ChatTab::Default).allSeen.Add(this, ChatHistory::MarkSeen);
    NetworkPlayers::news.Add(this, ChatUI::SendLogMessage);
    for (const ChatMessage& message : ChatHistory::OfThisWorld()) ShowInWindow(message, message.wasSeen);
    for (const ChatMessage& message : ChatHistory::OfClan()) ShowInWindow(message, false);
}

// --- Typing

void ChatEntry::Update() {
    DateTime& heard = Lasting<HeardCall>().time;
    if (lastCall > heard && !LoadingScreenController::IsLoading()) {  // not while loading, when it would be missed
        heard = lastCall;
        AudioManager::Play(SoundType::PrivateMessageNotification);
    }
    GameplayUI* hud = drawer->Hud();
    // The key press that has just closed a screen mustn't open the chat, too.
    const bool isInFront = RootUI::IsWorldOnTop();
    const bool hasKeys =
        std::exchange(wasInFront, isInFront) && isInFront && !InputField::IsTyping() && Tutorial::AllowsHotkeys();
    if (hasKeys && Input::WasPressed(Key::Enter)) return hud->ChatButtonClicked();
    if (hasKeys && Input::WasPressed(Key::C)) drawer->MoveToKeyboardShortcutPosition();

    // A touch elsewhere closes the entry, as the player is playing again.
    if (!BrindleInputField::IsOpen() || BrindleInputField::IsFocused()) return;
    const Node *channels = hud->GetChannelSettingsGroup()->node, *button = hud->GetChatButton()->node;
    for (const Input::Touch& touch : Input::Touches()) {
        if (touch.phase != Input::Phase::Began) continue;
        if (!channels->rectangle->Contains(touch.position) && !button->rectangle->Contains(touch.position))
            return BrindleInputField::Close();
    }
}

bool ChatEntry::TextFieldClicked(bool wasChannelButton) {
    if (selectedChannel == Channel::Private) selectedChannel = Channel::Local;
    ShowChannels();
    if (BrindleInputField::IsOpen() && !wasChannelButton) {
        BrindleInputField::Close();
        return false;
    }
    const Listeners to = ChosenListeners();
    const char* name = listenerTexts[std::size_t(to)];
    const World* world = to == Listeners::World ? FindWorld() : nullptr;  // unsent text is kept for each world
    BeginTyping(world ? "#" + world->worldName : name, Text(name),
                [chat = Ref<ChatEntry>(this), to](const std::string& text) {
                    if (chat) chat->Submit(to, text);
                });
    return true;
}

// Messages go to the clan while its tab is visible.
ChatEntry::Listeners ChatEntry::ChosenListeners() const {
    if (selectedChannel == Channel::Global) return Listeners::AllWorlds;
    const bool isOpen = drawer->GetVisibilityState() > UIDrawerVisibilityState::Hidden;
    return isOpen && drawer->GetActiveTab() == ChatControl::ChatTab::Clan ? Listeners::Clan : Listeners::World;
}

void ChatEntry::SelectChannel(Channel channel) {
    const PlayerData* own = StaticPlayer::playerData;
    constexpr int least = ConfigData::globalMessageExperienceLevelLimit;
    if (channel == Channel::Global && !(own && ConfigData::HasReachedLevel(*own, least)))
        return Ask({.topic = Text("LEVEL_TOO_LOW"),
                    .body = Text("GLOBAL_MESSAGE_LEVEL_LOW", {std::to_string(least)}),
                    .mode = PopupMode::JustAction,
                    .analyticsKey = "LEVEL_TOO_LOW"});
    selectedChannel = channel;
    ShowChannels();
    if (channel == Channel::Private) {
        BrindleInputField::Close();
        ControllerHelper::rootUI->Open(Screen::PrivateMessageFriendListUI);
    } else {
        drawer->Hud()->SetChatButtonImage(TextFieldClicked(true));
    }
}
void ChatEntry::ShowChannels() {
    Node* channels = drawer->Hud()->GetChannelSettingsGroup()->node;
    for (std::size_t i = 0; i < channelButtons.size(); i++)
        BaseMenuUI::FindComponent<Image>(channels, channelButtons[i])
            ->SetSprite(Channel(i) == selectedChannel ? "ui/hud/ButtonPressed" : "ui/hud/Button");
}

// --- Sending. The server returns private and clan messages to their sender, but not those to the world.

void ChatEntry::Submit(Listeners to, const std::string& typed) {
    const std::string text = ReadyToSend(typed);
    if (text.empty()) return;
    if (to == Listeners::AllWorlds) return OfferGlobalMessage(text);
    if (to == Listeners::Clan) return OutgoingMessages::SubmitClanChatMessage(text);
    OutgoingMessages::SubmitWorldChatMessage(text);
    if (const World* world = FindWorld())
        ChatHistory::Take(OwnMessage(ChannelTypes::LOCAL, "#" + world->worldName, text));
}

namespace {
Callback<GlobalMessageResult> globalMessageSent;  // while one is on its way

void HandleGlobalMessageResult(const GlobalMessageAnswer& answer) {
    if (globalMessageSent && answer.result == GlobalMessageResult::Success)
        PlayerPresenter::Current().TrackInAppPurchase("ChatGlobalMessage", "chatGlobalMessage", 1,
                                                      ConfigData::globalMessagePrice, "Gem");
    globalMessageSent.Fire(answer.result);
}
const MessageTable ENTRY{MessageTable::Hears<HandleGlobalMessageResult>(Needs::Nothing)};
}  // namespace

void ChatEntry::OfferGlobalMessage(const std::string& text) {
    Ask({.topic = Text("GLOBAL_MESSAGE"),
         .body = Text("GLOBAL_MESSAGE_CONFIRMATION"),
         .yes = TextManager::SeparateThousandsWithSpaces(ConfigData::globalMessagePrice),
         .onYes =
             [chat = Ref<ChatEntry>(this), text] {
                 if (chat) chat->SendGlobalMessage(text);
             },
         .onNo = [text] { KeepUnsent(everybody, text); },
         .look = Question::Look::WithIcon,
         .icon = UISpriteStorage::GetMiscSprite(MiscSprites::GlobalMessageMenuIcon),
         .useGems = true});
}
void ChatEntry::SendGlobalMessage(const std::string& text) {
    const World* world = FindWorld();
    if (!world) return;
    KeepUnsent(everybody, text);  // until it is sent
    if (StaticPlayer::playerData->gems < ConfigData::globalMessagePrice)
        return Shop::OfferMoreGems(Currency::Gem, Text("CANT_AFFORD_GLOBAL_MESSAGE"));
    if (globalMessageSent)
        return Ask({.topic = Text("DONT_SPAM"),
                    .body = Text("YOU_MUST_WAIT_MESSAGE"),
                    .yes = Text("CLOSE"),
                    .mode = PopupMode::JustAction,
                    .analyticsKey = "DONT_SPAM"});
    const ChatMessage message = OwnMessage(ChannelTypes::GLOBAL, world->worldName, text);
    globalMessageSent = {ControllerHelper::worldController, [message](GlobalMessageResult result) {
                             if (result != GlobalMessageResult::Success)
                                 return ChatUI::SendLogMessage("GLOBAL_MESSAGE_SEND_FAIL_REPLY");
                             BrindleInputField::KeepFor(everybody, "");
                             ChatHistory::Take(message);
                         }};
    OutgoingMessages::SubmitGlobalChatMessage(message.GetAsBSON());
    selectedChannel = Channel::Local;
    ShowChannels();
}

namespace {
void SendPrivateMessage(const std::string& playerId, const std::string& playerName, const std::string& message) {
    const std::string text = ReadyToSend(message);
    if (text.empty()) return;
    ChatLines::StorePlayerName(playerId, playerName);
    lastPrivateMessage = {playerId, playerName, text};
    OutgoingMessages::SubmitPrivateChatMessage(playerId, text);
}
}  // namespace

void ChatUI::WritePrivately(const std::string& playerId, const std::string& playerName) {
    BeginTyping(playerId, Text("TO_PLAYER", {playerName}),
                [=](const std::string& text) { SendPrivateMessage(playerId, playerName, text); });
}
void ChatEntry::PrivateMessageFailed(const std::string& playerId) {
    const auto& [id, name, text] = lastPrivateMessage;
    if (id.empty() || (!playerId.empty() && playerId != id)) return ChatUI::SendLogMessage("PLAYER_IS_OFFLINE");
    KeepUnsent(id, text);
    ChatUI::SendLogMessage(Text("PRIVATE_MESSAGE_KEPT", {name}));
}

void ChatUI::SubmitPetCommandChatMessage(int petID, const std::string& text) {
    if (text.empty() || HasLineBreak(text)) return;
    OutgoingMessages::SubmitPetCommandChatMessage(petID, text);
    if (const World* world = FindWorld())
        ChatHistory::Take(OwnMessage(ChannelTypes::PET_COMMAND, "#" + world->worldName, text));
}

void ChatUI::Broadcast(Vector2i radio, int frequency, const std::string& text) {
    ChatHistory::Take(OwnMessage(ChannelTypes::FRQ_MESSAGE, std::to_string(frequency), text));
    OutgoingMessages::SubmitMessageAtFrequency(radio, frequency, text);
}

void ChatUI::SendLogMessage(const std::string& message) { ShowLine(message, logColor); }
void ChatUI::SendMinigameMessage(const std::string& message) { ShowLine(message, minigameColor); }
void ChatUI::ShowReportedMessage(const std::string& reported) { SendLogMessage(Text("REPORTED", {reported})); }

// --- Receiving

void ChatEntry::NewMessage(const ChatMessage& message) {
    ShowOverHead(message);
    if (message.channelType != ChannelTypes::PET_COMMAND) ShowInWindow(message, false);
}

void ChatEntry::ShowInWindow(const ChatMessage& message, bool isOld) {
    const World* world = FindWorld();
    if (message.channelType == ChannelTypes::LOCAL &&
        (!world || !EqualsIgnoringCase(message.channel, "#" + world->worldName)))
        return;
    if (message.channelType == ChannelTypes::FRIEND_MESSAGE && message.time > lastSeenFriendMessageTimeStamp) {
        isOld = false;  // it may have arrived while the player was in no world
        lastCall = std::max(lastCall, message.time);
        if (drawer->GetVisibilityState() > UIDrawerVisibilityState::Hidden)
            lastSeenFriendMessageTimeStamp = message.time;
        else
            drawer->GlowDragButton(true);
    }
    const bool isClans = message.channelType == ChannelTypes::CLAN;
    const bool isOwn = message.nick == StaticPlayer::theRealPlayername;
    // The device remembers when the clan's chat was last read.
    if (isClans) isOld = SecondsOf(message.time) < Settings::Device().GetInt(ConfigData::lastSeenMessageKey);
    drawer->WindowOf(isClans ? ChatControl::ChatTab::Clan : ChatControl::ChatTab::Default).Add(message, isOld || isOwn);
}

void ChatEntry::ShowOverHead(const ChatMessage& message) const {
    if (message.channelType == ChannelTypes::FRQ_MESSAGE) {
        WorldController* controller = ControllerHelper::worldController;
        if (controller && controller->world) controller->world->ShowRadioSignMessages(message.channel, message.message);
    }
    if (message.channelType != ChannelTypes::LOCAL && message.channelType != ChannelTypes::PET_COMMAND) return;
    const PlayerData* own = StaticPlayer::playerData;
    if (!own || message.userID != own->playerId)
        NetworkPlayers::ShowSpeechBubbleFor(message.userID, message.message);
    else if (Player* avatar = LocalAvatar())
        avatar->ShowSpeechBubble(message.message, own->GetSpeechBubbleVisualLookType());
}

void ChatEntry::DeleteMessagesOf(const std::string& playerId, ChannelTypes channel) {
    ChatHistory::ForgetPlayer(playerId, channel);
    if (const ChatEntry* chat = current)
        chat->drawer->WindowOf(ChatControl::ChatTab::Default).DeleteLinesOf(playerId, channel);
}

void ChatEntry::MarkFriendMessagesAsSeen() { lastSeenFriendMessageTimeStamp = BrindleTime::Get(); }

// --- The menu for the sender of a line

namespace {
// Leads to the world that the line was sent from; empty if that isn't possible.
std::function<void()> WayTo(const ChatMessage& line) {
    const World* here = FindWorld();
    if (!here || EqualsIgnoringCase(line.channel, here->worldName) || !ConfigData::CanWarpToWorld(line.channel))
        return {};
    if (line.channelType == ChannelTypes::FRIEND_MESSAGE && !StaticPlayer::IsModOrAdmin() &&
        !FriendsUI::ShowsLocation(line.userID))
        return {};
    return [world = line.channel, isPrivate = line.channelType == ChannelTypes::FRIEND_MESSAGE] {
        if (WorldController* controller = ControllerHelper::worldController)
            controller->WarpToWorld(world, isPrivate ? "chat_FRIEND_MESSAGE" : "chat_GLOBAL");
    };
}
void AskToDelete(const ChatMessage& line) {
    if (line.channelType == ChannelTypes::GLOBAL)
        return OutgoingMessages::SendDeleteGlobalMessagesByPlayer(line.userID);
    OutgoingMessages::SendDeleteFRQMessagesByPlayer(line.userID, ParseInt32(line.channel).value_or(0));
}
}  // namespace

void ChatEntry::PlayerSelected(const ChatMessage& line, Vector2 place) {
    const std::string id = line.userID, name = ChatLines::NameOfOther(line);
    if (id.empty() || id[0] == '#') return;
    const bool isOwn = StaticPlayer::playerData && id == StaticPlayer::playerData->playerId;
    if (line.channelType == ChannelTypes::LOCAL || line.channelType == ChannelTypes::CLAN)
        return isOwn ? People::ShowInfo(id, name)
                     : People::ShowActions(id, name, NetworkPlayers::GetNetworkPlayerData(id), line.message);

    // The sender may be in another world, and can be followed there.
    const bool isPrivate = line.channelType == ChannelTypes::FRIEND_MESSAGE;
    std::vector<ActionPopupUI::Entry> entries{
        {Text("POPUP_PLAYER_INFO"), ButtonIconSprites::Info, [=] { People::ShowInfo(id, name); }}};
    if (isPrivate)
        entries.push_back(
            {Text("POPUP_REPLY"), ButtonIconSprites::ChatRelated, [=] { ChatUI::WritePrivately(id, name); }});
    if (line.channelType != ChannelTypes::FRQ_MESSAGE)
        entries.push_back({Text("WARP_TO_WORLD"), ButtonIconSprites::WarpToWorld, WayTo(line)});
    if (!isPrivate && !isOwn) {
        const bool isMuted = ChatHistory::IsMuted(id);
        entries.push_back({Text(isMuted ? "POPUP_UNMUTE" : "POPUP_MUTE"),
                           isMuted ? ButtonIconSprites::Unmute : ButtonIconSprites::Mute,
                           [=] { ChatUI::Mute(id, name, !isMuted); }});
        entries.push_back({Text("REPORT"), ButtonIconSprites::Report, [=] {
                               Reports::AboutPlayer(id, name, line.message, line.channelType == ChannelTypes::GLOBAL);
                           }});
    }
    if (!isOwn && StaticPlayer::IsModOrAdmin()) {
        entries.push_back(
            {Text("BAN_FROM_GAME"), ButtonIconSprites::Ban, [=] { StaffActions::BanFromGame(id, name); }});
        if (!isPrivate)
            entries.push_back({Text("DELETE_MESSAGES"), ButtonIconSprites::Trash, [line] { AskToDelete(line); }});
    }
    ActionPopupUI::SetActionPopupUI(place, name, std::move(entries));
    ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
}

std::string Chat::ReadyToShow(const std::string& written) { return ChatMessage::ReadyToShow(written); }

bool ChatUI::TextFieldClicked(bool wasChannelButton) {
    return ChatEntry::current && ChatEntry::current->TextFieldClicked(wasChannelButton);
}
bool ChatUI::IsMuted(const std::string& playerID) { return ChatHistory::IsMuted(playerID); }
void ChatUI::Mute(const std::string& playerID, const std::string& playerName, bool mute) {
    if (ChatHistory::IsMuted(playerID) == mute) return;
    ChatHistory::Mute(playerID, mute);
    SendLogMessage(Text(mute ? "PLAYER_MUTED" : "PLAYER_UNMUTED", {playerName}));
}
