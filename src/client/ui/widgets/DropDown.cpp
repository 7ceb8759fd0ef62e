#include "client/ui/widgets/DropDown.h"

#include <algorithm>

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"

namespace {
const LayoutWord ENTRY{"drop-down", [](Node& piece, const Words&) { piece.GetOrAddComponent<DropDown>(); }};
Ref<DropDown> opened;  // the last one
}  // namespace

void DropDown::Awake() {
    Button::Awake();
    click.Add(this, [this](const PointerEvent&) {
        if (!interactable) return;
        BaseMenuUI::PlayButtonClick();
        Open();
    });
}

void DropDown::Show(std::vector<std::string> newNames, int newChosen) {
    Close();
    names = std::move(newNames);
    current = newChosen;
    const bool isKnown = current >= 0 && current < int(names.size());
    BaseMenuUI::FindComponent<Label>(node, "Text")->SetText(isKnown ? names[std::size_t(current)] : "");
}

void DropDown::Choose(int index) {
    BaseMenuUI::PlayButtonClick();
    Close();
    if (index == current) return;
    Show(names, index);
    chosen.Call(index);
}

void DropDown::Close() {
    if (list) Destroy(list.Get());
    list = nullptr;
}
bool DropDown::CloseOpenOne() {
    const bool isOpen = opened && opened->IsOpen();
    if (isOpen) opened->Close();
    return isOpen;
}
void DropDown::OnDisable() {
    Button::OnDisable();
    Close();
}

// The list covers the whole canvas, so that no other piece hides it and a tap beside it closes it. Its panel opens
// below the button, or above it if there is more room.
void DropDown::Open() {
    Canvas* canvas = node->GetComponentInParent<Canvas>();
    if (!canvas || names.empty()) return;
    Close();
    list = Layouts::Load("DropDownList", canvas->node);
    if (!list) return;
    opened = this;
    list->AddComponent<TouchArea>()->down.Add(this, [this](const PointerEvent&) { Close(); });

    Rectangle& panel = *BaseMenuUI::FindGameObject(list, "Panel")->rectangle;
    const Rect button = node->rectangle->OnScreen();
    const float scale = button.width / std::max(1.0f, node->rectangle->Width());
    const float below = button.y, above = Window::Size().y - button.Top();
    auto* view = BaseMenuUI::FindComponent<ScrollView>(panel.node, "List");
    Node* row = BaseMenuUI::FindGameObject(view->node, "Row");
    const float frame = panel.Height() - view->node->rectangle->Height();
    const float full = float(names.size()) * row->rectangle->Height() + frame;
    const bool hangs = below >= full * scale || below >= above;
    panel.node->SetLocalScale({scale, scale});
    panel.SetPivot({0, hangs ? 1.0f : 0.0f});
    panel.SetSize({node->rectangle->Width(), std::min(full, (hangs ? below : above) / scale)});
    panel.node->SetPosition({button.x, hangs ? button.y : button.Top()});

    Rows& rows = Rows::Of(row);
    rows.Show(int(names.size()), [this](Node& line, int i) {
        BaseMenuUI::FindComponent<Label>(&line, "Text")->SetText(names[std::size_t(i)]);
        BaseMenuUI::FindGameObject(&line, "Mark")->SetActive(i == current);
        line.GetComponent<Button>()->clicked.Add(this, [this, i] { Choose(i); });
    });
    Canvas::LayOutAll();
    if (const Node* shown = rows[current]) view->ScrollTo(shown->rectangle);
}
