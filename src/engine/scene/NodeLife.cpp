#include "engine/scene/NodeLife.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/scene/Scene.h"

// A destroyed object leaves the tree and every Ref at once, but its memory stays until the end of the frame: a
// component may destroy itself, or its caller, in the middle of a call.
namespace {
std::vector<Component*> living;  // in order of creation; destroyed ones leave all lists at the end of the frame
std::vector<Component*> notStarted;
std::vector<Ref<Object>> waiting;  // to be destroyed at the end of the frame
std::vector<std::unique_ptr<Node>> endedNodes;
std::vector<std::unique_ptr<Component>> endedComponents;

template <class F>
void Guarded(const Component& component, const char* call, F run) {
    try {
        run();
    } catch (...) {
        LogException(fmt::format("{} of a component of \"{}\"", call, component.node ? component.node->name : ""));
    }
}

// One of the frame's calls, and the living components that override it.
struct FrameCall {
    const char* name;
    void (Component::*call)();
    std::vector<Component*> components;

    void CallAll() {
        const std::size_t count = components.size();
        for (std::size_t i = 0; i < count; i++) {
            Component* component = components[i];
            if (component->IsActiveAndEnabled()) Guarded(*component, name, [&] { (component->*call)(); });
        }
    }
};
FrameCall fixedStep{"FixedStep", &Component::FixedStep, {}}, update{"Update", &Component::Update, {}},
    lateUpdate{"LateUpdate", &Component::LateUpdate, {}};

bool hasEnded = false;  // whether a component was destroyed in this frame
bool mayStart = false;  // whether one has become active since the last StartNewOnes
}  // namespace

// Closed screens have thousands of components that have never been active. They are only worth a look after a change.
void NodeLife::StartNewOnes() {
    if (!std::exchange(mayStart, false)) return;
    for (std::size_t i = 0; i < notStarted.size(); i++) {  // Start may create others, which start as well
        Component* component = notStarted[i];
        if (component->IsActiveAndEnabled()) StartOne(*component);
    }
    std::erase_if(notStarted, [](const Component* component) { return component->started; });
}

void NodeLife::FixedStep() { fixedStep.CallAll(); }
void NodeLife::Update() { update.CallAll(); }
void NodeLife::LateUpdate() { lateUpdate.CallAll(); }

void NodeLife::Pause(bool paused) {
    for (std::size_t i = 0; i < living.size(); i++)
        if (Component* component = living[i]; component->awake)
            Guarded(*component, "OnPause", [&] { component->OnPause(paused); });
}

void NodeLife::DestroyWaitingOnes() {
    for (std::size_t i = 0; i < waiting.size(); i++) {
        if (auto* node = dynamic_cast<Node*>(waiting[i].Get())) DestroyNow(node);
        if (auto* component = dynamic_cast<Component*>(waiting[i].Get())) DestroyNow(component);
    }
    waiting.clear();
    if (std::exchange(hasEnded, false))
        for (auto* list : {&living, &notStarted, &fixedStep.components, &update.components, &lateUpdate.components})
            std::erase_if(*list, [](const Component* component) { return !component->awake; });
    // Whatever their destructors destroy stays until the next frame, as it hasn't left the lists yet.
    const auto nodes = std::exchange(endedNodes, {});
    const auto components = std::exchange(endedComponents, {});
}

void NodeLife::Wake(Node& node) {
    for (std::size_t i = 0; i < node.components.size(); i++) WakeOne(*node.components[i]);
    for (std::size_t i = 0; i < node.children.size(); i++) Wake(*node.children[i]);
}

void NodeLife::WakeOne(Component& component) {
    if (component.awake) return;
    component.awake = true;
    living.push_back(&component);
    if (component.frameCalls.fixedStep) fixedStep.components.push_back(&component);
    if (component.frameCalls.update) update.components.push_back(&component);
    if (component.frameCalls.lateUpdate) lateUpdate.components.push_back(&component);
    notStarted.push_back(&component);
    Guarded(component, "Awake", [&] { component.Awake(); });
    ReportEnabled(component);
}

