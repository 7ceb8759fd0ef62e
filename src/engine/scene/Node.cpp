#include "engine/scene/Node.h"

#include <algorithm>
#include <unordered_map>

#include "base/Log.h"
#include "base/Turn.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"

Vector2 Affine::PointBack(Vector2 p) const {
    const float area = xx * yy - yx * xy;
    if (area == 0) return {};
    const Vector2 d = p - Vector2{x, y};
    return {(yy * d.x - yx * d.y) / area, (xx * d.y - xy * d.x) / area};
}

Affine Affine::operator*(const Affine& inner) const {
    const Vector2 unitX = Direction({inner.xx, inner.xy}), unitY = Direction({inner.yx, inner.yy});
    const Vector2 origin = Point({inner.x, inner.y});
    return {unitX.x, unitX.y, unitY.x, unitY.y, origin.x, origin.y, z + inner.z};
}

Node* Node::Create(std::string name, Node* parent) {
    std::unique_ptr<Node> made(new Node);
    Node* node = made.get();
    node->name = std::move(name);
    Scene::Adopt(std::move(made), parent);
    return node;
}

Node::~Node() = default;

Node* Node::Copy(Node* newParent) const {
    std::unordered_map<const Object*, Object*> copyOf;
    RefCopies references;
    const auto copyTree = [&](const Node& from, auto& self) -> std::unique_ptr<Node> {
        std::unique_ptr<Node> to(new Node);
        copyOf[&from] = to.get();
        to->name = from.name;
        to->tag = from.tag;
        to->active = from.active;
        to->layer = from.layer;
        to->localPosition = from.localPosition;
        to->localRotation = from.localRotation;
        to->localScale = from.localScale;
        for (const auto& component : from.components) {
            if (!component->copy) {
                LogError("\"{}\" has a component that cannot be copied", from.name);
                continue;
            }
            auto copied = component->copy(*component);
            copied->copy = component->copy;
            copied->frameCalls = component->frameCalls;
            copied->node = to.get();
            copyOf[component.get()] = copied.get();
            to->components.push_back(std::move(copied));
        }
        for (const auto& child : from.children) {
            to->children.push_back(self(*child, self));
            to->children.back()->parent = to.get();
        }
        return to;
    };
    std::unique_ptr<Node> copied = copyTree(*this, copyTree);
    references.PointTo(copyOf);
    Node* node = copied.get();
    node->name += "(Clone)";
    Scene::Adopt(std::move(copied), newParent);
    NodeLife::Wake(*node);
    return node;
}

void Node::SetParent(Node* newParent, bool keepScenePlace) {
    if (newParent == parent || destroyed) return;
    if (newParent && newParent->IsChildOf(this)) return LogError("\"{}\" can't be moved below itself", name);
    const Vector3 position = Position();
    const float rotation = Rotation();
    const Vector2 scale = Scale();
    Scene::Adopt(NodeLife::TakeOut(*this), newParent);
    for (std::size_t i = 0; i < components.size(); i++) components[i]->OnParentChanged();
    if (keepScenePlace) {
        SetPosition(position);
        SetRotation(rotation);
        const Vector2 outer = parent ? parent->Scale() : Vector2{1, 1};
        SetLocalScale({outer.x != 0 ? scale.x / outer.x : scale.x, outer.y != 0 ? scale.y / outer.y : scale.y});
    }
    PlaceChanged();
}

Node* Node::Find(std::string_view path) const {
    const Node* at = this;
    while (at && !path.empty()) {
        const std::size_t slash = path.find('/');
        const std::string_view part = path.substr(0, slash);
        const auto found = std::find_if(at->children.begin(), at->children.end(),
                                        [&](const auto& each) { return each->name == part; });
        at = found == at->children.end() ? nullptr : found->get();
        path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
    }
    return const_cast<Node*>(at);
}

int Node::SiblingIndex() const {
    const auto& siblings = parent ? parent->children : scene->roots;
    for (std::size_t i = 0; i < siblings.size(); i++)
        if (siblings[i].get() == this) return int(i);
    return 0;
}

void Node::SetSiblingIndex(int index) {
    auto& siblings = parent ? parent->children : scene->roots;
    const int from = SiblingIndex(), to = std::clamp(index, 0, int(siblings.size()) - 1);
    const auto first = siblings.begin();
    if (from < to) std::rotate(first + from, first + from + 1, first + to + 1);
    if (to < from) std::rotate(first + to, first + from, first + from + 1);
}

bool Node::IsChildOf(const Node* other) const {
    for (const Node* each = this; each; each = each->parent)
        if (each == other) return true;
    return false;
}

void Node::SetActive(bool newActive) {
    if (active == newActive || destroyed) return;
    active = newActive;
    NodeLife::RefreshActivity(*this, !parent || parent->activeInHierarchy);
}

void Node::SetLayer(int newLayer, bool withChildren) {
    layer = newLayer;
    if (withChildren)
        for (const auto& child : children) child->SetLayer(newLayer, true);
}

void Node::PlaceChanged() const {
    if (!placeKnown) return;  // then no node below knows its place either
    placeKnown = false;
    for (const auto& child : children) child->PlaceChanged();
}

void Node::SetLocalPosition(Vector3 position) {
    if (position == localPosition) return;
    localPosition = position;
    PlaceChanged();
}
void Node::SetLocalRotation(float degrees) {
    if (degrees == localRotation) return;
    localRotation = degrees;
    PlaceChanged();
}
void Node::SetLocalScale(Vector2 scale) {
    if (scale == localScale) return;
    localScale = scale;
    PlaceChanged();
}

void Node::FindPlace() const {
    const Vector2 toward = Toward(localRotation);
    const Vector2 right = toward * localScale.x, up = Vector2{-toward.y, toward.x} * localScale.y;
    toScene = {right.x, right.y, up.x, up.y, localPosition.x, localPosition.y, localPosition.z};
    if (parent) toScene = parent->ToScene() * toScene;
    placeKnown = true;
}

Vector3 Node::Position() const {
    const Affine& place = ToScene();
    return {place.x, place.y, place.z};
}

float Node::Rotation() const {
    float sum = 0;
    for (const Node* each = this; each; each = each->parent) sum += each->localRotation;
    return sum;
}

Vector2 Node::Scale() const {
    Vector2 product{1, 1};
    for (const Node* each = this; each; each = each->parent) product = product * each->localScale;
    return product;
}

void Node::SetPosition(Vector3 position) {
    if (!parent) return SetLocalPosition(position);
    const Affine& outer = parent->ToScene();
    SetLocalPosition({outer.PointBack(position.XY()), position.z - outer.z});
}

void Node::SetRotation(float degrees) { SetLocalRotation(parent ? degrees - parent->Rotation() : degrees); }

void Node::Attach(std::unique_ptr<Component> component) {
    component->node = this;
    components.push_back(std::move(component));
    NodeLife::WakeOne(*components.back());
}
