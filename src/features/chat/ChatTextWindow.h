// The last lines of a chat, the newest at the bottom. While the player reads older ones nothing moves: new lines are
// added below, or wait if they would push out what is being read.
#pragma once
#include <deque>

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "features/chat/ChatMessage.h"

class ChatTextWindow : public Component {
public:
    Signal<const ChatMessage&, Vector2> lineTapped;  // the line, and where on the screen
    Signal<> allSeen;                                // if there was something new

    void Setup(Label* countOnTab);
    void Add(const ChatMessage& message, bool isSeen = false);
    void Clear();
    void DeleteLinesOf(const std::string& playerId, ChannelTypes channel);  // a notice takes their place
    void ScrollToBottom();
    void SetOpen(bool isOpen);  // a closed one shows its newest line when it opens
    int NewMessages() const { return newest - lastSeen; }

    void LateUpdate() override;

private:
    struct Line {
        ChatMessage message;
        Ref<Label> label;
        float height = 0;
        int number = 0;
    };
    Label* NewLabel();
    void Show(ChatMessage message, int number);
    void TakeWaiting();
    void Place();
    void MarkSeen();
    void ShowCount();
    void Press(Vector2 point);
    float ScrolledUp() const;  // how much lies below the window's edge
    const Line* LineAt(Vector2 point) const;

    Ref<ScrollView> view;
    Ref<Label> countOnTab, hint;
    Ref<Rectangle> highlight;
    std::deque<Line> lines;  // the oldest first
    std::deque<std::pair<ChatMessage, int>> waiting;
    std::vector<Ref<Label>> spareLabels;
    int newest = 0, lastSeen = 0, shownCount = -1;  // only messages that the player hasn't seen count
    float windowHeight = 0;
    bool isOpen = false;
};

namespace ChatLines {
// As rich text: the sender, the channel and the text.
std::string Format(const ChatMessage& message);
// The other player in a private chat, as the server only names the sender.
void StorePlayerName(const std::string& playerId, const std::string& name);
std::string NameOfOther(const ChatMessage& message);
}  // namespace ChatLines
