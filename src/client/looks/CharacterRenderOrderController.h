// Keeps avatars that stand close together apart: each of them is drawn wholly in front of the next, never hand over
// belly, and those who stand still on one spot a little aside, as for a group photo. Their true places stay.
#pragma once
#include <vector>

#include "base/Ref.h"
#include "base/Vectors.h"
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
    void StandAside();
    std::vector<Ref<Player>> players;  // in the order of their coming
    std::vector<Vector2> places;       // where they were in the last frame
    std::vector<int> levels;           // in which each is drawn, anew in every frame
};