void NodeLife::RefreshActivity(Node& node, bool parentActive) {
    const bool now = node.active && parentActive;
    if (node.activeInHierarchy == now) return;
    node.activeInHierarchy = now;
    for (std::size_t i = 0; i < node.components.size(); i++) ReportEnabled(*node.components[i]);
    for (std::size_t i = 0; i < node.children.size(); i++) RefreshActivity(*node.children[i], node.activeInHierarchy);
}

void NodeLife::ReportEnabled(Component& component) {
    const bool now = component.IsActiveAndEnabled();
    if (component.awake && !component.node->activeInHierarchy) Routines::StopAllOf(&component);
    if (component.reportedEnabled == now) return;
    component.reportedEnabled = now;
    mayStart = mayStart || now;
    Guarded(component, now ? "OnEnable" : "OnDisable", [&] { now ? component.OnEnable() : component.OnDisable(); });
}

void NodeLife::StartOne(Component& component) {
    if (component.started) return;
    component.started = true;
    Guarded(component, "Start", [&] { component.Start(); });
}

void NodeLife::EndOne(Component& component) {
    if (!component.awake) return;
    if (component.reportedEnabled) {
        component.reportedEnabled = false;
        Guarded(component, "OnDisable", [&] { component.OnDisable(); });
    }
    Guarded(component, "OnDestroy", [&] { component.OnDestroy(); });
    Routines::StopAllOf(&component);
    component.awake = false;
    hasEnded = true;
    component.Expire();
}

void NodeLife::End(Node& node) {
    node.destroyed = true;
    for (std::size_t i = 0; i < node.components.size(); i++) EndOne(*node.components[i]);
    for (std::size_t i = 0; i < node.children.size(); i++) End(*node.children[i]);
    node.Expire();
}

std::unique_ptr<Node> NodeLife::TakeOut(Node& node) {
    auto& siblings = node.parent ? node.parent->children : node.scene->roots;
    const auto place =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& each) { return each.get() == &node; });
    std::unique_ptr<Node> taken = std::move(*place);
    siblings.erase(place);
    return taken;
}

void Destroy(Node* node) {
    if (node) waiting.emplace_back(node);
}
void Destroy(Component* component) {
    if (component) waiting.emplace_back(component);
}

void NodeLife::Remove(Node& node) {
    if (node.destroyed) return;
    End(node);
    endedNodes.push_back(TakeOut(node));
}

void NodeLife::Remove(Component& component) {
    if (!component.awake) return;
    EndOne(component);
    auto& all = component.node->components;
    const auto place = std::find_if(all.begin(), all.end(), [&](const auto& each) { return each.get() == &component; });
    endedComponents.push_back(std::move(*place));
    all.erase(place);
}

void DestroyNow(Node* node) {
    if (node) NodeLife::Remove(*node);
}
void DestroyNow(Component* component) {
    if (component) NodeLife::Remove(*component);
}

void Component::SetEnabled(bool newEnabled) {
    enabled = newEnabled;
    NodeLife::ReportEnabled(*this);
}

bool Component::IsActiveAndEnabled() const { return enabled && awake && node->IsActive(); }

void Component::EnsureStarted() { NodeLife::StartOne(*this); }

RoutineHandle Component::StartRoutine(Routine routine) {
    if (node && node->IsActive()) return Routines::Start(this, std::move(routine));
    LogWarning("a routine can't start, as \"{}\" is inactive", node ? node->name : "");
    return {};
}
void Component::StopRoutine(RoutineHandle handle) { Routines::Stop(handle); }
void Component::StopAllRoutines() { Routines::StopAllOf(this); }

namespace {
Routine WaitAndCall(float seconds, std::function<void()> action) {
    co_await Wait::Seconds(seconds);
    action();
}
}  // namespace
RoutineHandle Component::CallLater(float seconds, std::function<void()> action) {
    return StartRoutine(WaitAndCall(seconds, std::move(action)));
}
