#include "engine/draw/Still.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Node.h"

namespace {
constexpr float artPixelsPerUnit = 100;

// Drawables ask a camera what it sees. This one sees everything, and is switched off.
const Camera& EyeForAll() {
    static Ref<Camera> eye;
    if (!eye) {
        eye = Node::Create("Eye of stills")->AddComponent<Camera>();
        eye->orthographicSize = 1e6f;
        eye->SetEnabled(false);
    }
    return *eye;
}

// Even if the node is inactive: screens prepare their figures before they open.
void DrawBelow(const Node& node, DrawList& list, const Camera& eye) {
    for (const auto& component : node.Components())
        if (auto* each = dynamic_cast<Drawable*>(component.get()); each && each->visible && each->IsEnabled())
            each->Draw(list, eye);
    for (const auto& child : node.Children())
        if (child->IsActiveSelf()) DrawBelow(*child, list, eye);
}
}  // namespace

void Still::Take(const Node& node) {
    static DrawList list;  // kept to reuse its memory
    list.Clear();
    const Affine& place = node.ToScene();
    list.pixelOrigin = {place.x, place.y};
    list.pixelsPerUnit = artPixelsPerUnit;
    DrawBelow(node, list, EyeForAll());
    list.Sort();
    quads.clear();
    for (int i = 0; i < list.Count(); i++) {
        Quad& quad = quads.emplace_back(list[i]);
        const Vector2 corner = place.PointBack(quad.corner);
        quad.right = place.PointBack(quad.corner + quad.right) - corner;
        quad.up = place.PointBack(quad.corner + quad.up) - corner;
        quad.corner = corner;
    }
}

void Still::Draw(DrawList& list, const Affine& place, SortKey key, Color tint, int clip) const {
    for (Quad quad : quads) {
        quad.corner = place.Point(quad.corner);
        quad.right = place.Direction(quad.right);
        quad.up = place.Direction(quad.up);
        quad.tint = quad.tint * tint;
        quad.clip = clip;
        list.Add(quad, key);
    }
}
