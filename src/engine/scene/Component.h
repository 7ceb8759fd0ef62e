// A piece of behaviour on a node. Override what is needed; the frame calls nothing else.
#pragma once
#include "base/Ref.h"
#include "engine/scene/Routine.h"

class Node;

class Component : public Object {
public:
    Component() = default;
    Component(const Component& other) : Object(other), enabled(other.enabled) {}
    Component& operator=(const Component&) = delete;

    Node* node = nullptr;  // set before Awake, valid until after OnDestroy

    virtual void Awake() {}       // at creation, also of a copy
    virtual void Start() {}       // once, before the first frame in which it is active
    virtual void FixedStep() {}   // 1/60 or 1/30 s
    virtual void Update() {}      // once a frame
    virtual void LateUpdate() {}  // after all updates and routines
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnParentChanged() {}
    virtual void OnPause(bool) {}  // the application goes to the background or comes back

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;
    void EnsureStarted();  // for a caller that needs Start to have run

    // Ends with the component and when its node is deactivated. On an inactive node nothing starts.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(RoutineHandle handle);
    void StopAllRoutines();
    // Calls `action` after game seconds; a handle stops it.
    RoutineHandle CallLater(float seconds, std::function<void()> action);

    template <class T>
    T* GetComponent() const;

private:
    friend class Node;
    friend class NodeLife;
    struct FrameCalls {  // those that its class has of its own: the others needn't be made
        bool fixedStep = true, update = true, lateUpdate = true;
    } frameCalls;
    bool enabled = true;
    bool awake = false, started = false, reportedEnabled = false;
    std::unique_ptr<Component> (*copy)(const Component&) = nullptr;
};

// Whether a class leaves a frame's call as it is here. A private one can't be seen, and is made.
template <class T>
concept InheritsFixedStep = std::is_same_v<decltype(&T::FixedStep), void (Component::*)()>;
template <class T>
concept InheritsUpdate = std::is_same_v<decltype(&T::Update), void (Component::*)()>;
template <class T>
concept InheritsLateUpdate = std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>;
