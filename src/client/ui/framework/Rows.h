// A list of similar rows: friends, offers, entries of a book. The row in the layout is the pattern; rows are reused,
// and the list keeps its scroll position. A ring turns until the first Show, or until the server has taken too long to
// answer.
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
    // Before a row is filled, all listeners of its buttons, slots and fields are removed.
    void Show(int count, const std::function<void(Node& row, int index)>& fill);
    // The same for long lists: visible rows are filled now, the rest over the next frames. `fill` is kept until then,
    // so whatever it refers to must live as long as the screen. operator[] fills a row before its turn.
    void ShowInTurn(int count, std::function<void(Node& row, int index)> fill);
    void Wait();  // shows the ring again, until the next Show
    int Count() const { return shown; }
    Node* operator[](int index) const;  // one that is shown
    void Update() override;

    static Rows& Of(Node* pattern);  // the rows that are made from it
    // A button in a row. If the screen accepts presses, it plays a click and calls the handler.
    static Button* OnPress(Node& row, std::string_view path, std::function<void()> handler);
    static Button* OnChoose(Node& row, std::string_view path, std::function<void()> handler);  // with a softer click
    static void Shade(const Node& row, int index);  // every second one is paler

private:
    Ref<Node> pattern, ring, noAnswer;
    std::vector<Ref<Node>> rows;
    int shown = 0;
    float waited = 0;  // seconds

    void EndWait();
    Node* Row(int index);  // made if it is missing
    void FillUpTo(int end);
    int CountUpToWindowsEnd() const;
    std::function<void(Node& row, int index)> fillLater;
    int filled = 0;  // of those that are shown
};
