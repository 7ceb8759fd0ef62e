// A list of pieces that look alike, one below the other: friends, offers, entries of a book. The layout's row is the
// pattern; rows are used again, and the list keeps the place that it was scrolled to. A ring turns until the first
// Show, or until the server has been silent for too long.
//     RowsOf("List/Row").Show(int(players.size()), [this](Node& row, int i) {
//         FindComponent<Label>(&row, "Name")->SetText(players[i].name);
//         Rows::OnPress(row, "Visit", [this, i] { Visit(players[i]); });
//     });
#pragma once
#include <functional>

#include "engine/ui/ScrollView.h"

class Button;

class Rows : public Component {
public:
    // What listens to a row's buttons, slots and fields is forgotten before the row is filled again.
    void Show(int count, const std::function<void(Node& row, int index)>& fill);
    // The same for long lists: what the window shows is filled now, the rest in the next frames. So `fill` is kept, and
    // what it needs must stay as long as the screen. Who asks for a row before its turn gets it.
    void ShowInTurn(int count, std::function<void(Node& row, int index)> fill);
    void Wait();  // the ring again, until the next Show
    int Count() const { return shown; }
    Node* operator[](int index) const;  // one that is shown
    void Update() override;

    static Rows& Of(Node* pattern);  // the rows that are made from it
    // A button in a row: while its screen's buttons may act, a click and then the call.
    static Button* OnPress(Node& row, std::string_view path, std::function<void()> handler);
    static Button* OnChoose(Node& row, std::string_view path, std::function<void()> handler);  // the click of a choice
    static void Shade(const Node& row, int index);  // every second one is paler

private:
    Ref<Node> pattern, ring, noAnswer;
    std::vector<Ref<Node>> rows;
    int shown = 0;
    float waited = 0;  // seconds

    void EndWait();
    Node* Row(int index);  // made when it is missing
    void FillUpTo(int end);
    int CountUpToWindowsEnd() const;
    std::function<void(Node& row, int index)> fillLater;
    int filled = 0;  // of those that are shown
};
