// Keeps avatars across world changes: making one is expensive, and players come and go all the time.
#pragma once
#include <vector>

#include "engine/scene/Node.h"

class PlayerPool : public Component {
public:
    static constexpr Vector2 storagePosition{498, 498};  // far from every world

    Node* GetNewMyPlayerSceneObject();      // always the same one; ResetForPlayerPool activates it
    Node* GetNewRemotePlayerSceneObject();  // active; the caller places it
    void StoreRemotePlayerSceneObject(Node* avatar);
    void StoreAllPlayers();  // when a world ends

    void Awake() override;

private:
    struct RemotePlayer {
        bool isFree = false;
        Ref<Node> sceneObject;
    };
    Ref<Node> myPlayer;
    std::vector<RemotePlayer> remotePlayers;
};
