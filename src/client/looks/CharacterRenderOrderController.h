// Keeps avatars that stand close together apart: each is drawn completely in front of the next, and those standing
// still on one spot are arranged as for a group photo, so that every face is visible. Their real positions don't
// change.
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
    // Creates the scene's controller if necessary. Inactive avatars are removed automatically.
    static void AddPlayer(Player& player);
    static Vector2 SeenPlaceOf(const Player& player);  // where its feet are drawn, for anything over its head

    void Awake() override;
    void LateUpdate() override;

private:
    struct Standing {
        Ref<Player> player;
        Vector2 place{1e9f, 0};  // in the last frame
        int level = 0;           // in which it is drawn
        Vector2 aside;           // from its real position
        bool isStill = false, isTogether = false;
        std::shared_ptr<Hanging> head;
    };
    void SetLevels();
    void Arrange();
    void LowerBackRows();
    static void GoAside(Standing& each);
    std::vector<Standing> players;  // in the order of arrival, the local avatar first
};
