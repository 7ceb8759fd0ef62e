// Reads layout files: one object a line, indentation is the tree, the order is that of drawing.
//
//     PopupUI               | box 0 0 1100 700 | image ui/panel sliced
//       TopicText           | anchor 0.5 1 | box 0 -60 900 80 | text 64 center
//       PositiveButton      | anchor 0.5 0 | box 0 90 420 140 | image ui/button-green sliced | button
//         Text              | fill 20 10 | text 48 center
//       Badge               | off | use Badge
//
// What the words mean stands in the table in LayoutFile.cpp. `use NAME` takes the layout file of that name.
#pragma once
#include <filesystem>

#include "engine/scene/Node.h"

namespace Layouts {
void SetFolder(const std::filesystem::path& folder);
bool Exists(const std::string& name);
// Null when there is no such file; a faulty line is logged and left out. The nodes stand under `parent`.
Node* Load(const std::string& name, Node* parent);
Node* Parse(const std::string& text, const std::string& name, Node* parent);

// What a screen looks up and does not find is created then, and noted; with it, screens run before they are drawn.
void UseSkeletons(bool on);
bool AreSkeletonsUsed();
// The piece at an exact path; null when it isn't there, after a line in the log.
Node* Find(Node* from, std::string_view path);
std::string Describe(const Node* root);  // the tree as a layout file
}  // namespace Layouts
