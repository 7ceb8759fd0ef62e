// A list of pieces that look alike, one below the other: friends, offers, entries of a book. The layout's row is the
// pattern; rows are used again, and the list keeps the place that it was scrolled to. A ring turns until the first
// Show.
//     RowsOf("List/Row").Show(count, [&](Node& row, int i) { Fill(row, players[i]); });
#pragma once
#include <functional>

#include "engine/ui/ScrollView.h"

class Rows : public Component {
public:
    void Show(int count, const std::function<void(Node& row, int index)>& fill);
    void Wait();  // the ring again, until the next Show
    int Count() const { return shown; }
    Node* operator[](int index) const;  // one that is shown

private:
    std::vector<Ref<Node>> rows;
    int shown = 0;
};
