// The text entry with its channels, and the handling of received messages.
#pragma once
#include <string>

#include "base/Time.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class ChatControl;
enum class ChannelTypes : std::int32_t;
struct ChatMessage;

class ChatEntry : public Component {
public:
    inline static Ref<ChatEntry> current;

    bool TextFieldClicked(bool wasChannelButton);
    void NewMessage(const ChatMessage& message);
    static void DeleteMessagesOf(const std::string& playerId, ChannelTypes channel);  // for moderators
    static void MarkFriendMessagesAsSeen();
    static void PrivateMessageFailed(const std::string& playerId);  // the addressee isn't online

    void Start() override;
    void Update() override;

private:
    enum class Channel : std::uint8_t { Local, Global, Private };
    enum class Listeners : std::uint8_t { World, AllWorlds, Clan };
    void SelectChannel(Channel channel);
    void ShowChannels();
    Listeners ChosenListeners() const;
    void Submit(Listeners to, const std::string& typed);
    void OfferGlobalMessage(const std::string& text);
    void SendGlobalMessage(const std::string& text);
    void ShowInWindow(const ChatMessage& message, bool isOld);
    void ShowOverHead(const ChatMessage& message) const;
    void PlayerSelected(const ChatMessage& line, Vector2 place);

    Ref<ChatControl> drawer;
    Channel selectedChannel = Channel::Local;
    DateTime lastCall;  // time of a friend's latest message
    bool wasInFront = false;
};
