#include "engine/draw/Camera.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/device/Window.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace {
std::vector<Camera*> cameras;
DrawList list;
std::vector<Ref<Camera>> order;  // of drawing; kept to reuse its memory
}  // namespace

Camera::Camera() { cameras.push_back(this); }
Camera::~Camera() { std::erase(cameras, this); }

Vector2 Camera::PictureSize() const { return pictureSize.x > 0 ? pictureSize : Vector2(Window::Size()); }

Vector2 Camera::HalfSize() const {
    const Vector2 screen = PictureSize();
    return {orthographicSize * screen.x / screen.y, orthographicSize};
}

Rect Camera::Visible() const {
    const Vector2 center = node->Position().XY(), half = HalfSize();
    return {center.x - half.x, center.y - half.y, half.x * 2, half.y * 2};
}

Vector2 Camera::ScreenToScene(Vector2 pixel) const {
    const Rect visible = Visible();
    return Vector2{visible.x, visible.y} + pixel * (visible.height / Window::Size().y);
}

Vector2 Camera::SceneToScreen(Vector2 point) const {
    const Rect visible = Visible();
    return (point - Vector2{visible.x, visible.y}) * (Window::Size().y / visible.height);
}

Camera* Camera::Main() {
    for (Camera* each : cameras)
        if (each->IsActiveAndEnabled() && each->node->tag == "MainCamera") return each;
    return nullptr;
}

void Camera::DrawAll() {
    order.clear();
    for (Camera* each : cameras) {
        if (!each->IsActiveAndEnabled()) continue;
        // Of cameras with the same depth, the newest draws last.
        const auto place = std::upper_bound(order.begin(), order.end(), each->depth,
                                            [](int depth, const Ref<Camera>& other) { return depth < other->depth; });
        order.emplace(place, each);
    }
    for (const Ref<Camera>& camera : order) {
        if (camera) camera->DrawNow();
    }
}

void Camera::DrawNow() {
    beforePicture.Call();
    list.Clear();
    const Rect visible = Visible();
    list.pixelOrigin = {visible.x, visible.y};
    list.pixelsPerUnit = PictureSize().y / visible.height;
    const std::vector<Drawable*>& drawables = Drawable::All();
    for (std::size_t i = 0; i < drawables.size(); i++) {
        Drawable* each = drawables[i];
        if (!each || !each->visible || !each->IsActiveAndEnabled() || !(layers >> each->node->Layer() & 1)) continue;
        try {
            each->Draw(list, *this);
        } catch (...) {
            LogException(fmt::format("drawing \"{}\"", each->node->name));
        }
    }
    Renderer::Draw(list, {node->Position().XY(), HalfSize(), clear, background});
    afterPicture.Call();
}
