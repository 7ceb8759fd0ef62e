#include "tests/client/Shown.h"

#include "base/Text.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

// The listeners of a press, which only the signal knows.
template <class List>
std::ptrdiff_t CountOwned(const List& list) {
    return list ? std::ranges::count_if(*list, [](const auto& each) { return bool(each.owner); }) : 0;
}
template <auto listeners>
struct ListenersLender {
    friend std::ptrdiff_t CountListeners(const Signal<>& signal) { return CountOwned(signal.*listeners); }
};
template struct ListenersLender<&Signal<>::listeners>;
std::ptrdiff_t CountListeners(const Signal<>& signal);

template <auto stage>
struct StageLender {
    friend const Ref<Node>& StageOf(const Figure& figure) { return figure.*stage; }
};
template struct StageLender<&Figure::stage>;
const Ref<Node>& StageOf(const Figure& figure);

namespace {
std::string PictureOf(const Image& image) {
    if (!image.sprite) return {};
    std::string name = image.sprite->name;
    if (image.GetComponent<UISpriteAnimation>()) name.erase(name.find_last_not_of("0123456789") + 1);
    if (image.mode >= ImageMode::FilledLeft) name += fmt::format(" {:.0f}%", image.fillAmount * 100);
    return name;
}

void AddDeeds(const Signal<>& pressed, const std::function<void(const std::string&)>& add) {
    if (const auto count = CountListeners(pressed); count > 1) add(fmt::format("does {} things", count));
}

// Who is shown, not what they are doing just now.
std::string PiecesOf(const Figure& figure) {
    std::set<std::string> names;
    if (const Node* stage = StageOf(figure).Get())
        for (const auto* each : stage->GetComponentsInChildren<SpriteRenderer>())
            if (each->sprite && each->node->IsActive())
                names.insert(each->sprite->name.substr(0, each->sprite->name.find('@')));
    return fmt::format(" {}", fmt::join(names, " "));
}

std::string Describe(const Node& piece) {
    std::string words;
    const auto add = [&](const std::string& word) {
        if (!word.empty()) words += (words.empty() ? "" : ", ") + word;
    };
    const Widget* widget = piece.rectangle->widget;
    if (widget && widget->IsEnabled() && widget->color.a > 0.02f) {
        if (const auto* label = dynamic_cast<const Label*>(widget); label && !label->Text().empty())
            add('"' + label->Text() + '"');
        if (const auto* image = dynamic_cast<const Image*>(widget)) add(PictureOf(*image));
        if (const auto* figure = dynamic_cast<const Figure*>(widget)) add("a figure" + PiecesOf(*figure));
    }
    if (const auto* button = piece.GetComponent<Button>()) {
        add(button->interactable ? "awake" : "asleep");
        AddDeeds(button->clicked, add);
    }
    if (const auto* slot = piece.GetComponent<GenericUIItemSlot>()) AddDeeds(slot->tapped, add);
    if (const auto* slider = piece.GetComponent<Slider>()) add(fmt::format("at {}", slider->Value()));
    if (const auto* bar = piece.GetComponent<Progressbar>()) add(fmt::format("{:.0f}% full", bar->currentValue * 100));
    return words;
}

void Collect(const Node& piece, const std::string& path, std::string& all) {
    if (!piece.IsActiveSelf() || !piece.rectangle || piece.rectangle->alpha < 0.02f) return;
    if (const std::string words = Describe(piece); !words.empty()) all += path + ": " + words + "\n";
    constexpr int most = 12;  // of a long list, whose other rows are filled later
    int rows = piece.GetComponent<Rows>() ? most : std::numeric_limits<int>::max();
    for (const auto& child : piece.Children())
        if (rows > 0 && child->IsActiveSelf()) {
            rows--;
            Collect(*child, path + "/" + child->name, all);
        }
}

void CollectButtons(const Node& piece, const std::string& path, std::map<std::string, Ref<Button>>& found) {
    if (!piece.IsActive()) return;
    if (auto* button = piece.GetComponent<Button>(); button && button->interactable) found[path] = button;
    int rows = piece.GetComponent<Rows>() ? 2 : std::numeric_limits<int>::max();
    for (const auto& child : piece.Children())
        if (rows > 0 && child->IsActive()) {
            rows--;
            const std::string kind = child->name.substr(0, child->name.find_last_not_of("0123456789") + 1);
            CollectButtons(*child, path + "/" + kind, found);
        }
}
}  // namespace

std::map<std::string, Ref<Button>> AwakeButtons(const Node& screen) {
    std::map<std::string, Ref<Button>> found;
    CollectButtons(screen, "", found);
    return found;
}

std::string Shown(const Node& screen) {
    std::string all;
    Collect(screen, screen.name, all);
    return all;
}

std::string WithoutTimes(std::string line) {
    for (std::size_t end = 0;
         (end = line.find_first_not_of("0123456789", line.find_first_of("0123456789", end))) != std::string::npos;) {
        const std::size_t word = end + (line[end] == ' ');  // "1 sec"
        const std::string unit = line.substr(word, line.find_first_not_of("cdehimns", word) - word);
        if (unit != "d" && unit != "h" && unit != "min" && unit != "s" && unit != "sec") continue;
        const std::size_t start = line.find_last_not_of("0123456789", end - 1) + 1;
        line.replace(start, end - start, "#");
        end = start + 1;
    }
    return line;
}

std::string Difference(const std::string& before, const std::string& now) {
    if (before == now) return {};
    std::multiset<std::string> gone, come;
    for (const std::string& line : Split(before, '\n')) gone.insert(line);
    for (const std::string& line : Split(now, '\n'))
        if (const auto same = gone.find(line); same != gone.end())
            gone.erase(same);
        else
            come.insert(line);
    std::string all;
    for (const std::string& line : gone) all += "\n- " + line;
    for (const std::string& line : come) all += "\n+ " + line;
    return all.empty() ? "the same in another order" : all;
}
