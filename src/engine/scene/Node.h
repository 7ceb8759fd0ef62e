// A place in the scene's tree, with components that give it behaviour.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Rectangle;
class Scene;

// Rotates, scales and moves points from a node's own coordinates to the scene's.
struct Affine {
    float xx = 1, xy = 0, yx = 0, yy = 1;  // images of the unit vectors: (xx, xy) and (yx, yy)
    float x = 0, y = 0, z = 0;

    constexpr Vector2 Point(Vector2 p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y}; }
    constexpr Vector2 Direction(Vector2 p) const { return {xx * p.x + yx * p.y, xy * p.x + yy * p.y}; }
    Vector2 PointBack(Vector2 p) const;  // the inverse of Point; the origin if the scale is 0
    Affine operator*(const Affine& inner) const;
};

class Node final : public Object {
public:
    std::string name, tag;
    Rectangle* rectangle = nullptr;  // its place in the interface; null if it isn't part of that

    // Top-level nodes belong to the active scene.
    static Node* Create(std::string name, Node* parent = nullptr);
    // A deep copy named "X(Clone)". References within the template refer to the copy's own parts.
    Node* Copy(Node* parent = nullptr) const;
    ~Node() override;

    // --- The tree
    Node* Parent() const { return parent; }
    void SetParent(Node* newParent, bool keepScenePlace = true);
    int ChildCount() const { return int(children.size()); }
    Node* Child(int index) const { return children[std::size_t(index)].get(); }
    const std::vector<std::unique_ptr<Node>>& Children() const { return children; }
    Node* Find(std::string_view path) const;  // "A/B C/D", by exact names; finds inactive nodes, too
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsChildOf(const Node* other) const;  // true for itself, too
    Scene* GetScene() const { return scene; }

    // --- Activity
    bool IsActiveSelf() const { return active; }
    bool IsActive() const { return activeInHierarchy; }
    void SetActive(bool active);

    int Layer() const { return layer; }
    void SetLayer(int newLayer, bool withChildren = false);

    // --- The place, relative to the parent and in the scene; rotation in degrees, counter-clockwise
    Vector3 LocalPosition() const { return localPosition; }
    float LocalRotation() const { return localRotation; }
    Vector2 LocalScale() const { return localScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(float degrees);
    void SetLocalScale(Vector2 scale);
    Vector3 Position() const;
    float Rotation() const;
    Vector2 Scale() const;
    void SetPosition(Vector3 position);
    void SetRotation(float degrees);
    const Affine& ToScene() const {
        if (!placeKnown) FindPlace();
        return toScene;
    }

    // --- Components
    template <class T>
    T* AddComponent() {
        auto made = std::make_unique<T>();
        T* component = made.get();
        component->Component::frameCalls = {!InheritsFixedStep<T>, !InheritsUpdate<T>, !InheritsLateUpdate<T>};
        if constexpr (std::is_copy_constructible_v<T>)
            component->copy = [](const Component& from) -> std::unique_ptr<Component> {
                return std::make_unique<T>(static_cast<const T&>(from));
            };
        Attach(std::move(made));
        return component;
    }
    template <class T>
    T* GetComponent() const {  // T may be a base class or an interface
        for (const auto& each : components)
            if (T* found = dynamic_cast<T*>(each.get())) return found;
        return nullptr;
    }
    template <class T>
    T* GetOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }
    // This node's own, or the first below it, depth first.
    template <class T>
    T* GetComponentInChildren(bool alsoInactive = false) const {
        if (!alsoInactive && !activeInHierarchy) return nullptr;
        if (T* found = GetComponent<T>()) return found;
        for (const auto& child : children)
            if (T* found = child->GetComponentInChildren<T>(alsoInactive)) return found;
        return nullptr;
    }
    template <class T>
    T* GetComponentInParent() const {
        for (const Node* each = this; each; each = each->parent)
            if (T* found = each->GetComponent<T>()) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool alsoInactive = false) const {
        std::vector<T*> found;
        CollectComponents(found, alsoInactive);
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

private:
    friend class Component;
    friend class NodeLife;
    friend class Scene;
    Node() = default;
    void Attach(std::unique_ptr<Component> component);
    void PlaceChanged() const;
    void FindPlace() const;
    template <class T>
    void CollectComponents(std::vector<T*>& found, bool alsoInactive) const {
        if (!alsoInactive && !activeInHierarchy) return;
        for (const auto& each : components)
            if (T* component = dynamic_cast<T*>(each.get())) found.push_back(component);
        for (const auto& child : children) child->CollectComponents(found, alsoInactive);
    }

    // The fields that moving and drawing read in thousands of nodes are next to each other.
    Node* parent = nullptr;
    std::vector<std::unique_ptr<Node>> children;
    bool active = true, activeInHierarchy = false, destroyed = false;
    mutable bool placeKnown = false;
    int layer = 0;
    Vector3 localPosition;
    float localRotation = 0;
    Vector2 localScale{1, 1};
    mutable Affine toScene;

    Scene* scene = nullptr;
    std::vector<std::unique_ptr<Component>> components;
};

// At the end of the frame: until then it can still be found.
void Destroy(Node* node);
void Destroy(Component* component);
// At once: it can't be found any more, and every Ref to it or to anything below it is empty.
void DestroyNow(Node* node);
void DestroyNow(Component* component);

template <class T>
T* Component::GetComponent() const {
    return node->GetComponent<T>();
}
