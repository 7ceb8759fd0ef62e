#include "engine/ui/LayoutFile.h"

#include <algorithm>
#include <map>

#include "base/Files.h"
#include "base/HexColor.h"
#include "base/Log.h"
#include "base/Text.h"
#include "base/WordValues.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScaledPiece.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Scrollbar.h"
#include "engine/ui/Slider.h"

float Words::Number(std::size_t index) const { return NumberIn(words.at(index)); }
bool Words::Has(std::string_view word) const { return std::find(words.begin(), words.end(), word) != words.end(); }

namespace {
using Apply = void (*)(Node& piece, const Words& words);
std::map<std::string, Apply, std::less<>>& OtherWords() {
    static std::map<std::string, Apply, std::less<>> words;
    return words;
}

Color ParseColor(std::string_view text) {  // #RRGGBB or #RRGGBBAA
    const auto color = text.starts_with('#') ? ReadHexColor(text.substr(1)) : std::nullopt;
    if (!color) throw std::runtime_error(fmt::format("\"{}\" is not a colour", text));
    return *color;
}

Widget& WidgetOf(Node& piece) {
    if (!piece.rectangle->widget) throw std::runtime_error("the piece needs an image or a text first");
    return *piece.rectangle->widget;
}
// The node that holds and places a piece's children: the piece itself, or the content of a list.
Node& HolderOf(Node& piece) {
    const ScrollView* view = piece.GetComponent<ScrollView>();
    return view && view->HasOwnContent() ? *view->content->node : piece;
}
Layout& LayoutOf(Node& piece) {
    Layout* layout = HolderOf(piece).rectangle->layout;
    if (!layout) throw std::runtime_error("the piece needs a grid, row or column first");
    return *layout;
}
// A scroll view with a layout is a list, and needs a content that moves.
template <class T>
T* AddLayout(Node& piece) {
    ScrollView* view = piece.GetComponent<ScrollView>();
    if (view && !view->content) view->MakeContent();
    return HolderOf(piece).GetOrAddComponent<T>();
}

void SetFill(Node& piece, const Words& words) {
    float left = 0, bottom = 0, right = 0, top = 0;
    if (words.Count() == 1) left = bottom = right = top = words.Number(0);
    if (words.Count() == 2) left = right = words.Number(0), bottom = top = words.Number(1);
    if (words.Count() == 4)
        left = words.Number(0), bottom = words.Number(1), right = words.Number(2), top = words.Number(3);
    piece.rectangle->SetAnchors({0, 0}, {1, 1});
    piece.rectangle->SetOffsets({left, bottom}, {-right, -top});
}

void SetImage(Node& piece, const Words& words) {
    static constexpr std::pair<std::string_view, ImageMode> modes[] = {
        {"sliced", ImageMode::Sliced},   {"fitted", ImageMode::Fitted},     {"tiled", ImageMode::Tiled},
        {"left", ImageMode::FilledLeft}, {"right", ImageMode::FilledRight}, {"bottom", ImageMode::FilledBottom},
        {"top", ImageMode::FilledTop},   {"round", ImageMode::FilledRound},
    };
    Image* image = piece.GetOrAddComponent<Image>();
    if (words.Count() > 0 && words[0] != "plain") image->SetSprite(words[0]);
    for (const auto& [word, mode] : modes)
        if (words.Has(word)) image->mode = mode;
    image->flipX = words.Has("flipped");
}

void SetText(Node& piece, const Words& words) {
    TextStyle style;
    style.align = TextAlign::Center;
    style.rows = TextRows::Middle;
    Label* label = piece.GetComponent<Label>();
    if (label) style = label->Style();  // from a layout in use: whatever isn't named stays
    if (!label) label = piece.AddComponent<Label>();
    const bool shrinks = style.smallestSize > 0 || words.Has("shrink");
    style.size = words.Number(0);
    if (words.Has("left")) style.align = TextAlign::Left;
    if (words.Has("right")) style.align = TextAlign::Right;
    if (words.Has("center")) style.align = TextAlign::Center;
    if (words.Has("top")) style.rows = TextRows::Top;
    if (words.Has("bottom")) style.rows = TextRows::Bottom;
    if (words.Has("bold")) style.bold = true;
    if (words.Has("line")) style.wrap = false;
    if (shrinks) style.smallestSize = style.size / 2;
    if (words.Has("outline")) style.outline = Color::FromBytes(34, 24, 40);
    if (words.Has("short")) style.overflow = TextOverflow::Ellipsis;
    label->SetStyle(style);
}

template <bool vertical>
void SetLine(Node& piece, const Words& words) {
    LineLayout* line = AddLayout<LineLayout>(piece);
    const bool isList = line->node != &piece;
    line->vertical = vertical;
    const float gap = words.Count() > 0 ? words.Number(0) : 0;
    line->spacing = {gap, gap};
    line->fitWidth = words.Has("fit-width") || words.Has("fit");
    line->fitHeight = words.Has("fit-height") || words.Has("fit");
    line->spreadWidth = words.Has("spread-width") || (isList && vertical);
    line->spreadHeight = words.Has("spread-height") || (isList && !vertical);
    line->reversed = words.Has("reversed");
}

void SetAlign(Node& piece, const Words& words) {
    Layout& layout = LayoutOf(piece);
    layout.alignX = words.Has("right")    ? LayoutAlign::End
                    : words.Has("center") ? LayoutAlign::Middle
                                          : LayoutAlign::Start;
    layout.alignY = words.Has("bottom")   ? LayoutAlign::End
                    : words.Has("middle") ? LayoutAlign::Middle
                                          : LayoutAlign::Start;
}

const std::map<std::string, Apply, std::less<>> ownWords = {
    // --- Place. Sizes and positions are in the parent's units, from the anchor to the pivot.
    {"anchor",  // X Y holds a point of the parent, X Y X2 Y2 stretches with it
     [](Node& piece, const Words& words) {
         const Vector2 min{words.Number(0), words.Number(1)};
         piece.rectangle->SetAnchors(min, {words.Number(2, min.x), words.Number(3, min.y)});
         piece.rectangle->SetAnchoredPosition({});
     }},
    {"pivot",
     [](Node& piece, const Words& words) {
         piece.rectangle->SetPivot({words.Number(0), words.Number(1)});
     }},
    {"box",  // X Y WIDTH HEIGHT
     [](Node& piece, const Words& words) {
         piece.rectangle->SetSizeDelta({words.Number(2), words.Number(3)});
         piece.rectangle->SetAnchoredPosition({words.Number(0), words.Number(1)});
     }},
    {"fill", SetFill},  // the whole parent but for a margin: ALL, SIDES ENDS, or LEFT BOTTOM RIGHT TOP
    {"below",           // NAME: drawn before that neighbour, for pieces that are added to a layout in use
     [](Node& piece, const Words& words) {
         const Node* other = piece.Parent() ? piece.Parent()->Find(words[0]) : nullptr;
         if (!other) throw std::runtime_error("there is no such neighbour");
         piece.SetSiblingIndex(other->SiblingIndex());
     }},
    {"scale",
     [](Node& piece, const Words& words) {
         piece.SetLocalScale({words.Number(0), words.Number(1, words.Number(0))});
     }},
    {"rotate", [](Node& piece, const Words& words) { piece.SetLocalRotation(words.Number(0)); }},
    {"off", [](Node& piece, const Words&) { piece.SetActive(false); }},
    {"on", [](Node& piece, const Words&) { piece.SetActive(true); }},  // for pieces that are off in a layout in use
    {"tag", [](Node& piece, const Words& words) { piece.tag = words[0]; }},
    {"clip", [](Node& piece, const Words&) { piece.rectangle->clips = true; }},
    {"alpha", [](Node& piece, const Words& words) { piece.rectangle->alpha = words.Number(0); }},
    // --- Looks
    {"image", SetImage},  // PICTURE or "plain", then sliced, fitted, tiled, or the side that it fills from
    {"text", SetText},    // SIZE, then left right top bottom bold line shrink outline short
    {"icon",              // PICTURE for the piece "Icon" of the layout that it uses
     [](Node& piece, const Words& words) {
         Node* icon = piece.Find("Icon");
         if (!icon) throw std::runtime_error("the piece has no \"Icon\"");
         icon->GetOrAddComponent<Image>()->SetSprite(words[0]);
     }},
    {"says", [](Node& piece, const Words& words) { piece.GetOrAddComponent<Label>()->SetText(words[0]); }},
    {"color", [](Node& piece, const Words& words) { WidgetOf(piece).color = ParseColor(words[0]); }},
    {"touch", [](Node& piece, const Words&) { WidgetOf(piece).isTouchTarget = true; }},
    {"through", [](Node& piece, const Words&) { WidgetOf(piece).isTouchTarget = false; }},  // touches go through it
    // --- Behaviour
    {"button", [](Node& piece, const Words&) { piece.GetOrAddComponent<Button>(); }},
    {"field", [](Node& piece, const Words&) { piece.GetOrAddComponent<InputField>(); }},
    {"slider", [](Node& piece, const Words&) { piece.GetOrAddComponent<Slider>(); }},
    {"scroll",  // horizontal, both, or nothing. With a row, column or grid after it, it is a list; otherwise the piece
                // marked "content" moves.
     [](Node& piece, const Words& words) {
         ScrollView* view = piece.GetOrAddComponent<ScrollView>();
         view->horizontal = words.Has("horizontal") || words.Has("both");
         view->vertical = !words.Has("horizontal");
     }},
    {"scrollbar",
     [](Node& piece, const Words&) {
         ScrollView* view = piece.GetComponent<ScrollView>();
         if (!view) throw std::runtime_error("the piece doesn't scroll");
         AddScrollbar(view);
     }},
    {"content",
     [](Node& piece, const Words&) {
         ScrollView* view = piece.GetComponentInParent<ScrollView>();
         if (!view) throw std::runtime_error("the piece is in no scroll view");
         view->content = piece.rectangle;
     }},
    // --- Layouts
    {"grid",  // CELL-WIDTH CELL-HEIGHT [GAP-X GAP-Y [COLUMNS]]
     [](Node& piece, const Words& words) {
         GridLayout* grid = AddLayout<GridLayout>(piece);
         grid->cellSize = {words.Number(0), words.Number(1)};
         grid->spacing = {words.Number(2, 0), words.Number(3, 0)};
         grid->columns = int(words.Number(4, 0));
     }},
    {"row", SetLine<false>},    // [GAP] fit fit-width fit-height spread-width spread-height reversed
    {"column", SetLine<true>},  // the same
    {"pad",                     // LEFT TOP RIGHT BOTTOM
     [](Node& piece, const Words& words) {
         LayoutOf(piece).padding = {words.Number(0), words.Number(1), words.Number(2), words.Number(3)};
     }},
    {"align", SetAlign},  // left center right top middle bottom
    {"fit",               // width height: takes the size that its content prefers
     [](Node& piece, const Words& words) {
         SizeFitter* fitter = piece.GetOrAddComponent<SizeFitter>();
         fitter->horizontal = words.Has("width");
         fitter->vertical = words.Has("height");
     }},
    {"likes",  // WIDTH HEIGHT that it prefers in a layout; 0 leaves it open
     [](Node& piece, const Words& words) {
         LayoutPiece* wishes = piece.GetOrAddComponent<LayoutPiece>();
         wishes->width = words.Number(0);
         wishes->height = words.Number(1, 0);
     }},
    {"ignored", [](Node& piece, const Words&) { piece.GetOrAddComponent<LayoutPiece>()->ignored = true; }},
    {"scaled",  // its neighbours make room when it is scaled up
     [](Node& piece, const Words&) { piece.GetOrAddComponent<ScaledPiece>(); }},
};

// The words of one cell; quotes keep blanks, and \n in them breaks a line.
std::vector<std::string> SplitWords(std::string_view cell) {
    std::vector<std::string> words;
    for (std::size_t at = 0; at < cell.size();) {
        if (cell[at] == ' ') {
            at++;
            continue;
        }
        const bool quoted = cell[at] == '"';
        const std::size_t from = at + (quoted ? 1 : 0),
                          end = std::min(cell.find(quoted ? '"' : ' ', from), cell.size());
        words.push_back(ReplaceAll(std::string(cell.substr(from, end - from)), "\\n", "\n"));
        at = end + 1;
    }
    return words;
}

std::filesystem::path folder;
bool skeletons = false;

const std::string* TextOf(const std::string& name) {
    static std::map<std::filesystem::path, std::optional<std::string>> known;
    const auto path = folder / (name + ".ui");
    auto& text = known[path];
    if (!text) text = ReadTextFile(path);
    return text ? &*text : nullptr;
}

void ApplyCell(Node& piece, std::string_view cell, int depth);

struct Line {
    int indent = 0;
    std::vector<std::string_view> cells;
};
std::optional<Line> SplitLine(std::string_view text) {
    const std::size_t first = text.find_first_not_of(' ');
    if (first == std::string_view::npos || text[first] == '#') return std::nullopt;
    Line line{int(first), {}};
    bool quoted = false;
    std::size_t from = first;
    for (std::size_t at = first; at <= text.size(); at++) {
        if (at < text.size() && text[at] == '"') quoted = !quoted;
        if (at < text.size() && (text[at] != '|' || quoted)) continue;
        line.cells.push_back(Trim(text.substr(from, at - from)));
        from = at + 1;
    }
    return line;
}

constexpr int deepestUse = 8;  // stops layouts that use each other in a circle

// `root` takes the first line's words; without it a new piece does.
Node* ParseInto(Node* root, std::string_view text, const std::string& name, Node* parent, int depth) {
    struct Open {
        int indent;
        Node* node;                    // which gets the pieces of deeper lines
        std::vector<Node*> inherited;  // from a layout in use: a line with such a name changes that piece
    };
    std::vector<Open> open;
    Node* first = nullptr;
    int number = 0;
    for (const std::string& source : Split(text, '\n')) {
        number++;
        const auto line = SplitLine(source);
        if (!line) continue;
        while (!open.empty() && open.back().indent >= line->indent) open.pop_back();
        if (first && open.empty()) {
            LogWarning("{}.ui:{}: a layout can only have one root", name, number);
            break;
        }
        const auto nameWords = SplitWords(line->cells[0]);
        const std::string pieceName =
            line->cells[0].starts_with('"') && !nameWords.empty() ? nameWords[0] : std::string(line->cells[0]);
        Node* piece = !first && root ? root : nullptr;
        if (!open.empty())
            for (Node* inherited : open.back().inherited)
                if (!piece && inherited->name == pieceName) piece = inherited;
        if (!piece) piece = CreatePiece(pieceName, open.empty() ? parent : open.back().node);
        if (!first) first = piece;
        for (std::size_t i = 1; i < line->cells.size(); i++) {
            try {
                ApplyCell(*piece, line->cells[i], depth);
            } catch (const std::exception& error) {
                LogWarning("{}.ui:{}: {}: {}", name, number, line->cells[i], error.what());
            }
        }
        Node& holder = HolderOf(*piece);
        open.push_back({line->indent, &holder, {}});
        for (const auto& child : holder.Children()) open.back().inherited.push_back(child.get());
    }
    return first;
}

void ApplyCell(Node& piece, std::string_view cell, int depth) {
    auto words = SplitWords(cell);
    if (words.empty()) return;
    const std::string word = words.front();
    words.erase(words.begin());
    if (word == "use") {
        const std::string* text = words.empty() || depth >= deepestUse ? nullptr : TextOf(words[0]);
        if (!text) throw std::runtime_error("there is no such layout");
        ParseInto(&piece, *text, words[0], nullptr, depth + 1);
        return;
    }
    if (const auto own = ownWords.find(word); own != ownWords.end()) return own->second(piece, Words(std::move(words)));
    const auto other = OtherWords().find(word);
    if (other == OtherWords().end()) throw std::runtime_error("unknown word");
    other->second(piece, Words(std::move(words)));
}

std::string DescribeOne(const Node& node) {
    const Rectangle& rectangle = *node.rectangle;
    const Vector2 min = rectangle.AnchorMin(), max = rectangle.AnchorMax();
    const Vector2 place = rectangle.AnchoredPosition(), size = rectangle.SizeDelta();
    std::string line = Contains(node.name, "--") ? "\"" + node.name + "\"" : node.name;
    if (min != max)
        line += fmt::format(" | anchor {} {} {} {}", min.x, min.y, max.x, max.y);
    else if (min != Vector2{0.5f, 0.5f})
        line += fmt::format(" | anchor {} {}", min.x, min.y);
    line += fmt::format(" | box {:.0f} {:.0f} {:.0f} {:.0f}", place.x, place.y, size.x, size.y);
    if (!node.IsActiveSelf()) line += " | off";
    if (const auto* image = dynamic_cast<Image*>(rectangle.widget))
        line += " | image " + (image->sprite ? image->sprite->name : "plain");
    if (const auto* label = dynamic_cast<Label*>(rectangle.widget))
        line += fmt::format(" | text {}", label->FontSize());
    if (node.GetComponent<Button>()) line += " | button";
    if (node.GetComponent<Slider>()) line += " | slider";
    if (node.GetComponent<InputField>()) line += " | field";
    if (node.GetComponent<ScrollView>()) line += " | scroll";
    return line;
}
}  // namespace

