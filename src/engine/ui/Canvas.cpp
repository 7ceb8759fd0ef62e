#include "engine/ui/Canvas.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Widget.h"

namespace {
std::vector<Canvas*> canvases;

Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

// Whether a row has left its list's window. Parts that stick out, such as a badge, may reach half its size further.
bool IsOutOfSight(const Rectangle& row, const Rect& window) {
    const Rect seen = row.OnScreen();
    const float x = seen.width / 2, y = seen.height / 2;
    return seen.x - x > window.Right() || seen.Right() + x < window.x || seen.y - y > window.Top() ||
           seen.Top() + y < window.y;
}

void DrawPiece(const Node& node, DrawList& list, Paint paint) {
    const Rectangle* rectangle = node.rectangle;
    if (!node.IsActiveSelf() || !rectangle) return;
    const float shade = rectangle->shade;
    paint.tint = paint.tint * Color{shade, shade, shade, rectangle->alpha};
    if (paint.tint.a <= 0) return;
    if (rectangle->clips) {
        const Rect seen = rectangle->OnScreen();
        paint.clip = list.AddClip(paint.clip ? Common(seen, list.Clip(paint.clip)) : seen);
    }
    if (rectangle->widget && rectangle->widget->IsEnabled() && rectangle->widget->color.a > 0)
        rectangle->widget->Draw(list, paint);
    const bool isList = paint.clip && rectangle->layout;
    for (std::size_t i = 0; i < node.Children().size(); i++) {
        const Node& child = *node.Children()[i];
        if (isList && child.rectangle && child.IsActiveSelf() && IsOutOfSight(*child.rectangle, list.Clip(paint.clip)))
            continue;
        DrawPiece(child, list, paint);
    }
}
}  // namespace

Canvas* Canvas::Create(const std::string& name, int depth, Node* parent) {
    Node* node = Node::Create(name, parent);
    node->SetLayer(layer);
    node->AddComponent<Rectangle>();
    Canvas* canvas = node->AddComponent<Canvas>();
    canvas->depth = depth;
    canvas->camera->depth = cameraDepth + depth;
    std::stable_sort(canvases.begin(), canvases.end(), [](auto* a, auto* b) { return a->depth < b->depth; });
    return canvas;
}

const std::vector<Canvas*>& Canvas::All() { return canvases; }

float Canvas::ArtPixel() { return std::max(1.0f, std::floor(Window::Size().y / 360 + 0.5f)); }

void Canvas::Awake() {
    camera = node->AddComponent<Camera>();
    camera->layers = 1u << layer;
    camera->clear = false;
    canvases.push_back(this);
    FitScreen();
}
void Canvas::OnDestroy() { std::erase(canvases, this); }

void Canvas::FitScreen() {
    const Vector2 screen = Window::Size();
    if (node->rectangle->Size() == screen && camera->orthographicSize == screen.y / 2) return;
    node->rectangle->SetSize(screen);
    node->SetPosition(screen / 2);
    camera->orthographicSize = screen.y / 2;
    resized.Call(screen);
}

void Canvas::Draw(DrawList& list, const Camera& shownBy) {
    if (&shownBy != camera.Get()) return;
    DrawPiece(*node, list, {.key = {.layer = 32}});
}

void Canvas::LayOutAll() {
    for (std::size_t i = 0; i < canvases.size(); i++) {
        if (!canvases[i]->IsActiveAndEnabled()) continue;
        try {
            canvases[i]->FitScreen();
            ForceLayout(canvases[i]->node->rectangle);
        } catch (...) {
            LogException("laying out the interface");
        }
    }
}

Node* CreatePiece(std::string name, Node* parent, Vector2 size) {
    Node* node = Node::Create(std::move(name), parent);
    if (parent) node->SetLayer(parent->Layer());
    node->AddComponent<Rectangle>()->SetSize(size);
    return node;
}
