// Scenes: the trees of nodes that are currently loaded.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/Entry.h"
#include "base/Signal.h"
#include "engine/scene/Node.h"

class Scene {
public:
    const std::string name;
    explicit Scene(std::string name) : name(std::move(name)) {}
    const std::vector<std::unique_ptr<Node>>& Roots() const { return roots; }

private:
    friend class Node;
    friend class NodeLife;
    friend struct SceneAccess;
    static void Adopt(std::unique_ptr<Node> node, Node* parent);  // under `parent`, or in the active scene
    std::vector<std::unique_ptr<Node>> roots;
};

// Builds a scene, or a part of one: all makers with its name run, in no fixed order.
//     const SceneMaker ENTRY{"World", BuildWorldScene};
struct SceneMaker {
    SceneMaker(const char* name, void (*build)());
};

// A scene that loads in the background: `progress` goes up to 0.9, then it waits for `mayEnter`.
struct SceneLoading {
    std::string scene;
    bool onTop = false;
    bool mayEnter = true;
    float progress = 0;
    bool isDone = false;
};

namespace Scenes {
// Takes effect at the start of the next frame. Unless `onTop` is set, all other scenes end; kept nodes stay.
void Load(const std::string& name, bool onTop = false);
std::shared_ptr<SceneLoading> LoadInBackground(const std::string& name, bool onTop = false);
void Keep(Node* node);  // survives every load

const std::string& ActiveName();
bool Exists(const std::string& name);
Signal<const std::string&>& Loaded();  // after Awake of the scene's objects, before their Start

// These search the active nodes of all loaded scenes, including kept ones.
Node* FindByName(std::string_view name);  // or by path, "Canvas/Panel"
Node* FindByTag(std::string_view tag);
std::vector<Node*> FindAllByTag(std::string_view tag);
void ForEachRoot(const std::function<void(Node&)>& visit);
template <class T>
T* FindComponent() {
    T* found = nullptr;
    ForEachRoot([&](Node& root) {
        if (!found) found = root.GetComponentInChildren<T>();
    });
    return found;
}

void EnterWaitingOnes();  // the frame's first step
void EndAll();            // at the program's end, and between tests
}  // namespace Scenes
