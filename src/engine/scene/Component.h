// A piece of behaviour on a node. Override the calls that it needs.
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

    virtual void Awake() {}       // at creation, even as a copy
    virtual void Start() {}       // once, before the first frame in which it is active
    virtual void FixedStep() {}   // 1/60 or 1/30 s
    virtual void Update() {}      // once a frame
    virtual void LateUpdate() {}  // after all updates and routines
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnParentChanged() {}
    virtual void OnPause(bool) {}  // true when the application goes to the background, false when it returns

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;
    void EnsureStarted();  // for a caller that needs Start to have run

    // Stops when the component is destroyed or its node deactivated. On an inactive node it doesn't start at all.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(RoutineHandle handle);
    void StopAllRoutines();
    // Calls `action` after so many seconds of game time, unless the routine is stopped.
    RoutineHandle CallLater(float seconds, std::function<void()> action);

    template <class T>
    T* GetComponent() const;

private:
    friend class Node;
    friend class NodeLife;
    struct FrameCalls {  // the ones that its class overrides: the others needn't be called
        bool fixedStep = true, update = true, lateUpdate = true;
    } frameCalls;
    bool enabled = true;
    bool awake = false, started = false, reportedEnabled = false;
    std::unique_ptr<Component> (*copy)(const Component&) = nullptr;
};

// Whether a class inherits one of the frame's calls unchanged. False if its override is private: then it is called.
template <class T>
concept InheritsFixedStep = std::is_same_v<decltype(&T::FixedStep), void (Component::*)()>;
template <class T>
concept InheritsUpdate = std::is_same_v<decltype(&T::Update), void (Component::*)()>;
template <class T>
concept InheritsLateUpdate = std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>;
