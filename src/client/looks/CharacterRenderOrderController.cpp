#include "client/looks/CharacterRenderOrderController.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "engine/scene/Node.h"
#include "model/config/Geometry.h"
#include "model/config/Limits.h"

void CharacterRenderOrderController::Awake() { ControllerHelper::characterRenderOrderController = this; }

void CharacterRenderOrderController::AddPlayer(Player& player) {
    if (!ControllerHelper::characterRenderOrderController)
        Node::Create("CharacterRenderOrderController")->AddComponent<CharacterRenderOrderController>();
    auto& players = ControllerHelper::characterRenderOrderController->players;
    if (std::find(players.begin(), players.end(), &player) == players.end()) players.emplace_back(&player);
}

void CharacterRenderOrderController::LateUpdate() {
    std::erase_if(players, [](const Ref<Player>& each) { return !each || !each->node->IsActive(); });
    if (players.empty()) return;
    SetLevels();
    for (std::size_t i = 0; i < players.size(); i++)
        if (players[i]->playerRenderOrderLevel != levels[i]) players[i]->SetPlayerRenderOrder(levels[i]);
}

// The first one stands above all. Each lifts up to three of those near it that nobody has lifted yet, the latest first,
// to the level of their own number.
void CharacterRenderOrderController::SetLevels() {
    levels.assign(players.size(), 0);
    levels[0] = ConfigData::playerMaxAmount + 1;
    for (std::size_t i = 0; i < players.size(); i++) {
        const Vector2 place = players[i]->node->Position().XY();
        int left = 3;
        for (std::size_t j = players.size() - 1; j > i && left > 0; j--) {
            const Vector2 way = players[j]->node->Position().XY() - place;
            if (levels[j] != 0 || way.x * way.x + way.y * way.y >= ConfigData::playerDistanceRenderOrder) continue;
            levels[j] = int(j);
            left--;
        }
    }
}
