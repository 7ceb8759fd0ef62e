#include "features/chat/ChatTextWindow.h"

#include <algorithm>

#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"

void ChatTextWindow::Setup(Label* tab) {
    countOnTab = tab;
    view = GetComponent<ScrollView>();
    hint = BaseMenuUI::FindComponent<Label>(node, "NewMessages/Text");
    BaseMenuUI::FindComponent<Button>(node, "NewMessages")->clicked.Add(this, [this] { ScrollToBottom(); });
    highlight = BaseMenuUI::FindGameObject(view->content->node, "Highlight")->rectangle;
    const auto hide = [this](const PointerEvent&) { highlight->node->SetActive(false); };
    view->down.Add(this, [this](const PointerEvent& event) { Press(event.position); });
    view->up.Add(this, hide);
    view->beginDrag.Add(this, hide);
    view->click.Add(this, [this](const PointerEvent& event) {
        if (view->IsDragged()) return;  // the finger has only scrolled
        if (const Line* line = LineAt(event.position)) lineTapped.Call(ChatMessage(line->message), event.position);
    });
    ShowCount();
}

// --- Lines

void ChatTextWindow::Add(const ChatMessage& message, bool isSeen) {
    if (!isSeen) newest++;
    waiting.emplace_back(message, newest);
    if (waiting.size() > std::size_t(ConfigData::maxChatLines)) waiting.pop_front();
    TakeWaiting();
    ShowCount();
}

void ChatTextWindow::TakeWaiting() {
    while (!waiting.empty()) {
        if (lines.size() >= std::size_t(ConfigData::maxChatLines)) {
            const float seenUpTo = ScrolledUp() + windowHeight;
            float all = 0;
            for (const Line& line : lines) all += line.height;
            if (isOpen && ScrolledUp() > 0 && seenUpTo > all - lines.front().height) return;
            lines.front().label->node->SetActive(false);
            spareLabels.push_back(lines.front().label);
            lines.pop_front();
        }
        Show(std::move(waiting.front().first), waiting.front().second);
        waiting.pop_front();
    }
}

Label* ChatTextWindow::NewLabel() {
    if (!spareLabels.empty()) {
        Label* label = spareLabels.back();
        spareLabels.pop_back();
        label->node->SetActive(true);
        return label;
    }
    Node* pattern = BaseMenuUI::FindGameObject(view->content->node, "Line");
    Node* made = pattern->Copy(view->content->node);
    made->SetActive(true);
    return made->GetComponent<Label>();
}

void ChatTextWindow::Show(ChatMessage message, int number) {
    Label* label = NewLabel();
    label->SetText(ChatLines::Format(message));
    const float height = label->PreferredSize(label->GetRectangle()->Width()).y;
    label->GetRectangle()->SetHeight(height);
    const bool reads = isOpen && ScrolledUp() > 0;
    lines.push_back({std::move(message), label, height, number});
    Place();
    if (reads) view->content->SetAnchoredPosition(view->content->AnchoredPosition() - Vector2{0, height});
}

void ChatTextWindow::Place() {
    float y = 0;
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        line->label->GetRectangle()->SetAnchoredPosition({0, y});
        y += line->height;
    }
    view->content->SetHeight(std::max(y, windowHeight));
}

void ChatTextWindow::Clear() {
    for (const Line& line : lines) {
        line.label->node->SetActive(false);
        spareLabels.push_back(line.label);
    }
    lines.clear();
    waiting.clear();
    lastSeen = newest;
    Place();
    ShowCount();
}

void ChatTextWindow::DeleteLinesOf(const std::string& playerId, ChannelTypes channel) {
    const auto deleteIt = [&](ChatMessage& message) {
        if (message.userID != playerId || message.channelType != channel) return false;
        message = {ChannelTypes::SERVER_MESSAGE, "", "#FFFFFFFF", "", "MESSAGE_DELETED", message.time};
        return true;
    };
    for (auto& [message, number] : waiting) deleteIt(message);
    for (Line& line : lines) {
        if (!deleteIt(line.message)) continue;
        line.label->SetText(ChatLines::Format(line.message));
        line.height = line.label->PreferredSize(line.label->GetRectangle()->Width()).y;
        line.label->GetRectangle()->SetHeight(line.height);
    }
    Place();
}

// --- What is in view

float ChatTextWindow::ScrolledUp() const { return std::max(0.0f, -view->content->AnchoredPosition().y); }

void ChatTextWindow::ScrollToBottom() {
    view->Stop();
    view->content->SetAnchoredPosition({0, 0});
    TakeWaiting();
    view->content->SetAnchoredPosition({0, 0});
}

void ChatTextWindow::SetOpen(bool open) {
    if (isOpen == open) return;
    isOpen = open;
    ScrollToBottom();
}

void ChatTextWindow::LateUpdate() {
    const float height = view->content->node->Parent()->rectangle->Height();
    if (height != windowHeight) {
        windowHeight = height;
        Place();
    }
    if (!isOpen) return;
    if (!waiting.empty()) TakeWaiting();
    MarkSeen();
    auto* board = GetComponent<Image>();  // when empty, it only hints at where the tab belongs
    board->SetAlpha(lines.empty() ? 0.25f : 1);
    board->isTouchTarget = !lines.empty();
}

void ChatTextWindow::MarkSeen() {
    const float below = ScrolledUp();
    float y = 0;
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        const bool isInView = y + line->height / 2 >= below;
        y += line->height;
        if (!isInView) continue;
        lastSeen = std::max(lastSeen, line->number);
        break;
    }
    ShowCount();
}

void ChatTextWindow::ShowCount() {
    const int count = NewMessages();
    if (count == shownCount) return;
    const bool wasSomethingNew = std::exchange(shownCount, count) > 0;
    if (countOnTab) {
        countOnTab->SetText(std::to_string(count));
        countOnTab->node->Parent()->SetActive(count > 0);
    }
    hint->node->Parent()->SetActive(count > 0);
    if (count > 0) hint->SetText(Text("X_NEW_MESSAGES", {std::to_string(count)}));
    if (wasSomethingNew && count == 0) allSeen.Call();
}

// --- Fingers

const ChatTextWindow::Line* ChatTextWindow::LineAt(Vector2 point) const {
    for (const Line& line : lines)
        if (line.label->GetRectangle()->Contains(point)) return &line;
    return nullptr;
}
void ChatTextWindow::Press(Vector2 point) {
    const Line* line = LineAt(point);
    if (!line || line->message.userID.empty() || line->message.channelType == ChannelTypes::SERVER_MESSAGE) return;
    highlight->node->SetActive(true);
    highlight->SetAnchoredPosition(line->label->GetRectangle()->AnchoredPosition());
    highlight->SetHeight(line->height);
}
