// Keeps avatars that stand close together apart: each of them is drawn wholly in front of the next, never hand over
// belly.
#pragma once
#include <vector>

#include "base/Ref.h"
#include "engine/scene/Component.h"

class Player;

class CharacterRenderOrderController : public Component {
public:
    // The scene's controller is made with the first. Those that are switched off leave by themselves.
    static void AddPlayer(Player& player);
    void Awake() override;
    void LateUpdate() override;

private:
    void SetLevels();
    std::vector<Ref<Player>> players;  // in the order of their coming
    std::vector<int> levels;           // in which each is drawn, anew in every frame
};
