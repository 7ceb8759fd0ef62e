#include "client/ui/mainmenu/MainMenuPoolManager.h"

#include <algorithm>
#include <map>

#include "base/EnumNames.h"
#include "engine/ui/LayoutFile.h"

SceneObjectPool::SceneObjectPool(Node* original, int initialSize) : original(original) {
    for (int i = 0; i < initialSize; i++) free.push_back(MakeNew());
}

Node* SceneObjectPool::MakeNew() const {
    Node* made = original->Copy(original->Parent());
    made->SetActive(false);
    return made;
}

Node* SceneObjectPool::Get() {
    Node* taken = free.empty() ? MakeNew() : free.back().Get();
    if (!free.empty()) free.pop_back();
    taken->SetActive(true);
    return taken;
}

void SceneObjectPool::Return(Node* element) {
    element->SetActive(false);
    element->SetParent(original->Parent(), false);  // its page may be destroyed
    const auto isSame = [&](const Ref<Node>& each) { return each.Get() == element; };
    if (std::none_of(free.begin(), free.end(), isSame)) free.push_back(element);
}

// --- The main menu's

namespace {
// How many are ready when the menu opens.
constexpr std::pair<MainMenuPiece, int> sizes[] = {
    {MainMenuPiece::RingPart, 130},          {MainMenuPiece::ButtonSmallPlanet, 10},
    {MainMenuPiece::ButtonMediumPlanet, 10}, {MainMenuPiece::ButtonLargePlanet, 10},
    {MainMenuPiece::ButtonRandomPlanet, 1},  {MainMenuPiece::ButtonNewsItem1x3, 3},
    {MainMenuPiece::ButtonNewsItem2x3, 3},   {MainMenuPiece::ButtonNewsItem3x3, 3},
};
std::map<MainMenuPiece, SceneObjectPool> pools;
}  // namespace

void MainMenuPoolManager::MakePools(Node* home) {
    pools.clear();
    for (const auto& [piece, size] : sizes) {
        const std::string layout(NameOf(piece));
        Node* original = Layouts::Load(layout, home);
        if (!original) continue;
        original->SetActive(false);
        pools.try_emplace(piece, original, size);
    }
}

Node* MainMenuPoolManager::Get(MainMenuPiece piece) {
    const auto pool = pools.find(piece);
    return pool == pools.end() ? nullptr : pool->second.Get();
}
void MainMenuPoolManager::Return(MainMenuPiece piece, Node* element) {
    const auto pool = pools.find(piece);
    if (pool != pools.end()) pool->second.Return(element);
}
