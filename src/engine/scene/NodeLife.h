// Wakes, starts, runs and destroys nodes and components. Only the engine and the scenes use this.
#pragma once
#include "engine/scene/Node.h"

class NodeLife {
public:
    static void StartNewOnes();
    static void FixedStep();
    static void Update();
    static void LateUpdate();
    static void Pause(bool paused);
    static void DestroyWaitingOnes();  // at the end of the frame; also frees what DestroyNow has removed

private:
    friend class Node;
    friend class Component;
    friend struct SceneAccess;
    friend class Scene;
    friend void DestroyNow(Node*);
    friend void DestroyNow(Component*);
    static void Wake(Node& node);
    static void WakeOne(Component& component);
    static void RefreshActivity(Node& node, bool parentActive);
    static void ReportEnabled(Component& component);
    static void StartOne(Component& component);
    static void Remove(Node& node);
    static void Remove(Component& component);
    static void End(Node& node);
    static void EndOne(Component& component);
    static std::unique_ptr<Node> TakeOut(Node& node);
};
