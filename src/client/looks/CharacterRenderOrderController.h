// Keeps avatars that stand close together apart: each of them is drawn wholly in front of the next, never hand over
// belly, and those who stand still on one spot are arranged as for a group photo, so that every face is seen. Their
// true places stay.
#pragma once
#include <memory>
#include <vector>

#include "base/Ref.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Hanging;
class Player;

class CharacterRenderOrderController : public Component {
public:
    // The scene's controller is made with the first. Those that are switched off leave by themselves.
    static void AddPlayer(Player& player);
    static Vector2 SeenPlaceOf(const Player& player);  // of its feet, for what belongs to its head

    void Awake() override;
    void LateUpdate() override;

private:
    struct Standing {
        Ref<Player> player;
        Vector2 place{1e9f, 0};  // in the last frame
        int level = 0;           // in which it is drawn
        Vector2 aside;           // from its true place
        bool isStill = false, isTogether = false;
        std::shared_ptr<Hanging> head;
    };
    void SetLevels();
    void Arrange();
    void LowerBackRows();
    static void GoAside(Standing& each);
    std::vector<Standing> players;  // in the order of their coming, one's own avatar first
};