LayoutWord::LayoutWord(const char* word, Apply apply) { OtherWords()[word] = apply; }

void Layouts::SetFolder(const std::filesystem::path& newFolder) { folder = newFolder; }
bool Layouts::Exists(const std::string& name) { return TextOf(name) != nullptr; }

Node* Layouts::Load(const std::string& name, Node* parent) {
    const std::string* text = TextOf(name);
    return text ? Parse(*text, name, parent) : nullptr;
}
Node* Layouts::Parse(const std::string& text, const std::string& name, Node* parent) {
    return ParseInto(nullptr, text, name, parent, 0);
}

void Layouts::UseSkeletons(bool on) { skeletons = on; }
bool Layouts::AreSkeletonsUsed() { return skeletons; }

Node* Layouts::Find(Node* from, std::string_view path) {
    if (Node* found = from->Find(path)) return found;
    for (const std::string& name : Split(path, '/')) {
        Node* child = from->Find(name);
        if (Node& holder = HolderOf(*from); !child && &holder != from) child = holder.Find(name);
        if (!child && !skeletons) return nullptr;
        if (!child) (child = CreatePiece(name, from))->tag = "Skeleton";
        from = child;
    }
    return from;
}

std::string Layouts::Describe(const Node& root) {
    std::string text;
    const auto add = [&](const Node& node, int depth, const auto& self) -> void {
        if (!node.rectangle) return;
        text += std::string(std::size_t(depth) * 2, ' ') + DescribeOne(node) + "\n";
        for (const auto& child : node.Children()) self(*child, depth + 1, self);
    };
    add(root, 0, add);
    return text;
}
