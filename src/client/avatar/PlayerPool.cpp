#include "client/avatar/PlayerPool.h"

#include "client/avatar/AvatarTemplate.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "engine/scene/Scene.h"

namespace {
const ControllerFinder ENTRY{"PlayerPool", ControllerHelper::playerPool};

void MakeOnce() {
    if (ControllerHelper::playerPool) return;
    Node* pool = Node::Create("PlayerPool");
    pool->tag = "PlayerPool";
    pool->AddComponent<PlayerPool>();
}
const SceneMaker ENTRY{"World", MakeOnce};

Node* MakeKept() {
    Node* avatar = MakeAvatar();
    avatar->SetPosition(PlayerPool::storagePosition);
    Scenes::Keep(avatar);
    return avatar;
}
void Park(Node* avatar) {
    if (auto* player = avatar->GetComponent<Player>()) player->DeactivatePlayerByPlayerPool();
}
}  // namespace

void PlayerPool::Awake() { Scenes::Keep(node); }

Node* PlayerPool::GetNewMyPlayerSceneObject() {
    if (!myPlayer) myPlayer = MakeKept();
    return myPlayer;
}

Node* PlayerPool::GetNewRemotePlayerSceneObject() {
    auto place = std::find_if(remotePlayers.begin(), remotePlayers.end(), [](auto& each) { return each.isFree; });
    if (place == remotePlayers.end()) place = remotePlayers.emplace(remotePlayers.end());
    place->isFree = false;
    if (!place->sceneObject) place->sceneObject = MakeKept();
    place->sceneObject->SetActive(true);
    return place->sceneObject;
}

void PlayerPool::StoreRemotePlayerSceneObject(Node* avatar) {
    for (RemotePlayer& each : remotePlayers) {
        if (!avatar || each.sceneObject.Get() != avatar) continue;
        each.isFree = true;
        avatar->SetPosition(storagePosition);
        return Park(avatar);
    }
}

void PlayerPool::StoreAllPlayers() {
    if (myPlayer) Park(myPlayer);
    for (RemotePlayer& each : remotePlayers)
        if (each.sceneObject) StoreRemotePlayerSceneObject(each.sceneObject);
}
