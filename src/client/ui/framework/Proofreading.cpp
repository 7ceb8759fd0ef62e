#include "client/ui/framework/Proofreading.h"

#include <algorithm>
#include <regex>
#include <span>

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "engine/device/Window.h"
#include "engine/text/TextTags.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"

namespace {
constexpr float rounding = 2;  // pixels

bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x - rounding && inner.Right() <= outer.Right() + rounding &&
           inner.y >= outer.y - rounding && inner.Top() <= outer.Top() + rounding;
}
Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
}
bool IsSomething(const Rect& area) { return area.width > rounding && area.height > rounding; }

Rect OnScreen(const Node& node, const Rect& place) {
    const Vector2 a = node.ToScene().Point({place.x, place.y}), b = node.ToScene().Point({place.Right(), place.Top()});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// A line is higher than its letters: of 18 parts of its height, 3 above and 2 below them are empty.
Rect InkOf(const Label& label) {
    const Rect lines = label.Letters();
    const float part = lines.height / float(label.LineCount()) / 18;
    return OnScreen(*label.node, {lines.x, lines.y + 2 * part, lines.width, lines.height - 5 * part});
}

// Whether letters are less than a millimetre high on a phone, whose screen is 68 mm high. On a tablet, with its taller
// screen, they are larger. An item's name and amount scale with its slot, whose size the player chooses.
bool IsTooSmall(const Label& label) {
    const auto isDigit = [](char character) { return character >= '0' && character <= '9'; };
    if (std::ranges::all_of(label.Text(), isDigit) || label.node->GetComponentInParent<ShowOverUI>()) return false;
    constexpr float smallest = 1 / 68.0f, widePhone = 9 / 16.0f;
    const Vector2 window = Window::Size();
    return InkOf(label).height / float(label.LineCount()) < smallest * std::min(window.y, window.x * widePhone);
}

// Measures the text as if nothing were left out, and without the label's rotation.
bool FitsItsBox(const Label& label) {
    TextStyle style = label.Style();
    style.overflow = TextOverflow::Show;
    RichText whole;
    whole.SetText(label.Text());
    whole.SetStyle(style);
    whole.SetBox(label.GetRectangle()->Size());
    const float scale = label.node->ToScene().Direction({1, 0}).Length();
    const Vector2 box = whole.Box() * scale;
    const Rect text = whole.Bounds();
    return Holds({0, 0, box.x, box.y}, {text.x * scale, text.y * scale, text.width * scale, text.height * scale});
}

bool BreaksAWord(const Label& label) {
    const std::u32string text = ReadTags(label.Text(), label.Style()).characters;
    const auto isLetter = [](char32_t c) { return c > U'-' && c < 0x2000; };
    for (std::size_t i = 1; i < text.size(); i++)
        if (isLetter(text[i - 1]) && isLetter(text[i]) && label.Caret(int(i) - 1).y != label.Caret(int(i)).y)
            return true;
    return false;
}

// A text or a picture that is drawn.
struct Seen {
    const Widget* widget;
    const Node* screen;  // to which it belongs
    Rect area;           // its visible part
    bool isCut;
    bool isAsked;
};

struct Surroundings {
    Rect window;
    float alpha = 1;
    const Node* screen = nullptr;
    bool scrolls = false;  // what leaves a list or a field can be brought back
    bool isAsked = false;
};

void Collect(const Node& node, Surroundings around, const Node* only, std::vector<Seen>& seen) {
    const Rectangle* rectangle = node.rectangle;
    if (!node.IsActiveSelf() || !rectangle) return;
    around.alpha *= rectangle->alpha;
    around.isAsked |= &node == only;
    around.scrolls |= node.GetComponent<ScrollView>() || node.GetComponent<InputField>();
    if (node.GetComponent<BaseMenuUI>()) around.screen = &node;
    if (rectangle->clips) around.window = Common(around.window, rectangle->OnScreen());

    if (const Widget* widget = rectangle->widget; widget && widget->IsEnabled()) {
        const auto* label = dynamic_cast<const Label*>(widget);
        const auto* image = dynamic_cast<const Image*>(widget);
        const float alpha = around.alpha * widget->color.a;
        const bool isText = label && !label->Text().empty() && alpha > 0.1f;
        const bool isPanel = image && alpha >= 0.5f && (!image->sprite || image->mode == ImageMode::Sliced);
        const Rect whole = isText ? InkOf(*label) : rectangle->OnScreen(), area = Common(whole, around.window);
        if ((isText || isPanel) && IsSomething(area))
            seen.push_back({widget, around.screen, area, !around.scrolls && !Holds(area, whole), around.isAsked});
    }
    for (const auto& child : node.Children()) Collect(*child, around, only, seen);
}

// What is wrong with the first of these, over which the others are drawn. Another screen may cover any part of it.
std::string FlawOf(std::span<const Seen> seen) {
    const Seen& text = seen.front();
    const auto& label = static_cast<const Label&>(*text.widget);
    std::string flaw;
    std::vector<Rect> covered;
    for (const Seen& above : seen.subspan(1)) {
        const Rect both = Common(text.area, above.area);
        const auto hides = [&](const Rect& cover) { return Holds(cover, both); };
        if (!IsSomething(both) || std::any_of(covered.begin(), covered.end(), hides)) continue;
        if (const auto* other = dynamic_cast<const Label*>(above.widget)) {
            flaw = "lies under \"" + other->Text() + "\"";
            continue;
        }
        if (above.widget->node->Parent() == label.node) continue;  // its own caret and selection
        if (Holds(above.area, text.area)) return {};
        covered.push_back(above.area);
        if (above.screen && above.screen == text.screen) flaw = "is partly hidden by " + above.widget->node->name;
    }
    static const std::regex key("[A-Z]{2,}(_[A-Z]+)+");
    if (label.Style().tags && std::regex_search(label.Text(), key)) return "is a key without its text";
    const bool isTyped = label.GetRectangle()->clips && label.node->GetComponentInParent<InputField>();
    if (!isTyped && !FitsItsBox(label)) return "is too long for its box";
    if (text.isCut) return "is cut off at an edge";
    if (BreaksAWord(label)) return "breaks inside a word";
    if (IsTooSmall(label)) return "is too small to read";
    return flaw;
}
}  // namespace

std::vector<std::string> Proofread(const Node* only) {
    std::vector<Seen> seen;
    for (const Canvas* canvas : Canvas::All())
        if (canvas->IsActiveAndEnabled())
            Collect(*canvas->node, {.window = canvas->node->rectangle->OnScreen(), .isAsked = !only}, only, seen);
    std::vector<std::string> flaws;
    for (std::size_t i = 0; i < seen.size(); i++) {
        const auto* label = dynamic_cast<const Label*>(seen[i].widget);
        if (!label || !seen[i].isAsked) continue;
        if (const std::string flaw = FlawOf(std::span(seen).subspan(i)); !flaw.empty())
            flaws.push_back(
                fmt::format("{}/{}: \"{}\" {}", label->node->Parent()->name, label->node->name, label->Text(), flaw));
    }
    return flaws;
}
