#include "client/ui/framework/Rows.h"

#include "client/session/Patience.h"
#include "client/ui/framework/Selecting.h"
#include "client/ui/widgets/DropDown.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/Turning.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Slider.h"

namespace {
void ForgetListeners(const Node& row) {
    for (const auto& component : row.Components()) {
        if (auto* button = dynamic_cast<Button*>(component.get())) button->clicked.Clear();
        if (auto* slot = dynamic_cast<GenericUIItemSlot*>(component.get())) slot->tapped.Clear();
        if (auto* choice = dynamic_cast<DropDown*>(component.get())) choice->chosen.Clear();
        if (auto* slider = dynamic_cast<Slider*>(component.get())) slider->changed.Clear();
        if (auto* field = dynamic_cast<InputField*>(component.get()))
            field->changed.Clear(), field->submitted.Clear(), field->ended.Clear();
    }
    for (const auto& child : row.Children()) ForgetListeners(*child);
}
}  // namespace

// They are put next to the pattern, or into the content of its list.
Rows& Rows::Of(Node* pattern) {
    Node* home = pattern->Parent();
    if (auto* view = home->GetComponent<ScrollView>(); view && (!view->content || view->HasOwnContent())) {
        if (!view->content) view->MakeContent();
        home = view->content->node;
    }
    for (const auto& component : home->Components())
        if (auto* rows = dynamic_cast<Rows*>(component.get()); rows && rows->pattern == pattern) return *rows;
    if (!home->rectangle->layout) {
        auto* column = home->AddComponent<LineLayout>();
        column->vertical = column->spreadWidth = true;
    }
    Rows* made = home->AddComponent<Rows>();
    made->pattern = pattern;
    pattern->SetActive(false);
    made->Wait();
    return *made;
}

void Rows::Wait() {
    for (const Ref<Node>& row : rows)
        if (row) row->SetActive(false);
    shown = filled = 0;
    fillLater = nullptr;
    if (!ring) {
        const auto* view = node->GetComponentInParent<ScrollView>();
        ring = CreatePiece("Ring", view ? view->node : node->Parent(), {128, 128});
        ring->AddComponent<LayoutPiece>()->ignored = true;
        auto* picture = ring->AddComponent<Image>();
        picture->SetSprite("ui/ring");
        picture->mode = ImageMode::Fitted;
        picture->isTouchTarget = false;
        ring->AddComponent<Turning>();
    }
    if (!ring->IsActiveSelf()) waited = 0;  // otherwise repeated calls would prolong the wait
    EndWait();
    ring->SetActive(true);
}
void Rows::EndWait() {
    for (const Ref<Node>& piece : {ring, noAnswer})
        if (piece) piece->SetActive(false);
}

void Rows::Show(int count, const std::function<void(Node& row, int index)>& fill) {
    EndWait();
    shown = filled = std::max(0, count);
    fillLater = nullptr;
    while (int(rows.size()) < shown) Row(int(rows.size()));
    for (int i = 0; i < int(rows.size()); i++) {
        Node& row = *rows[std::size_t(i)].Get();
        row.SetActive(i < shown);
        if (i >= shown) continue;
        ForgetListeners(row);
        fill(row, i);
    }
}

// Old rows stay until it is their turn, otherwise a scrolled list would lose its place.
void Rows::ShowInTurn(int count, std::function<void(Node& row, int index)> fill) {
    EndWait();
    shown = std::max(0, count);
    filled = 0;
    fillLater = std::move(fill);
    for (int i = shown; i < int(rows.size()); i++) rows[std::size_t(i)]->SetActive(false);
    FillUpTo(CountUpToWindowsEnd());
}

void Rows::Update() {
    constexpr int perFrame = 12;
    if (fillLater) FillUpTo(filled + perFrame);
    if (!ring || !ring->IsActiveSelf() || (waited += Clock::unscaledDeltaTime) < Patience::usual) return;
    EndWait();
    if (!noAnswer) noAnswer = Layouts::Load("NoAnswer", ring->Parent());
    noAnswer->SetActive(true);
}

void Rows::FillUpTo(int end) {
    while (filled < std::min(end, shown)) {
        const int index = filled++;
        Node& row = *Row(index);
        row.SetActive(true);
        ForgetListeners(row);
        fillLater(row, index);
    }
    if (filled == shown) fillLater = nullptr;
}

Node* Rows::Row(int index) {
    if (index == int(rows.size())) {
        Node* made = pattern->Copy(node);
        made->name = fmt::format("{} {}", pattern->name, index + 1);
        rows.emplace_back(made);
    }
    return rows[std::size_t(index)].Get();
}

// How many rows there are down to the end of the visible part, and a few more for scrolling.
int Rows::CountUpToWindowsEnd() const {
    const auto* view = node->GetComponentInParent<ScrollView>();
    const auto* grid = dynamic_cast<const GridLayout*>(node->rectangle->layout);
    const bool isSideways = grid && grid->rows > 0;
    if (!view || !view->content || (!view->vertical && !isSideways)) return shown;
    const Rectangle* window = view->node->rectangle;
    const float height = (grid ? grid->cellSize.y : pattern->rectangle->Height()) + node->rectangle->layout->spacing.y;
    const float width = grid ? grid->cellSize.x + grid->spacing.x : window->Width();
    const auto fitting = [](float room, float size) { return std::max(1, int(room / std::max(size, 1.0f))); };
    if (isSideways) {
        const float seen = window->Width() + std::max(0.0f, -view->content->AnchoredPosition().x);
        return grid->rows * (fitting(seen, width) + 2);
    }
    const int columns = grid && grid->columns > 0 ? grid->columns : fitting(window->Width(), width);
    const float seen = window->Height() + std::max(0.0f, view->content->AnchoredPosition().y);
    return columns * (fitting(seen, height) + 2);
}

Node* Rows::operator[](int index) const {
    if (index < 0 || index >= shown) return nullptr;
    if (fillLater) const_cast<Rows*>(this)->FillUpTo(index + 1);
    return rows[std::size_t(index)].Get();
}

namespace {
Button* Bind(Node& row, std::string_view path, std::function<void(const BaseMenuUI& screen)> act) {
    auto* screen = row.GetComponentInParent<BaseMenuUI>();
    auto* button = BaseMenuUI::FindGameObject(&row, path)->GetOrAddComponent<Button>();
    button->clicked.Remove(screen);  // the handler of the last showing
    button->clicked.Add(screen, [screen, act = std::move(act)] { act(*screen); });
    return button;
}
}  // namespace

Button* Rows::OnPress(Node& row, std::string_view path, std::function<void()> handler) {
    return Bind(row, path, [handler = std::move(handler)](const BaseMenuUI& screen) { screen.Press(handler); });
}
Button* Rows::OnChoose(Node& row, std::string_view path, std::function<void()> handler) {
    return Bind(row, path, [handler = std::move(handler)](const BaseMenuUI& screen) { Select(screen, handler); });
}

void Rows::Shade(const Node& row, int index) { row.GetComponent<Image>()->SetAlpha(index % 2 == 0 ? 1 : 0.5f); }
