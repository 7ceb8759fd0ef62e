// Reads layout files: one object per line, in the order of drawing, with the tree as indentation.
//
//     PopupUI               | box 0 0 1100 700 | image ui/panel sliced
//       TopicText           | anchor 0.5 1 | box 0 -60 900 80 | text 64 center
//       PositiveButton      | anchor 0.5 0 | box 0 90 420 140 | image ui/button sliced | button
//         Text              | fill 20 10 | text 48 center
//       Badge               | off | use Badge
//
// For the meaning of the words see the table in LayoutFile.cpp. `use NAME` includes the layout file of that name; lines
// below it change its pieces by their names, and add others. With a layout, a scroll view is a list:
//
//       Friends             | fill 40 | scroll | column 12 | scrollbar
//         Row               | box 0 0 100 120 | image ui/card sliced
//
// Features add words for their own components:
//     const LayoutWord ENTRY{"progressbar", [](Node& piece, const Words&) { piece.AddComponent<Progressbar>();
//     }};
#pragma once
#include <filesystem>

#include "base/Entry.h"
#include "engine/scene/Node.h"

class Words {  // what follows a word on its line
public:
    explicit Words(std::vector<std::string> words) : words(std::move(words)) {}
    std::size_t Count() const { return words.size(); }
    const std::string& operator[](std::size_t index) const { return words.at(index); }
    float Number(std::size_t index) const;  // throws if it isn't one
    float Number(std::size_t index, float otherwise) const { return index < Count() ? Number(index) : otherwise; }
    bool Has(std::string_view word) const;

private:
    std::vector<std::string> words;
};

struct LayoutWord {
    LayoutWord(const char* word, void (*apply)(Node& piece, const Words& words));
};

namespace Layouts {
void SetFolder(const std::filesystem::path& folder);
bool Exists(const std::string& name);
// Null if there is no such file; faulty lines are logged and left out. The nodes are created below `parent`.
Node* Load(const std::string& name, Node* parent);
Node* Parse(const std::string& text, const std::string& name, Node* parent);

// With skeletons, pieces that a screen looks up but doesn't find are created, so that it runs before it has a layout.
void UseSkeletons(bool on);
bool AreSkeletonsUsed();
Node* Find(Node* from, std::string_view path);  // by exact names, also in lists; null if it doesn't exist
std::string Describe(const Node& root);         // the tree as a layout file, as a start for drawing one
}  // namespace Layouts
