#include "engine/scene/Scene.h"

#include <algorithm>
#include <map>

#include "base/Log.h"
#include "engine/scene/NodeLife.h"

namespace {
std::multimap<std::string, void (*)()>& Makers() {
    static std::multimap<std::string, void (*)()> makers;
    return makers;
}

// The first scene holds the kept nodes. The active one is the last that wasn't loaded on top of others.
std::vector<std::unique_ptr<Scene>>& AllScenes() {
    static std::vector<std::unique_ptr<Scene>> scenes = [] {
        std::vector<std::unique_ptr<Scene>> first;
        first.push_back(std::make_unique<Scene>("kept"));
        first.push_back(std::make_unique<Scene>(""));
        return first;
    }();
    return scenes;
}
Scene* active = nullptr;
Scene& Active() {
    if (!active) active = AllScenes().back().get();
    return *active;
}

std::vector<std::shared_ptr<SceneLoading>> scenesToCome;
}  // namespace

struct SceneAccess {
    static void End(Scene& scene) {
        while (!scene.roots.empty()) DestroyNow(scene.roots.back().get());
    }
    static void Move(Node& node, Scene& scene) {
        Scene* before = std::exchange(active, &scene);
        if (node.GetScene() != active) Scene::Adopt(NodeLife::TakeOut(node), nullptr);
        active = before;
    }
};

void Scene::Adopt(std::unique_ptr<Node> adopted, Node* parent) {
    Node* node = adopted.get();
    const auto setScene = [](Node& each, Scene* scene, auto& self) -> void {
        each.scene = scene;
        for (const auto& child : each.children) self(*child, scene, self);
    };
    setScene(*node, parent ? parent->scene : &Active(), setScene);
    node->parent = parent;
    (parent ? parent->children : Active().roots).push_back(std::move(adopted));
    NodeLife::RefreshActivity(*node, !parent || parent->activeInHierarchy);
}

SceneMaker::SceneMaker(const char* name, void (*build)()) { Makers().emplace(name, build); }

void Scenes::Load(const std::string& name, bool onTop) { LoadInBackground(name, onTop); }

std::shared_ptr<SceneLoading> Scenes::LoadInBackground(const std::string& name, bool onTop) {
    auto loading = std::make_shared<SceneLoading>();
    loading->scene = name;
    loading->onTop = onTop;
    if (Exists(name))
        scenesToCome.push_back(loading);
    else
        LogError("there is no scene \"{}\"", name);
    return loading;
}

void Scenes::EnterWaitingOnes() {
    // Building a scene is fast enough for one frame, so a background load is ready at once.
    const auto now = std::exchange(scenesToCome, {});
    for (const auto& loading : now) {
        loading->progress = 0.9f;
        if (!loading->mayEnter) {
            scenesToCome.push_back(loading);
            continue;
        }
        if (!loading->onTop) {
            for (std::size_t i = 1; i < AllScenes().size(); i++) SceneAccess::End(*AllScenes()[i]);
            active = nullptr;
            AllScenes().resize(1);
        }
        AllScenes().push_back(std::make_unique<Scene>(loading->scene));
        Scene* before = active;
        active = AllScenes().back().get();
        const auto [first, last] = Makers().equal_range(loading->scene);
        for (auto maker = first; maker != last; ++maker) {
            try {
                maker->second();
            } catch (...) {
                LogException(fmt::format("building scene \"{}\"", loading->scene));
            }
        }
        if (loading->onTop && before) active = before;
        loading->progress = 1;
        loading->isDone = true;
        Scenes::Loaded().Call(loading->scene);
    }
}

void Scenes::Keep(Node* node) { SceneAccess::Move(*node, *AllScenes().front()); }

const std::string& Scenes::ActiveName() { return Active().name; }
bool Scenes::Exists(const std::string& name) { return Makers().contains(name); }
Signal<const std::string&>& Scenes::Loaded() {
    static Signal<const std::string&> loaded;
    return loaded;
}

void Scenes::ForEachRoot(const std::function<void(Node&)>& visit) {
    for (std::size_t i = 0; i < AllScenes().size(); i++) {
        const auto& roots = AllScenes()[i]->Roots();
        for (std::size_t k = 0; k < roots.size(); k++) visit(*roots[k]);
    }
}

namespace {
template <class F>
void Search(Node& node, const F& test, std::vector<Node*>& found, bool onlyFirst) {
    if (!node.IsActive() || (onlyFirst && !found.empty())) return;
    if (test(node)) found.push_back(&node);
    for (const auto& child : node.Children()) Search(*child, test, found, onlyFirst);
}
template <class F>
std::vector<Node*> SearchAll(const F& test, bool onlyFirst) {
    std::vector<Node*> found;
    Scenes::ForEachRoot([&](Node& root) { Search(root, test, found, onlyFirst); });
    return found;
}
}  // namespace

Node* Scenes::FindByName(std::string_view path) {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Node* start :
         SearchAll([&](const Node& node) { return node.name == first; }, slash == std::string_view::npos)) {
        Node* found = slash == std::string_view::npos ? start : start->Find(path.substr(slash + 1));
        if (found && found->IsActive()) return found;
    }
    return nullptr;
}

Node* Scenes::FindByTag(std::string_view tag) {
    const auto found = SearchAll([&](const Node& node) { return node.tag == tag; }, true);
    return found.empty() ? nullptr : found.front();
}

std::vector<Node*> Scenes::FindAllByTag(std::string_view tag) {
    return SearchAll([&](const Node& node) { return node.tag == tag; }, false);
}

void Scenes::EndAll() {
    for (const auto& scene : AllScenes()) SceneAccess::End(*scene);
    scenesToCome.clear();
    NodeLife::DestroyWaitingOnes();
}
