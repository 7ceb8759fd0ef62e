#include "client/looks/CharacterRenderOrderController.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "engine/scene/Clock.h"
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
    StandAside();
}

// One's own avatar keeps the middle, and so does who came first where it isn't there.
void CharacterRenderOrderController::StandAside() {
    constexpr float asides[] = {0, 0.1f, -0.1f, 0.05f, -0.05f};
    constexpr float sameSpot = 0.08f, speed = 0.5f;
    places.resize(players.size(), {1e9f, 0});
    for (std::size_t i = 0; i < players.size(); i++) {
        const Vector2 place = players[i]->node->Position().XY();
        const bool isStill = place == places[i];
        places[i] = place;
        if (!players[i]->wrapper) continue;
        std::size_t before = 0;
        for (std::size_t j = 0; j < players.size() && isStill && !players[i]->isLocalPlayer; j++) {
            const Vector2 way = players[j]->node->Position().XY() - place;
            if ((j < i || players[j]->isLocalPlayer) && std::abs(way.x) < sameSpot && std::abs(way.y) < sameSpot)
                before++;
        }
        Vector3 aside = players[i]->wrapper->LocalPosition();
        const float wanted = asides[before % std::size(asides)], step = speed * Clock::deltaTime;
        if (aside.x == wanted) continue;
        aside.x = std::clamp(wanted, aside.x - step, aside.x + step);
        players[i]->wrapper->SetLocalPosition(aside);
    }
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
