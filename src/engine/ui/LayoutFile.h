// Reads layout files: one object a line, indentation is the tree, the order is that of drawing.
//
//     PopupUI               | box 0 0 1100 700 | image ui/panel sliced
//       TopicText           | anchor 0.5 1 | box 0 -60 900 80 | text 64 center
//       PositiveButton      | anchor 0.5 0 | box 0 90 420 140 | image ui/button sliced | button
//         Text              | fill 20 10 | text 48 center
//       Badge               | off | use Badge
//
// What the words mean stands in the table in LayoutFile.cpp. `use NAME` takes over the layout file of that name; lines
// below it change its pieces by their names, and add others. With a layout, what scrolls is a list:
//
//       Friends             | fill 40 | scroll | column 12 | scrollbar
//         Row               | box 0 0 100 120 | image ui/card sliced
//
// Others add words for their own components:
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
    float Number(std::size_t index) const;  // throws when it is none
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
// Null when there is no such file; a faulty line is logged and left out. The nodes stand under `parent`.
Node* Load(const std::string& name, Node* parent);
Node* Parse(const std::string& text, const std::string& name, Node* parent);

// With skeletons, what a screen looks up and does not find is created, so that it runs before it is drawn.
void UseSkeletons(bool on);
bool AreSkeletonsUsed();
Node* Find(Node* from, std::string_view path);  // by exact names, also in lists; null when it isn't there
std::string Describe(const Node& root);         // the tree as a layout file, to start a drawing from
}  // namespace Layouts
